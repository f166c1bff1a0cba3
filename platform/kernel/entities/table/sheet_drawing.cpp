// Drawing tables: texts, blocks in cells, lines; and their grips.
#include <algorithm>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/table/cell_block.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"

namespace {

constexpr int kRow = TGridRange::kRow, kColumn = TGridRange::kColumn;
constexpr double kMargin = 1;  // ps round texts and blocks

// By layer and by block both mean: as the table itself.
int PieceColour(int colour) {
  return colour == 256 ? 0 : colour;
}

}  // namespace

bool TGridCell::IsBlock() const {
  return text_[0] == L'{' && TCellBlockInsert().ParserDesc(text_);
}

const TGridCell* TDbSheet::CellOf(int index) const {
  if (index < 0 || index >= GetSubTextNum()) return nullptr;
  return IsTitle(index) ? &title_.cell_ : &cells_[index / GetColumnNum()][index % GetColumnNum()];
}

TDbSheet::Box TDbSheet::BoxOf(int index, const Edges& edges) const {
  if (IsTitle(index)) return {0, 0, edges.columns.back(), edges.rows.front()};
  const int row = index / GetColumnNum(), column = index % GetColumnNum();
  const TGridRange* const range = cells_[row][column].GetRange();
  const double left = edges.columns[range ? range->GetCoord(kColumn) : column],
               right = edges.columns[(range ? range->GetCoordMax(kColumn) : column) + 1],
               top = edges.rows[range ? range->GetCoord(kRow) : row],
               bottom = edges.rows[(range ? range->GetCoordMax(kRow) : row) + 1];
  return {left, top, right - left, bottom - top};
}

// The text in its look, wrapped at a width (ps; 0: never), not yet in its place.
std::unique_ptr<TDbMText> TDbSheet::TextOf(const TGridStyle& style, const CString& shown, int kind,
                                           double width) const {
  auto text = std::make_unique<TDbMText>();
  text->SetPScale(GetPScale());
  text->SetRotation(GetAngle());
  text->SetStyleId(style.GetTextStyleId().isNull()
                       ? FindRecordFor<AcDbTextStyleTable>(*this, GetTextStyleName(kind))
                       : style.GetTextStyleId());
  text->SetHeight(style.GetTextHeight(), kPaper);
  text->SetLineSpace(style.GetLineSpaceFactor() * style.GetTextHeight(), kPaper);
  text->SetText(shown);
  text->SetPageWidth(width, kPaper);
  const int mode = style.GetHorMode();
  text->SetAlignment(mode == 1 || mode == 4 ? ZYGiExplodeDrawBase::kCentre
                     : mode == 2            ? ZYGiExplodeDrawBase::kRight
                     : mode == 5            ? ZYGiExplodeDrawBase::kBothSides
                                            : ZYGiExplodeDrawBase::kLeft);
  return text;
}

std::unique_ptr<TDbMText> TDbSheet::PlacedText(int index, const Edges& edges) const {
  const bool isTitle = IsTitle(index);
  const Box box = BoxOf(index, edges);
  const TGridStyle style =
      isTitle ? title_.cell_.style_ : GetCellStyle(index / GetColumnNum(), index % GetColumnNum());
  const double room = box.width - 2 * kMargin;
  const bool wraps = !isTitle && style.GetTextWrap() && room > 0;
  auto text = TextOf(style, CellOf(index)->text_, isTitle ? kTextTableTitle : kTextTable, wraps ? room : 0);

  double left = box.left + kMargin;
  if (!wraps) {
    double shown = ToPaper(text->GetShowWidth(), kDrawn);
    // A title stays in its row, however long it is.
    if (isTitle && shown > room && room > 0) {
      text->SetXScale(text->GetXScale() * room / shown);
      shown = room;
    }
    if (text->GetAlignment() == ZYGiExplodeDrawBase::kCentre) left = box.left + (box.width - shown) / 2;
    if (text->GetAlignment() == ZYGiExplodeDrawBase::kRight) left = box.left + box.width - kMargin - shown;
  }
  const double height = text->GetExtents(kPaper).y;
  double top = box.top + kMargin;
  if (style.GetVerMode() == 2) top = box.top + (box.height - height) / 2;
  if (style.GetVerMode() < 2) top = box.top + box.height - kMargin - height;
  text->SetLocation(At(left, top));
  return text;
}

int TDbSheet::LinesIn(int row, int column) const {
  const TGridCell& cell = ShownCell(row, column);
  if (cell.text_.IsEmpty() || cell.IsBlock()) return 1;
  const TGridStyle style = GetCellStyle(row, column);
  const double room = GetCellSize(row, column, kPaper).x - 2 * kMargin;
  const auto text = TextOf(style, cell.text_, kTextTable, style.GetTextWrap() && room > 0 ? room : 0);
  return static_cast<int>(text->PlaceLines().size());
}

// Half a text's height above and below it.
double TDbSheet::NeededHeight(int row, int column) const {
  const TGridStyle style = GetCellStyle(row, column);
  const int lines = LinesIn(row, column);
  return style.GetTextHeight() * (lines + 1 + (lines - 1) * style.GetLineSpaceFactor());
}

double TDbSheet::NeededHeight(int row) const {
  double needed = 0;
  for (int column = 0; column < GetColumnNum(); column++) {
    const TGridRange* const range = cells_[row][column].GetRange();
    if (range && (range->GetCoord(kColumn) != column || range->GetCoordMax(kRow) != row)) continue;
    const double above = range ? GetRowsHeight(range->GetCoord(kRow), row - 1, kPaper) : 0;
    needed = std::max(needed, NeededHeight(row, column) - above);
  }
  return needed;
}

void TDbSheet::CalculateRowHeight(int first, int last) {
  assertWriteEnabled();
  first = std::max(first, 0);
  last = std::min(last, GetRowNum() - 1);
  for (int row = first; row <= last; row++) {
    for (const TGridCell& cell : cells_[row]) last = std::max(last, cell.range_.last_[kRow]);
    const int style = HeightStyleOf(rows_[row]);
    if (style != TSheetRow::kAutomatic && style != TSheetRow::kAtLeast) continue;
    const double needed = NeededHeight(row);
    double& height = rows_[row].height_;
    if (needed > 0 && (style == TSheetRow::kAutomatic || needed > height + 1e-6)) height = needed;
  }
}

void TDbSheet::MakeRoomForText(int row, int column) {
  if (!HasRow(row) || !HasColumn(column)) return;
  CalculateRowHeight(row);
  GrowFreeRow(row, column);
}

void TDbSheet::GrowFreeRow(int row, int column) {
  const TGridRange* const range = cells_[row][column].GetRange();
  TSheetRow& last = rows_[range ? range->GetCoordMax(kRow) : row];
  if (HeightStyleOf(last) != TSheetRow::kFree) return;
  const double has = GetCellSize(row, column, kPaper).y, needed = NeededHeight(row, column),
               margins = GetCellStyle(row, column).GetTextHeight();
  if (needed - margins > has) last.height_ += needed - has;
}

void TDbSheet::DrawPath(ZYGiExplodeDrawBase& target, const TDividerStyle& style,
                        const std::vector<AcGePoint3d>& corners, bool closed) const {
  const auto piece = [&](std::unique_ptr<AcDbEntity> line) {
    if (!style.GetLineTypeId().isNull()) line->setLinetype(style.GetLineTypeId());
    target.Piece(std::move(line), PieceColour(style.GetColor()));
  };
  if (style.GetLineWidth() > 0) {
    auto path = std::make_unique<AcDbPolyline>();
    for (const AcGePoint3d& corner : corners) path->addVertexAt(path->numVerts(), {corner.x, corner.y});
    path->setClosed(closed);
    path->setConstantWidth(FromPaper(style.GetLineWidth(), kDrawn));
    path->setElevation(location_.z);
    return piece(std::move(path));
  }
  for (size_t i = 0; i + !closed < corners.size(); i++)
    piece(std::make_unique<AcDbLine>(corners[i], corners[(i + 1) % corners.size()]));
}

// The lines between rows, or between columns: as long as no merged cell lies across them.
void TDbSheet::DrawDividers(ZYGiExplodeDrawBase& target, const Edges& edges, int axis) const {
  const int across = 1 - axis, places = Count(across);
  const std::vector<double>&lines = axis == kRow ? edges.rows : edges.columns,
        &ends = axis == kRow ? edges.columns : edges.rows;
  for (int line = 0; line + 1 < Count(axis); line++) {
    const TDividerStyle& own = axis == kRow ? rows_[line].divider_ : columns_[line].divider_;
    const TDividerStyle& tables = axis == kRow ? rowDivider_ : columnDivider_;
    const TDividerStyle& style = own.GetDividerFlag() == TDividerStyle::kInherit ? tables : own;
    if (style.GetDividerFlag() == TDividerStyle::kNone) continue;
    const auto isOpen = [&](int place) {
      return axis == kRow ? HasRowDivider(line, place) : HasColumnDivider(place, line);
    };
    const auto point = [&](int place) {
      return axis == kRow ? At(ends[place], lines[line + 1]) : At(lines[line + 1], ends[place]);
    };
    for (int from = 0; from < places; from++) {
      if (!isOpen(from)) continue;
      int to = from;
      while (to < places && isOpen(to)) to++;
      DrawPath(target, style, {point(from), point(to)}, false);
      from = to;
    }
  }
}

void TDbSheet::DrawBorder(ZYGiExplodeDrawBase& target, const Edges& edges) const {
  const double title = edges.rows.front(), right = edges.columns.back();
  const bool holdsTitle = title > 0 && title_.divider_.GetDividerFlag() != TDividerStyle::kNone;
  if (holdsTitle) DrawPath(target, title_.divider_, {At(0, title), At(right, title)}, false);
  if (border_.GetDividerFlag() == TDividerStyle::kNone) return;
  const double top = holdsTitle ? 0 : title, bottom = edges.rows.back();
  DrawPath(target, border_, {At(0, top), At(0, bottom), At(right, bottom), At(right, top)}, true);
}

void TDbSheet::DrawBlock(ZYGiExplodeDrawBase& target, const CString& text, const Box& box) const {
  TCellBlockInsert insert;
  insert.ParserDesc(text);
  const AcDbObjectId block = FindRecordFor<AcDbBlockTable>(*this, insert.m_sBlockName);
  if (block.isNull()) return;
  auto reference = std::make_unique<AcDbBlockReference>(AcGePoint3d(), block);
  AcDbExtents extents;
  if (reference->getGeomExtents(extents) != Acad::eOk || extents.IsEmpty()) return;
  const AcGeVector3d size = extents.maxPoint() - extents.minPoint();
  double width = FromPaper(box.width - 2 * kMargin, kDrawn),
         height = FromPaper(box.height - 2 * kMargin, kDrawn);
  if (width <= 0 || height <= 0) return;
  if (insert.m_nFlag & TCellBlockInsert::kSquare) width = height = std::min(width, height);
  // A flat block leaves one direction open.
  double x = size.x > 0 ? width / size.x : height / size.y, y = size.y > 0 ? height / size.y : x;
  if (!(insert.m_nFlag & TCellBlockInsert::kAutoSize)) {
    const double shrink = std::min({1.0, x / std::abs(insert.m_dScale[0]), y / std::abs(insert.m_dScale[1])});
    x = insert.m_dScale[0] * shrink;
    y = insert.m_dScale[1] * shrink;
  } else if (insert.m_nFlag & TCellBlockInsert::kUniform) {
    x = y = std::min(x, y);
  }
  if (!std::isfinite(x) || !std::isfinite(y)) return;

  const AcGePoint3d middle = extents.minPoint() + size / 2;
  const AcGeVector3d offset(middle.x * x, middle.y * y, 0);
  reference->setScaleFactors({x, y, std::min(std::abs(x), std::abs(y))});
  reference->setPosition(At(box.left + box.width / 2, box.top + box.height / 2) - offset);
  reference->transformBy(
      AcGeMatrix3d::rotation(GetAngle(), AcGeVector3d::kZAxis, reference->position() + offset));
  insert.AddAttributes(*reference);
  target.Piece(std::move(reference));
}

Acad::ErrorStatus TDbSheet::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const Edges edges = GetEdges();
  for (int index = 0; index < GetSubTextNum(); index++) {
    const TGridCell& cell = *CellOf(index);
    if (cell.text_.IsEmpty()) continue;
    const bool isTitle = IsTitle(index);
    if (isTitle ? edges.rows.front() <= 0 : IsCovered(index / GetColumnNum(), index % GetColumnNum()))
      continue;
    if (cell.IsBlock())
      DrawBlock(target, cell.text_, BoxOf(index, edges));
    else
      target.Piece(PlacedText(index, edges),
                   PieceColour(isTitle ? cell.style_.GetTextColor()
                                       : GetCellTextColor(index / GetColumnNum(), index % GetColumnNum())));
  }
  if (rows_.empty() || columns_.empty()) return Acad::eOk;
  DrawDividers(target, edges, kRow);
  DrawDividers(target, edges, kColumn);
  DrawBorder(target, edges);
  return Acad::eOk;
}

// Texts.

CString TDbSheet::GetStoredText(int index) const {
  const TGridCell* const cell = CellOf(index);
  return cell ? cell->text_ : CString();
}

void TDbSheet::SetSubText(int index, const wchar_t* text) {
  const TGridCell* const cell = CellOf(index);
  if (!cell) return;
  Store(const_cast<TGridCell*>(cell)->text_, text);
  if (!IsTitle(index)) MakeRoomForText(index / GetColumnNum(), index % GetColumnNum());
}

TSubText* TDbSheet::GetSubText(int index) const {
  const TGridCell* const cell = CellOf(index);
  if (!cell || cell->IsBlock()) return nullptr;
  if (IsTitle(index) ? title_.ShownHeight() <= 0 : IsCovered(index / GetColumnNum(), index % GetColumnNum()))
    return nullptr;
  const Box box = BoxOf(index, GetEdges());
  const TADSGePoint3d middle = At(box.left + box.width / 2, box.top + box.height / 2),
                      half(FromPaper(box.width / 2, kDrawn), FromPaper(box.height / 2, kDrawn));
  return new TSubText(index, cell->text_, middle - half, middle + half);
}

TSubText* TDbSheet::GetSubTextAt(const TADSGePoint3d& point) const {
  const int row = HitTestOnRow(point), column = HitTestOnColumn(point);
  if (column < 0 || row == -2) return nullptr;
  if (row == -1) return ToLocal(point).y >= 0 ? GetSubText(GetSubTextNum() - 1) : nullptr;
  const TGridRange* const range = cells_[row][column].GetRange();
  return range ? GetSubText(range->GetCoord(kRow) * GetColumnNum() + range->GetCoord(kColumn))
               : GetSubText(row * GetColumnNum() + column);
}

void TDbSheet::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  if (CellOf(index)) PlacedText(index, GetEdges())->TDbText::AddGlyphAreas(0, first, length, range);
}

void TDbSheet::ApplyTextConverter(TextConverter convert, void* context) {
  const std::pair texts(convert, context);
  const auto convertCell = [](const wchar_t* source, TWCString& out, void* of) {
    const auto& [convertText, textContext] = *static_cast<const std::pair<TextConverter, void*>*>(of);
    TCellBlockInsert block;
    if (!block.ParserDesc(source)) return convertText(source, out, textContext);
    for (auto& [tag, value] : block.m_attributes)
      if (TWCString converted; convertText(value, converted, textContext) == RTNORM) value = converted;
    out = block.OutputDesc();
    return RTNORM;
  };
  TDbEntity::ApplyTextConverter(convertCell, const_cast<std::pair<TextConverter, void*>*>(&texts));
}

// Moving.

Acad::ErrorStatus TDbSheet::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  if (m.IsMirroring()) {
    // The table reads on in the mirrored place.
    const AcGePoint3d middle = At(GetSheetWidth(kPaper) / 2, GetSheetHeight(1, kPaper) / 2);
    location_ += m * middle - middle;
    return Acad::eOk;
  }
  const AcGeVector3d along = m * Towards(GetAngle());
  rotation_ += std::remainder(std::atan2(along.y, along.x) - GetAngle(), 2 * std::numbers::pi);
  location_.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subGetGripPoints(AcGePoint3dArray& points) const {
  const Edges& edges = GetEdges();
  points.push_back(location_);
  for (int column = 0; column < GetColumnNum(); column++)
    if (columns_[column].allowSizing_) points.push_back(At(edges.columns[column + 1], edges.rows.front()));
  for (int row = 0; row < GetRowNum(); row++)
    if (HeightStyleOf(rows_[row]) == TSheetRow::kFree) points.push_back(At(0, edges.rows[row + 1]));
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) {
    location_ += offset;
    return Acad::eOk;
  }
  const TADSGePoint3d moved = ToLocal(location_ + offset);
  int grip = 0;
  const auto stretch = [&](double& size, double by) {
    if (indices.contains(++grip) && size + by > 0) size += by;
  };
  for (TSheetColumn& column : columns_)
    if (column.allowSizing_) stretch(column.width_, moved.x);
  for (TSheetRow& row : rows_)
    if (HeightStyleOf(row) == TSheetRow::kFree) stretch(row.height_, moved.y);
  CalculateRowHeight(0, GetRowNum() - 1);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSheet::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}
