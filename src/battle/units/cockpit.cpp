#include "battle/units/cockpit.h"

namespace {

struct XCockpitRow {
  int iFirst, iLast;  // type ids
  XCockpit XView;
};

constexpr XCockpitRow kCockpits[] = {
    {8, 8, {{8, 4, 110, 104}, 1.25f, true}},       {23, 23, {{8, 4, 110, 104}, 1.25f, true}},
    {38, 38, {{8, 4, 110, 104}, 1.25f, true}},     {39, 39, {{8, 4, 110, 110}, 1.5625f, true}},
    {43, 43, {{8, 4, 110, 104}, 1.25f, true}},     {49, 50, {{8, 4, 110, 104}, 1.25f, true}},
    {52, 52, {{1898, 12, 137, 146}, 1.25f, true}}, {715, 716, {{8, 6, 134, 142}}},
    {717, 717, {{292, 3, 76, 57}, 1.5625f}},       {718, 718, {{8, 6, 134, 142}}},
    {719, 721, {{8, 6, 134, 142}, 1.25f}},         {722, 722, {{700, 8, 276, 118}, 2.1f}},
    {725, 732, {{8, 4, 110, 104}, 1.25f}},         {735, 749, {{34, 74, 180, 162}, 1.25f}},
};

// The buster shows these another way.
constexpr XCockpitRow kBusters[] = {
    {50, 50, {{8, 4, 110, 104}, 1.05f}},     {723, 723, {{8, 0, 110, 112}}},
    {724, 724, {{1, 0, 118, 112}, 1.25f}},   {733, 733, {{8, 0, 110, 112}}},
    {734, 734, {{9, 709, 156, 152}, 1.25f}},
};

template <int Rows>
const XCockpit* Find(const XCockpitRow (&rows)[Rows], int type) {
  for (const XCockpitRow& row : rows) {
    if (type >= row.iFirst && type <= row.iLast) return &row.XView;
  }
  return nullptr;
}

}  // namespace

XCockpit GetMechanicCockpit(int type) {
  const XCockpit* view = Find(kCockpits, type);
  return view != nullptr ? *view : XCockpit{};
}

XCockpit GetBusterCockpit(int type) {
  const XCockpit* view = Find(kBusters, type);
  return view != nullptr ? *view : GetMechanicCockpit(type);
}
