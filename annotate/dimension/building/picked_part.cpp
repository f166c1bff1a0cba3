// Picks into references.
#include "annotate/dimension/building/picked_part.h"

#include "annotate/frame/coordinates.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"

// Works on a clone moved to where the drawing shows the entity, so callers can measure a nested
// part like a plain one; picked stays untouched unless an entity was hit and opened.
int PickPart(const wchar_t* prompt, const CString& names, PickedPart& picked, bool takeFirst) {
  const bool isOpen = g_nRefState > 0;
  EntityPick pick;
  const int result =
      AskEntity(prompt, TRBList(RTDXF0, isOpen ? WithReferences(names) : names), pick, isOpen, 0, takeFirst);
  if (result != RTNORM) return result;
  const ObjectGuard<AcDbEntity> entity(pick.entity, AcDb::kForRead);
  if (!entity) return RTERROR;
  picked.id = TEntitySet(pick.entity);
  picked.copy.reset(AcDbEntity::cast(entity->clone()));
  // A failed transformation still returns RTNORM, so callers must test copy for null.
  if (picked.copy->transformBy(pick.toWorld) != Acad::eOk) picked.copy.reset();
  picked.point = UcsToWcs(pick.point);
  return RTNORM;
}
