// The page of rectangular grids: bays along four edges, and the angle between the two families of axes.
#pragma once

#include "annotate/axis/grid/page.h"
#include "annotate/axis/grid/rectangular_grid.h"

class CRectAxisPage : public CAxisBasePage {
  DECLARE_DYNAMIC(CRectAxisPage)
 public:
  static constexpr UINT kTemplate = 1069;
  CRectAxisPage() : CAxisBasePage(1024, 60) {}

 protected:
  BayList& GetCurList() override { return grid_.sides[side_]; }
  std::pair<CString, CString> TotalTexts() const override;
  CString AngleText() const override;
  void TakeAngle(double degrees) override;
  TADSGePoint3d BasePoint() const override { return grid_.base; }
  GridPieces BuildGrid(bool isPreview) override;
  int Place(TPickEntSet& axes) override;
  void LoadFromFile() override;
  void SaveToFile() const override;

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnSide(UINT);
  DECLARE_MESSAGE_MAP()

 private:
  RectangularGrid grid_;
  int side_ = RectangularGrid::kDown;  // the edge whose bays are edited
};
