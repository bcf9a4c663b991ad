#include <algorithm>
#include <vector>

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
#include "data/sheet_ids.h"
#include "net/request_table.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/hub_cover.h"
#include "ui/battle/joystick.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/modes/match_lobby.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/popup.h"

namespace {

using Scene = CXGameUIScene;
using S = Scene;  // in the table

// The windows of the hub in the order in which they take the frame: the first open one stops the
// chain. Two end it by their own answer instead of their open word.
struct Window {
  int Scene::*open;
  void (Scene::*step)();
  void (Scene::*draw)() = nullptr;
  int layer = 0;  // higher ones are drawn above lower ones
  int marks = 0;
  int hidesAbove = 0;  // pages up to this one leave the hub visible
  int (Scene::*answer)() = nullptr;
  void (Scene::*close)() = nullptr;  // takes away what the window had opened
};
constexpr int kH = kWindowHidesHub, kB = kWindowBattleMenu, kW = kWindowBattleInfo,
              kX = kWindowBlocksExit, kU = kUnseenFrames;
constexpr Window kWindows[] = {
    {&S::m_iGamePersonality, &S::OnMoveGamePersonality, &S::OnDrawGamePersonality, 38},
    {&S::m_iGameRestrictions, &S::OnMoveGameRestrictions},
    {&S::m_iGameTutorial, &S::OnMoveGameTutorial, &S::OnDrawGameTutorial, 37, kH | kX, 2, nullptr,
     &S::CloseGameTutorial},
    {&S::m_iNationChange, &S::OnMoveNationChange, &S::OnDrawNationChange, 18},
    {&S::m_iADSFullScreen, &S::OnMoveADS_FullScreen, &S::OnDrawADS_FullScreen, 6, kX},
    {&S::m_iConfirmLevelUp, nullptr, &S::OnDrawConfirmLevelUp, 36, 0, 0, &S::OnMoveConfirmLevelUp},
    {&S::m_iGameVideoTimer, &S::OnMoveGameVideoTimer, &S::OnDrawGameVideoTimer, 35, kW | kX},
    {&S::m_iGameVideoDaily, &S::OnMoveGameVideoDaily, &S::OnDrawGameVideoDaily, 34, kW | kX},
    {&S::m_iGameEventDaily, &S::OnMoveGameEventDaily, &S::OnDrawGameEventDaily, 33, kX},
    {&S::m_iGameRewardOpen, &S::OnMoveGameRewardType, &S::OnDrawGameRewardType, 32},
    {&S::m_iGameServerGift, &S::OnMoveGameServerGift, &S::OnDrawGameServerGift, 31, kH},
    {&S::m_iGameVideo, &S::OnMoveGameVideo, &S::OnDrawGameVideo, 30, kH | kB},
    {&S::m_iGameEventPremiumPack, nullptr, &S::OnDrawGameEventPremiumPack, 29, 0, 0,
     &S::OnMoveGameEventPremiumPack},
    {&S::m_iGameServerUpload, &S::OnMoveGameServerUpload, &S::OnDrawGameServerUpload, 4, kH, 0,
     nullptr, &S::CloseGameServerUpload},
    {&S::m_iGameServerDownload, &S::OnMoveGameServerDownload, &S::OnDrawGameServerDownload, 5, kH,
     0, nullptr, &S::CloseGameServerDownload},
    {&S::m_iGameSettings, &S::OnMoveGameSettings, &S::OnDrawGameSettings, 3, kH},
    {&S::m_iGameEventPaid, &S::OnMoveGameEventPaid, &S::OnDrawGameEventPaid, 2},
    {&S::m_iUISharkRankings, &S::OnMoveUISharkRankings, &S::OnDrawUISharkRankings, 14, kB, 0,
     nullptr, &S::CloseUISharkRankings},
    {&S::m_iUIRanking, &S::MoveRankingPages, &S::OnDrawUIRankingButton, 7, kH | kX},
    {nullptr, nullptr, &S::OnDrawUINation, 9},
    {nullptr, nullptr, &S::OnDrawUIRankingCreate, 10},
    {&S::m_iUIPVPFriends, &S::OnMoveUIPVPFriends, &S::OnDrawUIPVPFriends, 12, 0, 0, nullptr,
     &S::CloseUIPVPFriends},
    {&S::m_iGameModePVPStep, &S::OnMoveGameModePVP, &S::OnDrawGameModePVP, 11, kH | kX,
     kLobbyLoading},
    {&S::m_iUIBattleZombiesMode, &S::OnMoveUIBattleZombiesMode, &S::OnDrawUIBattleZombiesMode, 15,
     kH},
    {&S::m_iUIBattleShowdownMode, &S::OnMoveUIBattleShowdownMode, &S::OnDrawUIBattleShowdownMode, 8,
     kH},
    {&S::m_iBattleCombatmode, &S::OnMoveUIBattleCombatmode, &S::OnDrawUIBattleCombatmode, 16, kH,
     kLobbyLoading},
    {&S::m_iUIBattleCampaign, &S::OnMoveUIBattleCampaign, &S::OnDrawUIBattleCampaign, 17, kH},
    // Never ends the chain
    {nullptr, &S::OnMoveBattleColonyBonus, &S::OnDrawBattleColonyBonus, 1},
    {&S::m_iMenuPilot, &S::OnMoveMainMenuPilot, &S::OnDrawMainMenuPilot, 20},
    {&S::m_iMenuPowerUp, &S::OnMoveMainMenuPowerUp, &S::OnDrawMainMenuPowerUp, 21},
    {&S::m_iMenuWeapons, &S::OnMoveMainMenuWeapons, &S::OnDrawMainMenuWeapons, 28},
    {&S::m_iMenuBattleShip, &S::OnMoveMainMenuBattleShip, &S::OnDrawMainMenuBattleShip, 27, kH | kB,
     kU},
    {&S::m_iMenuTools, &S::OnMoveMainMenuTools, &S::OnDrawMainMenuTools, 26, kH | kB, kU},
    {&S::m_iMenuFactory, &S::OnMoveMainMenuFactory, &S::OnDrawMainMenuFactory, 25, kH | kB, kU},
    {&S::m_iMenuSuits, &S::OnMoveMainMenuSuits, &S::OnDrawMainMenuSuits, 23, kH | kB, kU},
    {&S::m_iMenuMechanic, &S::OnMoveMainMenuMechanic, &S::OnDrawMainMenuMechanic, 24, kH, kU},
    {&S::m_iMenuCostume, &S::OnMoveMainMenuCostume, &S::OnDrawMainMenuCostume, 22, kH | kB, kU},
    {&S::m_iMenuHero, &S::OnMoveMainMenuHero, &S::OnDrawMainMenuHero, 19, kH | kB, kU},
    // Run by the friends window
    {&S::m_iUIListFriend, nullptr, &S::OnDrawGameShowdownListFriend, 13, kH},
    {&S::m_iUIAddFriend, nullptr, nullptr, 0, kH, 0, nullptr, &S::CloseGameShowdownAddFriend},
};

// The windows from the lowest to the highest; each draws only while it is open.
std::vector<const Window*> GetDrawings() {
  std::vector<const Window*> drawings;
  for (const Window& window : kWindows)
    if (window.draw != nullptr) drawings.push_back(&window);
  std::stable_sort(drawings.begin(), drawings.end(),
                   [](const Window* a, const Window* b) { return a->layer < b->layer; });
  return drawings;
}

// The pause's backdrop, by the kind of the stage's background.
struct Backdrop {
  int farOdd;  // sheet of the odd far tiles
  float farY;
  int nearOdd;
  bool mirrored;
};
constexpr Backdrop kPlain{584, 300, 585, false};
Backdrop BackdropOf(int kind) {
  switch (kind) {
    case 0:
    case 1: return {586, 300, 585, false};
    case 4: return {586, 300, 585, false};
    case 6: return {584, 300, 587, false};
    case 7: return {584, 350, 587, true};
    case 5:
    case 8:
    case 9:
    case 10:
    case 11: return {584, 350, 587, false};
    default: return kPlain;
  }
}

float TileWidth(const VXSPRITE* sheet) {
  const VXSPRITEFRAME* frame = sheet != nullptr ? sheet->GetFrame(0, 0) : nullptr;
  return frame != nullptr ? static_cast<float>(frame->iBox0Right - frame->iBox0Left) : 0;
}

// The pause names the mode by a line of the UI texts.
struct TextLine {
  int table, line;
};
constexpr TextLine kModeNames[8] = {{kTextMenus, 8},     {kTextMenus, 6}, {kTextMenus, 4},
                                    {kTextMenus, 5},     {kTextMenus, 7}, {kTextMenus, 11},
                                    {kTextCostumes, -1}, {kTextMenus, 21}};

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

// True when the shop keeps the frame.
bool MoveShop() {
  if (!IsShopOpen()) return false;
  GetBattleUI()->m_pGameUIShop->OnSetSendInApps();
  GetBattleUI()->m_pGameUIShop->OnTransform();
  return true;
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

// The backdrop of the pause lies below every screen that hides the hub, but for the colony's map.
bool IsHubCovered(const CXGameUIScene& scene) {
  return IsHubHidden(scene) && scene.m_iUIBattleCampaign == 0;
}

bool CXGameUIScene::IsWindowOpen(int marks) const {
  return std::any_of(std::begin(kWindows), std::end(kWindows), [&](const Window& window) {
    return (window.marks & marks) != 0 && IsOpen(*this, window);
  });
}

bool CXGameUIScene::IsChoosingArmies() const {
  return m_iGameModePVPStep != 0 || m_iBattleCombatmode != 0 || m_iUIBattleZombiesMode != 0;
}

void CXGameUIScene::CloseWindows(int marks) {
  if ((marks & kWindowBattleInfo) != 0) PayDailyReward();
  for (const Window& window : kWindows)
    if (window.open != nullptr && (window.marks & marks) != 0) this->*window.open = 0;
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

void XBattleState::ResetViewBattle() {
  GetView()->SetNextViewID(3);
  m_bPause = 0;  // a paused view would never switch
  Params().m_iResetGameMode = 1;
}

bool XBattleState::IsBattleOn() const {
  return m_iBattleTick != 0 || Params().m_iBattleReady != 0 || GetView()->IsNextView() != 0;
}

// The scene goes, and with it whatever is open.
void CXGameUIScene::CloseAllWindows() {
  CloseLeftWindows();
  for (const Window& window : kWindows)
    if (window.open != nullptr) this->*window.open = 0;
  CloseLeftWindows();
  CloseNameBox();  // of a lobby
}

void CXGameUIScene::ResetGetColonyBonus() {
  std::fill(std::begin(m_iGetColonyBonusTick), std::end(m_iGetColonyBonusTick), 0);
  std::fill(std::begin(m_iGetColonyBonusFlag), std::end(m_iGetColonyBonusFlag), 0);
  for (auto& bonus : m_fGetColonyBonus) std::fill(std::begin(bonus), std::end(bonus), 0.0f);
}

void CXGameUIScene::OnMoveUIMiniShop() {
  if (m_bPause != 0 && LeavesMission()) return;
  if (!MovePopUps() && !MoveShop() && !MoveWindows()) MoveHub();
  CloseLeftWindows();  // a paused scene has no other step
}

// True when popups keep the frame.
bool CXGameUIScene::MovePopUps() {
  CXRenderBattleUI& root = *GetBattleUI();
  if (root.m_pPopUp->m_iState != 0) {
    root.m_pPopUp->OnTransform();
    return true;
  }
  const bool passing = std::all_of(root.m_vecPopUp.begin(), root.m_vecPopUp.end(),
                                   [](const auto& popup) { return popup->m_bPassThrough != 0; });
  // The root moves those that let the screens below go on, but for a pause, which stops it.
  if (passing && m_bPause == 0) return false;
  return root.MovePopUpList() > 0 && !passing;
}

void CXGameUIScene::MoveRankingPages() {
  OnMoveUIRankingButton();
  OnMoveUIRanking();
  OnMoveUINation();
  OnMoveUIRankingCreate();
}

// Windows also end from outside: a failed request takes back their word, a reply rebuilds the view.
void CXGameUIScene::CloseLeftWindows() {
  for (std::size_t i = 0; i < std::size(kWindows); ++i) {
    const Window& window = kWindows[i];
    if (window.close == nullptr) continue;
    const bool wasOpen = m_bWindowOpen[i];
    m_bWindowOpen[i] = IsOpen(*this, window);
    if (wasOpen && !m_bWindowOpen[i]) (this->*window.close)();
  }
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
  AskForWaitingGift();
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
  if (m_iBattleTick == 0 && root.m_vecPopUp.empty()) CXRender2D::DrawRectFull({0, 0, 0, 0.15f});
  if (IsHubCovered(*this)) OnDrawUIMiniShopPause();
  if (!IsHubHidden(*this)) DrawHub();
  DrawWindows();
}

void CXGameUIScene::DrawWindows() {
  static const std::vector<const Window*> drawings = GetDrawings();
  const CXRenderBattleUI& root = *GetBattleUI();
  for (const Window* window : drawings) (this->*window->draw)();
  if (IsShopOpen()) root.m_pGameUIShop->OnRender2D();
  if (IsBattleRunning()) return;  // the root draws the popups of a battle
  root.m_pPopUp->OnRender2D();
  root.DrawPopUpList();
}

std::bitset<64> CXGameUIScene::GetOpenWindows() const {
  static_assert(std::size(kWindows) <= 64);
  std::bitset<64> windows;
  for (std::size_t i = 0; i < std::size(kWindows); ++i) windows[i] = IsOpen(*this, kWindows[i]);
  return windows;
}

bool CXGameUIScene::IsMenuOpen() const { return IsShopOpen() || GetOpenWindows().any(); }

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
    const float x = -300 + TileWidth(GetBattleSheet(584)) * static_cast<float>(i) * 0.6f;
    DrawSheet(GetBattleSheet(i % 2 == 1 ? backdrop.farOdd : 584), {x, backdrop.farY, 0}, 0.6f);
  }
  for (int i = 0; i < 4; ++i) {
    const bool odd = i % 2 == 1;
    const float x = -300 + TileWidth(GetBattleSheet(585)) * static_cast<float>(i) * 0.7f;
    DrawSheet(GetBattleSheet(odd ? backdrop.nearOdd : 585), {x, 440, 0}, 0.7f,
              odd && backdrop.mirrored);
  }
}

void CXGameUIScene::DrawPauseTitle() {
  const CXGameUIParams& params = Params();
  DrawSheet(GetSheet(ui_battle09), {568, 390, 0}, 1, 0, 10, 3);
  CXRender2D::DrawString(ID_FONT_BOLD, "PAUSE", {568, 195}, 100, {1, 1, 1}, TextHAlignment::center,
                         TextVAlignment::center);
  std::string name = Text(kModeNames[std::clamp(params.m_iGameMode, 0, 7)]);
  if (params.m_iGameMode == MODE_STAGE) {
    if (params.m_iStageKind == MISSION_NONE)
      name += " " + CXSystemFiles::GetComma(static_cast<uint64_t>(params.m_iCurrentStage + 1));
    else
      name = Text(params.m_iStageKind == MISSION_BOSSES ? TextLine{kTextButtons, 49}
                                                        : TextLine{kTextHeadings, 38});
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
               ? stage.m_iClearedStage >= 5 && stage.m_iClearedStage % 3 == 0
               : params.m_iInterstitialCount == 0;
  }
  const CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  const bool paid = options.m_iAdsFree != 0 || options.m_iInAppsGoldTotal >= 1000000 ||
                    options.m_iInAppsGemsTotal >= 1000;
  return show && !paid && Registry().m_iVIP == 0;
}
