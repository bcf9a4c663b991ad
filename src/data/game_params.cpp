#include "data/game_params.h"

struct CXGameUIParams::Purchases {};

CXGameUIParams::CXGameUIParams() = default;
CXGameUIParams::~CXGameUIParams() = default;

void CXGameUIParams::SetCurrentLanguage() {}

int CXGameUIParams::GetGameADV(int index) const {
  return index >= 0 && index < 7 ? m_iGameADV[index] : 0;
}

void CXGameUIParams::ResetBattleGameParams() {
  m_iStageKind = 0;
  m_iStageValue = 0;
  m_iMissionSelect = 99;
  m_fMissionValue01 = 0;
  m_fMissionValue02 = 0;
  for (int& value : m_iMissionParams) value = 0;
  for (CXPlayer*& boss : m_llBattleValues) boss = nullptr;
}

void CXGameUIParams::GetBattleFile(std::string& /*name*/) const {}
void CXGameUIParams::ResetBattleFactory() {}
void CXGameUIParams::OnRequestInApps(int /*product*/) {}
void CXGameUIParams::OnRequestInApps(int /*product*/, const XPurchasePlace& /*place*/) {}
void CXGameUIParams::OnBuyInApps(int /*product*/) {}
void CXGameUIParams::OnCompleteInApps() {}
void CXGameUIParams::OnResetInApps() {}
void CXGameUIParams::SetNameOrderID(int /*product*/, std::string& /*name*/,
                                    std::string& /*price*/) {}
void CXGameUIParams::OnEarnOfferwall(int /*gems*/) {}
void CXGameUIParams::OnGrantOfferwall() {}
void CXGameUIParams::OnCompleteOfferwall(int /*gems*/) {}
