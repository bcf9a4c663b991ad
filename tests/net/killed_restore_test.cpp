/*
 * Kills a game process again and again while it restores a save from a server, then checks from a
 * fresh process that the save is whole or that a second restore makes it so. The server, the first
 * player, the killed players and the checkers are forked processes, joined by a struct in shared
 * memory and by folders on disk. The server's port has to be known before a player starts, and the
 * reference text is read before the first kill. Both outcomes are judged by comparing the text
 * that WriteSaves makes with that reference.
 */
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <random>

#include "net/cloud_save.h"
#include "net/upload.h"
#include "platform/files.h"
#include "support/server_test.h"
#include "support/usual_save.h"

namespace {

constexpr int kKills = 8;
constexpr const char* kFiles[] = {
    "deviceid",  "options",   "optionsext",       "game",       "gameext",
    "gameequip", "gamemaxlv", "costumequip",      "battleship", "gameparamsuint64",
    "gamepilot", "gamegift",  "campaignbuildings"};
const std::string kCode = "Mine";
const std::string kCopy = "gameserver/tarvolinupdate/" + kCode + ".txt";

// Between the processes
struct Shared {
  // Stays 0 until the server listens; the test polls it before it forks the first player.
  std::atomic<int> port;
  std::atomic<bool> restoring, restored;
  // The first round has no measured time yet and draws its delay below 100000. A player who is
  // killed before his restore ends leaves the former value in place.
  std::atomic<int> restoreTime{100000};  // of a whole one, in microseconds
};

std::string WriteSaves() { return CCNetwork::SetGameUploadDatas({}); }

pid_t Fork(const std::function<int()>& run) {
  const pid_t child = fork();
  if (child != 0) return child;
  // The server and the finished players pause without end, so they must die with the test that
  // forked them.
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  // _exit skips exit handlers and the destructors of objects copied by the fork, which would
  // otherwise delete the folders that the parent still uses.
  _exit(run());
}

// A child that ended by a signal gives -1, so a crash differs from the exit codes 0 to 3 used
// here.
int Wait(pid_t child) {
  int status = 0;
  waitpid(child, &status, 0);
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

class Player {
 public:
  Player(const Shared& shared, const TempFolder& saves) : game(Settings(shared, saves)) {
    // Exit code 2 means that the game did not load, 3 that it did not load again after a restore,
    // and 1 that the saves differ.
    if (!game.loadView()) _exit(2);
    // The reward of the day would come on top of what is restored.
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 9999999;
    StoreSave<CXFileIOOptionsExt>();
    WaitForServer(game);
    SetCode(kCode);
  }

  void Fetch() {
    XGameServerUpdate update;
    kCode.copy(update.m_szName, sizeof update.m_szName - 1);
    GetNetwork()->OnSend(22, &update);
    WaitForServer(game);
  }

  void Restore() {
    Fetch();
    if (!game.loadView()) _exit(3);
    game.steps(1);
  }

  RunningGame game;

 private:
  static platform::Settings Settings(const Shared& shared, const TempFolder& saves) {
    platform::Settings settings =
        ServerSettings("http://127.0.0.1:" + std::to_string(shared.port) + "/");
    settings.saves = saves.path("");
    return settings;
  }
};

// On a device that keeps its code the player restores the automatic copy of his last installation,
// which the game itself writes.
TEST(KilledRestore, EitherAllIsThereOrTheSameCodeStillWorks) {
  // The mapping is shared, so a value that one process stores is seen by the others; ordinary
  // memory would be copied at the fork.
  void* memory =
      mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  ASSERT_NE(memory, MAP_FAILED);
  Shared& shared = *new (memory) Shared;
  const TempFolder files;
  const pid_t server = Fork([&] {
    const HttpServer http(files.path(""));
    shared.port = std::stoi(http.url.substr(http.url.rfind(':') + 1));
    for (;;) pause();
    return 0;
  });
  while (shared.port == 0) usleep(1000);

  ASSERT_EQ(Wait(Fork([&] {
              const TempFolder saves;
              Player player(shared, saves);
              PlayStages(player.game, 40);
              files.write(kCopy, WriteSaves());
              return 0;
            })),
            0);
  const std::string text = platform::readFile(files.path(kCopy)).value();

  static std::mt19937 random(static_cast<unsigned>(getpid()));
  for (int kill = 0; kill < kKills; ++kill) {
    const TempFolder saves;
    files.write(kCopy, text);
    shared.restoring = shared.restored = false;
    const pid_t child = Fork([&] {
      Player player(shared, saves);
      // Set after the player is built, so that the kill hits the restore and not the start of the
      // game.
      shared.restoring = true;
      const auto start = std::chrono::steady_clock::now();
      player.Fetch();
      shared.restoreTime = static_cast<int>(std::chrono::duration_cast<std::chrono::microseconds>(
                                                std::chrono::steady_clock::now() - start)
                                                .count());
      shared.restored = true;
      for (;;) pause();
      return 0;
    });
    while (!shared.restoring) usleep(50);
    // Even rounds kill at a random moment within the last measured restore: with 80000
    // microseconds the delay is 0 to 79999.
    if (kill % 2 == 0) {
      usleep(random() % static_cast<unsigned>(shared.restoreTime));
    } else {  // right behind the save of one of the files
      const std::string file =
          saves.path("xfileio_" + std::string(kFiles[random() % std::size(kFiles)]) + ".csv");
      // The polling ends with the first change of this file's time, or with the end of the restore
      // if no change is seen.
      const auto old = std::filesystem::last_write_time(file);
      while (std::filesystem::last_write_time(file) == old && !shared.restored) usleep(20);
    }
    ::kill(child, SIGKILL);
    Wait(child);

    EXPECT_EQ(Wait(Fork([&] {
                Player player(shared, saves);
                // A save that survived whole is left alone; otherwise the same code must work a
                // second time.
                if (WriteSaves() != text) player.Restore();
                return WriteSaves() == text ? 0 : 1;
              })),
              0);
  }
  ::kill(server, SIGKILL);
  Wait(server);
}

}  // namespace
