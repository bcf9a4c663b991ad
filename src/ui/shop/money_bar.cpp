#include <algorithm>
#include <cstdint>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr float kMostShown = 9999999999.0f;
constexpr PVRTVec3 kInformationBar{-180, 12, 0};  // where the battle's information shows the bar

bool IsMoneyBar(const CXGameUIBattleMiniShop& element) {
  return element.m_iID >= kGemsBar && element.m_iID <= kStonesBar;
}

// The small bar
struct Slot {
  int iFrame;
  int iButton;
  CXGameUIShop::Tab eTab;
  float (*amount)();
};
const Slot kSlots[3] = {
    {1, kShopGems, CXGameUIShop::kGems, [] { return GetSave<CXFileIOGame>()->m_fGems; }},
    {0, kShopGold, CXGameUIShop::kGold, [] { return GetSave<CXFileIOGame>()->m_fGold; }},
    {2, kShopStones, CXGameUIShop::kGold,
     [] { return GetSave<CXFileIOGameEquip>()->m_fBlackStone; }},
};

XSheetFrame IconOf(int slot, const PVRTVec3& pos) {
  return {ui_battle01,
          45,
          kSlots[slot].iFrame,
          {835 + 137 * static_cast<float>(slot) + pos.x, 23 + pos.y},
          0.5f};
}

// The clock of a timed shark battle stands in the same place.
bool IsCovered(const PVRTVec3& pos) {
  return pos == kInformationBar && Params().m_iGameMode == MODE_SHARK &&
         Params().m_iStageKind == MISSION_TIME;
}

std::string Amount(float saved) {
  const float shown = saved > 0 ? std::min(saved, kMostShown) : 0;
  return CXSystemFiles::GetMKFont(
      std::min<std::uint64_t>(static_cast<std::uint64_t>(shown), 9999999999u));
}

}  // namespace

void CXGameUIShop::OnMoveMiniShop() {
  const auto panels = GetGameUIScene()->m_pvShopPlayer[ID_SHOPSELECT_PANELS];
  for (CXGameUIBattleMiniShop* element : panels)
    if (IsMoneyBar(*element)) element->OnTransform();
}

void CXGameUIShop::OnDrawMiniShop() {
  for (CXGameUIBattleMiniShop* element : GetGameUIScene()->m_pvShopPlayer[ID_SHOPSELECT_PANELS])
    if (IsMoneyBar(*element)) element->OnRender2D();
}

void CXGameUIShop::MoveGameMoneyMini(const PVRTVec3& pos, const PVRTVec3& slots) {
  if (m_iShopTab != kClosed || IsCovered(pos)) return;
  for (int slot = 0; slot < 3; ++slot) {
    if (slots[slot] == 0 || !IsClicked(m_pXButton[kSlots[slot].iButton], IconOf(slot, pos)))
      continue;
    Set(kSlots[slot].eTab);
    SetEventCashEnable();
    ResetCashScroll();
    GetGameUIScene()->ResetGetColonyBonus();
    CXMusic::OnPlayWave(kWaveSelect);
    platform::log("%d. c_fDrawGameMoneyGapX, ", slot + 1);
  }
}

void CXGameUIShop::DrawGameMoneyMini(const PVRTVec3& pos, const PVRTVec3& slots) {
  if (m_iShopTab != kClosed || IsCovered(pos)) return;
  const auto font = pos == kInformationBar ? ID_FONT_BOLD : ID_FONT_BOLD_NO_OUTLINE;
  for (int slot = 0; slot < 3; ++slot) {
    if (slots[slot] == 0) continue;
    const XSheetFrame icon = IconOf(slot, pos);
    DrawSheetFrame(icon);
    const std::string amount = Amount(kSlots[slot].amount());
    CXRender2D::DrawString(font, amount, {icon.vPos.x + 2, icon.vPos.y},
                           amount.size() >= 10 ? 32 * 0.8f : 32, {1, 1, 1}, TextHAlignment::center,
                           TextVAlignment::center);
  }
}
