// Small pictures of the package, shown in dialogs: V:\vek\Dwb\slides\LIBRARY\NAME.png.
#pragma once

#include "platform/windows/painting/device_context.h"

class TImageDrawDC {
 public:
  virtual ~TImageDrawDC() = default;
  void InitDC(HDC dc, const RECT& rect, COLORREF background);
  void SetDC(HDC dc) { dc_ = dc; }  // null: nothing is painted until another comes
  // "LIBRARY(NAME)", with or without a folder, case ignored. As large as the rectangle allows, in its middle;
  // black lines turn white on a dark background. An unknown or empty name paints the background only.
  void PaintSlide(const wchar_t* slide);
  void Redraw() { Paint(); }  // the last slide again

 private:
  void Paint();
  HDC dc_ = nullptr;
  RECT rect_;
  COLORREF background_ = 0;
  CString slide_;
};
class TImageDrawDCEx : public TImageDrawDC {};
