// The combo box of the package's UI frame that tells its dialog of a new text by a message of its own.
#pragma once

#include "platform/windows/controls/controls.h"

// Sent when the user changed the text. wParam: id of the box.
inline constexpr UINT WM_EXTERNCOMBO_CHANGED = 0x418;

class LumExternCombox : public CComboBox {
  DECLARE_DYNAMIC(LumExternCombox)
 public:
  // Only texts are held: textKind is 0.
  BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id, int textKind) {
    return textKind == 0 && CComboBox::Create(style, rect, parent, id);
  }

 protected:
  BOOL OnChanged() {
    GetParent()->SendMessage(WM_EXTERNCOMBO_CHANGED, static_cast<WPARAM>(GetDlgCtrlID()));
    return FALSE;
  }
  DECLARE_MESSAGE_MAP()
};
