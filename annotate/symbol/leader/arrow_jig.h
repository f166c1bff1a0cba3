// Drags the newest piece of an arrow's path. Node 0 is the point given last, the last node the arrow's tip.
#pragma once

#include "annotate/symbol/leader/arrow_settings.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/package/symbol_jig.h"

class TArrowEdJig : public TSymbEdJig {
 public:
  enum Stage { kStraight = 1, kArc, kPointOnArc, kRadius };  // an arc is begun as a straight piece

  // The arrow stays the caller's. Its head follows the settings, which a dialog changes while the drag runs.
  TArrowEdJig(TDbSymbArrow* arrow, const ArrowSettings& settings) : arrow_(arrow), settings_(settings) {}
  int DoIt(int* keyword = nullptr) override;  // after anything but RTNORM the path is as it was
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool update() override;
  AcDbEntity* entity() const override { return arrow_; }

  int m_nStage = kStraight;

 private:
  TDbSymbArrow* arrow_;
  const ArrowSettings& settings_;
  ZYGePoly2D path_;  // without what is dragged
};

// Signed included angle of the piece from node 0 to node 1 of a path, as the pointer bends it: through the
// pointer, or with the radius that reaches from node 0 to it, on the pointer's side. Where no arc fits: as it
// was.
double AngleThrough(const ZYGePoly2D& path, const TADSGePoint3d& pointer);
double AngleOfRadius(const ZYGePoly2D& path, const TADSGePoint3d& pointer);
