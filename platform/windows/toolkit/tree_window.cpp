// How trees behave.
#include "platform/windows/toolkit/tree_window.h"

#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>

#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/control_kinds.h"

// Runs a tree control on top of a Qt tree widget: Default takes window messages, passes pointer
// and key input on to the view or handles it here, and reports to the owner with TVN_ and NM_
// notices. An item handle is the item's own pointer, while data, image numbers and check state sit
// in the item's roles. Painting, measuring and hit testing share one layout from the left (box,
// image, label), so a change of offsets must reach them together. A notice can leave the window
// dead, hence the tests of dead before items are touched again.
static HTREEITEM Handle(const QTreeWidgetItem* item) {
  return reinterpret_cast<HTREEITEM>(const_cast<QTreeWidgetItem*>(item));
}
// Gives 0 for no item; an item whose data was never set also reads as 0, because an invalid
// variant converts to 0.
static LPARAM Data(const QTreeWidgetItem* item) {
  return item ? static_cast<LPARAM>(item->data(0, TreeWindow::kData).toLongLong()) : 0;
}

namespace {

class TreeView : public QTreeWidget {
 public:
  // Sizing to contents without stretching lets the column grow wider than the viewport, which
  // gives ScrollTo something to scroll sideways. Qt's own editors stay off because labels are
  // edited through LabelEdit.
  explicit TreeView(QWidget* parent) : QTreeWidget(parent) {
    setHeaderHidden(true);
    setColumnCount(1);
    header()->setStretchLastSection(false);
    header()->setSectionResizeMode(QHeaderView::ResizeToContents);
    setIndentation(18);
    setUniformRowHeights(true);
    setEditTriggers(QAbstractItemView::NoEditTriggers);
    setExpandsOnDoubleClick(true);
    setAutoScroll(false);
    setVerticalScrollMode(QAbstractItemView::ScrollPerItem);
    viewport()->setFocusPolicy(Qt::NoFocus);
  }

 protected:
  // Replaces Qt's branch drawing, so no connecting lines appear, just an arrow near the right end
  // of the indentation. In a row 17 high from y 0 the centre is 8 and the arrow covers 3 to 12.
  void drawBranches(QPainter* painter, const QRect& rect, const QModelIndex& index) const override {
    if (!model()->hasChildren(index)) return;
    QStyleOption option;
    option.initFrom(this);
    option.rect = QRect(rect.right() - 12, rect.center().y() - 5, 10, 10);
    style()->drawPrimitive(isExpanded(index) ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowRight,
                           &option, painter, this);
  }
  // Qt fills a selected row with the Highlight colour; setting that to Base hides the fill, and
  // Labels::paint then colours the label alone.
  void drawRow(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override {
    QStyleOptionViewItem plain = option;  // only the label shows the selection
    plain.palette.setColor(QPalette::Highlight, option.palette.color(QPalette::Base));
    QTreeWidget::drawRow(painter, plain, index);
  }
};

class Labels : public QStyledItemDelegate {
 public:
  Labels(TreeWindow* window, QObject* parent) : QStyledItemDelegate(parent), window_(window) {}

  // Works from left to right and moves the left edge of area past each part it draws; TextRect and
  // sizeHint add up the same widths and must stay in step.
  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const QTreeWidgetItem* item = window_->view->itemFromIndex(index);
    QRect area = option.rect;
    if (window_->BoxWidth()) {
      QStyleOptionButton box;
      box.initFrom(window_->view);
      // In a row 17 high, a 13 pixel box starting 2 down leaves 2 below it; across, 1 + 13 leaves
      // 2 of the 16 that BoxWidth reserves.
      box.rect = QRect(area.left() + 1, area.top() + 2, 13, 13);
      box.state.setFlag(window_->IsChecked(item) ? QStyle::State_On : QStyle::State_Off);
      window_->view->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter, window_->view);
      area.setLeft(area.left() + window_->BoxWidth());
    }
    if (const QImage* image = window_->ImageAt(item)) {
      painter->drawImage(area.left(), area.center().y() - image->height() / 2, *image);
      area.setLeft(area.left() + image->width() + 3);
    }
    // The coloured area hugs the text with 3 pixels on either side: a text 40 wide gets 46 and is
    // drawn from 3 on.
    area.setWidth(painter->fontMetrics().horizontalAdvance(item->text(0)) + 6);
    const bool marked = (option.state & QStyle::State_Selected) || window_->drop == item;
    if (marked) painter->fillRect(area, QColor(0, 120, 215));
    painter->setPen(marked ? Qt::white : window_->enabled ? Qt::black : kGreyText);
    painter->drawText(area.adjusted(3, 0, 3, 0), Qt::AlignVCenter | Qt::TextSingleLine, item->text(0));
  }
  // A 40 pixel text with check boxes and a 16 pixel image asks for 40 + 10 + 16 + 19 = 85, a
  // little more than the 81 that paint uses, so the label is not cut off.
  QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override {
    const QTreeWidgetItem* item = window_->view->itemFromIndex(index);
    const QImage* image = window_->ImageAt(item);
    const int width = option.fontMetrics.horizontalAdvance(item->text(0)) + 10 + window_->BoxWidth();
    return QSize(width + (image ? image->width() + 3 : 0), TreeWindow::kRowHeight);
  }

 private:
  TreeWindow* window_;
};

// The field over a label: Enter takes the text, Esc gives it up.
class LabelEdit : public CEdit {
 public:
  explicit LabelEdit(TreeWindow* tree) : tree_(tree) {}
  // FALSE lets other keys go on to the field. EndEdit can destroy this very object, so no member
  // may be used after the call.
  BOOL PreTranslateMessage(MSG* message) override {
    if (message->message != WM_KEYDOWN || (message->wParam != VK_RETURN && message->wParam != VK_ESCAPE))
      return FALSE;
    tree_->EndEdit(message->wParam == VK_ESCAPE);
    return TRUE;
  }

 private:
  TreeWindow* tree_;
};

}  // namespace

TreeWindow::TreeWindow(const Making& making)
    : NativeWindow(making, new TreeView(making.parent->widget)),
      view(static_cast<QTreeWidget*>(widget.data())) {
  // The view is the delegate's parent, so the delegate lives as long as the widget, which can be
  // longer than this window that it points to.
  view->setItemDelegate(new Labels(this, view));
  view->setRootIsDecorated(style & TVS_LINESATROOT);
  if (!(style & WS_BORDER)) view->setFrameShape(QFrame::NoFrame);
}

// The toolkit deletes its widget later, and until then measures the items with this window's help.
TreeWindow::~TreeWindow() {
  // view is a QPointer and turns null by itself if the widget went first.
  if (view) view->clear();
}

// The current item shows its selected image, other items their plain one. The result is null when
// no list is set or the item was never given a number.
const QImage* TreeWindow::ImageAt(const QTreeWidgetItem* item) const {
  const QVariant number = item->data(0, view->currentItem() == item ? kSelectedImage : kImage);
  return images && number.isValid() ? images->Image(number.toInt()) : nullptr;
}

// Qt answers in viewport coordinates; adding the viewport's position turns them into the control's
// own, which mouse points use too.
QRect TreeWindow::RowRect(const QTreeWidgetItem* item) const {
  return view->visualItemRect(item).translated(view->viewport()->pos());
}
QRect TreeWindow::TextRect(const QTreeWidgetItem* item) const {
  const QImage* image = ImageAt(item);
  QRect rect = RowRect(item);
  rect.setLeft(rect.left() + BoxWidth() + (image ? image->width() + 3 : 0));
  rect.setWidth(QFontMetrics(shownFont).horizontalAdvance(item->text(0)) + 6);
  return rect;
}

// Scrolls further right when the label, or room pixels from its start, would pass the right edge,
// but never so far that its beginning leaves on the left. With 0 to 199 shown, a label at 150 that
// is 60 wide and room 80 hides 31 and scrolls by 31; one at 20 that is 300 wide hides 121 but
// scrolls by 20.
void TreeWindow::ScrollTo(QTreeWidgetItem* item, int room) {
  view->scrollToItem(item);  // opens what holds it, and shows the left end of the tree
  const QRect text = TextRect(item), shown = view->viewport()->geometry();
  const int hidden = text.left() + std::max(text.width(), room) - shown.right();
  if (hidden > 0)
    view->horizontalScrollBar()->setValue(view->horizontalScrollBar()->value() +
                                          std::min(hidden, text.left() - shown.left()));
}

// The item's row counts over the full width, and flags tells which part was hit. With the row
// starting at 36, boxes and a 16 pixel image, 18 to 35 is the button (if there are children), 36
// to 51 the box, 52 to 70 the image, and the label starts at 71.
QTreeWidgetItem* TreeWindow::HitTest(CPoint point, UINT& flags) const {
  const QPoint at(point.x, point.y);
  flags = TVHT_NOWHERE;
  if (!view->viewport()->geometry().contains(at)) return nullptr;
  auto* item = view->itemAt(view->viewport()->mapFrom(view, at));
  if (!item) return nullptr;
  const QRect row = RowRect(item), text = TextRect(item);
  if (at.x() < row.left())
    flags = at.x() >= row.left() - view->indentation() && item->childCount() ? TVHT_ONITEMBUTTON
                                                                             : TVHT_ONITEMINDENT;
  else if (at.x() < row.left() + BoxWidth())
    flags = TVHT_ONITEMSTATEICON;
  else if (at.x() < text.left())
    flags = TVHT_ONITEMICON;
  else
    flags = at.x() <= text.right() ? TVHT_ONITEMLABEL : TVHT_ONITEMRIGHT;
  return item;
}

// Compares the view's current item with the one last told, so it can be called after anything that
// might have moved the selection. The action is 1 from the mouse and 2 from the keyboard.
void TreeWindow::TellSelection(UINT action) {
  QTreeWidgetItem* now = view->currentItem();
  if (dead || now == selected) return;
  NMTREEVIEW news;
  news.action = action;
  // selected is updated before the notice goes out, so an owner that changes the selection while
  // handling it does not get the same change twice.
  news.itemOld.hItem = Handle(std::exchange(selected, now));
  news.itemNew.hItem = Handle(now);
  if (now) news.itemNew.lParam = Data(now);
  Notify(TVN_SELCHANGED, news.hdr);
}

// An item that was never checked has no such value and reads as unchecked.
bool TreeWindow::IsChecked(const QTreeWidgetItem* item) const {
  return item->data(0, Qt::CheckStateRole).toInt() == Qt::Checked;
}
void TreeWindow::Check(QTreeWidgetItem* item, bool on) {
  item->setData(0, Qt::CheckStateRole, on ? Qt::Checked : Qt::Unchecked);
}

LRESULT TreeWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  const auto tell = [this](UINT code) {
    NMHDR news;
    return Notify(code, news);
  };
  switch (message) {
    case WM_LBUTTONDOWN:
      Press(wParam, lParam);
      return 0;
    case WM_MOUSEMOVE:
      MovePointer(wParam, lParam);
      return 0;
    case WM_LBUTTONUP:
      Release(wParam, lParam);
      return 0;
    case WM_LBUTTONDBLCLK:
      ForwardMouse(message, wParam, lParam);
      tell(NM_DBLCLK);
      return 0;
    case WM_RBUTTONUP:
      tell(NM_RCLICK);
      return 0;
    case WM_MOUSEWHEEL:
      ForwardMouse(message, wParam, lParam);
      return TRUE;
    case WM_VSCROLL:
      // Steps by one row; other scroll codes are swallowed.
      if (LOWORD(wParam) == SB_LINEUP || LOWORD(wParam) == SB_LINEDOWN)
        view->verticalScrollBar()->setValue(view->verticalScrollBar()->value() +
                                            (LOWORD(wParam) == SB_LINEUP ? -1 : 1));
      return 0;
    case WM_KEYDOWN:
      PressKey(wParam);
      TellSelection(2);
      return 0;
    case WM_CHAR:
      // Space toggles the box without telling the owner. The three signs are held back because
      // PressKey has already acted on their key-down; the rest goes to the view.
      if (wParam == ' ' && (style & TVS_CHECKBOXES) && view->currentItem())
        Check(view->currentItem(), !IsChecked(view->currentItem()));
      else if (wParam > 32 && wParam != '*' && wParam != '-' && wParam != '+')
        ForwardKey(message, wParam);
      TellSelection(2);
      return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
      tell(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS);
      return 0;
    case WM_COMMAND:
      // A field that loses the focus takes its text, just as with Enter.
      if (edit && HIWORD(wParam) == EN_KILLFOCUS) EndEdit(false);
      return 0;
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

void TreeWindow::Press(WPARAM wParam, LPARAM lParam) {
  GiveFocus(this);
  // Moving the focus can end a label edit and so notify the owner, after which the window may be
  // dead.
  if (dead) return;
  downPoint_ = CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  down_ = HitTest(downPoint_, downFlags_);
  // This flag is set only together with an item, so down_ is not null here.
  if (downFlags_ == TVHT_ONITEMBUTTON)
    down_->setExpanded(!down_->isExpanded());  // selects nothing
  else if (downFlags_ != TVHT_ONITEMSTATEICON)
    ForwardMouse(WM_LBUTTONDOWN, wParam, lParam);
  TellSelection(1);
}

void TreeWindow::MovePointer(WPARAM wParam, LPARAM lParam) {
  const bool isDown = down_ && (wParam & MK_LBUTTON);
  if (!isDown) return ForwardMouse(WM_MOUSEMOVE, wParam, lParam);
  const int moved =
      std::abs(GET_X_LPARAM(lParam) - downPoint_.x) + std::abs(GET_Y_LPARAM(lParam) - downPoint_.y);
  // The distance is the sum of both directions: 3 across and 2 down starts a drag, 2 and 2 does
  // not. Until then the moves are kept from the view.
  if (moved <= 4 || !(downFlags_ & (TVHT_ONITEMLABEL | TVHT_ONITEMICON))) return;
  NMTREEVIEW news;
  // Clearing down_ makes this the one drag notice of the press.
  news.itemNew.hItem = Handle(std::exchange(down_, nullptr));
  news.ptDrag = downPoint_;
  Notify(TVN_BEGINDRAG, news.hdr);
}

void TreeWindow::Release(WPARAM wParam, LPARAM lParam) {
  // The view never got the press on a box or button, so it must not get the release either.
  if (!(downFlags_ & (TVHT_ONITEMSTATEICON | TVHT_ONITEMBUTTON))) ForwardMouse(WM_LBUTTONUP, wParam, lParam);
  UINT flags = 0;
  QTreeWidgetItem* item = HitTest(CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)), flags);
  if (!std::exchange(down_, nullptr) && !item) return;
  NMHDR news;
  // The owner hears of the click before the box changes, and a nonzero answer keeps the box as it
  // was.
  const bool kept = Notify(NM_CLICK, news) != 0;
  if (!dead && !kept && item && flags == TVHT_ONITEMSTATEICON) Check(item, !IsChecked(item));
}

void TreeWindow::PressKey(WPARAM key) {
  QTreeWidgetItem* const item = view->currentItem();
  if (item && key == VK_MULTIPLY)
    view->expandRecursively(view->indexFromItem(item));
  else if (item && (key == VK_ADD || key == VK_SUBTRACT))
    item->setExpanded(key == VK_ADD);
  else
    ForwardKey(WM_KEYDOWN, key);
}

// Cancels an edit still open, then asks the owner, whose nonzero answer refuses. Without
// TVS_EDITLABELS the owner is not even asked.
CEdit* TreeWindow::BeginEdit(QTreeWidgetItem* item) {
  EndEdit(true);
  NMTVDISPINFO question;
  question.item.hItem = Handle(item);
  question.item.lParam = Data(item);
  if (!(style & TVS_EDITLABELS) || Notify(TVN_BEGINLABELEDIT, question.hdr) || dead) return nullptr;
  constexpr int kLeastWidth = 80;
  // Must come before TextRect, since scrolling moves the label.
  ScrollTo(item, kLeastWidth);
  edited_ = item;
  edit = std::make_unique<LabelEdit>(this);
  QRect at = TextRect(item);
  // A label 40 wide gives max(70, 80) = 80, cut to what is left up to the viewport's right edge.
  at.setWidth(
      std::min(std::max(at.width() + 30, kLeastWidth), view->viewport()->geometry().right() - at.left()));
  edit->Create(WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL,
               CRect({at.x(), at.y() - 1}, {at.width(), at.height() + 2}), object, 1);
  edit->SetWindowText(FromQt(item->text(0)));
  edit->SetSel(0, -1);
  edit->SetFocus();
  return edit.get();
}

// ending_ stops a second call from within the notice, for instance when the owner's handler takes
// the focus from the field. A cancelled edit is reported with a null text, and the item changes
// only if the owner accepts.
void TreeWindow::EndEdit(bool cancel) {
  if (!edit || ending_) return;
  ending_ = true;
  CString text = edit->GetWindowTextW();
  NMTVDISPINFO answer;
  answer.item.hItem = Handle(edited_);
  answer.item.lParam = Data(edited_);
  answer.item.pszText = cancel ? nullptr : text.GetBuffer(text.GetLength());
  const bool accepted = Notify(TVN_ENDLABELEDIT, answer.hdr) != 0;
  if (!dead && accepted && !cancel) edited_->setText(0, ToQt(text));
  ending_ = false;
  if (dead) return;
  const bool focused = Layer().focus == edit->Native();
  // edit must be null before the focus moves, or the field's loss of focus would end the edit
  // again. The object itself lives until this method returns.
  const auto ended = std::move(edit);
  if (focused) GiveFocus(this);
  ended->DestroyWindow();
}

NativeWindow* MakeTree(const NativeWindow::Making& making) {
  return MakeOf<TreeWindow, CTreeCtrl>(making);
}
