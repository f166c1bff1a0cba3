// A tree of boxes over the building elements of a drawing.
#include "platform/kernel/entities/building_index.h"

#include <algorithm>
#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <unordered_map>

#include "platform/host/block.h"
#include "platform/kernel/entities/column.h"
#include "platform/kernel/entities/opening.h"
#include "platform/kernel/entities/wall.h"
#include "platform/kernel/services/options.h"

namespace {

using Point = boost::geometry::model::d2::point_xy<double>;
using Box = boost::geometry::model::box<Point>;
using Entry = std::pair<Box, AcDbObjectId>;

// Keeps for each drawing a search tree of plan boxes around its walls, openings and columns, and
// answers which of them touch a given box. The first call of Of builds the index from all blocks
// of the drawing and registers it as a listener; from then on reported changes go through Update,
// until the drawing closes and the index is dropped. The tree serves the search, while a map
// beside it remembers the box under which each element was put in. Update alone changes the two,
// always together, so they stay in step.
std::unordered_map<AcDbDatabase*, std::unique_ptr<BuildingIndex>>& Indices() {
  static std::unordered_map<AcDbDatabase*, std::unique_ptr<BuildingIndex>> indices;
  return indices;
}

Box ToBox(const AcDbExtents& box) {
  return {{box.minPoint().x, box.minPoint().y}, {box.maxPoint().x, box.maxPoint().y}};
}

bool IsElement(const AcDbObject* object) {
  return object && (object->isKindOf(TDbWall::desc()) || object->isKindOf(TDbOpening::desc()) ||
                    object->isKindOf(TDbColumn::desc()));
}

// A wall counts with its whole thickness, an opening with its chord.
AcDbExtents PlaceOf(const AcDbObject* element) {
  AcDbExtents box;
  if (const auto* wall = TDbWall::cast(element)) {
    TADSGePoint3d low, high;
    const TWallData& data = wall->GetWallData();
    // The box of the base line grows on all sides: a line from 0 to 1000 with 100 as the greater
    // width reaches from -100 to 1100. The tolerance lets walls that barely touch still find each
    // other.
    const double width = std::max(data.GetWidth(2), data.GetWidth(3)) + VekGeLib::DistanceTolerance;
    // An empty box makes Update leave the element out.
    if (data.AsPoly2D().GetExtend(low, high) != RTNORM) return box;
    box.set(low - TADSGePoint3d(width, width), high + TADSGePoint3d(width, width));
  } else if (const auto* opening = TDbOpening::cast(element)) {
    TADSGePoint3d start, end;
    opening->GetOpeningData().GetSidePoints(start, end);
    box.set(start, end);
  } else if (const auto* column = TDbColumn::cast(element)) {
    ZYGePoly2D outline;
    TADSGePoint3d low, high;
    column->GetColumnData().GetOutline(outline);
    if (outline.GetExtend(low, high) == RTNORM) box.set(low, high);
  }
  return box;
}

}  // namespace

struct BuildingIndex::Tree {
  boost::geometry::index::rtree<Entry, boost::geometry::index::quadratic<16>> boxes;
  // The tree removes an entry only by its exact box, and by the time a change is reported the
  // element has already moved; the old box has to come from here.
  std::unordered_map<AcDbObjectId, AcDbExtents> places;
};

// The reference holds until the drawing closes; don't keep it longer.
BuildingIndex& BuildingIndex::Of(AcDbDatabase& database) {
  auto& index = Indices()[&database];
  if (!index) index.reset(new BuildingIndex(database));
  return *index;
}

BuildingIndex::BuildingIndex(AcDbDatabase& database) : tree_(std::make_unique<Tree>()) {
  database.AddListener(this);
  AcDbBlockTable* blocks = nullptr;
  if (database.getSymbolTable(blocks, AcDb::kForRead) != Acad::eOk) return;
  for (const AcDbObjectId id : blocks->RecordIds())
    if (const auto* block = AcDbBlockTableRecord::cast(LiveObject(id)))
      for (const AcDbObjectId entity : block->EntityIds()) Update(entity);
  blocks->close();
}

BuildingIndex::~BuildingIndex() = default;

AcDbExtents BuildingIndex::BoxOf(AcDbObjectId element) const {
  const auto found = tree_->places.find(element);
  return found == tree_->places.end() ? AcDbExtents() : found->second;
}

// Serves new, moved and erased elements alike: the old entry goes first, and a new one is made
// only if the object is still an element with a place. Calling it twice does no harm.
void BuildingIndex::Update(AcDbObjectId element) {
  const AcDbObject* object = LiveObject(element);
  const auto known = tree_->places.find(element);
  if (known != tree_->places.end()) {
    tree_->boxes.remove({ToBox(known->second), element});
    tree_->places.erase(known);
  }
  if (!IsElement(object)) return;
  const AcDbExtents box = PlaceOf(object);
  if (box.IsEmpty()) return;
  tree_->boxes.insert({ToBox(box), element});
  tree_->places.emplace(element, box);
}

std::vector<AcDbObjectId> BuildingIndex::Touching(const AcDbExtents& box, AcDbObjectId owner) const {
  std::vector<AcDbObjectId> found;
  if (box.IsEmpty()) return found;
  for (auto entry = tree_->boxes.qbegin(boost::geometry::index::intersects(ToBox(box)));
       entry != tree_->boxes.qend(); ++entry) {
    const AcDbObject* object = LiveObject(entry->second);
    // The tree mixes the elements of all blocks, whose coordinates have nothing to do with each
    // other, so the owner decides.
    if (object && object->ownerId() == owner) found.push_back(entry->second);
  }
  // The tree's own order depends on how it was filled; sorting gives callers the same order each
  // time.
  std::sort(found.begin(), found.end());
  return found;
}

void BuildingIndex::ObjectChanged(AcDbObjectId object, ObjectChange) {
  Update(object);
}
void BuildingIndex::DatabaseClosing(AcDbDatabase* database) {
  // This destroys the index itself, so nothing of it may be used after this line.
  Indices().erase(database);
}
