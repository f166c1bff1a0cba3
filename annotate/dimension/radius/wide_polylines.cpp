// Sets PICKBOX for wide polylines.
#include "annotate/dimension/radius/wide_polylines.h"

#include "annotate/frame/system_variables.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/entity_sets.h"

// Raises PICKBOX to 50 while an object lives, if some polyline in the drawing has the same
// positive width at both ends of its first segment. The constructor first keeps the old value, and
// the destructor writes it back.
static bool HasWidePolylines() {
  TPickEntSet polylines;
  polylines.Get(L"X", nullptr, nullptr, TRBList(RTDXF0, L"POLYLINE,LWPOLYLINE"));
  for (const auto id : polylines) {
    const auto* const polyline = PlanePolyline::cast(LiveObject(id));
    double start = 0, end = 0;
    if (polyline && polyline->getWidthsAt(0, start, end) == Acad::eOk && start > 0 && end == start)
      return true;
  }
  return false;
}

WidePolylinePicking::WidePolylinePicking() : pickBox_(GetSysVarInt(L"PICKBOX", 0)) {
  if (HasWidePolylines()) SetSysVarInt(L"PICKBOX", 50);
}

WidePolylinePicking::~WidePolylinePicking() {
  SetSysVarInt(L"PICKBOX", pickBox_);
}
