#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "battle/units/children.h"

// Things that fall to the ground: a carried object, coins and minerals.

namespace {

constexpr int kCrate = 428;

// How a unit gets rid of what it carries; the motions that ask for it.
constexpr int kVanish = 6, kThrowForward = 115, kPutDown = 138;

void ThrowForward(CXPlayer& unit, CXBox& crate) {
  crate.m_bMoveEnable = 0;
  crate.m_vSpin.z = -40;
  crate.m_vDelta.x = -10 * unit.GetRotateY();
  unit.m_XObjectState.iID = -1;
  unit.SetMotion(1);
}

void PutDown(const CXPlayer& unit, CXBox& crate) {
  crate.m_vDelta.x = 0;
  const float beside = (unit.m_vCollide.x + crate.m_vCollide.x) / 2 + 10;
  crate.m_vTransform.x = unit.m_vTransform.x + beside * crate.GetRotateY();
  crate.m_vTransform.y = unit.m_vTransform.y;
  crate.m_vSpin.z = 0;
  crate.m_fJumpUp = 0;
  crate.m_fJumpDown = 180;
}

CXBox* LetGo(CXPlayer& unit, int way) {
  CXBox* crate = CXCreateObj::SetBox(kCrate);
  if (crate == nullptr) return nullptr;
  crate->m_vTransform = unit.m_vTransform + PVRTVec3{0, -unit.m_vCollide.y / 2, -0.1f};
  FaceLike(*crate, unit);
  crate->m_vSpin.z = 60;
  crate->m_XObjectState = unit.m_XObjectState;
  crate->m_fJumpUp = 1;
  crate->m_vDelta.x = 20 * unit.GetRotateY();
  crate->SetMotion(unit.m_XObjectState.iID);
  if (way == kPutDown) PutDown(unit, *crate);
  if (way == kThrowForward || unit.m_XObjectState.fHP == 0) ThrowForward(unit, *crate);
  return crate;
}

// Where coins come out: units give them from their middle, structures all over.
PVRTVec3 RollPlace(const CXPlayer& unit) {
  if (unit.IsGroupPlayer()) {
    float x = 0, y = 0, width = 0, height = 0;
    unit.SetTypeCollide(x, y, width, height);
    return {0, -height / 2, -0.05f};
  }
  PVRTVec4 area{-unit.m_vCollide.x / 2, -unit.m_vCollide.y, unit.m_vCollide.x, unit.m_vCollide.y};
  for (const PVRTVec4& rect : unit.m_vAttackRect) {
    if (rect.z == 0 || rect.w == 0) continue;
    area = rect;
    if (unit.m_XRenderDESC.m_iFlip != 0) area.x = -rect.x - rect.z;
  }
  return {area.x + static_cast<float>(RandomBelow(static_cast<int>(area.z))),
          area.y + static_cast<float>(RandomBelow(static_cast<int>(area.w))), -0.05f};
}

// Heaps of coins and minerals
struct Heap {
  int type;
  float value;
  float size;  // 0: as the factory makes it
};
constexpr Heap kHeaps[] = {{623, 20, 0},  {623, 50, 1},  {623, 70, 1},
                           {625, 100, 0}, {626, 200, 1}, {627, 300, 1.5f}};

}  // namespace

void Hop(CXPlayer& item) {
  item.m_fJumpUp = static_cast<float>(2 + RandomBelow(10));
  item.m_vJumpStep.y = static_cast<float>(10 + RandomBelow(10));
  item.m_vSpeed.y = static_cast<float>(10 + RandomBelow(10));
}

float RollDrift() { return 0.1f * static_cast<float>(RandomBelow(51)) - 3; }

CXPlayer* DropCarriedObject(const ChildOrder& order) {
  CXPlayer& unit = order.unit;
  XObjectState& carried = unit.m_XObjectState;
  if (order.record == nullptr || carried.iID < 0) return nullptr;
  const int way = order.record->m_iParam;
  CXBox* crate = nullptr;
  if (way == kVanish) {
    carried.fHP = 0;
  } else {
    const float damage = unit.m_iGroup == kGroupEnemy ? 0 : order.record->m_fAP;
    carried.fHP = std::max(carried.fHP - damage, 0.0f);
    unit.m_vJumpStep.y = 0;
    if (way == 0 && carried.fHP > 0) return nullptr;
    crate = LetGo(unit, way);
  }
  unit.OnCreateID(kChildCarriedHP);
  unit.m_iAttackID = 0;
  carried.Reset();
  return crate;
}

// Ids 46 to 48
CXPlayer* CreateCoin(const ChildOrder& order) {
  const CXPlayer& unit = order.unit;
  if (order.record == nullptr) return nullptr;
  CXPlayer* coin = CXCreateObj::SetPlayer(order.id + 573);
  if (coin == nullptr) return nullptr;
  coin->m_vTransform = unit.m_vTransform + RollPlace(unit);
  coin->SetMotion(0);
  coin->m_vDelta.x =
      static_cast<float>(1 - order.record->m_iParam) * 0.5f + RollDrift() + unit.m_vDelta.x * 0.1f;
  Hop(*coin);
  coin->m_fHP = std::clamp(unit.m_fFullHP / 200, 5.0f, 50.0f);
  if (order.id == kChildSmallCoin) coin->m_vScale *= 0.4f;
  return coin;
}

// Ids 49 to 54: as many as the record says
CXPlayer* CreateCoins(const ChildOrder& order) {
  if (order.record == nullptr) return nullptr;
  const Heap& heap = kHeaps[order.id - kChildCoins];
  CXPlayer* item = nullptr;
  for (int i = 0; i < order.record->m_iParam; ++i) {
    item = CXCreateObj::SetPlayer(heap.type);
    if (item == nullptr) return nullptr;
    item->m_vTransform = order.unit.m_vTransform + PVRTVec3{0, 0, -0.05f};
    item->SetMotion(0);
    Hop(*item);
    item->m_fHP = heap.value;
    if (heap.size == 0) continue;
    item->m_vScale = {heap.size, heap.size, heap.size};
    item->m_vCollide = {54 * heap.size, 54 * heap.size, 0};
  }
  return item;
}
