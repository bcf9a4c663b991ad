#include "data/constants.h"
#include "data/game_params.h"
#include "data/item_prices.h"
#include "data/unit_families.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/offers.h"
#include "ui/shop/shop.h"
#include "ui/widgets/unit_icon.h"

namespace {

// Heroes for dollars that can be had now are lighter.
bool IsInStore(int hero) {
  return static_cast<int>(GetItemPrice(kUnitFamilies[kHeroes].iFirstCard + hero).fDollars) != 0 &&
         Params().GetClearedStages() >= GetDrawStageBuy(hero);
}

void TintMissing(int family, int index, XRenderDESC& desc) {
  constexpr int kKeepSteps = 3;
  desc.m_iRenderMode = desc.m_iModuleMode = kRenderTinted;
  desc.m_vColor = g_vTintMid;
  if (family == kHeroes) {
    desc.m_iModulePolicy = kKeepSteps;
    if (IsInStore(index)) desc.m_vColor = g_vTintLight;
  }
  if (GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0) desc.m_vColor = g_vTintDark;
}

}  // namespace

void CXGameUIBattleMiniShop::DrawRenderPlayer(int family, int index, const PVRTVec3& pos,
                                              const PVRTVec3& scale, XRenderDESC desc,
                                              VXSPRITE* sheet) const {
  if (GetUnitLevel(family, index).bBuy == 0) TintMissing(family, index, desc);
  XUnitIcon figure;
  figure.iFamily = family;
  figure.iUnit = index;
  figure.iTick = m_iCurTick;
  figure.bKeepColour = true;
  figure.pSprite = sheet;
  DrawUnitIcon(figure, pos, scale, desc);
}
