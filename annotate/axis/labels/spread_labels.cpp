// Crowded labels step aside through the grips of their set.
#include "annotate/axis/labels/spread_labels.h"

#include <algorithm>

#include "annotate/axis/labels/new_axis_dialog.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

namespace {

constexpr double kStep = 20000;  // the set takes any offset as "step aside"

class Spreading {
 public:
  Spreading(TDbAxisLabelSet& set, int reference, int added, const TADSGePoint3d& picked, int sideMode)
      : set_(set),
        reference_(reference),
        added_(added),
        picked_(picked),
        sideMode_(sideMode),
        radius_(set.GetCirRadius(0)) {}

  bool Run() {
    if (!IsCrowded()) return false;
    const auto [first, last] = Cluster();
    const bool isOdd = (last - first) % 2 == 0;
    const int middle = (first + last) / 2;
    const bool alike = RunAlike();
    for (int i = first; i <= last; i++) {
      const auto direction = alike ? DirectionAlike() : DirectionAcross(i);
      const double step = isOdd && i == middle ? HalfStep(i, alike) : i > middle ? kStep : -kStep;
      if (!Move(i, direction * step, alike)) return false;
    }
    return true;
  }

 private:
  // Between points of two axes, on that side of those with the new number where they are closer: the inner
  // circles of radial axes meet first.
  template <class PointOf>
  double Apart(int a, int b, PointOf pointOf) const {
    double apart = 1e300;
    for (const int side : {0, 1})
      if (set_.GetVisSides() & set_.GetAxisVisSides(added_) & (1 << side))
        apart = std::min(apart, pointOf(a, side).Distance2d(pointOf(b, side)));
    return apart;
  }

  bool IsCrowded() const {
    const auto centre = [&](int index, int side) { return set_.GetLabelCenter(index, side); };
    const auto touches = [&](int other) { return Apart(added_, other, centre) <= 2 * radius_; };
    return (added_ > 0 && touches(added_ - 1)) || (added_ + 1 < set_.GetAxisNum() && touches(added_ + 1));
  }

  // The new axis and its neighbours as far as their circles would touch: the first and the last one.
  std::pair<int, int> Cluster() const {
    const auto beyondEnd = [&](int index, int side) {
      const auto axis = set_.GetAxis(index);
      return PointAt(side ? axis.EndPoint() : axis.StartPoint(), axis.IDirection(side) + M_PI,
                     radius_ + FromMillimetres(4000));
    };
    const auto touches = [&](int a, int b) { return Apart(a, b, beyondEnd) < 4.2 * radius_; };
    int first = added_, last = added_;
    while (first > 0 && touches(first - 1, first)) first--;
    while (last + 1 < set_.GetAxisNum() && touches(last, last + 1)) last++;
    return {first, last};
  }

  // The axes run side by side, so that all labels move along one direction.
  bool RunAlike() const {
    const auto a = set_.GetAxis(reference_), n = set_.GetAxis(added_);
    if (!a.IsLine()) return true;
    return std::fabs(std::sin(a.IDirection(0) - n.IDirection(0))) < VekGeLib::_angSnap &&
           GetPtSegmentRelation(a.StartPoint(), n) == kOff;
  }

  AcGeVector3d DirectionAlike() const {
    const auto across = set_.GetAxis(added_).StartPoint() - set_.GetAxis(reference_).StartPoint();
    return reference_ < added_ ? across : -across;
  }

  AcGeVector3d DirectionAcross(int index) const {
    const auto axis = set_.GetAxis(index);
    const AcGeVector3d inwards = axis.StartPoint() - axis.EndPoint();
    const bool counterClockwise = set_.GetOrthoCurve(1, 0).GetBulge() >= 0;
    return (counterClockwise ? inwards : -inwards).normal().perpVector();
  }

  // The middle one of an odd number goes half a step to the side on which it lies already.
  double HalfStep(int index, bool alike) const {
    const auto axis = set_.GetAxis(index);
    const auto label = set_.GetLabelCenter(index, 1);
    const auto beyond = PointAt(axis.EndPoint(), axis.IDirection(1) + M_PI, radius_);
    const double own = alike ? acutAngle(axis.StartPoint(), beyond) : axis.IDirection(0);
    const double difference = NormalizeAngle(acutAngle(axis.StartPoint(), label)) - NormalizeAngle(own);
    if (std::fabs(difference) <= VekGeLib::g_angleZero) return 0;
    return difference < 0 ? -0.5 : 0.5;
  }

  int GripAt(const TADSGePoint3d& centre) const {
    AcGePoint3dArray grips;
    set_.getGripPoints(grips);
    for (size_t i = 0; i < grips.size(); i++)
      if (centre.Distance2d(grips[i]) <= VekGeLib::g_distZero) return static_cast<int>(i);
    return -1;
  }

  void MoveGrip(int grip, const AcGeVector3d& offset) {
    AcArray<int> indices;
    indices.append(grip);
    if (!offset.isZeroLength()) set_.moveGripPointsAt(indices, offset);
  }

  // False: the set offers none of the labels.
  bool Move(int index, const AcGeVector3d& offset, bool alike) {
    const auto start = set_.GetLabelCenter(index, 0), end = set_.GetLabelCenter(index, 1);
    const int atStart = GripAt(start), atEnd = GripAt(end);
    if (atStart < 0 && atEnd < 0) return false;
    const AcGeVector3d endOffset = alike ? offset : -offset;
    if (sideMode_ == CAddAxisNumDlg::kBothSides) {
      if (atStart >= 0) MoveGrip(atStart, offset);
      if (atEnd >= 0) MoveGrip(atEnd, endOffset);
      return true;
    }
    const bool pickedAtEnd = picked_.Distance2d(end) < picked_.Distance2d(start);
    const bool moveEnd = sideMode_ == CAddAxisNumDlg::kPickedSide ? pickedAtEnd : !pickedAtEnd;
    const int grip = moveEnd ? atEnd : atStart;
    if (grip >= 0) MoveGrip(grip, moveEnd ? endOffset : offset);
    return true;
  }

  TDbAxisLabelSet& set_;
  int reference_, added_;
  TADSGePoint3d picked_;
  int sideMode_;
  double radius_;
};

}  // namespace

bool SpreadCrowdedLabels(TDbAxisLabelSet& set, int reference, int added, const TADSGePoint3d& picked,
                         int sideMode) {
  return reference >= 0 && added >= 0 && Spreading(set, reference, added, picked, sideMode).Run();
}
