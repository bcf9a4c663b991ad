/*
 * Runs the life of a projectile from its first tick to its drawing. OnTransform takes a shot
 * through a fixed chain of steps each tick, and on tick 0 Initialize first fills in what the maker
 * left open and saves the starting values that later steps return to. Shadows, muzzle offsets and
 * special flight behaviour are looked up by the shot's name, so the name has to be set before the
 * first tick. OnAnimation then decides whether the shot's time is up, and OnRender2D draws it
 * unless it is finished.
 */
#include "battle/structures/shoot.h"

#include <algorithm>
#include <cmath>

#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/shot_make.h"
#include "battle/units/child_ids.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "render/sprite_sheet.h"

namespace {

// Shadows on the ground. A scale of 0 in x: as wide as the shot, times the y.
struct ShotShadow {
  int name;
  PVRTVec3 scale;
  bool always;  // also when the maker wants none
};
// Names are compared as integers made by objectName. A shot that is not listed gets no shadow.
constexpr ShotShadow kShadows[] = {
    {objectName("Shoot-ID_SPRITE_METEOR"), {0.95f, 0.95f, 0.95f}, false},
    {objectName("eShoot-ID_SPRITE_METEOR"), {0.95f, 0.95f, 0.95f}, false},
    {objectName("Shoot-ID_SPRITE_ZOMBIEBOMB"), {0.95f, 0.95f, 0.95f}, false},
    {objectName("eShoot-ID_SPRITE_ZOMBIEBOMB"), {0.95f, 0.95f, 0.95f}, false},
    {objectName("Hero11-Shoot-02"), {0.5f, 0.5f, 0.5f}, false},
    {objectName("Hero11-Shoot-03"), {0.5f, 0.5f, 0.5f}, false},
    {objectName("Hero40-Shoot02"), {0.5f, 0.5f, 0.5f}, true},
    {objectName("Hero46-Shoot03"), {0.95f, 0.95f, 0.95f}, false},
    {objectName("Base02-Shoot-Straight"), {0, 0.95f, 0}, false},
    {objectName("Base02-Shoot-Missile"), {0, 0.95f, 0}, false},
    {objectName("Suits19-Shoot-09"), {0, 1.6f, 0}, false},
    {objectName("Hero11-Shoot-01"), {0.7f, 0.5f, 1}, false},
    {objectName("Hero49-Shoot-02"), {0.7f, 0.5f, 1}, false},
    {objectName("Enemy208-Shoot-01"), {0.7f, 0.5f, 1}, true},
};

void AddShadow(CXShoot& shot) {
  const auto* row =
      std::find_if(std::begin(kShadows), std::end(kShadows),
                   [&](const ShotShadow& entry) { return entry.name == shot.GetNameID(); });
  if (row == std::end(kShadows) || (shot.m_iNoShadow != 0 && !row->always)) return;
  CXPlayer* shadow = shot.OnCreateID(kChildShadow);
  if (shadow == nullptr) return;
  // For a row with x of 0, a shot scaled by 2 and a y of 1.6 get a shadow of 3.2 on all axes.
  const float wide = shot.m_vScale.x * row->scale.y;
  shadow->m_vScale = row->scale.x != 0 ? row->scale : PVRTVec3{wide, wide, wide};
  shadow->m_vScaleBase = shadow->m_vScale;
}

// A turret's beams start at its muzzles.
void PlaceBeam(CXShoot& shot) {
  if (shot.GetNameID() != objectName("ID_TYPE_BOX_LASER-ID_BOX45")) return;
  constexpr PVRTVec3 kMuzzles[5] = {{0, 0, 0}, {-27, 27, 0}, {-27, 0, 0}, {27, 0, 0}, {0, 0, 0}};
  const int motion = shot.m_XRenderDESC.iCurMotion;
  // Motions come in pairs and repeat after ten: 13 % 10 / 2 is 1, the second muzzle. The offset is
  // also kept on the shot because Follow places it by the same value.
  if (motion >= 0 && motion < 20) shot.m_vLinkOffset = kMuzzles[motion % 10 / 2];
  shot.m_vTransform += shot.m_vLinkOffset;
}

// m_vSpeed normally holds sizes without sign, and a value set by the maker wins over the one from
// m_vDelta. The later lines overrule the earlier: a bouncing shot takes its x from m_vDelta in any
// case, and one with m_vSignedSpeed.x keeps the sign, so -12 stays -12 instead of 12.
void SetBaseSpeed(CXShoot& shot) {
  const float x = std::abs(shot.m_vDelta.x), y = std::abs(shot.m_vDelta.y);
  if (shot.m_vSpeed.x == 0) shot.m_vSpeed.x = x;
  if (shot.m_fJumpUp != 0) {
    if (shot.m_vSpeed.y == 0) shot.m_vSpeed.y = y;
    // The upward speed now lives in m_vSpeed.y; left in m_vDelta as well, it would move the shot a
    // second time.
    shot.m_vDelta.y = 0;
  }
  if (shot.m_iBounce != 0) shot.m_vSpeed.x = x;
  if (shot.m_vSignedSpeed.x != 0) shot.m_vSpeed.x = shot.m_vDelta.x;
}

// ---- What some shots do while they fly, by name

void LeaveGlint(CXShoot& shot) {
  CXFx* glint = LeaveEffect(shot, shoot01, 6, 1);
  if (glint == nullptr) return;
  glint->m_vScale = {0.5f, 0.5f, 0.5f};
  glint->m_bHoldLastFrame = 1;
  glint->m_iDeleteTick = 1;
  glint->SetDeleteAlpha(19);
}

void LeaveSmoke(CXShoot& shot) {
  // Smoke comes on even ticks only, which halves the number of effects.
  if (shot.m_iCurTick % 2 != 0) return;
  CXFx* smoke = LeaveEffect(shot, shoot01, 6, 1);
  if (smoke == nullptr) return;
  smoke->m_bHoldLastFrame = 1;
  smoke->m_iDeleteTick = 5;
  smoke->SetDeleteAlpha(19);
}

// A bat marks every enemy in sight and goes for the last.
void MarkTargets(CXShoot& bat) {
  constexpr float kSight = 1136;
  // Runs until the bat has a target. If nobody is in sight, it tries again on the next tick.
  if (bat.m_iGroup != kGroupPlayerShoot || bat.m_ppTarget[ID_TARGET_MISSILE] != nullptr) return;
  CXPlayer* last = nullptr;
  for (CXObj* object : bat.m_pXObjManager->m_listType[kGroupEnemy]) {
    CXPlayer* unit = object->AsPlayer();
    // Units already marked by another missile are passed over, so two bats do not share a mark.
    if (unit == nullptr || unit->m_fHP == 0 || unit->m_bDamageEnable == 0 ||
        unit->m_bShootCollide == 0 || unit->m_ppTarget[ID_TARGET_MISSILE] != nullptr ||
        glm::length(unit->m_vTransform - bat.m_vTransform) >= kSight)
      continue;
    unit->m_ppTarget[ID_TARGET_MISSILE] = &bat;
    unit->SetPlayerMissileTarget();
    last = unit;
  }
  bat.m_ppTarget[ID_TARGET_MISSILE] = last;
}

// The beam turns with the picture of the one who fires it.
void TurnSphinxBeam(CXShoot& beam) {
  const CXPlayer* parent = beam.m_ppTarget[ID_TARGET_PARENT];
  if (parent == nullptr) return;
  const XRenderDESC& desc = parent->m_XRenderDESC;
  // The first tick of frame 19 in the parent's motion 2 or 3 ends the beam.
  if ((desc.iCurMotion == 2 || desc.iCurMotion == 3) && desc.iAniCurFrame == 19 &&
      parent->m_iFrameTick == 0)
    beam.OnSendMessage(kMessageRelease, &beam);
  const VXSPRITEFRAME* frame = parent->GetCurFrame();
  // The angle is read from the frame's second module, hence the check for more than one. A module
  // turned to 300 turns the beam to 30.
  if (frame != nullptr && frame->nModuleCount > 1)
    beam.m_vRotate.z = static_cast<float>(frame->pVxModule[1].iRotate - 270);
}

// Water that has reached its length soaks the ground.
void SpreadWater(CXShoot& water) {
  // Motions run in pairs, even to the right and odd to the left, and adding 2 keeps the side: 2,
  // 4, 6 or 3, 5, 7. The wet floor is laid once, on tick 199, and the release comes one call after
  // motion 6 or 7 is set.
  constexpr int kWetFloor = 486, kWetKind = 12;
  const int motion = water.m_XRenderDESC.iCurMotion;
  if ((motion == 2 || motion == 3) && water.m_iCurTick == 199) {
    if (CXBox* floor = CXCreateObj::SetBox(kWetFloor)) {
      TakePlace(*floor, water);
      floor->m_vTransform.x += motion == 2 ? 200 : -200;
      floor->m_iBoxType = kWetKind;
      floor->m_bAppear = 1;
      floor->m_iAppearMode = 16;
    }
    water.SetMotion(motion + 2);
  } else if ((motion == 4 || motion == 5) &&
             water.m_XRenderDESC.iAniCurFrame >= water.m_iFrameCount - 1) {
    if (CXFx* end = LeaveEffect(water, motion + 2)) {
      end->m_iDeleteTick = 0;
      end->m_bDeleteAnimationEnd = 0;
    }
    water.SetMotion(motion + 2);
  } else if (motion == 6 || motion == 7) {
    // Cleared before the message, so that the release already finds it off.
    water.m_iLandEffect = 0;
    water.OnSendMessage(kMessageRelease, &water);
  }
}

struct FlightExtra {
  int name;
  void (*step)(CXShoot&);
};
constexpr FlightExtra kExtras[] = {
    {objectName("Shoot-Object-Gun-Sniper"), LeaveGlint},
    {objectName("Shoot-Special-Bat"), MarkTargets},
    {objectName("Shoot-Bazooka"), LeaveSmoke},
    {objectName("Shoot-Grenade"), LeaveSmoke},
    {objectName("SHOOT-SPHINX-LASER"), TurnSphinxBeam},
    {objectName("Shoot-ID_TYPE_BOX_FIREHYDRANT"), SpreadWater},
};

}  // namespace

CXShoot::CXShoot() {
  // These members are inherited, so they can only be set here, after the base constructor has run.
  m_iTypeCollide = 2;
  m_bCollideBox = 1;
  m_bBoxCollideShot = 1;
  m_bAppear = 0;
  m_bDeltaMax = 0;
}

// The order counts: speeds and start values must exist before the first move, and collisions are
// tested at the place the shot has just reached.
void CXShoot::OnTransform() {
  Initialize();
  OnMove();
  OnAttack();
  OnStraight();
  OnMissile();
  OnTrace();
  OnTwist();
  OnRotate();
  OnCollide();
  OnCheck();
}

void CXShoot::Initialize() {
  if (m_iCurTick != 0) return;
  SetBaseSpeed(*this);
  // A shot without HP would count as spent from the start. Attack power gets its default only if
  // no rate is given either.
  if (m_fHP == 0) m_fHP = 1;
  if (m_fAP == 0 && m_fAPRate == 0) m_fAP = 1;
  // A shot that appears later stays hidden, still and harmless until then.
  if (m_iAppearTick != 0) {
    m_bAnimationEnable = 0;
    m_bEnable = 0;
    m_bDamageEnable = 0;
  }
  SetObjSortCountDepthZ(5);
  AddShadow(*this);
  // Has to come before m_vStartPos is saved, so that the beam's start is its muzzle.
  PlaceBeam(*this);
  if (const CXPlayer* owner = m_ppTarget[ID_TARGET_OWNER])
    m_iOwnerMotionStart = owner->m_XRenderDESC.iCurMotion;
  m_vStartPos = m_vTransform;
  m_vSpinStart = m_vSpin;
  m_vCollideStart = m_vCollide;
}

void CXShoot::OnMove() {
  SetAttack();
  SetCollide();
  Roll();
  OnMoveTarget();
  OnMovedItems();
  // The steps above may already have ended the shot; nothing may move it after that.
  if (IsDeactive()) return;
  if (IsJumping()) m_vSpin = m_vSpinStart;
  m_vRotate += m_vSpin;
  if (m_vDelta.x != 0) m_XRenderDESC.m_iFlip = m_vDelta.x < 0 ? 1 : 0;
  OnCurve();
  AddMoveDelta();
  OnVector();
  // Comes after the shot's own movement, because on every followed axis the parent's place
  // replaces it.
  Follow();
  const CXPlayer* owner = m_ppTarget[ID_TARGET_OWNER];
  // Once gained, the chance stays with the shot even if its owner loses it.
  if (owner != nullptr && owner->m_bAttackChance != 0) m_bAttackChance = 1;
  for (const FlightExtra& extra : kExtras)
    if (extra.name == GetNameID()) extra.step(*this);
  // Asked again because an extra, such as the sphinx beam's, may have just released the shot.
  if (!IsDeactive()) OnBoxLaser();
}

// After its last bounce a shot rolls on and comes to rest.
void CXShoot::Roll() {
  bool rests = m_iBounce != 0 && m_iRoll == 0 && m_vRoll.x == 0;
  if (m_vRoll.x != 0) {
    // m_vRoll.x is a size that loses a fifth each tick: 10, 8, 6.4 and so on, down to rest after
    // 31 ticks. The direction comes from the way the shot faces and is reversed while
    // m_bMoveEnable is 0.
    m_vRoll.x *= 0.8f;
    m_vDelta.x = m_vRoll.x * GetRotateY() * (m_bMoveEnable != 0 ? 1.0f : -1.0f);
    rests = rests || m_vRoll.x <= 0.01f;
  }
  if (!rests) return;
  m_vRoll.x = 0;
  m_iBounceCount = 0;
  m_vDelta = {0, 0, 0};
  // Keeps the tick of the first rest; later calls at rest do not move it.
  if (m_iStampTick == 0) m_iStampTick = m_iCurTick;
}

void CXShoot::Follow() {
  const CXPlayer* parent = m_ppTarget[ID_TARGET_PARENT];
  if (parent == nullptr || (parent->m_iGroup != kGroupBox && parent->m_iGroup != kGroupEnemy &&
                            parent->m_iGroup != kGroupPlayer))
    return;
  if (m_vFollow.z != 0) m_vTransform.z = parent->m_vTransform.z + m_vLinkOffset.z;
  if (m_vFollow.x != 0) {
    float way = 1;
    if (m_vFollowFlip.x != 0) {
      m_XRenderDESC.m_iFlip = parent->m_XRenderDESC.m_iFlip;
      way = GetRotateY();
    }
    m_vTransform.x = parent->m_vTransform.x + m_vLinkOffset.x * way;
    // The offset grows by the shot's speed, so it still flies ahead of a moving parent: an offset
    // of 30 at speed 5 is 35 on the next tick.
    m_vLinkOffset.x += std::abs(m_vDelta.x);
  }
  if (m_vFollow.y != 0) m_vTransform.y = parent->m_vTransform.y + m_vLinkOffset.y;
}

void CXShoot::OnAnimation() {
  // A finished shot is no longer animated, but its end must still be carried out.
  if (m_iFinished != 0) return OnDeactive();
  CXObj::OnAnimation();
  OnAnimationShoot();
  if (m_iLifeTicks != 0) m_iLifeArmed = 1;
  int& frame = m_XRenderDESC.iAniCurFrame;
  // A single-frame picture counts as being at its end on every call. The lower limit of 0 keeps an
  // empty motion from giving frame -1.
  if (frame >= m_iFrameCount || m_iFrameCount == 1) {
    frame = m_iHoldLastFrame != 0 ? std::max(m_iFrameCount - 1, 0) : 0;
    if (m_iEndAtLastFrame != 0) m_iLifeArmed = 1;
  }
  OnDeactive();
}

void CXShoot::OnRender2D() {
  if (IsDeactive() || m_bEnable == 0 || m_iFinished != 0) return;
  CXObj::OnRender2D();
  OnDrawColoredAlpha();
  OnDrawDuplicate();
}

void CXShoot::SetInitialAlpha(int limit) {
  m_iFadeIn = 1;
  m_iFadeInLimit = limit;
}

void CXShoot::SetDeleteAlpha(int kind) {
  // A kind of 0 is ignored and does not cancel a fade set earlier.
  if (kind == 0) return;
  m_iFadeOut = 1;
  m_iFadeKind = kind;
}
