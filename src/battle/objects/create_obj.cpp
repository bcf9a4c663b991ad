/*
 * Turns a type id into a battle object and hands it to the world where it belongs. Set first
 * decides between the ordinary and the second world, then Create picks the maker by the range of
 * the id, AddList fills in the world's pointers and queues the object, and Reset restores the
 * static switches. The other Set methods go through Set and only narrow or adjust its result. The
 * switches are shared by all calls, so creations must not overlap.
 */
#include "battle/objects/create_obj.h"

#include "app/systems.h"
#include "battle/objects/box_presets.h"
#include "battle/objects/camera.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/object.h"
#include "battle/objects/object_presets.h"
#include "battle/structures/box.h"
#include "battle/structures/shoot.h"
#include "battle/structures/vehicle.h"
#include "battle/units/move_states.h"
#include "battle/units/player_equipment.h"
#include "battle/units/unit_kinds.h"
#include "data/unit_families.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/overlays.h"

namespace {

// The sides' fighters and their type ids.
constexpr struct {
  // Both ends belong to the range: 105 is still the player's, 106 already the enemy's. Ids in the
  // gaps, such as 155, fall through to the later tests in Create.
  int iFirst, iLast;
  int iGroup;
  int iMoveState;
} kUnitRanges[] = {
    {1, kHeroCount, kGroupPlayer, kMovesAsOwn},  // heroes
    {101, 105, kGroupPlayer, kMovesFree},       {106, 154, kGroupEnemy, kMovesFree},
    {156, 163, kGroupEnemy, kMovesFree},        {206, 210, kGroupEnemy, kMovesFree},
    {306, 315, kGroupEnemy, kMovesFree},        {406, 420, kGroupEnemy, kMovesFree},
    {715, 749, kGroupPlayer, kMovesAsOwn},  // droids, bugs, devils
};

std::unique_ptr<CXPlayer> CreateUnit(int type, int group, int moveState) {
  auto unit = std::make_unique<CXPlayer>();
  unit->m_iType = type;
  unit->m_iGroup = group;
  unit->m_iMoveState = moveState;
  unit->m_XRenderDESC.m_iFlip = group == kGroupEnemy;  // they look at each other
  // Comes last, so that what it sets for the kind is not overwritten by the general values above.
  SetUnitKind(*unit, type);
  return unit;
}

std::unique_ptr<CXObj> CreateMarker() {
  auto marker = std::make_unique<CXObject>();
  marker->m_iGroup = kGroupMap;
  marker->m_vCollide = {54, 54, 54};
  marker->m_iTypeCollide = 3;
  return marker;
}

std::unique_ptr<CXObj> CreateCamera() {
  auto camera = std::make_unique<CXCamera>();
  camera->m_iGroup = kGroupMap;
  camera->m_vCollide = {100, 100, 100};
  // With damage and every collision switched off, the camera can pass through the field without
  // touching the fight.
  camera->m_bDamageEnable = 0;
  camera->m_bShootCollide = 0;
  camera->m_bCollideTile = 0;
  camera->m_bCollideBox = 0;
  return camera;
}

std::unique_ptr<CXObj> CreateVehicle() {
  auto vehicle = std::make_unique<CXVehicle>();
  vehicle->m_iGroup = kGroupPlayer;
  vehicle->m_bVehicle = 1;
  vehicle->m_bControl = 1;
  return vehicle;
}

std::unique_ptr<CXObj> CreateEquipment(int id) {
  auto equipment = std::make_unique<CXPlayerEquipment>();
  equipment->m_iGroup = kGroupPlayer;
  // The first forty ids have a sheet 45 places further on, 641 using 686 and 680 using 725. Ids
  // 681 to 684 get none here.
  if (id <= 680) {
    equipment->Create2D(id + 45);
    equipment->SetMotion(0);
  }
  return equipment;
}

}  // namespace

int CXCreateObj::m_bAddList = 1;
int CXCreateObj::m_iTypeTutorial = 0;

CXObj* CXCreateObj::Set(int id) {
  SetTutorial();
  int type = id;
  std::unique_ptr<CXObj> obj = Create(id, type);
  // Read before the move, which leaves obj empty.
  CXObj* result = obj.get();
  AddList(std::move(obj), type);
  Reset();
  return result;
}

CXObj* CXCreateObj::SetGroup(int id, int group) {
  CXObj* obj = Set(id);
  // Changes the group alone. What was derived from the first group, such as the flip of a unit,
  // stays.
  if (obj) obj->m_iGroup = group;
  return obj;
}

CXPlayer* CXCreateObj::SetPlayer(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsPlayer() : nullptr;
}

CXBox* CXCreateObj::SetBox(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsBox() : nullptr;
}

CXShoot* CXCreateObj::SetShoot(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsShoot() : nullptr;
}

CXFx* CXCreateObj::SetFx(int id) {
  CXObj* obj = Set(id);
  return obj ? obj->AsFx() : nullptr;
}

void CXCreateObj::AddList(std::unique_ptr<CXObj> obj, int id) {
  CXGames* games = GetGames();
  if (!m_bAddList || !obj || !games) return;
  // Needs the second manager as well as the switch; without that manager the object goes to the
  // ordinary world. Camera and manager are always taken from the same world.
  const bool tutorial = m_iTypeTutorial != 0 && games->m_pXObjManagerTutorial;
  obj->m_iTypeTutorial = tutorial;
  obj->m_pXCamera = tutorial ? games->m_pXCameraTutorial.get() : games->m_pXCamera.get();
  obj->m_pXObjManager =
      tutorial ? games->m_pXObjManagerTutorial.get() : games->m_pXObjManager.get();
  obj->m_iType = id;
  if (obj->m_pXObjManager) obj->m_pXObjManager->AddQueue(std::move(obj));
}

// New objects go to the second world while a tutorial or a scripted scene runs there.
void CXCreateObj::SetTutorial() {
  const CXGameUIManager* ui = GetGameUIManager();
  m_iTypeTutorial =
      ui && ((ui->m_pXGameUIBattleTutorial && ui->m_pXGameUIBattleTutorial->IsEnable()) ||
             (ui->m_pXGameUIBattleScene && ui->m_pXGameUIBattleScene->IsEnable()));
}

// Keeps a switch changed for one creation from leaking into the next.
void CXCreateObj::Reset() {
  m_bAddList = 1;
  m_iTypeTutorial = 0;
}

// `type` becomes the id under which the object fights: a copy of a hero has the hero's.
std::unique_ptr<CXObj> CXCreateObj::Create(int id, int& type) {
  // Tested before the ranges, so a copy is an enemy even though its hero belongs to the player.
  // The type is replaced by the hero's, while m_iCopyID keeps the id that was asked for.
  if (const XHeroCopy* copy = GetHeroCopy(id)) {
    type = copy->iType;
    auto unit = CreateUnit(type, kGroupEnemy, kMovesFree);
    unit->m_iCopyID = id;
    unit->m_iCopyIndex = GetHeroCopyIndex(id);
    unit->m_iZombieGrade = copy->iZombieGrade;
    return unit;
  }
  for (const auto& range : kUnitRanges) {
    if (id >= range.iFirst && id <= range.iLast) {
      return CreateUnit(id, range.iGroup, range.iMoveState);
    }
  }
  if (id == 582) return CreateMarker();
  if (id == 583) return CreateCamera();
  if (id == 638) return CreateVehicle();
  if (id >= 641 && id <= 684) return CreateEquipment(id);
  return SetEx(id);
}

std::unique_ptr<CXObj> CXCreateObj::SetEx(int id) {
  // Null only means that the id is no structure, so the object presets are tried next.
  if (std::unique_ptr<CXObj> box = CreateBoxPreset(id)) return box;
  return CreateObjectPreset(id);
}
