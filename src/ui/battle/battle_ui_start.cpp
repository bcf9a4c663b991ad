#include "ui/battle/battle_ui.h"

void CXRenderBattleUI::Initialize() {}

void CXRenderBattleUI::SetFileGameID() {}

void CXRenderBattleUI::SetLoadDeviceID() {}

void CXRenderBattleUI::OnNetLoadGameDeviceID() {}

void CXRenderBattleUI::ResetEquipSuits() {}

void CXRenderBattleUI::ResetEquipMechanic() {}

void CXRenderBattleUI::ResetCostumeLVID() {}
