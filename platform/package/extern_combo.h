// A combo box that tells the dialog around it at once when the user changed its text.
#pragma once

#include "platform/windows/controls.h"

inline constexpr UINT WM_EXTERN_COMBO_CHANGED = 0x418;  // to the parent; wParam: the control's id

class LumExternCombox : public CComboBox {
  DECLARE_DYNAMIC(LumExternCombox)
 public:
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id, int textKind = 0);

 protected:
  BOOL OnTextChanged();
  DECLARE_MESSAGE_MAP()
};
