// Finding and ordering the axis lines of a grid.
#pragma once

#include <unordered_map>

#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"

// Entities of these types on the axis layers, also on those that came with another drawing.
TRBList AxisFilter(const wchar_t* types = L"LINE,ARC,CIRCLE");
// The same of one entity.
bool IsAxis(const AcDbEntity& entity, const wchar_t* types = L"LINE,ARC,CIRCLE");
// The layers of axes, also those that other offices name so: for measuring, which takes axes for walls else.
// Looks at each once.
class LayersOfAxes {
 public:
  bool HasLayerOf(const AcDbEntity& entity);

 private:
  std::unordered_map<AcDbObjectId, bool> layers_;
};
// What crosses the curve, in order along it.
TPickEntSet EntitiesAcross(const ZYGeCurveSegment& curve, const TRBList& filter);
TPickEntSet AxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types = L"LINE,ARC,CIRCLE");

// The axes of one grid, found on the axis layers from one that was picked.
class XAxisPickSet : public TPickEntSet {
 public:
  enum Kind {
    kRays = 1,      // lines through the common centre of the arcs and circles that the axis crosses; none in
                    // straight grids
    kArcs = 2,      // arcs and circles about the centre of the axis
    kParallel = 4,  // lines parallel to the axis that share a crossing line with it
  };
  XAxisPickSet(const TEntitySet& axis, int kind);

  TPickEntSet m_crossing;                               // the axes that cross them
  int IsArcAxis() const { return kind_ != kParallel; }  // the grid has arcs
  // Of the crossing ones; null when there is none.
  TEntitySet GetClosestAxis(const TADSGePoint3d& point) const;
  // The arcs and circles that cross the axis. The second argument is always 2.
  static TPickEntSet GetFromOppsite(const ZYGeCurveSegment& axis);
  // Axes from a to b, both included; radial ones counter-clockwise.
  static TPickEntSet GetFrom2Curve(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b);

 private:
  int kind_;
};

// Axes in the order in which they shall be numbered.
class XAxisDimSet : public TDPtrList<ZYGeCurveSegment> {
 public:
  XAxisDimSet() : TDPtrList(1) {}
  wchar_t m_szFirst[80] = L"1";

  static int g_AntiClockWise;                // 1: counter-clockwise on a full circle
  static double g_nAngleBegin;               // where the order begins on a full circle
  static const ZYGeCurveSegment* pSortBase;  // the curve that crosses all axes; not owned
  // -1 or 1: by the crossing with pSortBase along it.
  static int SortFunc(const ZYGeCurveSegment* a, const ZYGeCurveSegment* b);
};
