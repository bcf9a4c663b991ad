#include "app/game_in_buy.h"
#include "app/music.h"
#include "data/game_params.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"

namespace {

// Frames that a free gift waits in a battle before its button shows, and after which it hides.
constexpr int kOfferFrom = 30, kOfferTo = 300;

void OpenPage(XElementStep& step, int tab) {
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.Set(tab);
  shop.SetEventCashEnable();
  shop.ResetCashScroll();
  step.scene.ResetGetColonyBonus();
  CXMusic::OnPlayWave(kWaveSelect);
}

// The button that appears over a running battle.
bool MayInterruptBattle(const CXGameUIScene& scene) {
  if (IsBattleEnding()) return false;
  if (Params().m_iGameMode == MODE_STAGE && Params().m_iStageKind != MISSION_NONE) return false;
  return scene.m_iFreeRewardTick >= kOfferFrom && scene.m_iFreeRewardTick < kOfferTo;
}

}  // namespace

bool PressMoneyBar(XElementStep& step) {
  OpenPage(step, step.element.m_iID == kGemsBar ? CXGameUIShop::kGems : CXGameUIShop::kGold);
  CXGameInBuy::GetInstPtr()->OnVisibleSetOfferwallBalance();
  return false;
}

bool PressFreeGems(XElementStep& step) {
  CXGameUIScene& scene = step.scene;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  if (AdsAreOff() || shop.IsPlayGameVersion() == 0) return false;
  if (step.element.m_iID == kFreeGemButton2) {
    if (!MayInterruptBattle(scene)) return false;
    if (Params().m_iGameMode == MODE_STAGE) scene.SetUIPause();
  }
  if (scene.m_iBattleTick != 0 && scene.m_iFreeRewardTick < kOfferTo)
    scene.m_iFreeRewardTick = kOfferTo;
  OpenPage(step, CXGameUIShop::kFreeGems);
  shop.m_iEventPackOpen = 1;
  return false;
}
