// Dormers.
#include "platform/kernel/entities/building/dormer.h"

#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/opening_number.h"
#include "platform/kernel/services/options.h"

// Draws a dormer in plan as a rectangle with a ridge line and a number in front of it.
// TDormerPar::At turns distances along the window and back into the roof into drawing points, and
// outline and grips go through it. The insertion point is the middle of the front, so a change of
// width at one end has to move it as well.
VEK_CLASS_BODY(TDbDormer, TDbEntity, L"VEK_DORMER")

using VekGeLib::DistanceTolerance;

// At rotation 0 this adds (along, back) to the insertion point. At a quarter turn, along = 1000
// and back = 500 give an offset of (-500, 1000).
TADSGePoint3d TDormerPar::At(double along, double back) const {
  const double cosine = std::cos(rotation), sine = std::sin(rotation);
  return insertion + TADSGePoint3d(cosine * along - sine * back, sine * along + cosine * back);
}

int TDbDormer::IsValid() const {
  return par_.windowWidth > DistanceTolerance && par_.windowHeight > DistanceTolerance;
}

void TDbDormer::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "insertion", par_.insertion);
  filer.Field("rotation", 50, par_.rotation);
  filer.Field("width", 40, par_.windowWidth);
  filer.Field("height", 40, par_.windowHeight);
  filer.Field("number", 1, number_);
  filer.Field("textStyle", 340, textStyle_);
}

Acad::ErrorStatus TDbDormer::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // A roof of 45 degrees meets the top of the window as far back as the window is high.
  const double half = par_.windowWidth / 2, back = par_.windowHeight;
  const TADSGePoint3d corners[] = {par_.At(-half, 0), par_.At(half, 0), par_.At(half, back),
                                   par_.At(-half, back)};
  for (int i = 0; i < 4; i++) target.Line(corners[i], corners[(i + 1) % 4]);
  target.Line(par_.insertion, par_.At(0, back));  // the ridge
  DrawDimensionText(target, Number(), LookOfOpeningNumber(TextStyleOr(textStyle_)));
  return Acad::eOk;
}

CentredText TDbDormer::Number() const {
  // A quarter turn clockwise from the window's direction points away from the roof, so the number
  // stands in front.
  return PlaceOpeningNumber(number_, par_.insertion, par_.rotation - M_PI / 2, GetSubTextRotation(0),
                            TextStyleOr(textStyle_), printScale_);
}

double TDbDormer::GetSubTextRotation(int) const {
  return ReadableAngle(par_.rotation, layoutRotation_);
}

TSubText* TDbDormer::GetSubText(int index) const {
  return index == 0 ? SubTextOf(Number()) : nullptr;
}

void TDbDormer::SetSubText(int index, const wchar_t* text) {
  if (index == 0) Store(number_, text);
}

Acad::ErrorStatus TDbDormer::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // What lies behind the window stays behind it in a mirror, too.
  const AcGeVector3d back = m * AcGeVector3d(par_.At(0, 1) - par_.insertion);
  // At rotation r, back is (-sin r, cos r), which atan2 inverts. Mirrored left to right, a dormer
  // at 90 degrees has its back go from (-1, 0) to (1, 0) and turns to -90. Back is taken before
  // rotation and insertion change, as At uses both.
  par_.rotation = std::atan2(-back.x, back.y);
  par_.insertion = m * AcGePoint3d(par_.insertion);
  par_.windowWidth *= PlanScale(m);
  par_.windowHeight *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbDormer::subGetGripPoints(AcGePoint3dArray& points) const {
  for (const double end : {-0.5, 0.5}) points.push_back(par_.At(end * par_.windowWidth, 0));
  points.push_back(par_.insertion);
  return Acad::eOk;
}

Acad::ErrorStatus TDbDormer::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.contains(2)) return subTransformBy(AcGeMatrix3d::translation(offset));
  assertWriteEnabled();
  const double along = AcGeVector3d(par_.At(1, 0) - par_.insertion).dotProduct(offset);
  for (const int end : {0, 1}) {
    if (!indices.contains(end)) continue;
    const double width = par_.windowWidth + (end ? along : -along);
    if (width <= DistanceTolerance) return Acad::eInvalidInput;
    // At a width of 1200, pulling the right end by 200 gives 1400 and shifts the middle by 100, so
    // the left end stays at -700 + 100 = -600. With both ends pulled, the changes of width cancel
    // out and the window moves by the full 200.
    par_.insertion = par_.At(along / 2, 0);  // the other end stays
    par_.windowWidth = width;
  }
  return Acad::eOk;
}
