#include "battle/objects/object.h"

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/units/move_states.h"
#include "battle/units/unit_place.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/state_loader.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/render_base_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kFirstEnemy = 105;
constexpr int kFirstBox = 427;
constexpr int kDefenseShield = 55;
constexpr float kDepth = 600;
constexpr float kBaseHeight = 75.6f;  // at which some ships float

// Markers of the map stand for units and structures only.
bool IsMarkable(int id) { return id != 582 && !(id >= 584 && id <= 590); }

void PlacePlayerBase(CXBox& base) {
  XBattleState* scene = GetBattleState();
  CXGameUIStage* stage = GetGameUIStage();
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (params && params->IsBaseMarch()) {
    const int ship = stage ? stage->GetShip(0) : 0;
    if (ship == 1 || ship == 2) base.m_fFlyHeight = kBaseHeight;
    base.m_vTransform.y = kFloorLine - base.m_fFlyHeight;
    base.m_fJumpDown = 0;
  }
  if (scene) {
    scene->m_pXBase[0] = &base;
    scene->m_fBaseFront[0] = base.m_vTransform.x;
  }
  if (stage) stage->m_vBasePos = base.m_vTransform;
  base.SetBaseIndex(0);
}

void PlaceEnemyBase(CXBox& base) {
  const CXGameUIParams* params = CXGameUIParams::GetInstPtr();
  if (params) base.m_vTransform.x += params->m_fWorldLimit[0];
  if (XBattleState* scene = GetBattleState()) {
    scene->m_pXBase[1] = &base;
    scene->m_fBaseFront[1] = base.m_vTransform.x;
  }
  base.SetBaseIndex(1);
}

}  // namespace

void CXObject::OnTransform() {
  if (m_iRegenKind == kRegenSpawner) OnCreateRegen();
}

void CXObject::SetObj() {
  int number = m_iType;
  m_iRegenKind = kRegenSpawner;
  if (number >= 500 && number <= 999) {
    m_iRegenKind = kRegenStart;
    number += (GetFileIO() ? GetSave<CXFileIOGame>()->m_iLeadHero : 0) - 500;
  } else if (number >= 1000 && number <= 1499) {
    m_iRegenKind = kRegenStructure;
    number -= 1000;
  }

  if (m_iRegenKind == kRegenStructure) {
    m_iIDRegen = number;
  } else if (CXStateLoader* states = CXStateLoader::GetInstPtr()) {
    m_pXState =
        states->GetXState(m_iRegenKind == kRegenSpawner ? kStateEnemy : kStatePlayer, number);
    if (m_pXState) m_iIDRegen = m_pXState->iID;
  }

  if (m_iRegenKind != kRegenSpawner) {
    OnCreateRegen();
  } else if (XBattleState* scene = GetBattleState(); scene && m_pXState) {
    platform::log("m_iEnemiesTotal: %d", ++scene->m_iEnemiesTotal);
  }
}

void CXObject::OnCreateRegen() {
  if (m_iRegenKind != kRegenStructure && !m_pXState) {
    OnSendMessage(kMessageRelease, this);
    return;
  }
  if (m_iRegenKind == kRegenStart) {
    CreateStart();
    return;
  }
  if (!IsRegenEnable() || !m_bRegenOnce) return;
  m_bRegenOnce = 0;
  OnSendMessage(kMessageRelease, this);

  const int id = m_iIDRegen + (m_iRegenKind == kRegenSpawner ? kFirstEnemy : kFirstBox);
  CXPlayer* created = IsMarkable(id) ? CXCreateObj::SetPlayer(id) : nullptr;
  if (!created) {
    platform::log("m_iIDRegen (%d) ", m_iIDRegen);
    CXRenderDebugTest::MessageBoxEXC("CXObject::OnCreateRegen !pObj");
    return;
  }
  created->m_vTransform = {m_vTransform.x + m_vCollide.x / 2, m_vTransform.y - 2, kDepth};
  created->m_fJumpDown = 180;  // falls onto the ground
  if (m_iRegenKind == kRegenSpawner) {
    DressEnemy(created);
  } else if (CXBox* box = created->AsBox()) {
    DressBox(box);
  }
}

// The player's start: what the camera follows while it isn't a unit.
void CXObject::CreateStart() {
  for (int slot : {kCameraOpening, kCameraHero, kCameraMap}) {
    CXPlayer* camera = CXCreateObj::SetPlayer(583);
    if (!camera || !m_pXCamera) continue;
    camera->m_vTransform = {m_vTransform.x, m_vTransform.y, kDepth};
    m_pXCamera->SetMainCamera(camera, slot);
    if (slot == kCameraMap) m_pXCamera->SetCamera(camera);
  }
  OnSendMessage(kMessageRelease, this);
}

bool CXObject::IsRegenEnable() const {
  if (m_iRegenKind == kRegenStructure) {
    return m_iIDRegen != kDefenseShield || !GetFileIO() ||
           GetSave<CXFileIOGame>()->m_fShieldHP != 0;
  }
  // Enemies come into being where the player doesn't see it.
  if (!m_pXCamera || !m_pXCamera->m_pTarget || !m_pXCamera->m_bCheckWorld) return false;
  return m_pXCamera->m_bWorldMinHit ||
         (m_pXObjManager && m_pXObjManager->IsClipping(this, m_pXCamera->m_pTarget,
                                                       m_pXObjManager->m_vClip[3], false));
}

void CXObject::DressEnemy(CXPlayer* enemy) {
  const CXPlayer* target = m_pXCamera->m_pTarget;
  enemy->m_XRenderDESC.m_iFlip = enemy->m_vTransform.x > target->m_vTransform.x;
  enemy->m_vTransform.z = 600.001f;
  enemy->SetParam(m_pXState);
  enemy->SetArmor();
  enemy->m_iUnitFamily = kFamilyNone;

  const int value = m_iMapParam02 % 1000;
  switch (m_iMapParam02 / 1000) {
    case 1: enemy->CreateParts(m_iMapParam02); break;
    case 2: enemy->m_fAIScale = static_cast<float>(value) / 100; break;
    case 3:
      enemy->m_iBmpPartsID = value;
      platform::log("m_iIDRegen %d %d ", m_iIDRegen, value);
      break;
    case 4: enemy->m_iBeginPosition = value; break;
    case 5: enemy->m_iMoveState = kMovesAsBoss; break;
  }
}

void CXObject::DressBox(CXBox* box) {
  box->m_vTransform.y = m_vTransform.y;
  if (m_XRenderDESC.iCurMotion != 0) box->SetMotion(m_XRenderDESC.iCurMotion);
  box->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  box->m_vTransform.z = 600.15f;
  if (box->m_iGroup != kGroupBackBox) {
    box->m_iRegenID = m_iMapParam01;
    box->m_iMapValue = m_iMapParam02;
  }
  if (IsPlayerBase(box->m_iType)) PlacePlayerBase(*box);
  if (IsEnemyBase(box->m_iType)) PlaceEnemyBase(*box);
}
