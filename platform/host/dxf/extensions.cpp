// Finds what other programs hang on objects.
#include "platform/host/dxf/extensions.h"

#include "platform/host/dxf/dxf_text.h"
#include "platform/host/entities/clip_boundary.h"

const AcDbDictionary* ExtensionOf(const ObjectExtras* extras, uint32_t drawing) {
  if (!extras) return nullptr;
  // Looks at pairs of neighbours, the opening group and the handle right behind it, hence the
  // start at 1.
  for (size_t i = 1; i < extras->rest.size(); i++) {
    uint64_t handle = 0;
    if (extras->rest[i - 1].value == "{ACAD_XDICTIONARY" && ReadHandle(extras->rest[i].value, handle))
      return AcDbDictionary::cast(LiveObject({drawing, handle}));
  }
  return nullptr;
}

const AcDbObject* EntryOf(const AcDbDictionary* dictionary, const wchar_t* name) {
  // Without a dictionary the id stays as it was constructed, and LiveObject is asked for that one.
  AcDbObjectId id;
  if (dictionary) dictionary->getAt(name, id);
  return LiveObject(id);
}

const AcDbSpatialFilter* ClipIn(const AcDbDictionary* extension) {
  // Two steps down, and EntryOf accepts a null dictionary, so a missing first step needs no check.
  return AcDbSpatialFilter::cast(
      EntryOf(AcDbDictionary::cast(EntryOf(extension, L"ACAD_FILTER")), L"SPATIAL"));
}
