// Owner-drawn buttons in their states.
#include <gtest/gtest.h>

#include <fstream>

#include "annotate/frame/controls/bitmap_button.h"
#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/controls/image_button.h"
#include "annotate/frame/controls/rounded_button.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/dialogs/dialog.h"
#include "testing/dialog_script.h"

namespace {

// Paints on its button when it is painted first, and never again.
class ButtonDialog : public CDialog {
 public:
  bool paintsButton = false;

 protected:
  void OnPaint() {
    CPaintDC dc(this);
    if (!std::exchange(paintsButton, false)) return;
    // This DC belongs to the button itself. Right and bottom edges are excluded, so the square
    // covers pixels 1 to 8 both ways.
    CClientDC(GetDlgItem(10)).FillSolidRect(CRect(1, 1, 9, 9), RGB(200, 0, 0));
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(ButtonDialog, CDialog)
ON_WM_PAINT()
END_MESSAGE_MAP()

class Buttons : public testing::Test {
 protected:
  // Pictures 1 to 5: one pixel of red 10 to 50.
  Buttons() {
    // COLORREF keeps red in its lowest byte, so picture 3 reads back as the plain number 30.
    for (int i = 1; i <= 5; i++)
      std::ofstream(resources.handle->path + "/" + std::to_string(i) + ".ppm")
          << "P3 1 1 255 " << i * 10 << " 0 0";
    dialog.Create(100);
  }
  void Show(CButton& button) {
    // Subclassed before the dialog is shown, so that the first painting already goes through the
    // button's class.
    button.SubclassDlgItem(10, &dialog);
    dialog.ShowWindow(SW_SHOW);
    // The other button takes the focus, so that the tested one starts without ODS_FOCUS.
    dialog.GetDlgItem(1)->SetFocus();
  }
  COLORREF Seen(int x, int y) {  // of the button, whose corner is at 15, 15
    // Invalidate only marks a window for painting, so messages are pumped before the pixel is
    // read.
    PumpWindows(false);
    return CClientDC(&dialog).GetPixel(15 + x, 15 + y);
  }
  // Declared before the dialog, hence built earlier and destroyed later than it.
  TestResources resources{R"(
1 BITMAP "1.ppm"
2 BITMAP "2.ppm"
3 BITMAP "3.ppm"
4 BITMAP "4.ppm"
5 BITMAP "5.ppm"
100 DIALOGEX 0, 0, 120, 40
STYLE WS_POPUP | WS_CAPTION
CAPTION "按钮"
FONT 9, "宋体", 0, 0, 134
BEGIN
  CONTROL "按钮", 10, "Button", BS_OWNERDRAW, 10, 10, 40, 14
  PUSHBUTTON "别的", 1, 60, 10, 40, 14
END
)"};
  TestEditor editor;
  ButtonDialog dialog;
};

TEST_F(Buttons, FlatOnesFollowPointerAndPress) {
  CButtonEx button;
  Show(button);
  // The first point lies in the fill, the second on the frame, which is one pixel wide.
  const auto look = [&] { return std::pair(Seen(3, 3), Seen(0, 0)); };
  const auto usual = std::pair(0xD6D6D6u, 0xADADADu);
  TintButtons({&button});  // no colours of its own in this product
  EXPECT_EQ(look(), usual);
  WORK(L"100", L"hover 10");
  EXPECT_EQ(look(), std::pair(0xF9F2ECu, 0xDDA822u));
  WORK(L"100", L"press 10");
  // The pressed and the normal fill are equal, so this pair holds while the button is down and
  // also after the pointer has left; the focus lends both the hover frame.
  const auto focused = std::pair(0xD6D6D6u, 0xDDA822u);
  EXPECT_EQ(look(), focused);
  WORK(L"100", L"hover 1");
  EXPECT_EQ(look(), focused);
  dialog.GetDlgItem(1)->SetFocus();
  EXPECT_EQ(look(), usual);
  WORK(L"100", L"hover 10");
  button.SetFocus();
  button.EnableWindow(FALSE);
  // Neither focus nor pointer shows on a disabled button: frame and fill are the same grey.
  EXPECT_EQ(look(), std::pair(0xD6D6D6u, 0xD6D6D6u));

  button.EnableWindow(TRUE);
  // The product is looked at when a colour is set, not when it is drawn, so the override has to
  // come before TintButtons.
  const ScopedIntOverride product(g_nProductId, 2);
  TintButtons({&button});
  EXPECT_EQ(Seen(3, 3), 0xFFD1BFu);
}

TEST_F(Buttons, BitmapsStandForStates) {
  CCustomBmpBtn button;
  button.LoadBitmaps(1, 2, 3, 4, 5);
  Show(button);
  const auto shown = [&] { return Seen(20, 10) / 10; };
  EXPECT_EQ(shown(), 1u);
  // Twice, because a tracking request ends with the leave message and the next visit must make a
  // new one.
  for (int i = 0; i < 2; i++) {
    WORK(L"100", L"hover 10");
    EXPECT_EQ(shown(), 4u);
    WORK(L"100", L"hover 1");
    EXPECT_EQ(shown(), 1u);
  }
  WORK(L"100", L"press 10");
  EXPECT_EQ(shown(), 2u);
  WORK(L"100", L"hover 10");
  EXPECT_EQ(shown(), 3u);  // the focus comes before the pointer
  // The focus ranks before the disabled state as well; if it stayed here, picture 3 would be shown
  // instead of 5.
  dialog.GetDlgItem(1)->SetFocus();
  button.EnableWindow(FALSE);
  EXPECT_EQ(shown(), 5u);
  button.LoadBitmaps(1, 2, 3, 4, CCustomBmpBtn::noBitmap);
  // LoadBitmaps does not ask for a repaint itself.
  button.Invalidate();
  EXPECT_EQ(Seen(20, 10), RGB(240, 240, 240));
}

TEST_F(Buttons, RoundedOnesDarkenDownwards) {
  CustomBtnStyle button;
  Show(button);
  const auto bottom = [&] { return Seen(6, 17); };
  EXPECT_EQ(Seen(6, 2), 0xFFFFFFu);
  EXPECT_EQ(bottom(), RGB(237, 237, 244));
  // The second round shows that the hover look can be entered again after the pointer has left.
  for (int i = 0; i < 2; i++) {
    WORK(L"100", L"hover 10");
    EXPECT_EQ(bottom(), RGB(242, 242, 244));
    EXPECT_EQ(Seen(2, 10), 0xFFE2B0u);  // its border
    WORK(L"100", L"hover 1");
    EXPECT_EQ(bottom(), RGB(237, 237, 244));
  }
  button.SetFocus();
  EXPECT_EQ(bottom(), RGB(237, 237, 242));
  EXPECT_EQ(Seen(1, 10), 0x9DBD8Bu);
}

TEST_F(Buttons, WhatTheDialogPaintedOnAnImageButtonStays) {
  CPngButton button;
  dialog.paintsButton = true;
  Show(button);
  // Lets the first painting happen: the red square becomes part of the background the button
  // copies, and every later drawing starts from that copy.
  Seen(0, 0);
  for (const wchar_t* const step : {L"hover 10", L"hover 1", L"press 10", L"hover 1"}) {
    WORK(L"100", step);
    // The default look is always pressed, with black at strength 15 over the ground. That leaves
    // 240 of 255 parts: 200 becomes 188 and 240 becomes 225, give or take 2 for rounding in the
    // blend.
    EXPECT_NEAR(GetRValue(Seen(4, 4)), 200 * 240 / 255, 2);
    EXPECT_NEAR(GetRValue(Seen(20, 4)), 240 * 240 / 255, 2);
  }
  button.EnableWindow(FALSE);
  // A disabled button is not shaded, so the ground has its full brightness again.
  EXPECT_EQ(Seen(20, 4), RGB(240, 240, 240));
}

TEST_F(Buttons, ImageButtonsShowAnImageForEachState) {
  CPngButton button;
  // With alwaysPressed left on, the pressed image would stand for every enabled state.
  button.look = {.images = CPngButton::ByState, .alwaysPressed = false};
  // In the order of the pictures: normal is 10, pressed 20, hover 30, disabled 40.
  CImage* const images[] = {&button.normalImage, &button.pressedImage, &button.hoverImage,
                            &button.disabledImage};
  for (int i = 0; i < 4; i++) images[i]->LoadFromResource(i + 1);
  Show(button);
  EXPECT_EQ(Seen(0, 0), 10u);
  WORK(L"100", L"hover 10");
  EXPECT_EQ(Seen(0, 0), 30u);
  WORK(L"100", L"press 10");
  EXPECT_EQ(Seen(0, 0), 20u);
  button.EnableWindow(FALSE);
  EXPECT_EQ(Seen(0, 0), 40u);
  // The images are static and would otherwise stay loaded for later tests.
  for (CImage* const image : images) image->Destroy();
}

}  // namespace
