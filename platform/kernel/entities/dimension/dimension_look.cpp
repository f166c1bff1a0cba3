// Reads dimension styles, writes measured values, places their texts.
#include "platform/kernel/entities/dimension/dimension_look.h"

#include <algorithm>
#include <cmath>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// A suffix with <> is a pattern around the value: 300 in "<> mm" gives "300 mm". One without it is
// put behind the value.
CString WithSuffix(const CString& value, const CString& suffix) {
  if (suffix.Find(L"<>") < 0) return value + suffix;
  CString text = suffix;
  text.Replace(L"<>", value);
  return text;
}

}  // namespace

// Styles of the package name DIMZIN 8 too, but keep their zeros: 3.000 in metres. Taken over from another
// drawing, they have its name before their own.
DimensionStyle DimensionStyle::FromRecord(AcDbObjectId id) {
  const auto* const record = AcDbDimStyleTableRecord::cast(LiveObject(id));
  const bool dropsZeros = record && record->dimzin() & 8 && record->Name().Find(L"_VEK_") < 0;
  return {.id = id, .dropsZeros = dropsZeros};
}

void DimensionStyle::FileFields(AcDbDwgFiler& filer) {
  filer.Field("style", 340, id);
  filer.Optional("styleTimes", 40, times, 1.0);
  filer.Optional("styleTellsHalves", 70, tellsHalves, false);
  filer.Optional("styleDropsZeros", 70, dropsZeros, false);
}

// Moves the extra factor into a style of its own in the given drawing, without changing the look.
// With times 2, a factor of 1 becomes 2 and a scale in drawing units of 100 becomes 50, just as
// LookOfDimStyle would reckon.
void DimensionStyle::Join(AcDbDatabase& drawing) {
  const auto* const like = AcDbDimStyleTableRecord::cast(LiveObject(id));
  if (times == 1 || !like) return;
  DimensionNumbers numbers(*like);
  numbers.factor *= times;
  if (!numbers.IsPaper()) numbers.scale /= times;
  // The new style holds the factor from here on; left in place, it would count twice.
  times = 1;
  id = InitScaledDimStyle(id, numbers, &drawing);
}

double DimensionStyle::Excess(double unitChange, AcDbDatabase* drawing) const {
  return unitChange != 1 && FollowsUnit(id, unitChange, drawing) ? unitChange : 1;
}

// Keeps the shown numbers when the geometry is scaled: if 3 becomes 3000, times is divided by 1000
// and the text still says 3. A style that follows the unit has that change multiplied back in.
void DimensionStyle::TakeOut(double scale) {
  times *= Excess(ChangeOfUnit(scale)) / scale;
}

DimensionSizes SizesIn(const AcDbDimStyleTableRecord& style) {
  const DimensionNumbers numbers(style);
  DimensionSizes look;
  look.textHeight = style.dimtxt();
  // DIMGAP is negative when the host is to frame the text; the gap itself is its size without the
  // sign.
  look.gap = std::abs(style.dimgap());
  look.extensionOffset = style.dimexo();
  look.extensionBeyond = style.dimexe();
  look.arrowSize = style.dimasz();
  look.factor = numbers.factor;
  look.rounding = numbers.rounding;
  look.decimals = numbers.decimals;
  look.suffix = numbers.around;
  look.textStyle = style.dimtxsty();
  look.textColour = style.dimclrt();
  look.lineColour = style.dimclrd();
  look.extensionColour = style.dimclre();
  return look;
}

DimensionSizes LookOfDimStyle(const DimensionStyle& style, double printScale, double excess) {
  const auto* const record = AcDbDimStyleTableRecord::cast(LiveObject(style.id));
  // Without a living style record the default sizes are used.
  if (!record) return {};
  DimensionSizes look = SizesIn(*record);
  // Styles of other programs give their sizes in drawing units, by their own scale.
  const DimensionNumbers numbers(*record);
  // Dividing by the print scale cancels the multiplication done when drawing. Letters of 3.5 at a
  // style scale of 100 stay 350 high whatever the print scale is.
  const double scale = numbers.IsPaper() ? 1 : numbers.scale / style.times / printScale;
  for (double* const size :
       {&look.textHeight, &look.gap, &look.extensionOffset, &look.extensionBeyond, &look.arrowSize})
    *size *= scale;
  look.factor = look.factor * style.times * excess;
  // Only zeros behind a decimal point may go; without decimals 3600 would be cut to 36.
  look.dropsZeros = style.dropsZeros && look.decimals > 0;
  // In plans walls are often a hair off. Drawings in metres have scales below 1 here.
  const bool isDetail = printScale >= 1 && look.factor >= 1 && printScale * look.factor <= 20;
  // At print scale 20 and factor 1 a length of 12.5 is written 12.5, at 50 as a whole number.
  // Zeros are dropped so that 12 does not become 12.0; this has to follow the line above, which
  // saw no decimals.
  if (isDetail && style.tellsHalves && look.decimals == 0) look.decimals = 1, look.dropsZeros = true;
  return look;
}

CString ShownLength(double length, const DimensionSizes& look) {
  CString number = RoundedText(length * look.factor, std::clamp(look.decimals, 0, 8), look.rounding);
  // Zeros go before the point: 3600.00 becomes 3600. with its point and then 3600. The suffix is
  // added afterwards and so is not trimmed.
  if (look.dropsZeros) number.TrimRight(L"0"), number.TrimRight(L".");
  return WithSuffix(number, look.suffix);
}

// Half the smallest step that the text can show, in drawing units. Rounding to 10 at factor 1
// gives 5; two decimals at factor 0.001 give 0.005 / 0.001 = 5 too.
double LeastShown(const DimensionSizes& look) {
  return std::max(std::pow(10, -look.decimals), look.rounding) / 2 / look.factor;
}

CString ShownAngle(double angle, const DimensionSizes& look) {
  // At least two decimals are asked for, so the point is there to stop the trimming: 90.00 ends as
  // 90 and 22.50 as 22.5.
  CString text = RoundedText(angle * 180 / M_PI, std::clamp(look.decimals, 2, 8));
  text.TrimRight(L"0");
  text.TrimRight(L".");
  return (text.IsEmpty() ? CString(L"0") : text) + L"°";
}

double ReadableAngle(double angle, double layoutRotation) {
  const double seen = std::remainder(angle - layoutRotation, 2 * M_PI);
  const double degree = M_PI / 180;
  // Seen from the layout, angles from -89 up to just under 91 degrees stay and the others turn by
  // 180. The degree of slack keeps a vertical text a hair past 90 from flipping, and -90 becomes
  // 90, so both directions of a vertical line read alike.
  const bool onItsHead = seen >= M_PI / 2 + degree || seen < -M_PI / 2 + degree;
  return onItsHead ? angle + M_PI : angle;
}

bool CentredText::Has(const TADSGePoint3d& point) const {
  // The point is turned into the axes of the text and compared with half its width and height; the
  // edges count as inside.
  const double x = point.x - centre.x, y = point.y - centre.y;
  return std::abs(x * std::cos(angle) + y * std::sin(angle)) <= width / 2 &&
         std::abs(y * std::cos(angle) - x * std::sin(angle)) <= height / 2;
}

// The height becomes drawing units here, 3.5 at print scale 50 giving 175, and the width is
// measured at that height. The width factor travels along so that the drawn text is as wide as the
// measured one.
CentredText PlaceDimensionText(const CString& text, const TADSGePoint3d& centre, double angle,
                               const DimensionSizes& look, double printScale) {
  const double height = look.textHeight * printScale;
  const TextLook signs = LookOfStyle(look.textStyle, height);
  return {text, centre, angle, TextWidth(text, signs), height, signs.widthFactor};
}

void DrawDimensionText(ZYGiExplodeDrawBase& target, const CentredText& text, const DimensionSizes& look) {
  if (text.text.IsEmpty()) return;
  // A text object starts at its lower left corner, so the base lies half a width back and half a
  // height down from the centre, along the turned axes.
  const AcGeVector3d along = Towards(text.angle);
  const AcGePoint3d base =
      AcGePoint3d(text.centre) - along * (text.width / 2) - along.perpVector() * (text.height / 2);
  auto piece = std::make_unique<AcDbText>(base, text.text, look.textStyle, text.height, text.angle);
  piece->setWidthFactor(text.widthFactor);
  target.Piece(std::move(piece), look.textColour);
}

// A filled triangle whose foot is a third of its length wide: 150 long, it reaches 25 to either
// side.
void DrawArrowhead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& tip, double direction, double length) {
  const AcGeVector3d along = Towards(direction);
  const AcGePoint3d foot = AcGePoint3d(tip) - along * length;
  const AcGeVector3d side = along.perpVector() * (length / 6);
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Start);
  target.Fill({tip, foot + side, foot - side});
}
