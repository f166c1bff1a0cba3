// Passes changes on before the dialog handles them as usual.
#include "platform/package/extern_combo.h"

IMPLEMENT_DYNAMIC(LumExternCombox, CComboBox)
BEGIN_MESSAGE_MAP(LumExternCombox, CComboBox)
ON_CONTROL_REFLECT_EX(CBN_EDITCHANGE, &LumExternCombox::OnTextChanged)
ON_CONTROL_REFLECT_EX(CBN_SELCHANGE, &LumExternCombox::OnTextChanged)
END_MESSAGE_MAP()

BOOL LumExternCombox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id, int) {
  return CComboBox::Create(style, rect, parent, id);
}

BOOL LumExternCombox::OnTextChanged() {
  if (CWnd* dialog = GetParent()) dialog->SendMessage(WM_EXTERN_COMBO_CHANGED, GetDlgCtrlID());
  return FALSE;  // the dialog's own handlers come next
}
