// How report lists behave.
#include "platform/windows/toolkit/list_window.h"

#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

#include "platform/windows/toolkit/control_kinds.h"

namespace {

// Cells in the owner's colours, with check boxes and lines.
class Cells : public QStyledItemDelegate {
 public:
  Cells(ListWindow* window, QObject* parent) : QStyledItemDelegate(parent), window_(window) {}
  QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override {
    return QSize(20, ListWindow::kRowHeight);
  }

  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const bool whole = window_->extended & LVS_EX_FULLROWSELECT;
    // Without LVS_EX_FULLROWSELECT the highlight covers the first column alone.
    const bool selected = (option.state & QStyle::State_Selected) && (whole || index.column() == 0);
    QColor text = Qt::black, back = Qt::white;
    Guarded([&] { std::tie(text, back) = window_->ColoursAt(index.row(), index.column()); });
    // Set after the owner was asked, so its colours do not count in a disabled list.
    if (!window_->enabled) text = kGreyText, back = kFace;
    painter->fillRect(option.rect, selected ? QColor(0, 120, 215) : back);
    QRect area = option.rect.adjusted(4, 0, -3, 0);
    if (index.column() == 0 && (window_->extended & LVS_EX_CHECKBOXES)) {
      QStyleOptionButton box;
      box.initFrom(window_->view);
      // Two pixels of margin around 13 fill the row height of 17. The text then starts 20 pixels
      // into the cell, and HitTest counts the first 18 as the box.
      box.rect = QRect(option.rect.left() + 2, option.rect.top() + 2, 13, 13);
      box.state.setFlag(window_->IsChecked(index.row()) ? QStyle::State_On : QStyle::State_Off);
      window_->view->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter, window_->view);
      area.setLeft(area.left() + 16);
    }
    const QVariant align = index.data(Qt::TextAlignmentRole);
    painter->setPen(selected ? Qt::white : text);
    // simplified turns line breaks and runs of spaces into single spaces, so the text stays on one
    // line.
    const QString shown =
        painter->fontMetrics().elidedText(index.data().toString().simplified(), Qt::ElideRight, area.width());
    painter->drawText(area, (align.isValid() ? align.toInt() : Qt::AlignLeft) | Qt::AlignVCenter, shown);
    if (window_->extended & LVS_EX_GRIDLINES) {
      painter->setPen(QColor(215, 215, 215));
      painter->drawLine(option.rect.bottomLeft(), option.rect.bottomRight());
      painter->drawLine(option.rect.topRight(), option.rect.bottomRight());
    }
  }

 private:
  ListWindow* window_;
};

QTreeWidget* MakeView(QWidget* parent) {
  auto* view = new QTreeWidget(parent);
  view->setHeader(new HeaderWidget(view));
  view->setColumnCount(0);
  view->setRootIsDecorated(false);
  view->setItemsExpandable(false);
  view->setUniformRowHeights(true);
  view->setIndentation(0);
  view->setAllColumnsShowFocus(true);
  view->setEditTriggers(QAbstractItemView::NoEditTriggers);
  view->setAutoScroll(false);
  view->viewport()->setFocusPolicy(Qt::NoFocus);
  return view;
}

}  // namespace

// The base gets the new view as its widget, and the header window wraps the header that the view
// already has. Selection signals merely note changes; Tell sends them once the view has worked the
// message that caused them. The connections have the view as context, so they end with it.
ListWindow::ListWindow(const Making& making)
    : NativeWindow(making, MakeView(making.parent->widget)), view(static_cast<QTreeWidget*>(widget.data())) {
  view->setItemDelegate(new Cells(this, view));
  view->setSelectionMode(style & LVS_SINGLESEL ? QAbstractItemView::SingleSelection
                                               : QAbstractItemView::ExtendedSelection);
  if (!(style & WS_BORDER)) view->setFrameShape(QFrame::NoFrame);
  header = new HeaderWindow({nullptr, this, WS_CHILD | WS_VISIBLE, 0, L"", CRect()},
                            static_cast<HeaderWidget*>(view->header()));
  header->own = std::make_unique<CHeaderCtrl>();
  header->Attach(header->own.get());
  if (style & LVS_NOCOLUMNHEADER) header->Show(false);
  // A header that its class paints follows the columns.
  const auto repaint = [this] { header->Invalidate(true); };
  QObject::connect(view->header(), &QHeaderView::sectionResized, view, repaint);
  QObject::connect(view->header(), &QHeaderView::sectionCountChanged, view, repaint);
  QObject::connect(view->horizontalScrollBar(), &QScrollBar::valueChanged, view, repaint);
  QObject::connect(view->selectionModel(), &QItemSelectionModel::selectionChanged, view,
                   [this](const QItemSelection& on, const QItemSelection& off) {
                     Note(off, LVIS_SELECTED, 0);
                     Note(on, 0, LVIS_SELECTED);
                   });
}

void ListWindow::Note(const QItemSelection& rows, UINT from, UINT to) {
  // Qt gives ranges of cells. Counting those that start in column 0 names each row once: rows 2 to
  // 4 from column 0 give three changes, a range that starts in column 1 gives none.
  for (const auto& range : rows)
    for (int row = range.top(); row <= range.bottom() && range.left() == 0; row++)
      changes_.push_back({row, from, to});
}

void ListWindow::Tell() {
  // The list is taken out first: a handler may change the selection and get here again, and its
  // changes go to the fresh list. It may also remove rows or destroy the window, so both are
  // tested before each notification.
  for (const StateChange& change : std::exchange(changes_, {})) {
    if (dead || !Has(change.row)) continue;
    NMLISTVIEW news;
    news.iItem = change.row;
    news.uOldState = change.from;
    news.uNewState = change.to;
    news.uChanged = LVIF_STATE;
    news.lParam = Data(change.row);
    Notify(LVN_ITEMCHANGED, news.hdr);
  }
}

void ListWindow::Quietly(const std::function<void()>& act) {
  act();
  // Drops whatever waits, also changes noted before act; call Tell first if those are to be heard.
  changes_.clear();
}

bool ListWindow::IsChecked(int row) const {
  return Has(row) && Row(row)->data(0, Qt::CheckStateRole).toInt() == Qt::Checked;
}
void ListWindow::Check(int row, bool on) {
  // Just a real change is noted: from 0x1000, unchecked, to 0x2000, checked, or back. The row must
  // exist, since Row gives null for others.
  if (IsChecked(row) != on) changes_.push_back({row, on ? 0x1000u : 0x2000u, on ? 0x2000u : 0x1000u});
  Row(row)->setData(0, Qt::CheckStateRole, on ? Qt::Checked : Qt::Unchecked);
}

QRect ListWindow::CellRect(int row, int column) const {
  const QRect at = view->visualRect(view->model()->index(row, column));
  // visualRect counts from the viewport, callers from the view, where the header takes its share:
  // with the viewport at y 20, an unscrolled row 0 starts at 20, not 0.
  return at.translated(view->viewport()->pos());
}

LVHITTESTINFO ListWindow::HitTest(CPoint point) const {
  LVHITTESTINFO hit;
  hit.pt = point;
  hit.flags = LVHT_NOWHERE;
  const QPoint at = view->viewport()->mapFrom(view, QPoint(point.x, point.y));
  // Points outside the viewport, such as those over the header, hit no row.
  const QModelIndex index = view->viewport()->rect().contains(at) ? view->indexAt(at) : QModelIndex();
  if (!index.isValid()) return hit;
  hit.iItem = index.row();
  hit.iSubItem = index.column();
  const bool box =
      (extended & LVS_EX_CHECKBOXES) && index.column() == 0 && at.x() < view->visualRect(index).left() + 18;
  hit.flags = box ? LVHT_ONITEMSTATEICON : LVHT_ONITEMLABEL;
  return hit;
}

std::pair<QColor, QColor> ListWindow::ColoursAt(int row, int column) {
  NMLVCUSTOMDRAW draw;
  draw.clrText = textColour;
  draw.clrTextBk = 0xFFFFFF;
  const auto ask = [&](DWORD stage) {
    draw.nmcd.dwDrawStage = stage;
    draw.nmcd.dwItemSpec = static_cast<uintptr_t>(row);
    draw.nmcd.lItemlParam = Data(row);
    draw.iSubItem = column;
    return Notify(NM_CUSTOMDRAW, draw.nmcd.hdr);
  };
  // The owner is asked about the item, and then about the cell, if its last answer wanted that.
  // The same draw goes through the stages, so a colour set for the row holds for the cell unless
  // it is changed there. An owner that changes nothing leaves textColour on white.
  if (ask(CDDS_PREPAINT) & CDRF_NOTIFYITEMDRAW)
    if (ask(CDDS_ITEMPREPAINT) & CDRF_NOTIFYSUBITEMDRAW) ask(CDDS_ITEMPREPAINT | CDDS_SUBITEM);
  return {ColourOf(draw.clrText), ColourOf(draw.clrTextBk)};
}

void ListWindow::Clicked(UINT code, CPoint point) {
  if (dead) return;
  const LVHITTESTINFO hit = HitTest(point);
  NMLISTVIEW news;
  news.iItem = hit.iItem;
  news.iSubItem = hit.iSubItem;
  news.ptAction = point;
  Notify(code, news.hdr);
}

void ListWindow::TellScroll() {
  // Compared with the position last told, so WM_VSCROLL goes out just when the rows have moved
  // since.
  if (dead || view->verticalScrollBar()->value() == scrolled_) return;
  scrolled_ = view->verticalScrollBar()->value();
  Send(WM_VSCROLL, SB_ENDSCROLL);
}

// Mouse and keys go on to the Qt view, which changes the selection and so fills changes_; Tell
// then reports that, and a left click is notified after it. Handlers run in between and may
// destroy the window, hence the tests of dead here and in Tell, Clicked and TellScroll.
LRESULT ListWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  switch (message) {
    case WM_LBUTTONDOWN: {
      GiveFocus(this);
      if (dead) return 0;
      const LVHITTESTINFO hit = HitTest(point);
      // A press on the box is not forwarded, so it checks the row without selecting it.
      if (hit.flags == LVHT_ONITEMSTATEICON)
        Check(hit.iItem, !IsChecked(hit.iItem));
      else
        ForwardMouse(message, wParam, lParam);
      // A press on empty ground leaves mark as it was.
      if (hit.iItem >= 0) mark = hit.iItem;
      Tell();
      return 0;
    }
    case WM_LBUTTONUP:
      ForwardMouse(message, wParam, lParam);
      Tell();
      Clicked(NM_CLICK, point);
      TellScroll();
      return 0;
    case WM_LBUTTONDBLCLK:
      ForwardMouse(message, wParam, lParam);
      Tell();
      Clicked(NM_DBLCLK, point);
      return 0;
    case WM_RBUTTONDOWN:
      GiveFocus(this);
      if (!dead) ForwardMouse(message, wParam, lParam);
      Tell();
      return 0;
    case WM_RBUTTONUP:
      ForwardMouse(message, wParam, lParam);
      Clicked(NM_RCLICK, point);
      return 0;
    case WM_MOUSEMOVE:  // dragging over the rows selects none of them
      if (!(wParam & MK_LBUTTON) || !view->viewport()->geometry().contains(point.x, point.y))
        ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_MOUSEWHEEL:
      ForwardMouse(message, wParam, lParam);
      return TRUE;
    case WM_KEYDOWN: {
      NMLVKEYDOWN key;
      key.wVKey = static_cast<WORD>(wParam);
      // The owner hears of the key before the view moves, so it still finds the old current row.
      Notify(LVN_KEYDOWN, key.hdr);
      if (dead) return 0;
      ForwardKey(message, wParam);
      mark = view->currentIndex().row();
      Tell();
      return 0;
    }
    case WM_CHAR: {
      const int row = view->currentIndex().row();
      // Space toggles the current row and is not forwarded. With no current row Has is false, and
      // the view gets the key.
      if (wParam == ' ' && (extended & LVS_EX_CHECKBOXES) && Has(row))
        Check(row, !IsChecked(row));
      else
        ForwardKey(message, wParam);
      Tell();
      return 0;
    }
    case WM_SETFOCUS:
    case WM_KILLFOCUS: {
      NMHDR news;
      Notify(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS, news);
      return 0;
    }
    case WM_NOTIFY:  // of the header: its owner hears it too
      return parent ? parent->Send(message, wParam, lParam) : 0;
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

NativeWindow* MakeListView(const NativeWindow::Making& making) {
  return MakeOf<ListWindow, CListCtrl>(making);
}
