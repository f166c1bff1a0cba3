// TSearchAnnot: a small list of all review notes beside the drawing, to find, show and hide them.
#include <algorithm>
#include <memory>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/sheets.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "annotate/review/note_rows.h"
#include "platform/host/editor/documents.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

namespace {

// Lists the review notes in a modeless dialog that lives in a global pointer from TSearchAnnot
// until its window is destroyed. OnInitDialog builds the columns and fills list and rows_
// together, so a list index also finds the note in rows_; this must hold for everything that adds
// or removes rows. The buttons and a double click lead to LocateNote, which zooms to the selected
// note and highlights it. The context menu sends its commands to OnMenuCommand, and Show then
// changes the note, its status text and its entry in rows_ together.
class CSearchAnnotateDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CSearchAnnotateDlg)
 public:
  CSearchAnnotateDlg() : CModelessDialog(57201) {}

 protected:
  BOOL OnInitDialog() override;
  void PostNcDestroy() override;
  void OnClose() { DestroyWindow(); }
  void OnDestroy();
  void OnOK() override {}  // Enter has nothing to close here
  void OnCancel() override { DestroyWindow(); }
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  // From row 0, or with nothing selected, this gives row 0; OnNext likewise stops at the last row
  // and begins at row 0 when nothing is selected.
  void OnPrevious() { GoTo(std::max(GetSelectedItem(List()), 1) - 1); }
  void OnNext() { GoTo(std::min(GetSelectedItem(List()) + 1, List().GetItemCount() - 1)); }
  void OnListClick(NMHDR*, LRESULT*);
  void OnListDblClk(NMHDR*, LRESULT*) { LocateNote(); }
  void OnListRClick(NMHDR*, LRESULT*);
  void OnListCustomDraw(NMHDR* question, LRESULT* result);
  void OnMenuCommand(UINT id);
  DECLARE_MESSAGE_MAP()

 private:
  // The values must stay consecutive, as the message map takes them as one range from kShow to
  // kHideAll.
  enum Menu : UINT { kShow = 1000, kHide, kShowAll, kHideAll };
  struct Row {
    AcDbObjectId note;
    bool hidden;
  };
  // GetDlgItem may return a temporary wrapper, so the list is fetched anew at each use and not
  // kept in a member.
  CListCtrl& List() const { return static_cast<CListCtrl&>(*GetDlgItem(52202)); }
  void FillNoteList();
  void GoTo(int row);
  void LocateNote();
  void Show(int row, bool visible);

  TPickEntSet notes_;
  std::vector<Row> rows_;
};

std::unique_ptr<CSearchAnnotateDlg> g_pSearchAnnotateDlg;

}  // namespace

IMPLEMENT_DYNAMIC(CSearchAnnotateDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CSearchAnnotateDlg, CModelessDialog)
ON_WM_CLOSE()
ON_WM_DESTROY()
ON_WM_CTLCOLOR()
ON_BN_CLICKED(1499, &CSearchAnnotateDlg::OnPrevious)
ON_BN_CLICKED(1500, &CSearchAnnotateDlg::OnNext)
ON_NOTIFY(NM_CLICK, 52202, &CSearchAnnotateDlg::OnListClick)
ON_NOTIFY(NM_DBLCLK, 52202, &CSearchAnnotateDlg::OnListDblClk)
ON_NOTIFY(NM_RCLICK, 52202, &CSearchAnnotateDlg::OnListRClick)
ON_NOTIFY(NM_CUSTOMDRAW, 52202, &CSearchAnnotateDlg::OnListCustomDraw)
ON_COMMAND_RANGE(kShow, kHideAll, &CSearchAnnotateDlg::OnMenuCommand)
END_MESSAGE_MAP()

void TSearchAnnot() {
  // One dialog at a time: while it is open, the command does nothing.
  if (g_pSearchAnnotateDlg) return;
  const ModuleResources resources;
  g_pSearchAnnotateDlg = std::make_unique<CSearchAnnotateDlg>();
  if (g_pSearchAnnotateDlg->Create(57201, acedGetAcadFrame()))
    g_pSearchAnnotateDlg->ShowWindow(SW_SHOW);
  else
    g_pSearchAnnotateDlg.reset();
}

// This is the last message of the window, and the reset deletes the dialog itself, so no member
// may be used after it. It also lets TSearchAnnot open a new one.
void CSearchAnnotateDlg::PostNcDestroy() {
  g_pSearchAnnotateDlg.reset();
}

void CSearchAnnotateDlg::OnDestroy() {
  // Done while notes_ still exists; otherwise the note located last would stay highlighted after
  // the dialog has gone.
  notes_.Unhighlight();
  CModelessDialog::OnDestroy();
}

BOOL CSearchAnnotateDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  CListCtrl& list = List();
  list.SetExtendedStyle(list.GetExtendedStyle() | LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT);
  CRect area;
  list.GetClientRect(&area);
  // Taken off before the shares are computed, so that the three columns, whose shares add up to 1,
  // fit without a horizontal scroll bar.
  area.right -= 4;  // the border
  static constexpr struct {
    const wchar_t* heading;
    double share;
  } columns[] = {{L"序号", 0.25}, {L"批注", 0.5}, {L"当前状态", 0.25}};
  for (int i = 0; i < 3; i++)
    list.InsertColumn(i, columns[i].heading, LVCFMT_LEFT, static_cast<int>(area.Width() * columns[i].share));
  FillNoteList();
  return TRUE;
}

void CSearchAnnotateDlg::FillNoteList() {
  notes_ = AllReviewNotes();
  for (int i = 0; i < notes_.Length(); i++) {
    const ObjectGuard<TDbSymbModi> note(notes_[i], AcDb::kForRead);
    // A note that cannot be opened gets no row but keeps its number: if the second of three fails,
    // the rows show 1 and 3. The number is therefore not always the row index plus one.
    if (!note) continue;
    const bool hidden = note->visibility() == AcDb::kInvisible;
    const CString number = Formatted(L"%d", i + 1);
    const int row = List().InsertItem(List().GetItemCount(), number);
    List().SetItemText(row, 1, note->GetIsShowEdition() ? note->GetEditionText() : CString());
    List().SetItemText(row, 2, hidden ? L"隐藏" : L"显示");
    rows_.push_back({notes_[i], hidden});
  }
}

HBRUSH CSearchAnnotateDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  // The base class comes first, as it may set colours of its own in the device context.
  const HBRUSH brush = CModelessDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == 1514) dc->SetTextColor(RGB(30, 144, 255));
  return brush;
}

// The list asks in stages. CDRF_NOTIFYITEMDRAW has the same value as CDRF_NOTIFYSUBITEMDRAW, so
// one answer asks first for the items and then for their cells; the colour is set at the cell
// stage.
void CSearchAnnotateDlg::OnListCustomDraw(NMHDR* question, LRESULT* result) {
  auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(question);
  *result = CDRF_NOTIFYITEMDRAW;
  if (!(draw.nmcd.dwDrawStage & CDDS_SUBITEM)) return;
  const size_t row = draw.nmcd.dwItemSpec;
  // Hidden notes have a grey text in column 1. The other cells are set back to black explicitly,
  // because the colour would otherwise carry over from the cell drawn before.
  draw.clrText = draw.iSubItem == 1 && row < rows_.size() && rows_[row].hidden ? RGB(192, 192, 192) : 0;
  *result = CDRF_DODEFAULT;
}

void CSearchAnnotateDlg::OnListClick(NMHDR*, LRESULT*) {
  const int row = GetSelectedItem(List());
  CString tip;
  // The number is read from column 0, not computed from the row, so it agrees with the list even
  // where numbers are left out.
  if (row >= 0) tip.Format(L"第%d条：\r\n", _wtoi(List().GetItemText(row, 0)));
  AddTip(52202, row >= 0 ? tip + List().GetItemText(row, 1) : tip);
}

void CSearchAnnotateDlg::GoTo(int row) {
  SelectRow(List(), row);
  LocateNote();
}

void CSearchAnnotateDlg::LocateNote() {
  const int row = GetSelectedItem(List());
  if (row < 0) return;
  const AcDbObjectId id = rows_[row].note;
  // All listed notes are cleared, since it is not recorded which one was highlighted last. This
  // happens before the checks below, so going to a hidden note still removes the old highlight.
  notes_.Unhighlight();
  const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
  // The zoom and the layout change act on the current drawing, while the dialog stays open when
  // the user goes to another one.
  if (!note || note->visibility() == AcDb::kInvisible || !IsInCurrentDrawing(id)) return;
  ZYGePoly2D outline;
  note->GetModiPoly(outline);
  TADSGePoint3d low, high;
  if (outline.GetExtend(low, high) != RTNORM) return;
  GoToLayoutOf(id);
  const TADSGePoint3d centre = outline.Center();
  // Each corner is pushed outwards by five times its distance from the centre. With an outline
  // from 0 to 100 and its centre at 50, the view goes from -250 to 350, six times the width.
  VekExport::ArxZoom(low + (low - centre) * 5, high + (high - centre) * 5);
  TEntitySet(id).Highlight();
}

void CSearchAnnotateDlg::OnListRClick(NMHDR*, LRESULT*) {
  CMenu menu;
  menu.CreatePopupMenu();
  menu.AppendMenu(MF_STRING, kShow, L"显示");
  menu.AppendMenu(MF_STRING, kHide, L"隐藏");
  menu.AppendMenu(MF_STRING, kShowAll, L"全部显示");
  menu.AppendMenu(MF_STRING, kHideAll, L"全部隐藏");
  POINT cursor;
  GetCursorPos(&cursor);
  menu.TrackPopupMenu(TPM_RIGHTBUTTON, cursor.x, cursor.y, this);
}

void CSearchAnnotateDlg::Show(int row, bool visible) {
  // The guard is empty if the note cannot be opened for writing; text and rows_ are then left
  // alone, so the list keeps telling the real state.
  const ObjectGuard<TDbSymbModi> note(rows_[row].note, AcDb::kForWrite);
  if (!note) return;  // on a locked layer it stays as it is
  note->setVisibility(visible ? AcDb::kVisible : AcDb::kInvisible);
  List().SetItemText(row, 2, visible ? L"显示" : L"隐藏");
  rows_[row].hidden = !visible;
}

void CSearchAnnotateDlg::OnMenuCommand(UINT id) {
  if (rows_.empty()) return;
  AcDbDatabase* const drawing = rows_[0].note.database();  // that of all notes listed
  if (!drawing) return;
  // A modeless dialog runs outside any command, so the drawing must be locked before its notes are
  // opened for writing.
  const AcAxDocLock lock(drawing);
  const bool visible = id == kShow || id == kShowAll;
  if (id == kShow || id == kHide) {
    if (const int row = GetSelectedItem(List()); row >= 0) Show(row, visible);
  } else {
    for (int row = 0; row < static_cast<int>(rows_.size()); row++) Show(row, visible);
    // Zooms to the whole drawing after all notes were changed; the command would act on the
    // current drawing, hence the check.
    if (IsInCurrentDrawing(rows_[0].note)) acedCommand(RTSTR, L"ZOOM", RTSTR, L"A", RTNONE);
  }
  // The grey of hidden notes comes from rows_ during drawing, so the list has to be drawn again.
  List().Invalidate();
}
