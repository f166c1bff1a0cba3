// What a reference shows that lies over all: masked texts do, also over what comes after the reference.
#pragma once

#include "platform/host/drawing/picture.h"

// Empty for most, and for what is no reference.
Picture RecordOnTop(const AcDbEntity& entity);
