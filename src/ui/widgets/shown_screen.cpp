#include "ui/widgets/shown_screen.h"

#include <algorithm>

#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

const CXGameUIPopUp* FindQuestion() {
  const CXRenderBattleUI* root = GetBattleUI();
  if (root == nullptr) return nullptr;
  const auto found = std::find_if(root->m_vecPopUp.rbegin(), root->m_vecPopUp.rend(),
                                  [](const auto& popup) { return popup->HasButtons(); });
  return found != root->m_vecPopUp.rend() ? found->get() : nullptr;
}

std::size_t GetShownScreen() {
  constexpr std::size_t kMix = 1000003;
  const CXGameUIScene& scene = *GetGameUIScene();
  const CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  const CXGameUIPopUp* question = FindQuestion();
  const CXGameUIStage& stage = *GetGameUIStage();
  std::size_t screen = 0;
  for (const std::size_t part :
       {static_cast<std::size_t>(scene.GetOpenWindows().to_ullong()),
        static_cast<std::size_t>(shop.m_iShopTab),
        static_cast<std::size_t>(shop.m_iOptionOpen != 0),
        static_cast<std::size_t>(shop.m_iEventPackOpen != 0),
        static_cast<std::size_t>(GetColonyStep(scene)),
        static_cast<std::size_t>(scene.m_bPause != 0),
        static_cast<std::size_t>(stage.m_iResultTick != 0),
        static_cast<std::size_t>(stage.m_iGameOverTick >= kDefeatButtonsFrom),
        question != nullptr ? question->m_uNumber : 0})
    screen = screen * kMix + part;
  return screen;
}
