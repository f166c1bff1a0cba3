// Fields of dialog 1507.
#include "annotate/table/split_cell_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"

namespace {

// Asks for row and column counts and closes on OK when they suit the cell. CountIn turns field
// text into a number for both the arrows and OnOK. OnOK stores the counts first, because WhyNot
// judges the stored members; a message from it keeps the dialog open.
enum Control : int { kRows = 1508, kOk, kCancel, kColumnSpin = 1512, kRowSpin, kColumns };

}  // namespace

IMPLEMENT_DYNAMIC(CSplitCellDlg, LumCAcUiDialog)

BEGIN_MESSAGE_MAP(CSplitCellDlg, LumCAcUiDialog)
ON_NOTIFY(UDN_DELTAPOS, kColumnSpin, &CSplitCellDlg::OnStep)
ON_NOTIFY(UDN_DELTAPOS, kRowSpin, &CSplitCellDlg::OnStep)
ON_BN_CLICKED(kOk, &CSplitCellDlg::OnOK)
ON_BN_CLICKED(kCancel, &CSplitCellDlg::OnCancel)
END_MESSAGE_MAP()

// 0: no whole number above zero.
static int CountIn(const CString& text) {
  // Capped while still a double, since casting one beyond int's range is undefined.
  constexpr double kMost = 10000;
  return static_cast<int>(std::min(ReadNumber(text, NumberKind::kCount).value_or(0), kMost));
}

BOOL CSplitCellDlg::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  for (const int id : {kRows, kColumns}) GetDlgItem(id)->SetWindowText(L"1");
  return TRUE;
}

void CSplitCellDlg::OnStep(NMHDR* header, LRESULT* result) {
  CWnd& edit = *GetDlgItem(header->idFrom == kRowSpin ? kRows : kColumns);
  // The proposed change of the upper arrow is -1.
  const int step = reinterpret_cast<NMUPDOWN*>(header)->iDelta < 0 ? 1 : -1;
  CString text;
  // Unreadable text counts as 1 before the step, so up gives 2 and down leaves 1.
  text.Format(L"%d", std::max(std::max(CountIn(edit.GetWindowTextW()), 1) + step, 1));
  edit.SetWindowText(text);
  *result = 1;
}

CString CSplitCellDlg::WhyNot() const {
  CString message;
  // Zero is ruled out first because m_rows is a divisor below. With rowsOfCell_ 6, 3 rows pass, 4
  // do not divide it and 7 are too many.
  if (m_columns == 0 || m_rows == 0)
    message = L"请输入>0的整数！";
  else if (rowsOfCell_ > 1 && m_rows > rowsOfCell_)
    message.Format(L"行数必须介于1和%d之间！", rowsOfCell_);
  else if (rowsOfCell_ > 1 && rowsOfCell_ % m_rows != 0)
    message.Format(L"行数必须是%d的约数！", rowsOfCell_);
  return message;
}

void CSplitCellDlg::OnOK() {
  m_columns = CountIn(GetDlgItem(kColumns)->GetWindowTextW());
  m_rows = CountIn(GetDlgItem(kRows)->GetWindowTextW());
  if (const CString message = WhyNot(); !message.IsEmpty())
    Tell(*this, message, MB_ICONEXCLAMATION);
  else
    LumCAcUiDialog::OnOK();
}
