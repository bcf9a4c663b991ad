/*
 * Turns messages sent to a structure into lost hit points and, at zero, into its destruction.
 * OnSendMessage hands blows to OnGetMsgHit, which drops shielded ones, has IsDamaged fill a damage
 * record, adjusts the result by kind, shows the effects and lowers m_fHP. A fatal blow sends the
 * release message back through OnSendMessage, so that m_pDestroyer is set while Release runs.
 * ResetTargetAP holds the damage scaling by motion, upgrades, type bonus and partners, while the
 * last two methods give the score and detach units from a structure that goes.
 */
#include <algorithm>
#include <cmath>
#include <string>

#include "app/systems.h"
#include "app/transform.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/box_remains.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/hits/death.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/object_names.h"
#include "data/totals.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"

namespace {

// Who stands behind a hit: the attacker itself, or whoever fired the shot.
CXPlayer* GetHitter(CXPlayer& attacker) {
  // A shot gives its owner slot, which may be empty, and other groups give null, so callers check
  // the result.
  if (attacker.IsGroupShoot()) return attacker.m_ppTarget[ID_TARGET_OWNER];
  return attacker.IsGroupPlayer() || attacker.m_iGroup == kGroupBox ? &attacker : nullptr;
}

// A hit on a walker counts for its pilot's shield, which the guard against shields breaks.
void CountShieldHit(const CXBox& box) {
  // The parent slot counts as the pilot for walkers only; for parts made by AddPart it holds the
  // structure they belong to.
  CXPlayer* pilot =
      box.m_iBoxType == ID_TYPE_BOX_MECHANIC ? box.m_ppTarget[ID_TARGET_PARENT] : nullptr;
  if (pilot != nullptr && pilot->m_bCountIceHits != 0) pilot->m_iIceHits = 2;
}

// True means the hit is dropped before any damage is worked out. Heavy shots pass the flash and
// invincibility, except the one named below, but the refill and revival checks stop them too.
bool IsShielded(CXBox& box, CXPlayer& attacker) {
  const CXGameUIStage* stage = GetGameUIStage();
  const bool held = box.m_iHitFlash != 0;  // it is struck every ten ticks at most
  if (attacker.m_bHeavyShoot == 0) {
    // This comes before the invincibility check, so a blow during the flash neither counts as a
    // shield hit nor reaches SetDamagedShoot.
    if (held) return true;
    if (box.m_iInvincible != 0) {
      CountShieldHit(box);
      box.SetDamagedShoot(&attacker);
      return true;
    }
  } else if (attacker.GetNameID() == objectName("Suits19-Shoot-09") &&
             (held || box.m_iInvincible != 0)) {
    return true;
  }
  if (box.m_iHPRefill != 0) return true;
  // While the stage's continue state is set, the base with index 0 takes nothing but the enemy's
  // lightning.
  const bool revived = stage != nullptr && stage->m_iContinueState != 0 && box.m_iBaseIndex == 0;
  return revived && !(attacker.m_iGroup == kGroupEnemyShoot &&
                      attacker.GetNameID() == objectName("eShoot-ID_SPRITE_LIGHTNING"));
}

void StartSilence(int& tick) {
  // A count already running is left alone, so a second strike does not start it over.
  if (tick == 0) tick = 1;
}

void ShowLightningHint(const CXBox& base) {
  constexpr int kHints = 3, kLightningHint = 5;
  XBattleState& scene = *GetBattleState();
  // This is a reference into the save, so the increment below changes the saved options themselves
  // and StoreSave must come after it. Counts 0, 1 and 2 let the hint through; 3 ends it.
  int& shown = GetSave<CXFileIOOptions>()->m_iLightningHint;
  if (base.m_iBaseIndex != 0 || shown >= kHints || scene.m_iTipsTick != 0 ||
      scene.m_bLightningHint != 0) {
    return;
  }
  scene.m_bLightningHint = 1;
  scene.m_iTipsTick = 1;
  scene.m_iTipsKind = kLightningHint;
  ++shown;
  StoreSave<CXFileIOOptions>();
}

// Nuclear bombs and lightning silence the guns and the production of the base's side.
void StrikeByItem(const CXBox& base, const CXPlayer& attacker) {
  XBattleState* scene = GetBattleState();
  // The index check protects the access to m_XBattleGAS below. Blows that are not shots leave
  // here.
  if (scene == nullptr || !attacker.IsGroupShoot() || base.m_iBaseIndex < 0 ||
      base.m_iBaseIndex >= kBattleSides) {
    return;
  }
  XBattleGAS& gas = scene->m_XBattleGAS[base.m_iBaseIndex];
  const bool enemy = attacker.m_iGroup == kGroupEnemyShoot;
  const int name = attacker.GetNameID();
  if (name == (enemy ? objectName("eShoot-ID_SPRITE_NUCLEARBOMB-Exp")
                     : objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp"))) {
    // The bomb and the lightning use separate counts, so one can start while the other is running.
    StartSilence(gas.iProduceStopTick);
  } else if (name == (enemy ? objectName("eShoot-ID_SPRITE_LIGHTNING")
                            : objectName("Shoot-ID_SPRITE_LIGHTNING"))) {
    StartSilence(gas.iProduceStopTick2);
    if (enemy) {
      ShowLightningHint(base);
    } else if (CXRenderCamera* camera = GetCamera(); camera != nullptr && !camera->m_iShakeTick) {
      // A camera that is already shaking is left alone, so lightning hitting again does not
      // restart the shake or the vibration.
      camera->SetCamShake(10, {30, 15, 0});
      camera->SetDeviceVibrate(0.2f);
    }
  }
}

// Where a hit throws up debris: amid the attacker's strike, or its body.
PVRTVec3 GetHitPlace(const CXPlayer& attacker) {
  PVRTVec3 place = attacker.m_vTransform - PVRTVec3(0, attacker.m_vCollide.y / 2, 0);
  // Empty rectangles are skipped and the last filled one wins; with none, the place computed from
  // the body stays.
  for (const PVRTVec4& rect : attacker.m_vAttackRect) {
    if (rect.z == 0 || rect.w == 0) continue;
    // Facing the other way mirrors the rectangle about the attacker. With x 10 and width 40 the
    // centre lies at 30, or flipped at -50 + 20 = -30.
    const float x = attacker.m_XRenderDESC.m_iFlip != 0 ? -rect.x - rect.z : rect.x;
    place = attacker.m_vTransform + PVRTVec3(x + rect.z / 2, rect.y + rect.w / 2, 0);
  }
  return place;
}

void CreditKill(const CXBox& box, CXPlayer& attacker) {
  const int mode = CXGameUIParams::GetInstPtr()->m_iGameMode;
  if (!IsSideBase(box.m_iType) || (mode != MODE_VS && mode != MODE_COMBAT)) return;
  const CXPlayer* killer = GetHitter(attacker);
  // Without a hitter the side is -1, which the range check below rejects before it can index
  // m_iKillCount.
  const int side = killer != nullptr ? GetCreditedSide(*killer) : -1;
  if (side < 0 || side >= kBattleSides) return;
  CXGameUISingletons::GetInstPtr()->m_iKillCount[side] += 100;
  // The kill count goes to either side, but the score only to the player's team in combat mode,
  // and not once the battle is ending.
  if (mode == MODE_COMBAT && IsPlayerTeam(side) && !IsBattleEnding())
    CXGameUIParams::GetInstPtr()->m_iCurrentScore += 1000;
}

void ShakeFromHit(CXBox& box) {
  constexpr int kSound = 46;
  box.m_iShakeTick = 1;
  box.SetPlayWave(kSound);
}

float KeepBounds(float value, float low, float high) {
  return std::min(std::max(value, low), high);
}

// Upgrades of the base strengthen it as it gets weaker.
float GetUpgradeFactor(const CXBox& box, float upgrade) {
  // The weaker the base, the more a level is worth. Level 5 gives 0.9 at 15 percent, 0.95 at 40
  // and 0.99 at 70; from 80 percent up it gives nothing. The lower bounds limit what high levels
  // can save, so level 10 and level 20 both give 0.8 below 20 percent.
  const float percent = box.GetHPPercent();
  if (percent < 20) return KeepBounds(1 - upgrade * 0.02f, 0.8f, 1);
  if (percent < 50) return KeepBounds(1 - upgrade * 0.01f, 0.9f, 1);
  if (percent < 80) return KeepBounds(1 - upgrade * 0.002f, 0.99f, 1);
  return 1;
}

float GetStageFactor(const CXBox& box) {
  // The marks multiply, so with all three set the damage falls to 0.8 * 0.9 * 0.99, about 0.71.
  return (box.m_iBaseHP03 != 0 ? 0.8f : 1) * (box.m_iBaseHP02 != 0 ? 0.9f : 1) *
         (box.m_iBaseHP01 != 0 ? 0.99f : 1);
}

// The second and third attack of a unit do little to structures.
float GetMotionFactor(int motion) {
  return motion == 6 ? 0.6f : motion == 7 || motion == 8 ? 0.3f : 1;
}

float GetFlatBonus(float ap, const CXPlayer& hitter, const CXPlayer& attacker) {
  const bool strong =
      CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_SHARK &&
      ((hitter.m_iGroup == kGroupBox && hitter.m_ppTarget[ID_TARGET_TARGET] != nullptr) ||
       attacker.m_iGroup == kGroupPlayer || attacker.m_iGroup == kGroupPlayerShoot);
  // The bonus grows with the damage up to its limit: 20000 gives 2, or 20 in the strong case.
  return strong ? std::min(ap * 0.001f, 1800.0f) : std::min(ap * 0.0001f, 900.0f);
}

void FlashRed(CXBox& box) {
  constexpr int kRed = 2;
  const int motion = box.m_XRenderDESC.iCurMotion;
  // A player's base in motions 6 to 11 has its flash cleared, not merely left as it was.
  box.m_iBoxHitFlash = IsPlayerBase(box.m_iType) && motion >= 6 && motion <= 11 ? 0 : kRed;
}

void SetCritical(XAttackDamage& record, int grade) {
  // A critical hit replaces the marks for the lowest and highest roll, so the record does not
  // carry both.
  record.m_iCritical = grade;
  record.m_bMinRoll = record.m_bMaxRoll = 0;
}

// The bonus of a hitter's kind against structures, weakened by upgrades and armour.
float GetTypeRate(const CXBox& box, const CXPlayer& hitter, const CXPlayer& attacker,
                  float upgrade) {
  // The first entry is the rate against structures. A structure's own blow earns it, but a shot
  // fired by a structure does not.
  const bool typed = hitter.m_pAttackType && hitter.m_pAttackType[0] != 0 &&
                     !(hitter.m_iGroup == kGroupBox && attacker.IsGroupShoot());
  if (!typed) return 0;
  // Rate 0.5 against level 10 leaves 0.5 - 0.07 = 0.43, and a defence entry of 0.5 halves that to
  // 0.215. The bound at zero keeps upgrades from turning the bonus into a loss. A defence entry of
  // zero means no armour, not a bonus of zero.
  float rate = std::max(hitter.m_pAttackType[0] - upgrade * 0.007f, 0.0f);
  if (box.m_pDefenseType && box.m_pDefenseType[0] != 0) {
    rate = std::max(rate * box.m_pDefenseType[0], 0.0f);
  }
  return rate;
}

}  // namespace

void CXBox::OnSendMessage(int message, CXObj* sender) {
  if (IsDeactive()) return;
  if (message == kMessageHit || message == kMessageField) OnGetMsgHit(message, sender);
  // Only a release goes on to the base class; hits end here.
  if (message != kMessageRelease) return;
  // PlayEndSound and the kind's OnEnd read this during Release. It is cleared afterwards so that
  // no pointer to the sender stays behind.
  m_pDestroyer = sender;
  Release();
  m_pDestroyer = nullptr;
  CXObj::OnSendMessage(message, sender);
}

void CXBox::OnGetMsgHit(int message, CXObj* sender) {
  CXPlayer* attacker = sender != nullptr ? sender->AsPlayer() : nullptr;
  if (attacker == nullptr || IsShielded(*this, *attacker)) return;
  XAttackDamage record;
  record.m_iMessage = message;
  record.m_pAttacker = attacker;
  IsDamaged(attacker, record);
  if (record.m_fAP != 0) m_iHitRecent = 1;
  float ap = record.m_fAP;

  CXPlayer* hitter = GetHitter(*attacker);
  if (m_iBoxType == ID_TYPE_BOX_BATTLESHIP) {
    const float loss = hitter != nullptr ? hitter->m_fHitScore : 0;
    // The hitter's score is taken off the damage, but 2.5 percent of the recorded damage remains:
    // 1000 less 990 would be 10, so 25 is dealt.
    if (loss != 0) ap = std::max(ap - loss, record.m_fAP * 0.025f);
    // This does not depend on the damage, so a strike that deals zero still silences the side.
    StrikeByItem(*this, *attacker);
  }
  if (m_iBoxType == ID_TYPE_BOX_MECHANIC && hitter != nullptr) {
    // The doubling comes first, so the memory below includes it: 400 becomes 800, and 240 is
    // remembered.
    if (attacker->m_iAttackKind == 2) ap *= 2;
    platform::log("fAP, box-mechanic, %.2f", ap);
    hitter->m_fBaseDamageMemory = 0.3f * ap;  // who wears itself out on a walker does a base less
    platform::log("2. fAP, box-mechanic, %.2f", hitter->m_fBaseDamageMemory);
  }

  XDebris debris{
      .fFan = 0.2f, .iHeight = 40, .iHeightSpread = 30, .iSpeed = 20, .iSpeedSpread = 20};
  const PVRTVec3 place = GetHitPlace(*attacker);
  // The debris keeps a pointer to the local place, which is valid only until this method returns.
  if (!IsShipModel(m_iShipModel)) debris.pPlace = &place;
  switch (m_iBoxType) {
    case ID_TYPE_BOX_DROPPER:
    case ID_TYPE_BOX_FIREHYDRANT:
    case ID_TYPE_BOX_KIND46: ShakeFromHit(*this); break;
    case ID_TYPE_BOX_KIND47:
    case ID_TYPE_BOX_THROWCRATE:
    case ID_TYPE_BOX_BATTLESHIP:
      m_iShakeTick = 1;
      if (IsSideBase(m_iType)) {
        // When HitBase returns false the hit ends here, without the debris, the flash or the loss
        // of hit points below.
        if (!HitBase(*this, *attacker, record, ap, debris)) return;
      } else {
        debris.fScale = m_iType == 493 ? 1.0f : 0.5f;
        debris.iCount = m_iType == 493 ? 6 : 3;
      }
      ScatterDebris(*this, debris);
      SetPlayWave(6);
      break;
    case ID_TYPE_BOX_KIND34:
      // The crate turns the way its attacker faces, then shares the default sound.
      m_XRenderDESC.m_iFlip = attacker->m_XRenderDESC.m_iFlip;
      [[fallthrough]];
    default: SetPlayWave(6); break;
  }

  if (ap != 0) m_iHitFlash = 1;  // a blow's later ticks deal nothing and keep nobody else off
  m_fHP -= ap;
  if (m_fHP > 0) return;
  // Exactly zero matters: LeaveBunker takes any other value, even a negative one, for a bunker
  // still whole.
  m_fHP = 0;
  m_iShakeTick = 0;
  m_vDrawOffset = {0, 0, 0};
  CreditKill(*this, *attacker);
  // Going through the message instead of calling Release directly is what records the destroyer.
  OnSendMessage(kMessageRelease, attacker);
}

// What the side's state makes of a hit. Without a record only the first half counts.
void CXBox::ResetTargetAP(float& ap, CXObj* sender, XAttackDamage* record) {
  constexpr float kMaxAP = 1800;
  CXPlayer* attacker = sender != nullptr ? sender->AsPlayer() : nullptr;
  if (attacker == nullptr) return;
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  int motion = attacker->IsGroupPlayer() ? attacker->m_XRenderDESC.iCurMotion : 0;
  const CXPlayer* hitter = GetHitter(*attacker);
  if (CXShoot* shoot = attacker->AsShoot()) {
    // A shot counts with the motion its owner was in at the start, not with what the owner does
    // now.
    motion = shoot->m_iOwnerMotionStart;
    if (shoot->m_iHitMode != kShootHitNone && shoot->m_bHeavyShoot == 0) {
      // Such a shot is spent by this call, even when no record is passed. The hitter was looked up
      // above, before the release.
      shoot->OnSendMessage(kMessageRelease, shoot);
    }
  }
  ap *= GetMotionFactor(motion);

  const float upgrade = GetPartLevel(*this, kPartLife);
  // Enemy bases outside team battles use their stage marks, and upgrades do not count in this
  // step.
  if (IsEnemyBase(m_iType) && params.m_iBattleTeamMode == 0) {
    ap *= GetStageFactor(*this);
  } else if (ap != 0 && upgrade != 0) {
    ap *= GetUpgradeFactor(*this, upgrade);
  }
  if (record == nullptr) return;
  // From here on a hitter is needed, so an attacker with nobody behind it stands for itself.
  if (hitter == nullptr) hitter = attacker;

  const float bonus = GetFlatBonus(ap, *hitter, *attacker);
  // The bonus is taken from the damage before the limit, and later factors may exceed the limit. A
  // plain hit of 50000 becomes 1800 + 5 = 1805, and a type rate of 0.2 makes it 2166.
  ap = std::min(ap, kMaxAP) + bonus;
  if (const float rate = GetTypeRate(*this, *hitter, *attacker, upgrade); rate != 0) {
    if (hitter->m_iGroup == kGroupBox) FlashRed(*this);
    ap += ap * rate;
  }
  if (hitter->m_fDamagedAP != 0) {
    // With a value of 0.5, damage of 1000 becomes 1500, and motion 7 raises that to 1875.
    ap += ap * hitter->m_fDamagedAP;
    if (motion == 7) ap *= 1.25f;
    if (motion == 8) ap *= 1.3f;
    SetCritical(*record, 2);
    FlashRed(*this);
  }

  const int mode = params.m_iGameMode;
  const bool teams = mode == MODE_VS || mode == MODE_COMBAT || mode == MODE_COLONY;
  const int partners = CountPartners(m_iBaseGroup);
  if (partners != 0) ap *= partners == 1 ? 0.7f : 0.5f;
  // The other side's field is full, and the base still stands.
  const bool besieged =
      m_pXObjManager != nullptr && m_pXObjManager->m_bSideLimit[m_iBaseGroup != kGroupEnemy] != 0;
  // The limit is read at index 0 for a base of the enemy group and at 1 for others. A hit already
  // critical is left out, so the two bonuses do not add up and grade 2 is not lowered to 1.
  if (besieged && motion == 6 && !teams && record->m_iCritical == 0) {
    SetCritical(*record, 1);
    ap *= 1.5f;
  }
}

void CXBox::CreateScore(CXObj* killer, float x, float y, float w, float h) {
  const CXPlayer* unit = killer != nullptr ? killer->AsPlayer() : nullptr;
  // A missing killer counts as the player's side, and a player's shot counts only while it has an
  // owner.
  const bool own =
      killer == nullptr || killer->m_iGroup == kGroupPlayer ||
      (killer->m_iGroup == kGroupPlayerShoot && unit->m_ppTarget[ID_TARGET_OWNER] != nullptr);
  if (!own) return;
  // If no effect can be had, only the text is lost; the result and the quests below still count.
  if (CXFx* text = CXCreateObj::SetFx()) {
    text->m_vTransform = m_vTransform + PVRTVec3(x + w / 2, y + h / 2, -0.5f);
    text->m_vDelta.y = -0.5f;
    // The points shown are the full hit points, not the last blow. A structure of 2500 shows 2500
    // and adds 2.5 to the result.
    text->SetFont(std::to_string(static_cast<unsigned>(CXTransform::RoundOff(m_fFullHP))));
    text->SetFontTitle("SCORE");
    text->m_fFontSize = 75;
    text->m_fFontSizeBase = 60;
    text->m_iFontType = 1;
    text->m_iFontID = 4;
    text->m_vFontColor = {1, 0.85098f, 0};
    text->m_iDeleteTick = 30;
    text->SetDeleteAlpha(19);
  }
  if (CXGameUIStage* stage = GetGameUIStage())
    stage->m_XGameResult.fKillScore += m_fFullHP * 0.001f;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  AddTo(game.m_XQuest[1].iCounter, 1);
  AddTo(game.m_XQuest[4].iCounter, 1);
}

// Release calls this when m_iReleaseWord1 is zero, so that living units tied to this structure do
// not go on using it after it has gone.
void CXBox::ResetBoxParamObjects() {
  if (m_pXObjManager == nullptr) return;
  for (int group : {kGroupPlayer, kGroupEnemy, kGroupBox, kGroupItem}) {
    for (CXObj* obj : m_pXObjManager->m_listType[group]) {
      CXPlayer* unit = obj->AsPlayer();
      if (unit != nullptr && unit != this && unit->m_fHP != 0 &&
          unit->m_ppTarget[ID_TARGET_BOX] == this) {
        unit->ResetBoxParam(this);
      }
    }
  }
}
