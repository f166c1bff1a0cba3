// Counts numbers by their last digits or letter.
#include "annotate/symbol/coordinates/label_number.h"

#include "annotate/text/tools/increment.h"

CString GetTrailingDigits(const CString& number) {
  int start = number.GetLength();
  while (start > 0 && number[start - 1] >= L'0' && number[start - 1] <= L'9') start--;
  return number.Mid(start);
}

CString IncrementLabelNumber(const CString& number) {
  if (number.IsEmpty()) return number;
  if (const CString digits = GetTrailingDigits(number); !digits.IsEmpty())
    return number.Left(number.GetLength() - digits.GetLength()) + AddToNumber(digits, L"1");
  const wchar_t last = number[number.GetLength() - 1];
  if (last == L'z' || last == L'Z') return number + L"1";
  const bool isLetter = (last >= L'a' && last < L'z') || (last >= L'A' && last < L'Z');
  return isLetter ? number.Left(number.GetLength() - 1) + CString(static_cast<wchar_t>(last + 1)) : number;
}
