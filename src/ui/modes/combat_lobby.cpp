// The lobby of combat matches: like the VS lobby's, but nobody chooses opponents, and the player
// may fight for more gold with less in store.

#include "ui/modes/combat_lobby.h"

#include <algorithm>
#include <iterator>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/match_build.h"
#include "ui/modes/match_lobby.h"
#include "ui/modes/vs_slots.h"
#include "ui/shop/shop.h"
#include "ui/widgets/name_box.h"

namespace {

using Scene = CXGameUIScene;

constexpr int kChoices = 3;  // of the grade and of the reward step

void MendChoices() {
  CXFileIOOptionsExt& options = Options();
  HoldChoice(options.m_iCombatTeamSize, 1, 3);
  HoldChoice(options.m_iCombatGrade, 0, kChoices - 1);
  HoldChoice(options.m_iCombatRewardStep, 0, kChoices - 1);
}

void Load(Scene& scene) {
  scene.LoadWindowSheet(kSheetHeroes, "ui_battle08", "ui_battle08");
  scene.LoadWindowSheet(kSheetMatchLobby, "ui_battle11", "ui_battle11");
  GetSystemFiles()->LoadFileTXT("context_tutorial04", kTextRankings);
}

void Leave(Scene& scene) {
  scene.m_iBattleCombatmode = kLobbyClosed;
  StopWaiting();
  CloseNameBox();
  GetSystemFiles()->ResetGameUIFileTXT(kTextRankings);
  GetMouse()->Release();
}

void GoBack(Scene& scene) {
  GiveMatchUp(scene);
  Params().m_iCombatStep = 0;
  scene.ReleaseWindowSheet(kSheetHeroes);
  Leave(scene);
}

// --- Controls; each answers whether the frame ends with it ---

// Who is kept for a VS match has no part in this one, and keeps his place there.
void AskForOpponent(Scene& scene, int slot) {
  if (!HasKeptOpponent(slot)) return FetchOpponent(scene, slot, slot);
  EmptySlot(scene, slot);
  Registry().m_strGamePVPUserID[slot] = DrawOpponentFile(slot, slot);
  if (CCNetwork* network = GetNetwork()) network->OnSend(kOpponentListing + slot);
}

bool PressTeamSize(Scene& scene) {
  constexpr int kLargest = 2;
  int& size = Options().m_iCombatTeamSize;
  const int other = GetTappedTeamSize(size, kLargest);
  if (other == 0) return false;
  size = other;
  scene.SetBattleVSmodeMatch();
  for (int slot = 1; slot < kVSSlots; ++slot) AskForOpponent(scene, slot);
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveClick);
  return false;
}

void StartAnew(Scene& scene) {
  scene.m_iPVPFriendsSlot = 0;
  scene.ReleasePVPCostumeList();
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  CXMusic::OnPlayWave(kWaveSelect);
}

bool PressRefresh(Scene& scene) {
  if (IsClicked(scene.m_pButtons[kPressLobbyRefresh], kLobbyRefresh)) StartAnew(scene);
  return false;
}

bool PressGrade(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressLobbyGrade], kLobbyGrade)) return false;
  StartAnew(scene);
  int& grade = Options().m_iCombatGrade;
  grade = (grade + 1) % kChoices;
  StoreSave<CXFileIOOptionsExt>();
  return false;
}

bool PressReward(Scene& scene) {
  const int steps = GetArrowSteps(scene, kCombatArrows);
  if (steps == 0) return false;
  int& choice = Options().m_iCombatRewardStep;
  choice = (choice + steps + kChoices) % kChoices;
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveSelect);
  ShowCombatReward(scene);
  return false;
}

// Rests until the match stands: there would be nobody to fight, and the last match's reward to win.
bool PressStart(Scene& scene) {
  if (!IsClicked(scene.m_pButtons[kPressLobbyStart], kLobbyStart)) return false;
  if (scene.m_iBattleVSmodeMatch == 1) return false;
  CXGameUIParams& params = Params();
  params.m_iCombatFactory = 1;
  params.m_iBattleTeamMode = Options().m_iCombatTeamSize;
  std::fill(std::begin(params.m_iCombatState), std::end(params.m_iCombatState), 0);
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(69);
  Leave(scene);
  return true;
}

void MoveControls(Scene& scene) {
  constexpr bool (*kControls[])(Scene&) = {PressTeamSize, PressNation, MoveName,  PressRefresh,
                                           PressGrade,    PressReward, PressStart};
  for (const auto control : kControls)
    if (control(scene)) return;
  GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
}

}  // namespace

int GetCombatReserve() {
  constexpr float kReserves[kChoices] = {1'000'000, 500'000, 300'000};
  constexpr float kTeams[] = {1, 1.8f, 2.5f};
  int step = Options().m_iCombatRewardStep, team = Options().m_iCombatTeamSize;
  HoldChoice(step, 0, kChoices - 1);
  HoldChoice(team, 1, 3);
  return static_cast<int>(kReserves[step] * kTeams[team - 1]);
}

void CXGameUIScene::OnMoveUIBattleCombatmode() {
  constexpr XMatchLobby kLobby{&CXGameUIScene::m_iBattleCombatmode,
                               MendChoices,
                               Load,
                               GoBack,
                               BuildCombatMatch,
                               CountCombatMatch,
                               MoveControls};
  MoveMatchLobby(*this, kLobby);
}
