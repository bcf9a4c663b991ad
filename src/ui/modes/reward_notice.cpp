#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "net/network.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/popup.h"
#include "ui/battle/scene.h"

// The window has no picture yet: it pays at once and tells the player.
void CXGameUIScene::OnMoveGameRewardType() {
  if (m_iGameRewardOpen == 0) return;
  m_iGameRewardOpen = 0;
  if (m_iGameRewardBonus <= 0) return;
  const auto bonus = static_cast<float>(m_iGameRewardBonus);
  if (m_iGameRewardKind == 0) GetSave<CXFileIOGame>()->m_fGold += bonus;
  if (m_iGameRewardKind == 1) GetSave<CXFileIOGame>()->m_fGems += bonus;
  if (m_iGameRewardKind == 2) GetSave<CXFileIOGameEquip>()->m_fBlackStone += bonus;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameEquip>();
  if (CCNetwork* network = GetNetwork()) network->OnPost(120);
  GetBattleUI()->AddNotice(GameText(1, 20) + "\n" +
                           CXSystemFiles::GetComma(static_cast<std::uint64_t>(m_iGameRewardBonus)));
  m_iGameRewardBonus = 0;
}

void CXGameUIScene::OnDrawGameRewardType() {}

int CXGameUIScene::OnMoveConfirmLevelUp() {
  m_iConfirmLevelUp = 0;
  return 0;
}

void CXGameUIScene::OnDrawConfirmLevelUp() {}
