// Tries the places round a number, the cheapest first.
#include "platform/kernel/entities/dimension/number_places.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

// Paper millimetres.
constexpr double kReach = 16, kStep = 0.5;  // along the line
constexpr double kBeyondInk = 0.2;          // a number's box is so much longer than its ink at either end
constexpr double kFromLines = 0.5;
constexpr double kFromTexts = 1;
constexpr double kPastExtension = 0.4;
constexpr double kOverNumbers = 0.5;
constexpr double kSeemsToBelong = 2;  // a text so near above a dimension line reads as its number
constexpr double kMisleads = 8;       // what a place costs that leads astray

enum Row { Usual, PastExtension, OverNumbers };
struct Candidate {
  Row row;
  int side;      // 1: the usual one, -1: the other side of the line
  double along;  // paper millimetres, + towards the nearer end of the chain
  double cost;   // the way along the line, and that of the row
};

std::vector<Candidate> CheapestFirst() {
  constexpr Candidate kRows[] = {{Usual, 1, 0, 0},       {PastExtension, 1, 0, 3},
                                 {Usual, -1, 0, 4},      {PastExtension, -1, 0, 4.5},
                                 {OverNumbers, 1, 0, 5}, {OverNumbers, -1, 0, 7}};
  std::vector<Candidate> candidates;
  for (const Candidate& row : kRows) {
    candidates.push_back(row);
    for (double way = kStep; way <= kReach; way += kStep)
      for (const double along : {way, -way}) candidates.push_back({row.row, row.side, along, row.cost + way});
  }
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return a.cost < b.cost; });
  return candidates;
}

struct Range {
  double from, to;
  bool Meets(const Range& other) const { return from < other.to && other.from < to; }
};
Range Between(double a, double b) {
  return {std::min(a, b), std::max(a, b)};
}

TurnedBox BoxAt(const ChainNumber& number, const NumberPlace& place, double longer = 0) {
  const double direction = number.line.DirectionAt(place.along);
  return {number.line.At(place),
          {std::cos(direction), std::sin(direction), 0},
          number.width / 2 + longer,
          number.height / 2};
}

// The search for the place of one number.
class Search {
 public:
  Search(const ChainOfNumbers& chain, const ChainNumber& number,
         const std::vector<const ChainNumber*>& placed, const std::vector<DrawnBox>& drawn)
      : chain_(chain), number_(number), placed_(placed), usual_(number.isLeft ? 1 : -1), scale_(chain.scale) {
    const double reach = chain.ReachOf(number);
    const TurnedBox around{number.line.middle, AcGeVector3d::kXAxis, reach, reach};
    for (const DrawnBox& other : drawn)
      if (other.box.Meets(around)) near_.push_back(&other);
  }

  NumberPlace UsualPlace() const { return {0, Across(Usual, 1)}; }

  bool IsStruckInUsualPlace() const {
    const TurnedBox ink = BoxAt(number_, UsualPlace(), -kBeyondInk * scale_);
    return Meets(ink, ink);
  }

  // The cheapest free place; none is free: the usual one.
  NumberPlace FindPlace() const {
    static const std::vector<Candidate> candidates = CheapestFirst();
    const double outwards = number_.at < chain_.length / 2 ? -scale_ : scale_;
    NumberPlace best = UsualPlace();
    double least = std::numeric_limits<double>::infinity();
    for (const Candidate& candidate : candidates) {
      if (candidate.cost >= least) break;
      if (candidate.row == Usual && candidate.side > 0 && !chain_.movesInRow) continue;
      const NumberPlace place{outwards * candidate.along, Across(candidate.row, candidate.side)};
      if (Meets(BoxAt(number_, place, kFromLines * scale_), BoxAt(number_, place, kFromTexts * scale_)))
        continue;
      const double cost = candidate.cost + (Misleads(place) ? kMisleads : 0);
      if (cost < least) least = cost, best = place;
    }
    return best;
  }

 private:
  double Across(Row row, int side) const {
    const double clear = row == Usual           ? chain_.gap * scale_
                         : row == PastExtension ? (chain_.extensionBeyond + kPastExtension) * scale_
                                                : (chain_.gap + kOverNumbers) * scale_ + number_.height;
    return usual_ * side * (clear + number_.height / 2);
  }

  bool Meets(const TurnedBox& besideLines, const TurnedBox& besideTexts) const {
    return std::any_of(near_.begin(), near_.end(), [&](const DrawnBox* other) {
      return other->kind != DrawnBox::DimensionLine &&
             other->box.Meets(other->kind == DrawnBox::Text ? besideTexts : besideLines);
    });
  }

  bool Misleads(const NumberPlace& place) const {
    return !KeepsOrder(place) || BelongsToAnother(place) || IsInWayOfNextRow(place);
  }

  // Along one side of the line the numbers follow each other as their intervals do.
  bool KeepsOrder(const NumberPlace& place) const {
    const double there = number_.at + place.along;
    return std::all_of(placed_.begin(), placed_.end(), [&](const ChainNumber* other) {
      return (other->place.across > 0) != (place.across > 0) ||
             (other->at < number_.at) == (other->at + other->place.along < there);
    });
  }

  bool BelongsToAnother(const NumberPlace& place) const {
    const double below = kSeemsToBelong * scale_;
    TurnedBox space = BoxAt(number_, {place.along, place.across - usual_ * (number_.height + below) / 2});
    space.halfHeight = below / 2;
    return std::any_of(near_.begin(), near_.end(), [&](const DrawnBox* other) {
      return other->kind == DrawnBox::DimensionLine && other->box.Meets(space);
    });
  }

  // In the way of its line, of the numbers above that, or of its two outer extension lines.
  bool IsInWayOfNextRow(const NumberPlace& place) const {
    const double line = (chain_.growsLeft ? 1 : -1) * chain_.rowDistance * scale_;
    const double at = number_.at + place.along;
    const Range along{at - number_.width / 2, at + number_.width / 2};
    const Range across{place.across - number_.height / 2, place.across + number_.height / 2};
    if (along.Meets({0, chain_.length}) &&
        across.Meets(Between(line, line + usual_ * kSeemsToBelong * scale_)))
      return true;
    const auto covers = [&](double extension) { return along.from < extension && extension < along.to; };
    return (covers(0) || covers(chain_.length)) && across.Meets(Between(0, line));
  }

  const ChainOfNumbers& chain_;
  const ChainNumber& number_;
  const std::vector<const ChainNumber*>& placed_;  // those before it that found their places
  const int usual_;                                // 1: the usual side is the left one, -1: the right one
  const double scale_;
  std::vector<const DrawnBox*> near_;
};

}  // namespace

bool TurnedBox::Meets(const TurnedBox& other) const {
  const double x = other.centre.x - centre.x, y = other.centre.y - centre.y;
  const double cosine = std::abs(along.x * other.along.x + along.y * other.along.y);
  const double sine = std::abs(along.x * other.along.y - along.y * other.along.x);
  const auto reaches = [&](const TurnedBox& a, const TurnedBox& b) {
    return std::abs(x * a.along.x + y * a.along.y) <
               a.halfWidth + b.halfWidth * cosine + b.halfHeight * sine &&
           std::abs(y * a.along.x - x * a.along.y) <
               a.halfHeight + b.halfHeight * cosine + b.halfWidth * sine;
  };
  return reaches(*this, other) && reaches(other, *this);
}

TADSGePoint3d NumberLine::At(const NumberPlace& place) const {
  const AcGeVector3d run(std::cos(direction), std::sin(direction), 0);
  if (radius <= 0) return AcGePoint3d(middle) + run * place.along + run.perpVector() * place.across;
  const double there = DirectionAt(place.along);
  const AcGeVector3d left = AcGeVector3d(std::cos(there), std::sin(there), 0).perpVector();
  return AcGePoint3d(middle) + run.perpVector() * radius - left * (radius - place.across);
}

NumberPlace NumberLine::PlaceOf(const TADSGePoint3d& point) const {
  const AcGeVector3d run(std::cos(direction), std::sin(direction), 0);
  const AcGeVector3d way = AcGePoint3d(point) - AcGePoint3d(middle);
  const double along = run.dotProduct(way), across = run.perpVector().dotProduct(way);
  if (radius <= 0) return {along, across};
  return {std::atan2(along, radius - across) * radius, radius - std::hypot(along, radius - across)};
}

double ChainOfNumbers::ReachOf(const ChainNumber& number) const {
  return (kReach + kFromTexts) * scale + number.width;
}

void ChainOfNumbers::Place(std::vector<DrawnBox> drawn) {
  const auto put = [&](const ChainNumber& number) {
    drawn.push_back({DrawnBox::Text, BoxAt(number, number.place)});
  };
  std::vector<ChainNumber*> waiting;
  for (ChainNumber& number : numbers)
    if (number.width > 0 && number.stays)
      put(number);
    else if (number.width > 0)
      waiting.push_back(&number);
  // Those that can stay in their usual places go before the others, and of these the ones that fit.
  std::vector<const ChainNumber*> placed;
  for (const int turn : {0, 1, 2}) {
    std::erase_if(waiting, [&](ChainNumber* number) {
      const Search search(*this, *number, placed, drawn);
      if ((turn == 0 && search.IsStruckInUsualPlace()) || (turn == 1 && number->width > number->interval))
        return false;
      number->place = turn == 0 ? search.UsualPlace() : search.FindPlace();
      placed.push_back(number);
      put(*number);
      return true;
    });
  }
}
