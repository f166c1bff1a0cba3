// The table.
#include "platform/kernel/entities/table/sheet.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/styles.h"

VEK_CLASS_BODY(TDbSheet, TDbEntity, L"VEK_SHEET")
VEK_EDIT_METHOD_BODY(TDbSheet)

namespace {

constexpr double kMargin = 1;     // ps beside the texts of cells
constexpr double kLineGap = 0.4;  // between lines, of the text height

}  // namespace

const wchar_t* TDbSheet::GetDefaultLayer() const {
  return LAY_SHEET;
}

void TDbSheet::InitSheet(int rows, int columns, double rowHeight, double columnWidth) {
  assertWriteEnabled();
  rows_.assign(std::max(rows, 0), {rowHeight});
  columns_.assign(std::max(columns, 0), {columnWidth});
  cells_.assign(rows_.size() * columns_.size(), {});
}

TGridCell* TDbSheet::operator()(int row, int column) {
  return GetRow(row) && GetColumn(column) ? &cells_[row * columns_.size() + column] : nullptr;
}

int TDbSheet::IsValid() const {
  return !cells_.empty() &&
         std::all_of(rows_.begin(), rows_.end(), [](auto& row) { return row.height > 0; }) &&
         std::all_of(columns_.begin(), columns_.end(), [](auto& column) { return column.width > 0; });
}

double TDbSheet::GetSheetHeight(int withTitle, int f) const {
  double height = withTitle ? titleHeight_ : 0;
  for (const TSheetRow& row : rows_) height += row.height;
  return FromPaper(height, f);
}

double TDbSheet::GetSheetWidth(int f) const {
  double width = 0;
  for (const TSheetColumn& column : columns_) width += column.width;
  return FromPaper(width, f);
}

TADSGePoint3d TDbSheet::At(double right, double down) const {
  return PolarPoint(PolarPoint(location_, Angle(), right), Angle() - std::numbers::pi / 2, down);
}

TADSGePoint3d TDbSheet::CornerOf(int row, int column) const {
  double right = 0, down = titleHeight_;
  for (int i = 0; i < std::min(row, GetRowNum()); i++) down += rows_[i].height;
  for (int i = 0; i < std::min(column, GetColumnNum()); i++) right += columns_[i].width;
  return At(FromPaper(right, 0), FromPaper(down, 0));
}

void TDbSheet::BoxOf(int index, TADSGePoint3d& middle, double& width, double& height) const {
  TADSGePoint3d corner = location_;
  if (index < static_cast<int>(cells_.size())) {
    const int row = index / GetColumnNum(), column = index % GetColumnNum();
    corner = CornerOf(row, column);
    width = FromPaper(columns_[column].width, 0);
    height = FromPaper(rows_[row].height, 0);
  } else {
    width = GetSheetWidth(0);
    height = FromPaper(titleHeight_, 0);
  }
  middle = PolarPoint(PolarPoint(corner, Angle(), width / 2), Angle() - std::numbers::pi / 2, height / 2);
}

CString TDbSheet::GetStoredText(int index) const {
  if (index == static_cast<int>(cells_.size())) return title_;
  return index >= 0 && index < static_cast<int>(cells_.size()) ? cells_[index].text_ : CString();
}

void TDbSheet::SetSubText(int index, const wchar_t* text) {
  if (index == static_cast<int>(cells_.size())) SetTitleText(text);
  if (index >= 0 && index < static_cast<int>(cells_.size())) Store(cells_[index].text_, text);
}

TSubText* TDbSheet::GetSubText(int index) const {
  const bool isTitle = index == static_cast<int>(cells_.size());
  if (index < 0 || index >= GetSubTextNum() || (isTitle && titleHeight_ <= 0)) return nullptr;
  TADSGePoint3d middle;
  double width, height;
  BoxOf(index, middle, width, height);
  const TADSGePoint3d half(width / 2, height / 2);
  return new TSubText(index, GetStoredText(index), middle - half, middle + half);
}

// Cells begin at their left, the title stands in its middle.
std::unique_ptr<TDbMText> TDbSheet::TextOf(int index) const {
  const bool isTitle = index == static_cast<int>(cells_.size());
  const int kind = isTitle ? kTextTableTitle : kTextTable;
  const double size = GetTextHeightByTs(kind);
  TADSGePoint3d middle;
  double width, height;
  BoxOf(index, middle, width, height);
  auto text = std::make_unique<TDbMText>();
  text->SetPScale(GetPScale());
  text->SetLayoutRotation(GetLayoutRotation());
  text->SetRotation(rotation_);
  text->SetStyleId(VekExport::GetTextStyleId(GetTextStyleName(kind)));
  text->SetHeight(size, 1);
  text->SetLineSpace(kLineGap * size, 1);
  text->SetText(GetStoredText(index));
  text->SetPageWidth(width - 2 * FromPaper(kMargin, 0), 0);
  text->SetAlignment(isTitle ? ZYGiExplodeDrawBase::kCentre : ZYGiExplodeDrawBase::kLeft);
  const double shown = text->GetExtents(0).y;
  text->SetLocation(PolarPoint(PolarPoint(middle, Angle(), FromPaper(kMargin, 0) - width / 2),
                               Angle() + std::numbers::pi / 2, shown / 2));
  return text;
}

Acad::ErrorStatus TDbSheet::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < GetSubTextNum(); i++) {
    const bool shown = i < static_cast<int>(cells_.size()) || titleHeight_ > 0;
    if (shown && !GetStoredText(i).IsEmpty()) target.Piece(TextOf(i));
  }
  const int rows = GetRowNum(), columns = GetColumnNum();
  for (int row = 0; row <= rows; row++) target.Line(CornerOf(row, 0), CornerOf(row, columns));
  for (int column = 0; column <= columns; column++) target.Line(CornerOf(0, column), CornerOf(rows, column));
  if (titleHeight_ > 0)
    target.Polyline({CornerOf(0, 0), At(0, 0), At(GetSheetWidth(0), 0), CornerOf(0, columns)}, {}, false);
  return Acad::eOk;
}

void TDbSheet::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.Field("location", 10, location_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("title", 1, title_);
  filer.Field("titleHeight", 40, titleHeight_);
  filer.ListField("rows", 90, rows_, [&](TSheetRow& row) { filer.Field("rowHeight", 41, row.height); });
  filer.ListField("columns", 91, columns_,
                  [&](TSheetColumn& column) { filer.Field("columnWidth", 42, column.width); });
  filer.ListField("cells", 92, cells_, [&](TGridCell& cell) { filer.Field("cell", 2, cell.text_); });
  if (cells_.size() == rows_.size() * columns_.size()) return;
  // A damaged table keeps the rows that are whole.
  rows_.resize(columns_.empty() ? 0 : std::min(rows_.size(), cells_.size() / columns_.size()));
  cells_.resize(rows_.size() * columns_.size());
}

Acad::ErrorStatus TDbSheet::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  if (m.det() < 0) {
    // The table reads on in the mirrored place.
    const double right = GetSheetWidth(0), down = GetSheetHeight(1, 0);
    const AcGePoint3d middle = m * AcGePoint3d(At(right / 2, down / 2));
    location_ = GetLocation() + (TADSGePoint3d(middle) - At(right / 2, down / 2));
    return Acad::eOk;
  }
  const AcGeVector3d along = m * AcGeVector3d(std::cos(Angle()), std::sin(Angle()), 0);
  rotation_ += std::remainder(std::atan2(along.y, along.x) - Angle(), 2 * std::numbers::pi);
  location_.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  for (int column = 1; column <= GetColumnNum(); column++) points.push_back(CornerOf(0, column));
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) {
    location_ += offset;
    return Acad::eOk;
  }
  const double wider = ToPaper(offset.dotProduct(PolarPoint({}, Angle(), 1)), 0);
  for (int column = 0; column < GetColumnNum(); column++)
    if (double& width = columns_[column].width; indices.contains(column + 1) && width + wider > 0)
      width += wider;
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}
