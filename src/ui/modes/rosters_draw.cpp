#include "render/render_desc.h"
#include "ui/battle/scene.h"

void CXGameUIScene::OnDrawGamePVPPlayers(XGameVSPlayer (* /*table*/)[128], int /*slot*/,
                                         const PVRTVec3& /*position*/, const PVRTVec3& /*spare*/,
                                         const PVRTVec3& /*scale*/, int& /*count*/, int /*limit*/,
                                         const XRenderDESC* /*look*/) {}

void CXGameUIScene::OnDrawGamePVPPlayerIcon(int /*slot*/, int /*leader*/,
                                            const PVRTVec3& /*position*/, const PVRTVec3& /*spare*/,
                                            const PVRTVec3& /*scale*/, XRenderDESC /*desc*/) {}
