// Rows, their menu and their edit.
#include "annotate/wordlib/word_list.h"

#include <utility>

#include "annotate/frame/dialogs.h"
#include "annotate/wordlib/library.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/controls/toolbars.h"

// Fills a list box with one row for each XML word and turns keys, pointer and menu into events for
// its owner. Show rebuilds the rows through Add, and an item's data leads back to its word, so a
// row keeps its word wherever it stands. New rows and deletions are merely asked for through
// tell_, while renaming is done here: EditSelectedItem lays an edit over the row, which checks the
// name when it loses the focus, writes it to the word and has ShowName redo the row.
IMPLEMENT_DYNAMIC(CArchTextLibListBox, CDragListBox)

enum RowCommand : UINT { kNewRow = 1001, kInsertRow, kDeleteRow, kRenameRow };

// The command range runs over the ids 1001 to 1004, so a row command must lie between kNewRow and
// kRenameRow to reach OnRowCommand.
BEGIN_MESSAGE_MAP(CArchTextLibListBox, CDragListBox)
ON_WM_KEYDOWN()
ON_WM_MOUSEMOVE()
ON_WM_RBUTTONDOWN()
ON_COMMAND_RANGE(kNewRow, kRenameRow, &CArchTextLibListBox::OnRowCommand)
ON_CONTROL_REFLECT(LBN_SELCHANGE, &CArchTextLibListBox::OnSelChange)
ON_CONTROL_REFLECT(LBN_DBLCLK, &CArchTextLibListBox::OnDoubleClick)
END_MESSAGE_MAP()

namespace {

// Gives the word on which it was opened another name when it loses the focus. It owns itself.
class CArtchTextLibEdit : public CEdit {
  DECLARE_DYNAMIC(CArtchTextLibEdit)
 public:
  CArtchTextLibEdit(CArchTextLibListBox& list, XmlNode word) : list_(list), word_(word) {
    list_.SetEditing(true);
  }

 protected:
  BOOL PreTranslateMessage(MSG* message) override {
    const bool isEnd =
        message->message == WM_KEYDOWN && (message->wParam == VK_RETURN || message->wParam == VK_ESCAPE);
    if (!isEnd) return CEdit::PreTranslateMessage(message);
    if (message->wParam == VK_ESCAPE) isOver_ = true;
    // Losing the focus is what ends the edit. Both keys lead to OnKillFocus, and Escape has set
    // isOver_ before, so that nothing is committed there.
    list_.SetFocus();
    return TRUE;
  }
  void OnKillFocus(CWnd* to) {
    CEdit::OnKillFocus(to);
    if (!std::exchange(isOver_, true)) Commit();
    list_.SetEditing(false);
    // This ends in PostNcDestroy, which deletes the object, so no member may be touched
    // afterwards.
    DestroyWindow();
  }
  void PostNcDestroy() override { delete this; }
  DECLARE_MESSAGE_MAP()

 private:
  void Commit() {
    const CString name = GetWindowTextW();
    if (name == NameOf(word_)) return;
    // The search ignores case: changing "door" to "Door" finds the word's own row, which the
    // comparison of words below lets through.
    const int same = list_.FindStringExact(-1, name);
    CString problem;
    if (name.IsEmpty())
      problem = L"名称不能为空!";
    else if (same >= 0 && !(list_.GetWord(same) == word_))
      problem = L"<" + name + L">项已经存在!";
    else if (name.GetLength() > list_.LongestName())
      problem = L"名称最长为25个字符！";
    // A refused name is dropped. The edit closes all the same, and the word keeps its old name.
    if (!problem.IsEmpty()) {
      Tell(list_, problem);
      return;
    }
    ChangeLibrary(word_, [&] { SetName(word_, name); });
    list_.ShowName(word_);
  }

  CArchTextLibListBox& list_;
  XmlNode word_;
  bool isOver_ = false;
};

IMPLEMENT_DYNAMIC(CArtchTextLibEdit, CEdit)
BEGIN_MESSAGE_MAP(CArtchTextLibEdit, CEdit)
ON_WM_KILLFOCUS()
END_MESSAGE_MAP()

}  // namespace

void CArchTextLibListBox::PreSubclassWindow() {
  // The base call makes this a drag list; without it the rows cannot be dragged.
  if (ways_.canDrag) CDragListBox::PreSubclassWindow();
}

void CArchTextLibListBox::Show(const std::vector<XmlNode>& words) {
  ResetContent();
  words_.clear();
  for (const auto word : words) Add(word);
}

int CArchTextLibListBox::Add(XmlNode word, int index) {
  const CString name = NameOf(word);
  const int row = index < 0 ? AddString(name) : InsertString(index, name);
  SetWord(row, word);
  return row;
}

// The item's data is the place plus one: the third word gets 3 and is read from words_[2]. That
// leaves 0 to mean a row without a word.
void CArchTextLibListBox::SetWord(int index, XmlNode word) {
  words_.push_back(word);
  SetItemData(index, words_.size());
}

XmlNode CArchTextLibListBox::GetWord(int index) const {
  const auto place = index < 0 || index >= GetCount() ? 0 : GetItemData(index);
  return place ? words_[place - 1] : XmlNode();
}

int CArchTextLibListBox::Find(XmlNode word) const {
  for (int i = 0; i < GetCount(); i++)
    if (GetWord(i) == word) return i;
  return -1;
}

// The word stays in words_ until the next Show, as taking it out would shift the places that other
// rows hold.
void CArchTextLibListBox::Remove(int index) {
  DeleteString(static_cast<UINT>(index));
}

void CArchTextLibListBox::ShowName(XmlNode word) {
  const int row = Find(word);
  if (row < 0) return;
  // The row's text is changed by deleting the row and inserting it again at the same index. That
  // loses the selection, so it is noted first and restored at the end, which tells kSelected once
  // more.
  const bool isSelected = GetCurSel() == row;
  DeleteString(static_cast<UINT>(row));
  Add(word, row);
  if (isSelected) SelectItem(row);
}

int CArchTextLibListBox::SelectItem(int index) {
  const int result = SetCurSel(index);
  // SetCurSel sends no LBN_SELCHANGE, so a selection made by code has to be told here; the user's
  // own comes through OnSelChange.
  tell_(Event::kSelected);
  return result;
}

void CArchTextLibListBox::EditSelectedItem() {
  CRect row;
  const auto word = SelectedWord();
  if (!word || GetItemRect(GetCurSel(), row) < 0) return;
  // Makes room for the border: over a row 16 pixels high the edit is 20 high.
  row.InflateRect(0, 2);
  const ModuleResources resources;
  auto* const edit = new CArtchTextLibEdit(*this, word);
  if (!edit->Create(WS_CHILD | WS_VISIBLE | WS_BORDER | ES_WANTRETURN | ES_AUTOHSCROLL, row, this, 1000)) {
    SetEditing(false);
    delete edit;
    return;
  }
  edit->SetFont(GetFont());
  edit->SetWindowTextW(NameOf(word));
  edit->SetFocus();
  edit->SetSel(0, -1);
  edit->ScrollCaret();
}

void CArchTextLibListBox::OnKeyDown(UINT key, UINT repeat, UINT flags) {
  CDragListBox::OnKeyDown(key, repeat, flags);
  if (!editable_) return;
  const bool isSelected = GetCurSel() >= 0;
  // N needs no selection and so works in an empty list too; Insert needs one, yet both tell the
  // same event.
  if (key == L'N' || (key == VK_INSERT && isSelected))
    tell_(Event::kNewWanted);
  else if (key == VK_DELETE && isSelected)
    tell_(Event::kDeletionWanted);
  else if (key == VK_F2 && isSelected)
    EditSelectedItem();
}

void CArchTextLibListBox::OnMouseMove(UINT flags, CPoint point) {
  CDragListBox::OnMouseMove(flags, point);
  BOOL isOutside = FALSE;
  const int row = static_cast<int>(ItemFromPoint(point, isOutside));
  if (!ways_.followsPointer || isEditing_ || isOutside) return;
  if (dynamic_cast<CTreeCtrl*>(GetFocus())) SetFocus();  // keys are for what is marked, not for its folder
  if (row != GetCurSel()) SelectItem(row);
}

void CArchTextLibListBox::OnRButtonDown(UINT flags, CPoint point) {
  SetFocus();
  CDragListBox::OnRButtonDown(flags, point);
  if (!editable_) return;
  BOOL isOutside = FALSE;
  // The menu's commands act on the selection, so the row under the pointer is selected first. If
  // the point is outside, the earlier selection stays and the menu still offers its commands.
  if (const UINT row = ItemFromPoint(point, isOutside); !isOutside) SelectItem(static_cast<int>(row));
  CMenu menu;
  menu.CreatePopupMenu();
  menu.AppendMenu(MF_STRING, kNewRow, L"新建行(N)");
  if (GetCurSel() >= 0) {
    menu.AppendMenu(MF_STRING, kInsertRow, L"插入行(Ins)");
    menu.AppendMenu(MF_STRING, kDeleteRow, L"删除行(Del)");
    menu.AppendMenu(MF_STRING, kRenameRow, L"重命名(F2)");
  }
  ClientToScreen(&point);
  menu.TrackPopupMenu(TPM_RIGHTBUTTON, point.x, point.y, this);
}

void CArchTextLibListBox::OnRowCommand(UINT command) {
  if (command == kRenameRow)
    EditSelectedItem();
  else
    tell_(command == kDeleteRow ? Event::kDeletionWanted : Event::kNewWanted);
}
