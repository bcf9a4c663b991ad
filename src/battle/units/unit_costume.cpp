#include "battle/units/unit_costume.h"

#include <algorithm>

#include "battle/units/player.h"
#include "battle/units/unit_place.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "render/sprite_sheet.h"

int GetWornCostume(const CXPlayer& unit) {
  const XUnitPlace place = GetUnitPlace(unit.m_iType);
  const int side = unit.m_iSideIndex;
  if (place.iFamily != kHeroes || side < 0 || side >= CXGameUIPlayType::kSides) return 0;
  const float costume =
      side == 0 ? GetSave<CXFileIOGameExt>()
                      ->m_XPlayerLevelIO[kLevelHeroes][place.iIndex]
                      .XParts[ID_PARTS06]
                      .fLV
                : CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[side][place.iIndex].XParts[5].fLV;
  constexpr float kLastCostume = 63;  // the worn number comes from saves and opponents
  return static_cast<int>(std::clamp(costume, 0.0f, kLastCostume));
}

const VXSPRITE* GetCostumeSheet(const CXPlayer& unit) {
  const int costume = GetWornCostume(unit);
  if (costume == 0) return nullptr;
  return CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[unit.m_iSideIndex].Find(
      2 * unit.m_iType - 2 + costume);
}

void WearCostume(CXPlayer& unit) {
  if (const VXSPRITE* sheet = GetCostumeSheet(unit)) unit.m_pBitmap = sheet->pBitmap;
}
