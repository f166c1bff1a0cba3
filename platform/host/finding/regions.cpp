// Cuts curves where they meet and walks round the areas between the pieces, each with the area on its left.
#include "platform/host/finding/regions.h"

#include <algorithm>
#include <map>
#include <numbers>
#include <tuple>
#include <utility>

#include "platform/host/finding/hit_tests.h"

namespace {
constexpr double joined = 1e-4;  // ends so near to each other are one

struct Box {
  double left, right, low, high;
  explicit Box(const PlanCurve& curve) {
    const auto [a, b] = curve.Box();
    left = a.x - joined, right = b.x + joined, low = a.y - joined, high = b.y + joined;
  }
  explicit Box(const Outline& outline) : Box(outline[0]) {
    for (const auto& curve : outline) {
      const Box more(curve);
      left = std::min(left, more.left), right = std::max(right, more.right);
      low = std::min(low, more.low), high = std::max(high, more.high);
    }
  }
  bool Touches(const Box& other) const { return low <= other.high && other.low <= high; }
  bool Meets(const Box& other) const { return Touches(other) && left <= other.right && other.left <= right; }
  bool Encloses(const Box& other) const {
    return left <= other.left && other.right <= right && low <= other.low && other.high <= high;
  }
  bool Holds(const AcGePoint3d& point) const {
    return point.x >= left && point.x <= right && point.y >= low && point.y <= high;
  }
};

PlanCurve Reversed(const PlanCurve& curve) {
  if (curve.sweep == 0) return PlanCurve::Line(curve.to, curve.from);
  return PlanCurve::Arc(curve.centre, curve.radius, curve.startAngle + curve.sweep, -curve.sweep);
}

// Where each curve is met by the others, as parts of it.
void NoteMeetings(const PlanCurve& a, const PlanCurve& b, std::vector<double>& onA,
                  std::vector<double>& onB) {
  std::vector<AcGePoint3d> crossings;
  Meet(a, b, crossings);
  for (const auto& crossing : crossings) {
    onA.push_back(a.PartAt(crossing));
    onB.push_back(b.PartAt(crossing));
  }
  const auto noteEnds = [](const PlanCurve& curve, const PlanCurve& other, std::vector<double>& parts) {
    // Arcs are cut at their middles: what lies on them must be, too.
    for (const auto& end : {other.from, other.to, other.PointAt(other.sweep == 0 ? 1 : 0.5)})
      if (const double part = curve.PartAt(end); PlanDistance(curve.PointAt(part), end) <= joined)
        parts.push_back(part);
  };
  noteEnds(a, b, onA);
  noteEnds(b, a, onB);
}

std::vector<PlanCurve> CutWhereTheyMeet(const std::vector<PlanCurve>& curves) {
  std::vector<size_t> order(curves.size());
  std::vector<Box> boxes;
  for (size_t i = 0; i < curves.size(); i++) order[i] = i, boxes.emplace_back(curves[i]);
  std::sort(order.begin(), order.end(), [&](size_t a, size_t b) { return boxes[a].left < boxes[b].left; });
  // A whole circle needs two ends of its own.
  std::vector<std::vector<double>> parts(curves.size(), {0, 0.5, 1});
  for (size_t i = 0; i < order.size(); i++)
    for (size_t j = i + 1; j < order.size() && boxes[order[j]].left <= boxes[order[i]].right; j++) {
      const size_t a = order[i], b = order[j];
      if (boxes[a].Touches(boxes[b])) NoteMeetings(curves[a], curves[b], parts[a], parts[b]);
    }
  std::vector<PlanCurve> pieces;
  for (size_t i = 0; i < curves.size(); i++) {
    auto& cuts = parts[i];
    if (curves[i].sweep == 0) cuts.erase(cuts.begin() + 1);
    std::sort(cuts.begin(), cuts.end());
    const double length = curves[i].Length();
    double from = 0;
    for (const double to : cuts) {
      if ((to - from) * length <= joined) continue;
      pieces.push_back(curves[i].Piece(from, to));
      from = to;
    }
  }
  return pieces;
}

// The pieces as a net: knots, and at each the ways that leave it, counter-clockwise. Way 2i runs along piece
// i, 2i + 1 against it.
class Net {
 public:
  explicit Net(const std::vector<PlanCurve>& pieces) {
    for (const auto& piece : pieces) {
      const size_t from = KnotAt(piece.from), to = KnotAt(piece.to);
      const auto middle = piece.PointAt(0.5);
      const bool isDouble = std::any_of(leaving_[from].begin(), leaving_[from].end(), [&](size_t way) {
        return KnotAfter(way) == to && PlanDistance(ways_[way].PointAt(0.5), middle) <= joined;
      });
      if (isDouble) continue;
      leaving_[from].push_back(ways_.size());
      leaving_[to].push_back(ways_.size() + 1);
      AddWay(piece, from, to);
      AddWay(Reversed(piece), to, from);
    }
    for (auto& ways : leaving_)
      std::sort(ways.begin(), ways.end(), [&](size_t a, size_t b) { return Turn(a) < Turn(b); });
  }

  struct Walk {
    Outline outline;
    size_t part = 0;  // of the net: walks of one part hang together
  };
  // All ways round areas. Pieces with the same area on both sides enclose nothing: they are left out.
  std::vector<Walk> Walks() {
    std::vector<std::vector<size_t>> walks;
    for (bool isClean = false; !isClean;) {
      isClean = true;
      walks.clear();
      std::vector<size_t> walkOf(ways_.size(), SIZE_MAX);
      for (size_t start = 0; start < ways_.size(); start++) {
        if (walkOf[start] != SIZE_MAX || IsGone(start)) continue;
        walks.emplace_back();
        for (size_t way = start; walkOf[way] == SIZE_MAX; way = Next(way)) {
          walkOf[way] = walks.size() - 1;
          walks.back().push_back(way);
        }
      }
      for (size_t way = 0; way < ways_.size(); way += 2)
        if (!IsGone(way) && walkOf[way] == walkOf[way + 1]) {
          Remove(way);
          Remove(way + 1);
          isClean = false;
        }
    }
    const auto parts = PartsOfNet();
    std::vector<Walk> found;
    for (const auto& walk : walks) {
      found.push_back({{}, parts[knotsBefore_[walk[0]]]});
      for (const size_t way : walk) found.back().outline.push_back(ways_[way]);
    }
    return found;
  }

 private:
  // Ends that count as one have the same coordinates, so that walks are closed.
  void AddWay(PlanCurve curve, size_t from, size_t to) {
    curve.from = knots_[from], curve.to = knots_[to];
    ways_.push_back(curve);
    knotsBefore_.push_back(from);
  }
  size_t KnotAt(const AcGePoint3d& point) {
    const auto column = std::llround(point.x / joined / 4), row = std::llround(point.y / joined / 4);
    for (auto x = column - 1; x <= column + 1; x++)
      for (auto y = row - 1; y <= row + 1; y++)
        if (const auto found = knotsByPlace_.find({x, y}); found != knotsByPlace_.end())
          for (const size_t knot : found->second)
            if (PlanDistance(knots_[knot], point) <= joined) return knot;
    knots_.push_back(point);
    leaving_.emplace_back();
    knotsByPlace_[{column, row}].push_back(knots_.size() - 1);
    return knots_.size() - 1;
  }
  size_t KnotAfter(size_t way) const { return knotsBefore_[way ^ 1]; }

  // Direction at the start; of nearly equal ones that which bends more to the left comes later, of equally
  // bent ones that which lies more to the left.
  std::tuple<long long, double, double> Turn(size_t way) const {
    const auto& curve = ways_[way];
    const auto along = curve.DirectionAt(0);
    constexpr long long fullTurn = 10'000'000;
    const double exact = std::atan2(along.y, along.x) / (2 * std::numbers::pi) * fullTurn;
    const auto turn = std::llround(exact);
    const double bend = curve.sweep == 0 ? 0 : (curve.sweep > 0 ? 1 : -1) / curve.radius;
    return {(turn + fullTurn) % fullTurn, bend, exact - turn};
  }

  // Round an area on the left: the first way to the right of the one back.
  size_t Next(size_t way) const {
    const auto& ways = leaving_[KnotAfter(way)];
    const auto back = std::find(ways.begin(), ways.end(), way ^ 1);
    return back == ways.begin() ? ways.back() : *std::prev(back);
  }
  bool IsGone(size_t way) const {
    const auto& ways = leaving_[knotsBefore_[way]];
    return std::find(ways.begin(), ways.end(), way) == ways.end();
  }
  void Remove(size_t way) { std::erase(leaving_[knotsBefore_[way]], way); }

  std::vector<size_t> PartsOfNet() const {
    std::vector<size_t> parts(knots_.size(), SIZE_MAX);
    for (size_t first = 0; first < knots_.size(); first++) {
      std::vector<size_t> open{first};
      while (!open.empty()) {
        const size_t knot = open.back();
        open.pop_back();
        if (parts[knot] != SIZE_MAX) continue;
        parts[knot] = first;
        for (const size_t way : leaving_[knot]) open.push_back(KnotAfter(way));
      }
    }
    return parts;
  }

  std::vector<AcGePoint3d> knots_;
  std::map<std::pair<long long, long long>, std::vector<size_t>> knotsByPlace_;
  std::vector<std::vector<size_t>> leaving_;
  std::vector<PlanCurve> ways_;
  std::vector<size_t> knotsBefore_;
};
}  // namespace

static std::vector<Outline> Trace(const std::vector<PlanCurve>& curves, const AcGePoint3d& point) {
  const auto walks = Net(CutWhereTheyMeet(curves)).Walks();
  std::vector<double> areas;
  std::vector<Box> boxes;
  std::vector<size_t> candidates;
  for (size_t i = 0; i < walks.size(); i++) {
    areas.push_back(SignedArea(walks[i].outline));
    boxes.emplace_back(walks[i].outline);
    candidates.push_back(i);
  }
  // The smallest area round a place, not counting those of its own part of the net.
  const auto areaRound = [&](const AcGePoint3d& place, size_t ownPart) {
    size_t best = SIZE_MAX;
    for (const size_t i : candidates)
      if (areas[i] > 0 && walks[i].part != ownPart && (best == SIZE_MAX || areas[i] < areas[best]) &&
          boxes[i].Holds(place) && IsWithin(walks[i].outline, place))
        best = i;
    return best;
  };
  const size_t outer = areaRound(point, SIZE_MAX);
  if (outer == SIZE_MAX) return {};
  // Its islands, and what lies round them within it, begin in its box.
  std::erase_if(candidates, [&](size_t i) { return !boxes[outer].Holds(walks[i].outline[0].from); });
  std::vector<Outline> found{walks[outer].outline};
  for (const size_t i : candidates)
    if (areas[i] < 0 && areaRound(walks[i].outline[0].from, walks[i].part) == outer)
      found.push_back(walks[i].outline);
  return found;
}

// Looks round the point first, and further as long as what it finds may reach out of the window.
std::vector<Outline> TraceRegion(const std::vector<PlanCurve>& curves, const AcGePoint3d& point) {
  if (curves.empty()) return {};
  const Box all(curves);
  constexpr double enough = 200;  // curves in the first window, if they lie evenly
  const double size = std::max(all.right - all.left, all.high - all.low);
  for (double reach = size / std::sqrt(std::max(curves.size() / enough, 1.0)); reach < size; reach *= 3) {
    const Box window(PlanCurve::Line(point - AcGeVector3d(reach, reach), point + AcGeVector3d(reach, reach)));
    std::vector<PlanCurve> near;
    std::copy_if(curves.begin(), curves.end(), std::back_inserter(near),
                 [&](const PlanCurve& curve) { return window.Meets(Box(curve)); });
    const auto found = Trace(near, point);
    if (!found.empty() && window.Encloses(Box(found[0]))) return found;
  }
  return Trace(curves, point);
}

std::vector<Outline> OutlinesOf(const std::vector<PlanCurve>& curves) {
  std::vector<Outline> found;
  for (auto& walk : Net(CutWhereTheyMeet(curves)).Walks())
    if (SignedArea(walk.outline) < 0) found.push_back(std::move(walk.outline));
  return found;
}

std::vector<Outline> CommonRegion(const Outline& a, const Outline& b) {
  Outline both = a;
  both.insert(both.end(), b.begin(), b.end());
  const auto isCommon = [&](const AcGePoint3d& point) { return IsWithin(a, point) && IsWithin(b, point); };
  const auto isCommonLeftOf = [&](const PlanCurve& curve) {
    return isCommon(curve.PointAt(0.5) + curve.DirectionAt(0.5).perpVector() * (10 * joined));
  };
  // The edge of what is common has it on one side only.
  std::vector<PlanCurve> edge;
  for (const auto& piece : CutWhereTheyMeet(both))
    if (isCommonLeftOf(piece) != isCommonLeftOf(Reversed(piece))) edge.push_back(piece);
  std::vector<Outline> found;
  for (auto& walk : Net(edge).Walks())
    if (isCommonLeftOf(walk.outline[0])) found.push_back(std::move(walk.outline));
  return found;
}

std::unique_ptr<AcDbPolyline> AsPolyline(const Outline& outline) {
  auto polyline = std::make_unique<AcDbPolyline>(static_cast<unsigned>(outline.size()));
  for (const auto& curve : outline)
    polyline->addVertexAt(polyline->numVerts(), {curve.from.x, curve.from.y}, std::tan(curve.sweep / 4));
  polyline->setClosed(true);
  return polyline;
}
