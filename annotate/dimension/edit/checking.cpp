// TCheckDim: dimensions whose text says something else than they measure get the measured value beside it.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/texts.h"
#include "platform/host/geometry/geometry_lines.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

using std::numbers::pi;

// So that a text does not stand on its head.
double ReadableTextAngle(double angle) {
  // A degree of slack keeps texts that are upright but for rounding as they are: 90.5° stays,
  // while 120° becomes 300° and 270° becomes 90°.
  constexpr double degree = pi / 180;
  const double seen = NormalizeAngle(angle);
  if (seen < pi / 2 + degree || seen >= 3 * pi / 2 + degree) return seen;
  // Close to half a turn the result lands around zero: 179.5° becomes -0.5°, and 180° becomes 0.
  return seen <= pi - degree ? seen + pi : seen - pi;
}

// Collects runs of digits and points in their order. A comma or a sign ends a run, so "12,8" gives
// 12 and 8.
static std::vector<CString> NumbersIn(const CString& text) {
  std::vector<CString> numbers;
  for (int at = 0; at < text.GetLength(); at++) {
    const CString number = text.Mid(at).SpanIncluding(L"0123456789.");
    if (!number.IsEmpty()) numbers.push_back(number);
    // Moves onto the character behind the run, which belongs to no number, so the loop's own step
    // may pass over it.
    at += number.GetLength();
  }
  return numbers;
}

// One of the text's numbers is the measured one, to the last decimal of that: "300×10=3000".
static bool Names(const CString& text, const CString& measured) {
  const auto shown = NumbersIn(measured), written = NumbersIn(text);
  // Without a measured number there is nothing to contradict, and the callers add no mark.
  if (shown.empty()) return true;
  // "114.3" has its point at 3 among 5 characters: 5 - 3 - 1 = 1 decimal.
  const int point = shown[0].Find(L'.'), decimals = point < 0 ? 0 : shown[0].GetLength() - point - 1;
  return std::any_of(written.begin(), written.end(),
                     [&](const CString& number) { return RoundedText(_wtof(number), decimals) == shown[0]; });
}

namespace {

// The measured value in brackets, across the dimension line from the text that it puts right.
struct CheckMark {
  CString measured;
  // In world coordinates, the middle of the mark.
  AcGePoint3d place;
  double angle, height;

  void AddTo(AcDbObjectId space, AcDbObjectId layer) const {
    const CString text = L"(" + measured + L")";
    // Has to come before the text is made, so that a repeated check adds nothing.
    if (StandsAlready(text)) return;
    auto mark = std::make_unique<AcDbText>();
    mark->setTextString(text);
    mark->setHeight(height);
    mark->setRotation(angle);
    // Centred both ways, the text hangs on its alignment point, which is also what StandsAlready
    // compares.
    mark->setHorizontalMode(AcDb::kTextCenter);
    mark->setVerticalMode(AcDb::kTextVertMid);
    mark->setAlignmentPoint(place);
    mark->setLayer(layer);
    mark->setColorIndex(1);
    AddToBlock(space, std::move(mark));
  }

 private:
  // From an earlier check.
  bool StandsAlready(const CString& text) const {
    // The selection window takes UCS points, whereas the place is in world coordinates.
    const TADSGePoint3d at = WcsToUcs(place), half(height / 4, height / 4);
    TPickEntSet texts;
    texts.Get(L"C", at - half, at + half, TRBList(RTDXF0, L"TEXT"));
    // The crossing window also catches longer texts that merely pass through, hence the comparison
    // of words and anchor.
    return std::any_of(texts.begin(), texts.end(), [&](const TEntitySet& entity) {
      const auto* const other = AcDbText::cast(LiveObject(entity));
      return other && text == other->textString() && place.distanceTo(other->alignmentPoint()) < height / 4;
    });
  }
};

}  // namespace

static void Check(const LinearDimension& dimension, AcDbObjectId layer) {
  const CString raw = dimension.dimensionText();
  if (dimension.IsMeasured()) return;
  // An MText strips the format codes: "{\C1;1250}" is compared as 1250.
  AcDbMText text;
  text.setContents(raw);
  const AcDbDimStyleTableRecord& style = dimension.Settings();
  const DimensionNumbers numbers(style);
  // The factor turns drawn units into shown ones: 1.25 drawn in metres, times 1000, is 1250.
  const double length = dimension.measurement() * numbers.factor;
  const CString measured = RoundedText(length, numbers.DecimalsOfMillimetres());
  if (Names(text.text(), measured)) return;
  // Details on sheets tell halves of a millimetre, but are often a hair off.
  const bool isDetail = VekExport::IsPaperSpace() && numbers.factor >= 5;
  const auto written = NumbersIn(text.text());
  // 600 for 599.9 passes with a difference of 0.1; 12 for 12.5 is off by 0.5 and gets its mark.
  if (isDetail && std::any_of(written.begin(), written.end(), [&](const CString& number) {
        return std::fabs(_wtof(number) - length) < 0.25;
      }))
    return;
  const AcGeVector3d along = dimension.LineDirection();
  const AcGePoint3d place = dimension.textPosition();
  // Mirrors the text across its line: from a text at y 1075 over a line at 800 the mark goes to
  // 525.
  const AcGePoint3d foot = AcGeLine3d(dimension.dimLinePoint(), along).closestPointTo(place);
  // If the style's record cannot be opened, a fixed height stands in.
  const double height =
      LiveObject(dimension.dimensionStyle()) ? style.dimtxt() * style.Scale() : FromMillimetres(300);
  CheckMark{measured, foot + (foot - place), ReadableTextAngle(std::atan2(along.y, along.x)), height}.AddTo(
      dimension.ownerId(), layer);
}

static void Check(const TDbDimension2& chain, AcDbObjectId layer) {
  // Rows that do not show lengths have no number to compare with a length.
  if (!chain.ShowsLengths()) return;
  const double height = chain.GetLook().textHeight * chain.GetPScale();
  for (int i = 0; i < chain.GetSegmentNum(); i++) {
    int isMeasured = 1;
    const CString text = chain.GetText(i, &isMeasured), measured = chain.GetMeasuredText(i);
    // Words without a number pass here, unlike in dimensions of the host.
    if (isMeasured || NumbersIn(text).empty() || Names(text, measured)) continue;
    CheckMark{measured, AcrossLine(chain, i), chain.GetSubTextRotation(i), height}.AddTo(chain.ownerId(),
                                                                                         layer);
  }
}

void TCheckDim() {
  const AcDbObjectId layer = InitLayer(LAY_TEXT, 1);
  TPickEntSet selected;
  if (selected.Get(nullptr, nullptr, nullptr, Dimensions()) != RTNORM) return;
  for (const TEntitySet entity : selected) {
    // Open for reading during its own turn of the loop; an entity that neither cast accepts is
    // passed over.
    const ObjectGuard<AcDbEntity> dimension(entity.Id(), AcDb::kForRead);
    if (const auto* const linear = LinearDimension::cast(dimension.Get())) Check(*linear, layer);
    if (const auto* const chain = TDbDimension2::cast(dimension.Get())) Check(*chain, layer);
  }
}
