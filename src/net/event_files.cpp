// Content for a time: heroes on sale, the days of the daily offers, settings of rewarded ads.

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>
#include <vector>

#include "data/game_params.h"
#include "net/network.h"
#include "net/text_groups.h"
#include "platform/log.h"

namespace {

constexpr int kEventHeroes = 20;  // in the file

const std::string kDelimiters = std::string(Tokens::kNumbersOnly) + "~";

int Held(std::int64_t value) {
  return static_cast<int>(std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(),
                                                   std::numeric_limits<int>::max()));
}

// Orders days; months count 30 days.
int DateCode(std::int64_t year, std::int64_t month, int day) {
  return Held(year * 1000 + month * 30 - 30 + day);
}

void SetEnd(XGameEventHeroes& hero) {
  constexpr int kLongMonths[] = {1, 3, 5, 7, 8, 10, 12};
  hero.m_iEndMonth = hero.m_iMonth;
  hero.m_iEndDay = Held(std::int64_t{hero.m_iDay} + 9);
  const bool isLong = std::find(std::begin(kLongMonths), std::end(kLongMonths), hero.m_iMonth) !=
                      std::end(kLongMonths);
  if (isLong && hero.m_iEndDay >= 30) hero.m_iEndDay = 31;
}

// By their start; heroes without a value keep their rank.
void RankHeroes(XGameEventParams& event) {
  std::vector<const XGameEventHeroes*> order;
  for (int i = 0; i < kEventHeroes; ++i)
    if (event.m_XEventHeroes[i].m_fValue != 0) order.push_back(&event.m_XEventHeroes[i]);
  const auto start = [](const XGameEventHeroes* hero) {
    return DateCode(hero->m_iYear, hero->m_iMonth, hero->m_iDay);
  };
  std::stable_sort(order.begin(), order.end(),
                   [&](const auto* a, const auto* b) { return start(a) < start(b); });
  for (size_t place = 0; place < order.size(); ++place)
    for (XGameEventHeroes& hero : event.m_XEventHeroes)
      if (&hero < event.m_XEventHeroes + kEventHeroes && hero.m_iHeroID == order[place]->m_iHeroID)
        hero.m_iRank = static_cast<int>(place) + 1;
  event.m_iEventLoaded = 1;
}

}  // namespace

bool CCNetwork::OnDownloadGameEvent01(const std::string& text) {
  XGameEventParams& event = Params().m_XGameEventParams;
  Tokens tokens(text, kDelimiters);
  const bool whole = ReadGroups(tokens, [&] {
    if (!ReadFields(tokens, {&event.m_iEventEnable, &event.m_iEventValue})) return false;
    for (int i = 0; i < kEventHeroes; ++i) {
      XGameEventHeroes& hero = event.m_XEventHeroes[i];
      if (!ReadFields(tokens, {&hero.m_iHeroID, &hero.m_fValue, &hero.m_iMonth, &hero.m_iDay,
                               &hero.m_iYear}))
        return false;
      SetEnd(hero);
    }
    return true;
  });
  if (whole && event.m_iEventEnable != 0) RankHeroes(event);
  return whole;
}

// The first of the five days is not used.
bool CCNetwork::OnDownloadGameEvent02(const std::string& text) {
  Tokens tokens(text, kDelimiters);
  return ReadGroups(tokens, [&] {
    for (int& day : Params().m_iGameMiniShopPaidDay) {
      int date[3];
      if (!ReadFields(tokens, {&date[0], &date[1], &date[2]})) return false;
      const bool unused = &day == &Params().m_iGameMiniShopPaidDay[CXGameUIParams::ID_PAID_DAY_01];
      day = unused ? 0 : DateCode(date[0], date[1], date[2]);
      if (unused)
        platform::log(
            "XParams->m_iGameMiniShopPaidDay[CXGameUIParams::ID_PAID_DAY_01] %d, %d, %d, %d", day,
            date[0], date[1], date[2]);
    }
    return true;
  });
}

namespace {

void LogOtherSystem() {
  constexpr std::pair<int, const char*> kNamed[] = {
      {CXGameUIParams::ID_OS_REWARD, "ID_OS_REWARD"},
      {CXGameUIParams::ID_OS_EVENTCASH, "ID_OS_EVENTCASH"},
      {CXGameUIParams::ID_OS_IMAGE, "ID_OS_IMAGE"},
      {CXGameUIParams::ID_OS_RANKING, "ID_OS_RANKING"}};
  for (const auto& [place, name] : kNamed)
    platform::log("XParams->m_iGameADV_IOS[CXGameUIParams::%s] %d", name,
                  Params().m_iGameADV_IOS[place]);
}

}  // namespace

// Seven numbers for each system, of which the last is not used.
bool CCNetwork::OnDownloadGameADV(const std::string& text) {
  Tokens tokens(text, kDelimiters);
  return ReadGroups(tokens, [&] {
    for (int* settings : {Params().m_iGameADV_IOS, Params().m_iGameADV}) {
      int unused;
      if (!ReadFields(tokens, {&settings[0], &settings[1], &settings[2], &settings[3], &settings[4],
                               &settings[5], &unused}))
        return false;
    }
    LogOtherSystem();
    return true;
  });
}
