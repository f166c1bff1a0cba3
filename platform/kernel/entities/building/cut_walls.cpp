// Walls that end at an outline.
#include "platform/kernel/entities/building/cut_walls.h"

#include <algorithm>

#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/options.h"

// Works out what an outline leaves of walls and their openings, then shortens the walls
// accordingly. Plan stores the remaining parts of a base line in walls_ and the fate of its
// openings in openings_ without touching the drawing; Apply works from walls_ alone. The walls to
// be cut have to be planned before Apply runs, and the outline must outlive the WallCut, which
// holds a reference to it.
static ZYGePoly2D PathOf(const ZYGeCurveSegment& line) {
  ZYGePoly2D path;
  path.AppendSegment(line, 1);
  return path;
}

// The whole thickness of the wall where an opening stands.
static ZYGePoly2D PlaceOf(const WallGap& gap, const TWallData& wall) {
  const TADSGePoint3d along = gap.end - gap.start;
  // A full width to either side covers the wall however its thickness is split about the base
  // line.
  const TADSGePoint3d aside = TADSGePoint3d(-along.y, along.x) * (wall.GetWidth() / along.Distance2d({}));
  ZYGePoly2D place(1);
  for (const TADSGePoint3d& corner : {gap.start - aside, gap.end - aside, gap.end + aside, gap.start + aside})
    place.AppendNode(corner);
  return place;
}

static std::vector<ZYGePoly2D> Left(const ZYGePoly2D& line, const ZYGePoly2D& outline, bool removesInside) {
  // Without a result from PartsLeft the line counts as whole, unlike an empty list, which leaves
  // nothing of it.
  return PartsLeft(line, outline, removesInside).value_or(std::vector{line});
}

std::vector<ZYGePoly2D> WallCut::LeftOf(const TDbWall& wall) const {
  return Left(PathOf(wall.GetWallData()), outline_, removesInside_);
}

WallCut::Fate WallCut::FateIn(const TDbWall& wall, AcDbObjectId opening) const {
  const TWallData& data = wall.GetWallData();
  const auto gap = std::find_if(data.gaps.begin(), data.gaps.end(),
                                [&](const WallGap& gap) { return gap.opening == opening; });
  if (gap == data.gaps.end()) return kStays;
  Fate fate = kGoes;
  for (const ZYGePoly2D& part : LeftOf(wall)) {
    const auto holds = [&](const TADSGePoint3d& jamb) {
      const TADSGePoint3d foot = data.closestPointTo(jamb);
      return part.HitTestOnCurve(foot, VekGeLib::DistanceTolerance) != 0;
    };
    const int jambs = holds(gap->start) + holds(gap->end);
    // Both jambs must lie on the same part. If the cut falls between them, two parts hold one jamb
    // each and the opening is divided.
    if (jambs == 2) return kStays;
    if (jambs == 1) fate = kDivided;
  }
  return fate;
}

// A window in several walls goes when it goes from all of them.
WallCut::Fate WallCut::FateOf(AcDbObjectId opening, const TDbWall& wall) const {
  const Fate fate = FateIn(wall, opening);
  if (const auto* const window = TDbCornerWin::cast(LiveObject(opening)))
    for (const AcDbObjectId id : WallsOf(*window))
      if (const auto* const other = TDbWall::cast(LiveObject(id)))
        if (FateIn(*other, opening) != fate) return kDivided;
  return fate;
}

void WallCut::Plan(const TDbWall& wall) {
  // This also ends the recursion below: two walls that share a divided window would otherwise plan
  // one another forever.
  if (walls_.count(wall.objectId())) return;
  auto& parts = walls_[wall.objectId()] = LeftOf(wall);
  for (const WallGap& gap : wall.GetWallData().gaps) {
    const Fate fate = openings_[gap.opening] = FateOf(gap.opening, wall);
    if (fate != kDivided) continue;
    std::vector<ZYGePoly2D> beside;
    for (const ZYGePoly2D& part : parts)
      for (auto& rest : Left(part, PlaceOf(gap, wall.GetWallData()), true)) beside.push_back(std::move(rest));
    parts = std::move(beside);
  }
  // Plan adds to openings_ while this loop runs, hence the copy. A divided corner window needs its
  // other wall to end beside it too, even if the outline misses that wall.
  for (const auto& [id, fate] : std::map(openings_))
    if (const auto* const window = fate == kDivided ? TDbCornerWin::cast(LiveObject(id)) : nullptr)
      for (const AcDbObjectId beside : WallsOf(*window))
        if (const auto* const other = TDbWall::cast(LiveObject(beside))) Plan(*other);
}

void WallCut::Apply() const {
  for (const auto& [id, parts] : walls_) {
    const ObjectGuard<TDbWall> wall(id, AcDb::kForWrite);
    if (!wall) continue;
    const TWallData whole = wall->GetWallData();
    std::vector<std::unique_ptr<TDbWall>> copies;
    bool isFirst = true;
    for (const ZYGePoly2D& part : parts) {
      ZYGeCurveSegment line;
      if (part.Nth(0, line) != RTNORM || !line.IsValid()) continue;
      line.SetElevation(whole.GetElevation());
      // The wall itself takes the first usable part and keeps its id; further parts go to clones.
      // A wall without a usable part is erased.
      TDbWall* shortened = wall.Get();
      if (!isFirst) shortened = copies.emplace_back(static_cast<TDbWall*>(wall->clone())).get();
      isFirst = false;
      shortened->EditWallData().SetBaseLine({line.StartPoint(), line.EndPoint(), line.GetBulge(), 0});
    }
    if (isFirst) wall->erase();
    for (auto& copy : copies) AddToBlock(wall->ownerId(), std::move(copy));
  }
}
