#include "ui/battle/scene.h"

#include "app/mouse.h"
#include "net/opponent_record.h"
#include "ui/battle/create_button.h"
#include "ui/battle/item.h"
#include "ui/battle/item_cool_time.h"
#include "ui/lobby/mini_shop.h"
#include "ui/modes/campaign_buildings.h"

PVRTVec3 XCampaignState::m_svCampaignMapPos{568, 320, 0};

CXGameUIScene::CXGameUIScene()
    {
  m_pButtons = std::make_unique<CXButton[]>(kButtons);
  m_pXGameUIItemManager = std::make_unique<CXGameUIItemManager>();
  m_pXGameUIItemCoolTimeManager = std::make_unique<CXGameUIItemCoolTimeManager>();
  SetModeStageArea();
}

CXGameUIScene::~CXGameUIScene() = default;

VXSPRITE* CXGameUIScene::GetSheet(int) { return nullptr; }

void CXGameUIScene::Initialize() {}

void CXGameUIScene::OnTransform() {}

void CXGameUIScene::OnRender2D() {}

void CXGameUIScene::OnMove() {}

void CXGameUIScene::OnCheck() {}

void CXGameUIScene::OnDraw() {}

int CXGameUIScene::IsOpenMenuForPause() { return 0; }

int CXGameUIScene::IsOpenMenuForBattle() { return 0; }

int CXGameUIScene::IsOpenBattleMenuWindow() { return 0; }

void CXGameUIScene::ReleaseBattleCreateButton() {}

void CXGameUIScene::ReleaseBattleMiniShop() {}

void CXGameUIScene::ReleaseBattleVxSprite() {}

void CXGameUIScene::ReleaseSuitsVxSprite() {}

void CXGameUIScene::ReleaseBattleShipVxSprite() {}

void CXGameUIScene::ReleasePlayerVxSprite() {}
