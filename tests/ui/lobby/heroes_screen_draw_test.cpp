#include <gmock/gmock.h>

#include "data/unit_families.h"
#include "platform/clock.h"
#include "platform/picture.h"
#include "render/sprite_sheet.h"
#include "support/draws.h"
#include "support/hub_test.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/widgets/popup.h"

using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

namespace {

using Texts = std::vector<std::string>;

// What a player reads on the heroes screen.
class HeroesScreenDrawTest : public HubTest {
 protected:
  void OpenHeroes() {
    ASSERT_NO_FATAL_FAILURE(EnterHub(320));
    CXFileIOOptionsExt& options = Options();
    options.m_iGameTutorialFirst = options.m_iCostumeIntro = 1;
    options.m_iUpgradeGuide = 2;
    options.m_iNewDeckStage = 4;  // the player has seen the offer of a new deck
    Tap(kHeroesButton);
    game.steps(5);
    ASSERT_GT(scene().m_iMenuHero, 3);
  }

  Texts Read() {
    const Draws draws = Trace([&] { game.steps(1); });
    Texts texts;
    for (const platform::DrawRecord& draw : draws)
      if (draw.kind == platform::DrawRecord::label) texts.push_back(draw.texture);
    return texts;
  }

  void Show(int family) {
    scene().m_iHeroTab = family;
    scene().m_iMiniShopSelectID = scene().m_iSelectID[family];
    scene().m_pMiniShopSelect = scene().m_pvShopPlayer[ID_SHOPSELECT_HEROES + family].front();
  }

  static CXFileIOOptionsExt& Options() { return *GetSave<CXFileIOOptionsExt>(); }
};

}  // namespace

TEST_F(HeroesScreenDrawTest, FamiliesHeadingsAndLocks) {
  ASSERT_NO_FATAL_FAILURE(OpenHeroes());
  EXPECT_THAT(Read(), IsSupersetOf({"SELECT", "SUITS", "MECHANIC", "Heroes", "Droids", "Devils"}));
  EXPECT_THAT(Read(), Not(Contains("STATS"))) << "three attacks need its place";
  Show(kDroids);
  EXPECT_THAT(Read(), Contains("STATS"));
  EXPECT_THAT(Read(), Not(Contains("MECHANIC")));

  GetSave<CXFileIOGame>()->m_iStageProgress[0] = 250;
  Show(kDevils);
  const std::string rule = "You must be at least\nStage 300 to select.";
  EXPECT_THAT(Read(), Contains(rule));
  EXPECT_THAT(Read(), Contains("See the devils"));
  int hidden = 0;
  scene().m_iDeckAlertBlink = 1;
  for (int i = 0; i < 100; ++i) {
    const Texts texts = Read();
    hidden += std::find(texts.begin(), texts.end(), rule) == texts.end();
  }
  EXPECT_NEAR(hidden, 45, 2) << "it blinks for 90 frames";
}

TEST_F(HeroesScreenDrawTest, NewDecksTellTheirPrices) {
  platform::addSeconds(25 * 86400);  // the month's last offers
  ASSERT_NO_FATAL_FAILURE(OpenHeroes());
  Options().m_iNewDeckStage = 2;
  PlaceDeckRow(scene(), kHeroes, 1);
  PlaceDeckRow(scene(), kNewDeckRow, 0);
  EXPECT_THAT(Read(), IsSupersetOf({"$ 3.99", "$ 9.99"}));
  Params().m_iLanguageCode = LANGUAGE_KOREAN;
  EXPECT_THAT(Read(), IsSupersetOf({"₩ 3,990", "₩ 9,990"}));
  EXPECT_THAT(Read(), Contains(HasSubstr("24일 부터-말일 까지")));
  Params().m_iLanguageCode = LANGUAGE_ENGLISH;
  Options().m_iNewDeck01 = 1;
  EXPECT_THAT(Read(), Not(Contains("$ 3.99")));
  scene().m_iDeckBPreview = 1;
  EXPECT_THAT(Read(), IsSupersetOf({"$ 7.99", "$ 19.99"}));
}

// The hint draws the slots a second time, above its shade.
TEST_F(HeroesScreenDrawTest, MarksOfSlotsLastAsLongHoweverOftenTheyAreDrawn) {
  ASSERT_NO_FATAL_FAILURE(OpenHeroes());
  for (const int stage : {4, 1}) {
    Options().m_iNewDeckStage = stage;
    CXGameUIBattleMiniShop& slot = *GetDeckSlots(scene(), kHeroes).front();
    slot.m_bSlotInUse = 0;
    slot.m_iBlinkTick = slot.m_bSlotMark = 1;
    game.steps(29);
    EXPECT_EQ(slot.m_bSlotMark, 30) << stage;
    game.steps(20);
    EXPECT_EQ(slot.m_bSlotMark, 0) << stage;
    EXPECT_EQ(slot.m_iBlinkTick, 50) << stage;
    game.steps(1);
    EXPECT_EQ(slot.m_iBlinkTick, 0) << stage;
  }
}

TEST_F(HeroesScreenDrawTest, DrawsWithoutSheetsAndFromDamagedSaves) {
  ASSERT_NO_FATAL_FAILURE(OpenHeroes());
  const auto drawAll = [this] {
    for (int family = 0; family < 4; ++family) {
      Show(family);
      for (const int stage : {0, 1, 2, 4}) {
        Options().m_iNewDeckStage = stage;
        game.steps(1);
      }
    }
  };
  for (const int id : {736, 737, 739, 741, 744, 745, 755, 779, 809}) {
    VXSPRITE* sheet = CXGameUIScene::GetSheet(id);
    ASSERT_NE(sheet, nullptr) << id;
    sheet->iID = -1;
    drawAll();
    sheet->iID = id;
  }
  for (const int word : {2000000000, -2000000000, -1, 97, 140003}) {
    for (auto& family : GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot)
      for (XGameEquipPlayerSlot& unit : family) unit.iItem[4] = word;
    for (int row = 0; row < kDeckRows; ++row)
      for (CXGameUIBattleMiniShop* slot : GetDeckSlots(scene(), row)) slot->m_iSlotUnit = word;
    Options().m_iBattleFamily = word;
    Params().m_iGameParams[PARAM_DECK_PRICE] = word;
    drawAll();
  }
}
