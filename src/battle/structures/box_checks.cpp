/*
 * Holds what happens to a structure after it has moved: collision, landing and bouncing, then the
 * checks that end its frame. OnCollide runs before OnCheck, so a landing can start a shake or a
 * bounce that the checks of the same frame pick up. SetJumpCount turns a landing into the next
 * lower bounce and at last into a slide, which OnMoveBase brings to rest. Background pieces take a
 * separate path and skip the other checks. Many timers here are 0 when idle and are started by
 * setting them to 1.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/map_tile.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/move_states.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kGroupPropFront = 13;

// A car runs to and fro on its rail: motions 0 to 7 right, up, left, down, short and long; 8 sways.
void TurnOnRail(CXBox& box) {
  constexpr float kLength = 432, kSway = 4;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion < 0 || motion > 8) return;
  // Half the motion number gives the way and its odd part doubles the length. Motion 3 gives way
  // 1, the y axis and 864 backwards, so from a start of 1000 the car runs between 136 and 1000.
  // Motion 8 sways by 4 along y.
  const int way = motion / 2;
  const bool back = way == 1 || way == 2;
  const float length = motion == 8 ? kSway : kLength * static_cast<float>(motion % 2 + 1);
  const int axis = way % 2 == 0 && motion != 8 ? 0 : 1;
  const float start = box.m_vStartPos[axis];
  const float low = back ? start - length : start;
  float& at = box.m_vTransform[axis];
  const float held = std::clamp(at, low, low + length);
  // Only a car past an end turns. It is put back on the end first, so the next step leads inwards
  // and the speed is not reversed twice.
  if (held == at) return;
  at = held;
  box.m_vSpeed[axis] = -box.m_vSpeed[axis];
}

// A bomb that was thrown lies down and becomes a shot.
void ArmBomb(CXBox& box) {
  // The bomb waits until OnMoveBase has taken up the requested jump; otherwise it would turn into
  // a shot before it was thrown.
  if (box.m_bJumpStart != 0) return;
  const CXPlayer* owner = box.m_ppTarget[ID_TARGET_OWNER];
  if (CXShoot* shoot = CXCreateObj::SetShoot(owner != nullptr ? owner->GetShotID() : kPlayerShot)) {
    shoot->SetCreateID(shoot01, 3);
    shoot->m_vTransform = box.m_vTransform;
    shoot->m_vScale = box.m_vScale;
    shoot->SetName("Shoot-Object-Gun");
    shoot->m_fAP = box.m_fAP;
    shoot->m_fHP = box.m_fHP;
    shoot->m_iHitTiles = 0;
    shoot->m_bCollideBox = 0;
    // With this hit mode EndShot does not release the shot when a structure strikes it.
    shoot->m_iHitMode = kShootHitNone;
    shoot->m_vCollide = {0, 0, 0};
    shoot->m_iMoveState = kMovesAsBoss;
  }
  // The bomb goes even when no shot could be made.
  box.OnSendMessage(kMessageRelease, nullptr);
}

void Settle(CXBox& box) {
  switch (box.m_iBoxType) {
    case ID_TYPE_AIRRAIL:
      if (box.m_iBaseIndex != 0) return;
      TurnOnRail(box);
      // The delta is set after the turn and serves the next frame; ResetMoveDelta leaves it alone
      // for a box that is no bounce object.
      box.m_vDelta = box.m_vSpeed;
      return;
    case ID_TYPE_BOX_WEAPON:
    case ID_TYPE_BOX_OPENBRIDGE:
    case ID_TYPE_BOX_KIND49:
    // These kinds return early and so keep their spin and rotation on the ground.
    case ID_TYPE_BOX_CART: return;
    default: break;
  }
  if (box.GetNameID() == objectName("Box-Ranger-Pink-Bunker-Gun")) return;
  box.m_vSpin = box.m_vRotate = {0, 0, 0};
  if (box.GetNameID() == objectName("Shoot-Object-JokerBomb")) ArmBomb(box);
}

void Turn(CXBox& box) {
  if (box.IsJumping()) {
    // Settle clears the spin on the ground, so it is put back whenever the box is in the air.
    // SetJumpCount clears the stored spin as well, and a thrown box no longer turns after its
    // first counted bounce.
    box.m_vSpin = box.m_vSpinStart;
  } else {
    Settle(box);
  }
  box.m_vRotate += box.m_vSpin;
  // A side's base flies back with its front to the foe.
  if (box.m_vDelta.x != 0 && box.m_bMoveEnable != 0 && !IsSideBase(box.m_iType)) {
    box.m_XRenderDESC.m_iFlip = box.m_vDelta.x < 0;
  }
}

void Shake(CXBox& box) {
  constexpr int kTicks = 10;
  if (box.m_iShakeTick == 0) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  const bool moving = motion == 2 || motion == 3 || (motion >= 20 && motion <= 23);
  const float strength = IsShipModel(box.m_iShipModel) && moving ? 1.0f : 5.0f;
  // Odd ticks push right and even ticks left, by 5, or by 1 for a ship model in one of the moving
  // motions. The tenth call restores the offset to 0.
  box.m_vDrawOffset.x = box.m_iShakeTick % 2 == 0 ? -strength : strength;
  if (++box.m_iShakeTick <= kTicks) return;
  box.m_iShakeTick = 0;
  box.m_vDrawOffset = {0, 0, 0};
}

void RunHitFlash(CXBox& box) {
  // The first check after a hit only counts, the second clears, so the flash lives through one
  // check.
  if (box.m_iBoxHitFlash != 0 && ++box.m_iHitFlashTick > 1) {
    box.m_iBoxHitFlash = box.m_iHitFlashTick = 0;
  }
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (IsPlayerBase(box.m_iType) && motion >= 6 && motion <= 11) box.m_iBoxHitFlash = 0;
}

void ShowDamage(CXBox& box) {
  const float percent = box.GetHPPercent();
  // At 45 percent motion 1 is shown and at 29 motion 2. At 70 or more, and at 0, the motion is
  // left as it is.
  if (percent > 0 && percent < 70) box.SetMotion(percent < 30 ? 2 : 1);
}

// The parts of gun crates keep their look.
bool ShowsDamage(const CXBox& box) {
  if (box.m_iBoxType != ID_TYPE_BOX_WEAPON) return true;
  const int id = box.m_iType;
  return id != 441 && id != 478 && id != 479 && id != 492;
}

// The bunker lasts for a while, then its rider leaves it.
void EndBunker(CXBox& box) {
  CXPlayer*& parent = box.m_ppTarget[ID_TARGET_PARENT];
  if (box.m_iType != 483 || box.GetNameID() != objectName("Box-Ranger-Pink-Bunker") ||
      box.m_iCurTick != box.m_iKindTick || parent == nullptr) {
    return;
  }
  // Both ends of the link are cut before the release, so neither keeps a pointer to the other.
  parent->m_ppTarget[ID_TARGET_PARENT] = nullptr;
  parent = nullptr;
  box.OnSendMessage(kMessageRelease, nullptr);
}

void HoldLift(CXBox& box) {
  constexpr float kHeight = 100;
  float& y = box.m_vTransform.y;
  const float bottom = box.m_vStartPos.y;
  // Smaller y is higher. From a start of 500 the lift is held between 400 and 500, and
  // m_vMoveSpeed.z records the end it passed last: 0 at the top, 1 at the bottom.
  if (y < bottom - kHeight) {
    y = bottom - kHeight;
    box.m_vMoveSpeed.z = 0;
    box.m_vDelta = {0, 0, 0};
  } else if (y > bottom) {
    y = bottom;
    box.m_vMoveSpeed.z = 1;
  }
}

void CheckKind(CXBox& box) {
  switch (box.m_iBoxType) {
    case ID_TYPE_BOX_NORMAL: EndBunker(box); break;
    case ID_TYPE_BOX_BOSSLIFT: HoldLift(box); break;
    case ID_TYPE_BOX_WEAPON:
    case ID_TYPE_BOX_DEFENSETOWER:
    case ID_TYPE_BOX_DEFENSESHIELD:
      if (ShowsDamage(box)) ShowDamage(box);
      break;
    case ID_TYPE_BOX_KIND47:
    case ID_TYPE_BOX_BATTLESHIP: CheckBase(box); break;
    case ID_TYPE_BOX_MECHANIC: box.OnCheckArea(); break;
    default: break;
  }
}

// A structure that fights like a unit counts its locks a second time in a frame, and so is ready
// again twice as fast.
void CheckAttackAction(CXBox& box) {
  if (box.m_pXState != nullptr) return box.OnCheckAttackAction();
  XMoveState& order = box.m_XMoveState;
  // A count of 0 means no lock. With a length of 10 a count begun at 1 rises to 10 and falls back
  // to 0 on the next step.
  if (order.iCount != 0 && ++order.iCount > order.iLength) order.iCount = 0;
}

// Once the boss fights, structures far behind its door go.
bool IsLeftBehind(const CXBox& box) {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr && stage->m_bBossHP != 0 &&
         box.m_vTransform.x < stage->m_vEnemyDoor.x - 270;
}

// The background piece at the end of the same row.
const CXObj* FindLastPiece(const CXBox& box) {
  const CXObj* last = nullptr;
  if (box.m_pXObjManager == nullptr) return nullptr;
  for (const CXObj* piece : box.m_pXObjManager->m_listType[box.m_iGroup]) {
    // Rows are told apart by exact equality of y, so pieces of one row must be moved by identical
    // steps. When the row also moves vertically, the piece must share the x as well.
    if (piece == &box || piece->m_iType != box.m_iType ||
        piece->m_vTransform.y != box.m_vTransform.y ||
        (box.m_vDelta.y != 0 && piece->m_vTransform.x != box.m_vTransform.x)) {
      continue;
    }
    if (last == nullptr || piece->m_vTransform.x > last->m_vTransform.x) last = piece;
  }
  return last;
}

void SoundLanding(CXBox& box) {
  constexpr int kLimited = 1;
  // This test gates the bounce as well as the sound: when it fails, SetJumpCount is not called for
  // this landing.
  if (!CXSurface::IsRandom(100, 30)) return;
  if (box.m_bBounceObject != 0) box.SetJumpCount();
  // The bounce has been counted by now, so a count of 1 means the first bounce, which has a sound
  // of its own.
  box.SetPlayWave(box.m_bBounceObject != 0 && box.m_iBounceCount == 1 ? 21 : 16, -1, 0, kLimited);
}

bool IsThrown(const CXBox& box) {
  if (box.m_iBoxType == ID_TYPE_BOX_KIND34) return box.m_XRenderDESC.iCurMotion == 1;
  return (box.m_iBoxType == ID_TYPE_BOX_DROPPER || box.m_iBoxType == ID_TYPE_BOX_KIND46) &&
         box.m_iBaseIndex != 0;
}

bool IsDeadlyTile(const CXObj* ground) {
  const auto* tile = dynamic_cast<const CXMapTile*>(ground);
  return tile != nullptr && tile->m_iAttribute >= 3 && tile->m_iAttribute <= 6;
}

bool IsDropStop(CXObj* ground) {
  const CXBox* box = ground != nullptr ? ground->AsBox() : nullptr;
  // The range relies on the kinds from ID_TYPE_BOX_KIND49 to ID_TYPE_BOX_KIND51 being neighbours
  // in their numbering.
  return box != nullptr && box->m_iGroup == kGroupBox && box->m_iBoxType >= ID_TYPE_BOX_KIND49 &&
         box->m_iBoxType <= ID_TYPE_BOX_KIND51;
}

}  // namespace

void CXBox::OnCollide() {
  // Upward movement ends the passing of a platform, and this must be known before the tiles are
  // tested.
  if (m_vDelta.y < 0 || m_fJumpUp != 0) m_bPassPlatform = 0;
  OnCollideTile();
  OnCollideBox();
  OnMoveCollide();
}

void CXBox::OnCollideBox() {
  if (m_bSolid == 0) CXPlayer::OnCollideBox();
}

void CXBox::OnCheck() {
  if (IsSideBase(m_iType)) OnCheckFX();
  CheckReleaseTargetLink();
  // A background piece or a stopped box leaves here, so its timers stand still and it is not
  // released by the checks below.
  if (OnCheckBackGnd() || m_bDeadStop != 0) return;
  Turn(*this);
  Shake(*this);
  OnCheckCreateAppear();
  OnCheckReleaseDisappear();
  OnCheckHitCount();
  CheckAttackAction(*this);
  RunHitFlash(*this);
  if (m_iBaseShieldFx != 0) ++m_iBaseShieldFx;
  if (m_iBaseEventTick != 0) ++m_iBaseEventTick;
  CheckKind(*this);
  // The release comes last because the steps above still work on the box.
  if (IsLeftBehind(*this)) OnSendMessage(kMessageRelease, nullptr);
}

// Pieces of an endless background go back to the end of their row. False: this is none.
bool CXBox::OnCheckBackGnd() {
  const bool piece =
      (m_iType == 576 || m_iType == 577) && (m_iGroup == kGroupProp || m_iGroup == kGroupPropFront);
  if (!piece || m_bDeadStop != 0) return false;
  CXGameUIStage* stage = GetGameUIStage();
  if (stage != nullptr && m_vDelta.x < 0 && m_iType == 577) {
    // This is written before the reference is read below, so the piece already measures itself
    // against its own new height.
    stage->m_vBackGndRef.y = stage->m_fWeatherFloor = m_vTransform.y;
  }
  PVRTVec3 reference{0, 0, 0}, offset{0, 0, 0};
  if (stage != nullptr) {
    reference = stage->m_vBackGndRef;
    offset = stage->m_vBackGndPos;
  } else if (m_pXCamera != nullptr && m_pXCamera->m_pTarget != nullptr) {
    reference = m_pXCamera->m_pTarget->m_vTransform;
  }

  const PVRTVec3 &size = m_vCollide, &delta = m_vDelta;
  // A piece one full height below the reference jumps three heights above it. With reference and
  // offset 0, height 100 and a step of 2, it goes from 100 to -296.
  if (delta.y != 0 && m_vTransform.y >= reference.y + size.y) {
    m_vTransform.y = reference.y - 3 * size.y + 2 * delta.y - 2 * offset.y;
  }
  if (delta.x >= 0 || m_vTransform.x > -size.x) return true;
  const CXObj* last = FindLastPiece(*this);
  const PVRTVec3 end = last != nullptr ? last->m_vTransform : PVRTVec3(0, 0, 0);
  // The piece joins the right end of its row, drawn in by two steps. With a width of 640, a step
  // of -3 and the last piece at 640, it lands at 1274. Without another piece the row is taken to
  // end at 0.
  m_vTransform.x = end.x + size.x - 2 * std::fabs(delta.x);
  if (delta.y != 0) {
    m_vTransform.y = end.y - size.y + 4 * std::fabs(delta.y) + reference.y;
  }
  return true;
}

void CXBox::OnCollideLanding(CXObj* ground) {
  SetLanding();
  // A zero landing position means that the box has not landed yet, so the stop below can apply to
  // the first landing only.
  if (m_vLandingPos == PVRTVec3(0, 0, 0)) {
    m_vLandingPos = m_vTransform;
    // Landing on one of these kinds cancels the stop, and the box goes on to the ordinary landing
    // below.
    if (IsDropStop(ground)) m_bStopOnLanding = 0;
    if (m_bStopOnLanding != 0) {
      m_vDelta = {0, 0, 0};
      m_fJumpDown = 0;
      if (IsSideBase(m_iType)) m_iShakeTick = 1;
      return;
    }
  }
  if (IsShipModel(m_iShipModel)) m_iShakeTick = 1;
  SoundLanding(*this);
  if (!IsThrown(*this)) return;
  // This comes after SoundLanding, so the halved height takes effect from the next bounce.
  m_vBounceScale.y = 0.5f;
  // The stamp is set once, after two counted bounces or at once on a tile with attribute 3 to 6.
  if (m_iStampTick == 0 && (m_iBounceCount >= 2 || IsDeadlyTile(ground))) {
    m_iStampTick = m_iCurTick;
  }
}

// Each bounce of a thrown structure is lower and shorter and hurts less; after the last it slides.
void CXBox::SetJumpCount() {
  if (std::fabs(m_vDelta.y) < std::numeric_limits<float>::epsilon()) m_vDelta.y = 0;
  if (m_bBounce == 0) return;
  m_vSpinStart = m_vSpin = m_vRotate = {0, 0, 0};
  // With a maximum of 5 the sixth landing ends the bouncing. The slide starts from the x speed
  // stored at the last bounce, and OnMoveBase slows it down.
  if (++m_iBounceCount > m_iBounceMax) {
    m_bBounce = 0;
    m_iBounceCount = 0;
    m_fBoxSlideSpeed = std::fabs(m_vLandDelta.x);
    m_vDelta = {0, 0, 0};
    return;
  }
  const float count = static_cast<float>(m_iBounceCount);
  const float height = m_vBounceScale.y;
  m_fJumpDirect = m_bMoveEnable != 0 ? GetRotateY() : -GetRotateY();
  m_fJumpUp = 1;
  // At height 1 the first bounce gets a step of 20 and a speed of 5, the second 40 and 2.5, the
  // fifth 100 and 1. The height is a divisor and must not be 0.
  m_vJumpStep.y = 20 / height * count;
  m_vSpeed.y = height * 5 / count;
  // The quarter is taken from the speed stored at set-up, so it does not shrink further with later
  // bounces.
  if (m_ppTarget[ID_TARGET_BOX] != nullptr) m_vSpeed.x = m_vSpeedBase.x * 0.25f;
  m_vDelta.x = m_vSpeed.x * m_fJumpDirect;
  if (m_fWeight > 100) {
    // A weight of 250 divides the x speed by 2.5; weights up to 100 change nothing. Remainders
    // below 0.01 become 0 so that the box does not creep.
    m_vDelta.x /= m_fWeight / 100;
    if (std::fabs(m_vDelta.x) < 0.01f) m_vDelta.x = 0;
  }
  m_vLandDelta.x = std::fabs(m_vDelta.x);
  // An attack power of 40 becomes 20 after one bounce and 10 after two.
  m_fAP *= 0.5f;
}

// The rolling rock breaks on tiles and structures.
void CXBox::OnCollideWall(CXObj* wall) {
  if (m_iBoxType != ID_TYPE_BOX_ICEROCK || GetNameID() != objectName("Shoot-IceRock-Down") ||
      wall == nullptr || (wall->m_iGroup != kGroupTile && wall->m_iGroup != kGroupBox)) {
    return;
  }
  // Only a rock in motion 0 or 1 that does not move vertically breaks. Once motion 2 has begun,
  // further walls do not restart it, and RollRock releases the rock at its end.
  if (m_XRenderDESC.iCurMotion <= 1 && m_vDelta.y == 0 && IsCollideWall(wall)) SetMotion(2);
}
