// Floors are added, sorted and numbered.
#include "annotate/symbol/elevation/floor_table_dialog.h"

#include <algorithm>

#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

namespace {

// Edits floor heights in a grid with the highest on top, while floors_ runs from the lowest up;
// OnInitDialog and OnOK turn the order round. SetFloors has to come before the dialog opens. The
// grid posts a message after changes and focus moves, and the dialog answers by sorting once the
// grid no longer has the keys. Only OnOK writes the edited heights back to floors_, so cancelling
// leaves them as they were.
enum Control : int {
  kGrid = 1136,
  kFloorCount = 1137,
  kFloorHeight = 1139,
  kAdd = 1140,
  kClear = 1141,
  kNumbering = 1142,
  kStartFloor = 1143,
  kGridChanged = WM_USER + 1,
};

}  // namespace

// FloorHeight compares the chosen text with this entry and then asks the drawing instead of
// reading a number.
static constexpr wchar_t kDrawingsHeight[] = L"当前层高";

// What the user chose last, as long as the module is loaded.
static struct { CString floorHeight = kDrawingsHeight, floorCount = L"1"; } settings;

// With three decimals "3" becomes "3.000". Text that is no number comes back untouched, with its
// own minus sign.
CString TMutiElevGrid::Tidied(const CString& height) const {
  const CString number = WithPlainMinus(height);
  return IsDecimalNumber(number) ? Format(_wtof(number)) : height;
}

bool TMutiElevGrid::OnModified(WDGridCell&, CString& text) {
  text = Tidied(text.Trim());
  return false;
}

void TMutiElevGrid::OnDataChanged() {
  WDGrid::OnDataChanged();
  // Posted, not sent: sorting rewrites the rows, and that has to wait until the grid is done with
  // this change.
  GetParent()->PostMessage(kGridChanged);
}

LRESULT TMutiElevGrid::OnFocusMoved(WPARAM wParam, LPARAM lParam) {
  GetParent()->PostMessage(kGridChanged);
  return WDGrid::OnFocusMoved(wParam, lParam);
}

// A new floor begins as a copy of its neighbour.
bool TMutiElevGrid::OnBeforeInsertRow(int index, WDGridRow*& row) {
  if (row || GetRowNum() == 0) return true;
  // A row added at the end has no row at its index yet, so the last one is copied: with 3 rows,
  // index 3 reads row 2.
  row = new WDGridRow(GetColNum());
  (*row)[0].SetText(GetText(std::min(index, GetRowNum() - 1), 0));
  return true;
}

BEGIN_MESSAGE_MAP(CEditMutiElevDlg, LumCAcUiDialog)
ON_BN_CLICKED(kAdd, &CEditMutiElevDlg::OnAdd)
ON_BN_CLICKED(kClear, &CEditMutiElevDlg::OnClear)
ON_BN_CLICKED(kNumbering, &CEditMutiElevDlg::OnNumbering)
ON_EN_CHANGE(kStartFloor, &CEditMutiElevDlg::OnStartFloor)
ON_MESSAGE(kGridChanged, &CEditMutiElevDlg::OnGridChanged)
END_MESSAGE_MAP()

static bool IsFloorNumber(const CString& text) {
  // Accepts "" and "-" too, since the field passes through them while "-2" is being typed.
  const CString digits = text.Left(1) == L"-" ? text.Mid(1) : text;
  return digits.IsEmpty() || IsWholeNumber(digits);
}

// The number of a floor in its note: "3F" or "3"; else "".
static CString NumberIn(const CString& note) {
  const int end = note.FindOneOf(L"Ff");
  const CString number = end > 0 ? note.Left(end) : note;
  // The search for a digit turns away "" and "-", which IsFloorNumber lets pass.
  return IsFloorNumber(number) && number.FindOneOf(L"0123456789") >= 0 ? number : CString();
}

void CEditMutiElevDlg::SetFloors(const std::vector<FloorText>& floors) {
  floors_ = floors;
  const CString number = NumberIn(floors[0].note);
  numbersFloors_ = !number.IsEmpty();
  if (numbersFloors_) startFloor_ = number;
}

// Heights that were there before keep what was written beside them; only numbers are counted anew.
void CEditMutiElevDlg::TakeHeights(const std::vector<CString>& heights) {
  std::vector<FloorText> floors;
  int number = _wtoi(startFloor_);
  for (const CString& height : heights) {
    // There is no floor 0: from "-2" the count runs -2, -1, 1, 2. An empty start reads as 0 and so
    // begins at 1.
    if (number == 0) number = 1;
    // Of several old floors with the same height, the first one's note is taken.
    const auto before = std::find_if(floors_.begin(), floors_.end(), [&](const FloorText& floor) {
      return grid_.Tidied(floor.value) == height;
    });
    const CString note = before == floors_.end() ? CString() : before->note;
    // Notes in words stay, yet their floor is counted: between 1F and 3F one may keep its own
    // name.
    const bool isCounted = numbersFloors_ && (note.IsEmpty() || !NumberIn(note).IsEmpty());
    floors.push_back({height, isCounted ? Formatted(L"%dF", number) : note});
    number++;
  }
  floors_ = floors;
}

void CEditMutiElevDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  // These two go straight into the module's settings, so values read by OnAdd or OnNumbering
  // outlast a cancelled dialog.
  DDX_CBString(exchange, kFloorHeight, settings.floorHeight);
  DDX_CBString(exchange, kFloorCount, settings.floorCount);
  DDX_Check(exchange, kNumbering, numbersFloors_);
  DDX_Text(exchange, kStartFloor, startFloor_);
}

BOOL CEditMutiElevDlg::OnInitDialog() {
  // Both lists are filled before the base class runs, because its data exchange picks the
  // remembered entries in them.
  auto& heights = Combo(kFloorHeight);
  heights.AddStrings(
      {kDrawingsHeight, L"2700", L"2900", L"3000", L"3300", L"3600", L"3900", L"4200", L"5100", L"5400"});
  auto& counts = Combo(kFloorCount);
  for (int count = 1; count <= 20; count++) {
    const CString text = Formatted(L"%d", count);
    counts.AddString(text);
  }
  LumCAcUiDialog::OnInitDialog();

  grid_.TakePlaceOf(*GetDlgItem(kGrid));
  grid_.SetColFixLength(true);
  grid_.AppendCol(L"楼层标高");
  grid_.SetColSel(false);
  grid_.SetNoAppendButton(true);
  std::vector<CString> shown;
  for (const auto& [value, note] : floors_)
    shown.insert(shown.begin(), value.IsEmpty() ? grid_.Format(0) : grid_.Tidied(value));
  ShowHeights(shown);
  grid_.FitLastCol();
  EnableItems({kStartFloor}, numbersFloors_);
  return TRUE;
}

void CEditMutiElevDlg::ShowHeights(const std::vector<CString>& heights) {
  grid_.SetRowNum(static_cast<int>(heights.size()));
  for (int row = 0; row < grid_.GetRowNum(); row++) grid_.SetText(row, 0, heights[row]);
  grid_.RecalcLayout(true);
}

double CEditMutiElevDlg::FloorHeight() const {
  // The list offers millimetres: "2700" gives 2.7. Without settings in the drawing a floor is 3
  // metres high.
  if (settings.floorHeight != kDrawingsHeight) return _wtof(settings.floorHeight) / 1000;
  const TDbConfig* const drawing = FindDwgGlobal();
  return drawing ? drawing->GetFloorHeight() / 1000 : 3;
}

void CEditMutiElevDlg::OnAdd() {
  if (!grid_.EndEdit() || !UpdateData(TRUE) || grid_.GetRowNum() == 0) return;
  SortHeights();
  std::vector<CString> heights;
  for (int row = 0; row < grid_.GetRowNum(); row++) heights.push_back(grid_.GetText(row, 0));
  // After sorting, the top row is the highest. From 3.000, two floors of 3000 put 6.000 and then
  // 9.000 above it. The sum is carried on unrounded; only its text is rounded. A count of 0 or
  // less adds nothing.
  double highest = _wtof(heights[0]);
  constexpr int kMostFloors = 1000;
  for (int count = std::min(_wtoi(settings.floorCount), kMostFloors); count > 0; count--)
    heights.insert(heights.begin(), grid_.Format(highest += FloorHeight()));
  ShowHeights(heights);
}

void CEditMutiElevDlg::OnClear() {
  grid_.EndEdit(true);
  // One row has to stay, because OnAdd does nothing in an empty grid.
  ShowHeights({grid_.Format(0)});
}

void CEditMutiElevDlg::OnNumbering() {
  UpdateData(TRUE);
  EnableItems({kStartFloor}, numbersFloors_);
}

void CEditMutiElevDlg::OnStartFloor() {
  // Putting the old text back raises this event again, but that text passes the test, so it ends
  // there.
  const CString typed = GetDlgItem(kStartFloor)->GetWindowTextW();
  if (IsFloorNumber(typed))
    startFloor_ = typed;
  else
    SetDlgItemText(kStartFloor, startFloor_);
}

// Not under the hand of who types one height after the other.
LRESULT CEditMutiElevDlg::OnGridChanged(WPARAM, LPARAM) {
  if (!grid_.HasKeys()) SortHeights();
  return 0;
}

void CEditMutiElevDlg::SortHeights() {
  std::vector<CString> heights;
  for (int row = 0; row < grid_.GetRowNum(); row++) {
    heights.push_back(grid_.GetText(row, 0));
    // One text that is no number leaves all rows where they are.
    if (!IsDecimalNumber(heights.back())) return;
  }
  std::stable_sort(heights.begin(), heights.end(),
                   [](const CString& a, const CString& b) { return _wtof(a) > _wtof(b); });
  ShowHeights(heights);
}

void CEditMutiElevDlg::OnOK() {
  if (!grid_.EndEdit()) return;
  SortHeights();
  std::vector<CString> heights;
  // Read from the bottom up, because TakeHeights counts from the lowest floor.
  for (int row = grid_.GetRowNum() - 1; row >= 0; row--) heights.push_back(grid_.GetText(row, 0));
  TakeHeights(heights);
  LumCAcUiDialog::OnOK();
}
