#include <algorithm>

#include "app/mouse.h"
#include "app/surface.h"
#include "data/file_io.h"
#include "data/unit_families.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/unit_icon.h"

namespace {

using Element = CXGameUIBattleMiniShop;
using Slots = std::vector<Element*>;

constexpr int kHalfSeen = 13;               // render mode
constexpr int kInDeck = 7, kInNewDeck = 8;  // frames of a card

// --- Which deck a unit stands in ---

struct CardUnit {
  int iFamily;
  int iUnit;
  int iCode;  // in a deck slot
  bool bOwned;
};

CardUnit GetUnit(const XElementDraw& draw) {
  const int family = std::clamp(draw.scene.m_iHeroTab, 0, 3);
  const XUnitFamily& row = kUnitFamilies[family];
  const int unit = std::clamp(draw.element.m_iID - row.iFirstCard, 0, row.iCount - 1);
  const auto& levels = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[row.eLevels];
  return {family, unit, row.iFirstSlot + draw.element.m_iID - row.iFirstCard,
          levels[unit].bBuy != 0};
}

bool IsInFront(const Slots& deck, int chosenTab) {
  return !deck.empty() && deck.front()->m_iStackLevel == 0 && chosenTab >= 0;
}

bool Holds(const Slots& deck, int code) {
  return std::any_of(deck.begin(), deck.end(), [code](const Element* slot) {
    return slot->m_bSlotInUse != 0 && slot->m_iSlotUnit == code;
  });
}

// Over a paused battle only the decks that fight in it count.
bool FightsInPause(const XElementDraw& draw, const CardUnit& unit) {
  return !draw.bPause || draw.scene.m_iHeroTab == GetSave<CXFileIOOptionsExt>()->m_iBattleFamily ||
         IsInFrontDeck(draw.scene, unit.iCode);
}

// The frame of its deck, 0 when it stands in none.
int DeckFrame(const XElementDraw& draw, const CardUnit& unit) {
  const auto& lists = draw.scene.m_pvShopPlayer;
  const Slots& first = lists[ID_SHOPSELECT_DECK_NEW01];
  const Slots& second = lists[ID_SHOPSELECT_DECK_NEW02];
  if (!unit.bOwned || !FightsInPause(draw, unit)) return 0;
  if (Holds(first, unit.iCode) || Holds(second, unit.iCode)) return kInNewDeck;
  const bool covered = IsInFront(first, draw.scene.m_iNewDeckTab[0]) ||
                       IsInFront(second, draw.scene.m_iNewDeckTab[1]);
  return !covered && Holds(lists[ID_SHOPSELECT_DECK_HEROES + unit.iFamily], unit.iCode) ? kInDeck
                                                                                        : 0;
}

// --- The figure on the card ---

void DrawPortrait(XElementDraw& draw, const CardUnit& unit) {
  constexpr int kPilotsPortrait = 37;  // his first picture shows the machine
  XUnitIcon icon;
  icon.iFamily = unit.iFamily;
  icon.iUnit = unit.iUnit;
  icon.iTick = draw.element.m_iCurTick;
  icon.vClip = GetCardWindow(draw, kUnitListArea);
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_fAlpha = 255;
  desc.iCurMotion = unit.iFamily == 0 && unit.iUnit == kPilotsPortrait ? 2 : 1;
  XIconPlace place = GetCardPlace(unit.iFamily, unit.iUnit);
  if (draw.element.m_pButton[0].m_iPress != 0) place.fScale *= 1.1f;
  place.fScale *= DressPortrait(icon, desc);
  DrawUnitIcon(icon, draw.vPos + place.vOffset, {place.fScale, place.fScale, place.fScale}, desc);
}

}  // namespace

bool DrawUnitPlate(XElementDraw& draw) {
  if (draw.element.m_bHideSelect != 0) return true;
  if (const int frame = DeckFrame(draw, GetUnit(draw)); frame != 0 && draw.element.m_bEnabled != 0)
    draw.desc.iAniCurFrame = frame;
  DrawClippedFace(draw, kUnitListArea);
  return true;
}

bool DrawUnitCard(XElementDraw& draw) {
  constexpr int kNoticeHero = 151;
  if (draw.element.m_bEnabled == 0 || draw.element.m_bHideSelect != 0 || draw.bOffScreen)
    return true;
  const CardUnit unit = GetUnit(draw);
  const bool inDeck = DeckFrame(draw, unit) != 0;
  if (!inDeck) DrawCardCover(draw, kUnitListArea, 0);
  DrawPortrait(draw, unit);
  if (unit.bOwned && inDeck) return true;
  DrawCardCover(draw, kUnitListArea, unit.bOwned ? kHalfSeen : 0);
  if (draw.element.m_iID == kNoticeHero && GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress == 1) {
    CXSurface::OnBeginClip(kUnitListArea);
    draw.element.DrawAlertIcon(draw.vPos + PVRTVec3{21, -22, 0}, {0.5f, 0.5f, 0.5f}, 1);
    CXSurface::OnEndClip({1, 1, 1, 1});
  }
  return true;
}
