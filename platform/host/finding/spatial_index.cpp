// The R-tree behind picks, windows and snaps.
#include "platform/host/finding/spatial_index.h"

#include <algorithm>
#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <optional>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "platform/host/drawing/block.h"

namespace {
namespace bg = boost::geometry;
using Corner = bg::model::point<double, 2, bg::cs::cartesian>;
using Box = bg::model::box<Corner>;
using Entry = std::pair<Box, AcDbObjectId>;

// The tree finds the entry to remove by this, so Renew has to pass the box that was inserted, not
// a newly measured one.
struct SameEntry {
  bool operator()(const Entry& a, const Entry& b) const {
    return a.second == b.second && bg::equals(a.first, b.first);
  }
};
using Tree = bg::index::rtree<Entry, bg::index::quadratic<16>, bg::index::indexable<Entry>, SameEntry>;

// The shapes of a large picture, by number: an attached plan draws as many as a whole drawing.
constexpr size_t manyShapes = 1000;
using ShapeTree = bg::index::rtree<std::pair<Box, size_t>, bg::index::quadratic<16>>;

// What is known of one block. An entity has an entry in tree exactly when it has one in boxes,
// with the same box; one that draws nothing measurable is in neither.
struct BlockIndex {
  Tree tree;
  std::unordered_map<AcDbObjectId, ShapeTree> shapes;  // of pictures that somebody asked for
  std::unordered_map<AcDbObjectId, Box> boxes;
  // Changes only collect here; Current works them off at the next question, so many changes of one
  // entity cost one renewal.
  std::unordered_set<AcDbObjectId> stale;
  std::unordered_set<AcDbObjectId> dependent;  // draw styles or block definitions
  // The DefinitionsVersion for which the dependent entities were last marked.
  uint64_t definitions = 0;
};

std::optional<Box> BoxOf(const AcDbExtents& extents) {
  const auto &low = extents.minPoint(), &high = extents.maxPoint();
  // One test serves four numbers: an infinite or NaN coordinate makes the sum infinite or NaN,
  // also where opposite infinities meet.
  if (extents.IsEmpty() || !std::isfinite(low.x + low.y + high.x + high.y)) return std::nullopt;
  return Box({low.x, low.y}, {high.x, high.y});
}

// Each box carries the shape's position in picture.shapes, by which PartNear copies it and
// restores the order. Shapes without a box are left out and so never turn up in a part.
ShapeTree TreeOf(const Picture& picture) {
  std::vector<std::pair<Box, size_t>> entries;
  Picture one;
  for (size_t i = 0; i < picture.shapes.size(); i++) {
    one.shapes = {picture.shapes[i]};
    if (const auto box = BoxOf(one.Extents())) entries.push_back({*box, i});
  }
  return ShapeTree(entries);
}

std::optional<Box> FindBox(const AcDbEntity& entity) {
  const auto& picture = entity.GetPicture();
  AcDbExtents extents = picture.Extents();
  // Pick curves are wrapped as shapes of a picture so that Extents measures them too; without them
  // a pick on such a curve could miss the entity.
  if (!picture.pickCurves.empty()) {
    Picture curves;
    for (const auto& curve : picture.pickCurves) curves.shapes.emplace_back().shape = curve;
    extents.addExt(curves.Extents());
  }
  return BoxOf(extents);
}
}  // namespace

// Listens to one drawing and keeps an index for each block that was asked about. Events only mark
// entities; measuring waits for Current, which each question goes through.
struct SpatialIndex::State : DatabaseListener {
  explicit State(AcDbDatabase& database) : database(&database) { database.AddListener(this); }
  ~State() override {
    if (database) database->RemoveListener(this);
  }
  void EntityAppended(AcDbObjectId entity) override { MarkStale(entity); }
  void ObjectChanged(AcDbObjectId object, ObjectChange) override { MarkStale(object); }
  void DatabaseClosing(AcDbDatabase*) override;

  void MarkStale(AcDbObjectId id) {
    for (auto& [block, index] : blocks) {
      const auto* object = LiveObject(id);
      // An erased entity is recognised by its old box, a new one, or one that had no box so far,
      // by its owner.
      if (index.boxes.count(id) || (object && object->ownerId() == block)) index.stale.insert(id);
    }
  }

  // Serves new, changed and erased entities alike: everything known of the entity goes first, then
  // whatever it draws now is entered. For an erased one it ends after the first half.
  void Renew(BlockIndex& index, AcDbObjectId id) {
    if (const auto old = index.boxes.find(id); old != index.boxes.end()) {
      index.tree.remove({old->second, id});
      index.boxes.erase(old);
    }
    index.dependent.erase(id);
    index.shapes.erase(id);
    const auto* entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) return;
    if (entity->DrawsDefinitions()) index.dependent.insert(id);
    const auto box = FindBox(*entity);
    if (!box) return;
    index.boxes[id] = *box;
    index.tree.insert({*box, id});
  }

  // Measures all entities of the block and hands them to the tree at once, which packs it better
  // than single insertions. An id that is no block gets an empty index.
  BlockIndex& Build(AcDbObjectId blockId) {
    auto& index = blocks[blockId];
    index.definitions = AcDbDatabase::DefinitionsVersion();
    std::vector<Entry> entries;
    if (const auto* block = AcDbBlockTableRecord::cast(LiveObject(blockId))) {
      for (const auto id : block->EntityIds()) {
        const auto* entity = AcDbEntity::cast(LiveObject(id));
        if (!entity) continue;
        if (entity->DrawsDefinitions()) index.dependent.insert(id);
        if (const auto box = FindBox(*entity)) entries.push_back({*box, id});
      }
    }
    index.tree = Tree(entries);
    for (const auto& [box, id] : entries) index.boxes[id] = box;
    return index;
  }

  BlockIndex& Current(AcDbObjectId block) {
    const auto known = blocks.find(block);
    auto& index = known == blocks.end() ? Build(block) : known->second;
    if (index.definitions != AcDbDatabase::DefinitionsVersion()) {
      index.definitions = AcDbDatabase::DefinitionsVersion();
      // A changed style or block definition alters what these entities draw without any event for
      // them.
      index.stale.insert(index.dependent.begin(), index.dependent.end());
    }
    // Who writes an entity tells of its changes only at the end.
    for (const auto id : database->OpenForWriting()) MarkStale(id);
    // Takes the marks out before the loop, so one set while an entity is renewed neither disturbs
    // the loop nor gets lost: it waits for the next question.
    const auto stale = std::exchange(index.stale, {});
    for (const auto id : stale) Renew(index, id);
    return index;
  }

  AcDbDatabase* database;
  std::unordered_map<AcDbObjectId, BlockIndex> blocks;
};

static std::unordered_map<AcDbDatabase*, std::unique_ptr<SpatialIndex>>& Indexes() {
  static std::unordered_map<AcDbDatabase*, std::unique_ptr<SpatialIndex>> indexes;
  return indexes;
}

void SpatialIndex::State::DatabaseClosing(AcDbDatabase* closing) {
  // Must come before the erase, whose destructor would otherwise call RemoveListener on the
  // closing database.
  database = nullptr;
  Indexes().erase(closing);  // destroys this object
}

SpatialIndex& SpatialIndex::Of(AcDbDatabase& database) {
  // The address is a usable key because the entry goes when the database closes; a later one at
  // the same address starts afresh.
  auto& index = Indexes()[&database];
  if (!index) index.reset(new SpatialIndex(database));
  return *index;
}

SpatialIndex::SpatialIndex(AcDbDatabase& database) : state_(std::make_unique<State>(database)) {}
// Defined here because unique_ptr can destroy State only where it is complete.
SpatialIndex::~SpatialIndex() = default;

std::vector<AcDbObjectId> SpatialIndex::Candidates(AcDbObjectId block, const AcGePoint3d& low,
                                                   const AcGePoint3d& high) {
  std::vector<AcDbObjectId> found;
  const Box box({low.x, low.y}, {high.x, high.y});
  const auto& tree = state_->Current(block).tree;
  for (auto entry = tree.qbegin(bg::index::intersects(box)); entry != tree.qend(); ++entry)
    found.push_back(entry->second);
  // The tree's order depends on how it grew; sorted ids give callers the same order each time.
  std::sort(found.begin(), found.end());
  return found;
}

const Picture& SpatialIndex::PartNear(const AcDbEntity& candidate, const AcGePoint3d& low,
                                      const AcGePoint3d& high, Picture& room) {
  auto& trees = state_->Current(candidate.ownerId()).shapes;  // first: it may renew the picture
  const Picture& whole = candidate.GetPicture();
  if (whole.shapes.size() < manyShapes) return whole;
  auto tree = trees.find(candidate.objectId());
  // Built when first asked for and kept until Renew drops it with the entity's next change.
  if (tree == trees.end()) tree = trees.emplace(candidate.objectId(), TreeOf(whole)).first;
  std::vector<size_t> near;
  const Box box({low.x, low.y}, {high.x, high.y});
  for (auto entry = tree->second.qbegin(bg::index::intersects(box)); entry != tree->second.qend(); ++entry)
    near.push_back(entry->second);
  // Ascending numbers bring the shapes back into the order in which the picture draws them.
  std::sort(near.begin(), near.end());
  room = {{}, whole.wholes, {}};
  for (const size_t shape : near) room.shapes.push_back(whole.shapes[shape]);
  return room;
}
