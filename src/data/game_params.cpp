#include "data/game_params.h"

#include <algorithm>

#include "data/file_io.h"
#include "net/open_url.h"
#include "platform/device.h"

CXGameUIParams::CXGameUIParams() { SetCurrentLanguage(); }
CXGameUIParams::~CXGameUIParams() = default;

void CXGameUIParams::SetCurrentLanguage() {
  LoadSave<CXFileIOOptionsExt>();
  const int choice = GetSave<CXFileIOOptionsExt>()->m_iLanguageChoice;
  if (choice != 0) {
    m_iLanguageCode = std::clamp(choice - 1, 0, LANGUAGE_COUNT - 1);
    return;
  }
  switch (platform::language()) {
    case platform::Language::french: m_iLanguageCode = LANGUAGE_FRENCH; break;
    case platform::Language::german: m_iLanguageCode = LANGUAGE_GERMAN; break;
    case platform::Language::spanish: m_iLanguageCode = LANGUAGE_SPANISH; break;
    case platform::Language::russian: m_iLanguageCode = LANGUAGE_RUSSIAN; break;
    case platform::Language::korean: m_iLanguageCode = LANGUAGE_KOREAN; break;
    case platform::Language::portuguese: m_iLanguageCode = LANGUAGE_PORTUGUESE; break;
    default: m_iLanguageCode = LANGUAGE_ENGLISH;
  }
}

int CXGameUIParams::GetClearedStages() const {
  const auto& progress = GetSave<CXFileIOGame>()->m_iStageProgress;
  const int season = std::clamp(m_iCurrentSeason, 0, static_cast<int>(std::size(progress)) - 1);
  constexpr int kMost = 1000000000;  // saves can hold any number; whoever asks counts on from it
  return std::min(progress[season], kMost);
}

int CXGameUIParams::GetGameADV(int index) const {
  return index >= 0 && index < 7 ? m_iGameADV[index] : 0;
}

void CXGameUIParams::ResetBattleGameParams() {
  m_iStageKind = MISSION_NONE;
  m_iStageValue = 0;
  m_iMissionSelect = 99;
  m_fMissionValue01 = 0;
  m_fMissionValue02 = 0;
  std::fill(std::begin(m_iMissionParams), std::end(m_iMissionParams), 0);
  std::fill(std::begin(m_llBattleValues), std::end(m_llBattleValues), nullptr);
}

void CXGameUIParams::GetBattleFile(std::string& /*name*/) const {}

void CXGameUIParams::ResetBattleFactory() {}
