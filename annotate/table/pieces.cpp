// Cutting tables into pieces. A long table is halved until each part is one piece, so that no row is copied
// for every piece there is.
#include "annotate/table/pieces.h"

#include <algorithm>
#include <numbers>

// Cuts a table into pieces of a given number of rows or columns and lays them out in a row or a
// column. The table passed in is itself cut down to the first piece; the returned pieces follow it
// in order and belong to the caller. Halve does the cutting for both directions, and PlaceAll then
// sets each piece against the one before, so it has to run on final sizes.
static constexpr double kGap = 10;  // mm on paper

static std::unique_ptr<TDbSheet> Copy(const TDbSheet& table, bool withTitle) {
  std::unique_ptr<TDbSheet> copy(static_cast<TDbSheet*>(table.clone()));
  if (!withTitle) {
    // Without a title its height goes too, or an empty strip would stay above the copy.
    copy->SetTitleHeight(0, kPaper);
    copy->SetTitleText(L"");
  }
  return copy;
}

std::unique_ptr<TDbSheet> CopyFromRow(const TDbSheet& table, int headerRows, int row, bool withTitle) {
  auto copy = Copy(table, withTitle);
  // Both ends count: with one header row and row 3, rows 1 and 2 go.
  copy->RemoveRows(headerRows, row - 1);
  return copy;
}

std::unique_ptr<TDbSheet> CopyFromColumn(const TDbSheet& table, int column, bool withTitle) {
  auto copy = Copy(table, withTitle);
  copy->RemoveColumns(0, column - 1);
  return copy;
}

void PlaceBeside(const TDbSheet& before, TDbSheet& table) {
  // The gap is in paper size, so the scale turns it into drawing units. Following the angle keeps
  // turned tables in line.
  table.SetLocation(PointAt(before.GetLocation(), before.GetAngle(),
                            before.GetSheetWidth(kDrawn) + kGap * before.GetPScale()));
}

void PlaceBelow(const TDbSheet& before, TDbSheet& table) {
  // A quarter turn back from the table's angle points down its side.
  table.SetLocation(PointAt(before.GetLocation(), before.GetAngle() - std::numbers::pi / 2,
                            before.GetSheetHeight(1, kDrawn) + kGap * before.GetPScale()));
}

// copyFrom and cutFrom: the rest from a line on, in a new table and taken out of this one.
template <class CopyFrom, class CutFrom>
static void Halve(TDbSheet& table, int headerLines, int lines, int count, SheetPieces& pieces,
                  const CopyFrom& copyFrom, const CutFrom& cutFrom) {
  // Rounds up: 10 rows with 1 header and 3 to a piece give (9 + 2) / 3 = 3 parts.
  const int parts = (count - headerLines + lines - 1) / lines;
  if (parts < 2) return;
  // Whole pieces only: 1 + 3 / 2 * 3 = 4 rows stay, and the rest has 1 + 10 - 4 = 7 with its
  // header.
  const int kept = headerLines + parts / 2 * lines;
  // Copied before the cut, which removes these lines from the table.
  auto rest = copyFrom(table, kept);
  cutFrom(table, kept);
  Halve(table, headerLines, lines, kept, pieces, copyFrom, cutFrom);
  // Pushed after the pieces of the first half and before those of its own, which keeps the order.
  pieces.push_back(std::move(rest));
  Halve(*pieces.back(), headerLines, lines, headerLines + count - kept, pieces, copyFrom, cutFrom);
}

static void PlaceAll(const TDbSheet& first, const SheetPieces& pieces,
                     void (*place)(const TDbSheet& before, TDbSheet& table)) {
  const TDbSheet* before = &first;
  for (const auto& piece : pieces) {
    place(*before, *piece);
    before = piece.get();
  }
}

SheetPieces CutByRows(TDbSheet& table, int headerRows, int rows, bool withTitle) {
  SheetPieces pieces;
  // Halve divides by this number, so zero must not get there.
  if (rows < 1) return pieces;
  Halve(
      table, std::max(headerRows, 0), rows, table.GetRowNum(), pieces,
      [&](const TDbSheet& from, int row) { return CopyFromRow(from, headerRows, row, withTitle); },
      [](TDbSheet& from, int row) { from.RemoveRows(row, from.GetRowNum() - 1); });
  PlaceAll(table, pieces, PlaceBeside);
  return pieces;
}

SheetPieces CutByColumns(TDbSheet& table, int columns, bool withTitle) {
  SheetPieces pieces;
  if (columns < 1) return pieces;
  Halve(
      table, 0, columns, table.GetColumnNum(), pieces,
      [&](const TDbSheet& from, int column) { return CopyFromColumn(from, column, withTitle); },
      [](TDbSheet& from, int column) { from.RemoveColumns(column, from.GetColumnNum() - 1); });
  PlaceAll(table, pieces, PlaceBelow);
  return pieces;
}
