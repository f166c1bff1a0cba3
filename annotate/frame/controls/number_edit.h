// An edit for a number without a sign: it refuses other characters, and the user cannot leave it with a value
// out of range.
#pragma once

#include "platform/windows/controls/controls.h"

class CValidateEdit : public CEdit {
  DECLARE_DYNAMIC(CValidateEdit)
 public:
  enum ValueType { Integer = 0, Real = 1 };
  void SetValueType(int type) { type_ = type; }
  // The limits in any order; a limit that is not allowed itself is too low or too high.
  void SetRange(double minimum, double maximum, int minimumAllowed, int maximumAllowed);
  void SetMessages(const wchar_t* tooLow, const wchar_t* tooHigh, const wchar_t* invalid,
                   const wchar_t* empty);
  // For OK, which Enter presses without leaving the field. False: the value cannot stay, the user was told
  // why.
  bool Accepts();

 protected:
  void OnChar(UINT character, UINT repeat, UINT flags);
  BOOL OnEnter();
  BOOL OnLeave();
  DECLARE_MESSAGE_MAP()

 private:
  const wchar_t* WhyNot(wchar_t character) const;  // typed now; null: it is taken
  const wchar_t* WhyNotLeave() const;
  bool HoldsNumber() const;  // or nothing
  void Tell(const wchar_t* message);
  void Hold(const wchar_t* message);  // puts the old text back and the user into the field

  int type_ = Real;
  double minimum_ = 0, maximum_ = 1000;
  int minimumAllowed_ = 0, maximumAllowed_ = 0;
  CString before_;  // the text when the user came
  CString tooLow_ = L"输入数值低于设定最小值！", tooHigh_ = L"输入数值高于设定最大值！",
          invalid_ = L"请输入合法数值！", empty_ = L"编辑框不能为空，请输入数值！";
};
