// The short slash stands at 45 degrees to the base line, on the side on which it crosses the first leader.
#include "annotate/symbol/leader/short_slash.h"

#include <numbers>

void LayShortSlash(TDbSymbMultiLeader& note) {
  TADSGePointList vertexes;
  note.GetLeaderVertexes(vertexes);
  if (vertexes.IsEmpty()) return;
  const TADSGePoint3d first = *vertexes.First();
  const double baseLine = note.GetLayoutRotation();
  const double slash = baseLine + std::numbers::pi / 4 * (note.FirstLeaderRises() ? 3 : 1);
  const double half = note.GetArrowSize(kDrawn) / 2;
  note.m_ptTick1 = PointAt(first, slash, -half);
  note.m_ptTick2 = PointAt(first, slash, half);
}
