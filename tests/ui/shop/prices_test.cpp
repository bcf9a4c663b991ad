#include <gtest/gtest.h>

#include "app/system_files.h"
#include "support/battle_hub.h"

namespace {

std::string Read(const BattleHub& hub, std::string label) {
  hub.shop->SetCountryCost(label);
  return label;
}

}  // namespace

TEST(PricesTest, ALabelIsReadInTheMoneyOfTheCountry) {
  BattleHub hub;
  const struct {
    LanguageCode eLanguage;
    const char *szLabel, *szRead;
  } kRows[] = {
      {LANGUAGE_ENGLISH, "$ 3.99", "$ 3.99"},      {LANGUAGE_FRENCH, "$ 0.99", "$ 0.99"},
      {LANGUAGE_KOREAN, "$ 0.99", "₩ 990"},        {LANGUAGE_KOREAN, "$ 9.99", "₩ 9,990"},
      {LANGUAGE_KOREAN, "$ 249.99", "₩ 249,990"},  {LANGUAGE_RUSSIAN, "$ 4.99", "₽ 250"},
      {LANGUAGE_VIETNAMESE, "$ 1.99", "₫ 24,000"}, {LANGUAGE_THAI, "$ 9.99", "฿ 150"},
      {LANGUAGE_PORTUGUESE, "$ 19.99", "R$ 60"},   {LANGUAGE_KOREAN, "$ 12.99", "$ 12.99"},
      {LANGUAGE_KOREAN, "₩ 990", "₩ 990"},
  };
  for (const auto& row : kRows) {
    hub.params->m_iLanguageCode = row.eLanguage;
    EXPECT_EQ(Read(hub, row.szLabel), row.szRead) << row.szLabel;
  }
  // No won is lost on the way.
  hub.params->m_iLanguageCode = LANGUAGE_KOREAN;
  for (int dollars = 0; dollars < 250; ++dollars) {
    const std::string label = "$ " + std::to_string(dollars) + ".99", read = Read(hub, label);
    if (read == label) continue;
    EXPECT_EQ(read, "₩ " + CXSystemFiles::GetComma(static_cast<uint64_t>(dollars * 1000 + 990)));
  }
}

TEST(PricesTest, PremiumPacksOnSaleLowerEveryLabelButTheFirst) {
  BattleHub hub;
  EXPECT_EQ(Read(hub, "$ 9.99"), "$ 9.99");
  hub.params->m_iPremiumPack = 1;
  EXPECT_EQ(Read(hub, "$ 9.99"), "$ 4.99");
  EXPECT_EQ(Read(hub, "$ 0.99"), "$ 0.99");
  EXPECT_EQ(Read(hub, "$ 124.99"), "$ 61.99");
  EXPECT_EQ(Read(hub, "free"), "free");
}

TEST(PricesTest, AnOfferStandsBesideItsRegularPrice) {
  BattleHub hub;
  for (const auto& [offer, regular] :
       {std::pair{0.99f, 2.99f}, {3.99f, 9.99f}, {12.7f, 4.99f}, {99.99f, 249.99f}, {-1.0f, 4.99f}})
    EXPECT_FLOAT_EQ(hub.shop->SetBuyCashDiscount(offer), regular);
}
