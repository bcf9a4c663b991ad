// The search for a friend by his player code, and the player's own code for his friends.

#include <algorithm>
#include <string>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "net/support_mail.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/social/friends_window.h"
#include "ui/social/player_rows.h"
#include "ui/widgets/sheet_button.h"

namespace {

using Scene = CXGameUIScene;

constexpr int kBox = 7;  // tag in the root layer
enum Line { kTypeCode = 3, kKnown = 5, kTitle = 11, kOwnCode = 14, kCopyLabel = 16 };

constexpr XSheetFrame kClose{ui_battle04, 49, 0, {850, 170}, 0.7f};
constexpr XSheetFrame kField{ui_battle04, 22, 0, {568, 320}, 0.7f};
constexpr XSheetFrame kSearch{ui_battle04, 20, 0, {732, 316}, 0.7f};
constexpr XSheetFrame kCopy{ui_battle04, 50, 1, {1065, 586}, 0.5f};
constexpr XSheetFrame kMail{ui_battle04, 50, 0, {1065, 586}, 0.5f};

CXFileIODeviceID& Device() { return *GetSave<CXFileIODeviceID>(); }

// --- The box for the code ---

XEditLayer* FindBox() {
  const platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  return layer != nullptr ? dynamic_cast<XEditLayer*>(layer->child(kBox)) : nullptr;
}

// What was searched for last stands in the empty box until the player types.
void Show(XEditLayer& box) {
  constexpr float kSize = 20, kSmall = 12;
  constexpr int kLong = 20;
  const std::string last = Device().m_szFriendSearchID;
  const bool isLong = CXSystemFiles::GetConvertStringLength(last) > kLong;
  box.GetBox()->text("");
  box.GetBox()->placeholder(last.empty() ? GameText(kTextFriends, kTypeCode) : last,
                            isLong ? kSmall : kSize, kHintInBox);
  box.visible = true;
}

void OpenBox() {
  platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  if (layer == nullptr || FindBox() != nullptr) return;
  auto box = CEditBoxSearching::create();
  box->Initialize();
  Show(*box);
  layer->add(std::move(box), 0, kBox);
}

// Ends the entry. False when the player has typed what can't be a code.
bool TakeCode(XEditLayer& box) {
  const bool typed = box.visible && !box.GetBox()->text().empty();
  box.m_strText.clear();
  return !box.Finish().empty() || !typed;
}

// --- Buttons ---

void Close(Scene& scene) {
  scene.m_iUIAddFriend = 0;
  if (CCNetwork* network = GetNetwork())
    for (const int request : {kFindFriend, kGetFriend}) network->m_XNetworkValue[request].Reset();
  CXMusic::OnPlayWave(kWaveBack);
  GetMouse()->Release();
}

void Search(XEditLayer& box) {
  CXMusic::OnPlayWave(kWaveSelect);
  if (!TakeCode(box)) return;
  const std::string code = Device().m_szFriendSearchID;
  if (code.empty()) {
    box.visible = true;
  } else if (FindFriend(code) != nullptr) {
    GetBattleUI()->AddNotice(GameText(kTextFriends, kKnown));
  } else if (IsSamePlayer(code, Device().m_szGameID)) {
    GetBattleUI()->AddNotice(GameText(kTextFriends, kOwnCode) + "\n" +
                             GameText(kTextFriends, kTypeCode));
  } else {
    SendNow(kFindFriend);
  }
}

void CopyCode(XEditLayer& box) {
  const std::string code = Device().m_szGameID;
  CXMusic::OnPlayWave(kWaveSelect);
  CXGameInBuy::GetInstPtr()->SetClipboardText(code);
  GetBattleUI()->AddNotice(GameText(kTextButtons, 3) + "\n" + code);
  GetMouse()->Release();
  box.Finish();
}

void MailCode(XEditLayer& box) {
  CXMusic::OnPlayWave(kWaveSelect);
  MailCodeToFriend();
  box.Finish();
}

// --- Drawing ---

// The box shows the code itself while the player types.
void DrawCode(bool busy) {
  constexpr int kLong = 20;
  constexpr float kSize = 42, kSmall = 0.6f;
  constexpr PVRTVec3 kInk = colour(28, 52, 92);
  const XEditLayer* box = FindBox();
  if (box != nullptr && box->visible) return;
  const std::string code = Device().m_szFriendSearchID;
  const bool isLong = CXSystemFiles::GetConvertStringLength(code) > kLong;
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, code, {376, 320},
                         isLong ? kSize * kSmall : kSize, kInk * (busy ? kGreyText : 1),
                         TextHAlignment::left, TextVAlignment::center);
}

void DrawSearchButton(const Scene& scene, bool busy) {
  DrawSheetButton(scene.m_pButtons[kPressFriendSearch], kSearch, Shaded(busy ? 0.5f : 1));
}

void DrawReward() {
  constexpr int kLong = 80;
  const std::string title = GameText(kTextFriends, kTitle);
  const bool isLong = CXSystemFiles::GetConvertStringLength(title) > kLong;
  DrawSheetFrame({ui_battle04, 21, 0, {568, 170}, 0.7f});
  WriteInList(title, {568, 183}, isLong ? 30 * 0.9f : 30);
  const int gems = std::max(Params().m_iGameParams[PARAM_FRIEND_GEMS], 0);
  CXRender2D::DrawString(ID_FONT_REGULAR, CXSystemFiles::GetComma(gems), {608, 149}, 33,
                         g_vColorPink, TextHAlignment::right, TextVAlignment::center);
  DrawSheetFrame({ui_battle20, 64, 1, {538, 149}, 0.6f});
}

}  // namespace

void CXGameUIScene::OnMoveGameShowdownAddFriend() {
  if (m_iUIAddFriend == 0 || GetView()->IsNextView() != 0) return;
  const int step = m_iUIAddFriend++;
  if (step == 1) return;
  if (step == 2) OpenBox();
  XEditLayer* box = FindBox();
  if (box == nullptr) return;
  if (IsClickedOrBack(m_pButtons[kPressFriendClose], kClose)) return Close(*this);
  if (IsBusy(kFindFriend)) return;
  if (!IsBusy(kGetFriend) && IsClicked(m_pButtons[kPressFriendSearch], kSearch))
    return Search(*box);
  if (!box->visible && IsReleased(kField) && !IsReleased(kSearch)) {
    CXMusic::OnPlayWave(kWaveSelect);
    Show(*box);
  }
  if (IsClicked(m_pButtons[kPressFriendCopy], kCopy)) return CopyCode(*box);
  if (IsClicked(m_pButtons[kPressFriendMail], kMail)) return MailCode(*box);
}

void CXGameUIScene::OnDrawGameShowdownAddFriend() {
  if (m_iUIAddFriend == 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.85f});
  if (m_iUIAddFriend <= 2) return DrawListLoading(0.5f);
  const bool busy = IsBusy(kFindFriend) || IsBusy(kGetFriend);
  DrawSheetFrame(kField);
  DrawSheetButton(m_pButtons[kPressFriendClose], kClose);
  DrawCode(busy);
  DrawSearchButton(*this, busy);
  WriteSearch(kFindFriend, kGetFriend);
  DrawReward();
  DrawSheetFrame(kCopy);
  WriteInList(GameText(kTextFriends, kCopyLabel), {983, 532}, 26);
  DrawSheetButton(m_pButtons[kPressFriendMail], kMail);
}

void CXGameUIScene::CloseGameShowdownAddFriend() {
  if (XEditLayer* box = FindBox()) box->remove();
}
