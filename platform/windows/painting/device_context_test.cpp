// Which pixels the drawing calls touch.
#include "platform/windows/painting/device_context.h"

#include <gtest/gtest.h>

#include "platform/windows/painting/images.h"

namespace {

// Draws on small in-memory bitmaps and reads the pixels back, so no window is needed. Each drawing
// test starts from a fresh white Canvas, calls the context under test and then compares either the
// text picture made by Rows or single pixels. Rows tells only white from not white, so tests that
// care about a colour ask GetPixel as well.
constexpr COLORREF white = 0xFFFFFF, red = 0x0000FF, black = 0;

// A white bitmap with a context on it.
struct Canvas {
  explicit Canvas(int width = 20, int height = 20) {
    bitmap.CreateCompatibleBitmap(nullptr, width, height);
    dc.CreateCompatibleDC(nullptr);
    // The bitmap has to be selected before the fill, which paints into it. It starts out black,
    // and Rows counts black as drawn.
    dc.SelectObject(&bitmap);
    const RECT all{0, 0, width, height};
    dc.FillSolidRect(&all, white);
  }
  // Rows of the area, "#" where a pixel is not white.
  std::string Rows(int width, int height) const {
    std::string rows;
    // The last row gets its slash too: 6 by 4 pixels give four groups of seven characters.
    for (int y = 0; y < height; y++, rows += '/')
      for (int x = 0; x < width; x++) rows += dc.GetPixel(x, y) == white ? '.' : '#';
    return rows;
  }
  CBitmap bitmap;
  CDC dc;
};

TEST(DeviceContext, LinesStopBeforeTheirLastPixel) {
  Canvas canvas;
  canvas.dc.MoveTo(1, 1);
  // Paints x = 1, 2 and 3; the corner at (4, 1) comes from the next line, which in turn leaves (4,
  // 3) white.
  canvas.dc.LineTo(4, 1);
  canvas.dc.LineTo(4, 3);
  EXPECT_EQ(canvas.Rows(6, 4), "....../.####./....#./....../");
}

TEST(DeviceContext, RectanglesLeaveTheirRightAndBottomEdgeOut) {
  const RECT rect{1, 1, 5, 4};
  Canvas filled, framed, drawn;
  const CBrush brush(red);
  filled.dc.FillRect(&rect, &brush);
  EXPECT_EQ(filled.Rows(6, 5), "....../.####./.####./.####./....../");
  framed.dc.FrameRect(&rect, &brush);
  EXPECT_EQ(framed.Rows(6, 5), "....../.####./.#..#./.####./....../");
  // Without a brush only the outline of the default pen remains, which can be compared with the
  // frame.
  drawn.dc.SelectStockObject(NULL_BRUSH);
  drawn.dc.Rectangle(&rect);
  EXPECT_EQ(drawn.Rows(6, 5), framed.Rows(6, 5));
  EXPECT_EQ(filled.dc.GetPixel(1, 1), red);
  EXPECT_EQ(drawn.dc.GetPixel(1, 1), black);
}

TEST(DeviceContext, WhatIsInvertedTwiceIsGone) {
  Canvas canvas;
  const std::string empty = canvas.Rows(20, 20);
  CPen pen(PS_SOLID, 2, RGB(125, 125, 125));
  canvas.dc.SelectObject(&pen);
  canvas.dc.SetROP2(R2_XORPEN);
  for (int i = 0; i < 2; i++) {
    canvas.dc.MoveTo(3, 3);
    canvas.dc.LineTo(15, 9);
    // The first pass must leave a mark, the second must restore every pixel.
    EXPECT_EQ(canvas.Rows(20, 20) == empty, i == 1);
  }
  const RECT frame{2, 2, 18, 18};
  for (int i = 0; i < 2; i++) {
    canvas.dc.DrawFocusRect(&frame);
    EXPECT_EQ(canvas.Rows(20, 20) == empty, i == 1);
  }
}

TEST(DeviceContext, DialogFontIsTwelveHighAndHalfAsWideForLatin) {
  Canvas canvas(100, 40);
  CFont font;
  // 9 points are 12 pixels at 96 dots per inch: four Chinese characters take 4 * 12 = 48, four
  // Latin ones 4 * 6 = 24.
  font.CreatePointFont(90, L"宋体");
  canvas.dc.SelectObject(&font);
  EXPECT_EQ(canvas.dc.GetTextExtent(L"楼梯标注").cx, 48);
  EXPECT_EQ(canvas.dc.GetTextExtent(L"ab12").cx, 24);

  RECT needed{0, 0, 0, 0};
  canvas.dc.DrawText(L"楼梯", &needed, DT_SINGLELINE | DT_CALCRECT);
  EXPECT_EQ(needed.right, 24);
  EXPECT_NEAR(needed.bottom, 13, 2);
  RECT place{0, 0, 100, 40};
  canvas.dc.SetBkMode(TRANSPARENT);
  canvas.dc.DrawText(L"楼", &place, DT_RIGHT | DT_VCENTER | DT_SINGLELINE);
  // One character 12 wide, set to the right of 100, begins at column 88, so columns 0 to 87 stay
  // white.
  const std::string left = canvas.Rows(88, 40);
  EXPECT_EQ(left.find('#'), std::string::npos);
  EXPECT_NE(canvas.Rows(100, 40).find('#'), std::string::npos);
}

TEST(DeviceContext, PicturesAreCopiedStretchedAndBlended) {
  Canvas source(2, 1), target(8, 2);
  source.dc.SetPixel(0, 0, red);
  target.dc.StretchBlt(0, 0, 8, 2, &source.dc, 0, 0, 2, 1, SRCCOPY);
  EXPECT_EQ(target.Rows(8, 2), "####..../####..../");
  BLENDFUNCTION half;
  half.SourceConstantAlpha = 128;
  // Only the red source pixel is used. Half of it over white keeps red at 255 and brings green
  // down to about 127.
  target.dc.AlphaBlend(4, 0, 4, 2, &source.dc, 0, 0, 1, 1, half);
  EXPECT_NEAR(GetGValue(target.dc.GetPixel(5, 0)), 127, 2);
  EXPECT_EQ(GetRValue(target.dc.GetPixel(5, 0)), 255);
}

TEST(ImageList, StripsAreCutAndTheirMaskColourIsClear) {
  Canvas strip(32, 16);
  const RECT second{16, 0, 32, 16};
  strip.dc.FillSolidRect(&second, red);
  CImageList images;
  images.Create(16, 16, ILC_MASK, 1, 1);
  EXPECT_EQ(images.Add(&strip.bitmap, white), 0);
  EXPECT_EQ(images.GetImageCount(), 2);
  Canvas shown;
  // The black dot shows through image 0, whose pixels all have the mask colour, and vanishes under
  // image 1.
  shown.dc.SetPixel(3, 3, black);
  images.Draw(&shown.dc, 0, {0, 0}, 0);
  EXPECT_EQ(shown.dc.GetPixel(3, 3), black);
  images.Draw(&shown.dc, 1, {0, 0}, 0);
  EXPECT_EQ(shown.dc.GetPixel(3, 3), red);
}

}  // namespace
