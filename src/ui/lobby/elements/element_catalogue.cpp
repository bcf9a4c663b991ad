#include "ui/lobby/elements/element_catalogue.h"

#include "data/sheet_ids.h"

const XElementPlace kPanelHeaders[16] = {
    {kHeroesHeader, ui_battle09, 5, 0, {700, 462}, 1},
    {kPowerUpHeader, ui_battle06, 30, 1, {568, 470}, 1},
    {kSuitsHeader, ui_battle09, 5, 0, {673, 575}, 1},
    {kMechanicHeader, ui_battle09, 5, 0, {673, 575}, 1},
    {kToolsHeader, ui_battle09, 5, 0, {880, 560}, 1},
    {kFactoryHeader, ui_battle09, 9, 0, {964, 560}, 1},
    {kFactoryStoreButton, ui_battle09, 9, 1, {796, 560}, 1},
    {kBattleShipHeader, ui_battle09, 5, 0, {700, 540}, 1},
    {kWeaponsHeader, ui_battle06, 30, 1, {568, 470}, 1},
    // The money bar
    {kGemsBar, ui_battle01, 0, 1, {638, 27.5f}, 0.605f},
    {kMoneyBar, ui_battle01, 0, 0, {808.5f, 27.5f}, 0.605f},
    {kStonesBar, ui_battle01, 0, 2, {979, 27.5f}, 0.605f},
    {kSuitPanel, ui_battle09, 5, 1, {463, 575}, 1},
    {kMechanicPanel, ui_battle09, 5, 1, {463, 575}, 1},
    {kShipSelectButton, ui_battle09, 5, 1, {488, 540}, 1},
    {kCostumeHeader, ui_battle09, 5, 1, {840, 452}, 1},
};

const XElementPlace kHubButtons[25] = {
    {kFreeGemButton, ui_battle01, 34, 0, {145, 70}, 0.8f},
    {kSettingsButton, ui_battle01, 11, 0, {1111, 35}, 0.4f},
    {kGuideButton, ui_battle01, 13, 0, {55, 250}, 0.8f},
    {kRankingsButton, ui_battle01, 12, 0, {55, 160}, 0.8f},
    {kVSButton, ui_battle01, 8, 0, {1030, 420}, 1},
    {kBattleButton, ui_battle01, 5, 0, {1030, 570}, 1},
    {kWaveButton, ui_battle01, 6, 0, {1030, 280}, 1},
    {kCombatButton, ui_battle01, 7, 0, {860, 350}, 1},
    {kColonyButton, ui_battle01, 9, 0, {1030, 350}, 1},
    {kSuitsButton, ui_battle01, 1, 0, {100, 575}, 1},
    {kFactoryButton, ui_battle01, 2, 0, {240, 575}, 1},
    {kToolsButton, ui_battle01, 3, 0, {520, 575}, 1},
    {kHeroesButton, ui_battle01, 4, 0, {660, 575}, 1},
    {kBattleShipButton, ui_battle01, 33, 0, {380, 575}, 1},
    {kHomeButton, ui_battle09, 10, 2, {718, 375}, 1},
    {kResumeButton, ui_battle09, 10, 1, {568, 375}, 1},
    {kEventShopButton, ui_battle01, 22, 0, {55, 70}, 0.8f},
    {kZombiesButton, ui_battle01, 23, 0, {860, 280}, 1},
    {kShowdownButton, ui_battle01, 26, 0, {820, 425}, 0.9f},
    {kGiftBoxButton, ui_battle01, 27, 0, {145, 160}, 0.8f},
    {kPlayTypeButton, ui_battle09, 10, 0, {418, 375}, 1},
    {kEventPackButton, ui_battle01, 40, 0, {145, 250}, 0.8f},
    {kStagePanelButton, ui_battle01, 11, 1, {145, 250}, 0.8f},
    {kSharkButton, ui_battle01, 37, 0, {860, 420}, 1},
    {kMechanicButton, ui_battle01, 43, 0, {800, 575}, 1},
};

const XElementPlace kStagePanelButtons[4] = {
    {kStageDownButton, ui_battle01, 14, 0, {408, 315}, 0.6f},
    {kStageUpButton, ui_battle01, 14, 1, {628, 315}, 0.6f},
    {kPlayLevelButton, ui_battle01, 44, 1, {518, 415}, 1},
    {kStageModeButton, ui_battle01, 44, 3, {518, 315}, 0.95f},
};

const XElementPlace kUpdatePlace{kUpdateButton, ui_battle01, 41, 0, {55, 340}, 0.8f};
const XElementPlace kFreeGemPlace2{kFreeGemButton2, ui_battle01, 34, 0, {70, 120}, 1};

PVRTVec3 GetElementPlace(LobbyElement element) {
  for (const XElementPlace& row : kPanelHeaders)
    if (row.iID == element) return {row.vPos, 0};
  for (const XElementPlace& row : kHubButtons)
    if (row.iID == element) return {row.vPos, 0};
  return {0, 0, 0};
}
