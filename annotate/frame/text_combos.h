// Combo boxes for the look of texts, as all dialogs fill them.
#pragma once

#include "platform/windows/controls.h"

// Names of the drawing's text styles in table order; those of external references only when asked for.
void FillTextStyles(CComboBox& styles, bool withReferences = false);
void FillTextHeights(
    CWnd* heights);  // the usual heights in paper millimetres; none added when there are items
void SetComboDropWidth(CWnd* dialog, CComboBox& combo);  // the open list is as wide as its widest item
