#include <algorithm>
#include <cstdio>

#include "app/surface.h"
#include "battle/id_list.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/random.h"
#include "battle/units/children.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"

// What lies, glows or flies off around a unit, beside the marks of a hit.

namespace {

// Kinds whose shadow does not follow from their width.
struct ShadowSize {
  const char* types;
  float scale;
};
constexpr ShadowSize kShadowSizes[] = {
    {"39 109 112 149 152 310 717 720 729", 2},
    {"114 154 312 313 722 731 732", 2.5f},
    {"130 133", 3},
    {"137 140", 3.5f},
    {"306 725", 1.4f},
    {"308", 1.2f},
    {"309", 2.2f},
    {"311 730", 1.3f},
};

float GetShadowScale(const CXPlayer& unit) {
  float scale = unit.m_vCollide.x / 80 + unit.m_fAIScale;
  for (const ShadowSize& row : kShadowSizes)
    ForEachID(row.types, [&](int type) {
      if (type == unit.m_iType) scale = row.scale;
    });
  return scale;
}

// The four kinds of trail; each copy is fainter and slower than the one before.
void SetTrailKind(CXFx& copy, const XAttackDamage& record, int place) {
  const std::string_view name = record.m_szName;
  const auto step = static_cast<float>(place);
  if (name == "MotionBlur-ID_AIR_RUN") copy.m_fBlurSpeed = 0.35f + 0.1f * step;
  if (name == "MotionBlur-Walk" || name == "MotionBlur-Attack") {
    copy.SetDeleteAlpha(19);
    copy.m_XRenderDESCFX.m_iRenderMode = 11 - place;
  }
  std::snprintf(copy.m_XRenderDESCFX.m_cDebugName, sizeof copy.m_XRenderDESCFX.m_cDebugName, "%s",
                record.m_szName);
}

// Parts of a body by the motion in which they lie on its sheet.
constexpr int kHead = 31, kLeftArm = 39, kRightArm = 40, kShieldFront = 192, kShieldBack = 193;

void ThrowArm(CXPlayer& unit, CXFx& part, int motion) {
  const bool shield = motion == kShieldFront || motion == kShieldBack;
  part.m_fJumpUp = 45;
  part.m_vJumpStep.y = static_cast<float>(40 + RandomBelow(15));
  part.m_vSpeed.y = static_cast<float>(15 + RandomBelow(5));
  const float push = static_cast<float>((shield ? 10 : 15) + RandomBelow(5));
  part.m_vDelta.x = (motion == kShieldBack ? push : -push) * unit.GetRotateY();
  const float spin = static_cast<float>((motion == kRightArm ? 40 : 20) + RandomBelow(10));
  part.m_vRotateSpeed.z =
      shield ? static_cast<float>(60 + RandomBelow(10)) : -part.GetRotateY() * spin;
  part.m_bSortDepthZ = 0;
  if (shield) unit.m_fGuardHP = unit.m_fGuardFullHP = 0;
}

void LoseHead(CXPlayer& unit, CXFx& part) {
  part.m_XRenderDESC.m_bUsePivot = 1;
  part.m_XRenderDESC.m_vPivot = {0, -part.m_vCollide.y / 2};
  part.SetName("ID_CREATE_FX_PARTS01-HEAD");
  part.m_bSortDepthZ = 0;
  unit.m_fGuardHP = 0;
}

}  // namespace

CXPlayer* CreateShadow(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXPlayer* anchor = order.record != nullptr && order.record->m_pAttacker != nullptr
                         ? order.record->m_pAttacker->AsPlayer()
                         : &unit;
  CXFx* shadow = anchor != nullptr ? CXCreateObj::SetFx(605) : nullptr;
  if (shadow == nullptr) return nullptr;
  shadow->m_vTransform = {anchor->m_vTransform.x, kFloorLine, anchor->m_vTransform.z + 0.1f};
  const float scale = GetShadowScale(unit);
  shadow->m_vScale = shadow->m_vScaleBase = {scale, scale, scale};
  shadow->SetDeleteAlpha(19);
  shadow->m_iDeleteTick = 0;
  shadow->m_bDeactive = 0;
  shadow->m_bHoldLastFrame = 1;
  shadow->m_bDeleteAnimationEnd = 0;
  FollowMaster(*shadow, anchor, {0, 0, 0.1f});
  return shadow;
}

CXPlayer* CreateTrail(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXFx* before = nullptr;
  for (int place = 0; place < 5; ++place) {
    CXFx* copy = MakeChildFx(unit, -1, -1, {0, 0, 0.001f}, 614);
    if (copy == nullptr) return before;
    copy->Create2D(unit.m_pXSprite);
    copy->m_vScale = copy->m_vScaleBase = unit.m_vScale;
    copy->m_pXPartsModule = unit.m_pXPartsModule;
    copy->m_iBlurIndex = place;
    copy->m_fBlurSpeed = 0.45f + 0.1f * static_cast<float>(place);
    copy->m_vLinkAxis = {0, 0, 0};
    copy->m_XRenderDESCFX.m_iRenderMode = 3;
    copy->m_XRenderDESCFX.m_fAlpha = static_cast<float>(127 - 20 * place);
    copy->m_bDeleteAnimationEnd = 0;
    copy->m_iDeleteTick = 0;
    copy->SetDeleteAlpha(3);
    FollowMaster(*copy, place < 2 ? &unit : before, {0, 0, 0});
    if (order.record != nullptr) SetTrailKind(*copy, *order.record, place);
    before = copy;
  }
  return before;
}

CXPlayer* CreateSpark(const ChildOrder& order) {
  const CXPlayer& unit = order.unit;
  const int width = static_cast<int>(unit.m_vCollide.x),
            height = static_cast<int>(unit.m_vCollide.y);
  const PVRTVec3 offset{static_cast<float>(RandomBelow(width)) - unit.m_vCollide.x / 2,
                        static_cast<float>(RandomBelow(height)) - unit.m_vCollide.y, -0.15f};
  CXFx* spark = MakeChildFx(unit, -1, RandomBelow(3), offset, 609);
  if (spark == nullptr) return nullptr;
  const float scale = unit.m_vScale.x * (1 + 0.1f * static_cast<float>(RandomBelow(10))) * 0.5f;
  spark->m_vScale = {scale, scale, scale};
  spark->m_XRenderDESC.m_iRenderMode = 3;
  return spark;
}

CXPlayer* CreateStun(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (unit.m_pXObjManager != nullptr)
    for (CXObj* obj : unit.m_pXObjManager->m_listType[kGroupFx]) {
      CXFx* old = obj->AsFx();
      if (old == nullptr || old->IsDeactive() || old->m_ppTarget[ID_TARGET_LINK] != &unit ||
          old->GetNameID() != objectName("Fx-Particle-Stun"))
        continue;
      old->OnSendMessage(kMessageRelease, &unit);
      break;
    }
  const float height = unit.m_vCollide.y;
  CXFx* stars = MakeChildFx(unit, fx_particle16, 22, {0, -height, -0.15f});
  if (stars == nullptr) return nullptr;
  const float scale = unit.m_vScale.x * 0.8f;
  stars->m_vScale = {scale, scale, scale};
  stars->m_iDeleteTick = 40;
  RunOn(*stars);
  FollowMaster(*stars, &unit, {0, -height, -0.1f});
  stars->SetName("Fx-Particle-Stun");
  return stars;
}

CXPlayer* CreateStunCrust(const ChildOrder& order) {
  constexpr int kSmallHero = 3;
  CXPlayer& unit = order.unit;
  unit.SetPlayWave(46, -1, 0, 1);
  CXFx* crust = MakeChildFx(unit, fx_particle11, 0, {0, 0, -0.15f});
  if (crust == nullptr) return nullptr;
  crust->m_vScale = unit.m_vScale * (unit.m_iType == kSmallHero ? 0.95f * 1.3f : 0.95f);
  RunOn(*crust);
  FollowMaster(*crust, &unit, {0, 0, -0.15f});
  crust->SetName("Fx-ID_CREATE_FX_PARTICLE11");
  return crust;
}

CXPlayer* CreateRoller(const ChildOrder& order) {
  CXFx* ball = MakeChildFx(order.unit, shoot01, 12, {0, 0, -0.15f});
  if (ball == nullptr) return nullptr;
  ball->m_vCollide = {20, 20, 0};
  ball->m_vScale = {0.5f, 0.5f, 0.5f};
  ball->m_bDamageEnable = 1;
  ball->m_bRotateDelta = 1;
  ball->m_iDeleteTick = 150;
  ball->m_bDeactive = 0;
  ball->m_bDeleteAnimationEnd = 0;
  ball->m_bJumpCountEnable = 1;
  ball->m_vSpeed.x = static_cast<float>(3 + RandomBelow(3));
  return ball;
}

CXPlayer* CreateTeleport(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXFx* beam = nullptr;
  for (int i = 0; i < 2; ++i) {
    beam = MakeChildFx(unit, fx_particle21 + i, 0, {0, 0, 0});
    if (beam == nullptr) return nullptr;
    beam->m_vScale = unit.m_vScale;
    FaceLike(*beam, unit);
    FollowMaster(*beam, &unit, {0, 0, i == 0 ? -0.05f : -0.1f});
    beam->SetName("Fx-ID_CREATE_FX_PARTICLE21");
  }
  // The second one shows the unit's own texture.
  const VXSPRITE* sheet =
      unit.m_pXSprite != nullptr ? XBattleState::GetSheet(unit.m_pXSprite->iID) : nullptr;
  if (sheet != nullptr) beam->m_pBitmap = sheet->pBitmap;
  unit.SetPlayWave(CXSurface::IsRandom(100, 30, nullptr) != 0 ? 62 : 54, -1, 0, 1);
  return beam;
}

CXPlayer* CreateBrokenPart(const ChildOrder& order) {
  constexpr int kMachine = 43;  // its head only slips out of sight
  CXPlayer& unit = order.unit;
  if (order.record == nullptr) return nullptr;
  const int motion = order.record->m_iParam;
  if (unit.m_iType == kMachine && motion == kHead) {
    const auto place = static_cast<size_t>(std::max(unit.m_iPartsIndex, 0));
    if (place < unit.m_pXPartsModule.size()) unit.m_pXPartsModule[place].m_vPos = {0, 0};
    unit.m_fGuardHP = 0;
    return nullptr;
  }
  float x = 0, y = 0, width = 0, height = 0;
  unit.SetTypeCollide(x, y, width, height);
  CXFx* part = MakeChildFx(unit, -1, -1, {0, -height / 2, -0.15f});
  if (part == nullptr) return nullptr;
  part->Create2D(unit.m_pXSprite);
  part->SetMotion(motion);
  FaceLike(*part, unit);
  part->m_vScale = unit.m_vScale;
  part->SetAttack();
  part->SetCollide();
  part->m_vCollide = {std::max(part->m_vCollide.x, 54.0f), std::max(part->m_vCollide.y, 54.0f), 0};
  part->m_fJumpUp = 1;
  part->m_vJumpStep.y = static_cast<float>(30 + RandomBelow(5));
  part->m_vSpeed.y = static_cast<float>(15 + RandomBelow(5));
  part->m_vDelta.x = -unit.GetRotateY() * static_cast<float>(20 + RandomBelow(5));
  part->m_vRotateSpeed.z = -40 * part->GetRotateY();
  part->m_bMoveEnable = 0;
  part->m_bDeactive = 0;
  part->m_bDeleteAnimationEnd = 0;
  part->m_iDeleteTick = 0;
  part->m_bDamageEnable = 1;
  part->m_bCollideTile = 1;
  part->m_bJumpCountEnable = 1;
  part->SetDeleteAlpha(0);
  part->m_fWeight = unit.m_fWeight;
  part->SetName("ID_CREATE_FX_PARTS01-ARMS");
  if (motion == kHead) LoseHead(unit, *part);
  if (motion == kLeftArm || motion == kRightArm || motion == kShieldFront || motion == kShieldBack)
    ThrowArm(unit, *part, motion);
  return part;
}
