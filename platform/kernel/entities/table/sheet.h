// VEK_SHEET: a table. Rows count from 0 at the top, columns from 0 at the left; the title is no row. Lengths
// are ps where a last argument f says 1, du where it says 0.
//
// Records, styles and cells are changed in place, after assertWriteEnabled. Changing a text leaves the row
// heights to CalculateRowHeight.
#pragma once

#include "platform/kernel/entities/table/sheet_parts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/geometry/polygon.h"

class TDbSheet : public TDbEntity {
 public:
  VEK_CLASS(TDbSheet)
  VEK_EDIT_METHOD
  TDbSheet();

  // New rows, columns and empty cells; title, styles, location and rotation stay.
  void InitSheet(int rows, int columns, double rowHeight, double columnWidth);
  int GetRowNum() const { return static_cast<int>(rows_.size()); }
  int GetColumnNum() const { return static_cast<int>(columns_.size()); }
  // Null outside the table.
  TSheetRow* GetRow(int row) { return HasRow(row) ? &rows_[row] : nullptr; }
  const TSheetRow* GetRow(int row) const { return HasRow(row) ? &rows_[row] : nullptr; }
  TSheetColumn* GetColumn(int column) { return HasColumn(column) ? &columns_[column] : nullptr; }
  const TSheetColumn* GetColumn(int column) const { return HasColumn(column) ? &columns_[column] : nullptr; }
  void SetRowAt(int row, const TSheetRow& record);
  void SetColumnAt(int column, const TSheetColumn& record);
  // A position's own cell, also where a merged one covers it. Null outside the table.
  TGridCell* operator()(int row, int column);
  const TGridCell* operator()(int row, int column) const;
  // The cell that shows at a position: the first of its merged ones. Inside the table only.
  TGridCell& ShownCell(int row, int column);
  const TGridCell& ShownCell(int row, int column) const;
  // Covered by a merged cell that begins elsewhere: neither drawn nor found, exported or added up.
  bool IsCovered(int row, int column) const;

  // Before a row or column; their number appends. Size, lines and styles are those of the neighbour before.
  // Merged cells that the new ones cut through grow.
  void AddRowAt(int row);
  void AddColumnAt(int column);
  // Merged cells shrink and keep what they show.
  void RemoveRow(int row) { RemoveRows(row, row); }
  void RemoveColumn(int column) { RemoveColumns(column, column); }
  void RemoveRows(int first, int last);
  void RemoveColumns(int first, int last);
  // Texts, styles and merges within the row take the place of the target's, or are exchanged. Columns in
  // which either row lies in a cell merged over several rows keep theirs, with all that is merged with them.
  // The same for columns.
  void CopyRow(int from, int to);
  void CopySheetColumn(int from, int to);
  void SwapRow(int a, int b);
  void SwapColumn(int a, int b);
  // One cell of the rectangle between two positions, grown until no merged cell sticks out of it. An empty
  // first cell takes the first text that showed.
  void MergeCells(int row1, int column1, int row2, int column2);
  void ExplodeCell(int row, int column);  // what was covered shows again
  // Appends the rows of another table below, else its columns at the right.
  void Merge(const TDbSheet& other, int byRows);
  // Whether cells end below or right of a position: false only inside a merged one.
  bool HasRowDivider(int row, int column) const;
  bool HasColumnDivider(int row, int column) const;

  // Upper left corner of the whole, title included. Columns run along the rotation, rows down from it.
  TADSGePoint3d GetLocation() const { return location_; }
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  TADSGePoint3d GetTopLeft() const { return location_; }
  double GetRotation() const { return rotation_; }
  void SetRotation(double angle) { Store(rotation_, angle); }
  double GetAngle() const { return rotation_ + GetLayoutRotation(); }  // at which it lies, WCS
  double GetSheetHeight(int withTitle, LengthUnit unit) const;
  double GetSheetWidth(LengthUnit unit) const { return GetColumnsWidth(0, GetColumnNum() - 1, unit); }
  double GetRowHeight(int row, LengthUnit unit) const { return GetRowsHeight(row, row, unit); }
  double GetColumnWidth(int column, LengthUnit unit) const { return GetColumnsWidth(column, column, unit); }
  double GetRowsHeight(int first, int last, LengthUnit unit) const;
  double GetColumnsWidth(int first, int last, LengthUnit unit) const;
  TADSGePoint3d GetCellSize(int row, int column, LengthUnit unit) const;  // of the whole merged cell
  // Upper left corners; the number of rows or columns gives the far edge.
  TADSGePoint3d GetCellPoint(int row, int column) const;
  TADSGePoint3d GetRowPoint(int row) const { return GetCellPoint(row, 0); }
  TADSGePoint3d GetColumnPoint(int column) const { return GetCellPoint(0, column); }
  ZYGePoly2D GetBorder() const;  // closed, round the rows; the title too unless it stands outside the border

  // The cell under a point, with the first row and column of a merged one. Null: none there.
  TGridCell* HitTestOnCell(const TADSGePoint3d& point, int& row, int& column);
  // Looks along one direction only: -1 before the first, -2 behind the last.
  int HitTestOnRow(const TADSGePoint3d& point) const;
  int HitTestOnColumn(const TADSGePoint3d& point) const;

  // Heights. Rows that inherit follow the table's style, and its height when that is fixed.
  int m_nRowHeightStyle = TSheetRow::kAtLeast;
  int GetRowHeightStyle(int row) const { return HeightStyleOf(rows_[row]); }  // which may be the table's
  double GetRowHeight(LengthUnit unit) const { return FromPaper(rowHeight_, unit); }
  void SetRowHeight(double height, LengthUnit unit) { Store(rowHeight_, ToPaper(height, unit)); }
  // Gives rows the height of their texts: automatic ones exactly, "at least" only grows. The last row of a
  // merged cell makes up what the others lack.
  void CalculateRowHeight(int row) { CalculateRowHeight(row, row); }
  void CalculateRowHeight(int first, int last);
  // The same where a text was written; a free row grows when it does not hold that.
  void MakeRoomForText(int row, int column);
  void GrowFreeRow(int row, int column);  // only the latter: for many texts with one CalculateRowHeight

  // Looks. Of cells the effective values; own tells whether the cell itself holds it.
  TGridStyle& GetGridStyle() { return style_; }
  const TGridStyle& GetGridStyle() const { return style_; }
  void SetGridStyle(const TGridStyle& style) { Store(style_, style); }
  TDividerStyle& GetRowDivider() { return rowDivider_; }
  const TDividerStyle& GetRowDivider() const { return rowDivider_; }
  TDividerStyle& GetColumnDivider() { return columnDivider_; }
  const TDividerStyle& GetColumnDivider() const { return columnDivider_; }
  TDividerStyle& GetBorderStyle() { return border_; }
  const TDividerStyle& GetBorderStyle() const { return border_; }
  TGridStyle GetCellStyle(int row, int column) const;  // all values; the bits are those of the cell
  int GetCellHorMode(int row, int column, int* own = nullptr) const;
  int GetCellVerMode(int row, int column, int* own = nullptr) const;
  AcDbObjectId GetCellTextStyle(int row, int column, int* own = nullptr) const;
  int GetCellTextColor(int row, int column, int* own = nullptr) const;
  int IsCellWrapEnabled(int row, int column, int* own = nullptr) const;
  double GetCellLineSpaceFactor(int row, int column, int* own = nullptr) const;
  double GetCellTextHeight(int row, int column, LengthUnit unit, int* own = nullptr) const;
  // The first of a style, the column and the table that holds a field.
  const TGridStyle& GetCellGridStyle(const TGridStyle& style, int column, int bit) const;
  // The levels below take the table's, column's or row's values.
  void DescInheritGridStyle();
  void DescInheritColGridStyle(int column);
  void DescInheritRowGridStyle(int row);
  void DescInheritColDivider();
  void DescInheritRowDivider(bool heightsToo = true);

  TSheetTitle& GetTitle() { return title_; }
  const TSheetTitle& GetTitle() const { return title_; }
  const CString& GetTitleText() const { return title_.GetCell().GetText(); }
  void SetTitleText(const wchar_t* text);
  void SetTitleHeight(double height, LengthUnit unit);  // 0: no title shows

  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // Cells row by row, then the title.
  int GetSubTextNum() const override { return GetRowNum() * GetColumnNum() + 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int) const override { return GetAngle(); }
  TSubText* GetSubTextAt(const TADSGePoint3d& point) const override;
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void AddGlyphAreas(int index, int first, int length, TTextRange& range) const override;
  void ApplyTextConverter(TextConverter convert, void* context) override;  // of blocks the values that show

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // The location, the right edges of columns that may be sized, the lower edges of free rows.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  // Distances of all edges from the location, ps: where each row and column begins, and where the last ends.
  struct Edges {
    std::vector<double> rows, columns;
  };
  struct Box {
    double left, top, width, height;  // from the location, ps
  };
  bool HasRow(int row) const { return row >= 0 && row < GetRowNum(); }
  bool HasColumn(int column) const { return column >= 0 && column < GetColumnNum(); }
  const Edges& GetEdges() const;
  double HeightOf(const TSheetRow& row) const;
  int HeightStyleOf(const TSheetRow& row) const;
  int LinesIn(int row, int column) const;  // of its text
  double NeededHeight(int row, int column) const;
  double NeededHeight(int row) const;
  TADSGePoint3d At(double right, double down) const;  // from the location, ps
  TADSGePoint3d ToLocal(const TADSGePoint3d& point) const;
  Box BoxOf(int index, const Edges& edges) const;

  // Rows and columns alike: a line of cells along an axis, and the places in it.
  int Count(int axis) const { return axis == TGridRange::kRow ? GetRowNum() : GetColumnNum(); }
  TGridCell& CellAt(int axis, int line, int place) {
    return axis == TGridRange::kRow ? cells_[line][place] : cells_[place][line];
  }
  void ShiftRanges(int axis, int from, int by);
  void HandOnShownCells(int axis, int first, int last);
  std::vector<char> PlacesToKeep(int axis, int a, int b);
  void CopyLine(int axis, int from, int to);
  void SwapLines(int axis, int a, int b);
  void SetRange(const TGridRange& range, bool merged);

  bool IsTitle(int index) const { return index == GetSubTextNum() - 1; }
  const TGridCell* CellOf(int index) const;
  std::unique_ptr<TDbMText> TextOf(const TGridStyle& style, const CString& text, int kind,
                                   double width) const;
  std::unique_ptr<TDbMText> PlacedText(int index, const Edges& edges) const;
  void DrawDividers(ZYGiExplodeDrawBase& target, const Edges& edges, int axis) const;
  void DrawBorder(ZYGiExplodeDrawBase& target, const Edges& edges) const;
  void DrawPath(ZYGiExplodeDrawBase& target, const TDividerStyle& style,
                const std::vector<AcGePoint3d>& corners, bool closed) const;
  void DrawBlock(ZYGiExplodeDrawBase& target, const CString& text, const Box& box) const;
  void FileLooks(AcDbDwgFiler& filer);
  bool CanMerge(const TGridRange& range) const;

  AcGePoint3d location_;
  double rotation_ = 0, rowHeight_ = 7;
  TSheetTitle title_;
  TGridStyle style_;
  TDividerStyle rowDivider_, columnDivider_, border_;
  std::vector<TSheetRow> rows_;
  std::vector<TSheetColumn> columns_;
  std::vector<std::vector<TGridCell>> cells_;  // of each row
  mutable Edges edges_;                        // of a resident table, until it changes
  mutable uint32_t edgesChange_ = 0;
};
