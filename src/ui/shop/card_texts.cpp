#include "ui/shop/card_texts.h"

#include <cstdio>

#include "app/system_basic.h"
#include "data/game_params.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/shop/shop.h"

std::string GetProductPrice(int product) {
  std::string name, price;
  CXGameUIParams::SetNameOrderID(product, name, price);
  GetBattleUI()->m_pGameUIShop->SetCountryCost(price);
  return price;
}

std::string GetTimeText(int seconds) {
  char text[48];
  std::snprintf(text, sizeof text, "%02d : %02d : %02d", seconds / 3600, seconds / 60 % 60,
                seconds % 60);
  return text;
}

std::string GetAdsLeftText(int ads) {
  return GameText(CXGameUIShop::kTexts, 8) + ": " + std::to_string(ads);
}

XRenderDESC GetGreyedDesc() {
  XRenderDESC desc;
  desc.m_iRenderMode = 2;
  desc.m_vColor = {0.75f, 0.75f, 0.75f, 0.75f};
  return desc;
}
