// The widest gap tells where a group of ranges begins.
#include "annotate/frame/angle_ranges.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/kernel/services/options.h"

constexpr double kTurn = 2 * std::numbers::pi;

AngleRange SpanOf(std::vector<AngleRange> ranges) {
  if (ranges.empty()) return {0, 0};
  for (auto& range : ranges) range.from -= kTurn * std::floor(range.from / kTurn);
  std::sort(ranges.begin(), ranges.end(),
            [](const AngleRange& a, const AngleRange& b) { return a.from < b.from; });
  // The first round tells how far ranges reach across 0, the second one measures.
  double reach = 0, widest = 0, begin = ranges[0].from;
  for (const double round : {0.0, kTurn})
    for (const auto& range : ranges) {
      const double gap = range.from + round - reach;
      if (round > 0 && gap > widest) widest = gap, begin = range.from;
      reach = std::max(reach, range.from + round + range.sweep);
    }
  if (widest < VekGeLib::_angSnap) return {begin, kTurn};
  return {begin, kTurn - widest};
}

std::optional<AngleRange> Unite(const AngleRange& a, const AngleRange& b) {
  const double tolerance = VekGeLib::_angSnap;
  // From the start of `first` counter-clockwise to that of the other.
  const auto joined = [&](const AngleRange& first, const AngleRange& other) -> std::optional<AngleRange> {
    double begin = other.from - first.from;
    begin -= kTurn * std::floor((begin + tolerance) / kTurn);
    if (begin > first.sweep + tolerance) return {};
    const double end = begin + other.sweep;
    if (end <= first.sweep + tolerance) return first;
    if (end > kTurn - tolerance) return {};
    return AngleRange{first.from, end};
  };
  const auto ahead = joined(a, b);
  return ahead ? ahead : joined(b, a);
}
