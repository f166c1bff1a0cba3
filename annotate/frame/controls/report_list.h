// A report list that asks for more rows when it is scrolled to its end, and its header with a look of its
// own.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"
#include "platform/windows/controls/lists.h"

class CDC;

class CHeaderCtrlCl : public CHeaderCtrl {
  DECLARE_DYNAMIC(CHeaderCtrlCl)
 public:
  struct Look {
    int red = 220, green = 220, blue = 220;  // of the topmost row of pixels
    int step = 0;                            // by which each further row is darker
    float height = 1;                        // times the usual one; counts when the list is made
    int fontHeight = 12, fontWidth = 0;      // as for CFont::CreateFont
    COLORREF text = 0;
  } look;
  void AddColumn(const CString& heading, UINT alignment);  // the next one; DT_LEFT, DT_CENTER or DT_RIGHT

 protected:
  LRESULT OnLayout(WPARAM, LPARAM layout);
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  void Fill(CDC& dc, const CRect& area) const;

  struct Column {
    CString heading;
    UINT alignment;
  };
  std::vector<Column> columns_;
};

class CListCtrlCl : public CListCtrl {
  DECLARE_DYNAMIC(CListCtrlCl)
 public:
  static constexpr UINT moreRowsWanted = 2024;  // message to the parent: it may append further rows

  // Columns come in their order.
  int InsertColumn(int index, const wchar_t* heading, int format = LVCFMT_LEFT, int width = -1,
                   int subItem = -1);
  CHeaderCtrlCl header;
  int rowHeight = 0;  // pixels, for a list that asks its class for it; 0: the usual one

  void PreSubclassWindow() override;

 protected:
  void MeasureItem(MEASUREITEMSTRUCT* item);
  void OnVScroll(UINT code, UINT position, CWnd* bar);
  BOOL OnMouseWheel(UINT flags, short delta, CPoint screen);
  DECLARE_MESSAGE_MAP()
};
