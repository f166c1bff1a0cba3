// Follows the pointer with a chain and its overall dimension.
#include "annotate/dimension/crossed/two_point_jig.h"

#include <algorithm>
#include <cmath>

#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "platform/kernel/services/options.h"

static void AddPoints(TDbDimension2& dimension, const TADSGePointList& points) {
  for (const auto& point : points) dimension.AddSegment(point);
}

static void RemovePoints(TDbDimension2& dimension) {
  while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(0);
}

// BesideOf reads points_ and levels_, so these two must stay declared before beside_ in the class.
// LayPoints is not used here: from this constructor its call of LayTotal would reach the empty one
// of the base class.
T2PtDimensionJig::T2PtDimensionJig(TDbDimension2* chain, const TwoPointChain& points)
    : chain_(chain),
      points_(points),
      levels_(chain->GetRotation()),
      beside_(BesideOf(levels_.Of(points.measured))) {
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, beside_.points);
  chain_->SetFixLinePos(levels_.PointAt(beside_.start));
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
  // cursor_ keeps its old value here, so that several tiny movements add up until together they
  // exceed the tolerance.
  if (cursor_.Distance2d(point) <= VekGeLib::DistanceTolerance) return kNoChange;
  cursor_ = point;
  return kNormal;
}

bool T2PtDimensionJig::update() {
  const Beside beside = BesideOf(levels_.Of(cursor_));
  const bool isSame =
      beside.start == beside_.start &&
      std::equal(beside.points.begin(), beside.points.end(), beside_.points.begin(), beside_.points.end());
  // With neither crossings nor openings the chain would be left without points; it keeps the
  // former ones then, and beside_ still tells what is laid.
  if (!isSame && (!points_.crossings.IsEmpty() || !beside.points.IsEmpty())) {
    beside_ = beside;
    LayPoints();
  }
  if (MoveDimLineTo(*chain_, cursor_)) PlaceTotal();
  return true;
}

// The rows must not be empty, since the result of min_element is dereferenced. A row counts by its
// nearer edge, also for a line between its edges: a row from 0 to 600 is 200 away from a line at
// 200. Of equal distances the first row wins.
static const WallRow& NearestRow(const std::vector<WallRow>& rows, double line) {
  return *std::min_element(rows.begin(), rows.end(), [&](const WallRow& a, const WallRow& b) {
    return std::fabs(a.NearLevel(line) - line) < std::fabs(b.NearLevel(line) - line);
  });
}

// A shaft hides no windows beside it.
static WallRow NearestBehindShafts(std::vector<WallRow> rows, double line) {
  // A copy, because erasing moves the rows. With the line at 600, a shaft row at 800 without
  // openings gives way to a row at 0 that has a window, but stays chosen when that row has none.
  const WallRow nearest = NearestRow(rows, line);
  std::erase_if(rows, [](const WallRow& row) { return row.isOfShaft && row.points.IsEmpty(); });
  return rows.empty() || NearestRow(rows, line).points.IsEmpty() ? nearest : NearestRow(rows, line);
}

// Where nothing stands in the row, extension lines would run from there back over the ends of walls that the
// dimension line has passed: they begin at the last of those.
T2PtDimensionJig::Beside T2PtDimensionJig::BesideOf(double line) const {
  // Outside of the plan the chain tells of the whole front, however that steps; within it of one row.
  const auto isBelow = [&](const WallRow& other) { return other.low > line; };
  const auto isAbove = [&](const WallRow& other) { return other.high < line; };
  const bool isOutside = std::all_of(points_.rows.begin(), points_.rows.end(), isBelow) ||
                         std::all_of(points_.rows.begin(), points_.rows.end(), isAbove);
  const WallRow row = isOutside ? NearestRow(points_.rows, line) : NearestBehindShafts(points_.rows, line);
  Beside beside{row.NearLevel(line), row.isOfAxes, {}};
  // Outside, each bay gives its one nearest row, found by address. Within, a bay gives the rows
  // that overlap the chosen one, touching included: beside a row from 0 to 600 one from 600 to 900
  // counts, one from 700 does not.
  for (const Bay& bay : points_.bays)
    for (const WallRow& other : bay)
      if (isOutside ? &other == &NearestRow(bay, line) : other.low <= row.high && other.high >= row.low)
        for (const auto& point : other.points) beside.points.Append(point);
  SortByDistance(beside.points, points_.measured);
  const double measured = levels_.Of(points_.measured);
  // Strictly between the measuring line and the dimension line. Measured at 1000 with the line at
  // 6500, an end at 3000 is passed, as 2000 times -3500 is negative; one at 9000 is not. The loop
  // below then starts the extension lines at 3000, though 9000 is nearer.
  const auto isPassed = [&](double level) { return (level - measured) * (level - line) < 0; };
  if (!beside.points.IsEmpty() || isPassed(beside.start)) return beside;
  for (const auto& other : points_.rows) {
    const double level = other.NearLevel(line);
    if (other.holdsEnds && isPassed(level) &&
        (!isPassed(beside.start) || std::fabs(level - line) < std::fabs(beside.start - line)))
      beside.start = level;
  }
  return beside;
}

void T2PtDimensionJig::LayPoints() {
  RemovePoints(*chain_);
  if (const auto* const first =
          points_.crossings.IsEmpty() ? beside_.points.First() : points_.crossings.First())
    chain_->SetLocation(*first);
  AddPoints(*chain_, points_.crossings);
  AddPoints(*chain_, beside_.points);
  chain_->SetFixLinePos(levels_.PointAt(beside_.start));
  // Comes last, because the total reads the start and end of the finished chain.
  LayTotal(levels_.PointAt(beside_.start));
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
  // Standing at 0 with the line at -1500 and beyond_ 800, the total goes to -2300. An axis may end
  // beyond the line: with its end at -2000 the sign would turn the total inwards, hence the
  // measured point.
  const double line = levels_.Of(cursor_),
               from = beside_.isOfAxes ? levels_.Of(points_.measured) : beside_.start;
  total_->SetDimLinePos(levels_.PointAt(line + std::copysign(beyond_, line - from)));
}
