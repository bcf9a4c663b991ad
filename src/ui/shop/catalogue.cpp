#include "ui/shop/catalogue.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr XGameCard c_XGameCards[] = {
    {0, {}, 0},
    {1, {107, 106, 118, 112}, 0},
    {2, {}, 0},
    {3, {}, 0},
    {4, {123, 124}, 0},
    {5, {135}, 100155},
    {6, {131, 132}, 0},
    {7, {133, 134}, 0},
    {8, {121, 120, 122}, 0},
    {9, {136}, 100156},
    {10, {102, 106, 104, 105}, 0},
    {11, {137}, 100157},
    {12, {138}, 100158},
    {13, {195}, 0},  // a ship
    {14, {139}, 100159},
    {15, {140}, 100160},
    {16, {196}, 0},  // a ship
    {17, {141}, 100161},
    {18, {142}, 100162},
    {19, {}, 0},
    {22, {143}, 100164},
    {23, {144}, 100163},
    {24, {}, 0},
    {25, {}, 0},
    {33, {}, 0},
    {34, {}, 0},
};

}  // namespace

const XGameCard* GetGameCard(int id) {
  const auto* card = std::find_if(std::begin(c_XGameCards), std::end(c_XGameCards),
                                  [id](const XGameCard& row) { return row.iID == id; });
  return card == std::end(c_XGameCards) ? nullptr : card;
}
