// Objects of other programs.
#include "platform/host/dxf/foreign_objects.h"

#include <map>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/foreign_geometry.h"

VEK_CLASS_BODY(ForeignEntity, AcDbEntity, nullptr)
VEK_CLASS_BODY(ForeignObject, AcDbObject, nullptr)

void ForeignEntity::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  if (filer.IsDrawingFile()) return;  // reader and writer move the groups as a whole
  filer.Field("name", 0, name_);
  FileGroups(filer, groups_);
}

bool ForeignEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  for (DrawnPath& path : DrawForeign(ToUtf8(name_.Std()), groups_)) draw->geometry().Draw(std::move(path));
  return true;
}

Acad::ErrorStatus ForeignEntity::subTransformBy(const AcGeMatrix3d& m) {
  return TransformForeign(ToUtf8(name_.Std()), groups_, m);
}

CString UndrawnKinds(AcDbDatabase& drawing) {
  std::map<std::wstring, int> kinds;
  AcDbBlockTable* blocks = nullptr;
  drawing.getSymbolTable(blocks, AcDb::kForRead);
  if (!blocks) return {};
  for (const AcDbObjectId block : blocks->RecordIds())
    for (const AcDbObjectId id : static_cast<const AcDbBlockTableRecord*>(LiveObject(block))->EntityIds())
      if (const auto* const entity = ForeignEntity::cast(LiveObject(id));
          entity && !IsForeignDrawn(ToUtf8(entity->DxfName())))
        kinds[entity->DxfName()]++;
  blocks->close();
  CString text;
  for (const auto& [kind, count] : kinds)
    text += (text.IsEmpty() ? L"" : L", ") + CString(kind) + L" " + std::to_wstring(count).c_str();
  return text;
}
