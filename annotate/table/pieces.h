// Tables that are too long for the sheet, cut into pieces. The table that is cut keeps the first one, and
// must be open for writing or in no drawing; the others are new, in no drawing, and look like it.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/entities/table/sheet.h"

using SheetPieces = std::vector<std::unique_ptr<TDbSheet>>;

// Pieces of so many rows below the header rows, which each of them repeats. They stand side by side. None
// when the table is no longer than one piece, or rows is below 1.
SheetPieces CutByRows(TDbSheet& table, int headerRows, int rows, bool withTitle);
// Pieces of so many columns, one below the other.
SheetPieces CutByColumns(TDbSheet& table, int columns, bool withTitle);

// What the table shows from a row on, header rows included, or from a column on.
std::unique_ptr<TDbSheet> CopyFromRow(const TDbSheet& table, int headerRows, int row, bool withTitle);
std::unique_ptr<TDbSheet> CopyFromColumn(const TDbSheet& table, int column, bool withTitle);

// Moves a table to its place beside or below the one before it: 10 mm away, along that one's own rows or
// columns.
void PlaceBeside(const TDbSheet& before, TDbSheet& table);
void PlaceBelow(const TDbSheet& before, TDbSheet& table);
