/*
 * Gives the special boxes of a battle their behaviour: platforms that give way, cars on rails, a
 * breakable bridge with its barrier, lifts, icicles, conveyors and an escorted cart. The functions
 * are reached through the rule tables at the end, which pair a set-up step with a running step
 * and, for the bridge, an end step. The boxes carry all state themselves, in general counters such
 * as m_iKindTick, m_iKindStep and m_iBaseIndex, whose meaning changes from kind to kind. Several
 * kinds wait for a motion of their owner before they start, and the cart shares its speed with its
 * follower through the stage.
 */
#include <algorithm>
#include <cmath>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_parts.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/shoot.h"
#include "data/map_loader.h"
#include "data/object_names.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/render_base_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr float kFallSpeed = 20;
constexpr float kFrontDepth = 600.15f, kBackDepth = 599.8f;
constexpr int kBarrier = 207;  // variant of the ice bridge's second part

// Overwrites the whole start position, x and y included, so it belongs in set-up, before the box
// has moved.
void SetDepth(CXBox& box, float depth) {
  box.m_vTransform.z = depth;
  box.m_vStartPos = box.m_vTransform;
}

void SetUpFloor(CXBox& box) { SetDepth(box, kBackDepth); }

// ---- Platforms that give way

void LeaveCrumb(const CXBox& box) {
  CXFx* crumb = LeaveFx(box, 3 + RandomBelow(2), 0.1f);
  if (crumb == nullptr) return;
  const PVRTVec3& size = box.m_vCollide;
  // Subtracting half the width centres the random offset on the box. Down is positive y here, so
  // the next line moves the crumb up.
  crumb->m_vTransform.x += RandomWithin(size.x) - size.x / 2;
  crumb->m_vTransform.y -= RandomWithin(size.y / 2);
  crumb->m_vDelta = {0, kFallSpeed, 0};
  crumb->SetDeleteAlpha(19);
  crumb->m_iDeleteTick = 1;
  crumb->m_bHoldLastFrame = 1;
  crumb->m_bDamageEnable = 1;
}

// Wears off while somebody stands on it: three stages of six frames.
void Crumble(CXBox& box) {
  constexpr int kStageFrames = 6;
  // Uses up the flag that RunCrumbling tests. Unless it is set again, the next call does nothing,
  // so wear stops when nobody stands here.
  box.m_bStepped = 0;
  if (box.m_iCurTick % 5 == 0) LeaveCrumb(box);
  const int motion = box.m_XRenderDESC.iCurMotion;
  // A count of six moves the box from motion 0 to 1, six more to 2, and a third six releases it:
  // 18 in all, because the count starts over at every stage.
  if (motion < 0 || motion > 2 || box.m_iStepCount < kStageFrames) return;
  box.m_iStepCount = 0;
  if (motion < 2) {
    box.SetMotion(motion + 1);
    return;
  }
  if (CXPlayer* maker = box.m_ppTarget[ID_TARGET_OWNER]) maker->m_iAttackStep = 1;
  box.OnSendMessage(kMessageRelease, nullptr);
}

// The first step on it makes it fall, a little later.
void ComeLoose(CXBox& box) {
  // Unlike Crumble this leaves m_bStepped set, so one step is enough to keep the count going. The
  // old value is tested: the picture changes on the 15th call and the box comes loose on the 21st.
  const int tick = box.m_iKindTick++;
  if (tick == 14) {
    box.SetMotion(1);
    box.m_iShakeTick = 1;
  }
  if (tick != 20) return;
  box.m_vCarry = {1, 1, 1};
  box.m_bCollideTile = box.m_bCollideBox = 0;
  box.m_iCollideType = 2;
  // The new box type belongs with kAirRail, whose Fall looks for the same m_iType 489.
  // m_iAttackStep is set to 1 below because Fall counts on from there.
  box.m_iBoxType = ID_TYPE_AIRRAIL;
  box.m_iBaseIndex = 1;
  box.m_iAttackStep = 1;
}

// Type 489 falls as a whole; the other types wear away in stages.
void RunCrumbling(CXBox& box) {
  if (box.m_bStepped == 0) return;
  box.m_iType == 489 ? ComeLoose(box) : Crumble(box);
}

// Ordinary rail cars share these rules and leave at once. For a loosened platform m_iAttackStep
// runs from 1, so 14 calls only set the speed and the 15th leaves the dust and releases the box.
void Fall(CXBox& box) {
  constexpr int kTicks = 15;
  if (box.m_iType != 489) return;
  box.m_vDelta.y = kFallSpeed;
  if (box.m_iAttackStep++ != kTicks) return;
  if (CXFx* dust = LeaveFx(box, 1)) {
    dust->m_vDelta = {0, kFallSpeed, 0};
    dust->SetDeleteAlpha(19);
    dust->m_iDeleteTick = 20;
    dust->m_bHoldLastFrame = 1;
    dust->m_bDamageEnable = 1;
    if (const CXPlayer* hero = box.GetFollowed()) {
      // The dust turns one way when the followed hero is to the right of the box, and the other
      // way when he is to the left or level with it.
      dust->m_vRotateSpeed.z = hero->m_vTransform.x > box.m_vTransform.x ? 2.0f : -2.0f;
    }
  }
  box.OnSendMessage(kMessageRelease, nullptr);
}

// ---- Cars on rails

void SetUpRail(CXBox& box) {
  // One row serves two neighbouring motions: motion 5 gives 5 / 2 = 2, the row that runs left at
  // 8. Motion 8 has the last row to itself and creeps down at 1 with no offset.
  struct XRail {
    PVRTVec3 vSpeed, vOffset;
  };
  constexpr XRail kRails[] = {{{8, 0, 0}, {-27, 13.5f, 0}},
                              {{0, -8, 0}, {0, 27, 0}},
                              {{-8, 0, 0}, {27, 13.5f, 0}},
                              {{0, 8, 0}, {0, -27, 0}},
                              {{0, 1, 0}, {0, 0, 0}}};
  const int motion = box.m_XRenderDESC.iCurMotion;  // short and long ways in each direction
  // The upper bound keeps the index within the five rows. With another motion the box keeps the
  // speed and offset it came with.
  if (motion >= 0 && motion <= 8) {
    box.m_vDelta = kRails[motion / 2].vSpeed;
    box.m_vLinkOffset = kRails[motion / 2].vOffset;
  }
  box.m_iCollideType = 2;
  SetDepth(box, kFrontDepth);
  // Must follow the table lookup, so that m_vSpeed holds the speed just chosen.
  box.m_vSpeed = box.m_vDelta;
  box.m_bBounceObject = 0;
  box.m_bJumpEnable = 0;
}

// ---- The ice bridge: a boss breaks it and raises a barrier on it

void SetUpBridge(CXBox& box) {
  CXBox* part = AddPart(box, 454, {0, 0, -0.1f});
  if (part == nullptr) return;
  part->SetMotion(4);
  part->m_vCollide.y = 162;
  part->m_iBoxType = ID_TYPE_BOX_ICEBRIDGEPART;
  // This mark makes SetUpBarrier and RunBarrier act on the part; they pass over bridge parts
  // without it.
  part->m_iBaseIndex = kBarrier;
}

void LeaveSplinter(const CXBox& box) {
  CXFx* splinter = LeaveFx(box, 3);
  if (splinter == nullptr) return;
  const PVRTVec3& size = box.m_vCollide;
  // Spreads splinters across the full width and upwards over the full height, by chance just in
  // front of or just behind the bridge.
  splinter->m_vTransform +=
      PVRTVec3(RandomWithin(size.x) - size.x / 2, RandomWithin(size.y) - size.y,
               RandomBelow(2) == 0 ? -0.1f : 0.1f);
  splinter->m_XRenderDESC.m_iFlip = RandomBelow(2);
}

// m_iKindStep is both latch and clock. Motion 362 of the boss sets it to 1, and from then on it
// counts even if the boss changes motion, though it pauses while there is no owner. Each counted
// call leaves a splinter. With motion 0 at the start, step 31 shows the cracked picture and step
// 61 takes the HP and releases the bridge.
void RunBridge(CXBox& box) {
  constexpr int kStageTicks = 30;
  const CXPlayer* boss = box.m_ppTarget[ID_TARGET_OWNER];
  if (boss == nullptr) return;
  if (boss->m_XRenderDESC.iCurMotion == 362 && box.m_iKindStep == 0) box.m_iKindStep = 1;
  if (box.m_iKindStep == 0) return;
  LeaveSplinter(box);
  const int motion = box.m_XRenderDESC.iCurMotion;
  const int step = box.m_iKindStep++;
  if (motion == 0 && step > kStageTicks) box.SetMotion(1);
  if (motion == 1 && step > 2 * kStageTicks) {
    box.m_fHP = 0;
    box.OnSendMessage(kMessageRelease, &box);
  }
}

void EndBridge(CXBox& box) {
  // The bridge stops carrying and blocking before its broken picture is made, so this holds even
  // when no effect can be created.
  box.m_bDamageEnable = box.m_bCollideBox = box.m_bSolid = 0;
  CXFx* bridge = LeaveBroken(box, 2, "Fx-ID_TYPE_BOX_ICEBRIDGE");
  if (bridge == nullptr) return;
  bridge->m_vCollide.x /= 2;
  bridge->m_bDamageEnable = 1;
  bridge->m_fJumpDown = 180;
}

// kAppears is 0, so a step counter left at zero would read as appearing. SetUpBarrier therefore
// has to store kIdle.
enum BarrierStep { kIdle = -1, kAppears = 0, kVanishes = 1 };

void SetUpBarrier(CXBox& box) {
  if (box.m_iBaseIndex != kBarrier) return;
  box.m_iKindStep = kIdle;
  // The barrier starts switched off; RunBarrier enables it on the trigger but lets it take part in
  // damage only once it has fully appeared.
  box.m_bDamageEnable = box.m_bEnable = 0;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion == 0) box.m_vLinkOffset = {0, 0, 0};
  if (motion == 1) box.m_vLinkOffset = {6, 0, 0};
  if (motion != 2) return;
  box.m_vLinkOffset = {-14, 0, 0};
  box.m_vCollide.x = 540;
}

// It fades in by render modes 5 to 20, stands, and fades out the same way.
void RunBarrier(CXBox& box) {
  // m_iKindTick is the clock, with 0 for stopped. The trigger sets it to 1 and the same call
  // already counts on, so fading out begins on the 900th call, the trigger's own included. A new
  // trigger meanwhile starts the fade and the clock again.
  constexpr int kTicks = 900, kFirstMode = 5, kLastMode = 19;
  if (box.m_iBaseIndex != kBarrier) return;
  int& mode = box.m_XRenderDESC.m_iModuleMode;
  if (IsTriggerAt(box, 366, 1)) {
    box.m_iKindTick = 1;
    box.m_bEnable = 1;
    box.m_iKindStep = kAppears;
    mode = kFirstMode;
  }
  // Mode 0 means no fade is under way. Otherwise the mode moves on every fifth tick: 15 steps from
  // 5 to 20 when appearing and 15 from 19 to 4 when vanishing, about 75 ticks each way.
  const bool steps = mode != 0 && box.m_iCurTick % 5 == 0;
  if (box.m_iKindStep == kAppears && steps && ++mode > kLastMode) {
    box.m_iKindStep = kIdle;
    mode = 0;
    box.m_bDamageEnable = 1;
  } else if (box.m_iKindStep == kVanishes && steps && --mode < kFirstMode) {
    box.m_iKindStep = kIdle;
    mode = 0;
    // Damage stays enabled through the whole fade-out and ends here, together with the barrier
    // itself.
    box.m_bDamageEnable = box.m_bEnable = 0;
    box.ResetBoxParamObjects();
  }
  if (box.m_iKindTick == 0 || ++box.m_iKindTick <= kTicks) return;
  box.m_iKindTick = 0;
  box.m_iKindStep = kVanishes;
  mode = kLastMode;
}

// ---- Spikes and the rolling rock

void SetUpSpikes(CXBox& box) {
  // Other boxes under these rules, the rolling rock among them, keep their offset.
  if (box.m_iType != 491) return;
  constexpr PVRTVec3 kOffsets[] = {{27, 54, 0}, {-27, 54, 0}, {27, 0, 0}, {27, 54, 0}};
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion >= 0 && motion <= 3) box.m_vLinkOffset = kOffsets[motion];
}

void RollRock(CXBox& box) {
  // In the air the rock keeps the sideways speed it has; on the ground its move speed is put back
  // at every call.
  if (box.GetNameID() == objectName("Shoot-IceRock-Down") && !box.IsJumping()) {
    box.m_vDelta.x = box.m_vMoveSpeed.x;
  }
}

// ---- What a boss moves: the hot floor goes up and down, two others only change their look

void SetUpLift(CXBox& box) {
  // This holds a direction, not a speed: 1 is down and -1 is up. RunLift turns it round.
  box.m_vMoveSpeed.y = 1;
  if (box.m_iBoxType == ID_TYPE_BOX_BOSSLIFT) SetDepth(box, kBackDepth);
  if (box.m_iBoxType == ID_TYPE_BOX_KIND20) {
    box.m_XRenderDESC.iAniCurFrame = RandomBelow(box.m_iFrameCount);
  }
}

// The random frame is written after SetMotion, so it decides where the new motion starts. It keeps
// neighbouring boxes from moving in step.
void PlayFrom(CXBox& box, int motion) {
  box.SetMotion(motion);
  if (box.m_iBoxType == ID_TYPE_BOX_KIND20) {
    box.m_XRenderDESC.iAniCurFrame = RandomBelow(box.m_iFrameCount);
  }
}

// Works in two halves: first the direction is settled from owner, trigger and clock, then it is
// turned into movement for the lift or a motion for the others. KIND20 goes to -1 on its trigger
// and returns to 1 when its clock passes 900; the others turn round at each trigger. Without an
// owner the direction is 1.
void RunLift(CXBox& box) {
  constexpr int kTicks = 900;
  const bool lift = box.m_iBoxType == ID_TYPE_BOX_BOSSLIFT;
  const bool timed = box.m_iBoxType == ID_TYPE_BOX_KIND20;
  float& direction = box.m_vMoveSpeed.y;
  if (box.m_ppTarget[ID_TARGET_OWNER] == nullptr) {
    direction = 1;
  } else if (timed && IsTriggerAt(box, 366, 1)) {
    direction = -1;
    box.m_iKindTick = 1;
  } else if (!timed && IsTriggerAt(box, 366, 10)) {
    direction = -direction;
  }
  if (timed && direction < 0 && box.m_iKindTick != 0 && ++box.m_iKindTick > kTicks) {
    box.m_iKindTick = 0;
    direction = 1;
  }
  // A lift on its way down stands still while m_vMoveSpeed.z is set; on its way up that value has
  // no effect.
  box.m_vDelta.y = !lift || (direction > 0 && box.m_vMoveSpeed.z != 0) ? 0 : direction;
  if (lift) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  // A change of direction during motion 1 or 3 is not answered at once. The box has to reach
  // motion 2 or 0 before it turns.
  if (direction < 0 && motion == 0) PlayFrom(box, 1);
  if (direction > 0 && motion == 2) PlayFrom(box, 3);
}

// ---- Icicles

// The delay, in steps of 30 frames, comes from the map.
void SetUpIcicle(CXBox& box) { box.m_iBaseIndex = box.m_iMapValue - 2000; }

void DropIcicle(const CXBox& box) {
  CXShoot* icicle = CXCreateObj::SetShoot(kEnemyShot);
  if (icicle == nullptr) return;
  icicle->Create2D(box.m_pXSprite);
  icicle->SetMotion(1);
  icicle->m_vScale = box.m_vScale;
  icicle->SetCreateAttackCollide();
  icicle->m_vTransform = box.m_vTransform - PVRTVec3(0, 0, 0.15f);
  icicle->m_vDelta = {0, 30, 0};
  const CXPlayer* hero = box.GetFollowed();
  // The damage follows the hero's full HP: 500 HP make it 50. Without a hero the box's own power
  // is used.
  icicle->m_fAP = hero != nullptr ? 0.1f * hero->m_fFullHP : box.m_fAP;
  icicle->SetName("Shoot-Icicle-Down");
  // CXShoot's constructor turns box collision on. The icicle starts at the place of the box that
  // drops it, so it is turned off here.
  icicle->m_bCollideBox = 0;
  icicle->m_iHitTiles = 1;
  icicle->m_iHitMode = kShootHitNone;
}

void RunIcicle(CXBox& box) {
  constexpr int kCycleTicks = 450;
  if (box.m_ppTarget[ID_TARGET_OWNER] == nullptr) return;
  if (IsTriggerAt(box, 366, 1)) box.m_iKindTick = 1;
  // A map value of 2002 gives a delay of 2, so the match comes at tick 61, sixty calls after the
  // trigger. Adding 5 puts the following matches 150 ticks apart, at 211 and 361.
  if (box.m_iKindTick != 0 && box.m_iKindTick++ == box.m_iBaseIndex * 30 + 1) {
    box.m_iBaseIndex += 5;
    box.m_iKindStep = 1;
  }
  const XRenderDESC& look = box.m_XRenderDESC;
  // m_iKindStep stays set until the cycle ends, so an icicle falls whenever motion 0 comes to its
  // last frame. The frame tick limits that to the frame's start.
  if (box.m_iKindStep != 0 && look.iCurMotion == 0 && box.m_iFrameTick == 0 &&
      look.iAniCurFrame == box.m_iFrameCount - 1) {
    DropIcicle(box);
  }
  // Ends the cycle and waits for a new trigger. SetUpIcicle has to run again because the matches
  // above have raised the delay.
  if (box.m_iKindTick <= kCycleTicks) return;
  box.m_iKindStep = box.m_iKindTick = 0;
  box.m_XRenderDESC.iAniCurFrame = 0;
  SetUpIcicle(box);
}

// ---- Conveyors; m_vJumpStep.x is their direction

void SetUpConveyor(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  // Even motions run left and odd ones right.
  if (motion >= 0 && motion <= 3) box.m_vJumpStep.x = motion % 2 == 0 ? -1.0f : 1.0f;
}

void SetUpSandConveyor(CXBox& box) {
  if (box.m_iMapValue == 2000) {
    box.m_vJumpStep.x = -1;
  } else if (box.m_iMapValue == 2001) {
    box.m_vJumpStep.x = 1;
  } else {
    // Any other map value is reported and leaves the direction as it was.
    CXRenderDebugTest::MessageBoxEXC("ID_TYPE_CONVEYORSAND");
  }
}

// ---- Places that send units over an obstacle, and the line below the stage

void SetUpEnemyJump(CXBox& box) {
  // Without a map value the box keeps the m_iBaseIndex its maker gave it.
  if (box.m_iMapValue == 0) return;
  box.m_iBaseIndex = box.m_iMapValue;
  platform::log("ID_TYPE_BOX_ENEMYJUMP %d", box.m_iBaseIndex);
}

void SetUpDeadLine(CXBox& box) {
  SetDepth(box, kBackDepth);
  if (CXBox* stop = AddBlock(box, {0, 0, 0}, {324, 54})) {
    stop->m_iBoxType = ID_TYPE_BOX_DEADLINEPART;
  }
  platform::log("1. case ID_TYPE_BOX_DEADLINE: %.2f, %.2f / %d %d", box.m_vTransform.x,
                box.m_vTransform.y, box.m_XRenderDESC.iCurMotion, box.m_XRenderDESC.iAniCurFrame);
}

// ---- The cart that the player's side brings to the goal

void SetUpCart(CXBox& box) {
  // The follower shares these rules but gets no pads.
  if (box.m_iBoxType != ID_TYPE_BOX_CART) return;
  box.SetAttack();
  box.SetCollide();
  constexpr int kJumpPad = 450;
  for (int side : {-1, 1}) {
    CXBox* pad = AddPart(box, kJumpPad, {0, 108, 0.001f});
    if (pad == nullptr) continue;
    pad->m_vCollide.y = 162;
    // Half of both widths puts the pad edge to edge with the cart: a pad of 100 and a cart of 300
    // give 200 to either side. The left pad gets index 1 and the right one -1, each pointing at
    // the cart.
    pad->m_vLinkOffset.x = static_cast<float>(side) * (pad->m_vCollide.x + box.m_vCollide.x) / 2;
    pad->m_iBaseIndex = -side;  // they jump onto it
  }
}

// Effects count too, so the stage is not cleared while one is still to be seen on the field.
bool IsFieldEmpty(CXObjManager& manager, float width) {
  for (int group : {kGroupEnemy, kGroupMap, kGroupBox, kGroupFx}) {
    if (manager.GetListCount(group, {0, width}) != 0) return false;
  }
  return true;
}

void MoveCart(CXBox& box, CXGameUIStage& stage) {
  constexpr float kSpeed = 5, kDesignWidth = 1136, kView = 1080;
  const CXGames* games = GetGames();
  CXRenderCamera* camera = box.m_pXCamera;
  if (games == nullptr || games->m_pXMapLoader == nullptr || camera == nullptr) return;
  const CXMapLoader& map = *games->m_pXMapLoader;
  const float width = static_cast<float>(map.m_iTileX) * map.m_fTileSize;
  const float x = box.m_vTransform.x;
  const bool closed = camera->m_fAreaRight != 0;  // the way is fought for
  // The front edge decides, not the middle. The stage is cleared only when the way is open, the
  // battle is not already ending and the field is empty.
  if (x + box.m_vCollide.x / 2 > stage.m_vStageClearPos.x && !closed && !IsBattleEnding() &&
      IsFieldEmpty(*box.m_pXObjManager, width)) {
    stage.m_iStageClearTick = 1;
  }
  // With a right limit of 3000 the cart stops once it is past 1920 and goes on when the limit is
  // lifted.
  const bool stops = IsBattleEnding() || (closed && x > camera->m_fAreaRight - kView);
  box.m_vDelta.x = stops ? 0 : kSpeed;
  // Once the stage is being cleared, the shared speed and the camera's left limit stay frozen,
  // although the cart itself may roll on.
  if (stage.m_iStageClearTick != 0) return;
  stage.m_fCartSpeed = box.m_vDelta.x;
  camera->m_fAreaLeft = x - kDesignWidth;
}

// Enemies that wait at the line push it back while the cart stands.
void MoveFollower(CXBox& box, const CXGameUIStage& stage) {
  if (box.m_iBaseIndex != 0) return;
  const bool pushed = box.m_iWaitCount != 0 && stage.m_fCartSpeed == 0;
  box.m_vDelta.x = pushed && stage.m_iGameOverTick == 0 ? -3.0f : 0;
  // The count is good for one call, so waiting units must be counted anew for the push to go on.
  box.m_iWaitCount = 0;
}

void RunCart(CXBox& box) {
  CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr) return;
  if (box.m_iBoxType == ID_TYPE_BOX_CART) {
    MoveCart(box, *stage);
  } else {
    MoveFollower(box, *stage);
  }
}

}  // namespace

// The slots are set-up, run and end, in that order; nullptr marks a step the kind does without.
const BoxRules kCrumbleBox{nullptr, RunCrumbling, nullptr};
const BoxRules kIceBridge{SetUpBridge, RunBridge, EndBridge};
const BoxRules kConveyor{SetUpConveyor, nullptr, nullptr};
const BoxRules kConveyorSand{SetUpSandConveyor, nullptr, nullptr};
const BoxRules kIceBridgePart{SetUpBarrier, RunBarrier, nullptr};
const BoxRules kFloorBox{SetUpFloor, nullptr, nullptr};
const BoxRules kAirRail{SetUpRail, Fall, nullptr};
const BoxRules kIceRock{SetUpSpikes, RollRock, nullptr};
const BoxRules kBossLift{SetUpLift, RunLift, nullptr};
const BoxRules kEnemyJump{SetUpEnemyJump, nullptr, nullptr};
const BoxRules kIcicle{SetUpIcicle, RunIcicle, nullptr};
const BoxRules kDeadLine{SetUpDeadLine, nullptr, nullptr};
const BoxRules kCartBox{SetUpCart, RunCart, nullptr};
