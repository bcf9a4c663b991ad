#include "ui/shop/factory_pack.h"

#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "data/save_together.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/window_parts.h"

const std::array<XFactoryPackItem, 10> kFactoryPackItems = {{{kFactoryLife, 0},
                                                             {kFactoryAttack, 0},
                                                             {kFactorySkill, 0},
                                                             {kFactoryDoubleGold, 0},
                                                             {kFactoryShieldBreaker, 0},
                                                             {kFactoryThaw, 0},
                                                             {kFactoryRadar, 0},
                                                             {kFactoryMinerals, 1},
                                                             {kFactoryRevival, 1},
                                                             {kFactoryMeteor, 2}}};

void GrantFactoryPack(bool gift) {
  for (const XFactoryPackItem& row : kFactoryPackItems)
    GetBattleUI()->m_pGameUIShop->AddFactoryItem(row.iItem,
                                                 kFactoryPackCounts[gift ? 0 : 1][row.iCount]);
}

bool IsFactoryGiftLeft() {
  return GetSave<CXFileIOOptionsExt>()->m_iFactoryPackClaimed == 0 && !AdsAreOff();
}

void AskFactoryGift() {
  if (!WarnIfOffline()) StartAd();
}

void PayFactoryGift() {
  int& claimed = GetSave<CXFileIOOptionsExt>()->m_iFactoryPackClaimed;
  if (claimed != 0 || !TakeAd()) return;
  const XSaveTogether together;
  GrantFactoryPack(true);
  claimed = 1;
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  GetBattleUI()->m_pGameUIShop->OpenFactory();
  GetBattleUI()->AddNotice(GameText(kTextButtons, 20));
}
