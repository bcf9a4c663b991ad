/*
 * Lists the quests and pays the steps that have been reached. Rows keep just their kind; the
 * state, step and reward are worked out anew from the table and the save through Quest, both when
 * a row is drawn and when it is pressed, so a payment shows at the next drawing without a rebuild.
 * A tap goes from OnTransform through Press to Pay, which adds the money, moves the record to its
 * next step and stores the saves.
 */
#include "ui/panels/mission_quests.h"

#include <algorithm>
#include <string>

#include "app/music.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/messages.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/stage/quests.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kSheet = 902, kBarSheet = 903;
constexpr XListLook kLook{{78, 107, 1136, 490}, 150, 3};
// Indexed by QuestState, so the order of the two must match.
constexpr XUISpriteButton kButtons[] = {g_xQuestTab01, g_xQuestTab02, g_xQuestTab03};

enum QuestState { kRunning, kReached, kCompleted };

XGameQuestIO& RecordOf(int kind) {
  // Records are found by the slot that the table names, not by the kind itself.
  return GetSave<CXFileIOGame>()->m_XQuest[g_XGameQuestGoals[kind].iSlot];
}

// A quest as its record has it, within the table.
struct Quest {
  int iState, iStep;  // steps that were paid
  // Refers to the table and not to the record, so it stays valid while Pay rewrites the record. It
  // is initialised from iStep, which must therefore stay declared before it.
  const XGameClearQuest& XStep;

  explicit Quest(int kind) : Quest(kind, RecordOf(kind)) {}

 private:
  // Brings whatever the save holds into the table's range, because state and step are used as
  // indices. bCompleted wins over iState. A completed quest of three levels has iStep 3, one past
  // the end, while XStep stays at the last level, XLevels[2].
  Quest(int kind, const XGameQuestIO& record)
      : iState(record.bCompleted != 0 ? kCompleted
                                      : std::clamp<int>(record.iState, kRunning, kCompleted)),
        iStep(record.bCompleted != 0 ? GetQuestLevels(kind)
                                     : std::clamp(record.iStep, 0, GetQuestLevels(kind) - 1)),
        XStep(g_XGameQuestGoals[kind].XLevels[std::min(iStep, GetQuestLevels(kind) - 1)]) {}
};

void Write(const std::string& text, const PVRTVec3& row, float x, float y, float size,
           const PVRTVec3& tint = g_vColorWhite) {
  CXRender2D::DrawString(ID_FONT_BOLD, text, {row.x + x, row.y + y}, size, tint,
                         TextHAlignment::left, TextVAlignment::center);
}

void DrawFrameAt(int motion, int frame, const PVRTVec3& row, float x, float y) {
  DrawSheetFrame({kSheet, motion, frame, {row.x + x, row.y + y}}, XRenderDESC::Zero());
}

// Money and quest are stored together, so no end of the game can pay a step twice.
void Pay(int kind, const Quest& quest) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGems += static_cast<float>(quest.XStep.uGems);
  game.m_fGold += static_cast<float>(quest.XStep.uGold);
  XGameQuestIO& record = RecordOf(kind);
  record.iCounter = record.iProgress = 0;
  // With three levels, paying step 0 leads to step 1, and paying step 2 gives 3, which completes
  // the quest. Quest then goes by bCompleted and no longer by the stored step.
  record.iStep = quest.iStep + 1;
  record.iState = kRunning;
  if (record.iStep >= GetQuestLevels(kind)) {
    record.iStep = kQuestLevels;
    record.iState = kCompleted;
    record.bCompleted = 1;
  }
  StoreGameSaves();
}

}  // namespace

void CXGameUIMissionQuest::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUIMissionQuest::OnDraw() const {
  const Quest quest(m_iKind);
  const bool single = GetQuestLevels(m_iKind) == 1;
  // The flag serves as the frame number: 1 for a quest of a single step.
  DrawFrameAt(1, single, m_vPos, 79, 0);
  DrawSheetFrame(GetRowFrame(kSheet, kButtons[quest.iState], m_vPos));
  if (!single) DrawStars(quest.iStep);
  if (quest.iState != kCompleted) DrawReward(quest.XStep);
  Write(g_XGameQuestGoals[m_iKind].strTitle, m_vPos, 240, 35, 55);
  Write(quest.iState == kCompleted ? "COMPLETED QUEST." : quest.XStep.strText, m_vPos, 240, 78, 45);
  DrawProgress(quest.XStep, quest.iState, RecordOf(m_iKind).iProgress);
}

// One for each step that was paid, and their badge
void CXGameUIMissionQuest::DrawStars(int stars) const {
  for (int star = 0; star < stars; ++star)
    DrawFrameAt(3, 0, m_vPos, 111 + 36 * static_cast<float>(star), 119);
  if (stars == 0) return;
  XSheetFrame badge = GetRowFrame(kSheet, g_xQuestIcon, m_vPos);
  // Frames count from 0, so two stars take frame 1. The return above keeps the frame from becoming
  // -1.
  badge.iFrame = stars - 1;
  DrawSheetFrame(badge);
}

void CXGameUIMissionQuest::DrawReward(const XGameClearQuest& step) const {
  const bool gold = step.uGold != 0;
  DrawFrameAt(5, gold, m_vPos, 600, 33);
  Write(CXSystemFiles::GetComma(gold ? step.uGold : step.uGems), m_vPos, 635, 33, 45);
}

// A number while the quest runs, and a bar that is full once its step is reached.
void CXGameUIMissionQuest::DrawProgress(const XGameClearQuest& step, int state,
                                        int progress) const {
  constexpr int kLongGoal = 99999;
  // Progress past the goal shows as the goal: 120 of 100 reads 100/100. The target must not be
  // negative, since clamp needs its bounds in order.
  const int done = std::clamp(progress, 0, step.iTarget);
  if (state != kCompleted)
    Write(CXSystemFiles::GetComma(done) + "/" + CXSystemFiles::GetComma(step.iTarget), m_vPos, 455,
          125, step.iTarget > kLongGoal ? 35 : 40,
          GetQuestLevels(m_iKind) == 1 ? PVRTVec3(0, 0, 0) : g_vColorWhite);
  // Only a running quest is measured, and the max keeps a target of 0 from dividing by zero.
  const float share = state == kRunning
                          ? static_cast<float>(done) / static_cast<float>(std::max(step.iTarget, 1))
                          : 1;
  DrawBar(kBarSheet, {m_vPos.x + 217, m_vPos.y + 111}, share);
}

CXGameUIMissionQuestManager::CXGameUIMissionQuestManager() : CXListPanel(kLook) {}

void CXGameUIMissionQuestManager::SetMissionQuest() {
  ResetScroll();
  Release();
  // Done before the rows are made, as is the Release above, without which a second call would list
  // the quests twice.
  CXGameUIStage::SetGameQuest(0);
  for (int kind = 0; kind < kQuestGoals; ++kind) {
    m_listItem[0].push_back(std::make_unique<CXGameUIMissionQuest>());
    m_listItem[0].back()->m_iKind = kind;
  }
  LayRows(0);
}

void CXGameUIMissionQuestManager::OnTransform() {
  Scroll(0);
  for (const auto& row : m_listItem[0])
    if (Press(*row)) break;
}

// True when no other row gets the frame's tap.
bool CXGameUIMissionQuestManager::Press(const CXGameUIMissionQuest& row) {
  const Quest quest(row.m_iKind);
  const RowTap tap =
      GetRowTap(m_look, GetTouchBox(GetRowFrame(kSheet, kButtons[quest.iState], GetShownPos(row))));
  // A tap outside the list ends the search through the rows, while no tap on this button lets it
  // go on.
  if (tap != RowTap::kInside) return tap == RowTap::kOutside;
  if (quest.iState != kReached) return false;
  CXMusic::OnPlayWave(56);
  // The message is optional: where OpenShopPopUp gives null, the step is paid all the same.
  if (CXGameUIPopUp* popup = OpenShopPopUp(0, 3)) popup->SetMessage(g_strAlertCompleted, 0);
  Pay(row.m_iKind, quest);
  return RecordOf(row.m_iKind).bCompleted != 0;
}

void CXGameUIMissionQuestManager::OnRender2D() {
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  XRenderDESC desc = XRenderDESC::Zero();
  desc.m_iRenderMode = 14;
  DrawSheetFrame({kSheet, 0, 0, {g_vPanelCenter.x, g_vPanelCenter.y}}, desc);
  DrawRows(0);
  ++m_iTick;
}
