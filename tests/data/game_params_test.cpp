#include "data/game_params.h"

#include <gtest/gtest.h>

#include "data/messages.h"
#include "platform/device.h"
#include "support/battle_hub.h"

TEST(GameParamsTest, LanguageOfThePlayerElseOfTheDevice) {
  using platform::Language;
  BattleHub hub;
  for (auto [device, choice, code] : {std::tuple{Language::japanese, 0, 0},
                                      {Language::korean, 0, 1},
                                      {Language::russian, 0, 2},
                                      {Language::portuguese, 0, 3},
                                      {Language::spanish, 0, 6},
                                      {Language::german, 0, 7},
                                      {Language::french, 0, 8},
                                      {Language::french, 1, 0},
                                      {Language::french, 5, 4},
                                      {Language::french, 12, 8},
                                      {Language::french, -3, 0}}) {
    platform::setLanguage(device);
    GetSave<CXFileIOOptionsExt>()->m_iLanguageChoice = choice;
    StoreSave<CXFileIOOptionsExt>();
    hub.params->SetCurrentLanguage();
    EXPECT_EQ(hub.params->GetLanguageCode(), code) << "choice " << choice;
  }
  platform::setLanguage(Language::english);
}

TEST(GameParamsTest, MessagesInTheLanguageOfTheMoment) {
  BattleHub hub;
  hub.params->SetLanguageCode(LANGUAGE_KOREAN);
  EXPECT_STREQ(GetAlertText(g_strAlertPVP, 1), "12 스테이지 이상 클리어시 입장 가능.");
  EXPECT_STREQ(GetAlertText(g_strAlertPVP, 2), "");
  hub.params->SetLanguageCode(LANGUAGE_FRENCH);
  EXPECT_STREQ(GetAlertText(g_strAlertWave, 2), "Étape 100 pour entrer.");
}

TEST(GameParamsTest, AdSettingsOutsideTheTable) {
  BattleHub hub;
  for (int& value : hub.params->m_iGameADV) value = 3;
  EXPECT_EQ(hub.params->GetGameADV(CXGameUIParams::ID_OS_RANKING), 3);
  EXPECT_EQ(hub.params->GetGameADV(-1), 0);
  EXPECT_EQ(hub.params->GetGameADV(7), 0);
}

TEST(GameParamsTest, AResetEndsTheMissionButKeepsItsStage) {
  BattleHub hub;
  hub.params->m_iStageKind = MISSION_BOSSES;
  hub.params->m_iMissionSelect = 40;
  hub.params->m_iMissionParams[4] = 5;
  hub.params->m_iMissionStage = 12;
  hub.params->ResetBattleGameParams();
  EXPECT_EQ(hub.params->m_iStageKind, 0);
  EXPECT_EQ(hub.params->m_iMissionSelect, 99);
  EXPECT_EQ(hub.params->m_iMissionParams[4], 0);
  EXPECT_EQ(hub.params->m_iMissionStage, 12);
}
