/*
 * Touches the screens at random and checks that there is a way out of whatever comes up. The seed
 * decides both the place, such as the hub or a battle's pause, and the whole row of touches, so a
 * failure can be repeated with its seed. In each round Return restores the starting place, a
 * button opens a screen, and Touch is called up to 60 times. GoBack then has a limited number of
 * tries to close everything, and running out of them is the failure this test looks for.
 */
#include <algorithm>
#include <filesystem>
#include <random>

#include "support/hub_test.h"
#include "support/way_out.h"
#include "ui/widgets/popup.h"

namespace {

// The screens that a button of the hub or of the pause opens. From them one comes to the others:
// weapons, power-ups, pilots, costumes, the shop.
constexpr struct {
  int button;
  // The field that must be nonzero once the button was tapped. Where it is null, the opening isn't
  // checked.
  int CXGameUIScene::*open;
} kScreens[] = {
    {kHeroesButton, &CXGameUIScene::m_iMenuHero},
    {kSuitsButton, &CXGameUIScene::m_iMenuSuits},
    {kMechanicButton, &CXGameUIScene::m_iMenuMechanic},
    {kToolsButton, &CXGameUIScene::m_iMenuTools},
    {kFactoryButton, &CXGameUIScene::m_iMenuFactory},
    {kBattleShipButton, &CXGameUIScene::m_iMenuBattleShip},
    {kStagePanelButton, nullptr},
    {kSettingsButton, &CXGameUIScene::m_iGameSettings},
    {kRankingsButton, nullptr},
    {kGuideButton, nullptr},
    {kVSButton, nullptr},
    {kCombatButton, nullptr},
    {kColonyButton, nullptr},
    {kGiftBoxButton, nullptr},
};

// The seed's remainder by kPlaces picks the place, so kPlaces has to stay last.
enum Place { kHub, kStagePause, kSharkPause, kHubWithoutSheets, kPlaces };

// The assets but for the sheets that only windows need: no cross, no panel, no flag.
class LeanAssets {
 protected:
  // Fills the temporary folder with links to all assets except the listed sheets, whatever their
  // extension, and makes it the game's asset folder. The links lead to the assets beside the test
  // program.
  platform::Settings WithoutWindowSheets() const {
    constexpr const char* kSheets[] = {"ui_battle02", "ui_battle04", "ui_battle06",
                                       "ui_battle20", "ui_popup01",  "ui_shop04",
                                       "ui_shop07",   "ui_shop13",   "ui_shop14"};
    namespace fs = std::filesystem;
    // With an error code the iterator doesn't throw for a missing folder but is at its end at
    // once, which leaves the new folder empty.
    std::error_code none;  // then the tests are skipped
    const fs::path assets = fs::read_symlink("/proc/self/exe").replace_filename("assets");
    for (const auto& file : fs::directory_iterator(assets, none))
      if (std::ranges::find(kSheets, file.path().stem().string()) == std::end(kSheets))
        fs::create_symlink(file.path(), folder.path(file.path().filename().string()));
    platform::Settings settings = NoPicture();
    settings.assets = folder.path();
    return settings;
  }

 private:
  // Belongs to the first base of the fixture, so it is there before HubTest's constructor gets the
  // settings and is removed only after HubTest is gone.
  TempFolder folder;
};

// A player with much of everything, who touches whatever he finds in the screens of the hub, or of
// a battle's pause. The back key always leads him out again.
class AnyScreenTest : LeanAssets, public HubTest, public testing::WithParamInterface<unsigned> {
 protected:
  AnyScreenTest()
      : HubTest(GetPlace() == kHubWithoutSheets ? WithoutWindowSheets() : NoPicture()) {}

  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(HubTest::SetUp());
    // A skip in the base's SetUp returns normally, so without this line the hub would be entered
    // with no game to run.
    if (IsSkipped()) return;
    ASSERT_NO_FATAL_FAILURE(EnterHub(200));
    CXFileIOGame& saved = *GetSave<CXFileIOGame>();
    saved.m_fGold = 50000000;
    saved.m_fGems = 200000;
    GetSave<CXFileIOGameEquip>()->m_fBlackStone = 5000;
    GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress = 5;
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameEquip>();
    StoreSave<CXFileIOOptionsExt>();
  }

  // Static, because the constructor calls it before the bases and members exist.
  static Place GetPlace() { return static_cast<Place>(GetParam() % kPlaces); }
  // Gives 0 to range - 1, so range must be above 0. The engine's numbers are fixed by the
  // standard, and the plain remainder keeps a seed's touches the same with every library.
  int Roll(int range) { return static_cast<int>(random() % static_cast<unsigned>(range)); }
  PVRTVec2 AnyPlace() { return {static_cast<float>(Roll(1136)), static_cast<float>(Roll(640))}; }

  // Nobody answers whether to leave the game.
  void Step(int frames) {
    auto& questions = GetBattleUI()->m_vecPopUp;
    if (!questions.empty() && questions.back()->m_iKind == kPopUpExitGame) questions.clear();
    game.steps(frames);
    // A touch may have led to another view or asked for one; it is loaded here, so callers always
    // go on with a finished scene.
    if (GetView()->GetViewID() != 3 || GetView()->IsNextView() != 0) {
      ASSERT_TRUE(game.loadView());
    }
  }

  // Moves 1 to 8 times, a frame apart, by the same step of -60 to 60 in each direction. The finger
  // may well leave the screen.
  void Drag() {
    PVRTVec2 at = AnyPlace();
    const PVRTVec2 way{static_cast<float>(Roll(121) - 60), static_cast<float>(Roll(121) - 60)};
    platform::press(at.x, at.y);
    for (int i = Roll(8); i >= 0; --i) {
      ASSERT_NO_FATAL_FAILURE(Step(1));
      at += way;
      platform::drag(at.x, at.y);
    }
    platform::release(at.x, at.y);
  }

  void VisitBackground() {
    platform::toBackground();
    game.steps(2);
    platform::toForeground();
  }

  // Of 20 cases, one is the back key or, once in eight of those, a visit to the background; four
  // are drags and fifteen are taps. One to four frames follow.
  void Touch() {
    const int kind = Roll(20);
    if (kind == 0) {
      Roll(8) == 0 ? VisitBackground() : platform::back();
    } else if (kind < 5) {
      ASSERT_NO_FATAL_FAILURE(Drag());
    } else {
      const PVRTVec2 at = AnyPlace();
      platform::tap(at.x, at.y);
    }
    ASSERT_NO_FATAL_FAILURE(Step(1 + Roll(4)));
  }

  // Closes all that stands open. A battle that began meanwhile is paused.
  void GoBack() {
    // Every ninth try calls ChooseHeroes in place of the back key, which makes 6 of the 60. The
    // check comes after the step, so a scene with nothing open needs no key at all.
    for (int i = 0; i < 60; ++i) {
      if (scene().m_iBattleTick != 0 && !scene().IsOpenMenuForPause()) scene().SetUIPause();
      ASSERT_NO_FATAL_FAILURE(Step(4));
      if (!IsSomethingOpen()) return;
      i % 9 == 8 ? ChooseHeroes() : platform::back();
    }
    FAIL() << "battle " << scene().m_iBattleTick << ", pause " << scene().m_bPause << ", popups "
           << GetBattleUI()->m_vecPopUp.size();
  }

  // Back to where the round begins, when a battle began or ended meanwhile.
  void Return() {
    ASSERT_NO_FATAL_FAILURE(GoBack());
    const bool fights = scene().m_iBattleTick != 0;
    CXGameUIParams& params = Params();
    // Most rounds can end here. A new view is needed only if touches have begun or ended a battle,
    // or changed the mode.
    if (fights == inPause && params.m_iGameMode == mode) return;
    Registry().m_iTutorial = 0;
    if (inPause) {
      ASSERT_TRUE(game.startStage(3));
    }
    // The stage started above already serves the pause of a stage. The hub and the march need
    // another view, and m_iBattleReady decides whether it opens with a battle.
    if (!inPause || mode != MODE_STAGE) {
      params.m_iGameMode = mode;
      params.m_iBattleReady = inPause;
      params.m_iBattleTeamMode = 0;
      CXEngine::GetInstPtr()->CreateView(3);
      ASSERT_TRUE(game.loadView());
    }
    game.steps(5);
    // This also pauses the new battle, as GoBack does with one that runs.
    ASSERT_NO_FATAL_FAILURE(GoBack());
    ASSERT_EQ(scene().m_iBattleTick != 0, inPause);
  }

  std::mt19937 random{GetParam()};
  const bool inPause = GetPlace() == kStagePause || GetPlace() == kSharkPause;
  const int mode = GetPlace() == kSharkPause ? MODE_SHARK : MODE_STAGE;
};

TEST_P(AnyScreenTest, TheBackKeyLeadsOutWhateverWasTouched) {
  // There are 14 screens, so the last two of the 16 rounds open the first two again, after all
  // that the earlier rounds have changed.
  for (int round = 0; round < 16; ++round) {
    const auto& screen = kScreens[round % std::size(kScreens)];
    SCOPED_TRACE(testing::Message() << "round " << round << ", button " << screen.button);
    ASSERT_NO_FATAL_FAILURE(Return());
    Tap(screen.button);
    if (screen.open != nullptr) {
      ASSERT_NE(scene().*screen.open, 0);
    }
    for (int touch = Roll(60); touch >= 0; --touch) {
      ASSERT_NO_FATAL_FAILURE(Touch());
    }
  }
  // Return closes things only at the start of a round, so what the last round left open is still
  // to be closed.
  ASSERT_NO_FATAL_FAILURE(GoBack());
}

// The seeds 0 to 3 give each place once. Further seeds would go through the places again with
// other touches.
INSTANTIATE_TEST_SUITE_P(Seeds, AnyScreenTest, testing::Range(0u, 4u));

}  // namespace
