// The host keeps it as a system variable.
#include "annotate/frame/last_point.h"

#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/guards.h"

void SetLastPoint(const TADSGePoint3d& point) {
  resbuf value{};
  value.restype = RT3DPOINT;
  value.resval.rpoint[0] = point.x;
  value.resval.rpoint[1] = point.y;
  value.resval.rpoint[2] = point.z;
  acedSetVar(L"LASTPOINT", &value);
}

TADSGePoint3d LastPoint() {
  resbuf value{};
  const bool isPoint =
      acedGetVar(L"LASTPOINT", &value) == RTNORM && (value.restype == RTPOINT || value.restype == RT3DPOINT);
  return isPoint ? TADSGePoint3d(value.resval.rpoint) : TADSGePoint3d();
}

int AskAlong(const TADSGePoint3d& base, const AcGeVector3d& direction, const wchar_t* prompt,
             TADSGePoint3d& point, Clicks clicks) {
  const auto from = WcsToUcs(base);
  SetLastPoint(from);
  const ScopedVariable ortho(L"ORTHOMODE", clicks == Clicks::Led);
  const int result = GetPointAlong(from, WcsToUcs(direction, 1), prompt, point);
  if (result == RTNORM) point = UcsToWcs(point);
  return result;
}
