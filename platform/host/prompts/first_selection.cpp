// What the user selects while no command runs.
#include <algorithm>
#include <optional>
#include <unordered_set>

#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/grips.h"
#include "platform/host/view/drawing_view.h"

// Keeps the set of entities chosen between commands and turns pointer events into changes of it.
// ChooseFirstSelection finds entities by click or window, adds their groups and passes them to
// Choose, which adds or removes. Changes of the set go through SetFirstSelection, so that
// highlights match it; a window in progress is remembered in corner between events.
static EntityIds selected;
static std::optional<AcGePoint3d> corner;  // UCS, of a window that is being drawn

const EntityIds& FirstSelection() {
  // Erased entities are dropped on reading, so callers get only ids that were live at this moment.
  std::erase_if(selected, [](AcDbObjectId id) { return !LiveObject(id); });
  return selected;
}

void SetFirstSelection(EntityIds entities) {
  for (const auto id : selected) CurrentView().Highlight(id, false);
  selected = std::move(entities);
  for (const auto id : selected) CurrentView().Highlight(id, true);
}

void ClearFirstSelection() {
  corner.reset();
  CurrentView().Show({});
  if (!selected.empty()) SetFirstSelection({});
}

static void TakeOut(const EntityIds& entities) {
  const std::unordered_set<AcDbObjectId> leaving(entities.begin(), entities.end());
  EntityIds rest = FirstSelection();
  std::erase_if(rest, [&](AcDbObjectId id) { return leaving.contains(id); });
  SetFirstSelection(std::move(rest));
}

static void Choose(const EntityIds& entities, const InputEvent& event) {
  if (event.withShift) return TakeOut(entities);
  // With PICKADD at 0 the new entities replace the old ones.
  EntityIds all = GetShortVariable(L"PICKADD") ? FirstSelection() : EntityIds();
  std::unordered_set<AcDbObjectId> known(all.begin(), all.end());
  for (const auto id : entities)
    if (known.insert(id).second) all.push_back(id);
  SetFirstSelection(std::move(all));
}

void ChooseFirstSelection(const InputEvent& event) {
  const AcGePoint3d point = ToUcs(event.point);
  const bool pressed = event.kind == InputEvent::Click;
  // The second corner may come from another click or from releasing the button after a drag.
  if (corner && (pressed || event.kind == InputEvent::Release)) {
    Choose(WithGroups(EntitiesInWindow(*corner, point, point.x < corner->x, nullptr)), event);
    corner.reset();
    CurrentView().Show({});
  } else if (corner) {
    CurrentView().Show(WindowGuide(*corner, point));
  } else if (pressed &&
             (event.corner || event.withShift || !event.entity.isNull() || !StartMovingGrip(event.point))) {
    const auto pick = event.corner ? EntityPick() : PickAt(point, nullptr, false, 0, event.entity);
    if (pick.entity.isNull())
      corner = point;
    else
      Choose(WithGroups({pick.entity}), event);
  }
}
