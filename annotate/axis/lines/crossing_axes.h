// When a grid gets a bay more, the axes that cross it reach past its last one again.
#pragma once

#include <vector>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_net.h"

// A new axis beyond the last one of a grid. Points WCS.
class AddedBay {
 public:
  AddedBay(const std::vector<ZYGeCurveSegment>& grid, const ZYGeCurveSegment& added);
  int LastAxis() const { return last_; }             // of the grid, by index; -1: the new one lies inside
  bool IsFirst(const ZYGeCurveSegment& axis) const;  // of a straight grid: on the other side
  // The axes that cross the last one shall reach as far past the new one as they do past the first on the
  // other side, or did past the last, whatever is less.
  void KeepOverhang(const std::vector<ZYGeCurveSegment>& crossing);
  // An axis with those ends further out that reached the last one.
  ZYGeCurveSegment Grown(const ZYGeCurveSegment& crossing) const;
  // The way of such an end, for what stands there. Between arcs it leads outwards everywhere: RadiusChange.
  AcGeMatrix3d WayOf(const TADSGePoint3d& from, const TADSGePoint3d& to) const;
  double RadiusChange() const { return net_.kind == AxisNet::Arcs ? side_ * growth_ : 0; }

 private:
  void FindLastAxis(const std::vector<ZYGeCurveSegment>& grid);
  void FindLastRay(const std::vector<ZYGeCurveSegment>& grid);
  std::pair<double, double> OverhangOf(const ZYGeCurveSegment& crossing) const;
  double PlaceOf(const TADSGePoint3d& point) const;
  double Tolerance() const;
  TADSGePoint3d MovedEnd(const TADSGePoint3d& end, const TADSGePoint3d& other) const;
  ZYGeCurveSegment GrownArc(const ZYGeArc& arc) const;

  AxisNet net_;
  ZYGeCurveSegment added_;
  int last_ = -1;
  int side_ = 1;  // the new axis lies left of the others, outside them or counter-clockwise; else -1
  // Between rays these are angles.
  double width_ = 0;    // of the new bay
  double depth_ = 0;    // of all others
  double growth_ = 0;   // of the crossing axes
  double lastRay_ = 0;  // its direction
};

// Draws them so, and moves the numbers and rows of dimensions at these ends along. grid: without the new
// axis. False: one of them is locked, which the user is told, and nothing changes.
bool LetCrossingAxesGrow(const XAxisPickSet& grid, XAxisPickSet::Kind kind, const ZYGeCurveSegment& added);
