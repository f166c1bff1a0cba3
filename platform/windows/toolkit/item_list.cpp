// Rows of combo boxes and list boxes.
#include "platform/windows/toolkit/item_list.h"

#include <QPainter>
#include <QStyledItemDelegate>

#include "platform/windows/base/crt.h"
#include "platform/windows/base/sorting.h"

namespace {

// Keeps, finds and draws the rows of combo boxes and list boxes. The text is the item's own, and
// the caller's number lies under Qt::UserRole. Rows paints from these and from the list's
// ownerDrawn, rowHeight and window, or hands the painting to the owner. ItemList sorts in,
// searches and selects by index and checks the index itself, so callers may pass one that lies
// outside.
class Rows : public QStyledItemDelegate {
 public:
  explicit Rows(ItemList* list) : QStyledItemDelegate(list), list_(list) {}

  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const bool selected = option.state & QStyle::State_Selected;
    if (list_->ownerDrawn) {
      DRAWITEMSTRUCT item;
      // A list that is a window of its own is the one that drops down from a combo box.
      item.CtlType = dynamic_cast<QFrame*>(list_)->isWindow() ? ODT_COMBOBOX : ODT_LISTBOX;
      item.itemID = index.row();
      item.itemData = list_->Data(index.row());
      if (selected) item.itemState |= ODS_SELECTED;
      if (!list_->window->enabled) item.itemState |= ODS_DISABLED;
      Guarded([&] { list_->window->DrawItemByOwner(item, *painter, option.rect, Qt::white); });
      return;
    }
    painter->fillRect(option.rect, selected ? option.palette.brush(QPalette::Highlight)
                                            : index.data(Qt::BackgroundRole).value<QBrush>());
    painter->setPen(option.palette.color(list_->isEnabled() ? QPalette::Normal : QPalette::Disabled,
                                         selected ? QPalette::HighlightedText : QPalette::Text));
    painter->drawText(option.rect.adjusted(3, -1, 0, 1), Qt::AlignVCenter | Qt::TextSingleLine,
                      index.data().toString());
  }
  QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    return QSize(option.fontMetrics.horizontalAdvance(index.data().toString()) + 6, list_->rowHeight);
  }

 private:
  ItemList* list_;
};

}  // namespace

ItemList::ItemList(NativeWindow* window, QWidget* parent) : QListWidget(parent), window(window) {
  setItemDelegate(new Rows(this));
  setUniformItemSizes(true);
  setVerticalScrollMode(QAbstractItemView::ScrollPerItem);
  setEditTriggers(QAbstractItemView::NoEditTriggers);
  // Qt then no longer scrolls to the current row by itself, hence scrollToItem in Select.
  setAutoScroll(false);
  viewport()->setMouseTracking(true);
}

int ItemList::Insert(int index, const CString& text) {
  if (index < 0 || index > count()) index = count();
  insertItem(index, ToQt(text));
  return index;
}

int ItemList::Add(const CString& text, bool sorted) {
  int low = 0, high = count();
  if (!sorted) low = high;
  // Finds the place behind the last row that is not greater, so equal texts keep the order they
  // came in. "B" into a, b, b, c looks at rows 2 and 3 and goes in at 3. The rows must already be
  // sorted the same way.
  while (low < high) {
    const int middle = (low + high) / 2;
    if (CollateNoCase(TextAt(middle), text) <= 0)
      low = middle + 1;
    else
      high = middle;
  }
  return Insert(low, text);
}

int ItemList::Remove(int index) {
  if (!Has(index)) return -1;
  delete takeItem(index);
  return count();
}

CString ItemList::TextAt(int index) const {
  return Has(index) ? FromQt(item(index)->text()) : CString();
}

int ItemList::Find(int after, const CString& text, bool whole) const {
  const int all = count();
  if (after < -1 || after >= all) after = -1;
  for (int step = 1; step <= all; step++) {
    // Starts behind after and wraps: of 4 rows, after 2 tries 3, 0, 1, 2. An empty list never gets
    // here, so nothing is divided by zero. An empty text that need not match whole fits the first
    // row tried.
    const int index = (after + step) % all;
    const CString have = TextAt(index);
    if (whole ? _wcsicmp(have, text) == 0 : _wcsnicmp(have, text, text.GetLength()) == 0) return index;
  }
  return -1;
}

uintptr_t ItemList::Data(int index) const {
  // A row that was given no data answers 0.
  return Has(index) ? static_cast<uintptr_t>(item(index)->data(Qt::UserRole).toULongLong())
                    : static_cast<uintptr_t>(-1);
}
int ItemList::SetData(int index, uintptr_t data) {
  if (!Has(index)) return -1;
  item(index)->setData(Qt::UserRole, static_cast<qulonglong>(data));
  return 0;
}

void ItemList::Select(int index) {
  if (!Has(index)) {
    clearSelection();
    setCurrentRow(-1);
    return;
  }
  setCurrentRow(index, QItemSelectionModel::ClearAndSelect);
  scrollToItem(item(index));
}
