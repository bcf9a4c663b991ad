#include "ui/modes/vs_controls.h"

#include <string>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "net/network.h"
#include "net/server_update.h"
#include "net/upload_datas.h"
#include "platform/clock.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/lobby_painter.h"
#include "ui/modes/match_lobby.h"
#include "ui/modes/vs_slots.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

// Each control answers whether the frame ends with it.

namespace {

using Scene = CXGameUIScene;

constexpr int kHardStages = 99;  // cleared, for 3vs3 and for hard opponents

bool IsHardOpen() { return Params().GetClearedStages() >= kHardStages; }

// --- Other opponents ---

// Those whom the player has chosen stay. `shift` moves the parts of the listing.
void FetchOpponents(Scene& scene, int shift) {
  for (int slot = 1; slot < kVSSlots; ++slot)
    if (!HasKeptOpponent(slot)) FetchOpponent(scene, slot, slot - 1 + shift);
}

void StartAnew(Scene& scene) {
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  ForgetOpponents();
}

// --- Above the armies ---

bool PressTeamSize(Scene& scene) {
  const int other = GetTappedTeamSize(Options().m_iVSTeamSize, 3);
  if (other == 0) return false;
  if (!ChooseTeamSize(scene, other)) return true;
  CXMusic::OnPlayWave(kWaveClick);
  return false;
}

bool PressFamily(Scene& scene) {
  constexpr int kFamilies = 5;  // the last one is random
  const int team = Options().m_iVSTeamSize;
  const XLobbyPainter painter(scene, team);
  for (int slot = 1; slot < 2 * team; ++slot) {
    if (!IsTapped({ui_shop14, 0, 7, painter.GetFamilyPos(slot), 0.6f})) continue;
    SetSlotFamily(slot, (GetSlotFamily(slot) + 1) % kFamilies);
    // A match that still waits for its players builds all places that are marked.
    if (scene.m_iBattleVSmodeMatch != 1) scene.SetBattleVSmodeSwitch(0);
    scene.SetBattleVSmodeMatch();
    FetchOpponent(scene, slot, slot - 1);
    ForgetOpponent(slot);
    CXMusic::OnPlayWave(kWaveSelect);
    break;
  }
  return false;
}

// --- Below the armies ---

bool PressRefresh(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressLobbyRefresh], kLobbyRefresh)) return false;
  CloseOpponentLists(scene);
  StartAnew(scene);
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}

bool PressListMode(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressVSListMode], kLobbyListMode)) return false;
  StartAnew(scene);
  scene.m_piListHold[0] = 0;
  Options().m_iPVPFriendsTab = (Options().m_iPVPFriendsTab + 1) % 2;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}

bool PressFriends(Scene& scene) {
  constexpr int kPlayers = 1;
  const XLobbyPainter painter(scene, Options().m_iVSTeamSize);
  const auto isTapped = [&](int side) {
    return IsTapped(GetLobbyFrame(scene, 3, 2, painter.GetFriendsPos(side)));
  };
  if (!isTapped(0) && !isTapped(1)) return false;
  if (WarnIfOffline()) return true;
  CXMusic::OnPlayWave(kWaveSelect);
  scene.SetBattlePVPFriends(1);
  if (scene.m_plRanking[kPlayers].empty()) {
    if (CCNetwork* network = GetNetwork()) network->EraseContestsType(0);
    PostScore(0, 0);  // its reply brings the list
  }
  scene.m_piListHold[0] = 0;
  scene.m_pvListMotion[1].z = 0;
  AdvanceGuide(kGuideFriends);
  return false;
}

void TellHard() {
  if (Options().m_iVSHardHint != 0) return;
  Options().m_iVSHardHint = 1;
  GetBattleUI()->AddNotice(GameText(kTextReminders, 6));
}

bool PressDifficulty(Scene& scene) {
  constexpr int kGrades = 3, kHard = 2, kWithLocks = 4;
  if (!IsClicked(scene.m_pButtons[kPressLobbyGrade], kLobbyGrade)) return false;
  scene.SetBattleVSmodeMatch();
  FetchOpponents(scene, 0);
  int& grade = Options().m_iAllyRankLevel;
  grade = (grade + 1) % kGrades;
  const bool locked = grade == kHard && Options().m_iUnlockAll == kWithLocks && !IsHardOpen();
  if (locked) {
    grade = 0;
    GetBattleUI()->AddNotice(g_strAlertVS);
  } else if (grade == kHard) {
    TellHard();
  }
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveSelect);
  return locked;
}

bool PressCurrency(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressVSReward], kLobbyReward)) return false;
  Options().m_iVSRewardKind = (Options().m_iVSRewardKind + 1) % 2;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveSelect);
  return false;
}

bool PressDistance(Scene& scene) {
  constexpr int kRandom = 5, kChoices = 6;
  int& choice = Options().m_iVSBattleField;
  const int steps = GetArrowSteps(scene, kVSArrows);
  if (steps != 0) {
    choice = (choice + steps + kChoices) % kChoices;
    StoreSave<CXFileIOOptionsExt>();
    CXMusic::OnPlayWave(kWaveSelect);
  }
  Options().m_iVSAreaStep = choice >= kRandom ? platform::random() % kRandom : choice;
  return false;
}

// --- START ---

// The battle and its ranking show the players as the lobby did.
void NameTeams(const Scene& scene) {
  for (int slot = 1; slot < kVSSlots; ++slot) {
    const XBattleSideInfo& info = scene.m_XBattleSideInfo[slot];
    XGameUploadDatas& player = Registry().m_tGamePVPUploadDatas[slot];
    player.iNation = info.iNation;
    player.uiRank = Registry().m_tGamePVPSavedID[slot].uiRank = info.uRankValue;
  }
  XGameUploadDatas& own = Registry().m_tGamePVPUploadDatas[0];
  own.strName = GetSave<CXFileIODeviceID>()->m_szPlayerName;
  own.iNation = Options().m_iCurrentNation;
}

// Rests until the match stands: there would be nobody to fight, and the last match's reward to win.
bool PressStart(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressLobbyStart], kLobbyStart)) return false;
  if (scene.m_iBattleVSmodeMatch == 1) return false;
  scene.m_iBattleVSmodeTeam = Options().m_iVSTeamSize;
  LeaveVSLobby(scene);
  NameTeams(scene);
  if (CCNetwork* network = GetNetwork()) network->AskForOwnScore();
  return true;
}

}  // namespace

bool IsTeamSizeOpen(int size) { return size < 3 || IsHardOpen(); }

bool ChooseTeamSize(CXGameUIScene& scene, int size) {
  if (!IsTeamSizeOpen(size)) {
    GetBattleUI()->AddNotice(g_strAlertVS);
    return false;
  }
  Options().m_iVSTeamSize = size;
  scene.SetBattleVSmodeMatch();
  FetchOpponents(scene, 1);
  StoreSave<CXFileIOOptionsExt>();
  return true;
}

void MoveVSControls(CXGameUIScene& scene) {
  constexpr bool (*kControls[])(Scene&) = {
      PressTeamSize, PressFamily,     PressNation,   MoveName,      PressRefresh, PressListMode,
      PressFriends,  PressDifficulty, PressCurrency, PressDistance, PressStart};
  for (const auto control : kControls)
    if (control(scene)) return;
  GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
}
