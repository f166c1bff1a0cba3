// Small services of the package's user interface: how much larger than usual things are shown, and what is a
// number.
#pragma once

#include "platform/kernel/services/wide_text.h"

namespace LumUtility {
inline double GetXInchZoom() {
  return 1.0;
}
inline double GetYInchZoom() {
  return 1.0;
}
inline double GetInchZoomExtent() {
  return 1.0;
}
// The bitmap that fits the zoom: at 1.0 the one asked for. 65535 means no picture.
inline int SetZoomBtnImg(int bitmapId) {
  return bitmapId;
}
CString Double2Str(double value);
inline bool IsDigital(const wchar_t* text) {
  return IsDecimalNumber(text);
}
}  // namespace LumUtility
