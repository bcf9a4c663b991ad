#include <algorithm>
#include <array>

#include "app/mouse.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

using Button = CXGameUIBattleCreateButton;

enum Deck { kBaseDeck, kNewDeck01, kNewDeck02 };

constexpr int kNewDeckGroup = 4;  // of the saves; the second new deck follows

bool IsDeckUnit(const Button& button) {
  return button.m_iTypeBase == 0 && button.m_iButtonKind == Button::kPlayerUnit;
}

// Codes run through all families; each ends where the next begins. -1: no unit.
int FamilyOfCode(int code) {
  if (code <= 0) return -1;
  for (int family = 0; family < 4; ++family)
    if (code < kUnitFamilies[family].iFirstSlot + kUnitFamilies[family].iCount) return family;
  return -1;
}

int UnitOfCode(int family, int code) {
  const XUnitFamily& row = kUnitFamilies[family];
  return std::clamp(code - row.iFirstSlot, 0, row.iCount - 1);
}

const XProductionRow& Row(int family, int unit) {
  return *FindProductionRow(kUnitFamilies[family].iFirstObject + unit);
}

const XBattleSlot* SavedDeck(int group) { return GetSave<CXFileIOGameExt>()->m_XBattleSlot[group]; }

// Units that the player lets rest in a pause still fight in the saves. Only a march without new
// decks follows the saves.
bool KeepsOwnUnits(const CXGameUIScene& scene) {
  return scene.m_iBattleTick > 1 &&
         (Params().m_iGameMode != MODE_SHARK || GetSave<CXFileIOOptionsExt>()->m_iNewDeck01 != 0);
}

// Fills buttons from the saved decks.
class DeckFiller {
 public:
  explicit DeckFiller(CXGameUIScene& scene) : m_scene(scene), m_bKeeps(KeepsOwnUnits(scene)) {}

  void FillBaseDeck();
  void FillNewDeck(int deck);

 private:
  // The slot's state, unless the battle keeps its own. A closed button then still learns what its
  // slot would make: a unit that was just bought opens it.
  bool TakesUnit(Button& button, const XBattleSlot& slot) const {
    if (!m_bKeeps) button.m_bProduceEnabled = slot.bOpen;
    button.m_bUnlocked = 0;
    return button.m_bProduceEnabled != 0 || slot.bOpen != 0;
  }
  void Fill(Button& button, int family, int unit, XGameVSPlayer& record);
  float BestCost(int family);

  CXGameUIScene& m_scene;
  bool m_bKeeps;
  std::array<float, 4> m_fBestCost{};  // of each family, once it is known
};

float DeckFiller::BestCost(int family) {
  float& cost = m_fBestCost[family];
  if (cost == 0) cost = Row(family, m_scene.GetSelectedBestLVID(family)).fCost;
  return cost;
}

void DeckFiller::Fill(Button& button, int family, int unit, XGameVSPlayer& record) {
  const XProductionRow& row = Row(family, unit);
  const XPlayerLevelIO& level = GetUnitLevel(family, unit);
  button.SetProduct(row);
  button.m_XCoolTimeBase = button.m_XCoolTime;
  button.m_iFamily = family;
  button.m_iSlot = unit;
  button.m_fBattleGASBest = BestCost(family);
  const float price = level.XParts[ID_PARTS04].fLV ? row.fCost * 0.5f : row.fCost;
  button.m_fBattleGAS = GetPlayerUnitPrice(price, family, unit);
  button.m_fBattleGASSpecial = 0;
  button.m_fAttackPower = GetPlayerUnitPower(family, unit);
  button.m_bUnlocked = level.bBuy;
  button.m_iSpecialID = 0;
  if (family == 0) {
    const int special = GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[0][unit].iItem[4];
    if (FindSpecialUnitRow(special)) button.m_iSpecialID = special;
  }
  if (Params().m_fSuitsAbility[family][unit][kAbilityZombie])
    m_scene.SetLoadSpriteSuitsZombies(0, family, unit);

  if (button.m_bProduceEnabled == 0) return;
  record.iType = family;
  record.iLV = static_cast<int>(level.fLV);
  if (level.bBuy) record.iLV = std::max(record.iLV, 1);
}

void DeckFiller::FillBaseDeck() {
  const int family = GetSave<CXFileIOOptionsExt>()->m_iBattleFamily;
  const XBattleSlot* slots = SavedDeck(m_scene.GetBattleSlotFileIOGroup());
  XGameVSPlayer(&records)[128] = Params().m_XGameVSPlayer[0];
  if (!m_bKeeps)  // units that have left the deck fight no more
    for (int unit = 0; unit < kUnitFamilies[0].iCount; ++unit)
      records[unit].iLV = records[unit].iObjectID = 0;
  int place = 0;
  for (Button* button : m_scene.m_vecDeckButtons[kBaseDeck]) {
    if (!IsDeckUnit(*button)) continue;
    const XBattleSlot& slot = slots[std::min(place++, kSlotsInDeck - 1)];
    button->m_iFamily = records[0].iType = family;
    if (!TakesUnit(*button, slot)) continue;
    // A unit of a later family has no place here.
    const int found = FamilyOfCode(slot.iDeckID);
    if (found < 0 || found > family) {
      button->m_bProduceEnabled = 0;
      continue;
    }
    const int unit = UnitOfCode(family, slot.iDeckID);
    Fill(*button, family, unit, records[unit]);
    if (!button->m_iTick) button->m_iTick = 1;
  }
}

void DeckFiller::FillNewDeck(int deck) {
  auto& records = deck == kNewDeck01 ? Params().m_XGameNewDeck01 : Params().m_XGameNewDeck02;
  int place = 0;
  for (Button* button : m_scene.m_vecDeckButtons[deck]) {
    if (!IsDeckUnit(*button) || place >= kSlotsInDeck) continue;
    const int group = kNewDeckGroup + (button->m_iDeckOrigin == kNewDeck02);
    const XBattleSlot& slot = SavedDeck(group)[place];
    XGameVSPlayer& record = records[0][place++];
    if (!TakesUnit(*button, slot)) {
      if (!m_bKeeps) record.iLV = 0;
      continue;
    }
    const int family = FamilyOfCode(slot.iDeckID);
    if (family < 0) {
      button->m_bProduceEnabled = 0;
      continue;
    }
    Fill(*button, family, UnitOfCode(family, slot.iDeckID), record);
    if (button->m_bProduceEnabled != 0) record.iObjectID = button->m_iID;
  }
}

bool HasButton(const CXGameUIScene& scene, int unit) {
  return std::any_of(std::begin(scene.m_vecDeckButtons), std::end(scene.m_vecDeckButtons),
                     [unit](const auto& deck) {
                       return std::any_of(deck.begin(), deck.end(), [unit](const Button* button) {
                         return IsDeckUnit(*button) && button->m_bUnlocked && button->m_iID == unit;
                       });
                     });
}

// All rows as they were made, also those that had no unit so far.
void LayOutRows(CXGameUIScene& scene) {
  for (auto& deck : scene.m_vecDeckButtons) deck.clear();
  for (const auto& button : scene.m_vecPlayerButtons) {
    if (!IsDeckUnit(*button)) continue;
    const int row = button->m_iDeckOrigin;
    auto& deck = scene.m_vecDeckButtons[row];
    button->m_vPos = GetDeckPlace(static_cast<int>(deck.size()), row);
    button->m_iRow = button->m_iPage = row;
    button->m_iSwipeStep = button->m_iSwipeTick = 0;
    deck.push_back(button.get());
  }
}

void HideEmptyRows(CXGameUIScene& scene) {
  scene.ResetNewDeckBattleCreateButtons();
  for (const int deck : {kBaseDeck, kNewDeck01, kNewDeck02})
    scene.SetNewDeckBattleCreateButtons(deck);
}

}  // namespace

void CXGameUIScene::ResetBattleCreateButtons() {
  DeckFiller filler(*this);
  filler.FillBaseDeck();
  filler.FillNewDeck(kNewDeck01);
  filler.FillNewDeck(kNewDeck02);
  for (int slot = 0; slot < kUnitFamilies[0].iCount; ++slot) {
    XGameVSPlayer& record = Params().m_XGameVSPlayer[0][slot];
    if (record.iLV && !record.iObjectID)
      record.iObjectID = kUnitFamilies[std::clamp(record.iType, 0, 3)].iFirstObject + slot;
  }
  GetBattlePlayerMineralMin();
}

void CXGameUIScene::ResetBattleCreateButtons(int family, int id, int open) {
  ResetBattleCreateButtons();
  if (family < 0 || family > 3) return;
  for (ButtonLinks& deck : m_vecDeckButtons)
    for (Button* button : deck)
      if (IsDeckUnit(*button) && button->m_bUnlocked && button->m_iID == id)
        button->m_bProduceEnabled = open;
}

int CXGameUIScene::GetSelectedBestLVID(int family) {
  family = std::clamp(family, 0, 3);
  const XUnitFamily& row = kUnitFamilies[family];
  const XBattleSlot* slots = SavedDeck(row.eLevels);
  int best = 0;
  float power = 0;
  for (int place = 0; place < kSlotsInDeck; ++place) {
    const int code = slots[place].iDeckID > 0 ? slots[place].iDeckID : row.iFirstSlot + place;
    const int unit = UnitOfCode(family, code);
    if (!slots[place].bOpen || !GetUnitLevel(family, unit).bBuy) continue;
    const float other = GetPlayerUnitPower(family, unit);
    if (other <= power) continue;
    power = other;
    best = unit;
  }
  return best;
}

// Without the first new deck the second takes its row.
void CXGameUIScene::ResetNewDeckBattleCreateButtons() {
  const auto usable = [this](int deck) {
    return std::any_of(
        m_vecDeckButtons[deck].begin(), m_vecDeckButtons[deck].end(), [deck](const Button* button) {
          return IsDeckUnit(*button) && button->m_iPage == deck && button->m_bProduceEnabled;
        });
  };
  if (!usable(kNewDeck02) || usable(kNewDeck01)) return;
  int place = 0;
  for (Button* button : m_vecDeckButtons[kNewDeck02]) {
    button->m_vPos = GetDeckPlace(place++, 1);
    button->m_iRow = 1;
    button->m_iPage = 1;
  }
  // The first deck's own buttons have nothing to make and no row left.
  for (Button* button : m_vecDeckButtons[kNewDeck01]) button->m_bActive = button->m_bVisible = 0;
  m_vecDeckButtons[kNewDeck01] = std::move(m_vecDeckButtons[kNewDeck02]);
  m_vecDeckButtons[kNewDeck02].clear();
  for (int side = 0; side < 8; ++side)
    std::copy_n(Params().m_XGameNewDeck02[side], kSlotsInDeck, Params().m_XGameNewDeck01[side]);
}

void CXGameUIScene::SetNewDeckBattleCreateButtons(int deck) {
  ButtonLinks& buttons = m_vecDeckButtons[deck];
  m_iDeckCount[deck] =
      static_cast<int>(std::count_if(buttons.begin(), buttons.end(), [](const Button* button) {
        return IsDeckUnit(*button) && button->m_iPage <= 2 && button->m_bProduceEnabled;
      }));
  if (deck == kBaseDeck) return;
  const int shown = m_iDeckCount[deck] != 0;
  for (Button* button : buttons) button->m_bActive = button->m_bVisible = shown;
  if (!shown) buttons.clear();
}

void CXGameUIScene::ResetDeckRows() {
  LayOutRows(*this);
  ResetBattleCreateButtons();
  HideEmptyRows(*this);
  ResetBestAttackPower();
}

void CXGameUIScene::SwitchBattleUnit(int family, int id, int open) {
  ResetBattleCreateButtons(family, id, open);
  if (open != 0 && m_iBattleTick != 0 && !HasButton(*this, id)) {  // the first of its row
    LayOutRows(*this);
    ResetBattleCreateButtons(family, id, open);
    HideEmptyRows(*this);
  }
  ResetBestAttackPower();
}

void CXGameUIScene::ResetNewDeckPosition() {
  const auto isInFront = [this](int list) {
    return !m_pvShopPlayer[list].empty() && m_pvShopPlayer[list].front()->m_iStackLevel == 0;
  };
  if (!isInFront(ID_SHOPSELECT_DECK_NEW01) && !isInFront(ID_SHOPSELECT_DECK_NEW02)) return;
  for (int row = 0; row < kDeckRows; ++row) PlaceDeckRow(*this, row, std::max(row - 3, 0));
}
