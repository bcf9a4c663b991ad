#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "data/state_loader.h"
#include "platform/files.h"
#include "platform/node.h"
#include "platform/picture.h"
#include "support/battle_hub.h"
#include "support/painter.h"
#include "support/running_game.h"
#include "support/usual_save.h"
#include "ui/lobby/elements/mini_shop.h"

// Every element of the lobby is drawn in every state of its screen, without the screen. With a
// folder in LOBBY_PICTURES the pages are left there as pictures.

namespace {

using Element = CXGameUIBattleMiniShop;

struct Page {
  const char* szName;
  int iTab, iMenu;  // of the units, of the items
  int iList;
  SelectKind eSelect;
  int iHeaders[2];  // elements beside the list
};
constexpr Page kPages[] = {
    {"heroes", 0, 0, ID_SHOPSELECT_HEROES, kSelectHero, {289}},
    {"droids", 1, 0, ID_SHOPSELECT_DROIDS, kSelectDroid, {289}},
    {"bugs", 2, 0, ID_SHOPSELECT_BUGS, kSelectBug, {289}},
    {"devils", 3, 0, ID_SHOPSELECT_DEVILS, kSelectDevil, {289}},
    {"tools", 0, 0, ID_SHOPSELECT_TOOLS, kSelectTools, {293}},
    {"factory", 1, 1, ID_SHOPSELECT_FACTORY, kSelectFactory, {294, 295}},
    {"suits", 2, 2, ID_SHOPSELECT_SUITS, kSelectSuits, {291, 301}},
    {"costumes", 0, 3, ID_SHOPSELECT_COSTUME, kSelectCostume, {304}},
    {"ships", 0, 4, ID_SHOPSELECT_BATTLESHIP, kSelectBattleShip, {296, 303}},
    {"weapons", 0, 5, ID_SHOPSELECT_WEAPONS, kSelectWeapon, {297}},
    {"walkers", 3, 6, ID_SHOPSELECT_MECHANIC, kSelectMechanic, {292, 302}},
};

void Draw(Element& element) {
  ++element.m_iCurTick;
  element.OnRender2D();
}

void DrawAll(CXGameUIScene& scene) {
  for (const auto& list : scene.m_pvShopPlayer)
    for (Element* element : list) Draw(*element);
}

void Select(CXGameUIScene& scene, const Page& page, Element& card) {
  scene.m_iHeroTab = page.iTab;
  scene.m_iMenuList = page.iMenu;
  scene.m_iSelectID[page.eSelect] = scene.m_iLastSelectID[page.eSelect] = card.m_iID;
  scene.m_iMiniShopSelectID = card.m_iID;
  scene.m_pMiniShopSelect = &card;
}

// The power-up panel draws the card of the unit once more, without its looks.
void DrawSelected(CXGameUIScene& scene, const Page& page) {
  for (Element* card : scene.m_pvShopPlayer[page.iList]) {
    Select(scene, page, *card);
    Draw(*card);
    for (Element* header : scene.m_pvShopPlayer[ID_SHOPSELECT_PANELS]) Draw(*header);
    for (scene.m_iMenuPowerUp = 1; scene.m_iMenuPowerUp <= 5; ++scene.m_iMenuPowerUp) {
      card->m_bHideSelect = 1;
      Draw(*card);
      card->m_bHideSelect = 0;
    }
    scene.m_iMenuPowerUp = 0;
  }
}

void DrawEveryState(CXGameUIScene& scene) {
  for (scene.m_bPause = 0; scene.m_bPause < 2; ++scene.m_bPause)
    for (const Page& page : kPages) {
      DrawSelected(scene, page);
      DrawAll(scene);
    }
  scene.m_bPause = 0;
}

template <class Save>
void Damage(int word) {
  int* words = reinterpret_cast<int*>(GetSave<Save>());
  std::fill_n(words, sizeof(Save) / sizeof(int), word);
}

// Saves and selections as no game writes them. Some words are numbers, some fractions.
void DamageSaves(CXGameUIScene& scene, int word) {
  Damage<CXFileIOGame>(word);
  Damage<CXFileIOGameExt>(word);
  Damage<CXFileIOGamePilot>(word);
  Damage<CXFileIOGameMaxLV>(word);
  Damage<CXFileIOGameEquip>(word);
  Damage<CXFileIOOptionsExt>(word);
  Damage<CXFileIOCostumeEquip>(word);
  Damage<CXFileIOBattleShip>(word);
  std::fill_n(scene.m_iSelectID, static_cast<int>(kSelectKinds), word);
  std::fill_n(scene.m_iLastSelectID, static_cast<int>(kSelectKinds), word);
  for (auto& list : scene.m_pvShopPlayer)
    for (Element* element : list) element->m_iSlotUnit = word;
}

constexpr int kNotANumber = 0x7fc00000;
constexpr int kDamages[] = {2000000000, -2000000000, kNotANumber, -1};

// --- Pictures ---

void LoadSheets(CXGameUIScene& scene) {
  scene.OnLoadShopPlayers();
  GetGameUIStage()->CreateSpritePlayerBodyID();
  const struct {
    SceneSheet eSlot;
    const char* szName;
  } sheets[] = {{kSheetCostume, "ui_battle07"},
                {kSheetCostume24, "ui_battle24"},
                {kSheetFactory, "ui_battle08_01"},
                {kSheetBattleShip, "ui_base01"},
                {kSheetSuitSkill, "shoot09"}};
  for (const auto& sheet : sheets) scene.LoadWindowSheet(sheet.eSlot, sheet.szName, sheet.szName);
}

void DrawPage(CXGameUIScene& scene, const Page& page) {
  platform::fillRect({0, 0}, {1136, 640}, {53, 71, 140, 255});
  for (Element* header : scene.m_pvShopPlayer[ID_SHOPSELECT_PANELS])
    if (std::count(std::begin(page.iHeaders), std::end(page.iHeaders), header->m_iID) != 0)
      Draw(*header);
  for (Element* card : scene.m_pvShopPlayer[page.iList]) Draw(*card);
}

}  // namespace

TEST(ElementDrawingTest, EveryStateWithAllSheets) {
  RunningGame game;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  SetUsualSave(100);
  ASSERT_TRUE(game.loadView());
  game.steps(3);
  CXGameUIScene& scene = *GetGameUIScene();
  LoadSheets(scene);
  const Page* page = nullptr;
  platform::scene()->add(std::make_unique<Painter>([&] {
                           page != nullptr ? DrawPage(scene, *page) : DrawEveryState(scene);
                         }),
                         100000);
  if (const char* folder = std::getenv("LOBBY_PICTURES")) {
    for (const Page& next : kPages) {
      page = &next;
      const auto& cards = scene.m_pvShopPlayer[next.iList];
      Select(scene, next, **std::min_element(cards.begin(), cards.end(), [](auto* a, auto* b) {
               return a->m_iID < b->m_iID;
             }));
      game.steps(1);
      platform::writePicture(std::string(folder) + "/" + next.szName + ".png",
                             platform::readFrame());
    }
    page = nullptr;
  }
  game.steps(1);
  for (const int word : kDamages) {
    DamageSaves(scene, word);
    game.steps(1);
  }
}

TEST(ElementDrawingTest, EveryStateWithoutSheets) {
  BattleHub hub;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  CXStateLoader states;
  CXSystemBasic::GetInstPtr()->Create(0);  // fonts
  hub.scene->CreateMiniShop();
  platform::setScene(std::make_unique<Painter>([&] { DrawEveryState(*hub.scene); }));
  hub.game.steps(1);
  for (const int word : kDamages) {
    DamageSaves(*hub.scene, word);
    hub.game.steps(1);
  }
}
