// The colours of the drawing view.
#pragma once

#include "platform/windows/base/types.h"

struct AcColorSettings {
  COLORREF dwGfxModelBkColor = 0;  // behind model space: black
  COLORREF dwGfxLayoutBkColor = 0;
};
inline BOOL acedGetCurrentColors(AcColorSettings* colors) {
  *colors = {};
  return TRUE;
}
