// What is stored of a table. Looks that are as in a new one are left out; tables stored before there were
// looks open as they are.
#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/table/sheet.h"

// Stores and reads a table through one sequence of calls: the filer saves each value or fills it
// in, and IsReading tells which. Sizes and texts go first, as the grid of cells is built from
// them; the looks then index that grid. Looks of the title and the table are filed whole, those of
// rows, columns and cells through FileExceptions as places with values. Merged ranges come last
// and are checked against the finished grid.
void TGridStyle::FileFields(AcDbDwgFiler& filer) {
  filer.Field("own", 90, own_);
  filer.Field("horMode", 70, horMode_);
  filer.Field("verMode", 71, verMode_);
  filer.Field("textStyle", 340, textStyle_);
  filer.Field("textColor", 62, textColor_);
  filer.Field("textWrap", 72, textWrap_);
  filer.Field("lineSpaceFactor", 43, lineSpaceFactor_);
  filer.Field("textHeight", 44, textHeight_);
}

void TDividerStyle::FileFields(AcDbDwgFiler& filer) {
  filer.Field("divider", 73, flag_);
  filer.Field("lineColor", 63, colour_);
  filer.Field("lineType", 341, lineType_);
  filer.Field("lineWidth", 45, width_);
}

// A list of the values that differ from a new one, each with its place. valueAt: the value at a place.
template <class Value, class ValueAt, class FileValue>
static void FileExceptions(AcDbDwgFiler& filer, const char* name, int count, const Value& usual,
                           ValueAt valueAt, FileValue fileValue) {
  struct Exception {
    int place = 0;
    Value value{};
  };
  std::vector<Exception> exceptions;
  for (int place = 0; place < count && !filer.IsReading(); place++)
    if (!(valueAt(place) == usual)) exceptions.push_back({place, valueAt(place)});
  filer.ListField(name, 93, exceptions, [&](Exception& exception) {
    filer.Field("place", 94, exception.place);
    fileValue(exception.value);
  });
  if (!filer.IsReading()) return;
  // Reading touches just the listed places, and one outside 0 to count - 1 is dropped before
  // valueAt could index with it. Of a place listed twice the later value stays.
  for (const Exception& exception : exceptions)
    if (exception.place >= 0 && exception.place < count) valueAt(exception.place) = exception.value;
}

void TDbSheet::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.Field("location", 10, location_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("title", 1, title_.cell_.text_);
  filer.Field("titleHeight", 40, title_.height_);
  filer.ListField("rows", 90, rows_, [&](TSheetRow& row) { filer.Field("rowHeight", 41, row.height_); });
  filer.ListField("columns", 91, columns_,
                  [&](TSheetColumn& column) { filer.Field("columnWidth", 42, column.width_); });
  std::vector<CString> texts;
  if (!filer.IsReading())
    for (const auto& row : cells_)
      for (const TGridCell& cell : row) texts.push_back(cell.text_);
  filer.ListField("cells", 92, texts, [&](CString& text) { filer.Field("cell", 2, text); });
  // The number of texts decides: with 2 columns, 3 rows and 5 texts, 5 / 2 leaves 2 rows and the
  // fifth text is dropped. No columns means no rows, which also avoids a division by zero.
  if (filer.IsReading()) {
    // A damaged table keeps the rows that are whole.
    rows_.resize(columns_.empty() ? 0 : std::min(rows_.size(), texts.size() / columns_.size()));
    cells_.assign(rows_.size(), std::vector<TGridCell>(columns_.size()));
    for (size_t i = 0; i < rows_.size() * columns_.size(); i++)
      cells_[i / columns_.size()][i % columns_.size()].text_ = texts[i];
  }
  FileLooks(filer);
}

// Ranges of a damaged file may lie across each other or outside the table.
bool TDbSheet::CanMerge(const TGridRange& range) const {
  // The limits are tested first because the loops below index cells_ with them. A count below 1
  // turns away a range whose last place lies before its first.
  for (const int axis : {TGridRange::kRow, TGridRange::kColumn})
    if (range.first_[axis] < 0 || range.last_[axis] >= Count(axis) || range.Count(axis) < 1) return false;
  for (int row = range.first_[TGridRange::kRow]; row <= range.last_[TGridRange::kRow]; row++)
    for (int column = range.first_[TGridRange::kColumn]; column <= range.last_[TGridRange::kColumn]; column++)
      if (cells_[row][column].IsRange()) return false;
  return range.Count(TGridRange::kRow) > 1 || range.Count(TGridRange::kColumn) > 1;
}

void TDbSheet::FileLooks(AcDbDwgFiler& filer) {
  const auto fileInteger = [&](int& value) { filer.Field("value", 70, value); };
  const auto fileRecord = [&](auto& value) { value.FileFields(filer); };
  filer.Field("titleVisible", 74, title_.visible_);
  title_.cell_.style_.FileFields(filer);
  title_.divider_.FileFields(filer);
  style_.FileFields(filer);
  // These three file the same names and codes, so their order is what tells them apart.
  for (TDividerStyle* const style : {&rowDivider_, &columnDivider_, &border_}) style->FileFields(filer);
  filer.Field("defaultRowHeight", 46, rowHeight_);
  filer.Field("rowHeightStyle", 75, m_nRowHeightStyle);

  const int rows = GetRowNum(), columns = GetColumnNum();
  // The usual values below equal what a new row, column or cell holds, since a place that was left
  // out is not written when reading. Changing such a default changes the look of tables already
  // stored.
  const TDividerStyle inherited(TDividerStyle::kInherit);
  FileExceptions(
      filer, "rowVerModes", rows, 0, [&](int i) -> int& { return rows_[i].verMode_; }, fileInteger);
  FileExceptions(
      filer, "rowHeightStyles", rows, static_cast<int>(TSheetRow::kInherit),
      [&](int i) -> int& { return rows_[i].heightStyle_; }, fileInteger);
  FileExceptions(
      filer, "rowDividers", rows, inherited, [&](int i) -> TDividerStyle& { return rows_[i].divider_; },
      fileRecord);
  FileExceptions(
      filer, "columnSizing", columns, 1, [&](int i) -> int& { return columns_[i].allowSizing_; },
      fileInteger);
  FileExceptions(
      filer, "columnStyles", columns, TGridStyle(), [&](int i) -> TGridStyle& { return columns_[i].style_; },
      fileRecord);
  FileExceptions(
      filer, "columnDividers", columns, inherited,
      [&](int i) -> TDividerStyle& { return columns_[i].divider_; }, fileRecord);
  // Places count row by row: with 4 columns, row 2, column 1 is place 9, and 9 / 4 and 9 % 4 give
  // them back.
  FileExceptions(
      filer, "cellStyles", rows * columns, TGridStyle(),
      [&](int i) -> TGridStyle& { return cells_[i / columns][i % columns].style_; }, fileRecord);

  // The cells of a merged area all hold its range; taking it from the one that is not covered
  // lists it once.
  std::vector<TGridRange> merged;
  for (int row = 0; row < rows && !filer.IsReading(); row++)
    for (int column = 0; column < columns; column++)
      if (cells_[row][column].IsRange() && !IsCovered(row, column))
        merged.push_back(cells_[row][column].range_);
  filer.ListField("merged", 95, merged, [&](TGridRange& range) {
    // Index 1 is the row, so rows 1 to 2 and columns 0 to 3 are filed as 1, 0, 2, 3.
    for (int* const coordinate : {&range.first_[1], &range.first_[0], &range.last_[1], &range.last_[0]})
      filer.Field("cellPlace", 96, *coordinate);
  });
  if (!filer.IsReading()) return;
  // CanMerge is asked right before each SetRange, so of two stored ranges that cross, the first
  // stays and the second is dropped.
  for (const TGridRange& range : merged)
    if (CanMerge(range)) SetRange(range, true);
}
