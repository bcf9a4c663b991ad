#include "ui/modes/reward_parts.h"

#include "app/mouse.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/window_parts.h"

void DrawRewardText(int font, const std::string& text, const PVRTVec2& pos, float size,
                    const PVRTVec3& tint, TextHAlignment align) {
  CXRender2D::DrawString(font, text, pos, size, tint, align, TextVAlignment::center);
}

void DrawRewardLabel(const CXButton& button, const std::string& text, const PVRTVec2& pos,
                     float size) {
  DrawRewardText(ID_FONT_REGULAR, text, pos, size * GetHeldScale(button));
}

void DrawRewardIcon(int kind, const PVRTVec2& pos, float scale) {
  const int frame = kind == GIFT_GOLD ? 3 : kind == GIFT_GEMS ? 4 : 2;
  DrawSheetFrame({ui_shop14, 7, frame, pos, scale});
}

bool IsDoublingOffered() {
  return GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() != 0 && !AdsAreOff();
}

void AskToDouble() {
  WarnIfOffline();
  ShowRewardedAd();
}

bool IsDoubled() {
  int done = 0;
  GetGameUIStage()->SetEnableAdFullReward(done);
  return done != 0;
}

void CreditReward(int kind, int amount) {
  if (kind < GIFT_GOLD || kind > GIFT_BLACKSTONE) return;
  GetBattleUI()->m_pGameUIShop->AddMoney(kind, static_cast<float>(amount));
  kind == GIFT_BLACKSTONE ? StoreSave<CXFileIOGameEquip>() : StoreSave<CXFileIOGame>();
}
