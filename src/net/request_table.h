#pragma once

// The game's requests, a row each: where it goes, which file it names, who reads its reply.
//
// To bring a request to life, complete its row in request_table.cpp:
//   a fetch needs its parser, declared in network.h: Read<&CCNetwork::OnDownloadGameEvent01>;
//   an upload needs the function that writes its text;
//   either may have a follow-up, which runs last, also after a failure.
// Until then nothing is sent, and the request ends as a failed one: an unread gift would be
// deleted, an empty text would replace a backup.

#include <string>

#include "net/server_update.h"

class CCNetwork;

// A request and what came back for it. Many requests may share an id, so whatever one of them needs
// later stands here and not in the id's slot.
struct XReply {
  int iID = 0;
  int iNumber = 0;           // of the request, among all
  XGameServerUpdate update;  // the request's parameters
  std::string strFile;       // the file that it named, with its ending
  int iStatus = 0;           // HTTP; 0 without an answer
  std::string strText;       // empty: the request failed
  bool bAccepted = false;    // the parser took the text
};

using XParser = bool (*)(CCNetwork&, const XReply&);
using XWriter = std::string (*)(int id, const XGameServerUpdate* params);
using XFollowUp = void (*)(CCNetwork&, const XReply&);

// What names the file of a request
enum class XFileOf {
  kFixed,     // the row itself
  kPlayer,    // the player's code
  kRestore,   // the parameters' first name, else the code typed into the load box
  kRecord,    // the parameters' second name, with its ending
  kReceiver,  // the second name without it; the player's code when there are no parameters
  kOpponent,  // the name that the last listing gave for this place of a VS match
  kListing,   // a script, asked with the parameters' number
};

inline constexpr int kAnySelector = -1;

struct XRequestRow {
  int iID;
  int iSelect;  // selector of the parameters; any other one sends nothing
  const char* strFolder;
  XFileOf eFile;
  const char* strFile;  // uploads: the script that takes the file
  XParser pParser = nullptr;
  XWriter pWriter = nullptr;
  XFollowUp pFollowUp = nullptr;
};

// Null when there is none, also for a row that needs parameters and gets none.
const XRequestRow* FindRequest(int id, const XGameServerUpdate* params);

// The file that a request names; empty when its name can't be one. Names come from players and from
// other players' listings.
std::string GetRequestFile(const XRequestRow& row, const XGameServerUpdate* params);
std::string GetRequestAddress(const XRequestRow& row, const std::string& file,
                              const XGameServerUpdate* params);

// cloud_message.cpp: follows the upload of the player's own gift
void OpenGiftBox(CCNetwork& network, const XReply& reply);
// gifts.cpp: follows the fetch of a gift
void DeleteGift(CCNetwork& network, const XReply& reply);
// and the deletion of its file
void ForgetPaidGift(CCNetwork& network, const XReply& reply);
// Asks for a gift that came during a battle, or behind a window.
void AskForWaitingGift();
// Whether this request asks for a gift whose file is not yet deleted: it would be paid twice.
bool IsGiftOnItsWay(const CCNetwork& network, int id);

// listings.cpp: after the upload of the player's own file, those of the others are listed
void FetchVSPlayers(CCNetwork& network, const XReply& reply);
void FetchSharkPlayers(CCNetwork& network, const XReply& reply);
// opponents.cpp: a remembered opponent whose file is gone is forgotten
void ForgetLostOpponent(CCNetwork& network, const XReply& reply);

// A code or name that may become a file on the server and here.
bool IsSoundName(const std::string& name);
