/*
 * Draws one inventory entry according to its group and ages it. OnRender2D draws first and then
 * advances m_iTick, and that counter times the blinking, the lighting up and the fade. OnDeactive,
 * reached through OnTransform, reads the same counter and asks the panel to delete an entry whose
 * life time has run out. Slots and slotted items also look at other entries of the panel while
 * they draw, so the panel must outlive them.
 */
#include "ui/panels/inventory_entry.h"

#include <algorithm>
#include <cstring>

#include "battle/objects/collide.h"
#include "render/render2d.h"
#include "ui/battle/battle_state.h"
#include "ui/panels/inventory.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kSheet = 900, kSlotSheet = 903;

void DrawPicture(int sheet, int motion, const PVRTVec3& at) {
  DrawSheetFrame({sheet, motion, 0, {at.x, at.y}}, XRenderDESC::Zero());
}

void DrawShade(const PVRTVec4& box, float alpha) {
  CXRender2D::DrawRect(box.x, box.y, box.z, box.w, {0, 0, 0, alpha});
}

}  // namespace

CXGameUIInventory::CXGameUIInventory(CXGameUIInvenManager& panel) : m_panel(panel) {}

void CXGameUIInventory::Create2D(int sheet) { m_pXSprite = XBattleState::GetSheet(sheet); }

void CXGameUIInventory::SetName(std::string_view name) {
  // The reference keeps the array's size. A name that is too long is cut, and GetCompareName then
  // no longer matches it in full.
  char(&text)[sizeof m_XRenderDESC.m_cDebugName] = m_XRenderDESC.m_cDebugName;
  const std::size_t length = std::min(name.size(), sizeof text - 1);
  std::memcpy(text, name.data(), length);
  text[length] = '\0';
}

PVRTVec4 CXGameUIInventory::GetBox() const {
  return {m_vPos.x - m_vSize.x / 2, m_vPos.y - m_vSize.y / 2, m_vSize.x, m_vSize.y};
}

// Fades away in its last frames.
void CXGameUIInventory::OnDeactive() {
  constexpr int kFading = 15, kFaint = 5;
  if (m_iLifeTime == 0) return;
  const int fading = m_iTick - (m_iLifeTime - kFading);
  // One tick into the fade gives mode 18; from the 14th tick on the mode stays at 5 until the
  // entry is deleted.
  if (fading > 0) m_XRenderDESC.m_iRenderMode = std::max(19 - fading, kFaint);
  if (m_iTick > m_iLifeTime) m_panel.OBM_SendDelObjMsg(this);
}

void CXGameUIInventory::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUIInventory::OnDraw() {
  switch (m_iGroup) {
    case kInvenItems: return DrawItem();
    case kInvenSlots: return DrawSlot(kSlotSheet, 0, 1, 2, kInvenSlotted);
    case kInvenSlotted: return DrawSlotted();
    case kInvenGotSlots: return DrawSlot(kSheet, 9, 10, 13, kInvenGot);
    case kInvenSelected: DrawPicture(kSheet, 33, m_vPos); break;
    case kInvenDragged: DrawShade(GetBox(), 0.5f); break;
    default: break;
  }
  DrawSprite();
}

void CXGameUIInventory::DrawSprite() const {
  if (m_pXSprite != nullptr)
    CXRender2D::DrawSpriteSDF(m_pXSprite, m_vPos, {0, 0, 0}, m_vScale, &m_XRenderDESC);
}

void CXGameUIInventory::DrawMask() const {
  if (m_bOwned == 0) DrawShade(GetBox(), 0.5f);
}

void CXGameUIInventory::DrawItem() {
  constexpr int kMissing = 32, kClaim = 38;
  if (m_bOwned == 0) DrawPicture(kSheet, kMissing, m_vPos);
  m_XRenderDESC.iAniCurFrame = m_bComplete == 0;
  DrawSprite();
  if (m_bComplete == 0 && m_bLocked == 0) DrawShade(GetBox(), 0.75f);
  // The mark shows for ten ticks out of twenty.
  if (m_iAction == kInvenClaim && m_iTick % 20 >= 10)
    DrawPicture(kSheet, kClaim, m_vPos + PVRTVec3(0.27f * m_vSize.x, -0.27f * m_vSize.y, 0));
}

void CXGameUIInventory::DrawSlot(int sheet, int open, int closed, int free, int contents) const {
  const auto& held = m_panel.m_listItem[contents];
  // No link between a slot and its item is kept: the slot counts as filled when the box of an
  // entry in the contents group meets its own. Moving either one changes the answer.
  const bool filled = std::any_of(held.begin(), held.end(), [this](const auto& entry) {
    return CXCollide::IsRect2D(entry->GetBox(), GetBox());
  });
  DrawPicture(sheet, m_bOpen != 0 ? open : closed, m_vPos);
  if (m_bOpen != 0 && !filled) DrawPicture(sheet, free, m_vPos);
}

// The item that was just selected blinks and lights up in its slot.
void CXGameUIInventory::DrawSlotted() const {
  constexpr int kYoung = 15;
  const CXGameUIInventory* selected = m_panel.GetSelected();
  if (selected == nullptr || selected->m_iTick >= kYoung ||
      selected->m_XRenderDESC.iCurMotion != m_XRenderDESC.iCurMotion)
    return DrawSprite();
  if (selected->m_iTick % 10 >= 5) DrawSprite();
  XRenderDESC light = m_XRenderDESC;
  light.m_iRenderMode = 3;
  // Rises from 0 at tick 0 to 238 at tick 14; from tick 15 on the plain sprite is drawn instead.
  // The multiplication comes first because the division is of integers.
  light.m_fAlpha = static_cast<float>(selected->m_iTick * 255 / kYoung);
  if (m_pXSprite != nullptr)
    CXRender2D::DrawSpriteSDF(m_pXSprite, m_vPos, {0, 0, 0}, m_vScale, &light);
}
