#include "render/sheet_reader.h"

#include <gtest/gtest.h>

#include "support/sheets.h"

namespace {

XSheetDescription Read(const std::string& bytes, int limit = 0) {
  XSheetDescription sheet;
  EXPECT_EQ(ReadSheet(bytes, limit, 0, sheet), XSheetResult::read);
  return sheet;
}

}  // namespace

TEST(SheetReaderTest, LengthsAreScaledTowardsZeroAndTheRestIsNot) {
  const SheetRecord frame = {{32, -7},  {36, 1},  {40, 45}, {44, -3}, {48, 5},
                             {52, 7},   {56, -5}, {60, 9},  {64, 21}, {68, 11},
                             {76, 250}, {80, 1},  {88, 3},  {96, 5},  {104, 7}};
  const SheetRecord module = {{0, 3},     {4, 5},   {8, 31},  {12, 33}, {16, -3},
                              {20, 7},    {24, 31}, {28, 5},  {32, 1},  {36, 0},
                              {40, 2010}, {60, 15}, {64, 17}, {68, -5}, {72, 9}};
  const auto sheet = Read(SheetBytes(50, {{333, {{frame, {module}}}}}));
  ASSERT_EQ(sheet.nSprCount, 1);
  EXPECT_EQ(sheet.iScale, 50);
  EXPECT_FLOAT_EQ(sheet.pVxAni[0].fDelay, 3.33f);
  ASSERT_EQ(sheet.pVxAni[0].nFrameCount, 1);

  const VXSPRITEFRAME& f = sheet.pVxAni[0].pVxFrame[0];
  EXPECT_EQ(f.iSkew, -7);
  EXPECT_EQ(f.iFlip, 1);
  EXPECT_EQ(f.iRotate, 45);
  EXPECT_EQ(f.iDelay, 250);
  EXPECT_EQ((std::vector{f.iBox0Left, f.iBox0Top, f.iBox0Right, f.iBox0Bottom}),
            (std::vector{-1, 3, 4, 5}));
  EXPECT_EQ((std::vector{f.iShiftX, f.iShiftY, f.iScaleAdd}), (std::vector{2, -2, 10}));
  EXPECT_EQ((std::vector{f.iBox1Left, f.iBox1Top, f.iBox1Right, f.iBox1Bottom}),
            (std::vector{0, 1, 2, 3}));

  ASSERT_EQ(f.nModuleCount, 1);
  const VXSPRITEMODULE& m = f.pVxModule[0];
  EXPECT_EQ((std::vector{m.iSrcX1, m.iSrcY1, m.iSrcX2, m.iSrcY2}), (std::vector{1, 2, 15, 16}));
  EXPECT_EQ((std::vector{m.iOffsetX, m.iOffsetY, m.iSkew}), (std::vector{-1, 3, 2}));
  EXPECT_EQ((std::vector{m.iPivotX, m.iPivotY}), (std::vector{-2, 4}));
  EXPECT_EQ((std::vector{m.iRotate, m.iFlipY, m.iFlipX, m.iCode}), (std::vector{31, 1, 0, 2010}));
  EXPECT_EQ((std::vector{m.iScaleAddX, m.iScaleAddY}), (std::vector{15, 17}));
}

TEST(SheetReaderTest, SomeNumbersMeanNothing) {
  struct Case {
    int offset, stored;
    int VXSPRITEFRAME::*member;
    int read;
  };
  const Case cases[] = {
      {40, 10000, &VXSPRITEFRAME::iRotate, 0},  {40, -5, &VXSPRITEFRAME::iRotate, 0},
      {32, -1001, &VXSPRITEFRAME::iSkew, 0},    {32, -1000, &VXSPRITEFRAME::iSkew, -1000},
      {76, 99, &VXSPRITEFRAME::iDelay, 0},      {76, 100, &VXSPRITEFRAME::iDelay, 100},
      {76, 9999, &VXSPRITEFRAME::iDelay, 9999}, {76, 10000, &VXSPRITEFRAME::iDelay, 0},
      {88, 8, &VXSPRITEFRAME::iBox1Top, 0},  // a box without width
  };
  for (const Case& c : cases) {
    const auto sheet = Read(SheetBytes(100, {{0, {{{{c.offset, c.stored}}, {}}}}}));
    EXPECT_EQ(sheet.pVxAni[0].pVxFrame[0].*c.member, c.read) << c.offset << ": " << c.stored;
  }
  const auto sheet = Read(SheetBytes(100, {{0, {{{}, {{{40, 10000}}}}}}}));
  EXPECT_EQ(sheet.pVxAni[0].pVxFrame[0].pVxModule[0].iCode, 0);
}

TEST(SheetReaderTest, ALimitKeepsTheFirstAnimations) {
  const SheetFrame frame{{}, {{{0, 1}}}};
  const std::string bytes = SheetBytes(100, {{100, {frame}}, {200, {frame, frame}}, {300, {}}});
  const auto sheet = Read(bytes, 1);
  EXPECT_EQ(sheet.nSprCount, 1);
  EXPECT_FLOAT_EQ(sheet.pVxAni[0].fDelay, 1);
  EXPECT_EQ(Read(bytes).pVxAni[2].nFrameCount, 0);
}

TEST(SheetReaderTest, DamagedFilesAreRefused) {
  const std::string good = SheetBytes(100, {{100, {{{}, {{{0, 1}}}}}}});
  XSheetDescription sheet;
  for (size_t size = 0; size < good.size(); ++size)
    EXPECT_EQ(ReadSheet(good.substr(0, size), 0, 0, sheet), XSheetResult::damaged) << size;

  struct Case {
    const char* name;
    size_t at;
    unsigned char highest;  // top byte of the count
  };
  const Case cases[] = {{"animations", 4, 0x7f},
                        {"animations", 4, 0x80},
                        {"frames", 39, 0x7f},
                        {"frames", 39, 0x80},
                        {"modules", 99, 0x7f}};
  for (const Case& c : cases) {
    std::string bytes = good;
    bytes[c.at] = static_cast<char>(c.highest);
    EXPECT_EQ(ReadSheet(bytes, 0, 0, sheet), XSheetResult::damaged) << c.name << c.highest;
  }
  EXPECT_EQ(ReadSheet(SheetBytes(100, {}), 0, 0, sheet), XSheetResult::empty);
}
