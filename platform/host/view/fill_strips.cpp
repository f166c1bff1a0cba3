// Cuts areas into strips along their longest edge.
#include "platform/host/view/fill_strips.h"

#include <algorithm>
#include <cmath>

namespace {

struct Edge {
  AcGePoint2d from, to;
};

// Outlines whose boxes meet: an area with its islands.
struct Piece {
  explicit Piece(std::vector<AcGePoint3d> outline) {
    for (const auto& corner : outline) box.addPoint(corner);
    outlines.push_back(std::move(outline));
  }
  bool Meets(const Piece& other) const {
    const auto &low = box.minPoint(), &high = box.maxPoint(), &otherLow = other.box.minPoint(),
               &otherHigh = other.box.maxPoint();
    return otherLow.x <= high.x && otherLow.y <= high.y && otherHigh.x >= low.x && otherHigh.y >= low.y;
  }
  void Join(Piece& other) {
    box.addExt(other.box);
    // The longer list takes in the shorter one, which keeps the moving cheap when thousands of
    // islands gather in one piece. Swapping changes only the order of the outlines, and Cut pools
    // their sides.
    if (other.outlines.size() > outlines.size()) outlines.swap(other.outlines);
    std::move(other.outlines.begin(), other.outlines.end(), std::back_inserter(outlines));
  }
  AcDbExtents box;
  std::vector<std::vector<AcGePoint3d>> outlines;
};

// Outlines that may lie in each other must be cut together, because CutBetween finds islands by
// counting crossings; cut alone, an island would be filled. Those already gathered whose boxes
// meet the new outline are moved to the end, joined with it and erased.
std::vector<Piece> PiecesOf(const DrawnPath& area) {
  std::vector<Piece> pieces;
  for (const auto& outline : OutlinesIn(area)) {
    Piece joined(Flatten(outline, 0.01));
    const auto met = std::partition(pieces.begin(), pieces.end(),
                                    [&joined](const Piece& piece) { return !piece.Meets(joined); });
    for (auto piece = met; piece != pieces.end(); ++piece) joined.Join(*piece);
    pieces.erase(met, pieces.end());
    pieces.push_back(std::move(joined));
  }
  return pieces;
}

std::vector<Edge> SidesOf(const Piece& piece) {
  std::vector<Edge> sides;
  for (const auto& corners : piece.outlines)
    for (size_t i = 0; i < corners.size(); i++) {
      const auto &a = corners[i], &b = corners[(i + 1) % corners.size()];
      const Edge side{{a.x, a.y}, {b.x, b.y}};
      if (!side.from.isEqualTo(side.to)) sides.push_back(side);
    }
  return sides;
}

// An arrow head: a triangle whose two long sides are equal is a line that widens from nothing.
bool IsArrow(const std::vector<Edge>& sides, FillStrip& strip) {
  if (sides.size() != 3) return false;
  for (int tip = 0; tip < 3; tip++) {
    const auto &corner = sides[tip].from, &a = sides[(tip + 1) % 3].from, &b = sides[(tip + 2) % 3].from;
    const double left = corner.distanceTo(a), right = corner.distanceTo(b);
    if (std::abs(left - right) > 1e-6 * (left + right)) continue;
    // From the tip to the middle of the opposite side: (0,0), (2,9), (-2,9) gives a line from
    // (0,0) to (0,9) that widens from 0 to 4.
    strip = {corner, {(a.x + b.x) / 2, (a.y + b.y) / 2}, 0, a.distanceTo(b)};
    return true;
  }
  return false;
}

// Strips from one height to the next, through which all these sides run: a single layer where they are
// upright, else as wide as the finest.
void CutBetween(double bottom, double top, const std::vector<Edge>& sides, double finest, double tiny,
                std::vector<FillStrip>& strips) {
  const bool isSlanting = std::any_of(
      sides.begin(), sides.end(), [&](const Edge& side) { return std::abs(side.from.x - side.to.x) > tiny; });
  const int count = isSlanting ? static_cast<int>(std::ceil((top - bottom) / finest - 1e-6)) : 1;
  const double width = (top - bottom) / count;
  for (int layer = 0; layer < count; layer++) {
    const double height = bottom + (layer + 0.5) * width;
    std::vector<double> crossings;
    // A corner at exactly this height counts as below it, so an outline that passes through is
    // counted once and the crossings come in pairs. Level sides do not pass the test, which also
    // keeps the division from meeting 0.
    for (const auto& [a, b] : sides)
      if ((a.y <= height) != (b.y <= height))
        crossings.push_back(a.x + (b.x - a.x) * (height - a.y) / (b.y - a.y));
    std::sort(crossings.begin(), crossings.end());
    // Between the first and second crossing is area, between the second and third a gap, and so
    // on: this leaves islands open.
    for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
      const double from = crossings[i], to = crossings[i + 1], length = to - from, middle = (from + to) / 2;
      if (length > width / 10)
        strips.push_back({{from, height}, {to, height}, width, width});
      else if (length > tiny)  // upright, as lines that are far wider than long may show as dots
        strips.push_back({{middle, height - width / 2}, {middle, height + width / 2}, length, length});
    }
  }
}

void Cut(const Piece& piece, std::vector<FillStrip>& strips) {
  auto sides = SidesOf(piece);
  if (sides.size() < 3) return;
  FillStrip arrow;
  if (IsArrow(sides, arrow)) return strips.push_back(arrow);

  // In the frame of the longest side.
  const auto lengthOf = [](const Edge& side) { return (side.to - side.from).length(); };
  // Seen along its longest side a rectangle has only level and upright sides, however it is
  // turned, and so becomes a single strip.
  const auto longest = *std::max_element(
      sides.begin(), sides.end(), [&](const Edge& a, const Edge& b) { return lengthOf(a) < lengthOf(b); });
  const double tiny = 1e-6 * lengthOf(longest);
  const auto level = (longest.to - longest.from).normal(), upright = level.perpVector();
  std::vector<double> heights;  // of level sides, and of both ends
  double low = 1e300, high = -1e300;
  for (auto& [from, to] : sides) {
    for (auto* const p : {&from, &to})
      *p = {p->x * level.x + p->y * level.y, p->x * upright.x + p->y * upright.y};
    low = std::min(low, from.y), high = std::max(high, from.y);
    // The outline may change its width suddenly at a level side, so a layer must end there. A step
    // with level sides at 0, 10 and 20 yields two strips.
    if (std::abs(from.y - to.y) < tiny) heights.push_back(from.y);
  }
  heights.insert(heights.end(), {low, high});
  std::sort(heights.begin(), heights.end());
  // What is round has many sides, and needs finer strips to look round; so do islands in it.
  const double finest = (high - low) / (sides.size() > 12 || piece.outlines.size() > 1 ? 96 : 24);
  const size_t first = strips.size();
  const auto lowEnd = [](const Edge& side) { return std::min(side.from.y, side.to.y); };
  // Sides enter in the order of their lower ends and leave once their upper end is passed, so a
  // band looks only at sides that reach into it. The margin of tiny keeps out those that merely
  // touch it.
  std::sort(sides.begin(), sides.end(), [&](const Edge& a, const Edge& b) { return lowEnd(a) < lowEnd(b); });
  std::vector<Edge> between;
  auto next = sides.begin();
  for (size_t i = 0; i + 1 < heights.size(); i++) {
    const double bottom = heights[i], top = heights[i + 1];
    // Heights repeat where low or high is that of a level side; such bands have no thickness.
    if (top - bottom <= tiny) continue;
    while (next != sides.end() && lowEnd(*next) < top - tiny) between.push_back(*next++);
    std::erase_if(between,
                  [&](const Edge& side) { return std::max(side.from.y, side.to.y) <= bottom + tiny; });
    CutBetween(bottom, top, between, finest, tiny, strips);
  }
  // Turns the strips back into the plan, starting at first, because those of earlier pieces are
  // there already.
  for (size_t i = first; i < strips.size(); i++)
    for (auto* const p : {&strips[i].from, &strips[i].to}) *p = AcGePoint2d() + level * p->x + upright * p->y;
}

}  // namespace

std::vector<FillStrip> StripsOf(const DrawnPath& area) {
  std::vector<FillStrip> strips;
  for (const auto& piece : PiecesOf(area)) Cut(piece, strips);
  return strips;
}
