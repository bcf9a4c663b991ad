// The way of a player through the whole game, by taps alone. Each leg runs in a process of its own
// that ends without a word; the next one starts from its files, and finds everything as it was.
//
// With ROAD_PICTURES=FOLDER every stop leaves a picture.

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <utility>

#include "app/self_play.h"
#include "net/network.h"
#include "net/upload.h"
#include "platform/clock.h"
#include "platform/picture.h"
#include "support/hub_test.h"
#include "support/installed_game.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kBattleFrames = 60000;

// The player: he sees the game and taps.
class Traveller {
 public:
  Traveller(const TempFolder& saves, int day) : game(Settings(saves, day)) { game.steps(10); }

  static CXGameUIScene& scene() { return *GetGameUIScene(); }
  static CXFileIOGame& saved() { return *GetSave<CXFileIOGame>(); }
  static bool IsSomethingOpen() {
    return scene().IsMenuOpen() || !GetBattleUI()->m_vecPopUp.empty();
  }

  void TapAt(float x, float y, int frames = 12) {
    platform::tap(x, y);
    game.steps(frames);
  }

  // A button or card, wherever it stands on the screen
  void Tap(int element) {
    for (const auto& list : scene().m_pvShopPlayer)
      for (const CXGameUIBattleMiniShop* found : list)
        if (found->m_iID == element) return TapAt(found->m_vPos.x, found->m_vPos.y, 20);
    for (const auto& card : scene().m_pvShopUnits)
      if (card->m_iID == element) return TapAt(card->m_vPos.x, card->m_vPos.y, 20);
    ADD_FAILURE() << "nothing to tap: " << element;
  }

  void Back() {
    platform::back();
    game.steps(12);
  }

  // Reads and leaves whatever the hub has to say.
  void CloseAll() {
    for (int i = 0; i < 60 && IsSomethingOpen(); ++i) Back();
    EXPECT_FALSE(IsSomethingOpen());
  }

  // Leaves whatever stands open and presses a button of the hub.
  void Enter(int button) {
    CloseAll();
    Tap(button);
  }

  void Picture(const std::string& name) {
    const char* folder = std::getenv("ROAD_PICTURES");
    if (folder != nullptr)
      platform::writePicture(std::string(folder) + "/" + name + ".png", platform::readFrame());
  }

  // The battle that has begun, fought by the game itself
  void Fight() {
    const XBattleReport report = PlayBattle(game.runtime, kBattleFrames);
    EXPECT_EQ(report.eEnd, XBattleReport::kWon);
    ShowResult(game.runtime);
  }

  InstalledGame game;

 private:
  static platform::Settings Settings(const TempFolder& saves, int day) {
    platform::Settings settings = PracticeStore();
    if (std::getenv("ROAD_PICTURES") != nullptr) settings.width = 1136, settings.height = 640;
    settings.saves = saves.path("");
    settings.startTime = HiddenGame::kStart + day * 86400;
    return settings;
  }
};

using T = Traveller;

struct Leg {
  const char* name;
  void (*walk)(Traveller&);
  int day = 0;
};

// --- The first evening ---

void AgreeToTheNotice(T& player) {
  EXPECT_NE(T::scene().m_iGamePersonality, 0);
  player.TapAt(1030, 570);  // the battle button, which lies behind it
  EXPECT_NE(T::scene().m_iGamePersonality, 0);
  player.TapAt(568, 320, 40);
  EXPECT_EQ(T::scene().m_iGamePersonality, 0);
}

void WinTheNextStage(T& player) {
  const int stages = T::saved().m_iStageProgress[0];
  player.Fight();
  EXPECT_EQ(T::saved().m_iStageProgress[0], stages + 1);
}

constexpr Leg kFirstEvening[] = {
    {"notice", AgreeToTheNotice},  {"stage 1", WinTheNextStage},  {"stage 2", WinTheNextStage},
    {"stage 3", WinTheNextStage},  {"stage 4", WinTheNextStage},  {"stage 5", WinTheNextStage},
    {"stage 6", WinTheNextStage},  {"stage 7", WinTheNextStage},  {"stage 8", WinTheNextStage},
    {"stage 9", WinTheNextStage},  {"stage 10", WinTheNextStage}, {"stage 11", WinTheNextStage},
    {"stage 12", WinTheNextStage},
};

// --- The screens of an old hand ---

// Goes to a screen, which opens on what comes next, and presses its header. A pack that would bring
// it too is not wanted.
void BuyIn(T& player, int screen, int header) {
  constexpr PVRTVec2 kOnlyThis{466, 404};
  player.Enter(screen);
  const float gold = T::saved().m_fGold, gems = T::saved().m_fGems;
  player.Tap(header);
  if (!GetBattleUI()->m_vecPopUp.empty()) player.TapAt(kOnlyThis.x, kOnlyThis.y, 20);
  EXPECT_LT(T::saved().m_fGold + T::saved().m_fGems, gold + gems);
}

void BuyAHero(T& player) { BuyIn(player, kHeroesButton, kHeroesHeader); }
void BuyATool(T& player) { BuyIn(player, kToolsButton, kToolsHeader); }
void RaiseTheFort(T& player) { BuyIn(player, kBattleShipButton, kBattleShipHeader); }

// The heroes screen opens on its costumes once.
void BuyACostume(T& player) {
  player.Enter(kHeroesButton);
  ASSERT_NE(T::scene().m_iMenuCostume, 0);
  player.Tap(kCostumeHeader);
  player.game.steps(60);
  EXPECT_NE(GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][0].XCostume[1].bBuy, 0);
}

void WearASuit(T& player) {
  player.Enter(kSuitsButton);
  player.Tap(kSuitPanel);
  const auto& heroes = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes];
  EXPECT_TRUE(std::any_of(std::begin(heroes), std::end(heroes),
                          [](const auto& hero) { return hero.iItem[0] != 0; }));
}

void BuyGems(T& player) {
  player.Enter(kGemsBar);
  const float gems = T::saved().m_fGems;
  player.TapAt(607, 302, 60);  // the smallest pack
  EXPECT_GT(T::saved().m_fGems, gems);
}

void TakeTheDaysReward(T& player) {
  const float money = T::saved().m_fGold + T::saved().m_fGems;
  player.TapAt(464, 506, 30);  // what the camp has earned meanwhile
  const float collected = T::saved().m_fGold + T::saved().m_fGems;
  EXPECT_GT(collected, money);
  for (int i = 0; i < 60; ++i) {  // the day's reward comes by itself
    if (!GetBattleUI()->m_vecPopUp.empty()) player.TapAt(568, 420);
    player.game.steps(20);
  }
  EXPECT_GT(T::saved().m_fGold + T::saved().m_fGems, collected);
}

// --- The other battles: each is left in the middle ---

template <int kMode>
void FightForAWhile(T& player) {
  for (int i = 0; i < 600 && (GetView()->IsNextView() != 0 || T::scene().m_iBattleTick < 2); ++i)
    player.game.steps(1);
  EXPECT_EQ(Params().m_iGameMode, kMode);
  PlayBattle(player.game.runtime, 400);
}

// Button of the hub, and the one that starts the battle in its lobby
template <int kButton, int kMode, int kStartX, int kStartY>
void EnterBattle(T& player) {
  player.Enter(kButton);
  for (int i = 0; i < 20 && !GetBattleUI()->m_vecPopUp.empty(); ++i) player.TapAt(568, 420);
  player.game.steps(110);
  player.Picture("lobby " + std::to_string(kButton));
  player.TapAt(kStartX, kStartY, 30);
  FightForAWhile<kMode>(player);
}

void AttackABuilding(T& player) {
  player.Enter(kColonyButton);
  player.game.steps(30);
  const CXCampaignBuildings& building = *T::scene().m_vCampaignBuildings.front();
  CXGameUIScene::m_svCampaignMapPos = {568 - static_cast<float>(building.m_XInfo.iMapX),
                                       320 - static_cast<float>(building.m_XInfo.iMapY), 0};
  player.game.steps(1);
  const PVRTVec2 place = GetBuildingFrame(T::scene(), building, false).vPos;
  player.TapAt(place.x, place.y);
  player.Picture("building");
  player.TapAt(665, 405, 30);
  FightForAWhile<MODE_COLONY>(player);
}

constexpr Leg kOldHand[] = {
    {"costume", BuyACostume},
    {"hero", BuyAHero},
    {"tool", BuyATool},
    {"fort", RaiseTheFort},
    {"suit", WearASuit},
    {"gems", BuyGems},
    {"next day", TakeTheDaysReward, 1},
    {"versus", EnterBattle<kVSButton, MODE_VS, 1030, 570>, 1},
    {"combat", EnterBattle<kCombatButton, MODE_COMBAT, 1030, 570>, 1},
    {"colony", AttackABuilding, 1},
    {"waves", EnterBattle<kWaveButton, MODE_WAVE, 670, 404>, 1},
    {"sharks", EnterBattle<kSharkButton, MODE_SHARK, 670, 404>, 1},
};

// --- Legs and what lies between them ---

// But for the day of the calendar, which a start may change
std::string GetBelongings() {
  CXFileIOOptionsExt& saved = *GetSave<CXFileIOOptionsExt>();
  const int days = std::exchange(saved.m_iDailyBonusDays, 0);
  const int last = std::exchange(saved.m_iDailyLastDate, 0);
  std::string text = CCNetwork::SetGameUploadDatas({});
  saved.m_iDailyBonusDays = days;
  saved.m_iDailyLastDate = last;
  return text;
}

int Walk(const Leg& leg, const TempFolder& saves, const TempFolder& ledger) {
  Traveller player(saves, leg.day);
  const auto before = platform::readFile(ledger.path("belongings"));
  if (before) {
    EXPECT_EQ(GetBelongings(), *before) << "before " << leg.name;
  }
  leg.walk(player);
  player.Picture(leg.name);
  platform::writeFile(ledger.path("belongings"), GetBelongings());
  return testing::Test::HasFailure();
}

template <size_t N>
void Travel(const Leg (&legs)[N], const TempFolder& saves) {
  const TempFolder ledger;
  for (const Leg& leg : legs) {
    const pid_t child = fork();
    if (child == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      const int failed = Walk(leg, saves, ledger);
      std::fflush(nullptr);
      _exit(failed);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << leg.name;
  }
}

}  // namespace

TEST(RoadTest, TheFirstTwelveStages) { Travel(kFirstEvening, TempFolder()); }

TEST(RoadTest, TheScreensOfAnOldHand) {
  const TempFolder saves;
  const pid_t child = fork();
  if (child == 0) {
    Traveller player(saves, 0);
    SetUsualSave(100);
    T::saved().m_fGold = 3000000;
    T::saved().m_fGems = 20000;
    GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][0].bBuy = 1;
    StoreSave<CXFileIOGameEquip>();
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
    GetSave<CXFileIOOptionsExt>()->m_iDailyLastDate = 2024000;  // 1 January
    GetSave<CXFileIOOptionsExt>()->m_iPersonalityAgreed = 1;
    GetSave<CXFileIOOptionsExt>()->m_iNewDeckStage = 3;  // no hint covers his heroes
    GetSave<CXFileIOOptionsExt>()->m_iFactoryOff = 1;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOOptionsExt>();
    _exit(0);
  }
  waitpid(child, nullptr, 0);
  Travel(kOldHand, saves);
}
