// Picking tables and their cells.
#include "annotate/table/sheet_jig.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/increment.h"
#include "annotate/frame/point_relations.h"
#include "platform/host/editor/commands.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/window/messages.h"

// Finds the table under a point, turns points into ranges of cells, and lights those ranges up
// while the user drags. A hit on a position is widened by WholeCell to the merged cell around it.
// On each move update asks PickedCells for the range that the mode stands for, refills m_light
// with it, and for a run has ShowTip tell how the texts would end. Modes that span two points need
// the table and the first point beforehand, from PickFirstPoint or the setters.
static constexpr int kRow = TGridRange::kRow, kColumn = TGridRange::kColumn;

AcDbObjectId PickSheetAtPoint(const TADSGePoint3d& point) {
  for (const AcDbObjectId id : VisibleEntitiesNear(point, 0)) {
    const auto* const table = TDbSheet::cast(LiveObject(id));
    // Where tables overlap, the first in the order of the search wins.
    if (table && table->IsValid() && GetPtPolyRelation(point, table->GetBorder()) == kInside) return id;
  }
  return {};
}

// A cell with all that is merged with it.
static CellRange WholeCell(const TDbSheet& table, int row, int column) {
  const TGridRange* const range = table(row, column)->GetRange();
  if (!range) return {row, column, row, column};
  return {range->GetCoord(kRow), range->GetCoord(kColumn), range->GetCoordMax(kRow),
          range->GetCoordMax(kColumn)};
}

static CellRange CellAt(TDbSheet& table, const TADSGePoint3d& point) {
  int row = 0, column = 0;
  return table.HitTestOnCell(point, row, column) ? WholeCell(table, row, column) : CellRange();
}

// The smallest range around both. Neither may be empty: an empty range starts at row and column 0,
// so with rows 3 to 4 it would give rows 0 to 4. Callers test IsEmpty first.
static CellRange Spanned(const CellRange& a, const CellRange& b) {
  return {std::min(a.firstRow, b.firstRow), std::min(a.firstColumn, b.firstColumn),
          std::max(a.lastRow, b.lastRow), std::max(a.lastColumn, b.lastColumn)};
}

CellRange CellsBetween(TDbSheet& table, const TADSGePoint3d& a, const TADSGePoint3d& b) {
  const CellRange first = CellAt(table, a), last = CellAt(table, b);
  return first.IsEmpty() || last.IsEmpty() ? CellRange() : Spanned(first, last);
}

// A result can reach beyond the range, since a merged cell that begins in it is given whole; one
// that begins outside adds nothing.
std::vector<CellRange> SingleCells(const TDbSheet& table, const CellRange& range) {
  std::vector<CellRange> cells;
  for (int row = range.firstRow; row <= range.lastRow; row++)
    for (int column = range.firstColumn; column <= range.lastColumn; column++)
      if (!table.IsCovered(row, column)) cells.push_back(WholeCell(table, row, column));
  return cells;
}

void WriteCell(TDbSheet& table, int row, int column, const CString& text) {
  table.assertWriteEnabled();
  table.ShownCell(row, column).SetText(text);
  table.MakeRoomForText(row, column);
}

void ExplodeMergedCell(TDbSheet& table, int row, int column) {
  // Read before the cell is exploded, while its range still exists. The position must belong to a
  // merged cell, since GetRange gives null for a single one.
  const int last = table(row, column)->GetRange()->GetCoordMax(TGridRange::kRow);
  table.ExplodeCell(row, column);
  table.CalculateRowHeight(row, last);
}

std::vector<CellPlace> RunOfCells(TDbSheet& table, const TADSGePoint3d& first, const TADSGePoint3d& last) {
  const CellRange from = CellAt(table, first), to = CellAt(table, last);
  if (from.IsEmpty() || to.IsEmpty()) return {};
  // The first row that both cells could share. Rows 2 to 4 and row 3 give 3, which is not above
  // the smaller last row 3, so the run goes along row 3; row 1 and rows 2 to 3 give 2, above 1, so
  // it goes along the column.
  const int sharedRow = std::max(from.firstRow, to.firstRow);
  const bool alongRow = sharedRow <= std::min(from.lastRow, to.lastRow);
  const int begin = alongRow ? from.firstColumn : from.firstRow;
  const bool forward = (alongRow ? to.firstColumn : to.firstRow) >= begin;
  // The end is the far side of the target, so that a merged one is walked through. From column 5
  // back to a cell over columns 1 and 2, the loop visits 5, 4, 3, 2, 1; the last two are the same
  // cell, and the run has columns 5, 4, 3, 1.
  const int end = alongRow ? (forward ? to.lastColumn : to.firstColumn) : forward ? to.lastRow : to.firstRow;
  std::vector<CellPlace> run;
  for (int i = begin; forward ? i <= end : i >= end; i += forward ? 1 : -1) {
    const CellRange cell = WholeCell(table, alongRow ? sharedRow : i, alongRow ? i : from.firstColumn);
    if (run.empty() || run.back().row != cell.firstRow || run.back().column != cell.firstColumn)
      run.push_back({cell.firstRow, cell.firstColumn});
  }
  return run;
}

CString NextTextOfRun(const CString& text) {
  return VekExport::IsKeyPressed(VK_SHIFT)
             ? text
             : IncrementText(text, 1, !VekExport::IsKeyPressed(VK_CONTROL), false);
}

void CMultiSolidEntity::Light(const TDbSheet& table, const CellRange& range) {
  // Grid lines are counted from 0, so the far edges of the range are the lines behind its last row
  // and column.
  const int row = range.lastRow + 1, column = range.lastColumn + 1;
  areas_.push_back({table.GetCellPoint(range.firstRow, range.firstColumn),
                    table.GetCellPoint(row, range.firstColumn), table.GetCellPoint(row, column),
                    table.GetCellPoint(range.firstRow, column)});
}

bool CMultiSolidEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  AcCmTransparency veil;
  veil.setAlpha(90);
  for (const auto& corners : areas_) {
    // AcDbSolid wants its corners in zigzag order; in the order around the outline it would draw a
    // bow tie.
    AcDbSolid area(corners[0], corners[1], corners[3], corners[2]);
    area.setTransparency(veil);
    draw->geometry().draw(&area);
  }
  return true;
}

TSheetEdJig::~TSheetEdJig() {
  HideTip();
}

int TSheetEdJig::Pick(Mode mode, const wchar_t* prompt, const wchar_t* keywords, int* keyword) {
  m_mode = mode;
  m_light.Clear();
  SetPrompt(prompt);
  SetKeyword(keywords);
  const int answer = DoIt(keyword);
  HideTip();
  // The answer stays RTNORM when the table is dropped here, so callers must test the table as
  // well.
  if (answer == RTNORM && IsLockedForEdits(m_table)) m_table.setNull();
  return answer;
}

int TSheetEdJig::PickFirstPoint(const wchar_t* prompt, const wchar_t* keywords) {
  TADSGePoint3d point;
  // Holds for the next input call only, so it must stand right before acedGetPoint.
  acedInitGet(0, keywords);
  const int answer = acedGetPoint(nullptr, prompt, point);
  if (answer != RTNORM) return answer;
  m_ptFirst = m_ptCurrent = UcsToWcs(point);
  m_table = PickSheetAtPoint(m_ptFirst);
  if (IsLockedForEdits(m_table)) m_table.setNull();
  return answer;
}

bool TSheetEdJig::PickCells(const wchar_t* firstPrompt, const wchar_t* lastPrompt, Mode mode) {
  return PickFirstPoint(firstPrompt) == RTNORM && !m_table.isNull() && Pick(mode, lastPrompt) == RTNORM;
}

AcEdJig::DragStatus TSheetEdJig::GetPoint(TADSGePoint3d& point) {
  setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  return TSymbEdJig::GetPoint(point);
}

int TSheetEdJig::GetRowAtCursor(const TDbSheet& table) const {
  return std::max(table.HitTestOnRow(m_ptCurrent), -1);
}
int TSheetEdJig::GetColumnAtCursor(const TDbSheet& table) const {
  return std::max(table.HitTestOnColumn(m_ptCurrent), -1);
}

static void OrderLines(int a, int b, int count, int& first, int& last) {
  // A hit of -1 is before the first line, a lower one behind the last. With 5 rows, hits of -2 and
  // 1 become 4 and 1, and the range is 1 to 4.
  const auto inside = [&](int line) { return line == -1 ? 0 : line < 0 ? count - 1 : line; };
  first = std::min(inside(a), inside(b));
  last = std::max(inside(a), inside(b));
}
void TSheetEdJig::GetRowRange(const TDbSheet& table, int& first, int& last) const {
  OrderLines(table.HitTestOnRow(m_ptFirst), table.HitTestOnRow(m_ptCurrent), table.GetRowNum(), first, last);
}
void TSheetEdJig::GetColumnRange(const TDbSheet& table, int& first, int& last) const {
  OrderLines(table.HitTestOnColumn(m_ptFirst), table.HitTestOnColumn(m_ptCurrent), table.GetColumnNum(),
             first, last);
}

CellRange TSheetEdJig::PickedCells(TDbSheet& table) const {
  CellRange range{0, 0, table.GetRowNum() - 1, table.GetColumnNum() - 1};
  // Inside the class kRow is a Mode and hides the file's constant of that name, which is a
  // coordinate of TGridRange.
  switch (m_mode) {
    case kRow:
      range.firstRow = range.lastRow = GetRowAtCursor(table);
      return range.firstRow < 0 ? CellRange() : range;
    case kRows:
      GetRowRange(table, range.firstRow, range.lastRow);
      return range;
    case TSheetEdJig::kColumn:
      range.firstColumn = range.lastColumn = GetColumnAtCursor(table);
      return range.firstColumn < 0 ? CellRange() : range;
    case kColumns:
      GetColumnRange(table, range.firstColumn, range.lastColumn);
      return range;
    case kCell:
      return CellAt(table, m_ptCurrent);
    case kCells:
      return GetCellRange(table);
    case kRun:
      break;
  }
  CellRange run;
  for (const CellPlace& place : RunOfCells(table, m_ptFirst, m_ptCurrent)) {
    const CellRange cell = WholeCell(table, place.row, place.column);
    run = run.IsEmpty() ? cell : Spanned(run, cell);
  }
  return run;
}

// The last highlight stays while the pointer is on nothing that could be picked.
bool TSheetEdJig::update() {
  // Modes with a single pick follow the pointer from table to table; the others stay with the
  // table already set, even when the pointer leaves it.
  if (m_mode == kRow || m_mode == TSheetEdJig::kColumn || m_mode == kCell)
    m_table = PickSheetAtPoint(m_ptCurrent);
  const ObjectGuard<TDbSheet> table(m_table, AcDb::kForRead);
  const CellRange picked = table ? PickedCells(*table) : CellRange();
  if (picked.IsEmpty()) return true;
  m_light.Clear();
  m_light.Light(*table, picked);
  for (const CellRange& kept : m_kept) m_light.Light(*table, kept);
  if (m_mode == kRun) ShowTip(*table);
  return true;
}

void TSheetEdJig::ShowTip(TDbSheet& table) {
  const std::vector<CellPlace> run = RunOfCells(table, m_ptFirst, m_ptCurrent);
  // The run has at least one cell, as update comes here only when PickedCells found some.
  const CellPlace cell = run.back();
  if ((cell.row == m_tipCell.row && cell.column == m_tipCell.column) || VekExport::IsKeyPressed(VK_SHIFT))
    return;
  HideTip();
  // Set after HideTip, which resets it, and before the test for an empty text, so that moves
  // within one cell do no work again.
  m_tipCell = cell;
  const CString text = table(run[0].row, run[0].column)->GetText();
  if (text.IsEmpty()) return;
  CString last = text;
  for (size_t i = 1; i < run.size(); i++) last = NextTextOfRun(last);

  const CellRange whole = WholeCell(table, cell.row, cell.column);
  POINT pixel{};
  acedCoordFromWorldToPixel(0, table.GetCellPoint(cell.row, whole.lastColumn + 1), pixel);
  TDPtrList<CBlockStruct> items;
  items.Append(new CBlockStruct{L"", text, last});
  m_tip = new CTipWnd;
  m_tip->ShowTip(items, pixel.x, pixel.y, VekExport::GetCurDwgView());
}

void TSheetEdJig::HideTip() {
  if (m_tip) m_tip->DestroyWindow();
  delete m_tip;
  m_tip = nullptr;
  m_tipCell = {-1, -1};
}
