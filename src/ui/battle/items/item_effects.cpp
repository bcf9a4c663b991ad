#include <algorithm>
#include <cmath>
#include <string>

#include "app/music.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/shot_make.h"
#include "battle/units/hits/protection.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_sides.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kAuraSheet = 528, kLargeAuraSheet = 533, kAuraMotion = 42;
constexpr int kDesignMiddle = 568;

XBattleState& Scene() { return *GetBattleState(); }

template <class Function>
void ForEachOwn(const XItemSide& side, Function function) {
  ForEachPlayer(side.OwnUnits(), [&](CXPlayer& unit) {
    if (IsFightingOrInWalker(unit)) function(unit);
  });
}

// ---- Pictures

void AddRing(CXPlayer& unit) {
  CXFx* ring = CXCreateObj::SetFx();
  if (ring == nullptr) return;
  ring->Create2D(fx_particle23);
  ring->SetMotion(5);
  ring->m_vTransform = unit.m_vTransform;
  ring->m_vScale = unit.m_vScale * 2.0f;
  ring->m_XRenderDESC.m_iFlip = unit.m_XRenderDESC.m_iFlip;
  ring->m_ppTarget[ID_TARGET_LINK] = &unit;
  ring->m_vLinkOffset = {0, 20, -0.1f};
}

void AddSparkle(CXPlayer& unit, int motion) {
  CXFx* sparkle = CXCreateObj::SetFx();
  if (sparkle == nullptr) return;
  sparkle->Create2D(fx_particle27);
  sparkle->SetMotion(motion);
  sparkle->m_vTransform = unit.m_vTransform;
  sparkle->m_vTransform.z -= 0.5f;
  sparkle->m_vScale = {0.7f, 0.7f, 0.7f};
  sparkle->SetTargetDelta({0, -15, 0}, 10, 20);
  sparkle->m_iDeleteTick = 30;
  sparkle->m_ppTarget[ID_TARGET_LINK] = &unit;
  sparkle->m_vLinkOffset = {unit.m_vCollide.x / 3, -unit.m_vCollide.y / 2, 0};
  sparkle->SetDeleteAlpha(19);
}

// A crowded field goes without; so do the enemy's units on ordinary stages.
bool ShowsSparkles(const XItemSide& side) {
  return Scene().GetGameTotalUnitCount() == 0 &&
         (side.iSide == 0 || Params().m_iGameMode != MODE_STAGE);
}

CXFx* AddAura(CXPlayer& unit, std::string_view name, int ticks, const PVRTVec3& scale, float y) {
  CXFx* aura = CXCreateObj::SetFx();
  if (aura == nullptr) return nullptr;
  aura->Create2D(Scene().SetLoadSpriteBattleShip(kAuraSheet));
  aura->SetMotion(kAuraMotion);
  aura->m_vTransform = unit.m_vTransform;
  aura->m_vScale = scale;
  aura->m_XRenderDESC.m_iRenderMode = 3;
  aura->m_XRenderDESC.m_fAlpha = 127.5f;
  aura->m_iDeleteTick = ticks;
  aura->m_ppTarget[ID_TARGET_LINK] = &unit;
  aura->m_vLinkOffset = {0, y, -0.15f};
  aura->SetName(name);
  return aura;
}

// Bodies that the ordinary aura doesn't cover: its scale, extra width and height, and where it
// sits: a share of the unit's height, and some more.
struct AuraSize {
  int first, last;
  float scale, width, height;
  float part, raise;
};
constexpr AuraSize kAuraSizes[] = {
    {8, 8, 1.55f, 1, 1, 2, 10},           {23, 23, 1.55f, 1, 1, 2, 10},
    {38, 39, 1.55f, 1, 1, 2, 10},         {43, 43, 1.55f, 1, 1, 2, 10},
    {49, 50, 1.55f, 1, 1, 2, 10},         {52, 52, 1.55f, 1, 1, 2, 10},
    {126, 126, 1.55f, 1, 1, 2, 10},       {144, 144, 1.55f, 1, 1, 2, 10},
    {163, 163, 1.55f, 1, 1, 2, 10},       {717, 717, 1.25f, 1, 1, 2, 10},
    {719, 719, 1.55f, 1, 1, 2, 10},       {720, 720, 1.55f, 1.5f, 1, 5, 0},
    {721, 721, 1.55f, 1, 1, 5, 0},        {722, 722, 1.55f, 1.6f, 1, 2, 10},
    {723, 723, 1.25f, 1, 1, 2, 10},       {724, 724, 1.55f, 1, 1, 2, 10},
    {726, 726, 1.25f, 1, 1, 2, 10},       {727, 727, 1.55f, 1, 1, 2, 10},
    {728, 728, 1.55f, 1.5f, 0.5f, 10, 0}, {729, 729, 1.55f, 1, 1, 2, 10},
    {730, 730, 1.55f, 1, 1, 2, 0},        {731, 732, 1.55f, 1, 1, 2, 10},
    {733, 733, 1.25f, 1, 1, 2, 10},       {734, 734, 1.55f, 1, 1, 2, 10},
    {406, 420, 1.8f, 1, 1, 2, 0},         {735, 749, 1.8f, 1, 1, 2, 0},
};
constexpr AuraSize kPlainAura{0, 0, 0.9f, 1, 1, 2, 0};

const AuraSize& SizeOfAura(const CXPlayer& unit, const XItemSide& side) {
  const int type = unit.m_iType;
  const bool plain = side.iSide == 1 && (type == 723 || type == 724 || type == 733 || type == 734);
  if (plain) return kPlainAura;
  const auto* row =
      std::find_if(std::begin(kAuraSizes), std::end(kAuraSizes),
                   [type](const auto& entry) { return type >= entry.first && type <= entry.last; });
  return row != std::end(kAuraSizes) ? *row : kPlainAura;
}

// A word that flies over the field with the item's icon.
void AddToast(const XItemSide& side, const char* text, int look) {
  if (side.iSide != 0) return;
  CXGameUIPopUp& popup = GetBattleUI()->AddToast(text);
  popup.m_iDrawType = look;
  popup.m_vPos = {kDesignMiddle, 270, 0};
  popup.m_bPassThrough = 1;
}

// The view goes where something happens, unless the player steers a unit or aims a bomb. The base
// gives it back when its lock has run out.
void Watch(CXBox* base) {
  CXRenderCamera* camera = GetCamera();
  if (camera == nullptr || base == nullptr || camera->m_bControlView != 0 ||
      Scene().m_pXGameUIItemManager->HoldsCamera()) {
    return;
  }
  camera->m_pMainCamera[kCameraHero] = base;
  camera->SetTarget(base);
  base->m_iCameraLock = 1;
}

// ---- Factory items that the opponent keeps against shields and ice

XGameBattleFactoryItem& FactoryItem(int side, int id) {
  return Params().m_XBattleFactoryItem[side][id - kFirstFactoryItem];
}

// True: the opponent's guard takes the edge off.
bool IsGuarded(const XItemSide& side, int id) {
  XGameBattleFactoryItem& guard = FactoryItem(1 - side.iSide, id);
  if (guard.iLV <= 0) return false;
  if (--guard.iState < 0) {
    guard.iState = 0;
    return false;
  }
  if (side.iSide == 0)
    guard.iLV = std::max(guard.iLV - 1, 0);
  else
    GetGameUIStage()->ResetFactoryItemsResult(id);
  return true;
}

void SpendFactoryItem(const XItemSide& side, int kind) {
  const int id = kFactoryMeteor + kind - ID_COUNTITEM_METEOR;
  XGameBattleFactoryItem& item = FactoryItem(side.iSide, id);
  item.iLV = std::max(item.iLV - 1, 0);
  if (side.iSide == 0) GetGameUIStage()->ResetFactoryItemsResult(id);
}

// ---- Items of the field

void Heal(CXGameUIItem& item, const XItemSide& side) {
  const float share = item.m_fValue / 100;
  const bool sparkles = ShowsSparkles(side);
  ForEachOwn(side, [&](CXPlayer& unit) {
    const auto heal = [share](CXPlayer& patient) {
      patient.m_fHP = std::min(patient.m_fHP + patient.m_fFullHP * share, patient.m_fFullHP);
    };
    heal(unit);
    if (CXPlayer* mechanic = GetWalker(unit)) {
      heal(*mechanic);
      if (side.iSide == 0)
        platform::log("pTargetMechanic, %.2f %.2f", mechanic->m_fHP, mechanic->m_fFullHP);
    }
    if (!sparkles) return;
    AddSparkle(unit, 1);
    AddRing(unit);
  });
  if (side.iSide == 0) Scene().m_iHealItemTick = 1;
}

void Critical(CXGameUIItem&, const XItemSide& side) {
  const bool sparkles = ShowsSparkles(side);
  ForEachOwn(side, [&](CXPlayer& unit) {
    StartFullPower(unit, 300);
    if (CXPlayer* mechanic = GetWalker(unit)) StartFullPower(*mechanic, 300);
    if (!sparkles) return;
    AddSparkle(unit, 0);
    AddRing(unit);
  });
}

void Shield(CXGameUIItem&, const XItemSide& side) {
  const bool guarded = IsGuarded(side, kFactoryShieldBreaker);
  ForEachOwn(side, [&](CXPlayer& unit) {
    if (unit.m_iBusterTime != 0 || unit.m_iSuitsInvincible != 0 || unit.m_iSuitsShadow != 0) return;
    const AuraSize& size = SizeOfAura(unit, side);
    PVRTVec3 scale = unit.m_vScale * size.scale;
    scale.x *= size.width;
    scale.y *= size.height;
    if (unit.m_iHulkState == 2) scale *= 2.0f;
    AddAura(unit, "Fx-ID_SPRITE_FX_PARTICLE12", 210, scale,
            -unit.m_vCollide.y / size.part - size.raise);
    unit.m_bIced = 1;
    if (guarded) unit.m_bCountIceHits = 1;
  });
}

void ResetSkills(CXPlayer& unit, bool selected) {
  const int attacks = unit.m_pXState != nullptr ? unit.m_pXState->iAttackMax : 0;
  if (selected)
    for (int slot = 0;
         slot < std::min<int>(attacks, static_cast<int>(unit.m_pXAttackAction.size())); ++slot)
      unit.m_pXAttackAction[static_cast<size_t>(slot)].Reset();
  unit.m_bItemCombo = attacks >= 2 ? 1 : 0;
  if (attacks >= 2) return;
  StartFullPower(unit, 900);
  AddSparkle(unit, 0);
}

void Skill(CXGameUIItem&, const XItemSide& side) {
  const CXPlayer* selected =
      side.iSide == 0 && GetCamera() != nullptr ? GetCamera()->m_pSaved : nullptr;
  ForEachOwn(side, [&](CXPlayer& unit) {
    if (CXPlayer* mechanic = GetWalker(unit)) {
      StartFullPower(*mechanic, 300);
      if (ShowsSparkles(side)) AddSparkle(unit, 0);
    } else {
      ResetSkills(unit, &unit == selected);
    }
  });
}

void Ice(CXGameUIItem&, const XItemSide& side) {
  constexpr int kStruck = 5;
  const bool guarded = IsGuarded(side, kFactoryThaw);
  ForEachPlayer(side.OpposingUnits(), [&](CXPlayer& unit) {
    if (!IsFighting(unit)) return;
    AddAura(unit, "Fx-ID_SPRITE_FX_PARTICLE12-ICED", 150, unit.m_vScale * 0.9f,
            -unit.m_vCollide.y / 2);
    if (guarded)
      unit.m_bIceThaw = 1;
    else if (unit.m_iFullPowerTick != 0)
      unit.m_iFullPowerTick = unit.m_iFullPowerTime;
  });
  ForEachPlayer(side.OpposingShots(), [](CXPlayer& object) {
    if (CXShoot* shot = object.AsShoot()) shot->m_iItemMark = kStruck;
  });
}

void Mineral(CXGameUIItem&, const XItemSide& side) {
  for (int member = side.iSide; member < kBattleSides; member += 2) {
    XBattleGAS& gas = Scene().m_XBattleGAS[member];
    gas.fGAS += gas.fGASMax / 2;
  }
  if (side.iSide == 0) Scene().m_iMineralItemTick = 1;
}

void ShieldBase(const XItemSide& side, CXPlayer& base, int look) {
  constexpr int kTicks = 450;
  CXFx* aura =
      AddAura(base, "Fx-ID_SPRITE_FX_PARTICLE12", kTicks, {2.2f, 2.2f, 0}, -base.m_vCollide.y / 2);
  if (aura == nullptr || look != (side.iSide == 0 ? 5 : 3)) return;
  aura->Create2D(Scene().SetLoadSpriteBattleShip(kLargeAuraSheet));
  aura->m_vScale = {2.3f * 1.1f, 2.4f * 1.1f, 0};
  aura->m_vLinkOffset.x += 0.15f * base.m_vCollide.x;
}

void BaseShield(CXGameUIItem&, const XItemSide& side) {
  CXGameUIItemManager& manager = *Scene().m_pXGameUIItemManager;
  platform::log("m_pXGameUIItemManager->m_iCurrentID, %d", manager.m_iCurrentID);
  const int team = std::max(Params().m_iBattleTeamMode, 1);
  for (int member = 0; member < team; ++member) {
    const int index = side.iSide + 2 * member;
    CXObj* object = Scene().m_pXBase[index];
    CXBox* base = object != nullptr ? object->AsBox() : nullptr;
    if (base == nullptr || base->m_fHP == 0) continue;
    ShieldBase(side, *base, GetGameUIStage()->GetShip(index));
    if (member == 0 && side.iSide == 0 && GetCamera()->m_bCamZoom == 0) Watch(base);
  }
}

// ---- Strikes

struct Strike {
  std::string_view name, enemyName;
  int slot;  // of the player's sheet, the enemy's follows
  float AP, HP;
};
constexpr Strike kMeteor{"Shoot-ID_SPRITE_METEOR", "eShoot-ID_SPRITE_METEOR", kSheetMeteorPlayer,
                         1000, 100};
constexpr Strike kLightning{"Shoot-ID_SPRITE_LIGHTNING", "eShoot-ID_SPRITE_LIGHTNING",
                            kSheetLightningPlayer, 20, 10};
constexpr Strike kZombieBomb{"Shoot-ID_SPRITE_ZOMBIEBOMB", "eShoot-ID_SPRITE_ZOMBIEBOMB",
                             kSheetZombieBombPlayer, 200, 1000};

float Depth() { return static_cast<float>(600 + RandomBelow(120) - 60); }

CXShoot* AddStrike(const XItemSide& side, const Strike& strike, const PVRTVec3& pos, float scale,
                   const PVRTVec3& speed, int delay) {
  CXShoot* shot = CXCreateObj::SetShoot(side.iSide == 0 ? kPlayerShot : kEnemyShot);
  if (shot == nullptr) return nullptr;
  shot->Create2D(Scene().m_pXWindowSprite[strike.slot + side.iSide]);
  shot->CXObj::SetMotion(0);
  shot->m_vTransform = pos;
  shot->m_vScale = {scale, scale, scale};
  shot->m_fAP = strike.AP;
  shot->m_fHP = shot->m_fFullHP = strike.HP;
  DressItemStrike(*shot, delay);
  shot->m_vAppearDelta = speed;
  shot->SetName(side.iSide == 0 ? strike.name : strike.enemyName);
  return shot;
}

const char* Prefix(const XItemSide& side) { return side.iSide == 0 ? "" : "e"; }

float RandomScale(const XItemSide& side, const char* logged) {
  const float scale = 1.3f + static_cast<float>(RandomBelow(9)) * 0.1f;
  platform::log("%s%s, %.2f", Prefix(side), logged, scale);
  return scale;
}

// The enemy answers the player's strike with his own.
void ProvokeEnemy(const XItemSide& side, int kind, int ticks) {
  if (side.iSide != 0) return;
  for (const auto& item : Scene().m_pXGameUIItemManager->m_listItem[1]) {
    if (item->m_iKind != kind || item->m_iWaitTick != 0) continue;
    item->m_iWaitTick = 1;
    item->m_iWaitLimit = ticks + RandomBelow(90);
  }
}

void Meteor(CXGameUIItem& item, const XItemSide& side) {
  constexpr int kMeteors = 38;
  platform::log("%s메테오 아이템 사용.", Prefix(side));
  CXMusic::OnPlayWave(18);
  CXPlayer& own = *side.OwnBase();
  const float from = own.m_vTransform.x, way = side.Forward();
  const int field = std::abs(
      static_cast<int>(side.OpposingBase()->m_vTransform.x - (from + way * own.m_vCollide.x / 2)));
  Protect(own, 90);
  for (int i = 0; i < kMeteors; ++i) {
    const float scale = RandomScale(side, "CXItem::ID_TYPE_METEOR");
    // The first three fall behind the base.
    const int distance = i >= 3            ? 450 - RandomBelow(field)
                         : side.iSide == 0 ? 400 + RandomBelow(500)
                                           : 500 - RandomBelow(500);
    const float y = static_cast<float>(700 - RandomBelow(150));
    const PVRTVec3 pos{from - way * static_cast<float>(distance), y, Depth()};
    CXShoot* meteor = AddStrike(side, kMeteor, pos, scale, {way * 20, 35, 0}, 1 + RandomBelow(50));
    if (meteor == nullptr) continue;
    meteor->m_bRotateDelta = 1;
    meteor->m_bCollideBox = meteor->m_bBoxCollideShot = 0;
    meteor->m_vCollide = {0, 0, 0};
  }
  GetCamera()->m_iShakeTick = 0;
  ProvokeEnemy(side, item.m_iKind, 180);
}

// Marches and shark battles have bases that lightning only stuns.
bool IsStunOnly(const XItemSide& side) {
  const CXGameUIParams& params = Params();
  return side.iSide == 0 &&
         ((params.m_iGameMode == MODE_STAGE && params.m_iStageKind == MISSION_MARCH) ||
          params.m_iGameMode == MODE_SHARK);
}

void Lightning(CXGameUIItem& item, const XItemSide& side) {
  constexpr int kStrikes = 12;
  platform::log("%s라이트닝 아이템 사용.", Prefix(side));
  CXMusic::OnPlayWave(19);
  CXBox& target = *side.OpposingBase();
  Watch(&target);
  Protect(*side.OwnBase(), 180);
  const float width = target.m_vCollide.x;
  for (int i = 0; i < kStrikes; ++i) {
    const float scale = RandomScale(side, "CXItem::ID_TYPE_LIGHTNING");
    const float x = target.m_vTransform.x - width / 2 +
                    static_cast<float>(RandomBelow(static_cast<int>(width)));
    const PVRTVec3 pos{x, target.m_vTransform.y, Depth()};
    CXShoot* shot = AddStrike(side, kLightning, pos, scale, {0, 0, 0}, 15 + RandomBelow(30));
    if (shot == nullptr) continue;
    shot->m_iLandEffect = 0;
    shot->m_iHoldLastFrame = shot->m_iEndAtLastFrame = 1;
    if (!IsStunOnly(side)) continue;
    shot->m_fAP = 0;
    shot->m_bAttackMark = 1;
  }
  AddToast(side, "Stun Base", 3);
  ProvokeEnemy(side, item.m_iKind, 90);
}

// The side's next units come without a wait, the more the cheaper they are.
void CoolingTime(CXGameUIItem&, const XItemSide& side) {
  platform::log("%s쿨타임 아이템 사용.", Prefix(side));
  if (side.iSide == 0) CXMusic::OnPlayWave(19);
  Protect(*side.OwnBase(), 240);
  side.GAS().iCoolTimeItemTick = 1;
  for (const auto& button :
       side.iSide == 0 ? Scene().m_vecPlayerButtons : Scene().m_vecEnemyButtons) {
    if (button->m_iTypeBase != side.iSide || !button->IsUnit() || button->m_iID == 0 ||
        button->m_fBattleGAS == 0 || button->m_bProduceEnabled == 0 ||
        (side.iSide == 0 && button->m_bUnlocked == 0))
      continue;
    button->m_iBoostUnits = static_cast<int>(std::clamp(180000 / button->m_fBattleGAS, 3.0f, 8.0f));
  }
  AddToast(side, "Cooling Time", 4);
}

void ZombieBomb(CXGameUIItem&, const XItemSide& side) {
  constexpr int kBombs = 9;
  if (side.iSide == 0) platform::log("좀비밤 아이템 사용.");
  CXMusic::OnPlayWave(66);
  CXBox& own = *side.OwnBase();
  Watch(&own);
  Protect(own, 90);
  for (int i = 0; i < kBombs; ++i) {
    const float x =
        own.m_vTransform.x + side.Forward() * static_cast<float>(RandomBelow(200) - 100);
    const PVRTVec3 pos{x, kFloorLine, Depth()};
    CXShoot* shot = AddStrike(side, kZombieBomb, pos, 2.6f, {0, 0, 0}, 1 + RandomBelow(50));
    if (shot == nullptr) continue;
    shot->m_fAPRate = 0.01f;
    shot->m_fHitLoss = shot->m_fHP * 0.001f;
    shot->m_iFractionGroup = kGroupBox;
    shot->m_iLandEffect = 0;
    shot->m_vCollide = {0, 0, 0};
    shot->m_XRenderDESC.m_iFlip = side.iSide;
  }
  AddToast(side, "Infected Zombie", 5);
}

void BoostBody(CXPlayer& unit) {
  constexpr int kGlow = 100;
  unit.m_iBusterTime = 1;
  unit.m_bFieldDamaged = 1;
  Protect(unit, 300);
  unit.m_fAPRate = 10;
  unit.m_iFxBackground = kGlow;
  // Attacks return to the saved speed, so that one runs faster too.
  if (unit.m_fMoveSpeedBase == 0) unit.m_fMoveSpeedBase = unit.m_fMoveSpeedSaved;
  unit.m_fMoveSpeed = unit.m_fMoveSpeedSaved = 1.5f * unit.m_fMoveSpeedBase;
  unit.m_fBusterHP = unit.m_fHP;
}

void Stimpack(CXGameUIItem&, const XItemSide& side) {
  platform::log("%s스팀팩 아이템 사용.", Prefix(side));
  CXMusic::OnPlayWave(64);
  Protect(*side.OwnBase(), 150);
  ForEachOwn(side, [](CXPlayer& unit) {
    BoostBody(unit);
    if (CXPlayer* mechanic = GetWalker(unit)) BoostBody(*mechanic);
    // A suit's own period ends with the next tick.
    if (unit.m_iSuitsInvincible != 0 && unit.m_iInvincibleSuitsTime != 0)
      unit.m_iSuitsInvincible = unit.m_iInvincibleSuitsTime - 1;
    if (unit.m_iSuitsShadow != 0 && unit.m_iShadowSuitsTime != 0)
      unit.m_iSuitsShadow = unit.m_iShadowSuitsTime - 1;
    AddSparkle(unit, 4);
  });
  AddToast(side, "Stimpack", 6);
  if (side.iSide == 0) Scene().m_iStimpackItemTick = 1;
}

// ---- The nuclear bomb: the player's has a countdown, the enemy's falls at once

void Nuclear(CXGameUIItem& item, const XItemSide& side) {
  if (side.iSide == 0) {
    if (CXFx* marker = CXCreateObj::SetFx()) {
      marker->Create2D(shoot02);
      marker->SetMotion(3);
      marker->m_vTransform = item.m_vPos;
      marker->m_vScale = {2.5f, 2.5f, 2.5f};
      marker->m_bDeleteAnimationEnd = 0;  // it waits for the countdown
      marker->SetName("Fx-ID_SPRITE_NUCLEARBOMB");
    }
    CXGameUIItem& count = *Scene().m_pXGameUIItemManager->Add(0, ID_COUNTITEM_NUCLEARCOUNT, 0);
    count.m_vPos = {668, 220, 0};
    count.m_bShowInRow = 0;
    count.m_pXSprite = item.m_pXSprite;
    count.m_XRenderDESC = item.m_XRenderDESC;
    count.m_XRenderDESC.iAniCurFrame = 0;
    return;
  }
  const CXBox* target = side.OpposingBase();
  CXShoot* shot = target != nullptr ? CXCreateObj::SetShoot(kEnemyShot) : nullptr;
  if (shot == nullptr) return;
  shot->Create2D(shoot02);
  shot->CXObj::SetMotion(4);
  shot->m_vTransform = target->m_vTransform + PVRTVec3{700, -500, 0};
  shot->m_vScale = {1.2f, 1.2f, 1.2f};
  shot->SetCreateAttackCollide();
  shot->m_vDelta = {0, 10, 0};
  shot->m_fAP = 1000;
  shot->m_fHP = shot->m_fFullHP = 100;
  shot->SetName("eShoot-ID_SPRITE_NUCLEARBOMB");
}

void Detonate(CXGameUIItem&, const XItemSide&) {
  ForEachPlayer(kGroupFx, [](CXPlayer& fx) {
    if (fx.GetNameID() == objectName("Fx-ID_SPRITE_NUCLEARBOMB"))
      fx.OnSendMessage(kMessageRelease, &fx);  // without a sender no bomb falls
  });
}

constexpr void (*kEffects[])(CXGameUIItem&, const XItemSide&) = {
    nullptr, Heal,     Critical, Shield,    Skill,       Ice,        Mineral,  BaseShield,
    Nuclear, Detonate, Meteor,   Lightning, CoolingTime, ZombieBomb, Stimpack,
};

}  // namespace

void CXGameUIItem::OnUseItem() {
  if (m_iKind < 1 || m_iKind > ID_COUNTITEM_STIMPACK) return;
  const XItemSide side(m_iSide);
  if (m_iKind >= ID_COUNTITEM_METEOR) {
    if (side.OpposingBase() == nullptr) return;
    SpendFactoryItem(side, m_iKind);
  }
  kEffects[m_iKind](*this, side);
}

int IsStimpackActive() {
  int active = 0;
  ForEachPlayer(kGroupPlayer, [&](const CXPlayer& unit) {
    if (IsFightingOrInWalker(unit) && unit.m_iBusterTime != 0) active = 1;
  });
  return active;
}
