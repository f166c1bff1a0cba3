// TDriftLabel: where an axis comes into the view and its number lies outside, the number shows inside the
// edge until the user goes on.
#include <algorithm>
#include <optional>

#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/point_relations.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/windows/painting/system_look.h"

namespace {

// Finds axes that cross the view while their numbers lie outside it, and shows a copy of each such
// number just inside the edge for as long as one prompt waits. TDriftLabel measures the view once,
// and both passes, over references and over the sets of the drawing, feed one list through
// AddNumbersOf. The list is thinned only when it is complete, as numbers are compared with each
// other. The sets in the drawing are only read: what is shown are clones, which move from the list
// into the temporary entities.
struct View {
  double radius;  // of the numbers in it
  ZYGePoly2D edge;
  ZYGePoly2D inner;  // where their centres stand that touch the edge from inside
};

View LookAtDrawing() {
  TADSGePoint3d low, high;
  VekExport::GetScreenCorner(low, high);
  double width = 0, height = 0;
  VekExport::GetScreenSize(width, height);
  resbuf screen{};
  const bool isKnown = acedGetVar(L"SCREENSIZE", &screen) == RTNORM && screen.resval.rpoint[1] >= 1;
  const double pixels = isKnown ? std::floor(screen.resval.rpoint[1]) : 1080;
  // Height over pixels is the size of one pixel in the drawing, so the circle keeps its size on
  // the monitor however small the viewport is. With a height of 10800 over 540 pixels, a screen of
  // 1080 and a ratio of 0.01, that is 20 × 1080 × 0.01 = 216.
  const double radius = height / pixels * GetSystemMetrics(SM_CYSCREEN) * g_dShowAxisLabelDiaRatio;
  const TADSGePoint3d inwards(radius, radius);
  return {radius, ZYGeRectAngle(low, high).AsPoly2D(),
          ZYGeRectAngle(low + inwards, high - inwards).AsPoly2D()};
}

// A number inside the edge of the view.
struct DriftingNumber {
  std::unique_ptr<TDbAxisLabelSet> label;  // of this axis alone
  AcDbObjectId space;
  ZYGeCurveSegment axis;  // as it is drawn
  TADSGePoint3d centre;
  double leader;
};

// From the circle along the leader and on along the axis.
ZYGePoly2D WayFromNumber(const TDbAxisLabelSet& set, int index, int side) {
  // Side 1 is turned round so that the way starts at the number on either side and distances along
  // it grow inwards.
  const auto axis = side == 0 ? set.GetAxis(index) : Reversed(set.GetAxis(index));
  const double leader = LeaderLength(set, index, side) + set.GetCirRadius(kDrawn);
  ZYGePoly2D way;
  // The direction at the start plus half a turn points away from the axis; leader and radius
  // together reach the centre of the circle.
  way.AppendNode(PointAt(axis.StartPoint(), axis.IDirection(0) + M_PI, leader));
  way.AppendSegment(axis, 1);
  return way;
}

// How far along the way it first crosses the edge; nothing: nowhere.
std::optional<double> FirstCrossing(const ZYGePoly2D& way, const ZYGePoly2D& edge) {
  std::optional<double> first;
  double before = 0;
  for (int i = 0; i < way.TotalSegments(); i++) {
    ZYGeCurveSegment part, border;
    way.Nth(i, part);
    for (int k = 0; k < edge.TotalSegments(); k++) {
      edge.Nth(k, border);
      TADSGePoint3d points[2];
      const int count = part.Intersection(border, points[0], points[1]);
      // Hits come border by border, not in their order along the way, so the smallest distance is
      // kept.
      for (int each = 0; each < count; each++) {
        const double place = before + part.PathDistance(points[each], 1);
        if (!first || place < *first) first = place;
      }
    }
    // Later parts lie further along, so the first part with a hit decides. A part 3000 long
    // without one, then a part hit at 2000 and 9000, gives 5000.
    if (first) break;
    before += part.GetLength();
  }
  return first;
}

// The set with one axis that runs inwards from its circle.
std::unique_ptr<TDbAxisLabelSet> LabelAt(const TDbAxisLabelSet& set, int index, int side,
                                         const TADSGePoint3d& centre, double inwards, double radius) {
  // The source set is const and may be a short-lived piece of a block; all changes below go to
  // this copy, which the caller owns.
  std::unique_ptr<TDbAxisLabelSet> label(TDbAxisLabelSet::cast(set.clone()));
  KeepAxes(*label, {index});
  constexpr double kLeader = 0.01;  // of the radius
  // The axis begins one radius and a tiny leader from the centre, so that the circle lands on it.
  // With a radius of 100 the stub runs from 101 to 201 and the leader is 1.
  const auto near = PointAt(centre, inwards, (1 + kLeader) * radius), far = PointAt(near, inwards, radius);
  // Side 1 is the end point of an axis, so the stub is drawn towards the circle there.
  label->SetFirstAxis(side == 0 ? ZYGeLine(near, far) : ZYGeLine(far, near));
  label->SetVisSides(1 << side);
  label->SetLeaderLenOneByOne(side, kLeader * radius, kDrawn);
  label->SetCirRadius(radius, kDrawn);
  label->SetDrawLeader(0);
  label->setColorIndex(static_cast<uint16_t>(g_nShowAxisLabelColor));
  // Layers of references bear the name of their file.
  if (const CString layer = label->layer(); layer.Find(L'|') >= 0)
    label->setLayer(InitLayer(WithoutReference(layer), 1));
  return label;
}

void AddNumbersOf(const TDbAxisLabelSet& set, AcDbObjectId space, const View& view,
                  std::vector<DriftingNumber>& numbers) {
  const auto isInView = [&](const TADSGePoint3d& p) { return GetPtPolyRelation(p, view.edge) == kInside; };
  for (int i = 0; i < set.GetAxisNum(); i++)
    for (const int side : {0, 1}) {
      // Bit 0 stands for the start and bit 1 for the end; the set and the axis must both show the
      // side. With 3 for the set and 2 for the axis, only side 1 goes on.
      if (!(set.GetVisSides() & set.GetAxisVisSides(i) & (1 << side))) continue;
      const auto way = WayFromNumber(set, i, side);
      // A number whose centre is already in the view needs no copy.
      if (isInView(*way.First()) || isInView(set.GetLabelCenter(i, side))) continue;
      // Crossing the inner outline, not the edge itself, leaves room for the whole circle. An axis
      // that only clips the margin between the two gets no number.
      const auto crossing = FirstCrossing(way, view.inner);
      if (!crossing) continue;
      const auto centre = way.GetPoint(*crossing);
      // The direction is measured to a point one radius further on, so it follows the way where
      // that bends.
      const double inwards = acutAngle(centre, way.GetPoint(*crossing + view.radius));
      numbers.push_back({LabelAt(set, i, side, centre, inwards, view.radius), space, set.GetAxis(i), centre,
                         LeaderLength(set, i, side)});
    }
}

// Sets inside blocks take part as the package's option for references says.
void AddNumbersInReferences(const View& view, std::vector<DriftingNumber>& numbers) {
  TPickEntSet references;
  const TRBList filter(RTDXF0, kReferences);
  // State 1 takes the references that touch the view, 2 takes all of them, and any other value
  // leaves the set empty. The corners are converted because selection expects them in the user's
  // coordinates.
  if (g_nRefState == 1)
    references.Get(L"C", WcsToUcs(*view.edge.First()), WcsToUcs(*view.edge[2]), filter);
  else if (g_nRefState == 2)
    references.Get(L"X", nullptr, nullptr, filter);
  for (const auto id : references) {
    const auto* const reference = AcDbEntity::cast(LiveObject(id));
    if (!reference) continue;
    for (const auto& piece : CollectBlockRefEntities(*reference))
      if (const auto* const set = TDbAxisLabelSet::cast(piece.get()))
        AddNumbersOf(*set, reference->ownerId(), view, numbers);
  }
}

// Where an axis has several rows of numbers, the nearest one counts.
void LeaveOutFurtherRows(std::vector<DriftingNumber>& numbers) {
  const double near = FromMillimetres(10), apart = FromMillimetres(1);
  const auto isFurther = [&](const DriftingNumber& number) {
    // Both numbers must belong to an axis with the same ends and stand close together on the
    // screen. The margin in leader length keeps two equal rows from removing each other; of
    // leaders 10, 20 and 30 long, only the first could stay.
    return std::any_of(numbers.begin(), numbers.end(), [&](const DriftingNumber& other) {
      return number.leader > other.leader + apart && number.centre.Distance2d(other.centre) < near &&
             number.axis.StartPoint() == other.axis.StartPoint() &&
             number.axis.EndPoint() == other.axis.EndPoint();
    });
  };
  // All verdicts are reached before anything is erased: erasing shifts the elements that isFurther
  // looks through.
  std::vector<bool> leaves;
  for (const auto& number : numbers) leaves.push_back(isFurther(number));
  size_t index = 0;
  std::erase_if(numbers, [&](const auto&) { return leaves[index++]; });
}

// Turning the wheel would zoom and leave the numbers at the edge of the old view. As Enter it ends
// the point prompt instead; FALSE lets the changed message go on to the editor.
BOOL WheelIsEnter(MSG* message) {
  if (message->message == WM_MOUSEWHEEL) {
    message->message = WM_KEYDOWN;
    message->wParam = VK_RETURN;
  }
  return FALSE;
}

}  // namespace

void TDriftLabel() {
  const auto view = LookAtDrawing();
  std::vector<DriftingNumber> numbers;
  AddNumbersInReferences(view, numbers);
  TPickEntSet sets;
  sets.Get(L"A", nullptr, nullptr, TRBList(RTDXF0, L"VEK_AXIS_LABEL"));
  for (const auto id : sets)
    if (const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead); set)
      AddNumbersOf(*set, set->ownerId(), view, numbers);
  LeaveOutFurtherRows(numbers);
  if (numbers.empty()) return;

  // This vector must outlive the prompt below, as it holds what is on the screen. The labels in
  // the list are null once they are moved.
  std::vector<TemporaryEntity> shown;
  for (auto& number : numbers) {
    shown.emplace_back(number.space, std::move(number.label));
    TEntitySet(shown.back().Id()).Highlight();
  }
  acedRegisterFilterWinMsg(WheelIsEnter);
  TADSGePoint3d anywhere;
  // The result is ignored: a point, Enter or a cancel all end the wait, and the filter comes off
  // in each case.
  acedGetPoint(nullptr, L" ", anywhere);
  acedRemoveFilterWinMsg(WheelIsEnter);
}
