#include "app/edit_boxes.h"

#include <algorithm>
#include <cstring>

#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/messages.h"
#include "platform/device.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/shown_screen.h"

namespace {

constexpr int kNicknameTag = 2;
constexpr int kNicknameLimit = 16;                           // UTF-16 units
constexpr platform::Colour kTextColour{240, 240, 240, 255};  // the box is dark
constexpr float kFontSize = 20;

enum NameAlert { kSpacesInName, kSpacesInID, kNameTaken, kTextTooLong };

void ShowAlert(NameAlert alert) {
  platform::messageBox(GetAlertText(g_strAlertName, alert), "Alert");
}

std::string WithoutBlanks(std::string text) {
  text.erase(std::remove_if(text.begin(), text.end(), [](char c) { return c == ' ' || c == '\n'; }),
             text.end());
  return text;
}

bool HasBannedWord(const std::string& text) {
  constexpr const char* kBannedWords[] = {"fuk", "fuck", "shit"};
  return std::any_of(std::begin(kBannedWords), std::end(kBannedWords),
                     [&](const char* word) { return text.find(word) != std::string::npos; });
}

// Identifiers are never cut: a shorter one is another player's.
template <size_t N>
bool StoreWhole(char (&field)[N], const std::string& text) {
  if (text.size() >= N) {
    ShowAlert(kTextTooLong);
    return false;
  }
  std::memset(field, 0, N);
  std::memcpy(field, text.data(), text.size());
  return true;
}

// By what may open by itself while the player types. The offer of a pack waits for the end of a
// battle.
bool IsCovered() {
  if (FindQuestion() != nullptr) return true;
  const CXGameUIScene* scene = GetGameUIScene();
  if (scene == nullptr) return false;
  return scene->m_iGameServerGift != 0 ||
         (scene->m_iGameEventPremiumPack != 0 && scene->m_iBattleTick == 0);
}

}  // namespace

void XEditLayer::CreateBox(const Style& style) {
  removeChildren();
  m_strText.clear();
  m_strName = style.name;
  m_bLogged = style.isLogged;
  auto box = std::make_unique<platform::EntryBox>(style.size, "ui_editbox.png");
  PVRTVec2 pos = style.pos;
  CXSurface::OnLandScape(pos);
  box->position(pos);
  box->font("", kFontSize, kTextColour);
  box->placeholder("", kFontSize, kHintInBox);
  box->maxLength(style.maxLength);
  box->events(this);
  m_pBox = box.get();
  add(std::move(box), 0, style.tag);
}

// The box lies above all that the game draws, and would take the taps of what covers its window.
void XEditLayer::draw() {
  if (m_pBox != nullptr) m_pBox->visible = !IsCovered();
}

void XEditLayer::entryBegan(platform::EntryBox& box) {
  platform::log("%s %p did begin", m_strName, static_cast<void*>(&box));
}

void XEditLayer::entryEnded(platform::EntryBox& box) {
  platform::log("%s %p did end", m_strName, static_cast<void*>(&box));
}

// Most boxes take a player's code, which opens his backup: the log only tells that one was typed.
void XEditLayer::entryChanged(platform::EntryBox& box, const std::string& text) {
  platform::log("%s %p Text Changed text:%s", m_strName, static_cast<void*>(&box),
                m_bLogged ? text.c_str() : "...");
}

void XEditLayer::entryReturned(platform::EntryBox& box) {
  platform::log("%s %p was return  ", m_strName, static_cast<void*>(&box));
  const std::string text = box.text();
  platform::log("CXLayerEditBox::editBoxReturn (%s)", m_bLogged ? text.c_str() : "...");
  visible = false;
  if (!text.empty()) OnText(text);
}

const std::string& XEditLayer::Finish() {
  if (visible && m_pBox != nullptr) entryReturned(*m_pBox);
  return m_strText;
}

void CEditBox::Initialize(float x, float y) {
  const bool placed = x != 0 || y != 0;
  const bool sized = m_vEditSize.x != 0 || m_vEditSize.y != 0;
  CreateBox({"editbox", sized ? m_vEditSize : PVRTVec2{150, 30},
             placed ? PVRTVec2{x, y} : PVRTVec2{510, 555}, 15, kNicknameTag, true});
  GetBox()->placeholder(GetSave<CXFileIODeviceID>()->m_szPlayerName, kFontSize, kTextColour);
  m_iEditing = 0;
}

void CEditBox::entryBegan(platform::EntryBox& box) {
  XEditLayer::entryBegan(box);
  m_iEditing = 1;
}

void CEditBox::OnText(const std::string& text) {
  if (CXSystemFiles::GetConvertStringLength(text) >= kNicknameLimit) {
    ShowAlert(kTextTooLong);
    return;
  }
  std::string name = WithoutBlanks(text);
  if (HasBannedWord(name)) {
    ShowAlert(kNameTaken);  // names no word
    return;
  }
  m_strText = std::move(name);
}

void CEditBoxLoad::Initialize() { CreateBox({"CEditBoxLoad", {550, 42}, {293, 350}, 64, 4}); }

void CEditBoxLoad::OnText(const std::string& text) {
  m_strText = WithoutBlanks(text);
  CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID = m_strText;
}

void CEditBoxSearching::Initialize() {
  CreateBox({"CEditBoxSearching", {322, 50}, {368, 340}, 64, 6});
}

void CEditBoxSearching::OnText(const std::string& text) {
  std::string friendID = WithoutBlanks(text);
  if (!StoreWhole(GetSave<CXFileIODeviceID>()->m_szFriendSearchID, friendID)) return;
  m_strText = std::move(friendID);
  StoreSave<CXFileIODeviceID>();
}

void CEditBoxAddFriend::Initialize() {
  CreateBox({"CEditBoxAddFriend", {420, 40}, {340, 339}, 64, 8});
}

void CEditBoxAddFriend::OnText(const std::string& text) {
  if (text.find(' ') != std::string::npos) {
    platform::log("Error Nick Name \n");
    ShowAlert(kSpacesInID);
    return;
  }
  if (StoreWhole(CXGameUIParams::GetInstPtr()->m_cAddFriendID, text)) m_strText = text;
}
