#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/level_caps.h"
#include "data/play_type.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_button.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/power_up_rules.h"

// The selected card of the heroes screen: its unit can be looked at, dressed, put into a deck and
// raised by the buttons of the panel beside the list.

namespace {

using Scene = CXGameUIScene;

// Buttons of the element
enum { kDeckButton = 1, kCloseButton = 2, kCostumeButton = 9 };

struct SelectedUnit {
  XElementStep& step;
  int iFamily;
  int iUnit;
  XPlayerLevelIO& saved;
  const XStatePlayer* pState;
};

int FamilyOf(int card) {
  return card <= kHeroCards.iLast    ? 0
         : card <= kDroidCards.iLast ? 1
         : card <= kBugCards.iLast   ? 2
                                     : 3;
}

bool IsGuided(const XElementStep& step, int family) {
  return family == 0 && step.scene.m_iUpgradeGuideStep == 1;
}

void Select(SelectedUnit& unit) {
  Scene& scene = unit.step.scene;
  scene.m_iMiniShopSelectID = scene.m_iSelectID[unit.iFamily] = unit.step.element.m_iID;
  scene.m_pMiniShopSelect = &unit.step.element;
}

void MoveEquipment(SelectedUnit& unit) {
  CXGameUIBattleMiniShop& card = unit.step.element;
  card.MovePowerUpEquip({329, 350, 72}, unit.iFamily, unit.iUnit, unit.saved.bBuy);
  if (unit.iFamily != 0) return;
  card.MoveEquipMechanic({329, 460, 72}, 0, unit.iUnit);
  card.MoveEquipPilot();
}

// --- Costume ---

// The screen introduces itself once, and opens when a wanted costume can be had. Both wait for the
// end of the guide.
bool IsCostumeCalled(SelectedUnit& unit) {
  int(&goal)[3] = GetBattleUI()->m_iCostumeLVID;
  bool called = IsPartTappedLarge(unit.step, kCostumeButton, 42, {413, 120});
  if (IsGuided(unit.step, 0)) return false;
  if (GetSave<CXFileIOOptionsExt>()->m_iCostumeIntro == 0 &&
      unit.step.scene.m_iSelectID[kSelectHero] == kHeroCards.iFirst &&
      Params().GetCurrentStage() >= 3)
    called = true;
  if (goal[1] != 0 && goal[2] != 0) {
    called = true;
    goal[2] = 0;
  }
  return called;
}

void LoadSecondCostume(int hero) {
  CXGameUIPlayType& play = *CXGameUIPlayType::GetInstPtr();
  // Living heroes are drawn with their sheet.
  if (GetGameUIScene()->m_iBattleTick == 0) play.ResetBattleCostume(0, hero, 1);
  play.CreateBattleCostume(0, hero, 1);
}

void MoveCostumeButton(SelectedUnit& unit) {
  if (unit.iFamily != 0 || unit.step.bPause || unit.step.element.m_bCostume == 0 ||
      !IsCostumeCalled(unit))
    return;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iCostumeIntro == 0) {
    options.m_iCostumeIntro = 1;
    StoreSave<CXFileIOOptionsExt>();
  }
  const bool ownsSecond =
      GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][unit.iUnit].XCostume[1].bBuy != 0;
  const int worn =
      ownsSecond ? static_cast<int>(std::clamp(unit.saved.XParts[5].fLV, 0.0f, 1.0f)) : 1;
  Scene& scene = unit.step.scene;
  scene.m_iLastSelectID[kSelectCostume] = kCostumeCards.iFirst + 2 * unit.iUnit + worn;
  scene.m_iMenuCostume = 1;
  GetBattleUI()->m_iCostumeLVID[0] = 0;
  CXMusic::OnPlayWave(kWaveClick);
  if (ownsSecond) unit.saved.XParts[5].fValue = std::max(unit.saved.XParts[5].fValue, 1.0f);
  LoadSecondCostume(unit.iUnit);
}

// --- Power-ups ---

// The buttons from top to bottom: life, the three attacks, half the cost.
struct PowerUpButton {
  int iButton;
  int iPage;
  int iAttacks;  // that the unit needs
};
constexpr PowerUpButton kPowerUps[5] = {{3, 1, 0}, {4, 2, 0}, {5, 3, 2}, {7, 5, 3}, {6, 4, 0}};

// A unit that costs more than the base can hold is never made.
bool CostsTooMuch(const SelectedUnit& unit) {
  const bool halvedBefore =
      !HasHalfCost(unit.iFamily, unit.iUnit) || unit.saved.XParts[ID_PARTS04].fLV != 0;
  return static_cast<int>(unit.step.element.m_fStatValue) > GetMineralLimit(unit.iFamily) &&
         halvedBefore;
}

void OpenMineralStore(Scene& scene) {
  scene.SetMiniShopSelectSave();
  scene.m_iMenuTools = 1;
  scene.m_iMenuList = kToolsList;
  scene.m_iLastSelectID[kSelectTools] = scene.m_iMiniShopSelectID = kToolMinerals;
  scene.m_bToolsResumeSelect = 1;
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveClick);
}

bool OpensPage(SelectedUnit& unit, const PowerUpButton& button) {
  if (button.iPage == kHalfCostPage) {
    if (CostsTooMuch(unit)) {
      OpenMineralStore(unit.step.scene);
      return false;
    }
    if (!HasHalfCost(unit.iFamily, unit.iUnit)) return false;
  }
  if (button.iAttacks > 0 && !IsSkillOpen(unit.iFamily, unit.iUnit)) return false;
  return !IsGuided(unit.step, unit.iFamily);
}

void OpenPage(SelectedUnit& unit, int page) {
  unit.step.scene.m_iMenuPowerUp = page;
  Select(unit);
  unit.step.scene.m_iAnswerFlash = 0;
  GetBattleUI()->ResetCostumeLVID();
  CXMusic::OnPlayWave(kWaveClick);
}

void MovePowerUpButtons(SelectedUnit& unit) {
  if (unit.pState == nullptr) return;
  const int attacks = unit.pState->iAttackMax;
  PVRTVec2 pos{1010, attacks >= 3 ? 100.0f : 135.0f};
  for (const PowerUpButton& button : kPowerUps) {
    if (attacks < button.iAttacks) continue;
    if (IsPartTapped(unit.step, button.iButton, ui_battle09, 3, 0, 0.8f, pos) &&
        OpensPage(unit, button)) {
      OpenPage(unit, button.iPage);
      return;
    }
    pos.y += 53;
  }
}

bool IsPanelClosed(SelectedUnit& unit) {
  if (unit.step.scene.m_iMenuPowerUp == 0 ||
      !IsPartTapped(unit.step, kCloseButton, ui_battle06, 30, 0, 1, {568, 320}))
    return false;
  unit.step.scene.m_iMenuPowerUp = 0;
  Select(unit);
  return true;
}

}  // namespace

// A button that is easier to hit than it looks. That of the deck and that of the costume stand side
// by side: their touch boxes meet in the middle.
bool IsPartTappedLarge(XElementStep& step, int button, int motion, const PVRTVec2& pos) {
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(CXGameUIScene::GetSheet(ui_battle01), motion, 0, {1, 1, 1}, box);
  constexpr float kMiddle = 373.5f;
  const PVRTVec2 size{box.z, box.w};
  PVRTVec2 from = pos + PVRTVec2{box.x, box.y} - size * 0.17f, to = from + size * 1.36f;
  if (pos.x < kMiddle)
    to.x = std::min(to.x, kMiddle);
  else
    from.x = std::max(from.x, kMiddle);
  return GetMouse()->IsButton(&step.element.m_pButton[button], from, to - from, 1, 0) != 0;
}

bool StepUnitCard(XElementStep& step) {
  Scene& scene = step.scene;
  const int family = FamilyOf(step.element.m_iID);
  if (scene.m_iHeroTab != family || !IsFamilyOpen(scene, family)) return false;
  const bool newPlayer = family == 0 && GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == 0;
  if (newPlayer || step.element.m_bEnabled == 0 || scene.m_iSelectID[family] != step.element.m_iID)
    return true;

  const XUnitFamily& row = kUnitFamilies[family];
  const int index = std::clamp(step.element.m_iID - row.iFirstCard, 0, row.iCount - 1);
  SelectedUnit unit{
      step, family, index, GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[row.eLevels][index],
      CXStateLoader::GetInstPtr()->GetXState(row.iStateTable, row.iFirstState + index)};
  if (GetMouse()->IsTouched(ID_TOUCH_ENDED, {160, 90}, {170, 170}) == 1)
    scene.m_iMiniShopSelectID = step.element.m_iID;
  scene.m_bSelectInDeck[family] = 1;
  MoveEquipment(unit);
  if (unit.saved.bBuy == 0) return true;
  MoveDeckButton(step, family);
  MoveCostumeButton(unit);
  MovePowerUpButtons(unit);
  return !IsPanelClosed(unit);
}
