// Follows the pointer with a chain and its overall dimension.
#include "annotate/dimension/crossed/two_point_jig.h"

#include <algorithm>
#include <cmath>

#include "annotate/dimension/create/dimension_line.h"
#include "platform/kernel/services/options.h"

static void AddPoints(TDbDimension2& dimension, const TADSGePointList& points) {
  for (const auto& point : points) dimension.AddSegment(point);
}

static void RemovePoints(TDbDimension2& dimension) {
  while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(0);
}

T2PtDimensionJig::T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points)
    : chain_(chain),
      points_(points),
      levels_(chain->GetRotation()),
      row_(&RowBeside(levels_.Of(points.measured))),
      start_(StartBeside(*row_, levels_.Of(points.measured))) {
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, row_->points);
  chain_->SetFixLinePos(levels_.PointAt(start_));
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
  const double line = levels_.Of(cursor_);
  const WallRow& row = RowBeside(line);
  const double start = StartBeside(row, line);
  if ((&row != row_ || start != start_) && (!points_.crossings.IsEmpty() || !row.points.IsEmpty())) {
    row_ = &row;
    start_ = start;
    LayPoints();
  }
  if (MoveDimLineTo(*chain_, cursor_)) PlaceTotal();
  return true;
}

const WallRow& T2PtDimensionJig::RowBeside(double line) const {
  return *std::min_element(points_.rows.begin(), points_.rows.end(), [&](const WallRow& a, const WallRow& b) {
    return std::fabs(a.NearLevel(line) - line) < std::fabs(b.NearLevel(line) - line);
  });
}

// Where nothing stands in the row, extension lines would run from there back over the ends of walls that the
// dimension line has passed: they begin at the last of those.
double T2PtDimensionJig::StartBeside(const WallRow& row, double line) const {
  const double measured = levels_.Of(points_.measured);
  const auto isPassed = [&](double level) { return (level - measured) * (level - line) < 0; };
  double start = row.NearLevel(line);
  if (!row.points.IsEmpty() || isPassed(start)) return start;
  for (const auto& other : points_.rows) {
    const double level = other.NearLevel(line);
    if (other.holdsEnds && isPassed(level) &&
        (!isPassed(start) || std::fabs(level - line) < std::fabs(start - line)))
      start = level;
  }
  return start;
}

void T2PtDimensionJig::LayPoints() {
  RemovePoints(*chain_);
  if (const auto* const first =
          points_.crossings.IsEmpty() ? row_->points.First() : points_.crossings.First())
    chain_->SetLocation(*first);
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, row_->points);
  chain_->SetFixLinePos(levels_.PointAt(start_));
  LayTotal(levels_.PointAt(start_));
}

T2PtDimensionJig2::T2PtDimensionJig2(TDbDimension2* chain, const TwoPointChain& points, TDbDimension2* total,
                                     double beyond)
    : T2PtDimensionJig(chain, points), total_(total), beyond_(beyond * chain->GetPScale()) {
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
  total_->AppendSegment(TADSGePoint3d(start).Distance2d(end));
  total_->SetFixLinePos(anchor);
}

// Away from the wall at which the chain stands; beside the end of an axis away from what is measured.
void T2PtDimensionJig2::PlaceTotal() {
  const double line = levels_.Of(cursor_), from = row_->isOfAxes ? levels_.Of(points_.measured) : start_;
  total_->SetDimLinePos(levels_.PointAt(line + std::copysign(beyond_, line - from)));
}
