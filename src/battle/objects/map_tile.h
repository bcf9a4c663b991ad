#pragma once

#include "battle/units/player.h"

// One cell of the stage map that units walk on or that means something to them.
class CXMapTile : public CXPlayer {
 public:
  CXMapTile();

  void OnTransform() override;
  void OnRender2D() override;
  void OnAnimation() override {}
  void SetMotion(int motion) override { CXObj::SetMotion(motion); }
  void Initialize() override;
  void OnVector() override { GetVector(); }

  int m_iAttribute = 0;  // CXIDMap
  int m_iInvisible = 0;  // 1: not drawn
};
