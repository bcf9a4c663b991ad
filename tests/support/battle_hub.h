#pragma once

#include <memory>

#include "app/game_in_buy.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "support/hidden_game.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"

// A new player in the hub: fresh saves, the shared state, and a battle view's UI without sheets,
// camera and field.
class BattleHub {
 public:
  BattleHub() {
    CXPoweredBy::Create<CXGameInBuy>();
    CXSystemBasic* basic = CXPoweredBy::Create<CXSystemBasic>();
    for (int kind = 1; kind <= 3; ++kind) basic->Create(kind);
    params = CXPoweredBy::Create<CXGameUIParams>();
    singletons = CXPoweredBy::Create<CXGameUISingletons>();
    CXPoweredBy::Create<CXGameUIPlayType>();
    CXPoweredBy::Create<CXSystems>()->Create(CXSystems::kBattleUI);
    ui = GetBattleUI();
    scene = GetGameUIScene();
    shop = ui->m_pGameUIShop.get();
  }

  ~BattleHub() {
    CXPoweredBy::Release<CXSystems>();
    CXPoweredBy::Release<CXGameUIPlayType>();
    CXPoweredBy::Release<CXGameUISingletons>();
    CXPoweredBy::Release<CXGameUIParams>();
    CXPoweredBy::Release<CXSystemBasic>();
    CXPoweredBy::Release<CXGameInBuy>();
  }

  HiddenGame game;
  CXGameUIParams* params;
  CXGameUISingletons* singletons;
  CXRenderBattleUI* ui;
  CXGameUIScene* scene;
  CXGameUIShop* shop;
};
