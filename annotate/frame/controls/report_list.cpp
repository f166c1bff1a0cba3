// Paints the header and watches the scrolling.
#include "annotate/frame/controls/report_list.h"

#include <algorithm>

#include "platform/windows/painting/device_context.h"

IMPLEMENT_DYNAMIC(CHeaderCtrlCl, CHeaderCtrl)
IMPLEMENT_DYNAMIC(CListCtrlCl, CListCtrl)

BEGIN_MESSAGE_MAP(CHeaderCtrlCl, CHeaderCtrl)
ON_MESSAGE(HDM_LAYOUT, &CHeaderCtrlCl::OnLayout)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CHeaderCtrlCl::AddColumn(const CString& heading, UINT alignment) {
  columns_.push_back({heading, alignment});
  Invalidate();
}

LRESULT CHeaderCtrlCl::OnLayout(WPARAM wParam, LPARAM lParam) {
  const LRESULT result = DefWindowProc(HDM_LAYOUT, wParam, lParam);
  const auto& layout = *reinterpret_cast<HDLAYOUT*>(lParam);
  layout.pwpos->cy = static_cast<int>(layout.pwpos->cy * look.height);
  layout.prc->top = layout.pwpos->cy;
  return result;
}

void CHeaderCtrlCl::Fill(CDC& dc, const CRect& area) const {
  for (int y = area.top; y <= area.bottom; y++) {
    const auto darker = [&](int part) { return std::max(part - (y - area.top) * look.step, 0); };
    dc.FillSolidRect(CRect(area.left, y, area.right, y + 1),
                     RGB(darker(look.red), darker(look.green), darker(look.blue)));
  }
}

void CHeaderCtrlCl::OnPaint() {
  CPaintDC dc(this);
  CFont font;
  font.CreateFont(look.fontHeight, look.fontWidth, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, L"宋体");
  dc.SelectObject(&font);
  dc.SetBkMode(TRANSPARENT);
  dc.SetTextColor(look.text);
  TEXTMETRIC metrics;
  dc.GetTextMetrics(&metrics);

  CRect item, all;
  GetClientRect(all);
  for (int i = 0; i < GetItemCount(); i++) {
    GetItemRect(i, item);
    Fill(dc, CRect(item.left + 1, item.top, item.right, item.bottom));
    if (i >= static_cast<int>(columns_.size())) continue;
    const auto& [heading, alignment] = columns_[i];
    CRect text = item;
    if (alignment == DT_LEFT) text.left += 3;
    if (alignment == DT_RIGHT) text.right -= 3;
    text.OffsetRect(0, (item.Height() - metrics.tmHeight) / 2);
    dc.DrawText(heading, text, alignment);
  }
  Fill(dc, CRect(item.right + 1, all.top, all.right, all.bottom));
}

BEGIN_MESSAGE_MAP(CListCtrlCl, CListCtrl)
ON_WM_MEASUREITEM_REFLECT()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

void CListCtrlCl::PreSubclassWindow() {
  CListCtrl::PreSubclassWindow();
  header.SubclassWindow(GetHeaderCtrl());
}

int CListCtrlCl::InsertColumn(int index, const wchar_t* heading, int format, int width, int subItem) {
  header.AddColumn(heading, format == LVCFMT_LEFT ? DT_LEFT : format == LVCFMT_RIGHT ? DT_RIGHT : DT_CENTER);
  return CListCtrl::InsertColumn(index, heading, format, width, subItem);
}

void CListCtrlCl::MeasureItem(MEASUREITEMSTRUCT* item) {
  if (rowHeight > 0) item->itemHeight = rowHeight;
}

void CListCtrlCl::OnVScroll(UINT code, UINT position, CWnd* bar) {
  if (code == SB_ENDSCROLL) GetParent()->SendMessage(moreRowsWanted);
  CListCtrl::OnVScroll(code, position, bar);
}

BOOL CListCtrlCl::OnMouseWheel(UINT flags, short delta, CPoint screen) {
  if (GetScrollPos(SB_VERT) == GetScrollLimit(SB_VERT)) GetParent()->SendMessage(moreRowsWanted);
  return CListCtrl::OnMouseWheel(flags, delta, screen);
}
