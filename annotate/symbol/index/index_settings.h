// What the index dialogs remember while the program runs: a set for each of them.
#pragma once

#include "annotate/symbol/index/index_frame.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/text.h"

struct IndexSettings {
  // section: the kind of new symbols; alignIndex: texts at the start, centre, end of their line.
  explicit IndexSettings(int section = 0, int alignIndex = 2) : isSection(section), alignIndex(alignIndex) {}

  CString upperText, lowerText;
  CString indexNumber = L"1", drawingNumber = L"-";
  CString indexStyle = GetTextStyleName(kTextSymbol);  // of both numbers
  CString angle = L"90";                               // degrees
  int fixedAngle = 0;                                  // leaders of pointing indexes run at that angle
  int continuous = 1;                                  // one symbol after the other
  int isSection;
  int withRange = 1;  // a pointing index gets a circle round the detail
  int alignIndex;
  int behindCircle = 0;                     // texts on a line of their own behind the circle
  int moreSectionLines = 0, extraTurn = 0;  // section indexes

  // Where a dialog has them to itself; the others share the look of their texts with all symbols.
  CString noteStyle = GetTextStyleName(kTextIndexNote);
  double noteHeight = GetTextHeightByTs(kTextIndexNote);  // paper millimetres
  IndexFrame frame;
};
extern IndexSettings g_index, g_sectionIndex, g_sectionIndexNew, g_pointIndex, g_pointIndexNew;
