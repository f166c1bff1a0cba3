// The texts of a chain dimension: what they say and where they stand.
#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/drawn_near.h"
#include "platform/kernel/services/options.h"

// In the middle of its interval a text that is wider than that by no more than this is written narrower, so
// that it ends before the one beside it. With more, texts would have to end on lines. At the ends of a row
// there is room beside it.
constexpr double kNarrower = 1.6, kNarrowerAtEnds = 1.5;
constexpr double kBetweenTexts = 0.6;  // ps

// In chain units: lengths for a straight row, angles in radians for an arc. An index past the end
// gives 0, so that an empty chain still has a place for a text.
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
  // A text moved along an arc turns with it. On a chord the direction stays that of the middle,
  // since the text moves on a straight line.
  if (angular_ && !chord_ && index < chain_.Count()) at += ToChain(chain_.intervals[index].along);
  return RunningAngle(at);
}

double TDbDimension2::TextAngle(int index) const {
  return ReadableAngle(RunningAngleAtText(index), layoutRotation_);
}

double TDbDimension2::DefaultAcross(int index) const {
  const DimensionSizes look = GetLook();
  const double across = (look.gap + look.textHeight / 2) * printScale_;
  // Where TextAngle() turned the text by half a circle, the cosine is negative and its upper side
  // is the other side of the line, so the sign changes with it. Gap 1, height 3.5 and scale 100
  // give (1 + 1.75) * 100, thus 275 or -275.
  return std::cos(TextAngle(index) - RunningAngleAtText(index)) > 0 ? across : -across;
}

CString TDbDimension2::MeasuredText(int index, const DimensionSizes& look) const {
  const double length = chain_.intervals[index].length;
  if (!angular_) return ShownLength(length, look);
  // From here on the length is an angle in radians. With a radius of 5000 and a quarter circle,
  // the chord is 2 * 5000 * sin(45°) = 7071, the arc length 7854 and the angle 90°. The chord is
  // asked for first, so it wins where arcLength_ is set too.
  const double radius = MeasuredRadius();
  if (chord_) return ShownLength(2 * radius * std::sin(length / 2), look);
  return arcLength_ ? ShownLength(length * radius, look) : ShownAngle(length, look);
}

CString TDbDimension2::GetText(int index, int* measured) const {
  if (index < 0 || index >= chain_.Count()) return {};
  if (chain_.intervals[index].ownText && measured) *measured = 0;
  return ShownText(index, GetLook());
}

CString TDbDimension2::ShownText(int index, const DimensionSizes& look) const {
  const DimensionInterval& interval = chain_.intervals[index];
  return interval.ownText ? interval.text : MeasuredText(index, look);
}

CString TDbDimension2::GetMeasuredText(int index) const {
  return MeasuredText(index, GetLook());
}

void TDbDimension2::SetTextContent(int index, const wchar_t* text) {
  if (index < 0 || index >= chain_.Count()) return;
  assertWriteEnabled();
  chain_.intervals[index].ownText = true;
  chain_.intervals[index].text = text;
}

void TDbDimension2::SetSubText(int index, const wchar_t* text) {
  SetTextContent(index, text);
  // An empty text brings back the measured value here, while SetTextContent() keeps it and shows
  // nothing. The index is tested again because that call returns silently on a wrong one.
  if (index >= 0 && index < chain_.Count() && chain_.intervals[index].text.IsEmpty())
    chain_.intervals[index].ownText = false;
}

void TDbDimension2::ResetTextContent() {
  assertWriteEnabled();
  for (auto& interval : chain_.intervals) interval.ownText = false, interval.text.Empty();
}

TADSGePoint3d TDbDimension2::GetTextPos(int index, int* isDefault) const {
  // A wrong index takes the nearest interval: -1 the first, 7 of 3 the last. An empty chain gets
  // index 0; max() keeps the upper bound from falling below the lower, which clamp() doesn't
  // allow.
  index = std::clamp(index, 0, std::max(chain_.Count() - 1, 0));
  double along = 0, across = 0;
  if (index < chain_.Count() && chain_.intervals[index].place != ChainTextPlace::Default) {
    const DimensionInterval& interval = chain_.intervals[index];
    along = interval.along;
    across = interval.across;
    // Numbers that AdjustDim() put aside still count as default: isDefault then keeps the value
    // that the caller gave it.
    if (interval.place == ChainTextPlace::Hand && isDefault) *isDefault = 0;
  } else {
    across = DefaultAcross(index);
  }
  return LineAtNumber(index).At({along, across});
}

// The line along and across which a text's place is counted, with its origin in the middle of the
// interval. For a chord that is the middle between the two ends, off the arc; the direction at the
// arc's middle serves there too, since it is parallel to the chord.
NumberLine TDbDimension2::LineAtNumber(int index) const {
  const double middle = MiddleOf(index), direction = RunningAngle(middle);
  const AcGeVector3d run = Towards(direction);
  if (!angular_) return {PointOnLine(middle), run};
  if (!chord_) return {PointOnLine(middle), run, dimRadius_};
  return {(PointOnLine(chain_.Point(index)) + PointOnLine(chain_.Point(index + 1))) / 2, run};
}

void TDbDimension2::SetTextPos(int index, const TADSGePoint3d& centre) {
  if (index < 0 || index >= chain_.Count()) return;
  assertWriteEnabled();
  // Kept relative to the middle of the interval, the inverse of what GetTextPos() does, so the
  // text follows when the line or the interval moves.
  const NumberPlace place = LineAtNumber(index).PlaceOf(centre);
  DimensionInterval& interval = chain_.intervals[index];
  interval.place = ChainTextPlace::Hand;
  interval.along = place.along;
  interval.across = place.across;
}

void TDbDimension2::ResetTextPos() {
  assertWriteEnabled();
  for (auto& interval : chain_.intervals)
    interval.place = ChainTextPlace::Default, interval.along = interval.across = 0;
}

double TDbDimension2::WidthInMiddle(int index, double width) const {
  const double length = ToLength(chain_.intervals[index].length);
  const double room = length - kBetweenTexts * printScale_;
  const bool isAtEnd = index == 0 || index + 1 == chain_.Count();
  // At scale 100 an interval of 600 has room for 600 - 60 = 540: a text of 870 at an end is within
  // 600 * 1.5 = 900 and gets 540. For 500 the limit is 750, so it keeps its 870. A text that fits
  // into the room keeps its width as well.
  return room < width && width <= length * (isAtEnd ? kNarrowerAtEnds : kNarrower) ? room : width;
}

CentredText TDbDimension2::PlacedText(int index, const DimensionSizes& look) const {
  CentredText text =
      PlaceDimensionText(ShownText(index, look), GetTextPos(index), TextAngle(index), look, printScale_);
  const double width = WidthInMiddle(index, text.width);
  if (width < text.width && NumberPlace{chain_.intervals[index].along}.IsInMiddle()) {
    // The factor shrinks as the width does, 540 / 870 = 0.62, so that the drawn text and the box
    // for hits agree.
    text.widthFactor *= width / text.width;
    text.width = width;
  }
  return text;
}

int TDbDimension2::HitTestOnText(const TADSGePoint3d& point) const {
  const DimensionSizes look = GetLook();
  for (int i = 0; i < chain_.Count(); i++)
    if (PlacedText(i, look).Has(point)) return i;
  return -1;
}

TSubText* TDbDimension2::GetSubText(int index) const {
  if (index < 0 || index >= chain_.Count()) return nullptr;
  const CentredText text = PlacedText(index, GetLook());
  const TADSGePoint3d half(text.width / 2, text.height / 2);
  // Belongs to the caller. The box isn't turned; GetSubTextRotation() gives the angle for it.
  return new TSubText(index, text.text, text.centre - half, text.centre + half);
}

double TDbDimension2::GetSubTextRotation(int index) const {
  return TextAngle(index);
}

ChainOfNumbers TDbDimension2::Numbers(const DimensionSizes& look) const {
  ChainOfNumbers chain;
  chain.length = ToLength(chain_.Total());
  chain.growsLeft = distance_ > 0;
  chain.scale = printScale_;
  chain.gap = look.gap;
  chain.extensionBeyond = look.extensionBeyond;
  chain.rowDistance = g_dMultDimDist;
  // In a closed ring the last interval meets the first. The small margin lets a sum of angles with
  // rounding errors pass for a full circle.
  chain.isRing = angular_ && chain_.Total() > 2 * M_PI - 1e-9;
  for (int i = 0; i < chain_.Count(); i++) {
    const DimensionInterval& interval = chain_.intervals[i];
    const CentredText text = PlaceDimensionText(ShownText(i, look), {}, 0, look, printScale_);
    const double usual = DefaultAcross(i);
    const bool isUsual = interval.place == ChainTextPlace::Default;
    chain.numbers.push_back({LineAtNumber(i), ToLength(MiddleOf(i)), ToLength(interval.length),
                             ShowsInterval(i) ? text.width : 0, text.height, WidthInMiddle(i, text.width),
                             usual > 0, interval.place == ChainTextPlace::Hand,
                             isUsual ? NumberPlace{0, usual} : NumberPlace{interval.along, interval.across}});
  }
  return chain;
}

DrawnNear TDbDimension2::NearNumbers(const ChainOfNumbers& chain) const {
  AcDbExtents region;
  for (const ChainNumber& number : chain.numbers) {
    const AcGePoint3d centre = number.line.At(number.place);
    // The reach goes out in both x and y, so the region holds the number in whatever direction its
    // line runs.
    const AcGeVector3d reach = AcGeVector3d(1, 1, 0) * chain.ReachOf(number);
    region.addPoint(centre - reach);
    region.addPoint(centre + reach);
  }
  return {region, 0.05 * printScale_};
}

static bool HasNumberBesideChain(const TDbDimension2& dimension) {
  for (int i = 0; i < dimension.GetSegmentNum(); i++)
    if (dimension.HitTestOnDimSeg(dimension.GetTextPos(i)) < 0) return true;
  return false;
}

bool TDbDimension2::IsInWayOf(const TDbDimension2& other, Obstacle kind) const {
  // Asked of whole drawings that are copied or moved, and it takes long to measure the texts.
  if (kind == Obstacle::kLine && !HasNumberBesideChain(other)) return false;
  const ChainOfNumbers chain = other.Numbers(other.GetLook());
  if (chain.numbers.empty()) return false;
  DrawnNear drawn = other.NearNumbers(chain);
  drawn.AddShown(*this);
  if (kind == Obstacle::kInUsualPlace) return chain.StandsAside(drawn.Boxes(), false);
  return kind == Obstacle::kLine ? chain.StandsOverAnother(drawn.Boxes()) : chain.IsMetBy(drawn.Boxes());
}

DrawnNear TDbDimension2::AllAroundNumbers(const ChainOfNumbers& chain, const DimensionSizes& look) const {
  DrawnNear drawn = NearNumbers(chain);
  drawn.AddAllAround(*this);
  // AddAllAround() leaves out the dimension itself, so its own lines are added here. Its numbers
  // are not, as they are what is to be placed.
  DrawLines(drawn, look);
  return drawn;
}

bool TDbDimension2::CanNumbersGoBack() const {
  const auto isAside = [](const DimensionInterval& interval) {
    return interval.place == ChainTextPlace::Adjusted;
  };
  if (std::none_of(chain_.intervals.begin(), chain_.intervals.end(), isAside)) return false;
  const DimensionSizes look = GetLook();
  const ChainOfNumbers chain = Numbers(look);
  return chain.StandsAside(AllAroundNumbers(chain, look).Boxes(), true);
}

void TDbDimension2::AdjustDim(int movesInRow) {
  assertWriteEnabled();
  if (chain_.Count() == 0) return;
  // Earlier adjustments are undone before Numbers() reads the places, so a second run in the same
  // surroundings doesn't build on the first. Texts placed by hand stay.
  for (DimensionInterval& interval : chain_.intervals)
    if (interval.place != ChainTextPlace::Hand)
      interval.place = ChainTextPlace::Default, interval.along = interval.across = 0;
  const DimensionSizes look = GetLook();
  ChainOfNumbers chain = Numbers(look);
  chain.movesInRow = movesInRow != 0;
  chain.Place(AllAroundNumbers(chain, look).Boxes());
  for (int i = 0; i < chain_.Count(); i++) {
    DimensionInterval& interval = chain_.intervals[i];
    const NumberPlace& place = chain.numbers[i].place;
    // A number in its usual place stays Default instead of storing that place, so it follows later
    // changes of text height or gap. Width 0 marks an interval that is not shown.
    const bool isUsual = place.along == 0 && place.across == DefaultAcross(i);
    if (chain.numbers[i].stays || isUsual || chain.numbers[i].width <= 0) continue;
    interval.place = ChainTextPlace::Adjusted;
    interval.along = place.along;
    interval.across = place.across;
  }
}

void AdjustTexts(TDbDimension2& dimension) {
  // 0 leaves the texts alone, 2 adjusts them without movesInRow, other values with it.
  if (g_nDimAdjust) dimension.AdjustDim(g_nDimAdjust != 2);
}

void AdjustTexts(const std::vector<AcDbObjectId>& entities) {
  for (const auto id : entities)
    if (const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite); dimension) AdjustTexts(*dimension);
}
