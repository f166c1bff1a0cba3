// Chains from points in order.
#include "annotate/dimension/building/chain_record.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/services/styles.h"

// Turns points in order along a line or arc into a chain dimension, with an interval for each
// piece between neighbours that is long enough to count. CreateDimEntityFromVertexList builds it
// outside any drawing, AddDim puts it into the current space, and CreateDimFromVertexList does
// both.
std::unique_ptr<TDbDimension2> CreateDimEntityFromVertexList(const XThirdDimData& record) {
  auto dimension = std::make_unique<TDbDimension2>();
  dimension->SetLayoutRotation(UcsAngleToWcs(0));
  const ZYGePoly2D path = record.AsPoly2D();
  std::vector<ZYGeCurveSegment> pieces(path.TotalSegments());
  for (int i = 0; i < path.TotalSegments(); i++) path.Nth(i, pieces[i]);
  // Between points a hair apart a round path is straight.
  if (std::any_of(pieces.begin(), pieces.end(), [](const auto& piece) { return piece.IsArc(); }))
    std::erase_if(pieces, [](const auto& piece) { return piece.IsLine(); });
  for (const auto& piece : pieces) {
    const auto onLine = piece.Offset(record.side, record.lineDistance);
    // The first piece alone fixes place, direction and radii; the later ones only add their
    // lengths.
    if (&piece == &pieces.front()) {
      dimension->SetLocation(piece.Offset(record.side, record.startDistance).StartPoint());
      dimension->SetRotation(piece.IDirection(0));
      const double distance = std::abs(record.lineDistance - record.startDistance);
      // The sign tells the side: distances of 4 and 12 give 8 on the left and -8 on the right.
      dimension->SetDist2DimLine(record.side ? -distance : distance, kDrawn);
      if (piece.IsArc()) {
        dimension->SetAngular(1);
        dimension->SetObjRadius(piece.GetArc().GetRadius());
        dimension->SetDimRadius(onLine.GetArc().GetRadius());
      }
    }
    // Measured on the dimension line: an arc piece of 500 at radius 1000 counts 600 when the line
    // lies at radius 1200.
    if (dimension->IsValidSegment(onLine.GetLength())) dimension->AppendSegment(onLine.GetLength());
  }
  dimension->SetStyleId(InitDimStyle(dimension->IsAngular() ? kDimAngular : kDimLinear));
  dimension->RemoveZeroSegment();
  dimension->JoinShortIntervals();
  // Asked only now, because removing and joining may change the number of intervals.
  if (dimension->GetSegmentNum() == 0) return nullptr;
  AdjustTexts(*dimension);
  return dimension;
}

AcDbObjectId AddDim(std::unique_ptr<TDbDimension2> dimension) {
  if (!dimension) return AcDbObjectId();
  return AddToSpaceOnDefaultLayer(std::move(dimension));
}

AcDbObjectId CreateDimFromVertexList(const XThirdDimData& record) {
  return AddDim(CreateDimEntityFromVertexList(record));
}
