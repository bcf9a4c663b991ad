#include <string>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/system_game_server.h"
#include "net/backup.h"
#include "net/network.h"
#include "net/requests.h"
#include "platform/device.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr XSheetFrame kPanel{ui_battle06, 21, 0, {568, 320}, 1, 1.1f};
constexpr XSheetFrame kAction{ui_battle20, 18, 0, {568, 458}};
constexpr XSheetFrame kCodeField{ui_battle20, 73, 1, {568, 330}, 1.6f, 1.1f};

struct XBackupTexts {
  int iTitle, iAction;  // lines of the titles
  int iHint;            // line of the hints
  float fHintY;
};
constexpr XBackupTexts kUploadTexts{1, 3, 0, 250}, kDownloadTexts{2, 4, 1, 200};

bool IsBusy(int request) {
  const CCNetwork* network = GetNetwork();
  return network != nullptr && network->m_XNetworkValue[request].m_iBusy != 0;
}

// The request itself goes on. What becomes of an upload is told over whatever is open then.
void StopWaiting(int request) {
  if (CCNetwork* network = GetNetwork()) network->m_XNetworkValue[request].Reset();
}

const std::string& GetCode() {
  return CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID;
}

CEditBoxLoad* FindCodeBox() {
  constexpr int kTag = 5;
  const platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  return layer != nullptr ? dynamic_cast<CEditBoxLoad*>(layer->child(kTag)) : nullptr;
}

void ShowCodeBox() {
  CEditBoxLoad* box = FindCodeBox();
  if (box == nullptr || box->visible) return;
  box->visible = true;
  box->GetBox()->text("");  // left empty, it keeps the last code
  box->GetBox()->placeholder("*************", 20, kHintInBox);
}

void Load() {
  WarnIfOffline();
  if (CEditBoxLoad* box = FindCodeBox()) box->Finish();  // what was typed counts
  if (GetCode().empty()) return platform::messageBox("Input your access code.", "Alert");
  AskForRestore();
}

void DrawWindow(const CXGameUIScene& scene) {
  CXRender2D::DrawRectFull({0, 0, 0, 0.85f});
  DrawSheetFrame(kPanel);
  DrawSheetButton(scene.m_pButtons[kPressClose], kWindowCross);
  DrawSheetButton(scene.m_pButtons[kPressBackup], kAction);
}

// While the window waits, other words stand in the place of the hint.
void DrawTexts(const XBackupTexts& texts, bool waits) {
  DrawCentred(GameText(kTextOrders, texts.iAction), kAction.vPos, 45);
  DrawCentred(GameText(kTextOrders, texts.iTitle), {568, 160}, 60);
  if (waits) return;
  CXRender2D::DrawString(ID_FONT_REGULAR, GameText(kTextBackups, texts.iHint), {568, texts.fHintY},
                         35, {1, 1, 1}, TextHAlignment::center, TextVAlignment::top);
}

// The field blinks, and the code on it, until the player types.
void DrawCode(int tick) {
  constexpr int kBlink = 30, kBright = 20;
  constexpr size_t kLongCode = 21;
  const CEditBoxLoad* box = FindCodeBox();
  const bool typing = box != nullptr && box->visible;
  const bool bright = !typing && tick % kBlink < kBright;
  DrawSheetFrame(kCodeField, Shaded(0.5f));
  if (bright) DrawSheetFrame(kCodeField);
  if (typing) return;
  const std::string& code = GetCode();
  const PVRTVec3 tint = bright ? PVRTVec3{0, 0, 0} : PVRTVec3{1, 1, 1};
  DrawCentred(code, {568, 331}, code.size() < kLongCode ? 45 : 33,
              bright ? ID_FONT_REGULAR_NO_OUTLINE : ID_FONT_REGULAR, tint);
}

void LoadHints() { GetSystemFiles()->LoadFileTXT("context_upload01", kTextBackups); }
void DropHints() { GetSystemFiles()->ResetGameUIFileTXT(kTextBackups); }

}  // namespace

void CXGameUIScene::OnMoveGameServerUpload() {
  if (m_iGameServerUpload == 0) return;
  if (IsWindowClosed(*this)) {
    CXMusic::OnPlayWave(kWaveSelect);
    m_iGameServerUpload = 0;
    return StopWaiting(kPostBackup);
  }
  if (IsBusy(kPostBackup) || !IsClicked(m_pButtons[kPressBackup], kAction)) return;
  WarnIfOffline();
  SendNow(kPostBackup);
  SendNow(kPostCopy);
}

void CXGameUIScene::OnDrawGameServerUpload() {
  if (m_iGameServerUpload == 0) return;
  if (m_iGameServerUpload++ == 1) LoadHints();
  DrawWindow(*this);
  const bool waits = IsBusy(kPostBackup);
  DrawTexts(kUploadTexts, waits);
  if (waits) OnDrawGameServerLoading();
}

void CXGameUIScene::CloseGameServerUpload() { DropHints(); }

void CXGameUIScene::OnMoveGameServerDownload() {
  if (m_iGameServerDownload == 0) return;
  if (IsWindowClosed(*this)) {
    CXMusic::OnPlayWave(kWaveSelect);
    m_iGameServerDownload = 0;
    GiveUpRestore();
    return StopWaiting(kGetBackup);
  }
  if (IsBusy(kGetBackup)) return;
  if (IsClicked(m_pButtons[kPressBackup], kAction)) return Load();
  if (IsTapped(kCodeField)) ShowCodeBox();
}

void CXGameUIScene::OnDrawGameServerDownload() {
  if (m_iGameServerDownload == 0) return;
  if (m_iGameServerDownload++ == 1) LoadHints();
  DrawWindow(*this);
  const bool waits = IsBusy(kGetBackup);
  if (!waits) DrawCode(m_iCurTick);
  DrawTexts(kDownloadTexts, waits);
  if (waits) OnDrawGameServerLoading();
}

void CXGameUIScene::CloseGameServerDownload() {
  DropHints();
  if (CEditBoxLoad* box = FindCodeBox()) {
    box->removeChildren();
    box->remove();
  }
}
