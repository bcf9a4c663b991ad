// Which attack a unit starts, and against whom. A choice waits through a delay before it starts;
// the timers count that delay and then set m_bAttackReady.

#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "battle/cool_time.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/attacks/attack_frames.h"
#include "battle/units/mission_targets.h"
#include "battle/units/move_states.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

// In this motion MeetBox tries to pick up an object, and MayChoose drops the delays that would
// block the search for it.
constexpr int kPickUp = 138;

template <class... Motions>
bool IsOneOf(int motion, Motions... motions) {
  return ((motion == motions) || ...);
}

// Zero means that a delay is not running. m_bAttackReady is left alone, so callers that want an
// immediate start set it themselves.
void ClearDelays(CXPlayer& unit) {
  unit.m_iAttackReadyTick = unit.m_iAttackWaitTick = unit.m_iAttackAfterTick = 0;
}

// Needs a state; MayChoose turns away units without one before the search or the start can ask.
bool HasSkills(const CXPlayer& unit) { return unit.m_pXState->iAttackMax >= 2; }

// ---- May the unit choose at all?

bool IsHeldMissionBoss(const CXPlayer& unit) {
  return Params().m_iGameMode == MODE_SHARK && Params().m_iBaseAdvanceShark == 0 &&
         IsMissionTarget(unit);
}

// The camera must both follow this unit and have it saved; one of the two is not enough.
bool IsSteeredView(const CXPlayer& unit) {
  const CXRenderCamera* camera = unit.m_pXCamera;
  return camera != nullptr && camera->m_bControlView != 0 && camera->m_pTarget == &unit &&
         camera->m_pSaved == &unit;
}

// A stopped side is tested first and holds its units whatever else applies. Units of kGroupEnemy
// are then judged by the mission rule alone.
bool IsHeldBySide(const CXPlayer& unit) {
  if (unit.IsGroupPlayer() && IsSideStopped(unit.m_iGroup)) return true;
  if (unit.m_iGroup == kGroupEnemy) return IsHeldMissionBoss(unit);
  return unit.GetFightGroup() == kGroupPlayer && IsSteeredView(unit);
}

// Without a stage neither side counts as beaten, so units go on choosing.
bool HasSideLost(const CXPlayer& unit) {
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr) return false;
  const int side = unit.GetFightGroup();
  return (side == kGroupEnemy && stage->m_iStageClearTick != 0) ||
         (side == kGroupPlayer && stage->m_iGameOverTick != 0);
}

// Drops the attack and its delays together with the target, so that the next choice does not
// inherit a wait meant for the dead one. A ready flag may survive; StartOrWait clears it when it
// finds no attack id.
void ForgetDeadTarget(CXPlayer& unit) {
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  if (!unit.IsFighter() || target == nullptr || target->m_fHP != 0) return;
  if (target->m_iGroup != kGroupBox && !target->IsGroupPlayer()) return;
  unit.m_ppTarget[ID_TARGET_TARGET] = nullptr;
  unit.m_iAttackID = 0;
  ClearDelays(unit);
}

// True while a chosen attack still waits; the unit stands still for it.
bool IsWaiting(CXPlayer& unit) {
  if (unit.m_bControl != 0) return false;
  // A ready delay returns before the speed is cleared, so a unit that was moving when it chose
  // keeps moving. The other two delays stop it.
  if (unit.m_iAttackReadyTick != 0) return true;
  if (unit.m_iAttackWaitTick == 0 && unit.m_iAttackAfterTick == 0) return false;
  unit.m_vDelta.x = unit.m_vDelta.z = 0;
  // A flying unit keeps its vertical speed.
  if (unit.m_bFly == 0) unit.m_vDelta.y = 0;
  return true;
}

// A jump blocks a new choice only for units whose state has no height of its own; an attack in
// progress blocks it for all that pass the first line.
bool IsBusy(CXPlayer& unit) {
  if (!unit.IsFighter() || unit.m_bControl != 0 || unit.IsAttackBossExcept(-1)) return false;
  return (unit.IsJumping() && unit.m_pXState->fHeight == 0) || unit.IsAnimationAttack() ||
         unit.IsAnimationAttackJump();
}

// The order matters: the state is checked before helpers that read it, and the dead target is
// forgotten before IsWaiting looks at the delays.
bool MayChoose(CXPlayer& unit) {
  const CXGameUISingletons* registry = CXGameUISingletons::GetInstPtr();
  if (registry != nullptr && registry->m_iTutorial != 0) return false;
  if (unit.m_fHP == 0 || unit.m_bHold != 0 || unit.m_bDeadStop != 0 ||
      (unit.m_ppTarget[ID_TARGET_RIDER] != nullptr && unit.m_bVehicle == 0) ||
      unit.m_pXState == nullptr) {
    return false;
  }
  if (IsHeldBySide(unit)) return false;
  ForgetDeadTarget(unit);
  const int motion = unit.m_XRenderDESC.iCurMotion;
  if (IsOneOf(motion, 4, 5, 20, 50, 51, 100, 103, 116, 141, 175, 176) || unit.IsAnimationDamage()) {
    return false;
  }
  // A ready delay is not cleared here, so it can still hold the unit back below.
  if (motion == kPickUp) unit.m_iAttackWaitTick = unit.m_iAttackAfterTick = 0;
  // IsWaiting may stop the unit, so it is asked only after the side is known to be still in the
  // fight.
  return !HasSideLost(unit) && !IsWaiting(unit) && !IsBusy(unit);
}

// ---- The search for a target and an attack

class AttackSearch {
 public:
  // Reads through m_pXState, so it may be built only after MayChoose has accepted the unit. It
  // lives for a single OnAttack call.
  explicit AttackSearch(CXPlayer& unit)
      : m_unit(unit), m_iSide(unit.GetFightGroup()), m_state(*unit.m_pXState) {}

  // Opponents come first; boxes are searched only if no attack was chosen among them. Vehicles on
  // the player's side never get to the boxes here.
  void Run() {
    if (!m_unit.IsFighter() || m_unit.m_pXObjManager == nullptr) return;
    SearchList(m_unit.GetOpponentGroup());
    const bool unitsOnly = m_unit.m_bVehicle != 0 && m_iSide == kGroupPlayer;
    if (!m_bChosen && !unitsOnly) SearchList(kGroupBox);
  }

  bool m_bChosen = false;
  // Set as soon as an attack is in range and suit charges are left, before the roll, so it
  // survives a failed roll.
  bool m_bSkillRestart = false;
  // Copied into m_bAttackEnable. Entry 1 counts touched units that are down, 3 objects that can be
  // picked up, 4 switches within reach and 5 vehicles; 0 and 2 stay zero.
  int m_iContacts[6] = {};

 private:
  void SearchList(int group) {
    for (CXObj* obj : m_unit.m_pXObjManager->m_listType[group]) {
      if (!m_bSearching) return;
      if (CXPlayer* other = obj->AsPlayer()) Look(*other);
    }
  }

  void Look(CXPlayer& other) {
    if (other.IsDeactive() || &other == &m_unit || other.m_bDamageEnable == 0 || other.m_fHP == 0) {
      return;
    }
    CXBox* box = other.m_iGroup == kGroupBox ? other.AsBox() : nullptr;
    // A base takes part only if its m_iBoxParam equals this unit's side. IsChoosable applies the
    // same match to towers, shields and mechanics.
    if (box != nullptr && IsSideBase(box->m_iType) && box->m_iBoxParam != m_iSide) return;
    // While the rush lasts, other units are passed over and the base stays the goal.
    if (box == nullptr && m_unit.m_bRushBase != 0 && m_unit.m_iRushBaseTick != 0) {
      HeadForBase();
      return;
    }
    const bool choosable = box == nullptr || IsChoosable(*box);
    // A controlled unit skips sight and choice but goes on to the touch test, which is how its
    // contacts get counted.
    if (m_unit.m_bControl == 0 && choosable && !Approach(other, box)) return;
    // Counter may have ended the search with an attack; going on would let ChooseAttack replace
    // it.
    if (!m_bSearching) return;

    const bool touch = IsTouching(other, box);
    if (touch && box == nullptr) MeetUnit(other);
    if (touch && box != nullptr && !MeetBox(*box)) return;
    if (choosable && m_unit.m_bControl == 0) ChooseAttack(other, touch);
  }

  bool IsChoosable(const CXBox& box) const {
    switch (box.m_iBoxType) {
      case ID_TYPE_BOX_DROPPER:
      case ID_TYPE_BOX_KIND46: return true;
      case ID_TYPE_BOX_DEFENSETOWER:
      case ID_TYPE_BOX_DEFENSESHIELD:
      case ID_TYPE_BOX_MECHANIC: return box.m_iBoxParam == m_iSide;
      default: return IsSideBase(box.m_iType);
    }
  }

  void HeadForBase() {
    m_unit.m_ppTarget[ID_TARGET_TARGET] = nullptr;
    m_unit.SetTargetBase();
  }

  // Is the object in sight? Then it becomes the target, and its attack may be countered.
  bool Approach(CXPlayer& other, const CXBox* box) {
    const PVRTVec3& pos = m_unit.m_vTransform;
    const float facing = other.GetRotateY();
    // The unit aims at a point beside the other, not at its middle. With the other at 500, facing
    // 1 and a fMovePos of -60, the aim is 440, behind its back. For a base the lead is half its
    // width.
    const float lead =
        box != nullptr && IsSideBase(box->m_iType) ? other.m_vCollide.x / 2 : m_state.fMovePos;
    const float aim = other.m_vTransform.x + lead * facing;
    float distance = std::fabs(aim - pos.x);
    bool behind = IsFarBehind(other);
    // For these boxes height counts as well, and the test for being behind is dropped.
    if (box != nullptr && box->m_iShipModel != 0) {
      distance = glm::distance(other.m_vTransform, pos);
      behind = false;
    }
    // Losing sight matters only for the current target: an opponent that was the target is given
    // up and the unit heads for its base again.
    if (distance > m_unit.m_fView || behind) {
      if (m_unit.m_ppTarget[ID_TARGET_TARGET] == &other && box == nullptr &&
          m_unit.IsOpponent(other))
        HeadForBase();
      return false;
    }
    // Who comes from behind waits until the other has turned its back.
    if (m_state.fMovePos < 0 && facing * m_unit.GetRotateY() < 0 && aim != pos.x &&
        CXSurface::IsRandom(100, 90)) {
      return false;
    }
    // A running lock keeps the old target, though MeetUnit still replaces it on touch.
    if (m_unit.m_iTargetLockTick == 0 && m_unit.IsOpponent(other)) {
      m_unit.m_ppTarget[ID_TARGET_TARGET] = &other;
    }
    if (IsOneOf(m_unit.m_XRenderDESC.iCurMotion, 1, 43, 44, 115)) Counter(other);
    return true;
  }

  // Only the side the unit turns its back to is limited, to ten of its widths. With a width of 40
  // at x 1000 and facing left, another unit is too far behind once its left edge lies beyond 1400.
  bool IsFarBehind(const CXPlayer& other) const {
    if (m_unit.m_iMoveState != kMovesFree && m_unit.m_iMoveState != kMovesAsOwn) return false;
    const float x = m_unit.m_vTransform.x, reach = m_unit.m_vCollide.x * 10;
    const float left = other.m_vTransform.x - other.m_vCollide.x;
    const float right = other.m_vTransform.x + other.m_vCollide.x;
    return m_unit.GetRotateY() < 0 ? x + reach < left : x - reach > right;
  }

  // Jump attacks and attacks that take their time may be answered at once.
  void Counter(const CXPlayer& other) {
    // iLV counts from 1 and m_fLV from 0, so an iLV of 5 needs an m_fLV of 4.
    if (m_unit.m_fLV < static_cast<float>(m_state.iLV - 1)) return;
    const float distance = glm::distance(other.m_vTransform, m_unit.m_vTransform);
    const auto answer = [&](float chance, int attack, float reach) {
      // m_fAG raises only a chance that exists; zero stays zero and never answers.
      if (chance != 0) chance += m_unit.m_fAG;
      if (!CXSurface::IsRandom(100, chance) || distance >= reach) return false;
      // Ids in the state lie one above the motions, hence the minus one; zero selects the plain
      // attack.
      m_unit.m_iAttackID = attack != 0 ? attack - 1 : kAttack;
      m_bSearching = false;
      m_bChosen = true;
      // Marks the answer ready, so that StartOrWait starts it in this call without a delay.
      m_unit.m_bAttackReady = 1;
      return true;
    };
    if (IsOneOf(other.m_XRenderDESC.iCurMotion, 61, 62, 107, 108)) {
      answer(m_state.fJumpAttackDefense, m_state.iJumpAttackDefenseID,
             m_unit.m_vCollide.y + other.m_vCollide.y / 2);
    }
    if (other.IsAnimationAttackDelay() &&
        answer(m_state.fDelayAttackCount, m_state.iDelayAttackCountID,
               m_unit.m_vCollide.x + other.m_vCollide.x / 2)) {
      platform::log("m_iAttackID, %d", m_unit.m_iAttackID);
    }
  }

  bool IsTouching(CXPlayer& other, const CXBox* box) {
    PVRTVec4 a, b;
    CXPlayer::SetAttackCollideBody(&m_unit, &other, a.x, a.y, a.z, a.w, b.x, b.y, b.z, b.w);
    const int state = other.m_iMoveState;
    const bool special = (state >= 4 && state <= 6) || (state >= 10 && state <= 12);
    // An upright target that moves vertically gets a larger box: a width of 90 becomes 135 and its
    // x moves 60 to the left.
    if (box == nullptr && !special && other.m_iTypeCollide == 4 && other.m_vDelta.y != 0 &&
        !other.IsAnimationDown()) {
      b = {b.x - b.z / 1.5f, b.y - b.w / 1.5f, b.z * 1.5f, b.w * 1.5f};
    }
    // A base holds some widths off by a hair's breadth.
    if (box != nullptr) b = {b.x - 1, b.y, b.z + 2, b.w};
    if (CXCollide::IsRect2D(a, b)) return true;
    if (box == nullptr || box->m_iShipModel == 0) return false;
    // Ship models that miss the rectangle test may still touch by distance. Widths of 100 and 400
    // give a reach of 300.
    const float reach = (m_unit.m_vCollide.x + other.m_vCollide.x) / 2 * 1.2f;
    return glm::distance(other.m_vTransform, m_unit.m_vTransform) < reach;
  }

  void MeetUnit(CXPlayer& other) {
    m_unit.m_ppTarget[ID_TARGET_TARGET] = &other;
    // Within the first 30 ticks, the first touch skips the usual delay. The flag makes this happen
    // once, and the unit must not be moving vertically.
    if (m_unit.m_iCurTick <= 29 && m_unit.m_bFirstContact == 0 && m_unit.m_vDelta.y == 0) {
      m_unit.m_bFirstContact = 1;
      ClearDelays(m_unit);
      m_unit.m_bAttackReady = 1;
    }
    const int state = other.m_iMoveState;
    const bool special = (state >= 3 && state <= 6) || (state >= 10 && state <= 12);
    if (!special && (other.IsAnimationDown() || other.IsAnimationHitDown()) && !other.IsJumping()) {
      ++m_iContacts[1];
    }
  }

  // Compares only the horizontal distance to the middle; height plays no part.
  bool IsOver(const CXBox& box) const {
    return std::fabs(m_unit.m_vTransform.x - box.m_vTransform.x) < box.m_vCollide.x / 2;
  }

  // True when the structure may still be attacked.
  bool MeetBox(CXBox& box) {
    const bool opposing =
        m_iSide == kGroupPlayer ? IsEnemyBase(box.m_iType) : IsPlayerBase(box.m_iType);
    // A destroyed structure never becomes the target.
    if (opposing && box.m_fHP != 0) {
      m_unit.m_ppTarget[ID_TARGET_TARGET] = &box;
    }
    const int motion = m_unit.m_XRenderDESC.iCurMotion;
    const int frame = m_unit.m_XRenderDESC.iAniCurFrame;
    const bool starts = m_unit.m_iFrameTick == 0;
    switch (box.m_iBoxType) {
      case ID_TYPE_BOX_KIND04:
        m_iContacts[3] += box.m_vRotate.z == 0 && IsOver(box);
        // Tried only on the first tick of frames 0 and 3, and m_bPicked stops after one success,
        // so overlapping objects are not all taken in one search.
        if (motion == kPickUp && (frame == 0 || frame == 3) && starts && !m_bPicked) {
          m_bPicked = m_unit.SetGetObject(&box);
        }
        return false;
      case ID_TYPE_BOX_SWITCH: MeetSwitch(box, motion == 137 && frame == 1 && starts); return false;
      case ID_TYPE_BOX_VEHICLE:
        if (box.m_XRenderDESC.iCurMotion == 19 && m_unit.m_bControl != 0) {
          m_unit.m_ppTarget[ID_TARGET_BOX_VEHICLE] = &box;
          ++m_iContacts[5];
        }
        // Lines the unit up with the vehicle for as long as this motion plays.
        if (motion == 139) {
          m_unit.m_XRenderDESC.m_iFlip = box.m_XRenderDESC.m_iFlip;
          m_unit.m_vTransform.x = box.m_vTransform.x;
        }
        return false;
      case ID_TYPE_BOX_DEFENSETOWER:
      case ID_TYPE_BOX_DEFENSESHIELD: MeetTower(box); return true;
      case ID_TYPE_BOX_DROPPER:  // only mechanic armour turns to it
        if (m_unit.m_iGroup == kGroupBox) MeetTower(box);
        return true;
      default: return true;
    }
  }

  void MeetSwitch(CXBox& box, bool pressing) {
    constexpr int kByUnits = 2;  // the other kinds are set off by something else
    // Masks out the one allowed bit: 0 and 2 pass, while 1 and 3 leave.
    if ((box.m_iBaseIndex & ~kByUnits) != 0) return;
    m_iContacts[4] += box.m_XRenderDESC.iCurMotion == 0 && IsOver(box);
    // m_iKindCount becomes 1 on the first press, so the sound, the motion and the 30 points come
    // only once.
    if (!pressing || box.m_iKindCount != 0) return;
    m_unit.SetPlayWave(43, -1, 0, 1);
    box.SetMotion(1);
    box.m_iKindCount = 1;
    if (CXGameUIStage* stage = GetGameUIStage()) stage->m_XGameResult.fKillScore += 30;
  }

  void MeetTower(CXBox& box) {
    if (m_iSide != kGroupEnemy) return;
    // A unit without a target takes the tower at once; one that has a target changes over on a
    // roll of 50 in 100.
    if (m_unit.m_ppTarget[ID_TARGET_TARGET] != nullptr && !CXSurface::IsRandom(100, 50)) return;
    m_unit.m_ppTarget[ID_TARGET_TARGET] = &box;
    platform::log("3: m_ppTarget[ID_TARGET_TARGET] \n");
  }

  // The first attack in the list that is in range, rolled and allowed.
  void ChooseAttack(const CXPlayer& other, bool touch) {
    // The order of the list is the priority. inRange carries the result of the last attack that
    // got past CheckSkill, and it decides m_bChosen at the end.
    int inRange = 0;
    for (int i = 0; i < m_state.iAttackMax; ++i) {
      const XStateAttack& attack = *m_state.GetAttack(i);
      float chance = m_unit.GetAttackChance(attack);
      float reach = attack.fMaxDist;
      // CheckSkill may change chance and reach through its references, so it has to run before
      // both are used.
      if (!CheckSkill(attack.iMotion - 1, chance, reach) || chance == 0) continue;

      // A target that has this unit as its own target can be struck from half a width further
      // away.
      if (other.m_ppTarget[ID_TARGET_TARGET] == &m_unit) reach += m_unit.m_vCollide.x / 2;
      m_unit.SetAttackMaxDistForScale(reach);
      // Touching counts as in range even when the target is closer than fMinDist.
      inRange = touch || CXCollide::IsDistance(m_unit.m_vTransform, other.m_vTransform,
                                               attack.fMinDist, reach);
      if (!inRange) continue;
      if (m_unit.m_iSuitsSkillCount != 0 && HasSkills(m_unit) && !m_unit.IsSkillBarred()) {
        m_bSkillRestart = true;
      }
      if (!CXSurface::IsRandom(100, chance)) {
        inRange = 0;
        continue;
      }
      // A refusal clears inRange and m_iAttackID inside IsAttackEnable; an attack that is merely
      // not charged yet leaves both as they were.
      if (m_unit.m_pXAttackAction.empty() || !m_unit.IsAttackEnable(i, inRange)) continue;
      // A tick other than zero makes IsAttackEnable refuse this attack, so it cannot be chosen
      // again until the tick returns to zero.
      if (attack.iReAttack != 0 && i < static_cast<int>(m_unit.m_pXAttackAction.size()) &&
          m_unit.m_pXAttackAction[i].iTick == 0) {
        m_unit.m_pXAttackAction[i].iTick = 1;
      }
      m_unit.m_iAttackID = attack.iMotion - 1;
      m_bSearching = false;
      break;
    }
    m_bChosen = inRange != 0;
  }

  // What suits and the buster make of the choice between attack and skills; false: not this one.
  bool CheckSkill(int motion, float& chance, float& reach) {
    // Units with fewer than two attacks are not affected by any of the rules below.
    if (!HasSkills(m_unit)) return true;
    const bool skill = motion == kSkill || motion == kSecondSkill;
    if (m_unit.m_iSuitsSkillCount != 0) {
      // While suit charges last and skills are not barred, the plain attack drops out and a skill
      // gets a chance of 100. Its reach shrinks, from 200 to 140 for example.
      if (motion == kAttack && !m_unit.IsSkillBarred()) return false;
      if (skill && !m_unit.IsSkillBarred()) {
        reach *= 0.7f;
        chance = 100;
      }
    }
    if (skill) return !m_unit.IsSkillBarred();
    // During buster time the plain attack gets a chance of 100 and needs no delay.
    if (motion == kAttack && m_unit.m_iBusterTime != 0) {
      chance = 100;
      ClearDelays(m_unit);
      m_unit.m_bAttackReady = 1;
    }
    return true;
  }

  CXPlayer& m_unit;
  const int m_iSide;
  const XStatePlayer& m_state;
  // Once false, it ends the current list and keeps the next one from being looked at.
  bool m_bSearching = true;
  bool m_bPicked = false;
};

// ---- The start

// A jump attack starts as a jump towards the target; the jump itself strikes.
void StartJump(CXPlayer& unit) {
  if (unit.m_bAttackReady == 0) return;
  // The flag is used up even if the unit is already jumping, so the attack does not start again by
  // itself on landing.
  unit.m_bAttackReady = 0;
  if (unit.m_fJumpUp != 0) return;
  unit.m_fJumpUp = 1;
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  // A direction already set is kept; otherwise the jump goes towards the target.
  if (unit.m_fJumpDirect != 0 || target == nullptr) return;
  unit.m_fJumpDirect = target->m_vTransform.x < unit.m_vTransform.x ? -1.0f : 1.0f;
}

void FaceTarget(CXPlayer& unit) {
  const CXPlayer* target = unit.m_ppTarget[ID_TARGET_TARGET];
  if (target == nullptr || unit.m_bMoveEnable == 0) return;
  const float distance = target->m_vTransform.x - unit.m_vTransform.x;
  // A base is wide: whoever touches it may stand far from its middle.
  const float gap =
      std::fabs(distance) - (IsSideBase(target->m_iType) ? target->m_vCollide.x / 2 : 0);
  // A reach of zero means no limit. For a base 300 wide at a distance of 400 the gap compared is
  // 250.
  const auto isBeyond = [gap](float reach) { return reach != 0 && gap > reach; };
  // A target straight above or below, or out of reach, leaves the facing as it is.
  if (distance == 0 || isBeyond(unit.m_fAttackReach) ||
      isBeyond(unit.m_pXState->GetAttack(unit.GetAttackID(unit.m_iAttackID))->fMaxDist)) {
    return;
  }
  unit.m_XRenderDESC.m_iFlip = distance < 0;
}

void StartAttack(CXPlayer& unit) {
  // The id must still be set here and for SetMotion; only afterwards is it cleared, when the last
  // suit charge went into a skill.
  const bool restart = unit.UseSuitSkill(unit.m_iAttackID);
  unit.SetMotion(unit.m_iAttackID);
  if (restart) {
    unit.m_iAttackID = 0;
    ClearDelays(unit);
  }
  // A start forced by skillRestart can arrive without the flag; the unit then keeps its facing.
  if (unit.m_bAttackReady == 0) return;
  unit.m_bAttackReady = 0;
  FaceTarget(unit);
}

void StartOrWait(CXPlayer& unit, bool chosen, bool skillRestart) {
  // Happens when the target died during the delay: ForgetDeadTarget cleared the id but not the
  // flag. Dropping the flag lets the next call search again.
  if (unit.m_iAttackID == 0 && chosen) {
    unit.m_bAttackReady = 0;
    return;
  }
  if (chosen && unit.m_bAttackReady == 0) {
    // Starts the delay at 1, since zero means not running. A unit at rest uses the delay that
    // stops it, a moving one the delay that lets it move on. The id is kept until the timers set
    // the flag.
    int& delay = unit.m_vDelta.x == 0 ? unit.m_iAttackWaitTick : unit.m_iAttackReadyTick;
    if (delay == 0) delay = 1;
    chosen = false;
  }
  const bool skill = unit.m_iAttackID == kSkill || unit.m_iAttackID == kSecondSkill;
  // A skill gives way to buster time and to an attack from a box effect, and the reach and
  // animation speed set for it are undone.
  if (unit.IsGroupPlayer() && skill && (unit.m_iBusterTime != 0 || unit.m_bBoxEffectAttack != 0)) {
    skillRestart = chosen = false;
    unit.m_iAttackID = 0;
    unit.m_fAttackReach = 0;
    unit.m_fAnimationSpeed = unit.m_fAnimationSpeedSaved;
  }
  // Starts the attack even though the delay above has just begun.
  if (skillRestart && unit.m_iAttackID != 0 && unit.m_iSuitsSkillCount != 0 && HasSkills(unit)) {
    chosen = true;
  }
  if (chosen && unit.IsAnimationAttackJump(unit.m_iAttackID)) {
    StartJump(unit);
  } else if (chosen) {
    StartAttack(unit);
  }
  unit.m_bBoxEffectAttack = 0;
}

}  // namespace

// Either searches for an attack or carries on with one whose delay has run out. A ready attack
// skips the search, so its contacts are zero for that call.
void CXPlayer::OnAttack() {
  if (!MayChoose(*this)) return;
  std::fill_n(m_bAttackEnable, 6, 0);
  bool chosen = m_bAttackReady != 0;
  bool skillRestart = false;
  if (!chosen) {
    AttackSearch search(*this);
    search.Run();
    std::copy_n(search.m_iContacts, 6, m_bAttackEnable);
    chosen = search.m_bChosen;
    skillRestart = search.m_bSkillRestart;
  }
  // For a controlled unit the contacts are the whole result; nothing is started here.
  if (m_bControl == 0) StartOrWait(*this, chosen, skillRestart);
}

bool CXPlayer::UseSuitSkill(int motion) {
  if (m_iSuitsSkillCount == 0) return false;
  // A unit without skills spends a charge on its plain attack and gets an AP rate of 2 in return.
  if (motion == kAttack && !HasSkills(*this) && !IsSkillBarred()) {
    --m_iSuitsSkillCount;
    m_iAttackAPTick = 1;
    m_fAPRate = 2;
  }
  if (motion != kSkill && motion != kSecondSkill) return false;
  // True only when a skill used up the last charge; StartAttack then clears the attack and its
  // delays.
  if (--m_iSuitsSkillCount != 0) return false;
  // Takes the distance from kAttack as the index into the list, so the motions must follow the
  // order of the state's attacks.
  const size_t attack = motion - kAttack;
  // Holds a number rather than a plain flag: an iReAttack of 20 gives 60.
  m_bSkillBusy = m_pXState->GetAttack(motion - kAttack)->iReAttack * 3;
  if (attack < m_pXAttackAction.size()) m_pXAttackAction[attack].iTick = 0;
  if (m_pXCoolTimeAttack) m_pXCoolTimeAttack[2].fCharge = m_pXCoolTimeAttack[3].fCharge = 0;
  return true;
}

// Tells a refusal, which also clears the caller's choice, from an attack that is only not charged
// yet.
bool CXPlayer::IsAttackEnable(int index, int& inRange) {
  enum { kRefused, kNotNow, kAllowed };
  const auto check = [&]() -> int {
    if (m_pXState == nullptr) return kRefused;
    const XStateAttack& attack = *m_pXState->GetAttack(index);
    const float percent = GetHPPercent();
    // The lower bound is excluded and the upper included: at 50 percent an attack for 0 to 50 is
    // allowed and one for 50 to 100 is not.
    if (m_fLV < static_cast<float>(attack.iLV - 1) || percent <= attack.fMinHP ||
        percent > attack.fMaxHP) {
      return kRefused;
    }
    if (index < static_cast<int>(m_pXAttackAction.size()) && m_pXAttackAction[index].iTick != 0) {
      return kRefused;
    }
    const auto isCharged = [&](int slot, int otherwise) {
      return IsAttackEnableSkillCoolTime(slot) ? kAllowed : otherwise;
    };
    const int motion = attack.iMotion - 1;
    const int object = m_XObjectState.iID;
    switch (motion) {
      case 7:
      case 74: return IsGroupPlayer() ? isCharged(2, kRefused) : kAllowed;
      case 8: return IsGroupPlayer() ? isCharged(3, kRefused) : kAllowed;
      case 70: return isCharged(1, kNotNow);
      case 78: return isCharged(3, kNotNow);
      case 126:
      case 127:
      case 184: return kRefused;
      case 229:
      case 232:
      case 235:
      case 238:
      case 241:
      case 244:
      case 247:
      case 250:
      case 253:
      // Each run of six object ids shares two motions: 229 and 232 need objects 0 to 5, 235 and
      // 238 need 6 to 11, and 253 and 256 need 24 to 29.
      case 256: return object >= 0 && (motion - 227) / 6 == object / 6 ? kAllowed : kRefused;
      default:
        // With suit charges left, other attacks are allowed only while skills are barred. Without
        // them, holding an object rules these attacks out.
        if (m_iSuitsSkillCount != 0 && HasSkills(*this)) {
          return IsSkillBarred() ? kAllowed : kRefused;
        }
        return object < 0 ? kAllowed : kRefused;
    }
  };
  const int answer = check();
  if (answer == kRefused) inRange = m_iAttackID = 0;
  return answer == kAllowed;
}

// Passing -1 asks about the motion now playing. IsBusy uses this to let the boss choose again
// during these two motions.
bool CXPlayer::IsAttackBossExcept(int motion) {
  constexpr int kBoss104 = 209;
  if (motion == -1) motion = m_XRenderDESC.iCurMotion;
  return IsStageBoss() && m_iType == kBoss104 && (motion == 369 || motion == 467);
}

void CXPlayer::SetAttackCoolTimeMax() {
  // Draws a new maximum of at least 300 for slot 2, the one that motions 7 and 74 wait for in
  // IsAttackEnable.
  if (m_pXCoolTimeAttack) m_pXCoolTimeAttack[2].fMax = static_cast<float>(RandomBelow(450) + 300);
}
