// Combo boxes for the look of texts, as all dialogs fill them.
#pragma once

#include "platform/host/dialogs/cad_combos.h"
#include "platform/kernel/services/pointer_list.h"
#include "platform/windows/controls/controls.h"

// Names of the drawing's text styles in table order; those of external references only when asked for.
void FillTextStyles(CComboBox& styles, bool withReferences = false);
// Exchanges the name chosen in a list; one that the list lacks is kept.
void ExchangeChosenName(CDataExchange* exchange, int id, CString& name);
// Selects a style, which joins the list when it is not offered there. In place of one that the drawing lacks,
// name becomes the usual style of the kind.
void SelectTextStyle(CComboBox& styles, CString& name, int kind);
void ExchangeColour(CDataExchange* exchange, int id, CAcUiColorComboBox& colours, int& colour);
// The usual heights in paper millimetres, for a combo box without items.
void FillTextHeights(CWnd* heights);
// The same with 1.5; and 0 to 3 decimals, shown as 0.000.
void FillTextHeightCombo(CWnd* dialog, int controlId);
void FillPrecisionCombo(CWnd* dialog, int controlId);
// Puts the text of the field in front of its list, where each stands once and at most that many.
void RememberText(CComboBox& combo, int most);
void SetComboDropWidth(CWnd* dialog, CComboBox& combo);  // the open list is as wide as its widest item
// Makes the layers and offers them; the chosen one is selected, or the first where it is not among them.
void FillLayers(CComboBox& layers, const TDPtrList<CString>& names, CString& chosen);
