// How the dimension follows the pointer in each mode.
#include "annotate/dimension/create/point_by_point_jig.h"

#include <numbers>

#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/point_by_point_dialog.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/last_point.h"
#include "annotate/frame/point_relations.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

using std::numbers::pi;
using VekGeLib::DistanceTolerance;

TDimensionEdJig::TDimensionEdJig(TDbDimension2* dimension, const wchar_t* prompt, const wchar_t* keywords,
                                 CDimContinueDlg* dialog)
    : prompt(prompt),
      keywords(keywords),
      dimension(dimension),
      lastPoint(dimension->GetLocation()),
      dialog_(dialog),
      monitor_(acDocManager->curDocument()) {}

int TDimensionEdJig::GetRtStatus(int* keyword) const {
  if (status_ == kCancel) return RTCAN;
  if (status_ == kNull) return RTNONE;
  if (status_ < 1) return RTNORM;
  if (keyword) *keyword = status_;
  return RTKWORD;
}

int TDimensionEdJig::Drag() {
  if (mode == kDimensionLine && dimension->IsDimChord() && dimension->IsAngular()) StraightenChord();
  try {
    setDispPrompt(L"%s", prompt);
    status_ = drag();
  } catch (...) {
    status_ = kCancel;
  }
  return GetRtStatus();
}

// The chord of an arc is measured by a straight dimension.
void TDimensionEdJig::StraightenChord() {
  const auto curve = dimension->GetDimCurve();
  const auto start = curve.StartPoint(), end = curve.EndPoint();
  while (dimension->GetSegmentNum() > 0) dimension->RemoveSegment(0);
  dimension->SetObjRadius(0);
  dimension->SetDimRadius(0);
  dimension->SetAngular(0);
  dimension->SetDimChord(0);
  dimension->AppendSegment(start.Distance2d(end));
  dimension->AddSegment(start);
  dimension->SetLocation(start);
  dimension->SetFixLinePos(start);
  dimension->SetRotation(ZYGeLine(start, end).Direction());
}

void TDimensionEdJig::UndoLastPoint() {
  const auto point = points.Pop();
  if (points.Length() > 1) dimension->FindAndRemoveSegment(point);
}

void TDimensionEdJig::RenewWorkingCopy() {
  workingCopy_ = CloneDim(*dimension);
}
void TDimensionEdJig::CommitWorkingCopy() {
  CopyObjectFields(workingCopy_.get(), dimension);
}

// The overall dimension is an option of the dialog: without one there is none.
bool TDimensionEdJig::IsTotalWanted() const {
  return dialog_ && CDimContinueDlg::IsTotalWanted();
}

void TDimensionEdJig::CreateTotalDim() {
  if (!IsTotalWanted()) return;
  total_ = std::make_unique<TDbDimension2>();
  CopyObjectFields(dimension, total_.get());
  total_->SetDist2DimLine(dimension->GetRealDist2DimLine() + g_dMultDimDist, kPaper);
}

void TDimensionEdJig::PlaceTotalDimLine() {
  if (total_) PlaceTotalBeside(*dimension, *total_);
}

void TDimensionEdJig::SetTotalLocation(const TADSGePoint3d& location, double length) {
  if (!total_) return;
  total_->SetLocation(location);
  total_->SetSegment(0, length);
}

void TDimensionEdJig::SetTotalDirection(double angle, double length) {
  if (!total_) return;
  total_->SetRotation(angle);
  total_->SetSegment(0, length);
}

AcEdJig::DragStatus TDimensionEdJig::sampler() {
  setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  if (keywords) setKeywordList(keywords);
  AcGePoint3d acquired;
  const auto status = Acquire(acquired);
  const auto point = KeepDirection(acquired);
  if (status == kNormal && point.Distance2d(lastPoint) <= DistanceTolerance) return kNoChange;
  lastPoint = point;
  return status;
}

AcEdJig::DragStatus TDimensionEdJig::Acquire(AcGePoint3d& point) {
  switch (mode) {
    case kSecondPoint:
      return acquirePoint(point, dimension->GetLocation());
    case kSecondPointAgain:
      return acquirePoint(point, points.Top());
    case kFurtherWithTotal:
      return acquirePoint(point, furtherBase);
    case kFurtherPoint:
      return acquirePoint(point, UcsToWcs(LastPoint()));
    case kDimensionLine:
    case kArcKind:
      break;
  }
  return noRubberBand_ ? acquirePoint(point) : acquirePoint(point, FootOnMeasuredLine());
}

// In the horizontal and the vertical mode the second point lies on the UCS axis through the first.
TADSGePoint3d TDimensionEdJig::KeepDirection(const TADSGePoint3d& point) const {
  const bool isSecond = mode == kSecondPoint || (mode == kSecondPointAgain && !HasSeveralPoints());
  if (!dialog_ || !isSecond || CDimContinueDlg::GetDirectionMode() == CDimContinueDlg::kFree) return point;
  auto kept = WcsToUcs(point);
  const auto start = WcsToUcs(dimension->GetLocation());
  if (CDimContinueDlg::GetDirectionMode() == CDimContinueDlg::kHorizontal)
    kept.y = start.y;
  else
    kept.x = start.x;
  return UcsToWcs(kept);
}

TADSGePoint3d TDimensionEdJig::FootOnMeasuredLine() const {
  const TADSGePoint3d first = points.IsEmpty() ? TADSGePoint3d() : points[0];
  const TADSGePoint3d second = points.Length() > 1 ? points[1] : first;
  TADSGePoint3d cursor, foot;
  VekExport::GetWcsCursor(cursor);
  return cursor.Project(ZYGeLine(first, second), foot) == RTNORM ? foot : second;
}

bool TDimensionEdJig::update() {
  switch (mode) {
    case kSecondPoint:
      UpdateSecondPoint();
      break;
    case kDimensionLine:
      UpdateDimensionLine();
      break;
    case kSecondPointAgain:
      return UpdateAgain();
    case kFurtherPoint:
      UpdateFurtherPoint();
      break;
    case kArcKind:
      UpdateArcKind();
      break;
    case kFurtherWithTotal:
      UpdateTotal();
      break;
  }
  return true;
}

void TDimensionEdJig::UpdateSecondPoint() {
  if (!total_) CreateTotalDim();
  const auto start = dimension->GetLocation();
  const double angle = acutAngle(start, lastPoint), length = start.Distance2d(lastPoint);
  dimension->SetRotation(angle);
  if (total_) total_->SetRotation(angle);
  if (!dimension->IsValidSegment(length)) return;
  dimension->SetSegment(0, length);
  if (total_) total_->SetSegment(0, length);
  if (followsViewports) ChooseStyle();
}

void TDimensionEdJig::ChooseStyle() {
  const auto hit = FindViewportAtPoint(lastPoint);
  usesScaledStyle = hit.number == startViewport || !hit.nearGeometry;
  dimension->SetStyleId(usesScaledStyle ? scaledStyle : plainStyle);
  if (total_) total_->SetStyleId(dimension->GetStyleId());
}

void TDimensionEdJig::UpdateDimensionLine() {
  if (!MoveDimLineTo(*dimension, lastPoint) || dimension->IsAngular() || !IsTotalWanted()) return;
  if (!total_) CreateTotalDim();
  PlaceTotalDimLine();
}

bool TDimensionEdJig::UpdateAgain() {
  if (!workingCopy_) RenewWorkingCopy();
  if (HasSeveralPoints()) {
    if (!workingCopy_->AddSegment(lastPoint)) return false;
  } else {
    // The dimension line keeps its place, on whichever side of the start the new point lies.
    const auto start = points.Top();
    const double length = start.Distance2d(lastPoint), angle = acutAngle(start, lastPoint);
    const double distance = dimension->GetDist2DimLine(kDrawn);
    workingCopy_->SetRotation(angle);
    workingCopy_->SetDist2DimLine(std::cos(angle - dimension->GetRotation()) < 0 ? -distance : distance,
                                  kDrawn);
    if (workingCopy_->IsValidSegment(length)) workingCopy_->SetSegment(0, length);
  }
  if (!IsTotalWanted()) return true;
  if (!total_) CreateTotalDim();
  total_->SetRotation(workingCopy_->GetRotation());
  SetTotalLocation(workingCopy_->GetLocation(), workingCopy_->GetTotalSegValue());
  PlaceTotalBeside(*workingCopy_, *total_);
  return true;
}

void TDimensionEdJig::UpdateFurtherPoint() {
  RenewWorkingCopy();
  workingCopy_->AddSegment(lastPoint);
}

void TDimensionEdJig::UpdateArcKind() {
  const auto& centre = measuredArc.GetCenterPt();
  const double scale = DocGetPScale(), radius = measuredArc.GetRadius();
  // Within the arc's span: outside the circle its length, inside it the chord, but between that and the
  // centre the angle. The chord of an arc above a half circle lies behind the centre.
  const bool isInSpan = measuredArc.m_sector.Has(acutAngle(centre, lastPoint));
  const bool isOutside = centre.Distance2d(lastPoint) >= radius;
  TADSGePoint3d crossing;
  const bool isBeyondChord =
      measuredArc.GetBulge() >= pi ||
      ZYGeLine(centre, lastPoint)
              .Intersection(ZYGeLine(measuredArc.GetStartPoint(), measuredArc.GetEndPoint()), crossing) > 0;
  const bool isLength = isInSpan && isOutside, isChord = isInSpan && !isOutside && isBeyondChord;
  const auto style = InitDimStyle(isLength ? kDimArcLength : isChord ? kDimLinear : kDimAngular);
  dimension->SetStyleId(isLength || isChord ? DimStyleAt(measuredArc.GetStartPoint(), style) : style);
  dimension->SetAngular(1);
  dimension->SetDimArcLen(isLength);
  dimension->SetDimChord(isChord);
  dimension->SetDist2DimLine(isLength ? -6.0 : isChord ? 0.0 : 10.0, kPaper);
  // Inside a small arc the dimension arc has half its radius: 10 mm on paper may reach beyond the centre.
  const double inner = radius - 10 * scale;
  dimension->SetDimRadius(isLength                    ? radius + 6 * scale
                          : isChord                   ? radius
                          : inner > DistanceTolerance ? inner
                                                      : radius / 2);
  if (!isLength && !isChord && inner <= DistanceTolerance) dimension->SetDist2DimLine(radius / 2, kDrawn);
}

void TDimensionEdJig::UpdateTotal() {
  dimension->RemoveSegment(0);
  dimension->AddSegment(lastPoint);
  if (!total_) CreateTotalDim();
  if (!total_) return;
  if (!totalBefore_) totalBefore_ = {total_->GetDimCurve(), total_->GetLocation()};
  const auto& [line, location] = *totalBefore_;
  TADSGePoint3d foot;
  if (line.ProjectToMe(lastPoint, foot) != RTNORM) return;
  const auto start = line.StartPoint(), end = line.EndPoint();
  const auto relation = GetPtSegmentRelation(foot, line);
  if (relation == kAtStart || relation == kAtEnd) return;
  if (relation == kInside) return SetTotalLocation(location, start.Distance2d(end));
  const double toStart = start.Distance2d(foot), toEnd = end.Distance2d(foot);
  if (toEnd <= toStart) return SetTotalLocation(location, toEnd + committedLength);
  const AcGeVector3d outwards = AcGeVector3d(start - end).normal();
  SetTotalLocation(location + TADSGePoint3d(outwards * toStart), toStart + committedLength);
}

AcDbEntity* TDimensionEdJig::entity() const {
  if (IsTotalWanted() && mode != kFurtherPoint && mode != kArcKind) {
    if (mode == kFurtherWithTotal && total_) return total_.get();
    preview_.first = mode == kSecondPointAgain && workingCopy_ ? workingCopy_.get() : dimension;
    preview_.second = total_.get();
    return &preview_;
  }
  if ((mode == kSecondPointAgain || mode == kFurtherPoint) && workingCopy_) return workingCopy_.get();
  return dimension;
}
