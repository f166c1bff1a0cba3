// Dimensions across walls.
#include "annotate/dimension/building/walls/thickness_dimension.h"

#include "annotate/dimension/building/chain_record.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/styles.h"

// Builds a dimension from one wall face to the other, with its line through the two points, and
// adds it to the drawing. The first segment spans the faces, and the further points then divide or
// lengthen it.
AcDbObjectId AddThicknessDim(const TADSGePoint3d& from, const TADSGePoint3d& to,
                             const std::vector<TADSGePoint3d>& further) {
  auto dimension = std::make_unique<TDbDimension2>();
  dimension->SetLayoutRotation(UcsAngleToWcs(0));
  dimension->SetLocation(from);
  dimension->SetRotation(DirectionAngle(from, to));
  dimension->SetDist2DimLine(0, kPaper);
  dimension->AppendSegment(from.Distance2d(to));
  dimension->SetStyleId(InitDimStyle(kDimLinear));
  // The segment between the faces has to exist before these points can divide it.
  for (const auto& point : further) dimension->AddSegment(point);
  dimension->AdjustDim(1);  // whatever the option says: numbers never fit between the faces
  return AddDim(std::move(dimension));
}
