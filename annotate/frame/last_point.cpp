// The host keeps it as a system variable.
#include "annotate/frame/last_point.h"

#include "platform/host/editor/editor.h"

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
