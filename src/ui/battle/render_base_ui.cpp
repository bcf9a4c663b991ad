#include "ui/battle/render_base_ui.h"

#include "app/game_in_buy.h"
#include "app/systems.h"
#include "render/sprite.h"

CXRenderBaseUI::~CXRenderBaseUI() {
  if (CXGameInBuy* bridge = CXGameInBuy::GetInstPtr()) bridge->OnVisibleAdView(0);
}

int CXRenderBaseUI::OnLoadingTexture(int sheetCount) {
  if (m_bEnable == 0) return 0;
  return GetGames()->m_pXSprite->OnLoading(sheetCount);
}

void CXRenderDebugTest::MessageBoxEXC(const std::string&) {}
