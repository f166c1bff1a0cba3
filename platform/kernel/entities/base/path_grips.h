// The vertices of a path as grips of its entity: grip i is vertex i.
#pragma once

#include "platform/kernel/geometry/polygon.h"

void AddVertices(const ZYGePoly2D& path, AcGePoint3dArray& grips);
void MoveVertices(ZYGePoly2D& path, const AcArray<int>& indices, const AcGeVector3d& offset);
