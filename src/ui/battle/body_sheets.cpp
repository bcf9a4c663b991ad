#include "ui/battle/stage.h"

int CXGameUIStage::IsSpritePlayerIDBody01(int /*id*/) { return 0; }

int CXGameUIStage::IsSpritePlayerIDBody02(int /*id*/) { return 0; }

int CXGameUIStage::IsSpritePlayerIDBody101(int /*id*/) { return 0; }

int CXGameUIStage::IsSpritePlayerIDBody201(int /*id*/) { return 0; }

int CXGameUIStage::IsSpritePlayerIDBody301(int /*id*/) { return 0; }

int CXGameUIStage::IsSpritePlayerIDFace(int /*id*/) { return 0; }

VXSPRITE*CXGameUIStage::GetSpritePlayerBodyID(int /*id*/) { return nullptr; }

void CXGameUIStage::CreateSpritePlayerBodyID() {}

void CXGameUIStage::ReleaseSpritePlayerBodyID() {}
