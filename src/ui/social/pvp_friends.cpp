// The opponents whom the server offers for one place of a VS match.

#include <cstdio>
#include <string>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/vs_slots.h"
#include "ui/social/friends_window.h"
#include "ui/social/player_rows.h"
#include "ui/social/vs_pick.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

using Scene = CXGameUIScene;

constexpr XPlayerWindow kWindow{kVSPlayers, 1, {kPostVSPlayer, kListVSPlayers, kGetVSPlayer}, 0};
constexpr int kPatience = 149;  // frames; then it shows whoever has come

enum Tab { kEverybody, kOwnNation, kFriendList, kAddFriend, kTabs };

PVRTVec2 GetTabPos(int tab) { return kListTab + PVRTVec2{170.0f * static_cast<float>(tab), 0}; }
bool IsTabTapped(int tab) { return IsTapped(GetListTab(GetTabPos(tab))); }

// An empty list goes on waiting: nothing in it could be pressed.
bool IsWaiting(const Scene& scene) {
  const bool isPatient =
      scene.m_iUIPVPFriends <= kPatience || scene.m_plRanking[kVSPlayers].empty();
  return isPatient && IsFetching(kWindow);
}

// --- Steps ---

// Whoever sits in the place that is being filled comes into view.
void FindSeated(Scene& scene) {
  const std::string& code = Registry().m_tGamePVPUploadDatas[scene.m_iPVPFriendsSlot].strUserID;
  if (code.empty()) return;
  for (const auto& player : scene.m_plRanking[kVSPlayers]) {
    if (player->m_strUserID != code) continue;
    scene.m_pPVPFriendsPreset = player.get();
    scene.m_iPVPFriendsPreset = 1;
    AwaitPlayer(scene);
    return;
  }
}

void Close(Scene& scene) {
  StopFetching(kWindow);
  scene.m_iUIPVPFriends = 0;
  scene.m_pvListMotion[kWindow.iScroll] = {0, 0, 0};
  scene.m_pPVPFriendsPreset = nullptr;
  const bool picked = scene.m_pPVPFriendsPick != nullptr;
  CXMusic::OnPlayWave(picked ? kWaveConfirm : kWaveBack);
  if (picked) EmptySeat(scene, scene.m_iPVPFriendsSlot);
  StoreSave<CXFileIOGameParamsUint64>();  // the player's own place
  GetMouse()->Release();
}

// Opponents are drawn anew, from those whom the list then shows.
void ChooseNation(Scene& scene, int tab) {
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  ForgetOpponents();
  AwaitPlayer(scene);
  scene.m_pvListMotion[kWindow.iScroll].z = 0;
  Options().m_iPVPFriendsTab = tab;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveSelect);
}

void OpenFriendList(Scene& scene) {
  StopAwaiting(scene);
  scene.m_iUIListFriendCall = 0;
  if (CountFriends() != 0)
    scene.m_iUIListFriend = 1;
  else
    GetBattleUI()->AddNotice(GameText(kTextFriends, 7));
}

// True when another window has taken over.
bool MoveTabs(Scene& scene) {
  for (const int tab : {kEverybody, kOwnNation})
    if (IsTabTapped(tab)) ChooseNation(scene, tab);
  if (scene.m_iUIListFriendCall != 0 || IsTabTapped(kFriendList)) {
    OpenFriendList(scene);
    return true;
  }
  if (!IsTabTapped(kAddFriend)) return false;
  StopAwaiting(scene);
  scene.m_iUIAddFriend = 1;
  return true;
}

void MoveList(Scene& scene) {
  const CXGameUIGameServer* own = FindOwnPlace(scene, kWindow);
  if (own != nullptr)
    GetSave<CXFileIOGameParamsUint64>()->m_uPVPRank = static_cast<uint64_t>(own->m_iRank);
  if (scene.m_iUIPVPFriends == kPatience + 1) StopAwaiting(scene);
  if (!IsFetching(kWindow))
    ShowAwaited(scene, kWindow, scene.m_iPVPFriendsPreset != 0 ? scene.m_pPVPFriendsPreset : own);
  ScrollPlayers(scene, kWindow);
}

// --- Rows ---

bool CanPick(const XPlayerRow& row) {
  constexpr int kRanked = 100;
  return !row.bOwn && row.player.m_iRank <= kRanked && GetWholeScore(row.player.m_fScore) != 0;
}

XSheetFrame GetPickButton(const Scene& scene, const XPlayerRow& row) {
  const int frame = IsTaken(scene, row.player) ? 1 : 2;
  return {ui_battle04, 54, frame, row.vPos + PVRTVec2{320, 0}, 0.7f};
}

void MoveRows(Scene& scene) {
  for (const XPlayerRow& row : GetPlayerRows(scene, kWindow)) {
    if (!CanPick(row) || !IsRowTapped(scene, kWindow, GetPickButton(scene, row))) continue;
    row.player.m_uRankShown = static_cast<uint64_t>(row.player.m_iRank);
    PressPick(scene, row.player);
    return;
  }
}

void DrawRow(Scene& scene, const XPlayerRow& row) {
  const CXGameUIGameServer& player = row.player;
  const bool grey = IsOutOfChoice(scene, player);
  DrawPlayerRow(scene, row, {row.bOwn || IsChosen(scene, player), grey, grey});
  DrawMedal(row);
  const float score =
      Options().m_iRankingScoreKind == 1 ? static_cast<float>(player.m_iPoint) : player.m_fScore;
  WriteInList(CXSystemFiles::GetComma(GetWholeScore(score)), row.vPos + PVRTVec2{260, 0}, 40,
              TextHAlignment::right, grey ? kGreyText : 1);
  DrawSheetFrame({ui_battle04, 51, 3, row.vPos + PVRTVec2{280, 0}});
  if (CanPick(row)) DrawSheetFrame(GetPickButton(scene, row));
}

void DrawTabs() {
  constexpr int kFirstLine = 19;
  for (int tab = 0; tab < kTabs; ++tab)
    DrawListTab(GetTabPos(tab), GameText(kTextHeadings, kFirstLine + tab));
  DrawListTabMarker(GetTabPos(Options().m_iPVPFriendsTab == 1 ? kOwnNation : kEverybody));
}

void DrawRecord() {
  constexpr PVRTVec3 kRose = colour(255, 103, 136);
  char record[32];
  std::snprintf(record, sizeof record, "%03d : %03d", Options().m_iPVPWin, Options().m_iPVPLose);
  WriteInList("Win : Lose", {870, 30}, 30);
  CXRender2D::DrawString(ID_FONT_REGULAR, record, {870, 52}, 36, kRose, TextHAlignment::center,
                         TextVAlignment::center);
}

}  // namespace

void CXGameUIScene::OnMoveUIPVPFriends() {
  if (m_bPause != 0 || m_iUIPVPFriends == 0) return;
  if (m_iUIAddFriend != 0) return OnMoveGameShowdownAddFriend();
  if (m_iUIListFriend != 0) return OnMoveGameShowdownListFriend();
  const bool opens = m_iUIPVPFriends++ == 1;
  if (opens) {
    m_iPVPFriendsPreset = 0;
    m_pPVPFriendsPreset = nullptr;
    GetGameUIStage()->CreateSpritePlayerBodyID();
    FindSeated(*this);
    return;
  }
  if (IsWindowClosed(*this, kBackButton)) return Close(*this);
  if (m_plRanking[kVSPlayers].empty() || IsWaiting(*this)) return;
  if (m_iPVPFriendsPreset == 0) FindSeated(*this);
  if (MoveTabs(*this)) return;
  MoveList(*this);
  MoveRows(*this);
}

void CXGameUIScene::OnDrawUIPVPFriends() {
  if (m_bPause != 0 || m_iUIPVPFriends == 0 || m_iUIListFriend != 0) return;
  DrawListFrame(*this, GameText(kTextHeadings, 12));
  DrawTabs();
  if (IsWaiting(*this)) return DrawListLoading(0.5f);
  const auto rows = GetPlayerRows(*this, kWindow);
  BeginRows();
  for (const XPlayerRow& row : rows) DrawRow(*this, row);
  EndRows();
  DrawRecord();
  if (IsDownloading(kWindow))
    DrawListLoading(0.75f);
  else if (rows.empty() && !m_plRanking[kVSPlayers].empty())
    WriteInList(GameText(kTextFriends, 19), {568, 320}, 35);  // all are of other nations
  OnDrawGameShowdownAddFriend();
}

// The friend list and the search are run by this window alone.
void CXGameUIScene::CloseUIPVPFriends() { m_iUIListFriend = m_iUIAddFriend = 0; }
