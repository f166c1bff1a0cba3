// Drags the finished chain of the two-point dimension to its place, alone or with its overall dimension. The
// end of the wall reference line nearer to the pointer is the one whose openings and columns are measured
// too.
#pragma once

#include "annotate/dimension/create/preview_sets.h"
#include "platform/host/prompts/jig.h"
#include "platform/kernel/geometry/point_list.h"

// What the measuring line gives, in the order along it.
struct TwoPointChain {
  ZYGeCurveSegment wallLine;        // along the measured walls, from their near to their far end
  TADSGePointList crossings;        // always measured
  TADSGePointList nearEnd, farEnd;  // measured while the dimension stands at that end
};

class T2PtDimensionJig : public AcEdJig {
 public:
  T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points);  // the dimension stays the caller's
  DragStatus DragPosition();

  DragStatus sampler() override;
  bool update() override;
  AcDbEntity* entity() const override { return chain_; }

 protected:
  enum Side { kNear = 1, kFar = 2 };
  bool ChooseSide();  // true: it may have changed, the points must be laid anew
  void LayPoints();
  virtual void LayTotal(const TADSGePoint3d& anchor) { (void)anchor; }
  virtual void PlaceTotal() {}
  TDbDimension2* chain_;
  TwoPointChain points_;
  Side side_ = kNear;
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
