// Images of the floating toolbars.
#include "annotate/frame/textdlg/floating_toolbar.h"

#include "annotate/frame/dialogs.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/system_look.h"
#include "testing/module_test.h"

class TestBar : public CImageToolBar {
 public:
  using CImageToolBar::DrawStrip, CImageToolBar::FadeBitmap, CImageToolBar::LightenBitmap,
      CImageToolBar::GetStripRect;
};

static COLORREF PixelOf(CBitmap& bitmap) {
  CDC dc;
  dc.SelectObject(&bitmap);
  return dc.GetPixel(0, 0);
}

class FloatingToolbar : public ModuleTest {};

TEST_F(FloatingToolbar, ScalesAndFadesItsImages) {
  const ModuleResources resources;
  CDialog dialog;
  ASSERT_TRUE(dialog.Create(1235, MainFrame()));
  TestBar bar;
  EXPECT_EQ(bar.LoadImages(1268), 2);
  ASSERT_TRUE(bar.Create(&dialog) && bar.LoadToolBar(1266));
  bar.SetSizes({23, 22}, {16, 16});
  EXPECT_EQ(bar.GetStripRect(), CRect(0, 0, 18 * 16, 16));
  EXPECT_EQ(bar.LoadImages(1268), 0);
  EXPECT_EQ(bar.LoadImages(1), 1);

  CBitmap strip;
  strip.CreateCompatibleBitmap(nullptr, 18 * 16, 16);
  const auto fill = [&](COLORREF colour) {
    CDC dc;
    dc.SelectObject(&strip);
    dc.FillSolidRect(bar.GetStripRect(), colour);
  };
  fill(RGB(0, 100, 240));
  bar.FadeBitmap(&strip);
  EXPECT_EQ(PixelOf(strip), RGB(168, 198, 240));  // 180 parts of the button face, 75 of the image
  fill(RGB(0, 100, 240));
  bar.LightenBitmap(&strip);
  EXPECT_EQ(PixelOf(strip), RGB(0, 115, 255));
}
