#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <limits>
#include <memory>

#include "data/tokens.h"
#include "net/cloud_fields.h"
#include "platform/log.h"
#include "platform/utf8.h"

namespace {

using Datas = XGameUploadDatas;
using enum XCloudField;

// --- Members ---

template <auto kMember>
XCloudTuple Single(Datas& player, int) {
  return {&(player.*kMember)};
}

template <auto kUnits>
XCloudTuple Unit(Datas& player, int index) {
  XPlayerLevelIO& unit = (player.*kUnits)[index];
  return {&unit.bBuy, &unit.fLV, &unit.XParts[0].fLV, &unit.XParts[1].fLV, &unit.XParts[2].fLV};
}

template <auto kEntries, auto... kMembers>
XCloudTuple Entry(Datas& player, int index) {
  auto& entry = (player.*kEntries)[index];
  return {&(entry.*kMembers)...};
}

template <auto kUnits>
constexpr auto Level = Entry<kUnits, &XPlayerLevelIO::bBuy, &XPlayerLevelIO::fLV>;
template <auto kItems>
constexpr auto Item = Entry<kItems, &XGameEquipItems::bBuy, &XGameEquipItems::iLV>;
template <auto kDeck>
constexpr auto Slot = Entry<kDeck, &XBattleSlot::bOpen, &XBattleSlot::iDeckID>;
constexpr auto FactoryItem =
    Entry<&Datas::tGamePairs, &XGameItemStock::bOwned, &XGameItemStock::iCount>;

template <int kFirst>
XCloudTuple Weapons(Datas& player, int index) {
  XPlayerPartIO* weapons = player.tShipLevels[index].XParts + kFirst;
  return {&weapons[0].fLV, &weapons[1].fLV, &weapons[2].fLV, &weapons[3].fLV};
}

XCloudTuple Costume(Datas& player, int index) { return {&player.tCostumeID[index].fValue}; }

XCloudTuple CostumeItem(Datas& player, int index) {
  XCostumeIO& item = player.tCostumeEquip[index].XCostume[1];
  return {&item.bBuy, XCloudDecimal{&item.fExp}};
}

XCloudTuple Packs(Datas& player, int) {
  return {&player.uiParams[0], &player.uiParams[1], &player.uiParams[2], &player.uiParams[3]};
}

// --- The fields ---

// What stands around the values, each of which is a #. Readers see no difference between the forms,
// but stored files are compared as texts.
constexpr const char *kUnit = "(#, #, (#, #, #,)), ", *kTwo = "(#, #,), ", *kPair = "(#, #, ), ",
                     *kOne = "(#,), ", *kFour = "(#, #, #, #, ), ", *kValue = "#,", *kHead = "#, ";

struct XCloudLine {
  XCloudField eField;
  int iCount;
  const char* strForm;  // of a tuple
  XCloudTuple (*pTuple)(Datas& player, int index);
  bool bLines = false;  // ten tuples a line
  const char* strEnd = "\n\n";
};

constexpr XCloudLine kLines[] = {
    {kCode, 1, "#", Single<&Datas::strUserID>, false, "\n"},
    {kVersion, 1, kHead, Single<&Datas::iVersion>, false, ""},
    {kProgress, 1, kHead, Single<&Datas::iProgress>, false, ""},
    {kGold, 1, kHead, Single<&Datas::uiGold>, false, ""},
    {kGems, 1, kHead, Single<&Datas::uiGems>, false, ""},
    {kBlackStone, 1, kHead, Single<&Datas::uiBlackStone>, false, "\n"},
    {kBoughtGold, 1, kHead, Single<&Datas::iBoughtGold>, false, ""},
    {kBoughtGems, 1, kHead, Single<&Datas::iBoughtGems>, false, ""},
    {kFreeGold, 1, kHead, Single<&Datas::iOptionsExt13>, false, ""},
    {kPoint, 1, kHead, Single<&Datas::iPoint>, false, ""},
    {kPointBest, 1, kHead, Single<&Datas::iPointBest>},
    {kHeroLevels, 64, kUnit, Unit<&Datas::tLevelHeroes>, true},
    {kDroidLevels, 10, kUnit, Unit<&Datas::tLevelDroids>, true},
    {kBugLevels, 10, kUnit, Unit<&Datas::tLevelBugs>, true},
    {kToolLevels, 20, kTwo, Level<&Datas::tLevelGame>, true},
    {kSuits, 64, kTwo, Item<&Datas::tEquipItems>, true},
    {kCostumes, 64, kOne, Costume, true},
    {kDeckHeroes, 8, kTwo, Slot<&Datas::tSlotHeroes>},
    {kSeasonStage, 1, kValue, Single<&Datas::iProgressShared>},
    {kShipLevels, 64, kPair, Level<&Datas::tShipLevels>, true},
    {kWeapons, 32, kFour, Weapons<0>, true},
    {kWeapons02, 32, kFour, Weapons<4>, true},
    {kCostumeItems, 64, kPair, CostumeItem, true},
    {kGameSpeed2X, 1, kValue, Single<&Datas::iOptionsExtEntry03>},
    {kGameSpeed3X, 1, kValue, Single<&Datas::iOptionsExtEntry04>},
    {kName, 1, "#", Single<&Datas::strName>},
    {kNation, 1, kValue, Single<&Datas::iNation>},
    {kFactoryItems, 24, kPair, FactoryItem, true},
    {kDevilLevels, 20, kUnit, Unit<&Datas::tLevelDevils>, true},
    {kDeckDroids, 8, kTwo, Slot<&Datas::tSlotDroids>},
    {kDeckBugs, 8, kTwo, Slot<&Datas::tSlotBugs>},
    {kDeckDevils, 8, kTwo, Slot<&Datas::tSlotDevils>},
    {kFamily, 1, kValue, Single<&Datas::iFamily>},
    {kVSScore, 1, kValue, Single<&Datas::uiPVPScore>},
    {kSharkStages, 1, kValue, Single<&Datas::iOptionsExtEntry17>},
    {kTotalShark, 1, kValue, Single<&Datas::uiParam00>},
    {kUniform, 1, kValue, Single<&Datas::iOptionsExt32>},
    {kMechanics, 64, kTwo, Item<&Datas::tEquipItems02>, true},
    {kPacks, 1, "#, #, #, #, ", Packs},
    {kNewDeck01, 8, kTwo, Slot<&Datas::tSlotSet02>},
    {kNewDeckOpen01, 1, kValue, Single<&Datas::iOptionsExtEntry26>},
    {kNewDeckOpen02, 1, kHead, Single<&Datas::iOptionsExtEntry31>},
    {kNewDeck02, 8, kTwo, Slot<&Datas::tSlotSet03>},
    {kLater, 1, kHead, Single<&Datas::strLater>},
};

bool IsEndOfLine(const XCloudLine& line, const XCloudRow& row) {
  const std::string_view form = line.strForm;
  return row.iIndex == line.iCount - 1 && row.iValues == std::count(form.begin(), form.end(), '#');
}

constexpr bool IsInOrder() {
  for (size_t i = 0; i < std::size(kLines); ++i)
    if (kLines[i].eField != static_cast<XCloudField>(i)) return false;
  return true;
}
static_assert(IsInOrder());

// --- Writing ---

std::string ToText(float value) {
  constexpr float kLimit = 2147483648.0f;
  if (std::isnan(value)) return "0";
  if (value >= kLimit) return std::to_string(std::numeric_limits<int>::max());
  if (value < -kLimit) return std::to_string(std::numeric_limits<int>::min());
  return std::to_string(static_cast<int>(value));
}

std::string ToText(const XCloudValue& value) {
  struct {
    std::string operator()(std::monostate) { return ""; }
    std::string operator()(const int* number) { return std::to_string(*number); }
    std::string operator()(const float* number) { return ToText(*number); }
    std::string operator()(const uint64_t* number) { return std::to_string(*number); }
    std::string operator()(const std::string* text) { return *text; }
    std::string operator()(XCloudDecimal number) {
      char text[64];
      std::snprintf(text, sizeof text, "%.1f", std::isfinite(*number.pValue) ? *number.pValue : 0);
      return text;
    }
  } writer;
  return std::visit(writer, value);
}

// --- Reading ---

constexpr const char* kDelimiters = " ,\t\n\r(){}[];:=_/|%";
constexpr const char* kNameDelimiters = " \t\n\r\b";  // names may hold punctuation

bool IsNumber(std::string_view token) {
  if (token.starts_with('-')) token.remove_prefix(1);
  return !token.empty() && token.find_first_not_of(".0123456789") == std::string_view::npos;
}

void ReadValue(Tokens& tokens, const XCloudValue& value) {
  struct {
    Tokens& tokens;
    void operator()(std::monostate) {}
    void operator()(int* number) { *number = tokens.Int(); }
    void operator()(float* number) {
      constexpr int kMost = 2147483520;  // that a float holds and gives back
      *number = static_cast<float>(std::min(tokens.Int(), kMost));
    }
    void operator()(XCloudDecimal number) { *number.pValue = tokens.Float(); }
    void operator()(uint64_t* number) { *number = tokens.Uint64(); }
    void operator()(std::string* text) {
      *text = tokens.Get();
      tokens.Next();
    }
  } reader{tokens};
  std::visit(reader, value);
}

void CutName(std::string& name) {
  constexpr size_t kLongest = 63;
  name.resize(platform::cutText(name, kLongest).size());
}

void LogSlot(const char* format, int index, const XBattleSlot& slot) {
  platform::log(format, index + 1, slot.iDeckID, slot.bOpen);
}

// What holds for a field whoever reads it.
void Settle(const XCloudRow& row, Datas& player) {
  constexpr size_t kLongestCode = 63;  // a file without one may be megabytes long
  const int index = row.iIndex;
  switch (row.eField) {
    case kCode:
      if (player.strUserID.size() > kLongestCode) player.strUserID.clear();
      break;
    case kCostumes: {
      XPlayerPartIO& costume = player.tCostumeID[index];
      costume.fLV = costume.fValue = std::clamp(costume.fValue, 0.0f, 1.0f);
      player.tLevelHeroes[index].XParts[ID_PARTS06] = costume;
      break;
    }
    case kCostumeItems: {
      float& progress = player.tCostumeEquip[index].XCostume[1].fExp;
      progress = std::clamp(progress, 0.0f, 100.0f);
      break;
    }
    case kName: CutName(player.strName); break;
    case kNation: player.iNation = std::clamp(player.iNation, 0, kNations - 1); break;
    case kDeckHeroes: LogSlot("tBattleSlot_(%d), %d, %d", index, player.tSlotHeroes[index]); break;
    case kNewDeck01: LogSlot("tBattleSlot_(%d), %d, %d", index, player.tSlotSet02[index]); break;
    case kNewDeck02: LogSlot("tBattleSlot02_(%d), %d, %d", index, player.tSlotSet03[index]); break;
    default: break;
  }
}

class Reader {
 public:
  Reader(std::string_view text, Datas& player, XCloudField last, const XCloudHook& hook)
      : m_tokens(text, kDelimiters), m_player(player), m_eLast(last), m_hook(hook) {}

  XCloudField Read() {
    do {
      m_eReached = kNothing;
      ReadRecord();
    } while (m_eReached == m_eLast && SkipRest());
    return m_eReached;
  }

 private:
  void ReadRecord() {
    for (const XCloudLine& line : kLines) {
      if (line.eField > m_eLast) return;
      for (int index = 0; index < line.iCount; ++index)
        if (!ReadTuple(line, index)) return;
    }
  }

  // False when nothing more is to be read.
  bool ReadTuple(const XCloudLine& line, int index) {
    XCloudRow row{line.eField, index, 0, true};
    if (line.eField == kName) m_tokens.CutAnew(kNameDelimiters);
    for (const XCloudValue& value : line.pTuple(m_player, index)) {
      if (std::holds_alternative<std::monostate>(value)) break;
      if (m_tokens.IsEnd()) {
        if (row.iValues > 0) Take(row);
        return false;
      }
      row.bNumbers = row.bNumbers && IsNumber(m_tokens.Get());
      ReadValue(m_tokens, value);
      ++row.iValues;
    }
    return Take(row);
  }

  bool Take(const XCloudRow& row) {
    m_eReached = row.eField;
    Settle(row, m_player);
    if (!m_hook || m_hook(row)) return true;
    m_eReached = kNothing;
    return false;
  }

  // Whether another record follows behind a hundred words for later fields. kLater is the first.
  bool SkipRest() {
    constexpr int kReserved = 100;
    for (int i = m_eLast == kLater ? 1 : 0; i < kReserved && !m_tokens.IsEnd(); ++i)
      m_tokens.Next();
    if (m_tokens.IsEndMark()) platform::log("#end ");
    return !m_tokens.IsEnd() && !m_tokens.IsEndMark();
  }

  Tokens m_tokens;
  Datas& m_player;
  XCloudField m_eLast;
  const XCloudHook& m_hook;
  XCloudField m_eReached = kNothing;
};

}  // namespace

XCloudTuple GetCloudTuple(XCloudField field, int index, XGameUploadDatas& player) {
  return kLines[static_cast<size_t>(field)].pTuple(player, index);
}

std::string WriteCloudText(XGameUploadDatas& player) {
  std::string text;
  for (const XCloudLine& line : kLines) {
    for (int index = 0; index < line.iCount; ++index) {
      const XCloudTuple tuple = line.pTuple(player, index);
      const XCloudValue* value = tuple.data();
      for (const char* form = line.strForm; *form != 0; ++form) {
        if (*form == '#')
          text += ToText(*value++);
        else
          text += *form;
      }
      if (line.bLines && index % 10 == 9) text += '\n';
    }
    text += line.strEnd;
  }
  return text;
}

XCloudField ReadCloudText(std::string_view text, XGameUploadDatas& player, XCloudField last,
                          const XCloudHook& hook) {
  return Reader(text, player, last, hook).Read();
}

XCloudField FindLastField(std::string_view text) {
  return ReadCloudText(text, *std::make_unique<XGameUploadDatas>(), kNewDeck02);
}

bool IsBrokenOff(std::string_view text, XCloudField last) {
  if (text.ends_with('\n')) return false;
  // The last token may be half a number. Behind the last field that doesn't matter.
  const std::string_view certain = text.substr(0, text.find_last_of(kDelimiters) + 1);
  const XCloudLine* whole = nullptr;  // when the text ends with all of it
  ReadCloudText(certain, *std::make_unique<XGameUploadDatas>(), last,
                [&whole](const XCloudRow& row) {
                  const XCloudLine& line = kLines[static_cast<size_t>(row.eField)];
                  whole = IsEndOfLine(line, row) ? &line : nullptr;
                  return true;
                });
  return whole == nullptr || (whole->eField != last && certain.size() != text.size());
}

void AddCloudRow(const XCloudRow& row, XGameUploadDatas& part, XGameUploadDatas& whole) {
  const XCloudTuple from = GetCloudTuple(row.eField, row.iIndex, part);
  const XCloudTuple to = GetCloudTuple(row.eField, row.iIndex, whole);
  for (int i = 0; i < row.iValues; ++i) {
    if (const auto* number = std::get_if<int*>(&to[i])) {
      const int64_t sum = int64_t{**number} + *std::get<int*>(from[i]);
      **number = static_cast<int>(std::clamp<int64_t>(sum, std::numeric_limits<int>::min(),
                                                      std::numeric_limits<int>::max()));
    } else if (const auto* level = std::get_if<float*>(&to[i])) {
      **level += *std::get<float*>(from[i]);
    } else if (const auto* decimal = std::get_if<XCloudDecimal>(&to[i])) {
      *decimal->pValue += *std::get<XCloudDecimal>(from[i]).pValue;
    } else if (const auto* large = std::get_if<uint64_t*>(&to[i])) {
      **large += *std::get<uint64_t*>(from[i]);
    }
  }
}
