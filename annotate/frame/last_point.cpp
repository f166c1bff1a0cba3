// The host keeps it as a system variable.
#include "annotate/frame/last_point.h"

#include "platform/host/editor/editor.h"

TADSGePoint3d LastPoint() {
  resbuf value{};
  const bool isPoint =
      acedGetVar(L"LASTPOINT", &value) == RTNORM && (value.restype == RTPOINT || value.restype == RT3DPOINT);
  return isPoint ? TADSGePoint3d(value.resval.rpoint) : TADSGePoint3d();
}
