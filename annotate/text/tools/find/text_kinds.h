// What users call the entities that hold texts.
#pragma once

#include "platform/host/drawing/entity.h"

// "" for kinds whose texts are not searched inside blocks.
CString TextKindName(const AcDbEntity& entity);
