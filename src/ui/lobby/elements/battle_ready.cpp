#include "ui/lobby/elements/battle_ready.h"

#include <algorithm>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

constexpr int kNewDecks[] = {4, 5};  // their rows in the save
constexpr int kFirstRefusal = 9;

// Units of the family's own deck that go into battle.
int CountFamilyDeck(const XUnitFamily& family) {
  const CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  const auto& slots = save.m_XBattleSlot[family.eLevels];
  return static_cast<int>(
      std::count_if(std::begin(slots), std::end(slots), [&](const XBattleSlot& slot) {
        return slot.bOpen != 0 && FamilyOfDeckCode(slot.iDeckID) == &family &&
               save.m_XPlayerLevelIO[family.eLevels][slot.iDeckID - family.iFirstSlot].bBuy != 0;
      }));
}

int CountNewDecks() {
  int count = 0;
  for (const int deck : kNewDecks)
    for (const XBattleSlot& slot : GetSave<CXFileIOGameExt>()->m_XBattleSlot[deck])
      count += slot.bOpen != 0 && slot.iDeckID >= 1;
  return count;
}

// The slots that could be switched on, of the deck that stands in front.
void BlinkEmptySlots(const CXGameUIScene& scene, int family) {
  for (const int list :
       {ID_SHOPSELECT_DECK_HEROES + family, +ID_SHOPSELECT_DECK_NEW01, +ID_SHOPSELECT_DECK_NEW02})
    for (CXGameUIBattleMiniShop* slot : scene.m_pvShopPlayer[list])
      if (slot->m_iStackLevel == 0 && slot->m_bSlotInUse == 0) slot->m_iBlinkTick = 1;
}

void Refuse(CXGameUIScene& scene, int family) {
  GetBattleUI()->AddToast(GameText(kTextWaves, kFirstRefusal + family));
  BlinkEmptySlots(scene, family);
  scene.m_iBattleVSmodeTeam = 0;
  for (int* blink : {&scene.m_iDeckAlertBlink, &scene.m_iHeroLabelBlink})
    if (*blink == 0) *blink = 1;
}

}  // namespace

int CXGameUIBattleMiniShop::IsBattleStartReady() {
  CXGameUIScene& scene = *GetGameUIScene();
  const int family = scene.m_iHeroTab;
  if (family < 0 || family > 3) return 1;
  if (Registry().m_iTutorial != 0 || Params().GetClearedStages() == 0) return 1;
  int count = CountFamilyDeck(kUnitFamilies[family]);
  if (count == 0) count = CountNewDecks();
  if (family == 0) platform::log("iEnableBattle, %d", count);
  if (count != 0) return 1;
  Refuse(scene, family);
  return 0;
}

bool VisitFactory(XElementStep& step, int code) {
  if (GetBattleUI()->m_pGameUIShop->IsBuyFactory() != 0) return false;
  return OpenFactory(step, code);
}

bool OpenFactory(XElementStep& step, int code) {
  CXGameUIScene& scene = step.scene;
  if (scene.m_iFactoryStep != 0 || GetSave<CXFileIOOptionsExt>()->m_iFactoryOff != 0 ||
      scene.IsMainMenuUnlocked(kFactoryButton) == 0)
    return false;
  scene.m_iFactoryStep = code;
  scene.m_iMenuFactory = 1;
  scene.SetMiniShopSelectSave();
  scene.m_iMenuList = kFactoryList;
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[kSelectFactory];
  return true;
}

void ForgetArmies() {
  constexpr int kSides = 8, kEntries = 128;
  for (int side = 1; side < kSides; ++side) {
    std::fill_n(Params().m_XGameVSPlayer[side], kEntries, XGameVSPlayer());
    std::fill_n(Params().m_XGameVSBase[side], kEntries, XGameVSPlayer());
  }
}

void ForgetLastBattle() {
  CXGameUIParams& params = Params();
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
  params.ResetGetSuits();
  params.ResetBattleGameParams();
  params.m_iBattleTeamMode = 0;
  ForgetArmies();
}

void ResetDecks(XElementStep& step) {
  step.scene.ResetCreateBattleShip();
  step.scene.ResetBattleCreateButtons();
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

void LeaveForBattle(XElementStep& step) {
  step.scene.m_iBattleTick = 0;
  step.scene.OnSetFactoryLV();
  step.scene.m_iBattleVSmodeTeam = 0;
  Params().m_iBattleReady = 1;
  ExpectBackground();
  GetView()->SetNextViewID(3);
}
