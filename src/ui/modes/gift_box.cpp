#include <algorithm>
#include <cstdint>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/battle/scene.h"
#include "ui/shop/shop.h"

namespace {

constexpr int kBoxSize = 50;

// Lines of the texts
constexpr int kTexts = 1, kBoxIsFull = 10, kEnjoy = 18;
constexpr int kAmounts[] = {11, 12, 13};                      // by GiftKind
constexpr int kOrigins[] = {15, 16, 19, 20, 23, 46, 16, 47};  // by m_iGiftType

// A gift for which the box has no place
void Pay(const XGameUIGift& gift) {
  const int kind = gift.m_iGiftKind;
  if (gift.m_iGiftUse == 0 || kind < GIFT_GOLD || kind > GIFT_BLACKSTONE) return;
  CXRenderBattleUI& root = *GetBattleUI();
  const int origin = std::clamp(gift.m_iGiftType, 0, static_cast<int>(std::size(kOrigins)) - 1);
  const auto shown = static_cast<uint64_t>(std::max(gift.m_iGiftAmount, 0));
  root.AddNotice(GameText(kTexts, kOrigins[origin]) + "\n" + GameText(kTexts, kAmounts[kind]) +
                 CXSystemFiles::GetComma(shown) + "\n" + GameText(kTexts, kEnjoy));
  root.m_pGameUIShop->AddMoney(kind, static_cast<float>(gift.m_iGiftAmount));
  if (kind == GIFT_BLACKSTONE) {
    StoreSave<CXFileIOGameEquip>();
  } else {
    StoreSave<CXFileIOGame>();
    StoreSave<CXFileIOGameExt>();
  }
}

}  // namespace

// Takes the gifts that have arrived into the save. Whoever brings one that can't come again calls
// this at once; the others wait for the next frame of the gift box.
void CXGameUIScene::OnSetGameGift() {
  auto& arrived = Registry().m_pvXGameUIGift;
  if (arrived.empty()) return;
  LoadSave<CXFileIOGameGift>();
  XFileGameGift* const box = GetSave<CXFileIOGameGift>()->m_XFileGameGift;
  const auto isUsed = [](const XFileGameGift& gift) { return gift.m_iGiftUse != 0; };
  const auto total = std::count_if(box, box + kBoxSize, isUsed) + std::ssize(arrived);

  // The box opens by itself, but not for what waited on the server when the game started.
  if (m_iGameServerGift == 0) {
    m_iGameServerGiftWait = m_bGameServerGiftHold != 0 ? 0 : std::max(m_iGameServerGiftWait, 1);
    m_bGameServerGiftHold = 0;
  }

  if (total > kBoxSize) {
    GetBattleUI()->AddNotice(GameText(kTexts, kBoxIsFull));
    for (const auto& gift : arrived) Pay(*gift);
  } else {
    for (int place = 0; place < kBoxSize; ++place) {
      if (isUsed(box[place])) continue;
      const auto next = std::find_if(arrived.begin(), arrived.end(), [&](const auto& gift) {
        return isUsed(*gift) && gift->m_iGiftStored == 0;
      });
      if (next == arrived.end()) break;
      (*next)->m_iGiftStored = 1;
      box[place] = **next;
      box[place].bNew = 1;
      platform::log("XFileIO->m_pXFileIOGameGift, %d", place);
    }
  }
  StoreSave<CXFileIOGameGift>();
  Registry().ReleaseGameUIGift();
  SendNow(120);
}
