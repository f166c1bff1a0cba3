// Dots, heads, crosses and heavy lines.
#include "platform/kernel/entities/symbol/symbol_marks.h"

#include <numbers>

// A ring whose width reaches its middle.
void DrawDot(ZYGiExplodeDrawBase& target, const TADSGePoint3d& centre, double diameter) {
  const TADSGePoint3d quarter(diameter / 4);
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Middle);
  // Two half circles (bulge 1) of radius diameter / 4, drawn diameter / 2 wide: for a diameter of
  // 100 the path lies at 25 and covers 0 to 50 from the centre.
  target.Polyline({centre - quarter, centre + quarter}, {1, 1}, true, diameter / 2);
}

void DrawArrowHead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& tip, double direction, double length) {
  const TADSGePoint3d back = PointAt(tip, direction, -length);
  const double side = direction + std::numbers::pi / 2;
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Start);
  // The rear corners lie length behind the tip and length / 6 to either side, so a head 300 long
  // is 100 wide.
  target.Fill({tip, PointAt(back, side, length / 6), PointAt(back, side, -length / 6)});
}

void DrawCross(ZYGiExplodeDrawBase& target, const TADSGePoint3d& centre, double direction, double size) {
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Middle);
  // Two strokes at right angles, each reaching size / 2 to both sides of the centre.
  for (const double angle : {direction, direction + std::numbers::pi / 2})
    target.Line(PointAt(centre, angle, -size / 2), PointAt(centre, angle, size / 2));
}

void DrawHeavyLine(ZYGiExplodeDrawBase& target, const TADSGePoint3d& from, const TADSGePoint3d& to,
                   double width) {
  target.Polyline({from, to}, {}, false, width);
}
