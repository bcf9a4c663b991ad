#pragma once

#include <cstdint>

struct XGameClearQuest {
  const char* strText = "";
  int iTarget = 0;
  std::uint64_t uGems = 0;
  std::uint64_t uGold = 0;
};

inline constexpr int kQuestGoals = 13, kQuestLevels = 3;

// What the quest list shows and pays.
struct XGameQuestGoal {
  const char* strTitle;
  int iSlot;  // of the save's quest records
  XGameClearQuest XLevels[kQuestLevels];
};
extern const XGameQuestGoal g_XGameQuestGoals[kQuestGoals];

// The first quests have a single level.
constexpr int GetQuestLevels(int quest) { return quest < 3 ? 1 : kQuestLevels; }
