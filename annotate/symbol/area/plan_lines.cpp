// Finds lines by their boxes, then by their place in the strip.
#include "annotate/symbol/area/plan_lines.h"

#include <algorithm>

#include "platform/host/finding/hit_tests.h"

// Keeps curves, each with an owner number, and answers what lies in or near a strip. Add files the
// box of each curve in a spatial index with its place in lines_; In picks candidates by box, and
// the other queries narrow these down, but for OwnersIn. In and Near hand out pointers into
// lines_, so a later Add may leave them dangling.
void PlanLines::Add(const std::vector<PlanCurve>& curves, size_t owner) {
  for (const PlanCurve& curve : curves) {
    const auto [low, high] = curve.Box();
    boxes_.insert({Box{{low.x, low.y}, {high.x, high.y}}, lines_.size()});
    lines_.push_back({curve, owner});
  }
}

// The box is upright: round a slanted strip it also takes in lines that miss the strip.
std::vector<const PlanLines::Line*> PlanLines::In(const Strip& strip) const {
  AcDbExtents box;
  for (const AcGePoint3d& corner : strip.Corners()) box.addPoint(corner);
  const auto isNear = boost::geometry::index::intersects(
      Box{{box.minPoint().x, box.minPoint().y}, {box.maxPoint().x, box.maxPoint().y}});
  std::vector<const Line*> found;
  for (auto it = boxes_.qbegin(isNear); it != boxes_.qend(); ++it) found.push_back(&lines_[it->second]);
  return found;
}

// By boxes alone, so an owner may be named whose line misses the strip.
std::set<size_t> PlanLines::OwnersIn(const Strip& strip) const {
  std::set<size_t> owners;
  for (const Line* line : In(strip)) owners.insert(line->owner);
  return owners;
}

std::vector<const PlanCurve*> PlanLines::Near(const AcGePoint3d& place, size_t owner) const {
  const double touch = 0.01 * metre_;
  std::vector<const PlanCurve*> found;
  for (const Line* line : In(Strip{place, {1, 0}, 0, 0, 0}.Grown(touch, touch)))
    if (line->owner == owner && PlanDistance(line->curve.NearestTo(place), place) < touch)
      found.push_back(&line->curve);
  return found;
}

std::vector<std::pair<double, double>> PlanLines::Touched(const Strip& strip, size_t owner) const {
  const Region region(strip.Corners());
  std::vector<std::pair<double, double>> stretches, joined;
  for (const Line* line : In(strip)) {
    if (line->owner != owner) continue;
    for (const auto& [from, to] : region.PartsWithin(line->curve))
      stretches.push_back(
          std::minmax({strip.WayOf(line->curve.PointAt(from)), strip.WayOf(line->curve.PointAt(to))}));
  }
  // Each stretch is compared with the last joined one only, which needs this order. With metre_
  // 1000, 0 to 400 and 405 to 900 become one; 915 starts another.
  std::sort(stretches.begin(), stretches.end());
  for (const auto& stretch : stretches)
    if (joined.empty() || stretch.first > joined.back().second + 0.01 * metre_)
      joined.push_back(stretch);
    else
      joined.back().second = std::max(joined.back().second, stretch.second);
  return joined;
}

// Ends are not clipped: first may be negative, and last beyond the strip's length.
std::vector<PlanLines::Along> PlanLines::LinesAlong(const Strip& strip, const Test& test) const {
  std::vector<Along> found;
  for (const Line* line : In(strip)) {
    const auto [low, high] = std::minmax({strip.AcrossOf(line->curve.from), strip.AcrossOf(line->curve.to)});
    const auto [first, last] = std::minmax({strip.WayOf(line->curve.from), strip.WayOf(line->curve.to)});
    const bool isAlong = line->curve.sweep == 0 && high - low < 0.01 * metre_ && last - first > 0.02 * metre_;
    if (isAlong && low >= strip.low && high <= strip.high && first <= strip.length && last >= 0 &&
        test(line->owner))
      found.push_back({first, last, (low + high) / 2, line->owner});
  }
  std::sort(found.begin(), found.end(), [](const Along& a, const Along& b) { return a.first < b.first; });
  return found;
}

double PlanLines::FilledLength(const Strip& strip, const Test& test) const {
  const double joint = 0.1 * metre_;  // frames and posts
  double filled = 0, before = 0;
  do {
    before = filled;
    const Strip ahead{strip.At(before - joint, 0), strip.along, 2 * joint, strip.low, strip.high};
    // line.last counts from the start of ahead, hence the shift. With metre_ 1000 and lines from 0
    // to 500 and 580 to 900, the first round gives 500, the second looks from 400 to 600 and gives
    // 500 + 500 - 100 = 900, the third gains nothing and ends the loop.
    for (const Along& line : LinesAlong(ahead, test)) filled = std::max(filled, line.last + before - joint);
  } while (filled > before + 0.001 * metre_);
  return filled;
}
