#include "battle/structures/shoot.h"

CXShoot::CXShoot() {
  m_iTypeCollide = 2;
  m_bCollideBox = 1;
  m_bBoxCollideShot = 1;
  m_bAppear = 0;
  m_bDeltaMax = 0;
}

void CXShoot::OnTransform() {}

void CXShoot::OnRender2D() {}

void CXShoot::OnAnimation() {}

void CXShoot::Initialize() {}

void CXShoot::OnMove() {}

void CXShoot::SetInitialAlpha(int /*limit*/) {}

void CXShoot::SetDeleteAlpha(int /*kind*/) {}
