// The page of arc grids: bays between rays and between arcs, and how the grid lies about its insertion point.
#pragma once

#include "annotate/axis/grid/arc_grid.h"
#include "annotate/axis/grid/page.h"

// Holds the one ArcGrid that the page edits and answers the base class's questions about it: which
// list is current, what the totals are, how the grid is built, placed, loaded and saved. The
// handlers change grid_ or list_ and then have the affected fields or the preview shown again.
class CArcAxisPage : public CAxisBasePage {
  DECLARE_DYNAMIC(CArcAxisPage)
 public:
  static constexpr UINT kTemplate = 1066;
  CArcAxisPage() : CAxisBasePage(1015, 68) {}
  void Restore() override;

 protected:
  // Returned by reference, so edits go straight into the grid; the result changes with list_ and
  // should not be kept across a change of list.
  BayList& GetCurList() override { return EditsAngles() ? grid_.angles : grid_.depths; }
  bool EditsAngles() const override { return list_ == 0; }
  std::pair<CString, CString> TotalTexts() const override;
  CString AngleText() const override;
  void TakeAngle(double degrees) override;
  TADSGePoint3d BasePoint() const override { return grid_.insertion; }
  GridPieces BuildGrid(bool isPreview) override;
  int Place(TPickEntSet& axes) override;
  void LoadFromFile() override;
  void SaveToFile() const override;

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnList(UINT);
  void OnDirection(UINT);
  void OnAskRadius();
  void OnRadiusChanged();
  void OnRadiusLeft();
  void OnNextCorner();
  void OnShareAxis();
  DECLARE_MESSAGE_MAP()

 private:
  CString RadiusText() const;
  void ShowRadius();
  void RefuseRadius();
  void NameSizeColumn();
  void ShowSharing();

  ArcGrid grid_;
  int list_ = 0;  // 0 angles, 1 depths
  CEdit radius_;
  CButton shareAxis_;
};
