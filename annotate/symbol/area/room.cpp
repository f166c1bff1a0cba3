// Takes away the blocks at the edge of a room one by one, unless that joins it with another one.
#include "annotate/symbol/area/room.h"

#include <algorithm>
#include <map>
#include <numbers>
#include <set>

#include "platform/host/finding/hit_tests.h"
#include "platform/kernel/services/scale.h"

// Each leaf with its arc gives way to lines from the hinge to both ends of the arc: the open one bounds
// nothing. Empty: the block is no door.
static std::vector<PlanCurve> ClosedDoor(const StandingBlock& block) {
  const double leafDepth = FromMillimetres(60);
  std::vector<PlanCurve> closed;
  double swept = 0;
  for (const PlanCurve& arc : block.curves) {
    if (std::fabs(std::fabs(arc.sweep) - std::numbers::pi / 2) > 0.02) continue;
    // Arcs that were typed have their centres a little beside the hinge.
    const auto isHinge = [&](const AcGePoint3d& end) {
      return PlanDistance(end, arc.centre) < arc.radius / 100;
    };
    const auto leaf = std::find_if(block.curves.begin(), block.curves.end(), [&](const PlanCurve& line) {
      return line.sweep == 0 && isHinge(line.from) != isHinge(line.to) &&
             std::fabs(line.Length() - arc.radius) < leafDepth;
    });
    if (leaf == block.curves.end()) continue;
    const AcGePoint3d& hinge = isHinge(leaf->from) ? leaf->from : leaf->to;
    closed.push_back(PlanCurve::Line(hinge, arc.from));
    closed.push_back(PlanCurve::Line(hinge, arc.to));
    swept += arc.radius * arc.radius;
  }
  if (block.size > 2 * swept) return {};
  const std::vector<PlanCurve> leaves = closed;
  for (const PlanCurve& curve : block.curves) {
    const auto liesAlong = [&](const PlanCurve& leaf) {
      return PlanDistance(leaf.PointAt(leaf.PartAt(curve.from)), curve.from) < leafDepth &&
             PlanDistance(leaf.PointAt(leaf.PartAt(curve.to)), curve.to) < leafDepth;
    };
    if (curve.sweep == 0 && std::none_of(leaves.begin(), leaves.end(), liesAlong)) closed.push_back(curve);
  }
  return closed;
}

namespace {

// What belongs to it on a map of all curves, and which blocks were taken away from it.
class Room {
 public:
  // blocks: whose the curves of the map are; null: they always bound rooms.
  Room(const AreaMap& map, const std::vector<const StandingBlock*>& blocks, size_t area)
      : map_(map), blocks_(blocks), areas_{area}, size_(map[area].size) {}

  // False: more of the plan may belong to it.
  bool Clear() {
    const double house = 30 * FromMillimetres(1000) * FromMillimetres(1000);
    bool isWhole = true;
    for (bool isClear = false; !isClear;) {
      isClear = true;
      for (const auto& [block, isRound] : BlocksAtEdge()) {
        gone_.insert(block);
        Room larger = *this;
        const bool isClosed = larger.Spread();
        const double more = larger.size_ - size_;
        const bool isBehind = size_ <= block->size;  // who points at a bed means the room
        // Trees may be as large, but are round; rows of desks, too, but cover less than half of their box.
        const bool isHouse = block->size > house && !isRound && (isBehind || more > block->size / 2);
        if (isClosed && more > 0 && !isHouse && (isBehind || more <= 1.5 * block->size)) {
          areas_ = std::move(larger.areas_), size_ = larger.size_;
          isClear = false;
        } else {
          gone_.erase(block);
          isWhole = isWhole && (isClosed || !isBehind || isHouse);
        }
      }
    }
    return isWhole;
  }

  Outline Edges() const {
    Outline edges;
    ForEachEdge([&](const AreaMap::Edge& edge) { edges.push_back(edge.curve); });
    return edges;
  }

 private:
  template <class Take>
  void ForEachEdge(Take take) const {
    for (const size_t area : areas_)
      for (const auto& edge : map_[area].edges)
        if (!areas_.count(edge.beyond)) take(edge);
  }

  // With whether more of the edge along them is round than straight.
  std::map<const StandingBlock*, bool> BlocksAtEdge() const {
    std::map<const StandingBlock*, double> straight;  // how much more of it than is round
    ForEachEdge([&](const AreaMap::Edge& edge) {
      for (const size_t curve : edge.curves)
        straight[blocks_[curve]] += edge.curve.sweep == 0 ? edge.curve.Length() : -edge.curve.Length();
    });
    std::map<const StandingBlock*, bool> found;
    for (const auto& [block, length] : straight)
      if (block && !gone_.count(block)) found[block] = length < 0;
    return found;
  }

  // Over all edges of what is gone. False: into the open.
  bool Spread() {
    std::vector<size_t> open(areas_.begin(), areas_.end());
    while (!open.empty()) {
      const size_t area = open.back();
      open.pop_back();
      for (const auto& [curve, beyond, curves] : map_[area].edges) {
        const auto isGone = [&](size_t i) { return gone_.count(blocks_[i]) > 0; };
        if (areas_.count(beyond) || !std::all_of(curves.begin(), curves.end(), isGone)) continue;
        if (beyond == AreaMap::kOpen) return false;
        areas_.insert(beyond);
        size_ += map_[beyond].size;
        open.push_back(beyond);
      }
    }
    return true;
  }

  const AreaMap& map_;
  const std::vector<const StandingBlock*>& blocks_;
  std::set<size_t> areas_;
  double size_;
  std::set<const StandingBlock*> gone_;
};

}  // namespace

std::vector<Outline> TraceRoom(const std::vector<PlanCurve>& lines, const std::vector<StandingBlock>& blocks,
                               const AcGePoint3d& point) {
  std::vector<PlanCurve> curves = lines;
  std::vector<const StandingBlock*> blockOf(curves.size());
  for (const StandingBlock& block : blocks) {
    const auto door = ClosedDoor(block);
    const auto& own = door.empty() ? block.curves : door;
    curves.insert(curves.end(), own.begin(), own.end());
    blockOf.resize(curves.size(), door.empty() && !block.isColumn ? &block : nullptr);
  }
  // What stands at the edge is seen whole.
  return TraceNearFirst(curves, point, FromMillimetres(5000), [&](const AreaMap& map, bool isAll) {
    const size_t area = map.Round(point);
    if (area == AreaMap::kOpen) return std::vector<Outline>();
    Room room(map, blockOf, area);
    return room.Clear() || isAll ? TraceRegion(room.Edges(), point) : std::vector<Outline>();
  });
}
