// The tables of what is dimensioned on each kind of stair, by the part that was picked.
//
// Flights, rails and landings count from 1. Corners of a flight as they are seen when climbing: L and U its
// first and its last step, L and R left and right.
#include "annotate/dimension/building/stairs/stair_measure.h"

#include "annotate/dimension/building/stairs/step_text.h"
#include "annotate/frame/point_relations.h"
#include "platform/kernel/entities/building/stair_kinds.h"

namespace {

// Turns a pick on a stair into the edge to dimension, the points that extend its chain, the step
// texts and the two edges that extension lines start from. The stair is exploded once into
// flights, rails and landings, and its class selects one routine. That routine finds which part
// holds the pick, calls Refer for the extension lines and ends in MeasureFlight or MeasureEdge.
// All of them write into measure_, where texts accumulate, so an object serves for a single
// Measure call. A routine that returns false leaves the caller with no result, whatever it has
// filled in so far.
enum Corner { LL, LR, UL, UR };
enum Side { kLeftSide = 0, kRightSide = 2 };

class StairMeasurer {
 public:
  StairMeasurer(const TDbStair& stair, const TADSGePoint3d& picked)
      : stair_(stair),
        parts_(stair.ExplodeTo()),
        picked_(picked),
        isMirrored_(stair.GetStartSide() != 0),
        isGround_(stair.GetStairFlag() == StairSizes::Ground),
        c1_(stair.GetStepNum1()),
        c2_(stair.GetStepNum2()),
        c3_(stair.GetStepNum3()),
        s_(stair.GetSectStepNum()) {}

  std::optional<StairMeasure> Measure() {
    using Kind = bool (StairMeasurer::*)();
    // isKindOf also holds for subclasses and the first match wins, so a kind derived from another
    // one listed here has to stand before its base.
    const auto is = [&](AcRxClass* kind) { return stair_.isKindOf(kind); };
    const Kind kind = is(TDbLineStair::desc())         ? &StairMeasurer::Line
                      : is(TDbCrossStair::desc())      ? &StairMeasurer::Cross
                      : is(TDbRectStair::desc())       ? &StairMeasurer::Rectangular
                      : is(TDbMultiStair::desc())      ? &StairMeasurer::Multi
                      : is(TDbParallelStair::desc())   ? &StairMeasurer::Parallel
                      : is(TDbCornerStair::desc())     ? &StairMeasurer::AtCorner
                      : is(TDbDoubleMulStair::desc())  ? &StairMeasurer::Double
                      : is(TDbScissorsStair::desc())   ? &StairMeasurer::Scissors
                      : is(TDbTriangleStair::desc())   ? &StairMeasurer::Triangle
                      : is(TDbRectCornerStair::desc()) ? &StairMeasurer::RectCorner
                                                       : nullptr;
    if (!kind || !(this->*kind)()) return std::nullopt;
    return measure_;
  }

 private:
  // The number must name an existing flight, from 1 to the size of parts_.flights; 0 would wrap to
  // a huge index.
  const TDbLineStair& Flight(int number) const { return *parts_.flights[static_cast<size_t>(number - 1)]; }
  TADSGePoint3d At(int flight, Corner corner) const {
    const TDbLineStair& at = Flight(flight);
    return corner == LL   ? at.GetLowLeft2d()
           : corner == LR ? at.GetLowRight2d()
           : corner == UL ? at.GetUpLeft2d()
                          : at.GetUpRight2d();
  }
  ZYGeCurveSegment Edge(int flight, Corner from, Corner to) const { return Edge(flight, from, flight, to); }
  // Joins corners of two flights, for example across the gap between flights 1 and 3, which run
  // side by side at a corner stair.
  ZYGeCurveSegment Edge(int flight, Corner from, int other, Corner to) const {
    return {At(flight, from), At(other, to), 0, 1};
  }
  // The first step moved by that many treads.
  ZYGeCurveSegment CutLine(int flight, double treads, Side side) const {
    // The side alone decides which way the step edge moves, because the sign of the treads is
    // dropped. With treads of 280, a count of 4 moves it by 1120.
    return Edge(flight, LL, LR).Offset(side == kRightSide, std::abs(treads) * stair_.GetStepWidth());
  }
  // The landing counts from 1, but the vertex is passed on as the plain index into its outline.
  TADSGePoint3d LandingCorner(int landing, int vertex) const {
    return parts_.landings[static_cast<size_t>(landing - 1)][vertex];
  }
  // A point on the outline counts as on the flight. A pick on a border shared by two flights is
  // therefore on both, and the order in which a routine tests them decides.
  bool IsOn(int flight) const { return GetPtPolyRelation(picked_, Flight(flight).GetOutline2d()) != kOff; }
  bool IsOnRail(int rail) const {
    return GetPtPolyRelation(picked_, parts_.rails[static_cast<size_t>(rail - 1)]) != kOff;
  }

  // Replaces the edge and the further points but keeps the texts. It returns true so that a
  // routine can end with it.
  bool MeasureEdge(const ZYGeCurveSegment& edge, std::initializer_list<TADSGePoint3d> further = {}) {
    measure_.edge = edge;
    measure_.further = further;
    return true;
  }
  bool MeasureFlight(int flight, Side side, std::initializer_list<TADSGePoint3d> further = {}) {
    AddStepText(flight);
    return MeasureEdge(Flight(flight).GetSideCurve2d(side), further);
  }
  // Length and middle come from the left side even where the right side is measured. A flight of 9
  // steps with treads of 280 has a side of 2240 and gives 280×8=2240. Where two flights share one
  // chain, this is called once more for the second, so that each has its own text.
  void AddStepText(int flight) {
    const TDbLineStair& at = Flight(flight);
    const ZYGeCurveSegment side = at.GetSideCurve2d(kLeftSide);
    measure_.texts.push_back(
        {side.MidPoint(), FormatStairStepText(at.GetStepWidth(), at.GetStepNum(), side.GetLength())});
  }
  void Refer(const ZYGeCurveSegment& first, const ZYGeCurveSegment& second) {
    measure_.references = {first, second};
  }

  // With a single flight there is nothing to choose, so the pick is not tested.
  bool Line() {
    Refer(Edge(1, UL, LL), Edge(1, LR, UR));
    return MeasureFlight(1, kRightSide);
  }

  bool Cross() {
    for (const int flight : {1, 2}) {
      // Rail and flight carry the same number here. A pick on the rail is left for the widths
      // below, even where the rail lies over the flight.
      if (!IsOn(flight) || IsOnRail(flight)) continue;
      if (isMirrored_)
        Refer(Edge(1, UR, LR), Edge(2, UR, LR));
      else
        Refer(Edge(1, UL, LL), Edge(2, UL, LL));
      return MeasureFlight(flight, kLeftSide);
    }
    if (!IsOnRail(1) && !IsOnRail(2)) return false;
    Refer(Edge(1, LL, LR), Edge(1, UL, UR));
    // Three intervals: the width of flight 1, the gap and the width of flight 2.
    return MeasureEdge(Edge(1, LL, LR), {At(2, LL), At(2, LR)});
  }

  bool Rectangular() {
    for (const int flight : {1, 2}) {
      if (!IsOn(flight) || IsOnRail(1)) continue;
      // Above the ground floor, and on the ground floor once the break line has passed flight 1,
      // one side of each flight is used. Otherwise both sides of flight 1 serve. With 9 steps in
      // flight 1, a break at step 12 takes both flights and a break at step 5 takes flight 1
      // alone.
      if (!isGround_ && isMirrored_)
        Refer(Edge(1, UR, LR), Edge(2, UR, LR));
      else if (!isGround_ || (s_ > c1_ && !isMirrored_))
        Refer(Edge(1, UL, LL), Edge(2, UL, LL));
      else if (s_ > c1_)
        Refer(Edge(1, LR, UR), Edge(2, LR, UR));
      else
        Refer(Edge(1, UL, LL), Edge(1, UR, LR));
      // The corner of the whole stair adds the depth of the landing: a second flight of 8 steps
      // gives 1960 and then 1200.
      return MeasureFlight(flight, kLeftSide, {flight == 1 ? stair_.GetUpLeft2d() : stair_.GetUpRight2d()});
    }
    // What is neither flight nor rail counts as the landing, which is measured along its full
    // width: 1200 + 100 + 1200 = 2500. On the ground floor such a pick gives the flight widths
    // instead.
    if (!IsOnRail(1) && !isGround_) {
      const ZYGeCurveSegment edge(LandingCorner(1, 1), LandingCorner(1, 2), 0, 1);
      Refer(edge, Edge(1, LL, LR));
      return MeasureEdge(edge);
    }
    // The second reference is the far end of what is drawn: the cut through flight 1 if the break
    // line lies within it, otherwise the end of the longer flight. A break at step 5 of 9 with
    // treads of 280 puts the cut 1400 from the first step.
    Refer(Edge(1, LL, LR), isGround_ && c1_ > s_ ? CutLine(1, s_, kLeftSide)
                           : c1_ < c2_           ? Edge(2, LL, LR)
                                                 : Edge(1, UL, UR));
    return MeasureEdge(Edge(1, LL, LR), {At(2, LL), At(2, LR)});
  }

  bool Multi() {
    for (int flight = 1; flight <= static_cast<int>(parts_.flights.size()); flight++) {
      if (!IsOn(flight)) continue;
      Refer(Edge(flight, UL, LL), Edge(flight, UR, LR));
      return MeasureFlight(flight, kLeftSide);
    }
    return false;
  }

  bool Parallel() {
    const bool onRail = IsOnRail(1) || IsOnRail(2);
    // Flight 2 lies between the two rails, so either of them excludes it, while flights 1 and 3
    // each have one rail to exclude. The value 0 means that no flight was hit.
    const int flight = IsOn(1) && !IsOnRail(1) ? 1 : IsOn(3) && !IsOnRail(2) ? 3 : IsOn(2) && !onRail ? 2 : 0;
    if (flight) {
      // The count compared is that of the flight climbed first: c1_ when mirrored, otherwise c2_.
      // Once the break line is past it, flights on both sides are available as references; until
      // then an unmirrored stair offers just the two sides of flight 2.
      if (!isGround_ || s_ > (isMirrored_ ? c1_ : c2_)) {
        if (!isMirrored_)
          Refer(Edge(1, UR, LR), Edge(3, UL, LL));
        else if (isGround_)
          Refer(Edge(1, UL, LL), Edge(3, UR, LR));
        else
          Refer(Edge(3, UR, LR), Edge(1, UL, LL));
      } else if (isMirrored_) {
        Refer(Edge(3, UR, LR), Edge(1, UL, LL));
      } else {
        Refer(Edge(2, UR, LR), Edge(2, UL, LL));
      }
      return MeasureFlight(flight, flight == 1 ? kRightSide : kLeftSide,
                           {flight == 3 ? stair_.GetUpRight2d() : stair_.GetUpLeft2d()});
    }
    if (onRail) {
      const int first = isMirrored_ ? 1 : 2;  // climbed first
      // If the break step equals the count, this test fails and the next case uses real step edges
      // instead of a cut line.
      if (isGround_ && s_ < (isMirrored_ ? c1_ : c2_))
        Refer(Edge(first, LL, LR), CutLine(first, s_, kLeftSide));
      else if (isGround_)
        Refer(Edge(2, LL, LR), Edge(2, UR, UL));
      else if (c1_ > c2_)
        Refer(Edge(1, UL, UR), Edge(1, LL, LR));
      else if (c1_ == c2_)
        Refer(Edge(1, UL, UR), Edge(3, LL, LR));
      else if (isMirrored_)
        Refer(Edge(1, UL, UR), Edge(2, UR, UL));
      else
        Refer(Edge(1, LL, LR), Edge(2, LL, LR));
      // Six points in a row give five intervals: three widths and the two gaps between them.
      return MeasureEdge(Edge(1, UL, UR), {At(2, LL), At(2, LR), At(3, LL), At(3, LR)});
    }
    const ZYGeCurveSegment edge(LandingCorner(1, 1), LandingCorner(1, 2), 0, 1);
    // Equal counts choose flight 3, so 9 and 9 refer to an outer flight; on the ground floor it is
    // flight 2 regardless of the counts.
    const int longest = isGround_ || c1_ < c2_ ? 2 : c1_ > c2_ ? 1 : 3;
    // Away from the landing: where the flights begin, or end.
    const bool atFoot = longest == 2 ? !isMirrored_ : isMirrored_;
    Refer(edge, atFoot ? Edge(longest, LL, LR) : Edge(longest, UL, UR));
    return MeasureEdge(edge);
  }

  bool AtCorner() {
    if (IsOn(1) || IsOn(3)) {
      if (!isGround_ && !isMirrored_)
        Refer(Edge(1, UR, 3, UL), Edge(2, LL, LR));
      else if (!isGround_)
        Refer(Edge(1, LL, 3, LR), Edge(2, UR, UL));
      else if (s_ < (isMirrored_ ? c1_ : c2_))
        Refer(Edge(1, UL, 3, UR), Edge(1, LR, 3, LL));
      else if (isMirrored_)
        Refer(Edge(1, LL, 3, LR), CutLine(2, s_ - c1_ - 1, kLeftSide));
      else
        Refer(Edge(1, LR, 3, LL), Edge(2, LL, LR));
      AddStepText(3);
      // Flights 1 and 3 go into one chain with the gap between them, whichever of the two was
      // picked.
      return MeasureFlight(1, kLeftSide, {stair_.GetUpRight2d(), isMirrored_ ? At(3, LL) : At(3, UL)});
    }
    if (!IsOn(2)) return false;
    if (isMirrored_)
      Refer(Edge(1, LL, LR), Edge(3, LL, LR));
    else if (!isGround_)
      Refer(Edge(1, UL, UR), Edge(3, UL, UR));
    else if (s_ < c1_)
      Refer(Edge(2, LL, UL), Edge(2, LR, UR));
    else
      ReferToCuts(1, 3);
    return MeasureFlight(2, kRightSide, {stair_.GetUpRight2d()});
  }

  // Flights that the plan cuts on both sides.
  void ReferToCuts(int flight, int other) {
    // At exactly twice c1_ the cut is drawn back by one more tread: with 9 steps, a break at 18
    // gives 16 treads, while a break at 12 gives 11.
    const double treads = s_ == 2 * c1_ ? s_ - 2 : s_ - 1;
    Refer(CutLine(flight, treads, kRightSide), CutLine(other, treads, kRightSide));
  }

  bool Double() {
    if (IsOn(4) || IsOn(5)) {
      const ZYGeCurveSegment beside = isMirrored_ ? Edge(4, LL, UL) : Edge(4, LR, UR);
      if (isGround_)
        Refer(isMirrored_ ? Edge(2, UL, UR) : Edge(2, LL, LR), beside);
      else if (c1_ >= c2_)
        Refer(beside, isMirrored_ ? Edge(1, LL, LR) : Edge(1, UL, UR));
      else
        Refer(beside, isMirrored_ ? Edge(2, UR, UL) : Edge(2, LL, LR));
      AddStepText(5);
      // The four further points lengthen flight 4 to five intervals, in which flight 5 is the
      // second one with a step text.
      return MeasureFlight(4, kLeftSide, {stair_.GetUpLeft2d(), At(5, LL), At(5, UL), stair_.GetUpRight2d()});
    }
    const int flight = IsOn(1) ? 1 : IsOn(3) ? 3 : IsOn(2) ? 2 : 0;
    if (!flight) return false;
    if (!isGround_ && flight == 2)
      Refer(Edge(2, LR, UR), Edge(2, LL, UL));
    else if (isMirrored_)
      Refer(Edge(1, LL, UL), Edge(3, LR, UR));
    else if (isGround_ && s_ <= c2_)
      Refer(Edge(2, LR, UR), Edge(2, LL, UL));
    else if (isGround_ && s_ <= c2_ + c3_)
      ReferToCuts(4, 5);
    else
      Refer(Edge(1, LR, UR), Edge(3, LL, UL));
    return MeasureFlight(flight, flight == 1 ? kLeftSide : kRightSide,
                         {isMirrored_ ? At(5, UR) : stair_.GetUpRight2d()});
  }

  bool Scissors() {
    // Flights 1 and 4 form one row and flights 2 and 3 the other. Rail 1 excludes picks on 1 and
    // 2, rail 2 those on 3 and 4.
    const bool onLeft = (IsOn(1) && !IsOnRail(1)) || (IsOn(4) && !IsOnRail(2));
    if (onLeft || (IsOn(2) && !IsOnRail(1)) || (IsOn(3) && !IsOnRail(2))) {
      if (isMirrored_)
        Refer(Edge(1, UR, LR), Edge(2, UR, LR));
      else
        Refer(Edge(1, LL, UL), Edge(2, LL, UL));
      const int other = onLeft ? 1 : 3;
      AddStepText(other);
      return MeasureFlight(onLeft ? 4 : 2, kRightSide, {At(other, LL), At(other, UL)});
    }
    if (!IsOnRail(1) && !IsOnRail(2)) return false;
    if (c1_ > c2_)
      Refer(isMirrored_ ? Edge(4, LL, LR) : Edge(3, LR, LL), isMirrored_ ? Edge(2, LL, LR) : Edge(1, LL, LR));
    else if (c1_ < c2_)
      Refer(isMirrored_ ? Edge(3, UR, UL) : Edge(4, UL, UR), isMirrored_ ? Edge(1, UL, UR) : Edge(2, UR, UL));
    else
      Refer(isMirrored_ ? Edge(2, LL, LR) : Edge(2, UL, UR), isMirrored_ ? Edge(3, UL, UR) : Edge(3, LL, LR));
    return MeasureEdge(Edge(2, LL, LR), {At(1, LL), At(1, LR)});
  }

  bool Triangle() {
    for (int flight = 1; flight <= 3; flight++) {
      if (!IsOn(flight)) continue;
      Refer(Edge(flight, UR, LR), Edge(flight, LL, UL));
      // Flight n lies between landing n and the one before it. The three form a ring, so landing 3
      // comes before flight 1.
      return MeasureFlight(flight, kLeftSide,
                           {LandingCorner(flight, 2), LandingCorner(flight == 1 ? 3 : flight - 1, 1)});
    }
    return false;
  }

  bool RectCorner() {
    const int flights = static_cast<int>(parts_.flights.size());
    int flight = 1;
    while (flight <= flights && !IsOn(flight)) flight++;
    if (flight > flights) return false;
    ReferAtCorners(flights, flight);
    // This has to come before the points below, because it replaces measure_.further.
    MeasureFlight(flight, kLeftSide);
    // To the outer corners of the landings at both ends.
    if (flight > 1) measure_.further.push_back(LandingCorner(flight - 1, 2));
    // Landing n follows flight n. With four flights the ring closes: landing 4 ends flight 4 and
    // also begins flight 1.
    if (flight < flights || flights == 4) measure_.further.push_back(LandingCorner(flight, 2));
    if (flight == 1 && flights == 4) measure_.further.push_back(LandingCorner(4, 2));
    return true;
  }

  void ReferAtCorners(int flights, int flight) {
    const auto outer = [&](int number) { return isMirrored_ ? Edge(number, UR, LR) : Edge(number, UL, LL); };
    // A break at the very end of flight 2 is drawn back by one tread. With counts 7 and 9, step 16
    // gives 16 - 7 - 2 = 7 treads and step 12 gives 4.
    const ZYGeCurveSegment cut = CutLine(2, s_ - c1_ - (s_ == c1_ + c2_ ? 2 : 1), kLeftSide);
    const int c4 = stair_.GetStepNum4();
    if (flights == 2) {
      if (!isGround_)
        Refer(outer(flight), flight == 1 ? Edge(2, UL, UR) : Edge(1, LL, LR));
      else if (s_ <= c1_)
        Refer(Edge(1, UL, LL), Edge(1, UR, LR));
      else
        Refer(outer(flight), flight == 1 ? cut : Edge(1, LL, LR));
      return;
    }
    // Odd flights run parallel to each other, as do even ones, so the references are sought within
    // the same pair where it is drawn far enough.
    if (flight % 2 == 1) {
      const double whole = c1_ + c2_ + c3_ + (flights == 4 ? c4 : 0);
      const bool isThirdOfThree = flights == 3 && flight == 3;
      if (!isGround_ || isThirdOfThree || (s_ > c1_ + c2_ && s_ <= whole))
        Refer(outer(1), outer(3));
      else if (s_ > c1_ && s_ <= c1_ + c2_)
        Refer(outer(1), cut);
      else
        Refer(Edge(1, UL, LL), Edge(1, UR, LR));
    } else if (flights == 3) {
      Refer(outer(2), Edge(1, LL, LR));
    } else if (!isGround_ || (s_ > c1_ + c2_ + c3_ && s_ <= c1_ + c2_ + c3_ + c4)) {
      // Flight 4 is drawn once the break line passes the first three: with 7, 9, 7 and 9 steps,
      // from 24 to 32.
      Refer(outer(2), outer(4));
    } else if (s_ > c1_ && s_ <= c1_ + c2_ + c3_) {
      // For other break steps no references are set, and the extension lines start at the measured
      // edge.
      Refer(Edge(1, LR, LL), outer(2));
    }
  }

  // Held by reference, so the stair must outlive the measurer.
  const TDbStair& stair_;
  const StairParts parts_;
  const TADSGePoint3d picked_;
  const bool isMirrored_, isGround_;  // the other start side; drawn only up to the break line
  const int c1_, c2_, c3_;            // step counts
  const double s_;                    // the step at the break line
  StairMeasure measure_;
};

}  // namespace

std::optional<StairMeasure> MeasureStair(const TDbStair& stair, const TADSGePoint3d& picked) {
  return StairMeasurer(stair, picked).Measure();
}
