// The table of bays in the dialog of axis grids: a size and a count in each row.
#pragma once

#include "annotate/axis/grid/bays.h"
#include "platform/package/grid/grid.h"

inline constexpr UINT kTableChanged = WM_USER + 100;  // posted to the parent after every change by the user

class TAxisGrid : public WDGrid {
  DECLARE_DYNAMIC(TAxisGrid)
 public:
  TAxisGrid() : WDGrid(false, 100) {}
  bool holdsAngles = false;  // together 360 degrees at most

  BayList Bays() const;  // of the rows that are complete

 protected:
  void OnCellComboString(WDGridCell& cell, CComboBox& combo) override;
  bool OnModified(WDGridCell& cell, CString& text) override;
  void OnDataChanged() override;
  void OnInsertRow(WDGridRow& row) override;
  bool OnBeforePaste(long) override;
};

void SayNoBay(CWnd* dialog);
// Whether angles fit in one turn; else the user is told.
bool FitsInOneTurn(CWnd* dialog, double degrees);
