// Kernel geometry as fields of an entity.
#pragma once

#include "platform/host/drawing/filer.h"
#include "platform/kernel/geometry/polygon.h"

void FilePoint(AcDbDwgFiler& filer, const char* name, TADSGePoint3d& point);
// A line, arc or full circle with its line flag.
void FileCurve(AcDbDwgFiler& filer, const char* name, ZYGeCurveSegment& curve);
void FilePath(AcDbDwgFiler& filer, const char* name, ZYGePoly2D& path);
