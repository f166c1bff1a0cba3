// What all curves can do, and how any two entities meet.
#include "platform/host/drawing/entity.h"

#include <algorithm>

// Answers the general questions about curves by taking them apart into plan curves, lines and arcs
// in their order along the curve. End points, nearest points, areas, distances and parameters all
// come from the list that Curves returns, which is built afresh at each call. An empty list is
// reported as an error. Intersections work for any entity, as both sides are broken down to such
// pieces and each piece of one meets each piece of the other.
VEK_ABSTRACT_CLASS_BODY(AcDbCurve, AcDbEntity)

// Appends the curves of an entity: its own, or those of the pieces that it explodes into. Texts and points
// have none.
static void AddCurves(const AcDbEntity& entity, std::vector<PlanCurve>& curves, int depth) {
  if (const auto* const curve = AcDbCurve::cast(&entity)) {
    // The pieces come from the curve's own Curves, so a class that knows its shape better than its
    // explosion shows is asked directly.
    for (const auto& piece : curve->Curves()) curves.push_back(piece);
    return;
  }
  constexpr int kDeepest = 16;  // blocks in blocks; a damaged one may hold itself
  AcArray<void*> pieces;
  if (depth > kDeepest || entity.explode(pieces) != Acad::eOk) return;
  for (void* const piece : pieces) {
    // The exploded pieces belong to the caller; each is deleted at the end of its turn. Leaving
    // the loop early would lose the others.
    const std::unique_ptr<AcDbEntity> owned(static_cast<AcDbEntity*>(piece));
    AddCurves(*owned, curves, depth + 1);
  }
}

// The general way, by explosion. A curve that explodes into curves of its own class needs another
// one, since each piece is asked for its Curves in turn and the depth starts anew.
std::vector<PlanCurve> AcDbCurve::Curves() const {
  std::vector<PlanCurve> curves;
  AcArray<void*> pieces;
  if (explode(pieces) != Acad::eOk) return curves;
  for (void* const piece : pieces) {
    const std::unique_ptr<AcDbEntity> owned(static_cast<AcDbEntity*>(piece));
    AddCurves(*owned, curves, 1);
  }
  return curves;
}

// Only the two outer ends become endless; the joints between pieces stay as they are. The list
// must be in order along the curve.
static void Extend(std::vector<PlanCurve>& curves) {
  if (curves.empty()) return;
  curves.front().endlessStart = true;
  curves.back().endlessEnd = true;
}

Acad::ErrorStatus AcDbEntity::subIntersectWith(const AcDbEntity* other, AcDb::Intersect mode,
                                               AcGePoint3dArray& points) const {
  if (!other) return Acad::eNullObjectPointer;
  std::vector<PlanCurve> own, others;
  AddCurves(*this, own, 0);
  AddCurves(*other, others, 0);
  // Closed curves have no end to lengthen, and entities that are no curves, such as block
  // references, are never extended, whatever the mode asks for.
  const auto isOpenCurve = [](const AcDbEntity& entity) {
    const auto* const curve = AcDbCurve::cast(&entity);
    return curve && !curve->isClosed();
  };
  if ((mode & AcDb::kExtendThis) && isOpenCurve(*this)) Extend(own);
  if ((mode & AcDb::kExtendArg) && isOpenCurve(*other)) Extend(others);
  // Collected apart from the caller's list, so points that it already holds neither stop new ones
  // nor get lost.
  AcGePoint3dArray found;
  for (const auto& a : own)
    for (const auto& b : others) {
      // New points are compared only with those of earlier pairs. With before = 2 and new points
      // at 2 and 3, each is sought among 0 and 1; after an erasure the next one moves into the
      // same place, so i stays.
      const size_t before = found.size();
      Meet(a, b, found);
      // A crossing at a corner belongs to both of its segments and counts once.
      for (size_t i = before; i < found.size();)
        if (std::find(found.begin(), found.begin() + before, found[i]) != found.begin() + before)
          found.erase(found.begin() + i);
        else
          i++;
    }
  points.insert(points.end(), found.begin(), found.end());
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getStartPoint(AcGePoint3d& point) const {
  const auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  point = curves.front().from;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getEndPoint(AcGePoint3d& point) const {
  const auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  point = curves.back().to;
  return Acad::eOk;
}

namespace {

// A place on a curve: the index of the piece, how far along that piece from 0 to 1, and the point
// itself.
struct Nearest {
  size_t piece = 0;
  double part = 0;
  AcGePoint3d point;
};

// Distances are measured in plan, without z. The list must not be empty, or the result names a
// piece that does not exist.
Nearest NearestOn(const std::vector<PlanCurve>& curves, const AcGePoint3d& given) {
  Nearest best;
  double shortest = -1;
  for (size_t i = 0; i < curves.size(); i++) {
    const double part = curves[i].PartAt(given);
    const auto point = curves[i].PointAt(part);
    const double distance = std::hypot(point.x - given.x, point.y - given.y);
    // On equal distance the earlier piece wins: the corner between pieces 0 and 1 is the end of
    // piece 0.
    if (shortest >= 0 && distance >= shortest) continue;
    shortest = distance;
    best = {i, part, point};
  }
  return best;
}

}  // namespace

Acad::ErrorStatus AcDbCurve::getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on, bool extend) const {
  auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  // Changes only the local list, so the curve itself is not lengthened.
  if (extend && !isClosed()) Extend(curves);
  on = NearestOn(curves, given).point;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getArea(double& area) const {
  const auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  // The sign depends only on the direction in which the outline runs.
  area = std::fabs(SignedArea(curves));
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getPointAtDist(double distance, AcGePoint3d& point) const {
  const auto found = distance < 0 ? std::nullopt : PointAlong(Curves(), distance);
  if (!found) return Acad::eInvalidInput;
  point = *found;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getParamAtPoint(const AcGePoint3d& point, double& parameter) const {
  const auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  const auto nearest = NearestOn(curves, point);
  // The whole part is the piece and the fraction the place on it: a quarter along the third piece
  // gives 2.25. A point beside the curve gets the parameter of the nearest point on it.
  parameter = nearest.piece + nearest.part;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getPointAtParam(double parameter, AcGePoint3d& point) const {
  const auto curves = Curves();
  if (curves.empty() || parameter < 0 || parameter > curves.size()) return Acad::eInvalidInput;
  // The very end belongs to the last piece: with three pieces, parameter 3 becomes piece 2 at part
  // 1 instead of a fourth piece.
  const auto piece = std::min(static_cast<size_t>(parameter), curves.size() - 1);
  point = curves[piece].PointAt(parameter - piece);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getFirstDeriv(const AcGePoint3d& at, AcGeVector3d& direction) const {
  const auto curves = Curves();
  if (curves.empty()) return Acad::eDegenerateGeometry;
  const auto nearest = NearestOn(curves, at);
  // At a corner two directions are possible; on a tie it is that of the piece that ends there.
  direction = curves[nearest.piece].DirectionAt(nearest.part);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbCurve::getSplitCurves(const AcGePoint3dArray&, AcArray<void*>&) const {
  return Acad::eNotApplicable;
}
