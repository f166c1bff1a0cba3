// TSumCellDigit and TTotalCellDigit: the numbers in cells are added up, or multiplied.
#include <algorithm>
#include <cmath>
#include <cwctype>
#include <optional>
#include <regex>

#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"
#include "platform/windows/window/messages.h"

namespace {

bool multiplies = false;  // TTotalCellDigit, until the user chooses otherwise

struct Words {
  const wchar_t *first, *next, *corner, *result, *report;
};
constexpr Words kSum = {L"\n请点取需累加的单元格(同时按ctrl键可点选单元格)或[切换为求积(Q)]<退出>:",
                        L"\n请点取需累加的单元格(同时按ctrl键可点选单元格)<退出>:",
                        L"\n请点取需累加的单元格:", L"\n请点取存放累加结果的单元格<退出>:",
                        L"\n单元累加结果是:"};
constexpr Words kProduct = {L"\n请点取需求积的单元格(同时按ctrl键可点选单元格)或[切换为求和(Q)]<退出>:",
                            L"\n请点取需求积的单元格(同时按ctrl键可点选单元格)<退出>:",
                            L"\n请点取需求积的单元格:", L"\n请点取存放相乘结果的单元格<退出>:",
                            L"\n单元相乘结果是:"};

CString FirstNumber(const CString& text) {
  const wchar_t digits[] = L"0123456789";
  int begin = text.FindOneOf(digits);
  if (begin < 0) return L"";
  int end = begin + text.Mid(begin).SpanIncluding(digits).GetLength();
  if (text[end] == L'.')
    if (const int decimals = text.Mid(end + 1).SpanIncluding(digits).GetLength()) end += 1 + decimals;
  if (begin > 0 && text[begin - 1] == L'-') begin--;
  return text.Mid(begin, end - begin);
}

// "12", "12.50m²", and the volume "6.9X3" of three storeys. Not "3 x 2", the size "900X2100", nor the heading
// "1.说明".
std::optional<double> QuantityOf(CString text) {
  text.Trim();
  if (IsDecimalNumber(text)) return _wtof(text);
  const CString number = FirstNumber(text);
  if (number.IsEmpty() || text.Find(number) != 0) return {};
  const CString rest = text.Mid(number.GetLength()).TrimLeft();
  if (rest[0] == L'X' && rest.GetLength() > 1 && FirstNumber(rest) == rest.Mid(1)) {
    const double times = _wtof(rest.Mid(1));
    const bool isSize = times >= 1000 || (times >= 100 && _wtof(number) >= 100);
    return isSize ? std::nullopt : std::optional(_wtof(number) * times);
  }
  if (rest.FindOneOf(L"0123456789") >= 0 || CString(L".、:：)）-~～/").Find(rest[0]) >= 0) return {};
  return _wtof(number);
}

// Without commas between thousands and raised signs: "1,204.50m^U2^U" is 1204.50m, and so is "1204.50m2".
// Full width becomes half, and the minus of documents a hyphen.
CString Simplified(CString text) {
  for (int i = 0; i < text.GetLength(); i++) text.SetAt(i, text[i] == L'−' ? L'-' : HalfWidth(text[i]));
  const auto hasDigits = [&](int from, int count) {
    return text.Mid(from, count).SpanIncluding(L"0123456789").GetLength() == count;
  };
  for (int at = 0; (at = text.Find(L',', at)) >= 0; at++)
    if (at > 0 && hasDigits(at - 1, 1) && hasDigits(at + 1, 3) && !hasDigits(at + 1, 4)) text.Delete(at--);
  for (int at; (at = text.Find(L"^U")) >= 0;) {
    const int end = text.Find(L"^U", at + 2);
    text.Delete(at, end < 0 ? 2 : end + 2 - at);
  }
  for (const wchar_t* const power : {L"m2", L"m3"})
    for (int at = 0; (at = text.Find(power, at)) >= 0; at++)
      if (!hasDigits(at + 2, 1)) text.Delete(at + 1);
  return text;
}

// "3.6×(4+0.2)", and so are "3.6m×4.2m" and "3.14×2²": numbers with signs between them.
bool IsCalculation(const CString& text) {
  return text.SpanIncluding(L"0123456789.+-*/xX×·÷%()[] m²³") == text && text.FindOneOf(L"+-*/xX×·÷") >= 0;
}

// Whether a word behind the last "/" is a unit, as in "3000m²/30m²/辆=100辆" and "100m³/50m³/h=2h", and not
// the name of another quantity, as in "N=5.5kW/380V/n=1450r/min". others: the rest of the cell.
bool IsUnit(const CString& word, const CString& others) {
  if (word[0] >= L'一') return true;
  for (int at = 0; (at = others.Find(word, at + 1)) > 0;)
    if (CString(L"0123456789/ ").Find(others[at - 1]) >= 0 && !std::iswalpha(others[at + word.GetLength()]))
      return true;
  return false;
}

// A factor, perhaps with its unit, stands right before the last "=", as in "Pe=10kW×3 = 30kW" and
// "S=100m²/4户=25m²". Another quantity begins in "Pe=30kW,Kx=0.8" and "N=15kW×2(1用1备)n=2900r/min".
bool EndsInFactor(CString text, const CString& result) {
  if (text.FindOneOf(L",;、\r\n") >= 0) return false;
  while (text.Replace(L"  ", L" ") > 0) continue;
  static const std::wregex idleBlanks(L" ?([-+*/X×·÷]) ?(?=[0-9])| $");  // beside signs and at the end
  const std::wstring joined = std::regex_replace(text.Std(), idleBlanks, L"$1");
  const CString end = joined.substr(joined.find_last_of(L" ()[]{}【】〔〕:。|") + 1);
  const int stroke = end.ReverseFind(L'/');
  // Behind names there may be a blank: "N=5.5kW/380V/转速 = 1450r/min".
  const bool isUnit = text.Right(1) != L" " && IsUnit(end.Mid(stroke + 1), end.Left(stroke) + result);
  const int firstDivisor = isUnit ? 0 : stroke;
  for (int at = 1; at < end.GetLength(); at++)
    if (std::iswdigit(end[at]) && CString(at > firstDivisor ? L"*/X×·÷+" : L"*X×·÷+").Find(end[at - 1]) >= 0)
      return true;
  return false;
}

// "3套(见J-02)" is 3套, "12(5+7)" is 12. "1200(900)" has two values, and in "24=2(5+7)" and "3X2.5(SC20)" the
// bracket belongs to what stands before it.
CString WithoutRemark(CString text) {
  text.TrimRight();
  if (text.Right(1) != L")") return text;
  const int bracket = text.ReverseFind(L'(');
  const CString before = text.Left(bracket).TrimRight(L"( "), remark = text.Mid(bracket + 1).TrimRight(L") "),
                number = CString(before).TrimRight(L" .+-*/xX×·÷=");
  if (number.IsEmpty()) return text;
  if (!std::iswdigit(number[number.GetLength() - 1])) return before;
  const int equals = before.Find(L'=');
  const bool isBehindValue = equals < 0 ? before == number && IsDecimalNumber(before)
                                        : !IsDecimalNumber(before.Left(equals)) && !IsCalculation(remark);
  return isBehindValue && !IsDecimalNumber(remark) ? before : text;
}

// What a cell adds to a total; nothing: it shows no number. Of "3+4=7" and "2层=350m²" what stands behind
// "=", of "12=a" what stands before, else the first number there. Of "S=a×b=3.6×4.2=15.12m²" the last.
std::optional<double> NumberIn(const TGridCell& cell) {
  if (cell.IsBlock()) return {};
  const CString text = WithoutRemark(Simplified(cell.GetText()));
  int equals = text.Find(L'=');
  if (equals < 0) return QuantityOf(text);
  const int last = text.ReverseFind(L'=');
  const CString between = text.Mid(equals, last - equals);
  const int digit = between.FindOneOf(L"0123456789");
  if (digit > 0 && (IsCalculation(between.Mid(digit)) || EndsInFactor(between, text.Mid(last + 1))))
    equals = last;
  if (const auto behind = QuantityOf(text.Mid(equals + 1))) return behind;
  if (const auto before = QuantityOf(text.Left(equals))) return before;
  const CString first = FirstNumber(text);
  return first.IsEmpty() ? std::nullopt : std::optional(_wtof(first));
}

void AskForResultCell(TSheetEdJig& jig, AcDbObjectId id, const wchar_t* prompt, const CString& result) {
  jig.m_kept.clear();
  if (jig.Pick(TSheetEdJig::kCell, prompt) != RTNORM) return;
  const ObjectGuard<TDbSheet> table(id, AcDb::kForWrite);
  int row = 0, column = 0;
  if (table && table->HitTestOnCell(jig.GetPickPoint(), row, column)) WriteCell(*table, row, column, result);
}

// Picks cells one by one with Ctrl, else by two corners, until Enter. False: given up.
class CellCollecting {
 public:
  CellCollecting(TSheetEdJig& jig, const Words& words) : jig_(jig), words_(words) {}

  bool Run(bool single) {
    const AcDbObjectId id = jig_.GetTable();
    if (single) Add(jig_.GetFirstPoint());
    for (;;) {
      jig_.SetTable(id);
      const int answer =
          single ? jig_.Pick(TSheetEdJig::kCell, words_.next) : jig_.Pick(TSheetEdJig::kCells, words_.corner);
      const bool isCtrl = VekExport::IsKeyPressed(VK_CONTROL);
      jig_.SetTable(id);
      if (answer != RTNORM) return answer != RTCAN;
      if (!single) {
        Add(jig_.GetPickPoint());
        single = true;
      } else {
        jig_.SetFirstPoint(jig_.GetPickPoint());
        single = isCtrl;
        if (isCtrl) Add(jig_.GetPickPoint());
      }
    }
  }

 private:
  void Add(const TADSGePoint3d& corner) {
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForRead);
    if (!table) return;
    for (const CellRange& cell : SingleCells(*table, CellsBetween(*table, jig_.GetFirstPoint(), corner)))
      if (std::find(jig_.m_kept.begin(), jig_.m_kept.end(), cell) == jig_.m_kept.end())
        jig_.m_kept.push_back(cell);
  }

  TSheetEdJig& jig_;
  const Words& words_;
};

// To eight places, and fourteen digits in all: what lies below comes from adding up, not from the cells.
CString TotalOf(const TDbSheet& table, const std::vector<CellRange>& cells, bool multiplied) {
  double total = multiplied && !cells.empty() ? 1 : 0;
  for (const CellRange& cell : cells) {
    const auto number = NumberIn(*table(cell.firstRow, cell.firstColumn));
    if (number) total = multiplied ? total * *number : total + *number;
  }
  const int whole = total == 0 ? 0 : static_cast<int>(std::log10(std::fabs(total))) + 1;
  return WithoutLastZeros(RoundedText(total, std::clamp(14 - whole, 0, 8)));
}

}  // namespace

void TSumCellDigit() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (!jig.PickCells(L"\n点取第一个需累加的单元格: ", L"\n点取最后一个需累加的单元格: ")) return;
  const AcDbObjectId id = jig.GetTable();
  CString result = L"0";
  if (const ObjectGuard<TDbSheet> table(id, AcDb::kForRead); table)
    result = TotalOf(*table, SingleCells(*table, jig.GetCellRange(*table)), false);
  acutPrintf(L"\n单元累加结果是:%s", result);
  AskForResultCell(jig, id, L"\n点取存放累加结果的单元格<退出>:", result);
}

void TTotalCellDigit() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  int answer;
  while ((answer = jig.PickFirstPoint((multiplies ? kProduct : kSum).first, L"Q")) == RTKWORD)
    multiplies = !multiplies;
  const bool isCtrl = VekExport::IsKeyPressed(VK_CONTROL);
  const AcDbObjectId id = jig.GetTable();
  if (answer != RTNORM || id.isNull()) return;
  const Words& words = multiplies ? kProduct : kSum;
  if (!CellCollecting(jig, words).Run(isCtrl)) return;
  CString result;
  if (const ObjectGuard<TDbSheet> table(id, AcDb::kForRead); table)
    result = TotalOf(*table, jig.m_kept, multiplies);
  else
    return;
  acutPrintf(L"%s%s", words.report, result);
  AskForResultCell(jig, id, words.result, result);
}
