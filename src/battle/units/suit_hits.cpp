/*
 * Changes the damage of a hit according to the suits and low-HP powers of the unit struck and of
 * its attacker, and sets up the invincible periods of bosses. The hit methods take the object that
 * struck and edit the damage in place, so each works on what the calls before it left. Small
 * helpers find the unit behind a shot and turn the elapsed time of a suit into a damage factor. A
 * suit's time is a tick counter on the unit, with 0 for off: hits can start it or push it on here,
 * and the per-frame timers count it and end it.
 */
#include <algorithm>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/cockpit.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/object_names.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/sides.h"

namespace {

// Tested for equality: the buster shot below sets the field to 1, so suits still act on it.
constexpr int kPassesSuits = 2;  // m_bAttackExcept of a hit that suits let through

// The unit whose strength counts: behind a shot stands who fired it.
CXPlayer* FindAttacker(CXObj* obj) {
  CXPlayer* player = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (player == nullptr) return nullptr;
  if (player->IsGroupPlayer()) return player;
  // A shot without a shooter gives null, which callers take as "leave the damage alone".
  return player->IsGroupShoot() ? player->m_ppTarget[ID_TARGET_SHOOTER] : nullptr;
}

// The invincible and shadow suits also weaken blows from boxes. The buster suit uses FindAttacker,
// so a box cannot set it off.
CXPlayer* FindAttackerOrBox(CXObj* obj) {
  return obj != nullptr && obj->m_iGroup == kGroupBox ? obj->AsPlayer() : FindAttacker(obj);
}

bool IsPassing(CXObj* obj) {
  const CXPlayer* player = obj->AsPlayer();
  return player != nullptr && player->m_bAttackExcept == kPassesSuits;
}

// The bool serves as the index: 1 is the enemy side, 0 the other. For an enemy unit with opponent
// set, true != true gives 0. A unit of any other group counts as side 0.
const XBattleGAS& GetSide(const CXPlayer& unit, bool opponent) {
  return GetBattleState()->m_XBattleGAS[(unit.m_iGroup == kGroupEnemy) != opponent];
}

// Suits rest while the other side has all the units that it may field.
bool IsOpponentFull(const CXPlayer& unit) {
  return unit.IsGroupPlayer() && IsFull(GetSide(unit, true));
}

char SideLetter(const CXPlayer& unit) { return unit.m_iGroup == kGroupEnemy ? 'e' : 'p'; }

// What a suit lets through, by the part of its time that has gone. 0 is the first fifth, in which
// nobody's strength counts.
int GetTier(int tick, int time) {
  // Integer limits: with a time of 90 they are 18, 45 and 60, so tick 17 is in tier 0, 18 in tier
  // 1, 45 in tier 2 and 60 in tier 3.
  if (tick < time / 5) return 0;
  if (tick < time / 2) return 1;
  return tick < 2 * time / 3 ? 2 : 3;
}
// Indexed by GetTier, so a suit weakens as it ages: a hit of 1000 does 0.4 at first and 3 in the
// last third.
constexpr float kTiers[] = {0.0004f, 0.001f, 0.002f, 0.003f};

// For a direct blow hit and attacker are the same unit, for a shot they are the shot and its
// shooter. A rate on either one raises the damage once, not twice. With a suit running on the
// attacker as well, the factors make 4.5.
void AddAttackerPower(CXPlayer& hit, const CXPlayer& attacker, float& damage) {
  if (hit.m_fAPRate != 0 || attacker.m_fAPRate != 0) damage *= 1.5f;
  if (attacker.m_iSuitsInvincible != 0 || attacker.m_iSuitsShadow != 0) damage *= 3;
}

// The strongest attacks hurt more and shorten the suit's time.
void AddAttackerMotion(const CXPlayer& attacker, bool breaks, float& damage, int& suitTick) {
  if (attacker.m_iGroup == kGroupBox) damage *= 2;
  if (!attacker.IsGroupPlayer() || !breaks) return;
  damage *= 2.5f;
  // A counter of 0 means off, so adding to it would switch the suit on. Overshooting the limit
  // does no harm, since RunCounter ends at any value above it.
  if (suitTick != 0) suitTick += 2;
}

// --- Buster ---

bool IsOffGround(const CXPlayer& unit) {
  const int motion = unit.m_XRenderDESC.iCurMotion;
  return unit.IsJumping() || (motion >= 3 && motion <= 5) || (motion >= 14 && motion <= 19) ||
         motion == 22 || motion == 25 || motion == 28 || (motion >= 32 && motion <= 36);
}

bool IsBusterDue(const CXPlayer& unit, const CXPlayer& attacker, float damage) {
  // Comes before the other conditions: in the air, in these motions or in an invincible animation
  // even a deadly hit does not set off the buster.
  if (IsOffGround(unit) || unit.IsAnimationInvincible()) return false;
  // With 1000 full HP the buster is due at 100 HP or less, or at 300 HP when the hit does 300 or
  // more. An attacker with one of these states makes it due at any HP.
  return unit.m_fHP <= 0.1f * unit.m_fFullHP || unit.m_fHP <= damage || attacker.m_iIcedHit != 0 ||
         attacker.m_iBusterTime != 0 || attacker.m_iSuitsInvincible != 0;
}

void ShowPilot(CXPlayer& unit, CXShoot& shot, const XCockpit& view) {
  shot.CreateModule(1);
  if (shot.m_pXPartsModule.empty()) return;
  const VXSPRITE* costume = GetCostumeSheet(unit);
  // The costume's sheet is preferred, so that the pilot matches what the unit wears; without one
  // the unit's own sheet is used.
  const VXSPRITE* sheet = costume != nullptr ? costume : unit.m_pXSprite;
  XPartsModule& module = shot.m_pXPartsModule[0];
  module.m_vPos = {8, 6};
  module.m_pBitmap = sheet != nullptr ? sheet->pBitmap : nullptr;
  module.m_vTexelRect = view.vRect;
}

void FireBuster(CXPlayer& unit, VXSPRITE* sheet) {
  CXShoot* shot = CXCreateObj::SetShoot(unit.GetShotID());
  if (shot == nullptr) return;
  const XCockpit view = GetBusterCockpit(unit.m_iType);
  shot->Create2D(sheet);
  shot->SetMotion(1);
  shot->m_vTransform = unit.m_vTransform;
  shot->m_vScale = unit.m_vScale * view.fScale;
  shot->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  shot->m_iLifeTicks = 0;
  shot->m_iHoldLastFrame = 1;
  shot->m_iEndAtLastFrame = 1;
  shot->m_iLandEffect = 1;
  shot->m_iHitMode = kShootHitNone;
  shot->m_iOwnerMotion = unit.m_XRenderDESC.iCurMotion;
  shot->m_fAP = 0;
  shot->m_fHP = unit.m_fFullHP;
  shot->m_fAPRate = unit.m_fBusterAPRate;
  // FindAttacker reads the shooter slot, so hits by this shot are judged by the unit's own states.
  shot->m_ppTarget[ID_TARGET_LINK] = &unit;
  shot->m_ppTarget[ID_TARGET_SHOOTER] = &unit;
  shot->m_vLinkOffset = {0, -64.8f, -0.001f};
  // SetShadowSuitsEnable looks for this very name, and only among heavy shots. Change the name or
  // m_bHeavyShoot here and that rule no longer applies.
  shot->SetName("Suits19-Shoot-09");
  shot->m_bShootCollide = 0;
  shot->m_iAttackEffect = -1;
  shot->m_bAttackExcept = 1;
  shot->m_bHeavyShoot = 1;
  shot->m_bSkipModulesBottom = 0;
  ShowPilot(unit, *shot, view);
}

// Other suits that run end with it.
void StartBuster(CXPlayer& unit, VXSPRITE* sheet) {
  // State 2 makes SetBusterSuitsEnable cancel later hits without asking again whether the buster
  // is due.
  unit.m_iBusterState = 2;
  // Set just short of the end instead of to 0, so that RunBuster does its own clean-up: the next
  // call counts 600, the one after passes it and calls EndBuster.
  if (unit.m_iBusterTime != 0) unit.m_iBusterTime = 599;
  // Same idea: from 89 of 90 the counter reaches 90, then passes it, and RunSuits clears the
  // equipment and the AP rate. Writing 0 here would skip that.
  if (unit.m_iSuitsInvincible != 0) unit.m_iSuitsInvincible = unit.m_iInvincibleSuitsTime - 1;
  if (unit.m_iSuitsShadow != 0) unit.m_iSuitsShadow = unit.m_iShadowSuitsTime - 1;
  FireBuster(unit, sheet);
}

bool IsUltraReady(const CXPlayer& unit, int type) {
  // The last test matters to IsGuarded, which reads m_pXState without a check. Call it only after
  // this one has passed.
  return unit.IsGroupPlayer() && unit.m_iType == type && unit.m_fGuardHP != 0 &&
         unit.m_fFullSP != 0 && unit.m_pXState != nullptr;
}

bool IsGuarded(const CXPlayer& unit) { return CXSurface::IsRandom(100, unit.m_pXState->fGuard); }

}  // namespace

void CXPlayer::SetInvincibleSuitsEnable(CXObj* obj, float& damage) {
  if (obj == nullptr || IsBattleEnding()) return;
  // While the shadow suit runs this one stays out, so the two never scale the same hit.
  if (m_bInvincibleSuitsEquip != 1 || damage == 0 || m_iInvincibleSuitsTime == 0 ||
      m_iSuitsShadow != 0) {
    return;
  }
  if (IsGroupPlayer()) {
    const int count = GetSide(*this, false).iUnitCount2;
    platform::log("%c iInvincibleSuits, %d", SideLetter(*this), count);
    // The unit count only keeps a suit from starting: with 7 units a suit that already runs goes
    // on. A full opponent stops both.
    if ((count > 6 && m_iSuitsInvincible == 0) || IsOpponentFull(*this)) return;
  }
  // The suit starts before the attacker is looked at, so a hit that passes through, or has no
  // attacker, still starts it while keeping its whole damage.
  if (m_iSuitsInvincible == 0) {
    m_iSuitsInvincible = 1;
    if (m_fAPRate == 0) m_fAPRate = 2;
  }
  CXPlayer* attacker = FindAttackerOrBox(obj);
  if (attacker == nullptr || IsPassing(obj)) return;
  // A flat hundredth in place of the tiers: 1000 becomes 10 however old the suit is, and no bonus
  // follows.
  if (attacker->m_iBusterTime != 0) {
    damage *= 0.01f;
    return;
  }
  const int tier = GetTier(m_iSuitsInvincible, m_iInvincibleSuitsTime);
  damage *= kTiers[tier];
  if (tier == 0) return;
  if (tier >= 2) ResetAPRate(m_iSuitsInvincible);

  constexpr int kDroid10 = 724;
  // The roll is made only when the animation test fails, so type 724 gets a chance to break
  // through with ordinary attacks.
  const bool breaks = attacker->IsAnimationInvincible() ||
                      (attacker->m_iType == kDroid10 && CXSurface::IsRandom(100, 30));
  AddAttackerMotion(*attacker, breaks, damage, m_iSuitsInvincible);
  // An example at tick 50 of 90: 1000 falls to 2 in tier 2, a breaking attack makes it 5 and moves
  // the tick to 52, and an AP rate makes it 7.5. AsPlayer cannot be null here, because an attacker
  // was found through it.
  AddAttackerPower(*obj->AsPlayer(), *attacker, damage);
}

void CXPlayer::SetShadowSuitsEnable(CXObj* obj, float& damage) {
  if (obj == nullptr || IsBattleEnding()) return;
  // Unlike the invincible suit this one is not started by a hit. SwitchOn sets its counter to 1
  // when the unit is created, and once that has run out nothing here revives it.
  if (m_iSuitsAlphaState != 1 || damage == 0 || m_iSuitsShadow == 0 || m_iShadowSuitsTime == 0) {
    return;
  }
  m_iDuplicateMotion01 = m_iDuplicateMotion02 = 0;
  if (IsGroupPlayer()) {
    const bool many = GetSide(*this, false).iUnitCount4 >= 9;
    // On a side with 9 or more units the suit protects only for its first half: of 90 ticks, up to
    // tick 45.
    if ((many && m_iSuitsShadow > m_iShadowSuitsTime / 2) || IsOpponentFull(*this)) return;
  }
  CXPlayer* attacker = FindAttackerOrBox(obj);
  if (attacker == nullptr || IsPassing(obj)) return;
  CXPlayer& hit = *obj->AsPlayer();
  // Heavy shots are settled before the tiers, at a fiftieth: 1000 becomes 20. The buster shot is
  // brought back up to 200 and costs the suit 2 ticks.
  if (hit.IsGroupShoot() && hit.m_bHeavyShoot != 0) {
    damage *= 0.02f;
    if (hit.GetNameID() != objectName("Suits19-Shoot-09")) return;
    damage *= 10;
    m_iSuitsShadow += 2;
    return;
  }
  if (attacker->m_iBusterTime != 0) {
    damage *= 0.01f;
    return;
  }
  const int tier = GetTier(m_iSuitsShadow, m_iShadowSuitsTime);
  damage *= kTiers[tier];
  if (tier == 0) return;
  AddAttackerMotion(*attacker, attacker->IsAnimationInvincible(), damage, m_iSuitsShadow);
  AddAttackerPower(hit, *attacker, damage);
}

void CXPlayer::SetBusterSuitsEnable(CXObj* obj, float& damage) {
  if (obj == nullptr || IsBattleEnding() || m_iBusterState == 0) return;
  const CXPlayer* attacker = FindAttacker(obj);
  if (attacker == nullptr || IsPassing(obj)) return;
  // Uses the damage as it stands now, so a suit that has already scaled it down can keep a deadly
  // hit from counting as one.
  const bool due = IsBusterDue(*this, *attacker, damage);
  if (IsGroupPlayer()) {
    const int count = GetSide(*this, false).iUnitCount3;
    platform::log("%c iBusterSuits, %d", SideLetter(*this), count);
    // As with the invincible suit, the count bars only a new start (state 1); a buster under way
    // (state 2) goes on.
    if ((count >= 7 && m_iBusterState == 1) || IsOpponentFull(*this)) return;
  }
  if (m_fHP == 0) return;
  if (m_iBusterState == 1) {
    VXSPRITE* sheet = GetBattleState()->m_pXWindowSprite[kSheetSuitSkill];
    // Without the sheet nothing starts and the hit keeps its damage.
    if (!due || sheet == nullptr) return;
    StartBuster(*this, sheet);
  }
  // Reached by the hit that sets off the buster and by later ones in state 2: both do nothing.
  damage = 0;
}

void CXPlayer::SetAttackMotionEnable(CXObj* obj, float& damage) {
  if (obj == nullptr) return;
  if (damage != 0 && IsUltraReady(*this, 48) && IsActivatedUltraPower() && IsGuarded(*this)) {
    // Takes off up to 49 percent: a roll of 20 turns 100 into 80.
    damage = std::max(damage - damage * RandomBelow(50) * 0.01f, 0.0f);
  }
  const CXPlayer* attacker = FindAttacker(obj);
  if (attacker == nullptr) return;
  // For a shot this is what the shooter is doing at the moment of impact, not when it fired.
  const int motion = attacker->m_XRenderDESC.iCurMotion;
  const int frame = attacker->m_XRenderDESC.iAniCurFrame;
  const auto in = [=](int first, int last) { return frame >= first && frame <= last; };
  switch (attacker->m_iType) {
    case 47:
      if (motion == 6 && in(5, 6)) damage *= 0.5f;
      break;
    case 48:
      if (motion == 7 && (in(5, 7) || in(27, 29))) damage *= 0.5f;
      break;
    case 49:
      if (motion == 7 && in(8, 10)) damage *= 0.5f;
      // Checked apart from the frames above, so both can apply: 0.5 * 1.5 leaves 75 percent.
      if (obj->GetNameID() == objectName("Hero49-Shoot02-02") && m_fFlyHeight != 0 &&
          CXSurface::IsRandom(100, 10)) {
        damage *= 1.5f;
      }
      break;
    case 748:
      if (motion == 6 && m_fFlyHeight == 0 && CXSurface::IsRandom(100, 10)) damage *= 1.5f;
      break;
    default: break;
  }
}

void CXPlayer::SetAttackCriticalIncrease(CXObj* obj, float& ap) {
  const CXPlayer* attacker = FindAttacker(obj);
  if (attacker == nullptr || !IsUltraReady(*attacker, 50)) return;
  // The bonus belongs to the attacker, at 30 percent of its HP or less, and needs no
  // IsActivatedUltraPower roll.
  if (!attacker->IsAnimationAttackSkill() || attacker->m_fHP > 0.3f * attacker->m_fFullHP) return;
  if (IsGuarded(*attacker)) ap = std::max(ap + ap * RandomBelow(50) * 0.01f, 0.0f);
}

void CXPlayer::SetAttackCriticalEnable(CXObj* obj, XAttackDamage& record) {
  if (obj == nullptr || record.m_fAP == 0 || record.m_iCritical == 0) return;
  if (!IsUltraReady(*this, 50) || !IsActivatedUltraPower() || !IsGuarded(*this)) return;
  const float share = RandomBelow(50) * 0.01f;
  record.m_fAP = std::max(record.m_fAP - record.m_fAP * share, 0.0f);
  // A roll of 0 takes nothing off, and the hit then stays critical.
  if (share != 0) record.m_iCritical = 0;
}

bool CXPlayer::IsActivatedUltraPower() {
  // Rolls anew on each call, so two calls for one hit can disagree. Keep the answer if it is
  // needed twice.
  return m_fUT != 0 && m_fHP < 0.1f * m_fFullHP && CXSurface::IsRandom(100, m_fUT) != 0;
}

// Strong bosses start invincible: for a tenth of their time at first, see the timers.
void CXPlayer::SetInvinciblePlayer(int level) {
  constexpr struct {
    int iFirst, iLast, iBase, iLimit;
  } kBosses[] = {{147, 154, 300, 1000}, {306, 313, 300, 1000},  {406, 406, 400, 1000},
                 {407, 407, 500, 1000}, {408, 411, 600, 1000},  {412, 416, 700, 1000},
                 {417, 417, 800, 1000}, {418, 418, 1800, 2300}, {419, 419, 2200, 3000},
                 {420, 420, 4000, 5000}};
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  if (params.m_iGameMode == MODE_STAGE && params.m_iStageKind != MISSION_NONE) return;
  for (const auto& boss : kBosses) {
    if (m_iType < boss.iFirst || m_iType > boss.iLast) continue;
    // The base of 300 doubles as a mark for the first two rows, which count only in season stage
    // 1.
    if (boss.iBase == 300 && CXGameUISingletons::GetInstPtr()->m_iSeasonStage != 1) return;
    m_iInvincibleTick = 1;
    // Level 5000 adds 50 ticks: a base of 300 gives 350, never more than the row's limit.
    m_iInvincibleTime = std::min(boss.iBase + level / 100, boss.iLimit);
    // Must follow the line above, whose result it moves into the saved length. In the example 350
    // is saved and the first period lasts 30.
    SetInvincibleMaxSaved(boss.iBase / 10);
    return;
  }
}

void CXPlayer::SetInvincibleMaxSaved(int time) {
  m_iInvincibleTimeSaved = m_iInvincibleTime;
  m_iInvincibleTime = time;
}
