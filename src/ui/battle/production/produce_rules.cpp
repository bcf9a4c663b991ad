/*
 * Decides whether a computer-run side presses a production button, by weighing its minerals, the
 * state of its base and random rolls. Run builds on a Production made for one button and one tick:
 * it prepares the button, asks WantsPress, and then calls Press, which for units comes back here
 * through AgreesToUnit and PassesBatch. The first stage leaves its findings in m_bMust, m_bGoesOn,
 * m_bRich and m_bSpends, and the second reads them, so the order matters. Waits and batch counts
 * outlive the tick in the button, minerals in the scene. Tuning values are fetched by number
 * through Common and Own.
 */
#include "ui/battle/production/produce_rules.h"

#include <algorithm>

#include "app/surface.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/production_tables.h"
#include "ui/battle/sides.h"

namespace {

using Button = CXGameUIBattleCreateButton;

constexpr int kOtherTeam = 44;
constexpr int kRuleTicks = 750;
constexpr int kRuleWindow = 150;  // help comes in short spells

// Each call rolls anew, so rolls in a row add up, and one placed last in a condition is made only
// if the rest holds.
bool Chance(float percent) { return CXSurface::IsRandom(100, percent) != 0; }

// What the heroes cost serves as a ladder of wealth.
float Ladder(float step) {
  constexpr int kHeroCount = kUnitFamilies[kHeroes].iCount;
  // Steps are cut to whole numbers and held within the heroes: 3.7 reads row 4, and a step past
  // the end reads the last hero. The table must hold a row for each id from 1 to kHeroCount.
  return FindProductionRow(1 + std::clamp(static_cast<int>(step), 0, kHeroCount - 1))->fCost;
}

// All mineral levels up to a few above the present one
float DefenceTarget(int family, int level) {
  constexpr float kStart[4] = {200, 250, 150, 300};
  float sum = kStart[std::clamp(family, 0, 3)];
  // Family 1 at level 2 sums i = 1 to 7: 250 + 2800 = 3050.
  for (int i = 1; i <= level + 5; ++i) sum += static_cast<float>(i * 100);
  return sum;
}

}  // namespace

bool Production::HoldsBest() const {
  // Zero means that no best is known. Units of equal power all count as holding it.
  return m_best.fBestAP != 0 && m_button.m_fAttackPower == m_best.fBestAP;
}

bool Production::HoldsTop() const {
  return m_best.fTopAP != 0 && m_button.m_fAttackPower == m_best.fTopAP;
}

bool Production::IsGuarded() const { return m_base.m_XBattleShipWeapon[0].iCount != 0; }

bool Production::IsPressed() const {
  return m_base.m_iShakeTick != 0 ||
         (m_bPlayer ? m_scene.m_iPlayerBaseHit : m_scene.m_iEnemyBaseHit) != 0;
}

float Production::RankShare() const {
  // The factor of 100 comes before the division, so that rank 2 of 3 gives 66 and not 0.
  return m_best.iRankMax ? static_cast<float>(m_button.m_iPowerRank * 100 / m_best.iRankMax) : 0;
}

// The flag serves as index: the player's team looks at entry 1, the enemy's at entry 0, also when
// a team has several bases.
float Production::OpponentGASMax() const { return m_scene.m_XBattleGAS[m_bPlayer].fGASMax; }

bool Production::WantsPress() {
  switch (m_button.m_iButtonKind) {
    case Button::kMineral: return WantsMineral();
    case Button::kSkill: return !m_bFullRules || WantsSkill();
    default: return m_bFullRules ? WantsUnit() : WantsStageUnit();
  }
}

// Help runs after the ordinary wishes because a forced press overrides them. It clears the wait
// but also m_bRich, so PassesBatch keeps the press count and the unit still fills its batch.
// Forced isn't certain: HasStrongerUnit and the rolls in PassesBatch can still refuse.
bool Production::WantsUnit() {
  bool wish = !SparesCheapUnit();
  m_bGoesOn = m_button.IsProduceContinue(0) != 0;
  const float wealth = m_bPlayer ? m_gas.fGASMax : m_gas.fGAS;
  if (wealth >= Ladder(Own(6)) && m_fPrice < Ladder(Own(6)) && Chance(Own(5))) wish = false;
  m_bRich = m_gas.fGAS >= Ladder(Own(8)) * Own(7) || HasPlenty();
  Help();
  if (m_button.m_iBoostUnits) m_bMust = true;
  if (!m_bMust) return wish;
  m_button.m_iWaitTick = 0;
  m_bGoesOn = true;
  m_bRich = false;
  return true;
}

// Enemies of the stage come by their line-up. They only keep cheap units back when they are rich.
bool Production::WantsStageUnit() {
  const float crowd = static_cast<float>(m_gas.iUnitTotal) * Common(41);
  if (static_cast<float>(m_scene.m_XBattleGAS[kMainEnemy].iUnitCount) > crowd &&
      m_gas.fGAS >= Ladder(Common(42)) && m_fPrice < Ladder(Common(42)) && Chance(Common(40)))
    return false;
  if (SparesCheapUnit()) return false;
  m_bRich = HasPlenty();
  return !Chance(Common(46));
}

// A rich side leaves its cheap units alone. The player's team goes by what it can hold, the enemy's
// by what it has.
bool Production::SparesCheapUnit() const {
  const float highest = m_scene.m_fBattleGASMax[m_iSide];
  const float wealth = m_bPlayer ? m_gas.fGASMax : m_gas.fGAS;
  const int first = m_bPlayer ? 2 : 43;
  // If the highest is 1000 and the two shares were 0.8 and 0.2, a side with 800 would hold back
  // units below 200. A highest of 0 turns the rule off.
  return highest && wealth >= highest * Common(first + 1) &&
         m_fPrice < highest * Common(first + 2) && Chance(Common(first));
}

// Only the enemy's team measures itself by the dearest heroes.
bool Production::HasPlenty() const {
  return !m_bPlayer && m_gas.fGAS >= Ladder(Common(48)) * Common(47);
}

// Some presses are forced: to answer trouble, or because minerals would go to waste.
void Production::Help() {
  const CXGameUIParams& params = Params();
  const int type = CXGameUIPlayType::GetInstPtr()->GetPlayType(m_iSide);
  // With a window of 19, ticks 300 to 319 are inside and 320 to 449 are not.
  const auto within = [](int tick, int window) { return tick % kRuleWindow <= window; };
  const XCoolTimeAttack& best = m_best.XCoolTime;
  // The strongest unit is within reach but not ready: the store can hold its cost, 30 percent of
  // it is there, and its charge is below 70 percent.
  const bool bestCharges = best.fMax && m_gas.fGASMax >= m_best.fBestAPCost &&
                           m_gas.fGAS >= m_best.fBestAPCost * 0.3f &&
                           best.fCharge < best.fMax * 0.7f;
  const bool march = params.m_iGameMode == MODE_SHARK;
  if (type == 2) {
    m_bMust = Chance(10) && within(m_button.m_iTick, 19);
    return;
  }
  if (type == 0 && march) {
    const bool far = params.m_iBaseLengthShark &&
                     params.m_iBaseMovementShark * 100 >= params.m_iBaseLengthShark * 30;
    if (far || m_base.m_XBattleShipWeapon[0].iCount)
      m_bMust = Chance(1) && within(m_button.m_iTick, 9);
  }
  if (bestCharges && (type == 1 || march)) {
    m_bMust |= Chance(type == 1 ? 30 : 40) && within(m_button.m_iTick, 19);
    // Leaving here keeps m_bSpends unset, so a unit forced while the best one charges yields only
    // to a stronger boosted one.
    return;
  }
  if (type == 1 && m_base.m_iBaseUpgradeLV * 10 >= m_base.m_iBaseUpgradeMax &&
      m_base.m_fHP < m_base.m_fFullHP * 0.35f) {
    // This tick counts only while the base is in trouble, unlike m_iTick, so the spells of help
    // are measured in time of need.
    if (++m_button.m_iRuleTick > kRuleTicks) m_button.m_iRuleTick = 0;
    const bool ready = m_base.m_XBattleShipWeapon[0].iCount || m_base.m_XBattleShipWeapon[1].iCount;
    m_bMust |= ready && Chance(3) && within(m_button.m_iRuleTick, 29);
  }
  // While mineral levels remain, only a full store counts as waste. Once they are used up, any
  // strong unit that can be paid may be forced.
  m_bSpends = m_base.m_iBaseUpgradeLV < m_base.m_iBaseUpgradeMax ? m_gas.fGAS >= m_gas.fGASMax
                                                                 : IsStrongAndAffordable();
  m_bMust |= m_bSpends;
}

bool Production::IsStrongAndAffordable() const {
  if (!m_best.iRankMax) return false;
  if (m_button.m_fBattleGASSpecial)
    return RankShare() > Own(29) && m_gas.fGAS >= m_button.m_fBattleGASSpecial;
  return m_fPrice && RankShare() > 60 && m_gas.fGAS >= m_fPrice;
}

bool Production::WantsMineral() {
  const bool behind = OpponentGASMax() >= Ladder(Common(97)) && m_gas.fGASMax > OpponentGASMax();
  bool wish = (behind && Chance(Common(88))) || Chance(Common(89));
  if (m_gas.fGASMax >= m_best.fTopAPCost && Chance(Common(90))) wish = false;
  if (IsGuarded()) wish = false;
  // This comes after the guard check on purpose of order: a store below the button's minimum
  // brings the wish back even if the base is guarded.
  if (m_button.m_fBattleGASMin && m_gas.fGASMax < m_button.m_fBattleGASMin * Common(95)) {
    wish = true;
    if (m_bPlayer)
      platform::log("CXGameUIBattleCreateButton::OnMovePlayer, m_fBattleGASMin, %.2f",
                    m_button.m_fBattleGASMin);
  }
  if (m_gas.fGAS >= m_gas.fGASMax) {
    const XCoolTimeAttack& best = m_best.XCoolTime;
    wish |= m_base.m_iBaseUpgradeLV < m_base.m_iBaseUpgradeMax;
    wish |= m_bFullRules && best.fMax && best.fCharge < best.fMax * 0.7f;
  }
  // Even without a wish the level may be bought, if both rolls miss; at 50 percent each that is
  // one time in four.
  if (!wish) return !Chance(Common(93)) && !Chance(Common(94));
  const float danger = Common(84);
  // A wish is dropped only when the base is both below the danger share and guarded. A share of 0
  // turns this off.
  return !danger || m_base.m_fHP >= m_base.m_fFullHP * danger || !IsGuarded();
}

// One base of a team at a time.
bool Production::WantsSkill() {
  for (int side = m_iSide % 2; side < kBattleSides; side += 2) {
    const CXBox* other = side != m_iSide ? GetLiveBase(side) : nullptr;
    if (!other) continue;
    const int motion = other->m_XRenderDESC.iCurMotion;
    // Motions 6 to 11 are the ones PressSkill sets: a pose's 6, 8 or 10 plus the skill's number.
    if (motion >= 6 && motion <= 11) return false;
    // Each other standing base of the team costs one more roll, so skills come more rarely in
    // larger teams.
    if (Chance(Common(m_button.m_iID == 0 ? 98 : 99))) return false;
  }
  return !Chance(Common(100));
}

bool Production::AgreesToUnit() {
  if (!m_bFullRules) return !Chance(Common(69));
  if (m_bMust) return !HasStrongerUnit();
  const bool compares = m_best.fBestAP != 0 && m_best.fBestAPCost != 0;
  if (compares && (!SparesForDefence() || !PassesPower())) return false;
  // PrefersStrong, when it agrees, skips the ladder. Both may set m_bGoesOn, which is why the
  // check of it comes last.
  if (!(compares && PrefersStrong()) && !PassesLadder()) return false;
  return !m_bPlayer || m_bGoesOn || !Chance(Own(25));
}

// Minerals to spare go to the strongest unit that the side can ever pay, a boost to the strongest
// boosted one.
bool Production::HasStrongerUnit() const {
  const auto& units = m_bPlayer ? m_scene.m_vecPlayerUnits : m_scene.m_vecEnemyUnits;
  return std::any_of(units.begin(), units.end(), [this](Button* other) {
    // The list covers the whole team, so units of other bases are passed over. The price is held
    // against what the side can store, not what it has: this unit steps back even if the stronger
    // one must still be saved for.
    return other != &m_button && other->m_iTypeBase == m_iSide && other->m_bProduceEnabled &&
           (m_iSide != 0 || other->m_bUnlocked) && (m_bSpends || other->m_iBoostUnits) &&
           other->m_fAttackPower > m_button.m_fAttackPower && other->GetPrice() <= m_gas.fGASMax;
  });
}

// Careful sides save for their base first, though never for more than they can hold: nobody would
// come any more.
bool Production::SparesForDefence() {
  if (!Common(84) || !Chance(Common(85))) return true;
  const int family = m_iSide == 0 ? GetSave<CXFileIOOptionsExt>()->m_iBattleFamily
                                  : Params().m_XGameVSPlayer[m_iSide][0].iType;
  // Family 0 at level 1 asks for 200 + 2100 = 2300; a side that can hold 1500 saves for 1500.
  const float target = std::min(DefenceTarget(family, m_base.m_iBaseUpgradeLV), m_gas.fGASMax);
  if (m_gas.fGAS >= target * Common(86)) return true;
  const bool affordable = m_gas.fGAS >= m_fPrice;
  if (IsGuarded() && m_base.m_fHP <= m_base.m_fFullHP * Common(84)) return true;
  if (HoldsTop() && affordable) return true;
  return HoldsBest() && affordable && IsGuarded() && m_gas.fGAS < target * Common(87);
}

// The weaker a unit is beside the side's best, the rarer it comes.
bool Production::PassesPower() {
  float refusal = 100;
  const float power = m_button.m_fAttackPower;
  // With power 60, best 80 and top 120 the share is 50 and the refusal 25. If production goes on,
  // the share is below Own(27) and the base is unguarded, it grows by 1.5 to 37.5. Power above the
  // best leaves the refusal at 100.
  if (power <= m_best.fBestAP && m_best.fTopAP) {
    const float share = power * 100 / m_best.fTopAP;
    refusal = 100 - power * 100 / m_best.fBestAP;
    if (!m_bGoesOn) {
      if (Own(28)) refusal *= Own(28);
    } else if (share < Own(27) && !IsGuarded()) {
      refusal *= (200 - share) / 100;
    }
    refusal = std::clamp(refusal, 0.0f, 100.0f);
  }
  return !Chance(refusal);
}

// The strongest units need not save up.
bool Production::PrefersStrong() {
  float strong = RankShare() > Own(29) ? Own(30) : 0;
  // Holding the best replaces the chance from the rank, even by a lower one.
  if (HoldsBest() && m_gas.fGAS >= m_fPrice) strong = HoldsTop() ? Own(32) : Own(31);
  if (!strong || !Chance(strong)) return false;
  m_bGoesOn = true;
  // Being rich lets the unit past the wait between batches, see PassesWait.
  m_bRich |= HoldsTop() || Chance(Own(33));
  return true;
}

// For the others a side saves up step by step.
bool Production::PassesLadder() {
  // Saving makes sense only for what fits the store: with 400 in hand and a cost of 600, a store
  // of 1000 saves and one of 500 doesn't.
  const auto savesFor = [this](float cost) { return m_gas.fGASMax > cost && m_gas.fGAS < cost; };
  const auto goingOn = [this](float chance, float factor) {
    return Chance(m_bGoesOn ? chance * factor : chance);
  };
  for (int step = 0; step < 4; ++step)
    if (savesFor(Ladder(Own(10) + static_cast<float>(step))) && Chance(Own(9))) return false;

  // Against an opponent with a small store the remaining rungs are skipped, and production goes on
  // at once.
  if (OpponentGASMax() < Ladder(Own(12))) {
    m_bGoesOn = true;
    m_bRich |= HoldsTop() || Chance(Own(33));
    return true;
  }
  if (m_gas.fGAS < Ladder(Own(12)) && Chance(Own(11))) return false;
  const float goal = Ladder(Own(m_bPlayer ? 14 : 15));
  if (m_gas.fGASMax > Ladder(Own(14)) && m_gas.fGAS < goal && Chance(Own(13))) return false;
  const float best = m_button.m_fBattleGASBest * Own(17);
  if (best && savesFor(best) && goingOn(Own(16), Own(18))) return false;

  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const int mode = Params().m_iGameMode;
  // Base 0 is exempt and its allies are not. Enemies follow this rung except in MODE_VS without an
  // ally rank level and in MODE_COMBAT without a grade.
  const bool ownLadder = m_bPlayer ? m_iSide != 0
                                   : (mode != MODE_VS || options.m_iAllyRankLevel) &&
                                         (mode != MODE_COMBAT || options.m_iCombatGrade);
  if (ownLadder && savesFor(Ladder(Own(21))) && goingOn(Own(19), Own(20))) return false;
  const bool cheap = m_gas.fGASMax && m_fPrice * 100 / m_gas.fGASMax < Own(24);
  return !cheap || !goingOn(Own(22), Own(23));
}

// Units come in batches with a wait between them.
bool Production::PassesWait() {
  // Cuts the wait short: if m_iWaitMax were 100 and the share 0.5, it would end at tick 51. Single
  // groups sit out their wait, and wealth doesn't help them or counted groups below.
  if (m_bFullRules && (m_bGoesOn || !m_bPlayer) && !m_button.m_bSingleGroup &&
      static_cast<float>(m_button.m_iWaitTick) >
          static_cast<float>(m_button.m_iWaitMax) * Own(36)) {
    m_button.m_iWaitTick = 0;
    m_button.m_iPressCount = 0;
  }
  const bool strict = m_button.m_bSingleGroup || m_button.m_bGroupCount;
  return !m_button.m_iWaitTick || (m_bRich && !strict);
}

bool Production::PassesBatch(int& batch) {
  if (!PassesWait()) return false;
  // The caller compares its press count with this changed batch. At least 1 is kept, so a negative
  // adjustment can't ask for an empty batch.
  if (m_bFullRules) batch = std::max(batch + static_cast<int>(Own(39)), 1);
  if (IsPressed()) m_button.m_iPressCount = 0;
  if (Chance(Own(34))) {
    // A refusal also drops the units already counted, so the next batch starts from the beginning.
    m_button.m_iPressCount = 0;
    return false;
  }
  if (m_gas.fGAS < m_gas.fGASMax * Own(37) && Chance(Own(35))) return false;
  if (m_bRich) m_button.m_iWaitTick = m_button.m_iPressCount = 0;
  return true;
}

// Members are set in the order of their declaration, not of this list: m_scene must be declared
// before m_gas and m_best, and m_bPlayer before m_bFullRules. The price is read once here, so
// Press charges this value even if the press itself raises the price.
Production::Production(Button& button, CXBox& base)
    : m_button(button),
      m_base(base),
      m_scene(*GetBattleState()),
      m_gas(m_scene.m_XBattleGAS[button.m_iTypeBase]),
      m_best(m_scene.m_XBattleAttackPower[button.m_iTypeBase]),
      m_iSide(button.m_iTypeBase),
      m_iOffset(IsPlayerTeam(button.m_iTypeBase) ? 0 : kOtherTeam),
      m_bPlayer(IsPlayerTeam(button.m_iTypeBase)),
      m_bFullRules(m_bPlayer || Params().m_iBattleTeamMode || Params().m_iGameMode == MODE_COLONY ||
                   button.m_iBoostUnits),
      m_fPrice(button.GetPrice()) {}

void Production::Run(bool tapped) {
  if (m_button.m_iButtonKind == Button::kMineral && !PrepareMineral()) return;
  if (m_button.IsUnit()) PrepareUnit();
  if (!tapped && m_button.IsComputer()) {
    // The play type must be set before WantsPress, since Help reads it back for this side.
    CXGameUIPlayType::GetInstPtr()->OnSetPlayType(m_iSide, m_play);
    if (WantsPress()) Press(false);
  } else if (tapped) {
    Press(true);
  }
  if (!m_button.IsUnit()) return;
  // Done after the press, so that other buttons of the side see the best unit's charge as it now
  // stands.
  if (HoldsBest()) m_best.XCoolTime = m_button.m_XCoolTime;
  // PrepareUnit has set m_bReady by the unit limits alone; silence overrules it and therefore
  // comes last.
  if (m_gas.IsSilenced()) m_button.m_bReady = 0;
}
