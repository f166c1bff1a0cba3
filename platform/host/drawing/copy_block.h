// Block definitions go from one drawing to another.
#pragma once

#include <map>

#include "platform/host/drawing/object.h"

// What happens to a record of the target that has the name of a copied one: it stays, or takes over the
// copy's values and contents. References to it go on working either way.
enum class SameName { Keep, Replace };

// Copies a definition with the nested blocks, layers, line types and styles that it needs. name: of the copy;
// null: its own. copies gets old and new id of each record. Null when the target refuses it.
AcDbObjectId CopyBlock(AcDbObjectId block, AcDbDatabase& target, SameName same, const wchar_t* name = nullptr,
                       std::map<AcDbObjectId, AcDbObjectId>* copies = nullptr);
