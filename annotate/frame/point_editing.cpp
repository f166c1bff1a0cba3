// Changes that the dimension commands make to dimensions.
#include "annotate/frame/point_editing.h"

#include <cmath>

#include "annotate/frame/ask_along.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"

// Copies dimensions, compares their factors, mirrors a text's place across the dimension line, and
// adds points that can be taken back. AddPointToDim puts a clone from before the change on the
// stack, and UndoLastDimPoint copies the newest clone's fields into the dimension, so a stack must
// stay with the one dimension that filled it. Both open the dimension for writing and then return
// it to reading.
std::unique_ptr<TDbDimension2> CloneDim(const TDbDimension2& dimension) {
  return std::unique_ptr<TDbDimension2>(TDbDimension2::cast(dimension.clone()));
}

bool HaveOneFactor(const TDbDimension2& a, const TDbDimension2& b) {
  // The quotient makes the tolerance relative: 0.001 and 0.002 lie close together, but 0.5 - 1 is
  // far from 0. The factor of b must not be 0.
  return std::fabs(a.GetLook().factor / b.GetLook().factor - 1) <= 1e-9;
}

TADSGePoint3d AcrossLine(const TDbDimension2& dimension, int index) {
  ZYGeCurveSegment interval = dimension.IntervalCurve(index);
  // Where an angular dimension shows chords, the text is mirrored at the interval's line instead
  // of its curve.
  if (dimension.IsAngular() && dimension.IsDimChord()) interval = ZYGeCurveSegment(interval.GetLine());
  const TADSGePoint3d place = dimension.GetTextPos(index);
  TADSGePoint3d foot;
  // The foot lies midway between the text and its mirror image: a text at y 3 with its foot at y 0
  // goes to 0 * 2 - 3 = -3. Without a foot the text's own place is returned.
  return interval.ProjectToMe(place, foot) == RTNORM ? foot * 2 - place : place;
}

AcDbObjectId AddDimCopy(const TDbDimension2& dimension) {
  auto copy = CloneDim(dimension);
  copy->SetLayoutRotation(UcsAngleToWcs(0));
  AdjustTexts(*copy);
  return AddToSpaceOnDefaultLayer(std::move(copy));
}

int AskDimPoint(const TDbDimension2& dimension, const TADSGePoint3d& base, const wchar_t* prompt,
                TADSGePoint3d& point) {
  // An angular dimension has no one direction along which its points lie, so a zero vector is
  // passed.
  const auto along = dimension.IsAngular() ? AcGeVector3d() : Towards(dimension.GetRotation());
  return AskAlong(base, along, prompt, point);
}

bool AddPointToDim(PointStack& points, TDbDimension2& dimension, const TADSGePoint3d& point) {
  if (dimension.upgradeOpen() != Acad::eOk) return false;
  // Taken before AddSegment changes the dimension, and dropped again if the point is not new.
  auto before = CloneDim(dimension);
  const bool isNew = dimension.AddSegment(point);
  if (isNew) {
    AdjustTexts(dimension);
    points.push_back({point, std::move(before)});
  }
  dimension.downgradeOpen();
  return isNew;
}

void UndoLastDimPoint(PointStack& points, TDbDimension2& dimension) {
  if (points.empty() || dimension.upgradeOpen() != Acad::eOk) return;
  CopyObjectFields(points.back().before.get(), &dimension);
  points.pop_back();
  dimension.downgradeOpen();
}
