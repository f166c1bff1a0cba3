/*
 * Applies a matrix to entities that are kept only as lists of groups, by rewriting the numbers in
 * place. A table tells for each type which groups are points, vectors, lengths, angles or
 * directions, and which matrices the type can bear. Where the meaning of a group depends on those
 * before it, RolesAlong follows the list and remembers the current part, so it must be shown the
 * groups in order. TransformForeign makes all its checks before its first change, so a refused
 * matrix leaves the groups as they were.
 */
#include "platform/host/dxf/foreign_geometry.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/dxf_text.h"

static const double pi = std::acos(-1.0);

namespace {

// What the numbers behind a group mean. Points and vectors take the groups 10 and 20 higher, too.
struct Roles {
  // Points take the whole matrix, vectors all but its shift, and lengths only the factor.
  std::vector<int> points, vectors, lengths;
  std::vector<int> angles;           // degrees from the x axis
  std::vector<int> directions = {};  // vectors that stay 1 long
};

// kShift demands that the x and y axes stay as they are, kSimilar that KeepsCircles agrees; kAny
// takes whatever does not flatten the entity's plane.
enum class Allows { kShift, kSimilar, kAny };

struct Kind {
  Roles roles;
  Allows allows = Allows::kSimilar;
  bool isFlat = false;  // its points lie in the plane of its normal
};

// The inner braces follow the order of Roles. For LEADER 10 is a point, 212 and 213 are vectors,
// 40 and 41 lengths, and 211 is a direction. Types with empty roles get them from RolesAlong. The
// normal, 210, is handled apart and stands in no list.
const std::map<std::string_view, Kind> kinds = {
    {"ELLIPSE", {{{10}, {11}, {}, {}}}},
    {"SPLINE", {{{10, 11}, {12, 13}, {}, {}}, Allows::kAny}},
    {"LEADER", {{{10}, {212, 213}, {40, 41}, {}, {211}}}},
    {"3DFACE", {{{10, 11, 12, 13}, {}, {}, {}}, Allows::kAny}},
    {"MESH", {{{10}, {}, {}, {}}, Allows::kAny}},
    {"TRACE", {{{10, 11, 12, 13}, {}, {39}, {}}, Allows::kAny, true}},
    {"SHAPE", {{{10}, {}, {39, 40}, {50}}, Allows::kSimilar, true}},
    {"TOLERANCE", {{{10}, {}, {}, {}, {11}}}},
    {"MLINE", {{{10, 11}, {}, {40, 41}, {}, {12, 13}}}},
    {"IMAGE", {{{10}, {11, 12}, {}, {}}, Allows::kAny}},
    {"WIPEOUT", {{{10}, {11, 12}, {}, {}}, Allows::kAny}},
    {"PDFUNDERLAY", {{{10}, {}, {41, 42, 43}, {50}}, Allows::kSimilar, true}},
    {"HATCH", {{}, Allows::kSimilar, true}},
    {"POLYLINE", {{}, Allows::kAny}},
    {"2DPOLYLINE", {{}, Allows::kSimilar, true}},
    {"ACAD_TABLE", {{{10}, {}, {}, {}}, Allows::kShift}},
    {"MULTILEADER", {{}, Allows::kShift}},
};

void Write(FileGroup& group, double value) {
  group.value.clear();
  AppendReal(group.value, value);
}

// The meaning of groups that depends on what stands before them.
class RolesAlong {
 public:
  // Keeps a view and a reference, so both arguments must outlive this object.
  RolesAlong(std::string_view type, const Roles& all) : type_(type), all_(all) {}

  const Roles& At(const ForeignGroups& groups, size_t i) {
    if (type_ == "HATCH") return InHatch(groups, i);
    if (type_ == "POLYLINE" || type_ == "2DPOLYLINE") {
      static const Roles vertex{{10}, {}, {40, 41}, {50}};
      const Roles& part = type_ == "POLYLINE" ? point_ : vertex;
      // Group 0 begins a part. What stands before the first vertex, or in a part of another name,
      // is left alone.
      if (groups[i].group == 0) now_ = groups[i].value == "VERTEX" ? &part : &none_;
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
    // Bit 2 marks an outline given by points: 7 has it, 5 has not. Without it nothing has a
    // meaning until a group 72 names the kind of edge.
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
    // The closing groups give back the roles of the part around: a line ends in its leader, a
    // leader in the content.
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
  // Looks ahead over the angles of an edge, as in 50, 51, 73. A group below 50 ends the search, so
  // the angles of a pattern count as not clockwise.
  for (; at < groups.size() && groups[at].group >= 50; at++)
    if (groups[at].group == 73) return groups[at].value.find('0') != std::string::npos;
  return false;
}

}  // namespace

AcGePoint3d PointAt(const ForeignGroups& groups, size_t at) {
  AcGePoint3d point;
  const int first = groups[at].group;
  // Coordinates must follow each other directly: after 10 and 20 a group 11 is no 30, so z stays
  // 0.
  for (int axis = 0; axis < 3 && at + axis < groups.size(); axis++)
    if (groups[at + axis].group == first + 10 * axis) ReadReal(groups[at + axis].value, point[axis]);
  return point;
}

AcGeVector3d NormalOf(const ForeignGroups& groups) {
  // Stops at the first group 0, since later normals belong to parts of the entity.
  for (size_t i = 0; i < groups.size() && groups[i].group != 0; i++)
    if (groups[i].group == 210)
      if (const AcGeVector3d normal = PointAt(groups, i).asVector(); !normal.isZeroLength())
        return normal.normal();
  return AcGeVector3d::kZAxis;
}

Acad::ErrorStatus TransformForeign(std::string_view type, ForeignGroups& groups, const AcGeMatrix3d& m) {
  const auto found = kinds.find(type);
  if (found == kinds.end()) return Acad::eNotApplicable;
  const Kind& kind = found->second;
  const AcGeVector3d normal = NormalOf(groups);
  double factor = 1;
  const bool isSimilar = KeepsCircles(m, normal, factor);
  if (kind.allows == Allows::kSimilar && !isSimilar) return Acad::eCannotScaleNonUniformly;
  // A vector ignores the shift of the matrix, so this compares turning and scaling alone.
  const auto isKept = [&](const AcGeVector3d& axis) { return (m * axis - axis).length() < 1e-9; };
  if (kind.allows == Allows::kShift && !(isKept(AcGeVector3d::kXAxis) && isKept(AcGeVector3d::kYAxis)))
    return Acad::eNotApplicable;

  // A mirror turns the normal over, so that in the plane nothing is ever mirrored.
  const AcGeMatrix3d plane = PlaneToWorld(normal);
  // The images of both axes of the plane give its new normal even when the matrix skews. Mirroring
  // x in the plane of z gives (-1,0,0) x (0,1,0) = (0,0,-1).
  const AcGeVector3d turned =
      (m * (plane * AcGeVector3d::kXAxis)).crossProduct(m * (plane * AcGeVector3d::kYAxis));
  // The matrix presses the plane into a line or point, which leaves no normal.
  if (turned.isZeroLength()) return Acad::eCannotScaleNonUniformly;
  const AcGeVector3d newNormal = turned.normal();
  // Read from the right: out of the old plane into the world, through the matrix, into the new
  // plane. Other kinds have world coordinates and take the matrix itself.
  const AcGeMatrix3d own = kind.isFlat ? PlaneToWorld(newNormal).inverse() * m * plane : m;
  const AcGeVector3d along = own * AcGeVector3d::kXAxis;
  // How far the x axis turns. After a quarter turn it points along (0,1), which gives 90, and a
  // stored angle of 30 becomes 120.
  const double angle = std::atan2(along.y, along.x) * 180 / pi;

  // Fills only the coordinates that are there; a point without z does not gain one.
  const auto write = [&](size_t at, const AcGePoint3d& value) {
    for (int axis = 0; axis < 3 && at + axis < groups.size(); axis++)
      if (groups[at + axis].group == groups[at].group + 10 * axis) Write(groups[at + axis], value[axis]);
  };
  const auto vector = [&](const AcGePoint3d& value) { return AcGePoint3d() + own * value.asVector(); };
  RolesAlong roles(type, kind.roles);
  bool hasNormal = false;
  for (size_t i = 0; i < groups.size(); i++) {
    const int group = groups[i].group;
    // Has to run for each group, even one that nothing below changes, because it may begin a new
    // part. Groups for y and z have no role and pass untouched, having been written together with
    // their x.
    const Roles& now = roles.At(groups, i);
    if (group == 210 && type != "MULTILEADER") {
      write(i, AcGePoint3d() + newNormal);
      hasNormal = true;
    } else if (Has(now.points, group)) {
      write(i, own * PointAt(groups, i));
    } else if (Has(now.vectors, group)) {
      write(i, vector(PointAt(groups, i)));
    } else if (Has(now.directions, group)) {
      // Made 1 long again after scaling.
      write(i, AcGePoint3d() + (own * PointAt(groups, i).asVector()).normal());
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
  // An entity without a normal relied on the upward one. If that has turned, it must now be
  // written, before the first part, where NormalOf looks.
  if (!hasNormal && !newNormal.isEqualTo(AcGeVector3d::kZAxis) && !groups.empty()) {
    const auto parts =
        std::find_if(groups.begin(), groups.end(), [](const FileGroup& g) { return g.group == 0; });
    ForeignGroups added{{210, ""}, {220, ""}, {230, ""}};
    for (int axis = 0; axis < 3; axis++) Write(added[axis], (AcGePoint3d() + newNormal)[axis]);
    groups.insert(parts, added.begin(), added.end());
  }
  return Acad::eOk;
}
