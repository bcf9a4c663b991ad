// Structures that lead through a stage: doors, switches, bridges, signs, weather.

#include <cmath>
#include <initializer_list>

#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "data/object_names.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kSoundDoor = 5;
constexpr int kForBridges = 2;  // variant of switches

float Distance(const CXObj& a, const CXObj& b) {
  return glm::distance(a.m_vTransform, b.m_vTransform);
}

// How far to the right of the structure the unit is.
float GetLead(const CXBox& box, const CXPlayer& unit) {
  return unit.m_vTransform.x - box.m_vTransform.x;
}

// The player's units hold while a scene runs.
void HoldPlayer(bool hold) {
  if (CXGameUIJoyPad* pad = GetGameUIJoyPad()) pad->OnResetButtons();
  if (CXGameUIScript* script = GetGameUIScript()) script->m_XEnemyRegenState.bPlayerStop = hold;
}

void SendHero(const PVRTVec3& target) {
  if (CXGameUIScript* script = GetGameUIScript()) script->m_XEnemyRegenState.vTarget = target;
}

template <class Test>
CXBox* FindBox(const CXBox& box, Test test) {
  if (box.m_pXObjManager == nullptr) return nullptr;
  for (CXObj* obj : box.m_pXObjManager->m_listType[kGroupBox]) {
    CXBox* other = obj->AsBox();
    if (other != nullptr && other != &box && !other->IsDeactive() && other->m_fHP != 0 &&
        test(*other)) {
      return other;
    }
  }
  return nullptr;
}

// ---- The marks at the begin and the end of a stage

void SetUpScene(CXBox& box) {
  box.m_iBaseIndex = box.m_iMapValue - 2000;
  if (box.m_iBaseIndex == 0) box.SetMotion(1);
}

void RunScene(CXBox& box) {
  const CXPlayer* hero = box.m_ppTarget[ID_TARGET_OWNER];
  if (hero == nullptr) return;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (box.m_iBaseIndex == 0) {
    if (motion == 0 && box.m_iCurTick == 0) box.SetMotion(1);
    if (motion == 1 && box.m_iCurTick > 20) box.SetMotion(2);
  } else if (box.m_iBaseIndex == 1) {
    if (motion == 0 && Distance(box, *hero) < 162) box.SetMotion(1);
    const CXGameUIStage* stage = GetGameUIStage();
    if (stage == nullptr || stage->m_iStageClearTick == 0) return;
    HoldPlayer(true);
    SendHero(box.m_vTransform);  // out of the stage
  }
}

// ---- The doors of the boss's room: 0 leads in, 1 out

void SetUpDoor(CXBox& box) {
  if (box.m_iBaseIndex == 0) box.m_vLinkOffset = {13.5f, 0, 0};
  if (box.m_iBaseIndex == 1) {
    box.m_vLinkOffset = {-13.5f, 0, 0};
    if (CXGameUIStage* stage = GetGameUIStage()) {
      stage->m_vEnemyDoor = box.m_vTransform;
      platform::log("ID_TYPE_BOX_ENEMYDOOR %.2f \n", box.m_vTransform.x);
    }
  }
  box.m_vTransform.z = 600.15f;
  box.m_vStartPos = box.m_vTransform;
}

void ShowOpening(CXBox& box) {
  CXRenderCamera* camera = box.m_pXCamera;
  if (box.m_bDoorView != 0 || box.m_iBaseIndex < 0 || box.m_iBaseIndex > 1) return;
  box.m_bDoorView = 1;
  if (box.m_iBaseIndex == 0) {
    if (CXGameUIScript* script = GetGameUIScript()) script->m_XEnemyRegenState.bEnemyStop = 1;
    if (CXGameUIStage* stage = GetGameUIStage()) stage->m_bStopObjects = 1;
  }
  if (camera != nullptr) {
    camera->m_fAreaRight = box.m_iBaseIndex == 0 ? box.m_vTransform.x + 1674 : 0;
  }
  HoldPlayer(true);
  SendHero(box.m_vTransform + PVRTVec3(270, 0, 0));
}

void ShowClosing(CXBox& box) {
  constexpr float kView = 350;
  if (box.m_bDoorLimit != 0 || box.m_iBaseIndex < 0 || box.m_iBaseIndex > 1) return;
  box.m_bDoorLimit = 1;
  if (CXRenderCamera* camera = box.m_pXCamera) {
    camera->m_fAreaLeft = box.m_vTransform.x - 108 + (box.m_iBaseIndex == 0 ? 13.5f : 0);
    camera->m_vFixPos.x = camera->m_fAreaLeft + kView;
    camera->m_bCheckWorld = 0;
  }
  if (box.m_iBaseIndex != 0) return;
  if (CXGameUIScript* script = GetGameUIScript()) script->m_XEnemyRegenState.bPlayerStop = 0;
  SendHero({0, 0, 0});
}

void RunDoor(CXBox& box) {
  const CXPlayer* hero = box.m_ppTarget[ID_TARGET_OWNER];
  if (hero == nullptr) return;
  const float lead = GetLead(box, *hero);
  const auto turn = [&box](float direction, int motion, int closed) {
    box.SetPlayWave(kSoundDoor);
    box.m_vMoveSpeed.y = direction;
    box.SetMotion(motion);
    box.m_bDamageEnable = closed;
  };
  if (lead < 0 && lead > -270 && box.m_bDamageEnable != 0) turn(1, 1, 0);
  if (lead > 162 && box.m_bDamageEnable == 0) turn(-1, 2, 1);
  box.m_vDelta.y = 0;
  if (box.m_vMoveSpeed.y > 0) ShowOpening(box);
  if (box.m_vMoveSpeed.y < 0) ShowClosing(box);
}

// ---- Switches and what they open

bool IsOpenSwitch(const CXBox& box, int variant) {
  return box.m_iBoxType == ID_TYPE_BOX_SWITCH && box.m_XRenderDESC.iCurMotion == 0 &&
         box.m_iBaseIndex == variant;
}

// A switch that belongs to no door lies covered and works a bridge.
void SetUpSwitch(CXBox& box) {
  const auto isItsDoor = [&box](const CXBox& other) {
    return other.m_iBoxType == ID_TYPE_BOX_SWITCHDOOR && other.m_iBaseIndex == box.m_iBaseIndex;
  };
  if (FindBox(box, isItsDoor) != nullptr) return;
  box.SetMotion(3);
  box.m_iBaseIndex = kForBridges;
}

void RunSwitch(CXBox& box) {
  const CXPlayer* hero = box.GetFollowed();
  if (box.m_iBaseIndex != kForBridges || box.m_XRenderDESC.iCurMotion != 3 || hero == nullptr) {
    return;
  }
  if (GetLead(box, *hero) > -100) box.SetMotion(4);
}

// No arrow tells the player to go on while he stands before a closed door.
void HideArrow(bool hide) {
  if (CXGameUIStage* stage = GetGameUIStage()) stage->m_bAreaMessageOff = hide;
}

// Opens once none of its switches is left.
void RunSwitchDoor(CXBox& box) {
  if (box.m_XRenderDESC.iCurMotion != 0 || box.m_iCurTick == 0) return;
  const CXPlayer* hero = box.GetFollowed();
  CXRenderCamera* camera = box.m_pXCamera;
  const bool near = hero != nullptr && std::fabs(GetLead(box, *hero)) < 1080;
  if (near) {
    camera->m_fAreaRight = box.m_vTransform.x + 27;
    HideArrow(true);
  }
  const auto isItsSwitch = [&box](const CXBox& other) {
    return IsOpenSwitch(other, box.m_iBaseIndex);
  };
  if (FindBox(box, isItsSwitch) != nullptr) return;
  box.SetPlayWave(kSoundDoor);
  box.SetMotion(1);
  box.m_bDamageEnable = 0;
  HideArrow(false);
  if (near) camera->m_fAreaRight = 0;
}

// ---- The machine that throws out a capsule while a door is closed

bool IsPrize(const CXBox& box) {
  return box.m_iBoxType == ID_TYPE_BOX_KIND04 && box.m_XObjectState.iID >= 6 &&
         box.m_XObjectState.iID <= 11;
}

bool IsShotNear(const CXBox& box, float reach) {
  for (CXObj* shot : box.m_pXObjManager->m_listType[kGroupPlayerShoot]) {
    if (shot->GetNameID() != objectName("Shoot-Attack_Shield01") && Distance(box, *shot) < reach) {
      return true;
    }
  }
  return false;
}

void RunGacha(CXBox& box) {
  constexpr float kReach = 2700;
  constexpr int kDelay = 10;
  const CXPlayer* hero = box.m_ppTarget[ID_TARGET_OWNER];
  if (box.m_iType != 447 || box.m_XRenderDESC.iCurMotion != 0 || hero == nullptr) return;
  const bool closed = FindBox(box, [&](const CXBox& door) {
                        return door.m_iBoxType == ID_TYPE_BOX_SWITCHDOOR &&
                               door.m_XRenderDESC.iCurMotion == 0 && door.m_iBaseIndex == 1 &&
                               Distance(box, door) < kReach;
                      }) != nullptr;
  const auto isPrizeOut = [&](const CXBox& prize) {
    return IsPrize(prize) && Distance(box, prize) < kReach;
  };
  if (closed && box.m_bGachaRun == 0 && Distance(box, *hero) < 270 &&
      hero->m_XObjectState.iID < 0 && !IsShotNear(box, kReach) &&
      FindBox(box, isPrizeOut) == nullptr) {
    box.m_bGachaRun = 1;
  }
  if (box.m_bGachaRun != 0 && ++box.m_bGachaRun > kDelay) {
    box.m_bGachaRun = 0;
    if (closed) box.SetMotion(2);
  }
  if (closed) return;
  platform::log("뽑기 기계 아웃 \n");
  box.SetMotion(1);
}

// ---- Signs

void RunSign(CXBox& box) {
  const CXPlayer* hero = box.GetFollowed();
  CXGameUIScript* script = GetGameUIScript();
  if (hero == nullptr || script == nullptr) return;
  const float distance = std::fabs(GetLead(box, *hero));
  if (distance < 162) {
    script->m_iSignOut = 0;
    if (script->m_iSignIn == 0) script->m_iSignIn = 1;
    script->m_bSign = 1;
    script->m_iSignIndex = box.m_iMapValue;
  } else if (distance < 262 && script->m_iSignIn != 0) {
    script->m_iSignIn = 0;
    if (script->m_iSignOut == 0) script->m_iSignOut = 1;
  }
}

// ---- Weather: a row of twenty boxes, each for a part of the stage

void SetUpWeather(CXBox& box) {
  constexpr int kBoxes = 20;
  CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr || stage->m_bWeather != 0) return;
  stage->m_bWeather = 1;
  for (int i = 1; i < kBoxes; ++i) {
    CXBox* next = CXCreateObj::SetBox(550);
    if (next == nullptr) return;
    next->m_vTransform = box.m_vTransform + PVRTVec3(810 * i, 0, 0);
  }
}

void RunWeather(CXBox& box) {
  constexpr int kDrop = 615;
  const CXPlayer* hero = box.GetFollowed();
  if (hero == nullptr || std::fabs(GetLead(box, *hero)) > 918 || hero->m_iCurTick % 500 >= 300) {
    return;
  }
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage != nullptr && stage->m_fWeatherFloor != 0 &&
      box.m_vTransform.y > stage->m_fWeatherFloor) {
    box.OnSendMessage(kMessageRelease, nullptr);
    return;
  }
  if (box.m_iBaseIndex != 0 || box.m_iCurTick % 2 != 0) return;
  CXFx* drop = CXCreateObj::SetFx(kDrop);
  if (drop == nullptr) return;
  drop->m_vTransform =
      box.m_vTransform + PVRTVec3(RandomBelow(1500) - 750, RandomBelow(100) - 250, 0);
  drop->m_vDelta.x = static_cast<float>(RandomBelow(2) - 10) * 0.5f;
  drop->m_vDelta.y = static_cast<float>(RandomBelow(7) + 50) * 0.5f;
}

// ---- The plate that takes a standing hero away

void RunPlate(CXBox& box) {
  const CXPlayer* hero = box.m_ppTarget[ID_TARGET_OWNER];
  if (hero == nullptr) hero = box.GetFollowed();
  if (hero == nullptr || box.m_XRenderDESC.iCurMotion != 0) return;
  const float distance = std::fabs(GetLead(box, *hero));
  if (distance < box.m_vCollide.x / 2 && distance < hero->m_vCollide.x &&
      hero->m_XRenderDESC.iCurMotion == 1 && hero->m_vDelta == PVRTVec3(0, 0, 0)) {
    box.SetMotion(1);
  }
}

// ---- Drawbridges: motions 0 and 1 are their ends, 2 and 3 the halves that come down

enum BridgeState { kIdle = 0, kLowering = 1, kLowered = 2 };
enum BridgeStep { kWaits = 0, kTurns = 1, kLands = 2, kLies = 3 };

void SetUpBridge(CXBox& box) {
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion == 0) box.m_vLinkOffset.x = -27;
  if (motion == 1) box.m_vLinkOffset.x = 27;
  if (motion != 2 && motion != 3) return;
  const float side = motion == 2 ? -1.0f : 1.0f;
  box.m_vRotate.z = 70 * side;
  box.m_vLinkOffset = {28 * side, 34, -0.01f};
  platform::log("ID_TYPE_BOX_OPENBRIDGE %d (%.2f) \n", motion + 1, box.m_vRotate.z);
}

void RaiseDust(const CXBox& box, float x, int flip) {
  for (int i = 0; i < 10; ++i) {
    CXFx* dust = CXCreateObj::SetFx();
    if (dust == nullptr) return;
    dust->Create2D(fx_particle16);
    dust->SetMotion(21);
    dust->m_vTransform = box.m_vTransform + PVRTVec3(x + 100 * static_cast<float>(i), 50, -0.05f);
    dust->m_XRenderDESC.m_iFlip = flip;
  }
}

// Comes down faster and faster; true once it is level.
bool TurnDown(CXBox& box) {
  float& angle = box.m_vRotate.z;
  const float step = 5.0f * static_cast<float>(box.m_iKindTick++);
  const bool rises = angle < 0;
  angle += rises ? step : -step;
  if (rises ? angle <= 0 : angle >= 0) return false;
  angle = 0;
  return true;
}

void LowerFirstHalf(CXBox& box, const CXPlayer& trigger, int& state) {
  switch (box.m_iBaseIndex) {
    case kWaits:
      if (box.m_pXCamera != nullptr) box.m_pXCamera->m_fAreaRight = box.m_vTransform.x + 350;
      if (trigger.m_XRenderDESC.iCurMotion != 2) return;
      HoldPlayer(true);
      state = kLowering;
      box.m_iBaseIndex = kTurns;
      return;
    case kTurns:
      if (state == kIdle) return;
      HoldPlayer(true);
      if (!TurnDown(box)) return;
      HoldPlayer(false);
      if (box.m_pXCamera != nullptr) box.m_pXCamera->m_fAreaRight = 0;
      state = kIdle;
      box.m_iBaseIndex = kLands;
      return;
    case kLands:
      RaiseDust(box, 0, box.m_XRenderDESC.m_iFlip);
      box.m_iBaseIndex = kLies;
      box.SetPlayWave(21);
      return;
    case kLies: state = kLowered; return;
    default: return;
  }
}

void LowerSecondHalf(CXBox& box, int state) {
  if (state == kIdle) return;
  if (box.m_iBaseIndex == kWaits && TurnDown(box)) {
    box.m_iBaseIndex = kLands;
  } else if (box.m_iBaseIndex == kLands) {
    RaiseDust(box, -200, !box.m_XRenderDESC.m_iFlip);
    box.m_iBaseIndex = kLies;
  }
}

void RunBridge(CXBox& box) {
  CXPlayer*& trigger = box.m_ppTarget[ID_TARGET_OWNER];
  CXGameUIStage* stage = GetGameUIStage();
  if (stage == nullptr) return;
  if (trigger == nullptr) {
    trigger = FindBox(box, [&box](const CXBox& other) {
      const float lead = GetLead(box, other);
      return other.m_iBoxType == ID_TYPE_BOX_SWITCH && other.m_iBaseIndex == kForBridges &&
             lead < 0 && lead > -1620;
    });
  }
  if (trigger == nullptr) return;
  const int pressed = trigger->m_XRenderDESC.iCurMotion;
  if (pressed == 0 || pressed == 3 || pressed == 4) return;
  int& state = stage->m_iBridge;
  const int motion = box.m_XRenderDESC.iCurMotion;
  if (motion <= 3 && state == kLowered) {
    state = kIdle;
    box.SetMotion(motion + 4);
    return;
  }
  if (motion == 2) LowerFirstHalf(box, *trigger, state);
  if (motion == 3) LowerSecondHalf(box, state);
}

}  // namespace

const BoxRules kSceneSwitch{SetUpScene, RunScene, nullptr};
const BoxRules kEnemyDoor{SetUpDoor, RunDoor, nullptr};
const BoxRules kSwitchBox{SetUpSwitch, RunSwitch, nullptr};
const BoxRules kSwitchDoor{nullptr, RunSwitchDoor, nullptr};
const BoxRules kGachaBox{nullptr, RunGacha, nullptr};
const BoxRules kSignBox{nullptr, RunSign, nullptr};
const BoxRules kWeatherBox{SetUpWeather, RunWeather, nullptr};
const BoxRules kPlateBox{nullptr, RunPlate, nullptr};
const BoxRules kOpenBridge{SetUpBridge, RunBridge, nullptr};
