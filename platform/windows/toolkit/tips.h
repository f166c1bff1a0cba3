// Which tip belongs to a place, and the one window that shows it.
#pragma once

#include "platform/windows/toolkit/native_window.h"

struct Tip {
  CString text;  // empty: none
  QColor colour = QColor(0, 0, 0), back = QColor(255, 255, 225);
  int width = 0;  // longer lines wrap; 0: they do not
  int delay = 500, stay = 5000;
};
Tip TipAt(NativeWindow* window, CPoint point);  // client pixels
void PointerMoved(NativeWindow* window);  // hides the tip of another place, and shows this one's after a rest
void HideTip();
