#pragma once

#include <memory>

#include "battle/cool_time.h"
#include "battle/structures/box.h"

class CXButton;

enum FieldButtonKind {
  kButtonWeapon1 = 1,
  kButtonWeapon2 = 2,
  kButtonAdvance = 3,
  kButtonRetreat = 4,
};

// A button on the field that gives its battle ship (ID_TARGET_LINK) an order. Computer sides press
// theirs in the drawing pass.
class CXUIButton : public CXBox {
 public:
  CXUIButton();
  ~CXUIButton() override;

  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override {}
  void OnCheck() override;
  void Initialize() override;
  void OnMove() override;

  void SetGroupBase(int side);
  void OnDrawButton();
  void OnTouch();
  int GetBattleGunCount();
  void Press();

  std::unique_ptr<CXButton> m_pXButton;
  XCoolTimeAttack m_XCoolTimeAttack;
  int m_iButtonKind = 0;
  int m_iButtonPrice = 0;
  int m_bCoolTimeFull = 0;
  int m_iBlinkTick = 0;
  int m_bGroupBase = 0;  // belongs to a computer side
  int m_iGroupBase = 0;  // side 0 to 5
};
