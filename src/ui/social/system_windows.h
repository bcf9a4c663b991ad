#pragma once

struct VXSPRITE;

// Settings, backup, notices and guide.
struct XSystemWindows {
  int m_iGameSettings = 0;
  int m_iGameServerUpload = 0;
  int m_iGameServerDownload = 0;
  int m_iGamePersonality = 0;
  int m_iGamePersonalityTick = 0;
  int m_iGameRestrictions = 0;
  int m_iGameRestrictionsShown = 0;
  int m_iGameTutorial = 0;
  int m_iGameTutorialPage = 0;
  int m_iGameTutorialTick = 0;
  VXSPRITE* m_pGameTutorialSprite[2] = {};  // owned
};
