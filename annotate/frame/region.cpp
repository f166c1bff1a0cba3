// A polygon that the user draws point by point.
#include "annotate/frame/region.h"

#include <vector>

#include "platform/kernel/services/draw_streams.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// Lets the user draw a polygon corner by corner, with each side shown on the screen, and gives the
// filter for walls and openings. The list holds the first point from the start and never gets
// empty, so there is always a point to draw the next side from. The caller's polygon is replaced
// only once the user closes it.
int GetPolygonByPoints(ZYGePoly2D& polygon) {
  std::vector<TADSGePoint3d> points(1);
  if (const int result = acedGetPoint(nullptr, L"\n多边形的第一点<退出>:", points[0]); result != RTNORM)
    return result;
  for (;;) {
    const bool canClose = points.size() >= 3;
    TADSGePoint3d next;
    acedInitGet(0, L"U");
    const int result = acedGetPoint(
        points.back(), canClose ? L"\n下一点或 [回退(U)]<封闭>: " : L"\n下一点或 [回退(U)]<退出>: ", next);
    if (result == RTKWORD) {
      // The first point cannot be taken back; the next one is simply asked for again.
      if (points.size() == 1) continue;
      const auto removed = points.back();
      points.pop_back();
      ZYGiScreenDrawStream(-1) << ZYGeLine(points.back(), removed);
      continue;
    }
    const bool closes = result == RTNONE && canClose;
    // Enter closes from three points on. With fewer it ends in RTERROR, as does any other answer
    // except Esc.
    if (result != RTNORM && !closes) return result == RTCAN ? RTCAN : RTERROR;
    if (closes) next = points[0];
    // A point on top of the last one, seen in plan, is asked for again. Closing is exempt, or a
    // last point that lies on the first would keep the loop going.
    if (points.back().Distance2d(next) <= VekGeLib::DistanceTolerance && !closes) continue;
    ZYGiScreenDrawStream(7) << ZYGeLine(points.back(), next);
    if (!closes) {
      points.push_back(next);
      continue;
    }
    polygon = ZYGePoly2D(1);
    for (const auto& point : points) polygon.AppendNode(point);
    polygon.Compress();
    // Counted again after Compress, so three picked points alone do not ensure RTNORM. On RTERROR
    // here the caller's polygon has already been replaced.
    return polygon.Length() >= 3 ? RTNORM : RTERROR;
  }
}

TRBList BuildWallOpeningFilter() {
  return {RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,VEK_OPENING"};
}
