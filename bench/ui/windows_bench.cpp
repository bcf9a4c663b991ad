// Every window and screen that a player can open, each in a game of its own: the slowest frame
// while it opens, and what its frames take afterwards.
#include "app/game_in_buy.h"
#include "net/opponent_record.h"
#include "platform/hostapp.h"
#include "support/hub_test.h"
#include "support/painter.h"
#include "ui/frames.h"
#include "ui/panels/coupons.h"
#include "ui/panels/inventory.h"
#include "ui/panels/mission_quests.h"
#include "ui/panels/npc.h"
#include "ui/panels/pvsp.h"

namespace {

// The hub of a player who has almost everything, and has read all hints.
class RichHub : public HubTest {
 public:
  RichHub() : HubTest(PracticeStore()) {
    SetUp();
    EnterHub(200);
    GetSave<CXFileIOGame>()->m_fGold = 50000000;
    GetSave<CXFileIOGame>()->m_fGems = 200000;
    for (auto& items : GetSave<CXFileIOGameEquip>()->m_XGameEquipItems)
      for (int i = 0; i < 12; ++i) items[i].bBuy = 1;
    for (int hero = 0; hero < 53; ++hero)
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].bBuy = 1;
    CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
    options.m_iLobbyProgress = 5;
    options.m_iSettingsNotice = options.m_iDailyBonusDays = options.m_iSharkTutorialShown = 1;
    options.m_iCostumeIntro = options.m_iGameTutorialFirst = options.m_iWeaponSlotHint = 1;
    options.m_iUpgradeGuide = 2;
    options.m_iNewDeckStage = options.m_iVSHintCount = 3;
    CXGameInBuy::GetInstPtr()->m_iDisableAds = 0;
    platform::offer("IsPlayGameSignedIn",
                    [](const platform::HostArgs&) { return platform::HostValue{true}; });
  }

  void TestBody() override {}
  using HubTest::game;
  using HubTest::scene;

 private:
  static platform::Settings PracticeStore() {
    platform::Settings settings;
    settings.store = platform::Store::practice;
    return settings;
  }
};

template <int kPlayers>
void SetTeam(RichHub&) {
  GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize = kPlayers;
}

void OpenZombies(RichHub&) { RichHub::scene().m_iUIBattleZombiesMode = 1; }
void OpenShowdown(RichHub&) { RichHub::scene().m_iUIBattleShowdownMode = 1; }

void ChoosePilotedHero(RichHub&) {
  RichHub::scene().m_iSelectID[kSelectHero] = RichHub::scene().m_iLastSelectID[kSelectHero] = 136;
}

// The rankings show the games service's boards in place of their own list while it is there.
template <int kList>
void ListPlayers(RichHub&) {
  for (int i = 0; i < 400; ++i) {
    CXGameUIGameServer& player = *RichHub::scene().CreateRanking(kList);
    player.m_strUserID = "Player" + std::to_string(i);
    player.m_iRank = i;
  }
  if (kList != 0) return;
  platform::withdraw("IsPlayGameSignedIn");
  RichHub::scene().m_iUIRanking = 5;
}

void Pause(RichHub& hub) {
  hub.game.startStage(20);
  hub.game.steps(60);
  RichHub::scene().SetUIPause();
}

// No window has these yet: they lie over the hub.
template <class Panel>
void AddPanel(RichHub&) {
  CXEngine::GetInstPtr()->m_pLayer->add(
      std::make_unique<Painter>([panel = std::make_shared<Panel>()] {
        panel->OnTransform();
        panel->OnRender2D();
      }),
      10);
}

constexpr PVRTVec2 kSettings{1111, 35}, kShop{55, 70}, kRankings{55, 160}, kVersus{1030, 420},
    kHeroesScreen{659, 576}, kFort{380, 576};

struct Window {
  const char* name;
  std::vector<PVRTVec2> taps;  // from the hub on; the last one opens it
  void (*prepare)(RichHub&) = nullptr;
};

const Window kWindows[] = {
    {"hub", {}},
    {"stagePanel", {{145, 250}}},
    {"heroes", {kHeroesScreen}},
    {"powerUps", {kHeroesScreen, {1010, 100}}},
    {"costumes", {kHeroesScreen, {413, 120}}},
    {"pilot", {kHeroesScreen, {820, 355}}, ChoosePilotedHero},
    {"suits", {{100, 576}}},
    {"walkers", {{800, 576}}},
    {"tools", {{510, 576}}},
    {"factory", {{230, 576}}},
    {"fort", {kFort}},
    {"weapons", {kFort, {1010, 188}}},
    {"shop", {kShop}},
    {"shop/gems", {kShop, {994, 110}}},
    {"shop/gold", {kShop, {710, 110}}},
    {"shop/packs", {kShop, {426, 110}}},
    {"shop/free", {kShop, {142, 110}}},
    {"versus/1", {kVersus}, SetTeam<1>},
    {"versus/2", {kVersus}, SetTeam<2>},
    {"versus/3", {kVersus}, SetTeam<3>},
    {"players", {kVersus, {330, 120}}},
    {"players/400", {kVersus, {330, 120}}, ListPlayers<1>},
    {"addFriend", {kVersus, {330, 120}, {820, 100}}},
    {"combat", {{860, 350}}},
    {"colony", {{1030, 350}}},
    {"zombies", {}, OpenZombies},
    {"showdown", {}, OpenShowdown},
    {"giftBox", {{145, 160}}},
    {"guide", {{55, 250}}},
    {"settings", {kSettings}},
    {"upload", {kSettings, {618, 350}}},
    {"download", {kSettings, {718, 350}}},
    {"nation", {kSettings, {418, 350}}},
    {"calendar", {kSettings, {718, 245}}},
    {"rankings", {kRankings}},
    {"rankings/400", {}, ListPlayers<0>},
    {"sharkRankings", {kRankings, {638, 440}}},
    {"pause", {}, Pause},
    {"panel/inventory", {}, AddPanel<CXGameUIInvenManager>},
    {"panel/quests", {}, AddPanel<CXGameUIMissionQuestManager>},
    {"panel/coupons", {}, AddPanel<CXGameUICouponsManager>},
    {"panel/companions", {}, AddPanel<CXGameUINPCManager>},
    {"panel/opponents", {}, AddPanel<CXGameUIPVSPManager>},
};

void show(benchmark::State& state, const Window& window) {
  constexpr int kOpening = 20;
  RichHub hub;
  Frames frames(hub.game);
  frames.slowestOf(kOpening);
  if (window.prepare != nullptr) window.prepare(hub);
  double opening = window.taps.empty() ? frames.slowestOf(kOpening) : 0;
  for (const PVRTVec2& at : window.taps) {
    platform::tap(at.x, at.y);
    opening = frames.slowestOf(kOpening);
  }
  state.counters["opening, ms"] = opening;
  frames.measure(state);
}

[[maybe_unused]] const bool kRegistered = [] {
  for (const Window& window : kWindows)
    benchmark::RegisterBenchmark(window.name, [&](benchmark::State& state) {
      show(state, window);
    })->Apply(MeasureFrames);
  return true;
}();

}  // namespace
