// The box of a text, own or host, that is turned with it.
#pragma once

#include "platform/host/drawing/entity.h"

struct TurnedBox {
  AcGePoint3d low, high;  // in the frame in which the text is level, about the world's origin
  double rotation = 0;
  AcGePoint3d ToWorld(const AcGePoint3d& point) const;
  AcGePoint3d Centre() const { return ToWorld(low + (high - low) * 0.5); }
  bool IsEmpty() const { return high.x <= low.x || high.y <= low.y; }
};
TurnedBox TextBoxOf(const AcDbEntity& text);
