// How texts look and how wide they are. One measurer serves drawing, extents, picks and layout of all texts,
// so that what is measured is what is drawn. Lengths in drawing units along the baseline; a box runs from the
// baseline to the text height.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"
#include "platform/host/geometry/geometry_values.h"

// Lines along a text. %%u, %%o and %%k switch them on and off.
struct TextLines {
  bool under = false, over = false, through = false;
  friend bool operator==(const TextLines&, const TextLines&) = default;
};
inline constexpr double textLineGap = 0.15;  // of the text height, between the box and the line

// The look of one text: which glyphs, how high, how wide, how slanted.
struct TextLook {
  CString typeface;  // a family of the system's fonts; empty: the face that stands for shape fonts
  bool bold = false;
  bool italic = false;
  double height = 1;
  double widthFactor = 1;
  double oblique = 0;        // radians
  double westernHeight = 1;  // ratios for characters below U+0080; 1 in host texts
  double westernWidth = 1;
  TextLines lines;  // where the text begins
  friend bool operator==(const TextLook&, const TextLook&) = default;
};

// The look that a text style gives to a text of that height; widthFactor 0: that of the style. An erased or
// missing style: the current one.
TextLook LookOfStyle(AcDbObjectId style, double height, double widthFactor = 0, double oblique = 0);

// One drawn sign. Codes (%%c, %%130 ...) are one sign each.
struct TextSign {
  int first = 0;     // place in the text
  int length = 1;    // characters that it covers: 3 to 5 for a code
  double x = 0;      // left edge, from the start of the text
  double width = 0;  // advance
  TextLines lines;
};

// Places every sign of a line. raw: codes are ordinary characters.
std::vector<TextSign> PlaceSigns(const CString& text, const TextLook& look, bool raw = false);
double TextWidth(const CString& text, const TextLook& look, bool raw = false);
// The codes that a text without these lines needs before it.
CString SwitchCodes(const TextLines& lines);

// Filled outlines of the line's glyphs, baseline start at (0, 0), reading along x, y up. Contours are closed;
// odd-even.
using GlyphContours = std::vector<std::vector<AcGePoint2d>>;
GlyphContours TextContours(const CString& text, const TextLook& look, bool raw = false);
