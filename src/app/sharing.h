#pragma once

#include <string>

// The games service of the app's Java part: sign-in, scores and leaderboards.
class XGameUISharing {
 public:
  static int IsPlayGameSignedIn();
  static void PlayGameGoogleSignIn();
  // Both do nothing for an empty id. Scores count only while signed in; showing a leaderboard
  // starts the sign-in instead.
  static void PlayGameSetScore(const std::string& id, int score);
  static void PlayGameShowLeaderBoards(const std::string& id);
  static void SetGameStartTick(int value);
  static std::string GetLeaderBordsID(int type);  // 0 to 8, else empty
  static void Release() {}
};
