// What the dialogs of multi-line texts share: their look, and placing them.
#pragma once

#include <functional>

#include "platform/kernel/entities/text/text.h"

class CComboBox;

struct ParagraphLook {
  CString style;
  double height, pageWidth;  // ps
  double lineSpace;          // gap between two lines / height
  double rotation;           // degrees, in the UCS
  int alignIndex;            // in the list of FillAlignments
};
void FillAlignments(CComboBox& alignments);
int AlignIndexOf(int alignment, int otherwise);

// False: the drawing lacks the style, and the text stays as it is.
bool WriteParagraph(TDbMText& text, const CString& string, const ParagraphLook& look);
// Asks for the upper left corner; write fills the new text.
void PlaceParagraph(const std::function<void(TDbMText* text)>& write);
