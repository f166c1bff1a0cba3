// Axis numbers and their successors.
#include "platform/kernel/entities/axis/axis_number.h"

#include <algorithm>
#include <string>

namespace {

constexpr wchar_t kLetters[] = L"ABCDEFGHJKLMNPQRSTUVWXY";

bool IsDigit(wchar_t c) {
  return c >= L'0' && c <= L'9';
}
bool IsLetter(wchar_t c) {
  return (c >= L'A' && c <= L'Z') || (c >= L'a' && c <= L'z');
}

// Digits that count up, one longer when they overflow; leading zeros stay.
std::wstring NextDigits(std::wstring digits) {
  for (size_t i = digits.size(); i-- > 0;) {
    // The carry ends at the first digit from the right that is not 9: 129 becomes 130. Past the
    // loop all digits were 9, so 99 becomes 100.
    if (digits[i] != L'9') return digits[i]++, digits;
    digits[i] = L'0';
  }
  return L"1" + digits;
}

// A place in the number it was cut from; it no longer fits once that string changes its length.
struct Item {
  size_t first, length;
};

std::vector<Item> Items(const std::wstring& number) {
  std::vector<Item> items;
  for (size_t i = 0; i < number.size(); i++) {
    // A digit behind a digit lengthens the last item, which exists because the earlier digit made
    // it. "A-12" gives "A" and "12"; other characters belong to no item.
    if (IsDigit(number[i]) && i > 0 && IsDigit(number[i - 1]))
      items.back().length++;
    else if (IsDigit(number[i]) || IsLetter(number[i]))
      items.push_back({i, 1});
  }
  return items;
}

// Advances one item. After Y comes A: the item before it in the same zone advances, or another A goes in
// front.
std::wstring Advance(std::wstring number, int index) {
  const auto items = Items(number);
  // The index must name an existing item, so callers deal with a number without items first.
  const Item item = items[index];
  if (IsDigit(number[item.first]))
    return number.replace(item.first, item.length, NextDigits(number.substr(item.first, item.length)));
  wchar_t& letter = number[item.first];
  const bool lower = letter >= L'a';
  // Letters are compared as capitals and written back in the case they had.
  const wchar_t upper = lower ? letter - L'a' + L'A' : letter;
  for (const wchar_t candidate : std::wstring(kLetters)) {
    if (candidate <= upper) continue;
    letter = lower ? candidate - L'A' + L'a' : candidate;
    return number;
  }
  letter = lower ? L'a' : L'A';
  // The carry passes on only between items that touch: "AY" becomes "BA", but in "A-Y" the hyphen
  // parts them and the result is "A-AA".
  const bool joined = index > 0 && items[index - 1].first + items[index - 1].length == item.first;
  if (joined) return Advance(number, index - 1);
  return number.insert(item.first, 1, lower ? L'a' : L'A');
}

std::wstring NextMain(const std::wstring& number, int rule) {
  const auto items = Items(number);
  if (items.empty()) return L"1";
  return Advance(number, rule ? 0 : static_cast<int>(items.size()) - 1);
}

// The part of a main number beside the "-" that stays while the other one counts.
CString ZoneOf(const CString& number, int rule) {
  const int hyphen = number.ReverseFind(L'-');
  const auto items = Items(number.Std());
  if (hyphen < 0 || items.empty()) return {};
  const Item counted = rule ? items.front() : items.back();
  // The hyphen stays with the right-hand part. For "1-3" the zone is "1" when the last item counts
  // and "-3" when the first does, so the two kinds differ as strings.
  return static_cast<int>(counted.first) < hyphen ? number.Mid(hyphen) : number.Left(hyphen);
}

}  // namespace

bool IsSubAxisNumber(const CString& number) {
  return number.Find(L'/') >= 0;
}

bool StandsBeforeFirst(const CString& number) {
  // The base begins behind the slash or the last hyphen, whichever comes later: in "1/A-02" at the
  // 0. A lone 0, as in "1/0", is no prefix, since nothing follows it.
  const int zone = std::max(number.Find(L'/'), number.ReverseFind(L'-')) + 1;
  return number.Find(L'/') >= 0 && number[zone] == L'0' && number.GetLength() > zone + 1;
}

int XAxisNoParser::GetNext(TWCString& next, int toMain) const {
  const int slash = number_.Find(L'/');
  if (slash < 0) {
    next = toMain ? CString(NextMain(number_.Std(), rule_)) : L"1/" + number_;
    return 1;
  }
  CString base = number_.Mid(slash + 1);
  if (!toMain) {
    // The count before the slash advances by its last item whatever the rule, so "1-1/A" becomes
    // "1-2/A".
    next = CString(NextMain(number_.Left(slash).Std(), 0)) + L"/" + base;
    return 1;
  }
  // The zone may stand before the count.
  if (base.Find(L'-') < 0) base = number_.Left(number_.Left(slash).ReverseFind(L'-') + 1) + base;
  const int zone = base.ReverseFind(L'-') + 1;
  if (StandsBeforeFirst(number_))
    next = base.Left(zone) + base.Mid(zone + 1);
  else
    next = CString(NextMain(base.Std(), rule_));
  return 1;
}

bool XAxisNoParser::GetRegion(CString& number) {
  const int zone = number.Find(L'-') + 1;
  number = L"/" + number.Left(zone) + L"0" + number.Mid(zone);
  return zone > 0;
}

void RenumberAxes(std::vector<CString>& numbers, const std::vector<bool>& subs, int from, int rule,
                  const CString& before, bool allZones) {
  const int count = static_cast<int>(numbers.size());
  CString last = before;
  // Set by a main number and kept for the sub numbers behind it, so they stay together with it.
  bool stays = false;
  for (int i = 0; i < count; i++) {
    if (numbers[i].IsEmpty()) continue;
    if (i >= from && !last.IsEmpty()) {
      TWCString next;
      XAxisNoParser(last, rule).GetNext(next, !subs[i]);
      if (!allZones && !subs[i]) stays = ZoneOf(numbers[i], rule) != ZoneOf(next, rule);
      // Here last is left alone, so the count resumes after a foreign zone: "1-3", "2-1", "1-7"
      // becomes "1-3", "2-1", "1-4".
      if (stays) continue;
      numbers[i] = next;
      if (subs[i] && StandsBeforeFirst(last)) {
        // Counts down to the first main number.
        int left = 1;
        // Counts this axis and the numbered sub axes up to the next main one. With two left behind
        // "3/02" they become "2/02" and "1/02".
        for (int k = i + 1; k < count && subs[k]; k++) left += !numbers[k].IsEmpty();
        numbers[i].Format(L"%d%s", left, next.Mid(next.Find(L'/')));
      }
    }
    last = numbers[i];
  }
}
