// The dictionary that belongs to an object in drawing files. It leads to the clip boundaries of references
// and tells dynamic blocks.
#pragma once

#include "platform/host/drawing/dictionary.h"
#include "platform/host/drawing/object_extras.h"

class AcDbSpatialFilter;

// Null: the object has none. drawing: its number.
const AcDbDictionary* ExtensionOf(const ObjectExtras* extras, uint32_t drawing);
const AcDbObject* EntryOf(const AcDbDictionary* dictionary, const wchar_t* name);  // null: there is none
const AcDbSpatialFilter* ClipIn(const AcDbDictionary* extension);
