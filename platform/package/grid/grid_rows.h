// Rows, cells and columns of the grid control.
#pragma once

#include <memory>
#include <vector>

#include "platform/windows/base/text.h"

class WDGridRow;

// What a dialog attaches to a row; the row owns it.
class WRowData {
 public:
  virtual ~WRowData() = default;
};

class WDGridCell {
 public:
  const CString& GetText() const { return text_; }
  void SetText(const wchar_t* text) { text_ = text; }
  int GetCol() const;  // its place in its row
  WDGridRow& GetRow() const { return *row_; }

 private:
  friend class WDGridRow;
  WDGridRow* row_ = nullptr;
  CString text_;
};

class WDGridRow {
 public:
  explicit WDGridRow(int columns = 0) { SetCellNum(columns); }
  virtual ~WDGridRow() = default;
  WDGridRow(const WDGridRow&) = delete;

  int GetCellNum() const { return static_cast<int>(cells_.size()); }
  void SetCellNum(int columns);
  WDGridCell& operator[](int column) { return *cells_.at(column); }
  const WDGridCell& operator[](int column) const { return *cells_.at(column); }
  void InsertCell(int column);
  void DeleteCell(int column);

  void SetExtendData(WRowData* data) { data_.reset(data); }
  WRowData* GetExtendData() const { return data_.get(); }  // null: none

  virtual bool IsTreeRow() const { return false; }
  WDGridRow* GetTreeRow() const { return tree_; }  // the row that folds this one away; null: none

 private:
  friend class WDGrid;
  friend class WDGridCell;
  std::vector<std::unique_ptr<WDGridCell>> cells_;
  std::unique_ptr<WRowData> data_;
  WDGridRow* tree_ = nullptr;
};

// A row whose child rows follow it and can be folded away.
class WDGridTreeRow : public WDGridRow {
 public:
  using WDGridRow::WDGridRow;
  bool IsTreeRow() const override { return true; }
  bool isOpen = true;
};

struct WDGridCol {
  CString heading;
  int width = 100;  // pixels
  bool isReadOnly = false;
  bool hasCombo = false;  // edited in a combo box, which OnCellComboString fills
  unsigned background = 0xFFFFFF;
};
