#include "ui/lobby/elements/payment.h"

#include <algorithm>
#include <cmath>

#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "net/network.h"
#include "net/requests.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/offers.h"
#include "ui/shop/shop.h"

namespace {

constexpr int kGoldValue = 247, kGemsValue = 251;

// Saved amounts have fractions, which buy nothing. What is no amount counts as nothing.
float Left(float saved, int price) {
  return saved > 0 ? std::max(std::floor(saved) - static_cast<float>(price), 0.0f) : 0;
}

int Whole(float amount) { return static_cast<int>(std::clamp(amount, 0.0f, 2e9f)); }

}  // namespace

bool AskBeforePurchase(XElementStep& step, int item, int popup, float dollars) {
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  if (step.bConfirmed || shop.m_iWaitInAppElementID == item) return false;
  if (dollars != 0) shop.m_iWaitInAppIndex = GetSendInAppID(dollars);
  shop.m_iWaitInAppElementID = item;
  CXMusic::OnPlayWave(kWaveSelect);
  GetBattleUI()->Ask(popup, GameText(kTextReminders, 11), 3);
  return true;
}

bool AskBeforeSpecial(XElementStep& step, int item, int popup) {
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  CXMusic::OnPlayWave(kWaveSelect);
  if (step.bConfirmed || shop.m_iLastAskElementID == item) return false;
  shop.m_iLastAskElementID = item;
  GetBattleUI()->Ask(popup, GameText(kTextReminders, 11), 3);
  return true;
}

void TellAfterBattle(const XElementStep& step) {
  int& told = GetSave<CXFileIOOptionsExt>()->m_iFactoryNotice;
  if (step.scene.m_iBattleTick == 0 || told != 0) return;
  GetBattleUI()->AddToast(GameText(kTextRefusals, 7));
  told = 1;
  StoreSave<CXFileIOOptionsExt>();
}

bool HasGems(const XElementStep& step, const XItemOffer& offer) {
  if (step.uGems >= static_cast<std::uint64_t>(offer.iGems)) return true;
  GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGems);
  return false;
}

bool HasMoney(const XElementStep& step, const XItemOffer& offer) {
  if (!HasGems(step, offer)) return false;
  if (step.uGold >= static_cast<std::uint64_t>(offer.iGold)) return true;
  GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGold);
  CXMusic::OnPlayWave(kWaveConfirm);
  return false;
}

void Pay(const XItemOffer& offer) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  if (offer.iGold != 0) game.m_fGold = Left(game.m_fGold, offer.iGold);
  if (offer.iGems != 0) game.m_fGems = Left(game.m_fGems, offer.iGems);
  StoreSave<CXFileIOGame>();
  CXMusic::OnPlayWave(kWaveConfirm);
  ReportValue(kGoldValue, Whole(game.m_fGold));
  ReportValue(kGemsValue, Whole(game.m_fGems));
  SendNow(kPostCopy);
}

void ReportValue(int selector, int value) {
  CXSystemBasic::GetInstPtr()->m_pXGameServer->OnSendGameServer(kDBUpdateUserInfo02, selector,
                                                                value);
}
