#include "ui/social/leaderboards.h"

#include <algorithm>
#include <cstdint>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/sharing.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/hub_buttons.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

// m_iUIRanking. Nothing opens the pages 1 to 4 and 6 to 10 today.
enum Page { kCreating = 1, kCreated = 2, kAcknowledged = 3, kWaiting = 4, kBoards = 5, kLast = 10 };

constexpr XSheetFrame kPanel{ui_battle04, 0, 0, {568, 320}, 0.7f};  // its cross can be pressed

bool IsWaveSeason() { return Registry().m_iSeasonWave == 1; }
bool IsStageSeason() { return Registry().m_iSeasonStage == 1; }

// --- What is sent to the boards of the games service ---

enum BoardID {
  kChampionBoard,
  kStageBoard,
  kVersusBoard,
  kWaveBoard,
  kCombatBoard,
  kZombiesBoard,
  kWaveBoard02,
  kStageBoard02,
  kSharkBoard,
};

void Submit(BoardID board, int score) {
  const std::string id = XGameUISharing::GetLeaderBordsID(board);
  XGameUISharing::PlayGameSetScore(id, score);
  XGameUISharing::PlayGameShowLeaderBoards(id);
  CXMusic::OnPlayWave(kWaveSelect);
}

// The last run may be the best one.
int GetBest(int current, int& best) {
  if (current < best) return best;
  best = current;
  StoreSave<CXFileIOOptionsExt>();
  return current;
}

int& GetBestWave() {
  return IsWaveSeason() ? Options().m_iBestDamagedWave02 : Options().m_iBestDamagedWave;
}

// The boards take the lower half of what a very long way has become.
int GetSharkScore() {
  return static_cast<int>(
      static_cast<std::uint32_t>(GetSave<CXFileIOGameParamsUint64>()->m_uTotalShark));
}

int ToScore(float value) {
  constexpr float kMost = 2e9f;
  return static_cast<int>(std::clamp(value, -kMost, kMost));
}

void SendStage(CXGameUIScene&) {
  Submit(IsStageSeason() ? kStageBoard02 : kStageBoard, Params().GetClearedStages() + 1);
}
void SendVersus(CXGameUIScene&) { Submit(kVersusBoard, Options().m_iPVPWin); }
void SendWaves(CXGameUIScene&) {
  Submit(IsWaveSeason() ? kWaveBoard02 : kWaveBoard,
         GetBest(Params().m_iDamagedWave, GetBestWave()));
}
void SendCombat(CXGameUIScene&) { Submit(kCombatBoard, Options().m_iScoreCombat); }
void SendZombies(CXGameUIScene&) {
  Submit(kZombiesBoard, GetBest(Params().m_iDamagedZombies, Options().m_iBestDamagedZombies));
}
void SendShark(CXGameUIScene& scene) {
  Submit(kSharkBoard, GetSharkScore());
  OpenSharkRankings(scene);
}

// A little of everything
void SendChampion(CXGameUIScene&) {
  const auto part = [](int value, float share) { return static_cast<float>(value) * share; };
  const float sum = part(Params().GetClearedStages(), 1) + part(Options().m_iScoreCombat, 0.001f) +
                    part(Options().m_iPVPWin, 1) +
                    part(GetBestWave(), IsWaveSeason() ? 0.0002f : 0.0001f) +
                    part(Options().m_iBestDamagedZombies, 0.01f);
  const int score = ToScore(part(ToScore(sum), 1) + part(GetSharkScore(), 0.01f));
  Submit(kChampionBoard, score);
  platform::log("c_strPlayGameLeaderBoard_Champion %d", score);
}

// --- The buttons ---

struct XBoardButton {
  int iButton;
  int iFrame;
  PVRTVec2 vPos;
  int iLabel;  // line of the modes' names
  int iMode;   // the hub's button that opens at the same stage; 0: none
  XMessageTable* pTooEarly;
  void (*pSend)(CXGameUIScene&);
  bool (*pIsSecondSeason)() = nullptr;
};
const XBoardButton kBoardButtons[] = {
    {kPressChampionBoard, 0, {568, 330}, 14, 0, nullptr, SendChampion},
    {kPressStageBoard, 1, {438, 250}, 8, 0, nullptr, SendStage, IsStageSeason},
    {kPressVSBoard, 2, {498, 440}, 6, kVSButton, &g_strAlertPVP, SendVersus},
    {kPressSharkBoard, 6, {638, 440}, 21, kSharkButton, &g_strAlertShark, SendShark},
    {kPressWaveBoard, 3, {698, 250}, 4, kWaveButton, &g_strAlertWave, SendWaves, IsWaveSeason},
    {kPressCombatBoard, 4, {398, 360}, 5, kCombatButton, &g_strAlertCombat, SendCombat},
    {kPressZombiesBoard, 5, {738, 360}, 11, kZombiesButton, &g_strAlertZombies, SendZombies},
};

XSheetFrame GetFrame(const XBoardButton& button) {
  const bool second = button.pIsSecondSeason != nullptr && button.pIsSecondSeason();
  return {ui_battle01, second ? 31 : 30, button.iFrame, button.vPos, 0.7f};
}

// False when the player was told to come back later.
bool Press(CXGameUIScene& scene, const XBoardButton& button) {
  if (!IsClicked(scene.m_pButtons[button.iButton], GetFrame(button))) return true;
  if (Params().GetClearedStages() < GetOpeningStage(button.iMode)) {
    GetBattleUI()->AddNotice(*button.pTooEarly);
    return false;
  }
  button.pSend(scene);
  return true;
}

void DrawButton(const CXGameUIScene& scene, const XBoardButton& button, bool rests) {
  const XRenderDESC desc = Shaded(rests ? 0.5f : 1);
  const XSheetFrame frame = GetFrame(button);
  const CXButton& held = scene.m_pButtons[button.iButton];
  DrawSheetButton(held, frame, desc);
  DrawCentred(GameText(kTextMenus, button.iLabel), button.vPos + PVRTVec2{0, 21},
              40 * frame.fScale * GetHeldScale(held));
}

void LeavePage(CXGameUIScene& scene, int next) {
  scene.m_iUIRanking = next;
  scene.ResetSelectRect();
  scene.ReleaseRanking();
  CloseNameBox();
  CXMusic::OnPlayWave(kWaveSelect);
}

}  // namespace

void CXGameUIScene::OnMoveUIRankingButton() {
  if (m_iUIRanking < kBoards || m_iUIRanking > kLast || XGameUISharing::IsPlayGameSignedIn() == 0)
    return;
  // The champion's button comes last.
  for (size_t i = 1; i <= std::size(kBoardButtons); ++i)
    if (!Press(*this, kBoardButtons[i % std::size(kBoardButtons)])) return;
}

void CXGameUIScene::OnDrawUIRankingButton() {
  if (m_iUIRanking < kWaiting || m_iUIRanking > kLast) return;
  const bool rests = m_iUIRanking == kWaiting || XGameUISharing::IsPlayGameSignedIn() == 0;
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawSheetFrame(kPanel);
  for (const XBoardButton& button : kBoardButtons) DrawButton(*this, button, rests);
}

void CXGameUIScene::OnMoveUIRanking() {
  if (m_iUIRanking < kWaiting || m_iUIRanking > kLast || !IsWindowClosed(*this, kPanel)) return;
  LeavePage(*this, 0);
  if (CCNetwork* network = GetNetwork()) network->m_XNetworkValue[kDBGetUserNickname].Reset();
}

void CXGameUIScene::OnMoveUIRankingCreate() {
  if (m_bPause != 0 || m_iUIRanking < kCreating || m_iUIRanking > kAcknowledged) return;
  const bool created = m_iUIRanking == kCreated;
  if (IsWindowClosed(*this, kCornerCross) || created)
    return LeavePage(*this, created ? kAcknowledged : 0);
  for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_HUB])
    if (element->m_iID == kRankingsButton) element->OnMove();
  Options().m_iBestDamagedWave = Options().m_iBestDamagedZombies = 0;
  StoreSave<CXFileIOOptionsExt>();
}

void CXGameUIScene::OnDrawUIRankingCreate() {
  if (m_bPause != 0 || m_iUIRanking < kCreating || m_iUIRanking > kAcknowledged) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetButton(m_pButtons[kPressClose], kCornerCross);
  DrawCentred("CREATE RANKINGS", {568, 320}, 60);
}
