// Somebody who presses anything at any time. His game ends without a word again and again, and
// starts from the same files, at another time of the year. It never breaks, out of every screen a
// way leads back into the hub, and money goes only for what it buys.
//
// With RANDOM_TAPS=10000 each player taps so often with each seed; with RANDOM_TAPS_SERVER=ADDRESS
// his game has a server. The same seed plays the same way.

#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <random>
#include <utility>

#include "platform/clock.h"
#include "platform/unseen.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "support/installed_game.h"
#include "support/way_out.h"
#include "ui/widgets/popup.h"

namespace {

// What outlives the process that plays
struct Diary {
  static constexpr int kLines = 60;

  // Mostly in the words of `game drive`
  void Write(const char* format, auto... values) {
    std::snprintf(lines[count++ % kLines], sizeof *lines, format, values...);
  }
  std::string GetLast() const {
    std::string last;
    for (int i = std::max(0, count - kLines); i < count; ++i)
      last += std::string("\n") + lines[i % kLines];
    return last;
  }

  char lines[kLines][80];
  int count;
  int taps;
  float gold, gems;  // when it ended
};

// Everything that money buys and a save holds, but for the money itself
class Goods {
 public:
  // True when something has changed since the last call.
  bool Update() {
    now.clear();
    CXFileIOGame& game = *GetSave<CXFileIOGame>();
    const float gold = std::exchange(game.m_fGold, 0.0f), gems = std::exchange(game.m_fGems, 0.0f);
    Add<XGameIO>(game);
    game.m_fGold = gold;
    game.m_fGems = gems;
    Add(*GetSave<CXFileIOGameExt>());
    Add(*GetSave<CXFileIOGamePilot>());
    Add(*GetSave<CXFileIOGameMaxLV>());
    Add(*GetSave<CXFileIOGameEquip>());
    Add(*GetSave<CXFileIOBattleShip>());
    Add(*GetSave<CXFileIOCostumeEquip>());
    before.swap(now);
    return before != now;
  }

 private:
  template <class Record>
  void Add(const Record& record) {
    const auto* bytes = reinterpret_cast<const char*>(&record);
    now.insert(now.end(), bytes, bytes + sizeof record);
  }

  std::vector<char> before, now;
};

class Fidget {
 public:
  Fidget(const platform::Settings& settings, std::seed_seq& seed, Diary& diary)
      : diary(diary), game(settings), random(seed) {
    if (diary.taps != 0) {
      EXPECT_GE(GetSave<CXFileIOGame>()->m_fGold, diary.gold) << "lost";
      EXPECT_GE(GetSave<CXFileIOGame>()->m_fGems, diary.gems) << "lost";
    }
    CheckMoney();
  }

  int Roll(int range) { return static_cast<int>(random() % static_cast<unsigned>(range)); }

  void Play(int taps) {
    PressInHub();
    for (; taps > 0 && IsGoingOn(); --taps) {
      ++diary.taps;
      Act();
      Step(1 + Roll(Roll(16) == 0 ? 30 : 4));
      if (Roll(10) != 0) game.WaitForView();
    }
  }

  void GoHome() {
    constexpr int kTries = 150;
    for (int finger = 0; finger < kFingers; ++finger) platform::release(0, 0, finger);
    for (int i = 0; i < kTries && IsGoingOn(); ++i) {
      Step(6);
      if (!game.WaitForView() || IsInHub()) return;
      diary.Write("%s", "back, or what else leads out");
      LookForWayOut(i);
    }
    if (IsGoingOn()) ADD_FAILURE() << "There is no way out. Seen:" << GetSeenTexts();
  }

  static bool IsGoingOn() { return !platform::ended() && !testing::Test::HasFailure(); }

 private:
  static constexpr int kFingers = 3;

  // --- What he does ---

  void Act() {
    const int action = Roll(1000);
    if (action < 40) {
      diary.Write("%s", "back");
      platform::back();
    } else if (action < 45) {
      VisitBackground();
    } else if (action < 50) {
      JumpInTime();
    } else if (action < 60) {
      Type();
    } else if (action < (IsFighting() ? 90 : 65)) {
      Watch();
    } else if (action < 190) {
      Drag();
    } else {
      Tap(ChoosePlace());
    }
  }

  void Tap(const PVRTVec2& at) {
    diary.Write("tap %.0f %.0f", at.x, at.y);
    platform::tap(at.x, at.y);
  }

  // Each button of the hub is pressed as often as the others.
  void PressInHub() {
    if (!IsGoingOn() || !IsInHub()) return;
    const auto& buttons = GetGameUIScene()->m_pvShopPlayer[ID_SHOPSELECT_HUB];
    if (buttons.empty()) return;  // before the first frame
    const auto* button = buttons[static_cast<size_t>(Roll(static_cast<int>(buttons.size())))];
    Tap({button->m_vPos.x, button->m_vPos.y});
    Step(6);
  }

  void Drag() {
    PVRTVec2 at = ChoosePlace();
    const PVRTVec2 way{static_cast<float>(Roll(121) - 60), static_cast<float>(Roll(121) - 60)};
    const int finger = Roll(kFingers);
    diary.Write("press %.0f %.0f", at.x, at.y);
    platform::press(at.x, at.y, finger);
    for (int i = Roll(8); i >= 0; --i) {
      Step(1 + Roll(3));
      at += way;
      diary.Write("move %.0f %.0f", at.x, at.y);
      platform::drag(at.x, at.y, finger);
    }
    if (Roll(4) == 0) return;  // holds it, and does something else
    diary.Write("release %.0f %.0f", at.x, at.y);
    platform::release(at.x, at.y, finger);
  }

  void Type() {
    constexpr const char* kTexts[] = {"a", "Ann", "#,/ %s", "\xf0\x9f\x98\x80", " ", "1234567890"};
    const char* text = kTexts[Roll(std::size(kTexts))];
    diary.Write("type %s", text);
    platform::type(text);
    if (Roll(2) == 0) platform::enter();
  }

  void VisitBackground() {
    diary.Write("%s", "background");
    platform::toBackground();
    Step(2);
    if (Roll(2) == 0) JumpInTime();
    platform::toForeground();
  }

  void JumpInTime() {
    constexpr int kHour = 3600, kDay = 24 * kHour;
    constexpr int kJumps[] = {60, kHour, 5 * kHour, kDay, 3 * kDay, 40 * kDay, 400 * kDay};
    const int jump = kJumps[Roll(std::size(kJumps))] * (Roll(3) == 0 ? -1 : 1);
    diary.Write("seconds %d", jump);
    platform::addSeconds(jump);
  }

  // Some battles are seen to their end.
  void Watch() {
    const int steps = IsFighting() && Roll(12) == 0 ? 150 : 1;
    for (int i = 0; i < steps; ++i) Step(100);
  }

  // --- What he sees ---

  static bool IsFighting() {
    return InstalledGame::IsRunning() && GetGameUIScene()->m_iBattleTick != 0 &&
           GetGameUIScene()->m_bPause == 0;
  }

  // Only the last frame is looked at.
  void Step(int frames) {
    if (platform::ended()) return;
    diary.Write("step %d", frames);
    {
      const platform::Unseen unseen(true);
      game.steps(frames - 1);
    }
    draws = Trace([&] { game.steps(1); });
    if (!platform::ended()) CheckMoney();
  }

  // Mostly something that is drawn, and rather what lies above the rest
  PVRTVec2 ChoosePlace() {
    constexpr PVRTVec2 kLargest{400, 300};
    for (int tries = 0; tries < 20 && !draws.empty() && Roll(8) != 0; ++tries) {
      const int depth =
          std::min(Roll(static_cast<int>(draws.size())), Roll(static_cast<int>(draws.size())));
      const auto& corners = draws[draws.size() - 1 - static_cast<size_t>(depth)].corners;
      PVRTVec2 low = corners[0], high = low;
      for (const PVRTVec2& corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
      }
      const PVRTVec2 size = high - low, middle = (low + high) * 0.5f;
      const bool inside = middle.x >= 0 && middle.x <= platform::designWidth && middle.y >= 0 &&
                          middle.y <= platform::designHeight;
      if (inside && size.x <= kLargest.x && size.y <= kLargest.y)
        return {middle.x, platform::designHeight - middle.y};
    }
    return {static_cast<float>(Roll(1136)), static_cast<float>(Roll(640))};
  }

  std::string GetSeenTexts() const {
    std::string texts;
    for (const auto& draw : draws)
      if (draw.kind == platform::DrawRecord::label) texts += " \"" + draw.texture + "\"";
    return texts;
  }

  void CheckMoney() {
    const float gold = GetSave<CXFileIOGame>()->m_fGold, gems = GetSave<CXFileIOGame>()->m_fGems;
    EXPECT_TRUE(gold >= 0 && std::isfinite(gold)) << gold;
    EXPECT_TRUE(gems >= 0 && std::isfinite(gems)) << gems;
    const bool spent = gold < diary.gold || gems < diary.gems;
    const bool received = goods.Update();
    EXPECT_TRUE(!spent || received)
        << "for nothing: " << diary.gold - gold << " gold, " << diary.gems - gems << " gems";
    diary.gold = gold;
    diary.gems = gems;
  }

  Diary& diary;
  InstalledGame game;
  std::mt19937 random;
  Draws draws;
  Goods goods;
};

// A process of its own, so that it can end without a word. True when all went well.
template <class Work>
bool Live(Work work) {
  const pid_t child = fork();
  if (child == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    work();
    std::fflush(nullptr);
    _exit(testing::Test::HasFailure());
  }
  int status = 0;
  waitpid(child, &status, 0);
  return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

struct Player {
  const char* name;
  int stages;
  float gold, gems;
};
std::ostream& operator<<(std::ostream& out, const Player& player) { return out << player.name; }

constexpr Player kPlayers[] = {
    {"New", 0, 0, 0}, {"Usual", 45, 30000, 100}, {"Rich", 240, 5e7f, 2e5f}};

class RandomTapsTest : public testing::TestWithParam<std::tuple<Player, unsigned>> {
 protected:
  void SetUp() override {
    void* shared =
        mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    diary = static_cast<Diary*>(shared);
    if (std::get<0>(GetParam()).stages != 0) {
      ASSERT_TRUE(Live([&] { MakeSaves(std::get<0>(GetParam())); }));
    }
  }
  void TearDown() override { munmap(diary, sizeof(Diary)); }

  // Some can buy with real money, some are offline.
  platform::Settings Settings(unsigned life) const {
    constexpr int kHours = 5, kStarts = 40;
    platform::Settings settings;
    settings.width = 0;
    settings.saves = saves.path("");
    settings.startTime = HiddenGame::kStart + life * 7919 % kStarts * kHours * 3600;
    if (seed % 2 == 0) settings.store = platform::Store::practice;
    if (seed % 5 == 4) settings.replies.clear();
    if (const char* server = std::getenv("RANDOM_TAPS_SERVER")) settings.server = server;
    return settings;
  }

  void MakeSaves(const Player& player) const {
    platform::Settings settings = Settings(0);
    settings.assets = "none";  // loads at once
    const InstalledGame game(settings);
    SetUsualSave(player.stages);
    GetSave<CXFileIOGame>()->m_fGold = player.gold;
    GetSave<CXFileIOGame>()->m_fGems = player.gems;
    GetSave<CXFileIOGameEquip>()->m_fBlackStone = player.gems / 40;
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
    GetSave<CXFileIOOptionsExt>()->m_iPersonalityAgreed = 1;
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 2023365;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameEquip>();
    StoreSave<CXFileIOOptionsExt>();
  }

  // From the start of the program to its end, which may come at any time
  void PlayOnce(unsigned life, int taps) const {
    constexpr int kStretches = 8;
    std::seed_seq seeds{seed, life};
    Fidget fidget(Settings(life), seeds, *diary);
    for (int i = 0; i < kStretches && diary->taps < taps && Fidget::IsGoingOn(); ++i) {
      fidget.Play(std::min(taps - diary->taps, 20 + fidget.Roll(120)));
      fidget.GoHome();
    }
    if (Fidget::IsGoingOn()) fidget.Play(fidget.Roll(20));
  }

  const unsigned seed = std::get<1>(GetParam());
  const TempFolder saves;
  Diary* diary = nullptr;
};

}  // namespace

TEST_P(RandomTapsTest, BreakNothingAndLeadHomeAgain) {
  const char* wanted = std::getenv("RANDOM_TAPS");
  const int taps = wanted != nullptr ? std::atoi(wanted) : 40;
  for (unsigned life = 0; diary->taps < taps; ++life)
    ASSERT_TRUE(Live([&] { PlayOnce(life, taps); }))
        << "start " << life << ", tap " << diary->taps << ", after" << diary->GetLast();
}

INSTANTIATE_TEST_SUITE_P(Seeds, RandomTapsTest,
                         testing::Combine(testing::ValuesIn(kPlayers), testing::Range(0u, 10u)),
                         [](const auto& info) {
                           return std::get<0>(info.param).name +
                                  std::to_string(std::get<1>(info.param));
                         });
