// TCheckDim: dimensions of the host whose text says something else than they measure get the measured value
// beside it.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/dimension/edit/commands.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/texts.h"
#include "platform/host/geometry/geometry_lines.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"

using std::numbers::pi;

// So that a text does not stand on its head.
double ReadableTextAngle(double angle) {
  constexpr double degree = pi / 180;
  const double seen = NormalizeAngle(angle);
  if (seen < pi / 2 + degree || seen >= 3 * pi / 2 + degree) return seen;
  return seen <= pi - degree ? seen + pi : seen - pi;
}

// "(1250)" where the text names another number; "" where it agrees or shows the measured value.
static CString MarkOf(const LinearDimension& dimension, double factor) {
  const CString raw = dimension.dimensionText();
  if (raw.IsEmpty() || raw.Find(L"<>") >= 0) return {};
  AcDbMText text;
  text.setContents(raw);
  const double measured = dimension.measurement() * factor;
  // To the millimetre, in whatever unit the dimension shows.
  const int decimals = std::max(0, -static_cast<int>(std::lround(std::log10(factor * FromMillimetres(1)))));
  const CString number = Formatted(L"%.*f", decimals, measured);
  const double written = _wtof(text.text());
  const bool agrees =
      std::fabs(written - measured) <= VekGeLib::DistanceTolerance || written == _wtof(number);
  return agrees ? CString() : L"(" + number + L")";
}

static void Mark(const LinearDimension& dimension, AcDbObjectId layer) {
  const AcDbDimStyleTableRecord& style = dimension.Settings();
  const double factor = style.dimlfac() != 0 ? std::fabs(style.dimlfac()) : 1;
  const CString text = MarkOf(dimension, factor);
  if (text.IsEmpty()) return;
  const double scale = style.dimscale() > 0 ? style.dimscale() : 1;
  const AcGeVector3d along = dimension.LineDirection();
  const AcGePoint3d place = dimension.textPosition();
  const AcGePoint3d foot = AcGeLine3d(dimension.dimLinePoint(), along).closestPointTo(place);
  auto mark = std::make_unique<AcDbText>();
  mark->setTextString(text);
  mark->setHeight(LiveObject(dimension.dimensionStyle()) ? style.dimtxt() * scale : FromMillimetres(300));
  mark->setRotation(ReadableTextAngle(std::atan2(along.y, along.x)));
  mark->setHorizontalMode(AcDb::kTextCenter);
  mark->setVerticalMode(AcDb::kTextVertMid);
  mark->setAlignmentPoint(foot + (foot - place));
  mark->setLayer(layer);
  mark->setColorIndex(1);
  AddToBlock(dimension.ownerId(), std::move(mark));
}

void TCheckDim() {
  const AcDbObjectId layer = InitLayer(LAY_TEXT, 1);
  TPickEntSet selected;
  if (selected.Get(nullptr, nullptr, nullptr, TRBList(RTDXF0, L"DIMENSION")) != RTNORM) return;
  for (const TEntitySet entity : selected)
    if (const ObjectGuard<LinearDimension> dimension(entity.Id(), AcDb::kForRead); dimension)
      Mark(*dimension, layer);
}
