// The in-sight symbol: circle, triangles and numbers.
#include "platform/kernel/entities/symbol/in_sight.h"

#include <algorithm>
#include <numbers>

#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

// Draws a circle with filled triangles that show where views look. In style 0 the non-empty
// numbers each get a triangle on their own side; in style 1 a number stands over a drawing number
// and one triangle follows the symbol's direction. ExplodeOrDraw takes texts from PlaceText, then
// adds the circle and the triangles. Angles start from Direction(), and lengths from radius_,
// which is in paper units and passes through Paper() before it meets a WCS point.
VEK_CLASS_BODY(TDbInSight, TDbSymbWithText, L"VEK_TDBINSIGHT")
VEK_EDIT_METHOD_BODY(TDbInSight)

namespace {

constexpr double kPi = std::numbers::pi;
// Directions of the numbers of style 0 from the symbol's own, in the order of the sub-texts.
constexpr double kSides[] = {kPi / 2, -kPi / 2, kPi, 0};

}  // namespace

TDbInSight::TDbInSight() : radius_(g_dInSightDia / 2) {}

const wchar_t* TDbInSight::GetDefaultLayer() const {
  return LAY_INSIGHT_DIM;
}

// In style 0 this order must match kSides, which is indexed by the same sub-text number. Both
// styles share top_.
std::vector<CString*> TDbInSight::TextFields() {
  if (m_nMapNo) return {&top_, &mapNo_};
  return {&top_, &bottom_, &left_, &right_};
}

// With only the left number filled, the last index seen is 2 and the result is pi. A lone right
// number also gives 0, the same as several views or none.
double TDbInSight::TurnOfOnlyView() const {
  if (m_nMapNo) return 0;
  int views = 0, view = 0;
  for (int i = 0; i < GetSubTextNum(); i++)
    if (!GetStoredText(i).IsEmpty()) views++, view = i;
  return views == 1 ? kSides[view] : 0;
}

std::unique_ptr<TDbText> TDbInSight::PlaceText(int index) const {
  const CString number = GetStoredText(index);
  if (number.IsEmpty()) return nullptr;
  TADSGePoint3d place = m_ptPosition;
  // These limits hold for a lone number in style 0, which stays in the centre and may use most of
  // the circle.
  double room = 1.6 * radius_, height = std::min(GetTextHeight(), radius_);  // ps
  if (m_nMapNo) {
    place += Up((index == 0 ? 0.42 : -0.42) * Paper(radius_));
    height = std::min(height, 0.6 * radius_);
    room = 1.3 * radius_;
  } else {
    int numbers = 0;
    for (int i = 0; i < GetSubTextNum(); i++) numbers += !GetStoredText(i).IsEmpty();
    // Several numbers move towards their triangles and must be smaller. With radius 5 and text
    // height 3.5, the height becomes 2.75 and the room 3.5.
    if (numbers > 1) {
      place = PointAt(place, Direction() + kSides[index], 0.6 * Paper(radius_));
      height = std::min(height, 0.55 * radius_);
      room = 0.7 * radius_;
    }
  }
  auto text = NewText(number, place, ZYGiExplodeDrawBase::kMC, height);
  text->SetXScale(1);
  const double width = text->GetExtents(kPaper).x;
  // Width grows in proportion to height, so one step is enough: a text 7 wide in a room of 3.5
  // gets half its height.
  if (width > room) text->SetHeight(height * room / width, kPaper);
  return text;
}

// What two tangents, square to each other, leave between them and the circle.
void TDbInSight::DrawTriangle(ZYGiExplodeDrawBase& target, double direction) const {
  constexpr int chords = 16;
  const double radius = Paper(radius_);
  // Tangents that touch the circle 45 degrees to either side of the direction meet at sqrt(2)
  // times the radius.
  std::vector<AcGePoint3d> outline = {PointAt(m_ptPosition, direction, radius * std::numbers::sqrt2)};
  // The inner edge follows the circle from +45 to -45 degrees in steps of 5.625 degrees, 17 points
  // in all.
  for (int i = 0; i <= chords; i++)
    outline.push_back(PointAt(m_ptPosition, direction + kPi / 4 - i * kPi / 2 / chords, radius));
  target.Fill(outline);
}

Acad::ErrorStatus TDbInSight::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < GetSubTextNum(); i++) {
    auto text = PlaceText(i);
    // In style 1 an empty number is replaced by a space, so the target still receives a text for
    // index 0.
    if (!text && m_nMapNo && i == 0) text = NewText(L" ", m_ptPosition, ZYGiExplodeDrawBase::kMC);
    if (text) TakeText(target, AsHostText(*text));
  }
  const double radius = Paper(radius_);
  target.Circle(m_ptPosition, radius);
  bool pointed = false;
  if (m_nMapNo) {
    target.Line(m_ptPosition - Along(radius), m_ptPosition + Along(radius));
  } else {
    for (int i = 0; i < GetSubTextNum(); i++) {
      if (GetStoredText(i).IsEmpty()) continue;
      DrawTriangle(target, Direction() + kSides[i]);
      pointed = true;
    }
  }
  // Reached in style 1, and in style 0 when all numbers are empty, so the symbol shows a direction
  // in either case.
  if (!pointed) DrawTriangle(target, Direction());
  return Acad::eOk;
}

bool TDbInSight::subWorldDraw(AcGiWorldDraw* draw) const {
  if (IsMask()) {
    AcGiSubEntityTraits& traits = draw->subEntityTraits();
    // The colour is changed for the disc alone and must be put back before the base class draws
    // the symbol over it.
    const int colour = std::exchange(traits.colour, -1);
    DrawnPath disc;
    disc.vertices = {m_ptPosition - Along(Paper(radius_)), m_ptPosition + Along(Paper(radius_))};
    // A bulge of 1 is a half circle, so two vertices at the ends of a diameter close to a full
    // disc.
    disc.bulges = {1, 1};
    disc.closed = disc.filled = true;
    draw->geometry().Draw(std::move(disc));
    traits.colour = colour;
  }
  return TDbSymbWithText::subWorldDraw(draw);
}

void TDbInSight::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  FilePoint(filer, "position", m_ptPosition);
  filer.Field("style", 70, m_nMapNo);
  filer.Field("radius", 40, radius_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("numberText", 1, top_);
  filer.Field("numberBottomText", 2, bottom_);
  filer.Field("numberLeftText", 3, left_);
  filer.Field("numberRightText", 4, right_);
  filer.Field("mapNoText", 5, mapNo_);
}

Acad::ErrorStatus TDbInSight::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const AcGeVector3d looks = m * Towards(Direction());
  // The remainder takes the short way round: from 350 degrees, a turn by 20 gives atan2 10, and
  // the difference of -340 becomes +20. The radius is left alone, so scaling moves the symbol
  // without resizing it.
  rotation_ += std::remainder(std::atan2(looks.y, looks.x) - Direction(), 2 * kPi);
  m_ptPosition = m * AcGePoint3d(m_ptPosition);
  // The left and right numbers lie on the axis of the direction and keep their places.
  if (m.IsMirroring() && !m_nMapNo) std::swap(top_, bottom_);  // they lie left and right of the direction
  return Acad::eOk;
}

Acad::ErrorStatus TDbInSight::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(m_ptPosition);
  points.push_back(PointAt(m_ptPosition, Direction(), Paper(radius_) * std::numbers::sqrt2));
  return Acad::eOk;
}

Acad::ErrorStatus TDbInSight::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  // The centre wins when both grips are moved: the symbol then shifts without turning.
  if (indices.contains(0)) {
    m_ptPosition += offset;
  } else if (indices.contains(1)) {
    const TADSGePoint3d tip = GetGripPoint(1) + TADSGePoint3d(offset);
    // Only the direction of the moved tip counts, not its distance. A tip on the centre has no
    // direction and leaves the rotation as it was; the layout rotation is taken off because
    // Direction() adds it again.
    if (tip.Distance2d(m_ptPosition) > 0) rotation_ = acutAngle(m_ptPosition, tip) - GetLayoutRotation();
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbInSight::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(m_ptPosition);
  return Acad::eOk;
}
