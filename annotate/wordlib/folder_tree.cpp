// The folder tree: its menu, its labels and dragging.
#include "annotate/wordlib/folder_tree.h"

#include <algorithm>
#include <utility>

#include "annotate/frame/dialogs.h"
#include "annotate/wordlib/library.h"
#include "platform/package/utility.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/files/surroundings.h"
#include "platform/windows/painting/device_context.h"

// Shows the library's folders as a tree and carries the user's changes to them back into the
// library. An item's data leads to its node in folders_, so menu commands, keys, label edits and
// drops find the folder through GetFolder, alter the library and then bring the items in line. A
// drag lives in drag_ from OnBeginDrag to OnLButtonUp: mouse moves and the scroll timer set its
// target and place, and the release hands them to MoveFolder.
IMPLEMENT_DYNAMIC(CArchTextLibTreeCtrl, CTreeCtrl)

enum Command : UINT {
  // Numbered without gaps, as the message map takes kDelete to kCollapseAll as one range.
  kDelete = 6,
  kRename,
  kExpand,
  kCollapse,
  kAddFolder,
  kAddEntry,
  kExpandAll,
  kCollapseAll
};
enum Timer : uintptr_t { kExpandUnderPointer = 1, kScroll = 2 };
enum Image : int { kLibrary, kSelected, kFolder };

BEGIN_MESSAGE_MAP(CArchTextLibTreeCtrl, CTreeCtrl)
ON_WM_RBUTTONDOWN()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_TIMER()
ON_COMMAND_RANGE(kDelete, kCollapseAll, &CArchTextLibTreeCtrl::OnMenuCommand)
ON_NOTIFY_REFLECT(TVN_SELCHANGED, &CArchTextLibTreeCtrl::OnSelChanged)
ON_NOTIFY_REFLECT(TVN_BEGINLABELEDIT, &CArchTextLibTreeCtrl::OnBeginLabelEdit)
ON_NOTIFY_REFLECT(TVN_ENDLABELEDIT, &CArchTextLibTreeCtrl::OnEndLabelEdit)
ON_NOTIFY_REFLECT(TVN_BEGINDRAG, &CArchTextLibTreeCtrl::OnBeginDrag)
END_MESSAGE_MAP()

void CArchTextLibTreeCtrl::Show(XmlNode root, XmlNode chosen) {
  if (images_.GetImageCount() == 0) {
    const ModuleResources resources;
    const int size = static_cast<int>(16 * LumUtility::GetXInchZoom());
    images_.Create(size, size, 0, 1, 1);
    for (const UINT icon : {1063, 1065, 1066, 1067}) images_.Add(LoadIcon(AfxGetResourceHandle(), icon));
    SetImageList(&images_, 0);
  }
  // The items go before folders_ is emptied: a selection change sent while they go still looks its
  // folder up there.
  DeleteAllItems();
  folders_.clear();
  const HTREEITEM top = InsertFolder(root, TVI_ROOT, TVI_LAST);
  Expand(top, TVE_EXPAND);
  SelectItem(chosen ? FindItem(chosen) : ItemHasChildren(top) ? GetChildItem(top) : top);
}

// With all folders below it.
HTREEITEM CArchTextLibTreeCtrl::InsertFolder(XmlNode folder, HTREEITEM parent, HTREEITEM after) {
  const HTREEITEM item =
      InsertItem(NameOf(folder), parent == TVI_ROOT ? kLibrary : kFolder, kSelected, parent, after);
  folders_.push_back(folder);
  // The number is one more than the place in folders_, so that 0, the data of a new item, means no
  // folder. Entries stay when items are deleted, which keeps the numbers of the others right,
  // until Show starts afresh.
  SetItemData(item, folders_.size());
  for (const auto child : folder.Children())
    if (IsFolder(child)) InsertFolder(child, item, TVI_LAST);
  return item;
}

XmlNode CArchTextLibTreeCtrl::GetFolder(HTREEITEM item) const {
  const auto place = item ? GetItemData(item) : 0;
  return place ? folders_[place - 1] : XmlNode();
}

HTREEITEM CArchTextLibTreeCtrl::FindItem(XmlNode folder) const {
  if (!folder.Parent()) return GetRootItem();
  HTREEITEM item = GetChildItem(FindItem(folder.Parent()));
  while (item && !(GetFolder(item) == folder)) item = GetNextSiblingItem(item);
  return item;
}

void CArchTextLibTreeCtrl::OnSelChanged(NMHDR*, LRESULT* result) {
  *result = 0;
  if (SelectedFolder()) selected_();
}

BOOL CArchTextLibTreeCtrl::PreTranslateMessage(MSG* message) {
  // Not while a label is being edited: Delete would then remove the folder instead of a letter.
  if (message->message == WM_KEYDOWN && SelectedFolder() && !GetEditControl()) {
    if (message->wParam == VK_F2) return EditSelectedLabel(), TRUE;
    if (message->wParam == VK_DELETE) return DeleteFolder(), TRUE;
  }
  return CTreeCtrl::PreTranslateMessage(message);
}

void CArchTextLibTreeCtrl::OnRButtonDown(UINT, CPoint point) {
  const HTREEITEM item = HitTest(point);
  CMenu menu;
  menu.CreatePopupMenu();
  const auto add = [&](UINT command, const wchar_t* text, bool isEnabled = true) {
    menu.AppendMenu(isEnabled ? MF_STRING : MF_STRING | MF_GRAYED, command, text);
  };
  if (item) {
    SetFocus();
    // The commands act on the selected item, so the clicked one is selected before the menu opens.
    SelectItem(item);
    const bool isTop = item == GetRootItem(), hasChildren = ItemHasChildren(item);
    if (hasChildren && GetItemState(item, TVIS_EXPANDED))
      add(kCollapse, L"收拢");
    else
      add(kExpand, L"展开", hasChildren);
    add(kAddFolder, L"添加子目录");
    add(kAddEntry, L"添加新词条", !isTop);
    add(kDelete, L"删除目录", !isTop && GetItemText(item) != kRecentWords);
    add(kRename, L"重命名");
  } else {
    add(kExpandAll, L"全部展开");
    add(kCollapseAll, L"全部收拢");
  }
  ClientToScreen(&point);
  menu.TrackPopupMenu(TPM_RIGHTBUTTON, point.x, point.y, this);
}

void CArchTextLibTreeCtrl::OnMenuCommand(UINT command) {
  switch (command) {
    case kDelete:
      return DeleteFolder();
    case kRename:
      return EditSelectedLabel();
    case kExpand:
      Expand(GetSelectedItem(), TVE_EXPAND);
      return;
    case kCollapse:
      Expand(GetSelectedItem(), TVE_COLLAPSE);
      return;
    case kAddFolder:
      return AddSubFolder();
    case kAddEntry:
      return wordWanted_();
    default:
      ExpandAll(GetRootItem(), command == kExpandAll ? TVE_EXPAND : TVE_COLLAPSE);
      EnsureVisible(GetRootItem());
  }
}

void CArchTextLibTreeCtrl::ExpandAll(HTREEITEM item, UINT code) {
  Expand(item, code);
  for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child)) ExpandAll(child, code);
}

void CArchTextLibTreeCtrl::EditSelectedLabel() {
  // Good for one edit: OnBeginLabelEdit clears it as it lets the editor open.
  canRename_ = true;
  EditLabel(GetSelectedItem());
}

void CArchTextLibTreeCtrl::OnBeginLabelEdit(NMHDR*, LRESULT* result) {
  *result = !std::exchange(canRename_, false);
}

// A name that a neighbour has is refused.
void CArchTextLibTreeCtrl::OnEndLabelEdit(NMHDR* header, LRESULT* result) {
  const auto& item = reinterpret_cast<NMTVDISPINFO*>(header)->item;
  auto folder = GetFolder(item.hItem);
  // A cancelled edit has no text and ends here as an empty name, which is refused. Below the root
  // an unchanged name is refused too, since the folder itself has it; the label simply stays.
  const CString name = item.pszText ? item.pszText : L"";
  *result = folder && !name.IsEmpty() && !(folder.Parent() && HasChildNamed(folder.Parent(), name));
  if (!*result) return;
  ChangeLibrary(folder, [&] { SetName(folder, name); });
  SetItemText(item.hItem, name);
  selected_();
}

void CArchTextLibTreeCtrl::AddSubFolder() {
  const HTREEITEM parent = GetSelectedItem();
  auto folder = GetFolder(parent);
  if (!folder) return;
  const auto add = [&] { return AddFolder(folder, FreeName(folder, L"新建目录(%d)")); };
  const HTREEITEM added = InsertFolder(AddToLibrary(folder, add), parent, TVI_LAST);
  Expand(parent, TVE_EXPAND);
  SelectItem(added);
  EditSelectedLabel();
}

void CArchTextLibTreeCtrl::DeleteFolder() {
  const HTREEITEM item = GetSelectedItem();
  auto folder = GetFolder(item);
  if (!folder || !folder.Parent() || NameOf(folder) == kRecentWords) return;
  // The library changes first: DeleteItem moves the selection, and selected_ is then called with
  // the folder already gone.
  ChangeLibrary(folder, [&] { folder.Remove(); });
  DeleteItem(item);
}

// Dragging.

void CArchTextLibTreeCtrl::OnLButtonDown(UINT flags, CPoint point) {
  // Set before the base class runs, as the tree control notices a drag while it handles the button
  // and sends TVN_BEGINDRAG from there.
  pressed_ = GetTickCount();
  CTreeCtrl::OnLButtonDown(flags, point);
}

void CArchTextLibTreeCtrl::OnBeginDrag(NMHDR* header, LRESULT* result) {
  *result = 0;
  constexpr DWORD kClick = 60;  // ms; what moves in so short a time was clicked
  const auto* const start = reinterpret_cast<NMTREEVIEW*>(header);
  const HTREEITEM folder = start->itemNew.hItem;
  if (GetTickCount() - pressed_ < kClick || !GetFolder(folder)) return;
  auto drag = std::make_unique<Drag>();
  drag->folder = folder;
  drag->image.reset(CreateDragImage(folder));
  if (!drag->image) return;
  // Set only once there is an image, so the other handlers can take drag_ as the sign of a running
  // drag.
  drag_ = std::move(drag);
  drag_->image->BeginDrag(0, {8, 8});
  CImageList::DragEnter(this, start->ptDrag);
  SetCapture();
  SetTimer(kScroll, 40);
}

void CArchTextLibTreeCtrl::OnMouseMove(UINT flags, CPoint point) {
  CTreeCtrl::OnMouseMove(flags, point);
  pointer_ = point;
  if (!drag_) return;
  // Setting it again restarts it: the folder under the pointer opens only after 800 ms without a
  // move.
  SetTimer(kExpandUnderPointer, 800);
  CImageList::DragMove(point);
  if (const HTREEITEM under = HitTest(point)) {
    // Drawing beneath a visible drag image would leave traces, so it is hidden while the line and
    // the highlight change.
    CImageList::DragShowNolock(FALSE);
    drag_->place = GetDropPlace(under, point);
    if (drag_->place != Place::kNone) drag_->target = under;
    CImageList::DragShowNolock(TRUE);
  }
  // At the left edge there is no target, and a drop there moves nothing.
  if (point.x < 20) drag_->target = nullptr;
}

// The upper and the lower quarter of a row stand for the places before and behind its folder.
CArchTextLibTreeCtrl::Place CArchTextLibTreeCtrl::GetDropPlace(HTREEITEM item, CPoint point) {
  HideInsertLine();
  CRect row, text;
  if (!GetFolder(item) || !GetItemRect(item, row, FALSE) || !GetItemRect(item, text, TRUE))
    return Place::kNone;
  // A row from 100 to 116 has quarters of 4: y from 100 to 103 is before, 104 to 111 into, 112 to
  // 115 behind.
  const int quarter = row.Height() / 4;
  const bool isBefore = point.y < row.top + quarter, isBehind = point.y >= row.bottom - quarter;
  SelectDropTarget(isBefore || isBehind ? nullptr : item);
  if (!isBefore && !isBehind) return Place::kInto;
  const int y = isBefore ? text.top : text.bottom;
  insertLine_ = std::make_unique<Line>(Line{{text.left, y}, {row.right - 5, y}});
  ToggleInsertLine(insertLine_->from, insertLine_->to);
  return isBefore ? Place::kBefore : Place::kBehind;
}

// Drawn a second time it goes.
void CArchTextLibTreeCtrl::ToggleInsertLine(CPoint from, CPoint to) {
  CClientDC dc(this);
  CPen pen(PS_SOLID, 2, RGB(125, 125, 125));
  CPen* const before = dc.SelectObject(&pen);
  // XOR brings the old pixels back when the same line is drawn twice and nothing was painted there
  // in between, so both calls need the same points.
  dc.SetROP2(R2_XORPEN);
  const auto line = [&](CPoint a, CPoint b) {
    dc.MoveTo(a);
    dc.LineTo(b);
  };
  for (const int tip : {-2, 2}) {
    line(from, {from.x - 2, from.y + tip});
    line(to, {to.x + 2, to.y + tip});
  }
  line({from.x - 2, from.y}, {to.x + 2, to.y});
  // A pen that is still selected cannot be deleted, and pen is destroyed before dc.
  dc.SelectObject(before);
}

void CArchTextLibTreeCtrl::HideInsertLine() {
  // Moving it out empties insertLine_, so a second call does not draw the line again.
  if (const auto line = std::move(insertLine_)) ToggleInsertLine(line->from, line->to);
}

void CArchTextLibTreeCtrl::OnTimer(uintptr_t id) {
  if (id == kScroll) return ScrollWhileDragging();
  KillTimer(id);
  // The drop does not stop this timer, so it may fire when no drag runs any more; then nothing
  // opens.
  const HTREEITEM under = drag_ ? HitTest(pointer_) : nullptr;
  if (!under) return;
  SelectItem(under);
  Expand(under, TVE_EXPAND);
}

// Near the upper and the lower edge, faster the farther the pointer is outside.
void CArchTextLibTreeCtrl::ScrollWhileDragging() {
  if (!drag_) return;
  CRect client;
  GetClientRect(client);
  // Asked for afresh, as no mouse moves come while the pointer rests.
  CPoint pointer;
  GetCursorPos(&pointer);
  ScreenToClient(&pointer);
  drag_->ticks++;
  const bool isUp = pointer.y<10, isDown = pointer.y> client.bottom - 10;
  if (!isUp && !isDown) return;
  // Grows by one for each 20 pixels. At y = 5 it is 0 and every sixth tick scrolls, at -50 it is 3
  // and every third does, from -90 on every tick, which is 40 ms.
  const int speed = (isUp ? 10 - pointer.y : pointer.y - client.bottom + 10) / 20;
  if (drag_->ticks % std::max(6 - speed, 1)) return;
  const HTREEITEM first = GetFirstVisibleItem();
  // Upward the step is to the sibling before, or from a first child to its parent; downward it is
  // to the next row shown.
  const HTREEITEM next = GetNextItem(first, isUp ? TVGN_PREVIOUS : TVGN_NEXTVISIBLE);
  const HTREEITEM above = isUp && !next ? GetParentItem(first) : next;
  if (!above) return;
  CImageList::DragShowNolock(FALSE);
  // The line goes before the rows move, or drawing it again would not meet its old pixels.
  HideInsertLine();
  SelectSetFirstVisible(above);
  HTREEITEM edge = GetFirstVisibleItem();
  for (UINT i = 1; isDown && i < GetVisibleCount() && GetNextVisibleItem(edge); i++)
    edge = GetNextVisibleItem(edge);
  SelectDropTarget(edge);
  drag_->target = edge;
  drag_->place = Place::kInto;
  CImageList::DragShowNolock(TRUE);
}

void CArchTextLibTreeCtrl::OnLButtonUp(UINT flags, CPoint point) {
  CTreeCtrl::OnLButtonUp(flags, point);
  if (!drag_) return;
  HideInsertLine();
  CImageList::DragLeave(this);
  CImageList::EndDrag();
  ReleaseCapture();
  KillTimer(kScroll);
  SelectDropTarget(nullptr);
  // drag_ is empty from here on, so what the move and the new selection set off finds no drag.
  const auto drag = std::move(drag_);
  if (drag->target)
    if (const HTREEITEM moved = MoveFolder(drag->folder, drag->target, drag->place)) {
      DeleteItem(drag->folder);
      SelectItem(moved);
    }
  Invalidate();
}

// The folder's new item; its old one stays. Null: it cannot go there.
HTREEITEM CArchTextLibTreeCtrl::MoveFolder(HTREEITEM item, HTREEITEM target, Place place) {
  const HTREEITEM parent = place == Place::kInto ? target : GetParentItem(target);
  if (target == item || !parent || item == GetRootItem()) return nullptr;
  // A folder cannot go into one that lies below it.
  for (HTREEITEM above = parent; above; above = GetParentItem(above))
    if (above == item) return nullptr;
  auto folder = GetFolder(item), beside = GetFolder(target);
  // Within its own parent the folder would meet its own name, so only a new parent is asked.
  if (parent != GetParentItem(item) && HasChildNamed(GetFolder(parent), NameOf(folder))) return nullptr;
  Expand(target, TVE_EXPAND);
  const auto moved = AddToLibrary(beside, [&] {
    return place == Place::kInto     ? beside.Append(folder)
           : place == Place::kBehind ? beside.InsertAfter(folder)
                                     : beside.InsertBefore(folder);
  });
  // The tree wants the item to insert behind, not the one to insert before. When A is dragged
  // before its neighbour C, and B stands between, that is B; when B is dragged before C, it is B's
  // own old item, which OnLButtonUp therefore deletes only afterwards.
  const HTREEITEM before = place == Place::kBefore ? GetPrevSiblingItem(target) : nullptr;
  return InsertFolder(moved, parent,
                      place == Place::kInto     ? TVI_LAST
                      : place == Place::kBehind ? target
                      : before                  ? before
                                                : TVI_FIRST);
}
