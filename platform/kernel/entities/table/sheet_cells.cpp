// Rows, columns and merged cells of a table come, go and change places.
//
// All cells of a merged one hold the same range. Every step here moves whole ranges or none, so that the
// merged cells stay rectangles and apart.
#include <algorithm>

#include "platform/kernel/entities/table/sheet.h"

static constexpr int kRow = TGridRange::kRow, kColumn = TGridRange::kColumn;

TGridCell* TDbSheet::operator()(int row, int column) {
  return HasRow(row) && HasColumn(column) ? &cells_[row][column] : nullptr;
}
const TGridCell* TDbSheet::operator()(int row, int column) const {
  return HasRow(row) && HasColumn(column) ? &cells_[row][column] : nullptr;
}

const TGridCell& TDbSheet::ShownCell(int row, int column) const {
  const TGridCell& cell = cells_[row][column];
  return cell.IsRange() ? cells_[cell.range_.first_[kRow]][cell.range_.first_[kColumn]] : cell;
}
TGridCell& TDbSheet::ShownCell(int row, int column) {
  return const_cast<TGridCell&>(std::as_const(*this).ShownCell(row, column));
}

bool TDbSheet::IsCovered(int row, int column) const {
  return &ShownCell(row, column) != &cells_[row][column];
}

bool TDbSheet::HasRowDivider(int row, int column) const {
  const TGridCell* const cell = (*this)(row, column);
  return !cell || !cell->IsRange() || cell->range_.last_[kRow] == row;
}
bool TDbSheet::HasColumnDivider(int row, int column) const {
  const TGridCell* const cell = (*this)(row, column);
  return !cell || !cell->IsRange() || cell->range_.last_[kColumn] == column;
}

void TDbSheet::SetRange(const TGridRange& range, bool merged) {
  for (int row = range.first_[kRow]; row <= range.last_[kRow]; row++)
    for (int column = range.first_[kColumn]; column <= range.last_[kColumn]; column++)
      cells_[row][column].range_ = merged ? range : TGridRange();
}

// Lines come before `from`, or -by lines that began there went.
void TDbSheet::ShiftRanges(int axis, int from, int by) {
  const int behind = by > 0 ? from : from - by;
  for (auto& row : cells_) {
    for (TGridCell& cell : row) {
      if (!cell.IsRange()) continue;
      TGridRange& range = cell.range_;
      int &first = range.first_[axis], &last = range.last_[axis];
      first = first >= behind ? first + by : std::min(first, from);
      last = last >= behind ? last + by : std::min(last, from - 1);
      if (range.Count(kRow) == 1 && range.Count(kColumn) == 1) range = {};
    }
  }
}

void TDbSheet::AddRowAt(int row) {
  assertWriteEnabled();
  row = std::clamp(row, 0, GetRowNum());
  if (row < GetRowNum()) ShiftRanges(kRow, row, 1);
  const int like = std::max(row - 1, 0);
  std::vector<TGridCell> cells(columns_.size());
  for (int column = 0; column < GetColumnNum() && !rows_.empty(); column++) {
    const TGridCell& neighbour = cells_[like][column];
    cells[column].style_ = neighbour.style_;
    if (neighbour.range_.first_[kRow] < row && neighbour.range_.last_[kRow] >= row)
      cells[column].range_ = neighbour.range_;
  }
  const TSheetRow record = rows_.empty() ? TSheetRow() : rows_[like];
  rows_.insert(rows_.begin() + row, record);
  cells_.insert(cells_.begin() + row, std::move(cells));
}

void TDbSheet::AddColumnAt(int column) {
  assertWriteEnabled();
  column = std::clamp(column, 0, GetColumnNum());
  if (column < GetColumnNum()) ShiftRanges(kColumn, column, 1);
  const int like = std::max(column - 1, 0);
  for (auto& row : cells_) {
    TGridCell cell;
    if (!row.empty()) {
      const TGridCell& neighbour = row[like];
      cell.style_ = neighbour.style_;
      if (neighbour.range_.first_[kColumn] < column && neighbour.range_.last_[kColumn] >= column)
        cell.range_ = neighbour.range_;
    }
    row.insert(row.begin() + column, cell);
  }
  const TSheetColumn record = columns_.empty() ? TSheetColumn() : columns_[like];
  columns_.insert(columns_.begin() + column, record);
}

// Before lines go: merged cells that begin in them and go on hand what they show to the next one.
void TDbSheet::HandOnShownCells(int axis, int first, int last) {
  const int across = 1 - axis;
  for (int line = first; line <= last; line++) {
    for (int place = 0; place < Count(across); place++) {
      const TGridCell& cell = CellAt(axis, line, place);
      const TGridRange& range = cell.range_;
      if (!cell.IsRange() || range.first_[axis] != line || range.last_[axis] <= last) continue;
      if (range.first_[across] != place) continue;
      CellAt(axis, last + 1, place).text_ = cell.text_;
      CellAt(axis, last + 1, place).style_ = cell.style_;
    }
  }
}

void TDbSheet::RemoveRows(int first, int last) {
  first = std::max(first, 0);
  last = std::min(last, GetRowNum() - 1);
  if (first > last) return;
  assertWriteEnabled();
  HandOnShownCells(kRow, first, last);
  rows_.erase(rows_.begin() + first, rows_.begin() + last + 1);
  cells_.erase(cells_.begin() + first, cells_.begin() + last + 1);
  ShiftRanges(kRow, first, first - last - 1);
}

void TDbSheet::RemoveColumns(int first, int last) {
  first = std::max(first, 0);
  last = std::min(last, GetColumnNum() - 1);
  if (first > last) return;
  assertWriteEnabled();
  HandOnShownCells(kColumn, first, last);
  columns_.erase(columns_.begin() + first, columns_.begin() + last + 1);
  for (auto& row : cells_) row.erase(row.begin() + first, row.begin() + last + 1);
  ShiftRanges(kColumn, first, first - last - 1);
}

// The places in which two lines keep their cells: where either belongs to a cell merged over several lines,
// and all that is merged with such places.
std::vector<char> TDbSheet::PlacesToKeep(int axis, int a, int b) {
  const int across = 1 - axis;
  std::vector<char> keep(Count(across));
  for (int place = 0; place < Count(across); place++)
    for (const int line : {a, b})
      if (CellAt(axis, line, place).range_.Count(axis) > 1) keep[place] = 1;
  for (bool grown = true; grown;) {
    grown = false;
    for (int place = 0; place < Count(across); place++) {
      for (const int line : {a, b}) {
        const TGridCell& cell = CellAt(axis, line, place);
        if (!keep[place] || !cell.IsRange()) continue;
        for (int i = cell.range_.first_[across]; i <= cell.range_.last_[across]; i++)
          grown = !std::exchange(keep[i], 1) || grown;
      }
    }
  }
  return keep;
}

void TDbSheet::CopyLine(int axis, int from, int to) {
  const std::vector<char> keep = PlacesToKeep(axis, from, to);
  for (int place = 0; place < static_cast<int>(keep.size()); place++) {
    if (keep[place]) continue;
    TGridCell& cell = CellAt(axis, to, place);
    cell = CellAt(axis, from, place);
    if (cell.IsRange()) cell.range_.first_[axis] = cell.range_.last_[axis] = to;
  }
}

void TDbSheet::SwapLines(int axis, int a, int b) {
  const std::vector<char> keep = PlacesToKeep(axis, a, b);
  for (int place = 0; place < static_cast<int>(keep.size()); place++) {
    if (keep[place]) continue;
    std::swap(CellAt(axis, a, place), CellAt(axis, b, place));
    for (const int line : {a, b})
      if (TGridCell& cell = CellAt(axis, line, place); cell.IsRange())
        cell.range_.first_[axis] = cell.range_.last_[axis] = line;
  }
}

void TDbSheet::CopyRow(int from, int to) {
  if (!HasRow(from) || !HasRow(to) || from == to) return;
  assertWriteEnabled();
  CopyLine(kRow, from, to);
  rows_[to] = rows_[from];
}
void TDbSheet::CopySheetColumn(int from, int to) {
  if (!HasColumn(from) || !HasColumn(to) || from == to) return;
  assertWriteEnabled();
  CopyLine(kColumn, from, to);
  columns_[to] = columns_[from];
}
void TDbSheet::SwapRow(int a, int b) {
  if (!HasRow(a) || !HasRow(b) || a == b) return;
  assertWriteEnabled();
  SwapLines(kRow, a, b);
  std::swap(rows_[a], rows_[b]);
}
void TDbSheet::SwapColumn(int a, int b) {
  if (!HasColumn(a) || !HasColumn(b) || a == b) return;
  assertWriteEnabled();
  SwapLines(kColumn, a, b);
  std::swap(columns_[a], columns_[b]);
}

void TDbSheet::MergeCells(int row1, int column1, int row2, int column2) {
  if (rows_.empty() || columns_.empty()) return;
  assertWriteEnabled();
  TGridRange whole;
  const auto span = [&](int axis, int a, int b) {
    whole.first_[axis] = std::clamp(std::min(a, b), 0, Count(axis) - 1);
    whole.last_[axis] = std::clamp(std::max(a, b), 0, Count(axis) - 1);
  };
  span(kRow, row1, row2);
  span(kColumn, column1, column2);
  for (TGridRange before; before != whole;) {
    before = whole;
    for (int row = before.first_[kRow]; row <= before.last_[kRow]; row++) {
      for (int column = before.first_[kColumn]; column <= before.last_[kColumn]; column++) {
        const TGridCell& cell = cells_[row][column];
        for (const int axis : {kRow, kColumn}) {
          if (!cell.IsRange()) break;
          whole.first_[axis] = std::min(whole.first_[axis], cell.range_.first_[axis]);
          whole.last_[axis] = std::max(whole.last_[axis], cell.range_.last_[axis]);
        }
      }
    }
  }
  if (whole.Count(kRow) == 1 && whole.Count(kColumn) == 1) return;

  CString& shown = cells_[whole.first_[kRow]][whole.first_[kColumn]].text_;
  for (int row = whole.first_[kRow]; row <= whole.last_[kRow]; row++)
    for (int column = whole.first_[kColumn]; column <= whole.last_[kColumn]; column++)
      if (shown.IsEmpty() && !IsCovered(row, column)) std::swap(shown, cells_[row][column].text_);
  SetRange(whole, true);
}

void TDbSheet::ExplodeCell(int row, int column) {
  const TGridCell* const cell = (*this)(row, column);
  if (!cell || !cell->IsRange()) return;
  assertWriteEnabled();
  SetRange(TGridRange(cell->range_), false);
}

void TDbSheet::Merge(const TDbSheet& other, int byRows) {
  assertWriteEnabled();
  const int axis = byRows ? kRow : kColumn, before = Count(axis);
  while (byRows && GetColumnNum() < other.GetColumnNum()) {
    columns_.push_back(other.columns_[columns_.size()]);
    for (auto& row : cells_) row.emplace_back();
  }
  while (!byRows && GetRowNum() < other.GetRowNum()) {
    rows_.push_back(other.rows_[rows_.size()]);
    cells_.emplace_back(columns_.size());
  }
  if (byRows) {
    rows_.insert(rows_.end(), other.rows_.begin(), other.rows_.end());
    cells_.resize(rows_.size());
  } else {
    columns_.insert(columns_.end(), other.columns_.begin(), other.columns_.end());
  }
  for (auto& row : cells_) row.resize(columns_.size());
  for (int row = 0; row < other.GetRowNum(); row++) {
    for (int column = 0; column < other.GetColumnNum(); column++) {
      TGridCell& cell = cells_[byRows ? before + row : row][byRows ? column : before + column];
      cell = other.cells_[row][column];
      if (!cell.IsRange()) continue;
      cell.range_.first_[axis] += before;
      cell.range_.last_[axis] += before;
    }
  }
}
