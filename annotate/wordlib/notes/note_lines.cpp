// Numbering and moving note lines.
#include "annotate/wordlib/notes/note_lines.h"

#include <algorithm>

enum Numbering {
  kDigits,
  kInBrackets,
  kWithBracket,
  kCircled,
  kChinese,
  kChineseInBrackets,
  kCapitals,
  kSmallLetters,
  kNone
};

static CString ChineseNumber(int number) {
  const wchar_t* const digits = L"一二三四五六七八九";
  CString text = number < 10 ? L"" : number < 20 ? L"十" : L"二十";
  if (number % 10) text += digits[number % 10 - 1];
  return text;
}

CString NumberOfLine(int numbering, int index) {
  CString number;
  const auto sign = [&](wchar_t first, int count, const wchar_t* behind) {
    return index < count ? CString(std::wstring(1, static_cast<wchar_t>(first + index))) + behind : CString();
  };
  switch (numbering) {
    case kDigits:
      number.Format(L"%d.", index + 1);
      return number;
    case kInBrackets:
      number.Format(L"(%d).", index + 1);
      return number;
    case kWithBracket:
      number.Format(L"%d).", index + 1);
      return number;
    case kCircled:
      return sign(L'①', 10, L".");
    case kChinese:
      return index < 20 ? ChineseNumber(index + 1) + L"、" : CString();
    case kChineseInBrackets:
      return sign(L'㈠', 10, L"、");
    case kCapitals:
      return sign(L'A', 26, L".");
    case kSmallLetters:
      return sign(L'a', 26, L".");
    default:
      return number;
  }
}

static const wchar_t* PadOfLine(int numbering, int index) {
  if (numbering == kChinese || numbering == kChineseInBrackets) return index < 10 ? L"  " : L" ";
  return numbering <= kWithBracket && index >= 9 ? L"" : L" ";
}

CString ComposeNote(const CString& title, const NoteLines& lines, int numbering) {
  CString note;
  if (title != kNoTitle) note = title + L"\r\n";
  for (int i = 0; i < static_cast<int>(lines.size()); i++)
    note += PadOfLine(numbering, i) + NumberOfLine(numbering, i) + lines[i] + L"\r\n";
  return note;
}

void AddTypedLine(NoteLines& lines, CString typed) {
  typed.TrimRight();
  const bool isThere =
      std::any_of(lines.begin(), lines.end(), [&](CString line) { return line.TrimRight() == typed; });
  if (!typed.IsEmpty() && !isThere) lines.push_back(typed);
}

LineSelection InsertLines(NoteLines& lines, const LineSelection& selected, const CString& text, bool behind) {
  LineSelection added;
  for (const int index : selected) {
    added.push_back(index + static_cast<int>(added.size()) + behind);
    lines.insert(lines.begin() + added.back(), text);
  }
  if (selected.empty()) {
    lines.push_back(text);
    added = {static_cast<int>(lines.size()) - 1};
  }
  return added;
}

LineSelection DeleteLines(NoteLines& lines, const LineSelection& selected) {
  LineSelection above;
  int gone = 0;
  for (const int index : selected) {
    lines.erase(lines.begin() + index - gone);
    const int before = index - gone++ - 1;
    if (before >= 0 && (above.empty() || above.back() != before)) above.push_back(before);
  }
  return above;
}

LineSelection MoveLines(NoteLines& lines, const LineSelection& selected, bool up) {
  LineSelection moved = selected;
  if (!up) std::reverse(moved.begin(), moved.end());
  const int step = up ? -1 : 1;
  int stop = up ? -1 : static_cast<int>(lines.size());  // no line goes there
  for (int& index : moved) {
    if (index + step != stop) {
      std::swap(lines[index], lines[index + step]);
      index += step;
    }
    stop = index;
  }
  std::sort(moved.begin(), moved.end());
  return moved;
}
