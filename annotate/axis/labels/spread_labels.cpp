// Crowded labels step aside through the grips of their set.
#include "annotate/axis/labels/spread_labels.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "platform/kernel/services/options.h"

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
    const auto cluster = Cluster();
    const int count = static_cast<int>(cluster.size());
    const int middle = count % 2 ? count / 2 : count / 2 - 1;
    const bool alike = RunAlike();
    for (int i = 0; i < count; i++) {
      const bool halfStep = count % 2 && i == middle;
      const auto direction = alike ? DirectionAlike() : DirectionAcross(cluster[i]);
      const double step = halfStep ? HalfStep(cluster[i], alike) : i > middle ? kStep : -kStep;
      if (!Move(cluster[i], direction * step, alike)) return false;
    }
    return true;
  }

 private:
  double ToNeighbour(int other) const {
    if (other < 0 || other >= set_.GetAxisNum()) return 0;
    return set_.GetLabelCenter(added_, 1).Distance2d(set_.GetLabelCenter(other, 1));
  }

  bool IsCrowded() const {
    const bool freeBefore = added_ == 0 || ToNeighbour(added_ - 1) > 2 * radius_;
    const bool freeAfter = added_ == set_.GetAxisNum() - 1 || ToNeighbour(added_ + 1) > 2 * radius_;
    return !(freeBefore && freeAfter);
  }

  TADSGePoint3d ExtendedEnd(int index) const {
    const auto axis = set_.GetAxis(index);
    TADSGePoint3d end;
    acutPolar(axis.EndPoint(), axis.IDirection(1) + M_PI, radius_ + 4000, end);
    return end;
  }

  // The new axis and its neighbours as far as their circles would touch, in order.
  std::vector<int> Cluster() const {
    std::vector<int> cluster{added_};
    const auto touches = [&](int a, int b) {
      return ExtendedEnd(a).Distance2d(ExtendedEnd(b)) < 4.2 * radius_;
    };
    for (int i = added_; i + 1 < set_.GetAxisNum() && touches(i, i + 1); i++) cluster.push_back(i + 1);
    for (int i = added_; i > 0 && touches(i, i - 1); i--) cluster.push_back(i - 1);
    std::sort(cluster.begin(), cluster.end());
    return cluster;
  }

  // The axes run side by side, so that all labels move along one direction.
  bool RunAlike() const {
    const auto a = set_.GetAxis(reference_), n = set_.GetAxis(added_);
    if (!a.Is(0)) return true;
    return std::fabs(std::sin(a.IDirection(0) - n.IDirection(0))) < VekGeLib::_angSnap &&
           GetPtSegmentRelation(a.StartPoint(), n) == 0;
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
    TADSGePoint3d beyond;
    acutPolar(axis.EndPoint(), axis.IDirection(1) + M_PI, radius_, beyond);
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
