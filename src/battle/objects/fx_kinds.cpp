#include <algorithm>
#include <cmath>
#include <iterator>
#include <string_view>

#include "app/systems.h"
#include "app/transform.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/item.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/base.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/geometry.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

// What an effect does in each tick. False: nothing else happens in this tick.
using FxRule = bool (*)(CXFx& fx);
// The same for effects that only act with a master.
using FxOwnerRule = bool (*)(CXFx& fx, CXPlayer& owner);

constexpr float kDegree = 3.1415927f / 180;

CXPlayer* GetOwner(const CXFx& fx) { return fx.m_ppTarget[ID_TARGET_LINK]; }

void End(CXFx& fx) { fx.OnSendMessage(kMessageRelease, &fx); }
void EndSilently(CXFx& fx) { fx.OnSendMessage(kMessageRelease, nullptr); }

void SetRenderMode(CXObj& obj, int mode) {
  obj.m_XRenderDESC.m_iRenderMode = obj.m_XRenderDESC.m_iModuleMode = mode;
}

float GetTextureWidth(const VXSPRITE* sheet) {
  const bool loaded = sheet && sheet->pBitmap && sheet->pBitmap->pTexture;
  return loaded ? static_cast<float>(sheet->pBitmap->pTexture->width()) : 0;
}

float RandomAcross(float width) {
  return static_cast<float>(RandomBelow(static_cast<int>(width))) - width / 2;
}

// Anywhere in the body of the effect.
PVRTVec3 RandomInside(const CXFx& fx) {
  PVRTVec3 pos = fx.m_vTransform;
  pos.x += RandomAcross(fx.m_vCollide.x);
  pos.y += static_cast<float>(RandomBelow(static_cast<int>(fx.m_vCollide.y))) - fx.m_vCollide.y;
  return pos;
}

// ---- By name, without a master

bool OpenWeaponBox(CXFx& fx) {
  if (fx.m_XRenderDESC.iAniCurFrame >= fx.m_iFrameCount - 1) return true;
  const int tick = fx.m_iCurTick;
  if (tick % 5 == 0) fx.SetPlayWave(13);
  const auto spill = [&fx](int id, float value) {
    XAttackDamage record;
    record.m_iParam = 1;
    if (CXPlayer* item = fx.OnCreateID(id, &record)) item->m_fHP = value;
  };
  if (tick >= 6 && tick % 2 == 0) spill(kChildCoin, 1);
  if (tick >= 6 && tick % 10 == 0) spill(kChildGem, 2);
  return true;
}

bool BreakIceBridge(CXFx& fx) {
  if (fx.m_iCurTick % 5 == 0) fx.SetPlayWave(13);
  if (fx.m_iCurTick == 2) {
    fx.m_bDamageEnable = 1;
    fx.m_fJumpDown = 180;
  }
  if (CXFx* piece = CreateLike(fx, fx.m_pXSprite, 3)) {
    piece->m_vTransform = RandomInside(fx);
    piece->m_vTransform.z += static_cast<float>(RandomBelow(2)) * 0.2f - 0.1f;
    piece->m_XRenderDESC.m_iFlip = RandomBelow(2);
  }
  return true;
}

bool BurnBody(CXFx& fx) {
  if (fx.m_iCurTick % 5 == 0) fx.SetPlayWave(15);
  if (fx.m_iCurTick % 3 != 0) return true;
  if (CXPlayer* flame = fx.OnCreateID(kChildFlame)) {
    flame->m_vTransform.x = fx.m_vTransform.x;
    if (RandomBelow(2)) flame->SetMotion(18);
  }
  return true;
}

bool Shrink(CXFx& fx) {
  fx.m_vScale -= PVRTVec3{0.1f, 0.1f, 0.1f};
  if (fx.m_vScale.x < 1) fx.m_vScale = {1, 1, 1};
  return true;
}

bool SinkSkull(CXFx& fx) {
  if (fx.m_XRenderDESC.iAniCurFrame != fx.m_iFrameCount - 1) return true;
  fx.m_vDelta.y = 5;
  if (fx.m_iDeleteTick == 0) fx.m_iDeleteTick = 20;
  return true;
}

bool SprayBox66(CXFx& fx) {
  if (fx.m_iCurTick % 2 != 0 || fx.m_iCurTick > 58) return true;
  if (CXPlayer* spark = fx.OnCreateID(kChildHitMark + RandomBelow(3))) {
    spark->m_vTransform = RandomInside(fx);
    spark->m_vTransform.z -= 0.15f;
    spark->m_XRenderDESC.m_iFlip = RandomBelow(2);
  }
  return true;
}

// A head that found no ground to land on.
bool DropHead(CXFx& fx) {
  if (fx.m_iCurTick < 31 || fx.m_iDeleteTick != 0) return true;
  fx.m_iDeleteTick = fx.m_iCurTick + 20;
  fx.SetDeleteAlpha(19);
  fx.m_vRotateSpeed.z = 0;
  fx.m_vRotate.z = 0;
  fx.m_bDeactive = 1;
  fx.m_bMoveEnable = 1;
  if (fx.m_iPartsSprite != 0) fx.m_bDeleteAlpha = 0;
  platform::log("ID_CREATE_FX_PARTS01-HEAD no collideLanding tile");
  return true;
}

bool BleedHead(CXFx& fx) {
  if (fx.m_iCurTick % 4 != 0) return true;
  XAttackDamage record;
  record.m_bMinRoll = static_cast<int>(fx.m_vCollide.x);
  record.m_bMaxRoll = static_cast<int>(fx.m_vCollide.y);
  fx.OnCreateID(kChildSpray + RandomBelow(3), &record);
  return true;
}

// Minerals fly to the counter; what they carry is paid when they end.
bool FlyMineral(CXFx& fx) {
  if (!fx.m_pXCamera) return true;
  const PVRTVec3& view = fx.m_pXCamera->m_vLookAt;
  if (FlyToCounter(fx, {view.x - 518, view.y - 270, 0})) End(fx);
  return true;
}

// Smoke and sparks over a wreck.
CXFx* SmokeFrom(const CXFx& fx, int sheet, int motion, float scale, float rise) {
  CXFx* smoke = CreateLike(fx, sheet, motion);
  if (!smoke) return nullptr;
  smoke->m_vTransform.x += RandomAcross(fx.m_vCollide.x);
  smoke->m_vTransform.z -= 0.15f;
  smoke->m_vScale = {scale, scale, scale};
  smoke->m_vDelta.y = -rise;
  smoke->m_iDeleteTick = 0;
  return smoke;
}

float RandomTenths(int count) { return static_cast<float>(RandomBelow(count)) * 0.1f; }

bool SmokeBase(CXFx& fx) {
  if (RandomBelow(100) < 40) {
    SmokeFrom(fx, fx_particle30, 2, 0.4f + RandomTenths(7),
              3.0f + static_cast<float>(RandomBelow(6)));
  } else {
    SmokeFrom(fx, fx_particle16, 18, 0.35f + RandomTenths(7),
              5.0f + static_cast<float>(RandomBelow(10)));
  }
  return true;
}

bool SmokePilot(CXFx& fx) {
  CXFx* smoke = SmokeFrom(fx, fx_particle16, 18, 0.5f + RandomTenths(10),
                          5.0f + static_cast<float>(RandomBelow(10)));
  if (smoke) smoke->SetDeleteAlpha(3);
  return true;
}

bool SmokeMechanic(CXFx& fx) {
  SmokeFrom(fx, fx_particle30, 2, (0.4f + RandomTenths(7)) * 0.7f,
            3.0f + static_cast<float>(RandomBelow(6)));
  return true;
}

bool WarnOfBomb(CXFx& fx) {
  fx.m_bEnable = fx.m_iCurTick > 1;
  if (fx.m_pXCamera) {
    const PVRTVec3& view = fx.m_pXCamera->m_vLookAt;
    fx.m_vTransform = {view.x, view.y + 370, 600};
  }
  if (IsBattleDecided()) EndSilently(fx);
  return true;
}

bool HintSelection(CXFx& fx) {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  const bool begun = GetFileIO() && params && params->GetClearedStages() != 0;
  fx.m_bEnable = fx.m_iCurTick >= 150 && begun;
  const CXPlayer* owner = GetOwner(fx);
  if (!owner) return true;
  if (owner->m_fHP != 0 && !(fx.m_pXCamera && fx.m_pXCamera->m_pSaved)) return true;
  EndSilently(fx);
  return false;
}

// ---- By name, for a master

bool ShineWhileStunned(CXFx& fx, CXPlayer& owner) {
  const bool shine = fx.m_XRenderDESC.iCurMotion == 0 && owner.m_bStun;
  fx.m_iDuplicateMotion01 = shine ? 3 : 0;
  if (shine) fx.m_XRenderDESC.m_fAlpha = 255;
  return true;
}

bool ShowWithBody(CXFx& fx, CXPlayer& owner) {
  const VXSPRITEFRAME* frame = owner.GetCurFrame();
  fx.m_bEnable = frame && frame->iModuleFirst != frame->iModuleEnd;
  return true;
}

bool ShowInvincible(CXFx& fx, CXPlayer& owner) {
  ShowWithBody(fx, owner);
  if (owner.m_iInvincibleTick > 157) fx.SetMotion(1);
  if (owner.m_iInvincible == 0) EndSilently(fx);
  return true;
}

bool EndWhenFalling(CXFx& fx, CXPlayer& owner) {
  if (owner.m_fJumpDown != 0) EndSilently(fx);
  return true;
}

void LetGo(CXFx& fx) { fx.m_ppTarget[ID_TARGET_LINK] = nullptr; }

bool FallOffWhenStopped(CXFx& fx, CXPlayer& owner) {
  if (owner.m_vDelta.x != 0) return true;
  fx.m_fJumpUp = 1;
  fx.m_vJumpStep.y = 50.0f + static_cast<float>(RandomBelow(5));
  fx.m_vSpeed.y = 2.0f + static_cast<float>(RandomBelow(5));
  fx.m_vDelta.x = -fx.GetRotateY() * (10.0f + static_cast<float>(RandomBelow(5)));
  fx.m_bMoveEnable = 1;
  LetGo(fx);
  return true;
}

bool FlyOffWhenStanding(CXFx& fx, CXPlayer& owner) {
  const bool stands =
      owner.m_vDelta.x == 0 || (owner.IsGroupPlayer() && owner.IsAnimationStandWalk());
  if (!stands) return true;
  if (fx.m_bFlyOff) {
    fx.m_fJumpUp = 180;
    fx.m_vJumpStep.y = 60;
    fx.m_vSpeed.y = 10;
    fx.m_vDelta.x = fx.GetRotateY() * -15;
    fx.m_bMoveEnable = 1;
  }
  LetGo(fx);
  return true;
}

bool StayWhenStopped(CXFx& fx, CXPlayer& owner) {
  if (owner.m_vDelta.x == 0) LetGo(fx);
  return true;
}

bool MarkLeader(CXFx& fx, CXPlayer& owner) {
  const bool blinks = fx.m_iCurTick <= 20;
  fx.m_bEnable = blinks ? fx.m_iCurTick >> 1 & 1 : 1;
  if (!blinks) fx.m_vRotate.y += 20;
  const bool followed = fx.m_pXCamera && fx.m_pXCamera->m_pTarget == &owner;
  if (followed && owner.m_fHP != 0 && fx.m_iCurTick <= 120) return true;
  EndSilently(fx);
  return false;
}

bool MarkNPCLeader(CXFx& fx, CXPlayer& owner) {
  fx.m_vRotate.y += 10;
  fx.m_bEnable = owner.m_bEnable;
  return true;
}

bool ShowHP(CXFx& fx, CXPlayer& owner) {
  if (owner.m_fFullHP != 0) {
    fx.m_fBmpSrcWidth = GetTextureWidth(fx.m_pXSprite) * owner.m_fHP / owner.m_fFullHP;
    fx.m_fBmpWidth = fx.m_fBmpSrcWidth * fx.m_vScale.x;
    fx.m_fBmpHeight = fx.m_fBmpSrcHeight * fx.m_vScale.y;
  }
  fx.m_bEnable = owner.m_fHP != 0;
  return true;
}

bool CircleStunned(CXFx& fx, CXPlayer& owner) {
  switch (owner.m_XRenderDESC.iCurMotion) {
    case 3:
    case 49: End(fx); break;
    case 1:
    case 2:
    case 5:
    case 37:
    case 38:
    case 42:
    case 43:
    case 44:
    case 51:
    case 115:
    case 133:
    case 134:
    case 135:
    case 136:
      if (fx.m_iCurTick >= 1) End(fx);
      break;
  }
  if (owner.m_fHP == 0) End(fx);
  return true;
}

// Ends with its master or when the object that it points to is out of reach.
bool LinkBoth(CXFx& fx) {
  const CXPlayer* owner = GetOwner(fx);
  if (owner && owner->m_fHP == 0) End(fx);
  const CXPlayer* linked = fx.m_ppTarget[ID_TARGET_OWNER];
  if (!linked) return true;
  if (glm::distance(linked->m_vTransform, fx.m_vTransform) > 5 * linked->m_vCollide.x ||
      linked->m_fHP == 0) {
    End(fx);
  }
  return true;
}

bool FlashGuard(CXFx& fx, CXPlayer& owner) {
  if (fx.m_XRenderDESC.iAniCurFrame != 0 || fx.m_iFrameTick != 0) return true;
  CXFx* flash = CreateLike(fx, 615 + owner.GetGroupDirect(), 0);
  if (!flash) return true;
  flash->m_vTransform.z -= 0.15f;
  flash->m_vCollide = {54, 54, 0};
  flash->m_ppTarget[ID_TARGET_LINK] = &owner;
  flash->m_vLinkOffset = {0, -90 * fx.m_vScale.x, -0.15f};
  flash->m_bDamageEnable = 0;
  flash->m_bCollideTile = 0;
  flash->m_XRenderDESC.m_iRenderMode = 3;
  flash->m_XRenderDESC.m_fAlpha = 255;
  return true;
}

void FireNinjaWeapon(CXFx& fx, CXPlayer& owner, CXPlayer* target) {
  CXShoot* shoot = CXCreateObj::SetShoot(owner.GetShotID());
  if (!shoot) return;
  shoot->SetCreateID(586, 0);
  shoot->SetMotion(1);
  shoot->m_vTransform = owner.m_vTransform;
  shoot->m_vTransform.z -= 0.15f;
  shoot->m_vScale = owner.m_vScale;
  shoot->SetName("Shoot-Ninja-AC02");
  shoot->m_fAP = fx.m_fAP;
  shoot->m_fHP = shoot->m_fFullHP = 1;
  shoot->m_fMaxDistance = fx.m_fShootRange;
  shoot->m_ppTarget[ID_TARGET_TARGET] = target;
  shoot->m_ppTarget[ID_TARGET_SHOOTER] = &owner;
}

bool HoldNinjaWeapon(CXFx& fx, CXPlayer& owner) {
  CXPlayer* target = owner.m_ppTarget[ID_TARGET_TARGET];
  const bool away = target && !owner.IsJumping() &&
                    std::fabs(target->m_vTransform.x - fx.m_vTransform.x) >= fx.m_fShootRange;
  const bool fires = fx.m_iCurTick == 90 || owner.m_fHP == 0 ||
                     owner.m_XRenderDESC.iCurMotion == 38 || away || owner.m_fSavedAP != 0;
  if (!fires) return true;
  if (target) FireNinjaWeapon(fx, owner, target);
  End(fx);
  return true;
}

bool PointShot(CXFx& fx, CXPlayer& owner) {
  const int motion = owner.m_XRenderDESC.iCurMotion;
  if (motion != 78 && motion != 447 && motion != 454) {
    End(fx);
    return true;
  }
  const bool left = owner.m_XRenderDESC.m_iFlip != 0;
  float angle = 0;
  switch (owner.m_iComboMotion) {
    case 79:
    case 450:
    case 457: angle = left ? 180 : 0; break;
    case 431:
    case 449:
    case 456: angle = left ? 225 : 315; break;
    case 438:
    case 451:
    case 458: angle = left ? 135 : 45; break;
  }
  fx.m_vRotate.z = angle;
  const float distance = 2 * owner.m_vCollide.x;
  fx.m_vLinkOffset.x = distance * std::cos(angle * kDegree);
  fx.m_vLinkOffset.y = distance * std::sin(angle * kDegree) - owner.m_vCollide.y / 2;
  return true;
}

bool FadeWithSpecial(CXFx& fx, CXPlayer& owner) {
  const int motion = owner.m_XRenderDESC.iCurMotion;
  const int frame = owner.m_XRenderDESC.iAniCurFrame;
  if (motion == 83) {
    if (frame >= 6 && frame <= 9) fx.m_XRenderDESC.m_iModuleMode = 18 - 3 * (frame - 6);
  } else if (motion != 82 && motion != 84) {
    End(fx);
  }
  return true;
}

bool StickToHitUnit(CXFx& fx, CXPlayer& owner) {
  if (!owner.IsAnimationDamage() && fx.m_iDeleteTick == 0) {
    fx.m_iDeleteTick = fx.m_iCurTick;
    fx.SetDeleteAlpha(9);
    fx.m_bDeactive = 1;
  }
  if (owner.m_iStampTick != 0 && owner.m_XRenderDESC.m_iRenderMode != 3) {
    fx.SetDeleteAlpha(0);
    SetRenderMode(fx, owner.m_XRenderDESC.m_iRenderMode);
  }
  return true;
}

bool EndWhenHit(CXFx& fx, CXPlayer& owner) {
  if (owner.IsAnimationHit() || owner.IsAnimationDown() || owner.m_fHP == 0) End(fx);
  return true;
}

bool CoverSuit(CXFx& fx, CXPlayer& owner) {
  if (owner.m_fHP == 0 || fx.m_fHP == 0) {
    owner.m_ppTarget[ID_TARGET_SHIELD] = nullptr;
    End(fx);
    return false;
  }
  const int motion = owner.m_XRenderDESC.iCurMotion;
  fx.m_bEnable = motion < 6 || motion > 8;
  if (!fx.m_bEnable || owner.m_iHulkState == 0) return true;
  fx.m_bEnable = owner.m_iHulkState == 2;  // hidden while the unit grows or shrinks
  if (owner.m_iHulkState == 1) return true;
  const bool large = owner.m_iHulkState == 2;
  fx.m_vScale = fx.m_vScaleBase * (large ? 1.5f : 1.0f);
  fx.m_vLinkOffset = {0, (large ? -0.75f : -0.5f) * owner.m_vCollide.y, -0.15f};
  return true;
}

// A shield keeps its master from harm until it breaks.
bool CoverWithShield(CXFx& fx, CXPlayer& owner) {
  if (owner.m_iGroup >= kGroupEnemy && owner.m_iGroup <= kGroupPlayerShoot) {
    if (owner.m_iIceHits >= 2) {
      owner.OnCreateID(kChildGuardCrush);
      owner.m_iIceHits = 0;
      End(fx);
      return false;
    }
    if (owner.m_bMechanicMode) {
      fx.m_vScale = {1.5f, 1.5f, 1.5f};
      if (CXPlayer* armour = owner.m_ppTarget[ID_TARGET_BOX_VEHICLE]) {
        KeepShielded(*armour);  // it takes the hits for its pilot
        fx.m_vLinkAxis = {0, 0, 0};
        fx.m_vLinkOffset = {0, -armour->m_vCollide.y / 2, -0.15f};
        fx.m_vTransform = armour->m_vTransform + fx.m_vLinkOffset;
      }
    }
  }
  KeepShielded(owner);
  owner.m_bIced = 1;
  owner.m_iIcedState = 2;
  if (owner.m_fHP == 0) {
    End(fx);
    return false;
  }
  if (XBattleState* scene = GetBattleState(); scene && owner.IsGroupPlayer()) {
    ++scene->m_pXGameUIItemManager->m_iTargetCount[owner.m_iGroup == kGroupEnemy];
  }
  const bool isBase = IsSideBase(owner.m_iType) && owner.m_iType != 530;
  if (isBase && fx.m_iPartsSprite == 0 && owner.m_pXSprite) {
    if (owner.m_pXSprite->iIndex == 528) fx.m_vScale = {2.2f, 2.2f, 0};
    if (owner.m_pXSprite->iIndex == 529) fx.m_vScale = {2.2f, 2.7f, 0};
  }
  return true;
}

void BeginFreeze(CXFx& fx, CXPlayer& owner) {
  owner.m_bAnimation = 0;
  owner.m_XMotionDamage = {};
  owner.m_bUnitJumpCountLeft = 1;
  owner.m_fJumpUp = 0;
  const float height = kFloorLine - owner.m_fFlyHeight - owner.m_vTransform.y;
  if (height > 0) {
    owner.m_bJumpCount = 1;
    owner.m_fJumpDown = 180;
    owner.m_vJumpStep.y = 50.0f + static_cast<float>(RandomBelow(10));
    owner.m_vSpeed.y = 10.0f + static_cast<float>(RandomBelow(10));
    owner.m_iUnitJumpCountMax = height > 30 ? 2 : 1;
    return;
  }
  owner.m_XMotionDamage.vLimit = {-owner.GetRotateY() * fx.GetWeight(0.1f), 0, 0};
  owner.m_XMotionDamage.iTick = 1;
  owner.m_XMotionDamage.iTickMax = static_cast<int>(owner.GetWeightHit(10));
  owner.m_fJumpDown = 0;
  owner.m_bJumpCount = 0;
}

void ThrowBack(CXPlayer& unit) {
  unit.SetMotion(15);
  unit.m_bTurnLock = 1;
  unit.m_fJumpUp = 45;
  unit.m_vDelta = {0, 0, 0};
  unit.m_vJumpStep.y = unit.GetWeightJump(20);
  unit.m_vSpeed.y = unit.GetWeight(20);
  const float push = -unit.GetRotateY() * unit.GetWeight(1);
  unit.m_XMotionDamage.vDelta = unit.m_XMotionDamage.vAccel = {push, 0, 0};
  unit.m_XMotionDamage.iTick = 1;
  unit.m_XMotionDamage.iTickMax = static_cast<int>(unit.GetWeightHit(20));
  unit.m_bUnitJumpCountLeft = 1;
}

void ShatterFrozen(CXPlayer& unit) {
  unit.SetMotion(30);
  unit.m_XMotionDamage = {};
  unit.m_fJumpUp = unit.m_fJumpDown = 0;
  unit.m_bUnitJumpCountLeft = 0;
  unit.m_bJumpCount = 0;
  unit.m_vJumpCountSlide = {0, 0, 0};
  unit.m_iComboMotion = 0;
  unit.m_bAnimation = 1;
  if (unit.m_iDarkenTick != 0) ThrowBack(unit);
}

bool FreezeSolid(CXFx& fx, CXPlayer& owner) {
  owner.SetMotion(28);
  owner.m_XRenderDESC.iAniCurFrame = 2;
  owner.m_bTurnLock = 1;
  owner.m_iComboMotion = 29;
  if (owner.m_bAnimation) BeginFreeze(fx, owner);
  if (owner.m_fHP == 0) {
    ShatterFrozen(owner);
    End(fx);
    return true;
  }
  const bool early = fx.m_iCurTick >= 16 && (owner.m_bIceThaw || owner.m_iBusterTime != 0);
  if (fx.m_iCurTick <= fx.m_iDeleteTick - 2 && !early) return true;
  if (early) owner.m_bIceThaw = 0;
  owner.m_bAnimation = 1;
  End(fx);
  return true;
}

bool MarkSelected(CXFx& fx, CXPlayer& owner) {
  const CXPlayer* selected = fx.m_pXCamera ? fx.m_pXCamera->m_pSaved : nullptr;
  if (selected == &owner && owner.m_fHP != 0) return true;
  EndSilently(fx);
  return false;
}

// ---- The tables

struct NamedRule {
  int iName;
  FxRule OnTick;
  FxOwnerRule OnOwnerTick;
};

constexpr NamedRule kRules[] = {
    {objectName("Fx-ID_TYPE_BOX_WEAPON"), OpenWeaponBox, nullptr},
    {objectName("Fx-ID_TYPE_BOX_ICEBRIDGE"), BreakIceBridge, nullptr},
    {objectName("Fx-ID_CREATE_FX_PARTICLE11"), nullptr, ShineWhileStunned},
    {objectName("FX-ID_ENEMYTYPE_BODY"), BurnBody, nullptr},
    {objectName("FX-UI_SHOOT02_BAT"), Shrink, nullptr},
    {objectName("Fx-ID_CREATE_FX_PARTICLE13"), nullptr, ShowWithBody},
    {objectName("Fx-ID_CREATE_FX_PARTICLE14"), nullptr, ShowInvincible},
    {objectName("Fx-ID_CREATE_FX_PARTICLE15"), nullptr, EndWhenFalling},
    {objectName("Fx-ID_CREATE_FX_PARTICLE16-01"), nullptr, FallOffWhenStopped},
    {objectName("Fx-ID_CREATE_FX_PARTICLE16-04"), nullptr, FlyOffWhenStanding},
    {objectName("Fx-ID_CREATE_FX_PARTICLE16-10"), nullptr, StayWhenStopped},
    {objectName("ID_CREATE_UI_PLAYER_LEADER"), nullptr, MarkLeader},
    {objectName("ID_CREATE_UI_NPC_LEADER"), nullptr, MarkNPCLeader},
    {objectName("ID_CREATE_UI_BATTLE_HP"), nullptr, ShowHP},
    {objectName("Fx-Particle-Stun"), nullptr, CircleStunned},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE27"), LinkBoth, nullptr},
    {objectName("Fx-ID_CREATE_FX_GUARD01"), nullptr, FlashGuard},
    {objectName("Fx-Dead-Skull"), SinkSkull, nullptr},
    {objectName("Fx-ID_BOX66"), SprayBox66, nullptr},
    {objectName("ID_CREATE_FX_PARTS01-HEAD"), DropHead, nullptr},
    {objectName("Fx-Ninja-AC"), nullptr, HoldNinjaWeapon},
    {objectName("ID_FX_ENEMY101-HEAD"), BleedHead, nullptr},
    {objectName("ID_CREATE_UI_SHOOT_DIRECT"), nullptr, PointShot},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE25"), nullptr, FadeWithSpecial},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE28"), FlyMineral, nullptr},
    {objectName("Hero06-Shoot-Fx"), nullptr, StickToHitUnit},
    {objectName("Bugs09-Shoot-Fx"), nullptr, StickToHitUnit},
    {objectName("Fx-Boom-Base"), SmokeBase, nullptr},
    {objectName("Fx-Boom-Pilot"), SmokePilot, nullptr},
    {objectName("Fx-Boom-Mechanic"), SmokeMechanic, nullptr},
    {objectName("Fx-ID_SHIELD_FX_PARTICLE12"), nullptr, EndWhenHit},
    {objectName("Fx-ID_SUITS_SHIELD"), nullptr, CoverSuit},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE12"), nullptr, CoverWithShield},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE12-ICED"), nullptr, FreezeSolid},
    {objectName("Fx-ID_SPRITE_NUCLEARBOMB"), WarnOfBomb, nullptr},
    {objectName("Fx_UI_CamSelected"), nullptr, MarkSelected},
    {objectName("Fx_UI_CamSelected_Tutorial"), HintSelection, nullptr},
};

// Effects that show something of the battle UI are told by their sheet.
void OnSheetTick(CXFx& fx) {
  const CXPlayer* owner = GetOwner(fx);
  const int sheet = fx.m_pXSprite->iID;
  if (sheet >= ui_battle06 && sheet <= ui_battle09 && owner) {
    if (owner->m_fHP == 0) fx.m_bEnable = 0;
    if (sheet != ui_battle06) {
      const float full = owner->m_fFullHP;
      const float share = full != 0 ? owner->m_fHP / full : 0;
      fx.m_fBmpWidth = GetTextureWidth(fx.m_pXSprite) * share * fx.m_vGaugeScale.x;
    }
  } else if (sheet == ui_battle14) {
    const CXGameUIScript* script = GetGameUIScript();
    if (script && !script->m_bShow) EndSilently(fx);
  }
}

bool OnNamedTick(CXFx& fx) {
  if (!fx.m_pXSprite) return true;  // a text
  const int name = fx.GetNameID();
  if (name >= 1 && name <= static_cast<int>(std::size(kRules))) {
    const NamedRule& rule = kRules[name - 1];
    CXPlayer* owner = GetOwner(fx);
    if (rule.OnTick && !rule.OnTick(fx)) return false;
    if (rule.OnOwnerTick && owner && !rule.OnOwnerTick(fx, *owner)) return false;
  }
  OnSheetTick(fx);
  return true;
}

constexpr bool IsInNameOrder() {
  int name = 1;
  for (const NamedRule& rule : kRules) {
    if (rule.iName != name++) return false;
  }
  return true;
}
static_assert(IsInNameOrder(), "rules are found by the number of the name");

// ---- By type id

bool OnShadowTick(CXFx& fx) {
  const CXPlayer* owner = GetOwner(fx);
  if (!owner || owner->m_iGroup < kGroupBox || owner->m_iGroup > kGroupFx) return true;
  const float y = fx.m_vTransform.y != 0 ? fx.m_vTransform.y : kFloorLine;
  const float k = (owner->m_vTransform.y + fx.m_fShadowHeight) * 0.9f / y;
  fx.m_vScale = fx.m_vScaleBase * std::clamp(k, 0.1f, 1.0f);
  fx.m_bEnable = fx.m_bVisible = owner->m_bEnable;

  const CXFx* fading = const_cast<CXPlayer*>(owner)->AsFx();
  const bool fades = (owner->m_bAppear && owner->m_iAppearMode != 3) || owner->m_iStampTick != 0 ||
                     (fading && owner->m_iGroup == kGroupFx && fading->m_bDeleteAlpha);
  if (!fades) return true;
  const int mode = owner->m_XRenderDESC.m_iRenderMode;
  fx.m_XRenderDESC.m_iRenderMode = mode;
  int& second = fx.m_XRenderDESC.m_iModuleMode;
  if (second >= 5 && mode >= 5 && mode < second) second = mode;
  return true;
}

bool OnSlowMarkerTick(CXFx& fx) {
  const CXPlayer* owner = GetOwner(fx);
  if (owner && (owner->m_iSlowTick == 0 || owner->m_fHP == 0)) End(fx);
  return true;
}

// The motions in which a unit keeps its blurred copies.
constexpr struct {
  std::string_view strName;
  int iMotion, iOther;
} kBlurMotions[] = {
    {"MotionBlur-ID_MOTION_ATTACK_B", 54, 416},    {"MotionBlur-ID_AIR_RUN_T2", 271, -1},
    {"MotionBlur-ID_AIR_RUN_T1", 272, -1},         {"MotionBlur-ID_AIR_RUN", 48, -1},
    {"MotionBlur-ID_AIR_RUN_D1", 273, -1},         {"MotionBlur-ID_AIR_RUN_D2", 274, -1},
    {"MotionBlur-ID_MOTION_ATTACKAIR02", 468, -1}, {"MotionBlur-ID_MOTION_ATTACKAIR05", 470, -1},
    {"MotionBlur-ID_MOTION_ATTACKAIR08", 472, -1},
};

bool OnBlurTick(CXFx& fx) {
  const CXPlayer* owner = GetOwner(fx);
  if (!owner) return true;
  PVRTVec3 target = owner->m_vTransform;
  target.x -= 10 * owner->GetRotateY();
  target.z += static_cast<float>(fx.m_iBlurIndex + 1) * 0.1f;
  CXTransform::Delta(fx.m_vDelta, fx.m_vTransform, target, fx.m_fBlurSpeed);

  fx.m_XRenderDESC = owner->m_XRenderDESC;
  fx.m_XRenderDESC.m_iRenderMode = fx.m_XRenderDESCFX.m_iRenderMode;
  fx.m_XRenderDESC.m_fAlpha = fx.m_XRenderDESCFX.m_fAlpha;
  fx.m_bMoveEnable = 0;
  const int motion = owner->m_XRenderDESC.iCurMotion;
  for (const auto& blur : kBlurMotions) {
    if (blur.strName != fx.m_XRenderDESCFX.m_cDebugName) continue;
    if (motion != blur.iMotion && motion != blur.iOther && fx.m_iDeleteTick == 0) {
      fx.m_iDeleteTick = fx.m_iCurTick;
    }
  }
  return true;
}

bool OnWeatherTick(CXFx& fx) {
  const CXGameUIStage* stage = GetGameUIStage();
  const CXPlayer* target = fx.GetFollowed();
  const bool below =
      stage && stage->m_fWeatherFloor != 0 && fx.m_vTransform.y > stage->m_fWeatherFloor;
  const bool away = target && std::fabs(target->m_vTransform.x - fx.m_vTransform.x) > 1080;
  if (below || away) EndSilently(fx);
  return true;
}

bool OnTopMarkerTick(CXFx& fx) {
  if (!fx.m_pXSprite) return false;
  CXPlayer* owner = GetOwner(fx);
  if (!owner || fx.GetNameID() != objectName("UI_BATTLE12_03_ARROW")) return true;
  fx.m_vTransform.z = CXGeometry::PROJ_AXIS_Z;
  const CXPlayer* target = fx.GetFollowed();
  const bool near = target && target->m_vTransform.x - owner->m_vTransform.x < 768;
  if ((near || owner->m_fHP == 0) && fx.m_iDeleteTick == 0) {
    owner->m_ppTarget[ID_TARGET_LINK] = nullptr;
    fx.m_bDeleteAnimationEnd = 1;
    fx.SetDeleteAlpha(19);
    fx.m_iDeleteTick = fx.m_iCurTick;
  }
  if (IsBattleEnding()) EndSilently(fx);
  return true;
}

FxRule GetTypeRule(int type) {
  switch (type) {
    case kPlainEffect: return OnNamedTick;
    case 605: return OnShadowTick;
    case 611: return OnSlowMarkerTick;
    case 614: return OnBlurTick;
    case 615: return OnWeatherTick;
    case 617: return OnTopMarkerTick;
    default: return nullptr;
  }
}

}  // namespace

void CXFx::OnMoveTarget() {
  if (IsDeactive() || OnInitialAlpha()) return;
  const FxRule rule = GetTypeRule(m_iType);
  if (rule && !rule(*this)) return;
  OnCheckEnd();
}

void CXFx::OnCheckEnd() {
  const CXPlayer* owner = m_ppTarget[ID_TARGET_LINK];
  if (m_bLinkLife && owner && owner->m_fHP <= 0) EndWithOwner();
  if (!m_bReleaseUnits || (m_bReleaseUnitsHigh && m_vTransform.z <= 585)) return;
  if (IsFieldCrowded()) OnSendMessage(kMessageRelease, nullptr);
}

// The stun effect: it loops while its master is stunned, breaks up and lets the master go.
void CXFx::OnAnimationStun() {
  CXPlayer* owner = m_ppTarget[ID_TARGET_LINK];
  if (!owner) return;
  int& frame = m_XRenderDESC.iAniCurFrame;
  const bool ended = frame > m_iFrameCount - 1;
  if (m_XRenderDESC.iCurMotion == 0) {
    if (ended) frame = 0;
    if (owner->m_fHP == 0 || owner->m_iStunTick == 0) SetMotion(1);
    return;
  }
  if (!ended) return;
  frame = std::max(m_iFrameCount - 1, 0);
  owner->m_bEnable = 1;
  if (m_XRenderDESC.iCurMotion == 1) {
    SetMotion(2);
    return;
  }
  owner->m_bHold = 0;
  OnSendMessage(kMessageRelease, nullptr);
  SetPlayWave(28);
}
