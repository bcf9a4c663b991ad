#include <algorithm>
#include <iterator>

#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"

namespace {

using Element = CXGameUIBattleMiniShop;

constexpr int kLockedFrame = 6;  // of animation 3
constexpr int kShowdown = 281;

PVRTVec3 Scale(float factor) { return {factor, factor, factor}; }

bool IsOneOf(int id, std::initializer_list<int> ids) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

std::unique_ptr<Element> MakeCard(const XElementRange& range, int id) {
  auto card = std::make_unique<Element>();
  card->m_iID = id;
  card->m_iSpriteSheet = range.iSheet;
  card->m_bEnabled = id < range.iFirstLocked;
  return card;
}

void SetPlace(Element& card, const XElementRange& range, int place) {
  card.m_vBasePos = {range.vOrigin.x + range.fCell * static_cast<float>(place % range.iColumns),
                     range.vOrigin.y + range.fCell * static_cast<float>(place / range.iColumns), 0};
  card.m_vPos = card.m_vBasePos;
}

// Gives a card its place in the grid, the look it is laid out with and the one it shows.
void LayOut(Element& card, const XElementRange& range, int place, int baseMotion,
            int baseFrame = 0) {
  SetPlace(card, range, place);
  card.m_vBaseScale = Scale(range.fBaseScale);
  card.m_vScale = Scale(range.fScale);
  card.m_XRenderBaseDESC.iCurMotion = baseMotion;
  card.m_XRenderBaseDESC.iAniCurFrame = baseFrame;
  card.m_XRenderDESC = card.m_XRenderBaseDESC;
  card.m_XRenderDESC.iCurMotion = range.iMotion;
  card.m_XRenderDESC.iAniCurFrame = range.iFrame;
  // Weapons keep their look when they are locked.
  if (card.m_bEnabled == 0 && range.iList != ID_SHOPSELECT_WEAPONS) {
    card.m_XRenderDESC.iCurMotion = 3;
    card.m_XRenderDESC.iAniCurFrame = kLockedFrame;
  }
}

float AttackPower(XStatePlayer* record, int attack) {
  XStateAbilities abilities;
  abilities.pXStatePlayer = record;
  return abilities.GetAttackAP(attack);
}

int ToolMotion(int id) { return id == kToolUnitCards ? 22 : id - 157; }

int WeaponMotion(int id) {
  constexpr int kMotions[] = {2, 3, 9, 11, 30};  // from 207 on
  const int index = id - kWeaponCards.iFirst;
  return index < static_cast<int>(std::size(kMotions)) ? kMotions[index] : 1;
}

// Look and grid place of the factory items from 225 on.
struct FactoryLook {
  int motion, place;
};
constexpr FactoryLook kFactoryLooks[20] = {
    {0, 0}, {0, 0}, {1, 1}, {0, 0}, {2, 2}, {0, 0},   {9, 5},   {0, 0},   {9, 0},   {0, 0},
    {3, 3}, {4, 4}, {5, 7}, {6, 8}, {7, 9}, {10, 10}, {11, 11}, {12, 12}, {13, 13}, {14, 6}};

// Builds the elements of one battle view.
class Builder {
 public:
  explicit Builder(CXGameUIScene& scene) : m_scene(scene), m_saved(*GetSave<CXFileIOGameExt>()) {}

  void Build() {
    for (const XElementPlace& row : kPanelHeaders)
      // The money bar knows what packs hold; a purchase may be reported before it is shown.
      AddPlaced(row, ID_SHOPSELECT_PANELS, {0, 0, 0}, 1, 0).Initialize();
    AddHeroes();
    AddUnits(kDroidCards);
    AddUnits(kBugCards);
    AddDevils();
    RepairDecks();
    SelectBestUnits();
    AddDeckSlots();
    AddNewDeckSlots();
    AddTools();
    AddShips();
    AddWeapons();
    AddFactory();
    AddSuits();
    AddMechanics();
    AddCostumes();
    AddHub();
  }

 private:
  // --- Cards ---

  std::vector<Element*>& ListOf(const XElementRange& range) {
    return m_scene.m_pvShopPlayer[range.iList];
  }

  void AddUnitCard(const XElementRange& range, std::unique_ptr<Element> card) {
    ListOf(range).push_back(card.get());
    m_scene.m_pvShopUnits.push_back(std::move(card));
  }

  void AddCard(const XElementRange& range, std::unique_ptr<Element> card) {
    ListOf(range).push_back(card.release());
  }

  void AddHeroes() {
    int place = 0;
    for (int id = kHeroCards.iFirst; id <= kHeroCards.iLast; ++id) {
      auto card = MakeCard(kHeroCards, id);
      if (card->m_bEnabled != 0 && !SetUnitValues(*card, 0, kUnitFamilies[0], 1)) continue;
      LayOut(*card, kHeroCards, place++, 3);
      card->m_bCostume = CXGameUIParams::IsEnableCostumeID(id);
      AddUnitCard(kHeroCards, std::move(card));
    }
    SortEnabled(kHeroCards, 0);
    for (const Element* card : ListOf(kHeroCards))
      if (card->m_iKind == 0 &&
          card->m_iNumber < static_cast<int>(std::size(m_scene.m_piHeroCardOrder)))
        m_scene.m_piHeroCardOrder[card->m_iNumber] = card->m_iID;
  }

  void AddUnits(const XElementRange& range) {
    for (int id = range.iFirst; id <= range.iLast; ++id) {
      auto card = MakeCard(range, id);
      card->m_iNumber = id - range.iFirst;
      LayOut(*card, range, card->m_iNumber, 3);
      AddUnitCard(range, std::move(card));
    }
  }

  void AddDevils() {
    for (int id = kDevilCards.iFirst; id <= kDevilCards.iLast; ++id) {
      auto card = MakeCard(kDevilCards, id);
      if (card->m_bEnabled != 0 && !SetUnitValues(*card, 3, kUnitFamilies[3], 0)) break;
      LayOut(*card, kDevilCards, id - kDevilCards.iFirst, 3);
      AddUnitCard(kDevilCards, std::move(card));
    }
    SortEnabled(kDevilCards, 3);
  }

  // False for a unit that the stat tables don't know.
  static bool SetUnitValues(Element& card, int kind, const XUnitFamily& family, int attack) {
    const int index = card.m_iID - family.iFirstCard;
    XStatePlayer* record =
        CXStateLoader::GetInstPtr()->GetXState(family.iStateTable, family.iFirstState + index);
    if (record == nullptr) return false;
    card.m_iKind = kind;
    const XProductionRow* row = FindProductionRow(family.iFirstObject + index);
    card.m_fStatValue = row != nullptr ? row->fCost : 0;
    card.m_fSortValue = AttackPower(record, attack);
    return true;
  }

  // The weakest first. Locked cards stay where they are, behind the others.
  void SortEnabled(const XElementRange& range, int kind) {
    auto& cards = ListOf(range);
    std::stable_sort(cards.begin(), cards.end(), CXGameHeroesSortList<Element>());
    int place = 0;
    for (Element* card : cards) {
      if (card->m_iKind != kind) continue;
      SetPlace(*card, range, place);
      card->m_iNumber = place++;
    }
  }

  void AddTools() {
    int place = 0;
    for (int id = kToolCards.iFirst; id <= kToolCards.iLast; ++id) {
      if (IsOneOf(id, {158, 159, 160, 166, 168})) continue;
      auto card = MakeCard(kToolCards, id);
      LayOut(*card, kToolCards, place++, ToolMotion(id));
      AddCard(kToolCards, std::move(card));
    }
  }

  void AddShips() {
    constexpr float kBaseHP[] = {300, 300, 300, 450, 600, 750};
    for (int id = kShipCards.iFirst; id <= kShipCards.iLast; ++id) {
      auto card = MakeCard(kShipCards, id);
      const int ship = id - kShipCards.iFirst;
      if (card->m_bEnabled != 0) {
        card->m_iKind = 0;
        card->m_fSortValue = kBaseHP[ship];
        CXGameUIPlayer::SetBattleShipLV(card->m_fSortValue, kPartWeapon01, ship);
      }
      LayOut(*card, kShipCards, ship, 3);
      AddCard(kShipCards, std::move(card));
    }
    SortEnabled(kShipCards, 0);
  }

  void AddWeapons() {
    for (int id = kWeaponCards.iFirst; id <= kWeaponCards.iLast; ++id) {
      auto card = MakeCard(kWeaponCards, id);
      if (card->m_bEnabled != 0) card->m_iKind = 5;
      card->m_bClipTest = 0;  // the ship's panel shows all weapons, none scrolls away
      LayOut(*card, kWeaponCards, id - kWeaponCards.iFirst, WeaponMotion(id));
      AddCard(kWeaponCards, std::move(card));
    }
    SortWeaponCards(m_scene);
  }

  void AddFactory() {
    int count = 0;
    for (int id = kFactoryCards.iFirst; id <= kFactoryCards.iLast; ++id) {
      if (IsOneOf(id, {226, 228, 230, 232, 234})) continue;
      auto card = MakeCard(kFactoryCards, id);
      const int index = id - kFactoryCards.iFirst;
      const FactoryLook look = index < static_cast<int>(std::size(kFactoryLooks))
                                   ? kFactoryLooks[index]
                                   : FactoryLook{16, count};
      LayOut(*card, kFactoryCards, look.place, look.motion);
      if (id == kFactoryFreeGold) {
        card->m_bShown = 0;
      } else {
        card->m_iNumber = look.place;
        ++count;
      }
      AddCard(kFactoryCards, std::move(card));
    }
  }

  void AddSuits() {
    for (int id = kSuitCards.iFirst; id <= kSuitCards.iLast; ++id) {
      auto card = MakeCard(kSuitCards, id);
      card->m_iNumber = id - kSuitCards.iFirst;
      LayOut(*card, kSuitCards, card->m_iNumber, card->m_iNumber);
      AddCard(kSuitCards, std::move(card));
    }
  }

  void AddMechanics() {
    for (int id = kMechanicCards.iFirst; id <= kMechanicCards.iLast; ++id) {
      auto card = MakeCard(kMechanicCards, id);
      LayOut(*card, kMechanicCards, id - kMechanicCards.iFirst, 3);
      AddCard(kMechanicCards, std::move(card));
    }
  }

  void AddCostumes() {
    for (int id = kCostumeCards.iFirst; id <= kCostumeCards.iLast; ++id) {
      auto card = MakeCard(kCostumeCards, id);
      const int index = id - kCostumeCards.iFirst;
      LayOut(*card, kCostumeCards, index % 2, index / 2, index % 2);
      AddCard(kCostumeCards, std::move(card));
    }
  }

  // --- Decks ---

  XBattleSlot* SavedDeck(int deck) {
    return m_saved.m_XBattleSlot[deck < 4 ? static_cast<int>(kUnitFamilies[deck].eLevels) : deck];
  }

  // Codes outside the family count as its nearest unit.
  bool IsOwned(const XUnitFamily& family, int code) const {
    const int index = std::clamp(code - family.iFirstSlot, 0, family.iCount - 1);
    return m_saved.m_XPlayerLevelIO[family.eLevels][index].bBuy != 0;
  }

  // A unit may stand only once in a deck: the first slot keeps it.
  void RepairDecks() {
    for (int deck = 0; deck < 6; ++deck) {
      XBattleSlot* slots = SavedDeck(deck);
      const auto counts = [&](int slot) {
        const int unit = slots[slot].iDeckID;
        return unit > 0 && (deck >= 4 || IsOwned(kUnitFamilies[deck], unit));
      };
      for (int i = 0; i < 8; ++i)
        for (int j = i + 1; j < 8; ++j) {
          if (!counts(i) || !counts(j)) continue;
          platform::log(
              deck == 5 ? "new deck02 Check, %d, %d, %d, (%d)" : "Hero Slot Check %d, %d, %d, (%d)",
              i, j, slots[i].iDeckID, slots[j].iDeckID);
          if (slots[i].iDeckID != slots[j].iDeckID) continue;
          slots[j] = {0, -1};
          platform::log(deck == 5 ? "Heroes Slot02 position reset!! error"
                                  : "Heroes Slot position reset!! error");
        }
    }
  }

  void SelectBestUnits() {
    for (int family = 0; family < 4; ++family) {
      const int id = kUnitFamilies[family].iFirstCard + m_scene.GetSelectedBestLVID(family);
      m_scene.m_iSelectID[family] = m_scene.m_iLastSelectID[family] = id;
    }
    if (m_scene.m_iHeroTab >= 0 && m_scene.m_iHeroTab < 4)
      m_scene.m_iMiniShopSelectID = m_scene.m_iSelectID[m_scene.m_iHeroTab];
    const int ship = kShipCards.iFirst + GetSave<CXFileIOBattleShip>()->m_iShipIndex;
    m_scene.m_iSelectID[kSelectBattleShip] = m_scene.m_iLastSelectID[kSelectBattleShip] = ship;
  }

  void AddSlot(int deck, int index, int unit) {
    const XElementRange& range = kDeckSlots[deck];
    auto slot = MakeCard(range, range.iFirst + index);
    slot->m_iSlotUnit = unit;
    slot->m_iSlotIndex = index;
    slot->m_bSlotInUse = SavedDeck(deck)[index].bOpen;
    if (deck >= 4) {
      slot->m_iKind = deck + 4;
      slot->m_iStackLevel = deck - 3;
    }
    LayOut(*slot, range, index, 0);
    AddCard(range, std::move(slot));
  }

  bool StandsIn(int deck, int unit) {
    const XBattleSlot* slots = SavedDeck(deck);
    return std::any_of(slots, slots + 8, [unit](const XBattleSlot& slot) {
      return slot.iDeckID > 0 && slot.bOpen != 0 && slot.iDeckID == unit;
    });
  }

  // A unit that stands in several decks stays in the last of them.
  int TakeOut(XBattleSlot& slot, int unit, std::initializer_list<int> otherDecks) {
    for (const int deck : otherDecks) {
      if (unit < 1 || !StandsIn(deck, unit)) continue;
      slot.bOpen = 0;
      unit = -1;
    }
    return unit;
  }

  void AddDeckSlots() {
    for (int deck = 0; deck < 4; ++deck) {
      const XUnitFamily& family = kUnitFamilies[deck];
      for (int index = 0; index < 8; ++index) {
        XBattleSlot& slot = SavedDeck(deck)[index];
        int unit = slot.iDeckID;
        if (unit < 1) {
          // An empty slot names the unit that it is meant for until that one is bought.
          unit = IsOwned(family, family.iFirstSlot + index) ? -1 : family.iFirstSlot + index;
          slot.bOpen = 0;
        } else if (!IsOwned(family, unit)) {
          slot.bOpen = 0;
        }
        AddSlot(deck, index, TakeOut(slot, unit, {4, 5}));
      }
    }
    m_scene.m_fDeckMinX = m_scene.m_pvShopPlayer[ID_SHOPSELECT_DECK_HEROES].front()->m_vPos.x;
    m_scene.m_fDeckMaxX = m_scene.m_pvShopPlayer[ID_SHOPSELECT_DECK_HEROES].back()->m_vPos.x;
  }

  void AddNewDeckSlots() {
    for (int deck = 4; deck < 6; ++deck)
      for (int index = 0; index < 8; ++index) {
        XBattleSlot& slot = SavedDeck(deck)[index];
        int unit = slot.iDeckID;
        if (unit < 1) {
          unit = -1;
          slot.bOpen = 0;
        }
        AddSlot(deck, index, TakeOut(slot, unit, {0, 1, 2, 3, deck == 4 ? 5 : 4}));
      }
  }

  // --- Hub ---

  Element& AddPlaced(const XElementPlace& row, int list, const PVRTVec3& basePos, float baseScale,
                     int baseMotion) {
    auto element = std::make_unique<Element>();
    element->m_iID = row.iID;
    element->m_iSpriteSheet = row.iSheet;
    element->m_bSelectable = 0;
    element->m_vBasePos = basePos;
    element->m_vBaseScale = Scale(baseScale);
    element->m_XRenderBaseDESC.iCurMotion = baseMotion;
    element->m_vPos = {row.vPos.x, row.vPos.y, 0};
    element->m_vScale = Scale(row.fScale);
    element->m_XRenderDESC.iCurMotion = row.iMotion;
    element->m_XRenderDESC.iAniCurFrame = row.iFrame;
    m_scene.m_pvShopPlayer[list].push_back(element.get());
    return *element.release();
  }

  void AddHub() {
    CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
    const CXGameUISingletons& registry = *CXGameUISingletons::GetInstPtr();
    const bool newGame = GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0;
    if (!newGame)
      params.m_iShowEventPack = 0;  // other buttons wait until the shop's has shown them
    for (const XElementPlace& row : kHubButtons) {
      if (row.iID == kFreeGemButton && params.m_iGameParams[PARAM_FREE_GEMS] == 0) continue;
      if (row.iID == kEventShopButton && !newGame) continue;
      Element& button = AddPlaced(row, ID_SHOPSELECT_HUB, {53, 48, 78}, 1, 2);
      if (row.iID == kBattleButton && registry.m_iSeasonStage == 1)
        button.m_XRenderDESC.iAniCurFrame = 3;
      if (row.iID == kWaveButton && registry.m_iSeasonWave == 1)
        button.m_XRenderDESC.iAniCurFrame = 1;
      if (row.iID == kShowdown) button.m_bEnabled = button.m_bShown = 0;
    }
    for (const XElementPlace& row : kStagePanelButtons)
      AddPlaced(row, ID_SHOPSELECT_HUB, {53, 48, 78}, 1.5f, 0).m_bShown = 0;
    AddPlaced(kUpdatePlace, ID_SHOPSELECT_HUB, {0, 0, 0}, 1, 0);
    GetGameUIStage()->SetGameEquipQuest();
    if (params.m_iGameMode != MODE_STAGE) return;
    Element& gems = AddPlaced(kFreeGemPlace2, ID_SHOPSELECT_VERSION, {0, 0, 0}, 1, 2);
    gems.m_bEnabled = gems.m_bShown = newGame;
    if (m_scene.m_iBattleTick == 0) m_scene.OnLoadShopPlayers();
  }

  CXGameUIScene& m_scene;
  CXFileIOGameExt& m_saved;
};

}  // namespace

// Ships of a later kind than the first three lack two of the weapons, which then lie behind.
void SortWeaponCards(CXGameUIScene& scene) {
  constexpr int kBehind = 10000;
  const bool fewer = GetSave<CXFileIOBattleShip>()->m_iShipIndex >= 3;
  auto& cards = scene.m_pvShopPlayer[ID_SHOPSELECT_WEAPONS];
  for (Element* card : cards) {
    const bool lacking = card->m_bEnabled == 0 || (fewer && IsOneOf(card->m_iID, {209, 210}));
    card->m_fSortValue =
        static_cast<float>(lacking ? kBehind + card->m_iID : card->m_XRenderBaseDESC.iCurMotion);
  }
  std::stable_sort(cards.begin(), cards.end(), CXGameHeroesSortList<Element>());
  for (size_t place = 0; place < cards.size(); ++place)
    SetPlace(*cards[place], kWeaponCards, static_cast<int>(place));
}

void CXGameUIScene::CreateMiniShop() { Builder(*this).Build(); }
