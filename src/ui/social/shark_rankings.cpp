// The players of the shark battles. The player's own result goes to the server first, whose reply
// brings the others.

#include <algorithm>
#include <string>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/modes/missions.h"
#include "ui/social/player_rows.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"
#include "ui/widgets/window_parts.h"

namespace {

using Scene = CXGameUIScene;

constexpr XPlayerWindow kWindow{
    kSharkPlayers, 1, {kPostSharkPlayer, kListSharkPlayers, kGetSharkPlayer}, 1};
constexpr int kPatience = 149;  // frames; then it shows whoever has come
constexpr PVRTVec2 kCentre{568, 320};

// An empty list goes on waiting: nothing in it could be pressed.
bool IsWaiting(const Scene& scene) {
  const bool isPatient =
      scene.m_iUISharkRankings <= kPatience || scene.m_plRanking[kSharkPlayers].empty();
  return isPatient && IsFetching(kWindow);
}

// --- Opening ---

void Post(int select, float score) {
  SendNow(kPostSharkPlayer, {.m_iSelect = select, .m_vValue = {score, 0, 0}});
}

float GetOwnScore() {
  return Params().m_fGamePlayParams[0] +
         static_cast<float>(GetSave<CXFileIOOptionsExt>()->m_iSharkStagesCleared);
}

void Welcome() {
  constexpr int kHint = 2, kLong = 80;
  int& shown = GetSave<CXFileIOOptionsExt>()->m_iSharkTutorialShown;
  if (shown != 0) return;
  const std::string text = GameText(kTextRankings, kHint);
  CXGameUIPopUp& notice = GetBattleUI()->AddNotice(text);
  if (CXSystemFiles::GetConvertStringLength(text) > kLong) notice.m_fFontSize *= 0.9f;
  shown = 1;
  StoreSave<CXFileIOOptionsExt>();
}

// The list of the last time would come to rest at its own place of the player.
void Open(Scene& scene) {
  StopFetching(kWindow);
  Post(0, GetOwnScore());
  if (IsBusy(kPostSharkPlayer)) scene.ReleaseRanking(kSharkPlayers);
  GetSystemFiles()->LoadFileTXT("context_tutorial04", kTextRankings);
  Welcome();
}

void Close(Scene& scene) {
  StopFetching(kWindow);
  scene.m_iUISharkRankings = 0;
  CXMusic::OnPlayWave(kWaveBack);
  GetMouse()->Release();
}

// --- The player's name ---

constexpr XSheetFrame kNamePanel{ui_battle03, 8, 0, kCentre, 0.65f, 0.585f};

PVRTVec2 GetNamePen(const XPlayerRow& row) { return row.vPos + PVRTVec2{-175 + 38, 18}; }

// The whole name can be tapped, and the line below it.
bool IsNameTapped(const Scene& scene, const XPlayerRow& row) {
  const PVRTVec2 pen = GetNamePen(row);
  return IsRowReachable(scene, kWindow, pen) &&
         GetMouse()->IsTouched(ID_TOUCH_ENDED, pen - PVRTVec2{30, 35}, {200, 50}) == 1;
}

void AskName() {
  CXMusic::OnPlayWave(kWaveSelect);
  OpenNameBox(kCentre + PVRTVec2{-66, 17}, {150, 35});
}

bool IsTappedBeside(const XSheetFrame& frame) {
  XSheetFrame larger = frame;
  larger.fScale *= 1.3f;
  larger.fScaleY *= 1.3f;
  return !IsTapped(larger) &&
         GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1;
}

// With a new name the window begins anew: the list shows it, too.
void MoveOwnName(Scene& scene) {
  if (!IsNameEntered() && !IsTappedBeside(kNamePanel)) return;
  CXMusic::OnPlayWave(kWaveConfirm);
  if (!CloseNameBox()) return;
  SendNow(kPostCopy);
  Post(1, 0);
  scene.m_iUISharkRankings = 1;
  scene.m_pvListMotion[kWindow.iScroll].z = 0;
  AwaitPlayer(scene);
}

void DrawNamePanel(const Scene& scene) {
  constexpr int kBlink = 30;
  if (!IsNameBoxOpen() || IsNameEntered()) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawSheetFrame(kNamePanel);
  WriteInList(GameText(kTextRankings, 0), kCentre + PVRTVec2{0, -45}, 30);
  if (scene.m_iCurTick % kBlink < kBlink / 2) DrawSheetFrame(kNamePanel, Glowing());
}

// --- Rows ---

uint64_t GetDistance(const XPlayerRow& row) {
  return row.bOwn ? GetSharkWay() : row.player.m_uRankValue;
}

void DrawRow(Scene& scene, const XPlayerRow& row) {
  const auto write = [&row](const std::string& text, float x, float size) {
    WriteInList(text, row.vPos + PVRTVec2{x, 0}, size, TextHAlignment::right);
  };
  DrawPlayerRow(scene, row, {row.bOwn});
  DrawMedal(row);
  if (row.bOwn) DrawSheetFrame({ui_shop14, 6, 5, GetNamePen(row), 0.8f});
  write(CXSystemFiles::GetMKFont(GetWholeScore(row.player.m_fScore) + 1), 290, 40);
  write(CXSystemFiles::GetMKFont(GetDistance(row)) + "m", 200, 30);
  DrawSheetFrame({ui_battle04, 51, 3, row.vPos + PVRTVec2{310, 0}});
}

}  // namespace

void OpenSharkRankings(CXGameUIScene& scene) {
  scene.m_iUISharkRankings = 1;
  scene.m_pvListScroll[1] = scene.m_pvListMotion[1] = {0, 0, 0};
  scene.m_piListHold[0] = 0;
  Post(1, GetOwnScore());
  CXMusic::OnPlayWave(kWaveSelect);
}

void CXGameUIScene::OnMoveUISharkRankings() {
  if (m_iUISharkRankings == 0) return;
  if (m_iUISharkRankings++ == 1) return Open(*this);
  LoadLobbySheet(m_iUISharkRankings - 3);
  if (IsWindowClosed(*this, kBackButton)) return Close(*this);
  if (IsNameBoxOpen()) return MoveOwnName(*this);
  if (IsTapped(GetListTab(kListTab))) {
    AwaitPlayer(*this);
    m_pvListMotion[kWindow.iScroll].z = 0;
  }
  if (m_plRanking[kSharkPlayers].empty() || IsWaiting(*this)) return;
  if (!IsFetching(kWindow)) ShowAwaited(*this, kWindow, FindOwnPlace(*this, kWindow));
  ScrollPlayers(*this, kWindow);
  for (const XPlayerRow& row : GetPlayerRows(*this, kWindow))
    if (row.bOwn && IsNameTapped(*this, row)) return AskName();
}

void CXGameUIScene::OnDrawUISharkRankings() {
  if (m_iUISharkRankings == 0) return;
  DrawListFrame(*this, GameText(kTextMenus, 21));
  DrawListTab(kListTab, GameText(kTextHeadings, 19));
  DrawListTabMarker(kListTab);
  if (IsWaiting(*this)) return DrawListLoading(0.5f);
  BeginRows();
  for (const XPlayerRow& row : GetPlayerRows(*this, kWindow)) DrawRow(*this, row);
  EndRows();
  DrawNamePanel(*this);
}

void CXGameUIScene::CloseUISharkRankings() {
  CloseNameBox();
  GetSystemFiles()->ResetGameUIFileTXT(kTextRankings);
}
