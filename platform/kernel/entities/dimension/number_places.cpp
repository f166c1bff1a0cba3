// Tries the places round each number. Those without room in their intervals choose together.
#include "platform/kernel/entities/dimension/number_places.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <map>

#include "platform/kernel/services/options.h"

namespace {

// Paper millimetres.
constexpr double kReach = 16, kStep = 0.5;  // along the line
constexpr double kBeyondInk = 0.2;          // a number's box is so much longer than its ink at either end
constexpr double kFromLines = 0.3;
constexpr double kFromTexts = 1, kLeastFromTexts = 0.6;
constexpr double kPastExtension = 0.4;
constexpr double kOverNumbers = 0.5;
constexpr double kSeemsToBelong = 2;  // a text so near above a dimension line reads as its number
constexpr double kAboveNextRow = 1;
constexpr double kSameWay = 0.9;  // cosine between two rows, or short pieces of round ones

// What a place costs: its row, the way along that, and what else speaks against it.
struct Row {
  int side;  // 1: the usual one, -1: the other side of the line
  bool isPastExtension, isOverNumbers;
  double cost;
  bool isUsual = false;  // where numbers stand when nothing is in the way
};
constexpr Row kRows[] = {{1, false, false, 0, true}, {1, true, false, 3}, {-1, false, false, 4},
                         {-1, true, false, 4.5},     {1, false, true, 5}, {-1, false, true, 7},
                         {1, true, true, 12},        {-1, true, true, 12}};
constexpr double kWay = 1;          // a millimetre
constexpr double kWayOff = 3;       // a millimetre where it no longer covers the middle of its interval
constexpr double kWayOut = 1. / 3;  // a millimetre to beside the chain, next to its own interval
constexpr double kShifts = 1;       // a number with room, along its row
constexpr double kStepsAside = 3;   // a number with room, for its neighbour
constexpr double kMisleads = 8;
constexpr double kInAnotherInterval = 24;
constexpr double kNearText = 30;
constexpr double kOnLine = 60;             // ugly, but still right
constexpr double kAsAnothersNumber = 100;  // in another interval on the usual side, or having room in its own
constexpr double kOnText = 1e5;            // more than a whole chain without

constexpr size_t kFewPlaces = 60, kAllPlaces = SIZE_MAX;
constexpr size_t kArrangements = 100;  // dearer ones never become the cheapest of the whole chain
constexpr size_t kCrowd = 24;  // so many that lack room within reach of each other never all find places

struct Range {
  double from, to;
  bool Meets(const Range& other) const { return from < other.to && other.from < to; }
};
Range Between(double a, double b) {
  return {std::min(a, b), std::max(a, b)};
}

bool IsNarrow(const ChainNumber& number) {
  return number.width > number.interval;
}
// Written narrower, if need be. Where that place is taken, such a number looks for another as narrow ones do.
bool FitsInMiddle(const ChainNumber& number) {
  return number.widthInMiddle <= number.interval;
}

NumberBox BoxAt(const ChainNumber& number, const NumberPlace& place, double longer = 0) {
  const double width = place.IsInMiddle() ? number.widthInMiddle : number.width;
  return {number.line.At(place), number.line.RunAt(place.along), width / 2 + longer, number.height / 2};
}

struct Choice {
  NumberPlace place;
  double cost;
  bool isUsual = false;  // in the usual row, in the middle of the interval
  bool operator<(const Choice& other) const { return cost < other.cost; }
  bool operator>(const Choice& other) const { return cost > other.cost; }
};

// What one number finds round its interval.
class Surroundings {
 public:
  Surroundings(const ChainOfNumbers& chain, const ChainNumber& number, const std::vector<DrawnBox>& drawn,
               const std::vector<ChainNumber*>& settled)
      : chain_(chain), number_(number), usual_(number.isLeft ? 1 : -1), scale_(chain.scale) {
    const double reach = chain.ReachOf(number);
    const NumberBox around{number.line.middle, AcGeVector3d::kXAxis, reach, reach};
    const auto add = [&](const DrawnBox& other) {
      if (other.box.Meets(around)) near_[other.kind].push_back(other.box);
    };
    std::for_each(drawn.begin(), drawn.end(), add);
    for (const ChainNumber* other : settled) add({DrawnBox::Text, BoxAt(*other, other->place)});
  }

  NumberPlace Usual() const { return {0, Across(kRows[0])}; }
  bool IsUsualPlaceFree() const {
    const NumberBox ink = BoxAt(number_, Usual(), -kBeyondInk * scale_);
    return !Meets(DrawnBox::Text, ink) && !Meets(DrawnBox::Line, ink);
  }
  // One, or none when that is taken.
  std::vector<Choice> UsualPlace() const {
    return IsUsualPlaceFree() ? std::vector<Choice>{{Usual(), 0, true}} : std::vector<Choice>{};
  }

  // Of the place where the number stands.
  bool IsUsual() const { return number_.place.along == 0 && number_.place.across == Usual().across; }
  bool IsMet() const { return IsUsual() ? !IsUsualPlaceFree() : CostOfMeeting(number_.place) > 0; }
  bool IsBesideChainOverAnother() const { return IsPastEnd(number_.place) && IsOverAnother(number_.place); }

  // So many places that are on no text, the cheapest first; kAllPlaces: also those on texts.
  std::vector<Choice> Choices(size_t most) const {
    struct Place : Choice {
      bool isKnown = false;  // else it may cost more than its way does
    };
    std::vector<Place> places;
    for (const Row& row : kRows) {
      if (row.isUsual && !chain_.movesInRow) continue;
      for (double way = -kReach; way <= kReach; way += kStep) {
        const NumberPlace place{way * scale_, Across(row)};
        places.push_back({{place, row.cost + CostOfWay(place), row.isUsual && way == 0}});
      }
    }
    std::vector<Choice> choices;
    std::make_heap(places.begin(), places.end(), std::greater());
    while (!places.empty() && choices.size() < most) {
      std::pop_heap(places.begin(), places.end(), std::greater());
      const Place cheapest = places.back();
      places.pop_back();
      if (cheapest.isKnown) {
        choices.push_back(cheapest);
        continue;
      }
      const double meeting = CostOfMeeting(cheapest.place);
      if (meeting >= kOnText && most < kAllPlaces) continue;
      const double whole = cheapest.cost + meeting + CostOfMisleading(cheapest.place);
      places.push_back({{cheapest.place, whole, cheapest.isUsual}, true});
      std::push_heap(places.begin(), places.end(), std::greater());
    }
    return choices;
  }

 private:
  double Across(const Row& row) const {
    const double clear =
        (row.isPastExtension ? chain_.extensionBeyond + kPastExtension : chain_.gap) * scale_ +
        (row.isOverNumbers ? number_.height + kOverNumbers * scale_ : 0);
    return usual_ * row.side * (clear + number_.height / 2);
  }

  double CostOfWay(const NumberPlace& place) const {
    const double way = std::abs(place.along);
    if (IsBesideChain(place)) return way / scale_ * kWayOut;
    const double off = std::max(way - number_.width / 2, 0.);
    return ((way - off) * kWay + off * kWayOff) / scale_;
  }

  // Only the number of a narrow interval at its end has cause to stand there. A ring has no end.
  bool IsPastEnd(const NumberPlace& place) const {
    if (chain_.isRing || !IsNarrow(number_)) return false;
    const double end = (number_.interval + number_.width) / 2, tolerance = kStep * scale_;
    return place.along < 0
               ? place.along < -end && number_.at - number_.interval / 2 < tolerance
               : place.along > end && number_.at + number_.interval / 2 > chain_.length - tolerance;
  }
  // On the way there another row runs at the height of the numbers, on either side of the line.
  bool IsOverAnother(const NumberPlace& place) const {
    const double own = number_.interval / 2, end = std::abs(place.along) + number_.width / 2;
    NumberBox way = BoxAt(number_, {std::copysign((own + end) / 2, place.along), 0});
    way.halfWidth = (end - own) / 2;
    way.halfHeight = number_.height + chain_.gap * scale_;
    return MeetsAnotherRow(way);
  }
  bool IsBesideChain(const NumberPlace& place) const { return IsPastEnd(place) && !IsOverAnother(place); }

  // A line, such as an extension line, stands between it and its own one, or it has left its chain for
  // another.
  bool IsInAnotherInterval(const NumberPlace& place) const {
    if (IsPastEnd(place)) return IsOverAnother(place);
    const double own = number_.interval / 2, way = std::abs(place.along);
    if (way <= own) return false;
    NumberBox between = BoxAt(number_, {std::copysign((own + way) / 2, place.along), place.across});
    between.halfWidth = (way - own) / 2 + kBeyondInk * scale_;
    return Meets(DrawnBox::Line, between);
  }

  bool Meets(DrawnBox::Kind kind, const NumberBox& box) const {
    return std::any_of(near_[kind].begin(), near_[kind].end(),
                       [&](const NumberBox& other) { return other.Meets(box); });
  }
  // The line of a dimension that runs the same way, not of one that only crosses.
  bool MeetsAnotherRow(const NumberBox& box) const {
    return std::any_of(near_[DrawnBox::DimensionLine].begin(), near_[DrawnBox::DimensionLine].end(),
                       [&](const NumberBox& row) {
                         return std::abs(row.along.dotProduct(box.along)) > kSameWay && row.Meets(box);
                       });
  }
  // In the middle of its interval a number may come close to the extension lines.
  double CostOfMeeting(const NumberPlace& place) const {
    if (Meets(DrawnBox::Text, BoxAt(number_, place, kLeastFromTexts * scale_))) return kOnText;
    const double fromLines = place.along == 0 ? -kBeyondInk : kFromLines;
    return (Meets(DrawnBox::Text, BoxAt(number_, place, kFromTexts * scale_)) ? kNearText : 0) +
           (Meets(DrawnBox::Line, BoxAt(number_, place, fromLines * scale_)) ? kOnLine : 0);
  }

  double CostOfMisleading(const NumberPlace& place) const {
    const bool isOverAnotherRow = BelongsToAnother(place);
    const double cost = isOverAnotherRow || IsInWayOfNextRow(place) ? kMisleads : 0;
    if (MeetsAnotherRow(BoxAt(number_, place))) return cost + kAsAnothersNumber;  // it lies on that line
    if (!IsNarrow(number_))
      return std::abs(place.along) > number_.interval / 2 ? cost + kAsAnothersNumber : cost;
    if (!IsInAnotherInterval(place)) return cost;
    return cost + (isOverAnotherRow || place.across * usual_ > 0 ? kAsAnothersNumber : kInAnotherInterval);
  }

  bool BelongsToAnother(const NumberPlace& place) const {
    const double below = kSeemsToBelong * scale_;
    NumberBox space = BoxAt(number_, {place.along, place.across - usual_ * (number_.height + below) / 2});
    space.halfHeight = below / 2;
    return Meets(DrawnBox::DimensionLine, space);
  }

  // In the way of its line, or of its two outer extension lines.
  bool IsInWayOfNextRow(const NumberPlace& place) const {
    const double line = (chain_.growsLeft ? 1 : -1) * chain_.rowDistance * scale_;
    const double at = number_.at + place.along, half = BoxAt(number_, place).halfWidth;
    const Range along{at - half, at + half};
    const Range across{place.across - number_.height / 2, place.across + number_.height / 2};
    if (along.Meets({0, chain_.length}) &&
        across.Meets(Between(line, line + usual_ * kAboveNextRow * scale_)))
      return true;
    const auto covers = [&](double extension) { return along.from < extension && extension < along.to; };
    return (covers(0) || covers(chain_.length)) && across.Meets(Between(0, line));
  }

  const ChainOfNumbers& chain_;
  const ChainNumber& number_;
  const int usual_;  // 1: the usual side is the left one, -1: the right one
  const double scale_;
  std::vector<NumberBox> near_[DrawnBox::DimensionLine + 1];  // by their kinds
};

// Numbers that choose together, in their order along the chain. Each choice of a number is joined to the
// cheapest arrangement of those before it.
class Arrangement {
 public:
  explicit Arrangement(double scale) : scale_(scale) {}

  // The cheapest choice first; none: the number stays out.
  void Add(ChainNumber& number, const std::vector<Choice>& choices) {
    isComplete_ = isComplete_ && !choices.empty();
    if (choices.empty()) return;
    std::vector<Step> steps;
    for (const Choice& choice : choices) {
      Step step{choice, BoxAt(number, choice.place, kFromTexts / 2 * scale_), 0};
      if (!steps_.empty()) {
        const auto& before = steps_.back();
        double least = std::numeric_limits<double>::infinity();
        for (size_t i = 0; i < before.size() && before[i].cost < least; i++) {
          const double cost = before[i].cost + CostBeside(i, number, step, least - before[i].cost);
          if (cost < least) least = cost, step.before = i;
        }
        step.cost += least;
      }
      steps.push_back(step);
    }
    std::stable_sort(steps.begin(), steps.end());
    if (steps.size() > kArrangements) steps.erase(steps.begin() + kArrangements, steps.end());
    numbers_.push_back(&number);
    steps_.push_back(std::move(steps));
  }

  // All have places that keep clear of each other.
  bool IsGood() const { return isComplete_ && (steps_.empty() || steps_.back()[0].cost < kOnText); }

  void Settle() const {
    size_t step = 0;
    for (size_t i = numbers_.size(); i-- > 0; step = steps_[i][step].before)
      numbers_[i]->place = steps_[i][step].place;
  }

 private:
  struct Step : Choice {  // it costs what the whole arrangement does up to here
    NumberBox box;
    size_t before;  // the step of the number before it
  };

  // What a number adds to the arrangement that ends with that step of the last one, or anything from `most`
  // on.
  double CostBeside(size_t step, const ChainNumber& number, const Step& there, double most) const {
    double cost = 0;
    for (size_t i = numbers_.size(); i-- > 0 && cost < most; step = steps_[i][step].before) {
      const ChainNumber& other = *numbers_[i];
      const Step& otherThere = steps_[i][step];
      if (number.at - other.at > 2 * kReach * scale_ + number.width + other.width) break;
      // Numbers with room may come closer to each other in their usual places than elsewhere.
      const bool haveRoom =
          there.isUsual && otherThere.isUsual && FitsInMiddle(number) && FitsInMiddle(other);
      if (!haveRoom && there.box.Meets(otherThere.box)) cost += kOnText;
      // Along one side of the line the numbers follow each other as their intervals do.
      if ((there.place.across > 0) == (otherThere.place.across > 0) &&
          number.at + there.place.along <= other.at + otherThere.place.along)
        cost += kMisleads;
    }
    return cost;
  }

  const double scale_;
  std::vector<ChainNumber*> numbers_;
  std::vector<std::vector<Step>> steps_;
  bool isComplete_ = true;
};

}  // namespace

bool NumberBox::Meets(const NumberBox& other) const {
  const double x = other.centre.x - centre.x, y = other.centre.y - centre.y;
  const double cosine = std::abs(along.x * other.along.x + along.y * other.along.y);
  const double sine = std::abs(along.x * other.along.y - along.y * other.along.x);
  constexpr double kTouching = 1 - 1e-6;  // those that touch do not meet, however coordinates are rounded
  const auto reaches = [&](const NumberBox& a, const NumberBox& b) {
    return std::abs(x * a.along.x + y * a.along.y) <
               (a.halfWidth + b.halfWidth * cosine + b.halfHeight * sine) * kTouching &&
           std::abs(y * a.along.x - x * a.along.y) <
               (a.halfHeight + b.halfHeight * cosine + b.halfWidth * sine) * kTouching;
  };
  return reaches(*this, other) && reaches(other, *this);
}

AcGeVector3d NumberLine::RunAt(double along) const {
  AcGeVector3d there = run;
  return radius > 0 ? there.rotateBy(along / radius, AcGeVector3d::kZAxis) : there;
}

TADSGePoint3d NumberLine::At(const NumberPlace& place) const {
  if (radius <= 0) return AcGePoint3d(middle) + run * place.along + run.perpVector() * place.across;
  const AcGeVector3d left = RunAt(place.along).perpVector();
  return AcGePoint3d(middle) + run.perpVector() * radius - left * (radius - place.across);
}

NumberPlace NumberLine::PlaceOf(const TADSGePoint3d& point) const {
  const AcGeVector3d way = AcGePoint3d(point) - AcGePoint3d(middle);
  const double along = run.dotProduct(way), across = run.perpVector().dotProduct(way);
  if (radius <= 0) return {along, across};
  return {std::atan2(along, radius - across) * radius, radius - std::hypot(along, radius - across)};
}

bool NumberPlace::IsInMiddle() const {
  return std::abs(along) <= VekGeLib::DistanceTolerance;  // turned rows are a hair off
}

double ChainOfNumbers::ReachOf(const ChainNumber& number) const {
  return (kReach + kFromTexts) * scale + number.width;
}

bool ChainOfNumbers::StandsOverAnother(const std::vector<DrawnBox>& drawn) const {
  return std::any_of(numbers.begin(), numbers.end(), [&](const ChainNumber& number) {
    return !number.stays && number.width > 0 &&
           Surroundings(*this, number, drawn, {}).IsBesideChainOverAnother();
  });
}

bool ChainOfNumbers::IsMetBy(const std::vector<DrawnBox>& drawn) const {
  return std::any_of(numbers.begin(), numbers.end(), [&](const ChainNumber& number) {
    return !number.stays && number.width > 0 && Surroundings(*this, number, drawn, {}).IsMet();
  });
}

bool ChainOfNumbers::StandsAside(const std::vector<DrawnBox>& drawn, bool isFree) const {
  return std::any_of(numbers.begin(), numbers.end(), [&](const ChainNumber& number) {
    if (number.stays || number.width <= 0 || !FitsInMiddle(number)) return false;
    const Surroundings around(*this, number, drawn, {});
    return !around.IsUsual() && around.IsUsualPlaceFree() == isFree;
  });
}

void ChainOfNumbers::Place(const std::vector<DrawnBox>& drawn) {
  std::vector<ChainNumber*> settled, waiting;
  for (ChainNumber& number : numbers)
    if (number.width > 0) (number.stays ? settled : waiting).push_back(&number);
  // Those that can stay in their usual places go first, then the others that have room.
  for (const bool isUsual : {true, false}) {
    std::erase_if(waiting, [&](ChainNumber* number) {
      if (isUsual ? !FitsInMiddle(*number) : IsNarrow(*number)) return false;
      const Surroundings around(*this, *number, drawn, settled);
      const auto choices = isUsual ? around.UsualPlace() : around.Choices(1);
      if (choices.empty()) return false;
      number->place = choices[0].place;
      settled.push_back(number);
      return true;
    });
  }
  // Where a chain is all crowd, its numbers stand in their usual places.
  const auto isCrowdFrom = [&](size_t i) {
    return i + kCrowd < waiting.size() && waiting[i + kCrowd]->at - waiting[i]->at < 2 * kReach * scale;
  };
  size_t crowds = 0;
  for (size_t i = 0; i < waiting.size(); i++) crowds += isCrowdFrom(i);
  if (crowds > kCrowd) {
    for (ChainNumber* number : waiting) number->place = Surroundings(*this, *number, {}, {}).Usual();
    return;
  }
  // The rest chooses together with those that may step aside for it: the neighbours of inner intervals.
  std::map<ChainNumber*, bool> choosing;  // in their order, and whether they have a place already
  for (ChainNumber* number : waiting) choosing[number] = false;
  std::erase_if(settled, [&](ChainNumber* number) {
    const size_t i = number - numbers.data();
    const bool joins = !number->stays && ((i > 1 && !FitsInMiddle(numbers[i - 1])) ||
                                          (i + 2 < numbers.size() && !FitsInMiddle(numbers[i + 1])));
    if (joins) choosing[number] = true;
    return joins;
  });
  for (const size_t most : {choosing.size() > 1 ? kFewPlaces : 1, kAllPlaces}) {
    Arrangement arrangement(scale);
    for (const auto& [number, hasPlace] : choosing) {
      const Surroundings around(*this, *number, drawn, settled);
      auto choices = around.Choices(most);
      if (hasPlace) {
        for (Choice& choice : choices)
          choice.cost += choice.place.across == number->place.across ? kShifts : kStepsAside;
        choices.insert(choices.begin(), {number->place, 0, around.IsUsual()});
      }
      arrangement.Add(*number, choices);
    }
    if (most == kAllPlaces || crowds > 0 || arrangement.IsGood()) return arrangement.Settle();
  }
}
