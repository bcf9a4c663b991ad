#pragma once

#include "battle/objects/obj.h"

// One piece of a background row. A piece that falls behind is moved, or made anew, at the far end
// of its row.
class CXBackGnd : public CXObj {
 public:
  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override;
  void OnCheck() override;

  void SetSpriteBackGnd();  // after the creator has placed the piece
  void SetCollideBox();

  int m_iBackGndIndex = 0;
  int m_iBackGndMotion = 0;

 private:
  void OnCheckBaseRow();
  float OnScrollDown(float y);
  void MoveAhead();
  void WrapRow(float centreY);
};
