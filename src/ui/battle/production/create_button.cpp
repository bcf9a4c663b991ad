#include "ui/battle/production/create_button.h"

#include <algorithm>

#include "app/mouse.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/sides.h"

namespace {

constexpr int kFadeFrames = 15;
constexpr int kLevelUpPause = 8;
// Locks that wait for an event of the enemy's base instead of a tick
constexpr int kFirstEvent = 100000;
constexpr int kSecondEvent = 200000;

// Ticks up to the limit, then back to 0; 0 rests.
void Count(int& tick, int limit) {
  if (tick && ++tick > limit) tick = 0;
}

// Armours charge faster than their wearers: most of the difference is taken back.
float Softened(float value, float base) {
  return value < base ? value + (base - value) * 0.7f : value;
}

bool IsTeamFull(int side) { return IsFull(GetBattleState()->m_XBattleGAS[side % 2]); }

}  // namespace

bool MakesUnit(const CXGameUIBattleCreateButton& button, int side, int unit) {
  return button.IsUnit() && button.m_iTypeBase == side && button.m_iID == unit;
}

CXGameUIBattleCreateButton::CXGameUIBattleCreateButton()
    : m_XRenderDESC(XRenderDESC::Zero()), m_pButton(std::make_unique<CXButton>()) {}
CXGameUIBattleCreateButton::~CXGameUIBattleCreateButton() = default;

void CXGameUIBattleCreateButton::OnTransform() {
  OnMove();
  OnCheck();
}

void CXGameUIBattleCreateButton::OnRender2D() { OnDraw(); }

void CXGameUIBattleCreateButton::OnMove() {
  if (IsUnit() && !m_pIconFxFade) m_pIconFxFade = std::make_unique<XButtonIconFxFade[]>(2);
  if (!m_bActive) return;
  if (IsPlayerTeam(m_iTypeBase))
    OnMovePlayer();
  else
    OnMoveEnemy();
}

void CXGameUIBattleCreateButton::OnDraw() {
  if (m_bVisible && m_iTypeBase == 0) OnDrawPlayer();
}

void CXGameUIBattleCreateButton::OnCheck() {
  if (m_iSwipeTick) ++m_iSwipeTick;
  const XBattleState& scene = *GetBattleState();
  XBattleGAS& gas = GetBattleState()->m_XBattleGAS[m_iTypeBase];
  if (gas.IsSilenced()) return;
  if (IsPlayerTeam(m_iTypeBase))
    OnCheckPlayer();
  else
    OnCheckEnemy();
  if (IsUnit()) {
    if (scene.m_XBattleGAS[m_iTypeBase % 2].iCoolTimeItemTick)
      m_bDoubleBoost = 0;
    else
      m_iBoostUnits = 0;
    CheckFade();
  }
  ++m_iTick;
  if (!m_iUpgradeFinish) return;
  m_iUpgradeSteps = 1;
  if (++m_iUpgradeFinish <= kLevelUpPause) return;
  m_iUpgradeSteps = 0;
  m_iUpgradeFinish = 0;
  gas.bIncomePause = 0;
}

void CXGameUIBattleCreateButton::CheckFade() {
  if (!m_pIconFxFade) return;
  for (int i = 0; i < 2; ++i) {
    XButtonIconFxFade& fade = m_pIconFxFade[i];
    if (!fade.iFade || ++fade.iFade <= kFadeFrames) continue;
    fade.iFade = kFadeFrames;
    fade.bShown = i == 0;
  }
}

void CXGameUIBattleCreateButton::OnCheckPlayer() {
  const CXBox* base = GetLiveBase(m_iTypeBase);
  if (!base) return;
  if (IsUnit()) {
    Count(m_iWaitTick, m_iWaitMax);
    if (IsComputer() && IsTeamFull(m_iTypeBase)) return;
  }
  SetSpecialCharge();
  ChargeUnit(GetBaseUpgrade(m_iTypeBase, kToolProduction));
}

void CXGameUIBattleCreateButton::OnCheckEnemy() {
  const CXBox* base = GetLiveBase(m_iTypeBase);
  if (!base) return;
  SetSpecialCharge();
  if (IsUnit()) {
    Count(m_iWaitTick, m_iWaitMax);
    CheckLock(*base);
    Count(m_iPowerTick, m_iPowerTickMax);
    if (m_iExpireTick && m_iTick > m_iExpireTick) m_iID = 0;
    if (IsTeamFull(m_iTypeBase)) return;
  }
  float level = GetBaseUpgrade(m_iTypeBase, kToolProduction);
  GetBattleState()->GetChangedModeLV(level, 0.1f);
  ChargeUnit(level);
}

void CXGameUIBattleCreateButton::CheckLock(const CXBox& base) {
  if (!m_iLockValue) return;
  bool open = m_iTick > m_iLockValue;
  if (m_iLockValue >= kSecondEvent)
    open |= base.m_iBaseEventTick && base.m_iBaseEventTick > m_iLockValue - kSecondEvent;
  else if (m_iLockValue >= kFirstEvent)
    open |= base.m_iBaseShieldFx && base.m_iBaseShieldFx > m_iLockValue - kFirstEvent;
  if (open) m_iLockValue = 0;
}

void CXGameUIBattleCreateButton::SetSpecialCharge() {
  const XProductionRow* row = FindSpecialUnitRow(m_iSpecialID);
  if (!row) return;
  m_XCoolTime.fRate = Softened(row->fRate, m_XCoolTimeBase.fRate);
  m_XCoolTime.fMax = Softened(row->fCharge, m_XCoolTimeBase.fMax);
}

// Levels of the base and its minerals speed up units, but not the other buttons.
void CXGameUIBattleCreateButton::ChargeUnit(float level) {
  float step = m_XCoolTime.fRate;
  if (IsUnit()) {
    if (IsPlayerTeam(m_iTypeBase) && !m_bProduceEnabled) return;
    step += level * 2 * m_XCoolTime.fRate;
    step += step * GetBonusShare() * 10;
    step +=
        static_cast<float>(GetLiveBase(m_iTypeBase)->m_iBaseUpgradeLV) * m_XCoolTime.fRate * 0.5f;
  }
  m_XCoolTime.fCharge = std::min(m_XCoolTime.fCharge + step, m_XCoolTime.fMax);
}

// What the suit and the costume of the player's own units add.
float CXGameUIBattleCreateButton::GetBonusShare() const {
  if (m_iTypeBase != 0) return 0;
  const int family = std::clamp(m_iFamily, 0, 3);
  const XUnitFamily& row = kUnitFamilies[family];
  const int unit = std::clamp(m_iID - row.iFirstObject, 0, row.iCount - 1);
  float share = CXGameUIParams::GetInstPtr()->m_fSuitsAbility[family][unit][kAbilityTraining];
  if (family == 0) {
    const XPlayerLevelIO& hero = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][unit];
    const int costume = static_cast<int>(hero.XParts[ID_PARTS06].fLV);
    share += CXGameRosters::GetCostumeBonus(unit, costume)[kAbilityTraining];
  }
  return share;
}

bool CXGameUIBattleCreateButton::IsComputer() const {
  return !IsPlayerTeam(m_iTypeBase) || m_bComputer || GetSave<CXFileIOGame>()->iAutoControl;
}

void CXGameUIBattleCreateButton::SetProduct(const XProductionRow& row) {
  m_XCoolTime.fRate = row.fRate;
  m_XCoolTime.fMax = row.fCharge;
  m_fBattleGAS = row.fCost;
  m_iID = row.iID;
  m_iUnitsPerPress = row.iBatch;
  m_iWaitMax = row.iWait;
}

float CXGameUIBattleCreateButton::GetPrice() {
  const XProductionRow* row = FindSpecialUnitRow(m_iSpecialID);
  if (!row) return m_fBattleGAS;
  if (row->fCost >= m_fBattleGAS) return row->fCost;
  if (!m_fBattleGASSpecial) m_fBattleGASSpecial = GetSpecialUnitCost(*row, m_fBattleGAS);
  return m_fBattleGASSpecial;
}

int CXGameUIBattleCreateButton::IsProduceContinue(int n) const {
  const bool player = m_iButtonKind == kPlayerUnit && IsPlayerTeam(m_iTypeBase);
  const bool enemy = m_iButtonKind == kEnemyUnit && !IsPlayerTeam(m_iTypeBase);
  if (!player && !enemy) return 0;
  const auto& units = GetObjManager()->m_vecUnits[enemy];
  return std::max(n, 0) >= static_cast<int>(units.size());
}

void CXGameUIBattleCreateButton::SetUpgradeBaseLV(CXObj* base) {
  constexpr int kIncomeLevels = 20;
  const auto level = static_cast<float>(++m_iPressCount);
  XBattleGAS& gas = GetBattleState()->m_XBattleGAS[m_iTypeBase];
  gas.fGASMax += level * m_fUpgradeGASMax;
  if (m_iPressCount < kIncomeLevels) gas.fGASRate *= 1 + m_fUpgradeRate;
  m_fBattleGAS += level * m_fUpgradeCost;
  if (CXBox* box = base ? base->AsBox() : nullptr) box->m_iBaseUpgradeLV = m_iPressCount;
}

// Until the player has steered a unit once, new ones carry a hint that they can be selected.
void CXGameUIBattleCreateButton::SetCameraControllerTutorial(CXObj* unit) {
  if (!unit || GetSave<CXFileIOOptionsExt>()->m_iControllerTutorialStep) return;
  if (Params().GetClearedStages() < 1) return;
  CXFx* hint = CXCreateObj::SetFx();
  if (!hint) return;
  hint->Create2D(ui_battle23);
  hint->SetMotion(2);
  hint->m_bDeleteAnimationEnd = 0;
  hint->m_vTransform = unit->m_vTransform;
  hint->m_vTransform.y -= unit->m_vCollide.y;
  hint->m_ppTarget[ID_TARGET_LINK] = unit->AsPlayer();
  hint->m_vLinkOffset = {0, -200, -0.01f};
  hint->m_vScale = {1, 1, 1};
  hint->SetName("Fx_UI_CamSelected_Tutorial");
}
