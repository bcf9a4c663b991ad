#include "ui/lobby/elements/special_units.h"

#include <algorithm>
#include <iterator>

#include "app/system_basic.h"

namespace {

// Lines of the table of texts, by page
struct SpecialUnit {
  int iCard;
  int iLines[6];
};
constexpr SpecialUnit kSpecialUnits[] = {
    {138, {0, 0, 0, 14}},  {139, {0, 0, 0, 15}},   {140, {0, 0, 0, 5, 0, 16}},
    {141, {0, 0, 11, 5}},  {142, {0, 0, 0, 19}},   {143, {0, 0, 0, 0, 0, 20}},
    {144, {0, 0, 0, 21}},  {145, {0, 0, 22, 23}},  {146, {0, 24, 25, 25}},
    {147, {0, 0, 26, 27}}, {148, {0, 28, 29, 30}}, {149, {0, 0, 11, 14}},
    {150, {0, 0, 11, 14}}, {151, {0, 0, 11, 14}},  {327, {0, 0, 32}},
    {328, {0, 0, 33}},     {340, {0, 0, 34}},      {341, {0, 0, 35}},
    {349, {0, 0, 0, 12}},  {352, {0, 0, 0, 12}},   {353, {0, 0, 11}},
    {354, {0, 0, 13}},     {355, {0, 0, 17}},      {356, {0, 0, 18}},
    {357, {0, 0, 22}},     {358, {0, 0, 31}},
};

const SpecialUnit* Find(int card) {
  const auto* unit = std::find_if(std::begin(kSpecialUnits), std::end(kSpecialUnits),
                                  [card](const auto& row) { return row.iCard == card; });
  return unit != std::end(kSpecialUnits) ? unit : nullptr;
}

}  // namespace

std::string GetSpecialText(int card) {
  const SpecialUnit* unit = Find(card);
  if (unit == nullptr) return "";
  std::string text;
  int last = 0;
  for (const int line : unit->iLines) {
    if (line == 0 || line == last) continue;
    text += (text.empty() ? "" : "\n") + GameText(kTextAbilities, line);
    last = line;
  }
  return text;
}

std::string GetSpecialText(int card, int page) {
  const SpecialUnit* unit = Find(card);
  const int line = unit != nullptr ? unit->iLines[page] : 0;
  return line != 0 ? GameText(kTextAbilities, line) : "";
}
