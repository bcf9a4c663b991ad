#include <algorithm>
#include <array>
#include <cstdio>
#include <iterator>

#include "app/system_game_server.h"
#include "net/database.h"
#include "net/requests.h"
#include "platform/request.h"

namespace {

constexpr const char* kFolders[] = {"vornadelkastrin/", "vornadelkastrin02/", "vornadelkastrin03/",
                                    "vornadelkastrin04/"};

constexpr XDatabaseRow kRows[] = {
    {kDBCreateTable, 1, "CreateTable", "CreateTable", ReadNothing},
    {kDBCreateUserInfo, 1, "CreateUserInfo", "CreateUserInfo", ReadCreatedRecord01},
    {kDBDownloadUserID, 1, "DownloadUserID", "DownloadUserID", ReadUserID01, 0,
     "Internet Needed. DB Download UserID"},
    {kDBDownloadUserInfo, 1, "DownloadUserInfo", "DownloadUserInfo", ReadUserInfo01, 0,
     "Internet Needed. DB Download User Info"},
    {kDBGetUserInfo, 1, "GetUserInfo", "GetUserInfo", ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo"},
    {kDBGetUserInfo02, 1, "GetUserInfo02", nullptr, ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo02"},
    {kDBUpdateUserInfo, 1, "UpdateUserInfo", "UpdateUserInfo", ReadUpdate},
    // Rankings: rows, then the player's own place
    {kDBRankingScenario, 1, "RankingScenario", "RankingScenario", ReadRanking, 0,
     "Internet Needed. DB Ranking Scenario"},
    {kDBRankingScenarioMy, 1, "RankingScenarioMy", "RankingScenarioMy", ReadOwnRank, 0,
     "Internet Needed. DB Ranking Scenario My"},
    {kDBRankingVS, 1, "RankingVS", "RankingVS", ReadRanking, 1, "Internet Needed. DB Ranking VS"},
    {kDBRankingVSMy, 1, "RankingVSMy", "RankingVSMy", ReadOwnRank, 1,
     "Internet Needed. DB Ranking VS My"},
    {kDBRankingWave, 1, "RankingWave", "RankingWave", ReadRanking, 2,
     "Internet Needed. DB Ranking Wave"},
    {kDBRankingWaveMy, 1, "RankingWaveMy", "RankingWaveMy", ReadOwnRank, 2,
     "Internet Needed. DB Ranking Wave My"},
    {kDBRankingCombat, 1, "RankingCombat", "RankingCombat", ReadRanking, 3,
     "Internet Needed. DB Ranking Combat"},
    {kDBRankingCombatMy, 1, "RankingCombatMy", "RankingCombatMy", ReadOwnRank, 3,
     "Internet Needed. DB Ranking Combat My"},
    {kDBRankingZombies, 1, "RankingZombies", "RankingZombies", ReadRanking, 4,
     "Internet Needed. DB Ranking Zombies"},
    {kDBRankingZombiesMy, 1, "RankingZombiesMy", "RankingZombiesMy", ReadOwnRank, 4,
     "Internet Needed. DB Ranking Zombies My"},
    {kDBRankingShowdown, 1, "RankingShowdown", "RankingShowdown", ReadRanking, 6,
     "Internet Needed. DB Ranking Showdown"},
    {kDBRankingShowdownMy, 1, "RankingShowdownMy", "RankingShowdownMy", ReadOwnRank, 6,
     "Internet Needed. DB Ranking Showdown My"},
    {kDBGetUserNickname, 1, "GetUserNickname", "GetUserNickname", ReadNickname, 0,
     "Internet Needed. OnDownloadGameDBGetUserNickname"},

    // Heroes, base, money and stages
    {kDBCreateTable02, 2, "CreateTable02", "CreateTable", ReadNothing},
    {kDBCreateUserInfo02, 2, "CreateUserInfo02", "CreateUserInfo", ReadCreatedRecord},
    {kDBDownloadUserID02, 2, "DownloadUserID02", "DownloadUserID", ReadUserID, 0,
     "Internet Needed. DB Download UserID02"},
    {kDBDownloadUserInfo02, 2, "DownloadUserInfo02", "DownloadUserInfo", ReadOwnProgress02, 0,
     "Internet Needed. DB Download User Info02"},
    {kDBDownloadUserInfo0202, 2, "DownloadUserInfo0202", nullptr, ReadOpponent, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {kDBDownloadUserInfo0202_Player02, 2, "DownloadUserInfo0202_Player02", nullptr, ReadOpponent, 2,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {kDBDownloadUserInfo0202_Enemy02, 2, "DownloadUserInfo0202_Enemy02", nullptr, ReadOpponent, 3,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0202"},
    {kDBDownloadUserInfo02_AddFriend, 2, "DownloadUserInfo02_AddFriend", nullptr, ReadFriend02, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo02_AddFriend"},
    {kDBGetUserID02, 2, "GetUserID02", nullptr, ReadKnownUser},
    {kDBUpdateUserInfo02, 2, "UpdateUserInfo02", "UpdateUserInfo", ReadUpdate},
    {kDBUpdateUserInfoSecretNum02, 2, "UpdateUserInfoSecretNum02", nullptr, nullptr},
    {kDBCreateUserInitialize02, 2, "CreateUserInitialize02", nullptr, ReadCreatedInitialisation},
    {kDBDownloadUserInitialize02, 2, "DownloadUserInitialize02", "DownloadUserInitialize",
     ReadGrants02, 0, "Internet Needed. DB Download UserInitialize02"},

    // Droids, bugs, suits and factory items
    {kDBCreateTable03, 3, "CreateTable03", "CreateTable", ReadNothing},
    {kDBCreateUserInfo03, 3, "CreateUserInfo03", "CreateUserInfo", ReadCreatedRecord},
    {kDBDownloadUserID03, 3, "DownloadUserID03", "DownloadUserID", ReadUserID, 0,
     "Internet Needed. DB Download UserID03"},
    {kDBDownloadUserInfo03, 3, "DownloadUserInfo03", "DownloadUserInfo", ReadOwnProgress03, 0,
     "Internet Needed. DB Download User Info03"},
    {kDBDownloadUserInfo0203, 3, "DownloadUserInfo0203", nullptr, ReadOpponent, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {kDBDownloadUserInfo0203_Player02, 3, "DownloadUserInfo0203_Player02", nullptr, ReadOpponent, 2,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {kDBDownloadUserInfo0203_Enemy02, 3, "DownloadUserInfo0203_Enemy02", nullptr, ReadOpponent, 3,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo0203"},
    {kDBDownloadUserInfo03_AddFriend, 3, "DownloadUserInfo03_AddFriend", nullptr, ReadFriend03, 1,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo03_AddFriend"},
    {kDBGetUserID03, 3, "GetUserID03", nullptr, ReadKnownUser},
    {kDBUpdateUserInfo03, 3, "UpdateUserInfo03", "UpdateUserInfo", ReadUpdate},
    {kDBUpdateUserInfoSecretNum03, 3, "UpdateUserInfoSecretNum03", nullptr, nullptr},
    {kDBCreateUserInitialize03, 3, "CreateUserInitialize03", nullptr, ReadCreatedInitialisation},
    {kDBDownloadUserInitialize03, 3, "DownloadUserInitialize03", "DownloadUserInitialize",
     ReadGrants03, 0, "Internet Needed. DB Download UserInitialize03"},

    // Names and showdowns
    {kDBCreateTable04, 4, "CreateTable04", "CreateTable", ReadNothing},
    {kDBCreateUserInfo04, 4, "CreateUserInfo04", "CreateUserInfo", ReadCreatedRecord04},
    {kDBCreateGetInfo04, 4, "CreateGetInfo04", nullptr, ReadNothing},
    {kDBDeleteGetInfo04, 4, "DeleteGetInfo04", "DeleteGetInfo", ReadDeletedGetInfo},
    {kDBDownloadUserID04, 4, "DownloadUserID04", "DownloadUserID", ReadUserID04, 0,
     "Internet Needed. DB Download UserID04"},
    {kDBDownloadUserInfo04, 4, "DownloadUserInfo04", nullptr, ReadUserInfo04, 0,
     "Internet Needed. OnDownloadGameDBDownloadUserInfo04"},
    {kDBDownloadGetInfo04, 4, "DownloadGetInfo04", nullptr, ReadGetInfo, 0,
     "Internet Needed. OnDownloadGameDBDownloadGetInfo04"},
    {kDBGetUserInfo04, 4, "GetUserInfo04", "GetUserInfo", ReadAskedColumn, 0,
     "Internet Needed. OnDownloadGameDBGetUserInfo04"},
    {kDBGetUserNickname04, 4, "GetUserNickname04", "GetUserNickname", ReadNickname, 0,
     "Internet Needed. OnDownloadGameDBGetUserNickname04"},
    {kDBUpdateUserInfo04, 4, "UpdateUserInfo04", "UpdateUserInfo", ReadUpdate},
    {kDBUpdateOpponentInfo04, 4, "UpdateOpponentInfo04", nullptr, nullptr},
    {kDB108, 4, "108", nullptr, nullptr},
    {kDBDownloadUserInitialize04, 4, "DownloadUserInitialize04", "DownloadUserInitialize",
     ReadGrants04, 0, ""},
    {kDBRankingShowdown04, 4, "RankingShowdown04", "RankingShowdown", ReadShowdownRanking, 6,
     "Internet Needed. DB Ranking Showdown"},
    {kDBRankingShowdownMy04, 4, "RankingShowdownMy04", "RankingShowdownMy", ReadOwnRank, 6,
     "Internet Needed. DB Ranking Showdown My"},
    {kDBRankingShowdownGetID04, 4, "RankingShowdownGetID04", nullptr, ReadOwnRank, 6,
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
