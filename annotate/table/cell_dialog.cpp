// Fields of dialogs 1016 and 1002.
#include "annotate/table/cell_dialog.h"

#include "annotate/frame/dialog_place.h"
#include "platform/windows/window/window_place.h"

namespace {

// Moves the look of cells, and for a single cell also its text, between a table and two dialogs.
// LoadFromCell fills look_ before the dialog opens, DoDataExchange carries it to the controls and
// back, and SaveToCell writes it to a table that the caller must have opened for writing. Loading
// pairs the cell's own style with what it would take from above. CCellDialog also fits its
// controls to the window's size and remembers its place.
enum Control : int { kText = 1015, kFirstLabel = 1333, kLastLabel = 1338 };

}  // namespace

IMPLEMENT_DYNAMIC(CCellPropDlg, LumCAcUiDialog)
IMPLEMENT_DYNAMIC(CCellDialog, CCharToolbarDlg)

// What a cell takes from the levels above where it holds nothing itself.
static TGridStyle LookAbove(const TDbSheet& table, int row, int column) {
  // Passed in place of the cell's own style, so that the lookup answers as if the cell set
  // nothing.
  const TGridStyle none;
  TGridStyle above;
  // Fields are single bits, so doubling visits 1, 2, 4 and so on, each looked up by itself.
  for (int field = 1; field < TGridStyle::kAllFields; field *= 2)
    above.CopyField(field, table.GetCellGridStyle(none, column, field));
  if (const int vertical = table.GetRow(row)->GetVerMode()) above.SetVerMode(vertical);
  // Colour 0 means by block and names no colour of its own, so the table's colour stands in.
  if (above.GetTextColor() == 0) above.SetTextColor(table.colorIndex());
  return above;
}

static void Load(TextLookFields& look, const TDbSheet& table, int row, int column) {
  const TGridStyle above = LookAbove(table, row, column);
  look.Load(table.ShownCell(row, column).GetGridStyle(), &above);
}

BEGIN_MESSAGE_MAP(CCellPropDlg, LumCAcUiDialog)
ON_BN_CLICKED(TextLookFields::kInheritWrap, &CCellPropDlg::OnInheritWrap)
END_MESSAGE_MAP()

void CCellPropDlg::LoadFromCell(const TDbSheet& table, int row, int column) {
  Load(look_, table, row, column);
}

void CCellPropDlg::ShareWithCell(const TDbSheet& table, int row, int column) {
  TextLookFields other;
  Load(other, table, row, column);
  look_.Share(other);
}

void CCellPropDlg::SaveToCell(TDbSheet& table, int row, int column) const {
  table.assertWriteEnabled();
  look_.Save(table.ShownCell(row, column).GetGridStyle());
}

void CCellPropDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  look_.Exchange(exchange);
}

BOOL CCellPropDlg::OnInitDialog() {
  // The base class runs DoDataExchange from its OnInitDialog, so the controls must be filled
  // before that.
  look_.Fill(*this);
  return LumCAcUiDialog::OnInitDialog();
}

BEGIN_MESSAGE_MAP(CCellDialog, CCharToolbarDlg)
ON_BN_CLICKED(TextLookFields::kInheritWrap, &CCellDialog::OnInheritWrap)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CCellDialog::CCellDialog(CWnd* parent) : CCharToolbarDlg(1002, parent) {
  m_nWordOneLine = 0;
  SetPersistency(FALSE);  // it keeps its place itself
}

void CCellDialog::LoadFromCell(const TDbSheet& table, int row, int column) {
  Load(look_, table, row, column);
  m_strText = table.ShownCell(row, column).GetText();
}

void CCellDialog::SaveToCell(TDbSheet& table, int row, int column) const {
  table.assertWriteEnabled();
  TGridCell& cell = table.ShownCell(row, column);
  look_.Save(cell.GetGridStyle());
  // Row heights are left to the caller; EditCellAtPoint calls MakeRoomForText afterwards.
  cell.SetText(m_strText);
}

void CCellDialog::DoDataExchange(CDataExchange* exchange) {
  CCharToolbarDlg::DoDataExchange(exchange);
  DDX_Text(exchange, kText, m_strText);
  look_.Exchange(exchange);
}

BOOL CCellDialog::OnInitDialog() {
  look_.Fill(*this);
  CCharToolbarDlg::OnInitDialog();
  CRect client;
  GetClientRect(client);
  // Set before the place is restored: if that resizes the window, OnSize can work out the
  // difference from this size.
  client_ = client.Size();
  RestoreDialogPlace(*this);
  m_pActiveCtrl = GetDlgItem(kText);
  return TRUE;
}

// The text grows with the window, and what is below it moves down.
void CCellDialog::OnSize(UINT type, int width, int height) {
  CCharToolbarDlg::OnSize(type, width, height);
  // Before OnInitDialog has recorded a size there is nothing to compare with, and a minimized
  // window would shrink the text to nothing.
  if (!client_ || type == SIZE_MINIMIZED) return;
  // From 400 x 300 to 450 x 320 the text gets 50 wider and 20 higher, and the controls below move
  // down by 20.
  const int wider = width - client_->cx, higher = height - client_->cy;
  client_ = CSize(width, height);
  CRect text = PlaceInParent(*GetDlgItem(kText));
  text.right += wider;
  text.bottom += higher;
  GetDlgItem(kText)->MoveWindow(text);
  const auto moveDown = [&](int id) {
    // Not every ID of the ranges needs to have a control.
    if (GetDlgItem(id)) MoveDlgItemBy(id, 0, higher);
  };
  for (int id = TextLookFields::kWrap; id <= TextLookFields::kHeight; id++) moveDown(id);
  for (int id = kFirstLabel; id <= kLastLabel; id++) moveDown(id);
  for (const int id : {IDOK, IDCANCEL}) moveDown(id);
}

void CCellDialog::OnGetMinMaxInfo(MINMAXINFO* limits) {
  limits->ptMinTrackSize = {370, 235};
}

void CCellDialog::OnDestroy() {
  SaveDialogPlace(*this);
  CCharToolbarDlg::OnDestroy();
}
