// Follows the pointer with a chain and its overall dimension.
#include "annotate/dimension/crossed/two_point_jig.h"

#include <cmath>

#include "annotate/dimension/create/dimension_line.h"
#include "platform/kernel/services/options.h"

static void AddPoints(TDbDimension2& dimension, const TADSGePointList& points) {
  for (const auto& point : points) dimension.AddSegment(point);
}

static void RemovePoints(TDbDimension2& dimension) {
  while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(0);
}

WallRow::WallRow(const ZYGeCurveSegment& wall, int atEnd, double direction)
    : end(atEnd ? wall.EndPoint() : wall.StartPoint()),
      outwards(-std::sin(direction), std::cos(direction), 0) {
  if (Beyond(atEnd ? wall.StartPoint() : wall.EndPoint()) > 0) outwards = -outwards;
}

T2PtDimensionJig::T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points)
    : chain_(chain), points_(points), row_(&RowBeside(chain->GetLocation())) {
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, row_->points);
  chain_->SetFixLinePos(row_->end);
}

AcEdJig::DragStatus T2PtDimensionJig::DragPosition() {
  setDispPrompt(L"\n请点取标注位置:");
  return drag();
}

AcEdJig::DragStatus T2PtDimensionJig::sampler() {
  setUserInputControls(kNullResponseAccepted | kAccept3dCoordinates);
  AcGePoint3d point;
  const auto status = acquirePoint(point);
  if (status != kNormal) return status;
  if (cursor_.Distance2d(point) <= VekGeLib::DistanceTolerance) return kNoChange;
  cursor_ = point;
  return kNormal;
}

bool T2PtDimensionJig::update() {
  const WallRow* const row = &RowBeside(cursor_);
  if (row != row_ && (!points_.crossings.IsEmpty() || !row->points.IsEmpty())) {
    row_ = row;
    LayPoints();
  }
  if (MoveDimLineTo(*chain_, cursor_)) PlaceTotal();
  return true;
}

// The nearest one. Where nothing is to be measured, extension lines would run from there back over the ends
// of walls that the dimension line has passed: the nearest of those comes first.
const WallRow& T2PtDimensionJig::RowBeside(const TADSGePoint3d& line) const {
  const WallRow *nearest = &points_.rows.front(), *passed = nullptr;
  for (const auto& row : points_.rows) {
    const double beyond = row.Beyond(line);
    if (std::fabs(beyond) < std::fabs(nearest->Beyond(line))) nearest = &row;
    if (beyond > 0 && (!passed || beyond < passed->Beyond(line))) passed = &row;
  }
  return passed && nearest->points.IsEmpty() ? *passed : *nearest;
}

void T2PtDimensionJig::LayPoints() {
  RemovePoints(*chain_);
  if (const auto* const first =
          points_.crossings.IsEmpty() ? row_->points.First() : points_.crossings.First())
    chain_->SetLocation(*first);
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, row_->points);
  chain_->SetFixLinePos(row_->end);
  LayTotal(row_->end);
}

T2PtDimensionJig2::T2PtDimensionJig2(TDbDimension2* chain, const TwoPointChain& points, TDbDimension2* total,
                                     double beyond)
    : T2PtDimensionJig(chain, points),
      total_(total),
      beyond_(beyond > 0 ? beyond : chain->GetPScale() * g_dMultDimDist) {
  preview_.first = chain;
  preview_.second = total;
  LayPoints();
}

void T2PtDimensionJig2::LayTotal(const TADSGePoint3d& anchor) {
  AcGePoint3d start, end;
  chain_->getStartPoint(start);
  chain_->getEndPoint(end);
  RemovePoints(*total_);
  total_->SetLocation(start);
  total_->AppendSegment(TADSGePoint3d(start).Distance2d(end), 1);
  total_->SetFixLinePos(anchor);
}

void T2PtDimensionJig2::PlaceTotal() {
  PlaceTotalBeside(*chain_, *total_, beyond_);
}
