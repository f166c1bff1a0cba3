// What classes draw by hand shows, stays and goes as they rely on it.
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/windows/controls/controls.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/painting/surface.h"
#include "testing/dialog_script.h"

namespace {

// Checks how a live dialog looks: the fixture creates it from this script, a test draws on its
// windows or changes them, then Seen or look pumps pending messages and reads dots from a picture.
// The small classes are the owners and parents that draw by hand. Expected places follow from the
// template: with this font a dialog unit is 1.5 pixels both ways, so control 10 at 20, 20 lies at
// pixel 30, 30 and control 13 at 80, 54 at 120, 81. One test starts the program again at other
// scales.
const char* const kScript = R"(
100 DIALOGEX 0, 0, 200, 120
STYLE WS_POPUP | WS_CAPTION | WS_SYSMENU
CAPTION "画"
FONT 9, "宋体", 0, 0, 134
BEGIN
  CONTROL "", 10, "Static", SS_BLACKFRAME | SS_NOTIFY, 20, 20, 40, 20
  CONTROL "文字", 11, "Button", BS_OWNERDRAW, 80, 20, 40, 14
  LTEXT "红", 12, 80, 40, 40, 8
  AUTOCHECKBOX "蓝", 15, 4, 100, 40, 10
  CONTROL "", 14, "Static", SS_BLACKFRAME | NOT WS_VISIBLE, 4, 60, 40, 20
  CONTROL "", 13, "SysListView32", LVS_REPORT, 80, 54, 80, 50
END
)";

struct PaintButton : CButton {
  UINT state = 0;
  void DrawItem(DRAWITEMSTRUCT* item) override {
    // Focus and disabling have no colour of their own here, so the tests read them from this copy.
    state = item->itemState;
    CBrush brush(item->itemState & ODS_SELECTED ? RGB(0, 0, 255) : RGB(0, 255, 0));
    item->hDC->FillRect(&item->rcItem, &brush);
  }
};

class PaintDialog : public CDialog {
 public:
  int paints = 0;
  // A member, since OnCtlColor returns its handle and the brush must outlive that call.
  CBrush brush{RGB(255, 255, 0)};

 protected:
  void OnPaint() {
    CPaintDC dc(this);
    CBrush grey(RGB(1, 2, 3));
    dc.FillRect(CRect(0, 0, 10, 10), &grey);
    paints++;
  }
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
    // The base class goes first, so that colours set below replace its own. Control 15 changes
    // only its text and keeps the usual brush.
    const HBRUSH usual = CDialog::OnCtlColor(dc, control, kind);
    if (control->GetDlgCtrlID() == 15) dc->SetTextColor(RGB(0, 0, 255));
    if (control->GetDlgCtrlID() != 12) return usual;
    dc->SetTextColor(RGB(255, 0, 0));
    return brush;
  }
  void OnDraw(NMHDR* header, LRESULT* result) {
    auto* draw = reinterpret_cast<NMLVCUSTOMDRAW*>(header);
    *result = CDRF_NOTIFYITEMDRAW;
    // The stages before the subitems end here and ask for more. On the platform
    // CDRF_NOTIFYITEMDRAW equals CDRF_NOTIFYSUBITEMDRAW, so one answer leads from the list to its
    // items and on to their cells.
    if (!(draw->nmcd.dwDrawStage & CDDS_SUBITEM)) return;
    draw->clrText = draw->iSubItem == 1 ? RGB(192, 192, 192) : 0;
    *result = CDRF_DODEFAULT;
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(PaintDialog, CDialog)
ON_WM_PAINT()
ON_WM_CTLCOLOR()
ON_NOTIFY(NM_CUSTOMDRAW, 13, &PaintDialog::OnDraw)
END_MESSAGE_MAP()

class PaintingTest : public testing::Test {
 protected:
  PaintingTest() {
    dialog.Create(100);
    dialog.ShowWindow(SW_SHOW);
  }
  COLORREF Seen(int x, int y) {  // client pixels of the dialog
    // Painting waits in the message queue; without the pump the picture would show the state
    // before the last change.
    PumpWindows(false);
    const QRgb pixel = PictureOf(&dialog).pixel(x, y);
    return RGB(qRed(pixel), qGreen(pixel), qBlue(pixel));
  }
  // Declared before the dialog, so the template is there when the constructor creates it and goes
  // only after the dialog has ended.
  TestResources resources{kScript};
  TestEditor editor;
  PaintDialog dialog;
};

TEST_F(PaintingTest, FrameAroundAPictureStaysUntilItIsInvalidated) {
  CWnd* picture = dialog.GetDlgItem(10);  // at 30, 30
  const auto frame = [&](COLORREF colour) {
    CClientDC dc(picture);
    CPen pen(PS_SOLID, 1, colour);
    dc.SelectObject(&pen);
    // In the picture's own coordinates, so the line lies outside it: y = -2 is row 28 of the
    // dialog, where Seen(35, 28) looks.
    dc.MoveTo(-2, -2);
    dc.LineTo(40, -2);
  };
  frame(RGB(255, 0, 0));
  EXPECT_EQ(Seen(35, 28), RGB(255, 0, 0));
  frame(RGB(255, 255, 255));
  EXPECT_EQ(Seen(35, 28), RGB(255, 255, 255));
  picture->Invalidate();
  EXPECT_EQ(Seen(35, 28), RGB(240, 240, 240));
}

TEST_F(PaintingTest, HiddenControlsAreNotSeen) {
  // Control 14 begins at 4, 60 in units, which is pixel 6, 90; the sample is on its left edge.
  EXPECT_EQ(Seen(6, 95), RGB(240, 240, 240));
  dialog.GetDlgItem(14)->ShowWindow(SW_SHOW);
  EXPECT_NE(Seen(6, 95), RGB(240, 240, 240));
}

TEST_F(PaintingTest, HandlersPaintOnceForEachInvalidation) {
  EXPECT_EQ(Seen(5, 5), RGB(1, 2, 3));
  EXPECT_EQ(dialog.paints, 1);
  // Two calls before the next pump have to merge into one paint, from 1 to 2.
  dialog.Invalidate();
  dialog.Invalidate();
  Seen(5, 5);
  EXPECT_EQ(dialog.paints, 2);
  // A change of screen has to bring one more paint without a call of Invalidate.
  QEvent otherScreen(QEvent::ScreenChangeInternal);
  QCoreApplication::sendEvent(dialog.Native()->widget, &otherScreen);
  Seen(5, 5);
  EXPECT_EQ(dialog.paints, 3);
}

TEST_F(PaintingTest, OwnersDrawButtonsInTheirState) {
  PaintButton button;
  ASSERT_TRUE(button.SubclassDlgItem(11, &dialog));
  EXPECT_EQ(Seen(130, 35), RGB(0, 255, 0));
  WORK(L"100", L"press 11");
  EXPECT_EQ(Seen(130, 35), RGB(0, 0, 255));
  EXPECT_TRUE(button.state & ODS_FOCUS);
  WORK(L"100", L"hover 10");
  button.EnableWindow(FALSE);
  // Called only for its pump, which lets DrawItem run and store the new state; the pixel does not
  // matter.
  Seen(0, 0);
  EXPECT_TRUE(button.state & ODS_DISABLED);
}

// Red and blue edges, between them a slant.
struct EdgedButton : CButton {
  void DrawItem(DRAWITEMSTRUCT* item) override {
    const CRect area = item->rcItem;
    item->hDC->FillSolidRect(area, RGB(255, 255, 255));
    item->hDC->MoveTo(0, 0);
    item->hDC->LineTo(16, 16);
    // The edges come after the line, which starts in the corner and would otherwise blacken the
    // top of the red one.
    item->hDC->FillSolidRect(CRect(0, 0, 1, area.bottom), RGB(255, 0, 0));
    item->hDC->FillSolidRect(CRect(area.right - 4, 0, area.right, area.bottom), RGB(0, 0, 255));
  }
};

TEST_F(PaintingTest, PicturesHaveTheDotsOfTheScreen) {
  const double dots = dialog.Native()->widget->devicePixelRatioF();
  const auto look = [&] {
    PumpWindows(false);
    return dialog.Native()->frame->grab().toImage();
  };
  EdgedButton button;
  ASSERT_TRUE(button.SubclassDlgItem(11, &dialog));
  for (int i = 0; i < 16; i++) {  // begins and ends anywhere within a dot
    // Four offsets and four widths. At 1.25 dots per pixel each step of one pixel shifts an edge
    // by a quarter dot against the grid.
    button.MoveWindow(CRect({80 + i % 4, 40}, CSize(30 + i / 4, 20)), FALSE);
    CRect place = button.Native()->ScreenRect();
    // The picture is of the whole frame, so the place must count from the frame's corner.
    place.OffsetRect(-dialog.Native()->place.left, -dialog.Native()->place.top);
    const QImage seen = look();
    const int left = qRound(place.left * dots), top = qRound(place.top * dots);
    EXPECT_EQ(seen.pixelColor(left, top + 9), QColor(Qt::red)) << i;
    // The last dot inside: a right edge at 110 and 1.25 dots gives 137.5, rounded to 138, so dot
    // 137.
    int right = qRound(place.right * dots) - 1;
    if (seen.pixelColor(right, top + 9) == kFace) right--;  // less than half of it would be covered
    EXPECT_EQ(seen.pixelColor(right, top + 9), QColor(Qt::blue)) << i;
    // The first black dot of a row. If none is found the search ends at the last column, so two
    // such rows in turn fail the check for one step to the right.
    const auto slantAt = [&](int row) {
      int x = left + 3;
      while (x < seen.width() - 1 && seen.pixelColor(x, top + row) != QColor(Qt::black)) x++;
      return x;
    };
    for (int row = 6; row < 15; row++) EXPECT_EQ(slantAt(row), slantAt(row - 1) + 1) << i;
    EXPECT_EQ(CClientDC(&button).GetPixel(place.Width() - 2, 5), RGB(0, 0, 255)) << i;
    // Drawing anew in the same place must give the same dots.
    button.Invalidate();
    EXPECT_EQ(look(), seen) << i;
  }

  const QImage before = look();
  CBitmap picture;
  picture.CreateCompatibleBitmap(nullptr, 21, 13);
  CImageList images;
  images.Create(21, 13, ILC_COLOR32, 1, 1);
  images.Add(&picture, 0xFFFFFFFF);
  // The hot spot 8, 8 puts the picture's corner at 23, 25 and after the move at 34, 38. Remains of
  // either would spoil the last comparison.
  images.BeginDrag(0, {8, 8});
  CImageList::DragEnter(&dialog, {31, 33});
  CImageList::DragMove({42, 46});
  EXPECT_NE(look(), before);
  CImageList::DragLeave(&dialog);
  CImageList::EndDrag();
  EXPECT_EQ(look(), before);

  CClientDC dc(&dialog);
  CPen pen(PS_SOLID, 3, RGB(0, 0, 0));
  dc.SelectObject(&pen);
  dc.SetROP2(R2_XORPEN);
  // The same line twice: the first pass has to leave black, the second the face colour again.
  for (const COLORREF seen : {RGB(0, 0, 0), ReferenceOf(kFace)}) {
    dc.MoveTo(60, 5);
    dc.LineTo(60, 25);
    EXPECT_EQ(dc.GetPixel(60, 20), seen);
  }
}

// The toolkit reads the scale when the program starts.
TEST(ScaledDesktop, HasNoOtherPictures) {
  const std::string self = std::filesystem::read_symlink("/proc/self/exe");
  // The filter matches only the test of the dots, so the child does not come back here and start
  // more children.
  for (const std::string scale : {"1.25", "1.5", "2"})
    EXPECT_EQ(
        std::system(("QT_SCALE_FACTOR=" + scale + " " + self + " --gtest_filter=*DotsOfTheScreen").c_str()),
        0);
}

// A header of another height that paints itself.
struct PaintHeader : CHeaderCtrl {
  LRESULT OnLayout(WPARAM wParam, LPARAM lParam) {
    // The default fills in the layout first; the height is then raised from 20 to 30, and the rows
    // begin below it.
    const LRESULT result = DefWindowProc(HDM_LAYOUT, wParam, lParam);
    auto* layout = reinterpret_cast<HDLAYOUT*>(lParam);
    layout->pwpos->cy = layout->pwpos->cy * 3 / 2;
    layout->prc->top = layout->pwpos->cy;
    return result;
  }
  void OnPaint() {
    CPaintDC dc(this);
    CRect item;
    GetItemRect(0, item);
    CBrush brush(RGB(9, 8, 7));
    dc.FillRect(item, &brush);
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(PaintHeader, CHeaderCtrl)
ON_MESSAGE(HDM_LAYOUT, &PaintHeader::OnLayout)
ON_WM_PAINT()
END_MESSAGE_MAP()

TEST_F(PaintingTest, HeadersMayPaintThemselves) {
  auto& list = dynamic_cast<CListCtrl&>(*dialog.GetDlgItem(13));  // at 120, 81
  list.InsertColumn(0, L"序号", LVCFMT_LEFT, 40);
  list.InsertItem(0, L"");
  PaintHeader header;
  ASSERT_TRUE(header.SubclassWindow(list.GetHeaderCtrl()));
  // Row 28 of the header lies below the usual 20 pixels, so this also proves the greater height.
  // The next sample, 50 pixels in, is past the column of 40.
  EXPECT_EQ(Seen(130, 81 + 28), RGB(9, 8, 7));
  EXPECT_NE(Seen(170, 81 + 28), RGB(9, 8, 7));
  CRect row;
  list.GetItemRect(0, row, LVIR_BOUNDS);
  EXPECT_EQ(row.top, 30);
}

TEST_F(PaintingTest, ParentsChooseColours) {
  EXPECT_EQ(ReadColours(&dialog, 12), std::pair(RGB(255, 0, 0), RGB(255, 255, 0)));
  // Near the label's right end, behind its one character, where only the brush shows.
  EXPECT_EQ(Seen(175, 62), RGB(255, 255, 0));
  EXPECT_EQ(ReadColours(&dialog, 15).first, RGB(0, 0, 255));
  auto& list = dynamic_cast<CListCtrl&>(*dialog.GetDlgItem(13));
  list.InsertColumn(0, L"a");
  list.InsertColumn(1, L"b");
  list.InsertItem(0, L"x");
  EXPECT_EQ(ReadColours(&dialog, 13, 0, 0).first, 0u);
  EXPECT_EQ(ReadColours(&dialog, 13, 0, 1).first, RGB(192, 192, 192));
}

}  // namespace
