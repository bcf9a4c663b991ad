/*
 * Lists the player's heroes as companions, of whom one can be enabled. SetNPCList copies the
 * heroes into the save's records, builds rows from these and sorts them. From then on the rows
 * hold the state: a press changes a row, and WriteBack carries it into the records on each
 * OnTransform. Time passes in the drawing, where GetRest ends a rest that has run out and
 * m_iShownTick counts the frames that OnTransform waits for before it lets touches through.
 */
#include "ui/panels/npc.h"

#include <cstring>
#include <string>

#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/remaining_time.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/widgets/popup.h"

namespace {

// In seconds: the length of a rest, and the pause before a video can be offered again.
constexpr int kRest = 3600, kAdPause = 1800;
constexpr int kDeafFrames = 20;  // whatever opened the panel is still being touched
constexpr int kSheet = 896;
constexpr int kAskToBuy = 25;  // the shop's question
constexpr XListLook kLook{{78, 107, 1136, 490}, 195, 3};
constexpr XUISpriteButton kBadge{5, 0, {195, 30, 0}, {0.65f, 0.65f, 1}};

XNPCLevelIO* Records(int list = 0) { return GetSave<CXFileIOGame>()->m_XNPCList[list].XNPC; }

void Write(int font, const std::string& text, const PVRTVec3& row, float x, float y, float size,
           float light, TextHAlignment align = TextHAlignment::left) {
  CXRender2D::DrawString(font, text, {row.x + x, row.y + y}, size, {light, light, light}, align,
                         TextVAlignment::center);
}

void DrawRemaining(int seconds, const PVRTVec3& row) {
  Write(0, GetMinutesText(seconds), row, 620, 103, 50, 1, TextHAlignment::right);
  Write(0, "TIME", row, 438, 103, 35, 1);
}

}  // namespace

void XNPCRow::Load(XNPCLevelIO& record) {
  m_fLevel = record.XLevel.fLV;
  if (record.XLevel.bBuy != 0) {
    m_iNPCState = ID_NPC_ENABLED;
    // Changes the save's record itself, not just the row, which takes its rest time from it below.
    record.iRestTime = 0;
  } else if (record.iRestTime != 0) {
    m_iNPCState = ID_NPC_RESTING;
  }
  m_iRestTime = record.iRestTime;
}

void XNPCRow::Store(XNPCLevelIO& record) const {
  // In these records bBuy says that the companion is enabled, not that it was bought.
  record.XLevel.bBuy = m_iNPCState == ID_NPC_ENABLED;
  // A resting row leaves the start of its rest alone. Once GetRest has made the row ready, the
  // next call clears it.
  if (m_iNPCState != ID_NPC_RESTING) record.iRestTime = 0;
}

int XNPCRow::GetRest(int length) {
  const int left = GetRemainTime(m_iRestTime, length);
  // The state changes as a side effect of asking, so a rest ends only when somebody calls this.
  if (left == 0 && m_iNPCState == ID_NPC_RESTING) m_iNPCState = ID_NPC_READY;
  return left;
}

void CXGameUINPC::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUINPC::OnDraw() {
  const int pause = GetRemainTime(Records(m_iGroup)[m_iRecord].iAdTime, kAdPause);
  // Read before GetRest below may end the rest, so that frame is still drawn as resting and the
  // next one as ready.
  const bool resting = m_iNPCState == ID_NPC_RESTING;
  DrawSheetFrame({kSheet, 1, resting, {m_vPos.x, m_vPos.y}});
  DrawSheetFrame(GetRowFrame(893, kBadge, m_vPos));
  XSheetFrame button = GetRowFrame(kSheet, g_xNPCButton01, m_vPos);
  button.iFrame = m_iNPCState;
  DrawSheetFrame(button);
  m_bAdReady = resting && pause == 0;
  if (m_bAdReady != 0) DrawSheetFrame(GetRowFrame(kSheet, g_xNPCButton02, m_vPos));
  // Levels are stored from 0 and shown from 1.
  Write(2, std::to_string(GetWhole(m_fLevel) + 1), m_vPos, 100, 23, 40, resting ? 0.75f : 1);
  if (const int rest = GetRest(kRest); rest != 0) DrawRemaining(rest, m_vPos);
}

CXGameUINPCManager::CXGameUINPCManager() : CXListPanel(kLook) { SetNPCList(); }

void CXGameUINPCManager::SetNPCList() {
  ResetScroll();
  Release();
  m_iShownTick = 0;
  // Must come before SetNPC, whose rows load their level from these records. Sorting comes last
  // because it also lays out the rows.
  SetNPC_PlayerCopy();
  SetNPC(0);
  SetNPCSort(0);
}

// The companions have the levels and the equipment of the player's heroes.
void CXGameUINPCManager::SetNPC_PlayerCopy() {
  const XPlayerLevelIO* heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  for (int hero = 0; hero < kHeroCount; ++hero) {
    // The enabled flag and the times of the record are left alone, so rests and the choice of
    // companion outlast a rebuild.
    XNPCLevelIO& record = Records()[hero];
    record.iHeroID = hero;
    record.XLevel.fLV = heroes[hero].fLV;
    record.XLevel.fExp = heroes[hero].fExp;
    record.XLevel.fPoint = heroes[hero].fPoint;
    std::copy(std::begin(heroes[hero].XParts), std::end(heroes[hero].XParts), record.XLevel.XParts);
  }
}

void CXGameUINPCManager::SetNPC(int list) {
  const XPlayerLevelIO* heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  for (int hero = 0; hero < kHeroCount; ++hero) {
    if (heroes[hero].bBuy == 0) continue;
    XNPCLevelIO& record = Records(list)[hero];
    // The leading hero can't be a companion too: it gets no row, and its enabled flag is taken
    // back and stored at once.
    if (hero == GetSave<CXFileIOGame>()->m_iLeadHero) {
      record.XLevel.bBuy = 0;
      StoreGameSaves();
      continue;
    }
    auto row = std::make_unique<CXGameUINPC>();
    row->Load(record);
    row->m_iHeroID = row->m_iRecord = hero;
    row->m_iGroup = list;
    platform::log("OG_PLAYERS: %d (%d) %d", hero, record.XLevel.bBuy, record.iRestTime);
    m_listItem[list].push_back(std::move(row));
  }
}

void CXGameUINPCManager::OnTransform() {
  OBM_ListAddProc();
  // Must come before OnMove, which reads the taps. The frames are counted in OnRender2D, so the
  // wait lasts until the panel has been drawn twenty times.
  if (m_iShownTick < kDeafFrames) GetMouse()->Release();
  OnMove();
}

void CXGameUINPCManager::OnMove() {
  Scroll(0);
  // A list that is still moving takes no presses.
  if (!m_scroll[0].IsMoving())
    for (const auto& row : m_listItem[0])
      if (Press(*row)) break;
  WriteBack();
}

// True when the row took the frame's tap.
bool CXGameUINPCManager::Press(CXGameUINPC& row) {
  constexpr int kGems = 3;  // end a rest
  const PVRTVec3 at = GetShownPos(row);
  const RowTap state = GetRowTap(m_look, GetTouchBox(GetRowFrame(kSheet, g_xNPCButton01, at)));
  if (state == RowTap::kInside) {
    platform::log("ID_NPC %d: %d", row.m_iNPCState, row.m_iHeroID);
    // PressNPC has already switched the row here; only a resting one goes on to the shop's
    // question.
    if (!PressNPC(m_listItem[0], row)) return true;
    if (CXGameUIPopUp* popup = OpenShopPopUp(kAskToBuy, 4))
      popup->m_strMessage1 = std::to_string(kGems);
  }
  if (state != RowTap::kNone) return true;

  const RowTap ad = GetRowTap(m_look, GetTouchBox(GetRowFrame(kSheet, g_xNPCButton02, at)));
  // m_bAdReady dates from the last drawing, which may have ended the rest just after setting it,
  // so the state is checked as well.
  if (ad == RowTap::kInside && row.m_iNPCState == ID_NPC_RESTING && row.m_bAdReady != 0) {
    XNPCLevelIO& record = Records()[row.m_iRecord];
    record.iAdTime = static_cast<int>(platform::now());
    // The row's copy has to go as well, because GetRest counts from it and not from the record.
    record.iRestTime = row.m_iRestTime = 0;
    StoreGameSaves();
    CXGameInBuy::GetInstPtr()->OnVisibleAdVideo();
  }
  return ad != RowTap::kNone;
}

// The save follows the rows; it is stored with the next change that matters.
void CXGameUINPCManager::WriteBack() const {
  // Clears all heroes first, since those without a row, the leading one and those not bought,
  // would otherwise keep an old flag.
  for (int hero = 0; hero < kHeroCount; ++hero) Records()[hero].XLevel.bBuy = 0;
  for (const auto& row : m_listItem[0]) row->Store(Records()[row->m_iRecord]);
}

void CXGameUINPCManager::OnRender2D() {
  constexpr PVRTVec2 kMiddle{g_vPanelCenter.x, g_vPanelCenter.y};
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_iRenderMode = 14;
  DrawSheetFrame({kSheet, 0, 0, kMiddle}, desc);
  // The first two drawings after a rebuild show the background alone.
  if (m_iShownTick > 1) {
    DrawRows(0);
    DrawSheetFrame({kSheet, 9, 0, kMiddle}, desc);
    Write(0, "NPC List: My Heroes", {0, 0, 0}, 568, 110, 50, 1, TextHAlignment::center);
  }
  OBM_MessageProc();
  ++m_iTick;
  ++m_iShownTick;
}
