#pragma once

#include "battle/objects/obj.h"
#include "battle/units/unit_attack.h"
#include "battle/units/unit_collide.h"
#include "battle/units/unit_draw.h"
#include "battle/units/unit_hits.h"
#include "battle/units/unit_life.h"
#include "battle/units/unit_motion_words.h"
#include "battle/units/unit_move.h"
#include "battle/units/unit_stats.h"
#include "battle/units/unit_suits.h"
#include "battle/units/unit_timers.h"

class CXGameUIJoyStick;
struct XAttackDamage;
struct XStateAttack;

// Every fighting unit, and the base of everything else on the field that fights, moves or is hit:
// structures, shots, effects, vehicles, equipment, camera objects and map tiles. The words of a
// unit stand in one plain record per topic; its operations are grouped by source file.
class CXPlayer : public CXObj,
                 public XUnitLife,
                 public XUnitStats,
                 public XUnitSuits,
                 public XUnitMove,
                 public XUnitMotionWords,
                 public XUnitCollide,
                 public XUnitAttack,
                 public XUnitHits,
                 public XUnitTimers,
                 public XUnitDraw {
 public:
  CXPlayer();
  ~CXPlayer() override;
  CXPlayer* AsPlayer() override { return this; }

  // The frame of a unit, in this order: OnTransform runs them all. Classes that derive from the
  // unit put their own steps in place of these.
  void OnTransform() override;
  virtual void Initialize();  // works in the first frame only
  virtual void OnMove();
  virtual void OnAttackCollide();
  virtual void OnCollide();
  virtual void OnArmsPlayer() {}
  virtual void OnRotate();
  void OnCheck() override;
  void OnRender2D() override;
  void OnAnimation() override;  // also ends deaths and starts revivals: draw even without a screen

  // Steps of OnMove
  virtual void OnMovePlayer();
  virtual void OnMoveBase();
  virtual void OnAttack();
  virtual void OnMoveAnimation();
  virtual void OnMoveJump();
  void AddMoveDelta() override;
  virtual void OnVector();
  virtual void OnMoveAI();
  virtual void OnMoveControl();
  virtual void OnMoveController();

  // Steps of the others
  virtual void OnCollideTile();
  virtual void OnCollideBox();
  virtual void OnCollideLanding(CXObj* surface);  // null: the floor
  virtual void OnCollideWall(CXObj* wall);
  virtual void OnAnimationPlayer();
  virtual void OnDrawPlayerHPBar();
  virtual bool IsAttackEnable(int index, int& inRange);
  virtual bool IsAnimationAttack(int motion = -1);

  // Messages, hits, death, release
  void OnSendMessage(int message, CXObj* sender) override;
  virtual void OnGetMsgHit(int message, CXObj* attacker);  // the attacker may be null
  virtual void OnMotionDead(CXObj* killer, int message);
  virtual void Release();
  void OnCheckRelease() override;
  void SetMotion(int motion) override;  // filtered: the change may be refused
  // Makes the objects of a creation id and answers the last one; null when there is none, as for
  // many effects of hits on a crowded field.
  virtual CXPlayer* OnCreateID(int id, XAttackDamage* record = nullptr);

  // setup.cpp: stat record, first frame
  void SetArmor();
  void SetParam(XStatePlayer* record);
  void SetXPartsInitial();
  void SetEnemyParts();
  void SetBmpPartsID();
  void SetAILevel();
  void SetAIScale();
  void SetEnemyBeginPosition();
  void SetAttackCoolTime(int kind);
  void CreateAttackAction();
  float GetTypeScale() const { return m_iTypeScale == 1 ? 1.3f : 1.0f; }
  int GetGroupDirect() const { return GetFightGroup() == kGroupEnemy; }
  int GetShotID() const;  // type id of its side's shots

  // frame.cpp
  void SetMoveParams();

  // draw.cpp
  void SetDrawSuitsAlpha(int& mode);
  void OnDrawFxBackgound();
  void OnDrawColoredAlpha();
  void OnDrawSuitsAlpha();
  void OnDrawDuplicate();

  // hp_bars.cpp
  void OnDrawGameUIPlayer();
  void OnDrawBossHPBar();

  // animation.cpp
  // Filters of SetMotion; true: refused, or already done another way
  bool SetMotionObject(int& motion);
  bool IsAttackSpecial(int motion);
  bool IsAttackJumpDownStopReAttack(int motion);
  void SetMotionDead(int& motion);
  void OnCheckStateAgilitySpeedAttack(int motion);
  void OnResetParam();
  void SetAniFrameDelay();
  void SetAnimationEndFrame();
  bool IsAttackJumpDownCount();
  void SetAttackMoveDown();

  // motion_end.cpp
  void EndBuster();

  // motion_class.cpp: what the motion (-1: the current one) is
  bool IsGroupPlayer() const { return m_iGroup == kGroupEnemy || m_iGroup == kGroupPlayer; }
  // The side for which it fights; mechanic armour has one, too.
  virtual int GetFightGroup() const { return m_iGroup; }
  bool IsFighter() const {
    return GetFightGroup() == kGroupEnemy || GetFightGroup() == kGroupPlayer;
  }
  bool IsOpponent(const CXPlayer& other) const {
    return other.m_fHP != 0 && other.IsFighter() && other.GetFightGroup() != GetFightGroup();
  }
  bool IsStageBoss() const { return m_iMoveState == 11 || m_iMoveState == 12; }
  bool IsGroupShoot() const {
    return m_iGroup == kGroupEnemyShoot || m_iGroup == kGroupPlayerShoot;
  }
  bool IsAnimationStandWalk(int motion = -1) const;
  bool IsAnimationStand(int motion = -1) const;
  bool IsAnimationBasicMove(int motion = -1) const;
  bool IsAnimationJump(int motion = -1) const;
  bool IsAnimationLanding(int motion = -1) const;
  bool IsAnimationObjects(int motion = -1) const;
  bool IsAnimationObjectsStand(int motion = -1) const;
  bool IsAnimationObjectsWalk(int motion = -1) const;
  bool IsAnimationObjectJump(int motion = -1) const;
  bool IsAnimationAttackObjectJump(int motion = -1) const;
  bool IsAnimationAttackShoot(int motion = -1) const;
  bool IsAnimationLadder() const;
  bool IsAnimationRiding() const;
  bool IsAnimationGuard(int motion = -1) const;
  bool IsAnimationGuardLand(int motion = -1) const;
  bool IsAnimationGuardAir(int motion = -1) const;
  bool IsAnimationGuardCrush(int motion = -1) const;
  bool IsAnimationHit(int motion = -1) const;
  bool IsAnimationHitBase(int motion = -1) const;
  bool IsAnimationHitAir(int motion = -1) const;
  bool IsAnimationHitDownFlying(int motion = -1) const;
  bool IsAnimationHitObject(int motion = -1) const;
  bool IsAnimationHitNoDirection(int motion = -1) const;
  bool IsAnimationHitDown() const;
  bool IsAnimationDown(int motion = -1) const;
  bool IsAnimationDamage(int motion = -1) const;
  bool IsAnimationLieDown() const;
  bool IsAnimationGetUp(int motion = -1) const;
  bool IsAnimationGrap(int motion = -1) const;
  bool IsAnimationAir(int motion = -1) const;
  bool IsAnimationAttackBase(int motion = -1) const;
  bool IsAnimationAttackJump(int motion = -1) const;
  bool IsAnimationAttackAir(int motion = -1) const;
  bool IsAnimationAttackDash(int motion = -1) const;
  bool IsAnimationAttackDashMove(int motion = -1) const;
  bool IsAnimationAttackWait(int motion = -1) const;
  bool IsAnimationAttackDelay(int motion = -1) const;
  bool IsAnimationAttackGrap(int motion = -1) const;
  bool IsAnimationAttackInvincible(int motion = -1) const;
  bool IsAnimationAttackSpecial(int motion = -1) const;
  bool IsAnimationAttackSkill(int motion = -1) const;
  bool IsAnimationAttackDamaged(int motion = -1) const;
  bool IsAnimationAttackExcept() const;
  bool IsAnimationAttackInvalidate() const;
  bool IsAnimationAttackContinuous() const { return m_bAttackContinuous != 0; }
  bool IsAnimationInvincible() const;
  bool IsAnimationAttackSpecialXState(int index) const;
  bool IsAnimationAttackSkillUse(int index);
  bool IsGuardLanding(int landed);

  // checks.cpp
  void OnCheckCreateAppear();
  void OnCheckReleaseDisappear();
  void OnCheckBaseHeight();
  virtual void OnCheckAnimation();
  void OnCheckMove();
  void OnCheckInside();
  void OnCheckInside(const PVRTVec4& rect, int block);
  void CheckReleaseTargetLink();

  // timers.cpp
  void OnCheckHitCount();
  void OnCheckStateUltra();
  void OnCheckStateAgilityAutoPlay();
  void OnCheckStateAgilitySpeedMove();
  void OnCheckMotionDamage();
  void OnCheckAttackAction();
  void OnCheckAttackDelay();
  void OnCheckAttackScale();

  // body_scale.cpp
  void RunEnlarged();
  void RunShrunk();

  // area.cpp
  void OnCheckArea();

  // movement.cpp
  void OnMoveHeight();
  void OnMoveReduce();
  void ResetSpeedReduce();
  void OnMoveState();
  void OnMoveSceneScript();
  void SetMoveDeltaMax();
  void OnMoveCheck();
  void SetEllapseRotate(int rotate, CXObj* tile);
  void SetAttackObjectEnchant(float& value, int ability);
  bool IsEllapsedTile();
  int GetOpponentGroup() const;  // of a unit, of mechanic armour or of a shot
  int GetAttackBaseID() const { return 6; }
  bool IsJumping() const { return m_fJumpUp != 0 || m_fJumpDown != 0; }
  void OnCurve();            // the arc of shots and effects
  void RunFall(float step);  // its second half, and that of every jump
  float GetJumpStep() const;
  float GetJumpFactor();
  float GetJumpChance();  // of a long jump, in percent; none on a slope
  bool OnJumpRise(float step);
  bool OnJumpFall(float step);
  void SteerLongJump();

  // collision.cpp
  void GetVector();
  void OnMoveCollide();
  void StopAtBodies(int group, int side, bool moving);
  bool OnRushBase();
  void SetSpeedReduce() { m_vTransform.x -= m_vAccel.x; }
  void TakeBackCarry();  // undoes the vertical move of the platform underneath

  // landing.cpp
  void SetLanding();
  bool IsCollideLanding(CXObj* obj);
  bool IsCollideWall(CXObj* obj, float* angle = nullptr);
  void SetTargetAPSave(CXPlayer* attacker);
  bool ReactToLanding(CXObj* surface);
  void FinishLanding();
  void LandFromJump(CXObj* surface, bool atRest);
  void LandPlainly(bool atRest);
  float GetBouncePush() const;
  void BounceFromLanding();
  void BounceFromWall(float push, float accel);
  void LieDown();
  void PlayFallSound();
  void StartMotionDamage(const PVRTVec3& delta, const PVRTVec3& accel, float ticks, bool limit);
  void StartHop(float step, float speed);
  void ResetJumping() { m_vJumpStep.z *= 1.4f; }

  // box_contact.cpp: standing on structures and bumping into them
  struct BoxContacts;
  void OnTouchBox(CXBox& box, BoxContacts& contacts);
  bool IsPassedBelow(const CXBox& box);
  void PushOutSideways(CXBox& box, BoxContacts& contacts);
  void StandOrBump(CXBox& box, BoxContacts& contacts);
  void BumpHead(CXBox& box, float bottom, float height);
  bool IsLandingOn(const CXBox& box) const;
  void LandOn(CXBox& box, float top, float height);
  void HurtBySelf();
  void ResetBoxParam(CXObj* box);
  void SetBodyOutTile(int index, int onStep, int edgeJump, int overLeft, int overRight,
                      int boxesUnder);

  // box_effects.cpp: what each kind of structure does to the unit
  bool SetBoxType(CXObj* box);  // true: pass through it
  void SetStateDeadLine(CXObj* line);

  // bounce.cpp: bounce series, reach, attack-frame tests
  virtual void SetJumpCount();
  void SetAttackMaxDistForScale(float& dist);
  bool GetAttackContinueFrameEnd();
  bool IsAttackCollideRect() const;
  void SetAttackComboRate(int motion);
  void SetHPBarPosFromTools(PVRTVec3& pos, int& show);

  // control.cpp: who decides, team march, scene walks
  float GetBurden() const;
  bool OnMoveTeam();
  bool MarchWith(const CXPlayer& leader);
  void StartJump();
  bool IsStopped();
  float GetSceneSpeed() const;
  void OnMoveSceneScriptPlayer();
  void OnMoveSceneScriptEnemy();

  // ai.cpp: the decisions of OnMoveAI, in their order
  struct Thought;
  CXPlayer* FindOpponent() const;
  bool LookAround(CXPlayer*& opponent);
  void ActOn(CXPlayer* opponent);  // found ahead; may be null
  void EscapeHold(CXPlayer* holder);
  void Approach(Thought& thought);
  void KeepStation(const CXPlayer& target, float side);
  void StartRush(const CXPlayer& target, float side);
  void RollMove(const CXPlayer& target, float side);
  bool Walk(const Thought& thought);
  void MoveBy(float speed);
  bool PickUp();
  void ClimbOrDrop(const CXPlayer& target);
  void ThinkInAir(const Thought& thought);
  void ThinkRising(const CXPlayer* target);
  void PickJumpAttack();
  void StartJumpAttack();
  void ChooseBase();
  void StopInRange(const CXPlayer* target);
  float GetReach(const XStateAttack& attack, const CXPlayer& target);

  // joystick_control.cpp: the steered hero, shared attack tests
  void OnMoveStick(const CXGameUIJoyStick& stick);
  void OnAttackButtons(const CXGameUIJoyStick& stick, bool ridden);
  void SetMovingAirDelta();
  void OnMoveAIController();
  void StrikeFromGround();
  bool IsAttackEnableSkillCoolTime(int slot);
  bool IsSkillBarred() const;  // the buster, a floor or the level leave only the first attack
  // A suit makes attacks stronger and skills free, a few times. True: the last skill is used up.
  bool UseSuitSkill(int motion);
  float GetAttackChance(const XStateAttack& attack);  // in percent
  bool RollFinishAttack(int motion = -1);             // does the attack throw whom it hits?
  int GetAttackID(int motion = -1);                   // never below 0
  void SetExAttackParams(int& a, int& b, int& c, int& d, float& chance, int& e);

  // attack_dispatch.cpp: OnMoveAnimation
  void ReleaseGrab();
  void ComeFree();  // out of a hold

  // touch.cpp: selection, base targets, rebirth, death effects
  void OnTouch();
  void SelectByTouch();
  virtual void SetTargetBase();
  bool OnSetGameStageClear();
  void OnSetDeathMotionFx();
  void OnSetDeathMotionShoot();
  bool GetRebirth();
  bool SetGetObject(CXObj* object);

  // state.cpp
  float GetHPPercent() const;
  const XAbility* GetAbility(size_t number) const;  // null while it is off
  void CreateAttackType();
  void CreateDefenseType();
  void SetAttackType(int index, float value);
  void SetDefenseType(int index, float value);
  void CreateParts(int id);
  bool IsAttackSkillUseLV(int index);
  bool IsAttackSkillUsePartsLV(int slot) const;
  void SetPlayerSkillUp();
  void DeleteDisplayFxFont();
  void SetGameMode(float& value);
  CXPlayer* SetPlayerMissileTarget();
  void SetAttackMoveStop(int stop);

  // suits.cpp: bonuses of suits, costumes and pilots
  void SetCreateSuitsID(int& shield);
  void SetCreateCostumeID();
  void CreateSuitsShield();
  CXPlayer* GetSuitsShield() const;
  void CreateSuitsLife();
  void SetPlayerDataSaved();

  // mechanic.cpp: mechanic armour
  void SetCreateMechanicID();
  void SetMechanicModeEnable(CXObj* attacker, float& damage);

  // suit_hits.cpp: suits at work; each changes the damage in place
  void SetShadowSuitsEnable(CXObj* attacker, float& damage);
  void SetInvincibleSuitsEnable(CXObj* attacker, float& damage);
  void SetBusterSuitsEnable(CXObj* attacker, float& damage);
  void SetAttackMotionEnable(CXObj* attacker, float& damage);
  void SetAttackCriticalIncrease(CXObj* attacker, float& ap);
  void SetAttackCriticalEnable(CXObj* attacker, XAttackDamage& record);
  bool IsActivatedUltraPower();
  void SetInvinciblePlayer(int level);
  void SetInvincibleMaxSaved(int time);

  // drops.cpp: unit cards, wear of carried objects
  void SetItemCoolTimeCreate(int list, float chance, float x);
  void OnObjectItemHit(CXObj* obj);

  // parts.cpp: pilots, breaking parts, shrinking, costume experience
  void SetCreatePilotID();
  void SetXParts();
  void SetSmallerMode();
  void SetPlayerCostumeExp();

  // create_companions.cpp: riders
  void OnCreateFxAnimationPlayer();
  void SetCollideRider();

  // attacks/attack_choice.cpp
  bool IsAttackBossExcept(int motion);
  void SetAttackCoolTimeMax();

  // attacks/attack_strike.cpp
  void SetAttack();   // attack rectangles of the sheet's frame
  void SetCollide();  // size from the first of them
  bool IsAttackCollide(int index, CXObj* target, int mode = 1);
  bool IsOBBCollide(CXObj* target);
  static void SetAttackCollideBody(CXObj* a, CXObj* b, float& ax, float& ay, float& aw, float& ah,
                                   float& bx, float& by, float& bw, float& bh);
  void SetBoxCollide();
  void ResetAttack();
  void SetCreateID(int sheet, int motion);  // sheet, motion and rectangles of a new object
  void SetCreateAttackCollide();

  // hits/hit_message.cpp
  void SetDamagedShoot(CXObj* attacker);
  bool GetEquipmentHP(CXObj* attacker, float hp, float damage);
  void SetAttackCoolingTime(CXObj* attacker);
  void SetAttackComboUI(CXObj* attacker);
  void SetSaveLevel();

  // hits/damage.cpp
  virtual bool IsDamaged(CXObj* attacker, XAttackDamage& record);
  bool IsAttackInvincible();
  bool IsAttackPercentage();
  float GetAttackPercentage(CXPlayer* target);
  bool IsAttackEnableGroupUnit(CXPlayer* target);
  bool IsStateGrapMotion(CXObj* attacker);
  bool IsResetAPRate(int& word);
  void ResetAPRate(int& word);
  float GetShrunkAPRate() const;

  // hits/hit_reaction.cpp, hit_step.cpp: dir is -1 or 1, motion the reaction so far
  void SetPlayerHits(CXObj* attacker, float dir, int& motion);
  void SetPlayerHitBasic(CXObj* attacker, float dir, int& motion);
  bool SetAttackExceptDown(CXObj* attacker, int attack, float dir, int& motion);
  void OnMotionGuardCrush(CXObj* attacker, float dir);
  void SetTargetAttackFx(CXObj* attacker);
  void SetPlayerMoveDamaged();
  void OnMoveVehicleMotionParts();
  bool IsAttackDamagedSliding();
  void OnMotionHit(CXObj* attacker, XAttackDamage& record, int guardCrush);

  // hits/hero_reactions.cpp, enemy_reactions.cpp: tables by the attacker's type id and motion
  void SetPlayerHit(CXObj* attacker, float dir, int& motion);
  void SetEnemyHit(CXObj* attacker, float dir, int& motion);  // also droids and vehicles

  // unit_routines.cpp
  float GetWeight(float value) const;
  float GetWeightHit(float value);
  float GetWeightJump(float value) const;
  void ResetDamagedParams();
  void SetTargetAnimation(int motion);
  void SetRotateDelta();

  // attacks/: what each kind does in the frames of its attacks
  // clang-format off
  void SetPlayerAttack01(), SetPlayerAttack02(), SetPlayerAttack03(), SetPlayerAttack04();
  void SetPlayerAttack05(), SetPlayerAttack06(), SetPlayerAttack07(), SetPlayerAttack08();
  void SetPlayerAttack09(), SetPlayerAttack10(), SetPlayerAttack11(), SetPlayerAttack12();
  void SetPlayerAttack13(), SetPlayerAttack14(), SetPlayerAttack15(), SetPlayerAttack16();
  void SetPlayerAttack17(), SetPlayerAttack18(), SetPlayerAttack19(), SetPlayerAttack20();
  void SetPlayerAttack21(), SetPlayerAttack22(), SetPlayerAttack23(), SetPlayerAttack24();
  void SetPlayerAttack25(), SetPlayerAttack26(), SetPlayerAttack27(), SetPlayerAttack28();
  void SetPlayerAttack29(), SetPlayerAttack30(), SetPlayerAttack31(), SetPlayerAttack32();
  void SetPlayerAttack33(), SetPlayerAttack34(), SetPlayerAttack35(), SetPlayerAttack36();
  void SetPlayerAttack37(), SetPlayerAttack38(), SetPlayerAttack39(), SetPlayerAttack40();
  void SetPlayerAttack41(), SetPlayerAttack42(), SetPlayerAttack43(), SetPlayerAttack44();
  void SetPlayerAttack45(), SetPlayerAttack46(), SetPlayerAttack47(), SetPlayerAttack48();
  void SetPlayerAttack49(), SetPlayerAttack50(), SetPlayerAttack51(), SetPlayerAttack52();
  void SetPlayerAttack53();
  void SetEnemyAttack01(), SetEnemyAttack04(), SetEnemyAttack06(), SetEnemyAttack07();
  void SetEnemyAttack09(), SetEnemyAttack10(), SetEnemyAttack11(), SetEnemyAttack13();
  void SetEnemyAttack14(), SetEnemyAttack15(), SetEnemyAttack16(), SetEnemyAttack17();
  void SetEnemyAttack36(), SetEnemyAttack37(), SetEnemyAttack38(), SetEnemyAttack39();
  void SetEnemyAttack203(), SetEnemyAttack204(), SetEnemyAttack205(), SetEnemyAttack206();
  void SetEnemyAttack208(), SetEnemyAttack209(), SetEnemyAttack210(), SetEnemyAttack102();
  void SetEnemyAttack103(), SetEnemyAttack104(), SetEnemyAttack301();
  void SetDroidsAttack09(), SetDroidsAttack10(), SetVehicleAttack01(), SetBossAttackFactory();
  // clang-format on
};
