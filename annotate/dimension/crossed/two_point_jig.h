// Drags the finished chain of the two-point dimension to its place, alone or with its overall dimension. The
// row of wall ends nearest to its line is measured too, and there its extension lines begin.
#pragma once

#include <vector>

#include "annotate/dimension/create/preview_sets.h"
#include "platform/host/prompts/jig.h"
#include "platform/kernel/geometry/point_list.h"

// Where measured walls end side by side. Points WCS.
struct WallRow {
  // At the start or the end (0, 1) of a wall; direction: of the chain.
  WallRow(const ZYGeCurveSegment& wall, int end, double direction);
  // How far the point lies outside the row.
  double Beyond(const TADSGePoint3d& point) const { return AcGeVector3d(point - end).dotProduct(outwards); }

  TADSGePoint3d end;       // the outermost one
  AcGeVector3d outwards;   // unit vector square to the chain, away from the walls
  TADSGePointList points;  // of the openings and columns there, in order along the measuring line
};

struct TwoPointChain {
  TADSGePointList crossings;  // always measured, in order along the measuring line
  std::vector<WallRow> rows;  // at least one
};

class T2PtDimensionJig : public AcEdJig {
 public:
  T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points);  // the dimension stays the caller's
  DragStatus DragPosition();

  DragStatus sampler() override;
  bool update() override;
  AcDbEntity* entity() const override { return chain_; }

 protected:
  const WallRow& RowBeside(const TADSGePoint3d& line) const;
  void LayPoints();
  virtual void LayTotal(const TADSGePoint3d& anchor) { (void)anchor; }
  virtual void PlaceTotal() {}
  TDbDimension2* chain_;
  TwoPointChain points_;
  const WallRow* row_;  // of points_
  TADSGePoint3d cursor_;
};

class T2PtDimensionJig2 : public T2PtDimensionJig {
 public:
  // beyond: how far outside the chain the overall dimension lies, drawing units; 0: one line spacing.
  T2PtDimensionJig2(TDbDimension2* chain, const TwoPointChain& points, TDbDimension2* total,
                    double beyond = 0);
  AcDbEntity* entity() const override { return &preview_; }

 protected:
  void LayTotal(const TADSGePoint3d& anchor) override;
  void PlaceTotal() override;

 private:
  TDbDimension2* total_;
  double beyond_;
  mutable TMulDimEntity1 preview_;
};
