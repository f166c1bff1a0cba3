// Counts numbers by their last digits or letter.
#include "annotate/symbol/coordinates/label_number.h"

#include <algorithm>

#include "annotate/frame/increment.h"

// Counts numbers on by their end. A single step adds 1 to the trailing digits or moves the last
// letter on. The search for a free number first jumps past the highest digits taken with the same
// stem, then takes single steps until the result equals none of those taken.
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

CString NextLabelNumber(const CString& first, const std::vector<CString>& taken) {
  CString next = first;
  for (const CString& number : taken) {
    CString digits = GetTrailingDigits(number), reached = GetTrailingDigits(next);
    const CString stem = number.Left(number.GetLength() - digits.GetLength());
    // Only the same stem counts: for next A5 and number B7, B5 is not A5, so B7 is passed over.
    if (digits.IsEmpty() || reached.IsEmpty() || stem + reached != next) continue;
    // Without leading zeros the longer digits are the greater, and equal lengths compare as text.
    digits.TrimLeft(L"0"), reached.TrimLeft(L"0");
    const int longer = digits.GetLength() - reached.GetLength();
    if (longer > 0 || (longer == 0 && digits >= reached)) next = IncrementLabelNumber(number);
  }
  // Letters go on one by one; some signs cannot be counted.
  while (std::find(taken.begin(), taken.end(), next) != taken.end()) {
    const CString following = IncrementLabelNumber(next);
    // Without this a taken number that cannot be counted would loop forever; it is returned
    // although taken.
    if (following == next) break;
    next = following;
  }
  return next;
}
