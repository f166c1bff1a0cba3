// Points, curves and paths pass the filer as plain fields.
#include "platform/kernel/entities/base/file_geometry.h"

#include <cmath>

// One call serves both directions: each function copies the geometry into locals and hands these
// to the filer by reference. A point is put back in either case, while curves and paths are
// rebuilt from the locals only when the filer reads, so writing leaves them as they were.
void FilePoint(AcDbDwgFiler& filer, const char* name, TADSGePoint3d& point) {
  AcGePoint3d value = point;
  filer.Field(name, 10, value);
  point = value;
}

void FileCurve(AcDbDwgFiler& filer, const char* name, ZYGeCurveSegment& curve) {
  TADSGePoint3d start = curve.StartPoint(), end = curve.EndPoint(), centre;
  double angle = curve.GetBulge(), radius = 0;
  bool circle = curve.IsCircle();
  int flag = curve.GetLineFlag();
  if (circle) centre = curve.GetCircle().GetCenterPt(), radius = curve.GetCircle().GetRadius();
  FilePoint(filer, name, start);
  FilePoint(filer, "end", end);
  filer.Angle("angle", 50, angle);
  filer.Field("lineFlag", 70, flag);
  // This passes before the test below, so that while reading it is the stored value that decides
  // whether a centre and radius follow.
  filer.Field("circle", 70, circle);
  if (circle) {
    FilePoint(filer, "centre", centre);
    filer.Field("radius", 40, radius);
  }
  if (!filer.IsReading()) return;
  if (circle)
    curve.SetCircle(centre, radius);
  else if (angle != 0)
    curve.SetArc(start, end, angle);
  else
    curve.SetLine(start, end);
  curve.SetLineFlag(flag);
}

void FilePath(AcDbDwgFiler& filer, const char* name, ZYGePoly2D& path) {
  struct Node {
    TADSGePoint3d point;
    double angle = 0;
  };
  std::vector<Node> nodes;
  for (int i = 0; i < path.Length(); i++) nodes.push_back({path[i], path.GetBulge(i)});
  int closed = path.IsClosed();
  filer.Field("closed", 70, closed);
  filer.ListField(name, 90, nodes, [&](Node& node) {
    FilePoint(filer, "node", node.point);
    filer.Angle("nodeAngle", 50, node.angle);
  });
  if (!filer.IsReading()) return;
  // Reading replaces the path: vertices it had before are dropped, and only the closed flag and
  // the nodes just read remain.
  path = ZYGePoly2D(closed);
  for (const Node& node : nodes) path.AppendNode(node.point, node.angle);
}
