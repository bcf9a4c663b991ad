#include <algorithm>

#include "app/surface.h"
#include "battle/objects/collide.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "battle/units/attack_damage.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/geometry.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/damage_display.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kSoundRebirth = 41;
constexpr int kSoundExplosion = 50;

// A box on the screen, from its corners in the field at a depth.
PVRTVec4 Projected(float left, float top, float right, float bottom, float depth) {
  const float x = CXGeometry::PROJ_X(left, depth);
  const float y = CXGeometry::PROJ_Y(top, depth);
  return {x, y, CXGeometry::PROJ_X(right, depth) - x, CXGeometry::PROJ_Y(bottom, depth) - y};
}

bool IsTapped(const CXPlayer& unit, const PVRTVec2& tap) {
  const PVRTVec3& pos = unit.m_vTransform;
  const PVRTVec3& size = unit.m_vCollide;
  return CXCollide::IsRect2D({tap.x - 5, tap.y - 7.5f, 5, 10},
                             Projected(pos.x - 0.6f * size.x, pos.y - 1.2f * size.y,
                                       pos.x + 0.6f * size.x, pos.y + 1.2f * size.y, pos.z));
}

void MarkSelected(CXPlayer& unit) {
  CXFx* marker = CXCreateObj::SetFx();
  if (!marker) return;
  marker->Create2D(ui_battle15);
  marker->SetMotion(0);
  marker->m_bDeleteAnimationEnd = 0;  // it stays while the unit is selected
  marker->SetName("Fx_UI_CamSelected");
  marker->m_ppTarget[ID_TARGET_LINK] = &unit;
  marker->m_vTransform = {unit.m_vTransform.x, kFloorLine, unit.m_vTransform.z + 0.1f};
  marker->m_vLinkOffset = {0, 0, 0.09f};
  marker->m_vScale = unit.m_vScale * 0.8f;
  marker->m_vScale.x *= std::min(unit.m_vCollide.x * 0.01f, 1.3f);
}

// Another enemy base stands in where the first is missing.
int CountEnemyBases(const CXGameUIParams& params) {
  if (params.m_iBattleTeamMode >= 2) return 3;
  return params.m_iGameMode == MODE_ZOMBIES || params.IsTwoBaseMarch() ? 2 : 1;
}

void DropReward(CXPlayer& boss) {
  XAttackDamage record;
  record.m_iParam = 1;
  const int id = CXSurface::IsRandom(100, 80)   ? kChildCoin
                 : CXSurface::IsRandom(100, 80) ? kChildGem
                                                : kChildSmallCoin;
  if (CXPlayer* reward = boss.OnCreateID(id, &record)) reward->m_bClipping = 0;
}

}  // namespace

// A tap on one of the player's units: the view follows it and the stick steers it.
void CXPlayer::OnTouch() {
  CXGameUIJoyStick* stick = GetGameUIJoyStick();
  const CXGameUIStage* stage = GetGameUIStage();
  if (!stick || !stage || !m_pXCamera || m_fHP == 0 || !m_bEnable) return;
  if (stage->m_bGameOverDone || stage->m_bResultShown || m_pXCamera->m_pSaved ||
      stick->IsControlPlayer(this) || stick->m_iTouchBlockTick != 0)
    return;
  // A quick tap begins and ends within one frame.
  const CXButton& tap = stick->m_pXButtonMenu[0];
  if (tap.m_iTouch && !stick->m_pCandidate && IsTapped(*this, stick->m_XTouchTap.m_vPos))
    stick->m_pCandidate = this;
  if (tap.m_iClick && stick->m_pCandidate == this) SelectByTouch();
}

void CXPlayer::SelectByTouch() {
  CXGameUIJoyStick& stick = *GetGameUIJoyStick();
  CXRenderCamera& camera = *m_pXCamera;
  m_vDelta = {0, 0, 0};
  GetGameUIJoyPad()->OnResetButtons();
  stick.ResetButtons();
  stick.m_vSlideLeft = {-300, 300, 0};
  stick.m_vSlideRight = {300, 300, 0};
  stick.m_bPanelIn = 0;
  stick.m_iShownTick = 0;

  camera.m_pTarget = camera.m_pMainCamera[kCameraHero] = this;
  m_vTransform = m_vTransformPrev;
  camera.ResetCamZoom();
  camera.OnMoveCamera();
  camera.ResetCamSaved();
  camera.m_pSaved = this;
  camera.m_bControlView = 1;
  camera.m_bControlTeam = 0;
  stick.m_pCandidate = nullptr;
  stick.m_iTouchBlockTick = 0;
  platform::log("CXPlayer::OnTouch, %.2f %.2f, %.2f", m_vTransform.x, m_vTransform.y,
                m_vTransform.z);
  MarkSelected(*this);

  auto& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iControllerTutorialStep != 0) return;
  options.m_iControllerTutorialStep = 1;
  StoreSave<CXFileIOOptionsExt>();
}

// Without anything nearer the unit heads for the base of the other side.
void CXPlayer::SetTargetBase() {
  const XBattleState* scene = GetBattleState();
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (m_ppTarget[ID_TARGET_TARGET] || m_iTargetLockTick != 0 || !scene || !params) return;
  CXPlayer* base = nullptr;
  if (m_iGroup == kGroupEnemy) base = FindBase(0, params->m_iBattleTeamMode >= 2 ? 3 : 1);
  if (m_iGroup == kGroupPlayer) base = FindBase(1, CountEnemyBases(*params));
  if (base && base->m_fHP != 0) m_ppTarget[ID_TARGET_TARGET] = base;
}

// True when the unit's death ends the stage, or comes while it ends: then it has no effects.
bool CXPlayer::OnSetGameStageClear() {
  SetSaveLevel();
  CXGameUIStage* stage = GetGameUIStage();
  if (m_iGroup != kGroupEnemy || !stage) return false;
  if (IsStageBoss()) {
    if (!stage->m_bGameOverDone && stage->m_iStageClearTick == 0) stage->m_iStageClearTick = 1;
    if (stage->m_iStageClearTick != 0 && stage->m_iStageClearTick <= 35) DropReward(*this);
    if (m_iInvincible == 0) m_iInvincible = 1;
    return true;
  }
  return Params().HasMission(MISSION_BOSSES) && stage->m_iStageClearTick != 0;
}

void CXPlayer::OnSetDeathMotionFx() {
  if (!m_bEnable) return;
  m_vColoredAlpha = {0, 0, 0, 0};
  m_iColoredAlphaMode = 0;
  if (m_iDeathEffect != 1 && m_iDeathEffect != 2) return;
  SetPlayWave(kSoundExplosion, -1, 0, 1);
  CXFx* image = CreateLike(*this, m_pXSprite, m_XRenderDESC.iCurMotion);
  if (!image) return;
  image->m_pBitmap = m_pBitmap;
  image->m_vCollide = m_vCollide;
  image->m_vTransform.z += 0.001f;
  image->m_bDeactive = 1;
  image->m_iDeleteTick = 60;
  image->m_bEnable = image->m_bVisible = 0;
  image->m_bAnimation = 0;
  image->m_ppTarget[ID_TARGET_LINK] = this;
  image->SetName("Fx-Boom-Base");
}

void CXPlayer::OnSetDeathMotionShoot() {
  if (!m_bEnable || m_iDeathEffect != 2) return;
  CXShoot* blast = CXCreateObj::SetShoot(GetShotID());
  if (!blast) return;
  blast->SetXSprite(m_pXSprite, m_pBitmap);
  blast->SetMotion(10);
  blast->m_vTransform = m_vTransform;
  blast->m_vTransform.z -= 0.15f;
  blast->m_vScale = PVRTVec3{1.8f, 1, 1} * 0.8f;
  blast->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  blast->m_fAP = 0.2f * CXGameUIPlayer::GetAbilitiesAP(this, -1);
  blast->m_fHP = 0.5f * m_fFullHP;
  blast->SetName("Droids09-Explosion");
  blast->m_bShootCollide = 0;
  blast->m_bAreaCheck = 0;
  blast->m_bAttackExcept = blast->m_bAttackChance = 1;
  blast->m_iAttackEffect = m_iAttackEffect;
  blast->m_XRenderDESC.m_iRenderMode = 3;
  blast->m_XRenderDESC.m_fAlpha = 255;
  // Strikes everything around it once and is gone with its animation.
  blast->m_iHitMode = kShootHitNone;
  blast->m_iHitUnits = blast->m_bPierce = blast->m_iEndAtLastFrame = 1;
  blast->m_iLandEffect = blast->m_iEndEffect = 0;
}

// The effects of a unit that comes back to life.
bool CXPlayer::GetRebirth() {
  if (m_iRebirthState != 6) return false;
  m_iRebirthState = 0;
  SetPlayWave(kSoundRebirth, -1, 0, 1);
  if (CXGameUIManager* manager = GetGameUIManager())
    for (auto& list : manager->m_listItem)
      for (auto& display : list) display->m_bActive = 0;
  if (CXFx* glow = CXCreateObj::SetFx()) {
    glow->Create2D(fx_particle16);
    glow->SetMotion(20);
    glow->m_vTransform = m_vTransform;
    glow->m_vTransform.z -= 0.15f;
  }
  return true;
}

// Takes up an object, or drops the one that the unit carries.
bool CXPlayer::SetGetObject(CXObj* object) {
  const int frame = m_XRenderDESC.iAniCurFrame;
  if (frame == 3 && m_XObjectState.iID < 0 && object) {
    if (const CXPlayer* source = object->AsPlayer()) m_XObjectState = source->m_XObjectState;
    m_iComboMotion = 227 + std::max(m_XObjectState.iID, 0) / 6 * 6;
    if (m_iComboMotion == 251) SetMotion(184);
    object->OnSendMessage(kMessageRelease, this);
    OnCreateID(kChildCarriedBar);
  } else if (frame == 0 && m_XObjectState.iID >= 0) {
    XAttackDamage record;
    record.m_fAP = 0.1f * m_XObjectState.fHP;
    record.m_iParam = m_XRenderDESC.iCurMotion;
    OnCreateID(kChildCarriedObject, &record);
  }
  return true;
}
