#include "app/self_play.h"

#include <algorithm>

#include "app/engine.h"
#include "app/view_entry.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "platform/input.h"
#include "platform/runtime.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kLoadingFrames = 6000, kBetweenTaps = 10;

float BaseShare(int side) {
  CXObj* object = GetGameUIScene()->m_pXBase[side];
  const CXPlayer* base = object != nullptr ? object->AsPlayer() : nullptr;
  return base != nullptr && base->m_fFullHP > 0 ? base->m_fHP / base->m_fFullHP : 0;
}

// Nobody is there to answer: what waits for a tap gets it soon.
void AnswerPopUps() {
  constexpr int kSoon = 570;  // of the 600 ticks after which a popup answers itself
  for (const auto& popup : GetBattleUI()->m_vecPopUp)
    popup->m_iAutoTick = std::max(popup->m_iAutoTick, kSoon);
}

CXGameUIBattleMiniShop* FindElement(const CXGameUIScene& scene, int list, int id) {
  const auto& elements = scene.m_pvShopPlayer[list];
  const auto found = std::find_if(elements.begin(), elements.end(),
                                  [id](const auto* element) { return element->m_iID == id; });
  return found != elements.end() ? *found : nullptr;
}

// Stages grow harder: a player spends his gold on the first hero's level. What the heroes screen
// would do for a tap on its header, the header does for an answered question.
void RaiseHero(CXGameUIScene& scene) {
  const XItemOffer offer = GetItemOffer(FindItem(kHeroCards.iFirst, 0));
  CXGameUIBattleMiniShop* header = FindElement(scene, ID_SHOPSELECT_PANELS, kHeroesHeader);
  if (header == nullptr || offer.eStep != OfferStep::level ||
      GetSave<CXFileIOGame>()->m_fGold < static_cast<float>(offer.iGold))
    return;
  scene.m_iMiniShopSelectID = kHeroCards.iFirst;
  GetBattleUI()->m_bEventPackAnswer = 1;
  header->OnMove();
}

// The guide of the heroes screen waits for a press of its header, which brings a first level.
bool FollowGuide(const CXGameUIScene& scene) {
  constexpr int kPatience = 60;
  const auto* header = FindElement(scene, ID_SHOPSELECT_PANELS, kHeroesHeader);
  if (scene.m_iMenuHero == 0 || scene.m_iMenuHero > kPatience || scene.m_iUpgradeGuideStep != 1 ||
      header == nullptr)
    return false;
  platform::tap(header->m_vPos.x, header->m_vPos.y);
  return true;
}

// Nobody leaves gifts in their box.
void LeaveWindow(const CXGameUIScene& scene) {
  const bool above = scene.m_iGameRewardOpen != 0 || !GetBattleUI()->m_vecPopUp.empty();
  if (scene.m_iGameServerGift != 0 && !above && CountGifts() != 0)
    platform::tap(kAcceptAll.vPos.x, kAcceptAll.vPos.y);
  else
    platform::back();
}

// The hub: the battle button starts a battle, unless something else stands open.
void TapBattleButton(CXGameUIScene& scene) {
  if (scene.m_iGamePersonality != 0) return platform::tap(568, 320);  // agrees to the notice
  if (scene.IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty()) {
    if (!FollowGuide(scene)) LeaveWindow(scene);
    return;
  }
  RaiseHero(scene);
  if (const auto* button = FindElement(scene, ID_SHOPSELECT_HUB, kBattleButton))
    platform::tap(button->m_vPos.x, button->m_vPos.y);
}

// Does what a player does who only wants to fight. A battle counts once its training is over. The
// first frames of a view read the saves anew: what was switched on before would be lost.
bool GoToBattle(platform::Runtime& runtime) {
  Registry().m_iBattleReserved = 1;  // nobody needs the short training
  for (int frame = 0; frame < kLoadingFrames; ++frame) {
    if (!runtime.step()) return false;
    const CXViewEntry* view = GetView();
    CXGameUIScene* scene = GetGameUIScene();
    if (scene == nullptr || view->GetState() != CXViewEntry::kRunning || view->IsNextView())
      continue;
    if (Registry().m_iTutorial != 0)
      GetBattleUI()->m_bTutorialAnswer = 1;  // skip it
    else if (scene->m_iBattleTick > 1)
      return true;
    else if (scene->m_iBattleTick == 0 && frame % kBetweenTaps == 0)
      TapBattleButton(*scene);
  }
  return false;
}

}  // namespace

XBattleReport PlayBattle(platform::Runtime& runtime, int limit,
                         const std::function<void(int tick)>& eachTick) {
  XBattleReport report;
  if (!GoToBattle(runtime)) return report;
  report.iStage = CXGameUIParams::GetInstPtr()->GetCurrentStage();
  for (int frame = 0; frame < limit && report.eEnd == XBattleReport::kUndecided; ++frame) {
    GetSave<CXFileIOGame>()->iAutoControl = 1;
    if (!runtime.step()) break;
    CXGameUIStage& stage = *GetGameUIStage();
    stage.m_bReviewAsked = 1;
    AnswerPopUps();
    report.iTicks = GetGameUIScene()->m_iBattleTick;
    if (stage.m_iStageClearTick != 0) report.eEnd = XBattleReport::kWon;
    if (stage.m_iGameOverTick != 0) report.eEnd = XBattleReport::kLost;
    report.fBase = BaseShare(0);
    report.fEnemyBase = BaseShare(1);
    if (eachTick) eachTick(report.iTicks);
  }
  return report;
}

void ShowResult(platform::Runtime& runtime) {
  constexpr int kShown = 400;
  int shown = 0;
  for (int frame = 0; frame < kLoadingFrames && shown < kShown && runtime.step(); ++frame) {
    const CXGameUIScene* scene = GetGameUIScene();
    if (scene == nullptr || scene->m_bPause == 0)
      ++shown;
    else if (frame % kBetweenTaps == 0)
      LeaveWindow(*scene);
  }
}
