#include <algorithm>
#include <array>
#include <cstdio>
#include <iterator>

#include "app/system_game_server.h"
#include "net/database.h"
#include "platform/request.h"

namespace {

constexpr const char* kFolders[] = {"vornadelkastrin/", "vornadelkastrin02/", "vornadelkastrin03/",
                                    "vornadelkastrin04/"};

constexpr XDatabaseRow kRows[] = {
    {51, 1, "CreateTable", "CreateTable", ReadNothing},
    {52, 1, "CreateUserInfo", "CreateUserInfo", ReadCreatedRecord01},
    {53, 1, "DownloadUserID", "DownloadUserID", ReadUserID01, 0,
     "Internet Needed. DB Download UserID"},
    {54, 1, "DownloadUserInfo", "DownloadUserInfo", ReadUserInfo01, 0,
     "Internet Needed. DB Download User Info"},
    {55, 1, "GetUserInfo", "GetUserInfo", ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo"},
    {56, 1, "GetUserInfo02", nullptr, ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo02"},
    {57, 1, "UpdateUserInfo", "UpdateUserInfo", ReadUpdate},
    // Rankings: rows, then the player's own place
    {58, 1, "RankingScenario", "RankingScenario", ReadRanking, 0,
     "Internet Needed. DB Ranking Scenario"},
    {59, 1, "RankingScenarioMy", "RankingScenarioMy", ReadOwnRank, 0,
     "Internet Needed. DB Ranking Scenario My"},
    {60, 1, "RankingVS", "RankingVS", ReadRanking, 1, "Internet Needed. DB Ranking VS"},
    {61, 1, "RankingVSMy", "RankingVSMy", ReadOwnRank, 1, "Internet Needed. DB Ranking VS My"},
    {62, 1, "RankingWave", "RankingWave", ReadRanking, 2, "Internet Needed. DB Ranking Wave"},
    {63, 1, "RankingWaveMy", "RankingWaveMy", ReadOwnRank, 2,
     "Internet Needed. DB Ranking Wave My"},
    {64, 1, "RankingCombat", "RankingCombat", ReadRanking, 3, "Internet Needed. DB Ranking Combat"},
    {65, 1, "RankingCombatMy", "RankingCombatMy", ReadOwnRank, 3,
     "Internet Needed. DB Ranking Combat My"},
    {66, 1, "RankingZombies", "RankingZombies", ReadRanking, 4,
     "Internet Needed. DB Ranking Zombies"},
    {67, 1, "RankingZombiesMy", "RankingZombiesMy", ReadOwnRank, 4,
     "Internet Needed. DB Ranking Zombies My"},
    {68, 1, "RankingShowdown", "RankingShowdown", ReadRanking, 6,
     "Internet Needed. DB Ranking Showdown"},
    {69, 1, "RankingShowdownMy", "RankingShowdownMy", ReadOwnRank, 6,
     "Internet Needed. DB Ranking Showdown My"},
    {70, 1, "GetUserNickname", "GetUserNickname", ReadNickname, 0,
     "Internet Needed. OnDownloadGameDBGetUserNickname"},

    // Heroes, base, money and stages
    {71, 2, "CreateTable02", "CreateTable", ReadNothing},
    {72, 2, "CreateUserInfo02", "CreateUserInfo", ReadCreatedRecord},
    {73, 2, "DownloadUserID02", "DownloadUserID", ReadUserID, 0,
     "Internet Needed. DB Download UserID02"},
    {74, 2, "DownloadUserInfo02", "DownloadUserInfo", ReadOwnProgress02, 0,
     "Internet Needed. DB Download User Info02"},
    {75, 2, "DownloadUserInfo0202", nullptr, ReadOpponent, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {76, 2, "DownloadUserInfo0202_Player02", nullptr, ReadOpponent, 2,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {77, 2, "DownloadUserInfo0202_Enemy02", nullptr, ReadOpponent, 3,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {78, 2, "DownloadUserInfo02_AddFriend", nullptr, ReadFriend02, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo02_AddFriend"},
    {79, 2, "GetUserID02", nullptr, ReadKnownUser},
    {80, 2, "UpdateUserInfo02", "UpdateUserInfo", ReadUpdate},
    {81, 2, "UpdateUserInfoSecretNum02", nullptr, nullptr},
    {82, 2, "CreateUserInitialize02", nullptr, ReadCreatedInitialisation},
    {83, 2, "DownloadUserInitialize02", "DownloadUserInitialize", ReadGrants02, 0,
     "Internet Needed. DB Download UserInitialize02"},

    // Droids, bugs, suits and factory items
    {84, 3, "CreateTable03", "CreateTable", ReadNothing},
    {85, 3, "CreateUserInfo03", "CreateUserInfo", ReadCreatedRecord},
    {86, 3, "DownloadUserID03", "DownloadUserID", ReadUserID, 0,
     "Internet Needed. DB Download UserID03"},
    {87, 3, "DownloadUserInfo03", "DownloadUserInfo", ReadOwnProgress03, 0,
     "Internet Needed. DB Download User Info03"},
    {88, 3, "DownloadUserInfo0203", nullptr, ReadOpponent, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {89, 3, "DownloadUserInfo0203_Player02", nullptr, ReadOpponent, 2,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {90, 3, "DownloadUserInfo0203_Enemy02", nullptr, ReadOpponent, 3,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {91, 3, "DownloadUserInfo03_AddFriend", nullptr, ReadFriend03, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo03_AddFriend"},
    {92, 3, "GetUserID03", nullptr, ReadKnownUser},
    {93, 3, "UpdateUserInfo03", "UpdateUserInfo", ReadUpdate},
    {94, 3, "UpdateUserInfoSecretNum03", nullptr, nullptr},
    {95, 3, "CreateUserInitialize03", nullptr, ReadCreatedInitialisation},
    {96, 3, "DownloadUserInitialize03", "DownloadUserInitialize", ReadGrants03, 0,
     "Internet Needed. DB Download UserInitialize03"},

    // Names and showdowns
    {97, 4, "CreateTable04", "CreateTable", ReadNothing},
    {98, 4, "CreateUserInfo04", "CreateUserInfo", ReadCreatedRecord04},
    {99, 4, "CreateGetInfo04", nullptr, ReadNothing},
    {100, 4, "DeleteGetInfo04", "DeleteGetInfo", ReadDeletedGetInfo},
    {101, 4, "DownloadUserID04", "DownloadUserID", ReadUserID04, 0,
     "Internet Needed. DB Download UserID04"},
    {102, 4, "DownloadUserInfo04", nullptr, ReadUserInfo04, 0,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo04"},
    {103, 4, "DownloadGetInfo04", nullptr, ReadGetInfo, 0,
     "Internet Needed. OnDownloadGameDBDownloadGetInfo04"},
    {104, 4, "GetUserInfo04", "GetUserInfo", ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo04"},
    {105, 4, "GetUserNickname04", "GetUserNickname", ReadNickname, 0,
     "Internet Needed. OnDownloadGameDBGetUserNickname04"},
    {106, 4, "UpdateUserInfo04", "UpdateUserInfo", ReadUpdate},
    {107, 4, "UpdateOpponentInfo04", nullptr, nullptr},
    {108, 4, "108", nullptr, nullptr},
    {109, 4, "DownloadUserInitialize04", "DownloadUserInitialize", ReadGrants04, 0, ""},
    {110, 4, "RankingShowdown04", "RankingShowdown", ReadShowdownRanking, 6,
     "Internet Needed. DB Ranking Showdown"},
    {111, 4, "RankingShowdownMy04", "RankingShowdownMy", ReadOwnRank, 6,
     "Internet Needed. DB Ranking Showdown My"},
    {112, 4, "RankingShowdownGetID04", nullptr, ReadOwnRank, 6,
     "Internet Needed. OnDownloadGameDBRankingShowdownGetID04"},
};

constexpr const char* kColumns01[] = {"UserID",   "NickName", "HiScore1", "HiStage1", "HiScore2",
                                      "HiStage2", "HiScore3", "HiStage3", "Player",   "Level",
                                      "Nation",   "Gold",     "Gift"};

// Columns that come in rows: P01_LV, P01_ST, P01_COS, P02_LV...
struct XColumnGroup {
  int iFirst, iCount;
  char cName;
  std::array<const char*, 3> strEndings;
  int iEndings;
};
constexpr XColumnGroup kGroups02[] = {
    {3, 64, 'P', {"_LV", "_ST", "_COS"}, 3},
    {195, 32, 'B', {"_LV"}, 1},
    {227, 10, 'S', {"", "_Gift"}, 2},
};
constexpr const char* kHead02[] = {"UserID", "SecretNum", "CurrentTime"};
constexpr const char* kTail02[] = {"Gold", "Gold_Gift", "Crystal", "Crystal_Gift",
                                   "Gem",  "Gem_Gift",  "Diamond", "Diamond_Gift",
                                   "Win",  "Win_Gift",  "Lose",    "Lose_Gift"};
constexpr int kTail = 247;

template <size_t N>
std::string At(const char* const (&names)[N], int index) {
  return index >= 0 && index < static_cast<int>(N) ? names[index] : "";
}

std::string GetColumn02(int column) {
  if (column < 3) return At(kHead02, column);
  for (const XColumnGroup& group : kGroups02) {
    const int place = column - group.iFirst;
    if (place < 0 || place >= group.iCount * group.iEndings) continue;
    char name[8];
    std::snprintf(name, sizeof name, "%c%02d", group.cName, place / group.iEndings % 100 + 1);
    return name + std::string(group.strEndings[place % group.iEndings]);
  }
  return At(kTail02, column - kTail);
}

}  // namespace

const XDatabaseRow* FindDatabaseRow(int id) {
  const int place = id - kRows[0].iID;
  return place >= 0 && place < static_cast<int>(std::size(kRows)) ? &kRows[place] : nullptr;
}

std::string GetDatabaseAddress(const XDatabaseRow& row) {
  if (row.strScript == nullptr) return "";
  return platform::serverBase() + "gameserver/" + kFolders[row.iVersion - 1] + "Db" +
         row.strScript + ".php?";
}

std::string GetDatabaseColumn(int version, int column) {
  if (version == 1) return At(kColumns01, column);
  return version == 4 ? At(c_strGameDBColumnName, column) : GetColumn02(column);
}
