#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>

#include "app/system_files.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "ui/shop/shop.h"

// Dollar prices as the player reads them: on sale, and in the money of his country. The store names
// the exact price before it charges.

namespace {

// Every price ends in .99: these are its whole dollars.
std::string Label(int dollars) { return "$ " + CXSystemFiles::ToString(dollars) + ".99"; }

// Of each price tier while the premium packs are on sale; the first stays.
constexpr int kSaleDollars[] = {0,  0,  0,  1,  2,  3,  3,  3,  3,  4,  5,  5,  5,  5,  7,
                                7,  8,  8,  9,  9,  9,  10, 11, 11, 11, 11, 11, 14, 14, 14,
                                19, 19, 19, 24, 24, 24, 24, 24, 29, 39, 49, 61, 99};

// Prices that are told in the money of the country
constexpr int kLocalDollars[] = {0,  1,  2,  3,  4,  5,  6,  7,  8,  9,  10, 11,  13,
                                 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 26,  29,
                                 34, 36, 39, 41, 44, 49, 54, 56, 59, 61, 99, 124, 249};

struct Currency {
  LanguageCode eLanguage;
  const char* pSign;
  int iPerDollar;
};
constexpr Currency kCurrencies[] = {
    {LANGUAGE_RUSSIAN, "₽ ", 50},
    {LANGUAGE_PORTUGUESE, "R$ ", 3},
    {LANGUAGE_VIETNAMESE, "₫ ", 12000},
    {LANGUAGE_THAI, "฿ ", 15},
};

std::string LocalPrice(const char* sign, float amount) {
  const auto whole = static_cast<std::uint64_t>(std::max(amount, 0.0f));
  return sign + (whole != 0 ? CXSystemFiles::GetComma(whole) : "");
}

// Regular prices beside which an offer stands, by its whole dollars
constexpr int kRegular[][2] = {
    {0, 2},   {1, 4},   {2, 6},   {3, 9},   {4, 11},  {5, 14},   {6, 16},  {7, 19},  {8, 21},
    {9, 24},  {10, 26}, {11, 29}, {13, 34}, {14, 36}, {15, 39},  {16, 41}, {17, 44}, {18, 46},
    {19, 49}, {21, 54}, {22, 56}, {23, 59}, {24, 61}, {49, 124}, {99, 249}};
constexpr int kOtherRegular = 4;

}  // namespace

void CXGameUIShop::SetSalesEventCost(std::string& label) {
  if (Params().m_iPremiumPack == 0) return;
  const int tier = Registry().GetInAppNameID(label);
  if (tier > 0 && tier < static_cast<int>(std::size(kSaleDollars)))
    label = Label(kSaleDollars[tier]);
}

std::string CXGameUIShop::GetDollaToCost(float price) {
  const int language = Params().GetLanguageCode();
  // Single precision: in double 9.99 would give 9,989 won.
  if (language == LANGUAGE_KOREAN) return LocalPrice("₩ ", price * 1000.0f);
  for (const Currency& currency : kCurrencies)
    if (currency.eLanguage == language)
      return LocalPrice(currency.pSign, std::trunc(price + 0.01f) * currency.iPerDollar);
  return "$ " + CXSystemFiles::ToString(price);
}

void CXGameUIShop::SetCountryCost(std::string& label) {
  SetSalesEventCost(label);
  for (const int dollars : kLocalDollars)
    if (label == Label(dollars)) {
      label = GetDollaToCost(static_cast<float>(dollars) + 0.99f);
      return;
    }
}

void CXGameUIShop::SetCountryCost(int product, std::string& label) {
  std::string name;
  CXGameUIParams::SetNameOrderID(product, name, label);
  SetCountryCost(label);
}

float CXGameUIShop::SetBuyCashDiscount(float price) {
  const auto* row = std::find_if(std::begin(kRegular), std::end(kRegular), [&](const auto& entry) {
    return entry[0] == static_cast<int>(price);
  });
  return static_cast<float>(row != std::end(kRegular) ? (*row)[1] : kOtherRegular) + 0.99f;
}
