// The texts of a chain dimension: what they say and where they stand.
#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"

namespace {

// Part of the dimension line that a text covers.
struct Span {
  double from, to;
  bool Meets(const Span& other) const { return from < other.to && other.from < to; }
};

// The free place for a text of that width that lies nearest to `at`, between two bounds; false when there is
// none.
bool NearestFreePlace(double at, double width, const Span& bounds, const std::vector<Span>& taken,
                      double& place) {
  std::vector<double> candidates = {at, bounds.from + width / 2, bounds.to - width / 2};
  for (const Span& span : taken)
    candidates.insert(candidates.end(), {span.from - width / 2, span.to + width / 2});
  // Of two places equally far off the first along the line, in every unit and at every coordinate.
  const auto rank = [&](double place) {
    return std::pair(std::round(std::abs(place - at) / width * 1e6), place);
  };
  std::sort(candidates.begin(), candidates.end(), [&](double a, double b) { return rank(a) < rank(b); });
  for (const double candidate : candidates) {
    const double slack = width * 1e-9;
    const Span span{candidate - width / 2 + slack, candidate + width / 2 - slack};
    if (span.from < bounds.from || span.to > bounds.to) continue;
    if (std::any_of(taken.begin(), taken.end(), [&](const Span& other) { return other.Meets(span); }))
      continue;
    place = candidate;
    return true;
  }
  return false;
}

// A text beside the others on its side of the line.
struct SideText {
  int index;  // of its interval
  double wanted, width;
  bool stays;
};

// Lays texts in a row, each as near to its wanted place as the others let it: those that would overlap form a
// group, which stands round the middle of their places. Texts that stay push the others aside. Gives the
// places in the order of the wanted ones, which the texts are brought into.
std::vector<double> ShareRoom(std::vector<SideText>& texts) {
  std::stable_sort(texts.begin(), texts.end(),
                   [](const SideText& a, const SideText& b) { return a.wanted < b.wanted; });
  struct Group {
    double shift, weight;  // shift: of its texts, had all widths before them been taken away
    size_t count;
  };
  std::vector<Group> groups;
  std::vector<double> before(texts.size());  // room from the first text's middle to this one's, side by side
  for (size_t i = 0; i < texts.size(); i++) {
    if (i > 0) before[i] = before[i - 1] + (texts[i - 1].width + texts[i].width) / 2;
    groups.push_back({texts[i].wanted - before[i], texts[i].stays ? 1e9 : 1.0, 1});
    while (groups.size() > 1 && groups[groups.size() - 2].shift > groups.back().shift) {
      const Group last = groups.back();
      groups.pop_back();
      Group& joined = groups.back();
      const double weight = joined.weight + last.weight;
      joined.shift = (joined.shift * joined.weight + last.shift * last.weight) / weight;
      joined.weight = weight;
      joined.count += last.count;
    }
  }
  std::vector<double> places;
  for (const Group& group : groups)
    for (size_t i = 0; i < group.count; i++) places.push_back(group.shift + before[places.size()]);
  return places;
}

}  // namespace

double TDbDimension2::MiddleOf(int index) const {
  return index < chain_.Count() ? chain_.Point(index) + chain_.intervals[index].length / 2 : 0;
}

// The placeholder with which a drag begins is no interval to show.
bool TDbDimension2::ShowsInterval(int index) const {
  return ToLength(chain_.intervals[index].length) > 2.5 * VekGeLib::DistanceTolerance;
}

// Direction of the dimension line where the text stands.
double TDbDimension2::RunningAngleAtText(int index) const {
  double at = MiddleOf(index);
  if (angular_ && !chord_ && index < chain_.Count()) at += ToChain(chain_.intervals[index].along);
  return RunningAngle(at);
}

double TDbDimension2::TextAngle(int index) const {
  return ReadableAngle(RunningAngleAtText(index), layoutRotation_);
}

double TDbDimension2::DefaultAcross(int index) const {
  const DimensionSizes look = LookOfDimStyle(style_, printScale_);
  const double across = (look.gap + look.textHeight / 2) * printScale_;
  return std::cos(TextAngle(index) - RunningAngleAtText(index)) > 0 ? across : -across;
}

CString TDbDimension2::MeasuredText(int index, const DimensionSizes& look) const {
  const double length = chain_.intervals[index].length;
  if (!angular_) return ShownLength(length, look);
  const double radius = objectRadius_ > 0 ? objectRadius_ : StartRadius();
  if (chord_) return ShownLength(2 * radius * std::sin(length / 2), look);
  return arcLength_ ? ShownLength(length * radius, look) : ShownAngle(length, look);
}

CString TDbDimension2::GetText(int index, int* measured) const {
  if (index < 0 || index >= chain_.Count()) return {};
  const DimensionInterval& interval = chain_.intervals[index];
  if (interval.ownText && measured) *measured = 0;
  return interval.ownText ? interval.text : MeasuredText(index, LookOfDimStyle(style_, printScale_));
}

void TDbDimension2::SetTextContent(int index, const wchar_t* text) {
  if (index < 0 || index >= chain_.Count()) return;
  assertWriteEnabled();
  chain_.intervals[index].ownText = true;
  chain_.intervals[index].text = text;
}

void TDbDimension2::SetSubText(int index, const wchar_t* text) {
  SetTextContent(index, text);
  if (index >= 0 && index < chain_.Count() && chain_.intervals[index].text.IsEmpty())
    chain_.intervals[index].ownText = false;
}

void TDbDimension2::ResetTextContent() {
  assertWriteEnabled();
  for (auto& interval : chain_.intervals) interval.ownText = false, interval.text.Empty();
}

TADSGePoint3d TDbDimension2::GetTextPos(int index, int* isDefault) const {
  index = std::clamp(index, 0, std::max(chain_.Count() - 1, 0));
  double along = 0, across = 0;
  if (index < chain_.Count() && chain_.intervals[index].place != ChainTextPlace::Default) {
    const DimensionInterval& interval = chain_.intervals[index];
    along = interval.along;
    across = interval.across;
    if (interval.place == ChainTextPlace::Hand && isDefault) *isDefault = 0;
  } else {
    across = DefaultAcross(index);
  }
  const double middle = MiddleOf(index);
  if (angular_ && !chord_) {
    const double angle = RunningAngle(middle + ToChain(along)) - M_PI / 2, radius = dimRadius_ - across;
    return Centre() + TADSGePoint3d(std::cos(angle) * radius, std::sin(angle) * radius);
  }
  TADSGePoint3d origin = PointOnLine(middle);
  if (angular_) origin = (PointOnLine(chain_.Point(index)) + PointOnLine(chain_.Point(index + 1))) / 2;
  const AcGeVector3d run(std::cos(RunningAngle(middle)), std::sin(RunningAngle(middle)), 0);
  return AcGePoint3d(origin) + run * along + run.perpVector() * across;
}

void TDbDimension2::SetTextPos(int index, const TADSGePoint3d& centre) {
  if (index < 0 || index >= chain_.Count()) return;
  assertWriteEnabled();
  DimensionInterval& interval = chain_.intervals[index];
  interval.place = ChainTextPlace::Hand;
  const double middle = MiddleOf(index);
  if (angular_ && !chord_) {
    const TADSGePoint3d centreOfArc = Centre();
    const double angle = std::atan2(centre.y - centreOfArc.y, centre.x - centreOfArc.x);
    interval.along = ToLength(std::remainder(angle - RunningAngle(middle) + M_PI / 2, 2 * M_PI));
    interval.across = dimRadius_ - centreOfArc.Distance2d(centre);
    return;
  }
  interval.along = interval.across = 0;
  const AcGeVector3d offset = AcGePoint3d(centre) - AcGePoint3d(GetTextPos(index));
  const AcGeVector3d run(std::cos(RunningAngle(middle)), std::sin(RunningAngle(middle)), 0);
  interval.along = run.dotProduct(offset);
  interval.across = run.perpVector().dotProduct(offset);
}

void TDbDimension2::SetTextOver(int index, const TADSGePoint3d& point) {
  if (index < 0 || index >= chain_.Count()) return;
  SetTextPos(index, point);
  chain_.intervals[index].across = DefaultAcross(index);
}

void TDbDimension2::ResetTextPos() {
  assertWriteEnabled();
  for (auto& interval : chain_.intervals)
    interval.place = ChainTextPlace::Default, interval.along = interval.across = 0;
}

CentredText TDbDimension2::PlacedText(int index, const DimensionSizes& look) const {
  return PlaceDimensionText(GetText(index), GetTextPos(index), TextAngle(index), look, printScale_);
}

int TDbDimension2::HitTestOnText(const TADSGePoint3d& point) const {
  const DimensionSizes look = LookOfDimStyle(style_, printScale_);
  for (int i = 0; i < chain_.Count(); i++)
    if (PlacedText(i, look).Has(point)) return i;
  return -1;
}

TSubText* TDbDimension2::GetSubText(int index) const {
  if (index < 0 || index >= chain_.Count()) return nullptr;
  const CentredText text = PlacedText(index, LookOfDimStyle(style_, printScale_));
  const TADSGePoint3d half(text.width / 2, text.height / 2);
  return new TSubText(index, text.text, text.centre - half, text.centre + half);
}

double TDbDimension2::GetSubTextRotation(int index) const {
  return TextAngle(index);
}

void TDbDimension2::AdjustDim(int a, int, int) {
  assertWriteEnabled();
  const DimensionSizes look = LookOfDimStyle(style_, printScale_);
  const int count = chain_.Count();
  const double gap = look.gap * printScale_;
  // Numbers side by side keep so much apart that they do not read as one.
  const double apart = look.textHeight * printScale_;
  const auto covered = [&](double middle, double width) {
    return Span{middle - (width + apart) / 2, middle + (width + apart) / 2};
  };
  std::vector<double> widths(count);
  // The texts that stand to the right (0) and to the left (1) of the dimension line; on an arc the default
  // side changes on the way round.
  std::vector<SideText> texts[2];
  for (int i = 0; i < count; i++) {
    DimensionInterval& interval = chain_.intervals[i];
    widths[i] = PlacedText(i, look).width;
    if (interval.place == ChainTextPlace::Adjusted) {
      interval.place = ChainTextPlace::Default;
      interval.along = interval.across = 0;
    }
    const double middle = ToLength(MiddleOf(i)) + interval.along;
    const bool byHand = interval.place == ChainTextPlace::Hand;
    if (byHand || widths[i] <= ToLength(interval.length))
      texts[(byHand ? interval.across : DefaultAcross(i)) > 0].push_back(
          {i, middle, widths[i] + apart, true});
  }
  const double total = ToLength(chain_.Total());
  const bool isRing = angular_ && chain_.Total() >= 2 * M_PI - Tolerance();
  const auto put = [&](int i, double place, double across) {
    DimensionInterval& interval = chain_.intervals[i];
    interval.along = place - ToLength(MiddleOf(i));
    interval.across = across;
    interval.place = ChainTextPlace::Adjusted;
  };
  for (int i = 0; i < count; i++) {
    if (chain_.intervals[i].place != ChainTextPlace::Default ||
        widths[i] <= ToLength(chain_.intervals[i].length))
      continue;
    const double middle = ToLength(MiddleOf(i));
    // At the ends outside the chain, else beside its interval, above a neighbour that has room.
    Span bounds{ToLength(chain_.Point(i - 1)), ToLength(chain_.Point(i + 2))};
    if (i == count - 1 && !isRing)
      bounds = {total, total + 1e10};
    else if (i == 0 && !isRing)
      bounds = {-1e10, 0};
    auto &above = texts[DefaultAcross(i) > 0], &below = texts[DefaultAcross(i) < 0];
    std::vector<Span> taken;
    for (int line = std::max(i - 1, 0); line <= std::min(i + 2, count); line++) {
      const double at = ToLength(chain_.Point(line));
      taken.push_back({at - gap / 2, at + gap / 2});
    }
    for (const auto& other : above) {
      const Span span = covered(other.wanted, other.width - apart);
      if (!span.Meets(bounds)) continue;
      taken.push_back(span);
      // The numbers keep the order of their intervals.
      if (chain_.intervals[other.index].place == ChainTextPlace::Hand) continue;
      if (other.index < i) bounds.from = std::max(bounds.from, span.to);
      if (other.index > i) bounds.to = std::min(bounds.to, span.from);
    }
    double place = middle;
    if (a && NearestFreePlace(middle, widths[i], bounds, taken, place)) {
      above.push_back({i, place, widths[i] + apart, true});
      put(i, place, DefaultAcross(i));
    } else {
      below.push_back({i, middle, widths[i] + apart, false});
    }
  }
  for (auto& side : texts) {
    const auto places = ShareRoom(side);
    for (size_t i = 0; i < side.size(); i++)
      if (!side[i].stays) put(side[i].index, places[i], -DefaultAcross(side[i].index));
  }
}
