#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/save_together.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/selection_save.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/free_offers.h"
#include "ui/widgets/popup.h"

namespace {

// --- Battle ship: the buttons of its weapons ---

struct WeaponSlot {
  int iWeapon;
  bool bSmallShips;  // the ships 197 to 199 have it too
};
constexpr WeaponSlot kWeaponSlots[6] = {{212, true},  {207, true},  {208, true},
                                        {209, false}, {210, false}, {211, true}};
constexpr float kSlotDistance = 53;

bool IsSmallShip(int ship) { return ship >= 197 && ship <= 199; }

void OpenWeapon(XElementStep& step, int weapon) {
  CXGameUIScene& scene = step.scene;
  RememberSelection(scene, kSelectWeapon, weapon);
  scene.m_iMiniShopSelectID = weapon;
  scene.m_iMenuWeapons = 1;
  scene.m_iMenuList = kWeaponsList;
  GetMouse()->Release();
  CXMusic::OnPlayWave(kWaveClick);
}

void MoveWeaponSlots(XElementStep& step) {
  PVRTVec2 pos{1010, 135};
  int button = 3;
  for (const WeaponSlot& slot : kWeaponSlots) {
    if (IsSmallShip(step.element.m_iID) && !slot.bSmallShips) continue;
    if (IsPartTapped(step, button, ui_battle09, 3, 0, 0.8f, pos)) {
      OpenWeapon(step, slot.iWeapon);
      return;
    }
    pos.y += kSlotDistance;
    ++button;
  }
}

// --- Factory: items that an ad pays for ---

// Of a pair one works at a time.
constexpr int kLastPaired = kFactoryDoubleGold + 1;

void SwitchPartnerOff(int item) {
  if (item > kLastPaired) return;
  const int partner = (item - kFirstFactoryItem) ^ 1;
  GetSave<CXFileIOGame>()->m_XFactoryItemIO[partner] = {0, 0};
  Params().m_XBattleFactoryItem[0][partner].iState = 0;
  Params().m_XBattleFactoryItem[0][partner].iLV = 0;
}

void TakeAdReward(XElementStep& step) {
  constexpr int kFromAd = 999;
  const XSaveTogether together;
  const int item = step.element.m_iID;
  XGameItemStock& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO[item - kFirstFactoryItem];
  if (item == kFactoryFreeGold) {
    OfferReward(step.scene, GIFT_GOLD, step.element.m_iBonusGoldADS);
    CountFreeAd(kFactoryGold);
  } else {
    stock = {1, kFromAd};
    SwitchPartnerOff(item);
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
  if (item != kFactoryFreeGold) GetBattleUI()->AddNotice(GameText(kTextButtons, 20));
}

void PassGoldItemWait(CXGameUIBattleMiniShop& element) {
  element.m_iBonusGoldADS = GetFreeAmount(kFactoryGold);
  EndFactoryGoldWait();
}

}  // namespace

XOwnUnit GetShownUnit(const CXGameUIScene& scene) {
  if (scene.m_iHeroTab < 0 || scene.m_iHeroTab > 3) return {};
  return FindUnitOfCard(scene.m_iSelectID[scene.m_iHeroTab]);
}

// The offers of free goods that are ready; in a battle they are counted until one is shown.
bool StepFreeGems(XElementStep& step) {
  int count = 0;
  for (int offer = 0; offer < kFreeOffers; ++offer)
    if (GetFreeWait(offer) == 0) ++count;
  CXGameUIScene& scene = step.scene;
  scene.m_iFreeRewardCount = 0;
  if (GetSave<CXFileIOOptionsExt>()->m_iGameVideoSwitch == 0) {
    if (count == 0)
      scene.m_iFreeRewardTick = 0;
    else if (scene.m_iBattleTick != 0 && Registry().m_iTutorial == 0)
      ++scene.m_iFreeRewardTick;
    scene.m_iFreeRewardCount = count;
  }
  step.element.m_iBonusGoldADS = GetFreeAmount(kFreeGold);
  return true;
}

bool StepTool(XElementStep& step) { return step.scene.m_iMenuList == kToolsList; }

bool StepBattleShip(XElementStep& step) {
  if (step.scene.m_iMenuList != kShipsList) return false;
  const int ship = step.element.m_iID - kShipCards.iFirst;
  if (&step.element == step.scene.m_pMiniShopSelect &&
      GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[ship].bBuy != 0)
    MoveWeaponSlots(step);
  return true;
}

// A weapon without a place in the list isn't drawn, and its card takes no taps: the buttons of the
// ship choose it.
bool StepWeapon(XElementStep& step) {
  const int id = step.element.m_iID;
  if (step.element.m_bEnabled == 0 || step.scene.m_iMenuList != kWeaponsList) return false;
  if (IsSmallShip(step.scene.m_iLastSelectID[kSelectBattleShip]) && (id == 209 || id == 210))
    return false;
  return step.element.m_bClipTest != 0;
}

bool StepFactoryItem(XElementStep& step) {
  if (step.scene.m_iMenuList != kFactoryList) return false;
  if (step.element.m_iID == kFactoryFreeGold) PassGoldItemWait(step.element);
  CXGameUIBattleMiniShop* selected = step.scene.m_pMiniShopSelect;
  if (selected == nullptr || selected->m_iPendingAdItem != step.element.m_iID) return true;
  int done = 0;
  GetGameUIStage()->SetEnableAdFullReward(done);
  if (done == 0) return true;
  selected->m_iPendingAdItem = 0;
  TakeAdReward(step);
  return true;
}

bool StepSuit(XElementStep& step) { return step.scene.m_iMenuList == kSuitsList; }

bool StepMechanic(XElementStep& step) { return step.scene.m_iMenuList == kMechanicsList; }

// Only the two costumes of the selected hero take part.
bool StepCostume(XElementStep& step) {
  const int number = step.element.m_iID - kCostumeCards.iFirst;
  const int hero = number / 2;
  if (step.scene.m_iMenuList != kCostumesList ||
      hero + kHeroCards.iFirst != step.scene.m_iSelectID[kSelectHero])
    return false;
  step.pSheet = step.scene.m_pXWindowSprite[kSheetCostume];
  if (number % 2 == 0) {
    XCostumeIO& first = GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[0];
    if (first.bBuy == 0) {
      first.bBuy = 1;
      StoreSave<CXFileIOCostumeEquip>();
    }
  } else {
    float& owned =
        GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[5].fValue;
    if (owned > 1) {
      owned = 1;
      StoreSave<CXFileIOGameExt>();
    }
  }
  return true;
}

bool StepCostumeHeader(XElementStep& step) { return step.scene.m_iMenuList == kCostumesList; }

bool StepSuitPanel(XElementStep& step) {
  const XOwnUnit shown = GetShownUnit(step.scene);
  if (shown.iFamily < 0) return true;
  const LevelFamily levels = kUnitFamilies[shown.iFamily].eLevels;
  const int owned = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[levels][shown.iUnit].bBuy;
  step.element.MovePowerUpEquip({812, 455, 75}, shown.iFamily, shown.iUnit, owned);
  return true;
}

bool StepMechanicPanel(XElementStep& step) {
  const XOwnUnit shown = GetShownUnit(step.scene);
  if (shown.iFamily >= 0)
    step.element.MoveEquipMechanic({912, 455, 75}, shown.iFamily, shown.iUnit);
  return true;
}

bool StepBaseDeckSlot(XElementStep& step) { return step.element.m_iStackLevel == 0; }

bool StepNewDeckSlot(XElementStep& step) {
  if (GetSave<CXFileIOOptionsExt>()->m_iNewDeckStage == 0) return true;
  return step.element.m_iStackLevel == 0 && IsFamilyOpen(step.scene, step.scene.m_iHeroTab);
}

bool StepMoneyBar(XElementStep& step) {
  step.vMargin = {0, 20};
  return true;
}
