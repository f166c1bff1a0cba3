// Tells how far a drawing reaches behind a break line.
#include "annotate/symbol/section/parts_behind.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/notes.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

namespace {

// A thing as the line sees it: x counts behind the line, y along it.
struct Part {
  const AcDbEntity* entity;
  AcDbExtents box;
  bool isClosed = false;

  double Nearest() const { return box.minPoint().x; }
  double Farthest() const { return box.maxPoint().x; }
  bool IsAcross() const {
    return Nearest() <= -VekGeLib::DistanceTolerance && Farthest() >= VekGeLib::DistanceTolerance;
  }
  bool Holds(const Part& other) const {  // which ends before it
    const AcGeVector3d low = other.box.minPoint() - box.minPoint();
    const AcGeVector3d high = box.maxPoint() - other.box.maxPoint();
    return std::min(low.x, high.x) > VekGeLib::DistanceTolerance && std::min(low.y, high.y) >= 0;
  }
};

bool IsWall(const Part& part) {
  return TDbWall::cast(part.entity) != nullptr;
}

bool IsNote(const Part& part) {
  return acutWcMatch(part.entity->DxfName(), kNotes) == RTNORM;
}

bool IsFarther(const Part& a, const Part& b) {
  return a.Farthest() > b.Farthest();
}

Part PartOf(const AcDbEntity& entity, const AcGeMatrix3d& toLine) {
  Part part{&entity, {}};
  for (const DrawnShape& shape : entity.GetPicture().shapes) {
    const auto* const path = std::get_if<DrawnPath>(&shape.shape);
    part.isClosed = part.isClosed || (path && path->closed);
    for (const AcGePoint3d& point : path ? path->vertices : BoxOf(std::get<DrawnText>(shape.shape)))
      part.box.addPoint(toLine * point);
  }
  return part;
}

std::vector<Part> PartsOf(const TPickEntSet& entities, const AcGeMatrix3d& toLine) {
  std::vector<Part> parts;
  for (const AcDbObjectId id : entities) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (entity && !AcDbXline::cast(entity) && !AcDbRay::cast(entity) && !AcDbViewport::cast(entity))
      parts.push_back(PartOf(*entity, toLine));
  }
  return parts;
}

bool IsLine(const Part& part) {
  return !part.isClosed && !IsWall(part) && AcDbCurve::cast(part.entity);
}

// Notes only hang over the line, but where else only lines cross, which may run on to the next drawing, they
// tell more than these. What stands in an outline between its ends tells less than that: a window less than
// its front.
void KeepWhatTells(std::vector<Part>& across, double low, double high) {
  const auto isLineOrNote = [](const Part& part) { return IsLine(part) || IsNote(part); };
  if (!std::all_of(across.begin(), across.end(), isLineOrNote)) std::erase_if(across, IsNote);
  std::vector<Part> outlines = across;
  std::erase_if(outlines, [&](const Part& part) {
    return !part.isClosed || part.box.minPoint().y < low || part.box.maxPoint().y > high;
  });
  std::erase_if(across, [&](const Part& part) {
    return std::any_of(outlines.begin(), outlines.end(),
                       [&](const Part& outline) { return outline.Holds(part); });
  });
}

}  // namespace

void AddPartsBehind(const ZYGePoly2D& outline, TPickEntSet& cut) {
  const double scale = DocGetPScale(), gap = 20 * scale;  // between drawings
  const double beside = 5 * scale;  // walls meet outside of the corners that users click
  const AcGePoint3d from = outline[0], to = outline[1], kept = outline[2];
  const AcGeVector3d along = (to - from).normal(), left = along.perpVector();
  const AcGeVector3d behind = left.dotProduct(kept - from) > 0 ? -left : left;
  const AcGeMatrix3d toWorld = AcGeMatrix3d().setCoordSystem(from, behind, along, behind.crossProduct(along));
  const AcGeMatrix3d toLine = toWorld.inverse();

  std::vector<Part> across = PartsOf(cut, toLine);
  std::erase_if(across, [](const Part& part) { return !part.IsAcross(); });
  if (across.empty()) return;
  std::sort(across.begin(), across.end(), IsFarther);
  const double reach = across[0].Farthest() + beside, low = -beside, high = from.distanceTo(to) + beside;
  TADSGePointList corners;
  for (const AcGePoint3d& corner : {AcGePoint3d(0, low, 0), {0, high, 0}, {reach, high, 0}, {reach, low, 0}})
    corners.Append(WcsToUcs(toWorld * corner));
  TPickEntSet enclosed;
  enclosed.Get(L"WP", corners, nullptr);
  std::vector<Part> parts = PartsOf(enclosed, toLine);
  std::sort(parts.begin(), parts.end(),
            [](const Part& a, const Part& b) { return a.Nearest() < b.Nearest(); });

  // Walls tell best how far the plan reaches; what a single one leads to, across a gap, is another drawing.
  // Plain lines tell less: there the first one to end counts, and what goes on behind it without a gap.
  const bool hasWalls = std::count_if(across.begin(), across.end(), IsWall) > 1;
  if (hasWalls)
    std::erase_if(across, std::not_fn(IsWall));
  else
    KeepWhatTells(across, low, high);
  double end = across[hasWalls ? 1 : across.size() - 1].Farthest();
  for (const Part& part : parts)
    if (IsWall(part) && part.Nearest() < end + gap) end = std::max(end, part.Farthest());
  // Rows of dimensions stand beside the walls.
  const double limit = hasWalls ? end + 50 * scale : across[across.size() > 1].Farthest() + beside;
  for (const Part& part : parts) {
    if (part.Nearest() > end + gap || part.Farthest() > limit) continue;
    end = std::max(end, part.Farthest());
    cut.Add(part.entity->objectId());
  }
}
