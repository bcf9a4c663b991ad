#include "battle/units/player.h"

bool CXPlayer::IsAnimationAttack(int /*motion*/) { return false; }

bool CXPlayer::IsAnimationStandWalk(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationStand(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationBasicMove(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationJump(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationLanding(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationObjects(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationObjectsStand(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationObjectsWalk(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationObjectJump(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackObjectJump(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackShoot(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationLadder() const { return false; }

bool CXPlayer::IsAnimationRiding() const { return false; }

bool CXPlayer::IsAnimationGuard(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationGuardLand(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationGuardAir(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationGuardCrush(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHit(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitBase(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitAir(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitDownFlying(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitObject(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitNoDirection(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationHitDown() const { return false; }

bool CXPlayer::IsAnimationDown(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationDamage(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationLieDown() const { return false; }

bool CXPlayer::IsAnimationGetUp(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationGrap(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAir(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackBase(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackJump(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackAir(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackDash(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackDashMove(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackWait(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackDelay(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackGrap(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackInvincible(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackSpecial(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackSkill(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackDamaged(int /*motion*/) const { return false; }

bool CXPlayer::IsAnimationAttackExcept() const { return false; }

bool CXPlayer::IsAnimationAttackInvalidate() const { return false; }

bool CXPlayer::IsAnimationInvincible() const { return false; }

bool CXPlayer::IsAnimationAttackSpecialXState(int /*index*/) const { return false; }

bool CXPlayer::IsAnimationAttackSkillUse(int /*index*/) { return false; }

bool CXPlayer::IsGuardLanding(int /*landed*/) { return false; }
