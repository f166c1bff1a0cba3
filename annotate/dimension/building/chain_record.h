// From points along a line or arc to a chain dimension beside it. Points WCS, lengths drawing units.
#pragma once

#include <memory>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/geometry/point_list.h"

class XThirdDimData : public TSortedVertexList {
 public:
  explicit XThirdDimData(const ZYGeCurveSegment& curve) : TSortedVertexList(curve) {}  // holds its two ends

  // From the curve to where the extension lines begin, and to the dimension line, which lies no nearer.
  double startDistance = 0, lineDistance = 0;
  int side = 0;             // of the curve: 0 left, 1 right
  TADSGePoint3d basePoint;  // on the side from which a wall is looked at: its near face counts
};

// In no drawing; null when the points give no interval.
std::unique_ptr<TDbDimension2> CreateDimEntityFromVertexList(const XThirdDimData& record);
// Added to the current space; null id: there is none.
AcDbObjectId CreateDimFromVertexList(const XThirdDimData& record);
AcDbObjectId AddDim(std::unique_ptr<TDbDimension2> dimension);  // null: nothing
