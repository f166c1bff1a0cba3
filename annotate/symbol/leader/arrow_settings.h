// What the arrow dialogs remember while the program runs. The two families of dialogs keep a set each.
#pragma once

#include "platform/kernel/services/options.h"
#include "platform/package/utility.h"

struct ArrowSettings {
  CString upperText, lowerText;
  CString size = LumUtility::Double2Str(g_nArrowLen);  // paper millimetres
  int alignIndex = 0, headIndex = 0;  // in the lists of the dialogs; also kept in the settings file
  int mask = 0;
  int continuous = 1;  // one arrow after the other
};
extern ArrowSettings g_arrow, g_arrowNew;
