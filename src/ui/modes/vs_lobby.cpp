// The frames of the VS lobby: it asks for opponents, waits for them a while, has the match built
// and shows it until the player starts the battle or goes back.

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "net/opponent_record.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/match_build.h"
#include "ui/modes/match_lobby.h"
#include "ui/modes/vs_controls.h"
#include "ui/widgets/name_box.h"

namespace {

constexpr int kLobbyTexts[] = {kTextRankings, kTextDistances, kTextFriends};

void MendChoices() {
  CXFileIOOptionsExt& options = Options();
  HoldChoice(options.m_iVSTeamSize, 1, 3);
  HoldChoice(options.m_iAllyRankLevel, 0, 2);
  HoldChoice(options.m_iVSRewardKind, 0, 1);
  HoldChoice(options.m_iPVPFriendsTab, 0, 1);
  HoldChoice(options.m_iVSBattleField, 0, 5);
  HoldChoice(options.m_iVSAreaStep, 0, 4);
  for (int& family : options.m_iVSAllyFamily) HoldChoice(family, 0, 4);
  for (int& family : GetSave<CXFileIOOptions>()->m_iVSEnemyFamily) HoldChoice(family, 0, 4);
}

void Load(CXGameUIScene& scene) {
  scene.LoadWindowSheet(kSheetMatchLobby, "ui_battle11", "ui_battle11");
}

void GoBack(CXGameUIScene& scene) {
  GiveMatchUp(scene);
  LeaveVSLobby(scene);
}

}  // namespace

void CloseOpponentLists(CXGameUIScene& scene) {
  scene.m_strFriendFocus.clear();
  scene.m_iUIPVPFriends = scene.m_iPVPFriendsSlot = 0;
  scene.m_pPVPFriendsPick.reset();
  scene.ResetSelectRect();
  scene.ReleaseRanking(1);
  scene.ReleaseRanking(2);
  scene.ReleasePVPCostumeList();
}

void LeaveVSLobby(CXGameUIScene& scene) {
  scene.m_iGameModePVPStep = kLobbyClosed;
  StoreSave<CXFileIOOptionsExt>();
  CloseOpponentLists(scene);
  GetGameUIStage()->m_iPVPNoticeNext = 0;
  StopWaiting();
  CloseNameBox();
  for (const int table : kLobbyTexts) GetSystemFiles()->ResetGameUIFileTXT(table);
  GetMouse()->Release();
}

void CXGameUIScene::OnMoveGameModePVP() {
  constexpr XMatchLobby kLobby{&CXGameUIScene::m_iGameModePVPStep,
                               MendChoices,
                               Load,
                               GoBack,
                               BuildMatch,
                               CountMatch,
                               MoveVSControls};
  MoveMatchLobby(*this, kLobby);
}
