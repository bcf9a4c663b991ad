#include "ui/shop/card_texts.h"

#include "app/system_basic.h"
#include "data/game_params.h"
#include "data/remaining_time.h"
#include "ui/battle/battle_ui.h"
#include "ui/shop/shop.h"

std::string GetProductPrice(int product) {
  std::string name, price;
  CXGameUIParams::SetNameOrderID(product, name, price);
  GetBattleUI()->m_pGameUIShop->SetCountryCost(price);
  return price;
}

std::string GetTimeText(int seconds) { return GetHoursText(seconds, " : "); }

std::string GetAdsLeftText(int ads) { return GameText(kTextShop, 8) + ": " + std::to_string(ads); }

XRenderDESC GetGreyedDesc() {
  XRenderDESC desc;
  desc.m_iRenderMode = kRenderTinted;
  desc.m_vColor = {0.75f, 0.75f, 0.75f, 0.75f};
  return desc;
}
