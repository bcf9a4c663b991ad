#include "net/backup.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/messages.h"
#include "net/cloud_fields.h"
#include "net/cloud_save.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/requests.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/widgets/window_parts.h"

namespace {

// Lines of the texts
constexpr int kYourCode = 3, kUploaded = 25, kNotUploaded = 26, kRestored = 27, kNotRestored = 28,
              kOnClipboard = 33;

// Where a backup may lie. The numbers tell the support what went wrong.
struct XBackupFolder {
  int iFetch, iDelete;
  int iNext;  // asked when this folder has no such file
  const char *strNoReply, *strNoSave;
};
constexpr XBackupFolder kFolders[] = {
    {kGetCopy, kDeleteCopy, 0, "No.01 ", "No.02 "},
    {kGetBackup, kDeleteBackup, kGetCopy, "No.03 ", "No.04 "},
    {kGetBackup02, kDeleteBackup02, kGetBackup, "No.05 ", "No.05 "},
};

bool IsFighting() {
  const CXGameUIScene* scene = GetGameUIScene();
  return scene != nullptr && scene->IsBattleRunning();
}

// A view that ends takes its notices with it, and no battle stops for them: the next hub tells
// them. A restore always ends the view.
void Tell(CCNetwork& network, const std::string& text, int style = 0) {
  CXRenderBattleUI* root = GetBattleUI();
  if (root != nullptr && GetView()->IsNextView() == 0 && !IsFighting())
    root->AddNotice(text, style);
  else
    network.m_vecNotices.emplace_back(text, style);
}

// Names the file of a reply once more: by now the player may have typed another code.
XGameServerUpdate SameFile(const XReply& reply) {
  XGameServerUpdate update;
  update.m_iSendMode = 1;
  update.m_nInfo = reply.update.m_nInfo;
  const std::string code = reply.strFile.substr(0, reply.strFile.rfind('.'));
  code.copy(update.m_szName, sizeof update.m_szName - 1);
  return update;
}

const std::string& GetTypedCode() {
  return CXSystemBasic::GetInstPtr()->m_pXGameServer->m_XSystemGameServer02.m_strLoadID;
}

void CloseCodeBox() {
  constexpr int kCodeBox = 5;
  if (platform::Node* box = CXEngine::GetInstPtr()->m_pLayer->child(kCodeBox)) box->remove();
}

}  // namespace

bool HasProgress() {
  const auto& stages = GetSave<CXFileIOGame>()->m_iStageProgress;
  return std::any_of(std::begin(stages), std::end(stages), [](int cleared) { return cleared > 0; });
}

// Until one copy has arrived, each start of the game sends one.
void RememberCopy(CCNetwork& /*network*/, const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostGameUpdateData");
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (!reply.bAccepted || options.m_iUploaded != 0) return;
  options.m_iUploaded = 1;
  StoreSave<CXFileIOOptionsExt>();
}

void ShowBackupCode(CCNetwork& network, const XReply& reply) {
  platform::log("CCNetwork::OnFinishedPostGameUploadData%s",
                reply.iID == kPostBackup02 ? "02" : "");
  if (!reply.bAccepted) {
    // Whoever loads his own code waits for this upload, and would get the backup before it.
    if (reply.strFile == GetTypedCode() + ".txt") GiveUpRestore();
    return Tell(network, GameText(kTextButtons, kNotUploaded));
  }
  const std::string code = GetSave<CXFileIODeviceID>()->m_szGameID;
  CXGameInBuy::GetInstPtr()->SetClipboardText(code);
  Tell(network,
       GameText(kTextButtons, kUploaded) + "\n" + GameText(kTextButtons, kYourCode) + "\n" +
           GameText(kTextButtons, kOnClipboard) + "\n" + code,
       1);
}

void AskForRestore() {
  GiveUpRestore();
  if (const CCNetwork* network = GetNetwork())
    SendNow(kGetBackup, {.m_nInfo = network->m_nRestore});
}

void GiveUpRestore() {
  if (CCNetwork* network = GetNetwork()) ++network->m_nRestore;
}

void EndRestore(CCNetwork& network, const XReply& reply) {
  if (reply.update.m_nInfo != network.m_nRestore) return;
  const XBackupFolder& folder =
      *std::find_if(std::begin(kFolders), std::end(kFolders),
                    [&](const XBackupFolder& row) { return row.iFetch == reply.iID; });
  const XGameServerUpdate update = SameFile(reply);
  if (reply.bAccepted) {
    CloseCodeBox();
    // Half a backup leaves the whole one where it is: the same code works again.
    if (FindLastField(reply.strText) == XCloudField::kNewDeck02)
      network.OnPost(folder.iDelete, &update);
    return Tell(network, GameText(kTextButtons, kRestored));
  }
  network.m_XNetworkValue[reply.iID].Reset();
  if (reply.iStatus == 404 && folder.iNext != 0) return network.OnSend(folder.iNext, &update);
  // The code was right, and works again when there is room.
  if (IsBackup(reply.strText)) return Tell(network, GetAlertText(g_strAlertUnsaved, 0));
  if (reply.iStatus == 0) TellOffline();  // the code may be right
  Tell(network, (reply.strText.empty() ? folder.strNoReply : folder.strNoSave) +
                    GameText(kTextButtons, kNotRestored));
}

void TellLateNotices() {
  CCNetwork* network = GetNetwork();
  if (network == nullptr || GetGameUIScene()->IsBattleOn()) return;
  for (const auto& [text, style] : std::exchange(network->m_vecNotices, {}))
    GetBattleUI()->AddNotice(text, style);
}
