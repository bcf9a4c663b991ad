// What the ridden vehicle does in the frames of its attacks.

#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/structures/shoot.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/game_player.h"
#include "data/sheet_ids.h"

namespace {

// Units of other types leave SetVehicleAttack01 at once.
constexpr int kVehicle = 638;

// The sound plays even if no shot can be had; the smoke is made only after a shot was.
void FireCannon(CXPlayer& vehicle, float ahead) {
  vehicle.SetPlayWave(3);
  CXShoot* shot = CXCreateObj::SetShoot(vehicle.GetShotID());
  if (shot == nullptr) return;
  const float facing = vehicle.GetRotateY();
  shot->SetCreateID(shoot01, 0);
  // The whole offset is scaled by the vehicle's x scale, so the muzzle stays in place on a larger
  // one. Facing 1, ahead 150 and scale 2 give 300 ahead and 110 up.
  shot->m_vTransform = vehicle.m_vTransform + PVRTVec3(facing * ahead, -55, 0) * vehicle.m_vScale.x;
  shot->m_vDelta.x = facing * 50;
  shot->m_vScale = vehicle.m_vScale;
  shot->m_iLifeTicks = 30;
  shot->m_fAP = CXGameUIPlayer::GetAbilitiesAP(&vehicle, -1);
  shot->SetName("Shoot-Object-Hit");
  if (CXPlayer* smoke = vehicle.OnCreateID(kChildRoller)) {
    // The smoke drifts against the firing direction.
    smoke->m_vDelta = {facing * -20, 15, 0};
    smoke->m_vTransform.y -= vehicle.m_vCollide.y / 2;
  }
}

void DropShot(CXPlayer& vehicle) {
  vehicle.SetPlayWave(8);
  CXShoot* shot = CXCreateObj::SetShoot(vehicle.GetShotID());
  if (shot == nullptr) return;
  // This shot is drawn from the vehicle's own sheet and starts at the vehicle's position, without
  // a speed being set here.
  shot->Create2D(vehicle.m_pXSprite);
  shot->SetMotion(365);
  shot->SetCreateAttackCollide();
  shot->m_vTransform = vehicle.m_vTransform;
  shot->m_vScale = vehicle.m_vScale;
  shot->m_XRenderDESC.m_iFlip = vehicle.m_XRenderDESC.m_iFlip;
  shot->m_fAP = CXGameUIPlayer::GetAbilitiesAP(&vehicle, -1);
  shot->m_iLifeTicks = 0;
  shot->m_iHitTiles = 0;
  shot->m_bCollideBox = 0;
  shot->m_iLandEffect = 0;
  shot->m_iHitMode = kShootHitNone;
  shot->SetName("Shoot-Object-Down");
}

// A jump attack hangs in the air while it strikes.
void JumpOn(CXPlayer& vehicle, float speed, int lastStill) {
  const int frame = vehicle.m_XRenderDESC.iAniCurFrame;
  vehicle.m_vDelta.x = speed;
  // With lastStill at 2, frames 0 to 2 keep their height and frame 3 onwards falls at 25.
  vehicle.m_vDelta.y = frame <= lastStill ? 0.0f : 25.0f;
  if (frame == 0) vehicle.m_fJumpUp = vehicle.m_fJumpDown = 0;
}

}  // namespace

void CXPlayer::SetVehicleAttack01() {
  // A vehicle in dead stop still acts while m_bControl is set.
  if (m_iType != kVehicle || (m_bDeadStop != 0 && m_bControl == 0)) return;
  const int frame = m_XRenderDESC.iAniCurFrame;
  // A frame can last several ticks; testing for tick 0 gives one shot per listed frame.
  const bool starts = m_iFrameTick == 0;
  const float facing = GetRotateY();
  switch (m_XRenderDESC.iCurMotion) {
    case 6:
      if (starts && (frame == 2 || frame == 4 || frame == 6)) FireCannon(*this, 150);
      break;
    case 7: m_vDelta.x = frame == 0 || frame == 7 || frame == 8 ? 0 : facing * 30; break;
    case 38:
    case 42:
      // Cleared on each call in these motions, so the vehicle stays where it is while it strikes.
      m_vDelta = {0, 0, 0};
      m_fJumpUp = m_fJumpDown = 0;
      if (m_XRenderDESC.iCurMotion == 42 && frame == 14 && starts) DropShot(*this);
      break;
    case 61:
      // The sign of the jump is dropped, and facing alone gives the direction. A jump with
      // m_fJumpDirect at 0 comes straight down.
      JumpOn(*this, std::fabs(m_fJumpDirect) * 20 * facing, 2);
      if (starts && (frame == 1 || frame == 3 || frame == 5)) FireCannon(*this, 220);
      break;
    case 107: JumpOn(*this, facing * 10, 5); break;
    default: break;
  }
}
