// Doors, windows and holes as entities, and how they are drawn.
#include "platform/kernel/entities/building/opening.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/entities/building/opening_number.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

// Draws a door, window or hole as one entity around a TOpeningData, which works out where its
// parts lie. Drawing takes the four-edged outline from there, puts in the jambs, then what the
// kind calls for, then a bay, and the number last. Number() finds the place of the text afresh at
// each call, so drawing, the sub text and the test against axes agree. The jamb grips change the
// width through ChangeSize, which lets the number follow.
VEK_CLASS_BODY(TDbOpening, TDbEntity, L"VEK_OPENING")
VEK_EDIT_METHOD_BODY(TDbOpening)

namespace {

constexpr int kByLayer = 256;
constexpr double kLeafLength = 0.975, kLeafThickness = 0.05;  // of the door's width

// A leaf that stands open, square to the wall, with the way it swings. inwards: from the hinge into the
// opening.
void DrawLeaf(ZYGiExplodeDrawBase& target, const TADSGePoint3d& hinge, const TADSGePoint3d& inwards,
              const TADSGePoint3d& opens, double width, bool thick) {
  // For a width of 900 a thick leaf is 877.5 long and 45 thick; a thin one is a single line of the
  // full 900.
  const TADSGePoint3d tip = hinge + opens * (width * (thick ? kLeafLength : 1));
  if (thick) {
    const TADSGePoint3d across = inwards * (width * kLeafThickness);
    target.Line(hinge, tip);
    target.Line(tip, tip + across);
    target.Line(tip + across, hinge + across);
    target.Line(hinge + across, hinge);
  } else {
    target.Line(hinge, tip);
  }
  // The cross product tells on which side of inwards the leaf stands: (1, 0) and (0, 1) give 1, so
  // the quarter circle from the far end of the width to the tip runs counter-clockwise. The other
  // hand gives a negative value and a clockwise arc.
  const double turn = inwards.x * opens.y - inwards.y * opens.x;
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Ends);  // a click on it does not mean its centre
  DrawCurve(target, {hinge + inwards * width, tip, turn > 0 ? M_PI / 2 : -M_PI / 2, 1});
}

void DrawDashed(ZYGiExplodeDrawBase& target, const ZYGeCurveSegment& curve, double dash) {
  const double length = curve.GetLength();
  constexpr double kHalf = 1e-6;  // what lies half way goes down, also where its bits fall short or beyond
  // A row that begins and ends with a dash has n dashes and n - 1 gaps of the same size, so n =
  // (length / dash + 1) / 2. Length 1000 and dash 100 give 5.5, which goes down to 5, and the step
  // becomes 1000 / 9. A very short curve still gets one dash, and the upper limit bounds the work.
  const int steps = static_cast<int>(std::clamp(std::round((length / dash + 1) / 2 - kHalf), 1.0, 1000.0));
  const double step = length / (2 * steps - 1);
  for (int i = 0; i < steps; i++) {
    TADSGePoint3d from, to;
    curve.Polar(2 * i * step, from, 1);
    curve.Polar((2 * i + 1) * step, to, 1);
    ZYGeCurveSegment piece = curve;
    piece.SetPoints(from, to);
    DrawCurve(target, piece);
  }
}

}  // namespace

CString TDbOpening::GetSubKind() const {
  switch (data_.kind) {
    case TOpeningData::kDoor:
      // Only a plain door is looked at for the prefix; the other door kinds keep their own names
      // whatever their number.
      return data_.number.Left(2) == L"FM" ? L"防火门" : L"门";
    case TOpeningData::kHole: {
      int type = 0;
      specialty_.GetAt(L"holeType", type);
      return type == 1 ? L"圆洞" : L"洞口";
    }
    case TOpeningData::kArcWindow:
      return L"弧窗";
    case TOpeningData::kCorner:
      return L"转角窗";
    case TOpeningData::kDoorWindow:
      return L"门联窗";
    case TOpeningData::kUnequalLeaves:
      return L"子母门";
    case TOpeningData::kGroup:
      return L"组合门窗";
    // Extended openings end here too, as does a kind that the enum does not name.
    default:
      return L"窗";
  }
}

void TDbOpening::ChangeSize(const std::function<void(TOpeningData&)>& change) {
  assertWriteEnabled();
  // Evaluated once before and once after the change, so the old size must be taken first. C1515
  // widened to 1800 has 1515 before and 1815 after, and becomes C1815; a number that does not end
  // in 1515 stays as it is.
  const auto size = [this] { return SizeInNumber(data_.width, data_.height, Millimetres(100)); };
  const CString before = size();
  change(data_);
  FollowSize(data_.number, before, size());
}

double TDbOpening::GetHoleElevation() const {
  // With a bottom at 900, a height of 1500 and elevationBase 1 this is 900 + 750 = 1650, whatever
  // the drawing unit.
  return data_.NamedElevation() / Millimetres(1);
}

void TDbOpening::SetSpecialtyValue(const wchar_t* key, int value) {
  assertWriteEnabled();
  specialty_.SetAt(key, value);
}

int TDbOpening::IsValid() const {
  return data_.width > VekGeLib::DistanceTolerance;
}

void TDbOpening::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  // Reading and writing run through the same calls, so their order is the order of the stored
  // fields. The data may store two more for a bay window before textLayer comes.
  data_.FileFields(filer);
  filer.Field("textLayer", 340, textLayer_);
  filer.Field("textStyle", 340, textStyle_);
  filer.Field("deviceHole", 70, deviceHole_);
  filer.Field("styleName", 1, styleName_);
  specialty_.File(filer);
}

bool TDbOpening::FilterGroup(int group, CString& value) const {
  // The group is the one under which TOpeningData files its kind. For other groups value stays
  // untouched.
  if (group != 71) return false;
  value.Format(L"%d", data_.kind);
  return true;
}

void TDbOpening::Changed(ObjectChange change) {
  OpeningChanged(*this, change);
}

void TDbOpening::AddPickCurves(std::vector<DrawnPath>& curves) const {
  TADSGePoint3d start, end;
  data_.GetSidePoints(start, end);
  // The angle 0 makes this a straight line, also for an arc window.
  curves.push_back(ToDrawnPath({start, end, 0, 1}));
}

Acad::ErrorStatus TDbOpening::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  ZYGePoly2D outline;
  data_.GetOutlinePoly(data_.insertion.z, outline);
  ZYGeCurveSegment startJamb, rightFace, endJamb, leftFace;
  // The order is that of the nodes in GetOutlinePoly. The right face therefore runs from the start
  // jamb to the end jamb, on which the door with a window beside it relies below. The faces are
  // not drawn yet, since each kind fills the gap in its own way.
  outline.Nth(0, startJamb), outline.Nth(1, rightFace), outline.Nth(2, endJamb), outline.Nth(3, leftFace);
  DrawCurve(target, startJamb);
  DrawCurve(target, endJamb);

  TADSGePoint3d start, end;
  data_.GetSidePointsOnBase(start, end);
  const TADSGePoint3d along = Towards(data_.rotation);
  // With rotation 0 and sideCode 0 the leaf opens towards +y, hangs at the right-hand jamb, and
  // inwards points to -x. Leaves hang on the base line, not on the middle of the wall.
  const TADSGePoint3d opens = Towards(data_.rotation + (data_.sideCode < 2 ? M_PI / 2 : -M_PI / 2));
  const bool hingeAtEnd = data_.sideCode == 0 || data_.sideCode == 3;
  const TADSGePoint3d hinge = hingeAtEnd ? end : start, other = hingeAtEnd ? start : end;
  const TADSGePoint3d inwards = hingeAtEnd ? -along : along;
  const double width = data_.width, first = data_.GetFirstLeaf();
  // Four lines from face to face.
  const auto drawGlass = [&](const ZYGeCurveSegment& face) {
    // In a wall of 240 they lie at 0, 80, 160 and 240 from the given face, so the last one is the
    // opposite face.
    for (int i = 0; i < 4; i++) DrawCurve(target, face.Offset(0, data_.wallThickness * i / 3));
  };
  switch (data_.kind) {
    case TOpeningData::kDoor:
      DrawLeaf(target, hinge, inwards, opens, width, true);
      break;
    case TOpeningData::kUnequalLeaves:
      // The first leaf hangs at the jamb opposite the hinge. Both widths add up to the whole, so
      // the closed leaves meet: 1200 without a usable first width gives 800 and 400.
      DrawLeaf(target, other, -inwards, opens, first, false);
      DrawLeaf(target, hinge, inwards, opens, width - first, false);
      break;
    case TOpeningData::kDoorWindow: {
      DrawLeaf(target, hinge, inwards, opens, first, false);
      ZYGeCurveSegment beside = rightFace;
      TADSGePoint3d post;
      // The leaf takes its share from the hinge, so the post is measured from that end of the
      // face: 0 counts from the end, 1 from the start. Of 2400 with the usual share, 1600 are door
      // and 800 are glass.
      rightFace.Polar(first, post, hingeAtEnd ? 0 : 1);
      if (hingeAtEnd)
        beside.SetPoints(rightFace.StartPoint(), post);
      else
        beside.SetPoints(post, rightFace.EndPoint());
      drawGlass(beside);
      const double left = data_.rotation + M_PI / 2;
      target.Line(post, post + Towards(left) * data_.wallThickness);
      break;
    }
    case TOpeningData::kHole:
      for (const ZYGeCurveSegment& face : {rightFace, leftFace}) DrawDashed(target, face, printScale_);
      break;
    default:
      drawGlass(rightFace);
  }
  // Comes on top of what the kind has drawn, and stands out to the side that sideCode names for
  // leaves.
  if (const XBayWindow* bay = data_.GetBayWindow()) {
    TDPtrList<ZYGePoly2D> outlines;
    const double outwards = data_.rotation + (data_.sideCode < 2 ? M_PI / 2 : -M_PI / 2);
    bay->GetPolyCurve(data_.GetChordMiddle(), outwards, width, data_.wallThickness,
                      data_.m_nSlab & TOpeningData::kSlabAtStart, data_.m_nSlab & TOpeningData::kSlabAtEnd,
                      outlines, 0, Millimetres(1));
    for (const ZYGePoly2D& path : outlines) DrawPath(target, path);
  }

  // Kept so that the layer of the number does not stay set for what is drawn after it.
  const AcDbObjectId layer = target.GetLayer();
  DimensionSizes look = LookOfOpeningNumber(TextStyleOr(textStyle_));
  if (!textLayer_.isNull()) {
    target.SetLayer(textLayer_);
    // Only when the opening itself has its colour by layer; otherwise the colour of the look
    // stands.
    if (colorIndex() == kByLayer) look.textColour = kByLayer;  // of that layer
  }
  DrawDimensionText(target, Number(), look);
  target.SetLayer(layer);
  return Acad::eOk;
}

// Beside the face on the right of the wall as it was drawn, unless a leaf or a bay stands out of the wall
// there, or else its thicker half lies there: that is the outside, where the dimensions are. An axis that ran
// through the number when the window was new has turned it to the other side.
CentredText TDbOpening::Number() const {
  const bool standsOut = data_.IsDoor() || data_.GetBayWindow();
  const bool isEven = std::abs(data_.baseOffset) <= VekGeLib::DistanceTolerance;
  // A base line left of the middle means that the right half is the thicker one: 180 on the right
  // and 60 on the left give an offset of 60, and the number goes to the left.
  const bool isUsuallyLeft = isEven ? data_.isWallTurned : data_.baseOffset > 0;
  // Leaves and bays put the number on the side they do not open to, and isNumberTurned has no say
  // there.
  const bool isLeft = standsOut ? data_.sideCode >= 2 : isUsuallyLeft != data_.isNumberTurned;
  const double away = data_.rotation + (isLeft ? M_PI / 2 : -M_PI / 2);
  // The chord of an arc window lies off the middle line, from which half the thickness would miss
  // the face; its insertion point lies on that line.
  const TADSGePoint3d middle = data_.IsLinear() ? data_.GetChordMiddle() : data_.insertion;
  return PlaceOpeningNumber(data_.number, middle + Towards(away) * (data_.wallThickness / 2), away,
                            GetSubTextRotation(0), TextStyleOr(textStyle_), printScale_);
}

void TDbOpening::KeepNumberOffAxes() {
  const auto isStruck = [this] {
    const CentredText number = Number();
    // The probe is one text height long and crosses the number at its centre, square to the way it
    // reads. So it meets axes that run along the text, while one that crosses only its first or
    // last character goes unnoticed.
    const TADSGePoint3d half = Towards(number.angle + M_PI / 2) * (number.height / 2);
    return AxesAcross(ZYGeLine(number.centre - half, number.centre + half)).Length() > 0;
  };
  if (!isStruck()) return;
  bool& isTurned = EditOpeningData().isNumberTurned;
  isTurned = !isTurned;
  // Number() reads the flag anew, so this tests the other side. If an axis runs there as well, or
  // the side is fixed by a leaf or bay, the number goes back.
  if (isStruck()) isTurned = !isTurned;
}

double TDbOpening::GetSubTextRotation(int) const {
  return ReadableAngle(data_.rotation, layoutRotation_);
}

TSubText* TDbOpening::GetSubText(int index) const {
  return index == 0 ? SubTextOf(Number()) : nullptr;
}

void TDbOpening::SetSubText(int index, const wchar_t* text) {
  if (index == 0) EditOpeningData().number = text;
}

Acad::ErrorStatus TDbOpening::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const double scale = PlanScale(m);
  // Must be taken while rotation still holds the old direction.
  const AcGeVector3d along = m * Towards(data_.rotation);
  data_.insertion = m * AcGePoint3d(data_.insertion);
  data_.rotation = std::atan2(along.y, along.x);
  // What the wall says is scaled along with the opening's own sizes, so that jambs, faces and
  // leaves still fit together.
  for (double* length : {&data_.width, &data_.height, &data_.elevation, &data_.depth, &data_.firstLeafWidth,
                         &data_.extensions[0], &data_.extensions[1], &data_.deviceThick, &data_.slab,
                         &data_.wallThickness, &data_.baseOffset, &data_.wallRadius})
    *length *= scale;
  if (data_.bayWindow) data_.bayWindow->depth *= scale;
  if (m.IsMirroring()) {
    // As its wall it runs the other way then. It opens to the same side, but its jambs change places.
    data_.rotation += M_PI;
    // Mirroring swaps left and right, and running the other way swaps them back; so baseOffset and
    // wallRadius keep their signs. Only the hinge changes its code: 0 with 1, 2 with 3.
    data_.sideCode ^= 1;
    std::swap(data_.extensions[0], data_.extensions[1]);
  }
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbOpening::subGetGripPoints(AcGePoint3dArray& points) const {
  TADSGePoint3d start, end;
  data_.GetSidePoints(start, end);
  // subMoveGripPointsAt goes by this order: 0 moves the whole, 1 and 2 the jambs.
  points.insert(points.end(), {data_.insertion, start, end});
  return Acad::eOk;
}

void TDbOpening::AddHandGrips(std::vector<Grip>& grips) const {
  BindToWalls(*this, grips, 0);
}

Acad::ErrorStatus TDbOpening::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  // The insertion point carries the jambs with it, so when it is among the grips the others must
  // not be applied as well.
  if (indices.contains(0)) {
    data_.insertion = AcGePoint3d(data_.insertion) + offset;
    return Acad::eOk;
  }
  bool fits = true;
  ChangeSize([&](TOpeningData& data) {
    for (const int grip : indices)
      if (grip == 1 || grip == 2) fits &= data.MoveJamb(grip - 1, offset);
  });
  return fits ? Acad::eOk : Acad::eInvalidInput;
}
