// Texts of the kernel.
#include "platform/kernel/services/wide_text.h"

#include <algorithm>
#include <cmath>
#include <cwctype>

#include "platform/host/editor/typed_values.h"
#include "platform/windows/base/code_page.h"

TWCString& TWCString::operator<<(int number) {
  return *this << std::to_wstring(number).c_str();
}

TWCString& TWCString::operator<<(double number) {
  // Infinity and not-a-number have no decimal form and are written as 0.
  return *this << ShortestText(std::isfinite(number) ? number : 0);
}

TAString::TAString(const wchar_t* wide) : text_(ToCodePage936(wide ? wide : L"")) {}

void TWCStringList::InsertAt(int index, const CString& text) {
  // An index below 0 inserts at the front, one past the end appends.
  texts_.insert(texts_.begin() + std::clamp(index, 0, Length()), text);
}

void TWCStringList::Remove(int index) {
  if (index >= 0 && index < Length()) texts_.erase(texts_.begin() + index);
}

void TWCStringList::Sort() {
  std::sort(texts_.begin(), texts_.end());
}

int TWCStringList::Index(const wchar_t* text, int exact) const {
  // Goes from the front, so of equal texts the lowest index is returned.
  for (int i = 0; i < Length(); i++)
    if ((exact ? texts_[i].Compare(text) : texts_[i].CompareNoCase(text)) == 0) return i;
  return -1;
}

CString WithoutLastZeros(CString number) {
  // The check for a point comes first, or "100" would lose its zeros. "3.00" turns into "3." and
  // then into "3".
  return number.Find(L'.') < 0 ? number : number.TrimRight(L"0").TrimRight(L".");
}

static bool IsDigit(wchar_t c) {
  return c >= L'0' && c <= L'9';
}

namespace VekExport {

int GetStringAtIndex(const wchar_t* text, int index, wchar_t* buffer, int size) {
  if (!buffer || size < 1) return 0;
  *buffer = 0;
  const auto isBlank = [](wchar_t c) { return c == L' ' || c == L'\t'; };
  // index counts down with each word found. For word 2 of "ab  cd", "ab" leaves 1 and "cd" reaches
  // 0 and is copied. Blanks at the end give an empty word, which is not counted.
  while (text && *text && index > 0) {
    while (isBlank(*text)) text++;
    const wchar_t* const start = text;
    while (*text && !isBlank(*text)) text++;
    if (text == start || --index > 0) continue;
    // A word longer than the buffer is cut to leave room for the closing zero, and still counts as
    // found.
    const size_t length = std::min<size_t>(text - start, size - 1);
    std::copy_n(start, length, buffer);
    buffer[length] = 0;
    return 1;
  }
  return 0;
}

bool IsDigital(const wchar_t* text) {
  if (!text || !*text) return false;
  return std::all_of(text, text + std::wcslen(text), IsDigit);
}

int UCmpLabel(const wchar_t* a, const wchar_t* b) {
  if (!a) a = L"";
  if (!b) b = L"";
  while (*a && *b) {
    if (IsDigit(*a) && IsDigit(*b)) {
      while (*a == L'0') a++;
      while (*b == L'0') b++;
      const wchar_t *aEnd = a, *bEnd = b;
      while (IsDigit(*aEnd)) aEnd++;
      while (IsDigit(*bEnd)) bEnd++;
      // With leading zeros gone, the longer run is the larger number, and runs of equal length are
      // decided by their first different digit. No number is computed, so the length of a run
      // cannot overflow anything. "007" and "7" count as equal.
      if (aEnd - a != bEnd - b) return aEnd - a < bEnd - b ? -1 : 1;
      for (; a != aEnd; a++, b++)
        if (*a != *b) return *a < *b ? -1 : 1;
    } else {
      const wint_t ca = std::towupper(*a++), cb = std::towupper(*b++);
      if (ca != cb) return ca < cb ? -1 : 1;
    }
  }
  // One text has ended: the one with characters left is the greater, so "C1" comes before "C1a".
  return *a ? 1 : *b ? -1 : 0;
}

wchar_t* StrNew(const wchar_t* text) {
  if (!text) text = L"";
  // The caller frees it with delete[]. Null gives an empty text, not null.
  auto* const copy = new wchar_t[std::wcslen(text) + 1];
  return std::wcscpy(copy, text);
}

}  // namespace VekExport

bool IsDecimalNumber(const wchar_t* text) {
  if (!text) return false;
  if (*text == L'+' || *text == L'-') text++;
  int digits = 0, points = 0;
  for (; *text; text++) {
    if (IsDigit(*text))
      digits++;
    else if (*text != L'.' || ++points > 1)
      return false;
  }
  // Counting digits rejects a lone sign or point, while ".5" and "5." pass.
  return digits > 0;
}

// The number at the text's start, which then moves on; false when there is none or it is no floor's.
static bool ReadNumber(const wchar_t*& text, int& number) {
  while (*text == L' ') text++;
  // The minus has to touch its digits: "-3" is read, "- 3" is not.
  const bool below = *text == L'-';
  if (below) text++;
  if (!IsDigit(*text)) return false;
  for (number = 0; IsDigit(*text); text++) {
    number = number * 10 + (*text - L'0');
    // Checked after every digit, so a long run stops at five digits and cannot overflow the int.
    if (number > 9999) return false;
  }
  if (below) number = -number;
  while (*text == L' ') text++;
  return true;
}

bool StrToIntList(const wchar_t* text, std::vector<int>& numbers) {
  numbers.clear();
  // Collected apart from the result, so a fault late in the text, as in "1,2,x", leaves the
  // caller's list empty and not half filled.
  std::vector<int> found;
  if (!text) return false;
  for (;;) {
    int first = 0;
    if (!ReadNumber(text, first)) return false;
    int last = first;
    // The first minus after a number means a range, a second one belongs to the number: "-3--1"
    // runs from -3 to -1. A range that falls, such as "5-2", is malformed.
    if (*text == L'-' && (!ReadNumber(++text, last) || last < first)) return false;
    // "-2-3" gives -2, -1, 1, 2, 3. A range that starts at 0 keeps it, as does a single "0".
    const bool hasCellars = first < 0 && last > 0;  // above the cellar comes storey 1
    for (int number = first; number <= last; number++)
      if (number != 0 || !hasCellars) found.push_back(number);
    if (!*text) break;
    // After a comma the loop wants another number, so "1," is malformed.
    if (*text++ != L',') return false;
  }
  numbers = found;
  return true;
}

const wchar_t* StlBTypeToPrint(int type) {
  static constexpr const wchar_t* kMarks[] = {L"^1",    L"^2",    L"^3",    L"^4",   L"%%134",
                                              L"%%135", L"%%136", L"%%137", L"%%139"};
  return type >= 0 && type < 9 ? kMarks[type] : L"";
}
