#include "ui/panels/inventory.h"

#include <algorithm>
#include <string>

#include "app/music.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/stage/stage.h"
#include "ui/panels/list_panel.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kSheet = 900;
constexpr int kRows = 3, kColumns = 10, kItems = kRows * kColumns;
constexpr XSheetFrame kButton{kSheet, 5, 0, {983, 590}};  // its touch box

// How things are made that aren't items, from number 30 on
constexpr struct {
  int iGroup;
  bool bPicture;   // an item's
  bool bSlotSize;  // the size of a slot instead of an item's
  int iRenderMode;
} kKinds[] = {{kInvenSlots, false, true, 0},     {kInvenSlotted, true, true, 0},
              {kInvenDragged, true, false, 3},   {kInvenLoose, true, false, 3},
              {kInvenSelected, false, false, 0}, {kInvenGot, true, true, 0},
              {kInvenGotSlots, false, true, 0}};
constexpr int kDraggedKind = 32, kSelectedKind = 34;

XGameInvenIO& RecordOf(const CXGameUIInventory& entry) {
  const int item = std::clamp(entry.m_XRenderDESC.iCurMotion, 0, kItems - 1);
  return GetSave<CXFileIOGame>()->m_XInven[item / kColumns][item % kColumns];
}

// A new player learns with his first item that they can be selected.
void EndTutorial() {
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  if (options.m_iInvenTutorial != 0) return;
  options.m_iInvenTutorial = 1;
  StoreSave<CXFileIOOptions>();
}

void Write(const std::string& text, const PVRTVec2& at, float size, int font = ID_FONT_BOLD,
           TextHAlignment align = TextHAlignment::center) {
  CXRender2D::DrawString(font, text, at, size, g_vColorWhite, align, TextVAlignment::center);
}

const char* GetStatus(const CXGameUIInventory& item) {
  if (item.m_iAction == kInvenBuy) return "BUY ONLY";
  if (item.m_iAction == kInvenNothing) return "COMPLETE";
  if (item.m_bLocked != 0) return "LOCKED";
  return item.m_bComplete != 0 ? "COMPLETE" : nullptr;
}

}  // namespace

CXGameUIInventory* CXGameUIInvenManager::CreateObj(int kind) {
  auto made = std::make_unique<CXGameUIInventory>(*this);
  made->m_iKind = kind;
  if (kind >= 0 && kind < kItems) {
    made->Create2D(kSheet);
    made->m_XRenderDESC.iCurMotion = kind;
  } else if (kind >= kItems && kind < kItems + static_cast<int>(std::size(kKinds))) {
    const auto& look = kKinds[kind - kItems];
    made->m_iGroup = look.iGroup;
    made->m_XRenderDESC.m_iRenderMode = look.iRenderMode;
    if (look.iRenderMode != 0) made->m_XRenderDESC.m_fAlpha = 255;
    if (look.bPicture) made->Create2D(kSheet);
    if (look.bSlotSize) {
      const PVRTVec4 box = GetTouchBox({kSheet, 9, 0});
      made->m_vSize = {box.z, box.w, 0};
    }
  }
  return Queue(std::move(made));
}

CXGameUIInventory* CXGameUIInvenManager::GetSelected() const {
  const auto& selected = m_listItem[kInvenSelected];
  return selected.empty() ? nullptr : selected.back().get();
}

void CXGameUIInvenManager::OnLoadObjects() {
  Release();
  CXGameUIStage::OnSetGameQuest(0);
  for (int item = 0; item < kItems; ++item) {
    const auto column = static_cast<float>(item % kColumns);
    const auto row = static_cast<float>(item / kColumns);
    CreateObj(item)->m_vPos =
        g_vInvenOrigin + PVRTVec3(column * g_vInvenStep.x, row * g_vInvenStep.y, 0);
  }
  OBM_ListAddProc();  // the save is read into those that have joined
  OnSetInvenList();
}

void CXGameUIInvenManager::OnSetInvenList() {
  for (const auto& item : m_listItem[kInvenItems]) {
    const XGameInvenIO& record = RecordOf(*item);
    item->m_bOwned = record.bOwned != 0;
    item->m_bComplete = record.bComplete != 0;
    if (item->m_bComplete == 0 && record.bQuestDone != 0) item->m_iAction = kInvenClaim;
  }
}

void CXGameUIInvenManager::OnSaveInvenEquip() {
  for (const auto& item : m_listItem[kInvenItems]) {
    XGameInvenIO& record = RecordOf(*item);
    record.bOwned = item->m_bOwned != 0;
    record.bComplete = item->m_bComplete != 0;
  }
  StoreGameSaves();
  CXGameUIStage::OnSetGameQuest(0);
  OnSetInvenList();
}

int CXGameUIInvenManager::OnGetQuestDone() {
  CXGameUIStage::OnSetGameQuest(0);
  OnSetInvenList();
  const auto& items = m_listItem[kInvenItems];
  return std::any_of(items.begin(), items.end(), [](const auto& item) {
    return item->m_bComplete == 0 && item->m_iAction == kInvenClaim;
  });
}

void CXGameUIInvenManager::OnRemove(int group) {
  for (const auto& entry : m_listItem[group]) OBM_SendDelObjMsg(entry.get());
}

void CXGameUIInvenManager::OnSaveDatas() {
  OBM_ListAddProc();  // a selection of this very frame goes too
  OnRemove(kInvenSelected);
  OnSaveInvenEquip();
  OnRemove(kInvenGot);
  OnRemove(kInvenGotSlots);
  OBM_MessageProc();
  m_iInfoTick = 0;
}

void CXGameUIInvenManager::OnTransform() {
  OBM_ListAddProc();
  OnMove();
  OnMoveBuyStone();
}

void CXGameUIInvenManager::OnMove() {
  CXMouse& mouse = *GetMouse();
  mouse.IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize(), &m_XTouch);
  for (const auto& item : m_listItem[kInvenItems]) {
    const PVRTVec4 box = item->GetBox();
    if (mouse.IsTouched(ID_TOUCH_BEGAN, {box.x, box.y}, {box.z, box.w}) != 1 || !CanSelect(*item))
      continue;
    Select(*item);
    break;
  }
  for (int group = kInvenItems; group <= kInvenLoose; ++group)
    for (const auto& entry : m_listItem[group])
      if (entry->IsDeactive() == 0) entry->OnTransform();
}

bool CXGameUIInvenManager::CanSelect(const CXGameUIInventory& item) {
  if (item.m_iAction == kInvenClaim) EndTutorial();
  if (item.m_bOwned == 0 || item.m_bComplete == 0)
    return GetSave<CXFileIOOptions>()->m_iInvenTutorial != 0;
  if (m_bDragged == 0) Lift(item);
  return true;
}

// The first complete item that is touched is shown under the finger.
void CXGameUIInvenManager::Lift(const CXGameUIInventory& item) {
  m_bDragged = 1;
  CXGameUIInventory& copy = *CreateObj(kDraggedKind);
  copy.m_XRenderDESC.iCurMotion = item.m_XRenderDESC.iCurMotion;
  copy.m_iKind = item.m_iKind;
  copy.m_vPos = {m_XTouch.m_vPos.x, m_XTouch.m_vPos.y, 0};
  EndTutorial();
}

void CXGameUIInvenManager::Select(const CXGameUIInventory& item) {
  OnRemove(kInvenSelected);
  CXGameUIInventory& selected = *CreateObj(kSelectedKind);
  selected.m_XRenderDESC.iCurMotion = item.m_XRenderDESC.iCurMotion;
  selected.m_iKind = item.m_iKind;
  selected.m_vPos = item.m_vPos;
  selected.m_bLocked = item.m_bLocked;
  selected.m_iAction = item.m_iAction;
  selected.m_iGold = item.m_iGold;
  selected.m_iGems = item.m_iGems;
  selected.m_iQuestGoal = item.m_iQuestGoal;
  selected.m_iQuest = item.m_iQuest;
  if (m_iInfoTick == 0) m_iInfoTick = 1;
}

// The selection, while something can be done with it.
CXGameUIInventory* CXGameUIInvenManager::GetOffered() const {
  CXGameUIInventory* selected = GetSelected();
  const bool offered = selected != nullptr && selected->m_bComplete == 0 &&
                       selected->m_bLocked == 0 &&
                       (selected->m_iAction == kInvenClaim || selected->m_iAction == kInvenBuy);
  return offered ? selected : nullptr;
}

void CXGameUIInvenManager::OnMoveBuyStone() {
  constexpr int kAskForGold = 4, kAskForGems = 5;  // the shop's questions
  CXGameUIInventory* offered = GetOffered();
  if (offered == nullptr || !IsClicked(m_XButton, kButton)) return;
  CXMusic::OnPlayWave(kWaveSelect);
  if (offered->m_iAction == kInvenClaim) return Claim(*offered);
  platform::log("ID_ATT_BUY %d %d", offered->m_iGold, offered->m_iGems);
  if (offered->m_iGold != 0) OpenShopPopUp(kAskForGold, 4);
  if (offered->m_iGems != 0) OpenShopPopUp(kAskForGems, 4);
}

void CXGameUIInvenManager::Claim(CXGameUIInventory& selected) {
  const auto complete = [](CXGameUIInventory& entry) {
    entry.m_bComplete = 1;
    entry.m_iAction = kInvenNothing;
  };
  for (const auto& item : m_listItem[kInvenItems])
    if (item->m_XRenderDESC.iCurMotion == selected.m_XRenderDESC.iCurMotion) complete(*item);
  complete(selected);
  OnSaveInvenEquip();
  OpenShopPopUp(0, 3);
}

void CXGameUIInvenManager::OnRender2D() {
  OnDraw();
  OnDrawInvenInfo();
  OnDrawQuestInfo();
  OnDrawBuyStone();
  if (m_iInfoTick != 0) ++m_iInfoTick;
  ++m_iTick;
}

void CXGameUIInvenManager::OnDraw() {
  DrawSheetFrame({kSheet, 30, 0, {g_vInvenCenter.x, g_vInvenCenter.y}}, XRenderDESC::Zero());
  for (int group = kInvenItems; group <= kInvenLoose; ++group)
    for (const auto& entry : m_listItem[group])
      if (entry->IsDeactive() == 0) entry->OnRender2D();
}

void CXGameUIInvenManager::OnDrawInvenInfo() {
  constexpr float kRest = 590;
  float y = CXSurface::GetSize().y + 100 - 20 * static_cast<float>(m_iInfoTick);
  m_bInfoShown = y < kRest;
  y = std::max(y, kRest);
  DrawSheetFrame({kSheet, 31, 0, {CXSurface::GetSize().x / 2 - 150, y}});
  const CXGameUIInventory* selected = GetSelected();
  if (m_bInfoShown == 0 ||
      (selected == nullptr && GetSave<CXFileIOOptions>()->m_iInvenTutorial != 0))
    return;
  const int item = selected != nullptr ? selected->m_XRenderDESC.iCurMotion : 0;
  DrawSheetFrame({kSheet, item, 0, {472, kRest}, 0.9f});
}

void CXGameUIInvenManager::OnDrawQuestInfo() const {
  if (m_bInfoShown == 0) return;
  const CXGameUIInventory* selected = GetSelected();
  if (selected == nullptr) {
    if (GetSave<CXFileIOOptions>()->m_iInvenTutorial == 0) Write("TUTORIAL", {210, 596}, 55);
    return;
  }
  if (const char* status = GetStatus(*selected)) return Write(status, {210, 587}, 55);
  const int goal = selected->m_iQuestGoal;
  if (goal == 0) return;
  const std::string quest =
      "QUEST: " + CXSystemFiles::GetComma(std::min(selected->m_iQuest, goal)) + "/" +
      CXSystemFiles::GetComma(goal) + "\n";
  Write(quest, {210, 553}, 40);
  Write(quest, {210, 596}, 40, ID_FONT_REGULAR);
}

void CXGameUIInvenManager::OnDrawBuyStone() const {
  constexpr int kClaimPicture = 37;
  const CXGameUIInventory* offered = GetOffered();
  if (offered == nullptr) return;
  XSheetFrame button = kButton;
  if (offered->m_iAction == kInvenClaim) {
    button.iMotion = kClaimPicture;
    button.iFrame = GetLoopFrame(kSheet, kClaimPicture, m_iTick);
    return DrawSheetButton(m_XButton, button);
  }
  const int price = offered->m_iGems != 0 ? offered->m_iGems : offered->m_iGold;
  button.iMotion = offered->m_iGems != 0 ? 36 : offered->m_iGold != 0 ? 35 : 0;
  DrawSheetButton(m_XButton, button);
  if (price != 0)
    Write(CXSystemFiles::GetComma(price), {1080, 557}, 45, ID_FONT_BOLD, TextHAlignment::right);
}

void CXGameUIInvenManager::OnMovePlayerGetItems() {
  for (const int group : {kInvenGotSlots, kInvenGot})
    for (const auto& entry : m_listItem[group])
      if (entry->IsDeactive() == 0) entry->OnTransform();
}

void CXGameUIInvenManager::OnDrawPlayerGetItems() {
  for (const int group : {kInvenGotSlots, kInvenGot})
    for (const auto& entry : m_listItem[group])
      if (entry->IsDeactive() == 0) entry->OnRender2D();
}
