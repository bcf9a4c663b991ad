#pragma once

// Full-screen ad, premium pack and sale.
struct XEventWindows {
  int m_iADSFullScreen = 0;
  int m_bADSFullScreenReady = 0;
  int m_iGameEventPremiumPack = 0;
  int m_iGameEventPaid = 0;
  int m_iGameEventPaidDays = 0;
};
