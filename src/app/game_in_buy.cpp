#include "app/game_in_buy.h"

#include "app/engine.h"
#include "app/host_call.h"
#include "app/sharing.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/device.h"
#include "platform/log.h"

std::string CXGameInBilling::m_strUUID;
std::string CXGameInBilling::m_strCountryCode;
int CXGameInBilling::m_bVideoCompleted = 0;
int CXGameInBilling::m_bVideoUse = 1;
int CXGameInBilling::m_bFullRewardCompleted = 0;
int CXGameInBilling::m_bFullRewardUse = 0;
int CXGameInBilling::m_bOfferwallUse = 1;
int CXGameInBilling::m_bInterstitialUse = 0;
int CXGameInBilling::m_bGDPRMessage = 0;
int CXGameInBilling::m_bLoadAdmobAds = 0;
int CXGameInBilling::m_iInitializeBuildVersionSdk = 0;

void CCXAdView::OnShow(int show) { CallHost("OnShowBanner", show); }

void CXGameInBilling::OnCreateAdView() {
  auto layer = std::make_unique<CCXAdView>();
  m_pAdView = layer.get();
  CXEngine::GetInstPtr()->m_pLayer->add(std::move(layer), 2);
  m_pAdView->OnShow(0);
}

int CXGameInBilling::OnInitializeAdmobAds(int mode) {
  return CallHost("OnInitializeAdmobAds", mode);
}
void CXGameInBilling::OnLoadAdmobAds() { CallHost("OnLoadAdmobAds"); }
int CXGameInBilling::OnReloadUmpFormUpdate() { return CallHost("OnReloadUmpFormUpdate"); }
int CXGameInBilling::IsBannerViewAdRequest() { return AskHost("IsBannerViewAdRequest"); }
int CXGameInBilling::OnInterstitial() { return CallHost("OnInterstitial"); }

// The Java part may report its choice during the call.
int CXGameInBilling::IsInterstitial() {
  return CallHost("IsInterstitial") ? m_bInterstitialUse : 0;
}

int CXGameInBilling::IsInterstitialAdRequest() { return AskHost("IsInterstitialAdRequest"); }
int CXGameInBilling::OnFullReward() { return CallHost("OnFullReward"); }
int CXGameInBilling::IsFullReward() { return CallHost("IsFullReward"); }
int CXGameInBilling::IsRewardedVideoAdRequest() { return AskHost("IsRewardedVideoAdRequest"); }
int CXGameInBilling::OnVideo() { return CallHost("OnVideo"); }
int CXGameInBilling::IsVideo() { return CallHost("IsVideo"); }
int CXGameInBilling::OnOfferwall() { return CallHost("OnOfferwall"); }
int CXGameInBilling::IsOfferwall() { return CallHost("IsOfferwall"); }
int CXGameInBilling::SetOfferwallEarned() { return CallHost("SetOfferwallEarned"); }
int CXGameInBilling::SetOfferwallBalance() { return CallHost("SetOfferwallBalance"); }
int CXGameInBilling::SetClipboardText(const std::string& text) {
  return CallHost("SetClipboardText", text);
}
int CXGameInBilling::DrawTextToast(const std::string& text) {
  return CallHost("DrawTextToast", text);
}
int CXGameInBilling::IsConnectedNetwork() { return AskHost("IsConnectedNetwork"); }
void CXGameInBilling::OnUsingVideoAdsID(int id) { CallHost("OnUsingVideoAdsID", id); }
void CXGameInBilling::OnTestDebug(int value) { CallHost("OnTestDebug", value); }
int CXGameInBilling::OnRequest(int product) { return CallHost("OnRequest", product); }

void CXGameInBilling::ResetVideoParams() {
  m_bVideoCompleted = 0;
  m_bVideoUse = 1;
  m_bFullRewardCompleted = 0;
  m_bFullRewardUse = 0;
  m_bOfferwallUse = 1;
}

int CXGameInBilling::TakeFullReward() {
  if (m_bFullRewardUse == 0 || m_bFullRewardCompleted == 0) return 0;
  m_bFullRewardUse = m_bFullRewardCompleted = 0;
  return 1;
}

CXGameInBuy::CXGameInBuy() : m_pXGameInBilling(std::make_unique<CXGameInBilling>()) {}
CXGameInBuy::~CXGameInBuy() { XGameUISharing::Release(); }

void CXGameInBuy::OnCreateAdView() {
  platform::log("OnCreateAdView");
  m_pXGameInBilling->OnCreateAdView();
}

void CXGameInBuy::OnInitializeAdmobAds(int mode) {
  if (m_iInitializeAds || m_iDisableAds) return;
  m_iInitializeAds = 1;
  m_pXGameInBilling->OnInitializeAdmobAds(mode);
}

// Once for each time the Java part reports that its ads are ready.
int CXGameInBuy::OnLoadAdmobAds() {
  if (!IsUsable() || !CXGameInBilling::m_bLoadAdmobAds) return 0;
  m_pXGameInBilling->OnLoadAdmobAds();
  CXGameInBilling::m_bLoadAdmobAds = 0;
  return 1;
}

int CXGameInBuy::OnReloadUmpFormUpdate() {
  if (!m_iInitializeAds) return 0;
  m_pXGameInBilling->OnReloadUmpFormUpdate();
  return 1;
}

// A banner on show can always be hidden; otherwise nothing happens without a loaded one.
void CXGameInBuy::OnVisibleAdView(int show) {
  const int value = IsUsable() ? show : 0;
  const bool hides = value == 0 && m_iVisibleAdView == 1;
  if (!hides && !IsBannerViewAdRequest()) return;
  if (m_pXGameInBilling->m_pAdView) m_pXGameInBilling->m_pAdView->OnShow(value);
  m_iVisibleAdView = value;
}

void CXGameInBuy::OnVisibleAdFullView() {
  if (IsUsable()) m_pXGameInBilling->OnInterstitial();
}
void CXGameInBuy::OnVisibleAdFullReward() {
  if (IsUsable()) m_pXGameInBilling->OnFullReward();
}
void CXGameInBuy::OnVisibleAdVideo() {
  if (IsUsable()) m_pXGameInBilling->OnVideo();
}
void CXGameInBuy::IsEnableAdVideo() {
  if (IsUsable()) m_pXGameInBilling->IsVideo();
}

void CXGameInBuy::OnVisibleOfferwall() {
  if (!m_iDisableAds) m_pXGameInBilling->OnOfferwall();
}
void CXGameInBuy::IsEnableOfferwall() {
  if (!m_iDisableAds) m_pXGameInBilling->IsOfferwall();
}
void CXGameInBuy::OnVisibleSetOfferwallEarned() {
  if (!m_iDisableAds) m_pXGameInBilling->SetOfferwallEarned();
}
void CXGameInBuy::OnVisibleSetOfferwallBalance() {
  if (!m_iDisableAds) m_pXGameInBilling->SetOfferwallBalance();
}
void CXGameInBuy::OnVisibleAdVideoTapjoy() {
  if (!m_iDisableAds) m_pXGameInBilling->OnVideoTapjoy();
}

int CXGameInBuy::IsBannerViewAdRequest() {
  return IsUsable() ? m_pXGameInBilling->IsBannerViewAdRequest() : 0;
}
int CXGameInBuy::IsEnableInterstitial() {
  return IsUsable() ? m_pXGameInBilling->IsInterstitial() : 0;
}
int CXGameInBuy::IsInterstitialAdRequest() {
  return IsUsable() ? m_pXGameInBilling->IsInterstitialAdRequest() : 0;
}
int CXGameInBuy::IsEnableAdFullReward() {
  return IsUsable() ? m_pXGameInBilling->IsFullReward() : 0;
}
int CXGameInBuy::IsRewardedVideoAdRequest() {
  return IsUsable() ? m_pXGameInBilling->IsRewardedVideoAdRequest() : 0;
}

// The order is saved before the store opens: the game may be closed meanwhile.
int CXGameInBuy::OnRequest(int product) {
  CXGameUIParams::GetInstPtr()->OnRequestInApps(product);
  StoreSave<CXFileIOOptionsExt>();
  return m_pXGameInBilling->OnRequest(product);
}

void CXGameInBuy::SetClipboardText(const std::string& text) {
  m_pXGameInBilling->SetClipboardText(text);
}
void CXGameInBuy::DrawTextToast(const std::string& text) { m_pXGameInBilling->DrawTextToast(text); }
int CXGameInBuy::IsConnectedNetwork() { return m_pXGameInBilling->IsConnectedNetwork(); }
void CXGameInBuy::OnOpenUrl(const std::string& url) { platform::openLink(url); }

std::string CXGameInBuy::OnDeviceID() { return m_pXGameInBilling->OnDeviceID(); }
std::string CXGameInBuy::OnCountryCode() { return m_pXGameInBilling->OnCountryCode(); }
int CXGameInBuy::GetDeviceSDKVersion() { return CXGameInBilling::m_iInitializeBuildVersionSdk; }
int CXGameInBuy::GetLoadAdmobAds() { return CXGameInBilling::m_bLoadAdmobAds; }
int CXGameInBuy::GetGDPRMessage() { return CXGameInBilling::m_bGDPRMessage; }
void CXGameInBuy::ResetVideoParams() { m_pXGameInBilling->ResetVideoParams(); }
