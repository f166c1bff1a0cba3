// Taking the texts of height marks apart, and joining them.
#include "annotate/symbol/elevation/floor_texts.h"

#include <regex>

#include "platform/windows/base/rounded_text.h"

// Turns the single string of a height mark into floors and back, and writes heights as text. The
// loop runs up to and including the end of the text, so "" gives one empty floor and "3.000$"
// gives two. A "&" at the very start of a floor belongs to its value and does not begin a note.
std::vector<FloorText> SplitFloors(const CString& text) {
  std::vector<FloorText> floors;
  for (int start = 0; start <= text.GetLength();) {
    const int found = text.Find(L'$', start), end = found < 0 ? text.GetLength() : found;
    const CString floor = text.Mid(start, end - start);
    const int note = floor.Find(L'&', 1);
    if (note < 0)
      floors.push_back({floor, L""});
    else
      floors.push_back({floor.Left(note), floor.Mid(note + 1)});
    start = end + 1;
  }
  return floors;
}

CString JoinFloors(const std::vector<FloorText>& floors, bool withEmpty) {
  CString text;
  for (size_t i = 0; i < floors.size(); i++) {
    const auto& [value, note] = floors[i];
    if (value.IsEmpty() && !withEmpty) continue;
    if (i > 0) text += L"$";
    text += value;
    if (!note.IsEmpty()) text += L"&" + note;
  }
  return text;
}

CString TypedHeight(const CString& text) {
  // Blanks go at the start, after anything but a digit, and before anything but a digit or sign;
  // $1 puts back the character in front. "H = 3" becomes "H=3", while "3.000 6.000" stays.
  static const std::wregex idleBlanks(L"(^|[^0-9 ]) +| +(?![0-9 ±+−–－-])");
  return std::regex_replace(text.Std(), idleBlanks, L"$1");
}

CString HeightText(double metres, bool threeDecimals) {
  return RoundedText(metres, threeDecimals ? 3 : 2);
}

CString MeasuredText(double metres) {
  return Formatted(L"%.5f", metres);
}
