// Drags the finished chain of the two-point dimension to its place, alone or with its overall dimension. Its
// extension lines begin at the row of wall ends nearest to its line; between each two walls what stands in
// the nearest row there is measured too.
#pragma once

#include <cmath>
#include <vector>

#include "annotate/dimension/create/preview_sets.h"
#include "platform/host/prompts/jig.h"
#include "platform/kernel/geometry/point_list.h"

// Places square to a chain, as distances.
class ChainLevels {
 public:
  explicit ChainLevels(double direction) : across_(-std::sin(direction), std::cos(direction), 0) {}
  double Of(const TADSGePoint3d& point) const { return across_.dotProduct(AcGeVector3d(point)); }
  TADSGePoint3d PointAt(double level) const { return across_ * level; }

 private:
  AcGeVector3d across_;
};

// Where measured walls end, or another wall stands across them.
struct WallRow {
  explicit WallRow(double level) : low(level), high(level) {}
  double NearLevel(double level) const {
    return std::fabs(level - low) <= std::fabs(level - high) ? low : high;
  }
  double low, high;        // levels; a row may step or slant
  bool holdsEnds = false;  // of what is measured
  bool isOfAxes = false;   // these reach out of the building
  bool isOfShaft = false;  // no wall there closes a room from one measured wall to another
  TADSGePointList points;  // of the openings and columns there, in order along the measuring line
};

using Bay = std::vector<WallRow>;  // the rows at a measured wall, or from one to the next

struct TwoPointChain {
  TADSGePoint3d measured;     // on the measuring line
  TADSGePointList crossings;  // always measured, in order along the measuring line
  std::vector<WallRow> rows;  // at least one: where extension lines may begin
  std::vector<Bay> bays;
};

class T2PtDimensionJig : public AcEdJig {
 public:
  T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points);  // the dimension stays the caller's
  DragStatus DragPosition();

  DragStatus sampler() override;
  bool update() override;
  AcDbEntity* entity() const override { return chain_; }

 protected:
  // What a chain has beside its line.
  struct Beside {
    double start = 0;        // level at which the extension lines begin
    bool isOfAxes = false;   // there
    TADSGePointList points;  // of openings and columns
  };
  Beside BesideOf(double line) const;
  void LayPoints();
  virtual void LayTotal(const TADSGePoint3d& anchor) { (void)anchor; }
  virtual void PlaceTotal() {}
  TDbDimension2* chain_;
  TwoPointChain points_;
  ChainLevels levels_;
  Beside beside_;
  TADSGePoint3d cursor_;
};

class T2PtDimensionJig2 : public T2PtDimensionJig {
 public:
  // beyond: how far outside the chain the overall dimension lies, paper millimetres.
  T2PtDimensionJig2(TDbDimension2* chain, const TwoPointChain& points, TDbDimension2* total, double beyond);
  AcDbEntity* entity() const override { return &preview_; }

 protected:
  void LayTotal(const TADSGePoint3d& anchor) override;
  void PlaceTotal() override;

 private:
  TDbDimension2* total_;
  double beyond_;
  mutable TMulDimEntity1 preview_;
};
