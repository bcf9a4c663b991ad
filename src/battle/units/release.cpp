#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/mission_targets.h"
#include "battle/units/player.h"

namespace {

void ReleaseCamera(const CXPlayer& unit, CXRenderCamera& camera) {
  if (camera.m_pMainCamera[kCameraHero] == &unit) camera.FollowMap();
  if (unit.m_iGroup == kGroupPlayer && camera.m_pSaved == &unit) camera.ResetCamSaved();
}

void ForgetUnit(CXPlayer& other, const CXPlayer& unit) {
  if (other.m_ppTarget[ID_TARGET_GRAP] == &unit) {
    other.m_ppTarget[ID_TARGET_GRAP] = nullptr;
    other.SetMotion(1);
    other.m_bAnimation = 1;
  }
  for (int link : {ID_TARGET_SHOOTER, ID_TARGET_TARGET, ID_TARGET_MISSILE}) {
    if (other.m_ppTarget[link] == &unit) other.m_ppTarget[link] = nullptr;
  }
}

}  // namespace

void CXPlayer::Release() {
  if (m_pXCamera != nullptr) ReleaseCamera(*this, *m_pXCamera);
  if (CXPlayer* effect = m_ppTarget[ID_TARGET_APPEAR]) {
    m_ppTarget[ID_TARGET_APPEAR] = nullptr;
    effect->OnSendMessage(kMessageRelease, this);
  }

  const bool enemy = m_iGroup == kGroupEnemy;
  if (m_pXObjManager != nullptr) {
    for (int group : {enemy ? kGroupPlayer : kGroupEnemy, kGroupEnemyShoot, kGroupPlayerShoot}) {
      for (CXObj* obj : m_pXObjManager->m_listType[group]) {
        CXPlayer* other = obj->AsPlayer();
        if (other != nullptr && other != this) ForgetUnit(*other, *this);
      }
    }
  }
  LeaveMissionTargets(*this);  // a unit may go without having died
  m_pXState = nullptr;
  m_fHP = 0;
}
