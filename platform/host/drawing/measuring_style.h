// A text style as a ruler: how wide a text in it is. Commands that arrange texts ask it.
#pragma once

#include "platform/host/text/text_shape.h"

class AcGiTextStyle {
 public:
  Acad::ErrorStatus fromAcDbTextStyle(AcDbObjectId style);
  Acad::ErrorStatus loadStyleRec() { return Acad::eOk; }  // what was set counts at once
  void setXScale(double scale) { look_.widthFactor = scale; }
  void setTextSize(double size) { look_.height = size; }
  double xScale() const { return look_.widthFactor; }
  double textSize() const { return look_.height; }
  // Drawn width (x) and height (y) of the first `length` characters, -1: of all. raw: codes are ordinary
  // characters. The ratios for western characters do not count here. penups and draw change nothing.
  AcGePoint2d extents(const wchar_t* text, int penups, int length, int raw, void* draw) const;

 private:
  TextLook look_;
};
