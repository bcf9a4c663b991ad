#include <iterator>

#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/unit_icon.h"

namespace {

bool IsWithin(int id, int first, int last) { return id >= first && id <= last; }

struct BodySheet {
  int slot;
  const char* pattern;
  int number;
};
constexpr BodySheet kBodySheets[] = {
    {kSheetBody01, "ui_body", 1},    {kSheetBody02, "ui_body", 2},
    {kSheetBody101, "ui_body", 101}, {kSheetBody201, "ui_body", 201},
    {kSheetBody301, "ui_body", 301}, {kSheetMechanicIcons, "ui_mechanic", 1},
};

void Load(const BodySheet& sheet) {
  const std::string name = SheetName(sheet.pattern, sheet.number);
  GetBattleState()->LoadWindowSheet(sheet.slot, name, name);
}

}  // namespace

int CXGameUIStage::IsSpritePlayerIDBody02(int id) {
  return id == 8 || id == 33 || IsWithin(id, 37, 40) || IsWithin(id, 42, 44) || id == 46 ||
         id == 48 || IsWithin(id, 50, 53);
}
int CXGameUIStage::IsSpritePlayerIDBody01(int id) {
  return IsWithin(id, 1, 53) && IsSpritePlayerIDBody02(id) == 0;
}
int CXGameUIStage::IsSpritePlayerIDBody101(int id) { return IsWithin(id, 715, 724); }
int CXGameUIStage::IsSpritePlayerIDBody201(int id) { return IsWithin(id, 725, 734); }
int CXGameUIStage::IsSpritePlayerIDBody301(int id) { return IsWithin(id, 735, 749); }
int CXGameUIStage::IsSpritePlayerIDFace(int) { return 0; }  // no unit has one

VXSPRITE* CXGameUIStage::GetSpritePlayerBodyID(int id) {
  VXSPRITE* const* sheets = GetBattleState()->m_pXWindowSprite;
  if (IsSpritePlayerIDBody01(id) != 0) return sheets[kSheetBody01];
  if (IsSpritePlayerIDBody02(id) != 0) return sheets[kSheetBody02];
  if (IsSpritePlayerIDBody101(id) != 0) return sheets[kSheetBody101];
  if (IsSpritePlayerIDBody201(id) != 0) return sheets[kSheetBody201];
  return IsSpritePlayerIDBody301(id) != 0 ? sheets[kSheetBody301] : nullptr;
}

void CXGameUIStage::CreateSpritePlayerBodyID() {
  for (const BodySheet& row : kBodySheets) Load(row);
}

void LoadLobbySheet(int frame) {
  if (frame >= 0 && frame < static_cast<int>(std::size(kBodySheets))) Load(kBodySheets[frame]);
}

void CXGameUIStage::ReleaseSpritePlayerBodyID() {
  for (const BodySheet& row : kBodySheets) GetBattleState()->ReleaseWindowSheet(row.slot);
}
