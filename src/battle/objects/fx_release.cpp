#include <iterator>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/shoot.h"
#include "battle/units/child_ids.h"
#include "battle/units/hits/protection.h"
#include "battle/units/move_states.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kBodyUnit = 116;

void LeaveFlame(CXFx& fx) {
  CXPlayer* flame = fx.OnCreateID(kChildFlame);
  if (!flame) return;
  flame->m_vTransform.x = fx.m_vTransform.x;
  flame->SetMotion(18);
}

// A skull falls apart into its bones. x counts along its facing.
void ScatterBones(CXFx& fx) {
  constexpr struct {
    int iMotion;
    PVRTVec2 vPos;
    PVRTVec2 vSpeed;
    float fSpin;
  } kBones[] = {
      {2, {-55, 70}, {-3, 8}, -3}, {3, {10, 70}, {0, 8}, -5},  {4, {20, 40}, {-2, 5}, -10},
      {4, {20, 80}, {-2, 5}, 10},  {5, {75, 40}, {8, 5}, -10}, {5, {75, 80}, {8, 5}, 10},
  };
  const float facing = fx.GetRotateY();
  const float scale = fx.m_vScale.x;
  for (const auto& bone : kBones) {
    CXFx* piece = CreateLike(fx, fx.m_pXSprite, bone.iMotion);
    if (!piece) return;
    piece->m_vTransform.x += bone.vPos.x * facing * scale;
    piece->m_vTransform.y += bone.vPos.y * scale;
    piece->m_vDelta = {bone.vSpeed.x * facing, bone.vSpeed.y, 0};
    piece->m_vRotateSpeed.z = bone.fSpin * facing;
    piece->m_iDeleteTick = 30;
    piece->SetDeleteAlpha(19);
    piece->m_bDamageEnable = 1;
    piece->m_bCollideBox = 0;
  }
}

// A torn-off head becomes a unit again.
void RaiseBodyPart(CXFx& fx) {
  if (fx.m_iPartsSprite == 0) return;
  CXPlayer* unit = CXCreateObj::SetPlayer(kBodyUnit);
  if (!unit) return;
  const CXGames* games = GetGames();
  const VXSPRITE* sheet =
      games && games->m_pXSprite ? games->m_pXSprite->GetAppendSDF(fx.m_iPartsSprite) : nullptr;
  if (sheet) unit->m_pBitmap = sheet->pBitmap;
  unit->m_vTransform = fx.m_vTransform;
  unit->m_bSortDepthZ = 0;
  unit->SetArmor();
  unit->m_vScale = fx.m_vScale;
  unit->m_XRenderDESC.m_iFlip = fx.m_XRenderDESC.m_iFlip;
  unit->m_fHP = fx.m_fHP;
  unit->m_fFullHP = fx.m_fFullHP;
  unit->m_bAppear = 0;
  unit->m_fJumpDown = 180;
}

void PayMineral(CXFx& fx) {
  XBattleState* scene = GetBattleState();
  if (!scene) return;
  for (int side : {0, 2, 4}) scene->m_XBattleGAS[side].fGAS += fx.m_fFullHP;
}

void ReturnCamera(CXFx& fx) {
  CXRenderCamera* camera = fx.m_pXCamera;
  if (!camera || camera->m_pTarget != &fx) return;
  CXPlayer* next = camera->m_pMainCamera[kCameraMap];
  if (next) next->m_vTransform = fx.m_vTransform;
  camera->SetTarget(next);
}

bool HasAnotherShield(const CXFx& fx, const CXPlayer& owner) {
  if (!fx.m_pXObjManager) return false;
  for (CXObj* other : fx.m_pXObjManager->m_listType[kGroupFx]) {
    if (other != &fx && !other->IsDeactive() && other->GetNameID() == fx.GetNameID() &&
        other->AsPlayer()->m_ppTarget[ID_TARGET_LINK] == &owner) {
      return true;
    }
  }
  return false;
}

void BreakShield(CXFx& fx) {
  CXPlayer* owner = fx.m_ppTarget[ID_TARGET_LINK];
  if (!owner || HasAnotherShield(fx, *owner)) return;
  EndShielded(*owner);
  owner->m_bIced = owner->m_iIcedState = owner->m_iIcedHit = 0;
  owner->m_bCountIceHits = owner->m_iIceHits = 0;
}

// The bomb falls only when somebody called for it: the end of a battle drops none.
void DropBomb(CXFx& fx) {
  if (!fx.m_pMessageSender) return;
  CXShoot* bomb = CXCreateObj::SetShoot(kPlayerShot);
  if (!bomb) return;
  bomb->Create2D(shoot02);
  bomb->SetMotion(2);
  bomb->m_vTransform = fx.m_vTransform;
  bomb->m_vTransform.y -= 500;
  bomb->m_vScale = {1.2f, 1.2f, 1.2f};
  bomb->m_XRenderDESC.m_iFlip = 0;
  bomb->m_vDelta = {0, 10, 0};
  bomb->m_fAP = 1000;
  bomb->m_fHP = bomb->m_fFullHP = 100;
  bomb->m_vCollide = {0, 0, 0};
  bomb->SetName("Shoot-ID_SPRITE_NUCLEARBOMB");
  bomb->m_bShootCollide = bomb->m_bAreaCheck = 0;
  bomb->m_bCollideBox = 0;
  bomb->m_bSkipModulesBottom = 0;
  if (fx.m_pXCamera) fx.m_pXCamera->m_iShakeTick = 0;
}

void StartGameOver(CXFx&) {
  CXGameUIStage* stage = GetGameUIStage();
  if (stage && stage->m_iGameOverTick == 0) stage->m_iGameOverTick = 1;
}

void StartTutorial(CXFx& fx) {
  CXGameUIManager* ui = GetGameUIManager();
  if (!ui || !GetFileIO() || !GetSave<CXFileIOOptions>()->m_iTutorialSwitch) return;
  ui->OnCreateBattleTutorial(fx.m_iFontID);
}

void ShowOwner(CXFx& fx) {
  if (CXPlayer* owner = fx.m_ppTarget[ID_TARGET_LINK]) owner->m_bEnable = 1;
}

void LeaveBunker(CXFx& fx) {
  if (CXFx* left = CreateLike(fx, fx.m_pXSprite, 157)) left->m_bHoldLastFrame = 1;
}

void FreeHidden(CXFx& fx) {
  if (CXPlayer* owner = fx.m_ppTarget[ID_TARGET_LINK]) {
    platform::log("Release: Fx-ID_CREATE_FX_PARTICLE21");
    owner->m_bEnable = 1;
    owner->m_bDamageEnable = 1;
    owner->m_bHold = 0;
    owner->m_iMoveState = kMovesFree;
  }
  CreateLike(fx, fx_particle21, 1);
}

// What effects do when they end.
constexpr struct {
  int iName;
  void (*OnEnd)(CXFx& fx);
} kEnds[] = {
    {objectName("FX-ID_ENEMYTYPE_BODY"), LeaveFlame},
    {objectName("Fx-Dead-Skull"), ScatterBones},
    {objectName("ID_CREATE_FX_PARTS01-HEAD"), RaiseBodyPart},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE28"), PayMineral},
    {objectName("Fx-Boom-Base"), ReturnCamera},
    {objectName("Fx-ID_SPRITE_FX_PARTICLE12"), BreakShield},
    {objectName("Fx-ID_SPRITE_NUCLEARBOMB"), DropBomb},
    {objectName("Fx-ID_TYPE_BOX_DEFENSETOWER"), StartGameOver},
    {objectName("Fx-New-SkillUp"), StartTutorial},
    {objectName("Fx-Ranger-Create"), ShowOwner},
    {objectName("Fx-Ranger-Pink-Bunker-Disappear"), LeaveBunker},
    {objectName("Fx-ID_CREATE_FX_PARTICLE21"), FreeHidden},
};

}  // namespace

void CXFx::Release() {
  if (IsDeactive()) return;
  for (const auto& end : kEnds) {
    if (end.iName == GetNameID()) end.OnEnd(*this);
  }
}
