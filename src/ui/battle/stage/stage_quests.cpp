#include <algorithm>
#include <string>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/quests.h"
#include "ui/battle/stage/stage.h"

const XGameQuestGoal g_XGameQuestGoals[kQuestGoals] = {
    {"Kill The Zombies", 0, {{"Zombies x 100", 100, 0, 1000}}},
    {"Destroy The Objects", 1, {{"Objects x 50", 50, 3, 0}}},
    {"Stage Clear", 2, {{"Stage x 3", 3, 3, 0}}},
    {"Kill The Zombies",
     3,
     {{"Zombies x 300", 300, 0, 1000},
      {"Zombies x 2,500", 2500, 0, 3000},
      {"Zombies x 100,000", 100000, 0, 15000}}},
    {"Destroy The Objects",
     4,
     {{"Objects x 100", 100, 5, 0},
      {"Objects x 500", 500, 10, 0},
      {"Objects x 1,500", 1500, 30, 0}}},
    {"Stage Clear",
     5,
     {{"Stage x 10", 10, 0, 1000},
      {"Stage x 100", 100, 0, 5000},
      {"Stage x 1,000", 1000, 0, 25000}}},
    {"Guard Count",
     6,
     {{"Guard x 500", 500, 0, 2000},
      {"Guard x 3,000", 3000, 0, 5000},
      {"Guard x 15,000", 15000, 0, 10000}}},
    {"Big Gold Count",
     7,
     {{"Big Gold x 100", 100, 0, 500},
      {"Big Gold x 5,000", 5000, 0, 2500},
      {"Big Gold x 50,000", 50000, 0, 10000}}},
    {"Dead Count",
     8,
     {{"Dead x 20", 20, 0, 500}, {"Dead x 300", 300, 0, 2500}, {"Dead x 1,500", 1500, 0, 10000}}},
    {"Fall Down Dead",
     9,
     {{"Dead x 5", 5, 0, 500}, {"Dead x 25", 25, 0, 2500}, {"Dead x 250", 250, 0, 10000}}},
    {"Costume Level Up",
     10,
     {{"Level x 1", 1, 3, 0}, {"Level x 10", 10, 15, 0}, {"Level x 100", 100, 50, 0}}},
    {"Enchant Count",
     11,
     {{"Enchant x 4", 4, 3, 0}, {"Enchant x 50", 50, 15, 0}, {"Enchant x 1,000", 1000, 50, 0}}},
    {"Daily Count",
     12,
     {{"Daily x 3", 3, 5, 0}, {"Daily x 10", 10, 25, 0}, {"Daily x 100", 100, 100, 0}}},
};

namespace {

constexpr int kSuits = 20;
constexpr int kSuitQuests = 8;  // suits 0 to 7 have the kinds 1 to 8, the others none
constexpr int kColonyBuildings = 118;

int ClearedStages() { return Params().GetClearedStages(); }

// Heroes 18 and 21 both owned and of level 20.
int HaveBothHeroes() {
  const XPlayerLevelIO* heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  const auto done = [heroes](int hero) { return heroes[hero].bBuy != 0 && heroes[hero].fLV >= 19; };
  return done(17) && done(20) ? 1 : 0;
}

int ConqueredBuildings() {
  const auto& buildings = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0];
  return static_cast<int>(std::count_if(buildings, buildings + kColonyBuildings,
                                        [](const auto& entry) { return entry.iConquered != 0; }));
}

int BestWave() {
  return std::max(CXGameUIParams::GetInstPtr()->m_iDamagedWave,
                  GetSave<CXFileIOOptionsExt>()->m_iBestDamagedWave);
}

struct SuitQuest {
  int (*value)();
  int target;
};
constexpr SuitQuest kSuitQuest[kSuitQuests] = {
    {ClearedStages, 49},
    {ClearedStages, 99},
    {ClearedStages, 149},
    {HaveBothHeroes, 1},
    {[] { return GetSave<CXFileIOOptionsExt>()->m_iPVPWin; }, 200},
    {ConqueredBuildings, 50},
    {[] { return GetSave<CXFileIOOptionsExt>()->m_iScoreCombat; }, 100000},
    {BestWave, 100000},
};

}  // namespace

void CXGameUIStage::SetGameQuest(int) {
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  for (int i = 0; i < kQuestGoals; ++i) {
    const XGameQuestGoal& goal = g_XGameQuestGoals[i];
    XGameQuestIO& quest = game.m_XQuest[goal.iSlot];
    if (quest.bCompleted != 0) continue;
    const int level = std::clamp(quest.iStep, 0, GetQuestLevels(i) - 1);
    quest.iProgress = quest.iCounter;
    if (quest.iCounter >= goal.XLevels[level].iTarget) quest.iState = 1;
  }
  StoreSave<CXFileIOGame>();
}

// Called when the inventory was saved. Its quests have no kinds, so none can move on.
void CXGameUIStage::OnSetGameQuest(int) {}

void CXGameUIStage::SetGameEquipQuest() {
  for (int suit = 0; suit < kSuits; ++suit)
    if (SetGameEquipSuitsContents(suit) != 0) SetGameEquipSuitsMessage(suit);
}

int CXGameUIStage::SetGameEquipSuitsContents(int suit) {
  if (suit < 0 || suit >= kSuitQuests) return 0;
  XGameEquipItems& record = GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit];
  if (record.bBuy != 0 || record.iQuest != 0) return 0;
  const int value = kSuitQuest[suit].value();
  if (value < kSuitQuest[suit].target) return 0;
  record.iQuest = suit + 1;
  constexpr int kBothHeroes = 3, kWave = 7;
  if (suit != kBothHeroes)
    platform::log("SetGameEquipQuest %d, %d", suit + 1,
                  suit == kWave ? CXGameUIParams::GetInstPtr()->m_iDamagedWave : value);
  return 1;
}

void CXGameUIStage::SetGameEquipSuitsMessage(int suit) {
  if (suit < 0 || suit >= kSuits) return;
  if (GetSave<CXFileIOGameEquip>()->m_XGameEquipItems[0][suit].iQuest == 0) return;
  GetBattleUI()->AddNotice(GameText(kTextAbilities, 2) + "\n" + GameText(kTextSuits, 2 * suit));
  CXGameUIScene& scene = *GetGameUIScene();
  scene.m_iMenuList = kSuitsList;
  scene.m_iMenuPowerUp = scene.m_iSuitsEquipState = scene.m_iScrollToCount = 0;
  scene.m_iSelectID[kSelectSuits] = scene.m_iLastSelectID[kSelectSuits] = kFirstSuit + suit;
  scene.m_vShopScroll[kSelectSuits] = {0, 0, 0};
  StoreSave<CXFileIOGameEquip>();
}
