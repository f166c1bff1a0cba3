// Which fonts the machine has, and which ones a text style needs.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"

class CDC;

struct FontFace {
  CString name;
  int charset = 0, pitchAndFamily = 0;
};

// Font files by their names without folder and ending, in capitals; sorted, none twice.
struct InstalledFonts {
  std::vector<FontFace> faces;
  std::vector<CString> shapeFonts, bigFonts;
};
// Looks in the folder of the drawing, that of the host and its support folders; the result is remembered.
const InstalledFonts& ScanFonts(CDC* dc);
const FontFace* FindFace(const CString& name);  // in the last scan; null: the machine lacks it

struct StyleFonts {
  CString face;                // a Windows font, or else
  CString shapeFont, bigFont;  // font files, named as above; a style may have no big font
  friend bool operator==(const StyleFonts&, const StyleFonts&) = default;
};
StyleFonts FontsOfStyle(AcDbObjectId style);
// The style cannot be drawn as it is meant. Never before the first scan.
bool LacksFonts(const StyleFonts& fonts);
