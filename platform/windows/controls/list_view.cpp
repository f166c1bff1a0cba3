// CListCtrl and CHeaderCtrl: the operations of a report list and its header.
#include "platform/windows/controls/lists.h"
#include "platform/windows/toolkit/list_window.h"

// Each call finds the toolkit window behind the control through Of and works on it directly, or
// gives a neutral answer such as 0, -1, FALSE or an empty string when there is none. The rows,
// texts and column widths live in the toolkit's tree view, so nothing is cached in CListCtrl or
// CHeaderCtrl. Setters that take a row check it with Has first, while inserts clamp the index
// instead. Checks, selection and focus all go through SetItemState and GetItemState, and the
// rectangle calls build on GetSubItemRect.
IMPLEMENT_DYNAMIC(CHeaderCtrl, CWnd)
IMPLEMENT_DYNAMIC(CListCtrl, CWnd)

static constexpr int kData = ListWindow::kData, kRowHeight = ListWindow::kRowHeight;

namespace {

ListWindow* Of(const CListCtrl* list) {
  return NativeAs<ListWindow>(list);
}
HeaderWindow* Of(const CHeaderCtrl* header) {
  return NativeAs<HeaderWindow>(header);
}

// The format is compared as a whole value, so anything other than exactly LVCFMT_RIGHT or
// LVCFMT_CENTER ends up left aligned.
int Alignment(int format) {
  return format == LVCFMT_RIGHT ? Qt::AlignRight : format == LVCFMT_CENTER ? Qt::AlignHCenter : Qt::AlignLeft;
}

}  // namespace

int CHeaderCtrl::GetItemCount() const {
  return Of(this) ? Of(this)->header->count() : 0;
}
BOOL CHeaderCtrl::GetItemRect(int index, RECT* rect) const {
  // GetItemCount gives 0 without a native window, so this range check also guards the unchecked
  // use of Of(this) below.
  if (index < 0 || index >= GetItemCount()) return FALSE;
  // The left edge is measured in the viewport, so it moves with horizontal scrolling and can be
  // negative. The top is 0 and the height is that of the shown header.
  const HeaderWidget* header = Of(this)->header;
  *rect =
      CRect({header->sectionViewportPosition(index), 0}, {header->sectionSize(index), header->shownHeight});
  return TRUE;
}
CString CHeaderCtrl::GetItemText(int index) const {
  return Of(this) ? FromQt(Of(this)->header->model()->headerData(index, Qt::Horizontal).toString())
                  : CString();
}
BOOL CHeaderCtrl::SetItemText(int index, const wchar_t* text) {
  return Of(this) && Of(this)->header->model()->setHeaderData(index, Qt::Horizontal, ToQt(text));
}
int CHeaderCtrl::HitTest(CPoint point) const {
  // Only x decides; a point above or below the header still hits the section in its column.
  return Of(this) ? Of(this)->header->logicalIndexAt(point.x) : -1;
}
BOOL CHeaderCtrl::Layout(HDLAYOUT* layout) {
  return SendMessage(HDM_LAYOUT, 0, reinterpret_cast<LPARAM>(layout)) != 0;
}
void CHeaderCtrl::SetOwnerDrawn(int index, bool on) {
  auto* window = Of(this);
  if (!window || index < 0) return;
  // The list of flags grows to reach the index and never shrinks. Setting index 3 on an empty list
  // makes four entries, with 0 to 2 off.
  window->ownerDrawn.resize(std::max<size_t>(window->ownerDrawn.size(), index + 1));
  window->ownerDrawn[index] = on;
  window->Invalidate(true);
}
BOOL CHeaderCtrl::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  // A draw request sent back to the header ends in the virtual DrawItem, and TRUE marks it as
  // handled. Other messages keep the base class's treatment.
  if (message != WM_DRAWITEM) return CWnd::OnChildNotify(message, wParam, lParam, result);
  DrawItem(reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
  return TRUE;
}

BOOL CListCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"SysListView32", nullptr, style | WS_CHILD, rect, parent, id);
}
DWORD CListCtrl::GetExtendedStyle() const {
  return Of(this) ? Of(this)->extended : 0;
}
DWORD CListCtrl::SetExtendedStyle(DWORD style) {
  const DWORD old = GetExtendedStyle();
  if (auto* window = Of(this)) {
    // The new style replaces the old one entirely. To add one flag, a caller must combine it with
    // GetExtendedStyle first.
    window->extended = style;
    window->Invalidate(true);
  }
  return old;
}
CHeaderCtrl* CListCtrl::GetHeaderCtrl() const {
  return Of(this) ? static_cast<CHeaderCtrl*>(Of(this)->header->object) : nullptr;
}

// Puts a column with its texts in the place of another.
static void MoveColumn(QTreeWidget* view, int from, int to) {
  // Heading, alignment, width and the text of each row are copied. The source column keeps its
  // contents, so the caller has to overwrite or drop it afterwards.
  auto* head = view->headerItem();
  head->setText(to, head->text(from));
  head->setData(to, Qt::TextAlignmentRole, head->data(from, Qt::TextAlignmentRole));
  view->setColumnWidth(to, view->columnWidth(from));
  for (int row = 0; row < view->topLevelItemCount(); row++)
    view->topLevelItem(row)->setText(to, view->topLevelItem(row)->text(from));
}

int CListCtrl::InsertColumn(int index, const wchar_t* heading, int format, int width, int) {
  auto* window = Of(this);
  if (!window) return -1;
  auto* view = window->view.data();
  const int count = view->columnCount();
  // A negative index inserts at the front and one past the end appends. With three columns and
  // index 1, column 2 is copied to 3, then 1 to 2. Going from right to left matters, as each
  // column must be read before it is overwritten.
  index = std::clamp(index, 0, count);
  view->setColumnCount(count + 1);
  // The toolkit adds at the end: what stands right of the new column moves.
  for (int column = count; column > index; column--) MoveColumn(view, column - 1, column);
  auto* head = view->headerItem();
  // After the shift the cells at index still hold the texts of the column that moved away, so they
  // are emptied.
  for (int row = 0; row < view->topLevelItemCount(); row++) view->topLevelItem(row)->setText(index, {});
  head->setText(index, ToQt(heading));
  head->setData(index, Qt::TextAlignmentRole, Alignment(format));
  // A negative width, such as the default argument, becomes 50 pixels.
  view->setColumnWidth(index, width < 0 ? 50 : width);
  return index;
}
BOOL CListCtrl::DeleteColumn(int index) {
  auto* window = Of(this);
  if (!window || index < 0 || index >= window->view->columnCount()) return FALSE;
  auto* view = window->view.data();
  const int last = view->columnCount() - 1;
  // This runs left to right, the reverse of InsertColumn. Deleting column 1 of four copies 2 to 1
  // and 3 to 2, and then the spare last column is cut off.
  for (int column = index; column < last; column++) MoveColumn(view, column + 1, column);
  view->setColumnCount(last);
  return TRUE;
}
int CListCtrl::GetColumnWidth(int index) const {
  return Of(this) ? Of(this)->view->columnWidth(index) : 0;
}
BOOL CListCtrl::SetColumnWidth(int index, int width) {
  auto* window = Of(this);
  if (!window || index < 0 || index >= window->view->columnCount()) return FALSE;
  // Negative widths ask for a fit to the contents; those other than LVSCW_AUTOSIZE_USEHEADER
  // ignore the heading. With a heading of 40 pixels and a widest cell of 60, the header variant
  // gives max(54, 72) = 72. If that is the last column, starts at 220 and the viewport is 300
  // wide, it grows to 80.
  if (width < 0) {
    const QFontMetrics metrics(window->shownFont);
    const bool header = width == LVSCW_AUTOSIZE_USEHEADER;
    width = header ? metrics.horizontalAdvance(window->view->headerItem()->text(index)) + 14 : 8;
    for (int row = 0; row < GetItemCount(); row++)
      width = std::max(width, metrics.horizontalAdvance(ToQt(GetItemText(row, index))) + 12);
    // The last column takes what is left.
    if (header && index == window->view->columnCount() - 1)
      width =
          std::max(width, window->view->viewport()->width() - window->view->header()->sectionPosition(index));
  }
  window->view->setColumnWidth(index, width);
  return TRUE;
}

int CListCtrl::GetItemCount() const {
  return Of(this) ? Of(this)->view->topLevelItemCount() : 0;
}
int CListCtrl::InsertItem(int index, const wchar_t* text) {
  auto* window = Of(this);
  if (!window) return -1;
  // The returned row can differ from the one asked for: with 5 rows, index 99 is stored and
  // reported as 5.
  index = std::clamp(index, 0, GetItemCount());
  auto* item = new QTreeWidgetItem;
  item->setText(0, ToQt(text));
  // Alignment is kept per cell in the tree view, so a new row must take it over from the headings.
  for (int column = 0; column < window->view->columnCount(); column++)
    item->setData(column, Qt::TextAlignmentRole,
                  window->view->headerItem()->data(column, Qt::TextAlignmentRole));
  window->Quietly([&] { window->view->insertTopLevelItem(index, item); });
  return index;
}
BOOL CListCtrl::DeleteItem(int index) {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return FALSE;
  window->Quietly([&] {
    // The selection has to be read now, since the row is gone after the next statement.
    const bool selected = window->Row(index)->isSelected();
    // takeTopLevelItem hands the item over to the caller, so it must be deleted here.
    delete window->view->takeTopLevelItem(index);
    // When the current row is removed, the view picks another current row and may select it.
    // Deleting a selected row must not pass its selection on to a neighbour.
    if (selected && window->view->currentItem()) window->view->currentItem()->setSelected(false);
  });
  return TRUE;
}
BOOL CListCtrl::DeleteAllItems() {
  if (auto* window = Of(this)) window->Quietly([&] { window->view->clear(); });
  return TRUE;
}
BOOL CListCtrl::SetItemText(int index, int column, const wchar_t* text) {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return FALSE;
  window->Row(index)->setText(column, ToQt(text));
  return TRUE;
}
CString CListCtrl::GetItemText(int index, int column) const {
  return Of(this) && Of(this)->Has(index) ? FromQt(Of(this)->Row(index)->text(column)) : CString();
}
BOOL CListCtrl::SetItemData(int index, uintptr_t data) {
  if (!Of(this) || !Of(this)->Has(index)) return FALSE;
  // The value sits on column 0 under its own role. MoveColumn copies texts only, so the value
  // stays with its row when columns shift.
  Of(this)->Row(index)->setData(0, kData, static_cast<qlonglong>(data));
  return TRUE;
}
uintptr_t CListCtrl::GetItemData(int index) const {
  return Of(this) && Of(this)->Has(index) ? static_cast<uintptr_t>(Of(this)->Data(index)) : 0;
}

BOOL CListCtrl::SetItemState(int index, UINT state, UINT mask) {
  auto* window = Of(this);
  if (!window) return FALSE;
  // Any negative index means all rows. Each row goes through the full call, including Tell, and an
  // empty list still gives TRUE.
  if (index < 0) {
    for (int row = 0; row < GetItemCount(); row++) SetItemState(row, state, mask);
    return TRUE;
  }
  if (!window->Has(index)) return FALSE;
  // Focus can be given but not taken away here. NoUpdate keeps the selection as it is, because
  // focus and selection are separate bits.
  if ((mask & LVIS_FOCUSED) && (state & LVIS_FOCUSED))
    window->view->setCurrentItem(window->Row(index), 0, QItemSelectionModel::NoUpdate);
  if (mask & LVIS_SELECTED) {
    // Clearing first keeps at most one row selected in a single selection list.
    if ((state & LVIS_SELECTED) && (window->style & LVS_SINGLESEL)) window->view->clearSelection();
    // The mask says which bits count and the state gives their values: state 0 with mask
    // LVIS_SELECTED deselects, while mask 0 changes nothing.
    window->Row(index)->setSelected(state & LVIS_SELECTED);
  }
  // Only 0x2000 checks the row; 0x1000, or no state image at all, unchecks it.
  if (mask & LVIS_STATEIMAGEMASK) window->Check(index, (state & LVIS_STATEIMAGEMASK) == 0x2000);
  window->Tell();
  return TRUE;
}
UINT CListCtrl::GetItemState(int index, UINT mask) const {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return 0;
  UINT state = window->Row(index)->isSelected() ? LVIS_SELECTED : 0;
  if (window->view->currentItem() == window->Row(index)) state |= LVIS_FOCUSED;
  // The check bits appear only when the list has check boxes, so without them both stay 0.
  if (window->extended & LVS_EX_CHECKBOXES) state |= window->IsChecked(index) ? 0x2000 : 0x1000;
  return state & mask;
}
BOOL CListCtrl::SetCheck(int index, BOOL check) {
  return SetItemState(index, check ? 0x2000 : 0x1000, LVIS_STATEIMAGEMASK);
}
BOOL CListCtrl::GetCheck(int index) const {
  return Of(this) && Of(this)->IsChecked(index);
}
int CListCtrl::GetNextItem(int after, int flags) const {
  // The search starts after the given row, so -1 begins at row 0. Both flags together demand a row
  // that is selected and focused, and LVNI_ALL accepts the next row. With rows 1 and 3 selected,
  // asking for LVNI_SELECTED after 1 gives 3, and after 3 gives -1.
  for (int row = after + 1; row < GetItemCount(); row++) {
    const UINT state = GetItemState(row, LVIS_SELECTED | LVIS_FOCUSED);
    if (((flags & LVNI_SELECTED) && !(state & LVIS_SELECTED)) ||
        ((flags & LVNI_FOCUSED) && !(state & LVIS_FOCUSED)))
      continue;
    return row;
  }
  return -1;
}
int CListCtrl::GetSelectionMark() const {
  return Of(this) ? Of(this)->mark : -1;
}
int CListCtrl::SetSelectionMark(int index) {
  const int old = GetSelectionMark();
  if (Of(this)) Of(this)->mark = index;
  return old;
}
BOOL CListCtrl::EnsureVisible(int index, BOOL) {
  if (!Of(this) || !Of(this)->Has(index)) return FALSE;
  // The view scrolls only if the row is not already visible. The second argument has no effect.
  Of(this)->view->scrollToItem(Of(this)->Row(index));
  return TRUE;
}
int CListCtrl::HitTest(CPoint point, UINT* flags) const {
  if (!Of(this)) return -1;
  const LVHITTESTINFO hit = Of(this)->HitTest(point);
  if (flags) *flags = hit.flags;
  return hit.iItem;
}
int CListCtrl::SubItemHitTest(LVHITTESTINFO* info) const {
  // The whole structure is replaced by the result. Without a native window it stays as the caller
  // filled it, and its iItem is returned.
  if (Of(this)) *info = Of(this)->HitTest(info->pt);
  return info->iItem;
}
BOOL CListCtrl::GetSubItemRect(int index, int column, int, RECT& rect) const {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return FALSE;
  // The part argument is ignored, so each part gives the full cell.
  rect = FromQt(window->CellRect(index, column));
  return TRUE;
}
BOOL CListCtrl::GetItemRect(int index, RECT* rect, UINT part) const {
  if (!GetSubItemRect(index, 0, static_cast<int>(part), *rect)) return FALSE;
  // Full bounds run from the left of column 0 across the length of all sections: a left edge of
  // -20 and a length of 300 give a right edge of 280. Other parts keep the rectangle of the first
  // cell.
  if (part == LVIR_BOUNDS) rect->right = rect->left + Of(this)->view->header()->length();
  return TRUE;
}
void CListCtrl::SetTextColor(COLORREF colour) {
  if (Of(this)) Of(this)->textColour = colour;
  Invalidate();
}
