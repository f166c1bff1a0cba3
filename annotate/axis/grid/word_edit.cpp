// Each of the three keys leaves a blank in the field.
#include "annotate/axis/grid/word_edit.h"

// Replaces Enter, space and comma by one blank at the caret and then sends kWordEnded to the
// parent, which already finds the blank in the text.
IMPLEMENT_DYNAMIC(CEditEx, CEdit)

BOOL CEditEx::PreTranslateMessage(MSG* message) {
  const bool endsWord =
      message->message == WM_KEYDOWN &&
      (message->wParam == VK_RETURN || message->wParam == VK_SPACE || message->wParam == VK_OEM_COMMA);
  if (!endsWord) return CEdit::PreTranslateMessage(message);
  const int caret = LOWORD(CharFromPos(GetCaretPos()));
  CString text = GetWindowTextW();
  text.Insert(caret, L" ");
  SetWindowText(text);
  GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), kWordEnded),
                           reinterpret_cast<LPARAM>(this));
  // SetWindowText loses the caret position, so it is set behind the blank again.
  SetSel(caret + 1, caret + 1);
  return TRUE;
}
