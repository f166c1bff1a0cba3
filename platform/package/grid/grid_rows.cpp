// Cells keep their place when columns come and go.
#include "platform/package/grid/grid_rows.h"

// Keeps a row's cells in one owning vector; a cell stores no column number but finds itself by
// address, so inserting or deleting needs no renumbering.
int WDGridCell::GetCol() const {
  for (int column = 0; column < row_->GetCellNum(); column++)
    if (row_->cells_[column].get() == this) return column;
  return -1;
}

// Drops or adds at the right end only, so the cells that stay keep their text.
void WDGridRow::SetCellNum(int columns) {
  while (GetCellNum() > columns) cells_.pop_back();
  while (GetCellNum() < columns) InsertCell(GetCellNum());
}

void WDGridRow::InsertCell(int column) {
  auto cell = std::make_unique<WDGridCell>();
  cell->row_ = this;
  cells_.insert(cells_.begin() + column, std::move(cell));
}

void WDGridRow::DeleteCell(int column) {
  cells_.erase(cells_.begin() + column);
}
