#include <algorithm>

#include "app/system_files.h"
#include "app/transform.h"
#include "battle/id_list.h"
#include "battle/random.h"
#include "battle/units/children.h"
#include "data/sheet_ids.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/overlays.h"

// What a hit throws up: numbers and labels, particles, marks of the weapon, a guard's flashes.

namespace {

// --- Numbers ---

// The number shows for the first hit only; hits that follow at once would cover it.
bool MayShowNumber(const ChildOrder& order) {
  const CXGameUIManager* manager = GetGameUIManager();
  if (manager == nullptr || order.record == nullptr || IsFieldCrowded()) return false;
  const CXGameUIBattleTutorial* tutorial = manager->m_pXGameUIBattleTutorial.get();
  return order.unit.m_iHitRecent == 1 && (tutorial == nullptr || !tutorial->IsEnable());
}

CXFx* MakeNumber(const ChildOrder& order, const TextStyle& style) {
  const float damage = CXTransform::RoundOff(order.record->m_fAP);
  if (damage < 1) return nullptr;
  CXFx* number = MakeChildFx(order.unit, -1, -1, {0, -order.unit.m_vCollide.y, -0.5f});
  if (number == nullptr) return nullptr;
  number->SetFont(CXSystemFiles::GetComma(static_cast<uint64_t>(damage)));
  SetText(*number, style);
  return number;
}

// Numbers leave to six sides in turn, so that they don't cover each other.
void Throw(CXFx& number) {
  XBattleState& scene = *GetBattleState();
  const int turn = scene.m_iCreateFxFontCount;
  scene.SetCreateFxFontCount();
  const int step = turn / 2 * 2 % 3;
  const float across = static_cast<float>(5 * step + 5) * 0.8f;
  number.m_vDelta.x = turn % 2 == 0 ? across : -across;
  number.m_vSpeed.y = static_cast<float>(5 * step + 15) * 0.8f;
  number.m_fJumpUp = 1;
}

// --- Particles ---

CXFx* MakeParticle(const CXPlayer& unit, int motion, const PVRTVec3& offset) {
  CXFx* particle = MakeChildFx(unit, fx_particle16 + unit.m_iFxVariant, motion, offset);
  if (particle == nullptr) return nullptr;
  particle->m_vScale = ParticleScale(unit);
  particle->m_iFxVariant = unit.m_iFxVariant;
  FaceLike(*particle, unit);
  return particle;
}

// Flies off against the unit's facing.
void SetSprayFlight(CXFx& particle, const CXPlayer& unit) {
  particle.m_vCollide = {54, 54, 0};
  particle.m_fJumpUp = 90;
  particle.m_vJumpStep.y = static_cast<float>(50 + RandomBelow(5));
  particle.m_vSpeed.y = static_cast<float>(2 + RandomBelow(5));
  particle.m_vDelta.x = -unit.GetRotateY() * static_cast<float>(15 + RandomBelow(5));
  particle.m_bMoveEnable = 1;
}

// Where the attacker's weapon meets the unit. With two rectangles the second one counts.
void PlaceAtWeapon(CXFx& mark, CXPlayer& unit, const XAttackDamage* record, const PVRTVec3& scale) {
  const CXPlayer* attacker = record != nullptr && record->m_pAttacker != nullptr
                                 ? record->m_pAttacker->AsPlayer()
                                 : nullptr;
  if (attacker == nullptr) return;
  for (const PVRTVec4& rect : attacker->m_vAttackRect) {
    if (rect.z == 0 || rect.w == 0) continue;
    const float hitX = attacker->m_vTransform.x + attacker->GetRotateY() * (rect.x + rect.z);
    const float hitY = attacker->m_vTransform.y + rect.y;
    const float half = unit.m_vCollide.x / 2, height = std::max(unit.m_vCollide.y, 0.0f);
    const float x = std::clamp(hitX - unit.m_vTransform.x, -half, std::max(half, -half));
    const float y = std::clamp(unit.m_vTransform.y - (hitY + rect.w / 2), 0.0f, height);
    mark.m_vTransform = unit.m_vTransform;
    mark.m_vScale = scale;
    FaceLike(mark, unit);
    mark.m_bLinkNoTurn = 1;
    FollowMaster(mark, &unit, {x, -y, -0.15f});
    mark.SetName("Fx-ID_CREATE_FX_PARTICLE16-10");
    mark.m_bReleaseUnits = 1;
  }
}

// --- Guard ---

// How the shield fits larger bodies: its width and height, and how high it stands.
struct GuardFit {
  const char* types;
  float width, height;
  float bodies, units;
  bool doubled = false;
};
constexpr GuardFit kGuardFits[] = {
    {"8 23 38 39 43 49 50 52 126 144 163 719 727 729 731 732", 1.55f, 1.55f, 0.5f, 10},
    {"33", 1.6f, 1.6f, 0.5f, 0},
    {"717 726", 1.25f, 1.25f, 0.5f, 10},
    {"720", 1.55f * 1.5f, 1.55f, 0.2f, 0},
    {"721", 1.55f, 1.55f, 0.2f, 0},
    {"722", 1.55f * 1.6f, 1.55f, 0.5f, 10},
    {"728", 1.55f * 1.5f, 1.55f * 0.5f, 0.1f, 0},
    {"730", 1.55f, 1.55f, 0.5f, 0},
    {"406-420 735-749", 2, 2, 0.5f, 0, true},
};

const GuardFit* FindGuardFit(int type) {
  for (const GuardFit& row : kGuardFits) {
    bool found = false;
    ForEachID(row.types, [&](int id) { found = found || id == type; });
    if (found) return &row;
  }
  return nullptr;
}

// Fits a guard effect of `size` to the unit; answers the factor for the flashes around it.
float FitGuard(CXFx& fx, CXPlayer& unit, float size) {
  const GuardFit* fit = FindGuardFit(unit.m_iType);
  const bool doubled = fit != nullptr && fit->doubled;
  PVRTVec3 scale = unit.m_vScale * size;
  float factor = 0.8f, height = unit.m_vCollide.y / 2;
  if (fit != nullptr) {
    scale = unit.m_vScale * (doubled ? size : 1.0f) * PVRTVec3{fit->width, fit->height, 1};
    height = unit.m_vCollide.y * fit->bodies + fit->units;
    factor = doubled ? 2 : 1.1f;
  }
  if (unit.m_iHulkState == 1 && !doubled) {
    scale *= 2.0f;
    factor = 2;
  }
  fx.m_vScale = scale;
  FollowMaster(fx, &unit, {0, -height, -0.15f});
  return factor;
}

CXFx* MakeGuardFlash(CXPlayer& unit, int sheet, int motion, const PVRTVec3& offset, float scale) {
  CXFx* flash = MakeChildFx(unit, sheet, motion, offset);
  if (flash == nullptr) return nullptr;
  flash->m_vScale = unit.m_vScale * scale;
  flash->m_vCollide = {54, 54, 0};
  FaceLike(*flash, unit);
  flash->m_bMoveEnable = 1;
  flash->m_iDeleteTick = 0;
  flash->m_bDeactive = 0;
  flash->m_bDeleteAnimationEnd = 1;
  flash->m_bDamageEnable = 0;
  flash->m_bCollideTile = 0;
  flash->m_bReleaseUnits = 1;
  return flash;
}

void Glow(CXFx& fx) {
  fx.m_XRenderDESC.m_iRenderMode = 3;
  fx.m_XRenderDESC.m_fAlpha = 255;
}

void MakeGuardShield(CXPlayer& unit, float& factor) {
  constexpr int kShieldShip = 528;
  CXFx* shield = MakeChildFx(unit, -1, -1, {0, 0, 0});
  if (shield == nullptr) return;
  if (XBattleState* scene = GetBattleState())
    shield->Create2D(scene->SetLoadSpriteBattleShip(kShieldShip));
  shield->SetMotion(42);
  factor = FitGuard(*shield, unit, 0.9f);
  shield->m_XRenderDESC.m_iModuleMode = 3;
  shield->m_XRenderDESC.m_fAlpha = 127.5f;
  shield->m_iDeleteTick = 0;
  shield->m_bHoldLastFrame = 0;
  shield->m_bDeleteAnimationEnd = 1;
  shield->SetName("Fx-ID_SHIELD_FX_PARTICLE12");
  shield->m_bReleaseUnits = 1;
}

}  // namespace

void SetText(CXFx& fx, const TextStyle& style) {
  fx.m_fFontSize = style.size;
  fx.m_fFontSizeBase = style.base;
  fx.m_iDeleteTick = style.life;
  fx.m_vLinkAxis = {1, 0, 0};
  fx.m_iFontID = 4;
  fx.m_vFontColor = style.colour;
  fx.m_iFontType = style.type;
  fx.SetDeleteAlpha(19);
  fx.m_bReleaseUnits = 1;
}

CXPlayer* CreateNumber(const ChildOrder& order) {
  constexpr PVRTVec3 kHighest{0.988f, 0.498f, 0.498f}, kLowest{0.796f, 0.847f, 1};
  if (order.unit.m_iCurTick % 3 != 0 || !MayShowNumber(order)) return nullptr;
  CXFx* number = MakeNumber(order, {40, 30, 30, 1, {1, 1, 1}});
  if (number == nullptr) return nullptr;
  Throw(*number);
  CXPlayer* result = number;
  const auto label = [&](int id, float height, const PVRTVec3& colour) {
    CXPlayer* made = order.unit.OnCreateID(id);
    CXFx* text = made != nullptr ? made->AsFx() : nullptr;
    if (text == nullptr) return;
    FollowMaster(*text, number, {0, -height * text->m_fFontSize, 0});
    number->m_vFontColor = colour;
    result = text;
  };
  if (order.record->m_bMaxRoll != 0) label(kChildHighestLabel, 0.8f, kHighest);
  if (order.record->m_bMinRoll != 0) label(kChildLowestLabel, 0.9f, kLowest);
  return result;
}

CXPlayer* CreateStrongNumber(const ChildOrder& order) {
  constexpr int kCriticalMotions[] = {12, 13, 14, 15, 16, 17, 11};  // of the grades 3 to 9
  if (!MayShowNumber(order)) return nullptr;
  CXFx* number = MakeNumber(order, {50, 50, 20, 2, {1, 0.7098f, 0.0392f}});
  if (number == nullptr) return nullptr;
  number->m_vDelta.y = -0.5f;
  const int grade = order.record->m_iCritical;
  if (grade < 1 || grade > 9) return number;
  if (grade == 2) number->m_vTransform.y += 150;
  CXPlayer* made =
      order.unit.OnCreateID(grade == 2 ? kChildHighCriticalLabel : kChildCriticalLabel);
  CXFx* label = made != nullptr ? made->AsFx() : nullptr;
  if (label == nullptr) return number;
  if (grade >= 3) label->SetMotion(kCriticalMotions[grade - 3]);
  FollowMaster(*label, nullptr, {0, -0.2f * label->m_fFontSize, 0});
  label->m_bReleaseUnits = 0;
  return label;
}

// Ids 4 and 8
CXPlayer* CreateCriticalLabel(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  const bool first = order.id == kChildCriticalLabel;
  if (unit.m_iHitRecent != 1 || (first && (GetGameUI() == nullptr || IsFieldCrowded())))
    return nullptr;
  const float height = unit.m_vCollide.y + 48 - (first ? 0.0f : 150.0f);
  CXFx* label = MakeChildFx(unit, -1, first ? 4 : 7, {0, -height, -0.15f}, 606);
  if (label == nullptr) return nullptr;
  SetText(*label, {80, 80, 20, 2, {1, 0, 0}});
  label->m_vLinkFlip = {0, 1, 1};
  label->m_vDelta.y = -0.5f;
  label->m_bAnimation = 0;
  return label;
}

// Ids 5 to 7
CXPlayer* CreateLabel(const ChildOrder& order) {
  constexpr float kSizes[] = {48, 36, 40};
  const int kind = order.id - kChildHighestLabel;
  CXFx* label =
      MakeChildFx(order.unit, -1, kind + 1, {0, -order.unit.m_vCollide.y - 32, -0.15f}, 606);
  if (label == nullptr) return nullptr;
  SetText(*label, {kSizes[kind], 40, 20, 2, {1, 1, 1}});
  label->m_vLinkAxis = {1, 1, 1};
  label->m_vLinkFlip = {0, 1, 1};
  label->m_vDelta.y = -0.5f;
  label->m_bAnimation = 0;
  return label;
}

// Ids 22 to 24
CXPlayer* CreateSpray(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (IsFieldCrowded() || unit.m_bEnable == 0 || !IsOddTick(unit)) return nullptr;
  CXFx* spray = MakeParticle(unit, order.id - kChildSpray, {0, 0, -0.15f});
  if (spray == nullptr) return nullptr;
  SetSprayFlight(*spray, unit);
  FollowMaster(*spray, &unit, {0, -unit.m_vCollide.y / 2, -0.15f});
  spray->SetName("Fx-ID_CREATE_FX_PARTICLE16-01");
  spray->m_bReleaseUnits = 1;
  if (order.record != nullptr && order.record->m_iParam != 0) {
    const int width = order.record->m_bMinRoll, height = order.record->m_bMaxRoll;
    spray->m_vTransform.x += static_cast<float>(RandomBelow(width + 1) - (width + 1) / 2);
    spray->m_vTransform.y += static_cast<float>(RandomBelow(height) - height / 2);
    if (unit.m_iFxVariant == 1)
      for (int i = 0; i < 5; ++i) unit.OnCreateID(kChildDrop);
  }
  return spray;
}

CXPlayer* CreateBurst(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (IsFieldCrowded() || unit.m_bEnable == 0 || !IsOddTick(unit)) return nullptr;
  unit.OnCreateID(kChildSplash + RandomBelow(2));
  CXFx* burst = MakeParticle(unit, 3, {0, 0, -0.15f});
  if (burst == nullptr) return nullptr;
  float x = 0, y = 0, width = 0, height = 0;
  unit.SetTypeCollide(x, y, width, height);
  burst->m_vCollide = {54, 54, 0};
  burst->m_fJumpUp = 90;
  burst->m_vJumpStep.y = 50;
  burst->m_vSpeed.y = 2;
  burst->m_vDelta.x = -15 * unit.GetRotateY();
  burst->m_iDeleteTick = 100;
  burst->m_bHoldLastFrame = 1;
  burst->m_bDeleteAnimationEnd = 0;
  burst->m_bMoveEnable = 1;
  burst->m_bDamageEnable = 1;
  burst->m_bCollideTile = 1;
  FollowMaster(*burst, &unit, {0, -height / 2, -0.15f});
  burst->SetName("Fx-ID_CREATE_FX_PARTICLE16-04");
  burst->m_bReleaseUnits = 1;
  burst->m_bFlyOff = 1;
  return burst;
}

// Ids 26 and 27
CXPlayer* CreateSplash(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (IsFieldCrowded() || !IsOddTick(unit)) return nullptr;
  CXFx* splash = MakeParticle(unit, order.id - 19, {0, 0, 0});
  if (splash == nullptr) return nullptr;
  FollowMaster(*splash, &unit, {0, -unit.m_vCollide.y / 2, 0.001f});
  splash->SetName("Fx-ID_CREATE_FX_PARTICLE16-09");
  splash->m_bReleaseUnits = 1;
  return splash;
}

// Ids 28 to 30
CXPlayer* CreateHitMark(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (IsFieldCrowded() || !IsOddTick(unit)) return nullptr;
  CXFx* mark = MakeChildFx(unit, fx_particle16, order.id - 19, {0, 0, 0});
  if (mark == nullptr) return nullptr;
  Glow(*mark);
  PlaceAtWeapon(*mark, unit, order.record, ParticleScale(unit) * 0.6f);
  return mark;
}

CXPlayer* CreateDrop(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXFx* drop = MakeChildFx(unit, fx_particle16 + 1, 9 + RandomBelow(2), {0, 0, -0.15f});
  if (drop == nullptr) return nullptr;
  drop->m_vScale = ParticleScale(unit) * 0.5f;
  FaceLike(*drop, unit);
  SetSprayFlight(*drop, unit);
  FollowMaster(*drop, &unit, {0, -2 * unit.m_vCollide.y / 3, -0.15f});
  drop->SetName("Fx-ID_CREATE_FX_PARTICLE16-01");
  drop->m_iDeleteTick = 30;
  drop->m_bDeactive = 0;
  drop->m_bDeleteAnimationEnd = 0;
  drop->m_bDamageEnable = 1;
  drop->m_bCollideTile = 1;
  drop->SetDeleteAlpha(19);
  return drop;
}

CXPlayer* CreateGuard(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (order.record == nullptr || IsFieldCrowded() || unit.m_bIced == 0) return nullptr;
  const CXPlayer* attacker =
      order.record->m_pAttacker != nullptr ? order.record->m_pAttacker->AsPlayer() : nullptr;
  if (attacker != nullptr && attacker->m_ppTarget[ID_TARGET_GRAP] == &unit) return nullptr;
  const int sheet = fx_particle18 + unit.GetGroupDirect();  // red for enemies
  float factor = 0.8f;
  MakeGuardShield(unit, factor);
  if (CXFx* flash = MakeGuardFlash(unit, sheet, 1, {0, 0, -0.15f}, factor)) {
    FollowMaster(*flash, &unit, {0, -90 * unit.m_vScale.x, -0.15f});
    flash->SetName("Fx-ID_CREATE_FX_GUARD01");
    Glow(*flash);
  }
  const float middle = -unit.m_vCollide.y / 2;
  if (CXFx* ring = MakeGuardFlash(unit, sheet, 2, {0, middle, -0.15f}, factor))
    FollowMaster(*ring, &unit, {0, middle, -0.15f});
  CXFx* spark = MakeChildFx(unit, sheet, 3, {0, 0, 0});
  if (spark != nullptr) PlaceAtWeapon(*spark, unit, order.record, unit.m_vScale * (0.6f * factor));
  return spark;
}

CXPlayer* CreateGuardCrush(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXFx* crush = nullptr;
  for (const int motion : {1, 4}) {
    crush = MakeGuardFlash(unit, fx_particle18, motion, {0, 0, -0.15f}, 1);
    if (crush == nullptr) return nullptr;
    FitGuard(*crush, unit, 1);
    Glow(*crush);
  }
  unit.SetPlayWave(69, 0, 0, 0);
  return crush;
}
