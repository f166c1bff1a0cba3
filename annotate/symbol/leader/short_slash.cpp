// The short slash runs at 45 degrees, on the side on which it crosses the leader.
#include "annotate/symbol/leader/short_slash.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/scale.h"

void LayShortSlash(TDbSymbMultiLeader& note) {
  TADSGePointList vertexes;
  note.GetLeaderVertexes(vertexes);
  if (vertexes.IsEmpty()) return;
  const TADSGePoint3d first = WcsToUcs(*vertexes.First());
  AcGeVector3d slash(std::numbers::sqrt2 / 2, std::numbers::sqrt2 / 2, 0);
  const double angle = slash.angleTo(WcsToUcs(note.GetTextBasePoint()) - first) * 180 / std::numbers::pi;
  if (angle < 45 || angle > 135) slash = AcGeVector3d(-slash.y, slash.x, 0);
  const TADSGePoint3d half(slash * (note.GetArrowSize(1) * 0.5 * DocGetPScale()));
  note.m_ptTick1 = UcsToWcs(first - half);
  note.m_ptTick2 = UcsToWcs(first + half);
}
