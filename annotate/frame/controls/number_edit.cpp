// Checks what is typed, and the value when the user leaves.
#include "annotate/frame/controls/number_edit.h"

#include <cmath>

#include "platform/windows/base/crt.h"

IMPLEMENT_DYNAMIC(CValidateEdit, CEdit)

BEGIN_MESSAGE_MAP(CValidateEdit, CEdit)
ON_WM_CHAR()
ON_CONTROL_REFLECT_EX(EN_SETFOCUS, &CValidateEdit::OnEnter)
ON_CONTROL_REFLECT_EX(EN_KILLFOCUS, &CValidateEdit::OnLeave)
END_MESSAGE_MAP()

void CValidateEdit::SetRange(double minimum, double maximum, int minimumAllowed, int maximumAllowed) {
  minimum_ = std::min(minimum, maximum), maximum_ = std::max(minimum, maximum);
  minimumAllowed_ = minimumAllowed, maximumAllowed_ = maximumAllowed;
}

void CValidateEdit::SetMessages(const wchar_t* tooLow, const wchar_t* tooHigh, const wchar_t* invalid,
                                const wchar_t* empty) {
  tooLow_ = tooLow, tooHigh_ = tooHigh, invalid_ = invalid, empty_ = empty;
}

void CValidateEdit::Tell(const wchar_t* message) {
  MessageBoxW(message, L"岱衡软件", MB_ICONEXCLAMATION);
}

const wchar_t* CValidateEdit::WhyNot(wchar_t character) const {
  int start = 0, end = 0;
  GetSel(start, end);
  const CString text = GetWindowTextW();
  if (character == L'.' && type_ == Real) {
    const CString next = text.Left(start) + character + text.Mid(end);
    if (next[0] == L'.') return L"第一位不可以是小数点";
    return next.Find(L'.') != next.ReverseFind(L'.') ? L"小数点只能输入一次!" : nullptr;
  }
  if (character == L'0' && type_ == Integer && start == 0 && end != text.GetLength())
    return L"第一位不可以是0！";
  return (character >= L'0' && character <= L'9') || character == VK_BACK ? nullptr : invalid_.GetString();
}

void CValidateEdit::OnChar(UINT character, UINT repeat, UINT flags) {
  if (type_ != Integer && type_ != Real) return;
  if (const wchar_t* const reason = WhyNot(static_cast<wchar_t>(character)))
    Tell(reason);
  else
    CEdit::OnChar(character, repeat, flags);
}

BOOL CValidateEdit::OnEnter() {
  before_ = GetWindowTextW();
  return FALSE;
}

const wchar_t* CValidateEdit::WhyNotLeave() const {
  const CString text = GetWindowTextW();
  if (text.IsEmpty()) return empty_;
  if (type_ != Integer && type_ != Real) return nullptr;
  const double value = type_ == Integer ? _wtoi(text) : _wtof(text);
  constexpr double equal = 1.1920928955078125e-7;
  if (value < minimum_ || (!minimumAllowed_ && std::fabs(value - minimum_) < equal)) return tooLow_;
  if (value > maximum_ || (!maximumAllowed_ && std::fabs(value - maximum_) < equal)) return tooHigh_;
  return nullptr;
}

// TRUE: the parent does not hear of it, the user stays here.
BOOL CValidateEdit::OnLeave() {
  const wchar_t* const reason = WhyNotLeave();
  if (!reason) return FALSE;
  const CWnd* const dialog = GetParent();
  if (!dialog || !dialog->IsWindowVisible()) return TRUE;  // it is closing
  SetWindowText(before_);
  Tell(reason);
  CRect area;
  GetClientRect(area);
  const LPARAM middle = MAKELPARAM(area.CenterPoint().x, area.CenterPoint().y);
  PostMessage(WM_LBUTTONDOWN, MK_LBUTTON, middle);
  PostMessage(WM_LBUTTONUP, MK_LBUTTON, middle);
  PostMessage(EM_SETSEL, 0, -1);
  return TRUE;
}
