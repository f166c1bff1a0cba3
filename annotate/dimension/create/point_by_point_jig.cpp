// How the chain and its overall dimension follow the pointer.
#include "annotate/dimension/create/point_by_point_jig.h"

#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/point_by_point_dialog.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/sheets.h"
#include "platform/kernel/services/prompts.h"

// Each jig here works in two steps: Acquire asks for a point, constrained where the mode needs it,
// and update writes the result straight into the dimension passed to the constructor. What entity
// returns is then drawn, so the caller's own dimension changes during the drag. ChainPreview
// rebuilds the overall dimension at every call and lends both_ bare pointers, which hold only as
// long as the dimension and total_ do.
AcDbEntity* ChainPreview::Of(TDbDimension2& dimension) {
  if (!CDimContinueDlg::IsTotalWanted()) return &dimension;
  total_ = TotalOf(dimension);
  both_.first = &dimension;
  both_.second = total_.get();
  return &both_;
}

SecondPointJig::SecondPointJig(TDbDimension2& dimension, const std::optional<ViewportStyles>& styles)
    : TDimensionEdJig(dimension, dimension.GetLocation(), L"\n第二点<退出>: "), styles_(styles) {}

// In the horizontal and the vertical mode the second point lies on the UCS axis through the first.
AcEdJig::DragStatus SecondPointJig::Acquire(AcGePoint3d& point) {
  const AcGePoint3d start = dimension_.GetLocation();
  const int direction = CDimContinueDlg::GetDirectionMode();
  if (direction == CDimContinueDlg::kFree) return acquirePoint(point, start);
  const auto axis = Towards(UcsAngleToWcs(direction == CDimContinueDlg::kHorizontal ? 0 : M_PI / 2));
  const auto status = acquirePoint(point, start, axis);
  // Only the part along the axis counts: from 0,0 in horizontal mode a click at 3000,4000 becomes
  // 3000,0.
  point = start + axis * (point - start).dotProduct(axis);
  return status;
}

bool SecondPointJig::update() {
  const auto start = dimension_.GetLocation();
  const double length = start.Distance2d(point_);
  dimension_.SetRotation(acutAngle(start, point_));
  // A refused length leaves interval and style as they were, though the rotation has already
  // turned.
  if (!dimension_.IsValidSegment(length)) return true;
  dimension_.SetSegment(0, length);
  if (styles_) {
    const auto hit = FindViewportAtPoint(point_);
    const bool isScaled = hit.number == styles_->viewport || !hit.nearGeometry;
    dimension_.SetStyleId(isScaled ? styles_->scaled : styles_->plain);
  }
  return true;
}

SecondPointAgainJig::SecondPointAgainJig(TDbDimension2& dimension)
    : SecondPointJig(dimension, dimension.GetLocation(), L"\n请输入第二标注点<退出>: ", L"U"),
      rotation_(dimension.GetRotation()),
      distance_(dimension.GetDist2DimLine(kDrawn)) {}

bool SecondPointAgainJig::update() {
  SecondPointJig::update();
  // A turn of more than 90 degrees also flips the side that a positive distance means, so the sign
  // flips back: with the line at y 800, a new point at -2000,0 still leaves it at 800.
  const bool isBehind = std::cos(dimension_.GetRotation() - rotation_) < 0;
  dimension_.SetDist2DimLine(isBehind ? -distance_ : distance_, kDrawn);
  return true;
}

AcEdJig::DragStatus ChainLineJig::Acquire(AcGePoint3d& point) {
  TADSGePoint3d cursor;
  VekExport::GetWcsCursor(cursor);
  const auto start = dimension_.GetLocation();
  const double angle = dimension_.GetRotation();
  // The band starts at the pointer's foot on the measured line, so a typed distance counts square
  // to it.
  const auto foot = PointAt(start, angle, AcGeVector3d(cursor - start).dotProduct(Towards(angle)));
  return acquirePoint(point, foot, Towards(angle + M_PI / 2));
}

TotalDimensionJig::TotalDimensionJig(TDbDimension2& total, const TADSGePoint3d& base, const wchar_t* prompt,
                                     const wchar_t* keywords)
    : TDimensionEdJig(total, base, prompt, keywords),
      base_(base),
      start_(total.GetLocation()),
      length_(total.GetTotalSegValue()) {}

bool TotalDimensionJig::update() {
  const double angle = dimension_.GetRotation();
  const double place = AcGeVector3d(point_ - start_).dotProduct(Towards(angle));
  // Both ends come from the length at the start, so moves do not add up: with 3000, a pointer at
  // -2000 gives -2000 to 3000.
  const double from = std::min(place, 0.0), to = std::max(place, length_);
  dimension_.SetLocation(PointAt(start_, angle, from));
  dimension_.SetSegment(0, to - from);
  return true;
}

AcDbEntity* TotalDimensionJig::entity() const {
  return CDimContinueDlg::IsTotalWanted() ? &dimension_ : nullptr;
}
