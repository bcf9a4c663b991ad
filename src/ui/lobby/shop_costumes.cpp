#include <algorithm>

#include "render/sprite_sheet.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/scene.h"

// The textures of the costumes that a shop shows, by hero and costume.

namespace {

int Key(int hero, int costume) { return costume + 2 * hero; }

}  // namespace

void CXGameUIScene::CreateShopCostumeVxSprite(int hero, int costume) {
  const std::string name = SheetName("costume", hero + 1) + SheetName("_", costume + 1);
  if (VXSPRITE* sheet = LoadOwnSheet(name, "", Key(hero, costume)))
    m_vecShopCostume.push_back(sheet);
}

void CXGameUIScene::ResetShopCostumeVxSprite(int hero, int costume) {
  const auto sheet =
      std::find_if(m_vecShopCostume.begin(), m_vecShopCostume.end(),
                   [&](const VXSPRITE* entry) { return entry->iIndex == Key(hero, costume); });
  if (sheet == m_vecShopCostume.end()) return;
  FreeOwnSheet(*sheet);
  m_vecShopCostume.erase(sheet);
}

void CXGameUIScene::ReleaseShopCostumeVxSprite() {
  for (VXSPRITE* sheet : m_vecShopCostume) FreeOwnSheet(sheet);
  m_vecShopCostume.clear();
}

// Whoever took the sheets over frees them.
void CXGameUIScene::EraseShopCostumeVxSprite() { m_vecShopCostume.clear(); }
