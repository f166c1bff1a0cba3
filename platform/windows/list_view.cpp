// Report lists and their headers.
#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QTreeWidget>

#include "platform/windows/images.h"
#include "platform/windows/lists.h"
#include "platform/windows/toolkit/control_kinds.h"

IMPLEMENT_DYNAMIC(CHeaderCtrl, CWnd)
IMPLEMENT_DYNAMIC(CListCtrl, CWnd)

namespace {

constexpr int kData = Qt::UserRole, kRowHeight = 17, kHeaderHeight = 20;

class HeaderWindow;
class ListWindow;

class Header : public QHeaderView {
 public:
  explicit Header(QWidget* parent) : QHeaderView(Qt::Horizontal, parent) {
    setStretchLastSection(false);
    setSectionsClickable(true);
    setHighlightSections(false);
    setMinimumSectionSize(8);
    viewport()->setFocusPolicy(Qt::NoFocus);
  }
  HeaderWindow* window = nullptr;

 protected:
  void paintSection(QPainter* painter, const QRect& rect, int index) const override;
  QSize sizeHint() const override { return QSize(QHeaderView::sizeHint().width(), height_); }

 public:
  int height_ = kHeaderHeight;
};

class HeaderWindow : public NativeWindow {
 public:
  HeaderWindow(const Making& making, Header* view) : NativeWindow(making, view), header(view) {
    view->window = this;
  }
  QWidget* PaintedWidget() const override { return header->viewport(); }
  void WidgetMoved() override {  // the list arranges it
    const QRect at = header->geometry();
    place = CRect({at.x(), at.y()}, {at.width(), at.height()});
  }
  // The class of a subclassed header may ask for another height.
  void StyleChanged() override {
    RECT area = CRect(0, 0, parent->place.Width(), parent->place.Height());
    WINDOWPOS position;
    HDLAYOUT layout{&area, &position};
    Send(HDM_LAYOUT, 0, reinterpret_cast<LPARAM>(&layout));
    if (dead || position.cy == header->height_) return;
    header->height_ = position.cy;
    header->setFixedHeight(position.cy);
    header->updateGeometry();
  }
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;

  Header* header;
  std::vector<bool> ownerDrawn;

 private:
  CPoint down_;
  int width_ = 0;
};

void Header::paintSection(QPainter* painter, const QRect& rect, int index) const {
  if (!window || index >= static_cast<int>(window->ownerDrawn.size()) || !window->ownerDrawn[index]) {
    painter->fillRect(rect, QColor(252, 252, 252));
    painter->setPen(QColor(215, 215, 215));
    painter->drawLine(rect.topRight(), rect.bottomRight());
    painter->drawLine(rect.bottomLeft(), rect.bottomRight());
    painter->setPen(Qt::black);
    const auto align = model()->headerData(index, Qt::Horizontal, Qt::TextAlignmentRole);
    painter->drawText(rect.adjusted(5, 0, -5, 0),
                      (align.isValid() ? align.toInt() : Qt::AlignLeft) | Qt::AlignVCenter,
                      model()->headerData(index, Qt::Horizontal).toString());
    return;
  }
  DRAWITEMSTRUCT item;
  item.CtlType = ODT_HEADER;
  item.itemID = index;
  Guarded([&] {
    painter->drawImage(rect.topLeft(), window->DrawItemByOwner(item, rect.size(), QColor(240, 240, 240)));
  });
}

class ListView : public QTreeWidget {
 public:
  explicit ListView(QWidget* parent) : QTreeWidget(parent) {
    setHeader(new Header(this));
    setColumnCount(0);
    setRootIsDecorated(false);
    setItemsExpandable(false);
    setUniformRowHeights(true);
    setIndentation(0);
    setAllColumnsShowFocus(true);
    setEditTriggers(QAbstractItemView::NoEditTriggers);
    setAutoScroll(false);
    viewport()->setFocusPolicy(Qt::NoFocus);
  }
  using QTreeWidget::indexFromItem;
  using QTreeWidget::updateGeometries;
};

class Cells : public QStyledItemDelegate {
 public:
  Cells(ListWindow* window, QObject* parent) : QStyledItemDelegate(parent), window_(window) {}
  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
  QSize sizeHint(const QStyleOptionViewItem&, const QModelIndex&) const override {
    return QSize(20, kRowHeight);
  }

 private:
  ListWindow* window_;
};

class ListWindow : public NativeWindow {
 public:
  explicit ListWindow(const Making& making)
      : NativeWindow(making, new ListView(making.parent->widget)),
        view(static_cast<ListView*>(widget.data())) {
    widget->setGeometry(place.left, place.top, place.Width(), place.Height());
    view->setItemDelegate(new Cells(this, view));
    view->setSelectionMode(style & LVS_SINGLESEL ? QAbstractItemView::SingleSelection
                                                 : QAbstractItemView::ExtendedSelection);
    if (!(style & WS_BORDER)) view->setFrameShape(QFrame::NoFrame);
    header = new HeaderWindow({nullptr, this, WS_CHILD | WS_VISIBLE, 0, 0, L"", CRect()},
                              static_cast<Header*>(view->header()));
    header->own = std::make_unique<CHeaderCtrl>();
    header->Attach(header->own.get());
    if (style & LVS_NOCOLUMNHEADER) header->Show(false);
    QObject::connect(view->selectionModel(), &QItemSelectionModel::selectionChanged, view,
                     [this](const QItemSelection& on, const QItemSelection& off) {
                       Note(off, LVIS_SELECTED, 0);
                       Note(on, 0, LVIS_SELECTED);
                     });
  }

  bool TakesFocus() const override { return true; }
  bool WantsWheel() const override { return true; }
  bool WantsKey(int key) const override { return key >= VK_PRIOR && key <= VK_DOWN; }
  QWidget* PaintedWidget() const override { return view ? view->viewport() : nullptr; }
  void FontChanged() override { widget->setFont(shownFont); }

  bool Has(int row) const { return row >= 0 && row < view->topLevelItemCount(); }
  QTreeWidgetItem* Row(int row) const { return Has(row) ? view->topLevelItem(row) : nullptr; }

  // Changes of state wait until the step that made them is done, then go out one by one.
  struct StateChange {
    int row;
    UINT from, to;
  };
  void Note(const QItemSelection& rows, UINT from, UINT to) {
    for (const auto& range : rows)
      for (int row = range.top(); row <= range.bottom() && range.left() == 0; row++)
        changes_.push_back({row, from, to});
  }
  void Tell() {
    for (const StateChange& change : std::exchange(changes_, {})) {
      if (dead || !Has(change.row)) continue;
      NMLISTVIEW news;
      news.iItem = change.row;
      news.uOldState = change.from;
      news.uNewState = change.to;
      news.uChanged = LVIF_STATE;
      news.lParam = static_cast<LPARAM>(Row(change.row)->data(0, kData).toLongLong());
      Notify(LVN_ITEMCHANGED, news.hdr);
    }
  }
  void Quietly(const std::function<void()>& act) {
    act();
    changes_.clear();
  }
  void Check(int row, bool on) {
    const bool was = IsChecked(row);
    Row(row)->setData(0, Qt::CheckStateRole, on ? Qt::Checked : Qt::Unchecked);
    if (was != on) changes_.push_back({row, on ? 0x1000u : 0x2000u, on ? 0x2000u : 0x1000u});
  }
  bool IsChecked(int row) const {
    return Has(row) && Row(row)->data(0, Qt::CheckStateRole).toInt() == Qt::Checked;
  }

  LVHITTESTINFO HitTest(CPoint point) const {
    LVHITTESTINFO hit;
    hit.pt = point;
    hit.flags = LVHT_NOWHERE;
    const QPoint at = view->viewport()->mapFrom(view, QPoint(point.x, point.y));
    const QModelIndex index = view->viewport()->rect().contains(at) ? view->indexAt(at) : QModelIndex();
    if (!index.isValid()) return hit;
    hit.iItem = index.row();
    hit.iSubItem = index.column();
    const bool box =
        (extended & LVS_EX_CHECKBOXES) && index.column() == 0 && at.x() < view->visualRect(index).left() + 18;
    hit.flags = box ? LVHT_ONITEMSTATEICON : LVHT_ONITEMLABEL;
    return hit;
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    switch (message) {
      case WM_LBUTTONDOWN: {
        GiveFocus(this);
        if (dead) return 0;
        const LVHITTESTINFO hit = HitTest(point);
        down_ = hit.iItem;
        if (hit.flags == LVHT_ONITEMSTATEICON)
          Check(hit.iItem, !IsChecked(hit.iItem));
        else
          ForwardMouse(message, wParam, lParam);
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
      case WM_MOUSEMOVE:
        if (!(wParam & MK_LBUTTON) || !view->viewport()->geometry().contains(point.x, point.y))
          ForwardMouse(message, wParam, lParam);
        return 0;
      case WM_MOUSEWHEEL:
        ForwardMouse(message, wParam, lParam);
        return TRUE;
      case WM_KEYDOWN: {
        NMLVKEYDOWN key;
        key.wVKey = static_cast<WORD>(wParam);
        Notify(LVN_KEYDOWN, key.hdr);
        if (dead) return 0;
        ForwardKey(message, wParam);
        mark = view->currentIndex().row();
        Tell();
        return 0;
      }
      case WM_CHAR:
        if (wParam == ' ' && (extended & LVS_EX_CHECKBOXES) && Has(view->currentIndex().row()))
          Check(view->currentIndex().row(), !IsChecked(view->currentIndex().row()));
        else
          ForwardKey(message, wParam);
        Tell();
        return 0;
      case WM_SETFOCUS:
      case WM_KILLFOCUS: {
        NMHDR news;
        Notify(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS, news);
        return 0;
      }
      case WM_NOTIFY:  // of the header: its owner hears it too
        return parent ? parent->Send(message, wParam, lParam) : 0;
      case WM_PAINT:
        drawStage_ = 0;
        return NativeWindow::Default(message, wParam, lParam);
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  // Colours of a cell as the owner wishes; invalid: the usual ones.
  std::pair<QColor, QColor> ColoursAt(int row, int column) override {
    NMLVCUSTOMDRAW draw;
    draw.clrText = textColour;
    draw.clrTextBk = backColour;
    const auto ask = [&](DWORD stage) {
      draw.nmcd.dwDrawStage = stage;
      draw.nmcd.dwItemSpec = static_cast<uintptr_t>(row);
      draw.nmcd.lItemlParam = Has(row) ? static_cast<LPARAM>(Row(row)->data(0, kData).toLongLong()) : 0;
      draw.iSubItem = column;
      return Notify(NM_CUSTOMDRAW, draw.nmcd.hdr);
    };
    if (ask(CDDS_PREPAINT) & CDRF_NOTIFYITEMDRAW)
      if (ask(CDDS_ITEMPREPAINT) & CDRF_NOTIFYSUBITEMDRAW) ask(CDDS_ITEMPREPAINT | CDDS_SUBITEM);
    const auto colour = [](COLORREF value) {
      return QColor(value & 0xFF, value >> 8 & 0xFF, value >> 16 & 0xFF);
    };
    return {colour(draw.clrText), colour(draw.clrTextBk)};
  }

  QPointer<ListView> view;
  HeaderWindow* header = nullptr;
  DWORD extended = 0;
  int mark = -1;
  COLORREF textColour = 0, backColour = 0xFFFFFF;
  CImageList* images = nullptr;

 private:
  void Clicked(UINT code, CPoint point) {
    if (dead) return;
    const LVHITTESTINFO hit = HitTest(point);
    NMLISTVIEW news;
    news.iItem = hit.iItem;
    news.iSubItem = hit.iSubItem;
    news.ptAction = point;
    Notify(code, news.hdr);
  }
  void TellScroll() {
    if (dead || view->verticalScrollBar()->value() == scrolled_) return;
    scrolled_ = view->verticalScrollBar()->value();
    Send(WM_VSCROLL, SB_ENDSCROLL);
  }

  std::vector<StateChange> changes_;
  int down_ = -1, scrolled_ = 0, drawStage_ = 0;
};

LRESULT HeaderWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  switch (message) {
    case HDM_LAYOUT: {
      const auto* layout = reinterpret_cast<HDLAYOUT*>(lParam);
      *layout->pwpos = {layout->prc->left, layout->prc->top, layout->prc->right - layout->prc->left,
                        kHeaderHeight};
      layout->prc->top += kHeaderHeight;
      return TRUE;
    }
    case WM_LBUTTONDOWN:
      down_ = point;
      width_ = header->length();
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_MOUSEMOVE:
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_LBUTTONUP: {
      ForwardMouse(message, wParam, lParam);
      NMHEADER news;
      news.iItem = header->logicalIndexAt(point.x);
      if (header->length() != width_) {
        Notify(HDN_ENDTRACK, news.hdr);
        return 0;
      }
      if (news.iItem < 0 || std::abs(point.x - down_.x) > 4) return 0;
      Notify(HDN_ITEMCLICK, news.hdr);
      if (dead || parent->dead) return 0;
      NMLISTVIEW column;
      column.iSubItem = news.iItem;
      parent->Notify(LVN_COLUMNCLICK, column.hdr);
      return 0;
    }
    case WM_LBUTTONDBLCLK: {
      const int under = header->logicalIndexAt(point.x);
      const int left = under < 0 ? header->length() : header->sectionViewportPosition(under);
      const int right = under < 0 ? left : left + header->sectionSize(under);
      NMHEADER news;
      news.iItem = point.x - left < 5 ? header->logicalIndexAt(left - 1) : under;
      const bool divider = point.x - left < 5 || right - point.x < 5;
      Notify(divider ? HDN_DIVIDERDBLCLICK : HDN_ITEMDBLCLICK, news.hdr);
      return 0;
    }
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

void Cells::paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const {
  const bool whole = window_->extended & LVS_EX_FULLROWSELECT;
  const bool selected = (option.state & QStyle::State_Selected) && (whole || index.column() == 0);
  QColor text = Qt::black, back = Qt::white;
  Guarded([&] { std::tie(text, back) = window_->ColoursAt(index.row(), index.column()); });
  if (!window_->enabled) text = QColor(109, 109, 109), back = QColor(240, 240, 240);
  painter->fillRect(option.rect, selected ? QColor(0, 120, 215) : back);
  QRect area = option.rect.adjusted(4, 0, -3, 0);
  if (index.column() == 0 && (window_->extended & LVS_EX_CHECKBOXES)) {
    QStyleOptionButton box;
    box.initFrom(window_->view);
    box.rect = QRect(option.rect.left() + 2, option.rect.top() + 2, 13, 13);
    box.state.setFlag(index.data(Qt::CheckStateRole).toInt() == Qt::Checked ? QStyle::State_On
                                                                            : QStyle::State_Off);
    window_->view->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter, window_->view);
    area.setLeft(area.left() + 16);
  }
  const QVariant image = index.data(Qt::DecorationRole);
  if (image.isValid()) {
    const QImage picture = image.value<QImage>();
    painter->drawImage(area.left(), option.rect.center().y() - picture.height() / 2, picture);
    area.setLeft(area.left() + picture.width() + 2);
  }
  const QVariant align = index.data(Qt::TextAlignmentRole);
  painter->setPen(selected ? Qt::white : text);
  const QString shown =
      painter->fontMetrics().elidedText(index.data().toString().simplified(), Qt::ElideRight, area.width());
  painter->drawText(area, (align.isValid() ? align.toInt() : Qt::AlignLeft) | Qt::AlignVCenter, shown);
  if (window_->extended & LVS_EX_GRIDLINES) {
    painter->setPen(QColor(215, 215, 215));
    painter->drawLine(option.rect.bottomLeft(), option.rect.bottomRight());
    painter->drawLine(option.rect.topRight(), option.rect.bottomRight());
  }
}

ListWindow* Of(const CListCtrl* list) {
  return NativeAs<ListWindow>(list);
}
HeaderWindow* Of(const CHeaderCtrl* header) {
  return NativeAs<HeaderWindow>(header);
}

int Alignment(int format) {
  return format == LVCFMT_RIGHT ? Qt::AlignRight : format == LVCFMT_CENTER ? Qt::AlignHCenter : Qt::AlignLeft;
}

}  // namespace

NativeWindow* MakeListView(const NativeWindow::Making& making) {
  return MakeOf<ListWindow, CListCtrl>(making);
}

int CHeaderCtrl::GetItemCount() const {
  return Of(this) ? Of(this)->header->count() : 0;
}
BOOL CHeaderCtrl::GetItemRect(int index, RECT* rect) const {
  if (index < 0 || index >= GetItemCount()) return FALSE;
  const Header* header = Of(this)->header;
  *rect = CRect({header->sectionViewportPosition(index), 0}, {header->sectionSize(index), header->height_});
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
  return Of(this) ? Of(this)->header->logicalIndexAt(point.x) : -1;
}
BOOL CHeaderCtrl::Layout(HDLAYOUT* layout) {
  return SendMessage(HDM_LAYOUT, 0, reinterpret_cast<LPARAM>(layout)) != 0;
}
void CHeaderCtrl::SetOwnerDrawn(int index, bool on) {
  auto* window = Of(this);
  if (!window || index < 0) return;
  window->ownerDrawn.resize(std::max<size_t>(window->ownerDrawn.size(), index + 1));
  window->ownerDrawn[index] = on;
  window->Invalidate(true);
}
BOOL CHeaderCtrl::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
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
    window->extended = style;
    window->Invalidate(true);
  }
  return old;
}
CHeaderCtrl* CListCtrl::GetHeaderCtrl() const {
  return Of(this) ? static_cast<CHeaderCtrl*>(Of(this)->header->object) : nullptr;
}

int CListCtrl::InsertColumn(int index, const wchar_t* heading, int format, int width, int) {
  auto* window = Of(this);
  if (!window) return -1;
  auto* view = window->view.data();
  const int count = view->columnCount();
  index = std::clamp(index, 0, count);
  view->setColumnCount(count + 1);
  // The toolkit adds at the end: what stands right of the new column moves.
  auto* head = view->headerItem();
  for (int column = count; column > index; column--) {
    head->setText(column, head->text(column - 1));
    head->setData(column, Qt::TextAlignmentRole, head->data(column - 1, Qt::TextAlignmentRole));
    view->setColumnWidth(column, view->columnWidth(column - 1));
    for (int row = 0; row < view->topLevelItemCount(); row++)
      view->topLevelItem(row)->setText(column, view->topLevelItem(row)->text(column - 1));
  }
  for (int row = 0; row < view->topLevelItemCount(); row++) view->topLevelItem(row)->setText(index, {});
  head->setText(index, ToQt(heading));
  head->setData(index, Qt::TextAlignmentRole, Alignment(format));
  view->setColumnWidth(index, width < 0 ? 50 : width);
  return index;
}
BOOL CListCtrl::DeleteColumn(int index) {
  auto* window = Of(this);
  if (!window || index < 0 || index >= window->view->columnCount()) return FALSE;
  auto* view = window->view.data();
  auto* head = view->headerItem();
  const int last = view->columnCount() - 1;
  for (int column = index; column < last; column++) {
    head->setText(column, head->text(column + 1));
    head->setData(column, Qt::TextAlignmentRole, head->data(column + 1, Qt::TextAlignmentRole));
    view->setColumnWidth(column, view->columnWidth(column + 1));
    for (int row = 0; row < view->topLevelItemCount(); row++)
      view->topLevelItem(row)->setText(column, view->topLevelItem(row)->text(column + 1));
  }
  view->setColumnCount(last);
  return TRUE;
}
int CListCtrl::GetColumnWidth(int index) const {
  return Of(this) ? Of(this)->view->columnWidth(index) : 0;
}
BOOL CListCtrl::SetColumnWidth(int index, int width) {
  auto* window = Of(this);
  if (!window || index < 0 || index >= window->view->columnCount()) return FALSE;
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
  index = std::clamp(index, 0, GetItemCount());
  auto* item = new QTreeWidgetItem;
  item->setText(0, ToQt(text));
  for (int column = 0; column < window->view->columnCount(); column++)
    item->setData(column, Qt::TextAlignmentRole,
                  window->view->headerItem()->data(column, Qt::TextAlignmentRole));
  window->Quietly([&] { window->view->insertTopLevelItem(index, item); });
  return index;
}
int CListCtrl::InsertItem(int index, const wchar_t* text, int image) {
  LVITEM item;
  item.mask = LVIF_IMAGE;
  item.iItem = InsertItem(index, text);
  item.iImage = image;
  SetItem(&item);
  return item.iItem;
}
int CListCtrl::InsertItem(const LVITEM* item) {
  LVITEM placed = *item;
  placed.iItem = InsertItem(item->iItem, item->mask & LVIF_TEXT ? item->pszText : L"");
  placed.mask &= ~LVIF_TEXT;
  SetItem(&placed);
  return placed.iItem;
}
BOOL CListCtrl::DeleteItem(int index) {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return FALSE;
  window->Quietly([&] {
    const bool selected = window->Row(index)->isSelected();
    delete window->view->takeTopLevelItem(index);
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
int CListCtrl::GetItemText(int index, int column, wchar_t* text, int size) const {
  if (size <= 0) return 0;
  const CString value = GetItemText(index, column).Left(size - 1);
  *std::copy_n(value.GetString(), value.GetLength(), text) = 0;
  return value.GetLength();
}
BOOL CListCtrl::SetItem(const LVITEM* item) {
  auto* window = Of(this);
  if (!window || !window->Has(item->iItem)) return FALSE;
  if (item->mask & LVIF_TEXT) SetItemText(item->iItem, item->iSubItem, item->pszText);
  if (item->mask & LVIF_PARAM) SetItemData(item->iItem, static_cast<uintptr_t>(item->lParam));
  if (item->mask & LVIF_IMAGE) {
    const QImage* image = window->images ? window->images->Image(item->iImage) : nullptr;
    window->Row(item->iItem)
        ->setData(item->iSubItem, Qt::DecorationRole, image ? QVariant(*image) : QVariant());
  }
  if (item->mask & LVIF_STATE) SetItemState(item->iItem, item->state, item->stateMask);
  return TRUE;
}
BOOL CListCtrl::GetItem(LVITEM* item) const {
  if (!Of(this) || !Of(this)->Has(item->iItem)) return FALSE;
  if ((item->mask & LVIF_TEXT) && item->pszText)
    GetItemText(item->iItem, item->iSubItem, item->pszText, item->cchTextMax);
  if (item->mask & LVIF_PARAM) item->lParam = static_cast<LPARAM>(GetItemData(item->iItem));
  if (item->mask & LVIF_STATE) item->state = GetItemState(item->iItem, item->stateMask);
  return TRUE;
}
BOOL CListCtrl::SetItemData(int index, uintptr_t data) {
  if (!Of(this) || !Of(this)->Has(index)) return FALSE;
  Of(this)->Row(index)->setData(0, kData, static_cast<qlonglong>(data));
  return TRUE;
}
uintptr_t CListCtrl::GetItemData(int index) const {
  return Of(this) && Of(this)->Has(index)
             ? static_cast<uintptr_t>(Of(this)->Row(index)->data(0, kData).toLongLong())
             : 0;
}

BOOL CListCtrl::SetItemState(int index, UINT state, UINT mask) {
  auto* window = Of(this);
  if (!window) return FALSE;
  if (index < 0) {
    for (int row = 0; row < GetItemCount(); row++) SetItemState(row, state, mask);
    return TRUE;
  }
  if (!window->Has(index)) return FALSE;
  if ((mask & LVIS_FOCUSED) && (state & LVIS_FOCUSED))
    window->view->setCurrentItem(window->Row(index), 0, QItemSelectionModel::NoUpdate);
  if (mask & LVIS_SELECTED) {
    if ((state & LVIS_SELECTED) && (window->style & LVS_SINGLESEL)) window->view->clearSelection();
    window->Row(index)->setSelected(state & LVIS_SELECTED);
  }
  if (mask & LVIS_STATEIMAGEMASK) window->Check(index, (state & LVIS_STATEIMAGEMASK) == 0x2000);
  window->Tell();
  return TRUE;
}
UINT CListCtrl::GetItemState(int index, UINT mask) const {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return 0;
  UINT state = window->Row(index)->isSelected() ? LVIS_SELECTED : 0;
  if (window->view->currentItem() == window->Row(index)) state |= LVIS_FOCUSED;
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
  for (int row = after + 1; row < GetItemCount(); row++) {
    const UINT state = GetItemState(row, LVIS_SELECTED | LVIS_FOCUSED);
    if (((flags & LVNI_SELECTED) && !(state & LVIS_SELECTED)) ||
        ((flags & LVNI_FOCUSED) && !(state & LVIS_FOCUSED)))
      continue;
    return row;
  }
  return -1;
}
POSITION CListCtrl::GetFirstSelectedItemPosition() const {
  return reinterpret_cast<POSITION>(static_cast<intptr_t>(GetNextItem(-1, LVNI_SELECTED) + 1));
}
int CListCtrl::GetNextSelectedItem(POSITION& position) const {
  const int row = static_cast<int>(reinterpret_cast<intptr_t>(position)) - 1;
  position = reinterpret_cast<POSITION>(static_cast<intptr_t>(GetNextItem(row, LVNI_SELECTED) + 1));
  return row;
}
UINT CListCtrl::GetSelectedCount() const {
  return Of(this) ? static_cast<UINT>(Of(this)->view->selectedItems().size()) : 0;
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
  Of(this)->view->scrollToItem(Of(this)->Row(index));
  return TRUE;
}
int CListCtrl::GetTopIndex() const {
  if (!Of(this)) return 0;
  const QModelIndex top = Of(this)->view->indexAt(QPoint(1, 1));
  return top.isValid() ? top.row() : 0;
}
int CListCtrl::GetCountPerPage() const {
  return Of(this) ? Of(this)->view->viewport()->height() / kRowHeight : 0;
}
int CListCtrl::HitTest(CPoint point, UINT* flags) const {
  if (!Of(this)) return -1;
  const LVHITTESTINFO hit = Of(this)->HitTest(point);
  if (flags) *flags = hit.flags;
  return hit.iItem;
}
int CListCtrl::SubItemHitTest(LVHITTESTINFO* info) const {
  if (Of(this)) *info = Of(this)->HitTest(info->pt);
  return info->iItem;
}
BOOL CListCtrl::GetSubItemRect(int index, int column, int, RECT& rect) const {
  auto* window = Of(this);
  if (!window || !window->Has(index)) return FALSE;
  const QRect at = window->view->visualRect(window->view->indexFromItem(window->Row(index), column));
  const QPoint corner = window->view->viewport()->mapTo(window->view, at.topLeft());
  rect = CRect({corner.x(), corner.y()}, {at.width(), at.height()});
  return TRUE;
}
BOOL CListCtrl::GetItemRect(int index, RECT* rect, UINT part) const {
  if (!GetSubItemRect(index, 0, static_cast<int>(part), *rect)) return FALSE;
  if (part == LVIR_BOUNDS) rect->right = rect->left + Of(this)->view->header()->length();
  return TRUE;
}
CImageList* CListCtrl::SetImageList(CImageList* images, int) {
  return Of(this) ? std::exchange(Of(this)->images, images) : nullptr;
}
BOOL CListCtrl::SortItems(Compare compare, uintptr_t data) {
  auto* window = Of(this);
  if (!window) return FALSE;
  auto* view = window->view.data();
  window->Quietly([&] {
    const auto selected = view->selectedItems();
    QList<QTreeWidgetItem*> rows;
    while (view->topLevelItemCount()) rows.push_back(view->takeTopLevelItem(0));
    std::stable_sort(rows.begin(), rows.end(), [&](const auto* a, const auto* b) {
      return compare(static_cast<LPARAM>(a->data(0, kData).toLongLong()),
                     static_cast<LPARAM>(b->data(0, kData).toLongLong()), static_cast<LPARAM>(data)) < 0;
    });
    view->addTopLevelItems(rows);
    for (auto* row : selected) row->setSelected(true);
  });
  return TRUE;
}
void CListCtrl::SetTextColor(COLORREF colour) {
  if (Of(this)) Of(this)->textColour = colour;
  Invalidate();
}
void CListCtrl::SetTextBkColor(COLORREF colour) {
  if (Of(this)) Of(this)->backColour = colour;
  Invalidate();
}
void CListCtrl::SetBkColor(COLORREF colour) {
  if (!Of(this)) return;
  QPalette palette = Of(this)->view->palette();
  palette.setColor(QPalette::Base, QColor(colour & 0xFF, colour >> 8 & 0xFF, colour >> 16 & 0xFF));
  Of(this)->view->setPalette(palette);
}
