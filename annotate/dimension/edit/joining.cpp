// TMergeDim and TConbineDim: several dimensions become one, several intervals become one.
#include <cmath>
#include <optional>

#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/point_relations.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// What the user wrote over an interval, or where he moved its text.
struct OwnInterval {
  TADSGePoint3d start, end;  // on the dimension line
  std::optional<CString> text;
  std::optional<TADSGePoint3d> place;
};

// Works only while the joined dimension still has its own points, so it runs before the merge.
// Interval i lies between points i and i + 1, which is why the points must outnumber the intervals
// by one.
std::vector<OwnInterval> OwnIntervals(const TDbDimension2& dimension) {
  const auto points = dimension.GetPolySegOnDimLine();
  std::vector<OwnInterval> own;
  for (int i = 0; i < dimension.GetSegmentNum(); i++) {
    // Both flags start as set; an interval that keeps them has a measured text in its usual place,
    // so there is nothing to carry over. If only one is cleared, just that part is stored and the
    // other stays empty.
    int measured = 1, usual = 1;
    const CString text = dimension.GetText(i, &measured);
    const TADSGePoint3d place = dimension.GetTextPos(i, &usual);
    if (measured && usual) continue;
    own.push_back({points[i], points[i + 1], {}, {}});
    if (!measured) own.back().text = text;
    if (!usual) own.back().place = place;
  }
  return own;
}

// The point comes by value, so it can be input and output of the projection without changing the
// caller's.
TADSGePoint3d FootOn(const ZYGeCurveSegment& curve, TADSGePoint3d point) {
  curve.ProjectToMe(point, point);
  return point;
}

// The interval of the dimension between the same two places; -1: there is none.
int SameInterval(const ZYGePoly2D& points, const TADSGePoint3d& a, const TADSGePoint3d& b) {
  // Compared in plan, so a difference in height does not count, and with twice the usual
  // tolerance.
  const auto isSame = [](const TADSGePoint3d& p, const TADSGePoint3d& q) {
    return p.Distance2d(q) <= 2 * VekGeLib::DistanceTolerance;
  };
  // Either order of the ends counts, as the joined dimension may run against the main one. Only
  // neighbouring points are compared: an interval from 0 to 10 that has got a point at 4 is not
  // found and gives -1.
  for (int i = 0; i + 1 < points.Length(); i++)
    if ((isSame(points[i], a) && isSame(points[i + 1], b)) ||
        (isSame(points[i], b) && isSame(points[i + 1], a)))
      return i;
  return -1;
}

// Own texts and moved ones arrive on the interval that they belonged to.
int MergeDimensionPoints(TDbDimension2& main, const TDbDimension2& joined) {
  // Taken before the merge, because afterwards the numbers of the intervals are those of the
  // merged chain. From there on an interval is found by its place alone.
  const auto own = OwnIntervals(joined);
  if (!main.MergeDim(&joined)) return 0;
  const auto points = main.GetPolySegOnDimLine();
  const auto line = main.GetDimCurve();
  for (const OwnInterval& interval : own) {
    // The joined line may lie at another distance, so its ends are first brought onto the line of
    // the main dimension.
    const TADSGePoint3d start = FootOn(line, interval.start), end = FootOn(line, interval.end);
    const int index = SameInterval(points, start, end);
    // An interval that the merge has split has no counterpart, and what was written over it is
    // dropped.
    if (index < 0) continue;
    if (interval.text) main.SetTextContent(index, *interval.text);
    // The text moves by the mean shift of the two ends. With ends (0,5) and (10,5) and feet (0,0)
    // and (10,0), the sum of the differences is (0,-10), half of it (0,-5), so the text keeps its
    // place relative to the line.
    if (interval.place)
      main.SetTextPos(index, *interval.place + (start + end - interval.start - interval.end) / 2);
  }
  return 1;
}

// Why points of one would get other numbers in the main dimension; null: they keep them.
const wchar_t* WhyNotComparable(const TDbDimension2& main, const TDbDimension2& joined) {
  if (main.IsAngular() != joined.IsAngular() || main.IsDimArcLen() != joined.IsDimArcLen())
    return L"\n直线类型的尺寸不能和角度类型的尺寸进行连接!";
  // Where neither shows lengths, factor and radius cannot change a number, so neither is compared.
  if (!main.ShowsLengths() && !joined.ShowsLengths()) return nullptr;
  if (!HaveOneFactor(main, joined)) return L"\n比例不同, 无法连接!";
  // One angle has different lengths at different radii, so two arcs must agree in radius once a
  // length is shown.
  const bool isAnotherArc = main.IsAngular() && std::fabs(main.MeasuredRadius() - joined.MeasuredRadius()) >
                                                    VekGeLib::DistanceTolerance;
  return isAnotherArc ? L"\n所标注的圆弧半径不一样, 无法连接!" : nullptr;
}

// Expects the main dimension open for reading and leaves it so: it is upgraded for this one merge,
// and each way on from there passes the downgrade at the end. The set comes by value because
// converting puts another entity into it.
void Join(TDbDimension2& main, TEntitySet entity) {
  if (IsLocked(entity)) return;
  // A copy serves as the source, so that the result can be written into the same variable.
  if (entity.Is(L"DIMENSION") && !ConvertDim(TEntitySet(entity), entity))
    return (void)acutPrintf(L"\n不能转化ACAD尺寸标注对象!");
  const ObjectGuard<TDbDimension2> joined(entity.Id(), AcDb::kForWrite);
  if (!joined) return;
  if (main.upgradeOpen() != Acad::eOk) return (void)acutPrintf(L"\n不能修改主尺寸!");
  if (const auto* const reason = WhyNotComparable(main, *joined)) {
    acutPrintf(reason);
  } else if (MergeDimensionPoints(main, *joined)) {
    // Erased only once its points are in the main dimension; one that was refused stays in the
    // drawing.
    joined->erase();
    AdjustTexts(main);
  } else {
    acutPrintf(main.IsAngular() ? L"\n角度类型的尺寸圆心不一样, 无法连接!"
                                : L"\n尺寸线的方向不平行, 无法连接!");
  }
  main.downgradeOpen();
}

}  // namespace

void TMergeDim() {
  // With 1, further picks add to the selection instead of replacing it; the old value returns when
  // the command ends.
  const ScopedVariable several(L"PICKADD", 1);
  TEntitySet picked, dimension;
  if (picked.FilterSelect(L"\n选择主尺寸标注<退出>: ", Dimensions()) != RTNORM) return;
  picked.Highlight();
  DocGetPickFirst().Free();
  TPickEntSet joined;
  const int result = SelectEntities(L"\n选择需要连接尺寸标注<退出>: ", joined, Dimensions());
  picked.Unhighlight();
  if (result != RTNORM) return;
  // Without this the main dimension, if selected again, would be merged with itself and then
  // erased.
  joined -= picked;
  if (!TakeDimension(picked, dimension)) return;
  // Stays open through all the joins, so each merge builds on the result of the one before.
  const ObjectGuard<TDbDimension2> main(dimension.Id(), AcDb::kForRead);
  if (!main) return;
  for (const TEntitySet entity : joined) Join(*main, entity);
}

namespace {

// A dimension as it was before a point was removed; the newest last.
struct RemovedPoint {
  AcDbObjectId dimension;
  std::unique_ptr<TDbDimension2> before;
};

// false: the dimension belongs to another object.
bool RemoveFramedPoints(const PickedWindow& window, std::vector<RemovedPoint>& removed) {
  for (const TEntitySet entity : window.entities) {
    const ObjectGuard<TDbDimension2> dimension(entity.Id(), AcDb::kForWrite);
    if (IsLocked(entity) || !dimension) continue;
    // A bound dimension ends the whole command, not just this window.
    if (dimension->IsBind()) return acutPrintf(kBound), false;
    // Read once before the loop. Points are removed by place and not by number, so the index stays
    // right while the dimension shrinks.
    const auto points = dimension->GetPolySegOnDimLine();
    // The two ends are passed over: of four points only 1 and 2 can go, and a dimension of one
    // interval loses nothing.
    for (int i = 1; i + 1 < points.Length(); i++) {
      if (GetPtPolyRelation(points[i], window.polygon) == kOff) continue;
      // One copy for each point, not for each window: after a window that took three points, the
      // user can undo three times.
      removed.push_back({entity.Id(), CloneDim(*dimension)});
      dimension->FindAndRemoveSegment(points[i]);
    }
  }
  return true;
}

// Needs at least one entry; the caller offers the keyword only then. The names refer into the last
// entry, so it is popped after their last use.
void PutBack(std::vector<RemovedPoint>& removed) {
  const auto& [id, before] = removed.back();
  if (const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite); dimension)
    CopyObjectFields(before.get(), dimension.Get());
  removed.pop_back();
}

}  // namespace

void TConbineDim() {
  // Object snaps would pull the corners of the window onto nearby geometry.
  const ScopedVariable snaps(L"OSMODE", 0);
  std::vector<RemovedPoint> removed;
  for (;;) {
    PickedWindow window;
    if (!removed.empty()) acedInitGet(0, L"U");
    const int result =
        SelectByWindow(removed.empty() ? L"\n请框选合并区间中的尺寸界线箭头<退出>: "
                                       : L"\n请框选合并区间中的尺寸界线箭头或 [撤消(U)]<退出>: ",
                       TRBList(RTDXF0, L"VEK_DIMENSION2"), window);
    if (result == RTKWORD)
      PutBack(removed);
    else if (result == RTNORM) {
      // Both other outcomes lead back to the prompt: an undo, and a window that was begun but
      // brought no selection.
      if (!RemoveFramedPoints(window, removed)) return;
    } else if (!window.isBegun) {
      return;
    }
  }
}
