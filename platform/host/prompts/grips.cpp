// What moves under the pointer are copies; the entities change at the end.
#include "platform/host/prompts/grips.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>
#include <set>
#include <utility>

#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

namespace {
constexpr size_t kMostEntities = 100;
constexpr double kReach = 6;        // pixels between pointer and grip
constexpr double kBesideWall = 12;  // pixels between pointer and the line of a wall
struct TakenGrip {
  AcGePoint3d place, pointer;  // the pointer took it from there
};
std::optional<TakenGrip> taken;

struct HeldEntity {
  AcDbObjectId id;
  AcArray<int> grips;
  Grip last;               // of them
  bool holdsLine = false;  // of dimensions, by its end
  bool IsOfRow() const { return last.kind == GripKind::Secondary; }
};
bool IsAmong(const std::vector<HeldEntity>& held, AcDbObjectId id) {
  return std::any_of(held.begin(), held.end(), [&](const HeldEntity& each) { return each.id == id; });
}

// A door or window that rows follow.
bool Leads(const HeldEntity& each, const std::vector<HeldEntity>& held) {
  const auto& outrankedBy = each.last.outrankedBy;
  return each.last.leads && std::none_of(outrankedBy.begin(), outrankedBy.end(),
                                         [&](AcDbObjectId id) { return IsAmong(held, id); });
}
// A window or line that is held by its middle: rows that are held at its ends go along.
bool MovesWhole(const HeldEntity& each, const std::vector<HeldEntity>& held) {
  const bool isLine = LiveObject(each.id)->isKindOf(AcDbLine::desc());
  return isLine ? each.grips.contains(2) : Leads(each, held) && !each.last.wall.isNull();
}
// Whether such a line goes aside more than along: then it is meant, not a door or window in that place.
bool GoesAside(const std::vector<HeldEntity>& held, const AcGeVector3d& offset) {
  return std::any_of(held.begin(), held.end(), [&](const HeldEntity& each) {
    const auto* const line = AcDbLine::cast(LiveObject(each.id));
    if (!line || !MovesWhole(each, held)) return false;
    const AcGeVector3d along = line->endPoint() - line->startPoint();
    return std::abs(along.dotProduct(offset)) < std::abs(along.crossProduct(offset).z);
  });
}

std::vector<Grip> GripsOf(const AcDbEntity& entity) {
  std::vector<Grip> grips;
  AcGePoint3dArray points;
  entity.getGripPoints(points);
  for (const AcGePoint3d& point : points) grips.push_back({point});
  entity.AddHandGrips(grips);
  return grips;
}

// Those that go along with one that is held, rows only if they aren't held themselves; either what moves or
// what is locked.
void AddFollowing(const std::vector<HeldEntity>& held, const AcGePoint3d& place, bool areLocked,
                  std::vector<HeldEntity>& to) {
  std::vector<HeldEntity> following;
  for (const auto id : FirstSelection()) {
    const auto* const live = AcDbEntity::cast(LiveObject(id));
    if (!live || IsOnLockedLayer(*live) != areLocked) continue;
    for (const HeldEntity& each : held) {
      HeldEntity follower{id, live->GripsFollowing(*AcDbEntity::cast(LiveObject(each.id)), place), {}};
      if (follower.grips.isEmpty()) continue;
      const auto grips = GripsOf(*live);
      if (const size_t last = follower.grips.last(); last < grips.size()) follower.last = grips[last];
      if (follower.IsOfRow() && (IsAmong(to, id) || !Leads(each, held))) continue;
      following.push_back(std::move(follower));
      break;
    }
  }
  to.insert(to.end(), following.begin(), following.end());
}

// Where a dimension line ends, what rows measure there stays, unless something else is dragged with it.
bool IsLineMeant(const AcGePoint3d& place) {
  bool hasLine = false;
  for (const auto id : FirstSelection()) {
    const auto* const live = AcDbEntity::cast(LiveObject(id));
    if (!live || IsOnLockedLayer(*live)) continue;
    std::set<GripKind> kinds;
    for (const Grip& grip : GripsOf(*live))
      if (grip.point.isEqualTo(place)) kinds.insert(grip.kind);
    if (kinds == std::set{GripKind::Usual}) return false;  // not of a row
    hasLine |= kinds.contains(GripKind::Foremost);
  }
  return hasLine;
}

// Either what moves or what is locked. Rows of dimensions are also held at each of `jambs`.
std::vector<HeldEntity> EntitiesHeldAt(const AcGePoint3d& place, const std::vector<Grip>& jambs = {},
                                       bool areLocked = false) {
  const auto isAtJamb = [&](const Grip& grip) {
    return grip.kind == GripKind::Secondary && std::any_of(jambs.begin(), jambs.end(), [&](const Grip& jamb) {
             return jamb.point.isEqualTo(grip.point);
           });
  };
  const bool isLineMeant = IsLineMeant(place);
  std::vector<HeldEntity> held;
  for (const auto id : FirstSelection()) {
    const auto* const live = AcDbEntity::cast(LiveObject(id));
    if (!live || IsOnLockedLayer(*live) != areLocked) continue;
    HeldEntity entity{id, AcArray<int>(), {}};
    const auto grips = GripsOf(id);
    for (size_t i = 0; i < grips.size(); i++) {
      const GripKind kind = grips[i].kind;
      if (!grips[i].point.isEqualTo(place) && !isAtJamb(grips[i])) continue;
      if (isLineMeant && kind == GripKind::Secondary) continue;
      if (kind == GripKind::Alone) entity.grips.removeAll();
      entity.grips.append(static_cast<int>(i));
      entity.last = grips[i];
      entity.holdsLine |= kind == GripKind::Foremost;
      if (kind == GripKind::Alone) return {entity};
    }
    if (!entity.grips.isEmpty()) held.push_back(std::move(entity));
  }
  return held;
}

double Distance(const AcGePoint3d& a, const AcGePoint3d& b) {
  return std::hypot(a.x - b.x, a.y - b.y);
}
bool IsNear(const AcGePoint3d& a, const AcGePoint3d& b) {
  return Distance(a, b) <= kReach * CurrentView().PixelSize();
}

std::optional<TakenGrip> GripNear(const AcGePoint3d& pointer) {
  std::optional<TakenGrip> nearest;
  for (const AcGePoint3d& grip : ShownGrips())
    if (IsNear(grip, pointer) && (!nearest || Distance(grip, pointer) <= Distance(nearest->place, pointer)))
      nearest = {grip, pointer};
  return nearest;
}

// How far rows go with a door or window. Copies under the pointer don't settle in their walls.
AcGeVector3d WayOfRows(const Grip& before, const Grip& now) {
  if (now.wall != before.wall) return {};
  const AcGeVector3d way = now.point - before.point;
  return now.along.isZeroLength() ? way : now.along * now.along.dotProduct(way);
}

// Moves all that is held; false where one of them can't follow. `move` gives the moved entity back.
using MoveOne = std::function<const AcDbEntity*(const HeldEntity& held, const AcGeVector3d& offset)>;
bool MoveAll(const std::vector<HeldEntity>& held, const AcGeVector3d& offset, const MoveOne& move) {
  const bool goesAside = GoesAside(held, offset);
  AcGeVector3d wayOfRows = offset;
  for (const HeldEntity& each : held) {
    const bool leads = Leads(each, held);
    AcGeVector3d way = each.IsOfRow() ? wayOfRows : offset;
    if (leads && goesAside) way = each.last.along * each.last.along.dotProduct(offset);  // within its wall
    const AcDbEntity* const moved = move(each, way);
    if (!moved) return false;
    if (leads && !goesAside) wayOfRows = WayOfRows(each.last, GripsOf(*moved).at(each.grips.last()));
  }
  return true;
}

bool MoveCopies(const std::vector<HeldEntity>& held, const AcGeVector3d& offset,
                std::vector<std::unique_ptr<AcDbEntity>>& copies) {
  return MoveAll(held, offset, [&](const HeldEntity& each, const AcGeVector3d& way) -> const AcDbEntity* {
    const auto* const source = AcDbEntity::cast(LiveObject(each.id));
    const auto& copy = copies.emplace_back(AcDbEntity::cast(source->clone()));
    return copy->moveGripPointsAt(each.grips, way) == Acad::eOk ? copy.get() : nullptr;
  });
}

class GripDrag : public PointQuestion {
 public:
  GripDrag(const std::vector<HeldEntity>& held, const TakenGrip& grip)
      : PointQuestion(L"\n移到:", PromptOptions(), nullptr), held_(held), from_(grip.pointer) {
    base_ = ToUcs(grip.place);
    const auto row = std::find_if(held.begin(), held.end(), std::mem_fn(&HeldEntity::IsOfRow));
    const bool hasLine = std::any_of(held.begin(), held.end(), std::mem_fn(&HeldEntity::holdsLine));
    for (const HeldEntity& each : held)
      if (Leads(each, held)) leader_ = &each;
    // Where the first is a row, nothing else is held.
    followsRow_ = !leader_ && row != held.end() && (row == held.begin() || hasLine);
    if (const HeldEntity* const guide = followsRow_ ? &*row : leader_) {
      way_ = UcsToWorld().inverse() * guide->last.along;
      const auto isBound = [](const HeldEntity& each) { return each.IsOfRow() || each.last.leads; };
      onlySlides_ =
          !followsRow_ && guide->last.wall.isNull() && std::all_of(held.begin(), held.end(), isBound);
    }
  }
  AcGeVector3d Offset(const AcGePoint3d& to) const { return ToWorld(to) - ToWorld(*base_); }
  bool TakesRelease() const override { return true; }
  // Who presses twice in one place wants to edit or to choose, not to move.
  bool Take(const InputEvent& event) override {
    const bool isThere = event.kind == InputEvent::Click && !event.exact && IsNear(event.point, from_);
    if (isThere && event.isDouble) TheEditor().EditAt(event.point);
    return isThere ? Done(RTCAN) : PointQuestion::Take(event);
  }

 protected:
  bool TakeNumber(double number, const AcGePoint3d& last) override {
    if (way_.isZeroLength()) return PointQuestion::TakeNumber(number, last);
    const auto picked = PointAtDistance(number, &*base_, {pointer_.point, ToUcs(pointer_.point)}, Way());
    return picked ? Accept(*picked) : Refuse(kNoDirection);
  }
  void Preview(FoundPoint& found) override {
    staysInWall_ = !found.isExact && IsBesideWall();
    if (!found.isExact && (followsRow_ || staysInWall_)) {
      found.ucs = FootOnWay(Way());
      found.guide.rubberLine->second = ToWorld(found.ucs);
    }
    std::vector<std::unique_ptr<AcDbEntity>> copies;
    if (!MoveCopies(held_, Offset(found.ucs), copies)) return;
    for (const auto& copy : copies) found.guide.preview.Add(RecordPicture(*copy));
  }

 private:
  // Along the row or wall or across it, whichever way the pointer itself, not what it snaps to, is further.
  // Jambs only slide along, unless a partition ends there, too; so does a window that is shown in its wall.
  AcGeVector3d Way() const {
    const AcGeVector3d offset = ToUcs(pointer_.point) - *base_, across = way_.perpVector();
    const bool isAlong = std::abs(way_.dotProduct(offset)) > std::abs(across.dotProduct(offset));
    return isAlong || onlySlides_ || staysInWall_ ? way_ : across;
  }
  AcGePoint3d FootOnWay(const AcGeVector3d& way) const {
    return *base_ + way * way.dotProduct(ToUcs(pointer_.point) - *base_);
  }
  // Whether the wall still holds a window at the foot of the pointer, which no hand keeps quite on its line.
  bool IsBesideWall() const {
    if (!leader_ || leader_->last.wall.isNull()) return false;
    const AcGePoint3d foot = FootOnWay(way_);
    if (Distance(foot, ToUcs(pointer_.point)) > kBesideWall * CurrentView().PixelSize()) return false;
    std::vector<std::unique_ptr<AcDbEntity>> copies;
    return MoveCopies({*leader_}, Offset(foot), copies) &&
           GripsOf(*copies[0]).at(leader_->grips.last()).wall == leader_->last.wall;
  }
  const std::vector<HeldEntity>& held_;
  const HeldEntity* leader_ = nullptr;  // the door or window that rows follow
  const AcGePoint3d from_;
  AcGeVector3d way_;  // UCS; 0: all ways are free
  bool followsRow_ = false, onlySlides_ = false, staysInWall_ = false;
};
}  // namespace

std::vector<Grip> GripsOf(AcDbObjectId id) {
  const auto* const entity = AcDbEntity::cast(LiveObject(id));
  return entity ? GripsOf(*entity) : std::vector<Grip>();
}

std::vector<AcGePoint3d> ShownGrips() {
  std::vector<AcGePoint3d> all;
  if (FirstSelection().size() > kMostEntities) return all;
  for (const auto id : FirstSelection())
    for (const Grip& grip : GripsOf(id)) all.push_back(grip.point);
  return all;
}

bool StartMovingGrip(const AcGePoint3d& point) {
  taken = GripNear(point);
  if (taken) TheEditor().PostCommandLine(L"GRIP", false);
  return taken.has_value();
}

void MoveGrip() {
  auto grip = std::exchange(taken, std::nullopt);
  AcGePoint3d picked;
  if (!grip && acedGetPoint(nullptr, L"\n夹点:", &picked.x) == RTNORM) grip = GripNear(ToWorld(picked));
  if (!grip) return;
  std::vector<HeldEntity> held = EntitiesHeldAt(grip->place);
  std::vector<Grip> jambs;  // or ends of lines
  for (const HeldEntity& each : held)
    if (MovesWhole(each, held))
      for (const Grip& jamb : GripsOf(each.id)) jambs.push_back(jamb);
  held = EntitiesHeldAt(grip->place, jambs);
  std::vector<HeldEntity> locked = EntitiesHeldAt(grip->place, jambs, true);
  AddFollowing(held, grip->place, true, locked);
  AddFollowing(held, grip->place, false, held);
  // Rows come last: their numbers keep clear of what has moved.
  std::stable_partition(held.begin(), held.end(), [](const HeldEntity& entity) { return !entity.IsOfRow(); });
  GripDrag drag(held, *grip);
  if (TheEditor().Ask(drag) != RTNORM) return;
  const AcGeVector3d offset = drag.Offset(drag.point);
  std::vector<std::unique_ptr<AcDbEntity>> copies;
  if (!MoveCopies(held, offset, copies)) return ReportRefusal(L"\n不能移到那里。");
  MoveAll(held, offset, [](const HeldEntity& each, const AcGeVector3d& way) {
    if (ObjectGuard<AcDbEntity> entity(each.id, AcDb::kForWrite); entity)
      entity->moveGripPointsAt(each.grips, way);
    return AcDbEntity::cast(LiveObject(each.id));
  });
  // The editor tells of what it refuses to open.
  for (const HeldEntity& each : locked) ObjectGuard<AcDbEntity> refused(each.id, AcDb::kForWrite);
}
