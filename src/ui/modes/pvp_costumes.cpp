#include "ui/battle/scene.h"

void CXGameUIScene::CreatePVPCostumeList(int /*hero*/, int /*costume*/) {}

void CXGameUIScene::ReleasePVPCostumeList() {}

void CXGameUIScene::ErasePVPCostumeList() {}

void CXGameUIScene::GetPVPCostumeList(XRenderDESC& /*desc*/, int /*hero*/, int /*costume*/,
                                      VXSPRITE*& /*sheet*/) {}
