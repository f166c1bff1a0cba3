// Objects of other programs.
#include "platform/host/dxf/foreign_objects.h"

#include "platform/host/dxf/foreign_geometry.h"

VEK_CLASS_BODY(ForeignEntity, AcDbEntity, nullptr)
VEK_CLASS_BODY(ForeignObject, AcDbObject, nullptr)

void ForeignEntity::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  if (filer.IsDrawingFile()) return;  // reader and writer move the groups as a whole
  filer.Field("name", 0, name_);
  filer.ListField("groups", 0, groups_, [&](FileGroup& group) {
    CString value(FromUtf8(group.value));
    filer.Field("group", 0, group.group);
    filer.Field("value", 0, value);
    if (filer.IsReading()) group.value = ToUtf8(value.Std());
  });
}

bool ForeignEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  for (DrawnPath& path : DrawForeign(ToUtf8(name_.Std()), groups_)) draw->geometry().Draw(std::move(path));
  return true;
}

Acad::ErrorStatus ForeignEntity::subTransformBy(const AcGeMatrix3d& m) {
  return TransformForeign(ToUtf8(name_.Std()), groups_, m);
}
