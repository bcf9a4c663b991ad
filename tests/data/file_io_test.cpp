#include "data/file_io.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <limits>

#include "app/system_basic.h"
#include "data/save_together.h"
#include "platform/device.h"
#include "platform/log.h"
#include "support/hidden_game.h"
#include "support/saves_at_kills.h"
#include "support/small_disk.h"

namespace {

namespace fs = std::filesystem;

struct SaveFiles : testing::Test {
  HiddenGame game;
  CXFileIO saves;

  std::string path(const char* name) const { return game.saves.path(name); }

  std::string content(const char* name) const {
    std::ifstream file(path(name), std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
};

TEST_F(SaveFiles, FirstBattleViewMakesFourteenFilesOfTheirSizes) {
  saves.LoadForBattleView();
  const std::pair<const char*, size_t> files[] = {
      {"xfileio_game.csv", 538152},          {"xfileio_gameext.csv", 94720},
      {"xfileio_gamepilot.csv", 94208},      {"xfileio_gamemaxlv.csv", 16384},
      {"xfileio_gameequip.csv", 90148},      {"xfileio_options.csv", 256},
      {"xfileio_optionsext.csv", 768},       {"xfileio_gamegiftserver.csv", 1152},
      {"xfileio_gameparamsuint64.csv", 512}, {"xfileio_deviceid.csv", 544},
      {"xfileio_gamegift.csv", 5376},        {"xfileio_campaignbuildings.csv", 147460},
      {"xfileio_costumequip.csv", 786432},   {"xfileio_battleship.csv", 47196}};
  for (const auto& [name, size] : files) EXPECT_EQ(fs::file_size(path(name)), size) << name;
  EXPECT_EQ(std::distance(fs::directory_iterator(path("")), {}), std::ssize(files));

  saves.Get<CXFileIOGamePVPFriendList>().GetClass();
  saves.Get<CXFileIOGamePVPNameList>().GetClass();
  EXPECT_EQ(fs::file_size(path("xfileio_gamepvpfriendlist.csv")), 8783880u);
  struct stat info {};
  stat(path("xfileio_gamepvpfriendlist.csv").c_str(), &info);
  EXPECT_LT(info.st_blocks * 512, 500'000) << "writing a list without friends holds a frame up";
  EXPECT_EQ(fs::file_size(path("xfileio_gamepvpnamelist.csv")), 5152u);
}

TEST_F(SaveFiles, ComeBackAsTheyWereSaved) {
  saves.Get<CXFileIOGame>().GetClass()->m_fGold = 123;
  saves.Get<CXFileIOGame>().OnSave();
  // The list of friends is read at its first use, so that adding one keeps the others.
  saves.Get<CXFileIOGamePVPFriendList>().GetClass()->m_iTotalList = 7;
  saves.Get<CXFileIOGamePVPFriendList>().OnSave();

  CXFileIO next;
  next.Get<CXFileIOGame>().OnLoad();
  EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold, 123);
  EXPECT_EQ(next.Get<CXFileIOGamePVPFriendList>().GetClass()->m_iTotalList, 7);
}

TEST_F(SaveFiles, ShortOnesFillTheFrontOfTheRecord) {
  game.saves.write("xfileio_options.csv", std::string_view("\0\0\0\0", 4));
  CXFileIOOptions& options = *saves.Get<CXFileIOOptions>().GetClass();
  saves.Get<CXFileIOOptions>().OnLoad();
  EXPECT_EQ(options.m_iMusic, 0);
  EXPECT_EQ(options.m_iSound, 1);
}

TEST_F(SaveFiles, TextsEndInsideTheirFields) {
  game.saves.write("xfileio_deviceid.csv", std::string(544, 'x'));
  saves.Get<CXFileIODeviceID>().OnLoad();
  const CXFileIODeviceID& device = *saves.Get<CXFileIODeviceID>().GetClass();
  EXPECT_EQ(std::string(device.m_szGameID).size(), 63u);
  EXPECT_EQ(std::string(device.m_szFriendSearchID).size(), 63u);
}

TEST_F(SaveFiles, ChoicesLieWithinTheirRange) {
  CXFileIOGame& game = *saves.Get<CXFileIOGame>().GetClass();
  int& ship = saves.Get<CXFileIOBattleShip>().GetClass()->m_iShipIndex;
  int& family = saves.Get<CXFileIOOptionsExt>().GetClass()->m_iBattleFamily;
  for (const int value : {2, -1, 6, 2000000000}) {
    ship = family = game.m_iPlayLevel = value;
    saves.Get<CXFileIOGame>().OnSave();
    saves.Get<CXFileIOBattleShip>().OnSave();
    saves.Get<CXFileIOOptionsExt>().OnSave();
    saves.LoadForBattleView();
    for (const int choice : {ship, family, game.m_iPlayLevel})
      EXPECT_EQ(choice, value == 2 ? 2 : 0) << value;
  }
}

TEST_F(SaveFiles, WhatIsNoNumberOrTooSmallCountsAsNothing) {
  constexpr float kNoNumber = std::numeric_limits<float>::quiet_NaN();
  CXFileIOGame& game = *saves.Get<CXFileIOGame>().GetClass();
  float& stones = saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone;
  game.m_fGold = stones = kNoNumber;
  game.m_fGems = -std::numeric_limits<float>::infinity();
  game.m_iStageProgress[0] = -7;
  saves.Get<CXFileIOGame>().OnSave();
  saves.Get<CXFileIOGameEquip>().OnSave();
  saves.LoadForBattleView();
  for (const float money : {game.m_fGold, game.m_fGems, stones}) EXPECT_EQ(money, 0);
  EXPECT_EQ(game.m_iStageProgress[0], 0);
}

TEST_F(SaveFiles, HeroesWearOneOfTheirTwoLooks) {
  CXFileIOGameExt& units = *saves.Get<CXFileIOGameExt>().GetClass();
  XPlayerPartIO& costume = units.m_XPlayerLevelIO[kLevelHeroes][3].XParts[ID_PARTS06];
  constexpr float kNoNumber = std::numeric_limits<float>::quiet_NaN();
  for (const float value : {0.0f, 1.0f, 2.0f, -1.0f, 1e30f, kNoNumber}) {
    costume = {value, value};
    saves.Get<CXFileIOGameExt>().OnSave();
    saves.LoadForBattleView();
    EXPECT_EQ(costume.fValue, value >= 1) << value;
    EXPECT_EQ(costume.fLV, value >= 1) << value;
  }
}

// An unreadable file is not a missing one: the player's progress may still be in it.
TEST_F(SaveFiles, UnreadableOnesAreNotOverwritten) {
  fs::create_directory(path("xfileio_game.csv"));
  mkfifo(path("xfileio_options.csv").c_str(), 0600);  // nobody writes into it
  saves.LoadForBattleView();
  EXPECT_TRUE(fs::is_directory(path("xfileio_game.csv")));
  saves.Get<CXFileIOGame>().OnSave();
  saves.Get<CXFileIOOptions>().OnSave();
  EXPECT_TRUE(fs::is_directory(path("xfileio_game.csv.unread")));
  EXPECT_TRUE(fs::is_fifo(path("xfileio_options.csv.unread")));
  EXPECT_EQ(fs::file_size(path("xfileio_game.csv")), 538152u);
}

TEST_F(SaveFiles, OfTooLargeOnesTheFrontIsRead) {
  saves.Get<CXFileIOGame>().GetClass()->m_fGold = 5;
  saves.Get<CXFileIOGame>().OnSave();
  fs::resize_file(path("xfileio_game.csv"), std::uintmax_t{200} << 30);
  CXFileIO next;
  next.Get<CXFileIOGame>().OnLoad();
  EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold, 5);
}

TEST_F(SaveFiles, ThePlayerHearsOnceThatNothingCanBeSaved) {
  CXSystemBasic services;
  services.Create(1);
  const size_t before = platform::shownMessages().size();
  EXPECT_TRUE(StoreSave<CXFileIOGame>());
  EXPECT_EQ(platform::shownMessages().size(), before);
  fs::remove_all(path(""));
  {
    const XSaveTogether together;
    EXPECT_TRUE(StoreSave<CXFileIOGame>());
  }
  EXPECT_EQ(platform::shownMessages().size(), before + 1);
  EXPECT_FALSE(StoreSave<CXFileIOGame>());
  EXPECT_EQ(platform::shownMessages().size(), before + 1);
}

TEST_F(SaveFiles, FailedSaveIsMadeUpForByTheNextLoad) {
  CXFileIOBase<CXFileIOGame>& slot = saves.Get<CXFileIOGame>();
  slot.OnSave();
  const fs::path folder = path(""), away = folder.parent_path().string() + ".away";
  fs::rename(folder.parent_path(), away);
  platform::clearLog();
  slot.GetClass()->m_fGold = 5;
  slot.OnSave();
  EXPECT_FALSE(platform::logLines().empty());
  slot.OnLoad();
  EXPECT_EQ(slot.GetClass()->m_fGold, 5);

  fs::rename(away, folder.parent_path());
  slot.OnLoad();
  EXPECT_EQ(slot.GetClass()->m_fGold, 5);
  CXFileIO next;
  next.Get<CXFileIOGame>().OnLoad();
  EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold, 5);
}

TEST_F(SaveFiles, ThoseOfOneChangeAreAllThereOrNoneIs) {
  const auto change = [this](float money) {
    XSaveTogether together;
    saves.Get<CXFileIOGame>().GetClass()->m_fGold = money;
    EXPECT_TRUE(saves.Get<CXFileIOGame>().OnSave());
    saves.Get<CXFileIOGame>().OnLoad();  // what waits isn't forgotten
    saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = money;
    EXPECT_TRUE(saves.Get<CXFileIOGameEquip>().OnSave());
    EXPECT_TRUE(together.Store());
  };
  change(1);
  SavesAtKills kills(game.saves);
  change(2);
  std::vector<float> money;
  kills.ForEach([&] {
    for (int start = 0; start < 2; ++start) {
      CXFileIO next;
      next.LoadForBattleView();
      money.push_back(next.Get<CXFileIOGame>().GetClass()->m_fGold);
      EXPECT_EQ(next.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone, money.back());
    }
  });
  EXPECT_EQ(money, (std::vector<float>{1, 1, 2, 2, 2, 2, 2, 2}));
}

// Whatever lies there in place of what a killed game leaves
TEST_F(SaveFiles, NothingBrokenIsPutOverASave) {
  const char* const kLeft = "xfileio_together.csv";
  saves.Get<CXFileIOGame>().GetClass()->m_fGold = 5;
  saves.Get<CXFileIOGame>().OnSave();
  const std::string name = "xfileio_game.csv", end(1, '\0'),
                    size = "\xe8\x03" + std::string(6, '\0');
  const std::string record = name + end + size + std::string(1000, 'x');
  const auto whole = [](const std::string& saves) {
    const std::uint64_t length = saves.size();
    return std::string(reinterpret_cast<const char*>(&length), sizeof length) + saves;
  };
  for (const std::string& left :
       {name, whole(name), whole(name + end), whole(name + end + std::string(8, '\0')),
        whole(record.substr(0, 900)), whole(record + name), whole(record), std::string(5000, '\0'),
        whole(record + record).substr(0, 8 + record.size())}) {
    std::ofstream(path(kLeft), std::ios::binary) << left;
    CXFileIO next;
    next.Get<CXFileIOGame>().OnLoad();
    EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold, 5) << left.size();
    EXPECT_FALSE(fs::exists(path(kLeft)));
  }
  fs::create_directory(path(kLeft));  // can't be read now, but perhaps later
  CXFileIO();
  EXPECT_FALSE(fs::exists(path(kLeft)));
}

int run(const std::function<void()>& task) {
  const pid_t child = fork();
  if (child == 0) {
    task();
    _exit(testing::Test::HasFailure());
  }
  int status = 0;
  waitpid(child, &status, 0);
  return status;
}

TEST_F(SaveFiles, FullDiskKeepsTheOldFile) {
  CXFileIOBase<CXFileIOGame>& slot = saves.Get<CXFileIOGame>();
  slot.OnSave();
  const std::string before = content("xfileio_game.csv");
  EXPECT_EQ(run([&] {
              signal(SIGXFSZ, SIG_IGN);
              const rlimit limit{100000, 100000};
              setrlimit(RLIMIT_FSIZE, &limit);
              platform::clearLog();
              slot.GetClass()->m_fGold = 5;
              slot.OnSave();
              if (platform::logLines().empty()) _exit(1);
            }),
            0);
  EXPECT_TRUE(content("xfileio_game.csv") == before);
}

// Each fits, but not all of them in one file besides.
TEST_F(SaveFiles, ANearlyFullDiskStoresOneByOne) {
  EXPECT_EQ(run([&] {
              signal(SIGXFSZ, SIG_IGN);
              const rlimit limit{600000, 600000};
              setrlimit(RLIMIT_FSIZE, &limit);
              XSaveTogether together;
              saves.Get<CXFileIOGame>().GetClass()->m_fGold = 5;
              saves.Get<CXFileIOGame>().OnSave();
              saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = 5;
              saves.Get<CXFileIOGameEquip>().OnSave();
              if (!together.Store()) _exit(1);
            }),
            0);
  saves.Get<CXFileIOGame>().OnLoad();
  saves.Get<CXFileIOGameEquip>().OnLoad();
  EXPECT_EQ(saves.Get<CXFileIOGame>().GetClass()->m_fGold, 5);
  EXPECT_EQ(saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone, 5);
}

TEST_F(SaveFiles, OneThatCantBeReplacedHoldsUpNoOther) {
  fs::remove(path("xfileio_game.csv"));
  fs::create_directories(path("xfileio_game.csv") + "/in the way");
  EXPECT_FALSE(saves.Get<CXFileIOGame>().OnSave());
  saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = 5;
  EXPECT_TRUE(saves.Get<CXFileIOGameEquip>().OnSave());
  saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = 0;
  saves.Get<CXFileIOGameEquip>().OnLoad();
  EXPECT_EQ(saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone, 5);
}

struct FullDisk : SaveFiles {
  // Gold and black stones, stored together
  bool change(float money) {
    XSaveTogether together;
    saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = money;
    saves.Get<CXFileIOGameEquip>().OnSave();
    saves.Get<CXFileIOGame>().GetClass()->m_fGold = money;
    saves.Get<CXFileIOGame>().OnSave();
    return together.Store();
  }

  void leave(size_t kilobytes) const {
    fs::remove(path("others"));
    game.saves.write("others", std::string(fs::space(path("")).available - 1024 * kilobytes, 'x'));
  }

  void expectNextGameHas(float money) const {
    CXFileIO next;
    next.LoadForBattleView();
    EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold, money);
    EXPECT_EQ(next.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone, money);
  }
};

// A new record takes 208 kilobytes beside the old one, and the file with all of them 100 more.
TEST_F(FullDisk, StoresAllOfAChangeOrNothing) {
  const SmallDisk disk(path(""), 2000);
  if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
  saves.LoadForBattleView();
  float money = 1;
  ASSERT_TRUE(change(money));
  for (const int room : {30, 100, 250, 320, 450, 700}) {
    SCOPED_TRACE(room);
    leave(room);
    const auto wanted = static_cast<float>(room);
    const bool stored = change(wanted);
    EXPECT_EQ(stored, room > 208);
    if (stored) money = wanted;
    expectNextGameHas(money);
  }
}

// A small mark finds room where the money that it stands for finds none.
TEST_F(FullDisk, LaterSavesWaitForOneThatFailed) {
  const SmallDisk disk(path(""), 2000);
  if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
  saves.LoadForBattleView();
  ASSERT_TRUE(change(1));
  leave(100);
  saves.Get<CXFileIOGame>().GetClass()->m_fGold = 2;
  EXPECT_FALSE(saves.Get<CXFileIOGame>().OnSave());
  saves.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = 2;
  EXPECT_FALSE(saves.Get<CXFileIOGameEquip>().OnSave());
  expectNextGameHas(1);
  leave(700);
  EXPECT_TRUE(saves.Get<CXFileIOOptions>().OnSave());
  expectNextGameHas(2);
}

TEST_F(FullDisk, AKilledGameLeavesNoMarkWithoutItsMoney) {
  std::unique_ptr<SavesAtKills> kills;
  {
    const SmallDisk disk(path(""), 2000);
    if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
    CXFileIO killed;
    killed.LoadForBattleView();
    leave(150);
    killed.Get<CXFileIOGame>().GetClass()->m_fGold = 2;
    EXPECT_FALSE(killed.Get<CXFileIOGame>().OnSave());
    killed.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone = 2;
    kills = std::make_unique<SavesAtKills>(game.saves);
    const XSaveTogether together;
    killed.Get<CXFileIOGameEquip>().OnSave();
    killed.Get<CXFileIOOptions>().OnSave();
  }
  kills->ForEach([&] {
    CXFileIO next;
    next.LoadForBattleView();
    EXPECT_EQ(next.Get<CXFileIOGame>().GetClass()->m_fGold == 2,
              next.Get<CXFileIOGameEquip>().GetClass()->m_fBlackStone == 2);
  });
}

TEST_F(FullDisk, KeepsWhatAKilledGameHasLeft) {
  const char* const kLeft = "xfileio_together.csv";
  std::string left;
  saves.LoadForBattleView();
  SavesAtKills kills(game.saves);
  ASSERT_TRUE(change(9));
  kills.ForEach([&] {
    if (left.empty()) left = content(kLeft);
  });
  const SmallDisk disk(path(""), 2000);
  if (!disk.isMounted()) GTEST_SKIP() << "no disk can be mounted";
  CXFileIO().LoadForBattleView();
  game.saves.write(kLeft, left);
  leave(100);
  CXFileIO();  // is killed as well
  expectNextGameHas(9);
}

// A child saves records that hold one number everywhere, and dies at any moment.
TEST(SaveFile, SurvivesBeingKilled) {
  using Record = CXFileIOCostumeEquip;  // in which nothing is mended when it is read
  constexpr int kKills = 100;
  const TempFolder folder;
  CXFileIOBase<Record> slot(0, folder.path("game"));
  std::vector<int> words(sizeof(Record) / sizeof(int));
  const auto save = [&](int number) {
    std::fill(words.begin(), words.end(), number);
    std::memcpy(static_cast<void*>(slot.GetClass()), words.data(), sizeof(Record));
    slot.OnSave();
  };
  save(0);

  struct Shared {
    std::atomic<bool> running;
    std::atomic<int> saved;     // number of the last finished save
    std::atomic<int> saveTime;  // of that one, in microseconds
  };
  void* memory =
      mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  ASSERT_NE(memory, MAP_FAILED);
  auto& [running, saved, saveTime] = *new (memory) Shared{};
  std::srand(1);
  for (int kill = 0; kill < kKills; ++kill) {
    running = false;
    const pid_t child = fork();
    if (child == 0)
      for (int number = saved + 1;; ++number) {
        running = true;
        const auto start = std::chrono::steady_clock::now();
        save(number);
        saveTime = static_cast<int>(std::chrono::duration_cast<std::chrono::microseconds>(
                                        std::chrono::steady_clock::now() - start)
                                        .count());
        saved = number;
      }
    // Any moment of the first save or of the one after it, however slow the machine is.
    const int finished = saved + std::rand() % 2;
    while (!running || saved < finished) usleep(50);
    usleep(std::rand() % std::max(saveTime.load(), 1000));
    ::kill(child, SIGKILL);
    waitpid(child, nullptr, 0);

    slot.OnLoad();
    std::memcpy(words.data(), slot.GetClass(), sizeof(Record));
    ASSERT_GE(words[0], saved) << "a finished save is lost";
    ASSERT_EQ(std::count(words.begin(), words.end(), words[0]), std::ssize(words))
        << "half-written";
    ASSERT_EQ(std::filesystem::file_size(folder.path("game")), sizeof(Record));
    saved = words[0];
  }
  EXPECT_GT(saved, 0);
  munmap(memory, sizeof(Shared));
}

// The game's own share of a save; how long the disk takes is measured in bench/data.
TEST_F(SaveFiles, MainRecordIsSavedWithinAFrame) {
  std::clock_t best = CLOCKS_PER_SEC;
  for (int i = 0; i < 20; ++i) {
    const std::clock_t start = std::clock();
    saves.Get<CXFileIOGame>().OnSave();
    best = std::min(best, std::clock() - start);
  }
  EXPECT_LT(static_cast<double>(best) / CLOCKS_PER_SEC, 0.005);
}

}  // namespace
