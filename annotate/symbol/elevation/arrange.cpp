// TArrangeElev: height marks onto one vertical, their base lines to another.
#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/copies_jig.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

using CElevationJig = CopiesJig;

namespace {

// Both: point WCS. The height stays.
void AlignMarkToPoint(const TADSGePoint3d& point, TDbSymbElevation& mark) {
  TADSGePoint3d location = WcsToUcs(mark.GetLocation());
  // Only x in the UCS changes, so the common vertical follows the user's axes, also where these
  // are turned against the WCS.
  location.x = WcsToUcs(point).x;
  mark.SetLocation(UcsToWcs(location));
}

void AlignBaseLineToPoint(const TADSGePoint3d& point, TDbSymbElevation& mark) {
  const double across = WcsToUcs(point).x - WcsToUcs(mark.GetLocation()).x;
  if (!mark.HasBaseLine() || std::fabs(across) <= VekGeLib::DistanceTolerance) return;
  if (mark.GetBaseLen(kDrawn) <= VekGeLib::DistanceTolerance)
    mark.SetBaseLen(1, kPaper);  // else it has no direction
  AcGePoint3dArray points;
  mark.getStretchPoints(points);
  const AcGeVector3d line = AcGeVector3d(points[1] - points[0]).normal();
  // The share of UCS x in one unit of the base line, negative where it runs to the left.
  const double slope = AcGeVector3d(WcsToUcs(line, 1)).x;
  const bool isVertical = std::fabs(slope) <= VekGeLib::_angSnap;
  // The length whose x part is the distance to the point: 6 across at a slope of 0.5 takes 12.
  if (!isVertical) mark.SetBaseLen(std::fabs(across / slope), kDrawn);
  // A line that runs away from the point, as with across -6 and slope 1, is mirrored about an axis
  // through the location at right angles to it, so the location stays. A vertical line reaches the
  // point at no length: it is only flipped.
  if (isVertical || across * slope < 0) {
    AcGeMatrix3d mirroring;
    mark.transformBy(mirroring.setToMirroring(mark.GetLocation(), AcGeVector3d(-line.y, line.x, 0)));
  }
}

using Aligning = void (*)(const TADSGePoint3d& point, TDbSymbElevation& mark);

void AlignAll(const TPickEntSet& marks, const TADSGePoint3d& point, Aligning align) {
  for (const TEntitySet entity : marks)
    if (const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite); mark) align(point, *mark);
}

// false: the user gave up. Enter leaves the marks as they are.
bool DragAndAlign(const TPickEntSet& marks, const wchar_t* prompt, Aligning align) {
  int answer;
  TADSGePoint3d point;
  {
    // The same function moves the dragged copies and later the marks. The cast is unchecked, so
    // the set must hold nothing but TDbSymbElevation.
    CElevationJig jig(marks, [align](AcDbEntity& copy, const TADSGePoint3d& to) {
      align(to, static_cast<TDbSymbElevation&>(copy));
    });
    jig.SetPrompt(prompt);
    jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
    answer = jig.DoIt();
    point = jig.GetPickPoint();
  }
  if (answer == RTNORM) AlignAll(marks, point, align);
  // Enter counts as going on, so the base lines are still asked for after the marks were left in
  // place.
  return answer == RTNORM || answer == RTNONE;
}

bool HasBaseLine(const TEntitySet& entity) {
  const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForRead);
  return mark && mark->HasBaseLine();
}

void AlignBaseLines(const TPickEntSet& marks) {
  if (std::any_of(marks.begin(), marks.end(), HasBaseLine))
    DragAndAlign(marks, L"\n请点取标高基线对齐点<不变>:", AlignBaseLineToPoint);
}

// Each answers whether the user wants the other way.
bool AlignFreely() {
  TPickEntSet marks;
  wchar_t keyword = 0;
  const int answer =
      SelectLoopWithCount(L"\n请选择需对齐的标高标注或[参考对齐(Q)]<退出>:", L"\n请选择需对齐的标高标注:",
                          HeightMarks(), marks, L"Q", &keyword, 0);
  marks.Unhighlight();
  if (answer != RTNORM) return answer == RTKWORD;
  marks = Editable(marks);
  // Marks go first: the base line's length is measured from the mark's final location.
  if (marks.Length() > 0 && DragAndAlign(marks, L"\n请点取标高对齐点<不变>:", AlignMarkToPoint))
    AlignBaseLines(marks);
  return false;
}

bool AlignToReference() {
  TEntitySet picked;
  wchar_t keyword = 0;
  const int answer =
      SelectEntity(L"\n请选择参考标高标注或[自由对齐(Q)]<退出>:", picked, HeightMarks(), L"Q", keyword);
  if (answer != RTNORM) return answer == RTKWORD;
  TPickEntSet marks;
  if (marks.Get(L":$", L"\n请选择需对齐的标高标注:", L"", HeightMarks()) != RTNORM) return false;
  TADSGePoint3d place;
  // The guard ends with this statement, so the reference is closed again before AlignAll opens
  // marks for writing; it may be among them.
  if (const ObjectGuard<TDbSymbElevation> reference(picked.Id(), AcDb::kForRead); reference)
    place = reference->GetLocation();
  else
    return false;
  marks = Editable(marks);
  AlignAll(marks, place, AlignMarkToPoint);
  AlignBaseLines(marks);
  return false;
}

}  // namespace

void TArrangeElev() {
  DocGetPickFirst().Free();
  // Starts with free alignment; each true, from the keyword, switches to the other way, and false
  // ends the command.
  for (bool free = true; free ? AlignFreely() : AlignToReference(); free = !free) continue;
}
