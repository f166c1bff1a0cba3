// Up-down arrows that step a real number in the edit beside them. The control's template entry has no
// UDS_SETBUDDYINT.
#pragma once

#include "platform/windows/controls/controls.h"

class CNumSpinCtrl : public CSpinButtonCtrl {
  DECLARE_DYNAMIC(CNumSpinCtrl)
 public:
  // A step that would reach or pass a limit stops there when that limit is reachable, else it changes
  // nothing.
  void SetRangeAndDelta(double minimum, double maximum, double step, int minimumReachable,
                        int maximumReachable = 0);
  void SetDecimals(int decimals) { decimals_ = decimals; }  // at most; -1: as many as the number needs
  // Of a double, in place of the decimals; null: none.
  void SetFormat(const wchar_t* format) { format_ = format; }

  double GetValue() const;  // 0 without an edit
  void SetValue(double value);

  void PreSubclassWindow() override;

 protected:
  int OnCreate(CREATESTRUCT* create);
  void OnDeltaPos(NMHDR* header, LRESULT* result);
  DECLARE_MESSAGE_MAP()

 private:
  void ApplyRange();
  double Stepped(double value, int count) const;

  double minimum_ = 0, maximum_ = 100, step_ = 1;
  int minimumReachable_ = 0, maximumReachable_ = 0;
  int positions_ = 100;  // the arrows' own range, from 0
  int decimals_ = -1;
  CString format_;
};
