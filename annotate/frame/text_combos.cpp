// Combo boxes for the look of texts, as all dialogs fill them.
#include "annotate/frame/text_combos.h"

#include <algorithm>

#include "platform/kernel/services/guards.h"
#include "platform/package/utility.h"
#include "platform/windows/device_context.h"

void FillTextStyles(CComboBox& styles, bool withReferences) {
  for (const CString& name : TSymbolStringList(L"STYLE"))
    if (withReferences || name.Find(L'|') < 0) styles.InsertString(-1, name);
}

void FillTextHeights(CWnd* heights) {
  auto* const combo = dynamic_cast<CComboBox*>(heights);
  if (!combo || combo->GetCount()) return;
  for (const wchar_t* height :
       {L"1.0", L"2.0", L"2.5", L"3.0", L"3.5", L"5.0", L"7.0", L"10.0", L"14.0", L"20.0"})
    combo->InsertString(-1, height);
}

void SetComboDropWidth(CWnd* dialog, CComboBox& combo) {
  CClientDC dc(dialog);
  CFont* const before = dc.SelectObject(combo.GetFont());
  int widest = 0;
  for (int i = 0; i < combo.GetCount(); i++) {
    CString item;
    combo.GetLBText(i, item);
    widest = std::max<int>(widest, dc.GetTextExtent(item).cx);
  }
  dc.SelectObject(before);
  combo.SetDroppedWidth(widest + static_cast<int>(22 * LumUtility::GetXInchZoom()));
}
