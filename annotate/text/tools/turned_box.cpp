// Measures texts in their own frame.
#include "annotate/text/tools/turned_box.h"

#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"

// Finds the box of a text along its own direction. TextBoxOf reads the angle, turns a clone level
// about the world's origin and takes the extents there, so the entity itself stays untouched.
// ToWorld turns points of that box back by the same angle.
static double RotationOf(const AcDbEntity& text) {
  if (const auto* const line = AcDbText::cast(&text)) return line->rotation();
  if (const auto* const paragraph = AcDbMText::cast(&text)) return paragraph->rotation();
  const auto* const own = TDbText::cast(&text);
  return own ? own->Layout2Wcs(own->GetRotation()) : 0;
}

AcGePoint3d TurnedBox::ToWorld(const AcGePoint3d& point) const {
  return AcGeMatrix3d::rotation(rotation, AcGeVector3d::kZAxis) * point;
}

TurnedBox TextBoxOf(const AcDbEntity& text) {
  const double rotation = RotationOf(text);
  const std::unique_ptr<AcDbEntity> level(AcDbEntity::cast(text.clone()));
  level->transformBy(AcGeMatrix3d::rotation(-rotation, AcGeVector3d::kZAxis));
  AcDbExtents extents;
  level->getGeomExtents(extents);
  return {extents.minPoint(), extents.maxPoint(), rotation};
}
