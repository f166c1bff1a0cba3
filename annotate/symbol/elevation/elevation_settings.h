// What the dialog of height marks remembers while the program runs, and how a mark takes its look from it.
#pragma once

#include <cstdint>
#include <utility>

#include "annotate/symbol/elevation/floor_texts.h"
#include "annotate/symbol/elevation/site_height.h"
#include "platform/kernel/entities/symbol/elevation.h"

enum class ElevationSymbol { kPlain, kFilledTriangle, kDot, kHollowTriangle, kCross };

struct ElevationSettings {
  ElevationSettings();
  int sitePlan = 0;  // heights of a site rather than of floors
  ElevationSymbol symbol = ElevationSymbol::kPlain;
  int baseLine = 0, leader = 0;  // only with the plain symbol, on floors
  int autoAlign = 0;             // marks stand below each other
  int manualInput = 0;           // floors are typed, not measured
  int floorBrackets = 0, noteBrackets = 1;
  int atLineEnd = 1, centred = 1;
  int arrangement = 0;  // on sites the second text stands 0 below the first, 1 beside it
  SiteHeight site;
  // The drawing beside which the dialog last opened, and the offset that its marks told then.
  std::pair<uint32_t, CString> toldZero;
  CString floors;  // of the last mark, with empty ones
  CString position = L"上部";
  double textHeight;  // paper millimetres
  CString textStyle;
  double leaderLength = 7, baseLength = 7;  // paper millimetres
  int precision[2] = {1, 0};                // 0 two decimals, 1 three; of floors and of sites

  int& ThreeDecimals() { return precision[sitePlan]; }
  bool HasTriangle() const {
    return symbol == ElevationSymbol::kFilledTriangle || symbol == ElevationSymbol::kHollowTriangle;
  }
  // On sites, symbols other than the plain one stand beside their text rather than under a line.
  bool HasPosition() const { return sitePlan && symbol != ElevationSymbol::kPlain; }
  CString Format(double height) const { return HeightText(height, precision[sitePlan]); }  // metres
};
extern ElevationSettings g_elevation;

double GetEleTriangleSize();  // paper millimetres, of the drawing

void TakeLook(ElevationSettings& settings, const TDbSymbElevation& mark);
void GiveLook(const ElevationSettings& settings, TDbSymbElevation& mark);
// The line under the texts, and the texts on it, as a new mark has them.
void ResetTextLine(TDbSymbElevation& mark);
