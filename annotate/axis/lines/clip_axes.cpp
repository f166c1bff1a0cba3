// TClipAxis and TRectClipAxis: take the part of the axes away that lies inside an outline, or on one side of
// a line.
#include <optional>
#include <vector>

#include "annotate/axis/lines/commands.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/region.h"
#include "annotate/frame/selection.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/draw_streams.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// outline: WCS. Its mark stays on the screen until that is drawn afresh.
void Clip(const TPickEntSet& axes, ZYGePoly2D outline) {
  // Only cut is erased, and only if the clipping succeeded; what comes back in rests stays in the
  // drawing.
  TPickEntSet cut, rests;
  if (VekExport2::PolyClip(axes, outline, cut, rests) == RTNORM) cut.Erase();
  // From WCS to UCS for the mark on the screen. This must follow the clipping, which takes the
  // outline in WCS.
  outline.TransUCS(0, 1);
  ZYGiScreenDrawStream(7) << outline;
}

// The line along which axes are cut, WCS: one that was picked, or through two points.
std::optional<ZYGeCurveSegment> AskCutLine() {
  TADSGePoint3d first, second;
  {
    // 512 is the snap to the nearest point of a curve, so a click on a line lands on it. The block
    // ends before the second point is asked for, which then has the snaps of the caller again.
    const ScopedVariable onCurves(L"OSMODE", 512);
    if (acedGetPoint(nullptr, L"\n请输入裁剪线的起点或选择一裁剪线:", first) != RTNORM) return {};
  }
  TEntitySet picked;
  AcGeMatrix3d toWorld;
  TADSGePoint3d at = first;
  // Anything but a line or a plane polyline counts as a plain first point, and the second one is
  // asked for below.
  if (SelectNestedEntity(L"", picked, toWorld, at, false) == RTNORM &&
      (picked.Is(L"LINE") || PlanePolyline::cast(LiveObject(picked)))) {
    ZYGePoly2D path(picked);
    // The picked entity may sit inside a block; its path is brought to WCS before distances are
    // measured.
    path.TransformBy(toWorld);
    const auto world = UcsToWcs(first);
    ZYGeCurveSegment nearest, segment;
    // Of a polyline only the segment nearest to the click cuts. The first is taken without
    // comparing, as nearest is still empty then.
    for (int i = 0; path.Nth(i, segment) == RTNORM; i++)
      if (i == 0 ||
          segment.closestPointTo(world).Distance2d(world) < nearest.closestPointTo(world).Distance2d(world))
        nearest = segment;
    if (nearest.IsValid()) return nearest.GetLine();
  }
  if (acedGetPoint(first, L"\n请输入裁剪线的终点:", second) != RTNORM) return {};
  return ZYGeCurveSegment(UcsToWcs(first), UcsToWcs(second), 0, 1);
}

// What remains of an axis when its part on the side of the point goes. Nothing to do where the cut line only
// touches it.
std::optional<ZYGeCurveSegment> CutBeyond(const ZYGeCurveSegment& axis, const ZYGeCurveSegment& cut,
                                          const TADSGePoint3d& side) {
  TADSGePoint3d crossing, unused;
  if (axis.Intersection(cut, crossing, unused) == 0) return {};
  // Signed distances, so the two sides of the cut line differ in sign.
  const double start = cut.GetDist2Me(axis.StartPoint()), end = cut.GetDist2Me(axis.EndPoint());
  if (std::min(std::fabs(start), std::fabs(end)) <= VekGeLib::DistanceTolerance) return {};
  // Equal signs mean that the end lies on the chosen side: with side at 2 and the end at 5 the
  // product is 10, and the piece from the start to the crossing remains. Otherwise the start's
  // piece goes.
  if (cut.GetDist2Me(side) * end > 0) return ZYGeCurveSegment(axis.StartPoint(), crossing, 0, 1);
  return ZYGeCurveSegment(crossing, axis.EndPoint(), 0, 1);
}

void AlignAxesToLine() {
  const ScopedVariable noSnaps(L"OSMODE", 0);
  const auto cut = AskCutLine();
  if (!cut || !cut->IsValid()) return;
  // Selection takes points in UCS, while the cut line is in WCS.
  TADSGePointList fence;
  for (const auto& end : {cut->StartPoint(), cut->EndPoint()}) fence.Append(WcsToUcs(end));
  ZYGiScreenDrawStream(-1, 1) << ZYGeLine(fence[0], fence[1]);
  TADSGePoint3d side;
  const int result = acedGetPoint(nullptr, L"\n请输入一点以确定裁剪的是哪一边:", side);
  // Wipes the drawn line off the screen, also when the user gave no point; that is why the result
  // is looked at only afterwards.
  acedRedraw(nullptr, 1);
  TPickEntSet axes;
  // The fence runs from end to end of the cut line and takes only LINE entities, since they are
  // opened as AcDbLine below.
  if (result != RTNORM || axes.Get(L"F", fence, nullptr, AxisFilter(L"LINE")) != RTNORM) return;
  for (const auto id : axes) {
    const ObjectGuard<AcDbLine> line(id, AcDb::kForWrite);
    const auto rest = line ? CutBeyond(ZYGeCurveSegment(TEntitySet(id)), *cut, UcsToWcs(side)) : std::nullopt;
    if (!rest) continue;
    line->setStartPoint(rest->StartPoint());
    line->setEndPoint(rest->EndPoint());
  }
}

void ClipByPolygon() {
  ZYGePoly2D outline;
  TPickEntSet axes;
  if (GetPolygonByPoints(outline) != RTNORM ||
      axes.Get(L"CP", outline.Polygon(30), nullptr, AxisFilter()) != RTNORM)
    return;
  // The outline was needed in UCS for the selection; Clip wants it in WCS.
  ZYGePoly2D world = outline;
  world.TransUCS(1, 0);
  Clip(axes, world);
}

}  // namespace

void TClipAxis() {
  PickedWindow window;
  // Lets the prompt return the two letters as keywords. With RTKWORD it is one of them, so
  // whatever is not P is F.
  acedInitGet(0, L"P F");
  const int result = SelectByWindow(L"\n矩形的第一个角点或 [多边形裁剪(P)/轴线取齐(F)]<退出>:", AxisFilter(),
                                    window, L"\n另一个角点<退出>:");
  if (result == RTNORM) return Clip(window.entities, window.polygon);
  if (result != RTKWORD) return;
  if (TypedLetter() == L'P')
    ClipByPolygon();
  else
    AlignAxesToLine();
}

void TRectClipAxis() {
  PickedWindow window;
  // No keywords here: anything but a finished window ends the command.
  if (SelectByWindow(L"\n第一个角点<退出>:", AxisFilter(), window, L"\n另一个角点<退出>:") == RTNORM)
    Clip(window.entities, window.polygon);
}
