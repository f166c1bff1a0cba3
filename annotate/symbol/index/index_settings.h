// What the index dialogs remember while the program runs.
#pragma once

#include "platform/kernel/services/styles.h"
#include "platform/windows/base/text.h"

struct IndexSettings {
  CString upperText, lowerText;
  CString indexNumber = L"1", drawingNumber = L"-";
  CString indexStyle = GetTextStyleName(kTextSymbol);  // of both numbers
  CString angle = L"90";                               // degrees
  int fixedAngle = 0;                                  // leaders of pointing indexes run at that angle
  int continuous = 1;                                  // one symbol after the other
  int isSection = 0;                                   // the kind of new symbols
  int withRange = 1;                                   // a pointing index gets a circle round the detail
  int alignIndex = 2;                                  // texts at the start, centre, end of their line
  int behindCircle = 0;                                // texts on a line of their own behind the circle
  int moreSectionLines = 0, extraTurn = 0;             // section indexes
};
extern IndexSettings g_index;

// Upper and lower text with which the next dialog of a command opens.
struct IndexTextPair {
  CString upper, lower;
};
extern IndexTextPair g_pointIndexTexts, g_sectionIndexTexts;
