// Commands that make dimensions longer or shorter, take intervals out of them, or make them of the host's.
#include <cmath>

#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/dimension/edit/interval_mark.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/picks.h"

namespace {

// What lies before and behind a point of the dimension line, complete dimensions in no drawing; both null
// when the point is no place between its ends.
struct Pieces {
  // Splitting at one point gives two new objects that belong to the caller, so they go straight
  // into the owning pointers. A failed split leaves both null, which callers use as the test for
  // an outer end.
  Pieces(const TDbDimension2& dimension, const TADSGePoint3d& at) {
    AcGePoint3dArray points;
    points.push_back(at);
    AcArray<void*> pieces;
    if (dimension.getSplitCurves(points, pieces) != Acad::eOk) return;
    before.reset(TDbDimension2::cast(static_cast<AcDbEntity*>(pieces[0])));
    behind.reset(TDbDimension2::cast(static_cast<AcDbEntity*>(pieces[1])));
  }
  std::unique_ptr<TDbDimension2> before, behind;
};

// Only the fields are copied, so the opened dimension stays the same object and the piece can be
// freed afterwards.
void Replace(TDbDimension2& dimension, const TDbDimension2& by) {
  CopyObjectFields(&by, &dimension);
}

// Keeps the piece nearer to the pick. On a line from 0 to 3000 cut at 1000, a pick at 2500 is 1500
// from the first piece and 0 from the second, so the second stays. A piece that cannot be measured
// counts as infinitely far; a tie keeps the first.
void Trim(TDbDimension2& dimension, const TADSGePoint3d& picked, const TADSGePoint3d& cut) {
  const Pieces pieces(dimension, cut);
  if (!pieces.before) return;
  AcGePoint3d nearest;
  const auto distance = [&](const TDbDimension2& piece) {
    return piece.getClosestPointTo(picked, nearest) == Acad::eOk ? picked.Distance2d(nearest) : HUGE_VAL;
  };
  Replace(dimension, distance(*pieces.before) <= distance(*pieces.behind) ? *pieces.before : *pieces.behind);
}

}  // namespace

void TDimTrimExt() {
  static constexpr wchar_t bound[] = L"\n尺寸对象已经绑定在其他对象上,不能进行编辑!";
  TEntitySet picked, converted;
  TADSGePoint3d point, base;
  if (SelectEntity(L"\n要裁剪或延伸的尺寸线<退出>: ", picked, point,
                   TRBList(RTDXF0, L"VEK_DIMENSION2,DIMENSION")) != RTNORM ||
      IsLocked(picked) || !TakeDimension(picked, converted))
    return;
  const ObjectGuard<TDbDimension2> dimension(converted.Id(), AcDb::kForRead);
  if (!dimension) return;
  if (dimension->IsBind()) return (void)acutPrintf(bound);
  // The pick may lie off the dimension line, so its nearest point there is used, both as the base
  // for the prompt and later as the side to keep.
  AcGePoint3d onLine;
  dimension->getClosestPointTo(UcsToWcs(point), onLine);
  converted.Highlight();
  const int result = AskDimPoint(*dimension, onLine, L"\n请给出裁剪延伸的基准点", base);
  // Comes before the result is tested, so that a cancelled prompt leaves no highlight behind.
  converted.Unhighlight();
  const auto line = dimension->GetDimCurve();
  TADSGePoint3d foot;
  if (result != RTNORM || line.ProjectToMe(base, foot) != RTNORM || dimension->upgradeOpen() != Acad::eOk)
    return;
  // The foot of the given point on the line decides: between the ends the dimension is cut there,
  // beyond them it gets a further point.
  if (IsBetweenEnds(foot, line))
    Trim(*dimension, onLine, foot);
  else if (dimension->AddSegment(foot))
    AdjustTexts(*dimension);
}

// Takes an interval out; what lies behind it becomes a dimension of its own.
static void RemoveInterval(TDbDimension2& dimension, int index) {
  const auto points = dimension.GetPolySegOnDimLine();
  const int last = dimension.GetSegmentNum() - 1;
  // Without its only interval nothing of the dimension would be left, so it is erased.
  if (last == 0) return (void)dimension.erase();
  // Both splits are made while the dimension is still whole. Interval i runs from points[i] to
  // points[i + 1]; taking out 1 of 0 to 2 keeps what lies before points[1] and makes a new
  // dimension of what lies behind points[2]. At an outer end the split yields null pieces.
  const Pieces first(dimension, points[index]), second(dimension, points[index + 1]);
  if (index == 0) {
    if (second.behind) Replace(dimension, *second.behind);
  } else if (first.before) {
    // The pieces own their objects, so the drawing gets a clone, in the block that holds the
    // original.
    if (index < last && second.behind) AddToBlock(dimension.ownerId(), CloneDim(*second.behind));
    Replace(dimension, *first.before);
  }
}

static void DeleteWhole() {
  TPickEntSet whole;
  if (SelectEntities(L"\n选择待删除的所有尺寸对象<退出>:", whole, TRBList(RTDXF0, L"VEK_DIMENSION2")) !=
      RTNORM)
    return;
  for (const TEntitySet dimension : whole)
    if (IsLocked(dimension)) break;
  whole.Erase();
}

void TDimDel() {
  // Drops a selection made before the command, which works on picks of its own.
  DocGetPickFirst().Free();
  for (;;) {
    const THookMsg hook;
    TEntitySet picked;
    TADSGePoint3d point;
    acedInitGet(0, L"A");
    const int result = SelectEntity(L"\n选择待删除尺寸的区间线或尺寸文字[整体删除(A)]<退出>: ", picked, point,
                                    TRBList(RTDXF0, L"VEK_DIMENSION2"));
    if (result == RTKWORD) return DeleteWhole();
    // An error without a value from the hook, such as a pick that hit nothing, asks again. The
    // hook is made anew for each prompt.
    if (result == RTERROR && !hook.GetValue()) continue;
    if (result != RTNORM) return;
    // The guard ends with each pass, so the dimension is closed again before the next pick.
    const ObjectGuard<TDbDimension2> dimension(picked.Id(), AcDb::kForWrite);
    if (IsLocked(picked) || !dimension) continue;
    if (dimension->IsBind()) return (void)acutPrintf(kBound);
    if (const int index = IntervalAt(*dimension, UcsToWcs(point)); index >= 0)
      RemoveInterval(*dimension, index);
  }
}

void TDimBreak() {
  TEntitySet picked;
  TADSGePoint3d point;
  if (SelectEntity(L"\n请在要打断的一侧点取尺寸线<退出>: ", picked, point,
                   TRBList(RTDXF0, L"VEK_DIMENSION2")) != RTNORM ||
      IsLocked(picked))
    return;
  const ObjectGuard<TDbDimension2> dimension(picked.Id(), AcDb::kForWrite);
  if (!dimension) return;
  if (dimension->IsBind()) return (void)acutPrintf(kBound);
  point = UcsToWcs(point);
  const auto points = dimension->GetPolySegOnDimLine();
  int index = IntervalOnLine(*dimension, point);
  if (index < 0) return;
  // The break goes to the nearer end of the picked interval. Between 1000 and 3000, a pick at 2600
  // moves the index on to the point at 3000.
  if (point.Distance(points[index + 1]) < point.Distance(points[index])) index++;
  // At the first or last point of the dimension there are no pieces, and nothing changes.
  if (const Pieces pieces(*dimension, points[index]); pieces.before) {
    AddToBlock(dimension->ownerId(), CloneDim(*pieces.behind));
    Replace(*dimension, *pieces.before);
  }
}

void TConvDim() {
  TPickEntSet selected, failed;
  if (SelectEntities(L"\n请选择ACAD尺寸标注: ", selected, TRBList(RTDXF0, L"DIMENSION,VEK_DIMENSION")) !=
      RTNORM)
    return;
  const int count = selected.Length();
  TEntitySet made;
  // One entity that cannot be converted does not stop the others; the failures are gathered,
  // counted and left highlighted for the user to find.
  for (const TEntitySet entity : selected)
    if (!ConvertDim(entity, made)) failed.Add(entity);
  if (failed.Length() == 0) return (void)acutPrintf(L"\n全部选中的%d个对象成功的转化为岱衡尺寸标注!", count);
  acutPrintf(L"\n有%d个对象不能被转化!", failed.Length());
  failed.Highlight();
}
