// Outlines of revision clouds.
#include "annotate/review/cloud_outline.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"

// Makes clouds by setting nodes at random distances along a path. Rectangle and circle are built
// as plain closed shapes and go through BuildCloudOutline, which cuts each segment into arcs. A
// path drawn by hand grows node by node in TraceCloud instead, and ClosedCloud fills the gap back
// to its start. Both ways end with a PathArea that is not positive, so finished outlines run in
// one direction.
static double LengthOf(const CString& text, double usual) {
  const double length = _wtof(text);
  return length > 0 ? length : usual;
}

// Texts that give no positive number count as 15 and 5, which at a print scale of 100 makes 1500
// and 500.
ArcLengths::ArcLengths(const CString& longestText, const CString& shortestText, double printScale)
    : longest(LengthOf(longestText, 15) * printScale), shortest(LengthOf(shortestText, 5) * printScale) {}

static double RandomStep(const ArcLengths& arcs) {
  // One of ten steps from 0 to 0.9 of the longest; those under the shortest get it added. With 15
  // and 5, a draw of 3 becomes 8 while 6 stays.
  const double step = std::rand() % 10 / 10.0 * arcs.longest;
  return arcs.shortest > step ? step + arcs.shortest : step;
}

static void AppendNew(ZYGePoly2D& outline, const TADSGePoint3d& node) {
  if (outline.Length() == 0 || outline[outline.Length() - 1].Distance(node) > VekGeLib::DistanceTolerance)
    outline.AppendNode(node);
}

// The start of the segment and nodes along it. One close before its end would leave a fleck of an arc there.
static void AppendSegmentArcs(ZYGePoly2D& outline, const ZYGeCurveSegment& segment, const ArcLengths& arcs) {
  constexpr double mostArcs = 2000;  // a cloud round a whole site is still drawn at once
  AppendNew(outline, segment.StartPoint());
  const double length = segment.GetLength(), last = length - arcs.shortest / 2;
  TADSGePoint3d node;
  // The lower bound on the step caps the number of nodes: a segment of 3000000 advances by at
  // least 1500. The end point is left out, as the next segment or the closing brings it.
  for (double at = 0; (at += std::max(RandomStep(arcs), length / mostArcs)) < last;)
    if (segment.Polar(at, node, 1) == RTNORM) AppendNew(outline, node);
}

// An arc of the cloud over more than a quarter of a circle would cut through what it surrounds.
static void AppendCurveArcs(ZYGePoly2D& outline, const ZYGeCurveSegment& curve, const ArcLengths& arcs) {
  // The bulge is the angle of the arc here. A half circle gives pi * 2 / pi = 2 parts, and the
  // small subtraction keeps rounding from making it 3. A straight segment gives 0 and is raised to
  // 1.
  const int parts =
      std::max(1, static_cast<int>(std::ceil(std::abs(curve.GetBulge()) * 2 / std::numbers::pi - 1e-9)));
  TADSGePoint3d from = curve.StartPoint(), to = curve.EndPoint();
  for (int i = 1; i <= parts; i++, from = to) {
    curve.Polar(curve.GetLength() * i / parts, to, 1);
    AppendSegmentArcs(outline, ZYGeCurveSegment(from, to, curve.GetBulge() / parts), arcs);
  }
}

ZYGePoly2D BuildCloudOutline(const ZYGePoly2D& path, const ArcLengths& arcs) {
  ZYGePoly2D closed = path;
  closed.SetClosed(1);
  // Turned before the arcs are set; it is closed first so that the last side is among the
  // segments.
  if (closed.PathArea() > 0) closed.Reverse();
  ZYGePoly2D outline(1);
  for (int i = 0; i < closed.TotalSegments(); i++) {
    ZYGeCurveSegment segment;
    if (closed.Nth(i, segment) == RTNORM) AppendCurveArcs(outline, segment, arcs);
  }
  outline.Compress();
  return outline;
}

ZYGePoly2D CircleCloud(const TADSGePoint3d& centre, double radius, const ArcLengths& arcs) {
  ZYGePoly2D circle(1);
  for (const double side : {1.0, -1.0})
    circle.AppendNode(centre + TADSGePoint3d(side * radius, 0, 0), std::numbers::pi);
  return BuildCloudOutline(circle, arcs);
}

ZYGePoly2D RectangleCloud(const TADSGePoint3d& corner, const TADSGePoint3d& opposite,
                          const ArcLengths& arcs) {
  ZYGePoly2D rectangle(1);
  // The corners are combined in UCS and converted afterwards; done in WCS, a turned UCS would give
  // a rectangle askew to the user's axes.
  for (const TADSGePoint3d& node :
       {corner, TADSGePoint3d(opposite.x, corner.y, 0), opposite, TADSGePoint3d(corner.x, opposite.y, 0)})
    rectangle.AppendNode(UcsToWcs(node));
  return BuildCloudOutline(rectangle, arcs);
}

void TraceCloud(ZYGePoly2D& path, const TADSGePoint3d& pointer, const ArcLengths& arcs) {
  const TADSGePoint3d last = path[path.Length() - 1];
  const double distance = last.Distance(pointer), tolerance = VekGeLib::DistanceTolerance;
  // With 500 and 1500 as limits, a move of 300 adds nothing, one of 900 a node at the pointer, and
  // one of 4000 random nodes short of 3750, from the last of which the next move goes on.
  if (distance <= arcs.shortest - tolerance) return;
  if (distance < arcs.longest + tolerance)
    AppendNew(path, pointer);
  else
    AppendSegmentArcs(path, ZYGeLine(last, pointer), arcs);
}

ZYGePoly2D ClosedCloud(ZYGePoly2D path, const ArcLengths& arcs) {
  // A single node has no gap to fill.
  if (path.Length() > 1) AppendSegmentArcs(path, ZYGeLine(path[path.Length() - 1], path[0]), arcs);
  path.SetClosed(1);
  path.Compress();
  if (path.PathArea() > 0) path.Reverse();
  return path;
}

bool HasSize(const ZYGePoly2D& outline) {
  return !!outline;
}
