#include "app/music.h"
#include "data/file_io.h"
#include "render/geometry.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/shop/shop.h"

CXRenderBattleUI::CXRenderBattleUI() {
  GetFileIO()->LoadForBattleView();
  m_pGameUI = std::make_unique<CXGameUI>();
  m_pGameUIShop = std::make_unique<CXGameUIShop>();
  m_pPopUp = std::make_unique<CXGameUIPopUp>();
  CXGeometry::Reset();
  SetFileGameID();
  SetLoadDeviceID();
  CXMusic::InitVolume();
}

void CXRenderBattleUI::Initialize() {}

void CXRenderBattleUI::SetFileGameID() {}

void CXRenderBattleUI::SetLoadDeviceID() {}

void CXRenderBattleUI::OnNetLoadGameDeviceID() {}

void CXRenderBattleUI::ResetEquipSuits() {}

void CXRenderBattleUI::ResetEquipMechanic() {}

void CXRenderBattleUI::ResetCostumeLVID() {}
