// What moves under the pointer are copies; the entities change at the end.
#include "platform/host/prompts/grips.h"

#include <cmath>
#include <optional>
#include <utility>

#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

namespace {
constexpr size_t kMostEntities = 100;
constexpr double kReach = 6;  // pixels between pointer and grip
std::optional<AcGePoint3d> clicked;

std::vector<AcGePoint3d> GripsOf(AcDbObjectId id) {
  AcGePoint3dArray grips;
  if (const auto* const entity = AcDbEntity::cast(LiveObject(id))) entity->getGripPoints(grips);
  return {grips.begin(), grips.end()};
}

struct HeldEntity {
  AcDbObjectId id;
  AcArray<int> grips;
};

std::vector<HeldEntity> EntitiesHeldAt(const AcGePoint3d& place) {
  std::vector<HeldEntity> held;
  for (const auto id : FirstSelection()) {
    HeldEntity entity{id, AcArray<int>()};
    const auto grips = GripsOf(id);
    for (size_t i = 0; i < grips.size(); i++)
      if (grips[i].isEqualTo(place)) entity.grips.append(static_cast<int>(i));
    if (!entity.grips.isEmpty()) held.push_back(std::move(entity));
  }
  return held;
}

std::optional<AcGePoint3d> GripNear(const AcGePoint3d& point) {
  std::optional<AcGePoint3d> nearest;
  double reach = kReach * CurrentView().PixelSize();
  for (const AcGePoint3d& grip : ShownGrips())
    if (const double distance = std::hypot(grip.x - point.x, grip.y - point.y); distance <= reach)
      reach = distance, nearest = grip;
  return nearest;
}

class GripDrag : public PointQuestion {
 public:
  GripDrag(const std::vector<HeldEntity>& held, const AcGePoint3d& grip)
      : PointQuestion(L"\n移到:", PromptOptions(), &grip), held_(held) {}
  AcGeVector3d Offset(const AcGePoint3d& to) const { return ToWorld(to) - ToWorld(*base_); }

 protected:
  void Preview(FoundPoint& found) override {
    for (const auto& [id, grips] : held_) {
      const auto* const source = AcDbEntity::cast(LiveObject(id));
      const std::unique_ptr<AcDbEntity> moved(source ? AcDbEntity::cast(source->clone()) : nullptr);
      if (!moved || moved->moveGripPointsAt(grips, Offset(found.ucs)) != Acad::eOk) continue;
      const Picture picture = RecordPicture(*moved);
      auto& shapes = found.guide.preview.shapes;
      shapes.insert(shapes.end(), picture.shapes.begin(), picture.shapes.end());
    }
  }

 private:
  const std::vector<HeldEntity>& held_;
};
}  // namespace

std::vector<AcGePoint3d> ShownGrips() {
  std::vector<AcGePoint3d> all;
  if (FirstSelection().size() > kMostEntities) return all;
  for (const auto id : FirstSelection())
    for (const AcGePoint3d& grip : GripsOf(id)) all.push_back(grip);
  return all;
}

bool StartMovingGrip(const AcGePoint3d& point) {
  clicked = GripNear(point);
  if (clicked) TheEditor().PostCommandLine(L"GRIP", false);
  return clicked.has_value();
}

void MoveGrip() {
  auto grip = std::exchange(clicked, std::nullopt);
  AcGePoint3d picked;
  if (!grip && acedGetPoint(nullptr, L"\n夹点:", &picked.x) == RTNORM) grip = GripNear(ToWorld(picked));
  if (!grip) return;
  const auto held = EntitiesHeldAt(*grip);
  SetVariable(L"LASTPOINT", ToUcs(*grip));  // typed distances count from the grip
  GripDrag drag(held, ToUcs(*grip));
  if (TheEditor().Ask(drag) != RTNORM) return;
  for (const auto& [id, grips] : held)
    if (ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite); entity)
      entity->moveGripPointsAt(grips, drag.Offset(drag.point));
}
