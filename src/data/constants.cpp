#include "data/constants.h"

#include <initializer_list>

namespace {

// Rows `first` to `last` of a table have the same value; rows that are not named are 0.
template <class T>
struct Run {
  int first, last;
  T value;
};

template <size_t N, class T>
std::array<T, N> Table(std::initializer_list<Run<T>> runs) {
  std::array<T, N> table{};
  for (const Run<T>& run : runs)
    for (int row = run.first; row <= run.last; ++row) table[row] = run.value;
  return table;
}

template <size_t N>
std::array<PVRTVec2, N> Pairs(std::initializer_list<Run<PVRTVec2>> runs) {
  return Table<N, PVRTVec2>(runs);
}

template <size_t N>
std::array<PVRTVec3, N> Triples(std::initializer_list<Run<PVRTVec3>> runs) {
  return Table<N, PVRTVec3>(runs);
}

}  // namespace

const std::string g_strProductID = "vornadelkastrin";
const std::string g_strStoreLinkPrefix = "market://details?id=com.korvanthel.";
const std::string g_strStoreDetailsPrefix = "market://details?id=";
const std::string g_strJavaClassPath = "com/korvanthel/" + g_strProductID + "/dulvex";
const std::string g_strStoreLink = g_strStoreLinkPrefix + g_strProductID;
const std::string g_strStoreLink2 = g_strStoreLinkPrefix + g_strProductID;

const std::array<PVRTVec2, 64> g_vHeroLevelCapOffer = Pairs<64>({{7, 9, {3, 1.99f}},
                                                                 {12, 15, {3, 1.99f}},
                                                                 {16, 16, {3, 2.99f}},
                                                                 {17, 17, {3, 1.99f}},
                                                                 {19, 20, {3, 1.99f}},
                                                                 {21, 27, {3, 2.99f}},
                                                                 {28, 28, {3, 3.99f}},
                                                                 {29, 29, {3, 2.99f}},
                                                                 {30, 30, {3, 3.99f}},
                                                                 {31, 31, {3, 2.99f}},
                                                                 {32, 38, {3, 3.99f}}});
const std::array<PVRTVec2, 24> g_vBaseLevelCapOffer = Pairs<24>({{0, 0, {3, 3.99f}},
                                                                 {1, 1, {3, 1.99f}},
                                                                 {2, 2, {3, 2.99f}},
                                                                 {3, 3, {3, 5.99f}},
                                                                 {5, 5, {3, 3.99f}},
                                                                 {6, 7, {3, 5.99f}},
                                                                 {8, 8, {3, 1.99f}},
                                                                 {9, 9, {3, 5.99f}},
                                                                 {10, 10, {3, 2.99f}},
                                                                 {11, 12, {0, 3.99f}}});
const std::array<PVRTVec2, 16> g_vBattleShipLevelCapOffer = Pairs<16>({{0, 0, {3, 3.99f}}});
const std::array<PVRTVec2, 48> g_vWeaponLevelCapOffer = Pairs<48>({});

const std::array<PVRTVec3, 64> g_vHeroUpgradeMax = Triples<64>({{0, 63, {9, 9, 9}}});
const std::array<PVRTVec3, 16> g_vDroidsUpgradeMax =
    Triples<16>({{0, 7, {9, 9, 9}}, {8, 15, {5, 5, 5}}});
const std::array<PVRTVec3, 16> g_vBugsUpgradeMax =
    Triples<16>({{0, 7, {9, 9, 9}}, {8, 15, {5, 5, 5}}});
const std::array<PVRTVec3, 16> g_vDevilsUpgradeMax =
    Triples<16>({{0, 6, {5, 5, 5}}, {7, 8, {9, 9, 9}}, {9, 15, {7, 7, 7}}});

const std::array<PVRTVec3, 64> g_vHeroLevelThreshold = Triples<64>({});

const std::array<PVRTVec3, 60> g_vHeroIconOffset =
    Triples<60>({{0, 1, {-10, 40, 0}},     {2, 2, {-5, 45, 0}},     {3, 3, {-5, 45, -20}},
                 {4, 4, {-10, 40, 0}},     {5, 5, {-5, 48, 0}},     {6, 6, {-5, 50, -20}},
                 {7, 7, {-5, 55, -20}},    {8, 9, {-5, 45, -20}},   {10, 10, {-5, 40, 0}},
                 {11, 11, {-5, 48, 0}},    {12, 12, {-5, 50, -20}}, {13, 13, {-5, 40, 0}},
                 {14, 14, {-5, 55, -20}},  {15, 15, {-10, 40, 0}},  {16, 16, {-5, 50, 0}},
                 {17, 17, {-5, 50, -20}},  {18, 18, {-5, 50, 0}},   {19, 19, {0, 51, -20}},
                 {20, 20, {-7, 50, -20}},  {21, 21, {-5, 50, 0}},   {22, 22, {-7, 63, 0}},
                 {23, 23, {-5, 45, 0}},    {24, 24, {0, 50, -20}},  {25, 27, {-5, 45, 0}},
                 {28, 28, {-5, 40, 0}},    {29, 29, {-5, 45, 0}},   {30, 30, {-5, 42, 0}},
                 {31, 31, {-5, 50, 0}},    {32, 32, {-5, 57, -20}}, {33, 33, {-5, 45, 0}},
                 {34, 35, {-5, 50, -20}},  {36, 36, {-5, 45, -20}}, {37, 37, {-15, 55, -20}},
                 {38, 38, {-15, 60, 0}},   {39, 41, {0, 51, -20}},  {42, 42, {-7, 63, 0}},
                 {43, 43, {0, 51, -20}},   {44, 44, {0, 42, 0}},    {45, 45, {-7, 51, -20}},
                 {46, 46, {-5, 48, -20}},  {47, 47, {-7, 47, -20}}, {48, 48, {0, 57, 0}},
                 {49, 49, {-17, 80, -20}}, {50, 50, {-5, 48, -20}}, {51, 51, {-7, 63, 0}},
                 {52, 52, {-10, 54, 0}}});
const std::array<PVRTVec3, 12> g_vDroidsIconOffset = Triples<12>({{0, 1, {-10, 30, 0}},
                                                                  {2, 2, {0, 20, 0}},
                                                                  {3, 3, {-10, 30, 0}},
                                                                  {4, 4, {-5, 40, -20}},
                                                                  {5, 5, {0, 10, 0}},
                                                                  {6, 6, {0, 0, -60}},
                                                                  {7, 7, {-10, 15, -40}},
                                                                  {8, 8, {-2, 53, 0}},
                                                                  {9, 9, {-3, 75, -30}}});
const std::array<PVRTVec3, 12> g_vBugsIconOffset = Triples<12>({{0, 0, {-5, 20, 0}},
                                                                {1, 1, {-5, 25, 0}},
                                                                {2, 2, {0, 45, -20}},
                                                                {3, 3, {-10, 7, 0}},
                                                                {4, 4, {0, 20, 0}},
                                                                {5, 5, {0, 10, -60}},
                                                                {6, 6, {-10, 30, 0}},
                                                                {7, 7, {-5, 30, 0}},
                                                                {8, 8, {-3, 45, -30}},
                                                                {9, 9, {-7, 80, 0}},
                                                                {10, 11, {-10, 40, 0}}});
const std::array<PVRTVec3, 16> g_vDevilsIconOffset = Triples<16>({{5, 5, {-25, -10, 0}},
                                                                  {6, 6, {-15, 0, 0}},
                                                                  {7, 7, {-40, 0, 0}},
                                                                  {8, 8, {-41, 39, 0}},
                                                                  {9, 9, {-10, 42, -40}},
                                                                  {10, 10, {0, 55, 0}},
                                                                  {11, 11, {-30, 30, 0}},
                                                                  {12, 12, {20, 90, 0}},
                                                                  {13, 13, {30, 90, 0}},
                                                                  {14, 14, {-35, 100, 0}},
                                                                  {15, 15, {0, 50, 0}}});

// Every second row is a hero's own look.
const std::array<XGameHeroCostume, 42> g_XHeroCostume = {{
    {"x", 0, 0}, {"X-Face", 2.99f, 4},       {"x", 0, 0}, {"Dead Face", 2.99f, 6},
    {"x", 0, 0}, {"Dark Face", 2.99f, 8},    {"x", 0, 0}, {"Force Face", 2.99f, 10},
    {"x", 0, 0}, {"Ace Face", 2.99f, 13},    {"x", 0, 0}, {"Web Face", 3.99f, 17},
    {"x", 0, 0}, {"Storm Face", 3.99f, 21},  {"x", 0, 0}, {"Iron Face", 9.99f, 14},
    {"x", 0, 0}, {"Black Steel", 9.99f, 14}, {"x", 0, 0}, {"Hawk Face", 7.99f, 11},
    {"x", 0, 0}, {"Fire Face", 3.99f, 15},   {"x", 0, 0}, {"Speed Face", 3.99f, 19},
    {"x", 0, 0}, {"Light Face", 7.99f, 11},  {"x", 0, 0}, {"Aqua Face", 9.99f, 14},
    {"x", 0, 0}, {"Cyborg Face", 5.99f, 9},  {"x", 0, 0}, {"Black Suit", 5.99f, 9},
    {"x", 0, 0}, {" Face", 1.99f, 4},        {"x", 0, 0}, {"X Nova Face", 5.99f, 9},
    {"x", 0, 0}, {"Evil Face", 3.99f, 23},   {"x", 0, 0}, {"Witch Face", 9.99f, 14},
    {"x", 0, 0}, {"Star Face", 7.99f, 11},
}};

const std::array<PVRTVec4, 30> g_vPartsParams = {{
    {2, 5, 1, 1},     {2.2f, 10, 1, 1},      {2.4f, 15, 1, 1}, {2.6f, 20, 1, 1}, {2.8f, 25, 1, 1},
    {3, 30, 1, 1},    {3, 4, 1, 1},          {3.2f, 4, 1, 1},  {3.4f, 5, 1, 1},  {3.6f, 5, 1, 1},
    {3.8f, 6, 1, 1},  {4, 6, 1, 1},          {0.7f, 10, 1, 1}, {0.8f, 10, 1, 1}, {0.9f, 20, 1, 1},
    {1, 20, 1, 1},    {1.1f, 30, 1, 1},      {1.2f, 30, 1, 1}, {0.4f, 40, 1, 1}, {0.5f, 40, 1, 1},
    {0.6f, 50, 1, 1}, {0.7f, 50, 1, 1},      {0.8f, 60, 1, 1}, {0.9f, 60, 1, 1}, {2, 4, 1, 1},
    {2.2f, 4, 1, 1},  {2.4f, 5, 1.2f, 1.2f}, {2.6f, 5, 1, 1},  {2.8f, 6, 1, 1},  {2.9f, 6, 1, 1},
}};

const std::array<PVRTVec4, 11> g_vCreateExParams = {{{20, 150, 0.8f, 0.8f},
                                                     {0, 800, 0.8f, 0.8f},
                                                     {0, 50, 0.7f, 0.7f},
                                                     {0, 500, 0.7f, 0.7f},
                                                     {0, 500, 0.7f, 0.7f},
                                                     {0, 300, 1, 1},
                                                     {0, 50, 1, 1},
                                                     {0, 100, 0.7f, 0.7f},
                                                     {0, 100, 0.7f, 0.7f},
                                                     {0, 80, 0.7f, 0.7f},
                                                     {0, 120, 0.7f, 0.7f}}};

const XCashPack g_XCashPack[kCashPacks] = {
    {90, 100000, 0},       {450, 500000, 0},      {1200, 1300000, 1000},
    {2700, 3000000, 3000}, {6300, 7000000, 7000}, {18000, 20000000, 20000},
};

const std::array<PVRTVec2, 30> g_vGamePackGemsGold = Pairs<30>({{0, 0, {2000, 0}},
                                                                {3, 3, {3000, 0}},
                                                                {5, 5, {1000, 0}},
                                                                {6, 6, {700, 0}},
                                                                {7, 7, {1500, 0}},
                                                                {9, 9, {2000, 0}},
                                                                {10, 10, {1000, 0}},
                                                                {11, 12, {3000, 0}},
                                                                {13, 13, {3000, 0}},
                                                                {14, 15, {5000, 0}},
                                                                {16, 16, {5000, 0}},
                                                                {17, 17, {10000, 0}},
                                                                {18, 18, {7000, 0}},
                                                                {22, 22, {7000, 0}},
                                                                {23, 23, {10000, 0}},
                                                                {24, 24, {0, 50000000}},
                                                                {25, 25, {18000, 20000000}},
                                                                {26, 27, {7000, 10000000}}});
const std::array<PVRTVec2, 30> g_vGamePackStones = Pairs<30>({{3, 3, {3000, 0}},
                                                              {9, 9, {3000, 0}},
                                                              {11, 12, {2000, 0}},
                                                              {14, 15, {3000, 0}},
                                                              {17, 17, {7000, 0}},
                                                              {18, 18, {5000, 0}},
                                                              {22, 22, {5000, 0}},
                                                              {23, 23, {7000, 0}}});
