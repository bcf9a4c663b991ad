// The frames of the VS lobby: it asks for opponents, waits for them a while, has the match built
// and shows it until the player starts the battle or goes back.

#include <algorithm>
#include <iterator>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/upload_datas.h"
#include "ui/battle/create_button.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sheet_button.h"
#include "ui/battle/stage.h"
#include "ui/modes/match_build.h"
#include "ui/modes/name_box.h"
#include "ui/modes/vs_controls.h"
#include "ui/modes/vs_slots.h"

namespace {

enum Step { kClosed, kOpening, kLoading };  // later ones count frames

constexpr int kListing = 24;  // request; an opponent's own one follows by his place
constexpr int kLobbyTexts[] = {26, 19, 29};

CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }

// --- Opening ---

void Hold(int& word, int least, int most) {
  if (word < least || word > most) word = least;
}

// What an older or damaged save holds beyond the choices that there are becomes the first one.
void MendChoices() {
  CXFileIOOptionsExt& options = Options();
  Hold(options.m_iVSTeamSize, 1, 3);
  Hold(options.m_iAllyRankLevel, 0, 2);
  Hold(options.m_iVSRewardKind, 0, 1);
  Hold(options.m_iPVPFriendsTab, 0, 1);
  Hold(options.m_iVSBattleField, 0, 5);
  Hold(options.m_iVSAreaStep, 0, 4);
  for (int& family : options.m_iVSAllyFamily) Hold(family, 0, 4);
  for (int& family : GetSave<CXFileIOOptions>()->m_iVSEnemyFamily) Hold(family, 0, 4);
}

void Open(CXGameUIScene& scene) {
  scene.m_iGameModePVPStep = kLoading;
  MendChoices();
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeSwitch(1);
  Params().m_iBattleTeamMode = 1;
  scene.m_iBattleRewardBase = 0;
  scene.OnSetFactoryLV();
}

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

// --- Waiting ---

// Whether opponents are still on their way. All matches of one stay in the hub share the patience:
// where the server doesn't answer, only the first one waits.
bool IsWaiting(const CXGameUIScene& scene) {
  constexpr int kPatience = 91;
  constexpr int kWatched[] = {kListing, kListing + 2, kListing + 3, kListing + 4, kListing + 5};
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

// --- Back ---

bool IsBackPressed(const CXGameUIScene& scene) {
  constexpr int kButton = 12;
  int pressed = IsClicked(scene.m_pButtons[kButton], {ui_shop14, 3, 0, {23, 43}, 0.44f});
  GetView()->GetBackClicked(pressed);
  return pressed != 0;
}

void GoBack(CXGameUIScene& scene) {
  CXGameUIParams& params = Params();
  CXMusic::OnPlayWave(101);
  scene.m_iBattleVSmodeTeam = scene.m_iBattleVSmodeRewardFixed = 0;
  scene.SetBattleVSmodeSwitch(0);
  params.m_iBattleTeamMode = params.m_iVSValue01 = params.m_iVSValue02 = 0;
  params.ResetGetSuits();
  params.ResetBattleGameParams();
  LeaveVSLobby(scene);
  scene.ReleaseWindowSheet(kSheetMatchLobby);
  for (int slot = 1; slot < kVSSlots; ++slot)
    CXGameUIPlayType::GetInstPtr()->ReleaseBattleCostume(slot);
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
  scene.m_iGameModePVPStep = kClosed;
  scene.m_iBattleVSmodeNameSent = 0;
  StoreSave<CXFileIOOptionsExt>();
  CloseOpponentLists(scene);
  GetGameUIStage()->m_iPVPNoticeNext = 0;
  if (CCNetwork* network = GetNetwork())
    for (int slot = 2; slot < kVSSlots; ++slot) network->m_XNetworkValue[kListing + slot].Reset();
  CloseNameBox();
  for (const int table : kLobbyTexts) GetSystemFiles()->ResetGameUIFileTXT(table);
  GetMouse()->Release();
}

void CXGameUIScene::OnMoveGameModePVP() {
  if (m_iGameModePVPStep == kClosed || m_bPause != 0 || GetView()->IsNextView() != 0) return;
  const XMatchBands bands = DrawMatchBands();
  if (m_iGameModePVPStep == kOpening) {
    Open(*this);
    return;
  }
  const bool loading = m_iGameModePVPStep++ == kLoading;
  if (loading) {
    LoadWindowSheet(kSheetMatchLobby, "ui_battle11", "ui_battle11");
    GetGameUIStage()->CreateSpritePlayerBodyID();
  }
  if (IsBackPressed(*this)) {
    GoBack(*this);
    return;
  }
  if (loading) TakeOwnPlace(*this);
  const bool waiting = IsWaiting(*this);
  const bool builds = m_iBattleVSmodeMatch == 1 && !waiting;
  if (builds) {
    BuildMatch(*this, bands);
    ReleaseOldCostumes();
  }
  CountMatch(*this, waiting);
  if (builds) FindTeamLeaders(*this);
  NameLeaders(*this);
  MoveVSControls(*this);
}
