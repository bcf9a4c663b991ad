#include "net/support_mail.h"

#include "app/game_in_buy.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/request.h"
#include "platform/settings.h"

namespace {

void OpenMail(const std::string& address, const std::string& subject, const std::string& body) {
  CXGameInBuy::GetInstPtr()->OnOpenUrl("mailto:" + address +
                                       "?subject=" + platform::urlPiece(subject) +
                                       "&body=" + platform::urlPiece(body));
}

std::string GetCodeSubject() {
  const auto stage = static_cast<std::uint64_t>(Params().GetClearedStages() + 1);
  return "Tarvolin_" + CXSystemFiles::GetComma(stage) + "_v1.1.0_1172_MyGameID";
}

}  // namespace

bool OpenSupportMail(const std::string& subject, const std::string& body) {
  const std::string& address = platform::settings().supportMail;
  if (!address.empty()) OpenMail(address, subject, body);
  return !address.empty();
}

bool MailPlayerCode() {
  return OpenSupportMail(GetCodeSubject(), std::string(GetSave<CXFileIODeviceID>()->m_szGameID) +
                                               "(DoNotRemoveGameID)");
}

void MailCodeToFriend() { OpenMail("", GetCodeSubject(), GetSave<CXFileIODeviceID>()->m_szGameID); }
