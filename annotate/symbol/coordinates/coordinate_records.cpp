// Sorts coordinates by their numbers.
#include "annotate/symbol/coordinates/coordinate_records.h"

#include <algorithm>

#include "annotate/symbol/coordinates/label_number.h"
#include "platform/windows/base/rounded_text.h"

// Turns marks into table rows of text, then sorts, checks and prints them. A record's x is taken
// from the y of the mark's value and its y from the x, as x counts to the north here. Mixed
// records should pass LabelMixedAxes before AsText, which has only one pair of headings.
CoordinateRecord::CoordinateRecord(const TDbSymbCoord& mark)
    : number(mark.GetTextNumber()), isAB(mark.IsAB() != 0) {
  const auto format = [&mark](double value) { return RoundedText(value, mark.GetPrecNum()); };
  x = format(mark.GetValue().y);
  y = format(mark.GetValue().x);
}

namespace {
struct Key {
  int group;
  CString digits;  // without leading zeros
  wchar_t last = 0;
  // Without leading zeros the shorter string is the smaller number, so 9 comes before 10, and no
  // length of digits can overflow.
  bool operator<(const Key& other) const {
    if (group != other.group) return group < other.group;
    if (digits.GetLength() != other.digits.GetLength()) return digits.GetLength() < other.digits.GetLength();
    if (const int order = digits.Compare(other.digits)) return order < 0;
    return last < other.last;
  }
};
}  // namespace

// The enum's order is the order of the groups. P-012 gives the digits 12, and 12b goes by its b; a
// number of zeros only leaves no digits and comes first.
static Key KeyOf(const CString& number) {
  enum { kDigits, kSmallLetters, kCapitals, kOthers, kNone };
  if (number.IsEmpty()) return {kNone, L""};
  CString digits = GetTrailingDigits(number);
  if (!digits.IsEmpty()) return {kDigits, digits.TrimLeft(L"0")};
  const wchar_t last = number[number.GetLength() - 1];
  if (last >= L'a' && last <= L'z') return {kSmallLetters, L"", last};
  if (last >= L'A' && last <= L'Z') return {kCapitals, L"", last};
  return {kOthers, L""};
}

// Stable, so A2 and B2, whose keys are equal, keep their order.
void OrderCoordRecords(std::vector<CoordinateRecord>& records) {
  std::stable_sort(records.begin(), records.end(), [](const CoordinateRecord& a, const CoordinateRecord& b) {
    return KeyOf(a.number) < KeyOf(b.number);
  });
}

// Sorts a copy by text, which brings equal numbers together. 7 and 07 count as different here,
// though their keys are equal.
std::vector<CString> RepeatedNumbers(const std::vector<CoordinateRecord>& ordered) {
  std::vector<CString> numbers, repeated;
  for (const CoordinateRecord& record : ordered)
    if (!record.number.IsEmpty()) numbers.push_back(record.number);
  std::stable_sort(numbers.begin(), numbers.end());
  // Comparing with the last one found keeps a number borne three times from being listed twice.
  for (size_t i = 1; i < numbers.size(); i++)
    if (numbers[i] == numbers[i - 1] && (repeated.empty() || repeated.back() != numbers[i]))
      repeated.push_back(numbers[i]);
  return repeated;
}

static bool IsAB(const CoordinateRecord& record) {
  return record.isAB;
}

bool HaveHeadingsAB(const std::vector<CoordinateRecord>& records) {
  // all_of is true for an empty list, so that is ruled out first.
  return !records.empty() && std::all_of(records.begin(), records.end(), IsAB);
}

// Changes the texts in place; a second call on mixed records would put the letters there twice.
void LabelMixedAxes(std::vector<CoordinateRecord>& records) {
  if (HaveHeadingsAB(records) || std::none_of(records.begin(), records.end(), IsAB)) return;
  for (CoordinateRecord& record : records) {
    record.x = (record.isAB ? L"A=" : L"X=") + record.x;
    record.y = (record.isAB ? L"B=" : L"Y=") + record.y;
  }
}

CString AsText(const std::vector<CoordinateRecord>& records) {
  CString text = HaveHeadingsAB(records) ? L"编号\t\tA坐标\t\tB坐标\r\n" : L"编号\t\tX坐标\t\tY坐标\r\n";
  // 123.456 has 7 characters and needs two tabs to reach column 16; from 8 characters on one is
  // enough.
  constexpr int kTab = 8;
  for (const CoordinateRecord& record : records)
    text += record.number + L"\t\t" + record.x + (record.x.GetLength() >= kTab ? L"\t" : L"\t\t") + record.y +
            L"\r\n";
  return text;
}
