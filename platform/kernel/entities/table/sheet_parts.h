// What a table consists of: the looks of texts and lines, cells, rows, columns and the title. Sizes ps.
//
// A look is kept on several levels: table, column, row, cell. A lower level holds a value of its own or takes
// that of the level above.
#pragma once

#include "platform/host/drawing/object.h"
#include "platform/windows/base/text.h"

// How texts stand in cells. A bit says that this level holds its own value; setting a value leaves the bits
// alone.
class TGridStyle {
 public:
  enum Field {
    kHorMode = 1,
    kVerMode = 2,
    kTextStyle = 4,
    kTextColor = 8,
    kTextWrap = 16,
    kLineSpaceFactor = 32,
    kTextHeight = 64,
    kAllFields = 127
  };
  int TestFlagBit(int bit) const { return (own_ & bit) != 0; }
  void SetFlagBit(int bit, int on = 1) { own_ = on ? own_ | bit : own_ & ~bit; }
  void SetOverrideAll(int on) { own_ = on ? kAllFields : 0; }

  int GetHorMode() const { return horMode_; }  // 0 left, 1 and 4 centre, 2 right, 5 both sides
  void SetHorMode(int mode) { horMode_ = mode; }
  int GetVerMode() const { return verMode_; }  // 0 and 1 bottom, 2 middle, 3 top
  void SetVerMode(int mode) { verMode_ = mode; }
  AcDbObjectId GetTextStyleId() const { return textStyle_; }  // null: the package's style for tables
  void SetTextStyleId(AcDbObjectId style) { textStyle_ = style; }
  int GetTextColor() const { return textColor_; }  // 0 ByBlock, 256 ByLayer
  void SetTextColor(int colour) { textColor_ = colour; }
  int GetTextWrap() const { return textWrap_; }
  void SetTextWrap(int wrap) { textWrap_ = wrap; }
  double GetLineSpaceFactor() const { return lineSpaceFactor_; }  // gap between lines, of the text height
  void SetLineSpaceFactor(double factor) { lineSpaceFactor_ = factor; }
  double GetTextHeight() const { return textHeight_; }
  void SetTextHeight(double height) { textHeight_ = height; }

  void CopyField(int bit, const TGridStyle& from);  // the value, not the bit
  void FileFields(AcDbDwgFiler& filer);
  bool operator==(const TGridStyle&) const = default;

 private:
  int own_ = 0;
  int horMode_ = 0, verMode_ = 2;
  AcDbObjectId textStyle_;
  int textColor_ = 256, textWrap_ = 1;
  double lineSpaceFactor_ = 0.4, textHeight_ = 3.5;
};

class TDividerStyle {
 public:
  enum TDividerFlag { kNone = 0, kLine = 1, kInherit = 2 };  // kInherit: the table's line of the same kind
  explicit TDividerStyle(int flag = kLine) : flag_(flag) {}
  int GetDividerFlag() const { return flag_; }
  void SetDividerFlag(int flag) { flag_ = flag; }
  int GetColor() const { return colour_; }
  void SetColor(int colour) { colour_ = colour; }
  AcDbObjectId GetLineTypeId() const { return lineType_; }
  void SetLineTypeId(AcDbObjectId type) { lineType_ = type; }
  double GetLineWidth() const { return width_; }
  void SetLineWidth(double width) { width_ = width; }

  void FileFields(AcDbDwgFiler& filer);
  bool operator==(const TDividerStyle&) const = default;

 private:
  int flag_, colour_ = 256;
  AcDbObjectId lineType_;
  double width_ = 0;
};

// Cells that are merged into one.
class TGridRange {
 public:
  enum Axis { kColumn = 0, kRow = 1 };
  int GetCoord(int axis) const { return first_[axis]; }
  int GetCoordMax(int axis) const { return last_[axis]; }
  int Count(int axis) const { return last_[axis] - first_[axis] + 1; }
  bool operator==(const TGridRange&) const = default;

 private:
  friend class TDbSheet;
  int first_[2] = {0, 0}, last_[2] = {-1, -1};
};

// A merged cell shows text and style of its first row and column; the others keep theirs, unseen.
class TGridCell {
 public:
  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { text_ = text; }
  bool IsBlock() const;  // the text describes a block, which shows in its place
  TGridStyle& GetGridStyle() { return style_; }
  const TGridStyle& GetGridStyle() const { return style_; }
  void SetGridStyle(const TGridStyle& style) { style_ = style; }
  bool IsRange() const { return range_.Count(TGridRange::kColumn) > 0; }
  const TGridRange* GetRange() const { return IsRange() ? &range_ : nullptr; }  // null: not merged

 private:
  friend class TDbSheet;
  CString text_;
  TGridStyle style_;
  TGridRange range_;
};

class TSheetRow {
 public:
  enum TRowHeightStyle { kFixed = 0, kAtLeast = 1, kFree = 2, kAutomatic = 3, kInherit = 4 };
  double GetHeight() const { return height_; }
  void SetHeight(double height) { height_ = height; }
  int GetVerMode() const { return verMode_; }  // 0: the table's
  void SetVerMode(int mode) { verMode_ = mode; }
  int GetRowHeightStyle() const { return heightStyle_; }
  void SetRowHeightStyle(int style) { heightStyle_ = style; }
  TDividerStyle& GetDividerStyle() { return divider_; }  // the line below the row
  const TDividerStyle& GetDividerStyle() const { return divider_; }

 private:
  friend class TDbSheet;
  double height_ = 7;
  int verMode_ = 0, heightStyle_ = kInherit;
  TDividerStyle divider_{TDividerStyle::kInherit};
};

class TSheetColumn {
 public:
  double GetWidth() const { return width_; }
  void SetWidth(double width) { width_ = width; }
  int AllowSizing() const { return allowSizing_; }  // by grips
  void SetAllowSizing(int allow) { allowSizing_ = allow; }
  TGridStyle& GetGridStyle() { return style_; }
  const TGridStyle& GetGridStyle() const { return style_; }
  TDividerStyle& GetDividerStyle() { return divider_; }  // the line right of the column
  const TDividerStyle& GetDividerStyle() const { return divider_; }

 private:
  friend class TDbSheet;
  double width_ = 20;
  int allowSizing_ = 1;
  TGridStyle style_;
  TDividerStyle divider_{TDividerStyle::kInherit};
};

class TSheetTitle {
 public:
  int IsVisible() const { return visible_; }
  void SetVisible(int visible) { visible_ = visible; }
  double GetHeight() const { return height_; }
  void SetHeight(double height) { height_ = height; }
  double ShownHeight() const { return visible_ ? height_ : 0; }
  TGridCell& GetCell() { return cell_; }
  const TGridCell& GetCell() const { return cell_; }
  // The line below the title; flag 0: the title stands outside the border.
  TDividerStyle& GetDividerStyle() { return divider_; }
  const TDividerStyle& GetDividerStyle() const { return divider_; }

 private:
  friend class TDbSheet;
  int visible_ = 1;
  double height_ = 0;
  TGridCell cell_;
  TDividerStyle divider_;
};
