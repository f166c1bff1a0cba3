// One part of the building that the user picks, in the drawing or inside a reference.
#pragma once

#include <memory>

#include "platform/kernel/services/entity_sets.h"

struct PickedPart {
  TEntitySet id;
  std::unique_ptr<AcDbEntity> copy;  // where the drawing shows it; null: stretched to another shape
  TADSGePoint3d point;               // WCS, on the curve that was hit
};

// names: the kinds that may be picked in the drawing itself; in a reference any part is given. Results as of
// SelectEntity. takeFirst: what was selected beforehand is taken without asking.
int PickPart(const wchar_t* prompt, const CString& names, PickedPart& picked, bool takeFirst = false);
