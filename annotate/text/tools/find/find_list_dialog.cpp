// Rows come in pages, so that a large drawing is not searched to its end before the dialog shows.
#include "annotate/text/tools/find/find_list_dialog.h"

#include <algorithm>
#include <utility>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/find/show_found.h"
#include "platform/host/finding/selection.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/window/window_place.h"

// Shows the hits of the find dialog as a list, in a modal variant that can be resized. rows_ and
// the list control run in parallel: List appends hits from search_ to both, and each row keeps the
// mark behind its hit, so that the search can return there. shown_ is the row of the current hit
// and next_ the one to take after it. Reading ahead leaves search_ behind the last listed row, so
// replacing the shown hit has to begin with GoToHit.
IMPLEMENT_DYNAMIC(FindListDialog, CFindAndReplaceDlg)

namespace {

// The base dialog has these ids in an enum of its own that is not visible here, so the values must
// be kept equal by hand.
enum Control : int {
  kSettings = 1176,
  kFrame = 52069,
  kLists = 52072,
  kResults = 52074,
  kSelectOne = 52075,
  kSelectAll = 52076
};

}  // namespace

static constexpr size_t kFirstRows = 31, kMoreRows = 16;
static constexpr int kScrollBar = 18, kLeastHeight = 100;  // pixels; of the list

BEGIN_MESSAGE_MAP(FindListDialog, CFindAndReplaceDlg)
ON_BN_CLICKED(kLists, &FindListDialog::OnListing)
ON_NOTIFY(NM_DBLCLK, kResults, &FindListDialog::OnDoubleClick)
ON_BN_CLICKED(kSelectOne, &FindListDialog::OnSelectOne)
ON_BN_CLICKED(kSelectAll, &FindListDialog::OnSelectAll)
ON_WM_SIZING()
ON_MESSAGE(CListCtrlCl::moreRowsWanted, &FindListDialog::OnMoreWanted)
END_MESSAGE_MAP()

static CString LayoutOf(AcDbObjectId entity) {
  TRBList data;
  // The result is empty if the entity's data cannot be read or has no layout name, group 410.
  if (TEntitySet(entity).GetData(data) != RTNORM) return CString();
  const resbuf* const layout = data.Find(410);
  return layout ? CString(layout->resval.rstring) : CString();
}

void FindListDialog::DoDataExchange(CDataExchange* exchange) {
  CFindAndReplaceDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kResults, list_);
  DDX_Control(exchange, kSelectOne, selectOne_);
  DDX_Control(exchange, kSelectAll, selectAll_);
  DDX_Check(exchange, kLists, g_findSettings.lists);
}

BOOL FindListDialog::OnInitDialog() {
  // The base class calls OnRestarted in here. hasColumns_ is still false then, so nothing is
  // listed before the columns exist.
  const BOOL takesFocus = CFindAndReplaceDlg::OnInitDialog();
  list_.SetExtendedStyle(LVS_EX_FULLROWSELECT | LVS_EX_GRIDLINES);
  CRect area;
  list_.GetClientRect(area);
  int column = 0;
  for (const wchar_t* const heading : {L"位置", L"对象类型", L"文字内容"})
    list_.InsertColumn(column++, heading, LVCFMT_LEFT, (area.Width() - kScrollBar) / 3);
  selectOne_.LoadBitmaps(6249, 6249, 6251, 6250, 6252);
  selectAll_.LoadBitmaps(6253, 6253, 6255, 6254, 6256);
  AddTip(kSelectOne, L"选中查找列表中的当前对象");
  AddTip(kSelectAll, L"选中查找列表中的所有对象");
  CRect window;
  GetWindowRect(window);
  leastWidth_ = window.Width();
  // GrowList adds both amounts to the settings again, so they are zeroed first: a stored 40 stays
  // 40 and does not become 80.
  const int wider = std::exchange(g_findSettings.listWider, 0),
            higher = std::exchange(g_findSettings.listHigher, 0);
  window.right += wider;
  window.bottom += higher;
  MoveWindow(window);
  GrowList(wider, higher);
  // Hiding notes the frame's height, so this comes after the list has got its restored size.
  ShowResults(g_findSettings.lists != 0);
  Show();
  hasColumns_ = true;
  OnRestarted(false);
  return takesFocus;
}

void FindListDialog::OnListing() {
  UpdateData(TRUE);
  ShowResults(g_findSettings.lists != 0);
}

// The list takes what the dialog gains.
void FindListDialog::OnSizing(UINT edge, RECT* wanted) {
  CFindAndReplaceDlg::OnSizing(edge, wanted);
  CRect window;
  GetWindowRect(window);
  const CRect list = PlaceInParent(list_);
  // The width stops at the least one: with a least width of 400, a window of 420 and 380 wanted,
  // this is 400 - 420 = -20.
  const int wider = std::max<int>(wanted->right - wanted->left, leastWidth_) - window.Width();
  // The list limits the loss of height: at 150 pixels it can give up 50, so a change of -80
  // becomes -50.
  const int higher =
      std::max<int>(wanted->bottom - wanted->top - window.Height(), kLeastHeight - list.Height());
  // The change goes to the edge that is dragged, so the opposite edge stays in place even when a
  // limit cuts the change.
  const bool isLeft = edge == WMSZ_LEFT || edge == WMSZ_TOPLEFT || edge == WMSZ_BOTTOMLEFT;
  const bool isTop = edge == WMSZ_TOP || edge == WMSZ_TOPLEFT || edge == WMSZ_TOPRIGHT;
  (isLeft ? window.left : window.right) += isLeft ? -wider : wider;
  (isTop ? window.top : window.bottom) += isTop ? -higher : higher;
  *wanted = window;
  GrowList(wider, higher);
  // An empty list may mean that no search was started, so reading on needs rows.
  if (higher > 0 && !rows_.empty()) List(kMoreRows);
}

void FindListDialog::GrowList(int wider, int higher) {
  g_findSettings.listWider += wider;
  g_findSettings.listHigher += higher;
  // Measured before the loop, since the frame itself moves in it, and controls below are told by
  // its old bottom.
  const CRect frame = PlaceInParent(*GetDlgItem(kFrame));
  // Halves are subtracted, so rounding does not add up: from 100, two steps of 1 give 50 - 50 = 0
  // and 51 - 50 = 1.
  const int lower = (frame.Height() + higher) / 2 - frame.Height() / 2;  // keeps to the middle, step by step

  for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT)) {
    CRect place = PlaceInParent(*control);
    const int id = control->GetDlgCtrlID();
    if (id == kSelectOne || id == kSelectAll) place.OffsetRect(wider, lower);
    if (id == kResults || id == kFrame) place.bottom += higher;
    if (id == kResults || id == kFrame || id == kSettings) place.right += wider;
    if (place.top >= frame.bottom) place.OffsetRect(0, higher);
    control->MoveWindow(place);
  }
  list_.SetColumnWidth(2, list_.GetColumnWidth(2) + wider);
}

void FindListDialog::OnRestarted(bool whileChanging) {
  if (!hasColumns_) return;
  rows_.clear();
  list_.DeleteAllItems();
  shown_.reset();
  next_ = 0;
  isComplete_ = false;
  // While the user is still changing things, or with no text to look for, the list is only
  // emptied. NextHit can fill it later.
  if (!whileChanging && (!g_findSettings.usesFind || !find_.IsEmpty())) {
    StartSearch();
    List(kFirstRows);
  }
  EnableSelecting();
}

void FindListDialog::List(size_t count) {
  ApplyOptions();
  for (; count > 0 && !isComplete_; count--) {
    const auto found = search_.Next();
    // Once this is set, further calls add nothing until a restart or a replacement clears it.
    isComplete_ = !found;
    if (!found) break;
    const CString layout = LayoutOf(found->entity);
    const int row = list_.InsertItem(list_.GetItemCount(), layout == L"Model" ? L"模型" : layout);
    list_.SetItemText(row, 1, found->kind);
    list_.SetItemText(row, 2, found->whole);
    // The index in rows_ equals the row number in the list, and Here() is the place from which the
    // search can go on behind this hit.
    rows_.push_back({*found, search_.Here()});
  }
  EnableSelecting();
}

LRESULT FindListDialog::OnMoreWanted(WPARAM, LPARAM) {
  if (!rows_.empty()) List(kMoreRows);
  return 0;
}

void FindListDialog::RemoveRow(size_t index) {
  rows_.erase(rows_.begin() + static_cast<std::ptrdiff_t>(index));
  list_.DeleteItem(static_cast<int>(index));
}

void FindListDialog::EnableSelecting() {
  EnableItems({kSelectOne, kSelectAll}, !rows_.empty());
}

void FindListDialog::MarkRow() {
  // An index of -1 addresses all items, so the former selection goes even when no hit is shown.
  list_.SetItemState(-1, 0, LVIS_SELECTED);
  if (!shown_) return;
  const int row = static_cast<int>(*shown_);
  list_.SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
  // OnDoubleClick and OnSelectOne take their row from this mark.
  list_.SetSelectionMark(row);
  list_.EnsureVisible(row, FALSE);
}

// Behind the last row the first one comes again, unless there is none.
std::optional<FoundText> FindListDialog::NextHit() {
  if (next_ >= rows_.size()) List(rows_.empty() ? kFirstRows : kMoreRows);
  if (next_ >= rows_.size() && !rows_.empty()) {
    next_ = 0;
    if (g_findSettings.lists) replaced_ = 0;  // else the summary tells them first
  }
  shown_.reset();
  if (next_ < rows_.size()) {
    // With two replaced and next_ at 3 this gives 5, and FindNext then counts this hit as the
    // sixth.
    found_ = replaced_ + static_cast<int>(next_);  // the hits before this one; those replaced left the list
    shown_ = next_++;
  }
  if (next_ == rows_.size()) List(kMoreRows);  // tells whether this was the last one
  MarkRow();
  return shown_ ? std::optional(rows_[*shown_].found) : std::nullopt;
}

void FindListDialog::GoToHit() {
  search_.GoTo(shown_ ? rows_[*shown_].behind : TextSearch::Mark());
}

// What follows is listed anew, since it moved with the text. Earlier rows go when they show the same place of
// a block's text, or one behind it.
bool FindListDialog::ReplaceHit(const CString& by) {
  if (!shown_) return false;
  GoToHit();
  const bool isReplaced = search_.Replace(*current_, by);
  if (!isReplaced) {
    // The search returns behind the last row, or the next page would list rows a second time.
    search_.GoTo(rows_.back().behind);
    return false;
  }
  // This is a copy, since the row itself is removed before the others are compared with it.
  const Row replaced = rows_[*shown_];
  while (rows_.size() > *shown_) RemoveRow(rows_.size() - 1);
  // Going backwards, a removal does not shift the rows that are still to be tested.
  for (size_t i = rows_.size(); i-- > 0;) {
    const Row& row = rows_[i];
    const bool isSamePlace =
        row.behind.entity == replaced.behind.entity && row.behind.place == replaced.behind.place;
    const TTextPosition &a = row.found.position, &b = replaced.found.position;
    // Positions are ordered by subText first, then by character: (0, 7) comes before (1, 2).
    const bool isBefore = a.subText < b.subText || (a.subText == b.subText && a.character < b.character);
    if (row.found.holder == replaced.found.holder && !isSamePlace && !isBefore) RemoveRow(i);
  }
  // The first row that is listed anew becomes the next hit.
  next_ = rows_.size();
  shown_.reset();
  isComplete_ = false;
  List(kFirstRows);
  return true;
}

// Without the list to look at, the summary tells that the last hit is reached.
void FindListDialog::AfterFind() {
  if (g_findSettings.lists || !isComplete_ || next_ < rows_.size()) return;
  ShowSummary(found_, replaced_);
  // After 7 found and 2 replaced, found_ becomes 5, which is the number of rows left.
  found_ -= std::exchange(replaced_, 0);
}

void FindListDialog::OnDoubleClick(NMHDR*, LRESULT*) {
  const int row = list_.GetSelectionMark();
  if (row < 0 || row >= static_cast<int>(rows_.size())) return;
  shown_ = row;
  next_ = *shown_ + 1;
  current_ = rows_[*shown_].found;
  // This is the number that NextHit and FindNext give together: those replaced, the rows before,
  // and this one.
  found_ = replaced_ + row + 1;
  acedRedraw(nullptr, 1);
  MarkRow();
  ShowFoundText(*current_, g_findSettings.zooms != 0, *this);
  EnableReplacing();
  acedUpdateDisplay();
}

void FindListDialog::OnSelectOne() {
  const int row = list_.GetSelectionMark();
  // Without a marked row the index is -1 and nothing is selected, but the dialog closes all the
  // same.
  if (row >= 0 && row < static_cast<int>(rows_.size())) SetFirstSelection({rows_[row].found.entity});
  OnCancel();
}

// Those that are not listed yet as well.
void FindListDialog::OnSelectAll() {
  wchar_t current[256] = L"";
  GetSysVarString(L"CTAB", current);
  EntityIds entities;
  bool hasOthers = false;
  auto add = [&, last = AcDbObjectId()](const FoundText& found) mutable {
    if (found.entity == last) return;  // the hits of an entity follow each other
    last = found.entity;
    const bool isHere = LayoutOf(last) == current;
    // Only entities of the current layout are selected; for others it is just noted that there are
    // some.
    if (isHere) entities.push_back(last);
    hasOthers |= !isHere;
  };
  for (const Row& row : rows_) add(row.found);
  // The remaining hits come from search_, which goes on behind the listed rows and needs the
  // parser's options again.
  ApplyOptions();
  while (const auto found = search_.Next()) add(*found);
  SetFirstSelection(entities);
  if (hasOthers) acedPostCommand(L"re\n");
  OnCancel();
}

// A text that is wider than its cell shows as a tip.
BOOL FindListDialog::PreTranslateMessage(MSG* message) {
  if (message->message == WM_MOUSEMOVE && message->hwnd == &list_) {
    LVHITTESTINFO hit = {};
    hit.pt = {GET_X_LPARAM(message->lParam), GET_Y_LPARAM(message->lParam)};
    CString text;
    if (list_.SubItemHitTest(&hit) >= 0) {
      CRect cell;
      list_.GetSubItemRect(hit.iItem, hit.iSubItem, LVIR_LABEL, cell);
      text = list_.GetItemText(hit.iItem, hit.iSubItem);
      CClientDC dc(&list_);
      // The width depends on the font, so the text is measured in that of the list.
      dc.SelectObject(list_.GetFont());
      if (dc.GetTextExtent(text).cx <= cell.Width()) text.Empty();
    }
    // The tip is set when its text changes, not at each move of the mouse.
    if (text != tip_) AddTip(kResults, tip_ = text);
  }
  return CFindAndReplaceDlg::PreTranslateMessage(message);
}

void TRepFindModel() {
  const ModuleResources resources;
  // The object lasts for one run, so what is to be kept has to be in g_findSettings or in the
  // files when it closes.
  FindListDialog(MainFrame()).DoModal();
}
