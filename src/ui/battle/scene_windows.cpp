#include <algorithm>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/popup.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

using Scene = CXGameUIScene;

// The windows of the hub in the order in which they take the frame: the first open one stops the
// chain. Two end it by their own answer instead of their open word.
struct Window {
  int Scene::*open;
  void (Scene::*step)();
  int marks = 0;
  int hidesAbove = 0;  // pages up to this one leave the hub visible
  int (Scene::*answer)() = nullptr;
};
constexpr int kH = kWindowHidesHub, kB = kWindowBattleMenu, kW = kWindowBattleInfo,
              kX = kWindowBlocksExit;
constexpr Window kWindows[] = {
    {&Scene::m_iGamePersonality, &Scene::OnMoveGamePersonality},
    {&Scene::m_iGameRestrictions, &Scene::OnMoveGameRestrictions},
    {&Scene::m_iGameTutorial, &Scene::OnMoveGameTutorial, kH | kX, 2},
    {&Scene::m_iNationChange, &Scene::OnMoveNationChange},
    {&Scene::m_iADSFullScreen, &Scene::OnMoveADS_FullScreen, kX},
    {&Scene::m_iConfirmLevelUp, nullptr, 0, 0, &Scene::OnMoveConfirmLevelUp},
    {&Scene::m_iGameVideoTimer, &Scene::OnMoveGameVideoTimer, kW | kX},
    {&Scene::m_iGameVideoDaily, &Scene::OnMoveGameVideoDaily, kW | kX},
    {&Scene::m_iGameEventDaily, &Scene::OnMoveGameEventDaily},
    {&Scene::m_iGameRewardOpen, &Scene::OnMoveGameRewardType},
    {&Scene::m_iGameServerGift, &Scene::OnMoveGameServerGift, kH},
    {&Scene::m_iGameVideo, &Scene::OnMoveGameVideo, kH | kB},
    {&Scene::m_iGameEventPremiumPack, nullptr, 0, 0, &Scene::OnMoveGameEventPremiumPack},
    {&Scene::m_iGameServerUpload, &Scene::OnMoveGameServerUpload, kH},
    {&Scene::m_iGameServerDownload, &Scene::OnMoveGameServerDownload, kH},
    {&Scene::m_iGameSettings, &Scene::OnMoveGameSettings, kH},
    {&Scene::m_iGameEventPaid, &Scene::OnMoveGameEventPaid},
    {&Scene::m_iUISharkRankings, &Scene::OnMoveUISharkRankings, kB},
    {&Scene::m_iUIRanking, &Scene::OnMoveUIRankingButton, kH | kX},
    {&Scene::m_iUIPVPFriends, &Scene::OnMoveUIPVPFriends},
    {&Scene::m_iGameModePVPStep, &Scene::OnMoveGameModePVP, kH | kX},
    {&Scene::m_iUIBattleZombiesMode, &Scene::OnMoveUIBattleZombiesMode, kH},
    {&Scene::m_iUIBattleShowdownMode, &Scene::OnMoveUIBattleShowdownMode, kH},
    {&Scene::m_iBattleCombatmode, &Scene::OnMoveUIBattleCombatmode, kH},
    {&Scene::m_iUIBattleCampaign, &Scene::OnMoveUIBattleCampaign, kH},
    {nullptr, &Scene::OnMoveBattleColonyBonus},  // never ends the chain
    {&Scene::m_iMenuPilot, &Scene::OnMoveMainMenuPilot},
    {&Scene::m_iMenuPowerUp, &Scene::OnMoveMainMenuPowerUp},
    {&Scene::m_iMenuWeapons, &Scene::OnMoveMainMenuWeapons},
    {&Scene::m_iMenuBattleShip, &Scene::OnMoveMainMenuBattleShip, kH | kB},
    {&Scene::m_iMenuTools, &Scene::OnMoveMainMenuTools, kH | kB},
    {&Scene::m_iMenuFactory, &Scene::OnMoveMainMenuFactory, kH | kB, 2},
    {&Scene::m_iMenuSuits, &Scene::OnMoveMainMenuSuits, kH | kB},
    {&Scene::m_iMenuMechanic, &Scene::OnMoveMainMenuMechanic, kH},
    {&Scene::m_iMenuCostume, &Scene::OnMoveMainMenuCostume, kH | kB},
    {&Scene::m_iMenuHero, &Scene::OnMoveMainMenuHero, kH | kB},
    // Run by the friends window
    {&Scene::m_iUIListFriend, nullptr, kH},
    {&Scene::m_iUIAddFriend, nullptr, kH},
};

// Drawn in this order, so later ones lie on top; each draws only while it is open.
constexpr void (Scene::*kDrawings[])() = {
    &Scene::OnDrawBattleColonyBonus,  &Scene::OnDrawGameEventPaid,
    &Scene::OnDrawGameSettings,       &Scene::OnDrawGameServerUpload,
    &Scene::OnDrawGameServerDownload, &Scene::OnDrawADS_FullScreen,
    &Scene::OnDrawUIRankingButton,    &Scene::OnDrawUIBattleShowdownMode,
    &Scene::OnDrawGameModePVP,        &Scene::OnDrawUIPVPFriends,
    &Scene::OnDrawUISharkRankings,    &Scene::OnDrawUIBattleZombiesMode,
    &Scene::OnDrawUIBattleCombatmode, &Scene::OnDrawUIBattleCampaign,
    &Scene::OnDrawNationChange,       &Scene::OnDrawMainMenuHero,
    &Scene::OnDrawMainMenuPilot,      &Scene::OnDrawMainMenuPowerUp,
    &Scene::OnDrawMainMenuCostume,    &Scene::OnDrawMainMenuSuits,
    &Scene::OnDrawMainMenuMechanic,   &Scene::OnDrawMainMenuFactory,
    &Scene::OnDrawMainMenuTools,      &Scene::OnDrawMainMenuBattleShip,
    &Scene::OnDrawMainMenuWeapons,    &Scene::OnDrawGameEventPremiumPack,
    &Scene::OnDrawGameVideo,          &Scene::OnDrawGameServerGift,
    &Scene::OnDrawGameRewardType,     &Scene::OnDrawGameEventDaily,
    &Scene::OnDrawGameVideoDaily,     &Scene::OnDrawGameVideoTimer,
    &Scene::OnDrawConfirmLevelUp,     &Scene::OnDrawGameTutorial,
    &Scene::OnDrawGamePersonality,
};

// The pause's backdrop, by the kind of the stage's background.
struct Backdrop {
  int farOdd;  // sheet of the odd far tiles
  float farWidth, farY;
  int nearOdd;
  bool mirrored;
};
constexpr Backdrop kPlain{584, 999, 300, 585, false};
Backdrop BackdropOf(int kind) {
  switch (kind) {
    case 0:
    case 1: return {586, 1023, 300, 585, false};
    case 4: return {586, 1022, 300, 585, false};
    case 6: return {584, 999, 300, 587, false};
    case 7: return {584, 999, 350, 587, true};
    case 5:
    case 8:
    case 9:
    case 10:
    case 11: return {584, 999, 350, 587, false};
    default: return kPlain;
  }
}

// The pause names the mode by a line of the UI texts.
struct TextLine {
  int table, line;
};
constexpr TextLine kModeNames[8] = {{12, 8}, {12, 6},  {12, 4}, {12, 5},
                                    {12, 7}, {12, 11}, {0, -1}, {12, 21}};

std::string Text(const TextLine& at) { return GameText(at.table, at.line); }

bool IsOpen(const Scene& scene, const Window& window) {
  return window.open != nullptr && scene.*window.open != 0;
}

bool IsShopOpen() { return GetBattleUI()->m_pGameUIShop->IsOpen(); }

bool IsHubHidden(const Scene& scene) {
  return IsShopOpen() ||
         std::any_of(std::begin(kWindows), std::end(kWindows), [&](const Window& w) {
           return (w.marks & kWindowHidesHub) != 0 && scene.*w.open > w.hidesAbove;
         });
}

void DrawSheet(const VXSPRITE* sheet, const PVRTVec3& pos, float scale, int flip = 0,
               int motion = 0, int frame = 0) {
  XRenderDESC desc;
  desc.iCurMotion = motion;
  desc.iAniCurFrame = frame;
  desc.m_iFlip = flip;
  CXRender2D::DrawSpriteSDF(sheet, pos, {0, 0, 0}, {scale, scale, scale}, &desc);
}

}  // namespace

bool CXGameUIScene::IsWindowOpen(int marks) const {
  return std::any_of(std::begin(kWindows), std::end(kWindows), [&](const Window& window) {
    return (window.marks & marks) != 0 && IsOpen(*this, window);
  });
}

// A paused view never switches: one that is about to go can't be paused any more.
void CXGameUIScene::SetUIPause() {
  if (GetView() != nullptr && GetView()->IsNextView() != 0) return;
  m_bPause = 1;
  // Nobody would see a finger lifted while the battle stands still.
  if (CXGameUIJoyStick* stick = GetGameUIJoyStick()) stick->LetGo();
  ResetGetColonyBonus();
  if (CXRenderBattleUI* root = GetBattleUI(); root != nullptr && root->m_pGameUIShop)
    root->m_pGameUIShop->ResetCashScroll();
  if (CXGameUIPlayType* playType = CXGameUIPlayType::GetInstPtr()) playType->SetGameSpeed(0);
  if (Registry().m_iTutorial == 0) CXMusic::GetInstPtr()->PauseMusic(1);
}

void CXGameUIScene::ResetUIPause() {
  m_bPause = 0;
  CXGameUIPlayType& playType = *CXGameUIPlayType::GetInstPtr();
  playType.SetGameSpeed(GetSave<CXFileIOOptionsExt>()->m_iGameSpeed);
  if (Registry().m_iTutorial == 0 && Params().m_iGameMode != MODE_SHARK)
    playType.ReleaseShopPlayer();
}

void CXGameUIScene::ResetViewBattle() {
  GetView()->SetNextViewID(3);
  m_bPause = 0;  // a paused view would never switch
  Params().m_iResetGameMode = 1;
}

void CXGameUIScene::ResetGetColonyBonus() {
  std::fill(std::begin(m_iGetColonyBonusTick), std::end(m_iGetColonyBonusTick), 0);
  std::fill(std::begin(m_iGetColonyBonusFlag), std::end(m_iGetColonyBonusFlag), 0);
  for (auto& bonus : m_fGetColonyBonus) std::fill(std::begin(bonus), std::end(bonus), 0.0f);
}

void CXGameUIScene::OnMoveUIMiniShop() {
  if (MovePopUps()) return;
  if (IsShopOpen()) {
    GetBattleUI()->m_pGameUIShop->OnSetSendInApps();
    GetBattleUI()->m_pGameUIShop->OnTransform();
    return;
  }
  if (!MoveWindows()) MoveHub();
}

// True when popups keep the frame.
bool CXGameUIScene::MovePopUps() {
  CXRenderBattleUI& root = *GetBattleUI();
  if (root.m_pPopUp->m_iState != 0) {
    root.m_pPopUp->OnTransform();
    return true;
  }
  return root.MovePopUpList() > 0;
}

bool CXGameUIScene::MoveWindows() {
  for (const Window& window : kWindows) {
    if (window.answer != nullptr) {
      if ((this->*window.answer)() != 0) return true;
      continue;
    }
    if (window.step == nullptr) continue;
    (this->*window.step)();
    if (IsOpen(*this, window)) return true;
  }
  return false;
}

void CXGameUIScene::MoveHub() {
  // An element may rebuild the lists.
  const auto hub = m_pvShopPlayer[ID_SHOPSELECT_HUB];
  for (CXGameUIBattleMiniShop* element : hub) element->OnTransform();
  GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
  SetPlayerBaseLV();
  SetPlayerSuitsLV();
}

void CXGameUIScene::OnDrawUIMiniShop() {
  if (m_bPause == 1 || m_bPause == 2) ++m_bPause;
  const CXRenderBattleUI& root = *GetBattleUI();
  const bool hidden = IsHubHidden(*this);
  if (m_iBattleTick == 0 && root.m_vecPopUp.empty()) CXRender2D::DrawRectFull({0, 0, 0, 0.15f});
  if (hidden && m_iUIBattleCampaign == 0) OnDrawUIMiniShopPause();
  if (!hidden) DrawHub();
  DrawWindows();
}

// Each window draws only while it is open.
void CXGameUIScene::DrawWindows() {
  const CXRenderBattleUI& root = *GetBattleUI();
  for (const auto drawing : kDrawings) (this->*drawing)();
  if (IsShopOpen()) root.m_pGameUIShop->OnRender2D();
  root.m_pPopUp->OnRender2D();
  for (const auto& popup : root.m_vecPopUp) popup->OnRender2D();
}

bool CXGameUIScene::IsMenuOpen() const {
  return IsShopOpen() || std::any_of(std::begin(kWindows), std::end(kWindows),
                                     [&](const Window& window) { return IsOpen(*this, window); });
}

void CXGameUIScene::DrawHub() {
  for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_HUB]) element->OnRender2D();
  GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
}

void CXGameUIScene::OnDrawUIMiniShopPause() {
  DrawPauseBackdrop();
  CXRender2D::DrawRectFull({0, 0, 0, 0.25f});
  if (m_iBattleTick != 0) DrawPauseTitle();
}

void CXGameUIScene::DrawPauseBackdrop() {
  const Backdrop backdrop = BackdropOf(GetGameUIStage()->m_iBackGndStageID);
  for (int i = 0; i < 4; ++i) {
    const float x = -300 + backdrop.farWidth * static_cast<float>(i) * 0.6f;
    DrawSheet(GetBattleSheet(i % 2 == 1 ? backdrop.farOdd : 584), {x, backdrop.farY, 0}, 0.6f);
  }
  for (int i = 0; i < 4; ++i) {
    const bool odd = i % 2 == 1;
    const float x = -300 + 999 * static_cast<float>(i) * 0.7f;
    DrawSheet(GetBattleSheet(odd ? backdrop.nearOdd : 585), {x, 440, 0}, 0.7f,
              odd && backdrop.mirrored);
  }
}

void CXGameUIScene::DrawPauseTitle() {
  const CXGameUIParams& params = Params();
  DrawSheet(GetSheet(744), {568, 390, 0}, 1, 0, 10, 3);
  CXRender2D::DrawString(ID_FONT_BOLD, "PAUSE", {568, 195}, 100, {1, 1, 1}, TextHAlignment::center,
                         TextVAlignment::center);
  std::string name = Text(kModeNames[std::clamp(params.m_iGameMode, 0, 7)]);
  if (params.m_iGameMode == MODE_STAGE) {
    if (params.m_iStageKind == 0)
      name += " " + CXSystemFiles::GetComma(static_cast<uint64_t>(params.m_iCurrentStage + 1));
    else
      name = Text(params.m_iStageKind == 8 ? TextLine{1, 49} : TextLine{7, 38});
  }
  CXRender2D::DrawString(ID_FONT_REGULAR, name, {568, 255}, 50, {1, 208 / 255.0f, 0},
                         TextHAlignment::center, TextVAlignment::center);
}

void CXGameUIScene::OnMoveAdInterstitial() {
  if (GetView()->IsNextView() != 0) OnVisibleAdInterstitial();
}

void CXGameUIScene::OnVisibleAdInterstitial() {
  const CXGameUIStage& stage = *GetGameUIStage();
  if ((stage.m_bResultShown == 0 && stage.m_bGameOverDone == 0) || m_bAdInterstitial != 0) return;
  m_bAdInterstitial = 1;
  if (!IsInterstitialDue()) return;
  CXGameInBuy& bridge = *CXGameInBuy::GetInstPtr();
  if (bridge.IsEnableInterstitial() != 0)
    bridge.OnVisibleAdFullView();
  else
    bridge.OnVisibleAdFullReward();
}

// Whether the end of this battle shows an ad. The counter that spaces them outlives the view.
bool CXGameUIScene::IsInterstitialDue() {
  const CXGameUIStage& stage = *GetGameUIStage();
  CXGameUIParams& params = Params();
  const bool shark = params.m_iGameMode == MODE_SHARK;
  bool show = false;
  if (++params.m_iInterstitialCount >= 2) {
    params.m_iInterstitialCount = 0;
    show = true;
  }
  if (stage.m_iGameOverTick != 0) {
    if (shark) return false;
    show = true;
  }
  if (stage.m_iStageClearTick != 0) {
    if (shark) return false;
    show = params.m_iGameMode == MODE_STAGE
               ? params.m_iCurrentStage >= 5 && params.m_iCurrentStage % 3 == 0
               : params.m_iInterstitialCount == 0;
  }
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  const bool paid = options.m_iAdsFree != 0 || options.m_iInAppsGoldTotal >= 1000000 ||
                    options.m_iInAppsGemsTotal >= 1000;
  return show && !paid && Registry().m_iVIP == 0;
}
