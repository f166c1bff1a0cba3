// Trees: items with data and check boxes, labels edited in place, dragging left to the owner.
#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>
#include <QStyledItemDelegate>
#include <QTreeWidget>

#include "platform/windows/controls.h"
#include "platform/windows/images.h"
#include "platform/windows/lists.h"
#include "platform/windows/sorting.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/edit_window.h"

// Holds a tree control in two layers: a window class that runs a Qt tree widget from window
// messages, and the CTreeCtrl methods that programs call. Handles are the item pointers
// themselves, so methods that need just the item work on it directly, while the others reach the
// window through Of and return null, zero or FALSE when there is none. Data, images and check
// state are stored in item roles; the last told selection, the drop target and the open label edit
// belong to the window. Changes that destroy items must first end the edit and clear those
// pointers.
IMPLEMENT_DYNAMIC(CTreeCtrl, CWnd)

namespace {

// Roles from Qt::UserRole up are free for applications, so these do not collide with the text and
// the check state, which use Qt's own.
constexpr int kData = Qt::UserRole, kImage = Qt::UserRole + 1, kSelectedImage = Qt::UserRole + 2;
// kBox is the room kept for a check box, wider than the 13 pixels drawn.
constexpr int kRowHeight = 17, kBox = 16;

// A plain cast: null stays null, and a handle is good only as long as its item exists.
QTreeWidgetItem* Item(HTREEITEM item) {
  return reinterpret_cast<QTreeWidgetItem*>(item);
}
HTREEITEM Handle(const QTreeWidgetItem* item) {
  return reinterpret_cast<HTREEITEM>(const_cast<QTreeWidgetItem*>(item));
}

class TreeView : public QTreeWidget {
 public:
  // Equal row heights fit the fixed kRowHeight that sizeHint returns. Qt's edit triggers are off
  // since LabelEdit does the editing, and its auto scroll is off as well.
  explicit TreeView(QWidget* parent) : QTreeWidget(parent) {
    setHeaderHidden(true);
    setColumnCount(1);
    setIndentation(18);
    setUniformRowHeights(true);
    setEditTriggers(QAbstractItemView::NoEditTriggers);
    setExpandsOnDoubleClick(true);
    setAutoScroll(false);
    setVerticalScrollMode(QAbstractItemView::ScrollPerItem);
    viewport()->setFocusPolicy(Qt::NoFocus);
  }
  using QTreeWidget::indexFromItem;

 protected:
  // Draws an arrow for items with children and leaves out Qt's connecting lines. The 10 pixel
  // square starts 12 left of the last pixel of the indentation, centred on the row.
  void drawBranches(QPainter* painter, const QRect& rect, const QModelIndex& index) const override {
    if (!model()->hasChildren(index)) return;
    QStyleOption option;
    option.initFrom(this);
    option.rect = QRect(rect.right() - 12, rect.center().y() - 5, 10, 10);
    style()->drawPrimitive(isExpanded(index) ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowRight,
                           &option, painter, this);
  }
  // Qt would colour the whole row through Highlight, so that colour is made equal to the
  // background in a copy of the option.
  void drawRow(QPainter* painter, const QStyleOptionViewItem& option,
               const QModelIndex& index) const override {
    QStyleOptionViewItem plain = option;  // only the label shows the selection
    plain.palette.setColor(QPalette::Highlight, option.palette.color(QPalette::Base));
    QTreeWidget::drawRow(painter, plain, index);
  }
};

// Labels and LabelEdit need members of TreeWindow, and TreeWindow creates both, so their bodies
// follow after its definition.
class TreeWindow;
class Labels : public QStyledItemDelegate {
 public:
  Labels(TreeWindow* window, QObject* parent) : QStyledItemDelegate(parent), window_(window) {}
  void paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const override;
  QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;

 private:
  TreeWindow* window_;
};

// The field over a label being edited: Enter takes, Esc and nothing else gives up.
class LabelEdit : public CEdit {
 public:
  explicit LabelEdit(TreeWindow* tree) : tree_(tree) {}
  BOOL PreTranslateMessage(MSG* message) override;

 private:
  TreeWindow* tree_;
};

// Turns messages into view actions and owner notices. After each notice dead must be looked at
// before items or the edit are used again.
class TreeWindow : public NativeWindow {
 public:
  explicit TreeWindow(const Making& making)
      : NativeWindow(making, new TreeView(making.parent->widget)),
        view(static_cast<TreeView*>(widget.data())) {
    widget->setGeometry(place.left, place.top, place.Width(), place.Height());
    // The view becomes the delegate's parent and deletes it; the delegate only points back to this
    // window.
    view->setItemDelegate(new Labels(this, view));
    view->setRootIsDecorated(style & TVS_LINESATROOT);
    if (!(style & WS_BORDER)) view->setFrameShape(QFrame::NoFrame);
  }
  bool TakesFocus() const override { return true; }
  bool WantsWheel() const override { return true; }
  // VK_PRIOR to VK_DOWN takes in the paging keys, Home, End and the arrows. While a label is
  // edited the field needs Enter, Esc and the rest too, but Tab is still left out.
  bool WantsKey(int key) const override {
    return (key >= VK_PRIOR && key <= VK_DOWN) || (edit && key != VK_TAB);
  }
  QWidget* PaintedWidget() const override { return view ? view->viewport() : nullptr; }
  void FontChanged() override { widget->setFont(shownFont); }

  // The 3 pixels are the gap between image and label; without an image there is no gap either.
  int ImageWidth(const QModelIndex& index) const {
    const QImage* image = ImageAt(index);
    return image ? image->width() + 3 : 0;
  }
  // Number and list must both be there, otherwise null. The current item uses its own image
  // number, so a change of selection can also change the width before the label.
  const QImage* ImageAt(const QModelIndex& index) const {
    const bool selected = view->currentIndex() == index;
    const QVariant number = index.data(selected ? kSelectedImage : kImage);
    return images && number.isValid() ? images->Image(number.toInt()) : nullptr;
  }
  int BoxWidth() const { return style & TVS_CHECKBOXES ? kBox : 0; }
  // From viewport coordinates to those of the control, which differ by the frame.
  QRect RowRect(const QTreeWidgetItem* item) const {
    QRect rect = view->visualItemRect(item);
    return rect.translated(view->viewport()->pos());
  }
  // Skips box and image just as Labels::paint does, and is 6 wider than the text as there.
  // HitTest, the edit field and the drag image rely on this match.
  QRect TextRect(const QTreeWidgetItem* item) const {
    const QModelIndex index = view->indexFromItem(const_cast<QTreeWidgetItem*>(item));
    QRect rect = RowRect(item);
    rect.setLeft(rect.left() + BoxWidth() + ImageWidth(index));
    rect.setWidth(QFontMetrics(shownFont).horizontalAdvance(item->text(0)) + 6);
    return rect;
  }

  // Points outside the viewport, such as those on a scroll bar, give null and TVHT_NOWHERE.
  // Otherwise the parts are tested from left to right, each test relying on the earlier ones
  // having failed.
  QTreeWidgetItem* HitTest(CPoint point, UINT& flags) const {
    const QPoint at(point.x, point.y);
    flags = TVHT_NOWHERE;
    if (!view->viewport()->geometry().contains(at)) return nullptr;
    auto* item = view->itemAt(view->viewport()->mapFrom(view, at));
    if (!item) return nullptr;
    const QRect row = RowRect(item), text = TextRect(item);
    // The button is the last 18 pixels of indentation before the row: with a row from 36 on, 20
    // hits the button of an item with children and 10 the indent.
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

  // After whatever may have moved the selection.
  void TellSelection(UINT action) {
    // Calling this twice in a row tells the owner once, since selected then equals the current
    // item.
    QTreeWidgetItem* now = view->currentItem();
    if (dead || now == selected) return;
    NMTREEVIEW news;
    news.action = action;
    // Stored before Notify, so that a handler which selects another item compares with the new
    // state.
    news.itemOld.hItem = Handle(std::exchange(selected, now));
    news.itemNew.hItem = Handle(now);
    if (now) news.itemNew.lParam = static_cast<LPARAM>(now->data(0, kData).toLongLong());
    Notify(TVN_SELCHANGED, news.hdr);
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    // Used by the mouse cases only; other messages carry something else in lParam.
    const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    UINT flags = 0;
    switch (message) {
      case WM_LBUTTONDOWN: {
        GiveFocus(this);
        // The focus change can close a label edit, and its notice can end the window.
        if (dead) return 0;
        down_ = HitTest(point, flags);
        downFlags_ = flags;
        downPoint_ = point;
        // A press on the box is kept from the view so that it does not select the item. A press on
        // the arrow does go there.
        if (flags != TVHT_ONITEMSTATEICON) ForwardMouse(message, wParam, lParam);
        TellSelection(1);
        return 0;
      }
      case WM_MOUSEMOVE:
        // Only a press on label or image can become a drag, and only after more than 4 pixels,
        // across and down added: 3 and 2 suffice, 4 and 0 do not.
        if (down_ && (wParam & MK_LBUTTON) && (downFlags_ & (TVHT_ONITEMLABEL | TVHT_ONITEMICON)) &&
            std::abs(point.x - downPoint_.x) + std::abs(point.y - downPoint_.y) > 4) {
          NMTREEVIEW news;
          // With down_ cleared, further moves of the same press cannot announce a second drag.
          news.itemNew.hItem = Handle(std::exchange(down_, nullptr));
          news.ptDrag = downPoint_;
          Notify(TVN_BEGINDRAG, news.hdr);
        } else if (!(wParam & MK_LBUTTON) || !down_) {
          // Reached without a held press. Short moves during a press are dropped, so the view does
          // not carry the selection along with the pointer.
          ForwardMouse(message, wParam, lParam);
        }
        return 0;
      case WM_LBUTTONUP: {
        // Matches the press: what the view did not see go down it does not see go up.
        if (downFlags_ != TVHT_ONITEMSTATEICON) ForwardMouse(message, wParam, lParam);
        QTreeWidgetItem* item = HitTest(point, flags);
        // A release that neither began on an item nor ends on one is no click.
        if (!std::exchange(down_, nullptr) && !item) return 0;
        NMHDR news;
        const bool kept = Notify(NM_CLICK, news) != 0;
        // The box under the release point is toggled, after the notice, so a handler still reads
        // the old state. A nonzero answer leaves it alone.
        if (!dead && !kept && item && flags == TVHT_ONITEMSTATEICON) Check(item, !IsChecked(item));
        return 0;
      }
      case WM_LBUTTONDBLCLK: {
        // The view comes first, as it opens or closes the item on a double click.
        ForwardMouse(message, wParam, lParam);
        NMHDR news;
        Notify(NM_DBLCLK, news);
        return 0;
      }
      case WM_RBUTTONUP: {
        NMHDR news;
        Notify(NM_RCLICK, news);
        return 0;
      }
      case WM_MOUSEWHEEL:
        ForwardMouse(message, wParam, lParam);
        return TRUE;
      case WM_VSCROLL:
        if (LOWORD(wParam) == SB_LINEUP || LOWORD(wParam) == SB_LINEDOWN)
          view->verticalScrollBar()->setValue(view->verticalScrollBar()->value() +
                                              (LOWORD(wParam) == SB_LINEUP ? -1 : 1));
        return 0;
      case WM_KEYDOWN:
        // The star opens the item with everything below it, plus and minus just the item. Without
        // a current item the keys go to the view like any other.
        if (QTreeWidgetItem* item = view->currentItem(); item && wParam == VK_MULTIPLY)
          view->expandRecursively(view->indexFromItem(item));
        else if (item && wParam == VK_SUBTRACT)
          item->setExpanded(false);
        else if (item && wParam == VK_ADD)
          item->setExpanded(true);
        else
          ForwardKey(message, wParam);
        TellSelection(2);
        return 0;
      case WM_CHAR:
        // Space is handled here and never forwarded. The signs excluded below were dealt with at
        // key-down.
        if (wParam == ' ' && (style & TVS_CHECKBOXES) && view->currentItem())
          Check(view->currentItem(), !IsChecked(view->currentItem()));
        else if (wParam > 32 && wParam != '*' && wParam != '-' && wParam != '+')
          ForwardKey(message, wParam);
        TellSelection(2);
        return 0;
      case WM_SETFOCUS:
      case WM_KILLFOCUS: {
        NMHDR news;
        Notify(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS, news);
        return 0;
      }
      case WM_COMMAND:
        // Clicking elsewhere while a label is edited therefore takes the text; Esc has to be
        // pressed to drop it.
        if (edit && HIWORD(wParam) == EN_KILLFOCUS) EndEdit(false);
        return 0;
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  bool IsChecked(const QTreeWidgetItem* item) const {
    // A missing value converts to 0, which is Unchecked.
    return item->data(0, Qt::CheckStateRole).toInt() == Qt::Checked;
  }
  void Check(QTreeWidgetItem* item, bool on) {
    item->setData(0, Qt::CheckStateRole, on ? Qt::Checked : Qt::Unchecked);
  }

  // Returns null when the style forbids editing, the owner answers nonzero or the window died in
  // the notice. Otherwise the window owns the field, and the pointer holds only until the edit
  // ends.
  CEdit* BeginEdit(QTreeWidgetItem* item) {
    EndEdit(true);
    NMTVDISPINFO question;
    question.item.hItem = Handle(item);
    question.item.lParam = static_cast<LPARAM>(item->data(0, kData).toLongLong());
    if (!(style & TVS_EDITLABELS) || Notify(TVN_BEGINLABELEDIT, question.hdr) || dead) return nullptr;
    // Scrolling comes before TextRect, whose result depends on it.
    view->scrollToItem(item);
    edited_ = item;
    edit = std::make_unique<LabelEdit>(this);
    QRect at = TextRect(item);
    // Leaves 30 pixels to type in and at least 80 in all, but not past the viewport: a 100 wide
    // label gets 130, or 90 if the right edge is 90 away.
    at.setWidth(std::min(std::max(at.width() + 30, 80), view->viewport()->geometry().right() - at.left()));
    edit->Create(WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL,
                 CRect({at.x(), at.y() - 1}, {at.width(), at.height() + 2}), object, 1);
    edit->SetWindowText(FromQt(item->text(0)));
    edit->SetSel(0, -1);
    edit->SetFocus();
    return edit.get();
  }
  // Reports the text, stores it if the owner agrees, then removes the field. A call without an
  // open edit, or from within its own notice, does nothing.
  void EndEdit(bool cancel) {
    if (!edit || ending_) return;
    ending_ = true;
    CString text = edit->GetWindowTextW();
    NMTVDISPINFO answer;
    answer.item.hItem = Handle(edited_);
    answer.item.lParam = static_cast<LPARAM>(edited_->data(0, kData).toLongLong());
    // A null text tells the owner that the edit was cancelled.
    answer.item.pszText = cancel ? nullptr : text.GetBuffer(text.GetLength());
    const bool accepted = Notify(TVN_ENDLABELEDIT, answer.hdr) != 0;
    if (!dead && accepted && !cancel) edited_->setText(0, ToQt(text));
    ending_ = false;
    if (dead) return;
    // Asked before the field goes, so that the tree takes the focus back only if the field had it
    // and not from a window the user has moved to.
    const bool focused = Layer().focus == edit->Native();
    // Emptying edit first makes the EN_KILLFOCUS set off by GiveFocus find nothing to end.
    const auto ended = std::move(edit);
    if (focused) GiveFocus(this);
    ended->DestroyWindow();
  }

  QPointer<TreeView> view;
  // selected is the item last told to the owner, not always the current one; drop is the marked
  // drop target.
  QTreeWidgetItem *selected = nullptr, *drop = nullptr;
  // Not owned: the list is only swapped, in SetImageList.
  CImageList* images = nullptr;
  std::unique_ptr<LabelEdit> edit;

 private:
  // down_ lasts from a press on an item to its release or the start of a drag; downFlags_ stays
  // until the next press.
  QTreeWidgetItem *down_ = nullptr, *edited_ = nullptr;
  UINT downFlags_ = 0;
  CPoint downPoint_;
  bool ending_ = false;
};

BOOL LabelEdit::PreTranslateMessage(MSG* message) {
  if (message->message != WM_KEYDOWN || (message->wParam != VK_RETURN && message->wParam != VK_ESCAPE))
    return FALSE;
  // The field may be destroyed during this call, so nothing of it is used afterwards.
  tree_->EndEdit(message->wParam == VK_ESCAPE);
  return TRUE;
}

// Moves area to the right past box and image, then fills and writes just the label, so the
// selection colour is no wider than the text plus 6.
void Labels::paint(QPainter* painter, const QStyleOptionViewItem& option, const QModelIndex& index) const {
  QRect area = option.rect;
  if (window_->BoxWidth()) {
    QStyleOptionButton box;
    box.initFrom(window_->view);
    box.rect = QRect(area.left() + 1, area.top() + 2, 13, 13);
    box.state.setFlag(index.data(Qt::CheckStateRole).toInt() == Qt::Checked ? QStyle::State_On
                                                                            : QStyle::State_Off);
    window_->view->style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter, window_->view);
    area.setLeft(area.left() + kBox);
  }
  if (const QImage* image = window_->ImageAt(index)) {
    painter->drawImage(area.left(), area.center().y() - image->height() / 2, *image);
    area.setLeft(area.left() + image->width() + 3);
  }
  const QString text = index.data().toString();
  area.setWidth(painter->fontMetrics().horizontalAdvance(text) + 6);
  auto* drop = window_->drop;
  // Qt knows nothing of the drop target, so it is compared here and looks the same as a selection.
  const bool marked =
      (option.state & QStyle::State_Selected) || (drop && window_->view->indexFromItem(drop) == index);
  if (marked) painter->fillRect(area, QColor(0, 120, 215));
  painter->setPen(marked ? Qt::white : window_->enabled ? Qt::black : QColor(109, 109, 109));
  painter->drawText(area.adjusted(3, 0, 3, 0), Qt::AlignVCenter | Qt::TextSingleLine, text);
}
// Adds 10 to the text where paint needs 6, so the column leaves a little air. A 50 pixel text with
// a box and no image asks for 76 by 17.
QSize Labels::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const {
  return QSize(option.fontMetrics.horizontalAdvance(index.data().toString()) + 10 + window_->BoxWidth() +
                   window_->ImageWidth(index),
               kRowHeight);
}

TreeWindow* Of(const CTreeCtrl* tree) {
  return NativeAs<TreeWindow>(tree);
}

}  // namespace

NativeWindow* MakeTree(const NativeWindow::Making& making) {
  return MakeOf<TreeWindow, CTreeCtrl>(making);
}

BOOL CTreeCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"SysTreeView32", nullptr, style | WS_CHILD, rect, parent, id);
}

// Without a parent the item goes to the top level; without after, or with TVI_LAST, it goes to the
// end. The tree owns the new item.
HTREEITEM CTreeCtrl::InsertItem(const wchar_t* text, HTREEITEM parent, HTREEITEM after) {
  auto* window = Of(this);
  if (!window) return nullptr;
  auto* above = parent ? Item(parent) : window->view->invisibleRootItem();
  auto* item = new QTreeWidgetItem({ToQt(text)});
  int at = above->childCount();
  if (after == TVI_FIRST) {
    at = 0;
  } else if (after == TVI_SORT) {
    at = 0;
    // Passing equal texts puts a new item behind its equals: "b" among "a", "B", "c" lands at 2.
    // This presumes that the children are already in order.
    while (at < above->childCount() && CollateNoCase(FromQt(above->child(at)->text(0)), CString(text)) <= 0)
      at++;
  } else if (after && after != TVI_LAST) {
    // An after that is no child of this parent gives -1 + 1 = 0, the first place.
    at = above->indexOfChild(Item(after)) + 1;
  }
  above->insertChild(at, item);
  return Handle(item);
}
HTREEITEM CTreeCtrl::InsertItem(const wchar_t* text, int image, int selectedImage, HTREEITEM parent,
                                HTREEITEM after) {
  HTREEITEM item = InsertItem(text, parent, after);
  // A failed insert passes null, which SetItemImage turns down.
  SetItemImage(item, image, selectedImage);
  return item;
}
BOOL CTreeCtrl::DeleteItem(HTREEITEM item) {
  auto* window = Of(this);
  if (!window) return FALSE;
  if (!item) return DeleteAllItems();
  // The edited item may be the one deleted or lie below it, so the edit has to end while it still
  // exists.
  window->EndEdit(true);
  // Deleting an item takes everything below it along. Walking up from the last told item finds out
  // whether it goes too: with C in B in A, deleting A clears selected, deleting a sibling of C
  // does not.
  for (auto* at = window->selected; at; at = at->parent())
    if (at == Item(item)) window->selected = nullptr;
  window->drop = nullptr;
  delete Item(item);
  // Tells the owner if the view moved on to another item. If selected was cleared above, the old
  // item in the notice is null rather than a dead handle.
  window->TellSelection(0);
  return TRUE;
}
BOOL CTreeCtrl::DeleteAllItems() {
  auto* window = Of(this);
  if (!window) return FALSE;
  window->EndEdit(true);
  // Cleared before the items go. As the view then has no current item either, the owner gets no
  // selection notice.
  window->selected = window->drop = nullptr;
  window->view->clear();
  return TRUE;
}
UINT CTreeCtrl::GetCount() const {
  UINT count = 0;
  // Walks the whole tree, closed branches included, so the cost grows with the number of items.
  if (auto* window = Of(this))
    for (QTreeWidgetItemIterator at(window->view); *at; ++at) count++;
  return count;
}
CString CTreeCtrl::GetItemText(HTREEITEM item) const {
  return item ? FromQt(Item(item)->text(0)) : CString();
}
BOOL CTreeCtrl::SetItemText(HTREEITEM item, const wchar_t* text) {
  if (item) Item(item)->setText(0, ToQt(text));
  return item != nullptr;
}
uintptr_t CTreeCtrl::GetItemData(HTREEITEM item) const {
  return item ? static_cast<uintptr_t>(Item(item)->data(0, kData).toLongLong()) : 0;
}
BOOL CTreeCtrl::SetItemData(HTREEITEM item, uintptr_t data) {
  if (item) Item(item)->setData(0, kData, static_cast<qlonglong>(data));
  return item != nullptr;
}
BOOL CTreeCtrl::SetItemImage(HTREEITEM item, int image, int selectedImage) {
  if (!item) return FALSE;
  Item(item)->setData(0, kImage, image);
  Item(item)->setData(0, kSelectedImage, selectedImage);
  return TRUE;
}
// Puts the state together from the item, the view and the drop target, then cuts it down to the
// asked bits. The check bits are reported even without TVS_CHECKBOXES.
UINT CTreeCtrl::GetItemState(HTREEITEM item, UINT mask) const {
  auto* window = Of(this);
  if (!window || !item) return 0;
  UINT state = Item(item)->isExpanded() ? TVIS_EXPANDED : 0;
  if (window->view->currentItem() == Item(item)) state |= TVIS_SELECTED;
  if (window->drop == Item(item)) state |= TVIS_DROPHILITED;
  state |= window->IsChecked(Item(item)) ? 0x2000 : 0x1000;
  return state & mask;
}
// Only bits named in mask change anything, and of those just the check and the expansion;
// selecting is left to SelectItem.
BOOL CTreeCtrl::SetItemState(HTREEITEM item, UINT state, UINT mask) {
  auto* window = Of(this);
  if (!window || !item) return FALSE;
  // Any value in these bits other than 0x2000 unchecks the item.
  if (mask & TVIS_STATEIMAGEMASK) window->Check(Item(item), (state & TVIS_STATEIMAGEMASK) == 0x2000);
  if (mask & TVIS_EXPANDED) Item(item)->setExpanded(state & TVIS_EXPANDED);
  return TRUE;
}
BOOL CTreeCtrl::GetCheck(HTREEITEM item) const {
  return item && Of(this) && Of(this)->IsChecked(Item(item));
}
BOOL CTreeCtrl::SetCheck(HTREEITEM item, BOOL check) {
  return SetItemState(item, check ? 0x2000 : 0x1000, TVIS_STATEIMAGEMASK);
}

// The one place that walks the tree; the Get methods below pass it a code. A null item stands for
// the invisible root, so its first child is the first top-level item.
HTREEITEM CTreeCtrl::GetNextItem(HTREEITEM item, UINT code) const {
  auto* window = Of(this);
  if (!window) return nullptr;
  auto* root = window->view->invisibleRootItem();
  auto* at = item ? Item(item) : root;
  // Qt gives a null parent for top-level items, so the root is put in to let them find their
  // siblings.
  auto* above = item ? (at->parent() ? at->parent() : root) : nullptr;
  switch (code) {
    case TVGN_ROOT:
      return Handle(root->child(0));
    case TVGN_CHILD:
      return Handle(at->child(0));
    case TVGN_NEXT:
      // child() gives null for an index out of range, which ends the walk behind the last sibling
      // and, with -1, before the first.
      return above ? Handle(above->child(above->indexOfChild(at) + 1)) : nullptr;
    case TVGN_PREVIOUS:
      return above ? Handle(above->child(above->indexOfChild(at) - 1)) : nullptr;
    case TVGN_PARENT:
      // Null for top-level items, so the invisible root is never handed out.
      return item ? Handle(at->parent()) : nullptr;
    case TVGN_CARET:
      return Handle(window->view->currentItem());
    case TVGN_DROPHILITE:
      return Handle(window->drop);
    case TVGN_FIRSTVISIBLE:
      // The item at the top left corner of the viewport, or null in an empty tree.
      return Handle(window->view->itemAt(QPoint(1, 1)));
    case TVGN_NEXTVISIBLE:
      // Goes by the rows as opened, so it enters open children and skips closed ones; the item may
      // lie below the visible part.
      return item ? Handle(window->view->itemBelow(at)) : nullptr;
    default:
      return nullptr;
  }
}
HTREEITEM CTreeCtrl::GetRootItem() const {
  return GetNextItem(nullptr, TVGN_ROOT);
}
HTREEITEM CTreeCtrl::GetChildItem(HTREEITEM item) const {
  return GetNextItem(item, TVGN_CHILD);
}
HTREEITEM CTreeCtrl::GetNextSiblingItem(HTREEITEM item) const {
  return GetNextItem(item, TVGN_NEXT);
}
HTREEITEM CTreeCtrl::GetPrevSiblingItem(HTREEITEM item) const {
  return GetNextItem(item, TVGN_PREVIOUS);
}
HTREEITEM CTreeCtrl::GetParentItem(HTREEITEM item) const {
  return GetNextItem(item, TVGN_PARENT);
}
HTREEITEM CTreeCtrl::GetSelectedItem() const {
  return GetNextItem(nullptr, TVGN_CARET);
}
HTREEITEM CTreeCtrl::GetDropHilightItem() const {
  return GetNextItem(nullptr, TVGN_DROPHILITE);
}
HTREEITEM CTreeCtrl::GetFirstVisibleItem() const {
  return GetNextItem(nullptr, TVGN_FIRSTVISIBLE);
}
HTREEITEM CTreeCtrl::GetNextVisibleItem(HTREEITEM item) const {
  return GetNextItem(item, TVGN_NEXTVISIBLE);
}
BOOL CTreeCtrl::ItemHasChildren(HTREEITEM item) const {
  return item && Item(item)->childCount() > 0;
}

BOOL CTreeCtrl::SelectItem(HTREEITEM item) {
  auto* window = Of(this);
  if (!window) return FALSE;
  window->view->setCurrentItem(Item(item));
  // The owner is told before this returns, and only if the item differs from the last told one.
  window->TellSelection(0);
  return TRUE;
}
BOOL CTreeCtrl::SelectDropTarget(HTREEITEM item) {
  if (!Of(this)) return FALSE;
  Of(this)->drop = Item(item);
  // The mark is drawn by Labels::paint from drop alone, so the view has to be asked to repaint.
  Of(this)->view->viewport()->update();
  return TRUE;
}
UINT CTreeCtrl::GetVisibleCount() const {
  // Counts rows that fit whole, however many items there are: 100 pixels give 5.
  return Of(this) ? static_cast<UINT>(Of(this)->view->viewport()->height() / kRowHeight) : 0;
}
BOOL CTreeCtrl::SelectSetFirstVisible(HTREEITEM item) {
  if (!Of(this) || !item) return FALSE;
  Of(this)->view->scrollToItem(Item(item), QAbstractItemView::PositionAtTop);
  return TRUE;
}
BOOL CTreeCtrl::EnsureVisible(HTREEITEM item) {
  if (!Of(this) || !item) return FALSE;
  Of(this)->view->scrollToItem(Item(item));
  return TRUE;
}
BOOL CTreeCtrl::Expand(HTREEITEM item, UINT code) {
  if (!item) return FALSE;
  // Toggle flips the present state; of the other codes only TVE_EXPAND opens, the rest close.
  Item(item)->setExpanded(code == TVE_TOGGLE ? !Item(item)->isExpanded() : code == TVE_EXPAND);
  return TRUE;
}
// Sorts one level by text without regard to case; what lies deeper moves along unsorted. Equal
// texts keep their order.
BOOL CTreeCtrl::SortChildren(HTREEITEM item) {
  auto* window = Of(this);
  if (!window) return FALSE;
  auto* above = item ? Item(item) : window->view->invisibleRootItem();
  // Taking the children out can make the view change its current item, so it is remembered here.
  auto* current = window->view->currentItem();
  auto children = above->takeChildren();
  std::stable_sort(children.begin(), children.end(), [](const auto* a, const auto* b) {
    return CollateNoCase(FromQt(a->text(0)), FromQt(b->text(0))) < 0;
  });
  above->addChildren(children);
  // Put back without TellSelection, as for the owner nothing has changed.
  window->view->setCurrentItem(current);
  return TRUE;
}
BOOL CTreeCtrl::GetItemRect(HTREEITEM item, RECT* rect, BOOL textOnly) const {
  // Qt has an empty rectangle for an item inside a closed parent.
  if (!Of(this) || !item || Of(this)->view->visualItemRect(Item(item)).isEmpty()) return FALSE;
  // QRect's right and bottom are the last pixels inside, a RECT's lie one beyond, hence the + 1: a
  // row from 34 that is 17 high has bottom() 50 and gives 51. Without textOnly the rectangle spans
  // the whole client width.
  const QRect at = textOnly ? Of(this)->TextRect(Item(item)) : Of(this)->RowRect(Item(item));
  *rect = CRect(textOnly ? at.left() : 0, at.top(), textOnly ? at.right() + 1 : Of(this)->ClientSize().cx,
                at.bottom() + 1);
  return TRUE;
}
HTREEITEM CTreeCtrl::HitTest(CPoint point, UINT* flags) const {
  UINT hit = 0;
  auto* item = Of(this) ? Of(this)->HitTest(point, hit) : nullptr;
  // Callers may pass null for flags; without a window they get 0.
  if (flags) *flags = hit;
  return Handle(item);
}
CEdit* CTreeCtrl::EditLabel(HTREEITEM item) {
  return Of(this) && item ? Of(this)->BeginEdit(Item(item)) : nullptr;
}
CEdit* CTreeCtrl::GetEditControl() const {
  // The window keeps ownership, and the field is gone once the edit ends.
  return Of(this) ? Of(this)->edit.get() : nullptr;
}
BOOL CTreeCtrl::EndEditLabelNow(BOOL cancel) {
  if (!Of(this) || !Of(this)->edit) return FALSE;
  // Passing FALSE takes the text, provided the owner accepts it.
  Of(this)->EndEdit(cancel);
  return TRUE;
}
// Copies the label as it looks on screen into a new list of one image. The list is not kept here,
// so the caller has to delete it.
CImageList* CTreeCtrl::CreateDragImage(HTREEITEM item) {
  auto* window = Of(this);
  if (!window || !item) return nullptr;
  const QRect at = window->TextRect(Item(item));
  CBitmap picture;
  // grab takes coordinates of the view, which is what TextRect gives.
  picture.SetImage(window->view->grab(at).toImage());
  auto* images = new CImageList;
  images->Create(at.width(), at.height(), ILC_COLOR32, 1, 1);
  images->Add(&picture, 0xFF000000);
  return images;
}
CImageList* CTreeCtrl::SetImageList(CImageList* images, int) {
  // Hands back the former list and deletes neither; the new one must outlive its use by the tree.
  return Of(this) ? std::exchange(Of(this)->images, images) : nullptr;
}
int CTreeCtrl::GetItemHeight() const {
  return kRowHeight;
}
