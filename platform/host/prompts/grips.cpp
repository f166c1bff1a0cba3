// What moves under the pointer are copies; the entities change at the end.
#include "platform/host/prompts/grips.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <optional>
#include <utility>

#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

namespace {
constexpr size_t kMostEntities = 100;
constexpr double kReach = 6;  // pixels between pointer and grip
struct TakenGrip {
  AcGePoint3d place, pointer;  // the pointer took it from there
};
std::optional<TakenGrip> taken;

struct HeldEntity {
  AcDbObjectId id;
  AcArray<int> grips;
  Grip last;  // of them
  bool IsOfRow() const { return !last.along.isZeroLength(); }
};

std::vector<Grip> GripsOf(const AcDbEntity& entity) {
  std::vector<Grip> grips;
  AcGePoint3dArray points;
  entity.getGripPoints(points);
  for (const AcGePoint3d& point : points) grips.push_back({point});
  entity.AddHandGrips(grips);
  return grips;
}

// Those without a grip in that place that go along with one that has.
void AddFollowing(std::vector<HeldEntity>& held, const AcGePoint3d& place) {
  const size_t leading = held.size();
  for (const auto id : FirstSelection()) {
    const auto* const live = AcDbEntity::cast(LiveObject(id));
    if (!live || IsOnLockedLayer(*live)) continue;
    int grip = -1;
    for (size_t i = 0; i < leading && grip < 0; i++)
      grip = live->GripFollowing(*AcDbEntity::cast(LiveObject(held[i].id)), place);
    if (grip < 0) continue;
    held.push_back({id, AcArray<int>(), {}});
    held.back().grips.append(grip);
  }
}

// But for locked ones. Rows of dimensions come last.
std::vector<HeldEntity> EntitiesHeldAt(const AcGePoint3d& place) {
  const auto isForemost = [&](const Grip& grip) {
    return grip.kind == GripKind::Foremost && grip.point.isEqualTo(place);
  };
  const bool hasForemost =
      std::any_of(FirstSelection().begin(), FirstSelection().end(), [&](AcDbObjectId id) {
        const auto grips = GripsOf(id);
        return std::any_of(grips.begin(), grips.end(), isForemost);
      });
  std::vector<HeldEntity> held;
  for (const auto id : FirstSelection()) {
    if (const auto* const live = AcDbEntity::cast(LiveObject(id)); !live || IsOnLockedLayer(*live)) continue;
    HeldEntity entity{id, AcArray<int>(), {}};
    const auto grips = GripsOf(id);
    for (size_t i = 0; i < grips.size(); i++) {
      const GripKind kind = grips[i].kind;
      if (!grips[i].point.isEqualTo(place) || (hasForemost && kind == GripKind::Secondary)) continue;
      if (kind == GripKind::Alone) entity.grips.removeAll();
      entity.grips.append(static_cast<int>(i));
      entity.last = grips[i];
      if (kind == GripKind::Alone) return {entity};
    }
    if (!entity.grips.isEmpty()) held.push_back(std::move(entity));
  }
  AddFollowing(held, place);
  std::stable_partition(held.begin(), held.end(), [](const HeldEntity& entity) { return !entity.IsOfRow(); });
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

// Moves all that is held; false where one of them can't follow. `move` gives the moved entity back.
using MoveOne = std::function<const AcDbEntity*(const HeldEntity& held, const AcGeVector3d& offset)>;
bool MoveAll(const std::vector<HeldEntity>& held, const AcGePoint3d& place, const AcGeVector3d& offset,
             const MoveOne& move) {
  const auto isHeld = [&](AcDbObjectId id) {
    return std::any_of(held.begin(), held.end(), [&](const HeldEntity& other) { return other.id == id; });
  };
  const AcDbEntity* leader = nullptr;
  int leadingGrip = 0;
  for (const HeldEntity& each : held) {
    const bool follows = leader && each.IsOfRow();
    const AcDbEntity* const moved =
        move(each, follows ? GripsOf(*leader).at(leadingGrip).point - place : offset);
    if (!moved) return false;
    const auto& outrankedBy = each.last.outrankedBy;
    if (each.last.leads && std::none_of(outrankedBy.begin(), outrankedBy.end(), isHeld))
      leader = moved, leadingGrip = each.grips.last();
  }
  return true;
}

bool MoveCopies(const std::vector<HeldEntity>& held, const AcGePoint3d& place, const AcGeVector3d& offset,
                std::vector<std::unique_ptr<AcDbEntity>>& copies) {
  return MoveAll(held, place, offset,
                 [&](const HeldEntity& each, const AcGeVector3d& way) -> const AcDbEntity* {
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
    const bool isBound = std::all_of(held.begin(), held.end(), std::mem_fn(&HeldEntity::IsOfRow));
    if (isBound && !held.empty()) row_ = UcsToWorld().inverse() * held[0].last.along;
    Aim();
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
  bool TakePointer(const InputEvent& event, bool pressed) override {
    Aim();
    return PointQuestion::TakePointer(event, pressed);
  }
  void Preview(FoundPoint& found) override {
    if (!found.isExact && !along.isZeroLength()) {
      found.ucs = *base_ + along * along.dotProduct(found.ucs - *base_);
      found.guide.rubberLine->second = ToWorld(found.ucs);
    }
    std::vector<std::unique_ptr<AcDbEntity>> copies;
    if (!MoveCopies(held_, ToWorld(*base_), Offset(found.ucs), copies)) return;
    for (const auto& copy : copies) found.guide.preview.Add(RecordPicture(*copy));
  }

 private:
  // Along the row or across it, whichever is further.
  void Aim() {
    if (row_.isZeroLength()) return;
    const AcGeVector3d way = ToUcs(pointer_.point) - *base_, across = row_.perpVector();
    along = std::abs(row_.dotProduct(way)) > std::abs(across.dotProduct(way)) ? row_ : across;
  }
  const std::vector<HeldEntity>& held_;
  const AcGePoint3d from_;
  AcGeVector3d row_;  // UCS; 0: all ways are free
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
  const auto held = EntitiesHeldAt(grip->place);
  GripDrag drag(held, *grip);
  if (TheEditor().Ask(drag) != RTNORM) return;
  const AcGeVector3d offset = drag.Offset(drag.point);
  std::vector<std::unique_ptr<AcDbEntity>> copies;
  if (!MoveCopies(held, grip->place, offset, copies)) return ReportRefusal(L"\n不能移到那里。");
  MoveAll(held, grip->place, offset, [](const HeldEntity& each, const AcGeVector3d& way) {
    if (ObjectGuard<AcDbEntity> entity(each.id, AcDb::kForWrite); entity)
      entity->moveGripPointsAt(each.grips, way);
    return AcDbEntity::cast(LiveObject(each.id));
  });
}
