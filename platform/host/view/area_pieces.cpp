// Cuts areas level with their longest side, from bottom to top: each piece lies between two sides.
#include "platform/host/view/area_pieces.h"

#include <algorithm>

namespace {

using Edge = std::pair<AcGePoint3d, AcGePoint3d>;

std::vector<Edge> EdgesOf(const DrawnPath& area) {
  std::vector<Edge> edges;
  for (const auto& outline : OutlinesIn(area)) {
    AcDbExtents box;
    for (const auto& vertex : outline.vertices) box.addPoint(vertex);
    // Arcs are off by less than a dot where the outline fills the screen.
    auto corners = Flatten(outline, box.minPoint().distanceTo(box.maxPoint()) / 3000);
    for (auto& corner : corners) corner.z = area.vertices[0].z;
    for (size_t i = 0; i < corners.size(); i++)
      edges.emplace_back(corners[i], corners[(i + 1) % corners.size()]);
  }
  return edges;
}

// Where the longest edge lies level. Heights are whole numbers there, so that sides lie level that do so but
// for rounding.
struct Frame {
  explicit Frame(const std::vector<Edge>& edges) {
    AcDbExtents box;
    for (const auto& [from, to] : edges) {
      box.addPoint(from);
      if (const auto way = to - from; way.length() > level.length()) origin = from, level = way;
    }
    // A power of two: no usual length ends halfway between two heights.
    unit = std::exp2(std::floor(std::log2(box.minPoint().distanceTo(box.maxPoint()))) - 24);
    level = level / level.length();
  }
  AcGePoint2d PlaceOf(const AcGePoint3d& corner) const {
    const auto way = (corner - origin) / unit;
    return {way.dotProduct(level), std::round(way.dotProduct(level.perpVector()))};
  }
  AcGePoint3d CornerAt(double x, double height) const {
    return origin + (level * x + level.perpVector() * height) * unit;
  }
  AcGePoint3d origin;
  AcGeVector3d level;
  double unit;
};

struct Side {
  double At(double height) const { return low.x + slope * (height - low.y); }
  AcGePoint2d low, high;
  double slope;
  const Side* right = nullptr;  // across the piece that begins at this side
  double bottom = 0;            // of that piece
};

// From bottom to top; level ones are left out.
std::vector<Side> SidesOf(const std::vector<Edge>& edges, const Frame& frame) {
  std::vector<Side> sides;
  for (const auto& [from, to] : edges) {
    auto low = frame.PlaceOf(from), high = frame.PlaceOf(to);
    if (low.y > high.y) std::swap(low, high);
    if (low.y < high.y) sides.push_back({low, high, (high.x - low.x) / (high.y - low.y)});
  }
  std::sort(sides.begin(), sides.end(), [](const Side& a, const Side& b) {
    return std::pair(a.low.y, a.low.x) < std::pair(b.low.y, b.low.x);
  });
  return sides;
}

}  // namespace

std::vector<AreaPiece> PiecesOf(const DrawnPath& area) {
  const auto edges = EdgesOf(area);
  const Frame frame(edges);
  auto sides = SidesOf(edges, frame);
  std::vector<AreaPiece> pieces;
  const auto endPiece = [&](const Side& left, double top) {
    const auto at = [&](const Side& side, double height) { return frame.CornerAt(side.At(height), height); };
    if (const auto* const right = left.right)
      pieces.push_back({at(left, left.bottom), at(*right, left.bottom), at(left, top), at(*right, top)});
  };

  std::vector<Side*> across;  // the sides above this height, from left to right
  auto next = sides.begin();
  for (double height = 0; next != sides.end() || !across.empty();) {
    if (across.empty()) height = next->low.y;
    while (next != sides.end() && next->low.y == height) across.push_back(&*next++);
    // Nearly all are in order.
    for (size_t i = 1; i < across.size(); i++)
      for (size_t k = i; k > 0 && across[k]->At(height + 0.5) < across[k - 1]->At(height + 0.5); k--)
        std::swap(across[k], across[k - 1]);
    for (size_t i = 0; i < across.size(); i++) {
      // Damaged outlines may lack a side.
      const auto* const right = i % 2 || i + 1 == across.size() ? nullptr : across[i + 1];
      if (across[i]->right == right) continue;
      endPiece(*across[i], height);
      across[i]->right = right, across[i]->bottom = height;
    }

    // Up to the next corner, or to the first place where two sides cross.
    double top = next == sides.end() ? across[0]->high.y : next->low.y;
    for (const auto* const side : across) top = std::min(top, side->high.y);
    for (size_t i = 1; i < across.size(); i++) {
      const auto &left = *across[i - 1], &right = *across[i];
      if (left.At(top) - right.At(top) <= 1) continue;
      const double way = (right.At(height) - left.At(height)) / (left.slope - right.slope);
      top = std::clamp(std::ceil(height + way), height + 1, top);
    }
    height = top;
    std::erase_if(across, [&](const Side* side) {
      if (side->high.y == height) endPiece(*side, height);
      return side->high.y == height;
    });
  }
  return pieces;
}
