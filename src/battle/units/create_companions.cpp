#include <algorithm>
#include <cmath>

#include "battle/objects/create_obj.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/units/children.h"
#include "battle/units/move_states.h"
#include "data/file_io.h"
#include "data/game_player.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/log.h"

// Who fights beside a unit: its equipment, its vehicle, its companions.

namespace {

constexpr int kEquipment = 681;  // and one type for each further slot
constexpr int kEquipmentSlots = 6;
constexpr int kVehicle = 638;
constexpr int kParkedVehicle = 480;

// A parked vehicle remembers its model and variant in one number. There is one model, whatever the
// map asks for.
int ReadVariant(int code) { return std::max(code % 1000 - 1, 0); }
int MakeVehicleCode(const CXPlayer& vehicle) {
  return static_cast<int>(static_cast<float>((vehicle.m_iType - 637) * 1000) + vehicle.m_fGrade +
                          1);
}

void MakeCompanion(CXPlayer& unit, int list, int slot, int type, int place) {
  CXPlayer* companion = CXCreateObj::SetPlayer(type);
  if (companion == nullptr) return;
  companion->m_vTransform =
      unit.m_vTransform + PVRTVec3{static_cast<float>(80 * place - 40), 0, 0.01f};
  companion->SetArmor();
  companion->m_fJumpDown = 180;
  companion->m_bControl = 0;
  companion->m_iMoveState = kMovesAsOwn;
  companion->m_iCopyIndex = 1;
  companion->m_iCopyID = slot;
  companion->m_vLinkOffset = {static_cast<float>(-50 - 50 * place), 0, 0};
  companion->m_bAppear = 0;
  if (list == 0) unit.m_ppTarget[ID_TARGET_COMPANION] = companion;
}

}  // namespace

CXPlayer* LogAttackPower(const ChildOrder& order) {
  const XStatePlayer* state = order.unit.m_pXState;
  if (order.unit.m_bControl == 0 || state == nullptr) return nullptr;
  float sum = 0;
  int count = 0;
  for (int i = 0; i < std::min(state->iAttackMax, 10); ++i) {
    const float power = state->GetAttack(i)->fAP;
    if (power == 0) continue;
    sum += power;
    ++count;
  }
  float mean = count != 0 ? sum / static_cast<float>(count) : 0;
  CXGameUIPlayer::SetAP(mean, 0.1f);
  platform::log("ID_CREATE_PLAYEREQUIPMENT %.2f \n", mean);
  return nullptr;
}

CXPlayer* CreateEquipment(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  const int hero = unit.m_iType - 1;
  if (unit.m_iGroup != kGroupPlayer || unit.m_bControl == 0 || hero < 0 || hero >= 64 ||
      GetFileIO() == nullptr)
    return nullptr;
  const XPlayerLevelIO& levels = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  CXPlayer* last = nullptr;
  for (int slot = 0; slot < kEquipmentSlots; ++slot) {
    const float saved = levels.XParts[slot].fLV;
    const int level = saved >= 1 ? static_cast<int>(std::min(saved, 63.0f)) : 0;
    const int enchant = GetSave<CXFileIOGame>()->m_XParts[hero][level][slot].iEnchant;
    platform::log("iEnchant: (%d, %d) %d", level, enchant, hero);
    if (enchant == 0) continue;
    CXPlayer* item = CXCreateObj::SetPlayer(kEquipment + slot);
    if (item == nullptr) continue;
    item->m_vTransform = unit.m_vTransform + PVRTVec3{0, 0, -0.05f};
    item->m_vScale = unit.m_vScale * 0.8f;
    item->m_bDamageEnable = 0;
    item->m_ppTarget[ID_TARGET_LINK] = &unit;
    last = item;
  }
  return last;
}

CXPlayer* BoardVehicle(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  CXPlayer* link = unit.m_ppTarget[ID_TARGET_BOX_VEHICLE];
  CXBox* parked = link != nullptr ? link->AsBox() : nullptr;
  CXPlayer* vehicle = CXCreateObj::SetPlayer(kVehicle);
  if (vehicle == nullptr) return nullptr;
  vehicle->m_vTransform = unit.m_vTransform;
  FaceLike(*vehicle, unit);
  if (parked != nullptr) {
    const int variant = ReadVariant(parked->m_iRegenID);
    platform::log("ID_TARGET_BOX_VEHICLE %d %d (%d) \n", kVehicle, variant, parked->m_iRegenID);
    vehicle->m_vTransform = parked->m_vTransform;
    FaceLike(*vehicle, *parked);
    vehicle->m_fHP = parked->m_fHP;
    vehicle->m_fFullHP = parked->m_fFullHP;
    vehicle->m_fGrade = static_cast<float>(variant);
    platform::log("ID_CREATE_PLAYERVEHICLE HP %.2f, %.2f, \n", vehicle->m_fHP, vehicle->m_fFullHP);
    parked->OnSendMessage(kMessageRelease, &unit);
    unit.m_ppTarget[ID_TARGET_BOX_VEHICLE] = nullptr;
  }
  vehicle->m_vTransform.z = unit.m_vTransform.z;
  vehicle->m_fJumpDown = 180;
  vehicle->m_iVehicleKind = 6;
  vehicle->SetArmor();
  vehicle->m_bAppear = 0;
  vehicle->m_ppTarget[ID_TARGET_RIDER] = &unit;
  return vehicle;
}

// Ids 74 and 75: two heroes count the uses of their skills.
CXPlayer* SetSkillUse(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (order.id == kChildSkillUse && (unit.m_iType == 7 || unit.m_iType == 8))
    unit.m_pXAttackSkillUse = std::make_unique<XAttackSkillUse[]>(4);
  if (order.id == kChildSkillReset && unit.m_pXAttackSkillUse != nullptr)
    for (int i = 0; i < 4; ++i) unit.m_pXAttackSkillUse[i].Reset();
  return nullptr;
}

CXPlayer* LeaveVehicle(const ChildOrder& order) {
  const CXPlayer& vehicle = order.unit;
  CXBox* parked = CXCreateObj::SetBox(kParkedVehicle);
  if (parked == nullptr) return nullptr;
  parked->Create2D(vehicle.m_pXSprite);
  parked->m_vTransform = vehicle.m_vTransform;
  FaceLike(*parked, vehicle);
  parked->m_fJumpDown = 180;
  parked->m_fHP = vehicle.m_fHP;
  parked->m_fFullHP = vehicle.m_fFullHP;
  parked->m_iRegenID = MakeVehicleCode(vehicle);
  return parked;
}

CXPlayer* CreateCompanions(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  if (unit.m_bControlHero == 0 || unit.m_bVehicle != 0) return nullptr;
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  int made = 0;
  for (int list = 0; list < 2; ++list)
    for (int slot = 0; slot < kHeroCount; ++slot) {
      const XNPCLevelIO& companion = game.m_XNPCList[list].XNPC[slot];
      if (companion.XLevel.bBuy != 0)
        MakeCompanion(unit, list, slot, companion.iHeroID + 1, made++);
    }
  if (made == 0) return nullptr;
  if (unit.m_pXCamera != nullptr && unit.m_pXCamera->m_pTarget != nullptr)
    unit.m_pXCamera->m_pTarget->OnCreateID(kChildLeaderMark);
  return nullptr;
}

// The rider jumps out of a vehicle that has been knocked down.
void CXPlayer::OnCreateFxAnimationPlayer() {
  const int motion = m_XRenderDESC.iCurMotion;
  if (m_iGroup != kGroupPlayer || m_iType != kVehicle || (motion != 38 && motion != 42)) return;
  m_vDelta = {0, 0, 0};
  CXPlayer* rider = m_ppTarget[ID_TARGET_RIDER];
  if (m_XRenderDESC.iAniCurFrame != 3 || m_iFrameTick != 0 || rider == nullptr) return;
  rider->m_vTransform = m_vTransform;
  rider->SetArmor();
  rider->m_fJumpDirect = GetRotateY();
  rider->SetMotion(140);
  rider->m_fJumpDown = 0;
  rider->m_fJumpUp = 1;
  rider->m_vJumpStep.y = 18;
  rider->m_vSpeed.y = 20;
  rider->m_vScale = m_vScale;
  FaceLike(*rider, *this);
  rider->m_bAppear = 0;
  rider->SetCollideRider();
  m_ppTarget[ID_TARGET_RIDER] = nullptr;
  m_vTransform.z = 600.14905f;
}

void CXPlayer::SetCollideRider() {
  m_bJumpEnable = m_bEnable = m_bControl = m_bDamageEnable = 1;
  m_bBodyCollide = m_bShootCollide = m_bCollideTile = m_bCollideBox = 1;
}
