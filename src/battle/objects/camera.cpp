#include "battle/objects/camera.h"

void CXCamera::OnTransform() {}

void CXCamera::OnMove() {}

bool CXCamera::IsPanEnd(float /*distance*/) const { return {}; }

void CXCamera::StartSecondLeg() {}

void CXCamera::EndPan() {}
