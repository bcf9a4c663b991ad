/*
 * Passes requests for the games service on to the host by name, and asks the host about the
 * sign-in each time instead of remembering it.
 */
#include "app/sharing.h"

#include "app/host_call.h"
#include "platform/settings.h"

int XGameUISharing::IsPlayGameSignedIn() { return AskHost("IsPlayGameSignedIn"); }
void XGameUISharing::PlayGameGoogleSignIn() { CallHost("PlayGameGoogleSignIn"); }

void XGameUISharing::PlayGameSetScore(const std::string& id, int score) {
  if (!id.empty() && IsPlayGameSignedIn()) CallHost("PlayGameSetScore", id, score);
}

void XGameUISharing::PlayGameShowLeaderBoards(const std::string& id) {
  if (id.empty()) return;
  if (IsPlayGameSignedIn())
    CallHost("PlayGameShowLeaderBoards", id);
  else
    PlayGameGoogleSignIn();
}

void XGameUISharing::SetGameStartTick(int value) { CallHost("SetGameStartTick", value); }

std::string XGameUISharing::GetLeaderBordsID(int type) {
  const auto& ids = platform::settings().leaderboards;
  // The bound is the length of the configured list; the empty id given beyond it makes the score
  // and leaderboard calls do nothing.
  return type >= 0 && type < static_cast<int>(ids.size()) ? ids[type] : std::string();
}
