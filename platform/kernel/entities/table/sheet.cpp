// The table: its sizes, place and looks.
#include "platform/kernel/entities/table/sheet.h"

#include <algorithm>
#include <numbers>

#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/styles.h"

// Keeps a grid of rows, columns and cells under a title, and answers where each part lies, how
// large it is and which style it shows. Sizes are stored in paper units and converted when asked
// for. The running sums in GetEdges serve both the way from cell to drawing point and the hit
// tests back. A style is looked up from the cell to its column or row and then to the table, and
// the DescInherit methods remove the lower settings so that the upper ones show.
VEK_CLASS_BODY(TDbSheet, TDbEntity, L"VEK_SHEET")
VEK_EDIT_METHOD_BODY(TDbSheet)

TDbSheet::TDbSheet() {
  style_.SetTextHeight(GetTextHeightByTs(kTextTable));
  TGridStyle& title = title_.cell_.style_;
  title.SetOverrideAll(1);
  title.SetHorMode(1);
  title.SetTextHeight(GetTextHeightByTs(kTextTableTitle));
}

const wchar_t* TDbSheet::GetDefaultLayer() const {
  return LAY_SHEET;
}

// Replaces the whole grid, so old cell contents and merged ranges are lost, and so are pointers
// got from HitTestOnCell. Negative counts act as 0. Every row of cells_ gets as many cells as
// there are columns; the lookups rely on this after checking HasRow and HasColumn alone.
void TDbSheet::InitSheet(int rows, int columns, double rowHeight, double columnWidth) {
  assertWriteEnabled();
  TSheetRow row;
  row.SetHeight(rowHeight);
  TSheetColumn column;
  column.SetWidth(columnWidth);
  rows_.assign(std::max(rows, 0), row);
  columns_.assign(std::max(columns, 0), column);
  cells_.assign(rows_.size(), std::vector<TGridCell>(columns_.size()));
}

// A row outside the table is ignored without notice, as is a column in SetColumnAt.
void TDbSheet::SetRowAt(int row, const TSheetRow& record) {
  if (HasRow(row)) Store(rows_[row], record);
}
void TDbSheet::SetColumnAt(int column, const TSheetColumn& record) {
  if (HasColumn(column)) Store(columns_[column], record);
}

void TDbSheet::SetTitleText(const wchar_t* text) {
  Store(title_.cell_.text_, text);
}
void TDbSheet::SetTitleHeight(double height, LengthUnit unit) {
  Store(title_.height_, ToPaper(height, unit));
}

// Rows are judged by the height in effect, so a row with no height of its own passes when it takes
// a fixed positive one from the table.
int TDbSheet::IsValid() const {
  return !rows_.empty() && !columns_.empty() &&
         std::all_of(rows_.begin(), rows_.end(), [this](auto& row) { return HeightOf(row) > 0; }) &&
         std::all_of(columns_.begin(), columns_.end(), [](auto& column) { return column.width_ > 0; });
}

// Sizes.

int TDbSheet::HeightStyleOf(const TSheetRow& row) const {
  return row.heightStyle_ == TSheetRow::kInherit ? m_nRowHeightStyle : row.heightStyle_;
}

// The table's height counts when the row inherits and the table's style is fixed; in other cases
// the row's own number does. With 10 for the table and 8 in the row, an inheriting row is 10 high
// under a fixed table style and 8 under another.
double TDbSheet::HeightOf(const TSheetRow& row) const {
  const bool isTables = row.heightStyle_ == TSheetRow::kInherit && m_nRowHeightStyle == TSheetRow::kFixed;
  return isTables ? rowHeight_ : row.height_;
}

// Both ends are included and clipped to the table: from -2 to 1 sums rows 0 and 1. A range that
// lies outside or runs backwards gives 0.
double TDbSheet::GetRowsHeight(int first, int last, LengthUnit unit) const {
  double height = 0;
  for (int row = std::max(first, 0); row <= std::min(last, GetRowNum() - 1); row++)
    height += HeightOf(rows_[row]);
  return FromPaper(height, unit);
}

double TDbSheet::GetColumnsWidth(int first, int last, LengthUnit unit) const {
  double width = 0;
  for (int column = std::max(first, 0); column <= std::min(last, GetColumnNum() - 1); column++)
    width += columns_[column].width_;
  return FromPaper(width, unit);
}

double TDbSheet::GetSheetHeight(int withTitle, LengthUnit unit) const {
  return GetRowsHeight(0, GetRowNum() - 1, unit) + (withTitle ? FromPaper(title_.ShownHeight(), unit) : 0);
}

// Each cell of a merged range reports the size of the whole range, not its own share.
TADSGePoint3d TDbSheet::GetCellSize(int row, int column, LengthUnit unit) const {
  if (!HasRow(row) || !HasColumn(column)) return {};
  const TGridRange* const range = cells_[row][column].GetRange();
  if (!range) return {GetColumnWidth(column, unit), GetRowHeight(row, unit)};
  return {
      GetColumnsWidth(range->GetCoord(TGridRange::kColumn), range->GetCoordMax(TGridRange::kColumn), unit),
      GetRowsHeight(range->GetCoord(TGridRange::kRow), range->GetCoordMax(TGridRange::kRow), unit)};
}

// Whoever writes the table may change a row at any moment, so only what nobody writes keeps its edges.
const TDbSheet::Edges& TDbSheet::GetEdges() const {
  if (!edges_.rows.empty() && edgesChange_ == ChangeCount() && !isWriteEnabled()) return edges_;
  edges_.rows = {title_.ShownHeight()};
  edges_.columns = {0};
  for (const TSheetRow& row : rows_) edges_.rows.push_back(edges_.rows.back() + HeightOf(row));
  for (const TSheetColumn& column : columns_) edges_.columns.push_back(edges_.columns.back() + column.width_);
  edgesChange_ = ChangeCount();
  return edges_;
}

// Place.

TADSGePoint3d TDbSheet::At(double right, double down) const {
  const double x = FromPaper(right, kDrawn), y = -FromPaper(down, kDrawn);
  const double c = std::cos(GetAngle()), s = std::sin(GetAngle());
  return {location_.x + x * c - y * s, location_.y + x * s + y * c, location_.z};
}

// Inverse of At: the offset is projected on the turned right and down directions. At angle 0 an
// offset of (30, -20) lies 30 to the right and 20 down, before conversion to paper units.
TADSGePoint3d TDbSheet::ToLocal(const TADSGePoint3d& point) const {
  const AcGeVector3d offset = point - location_;
  const double c = std::cos(GetAngle()), s = std::sin(GetAngle());
  return {ToPaper(offset.x * c + offset.y * s, kDrawn), ToPaper(offset.x * s - offset.y * c, kDrawn)};
}

// Gives the top left corner of a cell. A row equal to the row count is accepted and gives the
// bottom edge, likewise the right edge for columns; numbers beyond are clamped.
TADSGePoint3d TDbSheet::GetCellPoint(int row, int column) const {
  const Edges& edges = GetEdges();
  return At(edges.columns[std::clamp(column, 0, GetColumnNum())],
            edges.rows[std::clamp(row, 0, GetRowNum())]);
}

ZYGePoly2D TDbSheet::GetBorder() const {
  // With no divider under the title, the border starts below it and leaves it outside; otherwise
  // it encloses the title too.
  const double top = title_.divider_.GetDividerFlag() == TDividerStyle::kNone ? title_.ShownHeight() : 0;
  const double right = GetSheetWidth(kPaper), down = GetSheetHeight(1, kPaper);
  ZYGePoly2D border(1);
  for (const TADSGePoint3d& corner : {At(0, top), At(0, down), At(right, down), At(right, top)})
    border.AppendNode(corner);
  return border;
}

// Finds the interval that holds the place, with an edge belonging to the interval after it. For
// edges 10, 18, 26 the place 18 gives 1, 5 gives -1 and 26 gives -2. A point in the title
// therefore has row -1.
static int IndexIn(const std::vector<double>& edges, double place) {
  if (place < edges.front()) return -1;
  if (place >= edges.back()) return -2;
  return static_cast<int>(std::upper_bound(edges.begin(), edges.end(), place) - edges.begin()) - 1;
}

int TDbSheet::HitTestOnRow(const TADSGePoint3d& point) const {
  return IndexIn(GetEdges().rows, ToLocal(point).y);
}
int TDbSheet::HitTestOnColumn(const TADSGePoint3d& point) const {
  return IndexIn(GetEdges().columns, ToLocal(point).x);
}

// In a merged range the hit goes to its first cell. On a miss row and column stay unset, so test
// the result before using them.
TGridCell* TDbSheet::HitTestOnCell(const TADSGePoint3d& point, int& row, int& column) {
  const int hitRow = HitTestOnRow(point), hitColumn = HitTestOnColumn(point);
  if (hitRow < 0 || hitColumn < 0) return nullptr;
  const TGridRange* const range = cells_[hitRow][hitColumn].GetRange();
  row = range ? range->GetCoord(TGridRange::kRow) : hitRow;
  column = range ? range->GetCoord(TGridRange::kColumn) : hitColumn;
  return &cells_[row][column];
}

// Looks.

void TGridStyle::CopyField(int bit, const TGridStyle& from) {
  if (bit == kHorMode) horMode_ = from.horMode_;
  if (bit == kVerMode) verMode_ = from.verMode_;
  if (bit == kTextStyle) textStyle_ = from.textStyle_;
  if (bit == kTextColor) textColor_ = from.textColor_;
  if (bit == kTextWrap) textWrap_ = from.textWrap_;
  if (bit == kLineSpaceFactor) lineSpaceFactor_ = from.lineSpaceFactor_;
  if (bit == kTextHeight) textHeight_ = from.textHeight_;
}

const TGridStyle& TDbSheet::GetCellGridStyle(const TGridStyle& style, int column, int bit) const {
  if (style.TestFlagBit(bit)) return style;
  // Columns say nothing about up and down: that is up to the rows.
  if (bit != TGridStyle::kVerMode && HasColumn(column) && columns_[column].style_.TestFlagBit(bit))
    return columns_[column].style_;
  return style_;
}

// For a cell outside the table the table's style comes back. Cells of a merged range take the
// style of its first cell.
TGridStyle TDbSheet::GetCellStyle(int row, int column) const {
  if (!HasRow(row) || !HasColumn(column)) return style_;
  if (const TGridRange* const range = cells_[row][column].GetRange()) {
    row = range->GetCoord(TGridRange::kRow);
    column = range->GetCoord(TGridRange::kColumn);
  }
  const TGridStyle& own = cells_[row][column].style_;
  TGridStyle style = own;
  // Walks the fields one bit at a time, so each can come from a different level: the height from
  // the cell, say, and the colour from its column. The flags are tested on the stored cell, not on
  // the copy being filled.
  for (int bit = 1; bit < TGridStyle::kAllFields; bit <<= 1)
    style.CopyField(bit, GetCellGridStyle(own, column, bit));
  // A nonzero mode of the row beats the table's but yields to the cell's; 0 means that the row
  // sets none.
  if (!own.TestFlagBit(TGridStyle::kVerMode) && rows_[row].verMode_) style.SetVerMode(rows_[row].verMode_);
  return style;
}

// A null own is allowed for callers that need no more than the value.
template <class Value>
static Value Told(const TGridStyle& style, int bit, int* own, Value value) {
  if (own) *own = style.TestFlagBit(bit);
  return value;
}

int TDbSheet::GetCellHorMode(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kHorMode, own, style.GetHorMode());
}
int TDbSheet::GetCellVerMode(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kVerMode, own, style.GetVerMode());
}
AcDbObjectId TDbSheet::GetCellTextStyle(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kTextStyle, own, style.GetTextStyleId());
}
int TDbSheet::GetCellTextColor(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kTextColor, own, style.GetTextColor());
}
int TDbSheet::IsCellWrapEnabled(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kTextWrap, own, style.GetTextWrap());
}
double TDbSheet::GetCellLineSpaceFactor(int row, int column, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kLineSpaceFactor, own, style.GetLineSpaceFactor());
}
double TDbSheet::GetCellTextHeight(int row, int column, LengthUnit unit, int* own) const {
  const TGridStyle style = GetCellStyle(row, column);
  return Told(style, TGridStyle::kTextHeight, own, FromPaper(style.GetTextHeight(), unit));
}

// Clears all three levels below the table's style: rows, columns and, through the column method,
// the cells. The title keeps its own looks.
void TDbSheet::DescInheritGridStyle() {
  assertWriteEnabled();
  for (TSheetRow& row : rows_) row.verMode_ = 0;
  for (int column = 0; column < GetColumnNum(); column++) {
    columns_[column].style_.SetOverrideAll(0);
    DescInheritColGridStyle(column);
  }
}

void TDbSheet::DescInheritColGridStyle(int column) {
  assertWriteEnabled();
  if (!HasColumn(column)) return;
  for (auto& row : cells_) row[column].style_.SetOverrideAll(0);
}

// Clears the vertical mode alone, as that is the one field a cell takes from its row; the others
// it takes from the column.
void TDbSheet::DescInheritRowGridStyle(int row) {
  assertWriteEnabled();
  if (!HasRow(row)) return;
  for (TGridCell& cell : cells_[row]) cell.style_.SetFlagBit(TGridStyle::kVerMode, 0);
}

void TDbSheet::DescInheritColDivider() {
  assertWriteEnabled();
  for (TSheetColumn& column : columns_) column.divider_.SetDividerFlag(TDividerStyle::kInherit);
}

void TDbSheet::DescInheritRowDivider(bool heightsToo) {
  assertWriteEnabled();
  for (TSheetRow& row : rows_) {
    row.divider_.SetDividerFlag(TDividerStyle::kInherit);
    if (!heightsToo) continue;
    row.heightStyle_ = TSheetRow::kInherit;
    // The number is copied too, because HeightOf falls back on it whenever the table's height
    // style is not fixed.
    row.height_ = rowHeight_;
  }
}
