// The player looks along the battlefield by dragging it. Otherwise the camera follows a unit, and
// with automatic play it chooses the next one by itself.

#include <cmath>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/layout.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/joystick.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr PVRTVec2 kBandPos{0, 75}, kBandSize{1136, 450};
constexpr PVRTVec2 kCentrePos{g_vTouchArea.x, g_vTouchArea.y};
constexpr PVRTVec2 kCentreSize{g_vTouchArea.z, g_vTouchArea.w};
constexpr float kDragScale = 1.65f;
constexpr int kFlingTicks = 24;
constexpr int kTakeOverDelay = 30;

bool IsAutoPlay() { return GetSave<CXFileIOGame>()->iAutoControl != 0; }

// How far a finger in the band moved the map in this frame.
bool ReadDrag(float& drag) {
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, kBandPos, kBandSize, &touch) != 1) return false;
  drag = (touch.m_vPos.x - touch.m_vPrevPos.x) * kDragScale;
  return true;
}

void Follow(CXRenderCamera& camera, CXPlayer& unit, float pace) {
  camera.m_pMainCamera[kCameraHero] = &unit;
  camera.SetTarget(&unit);
  if (pace != 0) camera.m_fPanEase = pace;
}

// From here on the finger moves the view.
void FreeView(CXRenderCamera& camera) {
  CXPlayer* map = camera.m_pMainCamera[kCameraMap];
  if (!map || !camera.m_pTarget) return;
  map->m_vTransform = camera.m_pTarget->m_vTransform;
  map->m_vDelta = {0, 0, 0};
  camera.SetTarget(map);
}

// The unit with the largest or smallest x that the camera could follow next.
template <class Allowed>
CXPlayer* FindUnit(int team, const CXPlayer* followed, bool largest, Allowed allowed) {
  CXPlayer* found = nullptr;
  for (CXPlayer* unit : GetObjManager()->m_vecUnits[team]) {
    if (unit == followed || unit->m_fHP <= 0 || !allowed(*unit)) continue;
    const float x = unit->m_vTransform.x;
    if (!found || (largest ? x > found->m_vTransform.x : x < found->m_vTransform.x)) found = unit;
  }
  return found;
}

CXPlayer* FindNext(const XBattleState& scene, const CXRenderCamera& camera) {
  const CXGameUIParams& params = Params();
  if (Params().IsBaseMarch() && !params.m_iBaseAdvanceShark && scene.m_pXBase[0])
    return scene.m_pXBase[0]->AsPlayer();
  const CXPlayer* followed = camera.m_pTarget;
  const auto any = [](const CXPlayer&) { return true; };
  if (CXPlayer* unit = FindUnit(0, followed, scene.m_fFlingSpeed >= 0, any)) return unit;

  const int mode = params.m_iGameMode;
  const bool limited =
      mode == MODE_WAVE || mode == MODE_ZOMBIES ||
      (mode != MODE_VS && mode != MODE_COMBAT &&
       (params.m_iStageKind == MISSION_TIME || params.m_iStageKind == MISSION_BOSSES));
  const float front = scene.m_fStageAreaRight - 200;
  return FindUnit(1, followed, false, [&](const CXPlayer& unit) {
    const float x = unit.m_vTransform.x;
    return x <= front && (!limited || camera.m_fAreaRight == 0 || x <= camera.m_fAreaRight);
  });
}

void MoveFollowing(XBattleState& scene, CXRenderCamera& camera) {
  CXGameUIJoyStick& stick = *GetGameUIJoyStick();
  const bool steered = camera.m_pSaved && camera.m_pTarget == camera.m_pSaved;
  if (steered && camera.m_bControlView && stick.IsControllerPress()) {
    scene.m_bMapDrag = 0;
    return;
  }
  if (scene.m_pXGameUIItemManager->HoldsCamera() && scene.m_bMapDrag) {
    FreeView(camera);
    return;
  }
  float drag = 0;
  if (scene.m_bMapDrag && ReadDrag(drag) && std::fabs(drag) > (steered ? 15 : 5)) {
    FreeView(camera);
    if (steered) {  // the view comes back to the unit after a while
      stick.m_iPendingTick = 0;
      stick.m_iTakeOverDelay = kTakeOverDelay;
    }
    return;
  }
  CXMouse& mouse = *GetMouse();
  if (mouse.IsTouched(ID_TOUCH_BEGAN, kBandPos, kBandSize) == 1) {
    if (!camera.m_bControlView || mouse.IsTouched(ID_TOUCH_BEGAN, kCentrePos, kCentreSize) == 1)
      scene.m_bMapDrag = 1;
    return;
  }
  // Automatic play leaves an enemy for one of its own.
  const CXPlayer* hero = camera.m_pMainCamera[kCameraHero];
  if (!IsAutoPlay() || !hero || hero->m_iGroup != kGroupEnemy) return;
  const auto any = [](const CXPlayer&) { return true; };
  if (CXPlayer* unit = FindUnit(0, hero, true, any)) Follow(camera, *unit, 0.07f);
}

void MoveFree(XBattleState& scene, CXRenderCamera& camera) {
  scene.m_bMapDrag = 0;
  const CXGameUIParams& params = Params();
  const bool over = params.m_iGameMode == MODE_SHARK &&
                    (params.m_iStageKind == MISSION_NONE || params.m_iStageKind == MISSION_TIME) &&
                    GetGameUIStage()->IsGameStageEnd();
  float drag = 0;
  const bool touched = !over && ReadDrag(drag);
  const auto& row = scene.m_vecDeckButtons[1];
  if (!row.empty() && row.front()->m_iSwipeTick && std::fabs(drag) < 30) drag = 0;
  if (std::fabs(drag) > 5) {
    camera.m_vVelocity.x = scene.m_fFlingSpeed = -3 * drag;
    scene.m_iFlingTick = 1;
  }
  if (scene.m_iFlingTick && ++scene.m_iFlingTick > scene.m_iFlingTime + kFlingTicks)
    scene.m_iFlingTick = scene.m_iFlingTime = 0;
  if (scene.m_iFlingTick) return;
  if (IsAutoPlay() && !touched) {
    if (CXPlayer* unit = FindNext(scene, camera))
      Follow(camera, *unit, unit->m_iGroup == kGroupEnemy ? 0.07f : 0);
  }
  scene.m_fFlingSpeed = 0;
}

}  // namespace

void XBattleState::OnMoveUIMapCamera(int /*active*/) {
  if (CXGameUISingletons::GetInstPtr()->m_iTutorial || GetView()->IsNextView()) return;
  if (Params().IsBaseMarch() && m_iBattleTick <= kMarchStartTicks) return;
  CXRenderCamera* camera = GetCamera();
  if (!camera || !camera->m_pTarget) return;
  if (camera->m_pTarget == camera->m_pMainCamera[kCameraMap])
    MoveFree(*this, *camera);
  else
    MoveFollowing(*this, *camera);
}

void XBattleState::OnDrawUIPlayer() { GetGameUIJoyStick()->OnDrawJoyStick(); }
