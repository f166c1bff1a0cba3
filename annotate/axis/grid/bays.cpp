// Sums over bays.
#include "annotate/axis/grid/bays.h"

#include <cmath>

double TotalOf(const BayList& bays) {
  double total = 0;
  for (const auto& bay : bays) total += bay.size * bay.count;
  return total;
}

std::vector<double> AxisPositions(const BayList& bays) {
  std::vector<double> positions;
  double at = 0;
  for (const auto& bay : bays)
    for (int i = 0; i < bay.count; i++) positions.push_back(at += bay.size);
  return positions;
}

bool IsSensible(const TCountAndSize& bay) {
  constexpr int mostBays = 10000;
  constexpr double longest = 1e9;
  return bay.count <= mostBays && std::fabs(bay.size) <= longest;
}
