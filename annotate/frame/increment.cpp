// Counts labels up and down.
#include "annotate/frame/increment.h"

#include <algorithm>
#include <boost/multiprecision/cpp_int.hpp>
#include <string_view>

#include "platform/kernel/entities/text/text_search.h"

namespace {

using Digits = boost::multiprecision::cpp_int;

// Turns a decimal number into a whole count of its last place, with no limit on its length, adds
// there and writes the point back. IncrementText has SplitTextNumber cut the text into prefix,
// number and closing codes, passes the number to AddToNumber, and turns to StepCharacter for the
// last and then the first character when no number changed. CodesOf tells which characters belong
// to a code, so that counting does not damage one.
bool IsDigit(wchar_t c) {
  return c >= L'0' && c <= L'9';
}

int Decimals(const CString& number) {
  const int point = number.Find(L'.');
  return point < 0 ? 0 : number.GetLength() - point - 1;
}

Digits InUnits(const CString& number, int decimals) {
  Digits units = 0;
  for (const wchar_t c : number.Std())
    if (IsDigit(c)) units = units * 10 + (c - L'0');
  // Only scales up, so `decimals` must not be less than the number's own: "1.2" with 3 decimals is
  // 12, then 1200.
  for (int i = Decimals(number); i < decimals; i++) units *= 10;
  return number[0] == L'-' ? Digits(-units) : units;
}

CString Written(const Digits& units, int decimals, int width) {
  std::string digits = Digits(abs(units)).str();
  // Pads so that a digit is left before the point: 5 with 2 decimals becomes "005", then "0.05".
  digits.insert(0, std::max(std::max(decimals + 1, width) - static_cast<int>(digits.size()), 0), '0');
  if (decimals > 0) digits.insert(digits.size() - decimals, ".");
  return CString(units < 0 ? L"-" : L"") + CString(digits.c_str());
}

constexpr std::wstring_view numerals[] = {L"一二三四五六七八九十", L"壹贰叁肆伍陆柒捌玖拾", L"ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩⅪⅫ"};
constexpr std::wstring_view letters[] = {L"abcdefghijklmnopqrstuvwxyz", L"ABCDEFGHIJKLMNOPQRSTUVWXYZ"};

template <size_t Count>
bool StepCharacter(CString& text, int at, const std::wstring_view (&rows)[Count], long long change) {
  for (const std::wstring_view row : rows) {
    const size_t place = row.find(text[at]);
    if (place == row.npos) continue;
    // The remainder keeps the sign of the dividend: 一 down 15 gives -15 % 10 = -5, which the next
    // line lifts to 5, 六.
    const long long length = row.size(), next = (static_cast<long long>(place) + change) % length;
    text.SetAt(at, row[next < 0 ? next + length : next]);
    return true;
  }
  return false;
}

}  // namespace

CString AddToNumber(const CString& number, const CString& change) {
  const int decimals = std::max(Decimals(number), Decimals(change));
  // Digits before the point only. "05.5" has 2, so the sum is padded to 2 + 1 digits: 56, "056",
  // "05.6".
  const int whole = number.SpanIncluding(L"0123456789").GetLength();
  const bool padded = number[0] == L'0' && whole > 1;
  return Written(InUnits(number, decimals) + InUnits(change, decimals), decimals,
                 padded ? whole + decimals : 0);
}

TextNumber SplitTextNumber(const CString& text) {
  const std::vector<int> codes = CodesOf(text);
  int end = text.GetLength();
  while (end > 1 && codes[end - 1] == end - 2 && !IsDigit(text[end - 1])) end -= 2;

  // A digit inside a code does not count: of "%%1309" only the 9 is a number.
  const auto isDigit = [&](int at) { return at >= 0 && IsDigit(text[at]) && codes[at] < 0; };
  int start = end;
  // One point at most, and only between digits: "1.2.3" yields "2.3", while "12." yields no
  // number.
  bool hasPoint = false;
  while (true) {
    if (isDigit(start - 1)) {
      start--;
    } else if (!hasPoint && start < end && isDigit(start - 2) && text[start - 1] == L'.') {
      hasPoint = true;
      start--;
    } else {
      break;
    }
  }
  // "m^2" means a square to whoever typed it, not a grade of steel.
  if (start == end && end > 1 && text[end - 2] == L'^' && IsDigit(text[end - 1])) start--;
  return {text.Left(start), text.Mid(start, end - start), text.Mid(end)};
}

CString IncrementText(const CString& text, int step, bool up, bool withNumerals) {
  const long long change = up ? step : -static_cast<long long>(step);
  const TextNumber parts = SplitTextNumber(text);
  if (!parts.number.IsEmpty()) {
    const int decimals = Decimals(parts.number);
    CString number = AddToNumber(parts.number, Written(change, decimals, 0));
    // Below zero the number is taken from itself, which keeps its form: "0.05" down 7 ends at
    // "0.00".
    if (number[0] == L'-') number = AddToNumber(parts.number, L"-" + parts.number);
    if (number != parts.number) return parts.prefix + number + parts.suffix;
  }
  CString result = text;
  const int last = text.GetLength() - parts.suffix.GetLength() - 1;
  if (last < 0) return result;
  const bool inCode = CodesOf(text)[last] >= 0;
  if (!inCode && withNumerals && StepCharacter(result, last, numerals, change)) return result;
  if (!inCode && StepCharacter(result, last, letters, change)) return result;
  StepCharacter(result, 0, letters, change);
  return result;
}
