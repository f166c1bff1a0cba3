// Sums over bays, and their sizes as texts.
#include "annotate/axis/grid/bays.h"

#include <cmath>

#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"

// Turns runs of equal bays into a total or into axis positions, and sizes into short texts.
// ShortLength builds a printf format and hands it to ShortNumber, which formats the value and then
// strips the zeros.
double TotalOf(const BayList& bays) {
  double total = 0;
  for (const auto& bay : bays) total += bay.size * bay.count;
  return total;
}

std::vector<double> AxisPositions(const BayList& bays) {
  std::vector<double> positions;
  double at = 0;
  // Bays 1*1000 and 2*3000 give 1000, 4000, 7000; a count of zero or less adds no axis.
  for (const auto& bay : bays)
    for (int i = 0; i < bay.count; i++) positions.push_back(at += bay.size);
  return positions;
}

bool IsSensible(const TCountAndSize& bay) {
  constexpr int mostBays = 10000;
  constexpr double longest = 1e9;
  // The count has only an upper limit here, and a size that is not a number fails the comparison.
  return bay.count <= mostBays && std::fabs(bay.size) <= longest;
}

std::vector<CString> UsualSpacings() {
  std::vector<CString> texts;
  for (const int spacing : {1500, 1800, 2100, 2400, 2700, 3000, 3300, 3600, 3900, 4200, 4500, 4800, 5400,
                            6000, 6600, 7500, 8000, 9000})
    texts.push_back(ShortLength(0, FromMillimetres(spacing)));
  return texts;
}

CString ShortNumber(const wchar_t* format, double value) {
  const CString text = Formatted(format, value);
  return WithoutLastZeros(text);
}

CString ShortLength(int decimals, double value) {
  // One decimal gives the format %.1f, and %.4f in a drawing made in metres.
  const CString format = Formatted(L"%%.%df", decimals + (DocGetCurMeterUnitDraw() ? 3 : 0));
  return ShortNumber(format, value);
}
