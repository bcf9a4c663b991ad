#include <algorithm>
#include <utility>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_singletons.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"

namespace {

// Lines of the texts
constexpr int kBoxIsFull = 10, kEnjoy = 18;
constexpr int kAmounts[] = {11, 12, 13};  // by GiftKind

// A gift for which the box has no place
void Pay(const XGameUIGift& gift) {
  const int kind = gift.m_iGiftKind;
  if (gift.m_iGiftUse == 0 || kind < GIFT_GOLD || kind > GIFT_BLACKSTONE) return;
  CXRenderBattleUI& root = *GetBattleUI();
  root.AddNotice(GetGiftOrigin(gift) + "\n" + GameText(kTextButtons, kAmounts[kind]) +
                 CXSystemFiles::GetComma(gift.m_iGiftAmount) + "\n" +
                 GameText(kTextButtons, kEnjoy));
  root.m_pGameUIShop->AddMoney(kind, static_cast<float>(gift.m_iGiftAmount));
  if (kind == GIFT_BLACKSTONE) {
    StoreSave<CXFileIOGameEquip>();
  } else {
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
  }
}

}  // namespace

std::span<XFileGameGift> GetGiftPlaces() {
  constexpr size_t kPlaces = 50;
  return std::span(GetSave<CXFileIOGameGift>()->m_XFileGameGift).first(kPlaces);
}

XFileGameGift* FindFreeGiftPlace() {
  for (XFileGameGift& place : GetGiftPlaces())
    if (place.m_iGiftUse == 0) return &place;
  return nullptr;
}

int CountGifts() {
  return static_cast<int>(std::ranges::count_if(
      GetGiftPlaces(), [](const XFileGameGift& gift) { return gift.m_iGiftUse != 0; }));
}

std::string GetGiftOrigin(const XFileGameGift& gift) {
  constexpr int kOrigins[] = {15, 16, 19, 20, 23, 46, 16, 47};  // by m_iGiftType
  return GameText(kTextButtons, kOrigins[std::clamp(gift.m_iGiftType, 0, 7)]);
}

// Takes the gifts that have arrived into the save. Whoever brings one that can't come again calls
// this at once; the others wait for the next frame of the gift box.
void CXGameUIScene::OnSetGameGift() {
  auto& arrived = Registry().m_pvXGameUIGift;
  if (arrived.empty()) return;
  LoadSave<CXFileIOGameGift>();
  const auto places = GetGiftPlaces();

  // The box opens by itself, but not for what waited on the server when the game started.
  if (m_iGameServerGift == 0) {
    m_iGameServerGiftWait = m_bGameServerGiftHold != 0 ? 0 : std::max(m_iGameServerGiftWait, 1);
    m_bGameServerGiftHold = 0;
  }

  if (static_cast<size_t>(CountGifts()) + arrived.size() > places.size()) {
    GetBattleUI()->AddNotice(GameText(kTextButtons, kBoxIsFull));
    for (const auto& gift : arrived) Pay(*gift);
  } else {
    for (const auto& gift : arrived) {
      if (gift->m_iGiftUse == 0 || std::exchange(gift->m_iGiftStored, 1) != 0) continue;
      XFileGameGift& place = *FindFreeGiftPlace();
      place = *gift;
      place.bNew = 1;
      platform::log("XFileIO->m_pXFileIOGameGift, %td", &place - places.data());
    }
  }
  StoreSave<CXFileIOGameGift>();
  Registry().ReleaseGameUIGift();
  SendNow(kPostCopy);
}
