#include "ui/lobby/elements/mini_shop.h"

#include <algorithm>
#include <iterator>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/clock.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr float kMostMoney = 1e10f;

// Offers change four times a month: on days 1, 8, 16 and 24.
void SetOfferPeriod(CXGameUIShop& shop) {
  int month = 0, day = 0, year = 0;
  shop.GetSystemMDay(&month, &day, &year);
  constexpr int kPeriods[4][2] = {{1, 7}, {8, 15}, {16, 23}, {24, 31}};
  const auto period =
      std::find_if(std::begin(kPeriods), std::end(kPeriods),
                   [day](const int(&days)[2]) { return day >= days[0] && day <= days[1]; });
  const bool found = period != std::end(kPeriods);
  if (found) {
    shop.m_iSaleDayFrom = (*period)[0];
    shop.m_iSaleDayTo = (*period)[1];
  }
  CXGameUIParams::GetInstPtr()->m_iCashMultiple = found ? 4 : 1;
}

void CapMoney() {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGold = std::min(game.m_fGold, kMostMoney);
  game.m_fGems = std::min(game.m_fGems, kMostMoney);
  float& stones = GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  stones = std::min(stones, kMostMoney);
}

}  // namespace

CXGameUIBattleMiniShop::CXGameUIBattleMiniShop() {
  m_fPhase = 5.0f + static_cast<float>(platform::random() % 5);
  m_fDirection = static_cast<float>(2 * (platform::random() % 2) - 1);
  m_pButton = std::make_unique<CXButton[]>(kButtons);
}

CXGameUIBattleMiniShop::~CXGameUIBattleMiniShop() = default;

void CXGameUIBattleMiniShop::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXGameUIBattleMiniShop::OnRender2D() { OnDraw(); }

// The money bar brings the shop's offers and the money in order, before it is first shown.
void CXGameUIBattleMiniShop::Initialize() {
  if (m_iCurTick != 0 || m_iID != kMoneyBar) return;
  SetOfferPeriod(*GetBattleUI()->m_pGameUIShop);
  CapMoney();
}

void CXGameUIBattleMiniShop::OnCheck() {
  ++m_iCurTick;
  if (m_iRowTick != 0) ++m_iRowTick;
}

int CXGameUIBattleMiniShop::GetPlayerID(int base) const {
  for (const XUnitFamily& family : kUnitFamilies)
    if (family.iFirstSlot == base) return std::clamp(m_iSlotUnit, base, base + family.iCount - 1);
  return m_iSlotUnit;
}
