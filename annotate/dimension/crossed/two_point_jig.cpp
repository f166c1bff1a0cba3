// Follows the pointer with a chain and its overall dimension.
#include "annotate/dimension/crossed/two_point_jig.h"

#include "annotate/dimension/create/dimension_line.h"
#include "platform/kernel/services/options.h"

static void AddPoints(TDbDimension2& dimension, const TADSGePointList& points) {
  for (const auto& point : points) dimension.AddSegment(point);
}

static void RemovePoints(TDbDimension2& dimension) {
  while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(0);
}

T2PtDimensionJig::T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points)
    : chain_(chain), points_(points) {
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, points_.nearEnd);
  chain_->SetFixLinePos(points_.wallLine.StartPoint());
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
  if (ChooseSide()) LayPoints();
  if (MoveDimLineTo(*chain_, cursor_)) PlaceTotal();
  return true;
}

bool T2PtDimensionJig::ChooseSide() {
  TADSGePoint3d foot;
  if (points_.wallLine.ProjectToMe(cursor_, foot) != RTNORM) return false;
  const double toNear = foot.Distance2d(points_.wallLine.StartPoint());
  const double toFar = foot.Distance2d(points_.wallLine.EndPoint());
  if (side_ == kNear ? toNear <= toFar : toFar <= toNear) return false;
  const Side other = side_ == kNear ? kFar : kNear;
  const auto& there = other == kNear ? points_.nearEnd : points_.farEnd;
  if (!points_.crossings.IsEmpty() || !there.IsEmpty()) side_ = other;
  return true;
}

void T2PtDimensionJig::LayPoints() {
  const auto& atEnd = side_ == kNear ? points_.nearEnd : points_.farEnd;
  const TADSGePoint3d anchor = side_ == kNear ? points_.wallLine.StartPoint() : points_.wallLine.EndPoint();
  RemovePoints(*chain_);
  if (const auto* const first = points_.crossings.IsEmpty() ? atEnd.First() : points_.crossings.First())
    chain_->SetLocation(*first);
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, atEnd);
  chain_->SetFixLinePos(anchor);
  LayTotal(anchor);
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
