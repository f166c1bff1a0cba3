// TOutputAnno: drawn review notes as a table on the plan.
#include <array>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "annotate/review/note_rows.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// Lets the user pick review notes, arrange them in a list dialog and place them as a table on the
// plan. TOutputAnno runs the steps in turn: selection, dialog, corner, drawing. FillList turns the
// notes into rows, the user moves or deletes these, and OnOutput copies what the list then holds
// into output, from which DrawAnnotateTable fills its cells. Columns are known by position alone,
// so the headings, the texts in FillList and the widths of the table must keep one order.
constexpr int kColumns = 6;
using NoteRow = std::array<CString, kColumns>;

class CAnnotateOutput : public CModelessDialog {
  DECLARE_DYNAMIC(CAnnotateOutput)
 public:
  explicit CAnnotateOutput(const TPickEntSet& notes) : CModelessDialog(57000), notes_(notes) {}
  std::optional<std::vector<NoteRow>> output;  // the rows, when the user asked for the table

 protected:
  BOOL OnInitDialog() override;
  void MoveItemUp() { MoveSelectedRow(List(), RowMove::kUp); }
  void MoveItemDown() { MoveSelectedRow(List(), RowMove::kDown); }
  void MoveItemToTop() { MoveSelectedRow(List(), RowMove::kToTop); }
  void RemoveItem() { DeleteSelectedRow(List()); }
  void OnOutput();
  DECLARE_MESSAGE_MAP()

 private:
  // Works only while the window exists. GetDlgItem may return a temporary MFC wrapper, so the
  // reference must not be kept beyond the current message.
  CListCtrl& List() const { return static_cast<CListCtrl&>(*GetDlgItem(57006)); }
  void FillList();

  const TPickEntSet notes_;
};

}  // namespace

IMPLEMENT_DYNAMIC(CAnnotateOutput, CModelessDialog)
BEGIN_MESSAGE_MAP(CAnnotateOutput, CModelessDialog)
ON_BN_CLICKED(57001, &CAnnotateOutput::MoveItemUp)
ON_BN_CLICKED(57002, &CAnnotateOutput::MoveItemDown)
ON_BN_CLICKED(57003, &CAnnotateOutput::MoveItemToTop)
ON_BN_CLICKED(57004, &CAnnotateOutput::RemoveItem)
ON_BN_CLICKED(57005, &CAnnotateOutput::OnOutput)
END_MESSAGE_MAP()

BOOL CAnnotateOutput::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  CListCtrl& list = List();
  // Without full row select, only a click in the first column would select a row for the move and
  // delete buttons.
  list.SetExtendedStyle(LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT);
  static constexpr struct {
    const wchar_t* heading;
    int width;
  } columns[kColumns] = {{L"序号", 60},   {L"批注", 120},    {L"日期", 120},
                         {L"批注人", 60}, {L"所属类别", 60}, {L"图号", 60}};
  for (int i = 0; i < kColumns; i++) list.InsertColumn(i, columns[i].heading, LVCFMT_LEFT, columns[i].width);
  FillList();
  return TRUE;
}

void CAnnotateOutput::FillList() {
  for (const AcDbObjectId id : notes_.AsIdArray()) {
    const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
    // Left out before a number is given, so the numbers have no gaps: notes of kinds 1, 0, 1 give
    // rows 1 and 2.
    if (!note || note->GetCommentKind() != 1) continue;
    const CString number = Formatted(L"%d", List().GetItemCount() + 1);
    const int row = List().InsertItem(List().GetItemCount(), number);
    int column = 1;
    for (const CString& text : {note->GetEditionText(), note->GetTimeText(), note->GetNameText(),
                                note->GetTypeText(), note->GetDrawingNoText()})
      List().SetItemText(row, column++, text);
  }
}

void CAnnotateOutput::OnOutput() {
  // From here on output is set, even for an emptied list: zero rows then give a table with its
  // heading row alone. The cells come from the list, since the notes know nothing of the user's
  // order and deletions.
  output.emplace(List().GetItemCount());
  for (int row = 0; row < List().GetItemCount(); row++)
    for (int column = 0; column < kColumns; column++)
      (*output)[row][column] = List().GetItemText(row, column);
  OnOK();
}

// Sizes on paper. Only rows whose texts wrap are higher than the others.
static std::unique_ptr<TDbSheet> DrawAnnotateTable(const std::vector<NoteRow>& rows) {
  auto table = std::make_unique<TDbSheet>();
  table->SetTitleHeight(0, kPaper);
  table->SetRotation(UcsAngleToWcs(0));
  table->setLayer(InitLayer(table->GetDefaultLayer(), 1));
  table->InitSheet(static_cast<int>(rows.size()) + 1, kColumns, 5, 6);
  static constexpr double widths[kColumns] = {12, 35, 34, 18, 16, 18};
  for (int column = 0; column < kColumns; column++) table->GetColumn(column)->SetWidth(widths[column]);

  TGridStyle style;
  style.SetOverrideAll(1);
  style.SetHorMode(1);
  style.SetVerMode(2);
  style.SetTextHeight(3);
  style.SetTextStyleId(InitTextStyle(L"_VEK_TAB"));
  const NoteRow heads = {L"序号", L"内容", L"日期", L"作者", L"所属类别", L"图号"};
  for (int row = 0; row < table->GetRowNum(); row++) {
    for (int column = 0; column < kColumns; column++) {
      TGridCell& cell = *(*table)(row, column);
      cell.SetGridStyle(style);
      // Row 0 holds the headings, so the notes are shifted by one: two notes make three rows, and
      // row 2 shows rows[1].
      cell.SetText(row == 0 ? heads[column] : rows[row - 1][column]);
    }
    table->GetRow(row)->SetRowHeightStyle(TSheetRow::kAtLeast);
  }
  // Heights are calculated while the rows are at kAtLeast, so the loop that changes their style
  // has to come after.
  table->CalculateRowHeight(0, table->GetRowNum() - 1);
  for (int row = 0; row < table->GetRowNum(); row++)
    table->GetRow(row)->SetRowHeightStyle(TSheetRow::kInherit);
  table->m_nRowHeightStyle = TSheetRow::kFree;
  return table;
}

// The upper left corner, with a rubber band from a reference point when the user gives one.
static bool AskForCorner(TADSGePoint3d& corner) {
  std::optional<TADSGePoint3d> reference;
  for (;;) {
    // The keyword holds for the next input call only, so it is set again in each round. With no
    // flags, Enter is accepted and ends the request, as the prompt offers.
    acedInitGet(0, L"R");
    const int answer = acedGetPoint(reference ? static_cast<const double*>(*reference) : nullptr,
                                    L"\n左上角点或 [参考点(R)]<退出>:", corner);
    if (answer != RTKWORD) return answer == RTNORM;
    if (acedGetPoint(nullptr, L"\n参考点:", reference.emplace()) != RTNORM) return false;
  }
}

void TOutputAnno() {
  TPickEntSet notes;
  wchar_t letter = 0;
  const int answer =
      SelectEntities(L"选择要输出的批注[全部(S)]<退出>：", notes, ReviewNoteFilter(), L"S", letter);
  if (answer == RTKWORD)
    notes = ListedReviewNotes();
  else if (answer != RTNORM)
    return;
  CAnnotateOutput dialog(notes);
  {
    const ModuleResources resources;
    dialog.DoModal();
  }
  if (!dialog.output) return;
  TADSGePoint3d corner;
  if (!AskForCorner(corner)) return;
  auto table = DrawAnnotateTable(*dialog.output);
  corner = UcsToWcs(corner);
  // Zeroed after the conversion: in a user system raised by 100, a corner at z 0 becomes z 100 in
  // world coordinates.
  corner.z = 0;
  table->SetLocation(corner);
  // Once added, the table belongs to the drawing and the pointer lets go; after a null id the
  // pointer still owns the table and deletes it.
  if (!VekExport::AddToCurrentSpace(table.get()).isNull()) table.release();
}
