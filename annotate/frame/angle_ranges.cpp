// The widest gap tells where a group of ranges begins.
#include "annotate/frame/angle_ranges.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/kernel/services/options.h"

AngleRange SpanOf(std::vector<AngleRange> ranges) {
  constexpr double turn = 2 * std::numbers::pi;
  if (ranges.empty()) return {0, 0};
  for (auto& range : ranges) range.from -= turn * std::floor(range.from / turn);
  std::sort(ranges.begin(), ranges.end(),
            [](const AngleRange& a, const AngleRange& b) { return a.from < b.from; });
  // The first round tells how far ranges reach across 0, the second one measures.
  double reach = 0, widest = 0, begin = ranges[0].from;
  for (const double round : {0.0, turn})
    for (const auto& range : ranges) {
      const double gap = range.from + round - reach;
      if (round > 0 && gap > widest) widest = gap, begin = range.from;
      reach = std::max(reach, range.from + round + range.sweep);
    }
  if (widest < VekGeLib::_angSnap) return {begin, turn};
  return {begin, turn - widest};
}
