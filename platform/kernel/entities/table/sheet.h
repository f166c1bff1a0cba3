// VEK_SHEET: a table of plain cells with a title above them. Sizes ps unless a last argument f says 0: du.
#pragma once

#include "platform/kernel/entities/text/text.h"

class TGridCell {
 public:
  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { text_ = text; }

 private:
  friend class TDbSheet;
  CString text_;
};

struct TSheetRow {
  double GetHeight() const { return height; }
  void SetHeight(double ps) { height = ps; }
  double height = 7;
};

struct TSheetColumn {
  double GetWidth() const { return width; }
  void SetWidth(double ps) { width = ps; }
  double width = 20;
};

class TDbSheet : public TDbEntity {
 public:
  VEK_CLASS(TDbSheet)
  VEK_EDIT_METHOD

  // New rows, columns and empty cells; title, location and rotation stay.
  void InitSheet(int rows, int columns, double rowHeight, double columnWidth);
  int GetRowNum() const { return static_cast<int>(rows_.size()); }
  int GetColumnNum() const { return static_cast<int>(columns_.size()); }
  // Records and cells are changed after assertWriteEnabled; null outside the table.
  TSheetRow* GetRow(int row) { return row >= 0 && row < GetRowNum() ? &rows_[row] : nullptr; }
  TSheetColumn* GetColumn(int column) {
    return column >= 0 && column < GetColumnNum() ? &columns_[column] : nullptr;
  }
  TGridCell* operator()(int row, int column);

  // Upper left corner of the whole, title included. Columns run along the rotation, rows down from it.
  TADSGePoint3d GetLocation() const { return location_; }
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  TADSGePoint3d GetTopLeft(int = 1) const { return location_; }
  double GetRotation() const { return rotation_; }
  void SetRotation(double angle) { Store(rotation_, angle); }
  const CString& GetTitleText() const { return title_; }
  void SetTitleText(const wchar_t* text) { Store(title_, text); }
  void SetTitleHeight(double height, int f) { Store(titleHeight_, ToPaper(height, f)); }  // 0: no title shows
  double GetSheetHeight(int withTitle, int f) const;
  double GetSheetWidth(int f) const;
  TADSGePoint3d GetRowPoint(int row) const { return CornerOf(row, 0); }  // upper left corners
  TADSGePoint3d GetColumnPoint(int column) const { return CornerOf(0, column); }
  TADSGePoint3d GetCellPoint(int row, int column) const { return CornerOf(row, column); }

  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;
  // Cells row by row, then the title.
  int GetSubTextNum() const override { return static_cast<int>(cells_.size()) + 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int) const override { return Angle(); }
  CString GetStoredText(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // The location, then the right edge of each column.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;

 private:
  double Angle() const { return rotation_ + GetLayoutRotation(); }
  TADSGePoint3d At(double right, double down) const;  // from the location, du
  TADSGePoint3d CornerOf(int row, int column) const;
  // The place of a sub-text: cell or title.
  void BoxOf(int index, TADSGePoint3d& middle, double& width, double& height) const;
  std::unique_ptr<TDbMText> TextOf(int index) const;

  AcGePoint3d location_;
  double rotation_ = 0, titleHeight_ = 0;
  CString title_;
  std::vector<TSheetRow> rows_;
  std::vector<TSheetColumn> columns_;
  std::vector<TGridCell> cells_;  // row by row
};
