/*
 * Turns a blow into what the struck unit does: React looks up the attacker's type and current
 * motion in the table that the constructor fills, then slides the unit, runs the row's own handler
 * or throws it. Throw fills the unit's damage motion, writes the motion to play back through the
 * blow and hands any rise to Lift. SlideOn takes the unit's step from that same damage motion.
 */
#include "battle/units/hits/knock_back.h"

#include "app/surface.h"
#include "battle/id_list.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/game_singletons.h"
#include "data/state_loader.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kMotionRange = 1000;

// Motions must stay below kMotionRange, or two pairs could share a key: attacker 6 with motion 12
// gives 6012.
constexpr int Key(int attacker, int motion) { return attacker * kMotionRange + motion; }

}  // namespace

void Throw(const XBlow& blow, const XKnock& knock) {
  CXPlayer& unit = blow.Unit;
  // Weight scales the value first, then fDir gives it a side: if GetWeight makes 80 of 100, fDir
  // -1 turns it into -80.
  const auto push = [&](float value) { return unit.GetWeight(value) * blow.fDir; };
  unit.m_iLastHitMotion = blow.Attacker.m_XRenderDESC.iCurMotion;
  unit.m_bTurnLock = 1;
  blow.iMotion = knock.iMotion;

  PVRTVec3 goal{0, 0, 0};
  if (knock.fGoal != 0) {
    goal = {unit.m_vTransform.x + push(knock.fGoal), unit.m_vTransform.y, 0};
  }
  const int ticks = knock.XTime.iTicks;
  unit.m_XMotionDamage.Start({push(knock.fVelocity), 0, 0}, {push(knock.fAccel), 0, 0}, goal,
                             knock.XTime.bWeighted
                                 ? static_cast<int>(unit.GetWeightHit(static_cast<float>(ticks)))
                                 : ticks);
  unit.m_fJumpDown = 0;
  if (knock.fRise != 0) {
    Lift(unit, unit.GetWeightJump(knock.fRise), unit.GetWeight(knock.fForward));
  }
  if (knock.iThen != 0) unit.m_iComboMotion = knock.iThen;
}

void Lift(CXPlayer& unit, float rise, float forward) {
  unit.m_fJumpDown = 0;
  unit.m_fJumpUp = 1;
  unit.m_vJumpStep.y = rise;
  unit.m_vSpeed.y = forward;
}

bool IsMovingInAir(const CXPlayer& unit) { return unit.m_vDelta.y != 0 || unit.m_fJumpUp != 0; }

void ThrowUp(const XBlow& blow) {
  constexpr XKnock kInAir{19, 1, 10, 0, Weighted(30), 20, 15};
  constexpr XKnock kOnGround{18, 1, 1, 0, Weighted(30), 20, 20};
  // The test comes before Throw calls Lift, which sets m_fJumpUp. While that stays set, a second
  // blow picks kInAir and starts at velocity 10 instead of 1.
  Throw(blow, IsMovingInAir(blow.Unit) ? kInAir : kOnGround);
}

void StunOnGround(const XBlow& blow) { blow.Unit.OnCreateID(kChildStun); }

void Brand(const XBlow& blow) {
  Throw(blow, {12, 5, 1, 200, {60}});
  AttachFx(blow, "Hero06-Shoot-Fx");
}

void SlideOn(CXPlayer& unit) {
  const XMotionDamage& push = unit.m_XMotionDamage;
  // The half is an integer: with iTickMax 20 the step drops to zero from tick 11. A jumping unit
  // keeps its step, so it isn't halted in mid-air.
  const bool over = push.iTick != 0 && push.iTick > push.iTickMax / 2;
  unit.m_vDelta = over && !unit.IsJumping() ? PVRTVec3{0, 0, 0} : push.vDelta;
}

bool RollFinish(const XBlow& blow, int attack) {
  const XStatePlayer* state = blow.Attacker.m_pXState;
  return state != nullptr &&
         CXSurface::IsRandom(100, static_cast<float>(state->GetAttack(attack)->iFinishStart));
}

CXFx* AttachFx(const XBlow& blow, const char* name) {
  CXPlayer& unit = blow.Unit;
  const int id = CXGameUISingletons::GetInstPtr()->GetObjectNameID(name);
  if (unit.m_pXObjManager == nullptr) return nullptr;
  for (CXObj* obj : unit.m_pXObjManager->m_listType[kGroupFx]) {
    const CXPlayer* fx = obj->AsPlayer();
    // Name and link must both match, so the same effect can still be attached to another unit.
    if (fx != nullptr && fx->GetNameID() == id && fx->m_ppTarget[ID_TARGET_LINK] == &unit) {
      return nullptr;
    }
  }
  CXFx* fx = CXCreateObj::SetFx();
  if (fx == nullptr) return nullptr;
  fx->Create2D(blow.Attacker.m_pXSprite);
  fx->SetMotion(10);
  fx->m_vTransform = unit.m_vTransform;
  fx->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  // A collision box of 80 by 130 gives a scale of 1.2 on both axes; a width of 160 gives 2.4 in x.
  fx->m_vScale.x = unit.m_vCollide.x / 80 * 1.2f;
  fx->m_vScale.y = unit.m_vCollide.y / 130 * 1.2f;
  fx->m_ppTarget[ID_TARGET_LINK] = &unit;
  fx->m_vLinkOffset = {0, 0, -0.001f};
  fx->m_iDeleteTick = 0;
  fx->m_bHoldLastFrame = 1;
  fx->m_bDeleteAnimationEnd = 0;
  fx->m_XRenderDESC.m_iRenderMode = 17;
  fx->SetName(name);
  return fx;
}

void EncaseInIce(CXPlayer& unit, int ticks) {
  constexpr int kIceSheet = 528, kIceMotion = 42;
  XBattleState* scene = GetBattleState();
  CXFx* ice = scene != nullptr ? CXCreateObj::SetFx() : nullptr;
  if (ice == nullptr) return;
  ice->Create2D(scene->SetLoadSpriteBattleShip(kIceSheet));
  ice->SetMotion(kIceMotion);
  ice->m_vTransform = unit.m_vTransform;
  ice->m_vScale = unit.m_vScale * 0.9f;
  ice->m_XRenderDESC.m_iRenderMode = 3;
  ice->m_XRenderDESC.m_fAlpha = 127.5f;
  ice->m_iDeleteTick = ticks;
  ice->m_bHoldLastFrame = 0;
  ice->m_bDeleteAnimationEnd = 0;
  ice->m_ppTarget[ID_TARGET_LINK] = &unit;
  ice->m_vLinkOffset = {0, -unit.m_vCollide.y / 2, -0.15f};
  ice->SetName("Fx-ID_SPRITE_FX_PARTICLE12-ICED");
  ice->m_bSkipModulesBottom = 0;
  ice->m_bJumpCountEnable = 1;
  ice->m_XMotionDamage.vDelta = unit.m_XMotionDamage.vDelta;
}

XReactions::XReactions(std::initializer_list<XReaction> rows) {
  for (const XReaction& row : rows) {
    ForEachID(row.strAttackers, [&](int attacker) {
      // Pairs each attacker with each motion: 2 attackers and 3 motions make 6 entries. emplace
      // keeps what a key already holds, so an earlier row wins over a later one.
      ForEachID(row.strMotions, [&](int motion) { m_rows.emplace(Key(attacker, motion), row); });
    });
  }
}

void XReactions::React(const XBlow& blow) const {
  const auto found =
      m_rows.find(Key(blow.Attacker.m_iType, blow.Attacker.m_XRenderDESC.iCurMotion));
  if (found == m_rows.end()) return;
  const XReaction& row = found->second;
  constexpr XKnock kSlide{12, 5, 1, 100, {20}};
  // Tested first, so a sliding unit gets neither the row's OnBlow nor its own throw.
  if (row.bMaySlide && blow.Unit.IsAttackDamagedSliding()) {
    Throw(blow, kSlide);
  } else if (row.OnBlow != nullptr) {
    row.OnBlow(blow);
  } else {
    Throw(blow, row.XThrow);
  }
}
