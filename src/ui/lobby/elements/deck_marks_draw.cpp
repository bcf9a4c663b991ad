#include "app/mouse.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/deck_button.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/sheet_button.h"

// What lies on top of a deck slot: why its unit doesn't fight, and frames that blink or follow the
// selection.

namespace {

using Slot = CXGameUIBattleMiniShop;

constexpr float kHeldFactor = 1.1f;
constexpr PVRTVec3 kFrameScale{0.5f, 0.5f, 0};

bool IsDeckSlot(const Slot& slot) {
  const int first = GetDeckRow(FindDeckRow(slot.m_iID)).iFirst;
  return slot.m_iID >= first && slot.m_iID < first + kSlotsInDeck;
}

bool IsBlinkOn(const Slot& slot) { return slot.m_iCurTick % 10 <= 4; }

PVRTVec3 FramePos(const Slot& slot) { return slot.m_vBasePos + PVRTVec3{0, -7, 0}; }

// --- Selection ---

// A row follows the selected card of its family. The heroes' row follows whatever is selected, and
// new decks, which mix the families, the unit's own while its tab is open.
bool HoldsSelected(const Slot& slot, const CXGameUIScene& scene) {
  const XUnitFamily* unit = FamilyOfDeckCode(slot.m_iSlotUnit);
  if (unit == nullptr) return false;
  const int family = static_cast<int>(unit - kUnitFamilies), row = FindDeckRow(slot.m_iID);
  if (family != (row >= kNewDeckRow ? scene.m_iHeroTab : row)) return false;
  const int selected = family == kHeroes ? scene.m_iMiniShopSelectID : scene.m_iSelectID[family];
  return slot.m_iSlotUnit - unit->iFirstSlot == selected - unit->iFirstCard;
}

void DrawSelected(Slot& slot, const CXGameUIScene& scene, bool counts, float held) {
  constexpr int kFaded = 15, kFadesFrom = 6, kSlidesUntil = 4;
  const bool behind = slot.m_iStackLevel != 0, newDeck = FindDeckRow(slot.m_iID) >= kNewDeckRow;
  const bool deckChosen = scene.m_iNewDeckTab[0] >= 0 || scene.m_iNewDeckTab[1] >= 0;
  if (slot.m_bSlotInUse == 0 || (behind && deckChosen && !newDeck)) return;
  if (behind && counts) {
    ++slot.m_iRowEndMark;
    if (slot.m_iRowTick == 0) slot.m_iRowSpeed = slot.m_iRowEndMark <= kSlidesUntil ? -10 : 0;
  }
  DrawSelectFrame(FramePos(slot), kFrameScale * held,
                  behind && slot.m_iRowEndMark >= kFadesFrom ? kFaded : 0);
}

// --- Hints ---

// A new player is shown that slots can be tapped.
bool IsTapHinted(const XElementDraw& draw) {
  const Slot& slot = draw.element;
  return FindDeckRow(slot.m_iID) == kHeroes && FamilyOfDeckCode(slot.m_iSlotUnit) != nullptr &&
         slot.m_iStackLevel == 0 && !draw.bPause &&
         GetSave<CXFileIOOptionsExt>()->m_iGameTutorialFirst == 0 &&
         !HoldsSelected(slot, draw.scene);
}

// The refused start of a battle points at the slots that could be used.
bool IsStartRefused(Slot& slot) {
  constexpr int kTicks = 50;
  if (slot.m_bSlotInUse != 0 || slot.m_iBlinkTick == 0) return false;
  if (slot.IsFirstDrawing() && ++slot.m_iBlinkTick > kTicks) slot.m_iBlinkTick = 0;
  return true;
}

// A unit found no free slot.
void BlinkMark(Slot& slot, bool counts) {
  constexpr int kTicks = 30;
  if (slot.m_bSlotMark == 0) return;
  if (counts && ++slot.m_bSlotMark > kTicks) slot.m_bSlotMark = 0;
  if (IsBlinkOn(slot)) DrawSelectFrame(FramePos(slot), kFrameScale);
}

// Another deck can be had.
void DrawNewDeckHint(const Slot& slot, float held) {
  constexpr int kPointer = 16, kVeil = 13;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iNewDeckStage != 1 || options.m_iNewDeck01 != 0) return;
  XRenderDESC desc = slot.m_XRenderDESC;
  desc.iCurMotion = 6;
  desc.iAniCurFrame = 0;
  desc.m_iRenderMode = kVeil;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(ui_battle09), slot.m_vBasePos, {0, 0, 0},
                            slot.m_vBaseScale * held, &desc);
  const int frame = GetLoopFrame(ui_battle09, kPointer, slot.m_iCurTick + slot.m_iID - 45);
  DrawSheetFrame({ui_battle09, kPointer, frame, {slot.m_vBasePos.x, slot.m_vBasePos.y - 15}, 1});
}

// --- State ---

// A unit that was put aside in the pause of a battle comes back with the next one.
bool IsPutAside(const XElementDraw& draw) {
  const Slot& slot = draw.element;
  if (slot.m_bSlotInUse != 0) return false;
  if (FindDeckRow(slot.m_iID) < kNewDeckRow)
    return slot.m_iSlotIndex >= 0 && GetSavedSlot(slot).bOpen != 0;
  return draw.bPause && BeganBattle(slot.m_iSlotUnit);
}

void DrawState(const XElementDraw& draw) {
  constexpr int kMissing = 1, kOff = 10;
  const int code = draw.element.m_iSlotUnit;
  if (FamilyOfDeckCode(code) == nullptr) return;
  const bool missing = FindDeckRow(draw.element.m_iID) < kNewDeckRow && !IsUnitOwned(code);
  if (!missing && !IsPutAside(draw)) return;
  CXRender2D::DrawString(
      ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextCaptions, missing ? kMissing : kOff),
      {draw.vPos.x, draw.vPos.y}, 30, {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
}

}  // namespace

bool DrawDeckMarks(XElementDraw& draw) {
  Slot& slot = draw.element;
  const bool hinted = IsTapHinted(draw), refused = IsStartRefused(slot);
  if ((hinted || refused) && IsBlinkOn(slot)) DrawSelectFrame(FramePos(slot), draw.vScale * 0.5f);
  DrawState(draw);
  if (FindDeckRow(slot.m_iID) < kNewDeckRow)
    GetGameUIScene()->m_pSelectedDeckSlot =
        slot.m_bSlotInUse != 0 && HoldsSelected(slot, draw.scene) ? &slot : nullptr;
  return true;
}

// The frame of the slot that holds the selected unit. Behind the front row the slot slides up for a
// few frames, then the frame shows faded.
void CXGameUIBattleMiniShop::DrawSelectedDeck() {
  const CXGameUIScene& scene = *GetGameUIScene();
  if (!IsDeckSlot(*this) || m_bShown == 0) return;
  const bool counts = IsFirstDrawing();
  m_iDrawnTick = m_iCurTick;
  if (!IsDeckBought(FindDeckRow(m_iID)) || scene.m_vDeckSwipe.y != 0) return;
  const float held = m_pButton[0].m_iPress != 0 ? kHeldFactor : 1;
  BlinkMark(*this, counts);
  if (HoldsSelected(*this, scene))
    DrawSelected(*this, scene, counts, held);
  else if (m_iStackLevel != 0 && m_iRowTick == 0)
    m_iRowSpeed = m_iRowEndMark = 0;
  if (FindDeckRow(m_iID) == kHeroes) DrawNewDeckHint(*this, held);
}
