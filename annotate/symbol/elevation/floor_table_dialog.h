// Dialog 1072: the floors of a height mark, built up from their heights.
#pragma once

#include "annotate/symbol/elevation/floor_texts.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/package/grid/grid.h"
#include "platform/package/modeless_dialog.h"

// One column of heights. The parent gets WM_USER + 1 after each change, and when the keys come or go.
class TMutiElevGrid : public WDGrid {
 public:
  int m_threeDecimals = 1;
  CString Format(double height) const { return HeightText(height, m_threeDecimals); }
  CString Tidied(const CString& height) const;  // with the grid's decimals, when it is a number

 protected:
  bool OnModified(WDGridCell& cell, CString& text) override;
  void OnDataChanged() override;
  bool OnBeforeInsertRow(int index, WDGridRow*& row) override;
  LRESULT OnFocusMoved(WPARAM, LPARAM) override;
};

class CEditMutiElevDlg : public LumCAcUiDialog {
 public:
  explicit CEditMutiElevDlg(CWnd* parent) : LumCAcUiDialog(1072, parent) {}
  void SetPrecision(int threeDecimals) { grid_.m_threeDecimals = threeDecimals; }
  // The lowest first, at least one. From its note "3F" the numbers go on.
  void SetFloors(const std::vector<FloorText>& floors);
  const std::vector<FloorText>& GetFloors() const { return floors_; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnAdd();
  void OnClear();
  void OnNumbering();
  void OnStartFloor();
  LRESULT OnGridChanged(WPARAM, LPARAM);
  DECLARE_MESSAGE_MAP()

 private:
  double FloorHeight() const;  // metres
  void ShowHeights(const std::vector<CString>& heights);
  void SortHeights();  // the highest on top, as long as all of them are numbers
  void TakeHeights(const std::vector<CString>& heights);

  TMutiElevGrid grid_;
  std::vector<FloorText> floors_;
  int numbersFloors_ = 0;
  CString startFloor_ = L"1";
};
