// Measures, places and paints a tip.
#include "annotate/frame/controls/tip_window.h"

#include "platform/windows/painting/system_look.h"

IMPLEMENT_DYNAMIC(CTipWnd, CWnd)

static constexpr int rowGap = 4, columnLimit = 200;

BEGIN_MESSAGE_MAP(CTipWnd, CWnd)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CTipWnd::Measure() {
  NONCLIENTMETRICS metrics;
  SystemParametersInfo(SPI_GETNONCLIENTMETRICS, sizeof(metrics), &metrics, 0);
  font_.CreateFontIndirect(&metrics.lfMenuFont);
  CClientDC dc(AfxGetMainWnd());
  dc.SelectObject(&font_);
  labelWidth_ = valueWidth_ = rowHeight_ = 0;
  for (const CBlockStruct& item : items_) {
    const CSize label = dc.GetTextExtent(item.label), value = dc.GetTextExtent(item.value);
    labelWidth_ = std::clamp(label.cx, labelWidth_, columnLimit);
    valueWidth_ = std::clamp(value.cx, valueWidth_, columnLimit);
    rowHeight_ = std::max({rowHeight_, label.cy, value.cy});
  }
}

BOOL CTipWnd::ShowTip(TDPtrList<CBlockStruct>& items, int x, int y, CWnd* parent) {
  items.SetOwning(0);
  items_.Free();
  for (CBlockStruct& item : items) {
    if (item.value.IsEmpty()) item.value = L"无信息";
    items_.Append(&item);
  }
  Measure();
  CRect place({x, y},
              CSize(labelWidth_ + valueWidth_ + 16, items_.Length() * (rowHeight_ + rowGap) + rowGap)),
      room;
  parent->GetClientRect(room);
  place.OffsetRect(std::min(room.right - place.right, 0), std::min(room.bottom - place.bottom, 0));
  return Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, place, parent, 0);
}

void CTipWnd::OnPaint() {
  CPaintDC dc(this);
  if (items_.IsEmpty()) return;
  CRect area;
  GetClientRect(area);
  dc.FillSolidRect(area, GetSysColor(COLOR_INFOBK));
  dc.FrameRect(area, CBrush(0));
  CPen dots(PS_DOT, 1, 0);
  dc.SelectObject(&dots);
  dc.MoveTo(labelWidth_ + 8, area.top);
  dc.LineTo(labelWidth_ + 8, area.bottom);

  dc.SelectObject(&font_);
  dc.SetTextColor(GetSysColor(COLOR_INFOTEXT));
  dc.SetBkColor(GetSysColor(COLOR_INFOBK));
  int y = 0;
  for (const CBlockStruct& item : items_) {
    y += rowGap;
    CRect label({4, y}, CSize(labelWidth_, rowHeight_)),
        value({labelWidth_ + 12, y}, CSize(valueWidth_, rowHeight_));
    dc.DrawText(item.label, label, DT_RIGHT | DT_NOPREFIX);
    dc.DrawText(item.value, value, DT_LEFT | DT_NOPREFIX);
    y += rowHeight_;
  }
}
