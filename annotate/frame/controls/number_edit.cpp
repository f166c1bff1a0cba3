// Checks what is typed, and the value when the user leaves.
#include "annotate/frame/controls/number_edit.h"

#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "platform/windows/base/crt.h"

// Guards a number field at two moments: OnChar refuses what does not fit the type, and OnLeave
// checks the finished value against the range. OnEnter keeps the text found on arrival, and Hold
// puts it back after a refusal. Accepts makes the same check on demand.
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
  ::Tell(*this, message, MB_ICONEXCLAMATION);
}

// Null means the character may be typed. The text of invalid_ is not null even when empty, so it
// still refuses.
const wchar_t* CValidateEdit::WhyNot(wchar_t character) const {
  int start = 0, end = 0;
  GetSel(start, end);
  const CString text = GetWindowTextW();
  if (character == L'.' && type_ == Real) {
    // The text as it would be after the key, with the selection replaced: in 1.5 a new point typed
    // over the selected old one is accepted.
    const CString next = text.Left(start) + character + text.Mid(end);
    if (next[0] == L'.') return L"第一位不可以是小数点";
    return next.Find(L'.') != next.ReverseFind(L'.') ? L"小数点只能输入一次!" : nullptr;
  }
  // In front of 12 a zero is refused; in an empty field, or with everything selected, it passes.
  if (character == L'0' && type_ == Integer && start == 0 && end != text.GetLength())
    return L"第一位不可以是0！";
  return character >= L'0' && character <= L'9' ? nullptr : invalid_.GetString();
}

bool CValidateEdit::HoldsNumber() const {
  const CString text = GetWindowTextW();
  // Empty text passes here; it is judged on leaving.
  return text.IsEmpty() || ReadNumber(text, type_ == Real ? NumberKind::kPlainUnsigned : NumberKind::kWhole);
}

void CValidateEdit::OnChar(UINT character, UINT repeat, UINT flags) {
  if (type_ != Integer && type_ != Real) return;
  constexpr UINT paste = 22;  // Ctrl+V; these keys type nothing themselves
  // Control characters such as Backspace skip the check and go straight to the edit control.
  const wchar_t* const reason = character < L' ' ? nullptr : WhyNot(static_cast<wchar_t>(character));
  if (reason) return Tell(reason);
  const CString before = GetWindowTextW();
  int start = 0, end = 0;
  GetSel(start, end);
  CEdit::OnChar(character, repeat, flags);
  // Pasted text is known only once it is in the field, so it is checked afterwards, and text and
  // selection are restored if it is no number.
  if (character != paste || HoldsNumber()) return;
  SetWindowText(before);
  SetSel(start, end);
  Tell(invalid_);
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
  // A bound that is not allowed also excludes its close neighbours: with minimum 0, both 0 and
  // 0.0000001 are too low.
  if (value < minimum_ || (!minimumAllowed_ && std::fabs(value - minimum_) < equal)) return tooLow_;
  if (value > maximum_ || (!maximumAllowed_ && std::fabs(value - maximum_) < equal)) return tooHigh_;
  return nullptr;
}

bool CValidateEdit::Accepts() {
  const wchar_t* const reason = WhyNotLeave();
  if (reason) Hold(reason);
  return !reason;
}

// TRUE: the parent does not hear of it, the user stays here.
BOOL CValidateEdit::OnLeave() {
  const wchar_t* const reason = WhyNotLeave();
  if (!reason) return FALSE;
  const CWnd* const dialog = GetParent();
  if (dialog && dialog->IsWindowVisible()) Hold(reason);  // else it is closing
  return TRUE;
}

void CValidateEdit::Hold(const wchar_t* message) {
  // Put back before the message box opens, since that can take the focus and run OnLeave, which
  // would meet the bad value again.
  SetWindowText(before_);
  Tell(message);
  CRect area;
  GetClientRect(area);
  const LPARAM middle = MAKELPARAM(area.CenterPoint().x, area.CenterPoint().y);
  // Posted, not sent, so that they run after the current focus change. The click brings the focus
  // back, and the selection comes last because a click would clear it.
  PostMessage(WM_LBUTTONDOWN, MK_LBUTTON, middle);
  PostMessage(WM_LBUTTONUP, MK_LBUTTON, middle);
  PostMessage(EM_SETSEL, 0, -1);
}
