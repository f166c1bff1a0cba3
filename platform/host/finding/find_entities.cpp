// Finding entities by place and filter.
#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/finding/entity_filter.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/selection.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/host/view/drawing_view.h"

// Finds entities by walking the lists of the layout blocks or, for a place, by way of the spatial
// index. Searches by place go through VisitShown, which takes candidates from the index, drops
// those that are not shown or fail the filter, and hands the picture of the rest to a test of the
// caller. The polygon, window, fence and pick functions take UCS points and turn them into world
// coordinates before they search. PickAt builds on the sorted hits of HitsAt and can then follow
// the best one down through nested block references. Searches of the current space use the working
// database and find nothing without one.
static AcDbDatabase* Working() {
  return acdbHostApplicationServices()->workingDatabase();
}

// Goes by the layouts, so that AllEntities and LastEntity search the spaces and not the
// definitions of ordinary blocks.
static std::vector<AcDbObjectId> SpaceBlocks(const AcDbDatabase& database) {
  std::vector<AcDbObjectId> blocks;
  for (const auto id : LayoutsOf(database))
    if (const auto* layout = AcDbLayout::cast(LiveObject(id)))
      blocks.push_back(layout->getBlockTableRecordId());
  return blocks;
}

static const std::vector<AcDbObjectId>& EntitiesOf(AcDbObjectId block) {
  // Static, because the function returns a reference that must outlive the call also when the id
  // leads to no block.
  static const std::vector<AcDbObjectId> none;
  const auto* record = AcDbBlockTableRecord::cast(LiveObject(block));
  return record ? record->EntityIds() : none;
}

// Reads the whole filter again at every call; loops over many entities should keep one
// EntityFilter, as AllEntities does.
bool PassesFilter(const AcDbEntity& entity, const resbuf* filter) {
  return EntityFilter(filter).Passes(entity);
}

EntityIds AllEntities(const AcDbDatabase& database, const resbuf* filter) {
  const EntityFilter compiled(filter);
  EntityIds found;
  for (const auto block : SpaceBlocks(database))
    for (const auto id : EntitiesOf(block))
      if (const auto* entity = AcDbEntity::cast(LiveObject(id)); entity && compiled.Passes(*entity))
        found.push_back(id);
  // The ids were gathered block by block; sorting mixes the spaces into one order by id.
  std::sort(found.begin(), found.end());
  return found;
}

EntityIds EntitiesOfSpace(const resbuf* filter) {
  EntityIds found;
  if (!Working()) return found;
  const EntityFilter compiled(filter);
  for (const auto id : EntitiesOf(Working()->CurrentSpaceId())) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) continue;
    const auto* layer = AcDbLayerTableRecord::cast(LiveObject(entity->layerId()));
    // Of the layer's states only frozen is tested here, so this finds more than VisitShown, which
    // asks IsShown. An entity whose layer cannot be found is kept.
    if ((!layer || !layer->isFrozen()) && compiled.Passes(*entity)) found.push_back(id);
  }
  std::sort(found.begin(), found.end());
  return found;
}

// Takes the last id in each space that still leads to an entity, then the greatest of these. The
// result is null if no space has one.
AcDbObjectId LastEntity(const AcDbDatabase& database) {
  AcDbObjectId last;
  for (const auto block : SpaceBlocks(database)) {
    const auto& entities = EntitiesOf(block);
    const auto exists = std::find_if(entities.rbegin(), entities.rend(),
                                     [](AcDbObjectId id) { return AcDbEntity::cast(LiveObject(id)); });
    if (exists != entities.rend()) last = std::max(last, *exists);
  }
  return last;
}

// Calls visit for each shown entity of the current space whose box touches one of these, by creation.
template <class Visit>
static void VisitShown(const std::vector<AcDbExtents>& boxes, double margin, const resbuf* filter,
                       Visit visit) {
  if (!Working()) return;
  const EntityFilter compiled(filter);
  const AcGeVector3d around(margin, margin);
  EntityIds candidates;
  for (const auto& box : boxes) {
    const auto near =
        SpatialIndex::Of(*Working())
            .Candidates(Working()->CurrentSpaceId(), box.minPoint() - around, box.maxPoint() + around);
    candidates.insert(candidates.end(), near.begin(), near.end());
  }
  // Neighbouring boxes often share entities; without this they would be visited twice. With a
  // single box the order is the one Candidates gives.
  if (boxes.size() > 1) {
    std::sort(candidates.begin(), candidates.end());
    candidates.erase(std::unique(candidates.begin(), candidates.end()), candidates.end());
  }
  for (const auto id : candidates) {
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    // ShownPart may build its result in room, which ends with this turn of the loop, so visit must
    // not keep the picture.
    Picture room;
    if (entity && IsShown(*entity) && compiled.Passes(*entity)) visit(id, ShownPart(*entity, room));
  }
}
// Must not be smaller than the tolerance of the hit tests (1e-5), or entities that just touch
// would be missing from the candidates.
static constexpr double touchMargin = 1e-4;

static std::vector<AcDbExtents> BoxOf(const std::vector<AcGePoint3d>& corners) {
  // No corners give no box, and VisitShown then visits nothing.
  if (corners.empty()) return {};
  AcDbExtents box;
  for (const auto& corner : corners) box.addPoint(corner);
  return {box};
}

// Boxes along a path. A slanted line gets several: one box round it would hold most of the drawing.
static std::vector<AcDbExtents> BoxesAlong(const AcGePoint3dArray& path) {
  std::vector<AcDbExtents> boxes;
  for (size_t i = 0; i + 1 < path.size(); i++) {
    const AcGeVector3d way = path[i + 1] - path[i];
    const int pieces = way.x != 0 && way.y != 0 ? std::max<int>(1, 64 / (path.size() - 1)) : 1;
    const AcGeVector3d step = way / pieces;
    for (int k = 0; k < pieces; k++) boxes.emplace_back(path[i] + step * k, path[i] + step * (k + 1));
  }
  return boxes;
}

// Unlike the other searches this takes the point as it is, without ToWorld, and tests boxes only:
// an entity can be found though none of its curves is near.
EntityIds VisibleEntitiesNear(const AcGePoint3d& point, double distance) {
  EntityIds found;
  VisitShown(BoxOf({point}), distance, nullptr, [&](AcDbObjectId id, const Picture&) {
    if (!CurrentView().IsBlanked(id)) found.push_back(id);
  });
  return found;
}

static AcGePoint3dArray InWorld(const AcGePoint3dArray& ucs) {
  AcGePoint3dArray world;
  for (const auto& point : ucs) world.push_back(ToWorld(point));
  return world;
}

EntityIds EntitiesInPolygon(const AcGePoint3dArray& polygon, bool crossing, const resbuf* filter) {
  EntityIds found;
  const Region region(InWorld(polygon));
  // The box of the corners only narrows the search; the region itself decides, so concave polygons
  // work too.
  VisitShown(BoxOf(region.Corners()), touchMargin, filter, [&](AcDbObjectId id, const Picture& picture) {
    if (crossing ? region.Meets(picture) : region.Encloses(picture)) found.push_back(id);
  });
  return found;
}

PlanView::Guide WindowGuide(const AcGePoint3d& a, const AcGePoint3d& b) {
  PlanView::Guide guide;
  // The corners go round the rectangle and are built before the change to world coordinates, so
  // the window stays square to a turned UCS.
  guide.rubberOutline = InWorld({a, {b.x, a.y, a.z}, b, {a.x, b.y, a.z}});
  // Drawn from right to left it is a crossing window: a.x = 10 and b.x = 4 give true, equal x
  // gives false.
  guide.crossing = b.x < a.x;
  return guide;
}

EntityIds EntitiesInWindow(const AcGePoint3d& a, const AcGePoint3d& b, bool crossing, const resbuf* filter) {
  return EntitiesInPolygon({a, {b.x, a.y, a.z}, b, {a.x, b.y, a.z}}, crossing, filter);
}

EntityIds EntitiesAlongFence(const AcGePoint3dArray& fence, const resbuf* filter) {
  const auto world = InWorld(fence);
  std::vector<std::pair<long long, AcDbObjectId>> met;  // equal places: by creation
  VisitShown(BoxesAlong(world), touchMargin, filter, [&](AcDbObjectId id, const Picture& picture) {
    // Places are rounded to whole billionths, so that tiny differences in computing do not decide
    // the order. Halfway along the second line is 1.5 and becomes 1500000000.
    if (const auto at = MeetFence(picture, world)) met.push_back({std::llround(*at * 1e9), id});
  });
  std::sort(met.begin(), met.end());
  EntityIds found;
  for (const auto& [at, id] : met) found.push_back(id);
  return found;
}

static double PickAperture() {
  // PICKBOX counts pixels, and at least one is used, so the aperture keeps its size on the screen
  // at any zoom.
  return std::max(1, GetShortVariable(L"PICKBOX")) * CurrentView().PixelSize();
}

// Hits with the best first; of equal ones that drawn last.
static std::vector<std::pair<Hit, AcDbObjectId>> HitsAt(const AcGePoint3d& world, const resbuf* filter,
                                                        double aperture) {
  std::vector<std::pair<Hit, AcDbObjectId>> hits;
  VisitShown(BoxOf({world}), aperture, filter, [&](AcDbObjectId id, const Picture& picture) {
    if (const auto hit = HitAt(picture, world, aperture)) hits.push_back({*hit, id});
  });
  // Besides saving the sort, this keeps the lines below from running without a working database,
  // as there are no hits then.
  if (hits.size() < 2) return hits;
  EntityIds order;
  for (const auto& hit : hits) order.push_back(hit.second);
  AcDbBlockTableRecord::cast(LiveObject(Working()->CurrentSpaceId()))->SortForDrawing(order);
  const auto place = [&](AcDbObjectId id) { return std::find(order.begin(), order.end(), id); };
  std::sort(hits.begin(), hits.end(), [&](const auto& a, const auto& b) {
    // The smaller rank wins. At equal rank the later place in drawing order goes first, so the
    // entity on top is picked.
    return a.first.rank != b.first.rank ? a.first.rank < b.first.rank : place(a.second) > place(b.second);
  });
  return hits;
}

EntityIds EntitiesAt(const AcGePoint3d& point, const resbuf* filter) {
  EntityIds found;
  for (const auto& [hit, id] : HitsAt(ToWorld(point), filter, PickAperture())) found.push_back(id);
  return found;
}

// Goes on from a reference to what it shows at the point, down to an entity that is no reference.
static void PickInto(const AcGePoint3d& world, double aperture, EntityPick& pick) {
  std::vector<std::vector<AcGePoint3d>> clips;  // WCS
  const auto hitInClips = [&](const Picture& picture, const AcGeMatrix3d& toBlock, double reach) {
    const auto at = toBlock * world;
    // The full picture is tested first, because copying and clipping it is worth the work only for
    // what lies near the point.
    auto hit = HitAt(picture, at, reach);
    if (!hit || clips.empty()) return hit;
    // Clipping changes the picture, so it works on a copy. The corners are copied as well, since
    // the clips stay in world coordinates for the next entity.
    Picture rest = picture;
    for (auto corners : clips) {
      for (auto& corner : corners) corner = toBlock * corner;
      ClipPicture(rest, corners);
    }
    return HitAt(rest, at, reach);
  };
  AcDbObjectId layer;  // of the reference, where it lies
  while (const auto reference = ReferenceOf(AcDbEntity::cast(LiveObject(pick.entity)))) {
    layer = LayerWithin(*reference, layer);
    // When the layer of the reference is hidden, layer 0 is handed on as off to IsShown and
    // ShownPart, so that contents on 0 follow the reference.
    const AcDbObjectId off = IsHiddenLayer(layer) ? Working()->FindLayer(L"0") : AcDbObjectId();
    std::optional<Hit> best;
    AcDbObjectId found;
    AcGeMatrix3d foundIn;
    const auto look = [&](const EntityIds& entities, const AcGeMatrix3d& toWorld) {
      const auto toBlock = toWorld.inverse();
      // The test is done in the block's own units: in a reference of scale 2 an aperture of 3
      // becomes 1.5.
      const double reach = aperture * toBlock.scale();
      for (const auto id : entities) {
        const auto* entity = AcDbEntity::cast(LiveObject(id));
        if (!entity || AcDbAttributeDefinition::cast(entity) || !IsShown(*entity, {}, off)) continue;
        Picture room;
        const auto hit = hitInClips(ShownPart(*entity, room, {}, off), toBlock, reach);
        // An equal rank replaces the earlier find. As the block's entities come in drawing order,
        // the one drawn last wins, as in HitsAt.
        if (!hit || (best && hit->rank > best->rank)) continue;
        best = hit;
        found = id;
        foundIn = toWorld;
      }
    };
    const auto places = reference->Places();
    // Attributes lie beside the reference, not in its block.
    for (const auto& place : places)
      look(reference->AttributeIds(), pick.toWorld * AcGeMatrix3d::translation(place));
    // Kept before the block is searched, to tell afterwards whether the find is an attribute or
    // something in the block.
    const AcDbObjectId attribute = found;
    const auto toWorld = pick.toWorld * reference->blockTransform();
    // Added after the attributes were looked at, so the reference's own clip does not cut them;
    // clips of outer references do. The list grows with each level down.
    for (auto& corners : reference->ClipCorners(toWorld)) clips.push_back(std::move(corners));
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord()));
    const auto entities = block ? block->InDrawingOrder() : EntityIds();
    for (const auto& place : places)
      look(entities, pick.toWorld * AcGeMatrix3d::translation(place) * reference->blockTransform());
    // Nothing inside was hit, so the pick stays at the reference reached so far.
    if (found.isNull()) return;
    // The innermost container stands first: a line in B in A gives B, A. An attribute belongs to
    // the reference itself and adds none.
    if (found != attribute) pick.containers.insert(pick.containers.begin(), pick.entity);
    pick.toWorld = foundIn;
    pick.entity = found;
  }
}

EntityPick PickAt(const AcGePoint3d& point, const resbuf* filter, bool intoBlocks, double aperture,
                  AcDbObjectId meant) {
  const AcGePoint3d world = ToWorld(point);
  // Zero or less asks for the aperture set by PICKBOX.
  if (aperture <= 0) aperture = PickAperture();
  EntityPick pick;
  const auto hits = HitsAt(world, filter, aperture);
  if (hits.empty()) return pick;
  auto best = hits.begin();
  // The entity meant is preferred to better hits, but only if it was hit itself.
  if (const auto same =
          std::find_if(hits.begin(), hits.end(), [&](const auto& hit) { return hit.second == meant; });
      same != hits.end())
    best = same;
  pick.entity = best->second;
  // The point comes from the hit on the outermost entity; PickInto leaves it as it is.
  pick.point = ToUcs(best->first.on);
  if (intoBlocks) PickInto(world, aperture, pick);
  return pick;
}
