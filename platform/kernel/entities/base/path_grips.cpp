// Vertices of paths as grips.
#include "platform/kernel/entities/base/path_grips.h"

// Both functions count vertices from the start of the path, so an index beyond its last vertex
// moves nothing.
void AddVertices(const ZYGePoly2D& path, AcGePoint3dArray& grips) {
  for (const TADSGePoint3d& vertex : path) grips.push_back(vertex);
}

void MoveVertices(ZYGePoly2D& path, const AcArray<int>& indices, const AcGeVector3d& offset) {
  for (int i = 0; i < path.Length(); i++)
    if (indices.contains(i)) path[i] += offset;
}
