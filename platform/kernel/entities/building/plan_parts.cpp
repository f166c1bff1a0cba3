// Parts of the drawing and of references, linked alike.
#include "platform/kernel/entities/building/plan_parts.h"

#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"

// Collects world copies of the measured entities that references show, and answers for them and
// for the drawing's own parts alike. Add fills the lists and two lookups: places_ leads from a
// copy to where it lies, linked_ from a place and a source id to the copy made there. Beside
// follows ids through both, while Elsewhere finds by position what ids cannot reach. The drawing's
// own parts are looked up at each call and not stored.
static bool IsMeasured(const AcDbEntity& entity) {
  const AcRxClass* const kinds[] = {TDbWall::desc(),  TDbOpening::desc(), TDbColumn::desc(),
                                    AcDbLine::desc(), AcDbArc::desc(),    AcDbCircle::desc()};
  return std::any_of(std::begin(kinds), std::end(kinds),
                     [&](const AcRxClass* kind) { return entity.isKindOf(kind); });
}

// Where other walls meet it, the faces of a wall stop before its base line does.
static AcDbExtents BoxOf(const AcDbEntity& part) {
  AcDbExtents box;
  part.getGeomExtents(box);
  // The grips widen the box beyond the drawn faces, so that walls which meet at their base lines
  // also touch by their boxes.
  AcGePoint3dArray grips;
  part.getGripPoints(grips);
  for (const AcGePoint3d& grip : grips) box.addPoint(grip);
  return box;
}

bool Touch(const AcDbExtents& a, const AcDbExtents& b) {
  // Shared edges count: a box that ends at x = 100 touches one that starts there. Heights are
  // ignored.
  return a.minPoint().x <= b.maxPoint().x && b.minPoint().x <= a.maxPoint().x &&
         a.minPoint().y <= b.maxPoint().y && b.minPoint().y <= a.maxPoint().y;
}

std::vector<AcDbObjectId> WallsOf(const AcDbEntity& part) {
  if (const auto* const opening = TDbOpening::cast(&part)) return {opening->GetOpeningData().wallId};
  std::vector<AcDbObjectId> walls;
  if (const auto* const window = TDbCornerWin::cast(&part))
    for (int i = 0; i < window->GetWallNum(); i++) walls.push_back(window->GetWallId(i));
  return walls;
}

PlanParts::PlanParts(const AcDbExtents& area) {
  // Without an area nothing is copied, and the object answers for the drawing alone, as a default
  // one does.
  if (area.IsEmpty()) return;
  const auto &low = area.minPoint(), &high = area.maxPoint();
  TADSGePointList corners;
  for (const TADSGePoint3d corner : {low, {high.x, low.y, 0}, high, {low.x, high.y, 0}})
    corners.Append(corner);
  // The area is in world coordinates, code 0, but selection reads its points in the current user
  // coordinate system, code 1.
  corners.TransUCS(0, 1);
  TPickEntSet references;
  // A crossing polygon also takes references that lie only partly inside the area.
  references.Get(L"CP", corners, nullptr, TRBList(RTDXF0, kReferences));
  for (const auto id : references)
    if (const auto* const reference = AcDbEntity::cast(LiveObject(id))) Add(*reference);
}

void PlanParts::Add(const AcDbEntity& reference) {
  ForEachShown(reference, [&](const ShownEntity& shown) {
    if (!IsMeasured(shown.entity)) return;
    const Place place(reference.objectId(), shown.place);
    // Judged by the scale at which the block finally shows in the world, so nested scales count
    // too.
    const bool isOfPlan = plans_.Has(shown.block, shown.toWorld.scale());
    // Being of a plan comes first, whatever the depth; only for other blocks does the depth choose
    // between the two lists of things.
    for (auto& copy : shown.Copies()) {
      (isOfPlan ? parts_ : shown.depth == 1 ? things_ : thingsWithin_).push_back(copy.get());
      places_[copy.get()] = place;
      // Copies of one entity in one place share this key, so the last of them is the one that
      // links lead to.
      linked_[{place, shown.entity.objectId()}] = copy.get();
      // The box has to be taken before the move below empties the pointer. The part itself stays
      // where it is on the heap, so the raw pointers stored above remain good.
      const AcDbExtents box = BoxOf(*copy);
      copies_.push_back({std::move(copy), place, isOfPlan, box});
    }
  });
}

ObjectList PlanParts::Around(const AcDbExtents& area) const {
  ObjectList parts;
  // The current drawing must be set before this is called.
  AcDbDatabase& drawing = *VekGeLib::g_pCurrentDb;
  for (const auto id : PartsNear(drawing, drawing.CurrentSpaceId(), area))
    if (const auto* const part = AcDbEntity::cast(LiveObject(id));
        part && IsMeasured(*part) && IsShown(*part))
      parts.push_back(part);
  // Copies out of blocks that show no plan are left out here; they are reached only through
  // OfThings and WithinThings.
  for (const Copy& copy : copies_)
    if (copy.isOfPlan && Touch(copy.box, area)) parts.push_back(copy.part.get());
  return parts;
}

Walls PlanParts::WallsAround(const AcDbExtents& area) const {
  Walls walls;
  for (const auto* const part : Around(area))
    if (const auto* const wall = TDbWall::cast(part)) walls.push_back(wall);
  return walls;
}

PlanParts::Place PlanParts::PlaceOf(const AcDbEntity& part) const {
  const auto found = places_.find(&part);
  // A part that was not copied here gets the default place, which stands for the drawing.
  return found == places_.end() ? Place() : found->second;
}

const AcDbEntity* PlanParts::Beside(const AcDbEntity& part, AcDbObjectId link) const {
  const Place place = PlaceOf(part);
  // In the drawing itself a link names its target directly.
  if (place == Place()) return AcDbEntity::cast(LiveObject(link));
  // A copied part still carries the ids of its source block. If two references show the same
  // block, a door in each names the same wall id, and only the place picks the right copy. A
  // target that was not copied gives null.
  const auto found = linked_.find({place, link});
  return found == linked_.end() ? nullptr : found->second;
}

template <class Part>
std::vector<const Part*> PlanParts::Elsewhere(const AcDbEntity& part) const {
  std::vector<const Part*> found;
  // With no copies everything lies in the drawing, where links suffice, so the search is saved.
  if (copies_.empty()) return found;
  const Place place = PlaceOf(part);
  // Parts of the same place are left to the links, so callers that join both results do not get a
  // part twice.
  for (const auto* const around : Around(BoxOf(part)))
    if (const auto* const other = Part::cast(around); other && PlaceOf(*other) != place)
      found.push_back(other);
  return found;
}

const TDbWall* PlanParts::WallOf(const TDbOpening& opening) const {
  // Null when the link leads to nothing or to something other than a wall.
  return TDbWall::cast(Beside(opening, opening.GetOpeningData().wallId));
}

Walls PlanParts::MetBy(const TDbWall& wall) const {
  const TWallData& data = wall.GetWallData();
  Walls met;
  for (const auto id : data.neighbours)
    if (const auto* const other = TDbWall::cast(Beside(wall, id)); other && IsShown(*other))
      met.push_back(other);
  // No link crosses the border of a reference, so there the geometry decides whether walls meet.
  for (const auto* const other : Elsewhere<TDbWall>(wall))
    if (WallsMeet(data, other->GetWallData())) met.push_back(other);
  return met;
}

ObjectList PlanParts::StandingIn(const TDbWall& wall) const {
  const TWallData& data = wall.GetWallData();
  AcDbObjectIdArray links;
  wall.GetOpeningIdList(links);
  for (const auto id : data.innerColumns) links.append(id);
  for (const auto id : data.columns) links.append(id);
  ObjectList parts;
  for (const auto id : links)
    if (const auto* const part = Beside(wall, id); part && IsShown(*part)) parts.push_back(part);
  // Across that border only columns are searched for; openings come through links alone. Touching
  // boxes merely preselect, and Holds decides.
  for (const auto* const column : Elsewhere<TDbColumn>(wall))
    if (column->GetColumnData().Holds(data)) parts.push_back(column);
  return parts;
}

Curves PlanParts::AxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types) const {
  Curves axes;
  // The leading colons matter: without them the name would find this method, which would call
  // itself without end.
  for (const auto id : ::AxesAcross(curve, types)) {
    axes.emplace_back(TEntitySet(id));
    axes.back().SetElevation(0);
  }
  ZYGeCurveSegment across = curve;
  // Curve and axes are all brought to elevation 0, so that they cross in plan even when drawn at
  // different heights.
  across.SetElevation(0);
  across.SetLineFlag(1);
  for (const auto* const copy : parts_) {
    // Walls, openings and columns in the list leave this segment unset, and the validity test
    // below drops them.
    ZYGeCurveSegment axis;
    if (const auto* const circle = AcDbCircle::cast(copy))
      axis.SetCircle(circle->center(), circle->radius());
    else if (copy->isKindOf(AcDbLine::desc()) || copy->isKindOf(AcDbArc::desc()))
      ZYGePoly2D::Of(*copy).Nth(0, axis);
    axis.SetElevation(0);
    TADSGePoint3d first, second;
    // The layer and type check comes last, so it is made only for curves that really cross. These
    // axes follow in the order they were copied, not along the curve.
    if (axis.IsValid() && across.Intersection(axis, first, second) > 0 && IsAxis(*copy, types))
      axes.push_back(axis);
  }
  return axes;
}
