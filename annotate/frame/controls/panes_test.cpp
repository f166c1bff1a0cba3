// The report list, the group box, tips and the splitter bar.
#include <gtest/gtest.h>

#include "annotate/frame/controls/colour_group_box.h"
#include "annotate/frame/controls/report_list.h"
#include "annotate/frame/controls/splitter.h"
#include "annotate/frame/controls/tip_window.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/painting/device_context.h"
#include "testing/dialog_script.h"

namespace {

class PaneDialog : public CDialog {
 public:
  std::vector<std::pair<int, int>> news;

 protected:
  LRESULT OnNews(WPARAM wParam, LPARAM lParam) {
    news.push_back({static_cast<int>(wParam), static_cast<int>(lParam)});
    return 0;
  }
  DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(PaneDialog, CDialog)
ON_MESSAGE(2024, &PaneDialog::OnNews)
END_MESSAGE_MAP()

class Panes : public testing::Test {
 protected:
  Panes() {
    dialog.Create(100);
    dialog.ShowWindow(SW_SHOW);
  }
  COLORREF Seen(int x, int y) {
    PumpWindows(false);
    return CClientDC(&dialog).GetPixel(x, y);
  }
  CRect Place(int id) {
    CRect place;
    dialog.GetDlgItem(id)->GetWindowRect(place);
    dialog.ScreenToClient(place);
    return place;
  }
  TestResources resources{R"(
100 DIALOGEX 0, 0, 200, 80
STYLE WS_POPUP | WS_CAPTION
CAPTION "栏"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 0, 0, 60, 30
  CONTROL "", 11, "Static", SS_LEFT, 62, 0, 4, 50
  EDITTEXT 12, 68, 0, 60, 20
  EDITTEXT 13, 68, 30, 40, 20
  CONTROL "", 14, "SysListView32", LVS_REPORT, 134, 0, 60, 40
  CONTROL "图框", 15, "Static", SS_LEFT, 0, 56, 60, 20
END
)"};
  TestEditor editor;
  PaneDialog dialog;
};

TEST_F(Panes, ListAsksForRowsAtItsEnd) {
  CListCtrlCl list;
  list.header.look = {.step = 2, .height = 1.5};
  ASSERT_TRUE(list.SubclassDlgItem(14, &dialog));
  list.InsertColumn(0, L"名", LVCFMT_LEFT, 40);
  list.InsertColumn(1, L"值", LVCFMT_RIGHT, 30);
  EXPECT_EQ(Seen(210, 0), RGB(220, 220, 220));
  EXPECT_EQ(Seen(210, 29), RGB(162, 162, 162));
  EXPECT_NE(Seen(241, 0), RGB(220, 220, 220));  // the line between the columns
  list.SetColumnWidth(0, 30);
  EXPECT_EQ(Seen(241, 0), RGB(220, 220, 220));
  EXPECT_NE(Seen(231, 0), RGB(220, 220, 220));
  CRect row;
  for (int i = 0; i < 10; i++) list.InsertItem(i, L"x");
  list.GetItemRect(0, row, LVIR_BOUNDS);
  EXPECT_EQ(row.top, 30);

  const auto turn = [&] { list.SendMessage(WM_MOUSEWHEEL, MAKEWPARAM(0, -120), 0); };
  turn();
  EXPECT_TRUE(dialog.news.empty());
  list.EnsureVisible(9, FALSE);
  turn();
  turn();
  EXPECT_EQ(dialog.news.size(), 2u);
  list.SendMessage(WM_VSCROLL, SB_ENDSCROLL);
  EXPECT_EQ(dialog.news.size(), 3u);
}

TEST_F(Panes, GroupBoxShowsAColourOnce) {
  CColorGroupBox box;
  ASSERT_TRUE(box.SubclassDlgItem(15, &dialog));
  box.SetFrameColor(RGB(1, 2, 3));
  EXPECT_EQ(Seen(0, 100), RGB(1, 2, 3));
  EXPECT_EQ(Seen(40, 91), RGB(1, 2, 3));
  EXPECT_NE(Seen(22, 91), RGB(1, 2, 3));  // the caption interrupts the line
  const auto reds = [&] {
    int count = 0;
    Seen(0, 0);
    CClientDC dc(&dialog);
    for (int x = 10; x < 34; x++) count += GetRValue(dc.GetPixel(x, 90)) > GetBValue(dc.GetPixel(x, 90));
    return count;
  };
  box.SetTextColor(RGB(255, 0, 0));
  box.Invalidate();
  EXPECT_GT(reds(), 0);
  box.Invalidate();
  EXPECT_EQ(reds(), 0);
}

TEST_F(Panes, TipStaysInsideItsParent) {
  TDPtrList<CBlockStruct> items;
  items.Append(new CBlockStruct{L"", CString(L'宽', 40), L""});
  items.Append(new CBlockStruct{L"", L"值", L"12"});
  CTipWnd tip;
  ASSERT_TRUE(tip.ShowTip(items, 290, 110, &dialog));
  EXPECT_EQ(items[0].value, L"无信息");
  CRect place, room;
  tip.GetWindowRect(place);
  dialog.ScreenToClient(place);
  dialog.GetClientRect(room);
  EXPECT_EQ(place.BottomRight(), room.BottomRight());
  EXPECT_EQ(place.Width(), 200 + 36 + 16);
  EXPECT_EQ(Seen(place.left, place.top), 0u);
  EXPECT_EQ(Seen(place.left + 2, place.top + 2), RGB(255, 255, 225));
}

TEST_F(Panes, SplitterSharesTheRoom) {
  CxSplitterWnd bar;
  ASSERT_TRUE(bar.BindWithControl(&dialog, 11));
  bar.SetMinWidth(50, 30);
  bar.AttachAsLeftPane(10);
  bar.AttachAsRightPane(12);
  bar.AttachAsRightPane(13);
  bar.RecalcLayout();
  EXPECT_EQ(Place(10), CRect(0, 0, 92, 45));
  EXPECT_EQ(Place(13), CRect(100, 45, 162, 75));

  WORK(L"100", L"drag 11 3,10 23,10");
  EXPECT_EQ(Place(11).left, 113);
  EXPECT_EQ(Place(10).right, 112);
  EXPECT_EQ(Place(12).left, 120);
  WORK(L"100", L"drag 11 3,10 203,10");  // no further than the narrower pane allows
  EXPECT_EQ(Place(11).right, 132);
  WORK(L"100", L"drag 11 3,10 3,10");
  EXPECT_EQ(dialog.news, (std::vector{std::pair(20, 11), std::pair(13, 11)}));
  bar.SetMinWidth(150, 150);
  WORK(L"100", L"drag 11 3,10 -20,10");
  EXPECT_EQ(dialog.news.size(), 2u);
  EXPECT_EQ(Seen(150, 110), RGB(240, 240, 240));
}

}  // namespace
