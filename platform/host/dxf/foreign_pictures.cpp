// The look of entities of other programs, read from their groups.
#include "platform/host/dxf/foreign_pictures.h"

#include <algorithm>
#include <array>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/smooth_paths.h"
#include "platform/host/dxf/dxf_text.h"

namespace {

using Paths = std::vector<DrawnPath>;

// Turns the groups of entities from other programs into paths to draw. DrawForeign picks a
// function by the name of the kind; that function gathers points and numbers through the readers
// PointsOf, IntegerOf and RealOf, or walks the groups in order where their position carries
// meaning, as in multilines, meshes and polylines. Paths with fewer than two points are removed at
// the very end, so the functions may return empty or stunted ones. No state is kept between calls.
int Integer(const FileGroup& group) {
  long long value = 0;
  ReadInteger(group.value, value);
  return static_cast<int>(value);
}

// Values that cannot be read are left out, so the list can be shorter than the number of such
// groups.
std::vector<double> RealsOf(const ForeignGroups& groups, int group) {
  std::vector<double> reals;
  for (const FileGroup& each : groups)
    if (double value = 0; each.group == group && ReadReal(each.value, value)) reals.push_back(value);
  return reals;
}

DrawnPath Through(std::vector<AcGePoint3d> points, bool isClosed = false) {
  DrawnPath path;
  path.vertices = std::move(points);
  path.closed = isClosed;
  return path;
}

Paths Ellipse(const ForeignGroups& groups) {
  const auto centres = PointsOf(groups, 10), ends = PointsOf(groups, 11);
  if (centres.empty() || ends.empty()) return {};
  // Group 11 is the end of the longer axis as seen from the centre, not a place of its own. With
  // the normal (0, 0, 1), the axis (50, 0, 0) and the ratio 0.5 the other axis is (0, 25, 0).
  const AcGeVector3d major = ends[0].asVector(),
                     minor = NormalOf(groups).crossProduct(major) * RealOf(groups, 40, 1);
  constexpr double whole = 2 * std::numbers::pi;
  const double first = RealOf(groups, 41), sweep = RealOf(groups, 42, whole) - first;
  // An end at or before the start runs on through the full turn: from 5 to 1 gives -4 + 6.283 =
  // 2.283, and equal angles give a whole ellipse.
  return {EllipsePath(centres[0], major, minor, first, sweep > 0 ? sweep : sweep + whole)};
}

Paths Spline(const ForeignGroups& groups) {
  const auto controls = PointsOf(groups, 10);
  // Without control points the file holds just the points to pass through, and the curve is laid
  // through those.
  if (controls.empty()) return {PathThrough(PointsOf(groups, 11))};
  return {SplinePath({IntegerOf(groups, 71), RealsOf(groups, 40), controls, RealsOf(groups, 41)})};
}

Paths Leader(const ForeignGroups& groups) {
  const bool isSmooth = IntegerOf(groups, 72) == 1;
  return {isSmooth ? PathThrough(PointsOf(groups, 10)) : Through(PointsOf(groups, 10))};
}

Paths Trace(const ForeignGroups& groups) {
  DrawnPath area;
  const auto toWorld = PlaneToWorld(NormalOf(groups));
  // The file stores the last two corners crosswise; taken in the order of their numbers the
  // outline would cross itself like a bow tie.
  for (const int corner : {10, 11, 13, 12})
    for (const AcGePoint3d& point : PointsOf(groups, corner)) area.vertices.push_back(toWorld * point);
  area.closed = area.filled = true;
  return {area};
}

// hidden: bit i for the edge from corner i on.
void AddFace(Paths& paths, const std::vector<AcGePoint3d>& corners, int hidden) {
  // Without hidden edges the face is one closed path. Otherwise each visible edge is a path of its
  // own: with four corners and hidden = 5, bits 0 and 2, the edges from corner 1 to 2 and from 3
  // back to 0 remain.
  if (hidden == 0) return paths.push_back(Through(corners, true));
  for (size_t i = 0; i < corners.size(); i++)
    if (!(hidden >> i & 1)) paths.push_back(Through({corners[i], corners[(i + 1) % corners.size()]}));
}

Paths Face(const ForeignGroups& groups) {
  std::vector<AcGePoint3d> corners;
  for (const int corner : {10, 11, 12, 13})
    for (const AcGePoint3d& point : PointsOf(groups, corner)) corners.push_back(point);
  Paths paths;
  AddFace(paths, corners, IntegerOf(groups, 70));
  return paths;
}

// Each corner says how far along its mitre each of the lines passes it.
Paths Multiline(const ForeignGroups& groups) {
  Paths lines;
  AcGePoint3d corner;
  AcGeVector3d mitre;
  size_t line = 0;
  for (size_t i = 0; i < groups.size(); i++) {
    const int group = groups[i].group;
    // A new corner starts again at the first line, so the nth 74 after it belongs to the nth path.
    if (group == 11) corner = PointAt(groups, i), line = 0;
    if (group == 13) mitre = PointAt(groups, i).asVector();
    if (group != 74) continue;
    // Paths are created while the first corner is read; later corners extend them. Bit 2 of group
    // 71 closes them.
    if (lines.size() <= line) lines.push_back(Through({}, IntegerOf(groups, 71) & 2));
    double along = 0;
    // Only the 41 directly behind the 74 counts. For the corner (0, 0), the mitre (0, 1) and the
    // value 5 the line passes through (0, 5); without a value it passes through the corner itself.
    if (i + 1 < groups.size() && groups[i + 1].group == 41) ReadReal(groups[i + 1].value, along);
    lines[line++].vertices.push_back(corner + mitre * along);
  }
  return lines;
}

// Its edges stand behind its faces, as pairs of numbers of points.
Paths Mesh(const ForeignGroups& groups) {
  const auto points = PointsOf(groups, 10);
  // Faces use group 90 as well, so the edges are read only from behind 94, up to the first group
  // that is not 90.
  auto at = std::find_if(groups.begin(), groups.end(), [](const FileGroup& g) { return g.group == 94; });
  std::vector<size_t> ends;
  while (at != groups.end() && ++at != groups.end() && at->group == 90) ends.push_back(Integer(*at));
  Paths edges;
  // Points count from 0 here. A number beyond them drops its edge, as does a negative one, which
  // becomes huge as size_t; an odd number left at the end is ignored.
  for (size_t i = 0; i + 1 < ends.size(); i += 2)
    if (std::max(ends[i], ends[i + 1]) < points.size())
      edges.push_back(Through({points[ends[i]], points[ends[i + 1]]}));
  return edges;
}

struct Vertex {
  enum { kFrame = 16, kPoint = 64 };  // kFrame: it bends a smooth curve or surface
  AcGePoint3d point;
  int flags = 0;
  std::array<int, 4> corners{};  // of a face: numbers of points from 1 on, negative before hidden edges
};

std::vector<Vertex> VerticesOf(const ForeignGroups& groups) {
  std::vector<Vertex> vertices;
  for (size_t i = 0; i < groups.size(); i++) {
    const int group = groups[i].group;
    if (group == 0 && groups[i].value == "VERTEX") vertices.emplace_back();
    // What stands before the first VERTEX belongs to the polyline itself, whose groups 10 and 70
    // to 74 mean other things.
    if (vertices.empty()) continue;
    if (group == 10) vertices.back().point = PointAt(groups, i);
    if (group == 70) vertices.back().flags = Integer(groups[i]);
    if (group >= 71 && group <= 74) vertices.back().corners[group - 71] = Integer(groups[i]);
  }
  return vertices;
}

Paths Faces(const std::vector<AcGePoint3d>& points, const std::vector<Vertex>& faces) {
  Paths paths;
  for (const Vertex& face : faces) {
    std::vector<AcGePoint3d> corners;
    int hidden = 0;
    for (const int number : face.corners) {
      // An unused corner is 0, which wraps to the largest size_t and is skipped below, so
      // triangles need no case of their own. Widening first keeps abs from overflowing for the
      // smallest int.
      const size_t place = std::abs(static_cast<long long>(number)) - 1;
      if (place >= points.size()) continue;
      // The bit is set before the corner is added, so it matches the corner's place among those
      // kept, even after others were skipped.
      hidden |= (number < 0) << corners.size();
      corners.push_back(points[place]);
    }
    AddFace(paths, corners, hidden);
  }
  return paths;
}

// Rows of points, joined along and across.
Paths Grid(const std::vector<AcGePoint3d>& points, size_t rows, size_t columns, int flags) {
  Paths lines;
  // Each count is checked before the product, which can wrap: -1 and -4 become huge as size_t, yet
  // multiply to 4.
  if (std::max(rows, columns) > points.size() || rows * columns != points.size()) return lines;
  for (size_t row = 0; row < rows; row++)
    lines.push_back(
        Through({points.begin() + row * columns, points.begin() + (row + 1) * columns}, flags & 32));
  // Points are stored row by row: of 2 rows and 3 columns, column 1 takes the points 1 and 4. Bit
  // 32 closes the rows, bit 1 the columns.
  for (size_t column = 0; column < columns; column++) {
    lines.push_back(Through({}, flags & 1));
    for (size_t row = 0; row < rows; row++) lines.back().vertices.push_back(points[row * columns + column]);
  }
  return lines;
}

Paths Polyline(const ForeignGroups& groups) {
  constexpr int kGrid = 16, kFaces = 64;
  const int flags = IntegerOf(groups, 70);
  std::vector<AcGePoint3d> points;
  std::vector<Vertex> faces;
  // In a polyline of faces, a vertex without kPoint is a face and gives numbers instead of a
  // place. Points of the frame are left out, as the smooth curve does not pass through them.
  for (const Vertex& vertex : VerticesOf(groups))
    if ((flags & kFaces) && !(vertex.flags & Vertex::kPoint))
      faces.push_back(vertex);
    else if (!(vertex.flags & Vertex::kFrame))
      points.push_back(vertex.point);
  if (flags & kFaces) return Faces(points, faces);
  if (!(flags & kGrid)) return {Through(std::move(points), flags & 1)};
  // For a smoothed surface the frame points are gone from the list, so the counts must be those of
  // the smooth points, 73 and 74.
  const bool isSmooth = IntegerOf(groups, 75) != 0;
  return Grid(points, IntegerOf(groups, isSmooth ? 73 : 71), IntegerOf(groups, isSmooth ? 74 : 72), flags);
}

}  // namespace

// The first such group decides even if its value cannot be read; RealOf instead goes on to the
// next readable one.
int IntegerOf(const ForeignGroups& groups, int group, int absent) {
  const auto found = std::find_if(groups.begin(), groups.end(),
                                  [group](const FileGroup& each) { return each.group == group; });
  return found == groups.end() ? absent : Integer(*found);
}

double RealOf(const ForeignGroups& groups, int group, double absent) {
  for (const FileGroup& each : groups)
    if (double value = 0; each.group == group && ReadReal(each.value, value)) return value;
  return absent;
}

std::vector<AcGePoint3d> PointsOf(const ForeignGroups& groups, int group) {
  std::vector<AcGePoint3d> points;
  for (size_t i = 0; i < groups.size(); i++)
    if (groups[i].group == group) points.push_back(PointAt(groups, i));
  return points;
}

std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups) {
  static constexpr std::pair<std::string_view, Paths (*)(const ForeignGroups&)> kinds[] = {
      {"ELLIPSE", Ellipse}, {"SPLINE", Spline},   {"LEADER", Leader}, {"TRACE", Trace},
      {"3DFACE", Face},     {"MLINE", Multiline}, {"MESH", Mesh},     {"POLYLINE", Polyline}};
  Paths paths;
  for (const auto& [name, draw] : kinds)
    if (name == type) paths = draw(groups);
  // A path of one point shows nothing, but would keep the picture from being empty and so hide the
  // entity from UndrawnKinds.
  std::erase_if(paths, [](const DrawnPath& path) { return path.vertices.size() < 2; });
  return paths;
}
