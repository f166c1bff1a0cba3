// A row of tabs over a page area.
#include <QPainter>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/toolkit/control_kinds.h"

// Draws a row of tabs above a page and lets the user pick one by mouse or with the left and right
// keys. CTabCtrl's methods reach the TabWindow through Of and answer 0, -1, FALSE or an empty
// string while there is none. The window keeps texts and data in two lists with matching indexes,
// and selected names the tab in front, -1 for none. A choice by the user runs through Choose,
// which asks and then tells the parent; SetCurSel sets the same field without a notice.
IMPLEMENT_DYNAMIC(CTabCtrl, CWnd)

namespace {

constexpr int kTabHeight = 21;

class TabWindow : public NativeWindow {
 public:
  explicit TabWindow(const Making& making) : NativeWindow(making, new Painted(this, making.parent->widget)) {}
  bool LiesBehind() const override { return true; }
  bool TakesFocus() const override { return true; }
  bool WantsKey(int key) const override { return key == VK_LEFT || key == VK_RIGHT; }

  // Sums the widths of the tabs before this one, so index must name an existing tab. With texts 30
  // and 40 pixels wide, tab 0 starts at 2 and is 46 wide, tab 1 starts at 48 and is 56 wide.
  QRect TabRect(int index) const {
    const QFontMetrics metrics(shownFont);
    int left = 2;
    for (int i = 0; i < index; i++) left += metrics.horizontalAdvance(ToQt(tabs[i])) + 16;
    return QRect(left, 1, metrics.horizontalAdvance(ToQt(tabs[index])) + 16, kTabHeight - 1);
  }

  void Paint(QPainter& painter, QRect area) {
    const QColor line(200, 200, 200), page(249, 249, 249);
    painter.setFont(shownFont);
    painter.setPen(line);
    painter.setBrush(page);
    painter.drawRect(area.adjusted(0, kTabHeight, -1, -1));
    for (int i = 0; i < static_cast<int>(tabs.size()); i++) {
      const bool front = i == selected;
      const QRect tab = TabRect(i).adjusted(front ? -2 : 0, front ? 0 : 2, front ? 2 : 0, 0);
      painter.setPen(line);
      painter.setBrush(front ? page : QColor(235, 235, 235));
      // The outline of drawRect reaches one pixel past the rectangle on the right and below. The
      // width is cut for that but not the height, so the lower line falls on y = 21, the top line
      // of the page.
      painter.drawRect(tab.adjusted(0, 0, -1, 0));
      if (front) {  // no line between the tab and its page
        painter.setPen(page);
        painter.drawLine(tab.left() + 1, kTabHeight, tab.right() - 1, kTabHeight);
      }
      painter.setPen(Qt::black);
      painter.drawText(tab, Qt::AlignCenter | Qt::TextSingleLine, ToQt(tabs[i]));
    }
  }

  void Choose(int index) {  // by the user
    if (index == selected || index < 0 || index >= static_cast<int>(tabs.size())) return;
    NMHDR news;
    // A nonzero answer refuses the change, and the handler may have destroyed the window, so dead
    // is tested before a member is touched.
    if (Notify(TCN_SELCHANGING, news) || dead) return;
    selected = index;
    Invalidate(true);
    // Sent after selected is set, so that a handler calling GetCurSel gets the new tab.
    Notify(TCN_SELCHANGE, news);
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    switch (message) {
      case WM_LBUTTONDOWN:
        for (int i = 0; i < static_cast<int>(tabs.size()); i++)
          if (TabRect(i).contains(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam))) {
            Choose(i);
            return 0;
          }
        return 0;
      case WM_KEYDOWN:
        // A step past either end is dropped by the range check in Choose: left from tab 0 asks for
        // -1.
        if (wParam == VK_LEFT || wParam == VK_RIGHT) Choose(selected + (wParam == VK_LEFT ? -1 : 1));
        return 0;
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  std::vector<CString> tabs;
  std::vector<LPARAM> data;
  int selected = -1;
};

TabWindow* Of(const CTabCtrl* tabs) {
  return NativeAs<TabWindow>(tabs);
}

}  // namespace

NativeWindow* MakeTabs(const NativeWindow::Making& making) {
  return MakeOf<TabWindow, CTabCtrl>(making);
}

BOOL CTabCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"SysTabControl32", nullptr, style | WS_CHILD, rect, parent, id);
}
int CTabCtrl::InsertItem(int index, const wchar_t* text) {
  auto* window = Of(this);
  if (!window) return -1;
  index = std::clamp(index, 0, GetItemCount());
  window->tabs.insert(window->tabs.begin() + index, CString(text));
  window->data.insert(window->data.begin() + index, 0);
  // Keeps the same tab in front: with tab 1 selected, an insertion at 0 makes it 2, one at 2
  // leaves it at 1.
  if (window->selected < 0)
    window->selected = 0;  // the first tab is in front
  else if (window->selected >= index && GetItemCount() > 1)
    window->selected++;
  window->Invalidate(true);
  return index;
}
int CTabCtrl::InsertItem(int index, const TCITEM* item) {
  index = InsertItem(index, item->mask & TCIF_TEXT ? item->pszText : L"");
  if (index >= 0 && (item->mask & TCIF_PARAM)) Of(this)->data[index] = item->lParam;
  return index;
}
BOOL CTabCtrl::DeleteItem(int index) {
  auto* window = Of(this);
  if (!window || index < 0 || index >= GetItemCount()) return FALSE;
  window->tabs.erase(window->tabs.begin() + index);
  window->data.erase(window->data.begin() + index);
  // Deleting the front tab leaves none in front; no neighbour takes its place.
  if (window->selected == index) window->selected = -1;
  if (window->selected > index) window->selected--;
  window->Invalidate(true);
  return TRUE;
}
int CTabCtrl::GetItemCount() const {
  return Of(this) ? static_cast<int>(Of(this)->tabs.size()) : 0;
}
CString CTabCtrl::GetItemText(int index) const {
  return index >= 0 && index < GetItemCount() ? Of(this)->tabs[index] : CString();
}
void CTabCtrl::SetItemText(int index, const wchar_t* text) {
  if (index < 0 || index >= GetItemCount()) return;
  Of(this)->tabs[index] = CString(text);
  Invalidate();
}
int CTabCtrl::GetCurSel() const {
  return Of(this) ? Of(this)->selected : -1;
}
int CTabCtrl::SetCurSel(int index) {
  const int old = GetCurSel();
  if (index >= 0 && index < GetItemCount()) {
    Of(this)->selected = index;
    Invalidate();
  }
  return old;
}
BOOL CTabCtrl::GetItemRect(int index, RECT* rect) const {
  if (index < 0 || index >= GetItemCount()) return FALSE;
  *rect = FromQt(Of(this)->TabRect(index));
  return TRUE;
}
// With FALSE, (0, 0, 200, 150) becomes the page (4, 24, 196, 146); TRUE turns that back into the
// first rectangle.
void CTabCtrl::AdjustRect(BOOL larger, RECT* rect) const {
  const int sign = larger ? -1 : 1;
  rect->left += 4 * sign, rect->top += (kTabHeight + 3) * sign;
  rect->right -= 4 * sign, rect->bottom -= 4 * sign;
}
