#include "battle/objects/item.h"

#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/systems.h"
#include "app/transform.h"
#include "battle/objects/collide.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/totals.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/geometry.h"
#include "render/render2d.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr int kFirstCatchTick = 50;  // an item first falls
constexpr int kBlinkTick = 451;
constexpr int kLeaveTick = 601;
constexpr int kWalkTick = 30;
constexpr int kChestShakeTicks = 6;
constexpr int kChestCoins = 15;
constexpr int kChestCoin = 631;
constexpr float kTouchBand = 525;  // below it lie the production buttons
constexpr float kDesignWidth = 1136;

bool Ages(int kind) { return kind == kItemGold || kind == 1 || kind == 2 || kind == kItemGem; }

// Where an item flies, from the middle of the view: its counter on the screen.
PVRTVec2 GetCounterPlace(int kind) {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  const int team = params ? params->m_iBattleTeamMode : 0;
  if (kind == kItemGold && team == 0) return {532, -270};
  if (kind == kItemGold && team == 3) return {197, -270};
  if (kind == kItemGem) return {332, -270};
  if (kind == kItemUnitCard) return {0, -170};
  return {0, 0};
}

float Truncate(float value) { return std::trunc(value); }

float GetMultiplier() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  const CXGameUISingletons* registry = CXGameUISingletons::GetInstPtr();
  const bool season =
      params && params->m_iGameMode == MODE_WAVE && registry && registry->m_iSeasonWave == 1;
  return season ? 10.0f : 1.0f;
}

bool IsSharkMode() {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  return params && params->m_iGameMode == MODE_SHARK;
}

// ---- What taking an item does

void TakeGold(CXItem& item, CXGameUIStage& stage) {
  float level =
      GetFileIO() ? GetSave<CXFileIOGame>()->m_XBaseLevelIO[kToolGold - kFirstPart].fLV : 0;
  if (XBattleState* scene = GetBattleState()) scene->GetChangedModeLV(level, 0.3f);
  const float value = item.m_fHP + item.m_fHP * 0.5f * level;
  XGameResult& result = stage.m_XGameResult;
  result.fGetGold += Truncate(value * GetMultiplier());
  result.fKillScore += Truncate(value * 0.1f);
  if (IsSharkMode()) PayMarch();
  if (item.m_iType == kChestCoin) item.SetPlayWave(56);
}

void TakePowerUp(CXItem& item, CXGameUIStage&) {
  XBattleState* scene = GetBattleState();
  if (!scene || !scene->m_pXGameUIItemManager) return;
  const int kind = item.m_iBoxType;
  const bool valued = kind == 1 || kind == 2 || kind == 6;
  CXGameUIItem* held = scene->m_pXGameUIItemManager->Add(0, kind, valued ? item.m_fHP : 0);
  if (!held) return;
  held->m_pXSprite = item.m_pXSprite;
  held->m_XRenderDESC = item.m_XRenderDESC;
  held->m_XRenderDESC.iAniCurFrame = 0;
}

void TakeGem(CXItem& item, CXGameUIStage& stage) {
  stage.m_XGameResult.iGems += static_cast<int>(item.m_fHP * GetMultiplier());
  if (IsSharkMode()) PayMarch();
}

void TakeScore(CXItem& item, CXGameUIStage& stage) {
  if (CXFx* text = CXCreateObj::SetFx()) {
    text->m_vTransform = item.m_vTransform;
    text->m_vTransform.y -= item.m_vCollide.y;
    text->m_vTransform.z -= 0.5f;
    text->m_vDelta.y = -0.5f;
    text->SetFont("SCORE +" + std::to_string(static_cast<int>(CXTransform::RoundOff(item.m_fHP))));
    text->m_iFontID = 4;
    text->m_fFontSize = text->m_fFontSizeBase = 60;
    text->m_iFontType = 1;
    text->m_iDeleteTick = 30;
    text->SetDeleteAlpha(19);
  }
  stage.m_XGameResult.fExtraScore += Truncate(item.m_fHP);
  stage.m_XGameResult.fKillScore += Truncate(item.m_fHP * 0.1f);
}

void TakeGoldBag(CXItem& item, CXGameUIStage& stage) {
  constexpr int kGoldBagQuest = 7;
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  item.SetPlayWave(56, -1, 0, 1);
  const float value = item.m_fHP + static_cast<float>(params ? params->GetCurrentStage() / 3 : 0);
  stage.m_XGameResult.fGetGold += Truncate(value * GetMultiplier());
  stage.m_XGameResult.fKillScore += Truncate(value * 0.1f);
  if (GetFileIO()) AddTo(GetSave<CXFileIOGame>()->m_XQuest[kGoldBagQuest].iCounter, 1);
}

void TakeUnitCard(CXItem& item, CXGameUIStage&) {
  XBattleState* scene = GetBattleState();
  if (!scene || !scene->m_pXGameUIItemCoolTimeManager) return;
  CXGameUIItemCoolTime* card = scene->m_pXGameUIItemCoolTimeManager->Add(
      item.m_iHitGroup, item.m_iBoxParam, item.m_iRegenID, item.m_iMapValue,
      static_cast<float>(item.m_iBoxCoolTime));
  if (!card) return;
  card->m_vScale = {0.8f, 0.8f, 0.8f};
}

// ---- The unit on a dropped card

XIconPlace PlaceOnCard(int family, int unit) {
  if (family == kDevils) return GetDevilPlace(unit, 0.6f, {-11, 60, 0});
  XIconPlace place = GetFigurePlace(family, unit);
  const float factor = family == kHeroes ? 1.0f : 0.9f;
  place.fScale *= factor;
  place.vOffset *= factor;
  return place;
}

// The card on the screen; the unit is cut off at its edges.
PVRTVec4 GetCardClip(const PVRTVec3& pos, float size) {
  const float w = 50 * size, h = 55 * size;
  const float left = CXGeometry::PROJ_X(pos.x - w / 2, pos.z);
  const float top = CXGeometry::PROJ_Y(pos.y - h / 2, pos.z);
  return {left, top, CXGeometry::PROJ_X(pos.x + w / 2, pos.z) - left,
          CXGeometry::PROJ_Y(pos.y + h / 2, pos.z) - top};
}

using TakeRule = void (*)(CXItem& item, CXGameUIStage& stage);

TakeRule GetTakeRule(int kind) {
  if (kind >= 1 && kind <= 8) return TakePowerUp;
  switch (kind) {
    case kItemGold: return TakeGold;
    case kItemGem: return TakeGem;
    case kItemScore: return TakeScore;
    case kItemGoldBag: return TakeGoldBag;
    case kItemUnitCard: return TakeUnitCard;
    default: return nullptr;
  }
}

}  // namespace

bool FlyToCounter(CXObj& won, const PVRTVec3& counter) {
  const PVRTVec3 way = {counter.x - won.m_vTransform.x, counter.y - won.m_vTransform.y, 0};
  const float distance = glm::length(way);
  won.m_vDelta = way * (distance < 300 ? 0.4f : 0.2f);
  for (int axis = 0; axis < 2; ++axis) {
    float& step = won.m_vDelta[axis];
    if (step != 0 && std::fabs(step) < 5) step = std::copysign(5.0f, step);
  }
  return distance < 40;
}

CXItem::CXItem() { m_bAppear = 0; }

void CXItem::OnTransform() {
  Initialize();
  ResetMoveDelta();
  SetMoveParams();
  OnMove();
  OnCollide();
  OnAttackCollide();
  OnCheck();
}

void CXItem::Initialize() {
  if (m_iCurTick != 0) return;
  m_vSpeed.x = std::fabs(m_vDelta.x);
  m_vSpeedBase = m_vSpeed;
  SetObjSortCountDepthZ(6);
  XAttackDamage record;
  if (CXPlayer* shadow = OnCreateID(kChildShadow, &record)) {
    shadow->m_vScale = shadow->m_vScaleBase = {0.5f, 0.5f, 0.5f};
  }
}

void CXItem::OnMove() {
  OnMoveBase();
  OnMoveJump();
  OnMoveReduce();
  OnTrace();
  AddMoveDelta();
  OnVector();
}

// Flies to its counter, and is taken when it arrives.
void CXItem::OnTrace() {
  const bool flies = m_iBoxType == kItemGold || m_iBoxType == kItemGem || m_bTrace;
  if (!flies || !m_pXCamera || (m_iCurTick < kFirstCatchTick && m_iBounceCount <= 2)) return;
  const PVRTVec2 place = GetCounterPlace(m_iBoxType);
  const PVRTVec3& view = m_pXCamera->m_vLookAt;
  if (FlyToCounter(*this, {view.x + place.x, view.y + place.y, 0}))
    OnSendMessage(kMessageHit, this);
}

void CXItem::OnCollideLanding(CXObj* surface) {
  if (!IsCollideLanding(surface)) return;
  if (m_iType == kChestCoin && m_iBounceCount == 0) SetPlayWave(55);
  SetLanding();
  SetJumpCount();
}

void CXItem::OnCheck() {
  OnCheckCreateAppear();
  OnCheckReleaseDisappear();
  CheckReleaseTargetLink();
  if (m_vDelta.x != 0 && m_bMoveEnable) m_XRenderDESC.m_iFlip = m_vDelta.x < 0;
  OnCheckArea();

  if (Ages(m_iBoxType)) {
    if (m_iCurTick >= kBlinkTick) m_bEnable = m_iCurTick >> 1 & 1;
    if (m_iCurTick >= kLeaveTick && m_iStampTick == 0) m_iStampTick = m_iCurTick;
  }
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage && stage->m_bBossHP && m_vTransform.x < stage->m_vEnemyDoor.x - 270) {
    OnSendMessage(kMessageRelease, this);
  }
  if (!m_bTouchEat) return;
  if (m_iEatState == kMessageHit) {
    if (m_iBoxType != kItemChest) {
      OnSendMessage(kMessageHit, this);
    } else if (m_XRenderDESC.iCurMotion == 0) {
      SetMotion(1);
      SetPlayWave(52);
    }
  }
  if (m_iBoxType == kItemChest) OnOpenChest();
}

// A tapped chest shakes, opens and spills its coins.
void CXItem::OnOpenChest() {
  if (m_XRenderDESC.iCurMotion != 1 || ++m_iOpenCount < kChestShakeTicks) return;
  m_iOpenCount = 0;
  m_iSendTick = m_iCurTick + 20;
  SetMotion(2);
  const XBattleState* scene = GetBattleState();
  for (int i = 0; i < kChestCoins; ++i) {
    XAttackDamage record;
    record.m_iParam = 1;
    CXPlayer* coin = OnCreateID(kChildSmallCoin, &record);
    if (!coin) continue;
    coin->SetXSprite(scene ? scene->m_pXWindowSprite[kSheetChest] : nullptr, nullptr);
    coin->SetMotion(3);
    coin->m_vScale = {1, 1, 0};
    coin->m_vCollide = {70, 140, 0};
    coin->SetAttack();
    coin->SetCollide();
    coin->m_fHP = m_fHP;
    const float w = m_vCollide.x / 4;
    coin->m_vTransform.x += static_cast<float>(RandomBelow(static_cast<int>(w / 2))) - w / 2;
    coin->m_iType = kChestCoin;
  }
}

void CXItem::OnAnimation() {
  CXObj::OnAnimation();
  int& frame = m_XRenderDESC.iAniCurFrame;
  if (frame <= m_iFrameCount - 1 && m_iFrameCount != 1) return;
  frame = 0;
  if (m_iSendTick == 0 || m_iCurTick <= m_iSendTick || m_iBoxType != kItemChest) return;
  const int level = 19 - (m_iCurTick - m_iSendTick - 1);
  m_XRenderDESC.m_iRenderMode = m_XRenderDESC.m_iModuleMode = level;
  if (level < 5) OnSendMessage(kMessageRelease, this);
}

// The steered unit picks up what it walks into.
void CXItem::OnAttackCollide() {
  if (m_iCurTick < kWalkTick || !m_bDamageEnable || !m_pXObjManager) return;
  float w = m_vCollide.x;
  float h = m_iTypeCollide == 2 ? m_vCollide.y / 2 : m_vCollide.y;
  const float x = m_vTransform.x - w / 2;
  const float y = m_vTransform.y - h;
  if (m_vItemCollide.x != 0) w = m_vItemCollide.x;
  if (m_vItemCollide.y != 0) h = m_vItemCollide.y;

  for (CXObj* obj : m_pXObjManager->m_listType[kGroupPlayer]) {
    CXPlayer* unit = obj->AsPlayer();
    if (!unit || !(unit->m_bControl || unit->m_bControlHero) || unit->IsDeactive()) continue;
    if (!unit->m_bDamageEnable || !unit->m_bShootCollide) continue;
    const PVRTVec3& size = unit->m_vCollide;
    if (CXCollide::IsRect2D(x, y, w, h, unit->m_vTransform.x - size.x / 2,
                            unit->m_vTransform.y - size.y, size.x, size.y)) {
      OnSendMessage(kMessageHit, unit);
      return;
    }
  }
}

void CXItem::OnSendMessage(int message, CXObj* sender) {
  if (IsDeactive()) return;
  if (message == kMessageHit) OnTake();
  if (message == kMessageHit || message == kMessageRelease) {
    CXObj::OnSendMessage(kMessageRelease, sender);
  }
}

void CXItem::OnTake() {
  const TakeRule take = GetTakeRule(m_iBoxType);
  if (CXGameUIStage* stage = GetGameUIStage(); stage && take) take(*this, *stage);

  CXPlayer* spark = OnCreateID(kChildTakeSpark);
  if (!spark) return;
  spark->m_vTransform.y = m_vTransform.y - m_vItemCollide.y / 2;
  if (m_iBoxType == 1 || m_iBoxType == 2) spark->m_vTransform.y += m_vCollide.y / 2;
  if (m_iBoxType == 1) {
    spark->m_vColoredAlpha = {1, 0, 0, 1};
    spark->m_iColoredAlphaMode = 2;
  }
}

void CXItem::OnRender2D() {
  CXPlayer::OnRender2D();
  OnDrawCoolTime();
  OnTouch();
}

// The tap is looked for in the drawing pass, where the position is the one on the screen.
void CXItem::OnTouch() {
  XBattleState* scene = GetBattleState();
  const CXGameUIStage* stage = GetGameUIStage();
  CXMouse* mouse = GetMouse();
  if (!m_bTouchEat || !scene || !stage || !mouse) return;
  if (stage->m_iGameOverTick != 0 || scene->IsOpenBattleMenuWindow()) return;
  if (m_iBoxType != kItemChest && m_iCurTick < kFirstCatchTick && m_iBounceCount <= 2) return;

  XTouchControl touch;
  if (mouse->IsTouched(ID_TOUCH_BEGAN, {0, 0}, {kDesignWidth, kTouchBand}, &touch) != 1) return;
  const PVRTVec3& pos = m_vTransform;
  const float left = CXGeometry::PROJ_X(pos.x - m_vCollide.x / 2, pos.z);
  const float right = CXGeometry::PROJ_X(pos.x + m_vCollide.x / 2, pos.z);
  const float top = CXGeometry::PROJ_Y(pos.y - m_vCollide.y, pos.z);
  const float bottom = CXGeometry::PROJ_Y(pos.y + m_vCollide.y, pos.z);
  if (!CXCollide::IsRect2D(touch.m_vPos.x - 2.5f, touch.m_vPos.y - 2.5f, 5, 5, left, top,
                           right - left, bottom - top)) {
    return;
  }
  if (m_iEatState == kMessageRelease) m_iEatState = kMessageHit;
  platform::log("m_bTouchEat, %d, (%.2f, %.2f, %.2f, %.2f)", m_iType, left, top, right - left,
                bottom - top);
}

// The card on a unit-card item: a frame with the unit in it.
void CXItem::OnDrawCoolTime() {
  const CXGames* games = GetGames();
  if (!m_bDrawCoolTime || !games || !games->m_pXSprite) return;
  PVRTVec3 pos = m_vTransform + m_vDrawOffset;
  const float size = m_vScale.x;
  XRenderDESC desc;
  desc.m_bProjection = m_bProjection;
  desc.m_fProjectionZ = pos.z;
  desc.iAniCurFrame = 6;
  CXRender2D::DrawSpriteSDF(games->m_pXSprite->GetAppendSDF(ui_battle23), pos, {0, 0, 0},
                            PVRTVec3{0.8f, 0.8f, 0.8f} * size, &desc);

  XUnitIcon icon;
  icon.iFamily = std::clamp(m_iRegenID, 0, 3);
  const XUnitFamily& family = kUnitFamilies[icon.iFamily];
  icon.iUnit = std::clamp(m_iMapValue - family.iFirstObject, 0, family.iCount - 1);
  icon.iTick = m_iCurTick;
  icon.vClip = GetCardClip(pos, size);
  desc = XRenderDESC();
  desc.iCurMotion = 1;
  desc.m_bProjection = m_bProjection;
  desc.m_fProjectionZ = pos.z -= 0.1f;
  DressIcon(icon, desc);
  const XIconPlace place = PlaceOnCard(icon.iFamily, icon.iUnit);
  DrawUnitIcon(icon, pos + place.vOffset, {place.fScale, place.fScale, place.fScale}, desc);
}
