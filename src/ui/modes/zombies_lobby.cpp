#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/level_caps.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_steps.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"
#include "ui/widgets/window_parts.h"

// Before a battle against zombies the player may hire a squad, whose family he chooses, for gems.

namespace {

constexpr int kSquad = 2;  // its side in the battle
constexpr int kFamilies = 4;
constexpr const char* kControls[] = {"Touch", "Control", "Cancel"};
constexpr int kControlCount = static_cast<int>(std::size(kControls));
constexpr PVRTVec2 kCentre{568, 320};

// Frames of the window's sheet
enum Part { kPanel, kHire, kDismiss, kDrawAnew, kStart, kFamilyDown, kFamilyUp, kGlow };

constexpr XSheetFrame GetPart(int part) { return {ui_battle04, 13, part, kCentre}; }
constexpr XSheetFrame GetArrow(int side) {
  return {ui_battle04, 14, side, {230 + 676 * static_cast<float>(side), 210}};
}

bool IsHired() { return Params().m_iZombiesModeType != 0; }
int GetPrice() { return Params().m_iVSValue02; }

int Turn(int choice, int step, int count) { return (choice + step + count) % count; }

// --- Controls ---

void Close(CXGameUIScene& scene, bool starts) {
  CXGameUIParams& params = Params();
  scene.m_iUIBattleZombiesMode = 0;
  scene.ReleaseWindowSheet(kSheetHeroes);
  params.m_iZombiesStart = starts ? 1 : 0;
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
}

void MoveArrows(CXGameUIScene& scene) {
  for (int side = 0; side < 2; ++side) {
    if (!IsClicked(scene.m_pButtons[kPressZombiesArrow + side], GetArrow(side))) continue;
    scene.m_iZombiesSelect = Turn(scene.m_iZombiesSelect, 2 * side - 1, kControlCount);
    CXMusic::OnPlayWave(kWaveClick);
  }
}

void MoveSquad(CXGameUIScene& scene) {
  for (int side = 0; side < 2; ++side) {
    if (!IsClicked(scene.m_pButtons[kPressZombiesFamily + side], GetPart(kFamilyDown + side)))
      continue;
    int& family = Options().m_iZombiesAllyFamily;
    family = Turn(std::clamp(family, 0, kFamilies - 1), 2 * side - 1, kFamilies);
    scene.OnSetBattleZombeisMode();
    StoreSave<CXFileIOOptionsExt>();
  }
  if (!IsClicked(scene.m_pButtons[kPressZombiesAnew], GetPart(kDrawAnew))) return;
  scene.OnSetBattleZombeisMode();
  CXMusic::OnPlayWave(kWaveClick);
}

void MoveHire(CXGameUIScene& scene) {
  const bool hired = IsHired();
  if (!IsClicked(scene.m_pButtons[kPressZombiesHire], GetPart(hired ? kDismiss : kHire))) return;
  Params().m_iZombiesModeType = Options().m_iZombiesAlly = hired ? 0 : 1;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(hired ? kWaveBack : kWaveSelect);
}

// False when the player lacks the gems.
bool PaySquad() {
  float& gems = GetSave<CXFileIOGame>()->m_fGems;
  const auto price = static_cast<float>(GetPrice());
  if (gems < price) return false;
  gems -= price;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  return true;
}

void MoveStart(CXGameUIScene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressZombiesStart], GetPart(kStart))) return;
  if (IsHired() && !PaySquad()) {
    GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGems);
    return;
  }
  Close(scene, true);
  CXMusic::OnPlayWave(kWaveConfirm);
}

// --- Drawing ---

void DrawClipped(const XSheetFrame& frame, const XRenderDESC& desc, const PVRTVec4& window) {
  CXSurface::OnBeginClip(window);
  DrawSheetFrame(frame, desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawControl(const CXGameUIScene& scene) {
  const int control = std::clamp(scene.m_iZombiesSelect, 0, kControlCount - 1),
            motion = 10 + control;
  const VXSPRITE* sheet = CXGameUIScene::GetSheet(ui_battle04);
  const PVRTVec2 pos = control == 0 ? PVRTVec2{548, 205} : PVRTVec2{568, 210};
  DrawClipped({ui_battle04, motion, GetLoopFrame(sheet, motion, scene.m_iCurTick), pos, 0.9f}, {},
              {288, 110, 560, 200});
  for (int side = 0; side < 2; ++side)
    DrawSheetButton(scene.m_pButtons[kPressZombiesArrow + side], GetArrow(side));
  DrawRewardText(
      ID_FONT_REGULAR,
      CXSystemFiles::GetComma(control + 1) + "/" + CXSystemFiles::GetComma(kControlCount),
      {790, 130}, 40);
  DrawRewardText(ID_FONT_REGULAR, kControls[control], {568, 130}, 45);
}

void DrawButtons(const CXGameUIScene& scene) {
  if (IsHired()) {
    DrawSheetFrame(GetPart(kFamilyDown));
    DrawSheetFrame(GetPart(kFamilyUp));
  }
  DrawSheetFrame(GetPart(kDrawAnew));
  DrawSheetFrame(GetPart(IsHired() ? kDismiss : kHire));
  if (!IsHired() && scene.m_iCurTick % 20 <= 9) DrawSheetFrame(GetPart(kGlow));
  DrawSheetFrame(GetPart(kStart));
  DrawRewardText(ID_FONT_REGULAR, "START", {568, 540}, 55);
  if (IsHired())
    DrawRewardText(ID_FONT_REGULAR, "-" + CXSystemFiles::GetComma(GetPrice()), {568, 458}, 48);
}

void DrawFamily(const CXGameUIScene& scene) {
  constexpr int kIcons = 29, kFirst = 3;
  const int family = std::clamp(Options().m_iZombiesAllyFamily, 0, kFamilies - 1);
  const XRenderDESC desc = Shaded(IsHired() ? 1 : 0.8f);
  DrawSheetFrame({ui_battle06, kIcons, kFirst + family, {270, 400}, 0.9f}, desc);
  DrawSheetFrame({ui_shop04, scene.m_XBattleSideInfo[kSquad].iNation, 0, {420, 377}}, desc);
}

// The strongest of the squad; the first unit when nobody stands in it.
int FindBest(int family) {
  const XGameVSPlayer* const deck = Params().m_XGameVSPlayer[kSquad];
  int best = 0;
  float most = 0;
  for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) {
    const float power = deck[unit].iLV != 0 ? GetDeckUnitPower(kSquad, unit) : 0;
    if (power > most) best = unit;
    most = std::max(power, most);
  }
  return best;
}

// Most stand in their window as a whole; the largest look into it.
XIconPlace GetFigure(int family, int unit) {
  constexpr float kSizes[kFamilies] = {0.84f, 1.05f, 0.98f, 1};
  constexpr int kLast = 8;  // droids and bugs from there on stand lower
  XIconPlace place = family == kDevils ? GetCardPlace(family, unit) : GetIconPlace(family, unit);
  place.fScale *= kSizes[family];
  if (family == kHeroes)
    place.vOffset = {0, 0, 0};
  else
    place.vOffset.y -= family == kDevils || unit < kLast ? 30 : 10;
  if (family == kBugs && (unit == 6 || unit == 7)) place.fScale *= 0.9f;
  return place;
}

void DrawBest(const CXGameUIScene& scene) {
  const XGameVSPlayer* const deck = Params().m_XGameVSPlayer[kSquad];
  const int family = std::clamp(deck[0].iType, 0, kFamilies - 1), unit = FindBest(family);
  const XIconPlace place = GetFigure(family, unit);
  XUnitIcon icon;
  icon.iFamily = family;
  icon.iUnit = unit;
  icon.iSide = kSquad;
  icon.iTick = scene.m_iCurTick;
  icon.bKeepColour = true;
  icon.vClip = {575, 342, 100, 70};
  XRenderDESC desc = Shaded(IsHired() ? 1 : 0.8f);
  desc.iCurMotion = 1;
  const float scale = place.fScale * TakeLobbySheet(icon, desc);
  DrawUnitIcon(icon, PVRTVec3{625, 407, 0} + place.vOffset, {scale, scale, scale}, desc);

  const float level =
      std::min(static_cast<float>(deck[unit].iLV), GetHighestLevel(GetUnitCap(family, unit), 0));
  const float shade = IsHired() ? 1 : 0.6f;
  DrawRewardText(ID_FONT_REGULAR, "LV " + CXSystemFiles::GetComma(static_cast<int>(level) + 1),
                 {505, 377}, 35, {shade, shade, shade}, TextHAlignment::left);
}

// Whether the squad wears suits, and whether it has brought items
void DrawGear() {
  const CXGameUIParams& params = Params();
  int suits = 0, items = 0;
  for (const XGameGetSuits& worn : params.m_XGameGetSuits[kSquad])
    suits += (worn.iSuitsID[0] != 0) + (worn.iSuitsID[1] != 0);
  for (const int item : {0, 2, 4}) items += params.m_XBattleFactoryItem[kSquad][item].iLV;
  DrawSheetFrame({ui_battle01, 24, 0, {475, 362}, 0.24f},
                 Shaded(IsHired() && suits != 0 ? 1 : 0.5f));
  DrawSheetFrame({ui_battle01, 25, 0, {475, 392}, 0.24f},
                 Shaded(IsHired() && items != 0 ? 1 : 0.5f));
}

}  // namespace

void CXGameUIScene::OnMoveUIBattleZombiesMode() {
  if (m_iUIBattleZombiesMode == 0 || m_bPause != 0) return;
  if (m_iUIBattleZombiesMode++ == 1) {
    LoadWindowSheet(kSheetHeroes, "ui_battle08", "ui_battle08");
    GetGameUIStage()->CreateSpritePlayerBodyID();
    OnSetBattleZombeisMode();  // whoever is hired has a price
  }
  if (IsWindowClosed(*this, GetPart(kPanel))) {
    m_iZombiesSelect = 0;
    return Close(*this, false);
  }
  MoveArrows(*this);
  if (IsHired()) MoveSquad(*this);
  MoveHire(*this);
  MoveStart(*this);
}

void CXGameUIScene::OnDrawUIBattleZombiesMode() {
  if (m_iUIBattleZombiesMode == 0 || m_bPause != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(GetPart(kPanel));
  DrawControl(*this);
  DrawButtons(*this);
  DrawFamily(*this);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextMenus, 11), {568, 60}, 55);
  DrawBest(*this);
  DrawGear();
}
