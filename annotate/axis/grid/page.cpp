// Every change of the list shows at once in the table, the line, the totals and the preview.
#include "annotate/axis/grid/page.h"

#include <algorithm>

#include "annotate/axis/grid/picked_sizes.h"
#include "annotate/frame/controls/typed_number.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

// Edits one list of bays through several controls that must agree. Each way of input changes
// GetCurList() and then refreshes the others: ListChanged rewrites everything from the list, while
// OnTableChanged leaves the table alone. Typed and picked sizes both go through ReadLine, presets
// through AddBay directly. Derived pages supply the list, the angle and the pieces of the grid;
// DrawToDrawing adds those pieces to the drawing, lets the user place them and saves the grid if
// that succeeds.
IMPLEMENT_DYNAMIC(CAxisBasePage, CAcUiTabChildDialog)

namespace {

enum Control {
  kPresets = 1088,
  kLine = 1093,
  kClear = 1094,
  kTable = 1095,
  kAngle = 1097,
  kSpin = 1106,
  kFirstTotal = 1113,  // of the dialog around the page
  kSecondTotal = 1114,
  kPick = 6238,
};

}  // namespace

BEGIN_MESSAGE_MAP(CAxisBasePage, CAcUiTabChildDialog)
ON_CONTROL(kWordEnded, kLine, &CAxisBasePage::ReadLine)
ON_EN_KILLFOCUS(kLine, &CAxisBasePage::OnLineLeft)
ON_EN_CHANGE(kAngle, &CAxisBasePage::OnAngleChanged)
ON_EN_KILLFOCUS(kAngle, &CAxisBasePage::OnAngleLeft)
ON_CONTROL(kWordEnded, kAngle, &CAxisBasePage::OnAngleLeft)
ON_LBN_SELCHANGE(kPresets, &CAxisBasePage::OnPreset)
ON_LBN_DBLCLK(kPresets, &CAxisBasePage::OnPreset)
ON_BN_CLICKED(kClear, &CAxisBasePage::OnClearList)
ON_BN_CLICKED(kPick, &CAxisBasePage::OnPick)
ON_MESSAGE(kTableChanged, &CAxisBasePage::OnTableChanged)
END_MESSAGE_MAP()

void CAxisBasePage::DoDataExchange(CDataExchange* exchange) {
  CAcUiTabChildDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPresets, presets_);
  DDX_Control(exchange, kLine, line_);
  DDX_Control(exchange, kAngle, angle_);
  DDX_Control(exchange, kSpin, spin_);
}

BOOL CAxisBasePage::OnInitDialog() {
  CAcUiTabChildDialog::OnInitDialog();
  spin_.SetBuddy(&angle_);
  FillPresetList();
  InitGrid();
  preview_.SubclassDlgItem(previewId_, this);
  if (!preview_.init(1)) return FALSE;
  ShowAngle();
  ShowPreview();
  return TRUE;
}

void CAxisBasePage::InitGrid() {
  table_.AppendCol(L"轴间距", sizeColumn_).hasCombo = true;
  table_.AppendCol(L"个数").hasCombo = true;
  table_.SetColFixPos(true);
  table_.SetColFixLength(true);
  table_.TakePlaceOf(*GetDlgItem(kTable));
  table_.FitLastCol();
}

void CAxisBasePage::FillPresetList() {
  // Emptied first, so that a page can call this again when its list changes between lengths and
  // angles.
  presets_.ResetContent();
  if (EditsAngles())
    for (const wchar_t* angle : kUsualAngles) presets_.AddString(angle);
  else
    for (const CString& spacing : UsualSpacings()) presets_.AddString(spacing);
}

void CAxisBasePage::UpdateTotals() {
  const auto [first, second] = TotalTexts();
  GetMainDialog()->SetDlgItemText(kFirstTotal, first);
  GetMainDialog()->SetDlgItemText(kSecondTotal, second);
}

void CAxisBasePage::TypeOn() {
  const int end = line_.GetWindowTextLength();
  line_.SetFocus();
  line_.SetSel(end, end);
}

// Six digits, so that whole degrees and millimetres show as such.
static CString SixDigits(double value) {
  CString whole = Formatted(L"%.0f", value);
  // The digits before the point are taken off the six: 22.25 has two, so the format is %.4f and
  // the text 22.25 once its zeros are gone. The lower bound of 0 keeps the format valid for longer
  // numbers.
  whole.Format(L"%%.%df", std::max(0, 6 - whole.GetLength()));
  return ShortNumber(whole, value);
}

void CAxisBasePage::FillGridFromList() {
  table_.Clear();
  for (const auto& bay : GetCurList()) {
    const int row = table_.GetRowNum();
    const CString count = Formatted(L"%d", bay.count);
    table_.AppendRow();
    table_.SetText(row, 0, EditsAngles() ? SixDigits(bay.size) : ShortLength(1, bay.size));
    table_.SetText(row, 1, count);
  }
}

void CAxisBasePage::FillTextFromGrid() {
  TWCString line;
  for (const auto& bay : table_.Bays()) {
    // A single bay is written without its count, so 3*3000 and 1*3600 read "3*3000 3600 ".
    // ReadLine takes a missing count as 1.
    if (bay.count > 1) line << bay.count << L"*";
    line << bay.size << L" ";
  }
  line_.SetWindowText(line);
  // OnLineLeft compares with this to tell whether the user has typed anything since.
  knownLine_ = line;
}

void CAxisBasePage::ShowList() {
  // The table must be filled first, because the line is built from the bays of the table and not
  // from the list.
  FillGridFromList();
  FillTextFromGrid();
}

void CAxisBasePage::ListChanged() {
  UpdateTotals();
  ShowList();
  ShowPreview();
}

void CAxisBasePage::ShowAngle() {
  angle_.SetWindowText(AngleText());
}

bool CAxisBasePage::AddBay(const TCountAndSize& bay) {
  auto& bays = GetCurList();
  // Tested before the bay is added, so a refused one leaves the list as it was. Lengths have no
  // such limit.
  if (EditsAngles() && !FitsInOneTurn(this, TotalOf(bays) + bay.count * bay.size)) return false;
  bays.push_back(bay);
  return true;
}

void CAxisBasePage::ReadLine() {
  const CString line = PlainSigns(line_.GetWindowTextW());
  // Emptied before the loop, because AddBay counts what is already in the list towards the full
  // turn.
  GetCurList().clear();
  int at = 0;
  for (CString word; !(word = line.Tokenize(L" \t,", at)).IsEmpty();) {
    // In 3*3000 the star is at 1, which gives count 3 and size 3000. Without a star Find returns
    // -1, so Mid(0) takes the whole word as the size.
    const int star = word.Find(L'*');
    const auto size = ReadNumber(word.Mid(star + 1), NumberKind::kPositive);
    const auto count = ReadNumber(star < 0 ? CString(L"1") : word.Left(star), NumberKind::kCount);
    // The count is capped before the cast, since a double too large for an int must not be
    // converted. The cap is still above the limit of IsSensible, so such a count is refused.
    const TCountAndSize bay{size.value_or(0), static_cast<int>(std::min(count.value_or(0), 1e6))};
    if (bay.count < 1 || bay.size < VekGeLib::DistanceTolerance || !IsSensible(bay)) {
      SayNoBay(this);
      // The bays before the bad word stay, and ListChanged rewrites the line without the rest.
      break;
    }
    if (!AddBay(bay)) break;
  }
  ListChanged();
}

void CAxisBasePage::OnLineLeft() {
  if (line_.GetWindowTextW() != knownLine_) ReadLine();
}

LRESULT CAxisBasePage::OnTableChanged(WPARAM, LPARAM) {
  // ListChanged is not used here, as it would clear and refill the very table that is being
  // edited.
  GetCurList() = table_.Bays();
  UpdateTotals();
  ShowPreview();
  FillTextFromGrid();
  return 0;
}

void CAxisBasePage::OnPreset() {
  CString size;
  presets_.GetText(presets_.GetCurSel(), size);
  if (!AddBay({_wtof(size), 1})) return;
  ListChanged();
  TypeOn();
}

void CAxisBasePage::OnClearList() {
  GetCurList().clear();
  ListChanged();
  TypeOn();
}

// A field whose text is that of the present angle has nothing new to say; the text may be rounded.
void CAxisBasePage::OnAngleChanged() {
  if (const CString text = angle_.GetWindowTextW(); text != AngleText())
    TakeAngle(_wtof(PlainSigns(text))), ShowPreview();
}

void CAxisBasePage::OnAngleLeft() {
  // The number is taken over first, then the field is rewritten. If TakeAngle found it useless,
  // the present angle comes back. This waits until the field is left, so that it does not disturb
  // the typing.
  OnAngleChanged();
  ShowAngle();
}

// The picked sizes take the place of the words that are selected in the line, else they come last.
void CAxisBasePage::OnPick() {
  GetMainDialog()->BeginEditorCommand();
  const auto sizes = PickSizes(EditsAngles());
  // The picking needs the editor, so it stands between the two calls that hand control over and
  // take it back.
  GetMainDialog()->CompleteEditorCommand();
  int start = 0, end = 0;
  // Read before TypeOn, which moves the caret and would lose the selection.
  line_.GetSel(start, end);
  line_.SetFocus();
  if (start == end) TypeOn();
  if (sizes.empty()) return;

  CString words;
  for (const double size : sizes) words += (words.IsEmpty() ? L"" : L" ") + ShortNumber(L"%lf", size);
  const CString line = line_.GetWindowTextW();
  // Without a selection the words go to the end, behind the blank that FillTextFromGrid leaves
  // after each size. A partial selection grows to whole words: with only "60" of 3600 selected,
  // all of 3600 is replaced.
  if (start == end) {
    start = end = line.GetLength();
  } else {
    while (start > 0 && line[start - 1] != L' ') start--;
    if (line[start] == L' ') start++;
    while (end < line.GetLength() && line[end] != L' ') end++;
  }
  line_.SetSel(start, end);
  line_.ReplaceSel(words);
  // Reading the whole line again puts picked sizes through the same checks as typed ones.
  ReadLine();
  TypeOn();
}

// A cross marks the point by which the grid is placed.
void CAxisBasePage::ShowPreview() {
  GridPieces pieces = BuildGrid(true);
  // Measured before the cross is added, so that its size follows from the grid alone: a height of
  // 10000 gives arms of 300 in x and y.
  const AcDbExtents extents = ExtentsOf(pieces);
  const double arm = 0.03 * (extents.maxPoint().y - extents.minPoint().y);
  if (!pieces.empty())
    for (const AcGeVector3d& to : {AcGeVector3d(arm, arm), AcGeVector3d(-arm, arm)})
      pieces.push_back(std::make_unique<AcDbLine>(BasePoint() + to, BasePoint() - to));
  preview_.Show(std::move(pieces), 1.1);
}

int CAxisBasePage::DrawToDrawing() {
  TPickEntSet axes = AddToDrawing(BuildGrid(false));
  if (axes.Length() == 0) return RTNONE;  // nothing to place: the user goes on in the dialog
  // The axes are already in the drawing while the user drags them, so every result but RTNORM has
  // to delete them again.
  const int result = Place(axes);
  if (result == RTNORM)
    SaveToFile();
  else
    axes.Delete();
  return result;
}

void CAxisBasePage::Restore() {
  LoadFromFile();
  ListChanged();
  // ListChanged does not touch the angle field, so it is refreshed separately.
  ShowAngle();
  TypeOn();
}
