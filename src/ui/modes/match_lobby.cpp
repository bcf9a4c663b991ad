#include "ui/modes/match_lobby.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/upload_datas.h"
#include "platform/log.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/match_build.h"
#include "ui/modes/vs_slots.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"
#include "ui/widgets/window_parts.h"

namespace {

// --- The player's own place ---

struct DeckRecords {
  XGameVSPlayer* first;
  bool byHero;  // else by the slot of the deck
};

void WearCostume(XGameVSPlayer& record, int hero) {
  constexpr int kLast = 63;
  const XPlayerPartIO& costume =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[ID_PARTS06];
  record.XParts[ID_PARTS06] = {costume.fLV, costume.fValue};
  const int worn = std::clamp(static_cast<int>(costume.fLV), 0, kLast);
  if (worn != 0) CXGameUIPlayType::GetInstPtr()->CreateBattleCostume(0, hero, worn);
}

// His heroes wear in the match what they wear at home.
void DressDeck(const XSceneProduction::ButtonLinks& buttons, const DeckRecords& records) {
  constexpr int kSlots = 8;
  int slot = 0;
  for (const CXGameUIBattleCreateButton* button : buttons) {
    if (button->m_iTypeBase != 0 || !button->IsUnit() || slot >= kSlots) continue;
    const int place = slot++;
    if (button->m_iFamily != kHeroes || button->m_iID == 0) continue;
    const int hero = std::clamp(button->m_iID - 1, 0, kUnitFamilies[kHeroes].iCount - 1);
    XGameVSPlayer& record = records.first[records.byHero ? hero : place];
    if (button->m_bProduceEnabled != 0) WearCostume(record, hero);
    if (button->m_iSpecialID != 0) record.iMechanicID = button->m_iSpecialID;
  }
}

// --- The player's name ---

void TakeName(CXGameUIScene& scene) {
  CXMusic::OnPlayWave(kWaveConfirm);
  if (!CloseNameBox()) return;
  SendNow(kPostCopy);
  PostScore(static_cast<float>(Registry().m_tGamePVPSavedID[0].uiPVPScore));
}

void AskName() {
  CXMusic::OnPlayWave(kWaveSelect);
  OpenNameBox({134, 137}, {150, 35});
  CXGameInBuy::GetInstPtr()->DrawTextToast(GameText(kTextRankings, 0));
  AdvanceGuide(kGuideName);
}

// --- Frames ---

void PrepareFirstMatch(CXGameUIScene& scene) {
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  Params().m_iBattleTeamMode = 1;
  scene.m_iBattleRewardBase = 0;
  scene.OnSetFactoryLV();
}

void TakeOwnPlace(CXGameUIScene& scene) {
  CXGameUIParams& params = Params();
  const int nation = Options().m_iCurrentNation;
  scene.m_XBattleSideInfo[0].iNation = nation;
  scene.m_XBattleSideInfo[0].uRankValue = GetSave<CXFileIOGameParamsUint64>()->m_uPVPRank;
  Registry().m_tGamePVPUploadDatas[0].iNation = nation;

  std::fill_n(params.m_XGameVSPlayer[0], std::size(params.m_XGameVSPlayer[0]), XGameVSPlayer());
  for (auto* deck : {params.m_XGameNewDeck01[0], params.m_XGameNewDeck02[0]})
    std::fill_n(deck, std::size(params.m_XGameNewDeck01[0]), XGameVSPlayer());
  scene.ResetBattleCreateButtons();
  DressDeck(scene.m_vecDeckButtons[0], {params.m_XGameVSPlayer[0], true});
  DressDeck(scene.m_vecDeckButtons[1], {params.m_XGameNewDeck01[0], false});
  DressDeck(scene.m_vecDeckButtons[2], {params.m_XGameNewDeck02[0], false});
}

// Whether opponents are still on their way. All matches of one stay in the hub share the patience:
// where the server doesn't answer, only the first one waits.
bool IsWaitingForOpponents(const CXGameUIScene& scene) {
  constexpr int kPatience = 91;
  constexpr int kWatched[] = {kOpponentListing, kOpponentListing + 2, kOpponentListing + 3,
                              kOpponentListing + 4, kOpponentListing + 5};
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return false;
  bool waiting = false;
  for (const int id : kWatched) {
    XGameNetworkValue& request = network->m_XNetworkValue[id];
    if (request.m_iBusy == 0) continue;
    if (scene.m_iBattleVSmodeWait >= kPatience)
      request.Reset();
    else
      waiting = true;
  }
  return waiting;
}

// A late reply may have replaced a player behind the match that stands.
void NameLeaders(const CXGameUIScene& scene) {
  for (int slot = 1; slot < kVSSlots; ++slot) {
    XGameUploadDatas& player = Registry().m_tGamePVPUploadDatas[slot];
    player.iFamily = Params().m_XGameVSPlayer[slot][0].iType;
    player.iLeaderUnit = std::clamp(scene.m_XBattleSideInfo[slot].iLeaderUnit, 0, 127);
    player.iLeaderLevel = scene.m_XBattleSideInfo[slot].iLeaderLV;
  }
}

}  // namespace

void HoldChoice(int& choice, int first, int last) {
  if (choice < first || choice > last) choice = first;
}

void MoveMatchLobby(CXGameUIScene& scene, const XMatchLobby& lobby) {
  int& step = scene.*lobby.pStep;
  if (step == kLobbyClosed || scene.m_bPause != 0 || GetView()->IsNextView() != 0) return;
  const XMatchBands bands = DrawMatchBands();
  if (step == kLobbyOpening) {
    step = kLobbyLoading;
    lobby.MendChoices();
    PrepareFirstMatch(scene);
    return;
  }
  const bool loading = step++ == kLobbyLoading;
  if (loading) lobby.Load(scene);
  LoadLobbySheet(step - kLobbyLoading - 2);
  if (IsWindowClosed(scene, kBackButton)) {
    lobby.GoBack(scene);
    return;
  }
  if (loading) TakeOwnPlace(scene);
  const bool waiting = IsWaitingForOpponents(scene);
  if (scene.m_iBattleVSmodeMatch == 1 && !waiting) {
    lobby.Build(scene, bands);
    ReleaseOldCostumes();
  }
  lobby.Count(scene, waiting);
  NameLeaders(scene);
  lobby.MoveControls(scene);
}

void GiveMatchUp(CXGameUIScene& scene) {
  CXGameUIParams& params = Params();
  CXMusic::OnPlayWave(kWaveBack);
  scene.m_iBattleVSmodeTeam = scene.m_iBattleVSmodeRewardFixed = 0;
  scene.SetBattleVSmodeSwitch(0);
  params.m_iBattleTeamMode = params.m_iVSValue01 = params.m_iVSValue02 = 0;
  params.ResetGetSuits();
  params.ResetBattleGameParams();
  scene.ReleaseWindowSheet(kSheetMatchLobby);
  for (int slot = 1; slot < kVSSlots; ++slot)
    CXGameUIPlayType::GetInstPtr()->ReleaseBattleCostume(slot);
}

void StopWaiting() {
  if (CCNetwork* network = GetNetwork())
    for (int slot = 2; slot < kVSSlots; ++slot)
      network->m_XNetworkValue[kOpponentListing + slot].Reset();
}

XSheetFrame GetLobbyFrame(const CXGameUIScene& scene, int motion, int frame, const PVRTVec2& pos,
                          float scale) {
  return {ui_battle11, motion, frame, pos, scale, 0, scene.m_pXWindowSprite[kSheetMatchLobby]};
}

XSheetFrame GetTeamSizeButton(int place) {
  constexpr float kStep = 90;
  return {ui_shop14, 0, 7, {kTeamSizeX + kStep * static_cast<float>(place + 1), 40}, 0.6f, 0.72f};
}

int GetTappedTeamSize(int chosen, int largest) {
  int place = 0;
  for (int size = 1; size <= largest; ++size)
    if (size != chosen && IsTapped(GetTeamSizeButton(place++))) return size;
  return 0;
}

bool PressNation(CXGameUIScene& scene) {
  if (!IsTapped({ui_shop04, Options().m_iCurrentNation, 0, kOwnFlag, 0.6f})) return false;
  scene.m_iNationChange = 1;
  CXMusic::OnPlayWave(kWaveSelect);
  AdvanceGuide(kGuideNation);
  return false;
}

// While the player types, the bar below the armies rests.
bool MoveName(CXGameUIScene& scene) {
  const bool tapped = IsTapped({ui_shop14, 0, 7, kOwnName, 0.8f});
  if (!IsNameBoxOpen()) {
    if (tapped) AskName();
    return tapped;
  }
  const bool elsewhere =
      !tapped && GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1;
  if (tapped) platform::log("c_vGameUI_PVP_NamePos, 영역 내에 있으면, 선택 안함.");
  if (elsewhere || IsNameEntered()) TakeName(scene);
  return true;
}

int GetArrowSteps(CXGameUIScene& scene, const XLobbyArrows& arrows) {
  const auto press = [&](int button, int frame, float x) {
    return IsClicked(scene.m_pButtons[button],
                     GetLobbyFrame(scene, 4, frame, {x, kLobbyBarY}, 0.6f));
  };
  return press(kPressLobbyRight, 2, arrows.fRight) - press(kPressLobbyLeft, 1, arrows.fLeft);
}

void FetchOpponent(CXGameUIScene& scene, int slot, int part) {
  Registry().m_strGamePVPUserID[slot] = DrawOpponentFile(slot, part);
  scene.SetBattleVSmodeEach(slot, kOpponentListing + slot);
}

void AdvanceGuide(MatchGuideStep done) {
  if (Options().m_iPVPGuideStep != done) return;
  Options().m_iPVPGuideStep = done + 1;
  StoreSave<CXFileIOOptionsExt>();
}
