// The player's friends. Each can be an opponent, be renewed from the server, or be removed.

#include "ui/social/friends_window.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/match_lobby.h"
#include "ui/social/player_rows.h"
#include "ui/social/vs_pick.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

using Scene = CXGameUIScene;

constexpr XPlayerWindow kWindow{kFriends, 3, {kFindFriendAgain, kGetFriendAgain, kGetVSPlayer}};

enum Step { kOpening = 1, kBuilding = 2 };  // later ones count frames

CXFileIOGamePVPFriendList& Saved() { return *GetSave<CXFileIOGamePVPFriendList>(); }

// --- Building ---

template <class T, size_t N>
void Copy(const T (&from)[N], T (&to)[N]) {
  std::copy(std::begin(from), std::end(from), to);
}

// The save may be damaged: what counts within a table is held to it.
void AddFriend(Scene& scene, const XFileGamePVPFriendList& saved) {
  constexpr int kCostumes = 2;
  CXGameUIGameServer& player = *scene.CreateRanking(kFriends);
  player.m_strUserID = saved.strUserID;
  player.m_strNickName = saved.strNickName;
  player.m_iNation = saved.iNation;
  player.m_fScore = static_cast<float>(saved.iScore);
  player.m_iFamily = std::clamp<int>(saved.iFamily, kHeroes, kDevils);
  player.m_iBestUnit = std::clamp(saved.iBestUnit, 0, kUnitFamilies[player.m_iFamily].iCount - 1);
  player.m_iBestCostume = std::clamp(saved.iBestCostume, 0, kCostumes - 1);
  player.m_iBestLevel = saved.iBestLevel;
  Copy(saved.tLevels, player.m_XLevels);
  Copy(saved.tLevelsGame, player.m_XLevelsGame);
  Copy(saved.tEquipItems, player.m_XEquipItems);
  Copy(saved.tPairs, player.m_XPairs);
  Copy(saved.tCostumeFlags, player.m_XCostumeFlags);
  Copy(saved.tBattleSlots, player.m_XBattleSlots);
  Copy(saved.tShipLevels, player.m_XShipLevels);
  std::transform(std::begin(saved.tCostumeEquip), std::end(saved.tCostumeEquip),
                 player.m_XCostumeEquip, [](const XGameCostumeEquipIO& hero) {
                   const XCostumeIO& costume = hero.XCostume[1];
                   return CXGameUIGameServer::XCostume{costume.bBuy, costume.fExp};
                 });
  scene.CreatePVPCostumeList(player.m_iBestUnit, player.m_iBestCostume);
}

void Build(Scene& scene) {
  constexpr int kNearlyFull = 62, kFullText = 6;
  if (CountFriends() >= kNearlyFull) GetBattleUI()->AddNotice(GameText(kTextFriends, kFullText));
  platform::log("3. m_iTotalList, %d", Saved().m_iTotalList);
  scene.ReleaseRanking(kFriends);
  for (const auto& entry : GetFriendEntries())
    if (entry.strUserID[0] != '\0') AddFriend(scene, entry);
}

// --- Closing ---

// The friends window goes too when a friend is picked and one of them is in the match.
void Close(Scene& scene) {
  const auto& friends = scene.m_plRanking[kFriends];
  const bool seated = std::any_of(friends.begin(), friends.end(), [](const auto& player) {
    return FindShownSeat(player->m_strUserID) != 0;
  });
  StopFetching(kWindow);
  scene.m_pvListMotion[kWindow.iScroll] = {0, 0, 0};
  scene.m_strFriendFocus.clear();
  scene.m_iUIListFriend = scene.m_iPVPFriendsPreset = 0;
  scene.m_pPVPFriendsPreset = nullptr;
  const bool done = scene.m_pPVPFriendsPick != nullptr && seated;
  CXMusic::OnPlayWave(done ? kWaveConfirm : kWaveBack);
  if (done) {
    scene.m_iUIPVPFriends = 0;
    EmptySeat(scene, scene.m_iPVPFriendsSlot);
    AwaitPlayer(scene);
  }
  GetMouse()->Release();
}

// --- Rows ---

void AskToRemove(Scene& /*scene*/, const CXGameUIGameServer& player) {
  constexpr int kQuestion = 8;
  const auto* const entry = FindFriend(player.m_strUserID);
  if (entry == nullptr) return;
  CXMusic::OnPlayWave(kWaveSelect);
  CXGameUIPopUp& question =
      GetBattleUI()->Ask(kPopUpRemoveFriend, GameText(kTextFriends, kQuestion));
  question.m_iParam1 = static_cast<int>(entry - Saved().m_XFriendList);
  question.m_iParam2 = FindSeat(player.m_strUserID);
  platform::log("4. m_iTotalList, %d", Saved().m_iTotalList);
}

void Renew(Scene& scene, const CXGameUIGameServer& player) {
  CXMusic::OnPlayWave(kWaveSelect);
  AskForFile(kFindFriendAgain, player.m_strUserID);
  scene.m_pPVPFriendsPick.reset();
  if (const int seat = FindSeat(player.m_strUserID)) EmptySeat(scene, seat);
}

struct RowButton {
  int iMotion, iFrame;
  float fX;
  void (*press)(Scene&, const CXGameUIGameServer&);

  XSheetFrame At(const Scene& scene, const XPlayerRow& row) const {
    const bool taken = press == PressPick && IsTaken(scene, row.player);
    return {ui_battle04, iMotion, taken ? 1 : iFrame, row.vPos + PVRTVec2{fX, 0}, 0.7f};
  }
  bool IsOn(const XPlayerRow& row) const { return press != PressPick || !row.bOwn; }
};
constexpr RowButton kButtons[] = {
    {55, 0, 228, AskToRemove}, {55, 1, 274, Renew}, {54, 2, 320, PressPick}};

bool PressRow(Scene& scene, const XPlayerRow& row) {
  for (const RowButton& button : kButtons) {
    if (!button.IsOn(row) || !IsRowTapped(scene, kWindow, button.At(scene, row))) continue;
    scene.m_strFriendFocus.clear();
    button.press(scene, row.player);
    return true;
  }
  return false;
}

void DrawRow(Scene& scene, const XPlayerRow& row) {
  const CXGameUIGameServer& player = row.player;
  const bool seated = FindShownSeat(player.m_strUserID) != 0;
  const bool isNew = IsSamePlayer(scene.m_strFriendFocus, player.m_strUserID);
  const bool grey = IsOutOfChoice(scene, player);
  DrawPlayerRow(scene, row,
                {row.bOwn || isNew || IsChosen(scene, player), row.bOwn ? grey : seated, grey});
  DrawPlace(row);
  for (const RowButton& button : kButtons)
    if (button.IsOn(row)) DrawSheetFrame(button.At(scene, row));
}

}  // namespace

int CountFriends() {
  return static_cast<int>(std::ranges::count_if(
      GetFriendEntries(), [](const auto& entry) { return entry.strUserID[0] != '\0'; }));
}

void WriteSearch(int listing, int file) {
  constexpr PVRTVec2 kPos{568, 450};
  constexpr float kSize = 33;
  if (IsBusy(listing))
    WriteInList(GameText(kTextFriends, GetNetwork()->m_XNetworkValue[listing].m_iSelect), kPos,
                kSize);
  else if (IsBusy(file))
    WriteInList("Please wait.", kPos, kSize);
}

void CXGameUIScene::OnMoveGameShowdownListFriend() {
  if (m_iUIListFriend == 0 || GetView()->IsNextView() != 0) return;
  const int step = m_iUIListFriend++;
  if (step == kOpening) return;
  if (step == kBuilding) Build(*this);
  if (IsWindowClosed(*this, kBackButton)) return Close(*this);
  if (IsFetching(kWindow)) return;
  ScrollPlayers(*this, kWindow);
  for (const XPlayerRow& row : GetPlayerRows(*this, kWindow))
    if (PressRow(*this, row)) return;
}

void CXGameUIScene::OnDrawGameShowdownListFriend() {
  if (m_iUIListFriend == 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  if (m_iUIListFriend <= kBuilding) return DrawListLoading(0.5f);
  DrawListFrame(*this, GameText(kTextFriends, 10));
  DrawListTab(kListTab, GameText(kTextHeadings, 19));
  DrawListTabMarker(kListTab);
  BeginRows();
  for (const XPlayerRow& row : GetPlayerRows(*this, kWindow)) DrawRow(*this, row);
  EndRows();
  if (!IsBusy(kFindFriendAgain) && !IsBusy(kGetFriendAgain)) return;
  DrawListLoading(0.75f);
  DrawSheetButton(m_pButtons[kPressClose], kBackButton);
  WriteSearch(kFindFriendAgain, kGetFriendAgain);
}
