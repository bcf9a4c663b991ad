/*
 * Keeps a list of ten computer opponents, each with up to two companions and a reward, and rolls a
 * new one when its time is up. The save holds the teams in three parallel lists, where the same
 * index in each makes one team. SetNPCRandom writes only to those records, and SetNPC turns them
 * into rows, so a roll needs both. On each OnTransform the presses change the rows, WriteBack
 * carries their state into the records, and only then may OnCheck replace everything.
 */
#include "ui/panels/pvsp.h"

#include <algorithm>
#include <string>

#include "app/surface.h"
#include "app/system_files.h"
#include "battle/random.h"
#include "data/file_io.h"
#include "data/remaining_time.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"

namespace {

constexpr int kOpponents = 10, kMembers = 2;
constexpr int kRollEvery = 1800, kRest = 900;
constexpr int kSheet = 899, kBadges = 911, kPictures = 926;
constexpr int kAskToBuy = 28;  // the shop's question
constexpr XListLook kLook{{284, 170, 615, 405}, 103, 3};
constexpr PVRTVec4 kStateButton{460, 11, 80, 80};  // from the row
constexpr PVRTVec3 kYellow{1, 1, 0}, kRed{1, 0, 0}, kWhite{1, 1, 1};

// The opponents, then the first and the second companion of each
XNPCListIO* Lists() { return GetSave<CXFileIOGame>()->m_XPVSPList; }

// The hero is added to sheet numbers when drawing, so a saved value out of range is pulled back
// in.
int HeroOf(const XNPCLevelIO& record) { return std::clamp(record.iHeroID, 0, kHeroCount - 1); }
int PictureOf(const XNPCLevelIO& record) { return GetWhole(record.XLevel.fGrade); }

void Roll(XNPCLevelIO& record) {
  record.iHeroID = RandomBelow(kHeroCount);
  record.XLevel.fLV = static_cast<float>(RandomBelow(10));
  record.XLevel.fGrade = 0;
  record.XLevel.fPoint = static_cast<float>(RandomBelow(20) + 10);
  record.iRestTime = 0;
  record.XLevel.bBuy = 0;
}

int RollTeam() {
  // Both draws are made each time, and the second can still send the whole team away.
  const int members = CXSurface::IsRandom(100, 20) != 0 ? 1 : 2;
  return CXSurface::IsRandom(100, 20) != 0 ? 0 : members;
}

// Every companion brings the opponent's own reward once more.
void RollReward(XNPCLevelIO& record, int members) {
  const int level = GetWhole(record.XLevel.fLV) + 1, point = GetWhole(record.XLevel.fPoint) + 1;
  const bool gold = CXSurface::IsRandom(100, 70) != 0;
  // A stored level of 4 and 19 points count as 5 and 20. With one companion that makes (1000 +
  // 2500 + 4000) * 2 = 15000 gold, or (5 + 15 + 20) * 2 = 80 gems. The other amount is set to 0,
  // and DrawReward tells by that which one to show.
  record.iGold = gold ? (1000 + level * 500 + point * 200) * (1 + members) : 0;
  record.iGems = gold ? 0 : (5 + level * 3 + point) * (1 + members);
}

void Write(int font, const std::string& text, const PVRTVec2& at, float size, const PVRTVec3& tint,
           TextHAlignment align = TextHAlignment::right) {
  CXRender2D::DrawString(font, text, at, size, tint, align, TextVAlignment::center);
}

// The time of the first list stands for all three.
int GetTimeToRoll() { return GetRemainTime(Lists()[0].iTime, kRollEvery); }

}  // namespace

void CXGameUIPVSP::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUIPVSP::OnDraw() {
  const PVRTVec2 at{m_vPos.x, m_vPos.y};
  DrawSheetFrame({kSheet, 8, m_iNPCState == ID_NPC_RESTING, at});
  DrawSheetFrame({kPictures + m_iHeroID, 0, m_iPicture, at + PVRTVec2(52, 80), 0.6f});
  DrawSheetFrame({kBadges + m_iHeroID, m_iPicture, 0, at + PVRTVec2(262, 93), 0.4f});
  DrawSheetFrame({kSheet, 9, m_iNPCState, at + PVRTVec2(500, 51)});
  Write(0, std::to_string(GetWhole(m_fLevel) + 1), at + PVRTVec2(155, 31), 50, kWhite,
        TextHAlignment::left);
  DrawTeam();
  if (const int rest = GetRest(kRest); rest != 0)
    Write(ID_FONT_REGULAR, GetHoursText(rest), at + PVRTVec2(455, 73), 25, kYellow);
  DrawReward();
}

void CXGameUIPVSP::DrawTeam() const {
  PVRTVec2 at{m_vPos.x + 350, m_vPos.y + 60};
  for (const XMember& member : m_XMember) {
    // A companion who is missing leaves no gap, because the position moves on only after a
    // picture.
    if (member.bMember == 0) continue;
    DrawSheetFrame({kPictures + member.iHeroID, 0, member.iPicture, at, 0.5f});
    at.x += 55;
  }
}

void CXGameUIPVSP::DrawReward() const {
  const PVRTVec2 at{m_vPos.x + 455, m_vPos.y + 30};
  if (m_iGems > 0)
    Write(0, "GEM: " + CXSystemFiles::GetComma(m_iGems), at, 35, kRed);
  else if (m_iGold > 0)
    Write(0, "GOLD: " + CXSystemFiles::GetComma(m_iGold), at, 35, kYellow);
}

CXGameUIPVSPManager::CXGameUIPVSPManager() : CXListPanel(kLook) { SetNPCList(); }

// Shows the teams that the save already has; new ones are rolled in OnCheck alone.
void CXGameUIPVSPManager::SetNPCList() {
  ResetScroll();
  Release();
  SetNPC();
  SetNPCSort();
}

void CXGameUIPVSPManager::SetNPCRandom() {
  XNPCListIO* lists = Lists();
  for (int i = 0; i < kOpponents; ++i) {
    XNPCLevelIO& opponent = lists[0].XNPC[i];
    Roll(opponent);
    // Comes before the reward, which grows with the size of the team.
    const int members = RollTeam();
    RollReward(opponent, members);
    for (int member = 1; member <= members; ++member) {
      Roll(lists[member].XNPC[i]);
      // Marks the place as taken: DrawTeam shows the companion and WriteBack lets it be enabled
      // only where this isn't 0.
      lists[member].XNPC[i].XLevel.iLast = 1;
    }
  }
}

void CXGameUIPVSPManager::SetNPC() {
  XNPCListIO* lists = Lists();
  for (int i = 0; i < kOpponents; ++i) {
    XNPCLevelIO& record = lists[0].XNPC[i];
    auto row = std::make_unique<CXGameUIPVSP>();
    row->Load(record);
    row->m_iPicture = PictureOf(record);
    row->m_iHeroID = HeroOf(record);
    // Sorting moves the rows around, so each one remembers which record it belongs to.
    row->m_iRecord = i;
    row->m_iGold = record.iGold;
    row->m_iGems = record.iGems;
    for (int member = 0; member < kMembers; ++member) {
      // List 0 holds the opponents, so the companions start at list 1.
      const XNPCLevelIO& saved = lists[member + 1].XNPC[i];
      row->m_XMember[member] = {HeroOf(saved), PictureOf(saved), saved.XLevel.iLast};
    }
    m_listItem[0].push_back(std::move(row));
  }
}

void CXGameUIPVSPManager::OnTransform() {
  OBM_ListAddProc();
  OnMove();
  OnCheck();
}

void CXGameUIPVSPManager::OnMove() {
  Scroll(0);
  for (const auto& row : m_listItem[0])
    if (Press(*row)) break;
  WriteBack();
}

// True when the row took the frame's tap.
bool CXGameUIPVSPManager::Press(CXGameUIPVSP& row) {
  const PVRTVec3 at = GetShownPos(row);
  const RowTap tap = GetRowTap(
      m_look, {at.x + kStateButton.x, at.y + kStateButton.y, kStateButton.z, kStateButton.w});
  if (tap == RowTap::kInside) {
    platform::log("ID_NPC %d: %d", row.m_iNPCState, row.m_iHeroID);
    // A row that rests isn't changed and leads to the shop's question; otherwise PressNPC has
    // switched it, and disabled any other.
    if (PressNPC(m_listItem[0], row)) OpenShopPopUp(kAskToBuy, 4);
  }
  return tap != RowTap::kNone;
}

// Companions are enabled with their opponent. The save is stored with the next roll.
void CXGameUIPVSPManager::WriteBack() const {
  XNPCListIO* lists = Lists();
  for (const auto& row : m_listItem[0]) {
    // Nothing has to be cleared beforehand, as SetNPC makes a row for every opponent's record.
    row->Store(lists[0].XNPC[row->m_iRecord]);
    const bool enabled = row->m_iNPCState == ID_NPC_ENABLED;
    for (int member = 1; member <= kMembers; ++member) {
      XPlayerLevelIO& companion = lists[member].XNPC[row->m_iRecord].XLevel;
      companion.bBuy = enabled && companion.iLast != 0;
    }
  }
}

void CXGameUIPVSPManager::OnCheck() {
  // Runs after WriteBack, so the old rows write to the old records. If they wrote after the roll,
  // their states would end up on the new opponents.
  if (GetTimeToRoll() != 0) return;
  // Restarts the wait of half an hour, so that the next frame doesn't roll again.
  Lists()[0].iTime = static_cast<int>(platform::now());
  SetNPCRandom();
  // Without this the new rows would join the old ones. The scroll position is kept, unlike in
  // SetNPCList.
  Release();
  SetNPC();
  SetNPCSort();
  StoreGameSaves();
}

void CXGameUIPVSPManager::OnRender2D() {
  DrawSheetFrame({kSheet, 1, 0, {m_look.rect.x - 10, m_look.rect.y - 7}});
  DrawRows(0);
  if (const int seconds = GetTimeToRoll(); seconds != 0)
    Write(ID_FONT_REGULAR, GetHoursText(seconds), {568, 90}, 50, kYellow);
  OBM_MessageProc();
  ++m_iTick;
}
