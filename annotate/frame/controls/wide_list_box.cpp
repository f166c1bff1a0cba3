// Measures the items in the list's own font.
#include "annotate/frame/controls/wide_list_box.h"

#include <algorithm>

#include "platform/windows/painting/device_context.h"

IMPLEMENT_DYNAMIC(CIHListBox, CListBox)

int CIHListBox::AddString(const wchar_t* text) {
  const int index = CListBox::AddString(text);
  UpdateHorizontalExtent();
  return index;
}

void CIHListBox::UpdateHorizontalExtent() {
  CDC* const dc = GetDC();
  if (!dc) return;
  int width = 0;
  for (int i = 0; i < GetCount(); i++) {
    CString text;
    GetText(i, text);
    width = std::max<int>(width, dc->GetTextExtent(text).cx);
  }
  ReleaseDC(dc);
  SetHorizontalExtent(width);
}
