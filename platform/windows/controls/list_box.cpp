// List boxes, also with rows that the user moves.
#include <QPainter>
#include <QScrollBar>

#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/item_list.h"

// Joins the CListBox calls of a program to a Qt item list and turns the user's input into list box
// notifications. ListBoxWindow::Default passes mouse and keys on to the list and then tells the
// parent what changed. For a draggable box it also sends the DL_ messages to the box's own object,
// where CDragListBox::OnChildNotify hands them to BeginDrag, Dragging and Dropped. Changes made
// through CListBox go straight to the list and past Default, which is where the notifications are
// sent.
IMPLEMENT_DYNAMIC(CListBox, CWnd)
IMPLEMENT_DYNAMIC(CDragListBox, CListBox)

namespace {

class ListBoxWindow : public NativeWindow {
 public:
  explicit ListBoxWindow(const Making& making)
      : NativeWindow(making, new ItemList(this, making.parent->widget)),
        list(static_cast<ItemList*>(widget.data())) {
    if (!(style & WS_BORDER)) list->setFrameShape(QFrame::NoFrame);
    if (Several())
      list->setSelectionMode(style & LBS_EXTENDEDSEL ? QAbstractItemView::ExtendedSelection
                                                     : QAbstractItemView::MultiSelection);
    list->ownerDrawn = style & LBS_OWNERDRAWFIXED;
    list->setHorizontalScrollBarPolicy(style & WS_HSCROLL ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    list->viewport()->setFocusPolicy(Qt::NoFocus);
  }
  bool Several() const { return style & (LBS_EXTENDEDSEL | LBS_MULTIPLESEL); }
  bool TakesFocus() const override { return true; }
  bool WantsWheel() const override { return true; }
  // The range covers Page Up, Page Down, End, Home and the four arrows.
  bool WantsKey(int key) const override { return key >= VK_PRIOR && key <= VK_DOWN; }
  // The QPointer turns null once the list widget is gone.
  QWidget* PaintedWidget() const override { return list ? list->viewport() : nullptr; }
  void FontChanged() override { widget->setFont(shownFont); }
  // Finds the row by height alone, looking at x = 1, so a point to the right of a short text still
  // hits its row. Points outside the viewport or below the last row give -1.
  int RowAt(CPoint point) const {
    const QPoint at = list->viewport()->mapFrom(list, QPoint(point.x, point.y));
    const auto* item = list->itemAt(QPoint(1, at.y()));
    return item && list->viewport()->rect().contains(at) ? list->row(item) : -1;
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    switch (message) {
      case WM_LBUTTONDOWN:
        GiveFocus(this);
        // Moving the focus runs handlers that may destroy this window, so nothing more is touched
        // if it is dead.
        if (dead) return 0;
        down_ = RowAt(point);
        ForwardMouse(message, wParam, lParam);
        // The drag begins if a row was hit and the box's object answered with non-zero.
        if (draggable && down_ >= 0 && Tell(DL_BEGINDRAG, lParam)) dragging_ = true;
        return 0;
      case WM_MOUSEMOVE:
        // During a drag, moves are kept from the list, which would otherwise change its selection.
        // Leaving the pressed row is what makes it a real drag; a small shake within the row
        // remains a click.
        if (dragging_ && RowAt(point) != down_) {
          moved_ = true;
          Tell(DL_DRAGGING, lParam);
        } else if (!dragging_) {
          ForwardMouse(message, wParam, lParam);
        }
        return 0;
      case WM_LBUTTONUP: {
        ForwardMouse(message, wParam, lParam);
        // The second exchange is skipped if no drag was on. That leaves nothing behind, since
        // moved_ is set during a drag only.
        const bool drop = std::exchange(dragging_, false) && std::exchange(moved_, false);
        const int from = std::exchange(down_, -1);
        if (drop) {
          // Must be set before Tell, because CDragListBox reads the row from here while it handles
          // DL_DROPPED.
          from_ = from;
          Tell(DL_DROPPED, lParam);
        }
        // Told even if the selection is the same as before, provided the press hit a row. The
        // handlers run by the drop may have ended the window, hence the test of dead.
        if (!dead && from >= 0) Notify(LBN_SELCHANGE);
        return 0;
      }
      case WM_LBUTTONDBLCLK:
        ForwardMouse(message, wParam, lParam);
        if (RowAt(point) >= 0) Notify(LBN_DBLCLK);
        return 0;
      case WM_MOUSEWHEEL:
        ForwardMouse(message, wParam, lParam);
        return TRUE;
      case WM_KEYDOWN:
      case WM_CHAR: {
        // Keys are told by comparing before and after, so an arrow key at the end of the list,
        // which moves nothing, sends nothing.
        const auto before = list->selectionModel()->selection();
        const int current = list->currentRow();
        ForwardKey(message, wParam);
        if (list->selectionModel()->selection() != before || list->currentRow() != current)
          Notify(LBN_SELCHANGE);
        return 0;
      }
      case WM_SETFOCUS:
        Notify(LBN_SETFOCUS);
        return 0;
      case WM_KILLFOCUS:
        Notify(LBN_KILLFOCUS);
        return 0;
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  QPointer<ItemList> list;
  bool draggable = false;
  int from_ = -1;  // the row being dropped
  int extent = 0;

 private:
  // True only if the message was handled and its result is not zero, so an unhandled DL_BEGINDRAG
  // starts no drag.
  bool Tell(UINT code, LPARAM point) {
    LRESULT result = 0;
    return ChildNotify(code, 0, point, &result) && result;
  }
  int down_ = -1;
  bool dragging_ = false, moved_ = false;
};

ListBoxWindow* Of(const CListBox* box) {
  return NativeAs<ListBoxWindow>(box);
}

}  // namespace

NativeWindow* MakeListBox(const NativeWindow::Making& making) {
  return MakeOf<ListBoxWindow, CListBox>(making);
}

BOOL CListBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"ListBox", nullptr, style | WS_CHILD, rect, parent, id);
}
// With multiple selection this is the current row, selected or not. With single selection a row
// may be current without being selected, and that counts as none.
int CListBox::GetCurSel() const {
  auto* window = Of(this);
  if (!window) return -1;
  const int current = window->list->currentRow();
  return window->Several() || (current >= 0 && window->list->item(current)->isSelected()) ? current : -1;
}
int CListBox::SetCurSel(int index) {
  if (auto* window = Of(this)) window->list->Select(index);
  return GetCurSel();
}
// Gives 1 or 0 for a row that exists and -1 for one that does not.
int CListBox::GetSel(int index) const {
  return Of(this) && Of(this)->list->Has(index) ? Of(this)->list->item(index)->isSelected() : -1;
}
int CListBox::SetSel(int index, BOOL select) {
  auto* window = Of(this);
  if (!window) return -1;
  // A negative index means the whole list; in an empty one the range ends at -1 and the loop does
  // not run.
  if (index < 0) return SelItemRange(select, 0, GetCount() - 1);
  return SelItemRange(select, index, index);
}
// Both ends are included. A negative start is raised to 0, and the loop stops at the first row
// that does not exist.
int CListBox::SelItemRange(BOOL select, int first, int last) {
  auto* window = Of(this);
  if (!window) return -1;
  for (int i = std::max(first, 0); i <= last && window->list->Has(i); i++)
    window->list->item(i)->setSelected(select);
  return 0;
}
int CListBox::GetSelCount() const {
  return Of(this) ? static_cast<int>(Of(this)->list->selectedItems().size()) : -1;
}
// Fills in ascending order and stops at size, so the array must have room for that many.
int CListBox::GetSelItems(int size, int* indexes) const {
  int found = 0;
  for (int i = 0; i < GetCount() && found < size; i++)
    if (GetSel(i) > 0) indexes[found++] = i;
  return found;
}
int CListBox::GetCaretIndex() const {
  return Of(this) ? std::max(0, Of(this)->list->currentRow()) : 0;
}
int CListBox::SetCaretIndex(int index, BOOL) {
  // NoUpdate moves the current row without touching the selection.
  if (auto* window = Of(this)) window->list->setCurrentRow(index, QItemSelectionModel::NoUpdate);
  return 0;
}
// Sorting applies to AddString alone; InsertString keeps the place it is given.
int CListBox::AddString(const wchar_t* text) {
  return Of(this) ? Of(this)->list->Add(CString(text), Of(this)->style & LBS_SORT) : -1;
}
int CListBox::InsertString(int index, const wchar_t* text) {
  return Of(this) ? Of(this)->list->Insert(index, CString(text)) : -1;
}
int CListBox::DeleteString(UINT index) {
  auto* window = Of(this);
  if (!window) return -1;
  // Asked before the removal, after which the index would stand for another row.
  const bool selected = GetCurSel() == static_cast<int>(index);
  const int left = window->list->Remove(static_cast<int>(index));
  if (selected) window->list->Select(-1);  // the next row does not take its place
  return left;
}
void CListBox::ResetContent() {
  if (auto* window = Of(this)) window->list->clear();
}
int CListBox::GetTopIndex() const {
  return Of(this) ? Of(this)->list->verticalScrollBar()->value() : 0;
}
int CListBox::SetTopIndex(int index) {
  if (Of(this) && Of(this)->list->Has(index))
    Of(this)->list->scrollToItem(Of(this)->list->item(index), QAbstractItemView::PositionAtTop);
  return 0;
}
// The rectangle is in the coordinates of the box, frame included, and spans the full width of the
// viewport, not just the text.
int CListBox::GetItemRect(int index, RECT* rect) const {
  auto* window = Of(this);
  if (!window || !window->list->Has(index)) return -1;
  const QRect at = window->list->visualItemRect(window->list->item(index));
  const QPoint corner = window->list->viewport()->mapTo(window->list, QPoint(0, at.top()));
  *rect = CRect({corner.x(), corner.y()}, {window->list->viewport()->width(), at.height()});
  return 0;
}
// A point off the rows still gets an answer: the top row if it lies above the box, otherwise the
// last row, or 0 in an empty box. The caller tells such a guess from a hit by outside.
UINT CListBox::ItemFromPoint(CPoint point, BOOL& outside) const {
  auto* window = Of(this);
  const int row = window ? window->RowAt(point) : -1;
  outside = row < 0;
  if (row >= 0 || !window) return static_cast<UINT>(std::max(row, 0));
  return static_cast<UINT>(std::max(0, point.y < 0 ? GetTopIndex() : GetCount() - 1));
}
int CListBox::SetItemHeight(int, UINT height) {
  if (!Of(this)) return -1;
  Of(this)->list->rowHeight = static_cast<int>(height);
  // The height is shared by the whole list, whatever index is passed, and the rows keep their old
  // places until they are laid out again.
  Of(this)->list->doItemsLayout();
  return 0;
}
int CListBox::GetItemHeight(int) const {
  return Of(this) ? Of(this)->list->rowHeight : 0;
}
void CListBox::SetHorizontalExtent(int width) {
  if (Of(this)) Of(this)->extent = width;
}
ItemList* CListBox::Items() const {
  return Of(this) ? Of(this)->list : nullptr;
}

// Dragging is switched on when the object is attached, so the same window under a plain CListBox
// does not drag.
void CDragListBox::PreSubclassWindow() {
  if (auto* window = Of(this)) window->draggable = true;
}

BOOL CDragListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  // The messages carry the point relative to the box, while the drag functions expect screen
  // coordinates; ItemFromPt converts back.
  CPoint screen(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  ClientToScreen(&screen);
  switch (message) {
    case DL_BEGINDRAG:
      *result = BeginDrag(screen);
      return TRUE;
    case DL_DRAGGING:
      *result = Dragging(screen);
      return TRUE;
    case DL_CANCELDRAG:
      CancelDrag(screen);
      return TRUE;
    case DL_DROPPED:
      if (auto* window = Of(this)) Dropped(window->from_, screen);
      return TRUE;
    default:
      return CListBox::OnChildNotify(message, wParam, lParam, result);
  }
}

int CDragListBox::ItemFromPt(CPoint screen, BOOL) const {
  ScreenToClient(&screen);
  auto* window = Of(this);
  return window ? window->RowAt(screen) : -1;
}

// The row is taken out first and put in at the target's old index, so it ends up exactly there:
// moving 0 to 2 turns 0 1 2 3 into 1 2 3 and then 1 2 0 3. A drop off the rows goes to the last
// place. A drop on its own row, or a text that cannot be read, ends the call before anything is
// removed.
void CDragListBox::Dropped(int from, CPoint screen) {
  CString text;
  int to = ItemFromPt(screen);
  if (to < 0) to = GetCount() - 1;
  if (to == from || GetText(from, text) < 0) return;
  // Read before the deletion, since the data goes with the row.
  const uintptr_t data = GetItemData(from);
  DeleteString(static_cast<UINT>(from));
  const int placed = InsertString(to, text);
  SetItemData(placed, data);
  SetCurSel(placed);
}
