#include <algorithm>
#include <iterator>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/layout.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/sheet_button.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr float kHeldFactor = 1.1f;
constexpr PVRTVec4 kUnitList = g_vMenuArea01, kSuitList = g_vMenuArea02, kItemList = g_vMenuArea03;

// --- The selected card ---

struct FrameRule {
  int iFirst, iLast;
  const PVRTVec4* pClip;
  bool bAlways;  // locked cards too
};
constexpr FrameRule kFrameRules[] = {
    {99, 156, &kUnitList, false},        {319, 330, &kUnitList, false},
    {332, 343, &kUnitList, false},       {345, 365, &kUnitList, false},
    {158, 192, &kItemList, false},       {194, 205, &kUnitList, false},
    {207, 218, &kItemList, false},       {225, 260, &kItemList, true},
    {100145, 100171, &kSuitList, false},
};

// --- Deck slots ---

int FamilyOfSlot(const CXGameUIBattleMiniShop& slot) {
  for (int family = 0; family < 4; ++family) {
    const int first = kUnitFamilies[family].iFirstSlot;
    if (slot.m_iID >= first && slot.m_iID < first + 8) return family;
  }
  return -1;
}

bool IsNewDeckSlot(const CXGameUIBattleMiniShop& slot) {
  return slot.m_iID >= 40000 && slot.m_iID <= 40015;
}

// Slots of new decks count once they are bought.
bool IsDeckSlot(const CXGameUIBattleMiniShop& slot) {
  if (!IsNewDeckSlot(slot)) return FamilyOfSlot(slot) >= 0;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  return options.m_iNewDeck01 != 0 && (slot.m_iID < 40008 || options.m_iNewDeck02 != 0);
}

// A row follows the selected card of its family. The heroes' row follows whatever is selected, and
// new decks, which mix the families, the unit's own while its tab is open.
bool HoldsSelected(const CXGameUIBattleMiniShop& slot, const CXGameUIScene& scene) {
  const XUnitFamily* unit = FamilyOfDeckCode(slot.m_iSlotUnit);
  if (unit == nullptr) return false;
  const int family = static_cast<int>(unit - kUnitFamilies);
  if (family != (IsNewDeckSlot(slot) ? scene.m_iHeroTab : FamilyOfSlot(slot))) return false;
  const int selected = family == 0 ? scene.m_iMiniShopSelectID : scene.m_iSelectID[family];
  return slot.m_iSlotUnit - unit->iFirstSlot == selected - unit->iFirstCard;
}

constexpr PVRTVec3 kSlotFrame{0.5f, 0.5f, 0};

PVRTVec3 FramePos(const CXGameUIBattleMiniShop& slot) {
  return slot.m_vBasePos + PVRTVec3{0, -7, 0};
}

// A unit has just found its place here.
void BlinkMark(CXGameUIBattleMiniShop& slot) {
  if (slot.m_bSlotMark == 0) return;
  if (++slot.m_bSlotMark == 31) slot.m_bSlotMark = 0;
  if (slot.m_iCurTick % 10 <= 4) DrawSelectFrame(FramePos(slot), kSlotFrame);
}

void DrawSlotFrame(CXGameUIBattleMiniShop& slot, const CXGameUIScene& scene, float held) {
  constexpr int kFaded = 15;
  const bool behind = slot.m_iStackLevel != 0;
  const bool deckChosen = scene.m_iNewDeckTab[0] >= 0 || scene.m_iNewDeckTab[1] >= 0;
  if (slot.m_bSlotInUse == 0 || (behind && deckChosen && !IsNewDeckSlot(slot))) return;
  if (behind) {
    ++slot.m_iRowEndMark;
    if (slot.m_iRowTick == 0) slot.m_iRowSpeed = slot.m_iRowEndMark <= 4 ? -10 : 0;
  }
  DrawSelectFrame(FramePos(slot), kSlotFrame * held,
                  behind && slot.m_iRowEndMark >= 6 ? kFaded : 0);
}

// Another deck can be had.
void DrawNewDeckHint(CXGameUIBattleMiniShop& slot, float held) {
  constexpr int kPointer = 16;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iNewDeckStage != 1 || options.m_iNewDeck01 != 0) return;
  XRenderDESC desc = slot.m_XRenderDESC;
  desc.iCurMotion = 6;
  desc.iAniCurFrame = 0;
  desc.m_iRenderMode = 13;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(744), slot.m_vBasePos, {0, 0, 0},
                            slot.m_vBaseScale * held, &desc);
  const int frame = GetLoopFrame(744, kPointer, slot.m_iCurTick + slot.m_iID - 45);
  DrawSheetFrame({744, kPointer, frame, {slot.m_vBasePos.x, slot.m_vBasePos.y - 15}, 1});
}

}  // namespace

void CXGameUIBattleMiniShop::DrawAlertIcon(PVRTVec3 pos, PVRTVec3 scale, int count) {
  XRenderDESC desc;
  desc.iCurMotion = 16;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(741), pos, {0, 0, 0}, scale, &desc);
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, CXSystemFiles::GetComma(count), {pos.x, pos.y},
                         60 * scale.x, {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
}

void CXGameUIBattleMiniShop::DrawSelectedRect() {
  if (GetGameUIScene()->m_iMiniShopSelectID != m_iID) return;
  if (m_iID >= kCostumeCards.iFirst && m_iID <= kCostumeCards.iLast) return;
  const float scale = 0.8f * (m_pButton[0].m_iPress != 0 ? kHeldFactor : 1);
  const auto* rule = std::find_if(
      std::begin(kFrameRules), std::end(kFrameRules),
      [this](const FrameRule& row) { return m_iID >= row.iFirst && m_iID <= row.iLast; });
  if (rule == std::end(kFrameRules)) {
    DrawSelectFrame(m_vPos, m_vScale * scale);
    return;
  }
  const bool unit = rule->pClip == &kUnitList && !(m_iID >= 194 && m_iID <= 205);
  const bool weapon = m_iID >= 207 && m_iID <= 218;
  if ((!rule->bAlways && m_bEnabled == 0) || (unit && m_bHideSelect != 0) ||
      (weapon && m_bClipTest == 0))
    return;
  CXSurface::OnBeginClip(*rule->pClip);
  DrawSelectFrame(m_vPos, m_vScale * scale);
  CXSurface::OnEndClip({1, 1, 1, 1});
}

// The frame of the slot that holds the selected unit. Behind the front row the slot slides up for a
// few frames, then the frame shows faded.
void CXGameUIBattleMiniShop::DrawSelectedDeck() {
  const CXGameUIScene& scene = *GetGameUIScene();
  if (!IsDeckSlot(*this) || m_bShown == 0 || scene.m_vDeckSwipe.y != 0) return;
  const float held = m_pButton[0].m_iPress != 0 ? kHeldFactor : 1;
  BlinkMark(*this);
  if (HoldsSelected(*this, scene))
    DrawSlotFrame(*this, scene, held);
  else if (m_iStackLevel != 0 && m_iRowTick == 0)
    m_iRowSpeed = m_iRowEndMark = 0;
  if (FamilyOfSlot(*this) == 0) DrawNewDeckHint(*this, held);
}
