// Cuts areas into strips along their longest edge.
#include "platform/host/view/fill_strips.h"

#include <algorithm>

// Round outlines, which have many corners, need finer strips to look round.
static int StripsFor(size_t corners) {
  return corners > 12 ? 96 : 24;
}

// An arrow head: a triangle whose two long sides are equal is a line that widens from nothing.
static bool IsArrow(const std::vector<AcGePoint2d>& corners, FillStrip& strip) {
  if (corners.size() != 3) return false;
  for (int tip = 0; tip < 3; tip++) {
    const auto &a = corners[(tip + 1) % 3], &b = corners[(tip + 2) % 3];
    const double left = corners[tip].distanceTo(a), right = corners[tip].distanceTo(b);
    if (std::abs(left - right) > 1e-6 * (left + right)) continue;
    strip = {corners[tip], {(a.x + b.x) / 2, (a.y + b.y) / 2}, 0, a.distanceTo(b)};
    return true;
  }
  return false;
}

std::vector<FillStrip> StripsOf(const std::vector<AcGePoint2d>& outline) {
  std::vector<AcGePoint2d> corners;
  for (const auto& p : outline)
    if (corners.empty() || !corners.back().isEqualTo(p)) corners.push_back(p);
  if (corners.size() > 1 && corners.front().isEqualTo(corners.back())) corners.pop_back();
  if (corners.size() < 3) return {};
  FillStrip arrow;
  if (IsArrow(corners, arrow)) return {arrow};

  // In the frame of the longest edge the strips lie level.
  AcGeVector2d level;
  for (size_t i = 0; i < corners.size(); i++)
    if (const auto edge = corners[(i + 1) % corners.size()] - corners[i]; edge.length() > level.length())
      level = edge;
  level = level.normal();
  const auto upright = level.perpVector();
  const auto along = [&](const AcGePoint2d& p) { return p.x * level.x + p.y * level.y; };
  const auto across = [&](const AcGePoint2d& p) { return p.x * upright.x + p.y * upright.y; };
  double low = 1e300, high = -1e300;
  bool isRectangle = corners.size() == 4;
  for (size_t i = 0; i < corners.size(); i++) {
    low = std::min(low, across(corners[i]));
    high = std::max(high, across(corners[i]));
    const auto edge = corners[(i + 1) % corners.size()] - corners[i];
    const double inLevel = edge.dotProduct(level), inUpright = edge.dotProduct(upright);
    isRectangle &= std::min(std::abs(inLevel), std::abs(inUpright)) < 1e-6 * edge.length();
  }

  std::vector<FillStrip> strips;
  const int count = isRectangle ? 1 : StripsFor(corners.size());
  const double width = (high - low) / count;
  for (int i = 0; i < count; i++) {
    const double height = low + (i + 0.5) * width;
    std::vector<double> crossings;
    for (size_t k = 0; k < corners.size(); k++) {
      const auto &a = corners[k], &b = corners[(k + 1) % corners.size()];
      const double ha = across(a), hb = across(b);
      if ((ha <= height) != (hb <= height))
        crossings.push_back(along(a) + (along(b) - along(a)) * (height - ha) / (hb - ha));
    }
    std::sort(crossings.begin(), crossings.end());
    const auto at = [&](double x) { return AcGePoint2d() + level * x + upright * height; };
    for (size_t k = 0; k + 1 < crossings.size(); k += 2)
      strips.push_back({at(crossings[k]), at(crossings[k + 1]), width, width});
  }
  return strips;
}
