// TAxisDimp: numbers at the ends of single axes, one axis after the other, whatever the rest of the grid has.
#include "annotate/axis/dims/commands.h"
#include "annotate/axis/dims/single_number_dialog.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// Where an axis ends, WCS, and how it runs on from there.
struct AxisEnd {
  TADSGePoint3d point;
  // inwards is the direction in radians from the end into the axis, so adding pi to it leads away
  // from the axis.
  double inwards, length;
  AxisEnd Outside(double distance) const {
    return {PointAt(point, inwards + M_PI, distance), inwards, length};
  }
};

struct Circle {
  TADSGePoint3d centre;
  double radius;
};

// Gives the end a label set of its own and returns its circle, measured before the set goes to the
// drawing, so that further numbers can be placed by it. leader is in drawing units.
Circle AddNumber(const AxisEnd& end, double leader, const wchar_t* number) {
  auto set = std::make_unique<TDbAxisLabelSet>();
  set->SetTextStyleId(InitTextStyle(kTextAxis));
  set->SetTextLayerId(InitLayer(LAY_AXIS_TEXT, 1));
  set->AddAxis(ZYGeLine(end.point, PointAt(end.point, end.inwards, end.length)), 0, number, kKeepOthers);
  set->SetSortAuto(0);
  set->HideSide(1, 1);
  set->SetLayoutRotation(UcsAngleToWcs(0));
  for (const int side : {0, 1}) set->SetLeaderLen(side, leader, kDrawn);
  const Circle circle{set->GetLabelCenter(0, 0), set->GetCirRadius(kDrawn)};
  // With an id the set belongs to the database and must be let go; with a null id it is deleted
  // here.
  if (!set->AddToCSpace(1).IsNull()) set.release();
  return circle;
}

// To the right of the circle, or to the left where the axis ends upwards to the left. Its width comes back.
double AddText(const Circle& circle, bool isLeft, const wchar_t* string) {
  constexpr double kHeight = 5.5 / 4;  // of the radius, as the numbers have it
  auto text = std::make_unique<TDbText>();
  text->SetStyleId(InitTextStyle(kTextAxis));
  text->SetHeight(kHeight * circle.radius, kDrawn);
  text->SetText(string);
  text->SetLayoutRotation(UcsAngleToWcs(0));
  text->SetAlignment(isLeft ? ZYGiExplodeDrawBase::kMR : ZYGiExplodeDrawBase::kML);
  // With a radius of 4 the text begins 4.8 from the centre, and the alignment makes it grow away
  // from the circle.
  text->SetLocation(PointAt(circle.centre, UcsAngleToWcs(isLeft ? M_PI : 0), 1.2 * circle.radius));
  text->setLayer(InitLayer(LAY_AXIS_TEXT, 1));
  const double width = text->GetExtents(kDrawn).x;
  if (!text->AddToCSpace(1).IsNull()) text.release();
  return width;
}

// leader: drawing units.
void AddNumbers(const AxisEnd& end, double leader, CManualDimAxisDlg::Look look,
                const std::vector<CString>& numbers) {
  const auto circle = AddNumber(end, leader, numbers[0]);
  const double radius = circle.radius;
  if (look == CManualDimAxisDlg::kCircles) {
    // Each further circle starts one diameter farther out and has no leader: with a leader of 10
    // and a radius of 4 they start at 18 and 26.
    for (size_t i = 1; i < numbers.size(); i++)
      AddNumber(end.Outside(leader + 2 * radius * i), 0, numbers[i]);
    return;
  }
  if (numbers.size() < 2 || numbers[1].IsEmpty()) return;
  // Judged in the user's system: 135 and 180 degrees put the text on the left, 90 and 270 on the
  // right.
  const double outwards = NormalizeAngle(WcsAngleToUcs(end.inwards + M_PI));
  const bool isLeft = outwards > M_PI / 2 + VekGeLib::_angSnap && outwards < M_PI + VekGeLib::_angSnap;
  if (look != CManualDimAxisDlg::kRange) {
    AddText(circle, isLeft, numbers[1]);
    return;
  }
  // Text and circles keep 1.2 radii from centre to text on both sides: with a radius of 4 and a
  // width of 3 the centres lie 12.6 apart.
  const double away = 2.4 * radius + AddText(circle, isLeft, L"～");
  const auto centre = PointAt(circle.centre, UcsAngleToWcs(isLeft ? M_PI : 0), away);
  // Without a leader the circle starts at the point given, so that point is set one radius inwards
  // of the wanted centre.
  AddNumber({PointAt(centre, end.inwards, radius), end.inwards, end.length}, 0, numbers[1]);
}

bool PickAxis(TEntitySet& axis, TADSGePoint3d& point) {
  const ScopedVariable endsAndNearest(L"OSMODE", 1 | 512);
  if (SelectEntity(L"\n点取待标注的轴线<退出>:", axis, point, AxisFilter(L"LINE,ARC")) != RTNORM)
    return false;
  point = UcsToWcs(point);
  return true;
}

}  // namespace

void TAxisDimp() {
  InitLayer(LAY_DIMAX, 1);
  CManualDimAxisDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 6016)) return;
  TEntitySet picked;
  TADSGePoint3d point;
  // Each pass reads the dialog anew, so a change made there between two picks counts for the next
  // axis.
  while (PickAxis(picked, point)) {
    const ZYGeCurveSegment axis(picked);
    const bool isEnd = point.Distance2d(axis.EndPoint()) <= point.Distance2d(axis.StartPoint());
    AddNumbers({axis.NearPoint(point), axis.IDirection(isEnd), axis.GetLength()},
               dialog.GetLeaderLength() * DocGetPScale(), dialog.GetLook(), dialog.GetNumbers());
  }
  dialog.DestroyWindow();
}
