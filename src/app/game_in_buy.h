#pragma once

#include <memory>
#include <string>

#include "app/singleton.h"
#include "platform/node.h"

// The banner. It has no content of its own: the app's Java part shows and hides it.
class CCXAdView : public platform::Node {
 public:
  void OnShow(int show);
};

// One function for each method of the app's Java part, and the flags that the Java part reports
// (see java_natives). A void method answers 1 when it was found and called, else 0.
class CXGameInBilling {
 public:
  virtual ~CXGameInBilling() = default;

  void OnCreateAdView();

  int OnInitializeAdmobAds(int mode);
  void OnLoadAdmobAds();
  int OnReloadUmpFormUpdate();
  int IsBannerViewAdRequest();
  int OnInterstitial();
  int IsInterstitial();
  int IsInterstitialAdRequest();
  int OnFullReward();
  int IsFullReward();
  int IsRewardedVideoAdRequest();
  int OnVideo();
  int IsVideo();
  int OnOfferwall();
  int IsOfferwall();
  int SetOfferwallEarned();
  int SetOfferwallBalance();
  void OnVideoTapjoy() {}
  int SetClipboardText(const std::string& text);
  int DrawTextToast(const std::string& text);
  int IsConnectedNetwork();
  static void OnUsingVideoAdsID(int id);
  void OnTestDebug(int value);
  int OnRequest(int product);  // starts a purchase

  std::string OnDeviceID() { return m_strUUID; }
  std::string OnCountryCode() { return m_strCountryCode; }
  void ResetVideoParams();
  static int TakeFullReward();  // 1 once after a rewarded ad was watched to its end

  CCXAdView* m_pAdView = nullptr;  // owned by the root layer

  static std::string m_strUUID;
  static std::string m_strCountryCode;
  static int m_bVideoCompleted;
  static int m_bVideoUse;
  static int m_bFullRewardCompleted;
  static int m_bFullRewardUse;  // a rewarded interstitial is offered or watched
  static int m_bOfferwallUse;
  static int m_bInterstitialUse;  // 1 interstitials, 0 rewarded ones between battles
  static int m_bGDPRMessage;
  static int m_bLoadAdmobAds;  // the ad SDK is ready
  static int m_iInitializeBuildVersionSdk;
};

// The screens' way to ads, store, clipboard, toasts and links. Ads are usable once they are
// initialised and not disabled.
class CXGameInBuy : public CXSingleton<CXGameInBuy> {
 public:
  CXGameInBuy();
  ~CXGameInBuy() override;

  void OnCreateAdView();
  void OnInitializeAdmobAds(int mode);
  int OnLoadAdmobAds();
  int OnReloadUmpFormUpdate();

  void OnVisibleAdView(int show);
  void OnVisibleAdFullView();
  void OnVisibleAdFullReward();
  void OnVisibleAdVideo();
  void OnVisibleOfferwall();
  void OnVisibleSetOfferwallEarned();
  void OnVisibleSetOfferwallBalance();
  void OnVisibleAdVideoTapjoy();

  int IsBannerViewAdRequest();
  int IsEnableInterstitial();
  int IsInterstitialAdRequest();
  int IsEnableAdFullReward();
  int IsRewardedVideoAdRequest();
  void IsEnableAdVideo();
  void IsEnableOfferwall();

  // Starts the purchase of a store product, 0 to 51; 1 when the store was asked.
  int OnRequest(int product);

  void SetClipboardText(const std::string& text);
  void DrawTextToast(const std::string& text);
  int IsConnectedNetwork();
  void OnOpenUrl(const std::string& url);

  std::string OnDeviceID();
  std::string OnCountryCode();
  int GetDeviceSDKVersion();
  int GetLoadAdmobAds();
  int GetGDPRMessage();
  void ResetVideoParams();

  std::unique_ptr<CXGameInBilling> m_pXGameInBilling;
  int m_iVisibleAdView = 0;  // the banner as last asked for
  int m_iInitializeAds = 0;
  int m_iDisableAds = 1;

 private:
  bool IsUsable() const { return m_iInitializeAds == 1 && m_iDisableAds == 0; }
};
