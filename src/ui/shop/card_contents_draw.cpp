#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/units/unit_kinds.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/rosters.h"
#include "data/unit_families.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/details_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/shop/card_painter.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

// What lies on the card of a pack: its heading, the units, the suit and the money.

namespace {

constexpr int kFirstHero = kUnitFamilies[kHeroes].iFirstCard;

std::string Text(int line) { return GameText(kTextShop, line); }

float ShortenFrom(const std::string& text, std::size_t bytes, float size) {
  return text.size() > bytes ? size * 0.8f : size;
}

void DrawHeading(const XCardPainter& card, const std::string& text) {
  const bool second = card.iSlot % 2 == 1;  // cards of the other colour
  card.Write(text, 0, -167, ShortenFrom(text, 17, 40), second ? kCardGreen : kCardPink);
}

void DrawLevel(const XCardPainter& card, int level, float x, float y, float size) {
  card.Write("LV " + std::to_string(level), x, y, size);
}

// --- Units ---

struct XCardUnit {
  int iFamily;
  int iUnit;
  PVRTVec2 vPlace;  // from the middle of the card
  float fScale;     // of its figure on a list's card
  bool bGrey = false;
};

// The part of the card that shows its figures.
void BeginWindow(const XCardPainter& card, float width, float top, float height) {
  const PVRTVec2 corner = card.At(-width / 2, top);
  CXSurface::OnBeginClip({corner.x, corner.y, width * card.fHeld, height * card.fHeld});
}

// Each tab asks for their sheets again, but they stay in sight meanwhile.
bool HasUnits() {
  const auto& families = CXGameUIPlayType::GetInstPtr()->m_vecShopPlayer;
  return std::none_of(std::begin(families), std::end(families),
                      [](const auto& sheets) { return sheets.size() == 0; });
}

// "Loading" stands in for figures whose sheets are on their way.
void DrawUnit(const XCardPainter& card, const XCardUnit& unit) {
  const PVRTVec2 at = card.At(unit.vPlace.x, unit.vPlace.y);
  if (!HasUnits()) {
    GetBattleUI()->m_pGameUIShop->DrawLoadingCard({at.x, at.y, 0});
    return;
  }
  XUnitIcon icon;
  icon.iFamily = unit.iFamily;
  icon.iUnit = unit.iUnit;
  icon.iTick = card.shop.m_iTick;
  icon.bKeepColour = true;
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_fAlpha = 255;
  desc.iCurMotion = 1;
  const XIconPlace place = GetCardPlace(unit.iFamily, unit.iUnit);
  const float dressed = DressPortrait(icon, desc);
  if (unit.bGrey) {
    DarkenIcon(desc);
    desc.m_vColor = g_vTintLight;  // nobody sells what he hides
  }
  const float grown = unit.fScale * card.fHeld, scale = place.fScale * grown * dressed;
  DrawUnitIcon(icon, PVRTVec3{at.x, at.y, 0} + place.vOffset * grown, {scale, scale, scale}, desc);
}

// Large heroes are drawn smaller, so that the card shows them whole.
float GetMainScale(int element) {
  constexpr struct {
    int iElement;
    float fScale;
  } kLarge[] = {{121, 1.4f}, {131, 1.8f}, {135, 1.75f}, {136, 1.75f}, {137, 1.4f}, {141, 1.4f}};
  for (const auto& hero : kLarge)
    if (hero.iElement == element) return hero.fScale;
  return 2;
}

void DrawMainHero(const XCardPainter& card, int element) {
  const int hero = element - kFirstHero;
  const PVRTVec2 feet = card.At(0, 10);
  GetGameUIScene()->DrawShadowIcon({feet.x, feet.y, 0}, {1.6f, 1.6f, 1.6f});
  BeginWindow(card, 210, -130, 175);
  const float rise = 0.2f * GetFlyHeight(hero + 1);
  DrawUnit(card, {kHeroes, hero, {0, -78 - rise}, GetMainScale(element)});
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawHeroes(const XCardPainter& card, const XGameCard& row) {
  const int extras = static_cast<int>(std::count_if(
      std::begin(row.iUnits) + 1, std::end(row.iUnits), [](int id) { return id != 0; }));
  const int hero = row.iUnits[0] - kFirstHero;
  const std::string name = GameText(kTextHeroNames, hero);
  DrawHeading(card,
              card.iCard == kCardBeginner ? GameText(kTextFamilies, 0) + " " + Text(34) : name);
  DrawLevel(card, kPackLevel, 0, -142, 40);
  DrawMainHero(card, row.iUnits[0]);
  if (extras % 2 == 1) card.Write(name, 0, 20, 30);
  for (int i = 0; i < extras; ++i) {
    const float x = 70 * (static_cast<float>(i) - static_cast<float>(extras - 1) / 2);
    DrawUnit(card, {kHeroes, row.iUnits[i + 1] - kFirstHero, {x, 70}, 1});
  }
  if (card.iCard == kCardBeginner) {
    card.Picture(ui_battle01, 38, 3, -75, 146, 0.4f);
    card.Write("+" + GameText(kTextMenus, 15) + " LV " + std::to_string(kPackLevel), 15, 146, 35);
  }
}

// The pack brings their costumes: heroes whose costume is still missing are grey.
void DrawFourHeroes(const XCardPainter& card, const XGameCard& row) {
  DrawHeading(card, GameText(kTextFamilies, 0) + " " + Text(35));
  for (int i = 0; i < 4; ++i) {
    const int hero = row.iUnits[i] - kFirstHero;
    const auto x = static_cast<float>(100 * (i % 2) - 50),
               y = static_cast<float>(140 * (i / 2) - 60);
    card.Picture(ui_shop06, i + 1, 0, x, y, 0.8f);
    DrawUnit(card, {kHeroes, hero, {x, y - 22}, 1.2f, !HasCostume(hero)});
    const std::string name = GameText(kTextHeroNames, hero);
    card.Write(name, x, y + 55, ShortenFrom(name, 10, 30));
  }
}

// How far right of their usual places the amounts stand.
struct XMoneyShift {
  float fGold = 0, fGems = 0;
};

struct XUnitRow {
  int iCard;
  int iFamily;
  int iFirst, iLast;
  int iHeading;
  int iLocked;  // text while the family can't be used yet
  XMoneyShift shift;
};
constexpr XUnitRow kUnitRows[] = {
    {kCardAllHeroes, kHeroes, 32, 52, 28, 0, {-30, 0}},
    {kCardStart, kHeroes, 3, 20, 31, 0, {70, 20}},
    {kCardDroids, kDroids, 0, 9, 32, 36, {70, 20}},
    {kCardBugs, kBugs, 0, 9, 33, 37, {70, 20}},
};

bool IsInPack(const XUnitRow& row, int unit) {
  if (row.iCard == kCardStart) return IsStartHero(unit);
  return row.iCard != kCardAllHeroes || IsPaidHero(unit);
}

// They stand as an army does before a match.
void DrawFormation(const XCardPainter& card, const XUnitRow& row) {
  const float figures = row.iCard == kCardAllHeroes ? 0.66f : 0.75f;  // giants are among them
  const PVRTVec2 middle = card.At(0, -20);
  if (!HasUnits()) {
    GetBattleUI()->m_pGameUIShop->DrawLoadingCard({middle.x, middle.y, 0});
    return;
  }
  XGameVSPlayer units[1][128];
  const XUnitFamily& family = kUnitFamilies[row.iFamily];
  units[0][0].iType = row.iFamily;
  for (int unit = row.iFirst; unit <= row.iLast; ++unit) {
    if (!IsInPack(row, unit)) continue;
    units[0][unit].iType = row.iFamily;
    units[0][unit].iLV = 1;
    units[0][unit].iObjectID = family.iFirstObject + unit;
  }
  const PVRTVec2 first = card.At(-140, 60);
  const float scale = figures * card.fHeld;
  int count = 0;
  CXSurface::OnBeginClip({card.vMiddle.x - 225, card.vMiddle.y - 145, 450, 240});
  GetGameUIScene()->OnDrawGameShopPlayers(units, 0, {first.x, first.y, 0}, {},
                                          {scale, scale, scale}, count, 0, nullptr);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawUnitRows(const XCardPainter& card, const XUnitRow& row) {
  const std::string heading = GameText(kTextFamilies, row.iFamily) + " " + Text(row.iHeading);
  card.Write(heading, 0, -167, 40, card.iSlot == 0 ? kCardPink : kCardGreen);
  DrawFormation(card, row);
  if (row.iLocked != 0 && !IsFamilyOpen(*GetGameUIScene(), row.iFamily))
    card.Write(Text(row.iLocked), 0, 88, 30);
}

// The eight that the pack gives
void DrawDevils(const XCardPainter& card) {
  DrawHeading(card, GameText(kTextFamilies, kDevils));
  for (int i = 0; i < kPackDevils; ++i)
    DrawUnit(card,
             {kDevils,
              i,
              {static_cast<float>(100 * (i % 2) - 50), static_cast<float>(62 * (i / 2) - 110)},
              0.9f});
  if (!IsFamilyOpen(*GetGameUIScene(), kDevils)) card.Write(Text(15), 0, 150, 35);
}

// --- Other goods ---

void DrawFactoryItems(const XCardPainter& card) {
  DrawHeading(card, Text(14));
  card.Picture(card.shop.m_iSpriteIDShop, 27, 0, 0, 10, 0.8f);
  const auto& counts = kFactoryPackCounts[IsFactoryGiftLeft() ? 0 : 1];
  for (int i = 0; i < 9; ++i)
    card.Write(std::to_string(counts[kFactoryPackItems[i].iCount]),
               static_cast<float>(i % 3 - 1) * 68 + 18, static_cast<float>(i / 3 - 1) * 68 + 35,
               30);
}

void DrawShip(const XCardPainter& card, int element) {
  const int ship = element - kShipCards.iFirst;
  DrawHeading(card, GameText(kTextForts, ship));
  DrawLevel(card, kPackShipLevel, 0, -142, 40);
  const VXSPRITE* sheet = GetGameUIScene()->m_pXWindowSprite[kSheetBattleShip];
  BeginWindow(card, 216, -130, 240);
  XSheetFrame frame{0, ship + 1, GetLoopFrame(sheet, ship + 1, card.shop.m_iTick), card.At(0, 60),
                    card.fHeld};
  frame.pWindow = sheet;
  if (sheet != nullptr) DrawSheetFrame(frame);
  CXSurface::OnEndClip({1, 1, 1, 1});
  const auto power = static_cast<std::uint64_t>(GetWeaponValue(ship, 0, kPackShipLevel - 1));
  card.Write(GameText(kTextMenus, 16) + " " + CXSystemFiles::GetComma(power), 0, 95, 35);
}

void DrawSuit(const XCardPainter& card, int element) {
  const int suit = element - kSuitKind.iFirst;
  card.Picture(ui_battle25, suit, 0, -75, 75, 0.75f);
  const std::string name = GameText(kTextSuits, 2 * suit);
  card.Write(name, 25, 62, ShortenFrom(name, 15, 35));
  DrawLevel(card, GetPackSuitLevel(element), 25, 90, 30);
}

enum MoneyIcon { kGoldIcon = 0, kGemsIcon = 1 };

void DrawMoney(const XCardPainter& card, MoneyIcon icon, float amount, const PVRTVec2& at) {
  if (amount == 0) return;
  const float scale = icon == kGoldIcon ? 0.7f : 0.5f;
  card.Icon(7, icon, at.x, at.y, scale);
  card.Write("+" + CXSystemFiles::GetComma(static_cast<std::uint64_t>(amount)),
             at.x + 7 + 36 * scale, at.y, 35, g_vColorWhite, ID_FONT_BOLD, TextHAlignment::left);
}

// The rows of the money table go by product; two cards have theirs at its end.
int GetMoneyRow(int card) {
  if (card == kCardDroids) return 26;
  if (card == kCardBugs) return 27;
  return card;
}

}  // namespace

void DrawCardContents(const XCardPainter& card) {
  const XGameCard& row = *GetGameCard(card.iCard);
  const auto* units = std::find_if(std::begin(kUnitRows), std::end(kUnitRows),
                                   [&](const XUnitRow& rows) { return rows.iCard == card.iCard; });
  if (units != std::end(kUnitRows)) {
    DrawUnitRows(card, *units);
  } else if (card.iCard == kCardFactory) {
    DrawFactoryItems(card);
  } else if (card.iCard == kCardDevils) {
    DrawDevils(card);
  } else if (card.iCard == kCardFourHeroes) {
    DrawFourHeroes(card, row);
  } else if (row.iUnits[0] >= kShipCards.iFirst) {
    DrawShip(card, row.iUnits[0]);
  } else {
    DrawHeroes(card, row);
  }
  if (row.iSuit != 0) DrawSuit(card, row.iSuit);
  if (card.iCard == kCardDevils || card.iCard == kCardBeginner) return;
  const PVRTVec2& money = g_vGamePackGemsGold[GetMoneyRow(card.iCard)];
  const XMoneyShift shift = units != std::end(kUnitRows) ? units->shift : XMoneyShift{};
  DrawMoney(card, kGoldIcon, money.y, {-70 + shift.fGold, money.x != 0 ? 122 : 145});
  DrawMoney(card, kGemsIcon, money.x, {-70 + shift.fGems, money.y != 0 ? 156 : 150});
}
