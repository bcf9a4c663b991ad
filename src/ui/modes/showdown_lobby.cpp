#include <algorithm>
#include <string>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "data/save_text.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/reward_parts.h"
#include "ui/widgets/list_scroll.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

// The lobby of showdowns lives on the server's ranking. Until that answers, its list stays empty:
// then the player can only look for friends, choose a name, read and leave.

namespace {

using Scene = CXGameUIScene;

constexpr int kList = 6;  // of the rankings
constexpr int kNameBox = 3;
constexpr int kNameColumn = 1;  // of the players' records
constexpr int kNobody = -1;     // no player has what a column was asked for

constexpr XSheetFrame kClose{ui_battle04, 23, 0, {568, 320}};
constexpr XSheetFrame kSearch{ui_battle04, 22, 0, {420, 587}, 0.4f};
constexpr XSheetFrame kAdd{ui_battle04, 22, 0, {716, 587}, 0.4f};
constexpr XSheetFrame kInfo{ui_battle06, 4, 0, {883, 103}, 0.7f};
constexpr XSheetFrame kRefresh{ui_battle20, 5, 0, {850, 490}, 0.5f};
constexpr XSheetFrame kNation{ui_battle20, 73, 0, {363, 490}, 0.9f, 1};
constexpr XSheetFrame kName{ui_battle20, 73, 1, {565, 490}, 0.7f, 1};
constexpr XSheetFrame kRewardPanel{ui_battle06, 0, 0, {568, 320}};
constexpr XSheetFrame kTeams[] = {{ui_battle02, 30, 1, {438, 250}, 0.7f},
                                  {ui_battle02, 30, 2, {498, 440}, 0.7f}};
constexpr XListRules kRanks{{227, 80}, {680, 385}, 1.65f, 2.5f, 55, 250};

XGameNetworkValue& Slot(int request) { return GetNetwork()->m_XNetworkValue[request]; }

// --- The player's name ---

CEditBox* FindNameBox() {
  const platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  return layer != nullptr ? dynamic_cast<CEditBox*>(layer->child(kNameBox)) : nullptr;
}

void ShowNameBox(bool shown) {
  if (CEditBox* box = FindNameBox()) box->visible = shown;
}

void CreateNameBox() {
  platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  if (layer == nullptr) return;
  if (FindNameBox() == nullptr) {
    auto box = CEditBox::create();
    box->Initialize(490, 505);
    box->visible = false;
    layer->add(std::move(box), 0, kNameBox);
  }
  const std::string name = GetSave<CXFileIODeviceID>()->m_szPlayerName;
  FindNameBox()->GetBox()->placeholder(name.empty() ? "**********" : name, 20, kHintInBox);
}

void RemoveNameBox() {
  CEditBox* box = FindNameBox();
  if (box == nullptr) return;
  box->removeChildren();
  box->remove();
}

bool IsTaken(const Scene& scene, const std::string& name) {
  const auto& players = scene.m_plRanking[kList];
  return std::any_of(players.begin(), players.end(),
                     [&](const auto& player) { return IsSamePlayer(player->m_strNickName, name); });
}

void Refuse(CEditBox& box) {
  GetBattleUI()->AddNotice(std::string("Warning Nickname\n") + GetAlertText(g_strAlertName, 2));
  box.m_strText.clear();
  Slot(kDBGetUserNickname).m_iDone = Slot(kDBGetUserNickname).m_iSelect = 0;
}

void TakeName(Scene& scene, CEditBox& box) {
  XGameServerUpdate update;
  update.m_iSelect = kNameColumn;
  box.m_strText.copy(update.m_szName, std::size(update.m_szName) - 1);
  SendNow(kDBUpdateUserInfo, update);
  SendNow(kDBUpdateUserInfo04, update);
  SetText(GetSave<CXFileIODeviceID>()->m_szPlayerName, box.m_strText);
  StoreSave<CXFileIODeviceID>();
  box.m_strText.clear();
  scene.m_iShowdownNameSet = 1;
  Slot(kDBGetUserNickname).m_iSelect = 0;
}

// The server has the last word on a name. Answers whether the frame ends with it.
bool CheckName(Scene& scene) {
  CEditBox* box = FindNameBox();
  if (box == nullptr || box->m_strText.empty()) return false;
  const XGameNetworkValue& check = Slot(kDBGetUserNickname);
  if (IsTaken(scene, box->m_strText) || check.m_iDone != 0 ||
      IsSamePlayer(box->m_strText, GetSave<CXFileIODeviceID>()->m_szPlayerName)) {
    Refuse(*box);
    return true;
  }
  if (check.m_iSelect == kNobody) {
    TakeName(scene, *box);
    return false;
  }
  if (check.m_iBusy != 0 || check.m_iSelect != 0) return false;
  AskForFile(kDBGetUserNickname, box->m_strText, kNameColumn);
  return true;
}

// --- Opening, answers, closing ---

void ForgetRanking(Scene& scene) {
  scene.ResetSelectRect();
  scene.ReleaseRanking();
  scene.m_iShowdownLoading = scene.m_iShowdownRequests = 0;
  for (XGameNetworkValue& slot : GetNetwork()->m_XNetworkValue) slot.Reset();
}

void Restart(Scene& scene) {
  scene.m_iShowdownNameSet = 0;
  ForgetRanking(scene);
  scene.m_iUIBattleShowdownMode = 1;
  ShowNameBox(false);
}

void Open(Scene& scene) {
  CXGameUIParams& params = Params();
  scene.ReleaseRanking(kList);
  Slot(kDBDownloadUserInfo0202).m_iDone = Slot(kDBDownloadUserInfo0203).m_iDone = 0;
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
  params.ResetGetSuits();
  scene.m_iShowdownLoading = 0;
  SendNow(kDBDownloadUserID04);
  GetNetwork()->OnSend(kDBDownloadUserInitialize04);
  scene.m_iShowdownRequests = 1;
  CreateNameBox();
}

int GetProgress(const Scene& scene) { return scene.m_iShowdownRequests * 280 / 5; }

void Progress(Scene& scene) {
  scene.m_iShowdownLoading = std::max(scene.m_iShowdownLoading, GetProgress(scene));
  ++scene.m_iShowdownRequests;
}

bool TakeAnswer(int request) { return std::exchange(Slot(request).m_iDone, 0) != 0; }

void AskForRows() {
  CXGameUIParams& params = Params();
  const int rows = params.m_iGameParams[PARAM_SHOWDOWN_ROWS];
  params.m_iShowdownPoint = std::max(params.m_iShowdownRanking - rows * 4 / 5, 0);
  SendNow(kDBRankingShowdown04, {.m_nInfo = static_cast<std::uint64_t>(params.m_iShowdownPoint)});
}

// Each answer leads to the next question. False when the lobby starts anew.
bool TakeAnswers(Scene& scene) {
  if (TakeAnswer(kDBDownloadUserID04)) {
    if (scene.m_iShowdownNameSet != 0) {
      Restart(scene);
      return false;
    }
    SendNow(kDBDownloadUserInfo04);
    Progress(scene);
  }
  if (TakeAnswer(kDBDownloadUserInfo04)) {
    SendNow(kDBRankingShowdownMy04);
    Progress(scene);
  }
  if (TakeAnswer(kDBRankingShowdownMy04)) {
    AskForRows();
    Progress(scene);
  }
  if (TakeAnswer(kDBRankingShowdown04)) {
    scene.OnSetGameServerUploadShowdown();
    scene.m_iShowdownLoading = 100;
  }
  XGameNetworkValue& column = Slot(kDBGetUserInfo);
  column.m_iDone = 0;
  if (column.m_iSelect == kNobody) column.m_iSelect = 0;
  return true;
}

void Close(Scene& scene) {
  CXGameUIParams& params = Params();
  ForgetRanking(scene);
  scene.m_iUIRanking = scene.m_iUIBattleShowdownMode = 0;
  scene.m_iUIListFriend = scene.m_iUIAddFriend = 0;
  params.m_iBattleTeamMode = params.m_iShowdownRanking = params.m_iShowdownState = 0;
  params.m_iVSValue01 = params.m_iVSValue02 = 0;
  RemoveNameBox();
}

// --- Steps and controls; each answers whether the frame ends with it ---

bool MoveStep(Scene& scene) {
  if (scene.m_iShowdownStepReward != 0) {
    scene.OnMoveUIBattleShowdownReward();
  } else if (scene.m_iUIListFriend != 0) {
    scene.OnMoveGameShowdownListFriend();
  } else if (scene.m_iUIAddFriend != 0) {
    scene.OnMoveGameShowdownAddFriend();
  } else if (scene.m_iShowdownStepReady != 0 || scene.m_iShowdownStepInfo != 0) {
    if (IsWindowClosed(scene, kClose)) scene.m_iShowdownStepReady = scene.m_iShowdownStepInfo = 0;
  } else {
    return false;
  }
  return true;
}

bool MoveDoors(Scene& scene) {
  if (IsWindowClosed(scene, kClose)) {
    Close(scene);
    return true;
  }
  const bool search = IsClicked(scene.m_pButtons[kPressShowdownSearch], kSearch);
  const bool add = IsClicked(scene.m_pButtons[kPressShowdownAdd], kAdd);
  const bool info = IsClicked(scene.m_pButtons[kPressShowdownInfo], kInfo);
  if (search) scene.m_iUIListFriend = 1;
  if (add) scene.m_iUIAddFriend = 1;
  if (info) {
    scene.m_iShowdownStepInfo = 1;
    CXMusic::OnPlayWave(kWaveSelect);
  }
  if (search || add || info) ShowNameBox(false);
  return false;
}

void MovePlayer(Scene& scene) {
  constexpr int kNationPage = 11, kNationsOnPage = 121;
  if (IsClicked(scene.m_pButtons[kPressShowdownRefresh], kRefresh) ||
      scene.m_iShowdownNameSet != 0) {
    Restart(scene);
  } else if (IsReleased(kNation)) {
    scene.m_iUIRanking = kNationPage;
    scene.m_iUINationPage = Options().m_iCurrentNation / kNationsOnPage;
    CXMusic::OnPlayWave(kWaveBack);
    platform::log("c_XBattleUI_ButtonRankingNation");
    ShowNameBox(false);
    GetMouse()->Release();
  } else if (IsTapped(kName)) {
    ShowNameBox(true);
    CXMusic::OnPlayWave(kWaveBack);
    GetMouse()->Release();
  }
}

XSheetFrame GetTab(int tab) {
  constexpr int kWorld = 239;
  return {ui_shop04,
          tab == 0 ? kWorld : Options().m_iCurrentNation,
          0,
          {50 + 80 * static_cast<float>(tab), 40}};
}

void MoveTabs(Scene& scene) {
  for (int tab = 0; tab < 2; ++tab) {
    if (!IsClicked(scene.m_pButtons[kPressShowdownTab + tab], GetTab(tab))) continue;
    Options().m_iShowdownListMode = tab;
    StoreSave<CXFileIOOptionsExt>();
    scene.ResetSelectRect();
    ShowNameBox(false);
  }
}

void MoveRanks(Scene& scene) {
  const int counted = scene.m_iRankingCount[kList];
  const int rows = counted != 0 ? counted : Params().m_iGameParams[PARAM_SHOWDOWN_ROWS];
  const XListScroll list{scene.m_pvListScroll[1], scene.m_pvListMotion[1], scene.m_piListHold[1]};
  if (DragList(*GetMouse(), kRanks, list)) ShowNameBox(false);
  RestList(kRanks, list, rows);
}

}  // namespace

void CXGameUIScene::OnMoveUIBattleShowdownMode() {
  if (m_iUIBattleShowdownMode == 0 || m_bPause != 0 || GetView()->IsNextView() != 0 ||
      Params().m_iShowdownState != 0)
    return;
  if (m_iUIBattleShowdownMode == 1) Open(*this);
  if (!TakeAnswers(*this)) return;
  ++m_iUIBattleShowdownMode;
  m_iShowdownLoading = std::min(m_iShowdownLoading + 1, GetProgress(*this));
  if (MoveStep(*this) || MoveDoors(*this) || CheckName(*this)) return;
  if (m_plRanking[kList].empty()) return;
  MoveRanks(*this);
  if (Slot(kDBGetUserNickname).m_iBusy == 0) MovePlayer(*this);
  if (m_plRanking[kList].empty()) return;
  MoveTabs(*this);
  OnMoveGameShowdownButtons();
}

void CXGameUIScene::OnDrawUIBattleShowdownMode() {
  if (m_iUIBattleShowdownMode == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(kClose);
  DrawSheetButton(m_pButtons[kPressShowdownSearch], kSearch);
  DrawSheetButton(m_pButtons[kPressShowdownAdd], kAdd);
  DrawSheetButton(m_pButtons[kPressShowdownInfo], kInfo);
  constexpr PVRTVec3 kInk = colour(28, 52, 92);
  DrawRewardText(ID_FONT_REGULAR, GetAlertText(g_strAlertShowdown, 0), {568, 60}, 55);
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextHeadings, 21), kSearch.vPos, 32, kInk);
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextHeadings, 22), kAdd.vPos, 32, kInk);
  OnDrawGameShowdownButtons();
  OnDrawUIBattleShowdownReward();
  if (m_iUIAddFriend != 0) OnDrawGameShowdownAddFriend();
}

void CXGameUIScene::OnMoveGameShowdownButtons() {
  constexpr int kStages = 69;  // that open 2vs2
  for (int team = 0; team < 2; ++team) {
    if (!IsClicked(m_pButtons[kPressShowdownTeam + team], kTeams[team])) continue;
    if (team == 1 && Params().GetClearedStages() < kStages) {
      GetBattleUI()->AddNotice(g_strAlertShowdown);
      continue;
    }
    Options().m_iShowdownTeam = team;
    StoreSave<CXFileIOOptionsExt>();
  }
}

// What isn't chosen, or can't be yet, is smaller.
void CXGameUIScene::OnDrawGameShowdownButtons() {
  constexpr const char* kLabels[] = {"1 vs 1", "2 vs 2"};
  const int chosen = Options().m_iShowdownTeam == 1 ? 1 : 0;
  for (int team = 0; team < 2; ++team) {
    XSheetFrame frame = kTeams[team];
    if (team != chosen || m_plRanking[kList].empty()) frame.fScale *= 0.5f;
    DrawSheetFrame(frame);
    DrawRewardText(ID_FONT_REGULAR, kLabels[team], frame.vPos, 45);
  }
}

void CXGameUIScene::OnMoveUIBattleShowdownReward() {
  if (m_iShowdownStepReward == 0 || m_bPause != 0 || GetView()->IsNextView() != 0) return;
  if (!IsWindowClosed(*this, kRewardPanel)) return;
  m_iShowdownStepReward = 0;
  GetMouse()->Release();
}

void CXGameUIScene::OnDrawUIBattleShowdownReward() {
  if (m_iShowdownStepReward != 0) DrawSheetFrame(kRewardPanel);
}
