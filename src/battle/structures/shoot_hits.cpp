/*
 * Finds what a shot touches, trades damage through messages, and handles landings, walls, bounces,
 * late appearance, range and end of life. OnAttack walks the object manager's lists and passes
 * touching targets to Strike, which applies the rules for a box, another shot or a unit. A shot
 * ends through OnSendMessage with kMessageRelease, which runs Release before the base class
 * handles the message. OnSendMessage starts the hit pause in m_iHitSkipTick and OnCheck counts it
 * out.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "app/surface.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/shot_debris.h"
#include "battle/structures/shot_make.h"
#include "data/object_names.h"
#include "platform/log.h"

namespace {

constexpr int kHitPause = 5;  // ticks in which further hits cost nothing
constexpr int kStopTicks = 16;

// This is a range test on name ids, so it depends on the order in which objectName numbers them. A
// name whose id falls between the two bounds counts as an explosion, apart from the two plain
// meteors.
bool IsItemExplosion(int name) {
  return name >= objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp") &&
         name <= objectName("eShoot-ID_SPRITE_METEOR-Exp") &&
         !(name == objectName("Shoot-ID_SPRITE_METEOR") ||
           name == objectName("eShoot-ID_SPRITE_METEOR"));
}
bool IsMeteorExplosion(int name) {
  return name == objectName("Shoot-ID_SPRITE_METEOR-Exp") ||
         name == objectName("eShoot-ID_SPRITE_METEOR-Exp");
}
bool IsMeteorFire(int name) {
  return name == objectName("Shoot-ID_SPRITE_METEOR-Fire") ||
         name == objectName("eShoot-ID_SPRITE_METEOR-Fire");
}

// The rectangle is left, top, width, height. With collide type 2 the position is the vertical
// centre, otherwise the bottom edge: at y 500 and height 80 the top is 460 or 420.
PVRTVec4 BodyRect(const CXObj& object) {
  const float height = object.m_vCollide.y;
  const float up = object.m_iTypeCollide == 2 ? height / 2 : height;
  return {object.m_vTransform.x - object.m_vCollide.x / 2, object.m_vTransform.y - up,
          object.m_vCollide.x, height};
}

// If either side asks for oriented boxes, that test alone decides. Otherwise both attack tests run
// before the plain body rectangles are tried.
bool IsTouching(CXShoot& shot, CXPlayer& target) {
  if (shot.m_bOBBCollide != 0 || target.m_bOBBCollide != 0) return shot.IsOBBCollide(&target);
  const bool first = shot.IsAttackCollide(0, &target);
  const bool second = shot.IsAttackCollide(1, &target);
  return first || second || CXCollide::IsRect2D(BodyRect(shot), BodyRect(target));
}

void StrikeBox(CXShoot& shot, CXBox& box) {
  const int name = shot.GetNameID();
  // The damage is a share of the box's full HP: for 5000 HP a meteor explosion deals 5 and the
  // other item explosions 500.
  if (IsItemExplosion(name)) shot.m_fAP = box.m_fFullHP * (IsMeteorExplosion(name) ? 0.001f : 0.1f);
  if (box.m_iHitGroup != 0 && box.m_iHitGroup != shot.m_iGroup) return;  // passes through
  if (box.m_iHitGroup != 0) box.OnSendMessage(kMessageHit, &shot);
  // The shot is its own sender here. In kShootHitHP mode it is therefore charged its own m_fHP and
  // ends on the box, unless a hit pause is running.
  shot.OnSendMessage(kMessageHit, &shot);
}

// An explosion releases the other shot and is not spent. Otherwise the target settles first and
// the shot then pays what HP the target has left: with both in kShootHitHP mode, a shot of 50
// against a target of 30 brings the target to 0 and keeps its 50.
void StrikeShot(CXShoot& shot, CXShoot& target) {
  if (IsItemExplosion(shot.GetNameID())) {
    target.OnSendMessage(kMessageRelease, &shot);
    return;
  }
  if (target.m_iHitShots == 0) return;
  target.OnSendMessage(kMessageHit, &shot);
  shot.OnSendMessage(kMessageHit, &target);
}

void StrikeUnit(CXShoot& shot, CXPlayer& unit) {
  const int name = shot.GetNameID();
  bool spent = true;
  if (IsItemExplosion(name)) {
    // The factor runs from 0.95 to 1.149, so a unit with 1000 full HP takes 950 to 1149.
    shot.m_fAP = unit.m_fFullHP * (0.95f + static_cast<float>(RandomBelow(200)) * 0.001f);
    platform::log("Shoot-ID_SPRITE_NUCLEARBOMB-Exp, %.2f %.2f", shot.m_fAP, shot.m_fHP);
  } else if (IsMeteorFire(name)) {
    shot.m_fAP = unit.m_fFullHP * 0.001f;
    unit.m_bFieldHit = 1;
  } else if (unit.m_iSuitsShadow != 0) {
    // A unit with m_iSuitsShadow set is still hit, but the shot gets no hit message back and flies
    // on.
    spent = false;
  }
  unit.OnSendMessage(kMessageHit, &shot);
  if (spent) shot.OnSendMessage(kMessageHit, &unit);
}

void Strike(CXShoot& shot, CXPlayer& target) {
  if (CXBox* box = target.m_iGroup == kGroupBox ? target.AsBox() : nullptr)
    StrikeBox(shot, *box);
  else if (CXShoot* other = target.AsShoot())
    StrikeShot(shot, *other);
  else
    StrikeUnit(shot, target);
}

// ---- Landing

// A punch from above goes on along the ground.
void LandPunch(CXShoot& punch) {
  // SetReleaseFX returns at once when this is 0, so the release that follows the landing adds no
  // end effects to the wave.
  punch.m_iLandEffect = 0;
  punch.m_vDelta.y = 0;
  if (CXShoot* wave = LeaveShot(punch, 166)) {
    wave->m_vTransform.z = punch.m_vTransform.z;
    wave->m_iHitTiles = 1;
    wave->m_bShootCollide = 1;
    wave->m_bAttackExcept = 1;
    wave->m_bAreaCheck = 0;
    wave->m_iTypeCollide = 0;
    wave->m_ppTarget[ID_TARGET_OWNER] = punch.m_ppTarget[ID_TARGET_OWNER];
    wave->SetName("Shoot-Down-Punch");
  }
  punch.SetPlayWave(18);
}

void LandStain(CXShoot& shot, const CXObj* ground) {
  shot.m_iLandEffect = 0;
  shot.OnSendMessage(kMessageRelease, nullptr);
  if (CXFx* stain = LeaveEffect(shot, 15)) {
    if (ground != nullptr) stain->m_vTransform.y = ground->m_vTransform.y;
    stain->m_vTransform.z -= kInFront;
  }
  PlayLimited(shot, 2);
}

}  // namespace

void CXShoot::OnAttack() {
  if (m_bDamageEnable == 0) return;
  ResetAttack();
  SetAttack();
  SetCollide();
  const bool player = m_iGroup == kGroupPlayerShoot;
  if (!player && m_iGroup != kGroupEnemyShoot) return;
  // The rows are opponents, opposing shots, the shot's own side and boxes, and a row is skipped
  // when the shot's flag for it is off.
  const struct {
    int group;
    bool hit;
  } kLists[] = {
      {player ? kGroupEnemy : kGroupPlayer, m_iHitUnits != 0},
      {player ? kGroupEnemyShoot : kGroupPlayerShoot, m_bShootCollide != 0 && m_iHitShots != 0},
      {player ? kGroupPlayer : kGroupEnemy, m_iHitOwnSide != 0},
      {kGroupBox, m_bCollideBox != 0}};

  const bool explosion = IsItemExplosion(GetNameID());
  for (const auto& list : kLists) {
    if (!list.hit) continue;
    for (CXObj* object : m_pXObjManager->m_listType[list.group]) {
      CXPlayer* target = object->AsPlayer();
      if (target == nullptr || target == this || target->m_fHP == 0) continue;
      if (target->m_bDamageEnable == 0 && m_bItemStrike == 0) continue;
      // Explosions also reach targets that ordinary shots cannot collide with.
      if (target->m_bShootCollide == 0 && !explosion) continue;
      if (!IsTouching(*this, *target)) continue;
      target->SetBoxCollide();
      // Such a shot only marks the first target it touches with SetBoxCollide and deals no damage.
      if (m_iRectOnly != 0) return;
      Strike(*this, *target);
    }
  }
}

void CXShoot::OnSendMessage(int message, CXObj* sender) {
  if (IsDeactive()) return;
  CXPlayer* other = sender != nullptr ? sender->AsPlayer() : nullptr;
  CXPlayer* owner = m_ppTarget[ID_TARGET_OWNER];
  // Who is hit turns to the one who fired.
  if (other != nullptr && other->IsGroupPlayer() && owner != nullptr && owner->IsGroupPlayer())
    other->m_ppTarget[ID_TARGET_TARGET] = owner;

  // Depending on the hit mode, a hit is turned into a release by rewriting message, or merely
  // takes the shot's power and lets it live.
  if (message == kMessageHit && m_bDamageEnable != 0) {
    if (m_iHitMode == kShootHitHP) {
      const bool paused = m_iHitSkipTick != 0;
      if (!paused) {
        m_fHP -= other != nullptr ? other->m_fHP : 0;
        m_iHitSkipTick = 1;
      }
      if (m_fHP <= 0) {
        m_fHP = 0;
        message = kMessageRelease;
      }
    }
    if (m_iHitMode == kShootHitEnd && m_iEndOnHit != 0) message = kMessageRelease;
    if (m_iHitMode == kShootHitPower) m_fAP = 0;
  }
  if (message != kMessageRelease) return;
  // Release does nothing on a deactive shot, so it has to come before the base class's handling.
  Release();
  CXObj::OnSendMessage(kMessageRelease, sender);
}

void CXShoot::OnCollide() {
  if (m_vDelta.y < 0) m_bPassPlatform = 0;
  if (m_bDamageEnable == 0) return;
  OnCollideTile();
  OnCollideBox();
}

void CXShoot::OnCollideTile() {
  if (m_bShootCollide != 0) OnCollideTileShoot();
}

void CXShoot::OnCollideTileShoot() {
  if (m_bShootCollide != 0 && m_iHitTiles != 0) CXPlayer::OnCollideTile();
}

void CXShoot::OnCollideBox() {
  if (m_bShootCollide != 0) CXPlayer::OnCollideBox();
}

void CXShoot::OnCollideLanding(CXObj* ground) {
  if (IsDeactive() || !IsCollideLanding(ground)) return;
  if (m_iBounce != 0) {
    SetLanding();
    SetJumpCount();
    // SetJumpCount has already counted this landing, so a count of 1 means the first bounce, which
    // has its own sound.
    if (CXSurface::IsRandom(100, 30) != 0) PlayLimited(*this, m_iBounceCount == 1 ? 21 : 16);
    return;
  }
  PlayLimited(*this, 16);
  if (m_vDelta.y == 0) return;
  switch (GetNameID()) {
    case objectName("Shoot-Down-Punch"):
      m_iLandEffect = 0;
      m_vDelta.y = 0;
      SetPlayWave(18);
      return;
    case objectName("Shoot-Enemy08"): LandStain(*this, ground); return;
    case objectName("Shoot-Ranger-Pink"):
    case objectName("Shoot-Ranger-Yellow"):
    case objectName("Shoot-Ranger-Blue"):
    case objectName("Shoot-Ranger-Black"): return;
    case objectName("Shoot-Normal-Punch"): LandPunch(*this); break;
    default: break;
  }
  platform::log("Shoot OnCollideLanding \n");
  if (m_iHitMode != kShootHitNone) OnSendMessage(kMessageRelease, this);
}

void CXShoot::OnCollideWall(CXObj* wall) {
  if (IsDeactive() || !IsCollideWall(wall, nullptr)) return;
  if (m_iBounce != 0)
    m_vDelta.x = m_vRoll.x = 0;
  else
    OnSendMessage(kMessageRelease, this);
}

void CXShoot::SetJumpCount() {
  if (std::abs(m_vDelta.y) < 1.1920929e-7f) m_vDelta.y = 0;
  if (m_iRoll == 0) return;
  m_vSpin = {0, 0, 0};
  if (m_vSpinStart == PVRTVec3{0, 0, 0}) m_vRotate = {0, 0, 0};
  const int name = GetNameID();
  // With m_iBounceMax at 2, the third landing ends the bouncing. The counters are cleared and the
  // shot stops, and the two names below are released there.
  if (++m_iBounceCount > m_iBounceMax) {
    m_iRoll = m_iBounceCount = 0;
    m_vRoll.x = std::abs(m_vLandDelta.x);
    m_vDelta = {0, 0, 0};
    if (name == objectName("Shoot-Object-Throw") || name == objectName("Shoot-Grenade"))
      OnSendMessage(kMessageRelease, this);
    return;
  }
  const auto n = static_cast<float>(m_iBounceCount);
  const float factor = m_vBounceScale.y != 0 ? m_vBounceScale.y : 1;
  const float way = GetRotateY() * (m_bMoveEnable != 0 ? 1.0f : -1.0f);
  m_fJumpDown = 0;
  m_fJumpUp = 1;
  // Later bounces are lower and slower. With factor 1 the first gives step 20 and speed 5, the
  // second step 40 and speed 2.5, and a sideways speed of 15 drops to 10 on the second.
  m_vJumpStep.y = 20 / factor * n;
  m_vSpeed.y = factor * 5 / n;
  m_vDelta.x = std::min(m_vSpeed.x, 15.0f) * way / (n * 0.5f + 0.5f);
  if (m_fWeight > 100) {
    m_vDelta.x /= m_fWeight / 100;
    if (std::abs(m_vDelta.x) < 0.01f) m_vDelta.x = 0;
  }
  m_vLandDelta.x = std::abs(m_vDelta.x);
  if (m_iHitMode != kShootHitNone) m_fAP /= 2;
  // The spin loses a fifth per bounce but keeps its sign and a size of at least 10: -20 becomes
  // -16, and 12 becomes 10.
  if (m_vSpinStart.z != 0)
    m_vSpinStart.z =
        std::copysign(std::max(std::abs(m_vSpinStart.z * 0.8f), 10.0f), m_vSpinStart.z);
  LeaveBounceDust(*this);
}

void CXShoot::OnCheck() {
  CXObj::OnCheck();
  OnCheckCreateAppear();
  OnCheckArea();
  CheckReleaseTargetLink();
  // A hit sets the counter to 1. Four checks raise it to 5 and the fifth clears it, after which
  // hits cost HP again.
  if (m_iHitSkipTick != 0 && ++m_iHitSkipTick > kHitPause) m_iHitSkipTick = 0;
  if (m_iAppearTick != 0 && m_iCurTick >= m_iAppearTick) Appear();
  if (!IsDeactive()) CheckDistance();
}

void CXShoot::Appear() {
  const int name = GetNameID();
  if (name == objectName("Shoot-ID_SPRITE_ZOMBIEBOMB") ||
      name == objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"))
    PlayLimited(*this, 15);
  if (name == objectName("Shoot-ID_SPRITE_LIGHTNING") ||
      name == objectName("eShoot-ID_SPRITE_LIGHTNING"))
    PlayLimited(*this, 24);
  m_bEnable = m_bDamageEnable = m_bAnimationEnable = 1;
  // A zero m_vAppearDelta means that none was stored, and the shot keeps its present speed.
  if (m_vAppearDelta != PVRTVec3{0, 0, 0}) m_vDelta = m_vAppearDelta;
  m_iAppearTick = 0;
}

void CXShoot::CheckDistance() {
  if (m_fMaxDistance == 0 || glm::length(m_vTransform - m_vStartPos) <= m_fMaxDistance) return;
  // Beyond its range a shot with a stop count hangs still before it ends. Starting from 1, it
  // waits through 14 checks and is released on the 15th.
  if (m_iStopCount != 0) {
    m_vDelta = {0, 0, 0};
    if (++m_iStopCount < kStopTicks) return;
    m_iStopCount = 0;
  }
  m_bEnable = 0;
  OnSendMessage(kMessageRelease, nullptr);
}

// Past its life a shot ends at once, or fades without hurting anybody.
void CXShoot::OnDeactive() {
  if (IsDeactive() || m_iLifeArmed == 0) return;
  // An armed shot with a life of 0 ends at the first check.
  if (m_iLifeTicks != 0 && m_iCurTick <= m_iLifeTicks) return;
  if (m_iLifeTicks == 0 || m_iFadeOut == 0) {
    OnSendMessage(kMessageRelease, this);
    return;
  }
  m_fAP = 0;
  const int tick = m_iCurTick - m_iLifeTicks - 1;
  if (m_iFadeKind >= 5 && m_iFadeKind <= 19) {
    if (tick == 0)
      m_fFadeStart = static_cast<float>(
          m_XRenderDESC.m_iRenderMode != 0 ? m_XRenderDESC.m_iRenderMode : m_iFadeKind);
    // The render mode falls by one per tick. From 19 it reaches 5 on tick 14, and tick 15 gives 4,
    // which releases the shot.
    m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode =
        static_cast<int>(m_fFadeStart) - tick;
    if (m_XRenderDESC.m_iRenderMode < 5) OnSendMessage(kMessageRelease, this);
  } else if (m_iFadeKind == 3) {
    if (tick == 0) m_fFadeStart = m_XRenderDESC.m_fAlpha;
    // From an alpha of 255 the value first drops below 0 on tick 13, at -5, and the shot is
    // released then.
    m_XRenderDESC.m_fAlpha = m_fFadeStart - 20 * static_cast<float>(tick);
    m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode = 3;
    if (m_XRenderDESC.m_fAlpha < 0) OnSendMessage(kMessageRelease, this);
  }
}
