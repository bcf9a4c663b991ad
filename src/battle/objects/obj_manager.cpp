#include "battle/objects/obj_manager.h"

#include <algorithm>

#include "app/systems.h"
#include "battle/objects/fx.h"
#include "battle/objects/object.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/shoot.h"
#include "battle/units/move_states.h"
#include "data/game_params.h"
#include "data/map_loader.h"
#include "render/geometry.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/render_base_ui.h"
#include "ui/battle/sides.h"

namespace {

constexpr float kTileSize = 54;
constexpr float kDesignWidth = 1136;
constexpr float kDesignHeight = 640;
constexpr int kCrowdFrames = 31;

// Tiles and structures move before the units that stand on them, the camera objects after all.
constexpr int kUpdateOrder[] = {4, 1, 6, 3, 5, 13, 7, 8, 9, 10, 11, 12, 0, 2, 14};

const CXMapLoader* GetMap(bool tutorial) {
  const CXGames* games = GetGames();
  if (!games) return nullptr;
  return tutorial ? games->m_pXMapLoaderTutorial.get() : games->m_pXMapLoader.get();
}

// Size of the map; a missing map limits nothing.
struct MapSize {
  explicit MapSize(bool tutorial) {
    const CXMapLoader* map = GetMap(tutorial);
    if (!map || map->m_iTileX <= 0 || map->m_iTileY <= 0) return;
    fTile = map->m_fTileSize;
    iColumns = map->m_iTileX;
    iRows = map->m_iTileY;
  }
  float Limit(int tiles, float tile) const { return tiles > 0 ? tiles * tile : 1e9f; }
  float fTile = kTileSize;
  int iColumns = 0;
  int iRows = 0;
};

bool IsOutside(const CXObj* obj, float left, float right, float top, float bottom, bool checkY) {
  const PVRTVec3& pos = obj->m_vTransform;
  if (pos.x < left || pos.x > right) return true;
  return checkY && (pos.y < top || pos.y > bottom) && obj->m_bClippingY;
}

bool IsCounted(CXObj* obj, int group) {
  switch (group) {
    case kGroupMap: {
      const auto* marker = dynamic_cast<const CXObject*>(obj);
      return marker && marker->m_iRegenKind == kRegenSpawner;  // cameras are there always
    }
    case kGroupBox: {
      const CXBox* box = obj->AsBox();
      return box && box->m_iBoxType == ID_TYPE_BOX_CRATEREGEN;
    }
    case kGroupEnemy:
    case kGroupPlayer: {
      const CXPlayer* unit = obj->AsPlayer();
      return unit && unit->m_iMoveState != kMovesToGround &&
             (unit->m_fHP != 0 || unit->m_iDarkenTick != 0);
    }
    case kGroupFx: {
      const CXFx* fx = obj->AsFx();
      return fx && fx->m_iPartsSprite != 0;
    }
    default: return true;
  }
}

template <class T>
void DropReleased(std::vector<T*>& list) {
  std::erase_if(list, [](const T* obj) { return obj->IsDeactive(); });
}

// Links to objects that the shared state and the battle UI hold.
void ClearOuterLinks(const std::vector<CXObj*>& released) {
  if (CXGameUIParams* params = CXGameUIParams::GetInstPtr()) {
    for (CXPlayer*& boss : params->m_llBattleValues) {
      if (boss && boss->IsDeactive()) boss = nullptr;
    }
  }
  if (XBattleState* scene = GetBattleState()) {
    for (CXObj*& base : scene->m_pXBase) {
      if (base && base->IsDeactive()) base = nullptr;
    }
  }
  CXGameUIManager* ui = GetGameUIManager();
  CXGameUIJoyStick* stick = GetGameUIJoyStick();
  for (const CXObj* obj : released) {
    if (ui) ui->OnObjectReleased(obj);
    if (stick) stick->OnObjectReleased(obj);
  }
}

}  // namespace

CXObjManager::CXObjManager() { SetTileCameraDelta(200, 25); }

CXObjManager::~CXObjManager() { Release(); }

CXRenderCamera* CXObjManager::GetCamera() const {
  const CXGames* games = GetGames();
  if (!games) return nullptr;
  return m_iTypeTutorial ? games->m_pXCameraTutorial.get() : games->m_pXCamera.get();
}

// ---- One frame

void CXObjManager::OnTransform() {
  ResetObject();
  OBM_ListAddProc();
  CountScene();
  for (int group : kUpdateOrder) {
    for (CXObj* obj : m_listType[group]) {
      if (!IsEnableTransform(obj)) continue;
      obj->OnTransform();
      obj->IncCurTick();
      AddObject(obj);
    }
    if (group == kGroupEnemy || group == kGroupPlayer) m_bRowSorted[group - kGroupEnemy] = false;
  }
  ExecuteObjectSort();

  const XBattleState* scene = GetBattleState();
  for (int side = 0; side < 2; ++side) {
    const XBattleGAS* gas = scene ? &scene->m_XBattleGAS[side] : nullptr;
    m_bSideLimit[side] = gas && IsFull(*gas);
  }
}

// Starts the scene's counts of this frame: how crowded the field is, what each side has.
void CXObjManager::CountScene() {
  XBattleState* scene = GetBattleState();
  if (!scene) return;

  scene->m_iGameTotalUnitCount = scene->GetBattleUnitTotal();
  if (scene->m_iGameTotalUnitCount != 0 && scene->m_iCrowdTick == 0) scene->m_iCrowdTick = 1;
  if (scene->m_iCrowdTick != 0) {
    scene->m_iGameTotalUnitCount = 1;
    if (++scene->m_iCrowdTick >= kCrowdFrames) scene->m_iCrowdTick = 0;
  }

  if (scene->m_iWaveLimit != 0 && ++m_iWaveLimitTick >= 2) {
    scene->m_iWaveLimit = 0;
    m_iWaveLimitTick = 0;
  }

  for (int side = 0; side < 2; ++side) {
    XBattleGAS& gas = scene->m_XBattleGAS[side];
    gas.iUnitCount = 0;
    // The suits are counted over two frames.
    if (m_iCountToggle == 0) gas.iUnitCount2 = gas.iUnitCount3 = gas.iUnitCount4 = 0;
  }
  m_iCountToggle = !m_iCountToggle;
}

void CXObjManager::CountUnit(CXPlayer* unit, int side) {
  XBattleState* scene = GetBattleState();
  if (!scene) return;
  XBattleGAS& gas = scene->m_XBattleGAS[side];
  ++gas.iUnitCount;
  if (unit->m_fHP == 0) return;
  if (unit->m_iSuitsInvincible) ++gas.iUnitCount2;
  if (unit->m_iBusterState == 2 || unit->m_iBusterState == 3) ++gas.iUnitCount3;
  if (unit->m_iSuitsShadow) ++gas.iUnitCount4;
}

bool CXObjManager::IsEnableTransform(CXObj* obj) {
  if (obj->IsDeactive()) return false;
  switch (obj->m_iGroup) {
    case 0:
    case 3:
    case 13: {
      if (obj->m_vDelta.x != 0 || !obj->m_bClipping) return true;
      const CXRenderCamera* camera = GetCamera();
      return !camera || !IsClipping(obj, camera->m_pTarget, m_vClip[0] * 2.5f, true);
    }
    case kGroupEnemy: {
      CXPlayer* unit = obj->AsPlayer();
      if (!unit || unit->AsFx()) return true;
      if (unit->m_iMoveState == kMovesFree || unit->m_iMoveState == kMovesAsOwn)
        m_vecUnits[1].push_back(unit);
      if (unit->m_iDeathCount == 0) CountUnit(unit, 1);
      return true;
    }
    case kGroupPlayer: {
      CXPlayer* unit = obj->AsPlayer();
      if (!unit) return true;
      if (unit->m_iMoveState == kMovesAsOwn) m_vecUnits[0].push_back(unit);
      CountUnit(unit, 0);
      return true;
    }
    default: return true;
  }
}

void CXObjManager::AddObject(CXObj* obj) {
  const CXRenderCamera* camera = GetCamera();
  if (!obj || !camera || obj->IsDeactive()) return;
  const int group = obj->m_iGroup;
  if (group < 0 || group >= kGroupCount) {
    CXRenderDebugTest::MessageBoxEXC("CXObjManager::AddObject");
    return;
  }
  if (group == kGroupTile) return;  // the background shows the tiles already
  if ((group == kGroupBackGnd || group == kGroupProp) &&
      IsClipping(obj, camera->m_pTarget, m_vClip[0] * 2.5f, true)) {
    return;
  }
  const bool back = group == kGroupBackGnd || group == kGroupBackBox;
  m_vecDraw[back ? 0 : 1].push_back({0, 0, obj});
  if (group == kGroupBackBox || group == kGroupBox) {
    if (CXBox* box = obj->AsBox()) m_vecContact.push_back(box);
  }
}

void CXObjManager::ExecuteObjectSort() {
  for (std::vector<XOBJSORT>& layer : m_vecDraw) {
    for (XOBJSORT& entry : layer) {
      entry.fZ = entry.pObj->m_vTransform.z;
      entry.fX = entry.pObj->m_vTransform.x;
    }
    std::stable_sort(layer.begin(), layer.end(), [](const XOBJSORT& a, const XOBJSORT& b) {
      return a.fZ != b.fZ ? a.fZ > b.fZ : a.fX > b.fX;
    });
  }
}

void CXObjManager::OnRender2D() {
  CXRenderCamera* camera = GetCamera();
  if (!camera) return;
  camera->AddWorld();
  const PVRTVec3 shift = camera->m_vWorld;
  for (std::vector<XOBJSORT>& layer : m_vecDraw) {
    for (size_t i = 0; i < layer.size(); ++i) {  // a structure that ends here adds its remains
      CXObj* obj = layer[i].pObj;
      if (obj->IsDeactive()) continue;  // somebody else released it since
      const PVRTVec3 pos = obj->m_vTransform;
      obj->m_vTransform.x -= shift.x * obj->m_vParallax.x;
      obj->m_vTransform.y -= shift.y * obj->m_vParallax.y;
      obj->OnRender2D();
      obj->m_vTransform = pos;
      obj->OnAnimation();
    }
  }
  if (const CXPlayer* target = camera->m_pTarget) {
    const PVRTVec3 screen = target->m_vTransform - shift;
    camera->m_vTargetScreen.x =
        CXGeometry::PROJ_X(kDesignWidth - screen.x, CXGeometry::PROJ_AXIS_Z);
    camera->m_vTargetScreen.y =
        CXGeometry::PROJ_Y(kDesignHeight - screen.y, CXGeometry::PROJ_AXIS_Z);
  }
  camera->SubWorld();
}

void CXObjManager::OBM_MessageProc() {
  OnCheckRelease();
  if (m_listDelMsg.empty()) return;
  m_bRowSorted[0] = m_bRowSorted[1] = false;
  SweepLinks();
  for (XObjList& list : m_listType) {
    std::erase_if(list.m_objects, [](const auto& obj) { return !obj || obj->IsDeactive(); });
  }
  std::erase_if(m_listAdd, [](const auto& obj) { return obj->IsDeactive(); });
  OBM_ResetMsgEnd();
}

// ---- Objects come and go

void CXObjManager::AddQueue(std::unique_ptr<CXObj> obj) {
  if (obj) m_listAdd.push_back(std::move(obj));
}

void CXObjManager::OBM_ListAddProc() {
  for (std::unique_ptr<CXObj>& obj : m_listAdd) {
    const int group = std::clamp(obj->m_iGroup, 0, kGroupCount - 1);
    m_listType[group].m_objects.push_back(std::move(obj));
  }
  m_listAdd.clear();
}

void CXObjManager::OBM_SendDelObjMsg(CXObj* obj) {
  if (!obj || obj->IsDeactive()) return;
  obj->m_iState = kObjReleased;
  m_listDelMsg.push_back(obj);
}

void CXObjManager::OnCheckRelease() {
  // An answer may enrol others.
  for (size_t i = 0; i < m_listRelease.size(); ++i) m_listRelease[i]->OnCheckRelease();
  DropReleased(m_listRelease);
}

void CXObjManager::Erase(CXObj* obj) { SetEliminate(obj); }

std::unique_ptr<CXObj> CXObjManager::SetEliminate(CXObj* obj) {
  if (!obj) return nullptr;
  const auto isObject = [obj](const auto& entry) { return entry.get() == obj; };
  if (obj->m_iGroup >= 0 && obj->m_iGroup < kGroupCount) {
    auto& list = m_listType[obj->m_iGroup].m_objects;
    auto found = std::find_if(list.begin(), list.end(), isObject);
    // The emptied place stays until the next deletion, since somebody may be walking the list.
    if (found != list.end()) return std::move(*found);
  }
  auto waiting = std::find_if(m_listAdd.begin(), m_listAdd.end(), isObject);
  if (waiting == m_listAdd.end()) return nullptr;
  std::unique_ptr<CXObj> result = std::move(*waiting);
  m_listAdd.erase(waiting);
  return result;
}

void CXObjManager::EraseAll() {
  for (XObjList& list : m_listType) list.m_objects.clear();
  m_listRelease.clear();
}

void CXObjManager::ResetObject() {
  m_bRowSorted[0] = m_bRowSorted[1] = false;
  for (auto& layer : m_vecDraw) layer.clear();
  m_vecContact.clear();
  for (auto& units : m_vecUnits) units.clear();
}

void CXObjManager::Release() {
  OBM_ListAddProc();
  EraseAll();
  OBM_ResetMsgEnd();
  ResetObject();
}

// ---- Links to objects that go

template <class Function>
void CXObjManager::ForEachLive(Function function) {
  const auto visit = [&function](CXObj* obj) {
    CXPlayer* unit = obj->IsDeactive() ? nullptr : obj->AsPlayer();
    if (unit) function(unit);
  };
  for (const XObjList& list : m_listType) {
    for (CXObj* obj : list) visit(obj);
  }
  for (size_t i = 0; i < m_listAdd.size(); ++i) visit(m_listAdd[i].get());
}

// Tells everything that belongs to a released object. Attached objects end with their master and
// may be masters themselves.
void CXObjManager::ReleaseSlaves() {
  size_t released;
  do {
    released = m_listDelMsg.size();
    ForEachLive([](CXPlayer* slave) {
      const CXPlayer* master = slave->m_ppTarget[ID_TARGET_LINK];
      if (!master || !master->IsDeactive()) return;
      slave->m_bReleaseWithMaster = 1;
      slave->OnCheckRelease();
      slave->m_ppTarget[ID_TARGET_LINK] = nullptr;
    });
  } while (m_listDelMsg.size() != released);
  DropReleased(m_listRelease);
}

void CXObjManager::ClearLinks(CXPlayer* unit) {
  CXPlayer* box = unit->m_ppTarget[ID_TARGET_BOX];
  if (box && box->IsDeactive()) unit->ResetBoxParam(box);  // the unit may start to fall
  for (CXPlayer*& link : unit->m_ppTarget) {
    if (link && link->IsDeactive()) link = nullptr;
  }
}

// The only place that keeps links sound: whoever adds a holder of links adds it here.
void CXObjManager::SweepLinks() {
  ReleaseSlaves();
  ForEachLive([this](CXPlayer* unit) { ClearLinks(unit); });
  for (auto& layer : m_vecDraw) {
    std::erase_if(layer, [](const XOBJSORT& entry) { return entry.pObj->IsDeactive(); });
  }
  DropReleased(m_vecContact);
  for (auto& units : m_vecUnits) DropReleased(units);
  if (CXRenderCamera* camera = GetCamera()) camera->ClearReleased();
  ClearOuterLinks(m_listDelMsg);
}

// ---- Clipping and counting

bool CXObjManager::IsClipping(const CXObj* obj, const CXObj* ref, const PVRTVec2& half,
                              bool checkY) const {
  if (!obj || !ref || !obj->m_bClipping) return false;
  const MapSize map(m_iTypeTutorial);
  const PVRTVec3& centre = ref->m_vTransform;
  float left = centre.x - half.x;
  float right = centre.x + half.x;
  if (obj->m_vDelta.x == 0) {
    left = std::max(left, 0.0f);
    right = std::min(right, map.Limit(map.iColumns, map.fTile + 20));
  }
  const float top = std::max(centre.y - half.y, 0.0f);
  const float bottom = std::min(centre.y + half.y, map.Limit(map.iRows, map.fTile));
  return IsOutside(obj, left, right, top, bottom, checkY);
}

bool CXObjManager::IsClipping(const CXObj* obj, const PVRTVec3& centre, const PVRTVec2& half,
                              bool checkY) const {
  if (!obj || !obj->m_bClipping) return false;
  const MapSize map(m_iTypeTutorial);
  return IsOutside(obj, std::max(centre.x - half.x, 0.0f),
                   std::min(centre.x + half.x, map.Limit(map.iColumns, map.fTile)),
                   std::max(centre.y - half.y, 0.0f),
                   std::min(centre.y + half.y, map.Limit(map.iRows, map.fTile)), checkY);
}

int CXObjManager::GetListCount(int group, const PVRTVec2& range, CXObj* /*unused*/, bool byY) {
  if (group < 0 || group >= kGroupCount) return 0;
  const bool everywhere = range.x == 0 && range.y == 0 && !byY;
  int count = 0;
  for (CXObj* obj : m_listType[group]) {
    const float at = byY ? obj->m_vTransform.y : obj->m_vTransform.x;
    if (!everywhere && !(at > range.x && at < range.y)) continue;
    if (IsCounted(obj, group)) ++count;
  }
  return count;
}

void CXObjManager::SetTileCameraDelta(float tilesX, float tilesY) {
  constexpr float kLess[] = {0, 2, 4, 6, 10};
  m_vTileClip = {tilesX, tilesY};
  for (int i = 0; i < 5; ++i) {
    m_vClip[i] = {kTileSize * (tilesX - kLess[i]), kTileSize * (tilesY - kLess[i])};
  }
}

void CXObjManager::GetTileClipSize(int& firstX, int& lastX, int& firstY, int& lastY) const {
  const MapSize map(m_iTypeTutorial);
  firstX = firstY = 0;
  lastX = map.iColumns;
  lastY = map.iRows;
  const CXRenderCamera* camera = GetCamera();
  if (!camera || !camera->m_pTarget) return;
  const PVRTVec3& target = camera->m_pTarget->m_vTransform;
  const int atX = static_cast<int>(target.x / map.fTile);
  const int atY = static_cast<int>(target.y / map.fTile);
  const int windowX = static_cast<int>(m_vTileClip.x);
  const int windowY = static_cast<int>(m_vTileClip.y);
  firstX = std::max(0, atX - windowX);
  lastX = std::min(map.iColumns, atX + windowX);
  firstY = std::max(0, atY - windowY);
  lastY = std::min(map.iRows, atY + windowY);
}

const std::vector<CXPlayer*>& CXObjManager::GetRow(int group) {
  const int side = group == kGroupEnemy ? 0 : 1;
  std::vector<CXPlayer*>& row = m_vecRow[side];
  if (m_bRowSorted[side]) return row;
  row.clear();
  for (CXObj* obj : m_listType[group])
    if (CXPlayer* unit = obj->AsPlayer()) row.push_back(unit);
  std::stable_sort(row.begin(), row.end(), [](const CXPlayer* a, const CXPlayer* b) {
    return a->m_vTransform.x < b->m_vTransform.x;
  });
  m_bRowSorted[side] = true;
  return row;
}

CXPlayer& CXObjManager::GetFieldSender(int group, float ap) {
  if (!m_pFieldSender) m_pFieldSender = std::make_unique<CXPlayer>();
  CXPlayer& sender = *m_pFieldSender;
  std::fill(std::begin(sender.m_ppTarget), std::end(sender.m_ppTarget), nullptr);
  sender.m_iGroup = group;
  sender.m_fHP = 1;
  sender.m_fAP = ap;
  sender.m_iAttackEffect = -1;
  return sender;
}

CXShoot& CXObjManager::GetRockSender(float ap) {
  if (!m_pRockSender) m_pRockSender = std::make_unique<CXShoot>();
  CXShoot& sender = *m_pRockSender;
  std::fill(std::begin(sender.m_ppTarget), std::end(sender.m_ppTarget), nullptr);
  sender.m_iGroup = kGroupEnemyShoot;
  sender.m_iMoveState = kMovesAsBoss;
  sender.m_bDamageEnable = 0;  // a hit sent back does not release it
  sender.m_fHP = 1;
  sender.m_fAP = ap;
  return sender;
}
