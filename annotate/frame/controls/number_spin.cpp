// Steps and shows real numbers.
#include "annotate/frame/controls/number_spin.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

IMPLEMENT_DYNAMIC(CNumSpinCtrl, CSpinButtonCtrl)

BEGIN_MESSAGE_MAP(CNumSpinCtrl, CSpinButtonCtrl)
ON_WM_CREATE()
ON_NOTIFY_REFLECT(UDN_DELTAPOS, &CNumSpinCtrl::OnDeltaPos)
END_MESSAGE_MAP()

// With an exponent where %g needs one.
static CString ShowNumber(double value, int decimals) {
  CString text = Formatted(L"%g", value);
  if (decimals < 0) return text;
  const CString format = Formatted(text.Find(L'e') < 0 ? L"%%.%df" : L"%%.%de", decimals);
  text.Format(format, value);
  const int exponent = text.Find(L'e');
  return exponent < 0 ? WithoutLastZeros(text) : WithoutLastZeros(text.Left(exponent)) + text.Mid(exponent);
}

void CNumSpinCtrl::PreSubclassWindow() {
  CSpinButtonCtrl::PreSubclassWindow();
  ApplyRange();
}
int CNumSpinCtrl::OnCreate(CREATESTRUCT* create) {
  if (CSpinButtonCtrl::OnCreate(create) == -1) return -1;
  ApplyRange();
  return 0;
}

void CNumSpinCtrl::SetRangeAndDelta(double minimum, double maximum, double step, int minimumReachable,
                                    int maximumReachable) {
  minimum_ = minimum, maximum_ = maximum, step_ = step;
  minimumReachable_ = minimumReachable, maximumReachable_ = maximumReachable;
  ApplyRange();
}

void CNumSpinCtrl::ApplyRange() {
  if (step_ == 0) return;
  positions_ = static_cast<int>(std::min(std::fabs((maximum_ - minimum_) / step_), 32767.0));
  SetRange32(0, positions_);
  if (minimumReachable_ || maximum_ == minimum_) return;
  const double part = std::clamp((GetValue() - minimum_) / (maximum_ - minimum_), 0.0, 1.0);
  SetPos(static_cast<int>(part * positions_ + 0.5));
}

double CNumSpinCtrl::GetValue() const {
  const CWnd* const edit = GetBuddy();
  return edit ? _wtof(edit->GetWindowTextW()) : 0;
}

void CNumSpinCtrl::SetValue(double value) {
  CWnd* const edit = GetBuddy();
  if (!edit) return;
  CString text;
  if (format_.IsEmpty())
    text = ShowNumber(value, decimals_);
  else
    text.Format(format_, value);
  edit->SetWindowText(text);
}

double CNumSpinCtrl::Stepped(double value, int count) const {
  const double next = value + count * step_;
  const double limit = count < 0 ? minimum_ : maximum_;
  const double room = count < 0 ? next - limit : limit - next;
  if (room > std::max(std::fabs(std::max(next, limit)), 1.0) * 1e-9) return next;
  return (count < 0 ? minimumReachable_ : maximumReachable_) ? limit : value;
}

void CNumSpinCtrl::OnDeltaPos(NMHDR* header, LRESULT* result) {
  SetValue(Stepped(GetValue(), reinterpret_cast<NMUPDOWN*>(header)->iDelta));
  *result = 0;
}
