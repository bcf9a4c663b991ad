#include "ui/widgets/shown_screen.h"

#include <algorithm>
#include <initializer_list>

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

std::uint64_t GetShownScreen() {
  constexpr std::uint64_t kMix = 1000003;
  const CXGameUIScene& scene = *GetGameUIScene();
  const CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  const CXGameUIPopUp* question = FindQuestion();
  const CXGameUIStage& stage = *GetGameUIStage();
  std::uint64_t screen = scene.GetOpenWindows().to_ullong();
  for (const int part : std::initializer_list<int>{
           shop.m_iShopTab, shop.m_iOptionOpen != 0, shop.m_iEventPackOpen != 0,
           static_cast<int>(GetColonyStep(scene)), scene.m_bPause != 0, stage.m_iResultTick != 0,
           stage.m_iGameOverTick >= kDefeatButtonsFrom,
           question != nullptr ? static_cast<int>(question->m_uNumber) : 0})
    screen = screen * kMix + static_cast<std::uint64_t>(part);
  return screen;
}
