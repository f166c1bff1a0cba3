// Combo boxes for the look of texts, as all dialogs fill them.
#include "annotate/frame/text_combos.h"

#include <algorithm>

#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/painting/device_context.h"

// Fills combo boxes with styles, layers, heights and precisions, and carries the choice to and
// from the caller's variables. The lists are mostly built with InsertString at -1, which appends
// and keeps the given order even in a sorted box. Where a name or colour can't be matched, the
// functions either keep the caller's value or put a usable one in its place, so the caller's
// variable may change while a box is being filled.
void FillTextStyles(CComboBox& styles, bool withReferences) {
  for (const CString& name : TSymbolStringList(L"STYLE"))
    if (withReferences || name.Find(L'|') < 0) styles.InsertString(-1, name);
}

void ExchangeChosenName(CDataExchange* exchange, int id, CString& name) {
  // The exchange works on a copy, since a list without a selection would otherwise empty the name.
  CString chosen = name;
  DDX_CBString(exchange, id, chosen);
  if (!chosen.IsEmpty()) name = chosen;
}

void SelectTextStyle(CComboBox& styles, CString& name, int kind) {
  // Must come before the search, because it may replace the name that is searched for.
  if (VekExport::GetTextStyleId(name).isNull()) name = VekExport::GetSymbolName(InitTextStyle(kind));
  const int style = styles.FindStringExact(-1, name);
  // InsertString returns the place of the new item, so the style is selected either way.
  styles.SetCurSel(style >= 0 ? style : styles.InsertString(-1, name));
}

void FillLayers(CComboBox& layers, const TDPtrList<CString>& names, CString& chosen) {
  for (const CString& name : names) {
    InitLayer(name, 1);
    layers.AddString(name);
  }
  // FindStringExact gives -1 for a layer that is not listed, which becomes 0, the first item.
  const int selected = std::max(layers.FindStringExact(-1, chosen), 0);
  layers.SetCurSel(selected);
  // Read back so that the caller's name matches what the box shows, also after falling back to the
  // first.
  layers.GetLBText(selected, chosen);
}

void ExchangeColour(CDataExchange* exchange, int id, CAcUiColorComboBox& colours, int& colour) {
  DDX_Control(exchange, id, colours);
  if (!exchange->m_bSaveAndValidate)
    colours.SelectColorIndex(colour);
  else if (colours.GetCurColorIndex() >= 0)
    colour = colours.GetCurColorIndex();
}

static void FillEmpty(CWnd* control, std::initializer_list<const wchar_t*> items) {
  auto* const combo = dynamic_cast<CComboBox*>(control);
  // Items that are there already, from the template or an earlier call, are left alone. A missing
  // control or one of another class is passed over.
  if (!combo || combo->GetCount()) return;
  for (const wchar_t* const item : items) combo->InsertString(-1, item);
}

void FillTextHeights(CWnd* heights) {
  FillEmpty(heights, {L"1.0", L"2.0", L"2.5", L"3.0", L"3.5", L"5.0", L"7.0", L"10.0", L"14.0", L"20.0"});
}

void FillTextHeightCombo(CWnd* dialog, int controlId) {
  FillEmpty(dialog->GetDlgItem(controlId),
            {L"1.0", L"1.5", L"2.0", L"2.5", L"3.0", L"3.5", L"5.0", L"7.0", L"10.0", L"14.0", L"20.0"});
}

void FillPrecisionCombo(CWnd* dialog, int controlId) {
  FillEmpty(dialog->GetDlgItem(controlId), {L"0", L"0.0", L"0.00", L"0.000"});
}

void RememberText(CComboBox& combo, int most) {
  const CString text = combo.GetWindowTextW();
  if (text.IsEmpty()) return;
  for (int i = 0; i < combo.GetCount(); i++) {
    CString known;
    combo.GetLBText(i, known);
    if (known != text) continue;
    // Already in front, so the list needs no change.
    if (i == 0) return;
    combo.DeleteString(i);
    break;
  }
  // Only a full list loses its last item. With most = 10 and ten items, a new text pushes out the
  // tenth; a known one was taken out above, leaving nine, and nothing else goes.
  if (combo.GetCount() >= most) combo.DeleteString(most - 1);
  combo.InsertString(0, text);
  // Deleting the selected item clears the field, so its text is put back.
  combo.SetWindowText(text);
}

void SetComboDropWidth(CWnd* dialog, CComboBox& combo) {
  CClientDC dc(dialog);
  // Widths must be measured in the font of the box, as a new device context starts with another.
  CFont* const before = dc.SelectObject(combo.GetFont());
  int widest = 0;
  for (int i = 0; i < combo.GetCount(); i++) {
    CString item;
    combo.GetLBText(i, item);
    widest = std::max<int>(widest, dc.GetTextExtent(item).cx);
  }
  // The font belongs to the box and must not stay selected when the context is released.
  dc.SelectObject(before);
  combo.SetDroppedWidth(widest + static_cast<int>(22 * LumUtility::GetXInchZoom()));
}
