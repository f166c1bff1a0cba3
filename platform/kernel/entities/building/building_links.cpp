// Joints, gaps and host walls after a change.
#include "platform/kernel/entities/building/building_links.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "platform/host/drawing/shown.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/entities/building/band_window.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/moving_together.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

namespace {

// Renews what walls, openings, windows and columns remember of each other once one of them has
// changed. Each of the change functions builds a BuildingLinks, which collects the ids of elements
// near the changed one, and adds those that it was linked to before. Then Renew works out the
// links of everything collected from the present geometry. Openings and windows come before walls,
// because a wall derives its gaps from where they stand. In Renew an element is written only if
// its links come out different. BindToWalls stands apart and ties the grips of a window to its
// walls.
bool Same(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  return a.Distance2d(b) < 1e-9 && std::abs(a.z - b.z) < 1e-9;
}
bool Same(const WallGap& a, const WallGap& b) {
  return a.opening == b.opening && a.isSquare == b.isSquare && Same(a.middle, b.middle) &&
         Same(a.start, b.start) && Same(a.end, b.end);
}
bool Same(const FaceBranch& a, const FaceBranch& b) {
  return a.wall == b.wall && a.face == b.face && Same(a.from, b.from) && Same(a.to, b.to);
}
bool Same(const RowPlace& a, const RowPlace& b) {
  // Comparing to both end iterators makes rows of different lengths unequal instead of reading
  // past the shorter one.
  const auto same = [](const auto& p, const auto& q) { return Same(p, q); };
  return a.walls == b.walls && a.thickness == b.thickness &&
         std::equal(a.centre.begin(), a.centre.end(), b.centre.begin(), b.centre.end(), same);
}
bool Same(const CornerPlace& a, const CornerPlace& b) {
  const auto same = [](const auto& p, const auto& q) { return Same(p, q); };
  return std::equal(a.walls, a.walls + 2, b.walls) && Same(a.corner, b.corner) &&
         std::equal(a.inner, a.inner + 3, b.inner, same) && std::equal(a.outer, a.outer + 3, b.outer, same);
}
template <class Item>
bool Same(const std::vector<Item>& a, const std::vector<Item>& b) {
  // Order counts: the same items in another sequence are a difference. The lists compared here are
  // built from Around, which returns its elements sorted by id.
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](const Item& x, const Item& y) { return Same(x, y); });
}

// Widens the search box in x and y, so that elements which only touch are found too.
constexpr double kMargin = 1;  // du

// One round of renewal after the change of one element.
class BuildingLinks {
 public:
  // The element must be in a database. An erased one is not renewed itself, but what stands round
  // it is, so that its links to the erased one can go.
  explicit BuildingLinks(AcDbEntity& changed) : changed_(changed), database_(*changed.database()) {
    if (!changed.isErased()) Touch(changed.objectId());
    for (const AcDbEntity* near : Around<AcDbEntity>(changed)) Touch(near->objectId());
  }

  // Those that the changed element knew before; it may have left them.
  void Touch(AcDbObjectId id) {
    // Keeps the list free of null ids and duplicates, so callers may pass any id they remember.
    if (!id.isNull() && std::find(touched_.begin(), touched_.end(), id) == touched_.end())
      touched_.push_back(id);
  }
  // Must be called before Renew, which replaces these remembered links. A wall that has moved away
  // is no longer near its old neighbours, so only this list still leads to them.
  void Touch(const TWallData& wall) {
    std::vector<AcDbObjectId> columns = wall.innerColumns;
    columns.insert(columns.end(), wall.columns, wall.columns + 2);
    for (const AcDbObjectId id : columns) {
      const auto* column = TDbColumn::cast(LiveObject(id));
      if (!column) continue;
      Touch(id);
      for (const TDbColumn* same : Around<TDbColumn>(*column)) Touch(same->objectId());  // on the same spot
    }
    for (const AcDbObjectId neighbour : wall.neighbours) Touch(neighbour);
    for (const WallGap& gap : wall.gaps) {
      Touch(gap.opening);
      // A window in several walls may have been erased with one of them.
      if (const auto* window = TDbCornerWin::cast(database_.FindObject(gap.opening)))
        for (const AcDbObjectId id : WallsOf(*window)) Touch(id);
    }
  }

  // What moves together is put where it belongs; the rest finds out where it stands.
  void MoveTogether() {
    // Handed to MovingTogether, which decides which openings move. Touching each one makes the
    // following Renew settle it in its wall.
    const auto write = [&](AcDbObjectId id, const TOpeningData& data) {
      Edit<TDbOpening>(id, [&](TDbOpening& open) { open.EditOpeningData() = data; });
      Touch(id);
    };
    // A changed wall is passed on in any case, a changed opening only inside an undo group.
    if (const auto* const wall = TDbWall::cast(&changed_))
      MovingTogether::In(database_).WallChanged(*wall, write);
    else if (const auto* const opening = TDbOpening::cast(&changed_); opening && database_.InUndoGroup())
      MovingTogether::In(database_).OpeningChanged(*opening, write);
  }

  // A corner window was changed by itself: it belongs to the walls where it stands now, unless they have
  // taken it there already.
  void MoveWindow(ObjectChange change) {
    // True for a new window, outside an undo group, or when TakeAlong was not called for it in
    // this group. It has to be set before Renew, which then lets the window look for other walls.
    movedAlone_ = change == ObjectChange::Appended || !database_.InUndoGroup() ||
                  !MovingTogether::In(database_).HasTaken(changed_.objectId());
  }

  void Renew() {
    // These two loops run over copies, because renewing an opening or a window touches further
    // walls and may reallocate touched_. Walls added that way are still reached by the wall loop
    // below. Renewing walls and columns touches nothing, so those loops can use the list itself.
    for (const AcDbObjectId id : std::vector(touched_))
      if (const auto* opening = TDbOpening::cast(LiveObject(id))) RenewOpening(*opening);
    for (const AcDbObjectId id : std::vector(touched_))
      if (const auto* band = TDbBandWin::cast(LiveObject(id)))
        RenewBandWindow(*band);
      else if (const auto* window = TDbCornerWin::cast(LiveObject(id)))
        RenewCornerWindow(*window);
    for (const AcDbObjectId id : touched_)
      if (const auto* wall = TDbWall::cast(LiveObject(id))) RenewWall(*wall);
    for (const AcDbObjectId id : touched_)
      if (const auto* column = TDbColumn::cast(LiveObject(id))) RenewColumn(*column);
  }

 private:
  // Writes an element; quietly not when somebody else holds it.
  template <class Element, class Change>
  void Edit(AcDbObjectId id, Change change) {
    // The caller already has the changed element open, so it is upgraded and then put back to
    // reading instead of being opened a second time through its id.
    if (id == changed_.objectId()) {
      if (changed_.upgradeOpen() != Acad::eOk) return;
      change(static_cast<Element&>(changed_));
      changed_.downgradeOpen();
      return;
    }
    ObjectGuard<Element> guard(id, AcDb::kForWrite);
    if (guard) change(*guard);
  }

  // What the element is linked to.
  static std::vector<AcDbObjectId> LinksOf(const AcDbEntity& element) {
    // A wall's columns are not listed here. MayMeet asks both sides, so the pair is still found
    // through the column's own list of walls.
    if (const auto* const column = TDbColumn::cast(&element)) return column->GetWallIds();
    const auto* const wall = TDbWall::cast(&element);
    if (!wall) return WallsOf(element);
    std::vector<AcDbObjectId> links = wall->GetWallData().neighbours;
    for (const WallGap& gap : wall->GetWallData().gaps) links.push_back(gap.opening);
    return links;
  }

  // What shows stays apart from hidden walls. Links that stand hold: who hides a layer to print changes no
  // length.
  static bool MayMeet(const AcDbEntity& a, const AcDbEntity& b) {
    const auto knows = [](const AcDbEntity& one, const AcDbEntity& other) {
      const auto links = LinksOf(one);
      return std::find(links.begin(), links.end(), other.objectId()) != links.end();
    };
    const auto isHiddenWall = [](const AcDbEntity& one) {
      return one.isKindOf(TDbWall::desc()) && !IsShown(one);
    };
    // Only a hidden wall sets things apart: two hidden walls may meet, and so may a hidden opening
    // and a shown wall. A hidden and a shown wall meet only if one of them already names the
    // other.
    const bool areApart = (isHiddenWall(a) && IsShown(b)) || (isHiddenWall(b) && IsShown(a));
    return !areApart || knows(a, b) || knows(b, a);
  }

  // Elements of the same space or block that may touch this one. The changed one is always asked: the index
  // learns of its place only later.
  template <class Element>
  std::vector<const Element*> Around(const AcDbEntity& entity) const {
    // Walls give their drawn extents and their grips, other elements only their grips. With
    // neither there is no box to search and nothing is found.
    AcDbExtents box;
    if (entity.isKindOf(TDbWall::desc())) entity.getGeomExtents(box);
    AcGePoint3dArray grips;  // the faces of a wall may stop far before the end of its base line
    entity.getGripPoints(grips);
    for (const AcGePoint3d& grip : grips) box.addPoint(grip);
    std::vector<const Element*> found;
    if (box.IsEmpty()) return found;
    const AcGeVector3d margin(kMargin, kMargin, 0);
    std::vector<AcDbObjectId> near =
        PartsNear(database_, entity.ownerId(), {box.minPoint() - margin, box.maxPoint() + margin});
    near.push_back(changed_.objectId());
    // The end of a wall may not have been drawn so far, for a window round the corner.
    for (const AcDbObjectId id : LinksOf(entity)) near.push_back(id);
    // An id can come from the index, from the links and from changed_ at once. Sorting also fixes
    // the order of the result, on which the comparisons with stored lists in RenewWall and
    // RenewColumn rely; without it an unchanged wall could look changed.
    std::sort(near.begin(), near.end());
    near.erase(std::unique(near.begin(), near.end()), near.end());
    // Pieces of a block still name the walls that stay in it.
    for (const AcDbObjectId id : near)
      if (const auto* element = Element::cast(LiveObject(id)); element && id != entity.objectId() &&
                                                               element->ownerId() == entity.ownerId() &&
                                                               MayMeet(entity, *element))
        found.push_back(element);
    return found;
  }

  // A wall that the entity remembers; null when it is gone, or when the entity is a copy in another space.
  static const TDbWall* WallBeside(const AcDbEntity& entity, AcDbObjectId id) {
    const auto* const wall = TDbWall::cast(LiveObject(id));
    return wall && wall->ownerId() == entity.ownerId() ? wall : nullptr;
  }

  // Picks the wall whose thickness holds the insertion point and settles the opening in it. If
  // there is none, only the wall id is cleared; the opening keeps its other data and stays where
  // it is.
  void RenewOpening(const TDbOpening& opening) {
    const TOpeningData& data = opening.GetOpeningData();
    const TDbWall* host = nullptr;
    double least = 0;
    for (const TDbWall* wall : Around<TDbWall>(opening)) {
      // Its own wall goes before others that it lies in as well. Where that has other widths now, the opening
      // still stands on the middle of the old ones.
      const bool isOwn = wall->objectId() == data.wallId;
      const ZYGeCurveSegment middle =
          isOwn ? wall->GetWallData().Offset(data.baseOffset) : wall->GetWallData().OffsetGeomCenter();
      const double away = middle.closestPointTo(data.insertion).Distance2d(data.insertion);
      // For its own wall the stored thickness goes with the stored offset above, so a wall that
      // has just become thinner does not lose its opening.
      const double width = isOwn ? data.wallThickness : wall->GetWallData().GetWidth();
      // With a width of 240, a point 120 off the middle is still inside and one 130 off is not.
      if (away > width / 2 + DistanceTolerance) continue;
      // Distances are never negative, so -1 puts its own wall before all others. Among those the
      // one with the nearest middle wins, and on a tie the first by id.
      const double rank = isOwn ? -1 : away;
      if (!host || rank < least) host = wall, least = rank;
    }
    TOpeningData renewed = data;
    if (host)
      renewed.SettleIn(*host);
    else
      renewed.wallId.setNull();
    if (renewed.wallId == data.wallId && renewed.wallThickness == data.wallThickness &&
        renewed.baseOffset == data.baseOffset && renewed.wallRadius == data.wallRadius &&
        renewed.rotation == data.rotation && Same(renewed.insertion, data.insertion))
      return;
    // The wall that it leaves has to drop the gap and the one that it enters has to cut it. Both
    // are renewed later in the same round.
    Touch(data.wallId);
    Touch(renewed.wallId);
    Edit<TDbOpening>(opening.objectId(), [&](TDbOpening& open) { open.EditOpeningData() = renewed; });
  }

  // How well a place keeps the legs of a corner window: the longer one in the wall that runs as before. What
  // stood in no wall yet keeps their order round the corner.
  static std::tuple<bool, long long, long long, bool> Likeness(const CornerPlace& place,
                                                               const CornerPlace& old) {
    // Index 1 of the inner points is the corner, 0 and 2 are the far ends of the legs.
    AcGeVector3d legs[2], oldLegs[2];
    for (const int i : {0, 1}) {
      legs[i] = AcGeVector3d(place.inner[2 * i] - place.inner[1]).normal();
      oldLegs[i] = AcGeVector3d(old.inner[2 * i] - old.inner[1]).normal();
    }
    const bool turnsAlike =
        (legs[0].crossProduct(legs[1]).z > 0) == (oldLegs[0].crossProduct(oldLegs[1]).z > 0);
    const double first = legs[0].dotProduct(oldLegs[0]), second = legs[1].dotProduct(oldLegs[1]);
    // Rounding to millionths makes directions that differ only by calculation noise equal, so that
    // the next criterion decides.
    const auto rounded = [](double value) { return std::llround(value * 1e6); };
    // Compared from left to right. With old legs along +x and +y, a place with the legs exchanged
    // scores 0 for the axes, while one along -x and +y scores 2 there but 0 for the directions,
    // and so loses to the old position with 2 and 2.
    return {old.walls[0].isNull() && turnsAlike, rounded(std::abs(first) + std::abs(second)),
            rounded(first + second), turnsAlike};
  }

  // It follows its two walls as long as they meet, and takes the place of others where it stands itself.
  void RenewCornerWindow(const TDbCornerWin& window) {
    const CornerPlace& old = window.GetPlace();
    const double legs[] = {window.GetLeg(0), window.GetLeg(1)};
    // The stored corner tells where the window stands, so a place found in walls counts as here
    // only if its corner falls on that point.
    const auto isHere = [&](const std::optional<CornerPlace>& place) {
      return place && place->corner.Distance2d(old.corner) <= DistanceTolerance;
    };
    const bool isAlone = movedAlone_ && window.objectId() == changed_.objectId();
    std::optional<CornerPlace> place;
    const auto *first = WallBeside(window, old.walls[0]), *second = WallBeside(window, old.walls[1]);
    if (first && second) place = PlaceInCorner(*first, *second, legs[0], legs[1]);
    // Its own walls are kept if they still meet at the stored corner, or if they have moved their
    // corner and the window was not moved alone. Otherwise the pairs of walls around it are tried.
    if (!isHere(place) && (isAlone || !place)) {
      place.reset();
      const std::vector<const TDbWall*> walls = Around<TDbWall>(window);
      for (const TDbWall* one : walls)
        for (const TDbWall* other : walls) {
          // Both orders of each pair are tried, since the first leg goes with the first wall and
          // the second leg with the second. Likeness chooses between them.
          const auto found = one == other ? std::nullopt : PlaceInCorner(*one, *other, legs[0], legs[1]);
          if (isHere(found) && (!place || Likeness(*found, old) > Likeness(*place, old))) place = found;
        }
    }
    if (!place) {
      // Walls that are just being moved will meet again.
      if (!isAlone || old.walls[0].isNull()) return;
      // Moved away from all corners, it keeps its shape and place but belongs to no wall.
      place = old;
      place->walls[0].setNull(), place->walls[1].setNull();
    }
    if (Same(*place, old)) return;
    // Walls of both the old and the new place are renewed, so that one loses its gap and the other
    // gains it.
    for (const CornerPlace& known : {old, *place})
      for (const AcDbObjectId wall : known.walls) Touch(wall);
    // Recorded before the write, so that a round started by that write finds the window in
    // HasTaken and does not take it for one moved alone.
    if (!isAlone && !isHere(place)) MovingTogether::In(database_).TakeAlong(window.objectId());
    Edit<TDbCornerWin>(window.objectId(), [&](TDbCornerWin& open) { open.SetPlace(*place); });
  }

  // It follows its walls as long as they meet. Moved by itself it belongs to those where it stands now.
  void RenewBandWindow(const TDbBandWin& window) {
    const RowPlace& old = window.GetRow();
    // Without segments there are no end points to read below.
    if (old.thickness.empty()) return;
    const bool isAlone = movedAlone_ && window.objectId() == changed_.objectId();
    std::optional<RowPlace> place;
    if (!isAlone && window.GetWallNum() > 0) {
      place = FollowWalls(window);
      if (!place) return;  // walls that are just being moved will meet again
    } else {
      // The window was moved by itself or has no wall yet, so the walls are looked for under its
      // present line.
      place = PlaceInRow(WallsBelow(window), old.centre[0], old.centre[old.centre.Length() - 1]);
      if (!place) {
        // The line and the thicknesses stay and only the wall ids are cleared. If they were null
        // before, nothing differs and nothing is written.
        place = old;
        for (AcDbObjectId& wall : place->walls) wall.setNull();
      }
    }
    if (Same(*place, old)) return;
    for (const RowPlace& known : {old, *place})
      for (const AcDbObjectId wall : known.walls) Touch(wall);
    if (!isAlone) MovingTogether::In(database_).TakeAlong(window.objectId());
    Edit<TDbBandWin>(window.objectId(), [&](TDbBandWin& open) { open.SetRow(*place); });
  }

  // The wall that each of its segments lies in; none unless all do.
  std::vector<const TDbWall*> WallsBelow(const TDbBandWin& window) const {
    // Each segment is tested at its middle and at one end: the first at its start, the others at
    // their end. One segment without a wall empties the whole row, because the row needs one wall
    // for each segment.
    const std::vector<const TDbWall*> near = Around<TDbWall>(window);
    std::vector<const TDbWall*> row;
    for (size_t i = 0; i < window.GetRow().thickness.size(); i++) {
      ZYGeCurveSegment segment;
      window.GetRow().centre.Nth(static_cast<int>(i), segment);
      const auto holds = [&](const TDbWall* wall) {
        return wall->GetWallData().Holds(segment.MidPoint()) &&
               wall->GetWallData().Holds(i == 0 ? segment.StartPoint() : segment.EndPoint());
      };
      const auto found = std::find_if(near.begin(), near.end(), holds);
      if (found == near.end()) return {};
      row.push_back(*found);
    }
    return row;
  }

  // Its ends keep their distance from the first and the last corner, on a single wall their place in it.
  static std::optional<RowPlace> FollowWalls(const TDbBandWin& window) {
    std::vector<const TDbWall*> row;
    for (const AcDbObjectId id : window.GetRow().walls) {
      row.push_back(WallBeside(window, id));
      if (!row.back()) return std::nullopt;
    }
    const ZYGePoly2D& old = window.GetRow().centre;
    // A single wall has no corner to measure from, so the gap that the wall keeps for this window
    // tells where it lies.
    if (row.size() == 1) {
      for (const WallGap& gap : row[0]->GetWallData().gaps) {
        if (gap.opening != window.objectId()) continue;
        const AcGeVector3d along(old[old.Length() - 1] - old[0]);
        // The gap may run against the window's own direction. Exchanging its ends keeps the window
        // running as before.
        const bool isTurned = along.dotProduct(AcGeVector3d(gap.end - gap.start)) < 0;
        return PlaceInRow(row, isTurned ? gap.end : gap.start, isTurned ? gap.start : gap.end);
      }
      return std::nullopt;
    }
    // The end of the wall's middle line that lies away from the next wall. If a wall from x 0 to x
    // 1000 meets the next one at x 1000, the joint is at its end and the result is its start, x 0.
    const auto farEnd = [](const TDbWall* wall, const TDbWall* next) {
      const TWallData& data = wall->GetWallData();
      const TADSGePoint3d joint = next->GetWallData().NearPoint(data.EndPoint());
      const bool isAtEnd = joint.Distance2d(data.EndPoint()) <= DistanceTolerance;
      const ZYGeCurveSegment middle = data.OffsetGeomCenter();
      return isAtEnd ? middle.StartPoint() : middle.EndPoint();
    };
    // This placement over the full length of the walls serves only to find the corners. The outer
    // segments then get their old lengths back: one that reached 600 from the corner still does so
    // after its wall has grown from 2000 to 2500.
    auto whole = PlaceInRow(row, farEnd(row[0], row[1]), farEnd(row.back(), row[row.size() - 2]));
    if (!whole) return std::nullopt;
    ZYGeCurveSegment first, last, oldFirst, oldLast;
    const int end = static_cast<int>(row.size()) - 1;
    whole->centre.Nth(0, first), whole->centre.Nth(end, last);
    old.Nth(0, oldFirst), old.Nth(end, oldLast);
    TADSGePoint3d from = first.StartPoint(), to = last.EndPoint();
    first.Polar(oldFirst.GetLength(), from, 0);
    last.Polar(oldLast.GetLength(), to, 1);
    return PlaceInRow(row, from, to);
  }

  // Segment number index lies between nodes index and index + 1. The nodes of both faces are
  // projected on the wall's middle line and the outermost feet become the gap. If one face runs
  // from 500 to 2900 and the other from 500 to 3100, the gap runs from 500 to 3100.
  static std::optional<WallGap> GapOf(const TDbBandWin& window, const TDbWall& wall) {
    const RowPlace& row = window.GetRow();
    const auto found = std::find(row.walls.begin(), row.walls.end(), wall.objectId());
    if (found == row.walls.end()) return std::nullopt;
    // As far as either face is open.
    const int index = static_cast<int>(found - row.walls.begin());
    const ZYGeCurveSegment middle = wall.GetWallData().OffsetGeomCenter();
    WallGap gap{window.objectId(), {}, {}, {}};
    double least = 0, most = 0;
    bool isFirst = true;
    for (const double face : {-1, 1})
      for (const int node : {index, index + 1}) {
        TADSGePoint3d foot = row.Line(face)[node];
        middle.ProjectToMe(foot, foot);
        const double along = middle.PathDistance(foot, 1);
        if (isFirst || along < least) least = along, gap.start = foot;
        if (isFirst || along > most) most = along, gap.end = foot;
        isFirst = false;
      }
    gap.middle = (gap.start + gap.end) / 2;
    return gap;
  }

  // Its leg runs on to the outer corner.
  static std::optional<WallGap> GapOf(const TDbCornerWin& window, const TDbWall& wall) {
    const CornerPlace& place = window.GetPlace();
    const TWallData& data = wall.GetWallData();
    // A wall that no longer reaches the corner gets no gap, even if the window still names it.
    if (data.NearPoint(place.corner).Distance2d(place.corner) > DistanceTolerance) return std::nullopt;
    for (int i = 0; i < 2; i++) {
      if (place.walls[i] != wall.objectId()) continue;
      const ZYGeCurveSegment middle = data.OffsetGeomCenter();
      // The jamb is the middle between the inner and outer far ends of this leg, points 0 for the
      // first wall and 2 for the second.
      const TADSGePoint3d jamb = (place.inner[2 * i] + place.outer[2 * i]) / 2;
      TADSGePoint3d end = place.outer[1];
      middle.ProjectToMe(place.outer[1], end);
      WallGap gap{window.objectId(), (jamb + end) / 2, jamb, end};
      // So far the gap runs towards the corner. Where the wall starts there, the ends are
      // exchanged so that the gap follows the wall: a jamb at 900 and an outer corner at -120 give
      // a gap from -120 to 900.
      if (data.StartPoint().Distance2d(place.corner) <= DistanceTolerance) std::swap(gap.start, gap.end);
      return gap;
    }
    return std::nullopt;
  }

  // Works out ends, neighbours, branches, columns and gaps from what lies around, without trusting
  // the stored ones, and replaces them together.
  void RenewWall(const TDbWall& wall) {
    const TWallData& data = wall.GetWallData();
    std::vector<JointWall> others, alike;
    std::vector<AcDbObjectId> neighbours;
    for (const TDbWall* other : Around<TDbWall>(wall)) {
      others.push_back({other->objectId(), other->GetWallData().Shape()});
      if (WallsMeet(data, other->GetWallData())) neighbours.push_back(other->objectId());
      // Branches are looked for only among walls of the same class and style, whereas the ends are
      // joined with every wall nearby.
      if (other->isA() == wall.isA() && other->GetWallData().GetStyleText() == data.GetStyleText())
        alike.push_back(others.back());
    }
    const WallEnd ends[] = {JoinWallEnd(data.Shape(), 0, others), JoinWallEnd(data.Shape(), 1, others)};
    const std::vector<FaceBranch> branches = FindBranches(data.Shape(), alike);
    AcDbObjectId columns[2];
    std::vector<AcDbObjectId> innerColumns;
    for (const TDbColumn* column : Around<TDbColumn>(wall)) {
      const TColumnData& shape = column->GetColumnData();
      // A column may hold both ends and is then entered twice. If several hold the same end, the
      // last one by id stays. Only a column that holds neither end can count as an inner one.
      const bool holds[] = {shape.HoldsEnd(data, 0), shape.HoldsEnd(data, 1)};
      for (int end = 0; end < 2; end++)
        if (holds[end]) columns[end] = column->objectId();
      if (!holds[0] && !holds[1] && shape.IsCrossedBy(data)) innerColumns.push_back(column->objectId());
    }
    std::vector<WallGap> gaps;
    for (const TDbOpening* opening : Around<TDbOpening>(wall)) {
      // The opening decides which wall it belongs to, so its wall id must be up to date before
      // this runs.
      if (opening->GetOpeningData().wallId != wall.objectId()) continue;
      const TOpeningData& hole = opening->GetOpeningData();
      // The last value, isSquare, marks a straight opening in a curved wall.
      WallGap gap{opening->objectId(), hole.insertion, {}, {}, hole.IsLinear() && hole.wallRadius != 0};
      hole.GetSidePoints(gap.start, gap.end);
      gaps.push_back(gap);
    }
    for (const TDbCornerWin* window : Around<TDbCornerWin>(wall)) {
      const auto* const band = TDbBandWin::cast(window);
      if (const auto gap = band ? GapOf(*band, wall) : GapOf(*window, wall)) gaps.push_back(*gap);
    }
    if (ends[0] == data.ends[0] && ends[1] == data.ends[1] && columns[0] == data.columns[0] &&
        columns[1] == data.columns[1] && innerColumns == data.innerColumns && neighbours == data.neighbours &&
        Same(branches, data.branches) && Same(gaps, data.gaps))
      return;
    // Only the links are replaced; whatever else the wall data holds stays as it is.
    Edit<TDbWall>(wall.objectId(), [&](TDbWall& open) {
      TWallData& renewed = open.EditWallData();
      std::copy(ends, ends + 2, renewed.ends);
      std::copy(columns, columns + 2, renewed.columns);
      renewed.innerColumns = innerColumns;
      renewed.neighbours = neighbours;
      renewed.branches = branches;
      renewed.gaps = gaps;
    });
  }

  // Rebuilds the list from the walls that the column holds now, in order of id, so that the
  // comparison below sees real changes only.
  void RenewColumn(const TDbColumn& column) {
    std::vector<AcDbObjectId> walls;
    for (const TDbWall* wall : Around<TDbWall>(column))
      if (column.GetColumnData().Holds(wall->GetWallData())) walls.push_back(wall->objectId());
    if (walls != column.GetWallIds())
      Edit<TDbColumn>(column.objectId(), [&](TDbColumn& open) { open.SetWallIds(walls); });
  }

  AcDbEntity& changed_;
  AcDbDatabase& database_;
  std::vector<AcDbObjectId> touched_;
  // Applies only to the changed window. Windows reached through a changed wall find it false and
  // follow their walls.
  bool movedAlone_ = false;
};

}  // namespace

// Adds the walls of each part found, so a wall that the index does not place in the area is still
// reached through a window there. The loop runs over a copy, because near grows meanwhile.
std::vector<AcDbObjectId> PartsNear(AcDbDatabase& drawing, AcDbObjectId block, const AcDbExtents& area) {
  std::vector<AcDbObjectId> near =
      SpatialIndex::Of(drawing).Candidates(block, area.minPoint(), area.maxPoint());
  for (const AcDbObjectId id : std::vector(near))
    if (const auto* const part = AcDbEntity::cast(LiveObject(id)))
      for (const AcDbObjectId wall : WallsOf(*part)) near.push_back(wall);
  std::sort(near.begin(), near.end());
  near.erase(std::unique(near.begin(), near.end()), near.end());
  return near;
}

void WallChanged(TDbWall& wall, ObjectChange change) {
  BuildingLinks links(wall);
  links.Touch(wall.GetWallData());
  if (change == ObjectChange::Modified) links.MoveTogether();
  links.Renew();
}

void OpeningChanged(TDbOpening& opening, ObjectChange change) {
  BuildingLinks links(opening);
  // The wall that it stood in may now lie outside the search box, so it is touched by its
  // remembered id.
  links.Touch(opening.GetOpeningData().wallId);
  if (change == ObjectChange::Modified) links.MoveTogether();
  links.Renew();
}

void CornerWindowChanged(TDbCornerWin& window, ObjectChange change) {
  BuildingLinks links(window);
  for (const AcDbObjectId wall : window.GetPlace().walls) links.Touch(wall);
  // Comes before Renew, which reads there whether the window was moved alone.
  links.MoveWindow(change);
  links.Renew();
}

void BandWindowChanged(TDbBandWin& window, ObjectChange change) {
  BuildingLinks links(window);
  for (const AcDbObjectId wall : WallsOf(window)) links.Touch(wall);
  links.MoveWindow(change);
  links.Renew();
}

void ColumnChanged(TDbColumn& column) {
  BuildingLinks links(column);
  for (const AcDbObjectId wall : column.GetWallIds()) links.Touch(wall);
  links.Renew();
}

// Middle must be a valid index into grips. The grip there also gets its wall, if it lies in
// exactly one and that one is straight.
void BindToWalls(const AcDbEntity& window, std::vector<Grip>& grips, int middle) {
  for (Grip& grip : grips) {
    grip.leads = true;
    std::vector<const TDbWall*> holding;
    for (const AcDbObjectId id : WallsOf(window)) {
      const auto* const wall = TDbWall::cast(LiveObject(id));
      if (!wall) continue;
      if (wall->GetWallData().Holds(grip.point)) holding.push_back(wall);
      AcGePoint3dArray own;
      wall->getGripPoints(own);
      const auto isHere = [&](const AcGePoint3d& point) { return point.isEqualTo(grip.point); };
      // Walls with a grip of their own on the same point are noted as going before this one.
      if (std::any_of(own.begin(), own.end(), isHere)) grip.outrankedBy.push_back(id);
    }
    // Round a corner there is no one way.
    if (holding.size() != 1 || !holding[0]->GetWallData().IsLine()) continue;
    grip.along = holding[0]->GetWallData().Direction3d();
    if (&grip == &grips[middle]) grip.wall = holding[0]->objectId();
  }
}
