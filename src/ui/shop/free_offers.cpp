#include "ui/shop/free_offers.h"

#include <algorithm>

#include "data/file_io.h"
#include "data/remaining_time.h"
#include "platform/clock.h"

namespace {

constexpr struct {
  int CXFileIOOptionsExt::*pAds;  // watched so far
  float fFirst, fStep, fMost;
  int iWait;
} kOffers[kFreeOffers] = {
    {&CXFileIOOptionsExt::m_iFreeGoldAdCount, 30000, 500, 200000, 480},
    {&CXFileIOOptionsExt::m_iFactoryGoldAdCount, 50000, 500, 200000, 1200},
    {&CXFileIOOptionsExt::m_iFreeGemsAdCount, 30, 2, 200, 720},
};

// The factory item of gold has no stock: its record holds the start of the wait.
XGameItemStock& GoldItem() { return GetSave<CXFileIOGame>()->m_XFactoryItemIO[8]; }

int& StartOfWait(int offer) {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (offer == kFactoryGold) return GoldItem().iCount;
  return offer == kFreeGold ? options.m_iFreeGoldAdTime : options.m_iFreeGemsAdTime;
}

}  // namespace

int GetFreeAmount(int offer) {
  const auto& row = kOffers[offer];
  const auto ads = static_cast<float>(GetSave<CXFileIOOptionsExt>()->*row.pAds);
  return static_cast<int>(std::min(row.fFirst + row.fStep * ads, row.fMost));
}

int GetFreeWait(int offer) {
  if (offer == kFactoryGold && GoldItem().bOwned == 0) return 0;
  return GetRemainTime(StartOfWait(offer), kOffers[offer].iWait);
}

void CountFreeAd(int offer) {
  StartOfWait(offer) = static_cast<int>(platform::now());
  if (offer == kFactoryGold) GoldItem().bOwned = 1;
  ++(GetSave<CXFileIOOptionsExt>()->*kOffers[offer].pAds);
}

void EndFactoryGoldWait() {
  if (GetFreeWait(kFactoryGold) == 0) GoldItem().bOwned = 0;
}
