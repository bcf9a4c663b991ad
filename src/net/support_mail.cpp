#include "net/support_mail.h"

#include "app/game_in_buy.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/request.h"
#include "platform/settings.h"

void OpenSupportMail(const std::string& subject, const std::string& body) {
  const std::string& address = platform::settings().supportMail;
  if (address.empty()) return;
  CXGameInBuy::GetInstPtr()->OnOpenUrl("mailto:" + address +
                                       "?subject=" + platform::urlPiece(subject) +
                                       "&body=" + platform::urlPiece(body));
}

void MailPlayerCode() {
  const auto stage = static_cast<std::uint64_t>(Params().GetClearedStages() + 1);
  OpenSupportMail("Tarvolin_" + CXSystemFiles::GetComma(stage) + "_v1.1.0_1172_MyGameID",
                  std::string(GetSave<CXFileIODeviceID>()->m_szGameID) + "(DoNotRemoveGameID)");
}
