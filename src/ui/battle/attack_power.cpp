/*
 * Gathers, for each team, the strongest attack power among its production buttons and numbers
 * those buttons. ResetBestAttackPower comes before a new round, because the maxima only grow and
 * the counts add up. Player and enemy methods share the same helpers and differ in the buttons
 * they accept.
 */
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/sides.h"

namespace {

bool Counts(const CXGameUIBattleCreateButton* button, bool playerTeam) {
  if (!button || !button->IsUnit() || !button->m_iID || !button->m_bProduceEnabled) return false;
  // Only team 0 needs the button unlocked; for other teams m_bUnlocked is ignored.
  return IsPlayerTeam(button->m_iTypeBase) == playerTeam &&
         (button->m_iTypeBase != 0 || button->m_bUnlocked);
}

// Enemies of the stage need no comparison: their line-up decides what comes.
bool EnemyHasDeck() {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  return params.m_iBattleTeamMode != 0 || params.m_iGameMode == MODE_COLONY;
}

void Fold(const CXGameUIBattleCreateButton& button, const XBattleGAS& gas,
          XGameBattleAttackPower& best) {
  // With fGASMax at 100, a power of 50 costing 80 and then one of 90 costing 120 leave 50 as best
  // and 90 as top. On a tie the earlier button stays.
  const float power = button.m_fAttackPower;
  const float cost = button.m_fBattleGAS;
  if (cost <= gas.fGASMax && power > best.fBestAP) {
    best.fBestAP = power;
    best.fBestAPCost = cost;
  }
  if (power > best.fTopAP) {
    best.fTopAP = power;
    best.fTopAPCost = cost;
  }
  ++best.iCount;
}

// Ranks follow the order of the calls, so the caller decides the sorting. Starting at 1, three
// counted buttons get 1, 2 and 3 and leave 4 in `rank`; skipped buttons use up no number.
void Rank(CXGameUIBattleCreateButton& button, XGameBattleAttackPower& best, int& rank) {
  button.m_iPowerRank = rank;
  if (best.iRankMax < rank) best.iRankMax = rank;
  ++rank;
}

}  // namespace

void XBattleState::ResetBestAttackPower() {
  for (XGameBattleAttackPower& best : m_XBattleAttackPower) best = {};
}

void XBattleState::OnSetBestAttackPowerPlayer(CXGameUIBattleCreateButton* button) {
  if (!Counts(button, true)) return;
  Fold(*button, m_XBattleGAS[button->m_iTypeBase], m_XBattleAttackPower[button->m_iTypeBase]);
}

void XBattleState::OnSetBestAttackPowerEnemy(CXGameUIBattleCreateButton* button) {
  if (!Counts(button, false) || !EnemyHasDeck()) return;
  Fold(*button, m_XBattleGAS[button->m_iTypeBase], m_XBattleAttackPower[button->m_iTypeBase]);
}

void XBattleState::OnSetSortAttackPowerPlayer(CXGameUIBattleCreateButton* button, int& rank) {
  if (Counts(button, true)) Rank(*button, m_XBattleAttackPower[button->m_iTypeBase], rank);
}

void XBattleState::OnSetSortAttackPowerEnemy(CXGameUIBattleCreateButton* button, int& rank) {
  if (Counts(button, false) && EnemyHasDeck())
    Rank(*button, m_XBattleAttackPower[button->m_iTypeBase], rank);
}
