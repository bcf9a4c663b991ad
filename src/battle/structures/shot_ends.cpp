/*
 * Ends a shot: cuts the links to it, then leaves effects, follow-up shots and a fading copy of its
 * picture. Release clears the links and calls SetReleaseFX, which tries the sheet table first and
 * the name table second, with kDefaultEnd for names that have no row. Some follow-up shots get
 * names that have rows of their own, so ends chain: a meteor leaves an explosion, and the
 * explosion leaves a fire. The flight code prepares values used here, above all m_iEndBurst and
 * m_vAppearDelta, before it releases the shot.
 */
#include <algorithm>

#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/shot_debris.h"
#include "battle/structures/shot_make.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

// What shots leave when they end: by their sheet, else by their name. Many also leave a fading copy
// of their last picture.

namespace {

constexpr int kCopyFade = 16;

// ---- The shared sheets of shots

struct SheetEnd {
  int sheet, motion;  // motion of the shot
  int effect;
  float scale;
};
constexpr SheetEnd kSheetEnds[] = {
    {583, 0, 3, 1},    {583, 1, 3, 1.4f}, {583, 2, 3, 1.8f}, {587, 0, 3, 1},  {587, 1, 3, 1.4f},
    {587, 2, 3, 1.8f}, {586, 2, 4, 1},    {586, 3, 4, 1},    {588, 0, 3, 1},  {588, 1, 4, 1},
    {588, 2, 5, 1},    {589, 0, 17, 1},   {590, 0, 16, 1},   {590, 3, 17, 1}, {591, 0, 3, 1},
    {591, 1, 3, 1},    {591, 2, 3, 1},    {591, 4, 3, 1},
};

// A result of true means the end is settled, and SetReleaseFX then skips both the name table and
// the fading copy. That holds even when no row matches the motion, in which case only the sound
// plays.
bool EndBySheet(CXShoot& shot) {
  constexpr int kFlash = 584, kNamed = 585, kRanger = 590;
  const int sheet = shot.m_pXSprite != nullptr ? shot.m_pXSprite->iID : 0;
  // Sheet 585 lies inside the range but is left to the name table. A shot without a sprite counts
  // as sheet 0 and goes there too.
  if (sheet < 583 || sheet > 591 || sheet == kNamed) return false;
  const int motion = shot.m_XRenderDESC.iCurMotion;
  if (sheet == kFlash) {
    if (CXFx* flash = LeaveEffect(shot, motion)) {
      flash->m_XRenderDESC.m_iRenderMode = 11;
      flash->m_iDeleteTick = 0;
      flash->m_bHoldLastFrame = 1;
    }
    return true;
  }
  for (const SheetEnd& row : kSheetEnds)
    if (row.sheet == sheet && row.motion == motion) LeaveEffect(shot, row.effect, row.scale);
  PlayLimited(shot, 18);
  // This one also leaves a live shot with 1 HP, besides the effect from the table.
  if (sheet == kRanger && shot.GetNameID() == objectName("Shoot-Ranger-Pink-AB"))
    if (CXShoot* blast = LeaveShot(shot, 2, 0.8f)) blast->m_fHP = 1;
  return true;
}

// ---- Explosions, which are shots themselves

CXShoot* Explode(CXShoot& shot, int sheet, int motion, float scale) {
  CXShoot* blast = LeaveShot(shot, 0, scale);
  if (blast == nullptr) return nullptr;
  // The old bitmap is dropped before Create2D sets the new sheet, and the motion is chosen last
  // because it belongs to that sheet.
  blast->m_pBitmap = nullptr;
  blast->Create2D(sheet);
  blast->SetMotion(motion);
  blast->m_fHP = blast->m_fFullHP = 1;
  // Explosions leave boxes alone by default. Callers that want boxes struck turn this on again
  // afterwards.
  blast->m_bCollideBox = 0;
  blast->m_XRenderDESC.m_iFlip = 0;
  return blast;
}

// The sound is a template argument so that a row of kNamedEnds can hold a plain function pointer.
template <int sound>
void Blast(CXShoot& shot) {
  Explode(shot, fx_particle16, 18, 1.2f);
  PlayLimited(shot, sound);
}

void ThrownEnd(CXShoot& shot) {
  // An object that ends at attack step 0 breaks into pieces. At a later step it stays in one piece
  // as an effect that fades.
  if (shot.m_iAttackStep == 0) return LeaveWreck(shot);
  if (CXFx* rest = LeaveEffect(shot, 1)) {
    rest->m_iDeleteTick = 1;
    rest->SetDeleteAlpha(19);
    rest->m_bDamageEnable = 1;
    rest->m_bCollideTile = 1;
  }
}

void IcicleEnd(CXShoot& shot) { LeaveEffect(shot, 2); }

void LeaveBurst(CXShoot& shot) {
  CXPlayer* burst = shot.OnCreateID(kChildBlast);
  if (burst == nullptr) return;
  burst->m_vTransform = shot.m_vTransform;
  burst->m_vTransform.z -= kInFront;
}

void RangerGunEnd(CXShoot& shot) {
  CXShoot* blast = Explode(shot, 589, 2, 1);
  if (blast == nullptr) return;
  blast->m_bCollideBox = 1;
  // The blast inherits the range and the owner, so its hits still turn the victim towards the one
  // who fired.
  blast->m_fMaxDistance = shot.m_fMaxDistance;
  blast->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
}

void NinjaEnd(CXShoot& shot) {
  LeaveBurst(shot);
  CXShoot* blast = Explode(shot, 586, 1, 1);
  if (blast == nullptr) return;
  blast->m_bCollideBox = 1;
  blast->m_fMaxDistance = shot.m_fMaxDistance;
  blast->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
  blast->SetName("Shoot-Ninja-AC02");
}

void NinjaStunEnd(CXShoot& shot) {
  if (CXShoot* stun = LeaveShot(shot, 156)) {
    stun->SetCreateAttackCollide();
    stun->m_fHP = 1;
    stun->m_bAreaCheck = 0;
    stun->SetName("Shoot-Small-Stun");
  }
  PlayLimited(shot, 29);
}

void Hero08End(CXShoot& shot) {
  if (CXShoot* blast = Explode(shot, fx_particle16, 18, 2.2f)) {
    TakeHitWords(*blast, shot);
    blast->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
    blast->SetName("Hero08-Shoot-03");
  }
  // The sound does not depend on the blast, so it plays even when no shot could be made.
  PlayLimited(shot, 49);
}

void FireEnd(CXShoot& shot) {
  if (CXShoot* fire = LeaveShot(shot, 10, 1.2f)) {
    fire->m_fHP = 1;
    fire->m_bCollideBox = 0;
    TakeHitWords(*fire, shot);
    fire->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
    fire->SetName("Shoot-AttackEnemy-Fire");
  }
  PlayLimited(shot, 49);
}

// ---- Strikes from the sky: impact, blast, fire

void Shake(const CXShoot& shot, int ticks, float seconds) {
  CXRenderCamera* camera = shot.m_pXCamera;
  // Only shots of the player's side shake the camera, and a shake that is still running is not
  // restarted.
  if (shot.m_iGroup != kGroupPlayerShoot || camera == nullptr || camera->m_iShakeTick != 0) return;
  camera->SetCamShake(ticks, {30, 15, 0});
  camera->SetDeviceVibrate(seconds);
}

void DressStrike(CXShoot& strike, const CXShoot& shot) {
  TakeHitWords(strike, shot);
  strike.m_bAreaCheck = 0;
  strike.m_bHeavyShoot = 1;
}

CXShoot* LeaveImpact(CXShoot& shot, const PVRTVec3& at) {
  CXShoot* impact = LeaveShot(shot, 0, 0.8f);
  if (impact == nullptr) return nullptr;
  impact->m_pBitmap = nullptr;
  impact->Create2D(fx_particle30);
  impact->SetMotion(9);
  // The impact is placed on the floor line whatever height the shot ended at.
  impact->m_vTransform = {at.x, kFloorLine, at.z - kInFront};
  impact->m_vDelta = {shot.GetRotateY(), -2, 0};
  DressStrike(*impact, shot);
  impact->m_iAttackEffect = 0;
  return impact;
}

void MeteorEnd(CXShoot& shot) {
  PVRTVec3 at = shot.m_vTransform;
  // The flight code ends a meteor while it is still up to four ticks of fall above the floor, so
  // the strike is moved three ticks further along its path. A sideways speed of 12 moves it 36
  // units.
  at.x += shot.m_vDelta.x * 3;
  if (CXFx* crater = LeaveEffect(shot, 1)) crater->m_vTransform = {at.x, kFloorLine, at.z};
  if (CXShoot* impact = LeaveImpact(shot, at)) {
    impact->m_iLandEffect = 1;  // the fire
    // The name has two uses: it gives the impact its explosion damage in the hit code, and it
    // selects MeteorFire when the impact itself ends. The latter also needs m_iLandEffect to be
    // set.
    impact->SetName(shot.m_iGroup == kGroupPlayerShoot ? "Shoot-ID_SPRITE_METEOR-Exp"
                                                       : "eShoot-ID_SPRITE_METEOR-Exp");
  }
  PlayLimited(shot, 49);
  Shake(shot, 10, 0.2f);
}

// Lighter than MeteorEnd: the impact lies straight below the end point, with no crater, no shake
// and no explosion name.
void Hero46MeteorEnd(CXShoot& shot) {
  LeaveImpact(shot, shot.m_vTransform);
  PlayLimited(shot, 49);
}

void MeteorFire(CXShoot& shot) {
  const bool player = shot.m_iGroup == kGroupPlayerShoot;
  XBattleState* scene = GetBattleState();
  // The sheets of the fire belong to the battle state, so without one no shot is made at all.
  CXShoot* fire = scene != nullptr ? LeaveShot(shot, 0, 2.5f) : nullptr;
  if (fire == nullptr) return;
  fire->m_pBitmap = nullptr;
  fire->Create2D(scene->m_pXWindowSprite[player ? kSheetMeteorPlayer : kSheetMeteorEnemy]);
  fire->SetMotion(2);
  fire->m_vTransform.y = kFloorLine;
  fire->m_iLifeTicks = 360;
  fire->SetInitialAlpha(17);
  fire->SetDeleteAlpha(19);  // added to bright ground, as 3 does, flames would be white
  // With these off the fire ignores tiles, boxes and other shots. Units can still be struck, since
  // they go by m_iHitUnits.
  fire->m_bCollideBox = fire->m_bShootCollide = fire->m_iHitShots = 0;
  fire->m_iEndAtLastFrame = 0;
  fire->m_bSkipModulesBottom = 0;
  DressStrike(*fire, shot);
  // The hit code knows the fire by this name and sets its damage to a thousandth of the unit's
  // full HP.
  fire->SetName(player ? "Shoot-ID_SPRITE_METEOR-Fire" : "eShoot-ID_SPRITE_METEOR-Fire");
}

void NuclearEnd(CXShoot& shot) {
  const bool player = shot.m_iGroup == kGroupPlayerShoot;
  if (CXShoot* blast = LeaveShot(shot, 1, 3)) {
    blast->m_bSkipModulesBottom = 0;
    DressStrike(*blast, shot);
    // Under this name a hit takes about the whole HP of a unit, and other shots that it touches
    // are released.
    blast->SetName(player ? "Shoot-ID_SPRITE_NUCLEARBOMB-Exp" : "eShoot-ID_SPRITE_NUCLEARBOMB-Exp");
  }
  platform::log("%sShoot-ID_SPRITE_NUCLEARBOMB, %.2f %.2f", player ? "" : "e", shot.m_fAP,
                shot.m_fHP);
  PlayLimited(shot, 49);
  Shake(shot, 15, 0.5f);
}

// ---- Heroes

void DressRain(CXShoot& drop, const CXShoot& shot) {
  drop.m_bShootCollide = 0;
  drop.m_iOwnerMotion = shot.m_XRenderDESC.iCurMotion;
  drop.m_iAttackKind = 2;
  drop.m_bAreaCheck = 0;
  drop.m_bHideBottom = 1;
  TakeHitWords(drop, shot);
}

void RainEnd(CXShoot& shot) {
  constexpr int kDrops = 2;
  const bool crowded = IsFieldCrowded();
  shot.m_iAttackEffect = 0;
  for (int i = 0; i < kDrops; ++i) {
    CXShoot* drop = LeaveShot(shot, crowded ? 9 : 10);
    if (drop == nullptr) break;
    drop->m_iNoShadow = crowded ? 1 : 0;
    // The depth is spread over 560 to 659.
    drop->m_vTransform.z = static_cast<float>(600 - 40 + RandomBelow(100));
    // Drops fall at 20 to 24 per tick and drift by at most 3 to either side.
    drop->m_vDelta = {static_cast<float>(RandomBelow(7) - 3) * shot.GetRotateY(),
                      static_cast<float>(RandomBelow(5) + 20), 0};
    drop->m_bRotateDelta = 1;
    // This comes after the speed has been set, since the drop is to be turned along its flight.
    drop->SetRotateDelta();
    // OnAttack and OnCollide both return early without this flag, so a falling drop neither hurts
    // nor lands on tiles. The flight rule for its name ends it at the floor.
    drop->m_bDamageEnable = 0;
    drop->m_iEndAtLastFrame = 0;
    // Needed for the splash: SetReleaseFX leaves nothing when this is 0, and the name set below
    // selects SplashEnd.
    drop->m_iLandEffect = 1;
    DressRain(*drop, shot);
    drop->SetName("Hero11-Shoot-03");
  }
  PlayLimited(shot, 18);
}

void SplashEnd(CXShoot& shot) {
  CXShoot* splash = LeaveShot(shot, 11, 1.5f);
  if (splash == nullptr) return;
  splash->m_vTransform.y = kFloorLine;
  DressRain(*splash, shot);
  if (IsFieldCrowded()) splash->m_bEnable = 0;
  splash->SetName("Hero11-Shoot-04");
}

void Hero40End(CXShoot& shot) {
  if (CXFx* rest = LeaveEffect(shot, 11, 0.7f)) rest->m_bHoldLastFrame = 1;
}

void LeaveCrater(CXShoot& shot, int motion, int frame) {
  CXFx* crater = LeaveEffect(shot, motion);
  if (crater == nullptr) return;
  crater->m_XRenderDESC.iAniCurFrame = frame;
  // The shot's speed is already zero by now, because StopAt clears it before the release.
  // StopWithDrift keeps the last speed in m_vAppearDelta, and this uses it to move the crater one
  // tick onward.
  crater->m_vTransform.x += shot.m_vAppearDelta.x;
  crater->m_vTransform.y = kFloorLine;
  crater->m_bHoldLastFrame = 1;
  crater->m_iDeleteTick = 1;
  crater->m_bReleaseUnits = 1;
  crater->SetDeleteAlpha(19);
}

void Hero49End(CXShoot& shot) {
  if (CXShoot* blast = LeaveShot(shot, 31, 1.774f)) {
    blast->m_vTransform.x += shot.m_vAppearDelta.x;
    blast->m_vTransform.y = kFloorLine;
    TakeHitWords(*blast, shot);
    blast->m_bAttackChance = 1;
    blast->m_bAreaCheck = 0;
    blast->m_ppTarget[ID_TARGET_OWNER] = shot.m_ppTarget[ID_TARGET_OWNER];
    blast->SetName("Hero49-Shoot-03");
  }
  LeaveCrater(shot, 11, 0);
}

void Hero49ThrowEnd(CXShoot& shot) {
  // The flight code clears m_iEndBurst when the shot comes down on the floor, so a crater appears
  // only there. One of two frames is drawn at random.
  if (shot.m_iEndBurst == 0) LeaveCrater(shot, 41, RandomBelow(2));
}

// This changes the ending shot itself. LeaveCopy runs after the end function and takes the shot's
// current motion, so the copy shows motion 1.
void SetCopyMotion(CXShoot& shot) { shot.SetMotion(1); }

// The thrown unit is itself again.
void GrabEnd(CXShoot& shot) {
  CXPlayer* unit = shot.m_ppTarget[ID_TARGET_PARENT];
  if (unit == nullptr) return;
  // HoldUnit switched the unit off while it was held, and the hand can end in the middle of that.
  unit->m_bEnable = 1;
  // The rate is reset with the old state as argument, so the state may be cleared only after this
  // call.
  unit->ResetAPRate(unit->m_iBusterState);
  unit->m_iBusterState = 0;
  Protect(*unit, 90);
}

// The unit must not keep a pointer to a shield that has ended.
void ShieldEnd(CXShoot& shot) {
  if (CXPlayer* unit = shot.m_ppTarget[ID_TARGET_PARENT])
    unit->m_ppTarget[ID_TARGET_SHIELD] = nullptr;
}

void DefaultEnd(CXShoot& shot) {
  if (shot.m_iEndEffect != 0 && !IsFieldCrowded()) LeaveBurst(shot);
}

// ---- By name. A fade of 0: no copy.

struct NamedEnd {
  int name;
  // May be null, in which case the row only asks for a copy.
  void (*end)(CXShoot&);
  int fade = 0;
  float copySpeed = 0;  // of the shot's
};
// SetReleaseFX reads the whole table without stopping, so if a name stood here twice the later row
// would win.
constexpr NamedEnd kNamedEnds[] = {
    {objectName("Shoot-Object-Throw"), ThrownEnd},
    {objectName("Shoot-Icicle-Down"), IcicleEnd},
    {objectName("Shoot-Bazooka"), Blast<29>},
    {objectName("Shoot-Bazooka-Explosion"), Blast<37>},
    {objectName("Shoot-Grenade"), Blast<21>},
    {objectName("Shoot-Ranger-Gun"), RangerGunEnd},
    {objectName("Shoot-Ninja-AC"), NinjaEnd},
    {objectName("Shoot-Ninja-Stun"), NinjaStunEnd},
    {objectName("Hero02-Shoot"), nullptr, kCopyFade},
    {objectName("Hero03-Shoot-Missile"), nullptr, kCopyFade},
    {objectName("Hero03-Shoot-02"), nullptr, kCopyFade},
    {objectName("Hero05-Shoot"), nullptr, kCopyFade},
    {objectName("Hero07-Shoot"), nullptr, kCopyFade},
    {objectName("Hero08-Shoot"), nullptr, kCopyFade},
    {objectName("Hero08-Shoot-02"), Hero08End, kCopyFade},
    {objectName("Shoot-ID_SPRITE_METEOR"), MeteorEnd},
    {objectName("eShoot-ID_SPRITE_METEOR"), MeteorEnd},
    {objectName("Shoot-ID_SPRITE_METEOR-Exp"), MeteorFire},
    {objectName("eShoot-ID_SPRITE_METEOR-Exp"), MeteorFire},
    {objectName("Hero11-Shoot-02"), RainEnd},
    {objectName("Hero11-Shoot-03"), SplashEnd, kCopyFade},
    {objectName("Hero40-Shoot02"), Hero40End},
    {objectName("Hero46-Shoot03"), Hero46MeteorEnd},
    {objectName("Suits19-Shoot-09"), GrabEnd},
    {objectName("Hero11-Shoot-01"), nullptr, kCopyFade},
    {objectName("Hero49-Shoot-02"), Hero49End},
    {objectName("Hero44-Shoot"), nullptr, 10, 0.7f},
    {objectName("Shoot-Attack_Shield01"), ShieldEnd},
    {objectName("Shoot-ID_SPRITE_NUCLEARBOMB"), NuclearEnd},
    {objectName("eShoot-ID_SPRITE_NUCLEARBOMB"), NuclearEnd},
    {objectName("Hero34-Shoot29"), SetCopyMotion, kCopyFade},
    {objectName("Hero34-Shoot30"), SetCopyMotion, kCopyFade},
    {objectName("Hero34-Shoot31"), SetCopyMotion, kCopyFade},
    {objectName("Hero34-Shoot21"), SetCopyMotion, kCopyFade},
    {objectName("Hero34-Shoot32"), SetCopyMotion, kCopyFade},
    {objectName("Enemy305-Shoot01"), nullptr, 10, 0.7f},
    {objectName("Shoot-AttackEnemy07"), FireEnd, kCopyFade},
};
// The 0 is never compared with a name: this row is the starting value of the search.
constexpr NamedEnd kDefaultEnd{0, DefaultEnd, kCopyFade};

// How the picture's own modules fade decides how its copy does.
int FadeOfPicture(CXShoot& shot, int fade) {
  // A missing frame or a reversed module range gives a count of 0, and the count is never larger
  // than the frame's own module count.
  const VXSPRITEFRAME* frame = shot.GetCurFrame();
  const int count =
      frame != nullptr ? std::clamp(frame->iModuleEnd - frame->iModuleFirst, 0, frame->nModuleCount)
                       : 0;
  XRenderDESC& desc = shot.m_XRenderDESC;
  for (int i = 0; i < count; ++i) {
    // The first module with a code in either range decides. Code 2003 gives render mode and fade
    // 8, while code 3200 gives alpha 200 and fade 3. The result is written into the shot's own
    // render description as well.
    const int code = frame->pVxModule[i].iCode;
    if (code >= 2000 && code <= 2999) {
      desc.m_iRenderMode = desc.m_iModuleMode = fade = code - 2000 + 5;
      break;
    }
    if (code >= 3000 && code <= 3999) {
      desc.m_fAlpha = static_cast<float>(code - 3000);
      desc.m_iRenderMode = desc.m_iModuleMode = fade = 3;
      break;
    }
  }
  // A shot that is already drawn in mode 3 fades in mode 3, whatever its row asks for.
  return desc.m_iRenderMode == 3 ? 3 : fade;
}

}  // namespace

void CXShoot::LeaveCopy(int fade, float speed) {
  if (IsFieldCrowded()) return;
  CXFx* copy = LeaveEffect(*this, m_XRenderDESC.iCurMotion);
  if (copy == nullptr) return;
  // A speed of 0, the default in the table, leaves the copy standing where the shot ended.
  copy->m_vDelta = m_vDelta * speed;
  copy->m_vRotate = m_vRotate;
  copy->m_bHoldLastFrame = 1;
  copy->m_iDeleteTick = 1;
  copy->m_bReleaseUnits = 1;
  // This has to precede the copying of m_XRenderDESC below, because FadeOfPicture may change the
  // shot's mode and alpha.
  copy->SetDeleteAlpha(FadeOfPicture(*this, fade));
  if (m_iEndBurst == 0) return;
  // A shot that ends in a burst overrides the speed from the table: its copy drifts on with a
  // fifth of the shot's speed and spin.
  copy->m_vDelta = m_vDelta * 0.2f;
  copy->m_vRotateSpeed = m_vSpin * 0.2f;
  copy->m_XRenderDESC = m_XRenderDESC;
}

void CXShoot::SetReleaseFX() {
  if (m_iLandEffect == 0 || EndBySheet(*this)) return;
  // The thrown axe leaves a copy only in the air.
  if (GetNameID() == objectName("Hero49-Shoot02")) {
    Hero49ThrowEnd(*this);
    if (m_iEndBurst != 0) LeaveCopy(10, 0.7f);
    return;
  }
  // The end function runs before the copy is made, so what it changes on the shot shows in the
  // copy.
  const NamedEnd* row = &kDefaultEnd;
  for (const NamedEnd& entry : kNamedEnds)
    if (entry.name == GetNameID()) row = &entry;
  if (row->end != nullptr) row->end(*this);
  if (row->fade != 0) LeaveCopy(row->fade, row->copySpeed);
}

void CXShoot::Release() {
  if (IsDeactive()) return;
  // The link runs both ways. The partner's side is cleared first, while the pointer to it is still
  // there.
  if (CXPlayer*& linked = m_ppTarget[ID_TARGET_MISSILE]) {
    linked->m_ppTarget[ID_TARGET_MISSILE] = nullptr;
    linked = nullptr;
  }
  // Units keep a pointer to the shot in ID_TARGET_HITSHOOT. Clearing it on the opposing side keeps
  // them from following a shot that has ended.
  const int opponents = m_iGroup == kGroupEnemyShoot ? kGroupPlayer : kGroupEnemy;
  if (m_pXObjManager != nullptr)
    for (CXObj* object : m_pXObjManager->m_listType[opponents])
      if (CXPlayer* unit = object->AsPlayer();
          unit != nullptr && unit->m_ppTarget[ID_TARGET_HITSHOOT] == this)
        unit->m_ppTarget[ID_TARGET_HITSHOOT] = nullptr;
  if (m_iHitMode == 2) PlayLimited(*this, 14);
  SetReleaseFX();
}
