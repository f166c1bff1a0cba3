// CTreeCtrl: the operations of a tree's object.
#include "platform/windows/base/sorting.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/tree_window.h"

// Carries out the operations of a tree control on the QTreeWidget inside a TreeWindow. An
// HTREEITEM is the address of a QTreeWidgetItem in another type, so Item and Handle convert
// without a lookup, and a handle is good only as long as its item exists. Text, data and image
// numbers live in the items; the window adds the selected item, the drop target and the label
// edit. The walking methods all lead to GetNextItem, and a null handle stands for no item or,
// where a parent is expected, for the invisible root.
IMPLEMENT_DYNAMIC(CTreeCtrl, CWnd)

static constexpr int kData = TreeWindow::kData, kRowHeight = TreeWindow::kRowHeight;

namespace {

QTreeWidgetItem* Item(HTREEITEM item) {
  return reinterpret_cast<QTreeWidgetItem*>(item);
}
HTREEITEM Handle(const QTreeWidgetItem* item) {
  return reinterpret_cast<HTREEITEM>(const_cast<QTreeWidgetItem*>(item));
}

TreeWindow* Of(const CTreeCtrl* tree) {
  return NativeAs<TreeWindow>(tree);
}

}  // namespace

BOOL CTreeCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"SysTreeView32", nullptr, style | WS_CHILD, rect, parent, id);
}

HTREEITEM CTreeCtrl::InsertItem(const wchar_t* text, HTREEITEM parent, HTREEITEM after) {
  auto* window = Of(this);
  if (!window) return nullptr;
  auto* above = parent ? Item(parent) : window->view->invisibleRootItem();
  auto* item = new QTreeWidgetItem({ToQt(text)});
  int at = above->childCount();
  if (after == TVI_FIRST) {
    at = 0;
  } else if (after == TVI_SORT) {
    // Expects siblings that are already in order and goes behind equal texts: "pear" put among
    // "apple", "pear", "plum" lands at index 2.
    at = 0;
    while (at < above->childCount() && CollateNoCase(FromQt(above->child(at)->text(0)), CString(text)) <= 0)
      at++;
  } else if (after && after != TVI_LAST) {
    // If after is no child of this parent, indexOfChild gives -1 and the item becomes the first.
    at = above->indexOfChild(Item(after)) + 1;
  }
  above->insertChild(at, item);
  return Handle(item);
}
HTREEITEM CTreeCtrl::InsertItem(const wchar_t* text, int image, int selectedImage, HTREEITEM parent,
                                HTREEITEM after) {
  HTREEITEM item = InsertItem(text, parent, after);
  SetItemImage(item, image, selectedImage);
  return item;
}
BOOL CTreeCtrl::DeleteItem(HTREEITEM item) {
  auto* window = Of(this);
  if (!window) return FALSE;
  if (!item) return DeleteAllItems();
  window->EndEdit(true);
  // Deleting an item deletes its whole branch, so the selection is dropped if it is the item or
  // lies anywhere below it. Otherwise selected would point at freed memory.
  for (auto* at = window->selected; at; at = at->parent())
    if (at == Item(item)) window->selected = nullptr;
  // Cleared without a check whether the drop target lies in the branch.
  window->drop = nullptr;
  delete Item(item);
  window->TellSelection(0);
  return TRUE;
}
BOOL CTreeCtrl::DeleteAllItems() {
  auto* window = Of(this);
  if (!window) return FALSE;
  window->EndEdit(true);
  // clear() frees the items, so the pointers to them are dropped before it.
  window->selected = window->drop = nullptr;
  window->view->clear();
  return TRUE;
}
UINT CTreeCtrl::GetCount() const {
  UINT count = 0;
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
  Item(item)->setData(0, TreeWindow::kImage, image);
  Item(item)->setData(0, TreeWindow::kSelectedImage, selectedImage);
  return TRUE;
}
UINT CTreeCtrl::GetItemState(HTREEITEM item, UINT mask) const {
  auto* window = Of(this);
  if (!window || !item) return 0;
  UINT state = Item(item)->isExpanded() ? TVIS_EXPANDED : 0;
  if (window->view->currentItem() == Item(item)) state |= TVIS_SELECTED;
  if (window->drop == Item(item)) state |= TVIS_DROPHILITED;
  // The check is given as state image bits, 0x2000 for checked and 0x1000 for not checked, the
  // same values that SetCheck passes to SetItemState.
  state |= window->IsChecked(Item(item)) ? 0x2000 : 0x1000;
  return state & mask;
}
BOOL CTreeCtrl::SetItemState(HTREEITEM item, UINT state, UINT mask) {
  auto* window = Of(this);
  if (!window || !item) return FALSE;
  // Of the mask, the check and the expansion are acted on; selection and drop highlight have their
  // own methods.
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

HTREEITEM CTreeCtrl::GetNextItem(HTREEITEM item, UINT code) const {
  auto* window = Of(this);
  if (!window) return nullptr;
  auto* root = window->view->invisibleRootItem();
  auto* at = item ? Item(item) : root;
  // Qt gives a top-level item no parent, so the invisible root takes that place and top-level
  // items find their siblings too.
  auto* above = item ? (at->parent() ? at->parent() : root) : nullptr;
  switch (code) {
    case TVGN_ROOT:
      return Handle(root->child(0));
    case TVGN_CHILD:
      return Handle(at->child(0));
    case TVGN_NEXT:
      // Past the last child, and before the first one below, child() gets an index out of range
      // and returns null, which ends a walk.
      return above ? Handle(above->child(above->indexOfChild(at) + 1)) : nullptr;
    case TVGN_PREVIOUS:
      return above ? Handle(above->child(above->indexOfChild(at) - 1)) : nullptr;
    case TVGN_PARENT:
      return item ? Handle(at->parent()) : nullptr;
    case TVGN_CARET:
      return Handle(window->view->currentItem());
    case TVGN_DROPHILITE:
      return Handle(window->drop);
    case TVGN_FIRSTVISIBLE:
      // Looks up the row at the upper left corner; an empty tree gives null.
      return Handle(window->view->itemAt(QPoint(1, 1)));
    case TVGN_NEXTVISIBLE:
      // itemBelow follows the rows as shown: into open branches, past closed ones and on to the
      // next item of a higher level.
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
  // A null item clears the current one, and there is then nothing to scroll to.
  window->view->setCurrentItem(Item(item));
  if (item) window->ScrollTo(Item(item));
  window->TellSelection(0);
  return TRUE;
}
BOOL CTreeCtrl::SelectDropTarget(HTREEITEM item) {
  if (!Of(this)) return FALSE;
  Of(this)->drop = Item(item);
  Of(this)->view->viewport()->update();
  return TRUE;
}
UINT CTreeCtrl::GetVisibleCount() const {
  // Counts whole rows: a viewport three and a half rows high gives 3.
  return Of(this) ? static_cast<UINT>(Of(this)->view->viewport()->height() / kRowHeight) : 0;
}
BOOL CTreeCtrl::SelectSetFirstVisible(HTREEITEM item) {
  if (!Of(this) || !item) return FALSE;
  Of(this)->view->scrollToItem(Item(item), QAbstractItemView::PositionAtTop);
  return TRUE;
}
BOOL CTreeCtrl::EnsureVisible(HTREEITEM item) {
  if (!Of(this) || !item) return FALSE;
  Of(this)->ScrollTo(Item(item));
  return TRUE;
}
BOOL CTreeCtrl::Expand(HTREEITEM item, UINT code) {
  if (!item) return FALSE;
  // TVE_TOGGLE turns the state around, TVE_EXPAND opens, and other codes close the item.
  Item(item)->setExpanded(code == TVE_TOGGLE ? !Item(item)->isExpanded() : code == TVE_EXPAND);
  return TRUE;
}
BOOL CTreeCtrl::GetItemRect(HTREEITEM item, RECT* rect, BOOL textOnly) const {
  // An item inside a collapsed branch has an empty rectangle and is refused.
  if (!Of(this) || !item || Of(this)->view->visualItemRect(Item(item)).isEmpty()) return FALSE;
  // QRect's right and bottom are the last pixels inside, those of a RECT lie one further: a row at
  // 40 that is 18 high has bottom 57 in Qt and 58 here. Without textOnly the rectangle spans the
  // client width.
  const QRect at = textOnly ? Of(this)->TextRect(Item(item)) : Of(this)->RowRect(Item(item));
  *rect = CRect(textOnly ? at.left() : 0, at.top(), textOnly ? at.right() + 1 : Of(this)->ClientSize().cx,
                at.bottom() + 1);
  return TRUE;
}
HTREEITEM CTreeCtrl::HitTest(CPoint point, UINT* flags) const {
  UINT hit = 0;
  auto* item = Of(this) ? Of(this)->HitTest(point, hit) : nullptr;
  if (flags) *flags = hit;
  return Handle(item);
}
CEdit* CTreeCtrl::EditLabel(HTREEITEM item) {
  return Of(this) && item ? Of(this)->BeginEdit(Item(item)) : nullptr;
}
CEdit* CTreeCtrl::GetEditControl() const {
  return Of(this) ? Of(this)->edit.get() : nullptr;
}
// Photographs the item's text area as it looks now into a list with a single image. The list is
// not kept here, so the caller has to delete it.
CImageList* CTreeCtrl::CreateDragImage(HTREEITEM item) {
  auto* window = Of(this);
  if (!window || !item) return nullptr;
  const QRect at = window->TextRect(Item(item));
  CBitmap picture;
  picture.SetImage(window->view->grab(at).toImage());
  auto* images = new CImageList;
  images->Create(at.width(), at.height(), ILC_COLOR32, 1, 1);
  images->Add(&picture, 0xFF000000);
  return images;
}
CImageList* CTreeCtrl::SetImageList(CImageList* images, int) {
  // The window keeps just the pointer and hands back the former one, so the list must outlive its
  // use by the tree.
  return Of(this) ? std::exchange(Of(this)->images, images) : nullptr;
}
int CTreeCtrl::GetItemHeight() const {
  return kRowHeight;
}
