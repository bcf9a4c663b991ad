#include "battle/objects/render_camera.h"

void CXRenderCamera::OnTransform() {}

void CXRenderCamera::OnMoveCamera() {}

void CXRenderCamera::OnCheckWorld() {}

void CXRenderCamera::SetCamera(CXObj* /*obj*/) {}

void CXRenderCamera::SetMainCamera(CXObj* /*obj*/, int /*slot*/) {}

void CXRenderCamera::SetCamZoom(const PVRTVec3& /*zoom*/, CXObj* /*obj*/) {}

void CXRenderCamera::SetCamZoomDelta(const PVRTVec3& /*rates*/) {}

void CXRenderCamera::ResetCamZoom() {}

void CXRenderCamera::ResetCamSaved() {}

void CXRenderCamera::SetCamShake(int /*ticks*/, const PVRTVec3& /*amplitude*/) {}

void CXRenderCamera::SetDeviceVibrate(float /*seconds*/) {}

bool CXRenderCamera::GetCameraGroup(int /*group*/) const { return false; }
