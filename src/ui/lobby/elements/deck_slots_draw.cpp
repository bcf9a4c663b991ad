#include <cmath>
#include <iterator>

#include "app/surface.h"
#include "data/file_io.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/walker_pilot.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

// A slot of a deck: its frame, the unit in it, and a veil over units that don't fight.

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr int kFaceSheet = ui_battle10, kVeilSheet = ui_battle09;
constexpr int kGlass = 8, kLightVeil = 9, kVeil = 13;  // render modes

bool IsInFront(const Slot& slot) { return slot.m_iStackLevel == 0; }

// The first new deck shows what it offers before it is bought.
bool IsOnTrial() { return Options().m_iNewDeckStage == 2 && Options().m_iNewDeck01 == 0; }

bool IsRowHidden(const XElementDraw& draw, int row) {
  if (row < kNewDeckRow) return false;
  return Options().m_iNewDeckStage == 0 ||
         (row == kNewDeckRow + 1 && Options().m_iNewDeck02 == 0 && draw.scene.m_iDeckBPreview == 0);
}

// Of the base decks only the one of the open tab lies on the screen, and the one that fights while
// it is covered by a new deck.
bool IsRowOfTab(const XElementDraw& draw, int row) {
  const int tab = draw.scene.m_iHeroTab;
  if (row >= kNewDeckRow) return tab >= 0 && tab <= 3;
  return tab == row || (!IsInFront(draw.element) && Options().m_iBattleFamily == row);
}

// --- Frame ---

// While a unit is dragged over the deck its slots tremble.
PVRTVec3 Tremble(XElementDraw& draw) {
  constexpr float kWidest = 10;
  Slot& slot = draw.element;
  if (slot.IsFirstDrawing()) {
    slot.m_fBob += slot.m_fPhase * slot.m_fDirection;
    if (std::abs(slot.m_fBob) > kWidest) slot.m_fDirection = slot.m_fBob > 0 ? -1.0f : 1.0f;
  }
  draw.vPos.x += static_cast<float>(platform::random() % 3) - 1;
  draw.vPos.y += static_cast<float>(platform::random() % 3) - 1;
  return {0, 0, slot.m_fBob};
}

void TintFace(XElementDraw& draw, int row) {
  constexpr float kOff = 0.75f, kEmpty = 0.45f;
  const Slot& slot = draw.element;
  const bool trial = row >= kNewDeckRow && IsOnTrial();
  const bool bright = trial ? IsInFront(slot) : slot.m_bSlotInUse != 0;
  draw.desc.m_iRenderMode = bright ? 0 : kRenderTinted;
  const bool darker = !trial && slot.m_iSlotUnit < 0 && row != kBugs && row != kDevils;
  const float grey = darker ? kEmpty : kOff;
  draw.desc.m_vColor = {grey, grey, grey, 1};
}

// --- Unit ---

struct Shown {
  int iCode;            // -1: nothing, not even the veil
  bool bOffer = false;  // not the player's yet, but in full colour
};

// What comes with a new deck, by the place in its row.
Shown FindOffer(const XElementDraw& draw, int row, int code) {
  constexpr int kOffered[kSlotsInDeck] = {92, 94, 10008, 10009, 20008, 20009, 30006, 30007};
  const bool first = row == kNewDeckRow && IsOnTrial() && IsInFront(draw.element);
  const bool second = row == kNewDeckRow + 1 && draw.scene.m_iDeckBPreview != 0;
  if (!first && !second) return {code};
  return {kOffered[draw.element.m_iID - GetDeckRow(row).iFirst],
          GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0};
}

Shown FindShown(const XElementDraw& draw, int row) {
  const int code = draw.element.m_iSlotUnit;
  if (row >= kNewDeckRow) return IsRowHidden(draw, row) ? Shown{-1} : FindOffer(draw, row, code);
  const bool newPlayer = row != kHeroes && Options().m_iLobbyProgress == 0;
  return {newPlayer ? -1 : code};
}

// New decks keep to themselves what they hold while they lie behind, until both are bought.
bool IsKeptBack(const XElementDraw& draw, int row) {
  if (row < kNewDeckRow || IsInFront(draw.element)) return false;
  return Options().m_iNewDeck01 == 0 ||
         (Options().m_iNewDeck02 == 0 && draw.scene.m_iDeckBPreview == 0);
}

XIconPlace GetSlotPlace(int family, int unit) {
  XIconPlace place = GetIconPlace(family, unit);
  if (family == kHeroes) {
    place.fScale = GetCardPlace(family, unit).fScale;
    place.vOffset.y -= 5;
  } else if (family == kDevils) {
    const bool large = unit == 6 || unit == 7;
    place.fScale *= large ? 0.55f * 0.96f : 0.55f;
    place.vOffset = place.vOffset * 0.55f + PVRTVec3{-20, 50, 0};
    if (unit == 5) place.vOffset.y -= 15;
    if (large) place.vOffset.y += 10;
  } else {
    place.fScale *= 1.05f;
    place.vOffset = (place.vOffset + PVRTVec3{1, 0, 0}) * 1.05f;
  }
  return place;
}

PVRTVec4 GetWindow(const XElementDraw& draw) {
  const PVRTVec2 size = PVRTVec2{85, 70} * draw.fTextScale;
  return {draw.vPos.x - size.x / 2, draw.vPos.y - size.y / 2 - 16, size.x, size.y + 13};
}

// A hero who rides a walker sits in it here, too.
bool DrawRider(const XElementDraw& draw, int hero) {
  constexpr int kWalkerSlot = 4;
  constexpr XIconPlace kPlaces[] = {
      {0.33f, {-10, 24, 0}}, {0.36f, {-12, 16, 0}}, {0.3f, {-5, 31, 0}}};
  const int walker =
      GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][hero].iItem[kWalkerSlot] -
      kFirstMechanic;
  if (walker < 0 || walker >= static_cast<int>(std::size(kPlaces))) return false;
  const XIconPlace& place = kPlaces[walker];
  const VXSPRITE* walkers = GetGameUIScene()->m_pXWindowSprite[kSheetMechanicIcons];
  if (walkers == nullptr) return false;
  XRenderDESC desc;
  SeatPilot(desc, walker, hero);
  CXSurface::OnBeginClip(GetWindow(draw));
  DrawSheetFrame({0,
                  walker,
                  GetLoopFrame(walkers, walker, draw.element.m_iCurTick),
                  {draw.vPos.x + place.vOffset.x, draw.vPos.y + place.vOffset.y},
                  place.fScale * draw.fTextScale,
                  0,
                  walkers},
                 desc);
  CXSurface::OnEndClip({1, 1, 1, 1});
  desc.Release();
  return true;
}

void DrawUnit(const XElementDraw& draw, const XUnitFamily& family, const Shown& shown) {
  constexpr int kPilotsPortrait = 37;  // his first picture shows the machine
  XUnitIcon icon;
  icon.iFamily = static_cast<int>(&family - kUnitFamilies);
  icon.iUnit = shown.iCode - family.iFirstSlot;
  if (icon.iFamily == kHeroes && DrawRider(draw, icon.iUnit)) return;
  icon.iTick = draw.element.m_iCurTick;
  icon.bKeepColour = shown.bOffer;
  icon.vClip = GetWindow(draw);
  XRenderDESC desc = XRenderDESC::Zero();
  desc.iCurMotion = icon.iFamily == kHeroes && icon.iUnit == kPilotsPortrait ? 2 : 1;
  const XIconPlace place = GetSlotPlace(icon.iFamily, icon.iUnit);
  const float scale = place.fScale * draw.fTextScale * DressPortrait(icon, desc);
  DrawUnitIcon(icon, draw.vPos + place.vOffset, {scale, scale, scale}, desc);
}

// --- Veil ---

void DrawGlass(const XElementDraw& draw) {
  XRenderDESC desc = XRenderDESC::Zero();
  desc.iCurMotion = draw.element.m_XRenderDESC.iCurMotion;
  desc.iAniCurFrame = 1;
  desc.m_iRenderMode = kGlass;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(kFaceSheet), draw.vPos, {0, 0, 0}, draw.vScale,
                            &desc);
}

void DrawVeil(const XElementDraw& draw, int mode) {
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iCurMotion = 6;
  desc.iAniCurFrame = 0;
  desc.m_iRenderMode = mode;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(kVeilSheet), draw.vPos, {0, 0, 0}, draw.vScale,
                            &desc);
}

void DrawVeils(const XElementDraw& draw, const Shown& shown, bool owned) {
  const Slot& slot = draw.element;
  if (!owned || slot.m_bSlotInUse == 0 || !IsInFront(slot))
    DrawVeil(draw, shown.bOffer ? kLightVeil : kVeil);
  if (shown.bOffer)
    CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, "NEW", {draw.vPos.x, draw.vPos.y}, 40,
                           {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
  else if (slot.m_bSlotInUse == 0)
    DrawVeil(draw, kVeil);
}

}  // namespace

bool DrawDeckPlate(XElementDraw& draw) {
  const int row = FindDeckRow(draw.element.m_iID);
  if (IsRowHidden(draw, row)) return true;
  if (!IsRowOfTab(draw, row)) return false;
  const PVRTVec3 turn = draw.element.m_bPassedOver != 0 ? Tremble(draw) : PVRTVec3{0, 0, 0};
  TintFace(draw, row);
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos, turn,
                            draw.vScale, &draw.desc);
  return true;
}

bool DrawDeckSlot(XElementDraw& draw) {
  const int row = FindDeckRow(draw.element.m_iID);
  const Shown shown = FindShown(draw, row);
  if (shown.iCode < 0) return true;
  const XUnitFamily* family = IsKeptBack(draw, row) ? nullptr : FamilyOfDeckCode(shown.iCode);
  if (family == nullptr && row < kNewDeckRow) return true;  // no unit has this code
  if (family != nullptr) DrawUnit(draw, *family, shown);
  DrawGlass(draw);
  DrawVeils(draw, shown, family != nullptr && IsUnitOwned(shown.iCode));
  return true;
}
