#include "platform/host/dxf/foreign_geometry.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>

#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/dxf_text.h"

static const double pi = std::acos(-1.0);

namespace {

// What the numbers behind a group mean. Points and vectors take the groups 10 and 20 higher, too.
struct Roles {
  std::vector<int> points, vectors, lengths;
  std::vector<int> angles;  // degrees from the x axis
};

enum class Allows { kShift, kSimilar, kAny };

struct Kind {
  Roles roles;
  Allows allows = Allows::kSimilar;
  bool isFlat = false;  // its points lie in the plane of its normal
};

const std::map<std::string_view, Kind> kinds = {
    {"ELLIPSE", {{{10}, {11}, {}, {}}}},
    {"SPLINE", {{{10, 11}, {12, 13}, {}, {}}, Allows::kAny}},
    {"LEADER", {{{10}, {211, 212, 213}, {40, 41}, {}}}},
    {"3DFACE", {{{10, 11, 12, 13}, {}, {}, {}}, Allows::kAny}},
    {"TRACE", {{{10, 11, 12, 13}, {}, {39}, {}}, Allows::kAny, true}},
    {"SHAPE", {{{10}, {}, {39, 40}, {50}}, Allows::kSimilar, true}},
    {"TOLERANCE", {{{10}, {11}, {}, {}}}},
    {"MLINE", {{{10, 11}, {12, 13}, {40, 41}, {}}}},
    {"IMAGE", {{{10}, {11, 12}, {}, {}}, Allows::kAny}},
    {"WIPEOUT", {{{10}, {11, 12}, {}, {}}, Allows::kAny}},
    {"PDFUNDERLAY", {{{10}, {}, {41, 42, 43}, {50}}, Allows::kSimilar, true}},
    {"HATCH", {{}, Allows::kSimilar, true}},
    {"POLYLINE", {{}, Allows::kAny}},
    {"ACAD_TABLE", {{{10}, {}, {}, {}}, Allows::kShift}},
    {"MULTILEADER", {{}, Allows::kShift}},
};

double Real(const ForeignGroups& groups, int group, double absent = 0) {
  for (const FileGroup& each : groups)
    if (double value = 0; each.group == group && ReadReal(each.value, value)) return value;
  return absent;
}

int Integer(const ForeignGroups& groups, int group) {
  return static_cast<int>(Real(groups, group));
}

// The point that begins there; what is left out is 0.
AcGePoint3d PointAt(const ForeignGroups& groups, size_t at) {
  AcGePoint3d point;
  const int first = groups[at].group;
  for (int axis = 0; axis < 3 && at + axis < groups.size(); axis++)
    if (groups[at + axis].group == first + 10 * axis) ReadReal(groups[at + axis].value, point[axis]);
  return point;
}

std::vector<AcGePoint3d> PointsOf(const ForeignGroups& groups, int group) {
  std::vector<AcGePoint3d> points;
  for (size_t i = 0; i < groups.size(); i++)
    if (groups[i].group == group) points.push_back(PointAt(groups, i));
  return points;
}

AcGeVector3d NormalOf(const ForeignGroups& groups) {
  for (size_t i = 0; i < groups.size() && groups[i].group != 0; i++)
    if (groups[i].group == 210)
      if (const AcGeVector3d normal = PointAt(groups, i).asVector(); !normal.isZeroLength())
        return normal.normal();
  return AcGeVector3d::kZAxis;
}

void Write(FileGroup& group, double value) {
  group.value.clear();
  AppendReal(group.value, value);
}

// The meaning of groups that depends on what stands before them.
class RolesAlong {
 public:
  RolesAlong(std::string_view type, const Roles& all) : type_(type), all_(all) {}

  const Roles& At(const ForeignGroups& groups, size_t i) {
    if (type_ == "HATCH") return InHatch(groups, i);
    if (type_ == "POLYLINE") {
      if (groups[i].group == 0) now_ = groups[i].value == "VERTEX" ? &point_ : &none_;
      return *now_;
    }
    if (type_ == "MULTILEADER") return InLeader(groups[i]);
    return all_;
  }

 private:
  const Roles& InHatch(const ForeignGroups& groups, size_t i) {
    static const Roles line{{10, 11}, {}, {}, {}}, arc{{10}, {}, {40}, {50, 51}}, ellipse{{10}, {11}, {}, {}},
        spline{{10, 11}, {12, 13}, {}, {}}, pattern{{10}, {}, {41, 49}, {52, 53}};
    long long value = 0;
    ReadInteger(groups[i].value, value);
    if (groups[i].group == 92) {
      isOutline_ = value & 2;
      now_ = isOutline_ ? &point_ : &none_;
    } else if (groups[i].group == 72 && now_ != &pattern && !isOutline_) {
      now_ = value == 1 ? &line : value == 2 ? &arc : value == 3 ? &ellipse : &spline;
    } else if (groups[i].group == 75) {
      now_ = &pattern;
    }
    return *now_;
  }

  const Roles& InLeader(const FileGroup& group) {
    static const Roles content{{10, 12, 15, 110}, {}, {}, {}}, line{{10, 11, 12}, {}, {}, {}},
        leader{{10, 12, 13}, {}, {}, {}};
    if (group.group == 300 && group.value == "CONTEXT_DATA{") now_ = &content;
    if (group.group == 302 && group.value == "LEADER{") now_ = &leader;
    if (group.group == 304 && group.value == "LEADER_LINE{") now_ = &line;
    if (group.group == 305) now_ = &leader;
    if (group.group == 303) now_ = &content;
    if (group.group == 301) now_ = &none_;
    return *now_;
  }

  std::string_view type_;
  const Roles& all_;
  const Roles none_, point_{{10}, {}, {}, {}};
  const Roles* now_ = &none_;
  bool isOutline_ = false;
};

bool Has(const std::vector<int>& groups, int group) {
  return std::find(groups.begin(), groups.end(), group) != groups.end();
}

// In a clockwise edge of a hatch angles count the other way.
bool IsClockwise(const ForeignGroups& groups, size_t at) {
  for (; at < groups.size() && groups[at].group >= 50; at++)
    if (groups[at].group == 73) return groups[at].value.find('0') != std::string::npos;
  return false;
}

// Arcs through points of a smooth curve, each as bent as the curve between its ends.
DrawnPath Smooth(int count, const std::function<AcGePoint3d(double)>& at, double first, double last) {
  DrawnPath path;
  const double step = (last - first) / count;
  const auto direction = [&](double t) {
    const double near = step * 1e-3;
    const AcGeVector3d along = at(std::min(t + near, last)) - at(std::max(t - near, first));
    return std::atan2(along.y, along.x);
  };
  double before = direction(first);
  for (int i = 0; i <= count; i++) {
    path.vertices.push_back(at(first + i * step));
    const double next = direction(first + std::min(i + 1, count) * step);
    const double turn = std::remainder(next - before, 2 * pi);
    path.bulges.push_back(i < count && std::fabs(turn) < pi / 2 ? std::tan(turn / 4) : 0);
    before = next;
  }
  return path;
}

DrawnPath Ellipse(const ForeignGroups& groups) {
  const auto centres = PointsOf(groups, 10), ends = PointsOf(groups, 11);
  if (centres.empty() || ends.empty()) return {};
  const AcGeVector3d major = ends[0].asVector();
  const AcGeVector3d minor = NormalOf(groups).crossProduct(major) * Real(groups, 40, 1);
  const double first = Real(groups, 41), last = Real(groups, 42, 2 * pi);
  const double sweep = last > first ? last - first : last - first + 2 * pi;
  return Smooth(
      std::max(4, static_cast<int>(std::ceil(sweep * 16))),
      [&](double t) { return centres[0] + major * std::cos(t) + minor * std::sin(t); }, first, first + sweep);
}

// By the rule of de Boor, with weights.
DrawnPath Spline(const ForeignGroups& groups) {
  const auto controls = PointsOf(groups, 10);
  const int degree = Integer(groups, 71), count = static_cast<int>(controls.size());
  std::vector<double> knots, weights;
  for (const FileGroup& group : groups)
    if (double value = 0; (group.group == 40 || group.group == 41) && ReadReal(group.value, value))
      (group.group == 40 ? knots : weights).push_back(value);
  const bool isWhole = degree > 0 && degree < 16 && count > degree &&
                       static_cast<int>(knots.size()) == count + degree + 1 &&
                       std::is_sorted(knots.begin(), knots.end()) && knots[degree] < knots[count];
  if (!isWhole) {
    DrawnPath fit;
    fit.vertices = PointsOf(groups, 11);
    return fit;
  }
  weights.resize(count, 1);
  const auto at = [&](double t) {
    int span =
        static_cast<int>(std::upper_bound(knots.begin() + degree, knots.begin() + count, t) - knots.begin()) -
        1;
    span = std::clamp(span, degree, count - 1);
    std::vector<std::pair<AcGeVector3d, double>> points;
    for (int i = span - degree; i <= span; i++)
      points.emplace_back(controls[i].asVector() * weights[i], weights[i]);
    for (int level = 1; level <= degree; level++)
      for (int i = degree; i >= level; i--) {
        const double from = knots[span - degree + i], to = knots[span + 1 + i - level];
        const double share = to > from ? (t - from) / (to - from) : 0;
        points[i] = {points[i - 1].first * (1 - share) + points[i].first * share,
                     points[i - 1].second * (1 - share) + points[i].second * share};
      }
    const auto& [sum, weight] = points[degree];
    return AcGePoint3d() + sum * (weight != 0 ? 1 / weight : 1);
  };
  return Smooth(std::min(16 * (count - degree), 4000), at, knots[degree], knots[count]);
}

DrawnPath Face(const ForeignGroups& groups, std::initializer_list<int> corners, bool filled) {
  DrawnPath face;
  const auto toWorld = filled ? PlaneToWorld(NormalOf(groups)) : AcGeMatrix3d();
  for (const int corner : corners)
    for (const AcGePoint3d& point : PointsOf(groups, corner)) face.vertices.push_back(toWorld * point);
  face.closed = true;
  face.filled = filled;
  return face;
}

// In space; meshes show their points in the order of the file.
DrawnPath Polyline(const ForeignGroups& groups) {
  constexpr int kFrame = 16;  // of a spline: not on the path
  DrawnPath path;
  path.closed = Integer(groups, 70) & 1;
  for (size_t i = 0; i < groups.size(); i++) {
    if (groups[i].group != 0 || groups[i].value != "VERTEX") continue;
    const size_t end = std::find_if(groups.begin() + i + 1, groups.end(),
                                    [](const FileGroup& group) { return group.group == 0; }) -
                       groups.begin();
    const ForeignGroups vertex(groups.begin() + i, groups.begin() + end);
    if (const auto points = PointsOf(vertex, 10); !points.empty() && !(Integer(vertex, 70) & kFrame))
      path.vertices.push_back(points[0]);
  }
  return path;
}

bool IsInSpace(const ForeignGroups& groups) {
  return Integer(groups, 70) & 8;
}

}  // namespace

Acad::ErrorStatus TransformForeign(std::string_view type, ForeignGroups& groups, const AcGeMatrix3d& m) {
  const auto found = kinds.find(type);
  if (found == kinds.end()) return Acad::eNotApplicable;
  const Kind& kind = found->second;
  const AcGeVector3d normal = NormalOf(groups);
  double factor = 1;
  const bool isSimilar = KeepsCircles(m, normal, factor);
  if (kind.allows == Allows::kSimilar && !isSimilar) return Acad::eCannotScaleNonUniformly;
  const auto isKept = [&](const AcGeVector3d& axis) { return (m * axis - axis).length() < 1e-9; };
  if (kind.allows == Allows::kShift && !(isKept(AcGeVector3d::kXAxis) && isKept(AcGeVector3d::kYAxis)))
    return Acad::eNotApplicable;

  // A mirror turns the normal over, so that in the plane nothing is ever mirrored.
  const AcGeMatrix3d plane = PlaneToWorld(normal);
  const AcGeVector3d turned =
      (m * (plane * AcGeVector3d::kXAxis)).crossProduct(m * (plane * AcGeVector3d::kYAxis));
  if (turned.isZeroLength()) return Acad::eCannotScaleNonUniformly;
  const AcGeVector3d newNormal = turned.normal();
  const AcGeMatrix3d own = kind.isFlat ? PlaneToWorld(newNormal).inverse() * m * plane : m;
  const AcGeVector3d along = own * AcGeVector3d::kXAxis;
  const double angle = std::atan2(along.y, along.x) * 180 / pi;

  const auto write = [&](size_t at, const AcGePoint3d& value, int step) {
    for (int axis = 0; axis < 3 && at + axis < groups.size(); axis++)
      if (groups[at + axis].group == groups[at].group + step * axis) Write(groups[at + axis], value[axis]);
  };
  const auto vector = [&](const AcGePoint3d& value) { return AcGePoint3d() + own * value.asVector(); };
  RolesAlong roles(type, kind.roles);
  bool hasNormal = false;
  for (size_t i = 0; i < groups.size(); i++) {
    const int group = groups[i].group;
    const Roles& now = roles.At(groups, i);
    if (group == 210 && type != "MULTILEADER") {
      write(i, AcGePoint3d() + newNormal, 10);
      hasNormal = true;
    } else if (Has(now.points, group)) {
      write(i, own * PointAt(groups, i), 10);
    } else if (Has(now.vectors, group)) {
      write(i, vector(PointAt(groups, i)), 10);
    } else if (double value = 0; Has(now.lengths, group) && ReadReal(groups[i].value, value)) {
      Write(groups[i], value * factor);
    } else if (Has(now.angles, group) && ReadReal(groups[i].value, value)) {
      Write(groups[i], value + (type == "HATCH" && IsClockwise(groups, i) ? -angle : angle));
    } else if (type == "HATCH" && (group == 43 || group == 45) && i + 1 < groups.size()) {
      // Lines of a pattern: their beginning, and the way to the next.
      AcGePoint3d pair;
      ReadReal(groups[i].value, pair.x);
      ReadReal(groups[i + 1].value, pair.y);
      pair = group == 43 ? own * pair : vector(pair);
      Write(groups[i], pair.x);
      Write(groups[i + 1], pair.y);
      i++;
    }
  }
  if (!hasNormal && !newNormal.isEqualTo(AcGeVector3d::kZAxis) && !groups.empty()) {
    const auto parts =
        std::find_if(groups.begin(), groups.end(), [](const FileGroup& g) { return g.group == 0; });
    ForeignGroups added{{210, ""}, {220, ""}, {230, ""}};
    for (int axis = 0; axis < 3; axis++) Write(added[axis], (AcGePoint3d() + newNormal)[axis]);
    groups.insert(parts, added.begin(), added.end());
  }
  return Acad::eOk;
}

std::vector<DrawnPath> DrawForeign(std::string_view type, const ForeignGroups& groups) {
  DrawnPath path;
  if (type == "ELLIPSE") path = Ellipse(groups);
  if (type == "SPLINE") path = Spline(groups);
  if (type == "LEADER") path.vertices = PointsOf(groups, 10);
  if (type == "3DFACE") path = Face(groups, {10, 11, 12, 13}, false);
  if (type == "TRACE") path = Face(groups, {10, 11, 13, 12}, true);
  if (type == "POLYLINE" && IsInSpace(groups)) path = Polyline(groups);
  if (path.vertices.size() < 2) return {};
  return {path};
}

bool IsForeignDrawn(std::string_view type) {
  constexpr std::string_view drawn[] = {"ELLIPSE", "SPLINE", "LEADER", "3DFACE", "TRACE", "POLYLINE"};
  return std::find(std::begin(drawn), std::end(drawn), type) != std::end(drawn);
}
