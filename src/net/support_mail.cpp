#include "net/support_mail.h"

#include "app/game_in_buy.h"
#include "platform/request.h"
#include "platform/settings.h"

void OpenSupportMail(const std::string& subject, const std::string& body) {
  const std::string& address = platform::settings().supportMail;
  if (address.empty()) return;
  CXGameInBuy::GetInstPtr()->OnOpenUrl("mailto:" + address +
                                       "?subject=" + platform::urlPiece(subject) +
                                       "&body=" + platform::urlPiece(body));
}
