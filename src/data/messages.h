#pragma once

#include "data/game_params.h"

// Four texts in one language. A table that lacks the row of a language doesn't compile.
class XMessageRow {
 public:
  constexpr XMessageRow(const char* text0, const char* text1 = "", const char* text2 = "",
                        const char* text3 = "")
      : m_szTexts{text0, text1, text2, text3} {}
  constexpr const char* operator[](int text) const { return m_szTexts[text]; }

 private:
  const char* m_szTexts[4];
};

// Short messages of popups, toasts and alert boxes, by language code. Tables shown whole hold a
// title and three lines.
using XMessageTable = const XMessageRow[LANGUAGE_COUNT];

// The text of a table in the player's language.
const char* GetAlertText(XMessageTable& table, int text);

// Completed purchases
extern XMessageTable g_strAlertGems;
extern XMessageTable g_strAlertGold;
extern XMessageTable g_strAlertBlackStone;
extern XMessageTable g_strAlertPackage;

// What too few cleared stages keep closed
extern XMessageTable g_strAlertPVP;
extern XMessageTable g_strAlertWave;
extern XMessageTable g_strAlertShark;
extern XMessageTable g_strAlertCombat;
extern XMessageTable g_strAlertColony;
extern XMessageTable g_strAlertZombies;
extern XMessageTable g_strAlertVS;           // 3vs3
extern XMessageTable g_strAlertShowdown;     // 2vs2
extern XMessageTable g_strAlertHeroSelect;   // lines 1 and 2; droids and bugs
extern XMessageTable g_strAlertDevilSelect;  // lines 1 and 2
extern XMessageTable g_strAlertDailyBonus;

// Questions
extern XMessageTable g_strAlertStageBonus;  // [0] alone
extern XMessageTable g_strAlertReview;
extern XMessageTable g_strAlertRetry;
extern XMessageTable g_strAlertUpdate;

// Notices
extern XMessageTable g_strAlertCompleted;
extern XMessageTable g_strAlertBonus;
extern XMessageTable g_strAlertInternet;  // line 1 alone: no network
extern XMessageTable g_strAlertInApp;     // [2] alone: loading
extern XMessageTable g_strAlertMail;      // [0] thanks, [1] no connection, [2] VIP
extern XMessageTable g_strAlertUnsaved;   // [0] alone
extern XMessageTable g_strAlertName;  // [0] spaces in a name, [1] in an id, [2] taken, [3] too long
