#pragma once

#include "battle/structures/box.h"

// Kinds of pick-up items, in m_iBoxType. 1 to 8 are power-up items of that kind.
enum ItemKind {
  kItemGold = 0,
  kItemGem = 15,
  kItemScore = 16,
  kItemGoldBag = 17,
  kItemUnitCard = 18,
  kItemChest = 19,
};

// Steers what was won along its way to a counter on the screen. True: it has arrived.
bool FlyToCounter(CXObj& won, const PVRTVec3& counter);

// Something that lies on the field to be picked up: by the steered unit, by a tap, or by flying to
// its counter. m_fHP is its value.
class CXItem : public CXBox {
 public:
  CXItem();

  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override;
  void OnSendMessage(int message, CXObj* sender) override;
  void OnCheck() override;
  void Initialize() override;
  void OnMove() override;
  void OnAttackCollide() override;
  void OnCollideLanding(CXObj* surface) override;

  int m_iEatState = kMessageRelease;  // message 1 once a tap has reached it
  int m_bTouchEat = 0;                // may be tapped
  int m_bTrace = 0;                   // flies to the screen
  int m_bDrawCoolTime = 0;            // a unit card
  int m_iOpenCount = 0;               // a chest shakes
  int m_iSendTick = 0;                // and fades after this tick
  PVRTVec3 m_vItemCollide{0, 0, 0};

 private:
  void OnTouch();
  void OnTrace();
  void OnDrawCoolTime();
  void OnOpenChest();
  void OnTake();
};
