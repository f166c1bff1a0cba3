// TAverageDim and TDivideDim: an interval of equal parts, divided or only labelled as such.
#include <algorithm>
#include <cmath>

#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/dimension/edit/equal_parts_dialogs.h"
#include "annotate/dimension/edit/interval_mark.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/point_editing.h"
#include "platform/kernel/services/picks.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

// Two interactive commands cut or relabel one interval of a dimension. TAverageDim asks for a
// count and lets Divide put new points on the interval, so the dimension gains intervals;
// TDivideDim leaves the geometry alone and writes a text built by EqualityLabel. Both go back to
// picking after each interval, keep the dimension open for read during the prompts, upgrade it
// only to write, and call AdjustTexts once the texts have changed.
static void Divide(TDbDimension2& dimension, int index, int count, const EqualPartsSettings& label) {
  const auto interval = dimension.IntervalCurve(index);
  dimension.SetSubText(index, L"");
  // The end moves by what AddSegment returns, so a point that is not added does not carry the loop
  // below past the parts. An interval of 3000 in 3 parts gets points at 1000 and 2000.
  int end = index + 1;
  for (int i = 1; i < count; i++) {
    TADSGePoint3d point;
    if (interval.Polar(interval.GetLength() * i / count, point, 1) == RTNORM)
      end += dimension.AddSegment(point);
  }
  // Read after the cutting, so it is the text of the first part and not of the whole interval. A
  // part that reads differently, say by rounding, is given this text, so that all parts look
  // equal.
  const CString first = dimension.GetText(index);
  for (int i = index; i < end; i++)
    if (label.byText)
      dimension.SetTextContent(i, label.text);
    else if (dimension.GetText(i) != first)
      dimension.SetTextContent(i, first);
  AdjustTexts(dimension);
}

void TAverageDim() {
  EqualPartsSettings label;
  for (;;) {
    TEntitySet picked, converted;
    TADSGePoint3d point;
    // acedInitGet holds for the next input call only, so the keyword is set again on each pass.
    acedInitGet(0, L"S");
    const int result =
        SelectEntity(L"\n请选择需要等分的尺寸区间或[设置(S)]<退出>: ", picked, point, Dimensions());
    if (result == RTKWORD) {
      const ModuleResources resources;
      CAverIntervalDlg dialog(MainFrame());
      // The settings live outside the loop and serve the later picks too; leaving the dialog
      // otherwise keeps the former ones.
      if (dialog.DoModal() == IDOK) label = dialog.Settings();
      continue;
    }
    if (result == RTNORM && IsLocked(picked)) continue;
    if (result != RTNORM || !TakeDimension(picked, converted, false)) return;
    const ObjectGuard<TDbDimension2> dimension(converted.Id(), AcDb::kForRead);
    const int index = dimension ? IntervalOnLine(*dimension, UcsToWcs(point)) : -1;
    if (index < 0) {
      acutPrintf(L"\n请正确选取尺寸区间!");
      continue;
    }
    constexpr int mostParts = 10000;
    int count = 0;
    if (acedGetInt(L"\n输入等分数<退出>:", &count) != RTNORM) return;
    // Zero or a negative count changes nothing and leads back to picking. A count of 1 adds no
    // points but still resets or labels the text.
    if (count > mostParts)
      acutPrintf(L"\n等分数不能大于%d!", mostParts);
    else if (count > 0 && dimension->upgradeOpen() == Acad::eOk)
      Divide(*dimension, index, count, label);
  }
}

// The measured number alone, where the style writes words around it.
static CString MeasuredNumber(const TDbDimension2& dimension, int index) {
  // With a suffix of "L=<>mm" the number starts at 2, so "L=3000mm" gives 3000. Without "<>" Find
  // returns -1, which becomes 0.
  const int before = std::max(dimension.GetLook().suffix.Find(L"<>"), 0);
  return dimension.GetMeasuredText(index).Mid(before).SpanIncluding(L"0123456789.");
}

// "1000X3=3000" of the text of an interval that shows 3000, or that is such a label already. A text that
// begins with words does not tell what was measured.
static CString EqualityLabel(const TDbDimension2& dimension, int index, int count,
                             const EqualityLabelSettings& settings) {
  CString total = dimension.GetText(index);
  // Labelling "1000X3=3000" again with 2 parts starts from 3000 and gives 1500X2=3000.
  if (const int sign = total.Find(L'='); sign >= 0) total = total.Mid(sign + 1);
  // Others write 12,5; "1200,2扇" goes on with words.
  CString withPoint = total;
  const bool hasComma = withPoint.Replace(L',', L'.') == 1 && IsDecimalNumber(withPoint);
  CString number = (hasComma ? withPoint : total).SpanIncluding(L"0123456789.");
  if (number.IsEmpty()) number = MeasuredNumber(dimension, index);
  // The count must be positive; TDivideDim asks until it is.
  const double part = _wtof(number) / count;
  const bool isWhole = std::fabs(part - std::round(part)) < 1e-9;
  CString label;
  // Decimals outside 0 to 3 leave the part out, and the label is just "X3=3000".
  if (const int decimals = settings.wholeNumbers && isWhole ? 0 : settings.decimals;
      decimals >= 0 && decimals <= 3) {
    // Totals in metres have more, though they may drop zeros; of those the part gets what it needs.
    const int point = number.Find(L'.'), its = point < 0 ? 0 : number.GetLength() - point - 1;
    // A total of 12.50 in 5 parts, with 1 decimal set and no more in the style, is first written
    // as 2.50; the loop then drops one zero to give 2.5. It runs at most once for each extra
    // decimal, so the zeros of a whole 1000 stay.
    const int most = std::max({decimals, its, dimension.GetLook().decimals});
    label = RoundedText(part, most);
    for (int i = most; i > decimals && label.Right(1) == L"0"; i--) label = label.Left(label.GetLength() - 1);
    label.TrimRight(L".");
    if (hasComma) label.Replace(L'.', L',');
  }
  const CString rest = Formatted(L"X%d=%s", count, total);
  return label + rest;
}

void TDivideDim() {
  for (;;) {
    TEntitySet picked, converted;
    TADSGePoint3d point;
    acedInitGet(0, L"S");
    const int result =
        SelectEntity(L"\n请选择需要等分的尺寸区间或[设置精度(S)]<退出>: ", picked, point, Dimensions());
    if (result == RTKWORD) {
      const ModuleResources resources;
      CEqualityLabelDlg(MainFrame()).DoModal();
      continue;
    }
    if (result == RTNORM && IsLocked(picked)) continue;
    if (result != RTNORM || !TakeDimension(picked, converted, false)) return;
    const ObjectGuard<TDbDimension2> dimension(converted.Id(), AcDb::kForRead);
    if (!dimension) return;
    // Unlike in TAverageDim, a pick on the text of an interval counts as well.
    const int index = IntervalAt(*dimension, UcsToWcs(point));
    if (index < 0) {
      acutPrintf(L"\n请正确选取尺寸区间!");
      continue;
    }
    // The mark lives to the end of the pass, and so through the prompt for the count.
    const auto mark = IntervalMark(*dimension, dimension->IntervalCurve(index));
    int count = 0;
    while (count <= 0) {
      if (acedGetInt(L"\n输入等分数<退出>:", &count) != RTNORM) return;
      if (count <= 0) acutPrintf(L"\n等分数不能为0!");
    }
    if (dimension->upgradeOpen() != Acad::eOk) continue;
    // The settings are read from the store here, which is how a choice made in the dialog arrives.
    dimension->SetTextContent(index, EqualityLabel(*dimension, index, count, EqualityLabelSettings()));
    AdjustTexts(*dimension);
  }
}
