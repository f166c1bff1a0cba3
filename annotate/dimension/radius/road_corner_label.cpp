// Styles and labels of road corner radii.
#include "annotate/dimension/radius/road_corner_label.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/sheets.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

static constexpr double kGap = 0.5;  // paper millimetres, from a text along an arc to the kerb

static CString StyleName() {
  // Drawings in metres and in millimetres need a style each, since their factors to metres differ:
  // 1 and 0.001.
  return DocGetCurMeterUnitDraw() ? L"_VEK_RAD_M_M" : L"_VEK_RAD_mm_M";
}

void LoadTextStyleDefaults(RoadCornerLook& look, bool replace) {
  const auto found = ReadTextStyleDefault(L"尺寸标注");
  if (!found) return;
  // Without replace only empty fields are filled, and a default height that is not positive is
  // passed over.
  if ((look.textHeight.IsEmpty() || replace) && found->height > 0)
    look.textHeight.Format(L"%.1f", found->height);
  if (look.textStyle.IsEmpty() || replace) look.textStyle = found->style;
}

AcDbObjectId EnsureDimStyle(RoadCornerLook& look) {
  // An existing style is returned unchanged, whatever the look says; ApplyToDimStyle is what
  // writes to it.
  if (const auto found = VekExport::GetDimStyleId(StyleName()); !found.isNull()) return found;
  const TSymbolStringList styles(L"STYLE");
  if (std::none_of(styles.begin(), styles.end(),
                   [&](const CString& name) { return name == look.textStyle; })) {
    // The drawing lacks this text style. Emptying the name lets the default fill it, while a
    // height already set stays. The caller's look changes with it.
    look.textStyle.Empty();
    LoadTextStyleDefaults(look, false);
  }
  const auto textStyle = InitTextStyle(look.textStyle);
  if (textStyle.isNull()) return {};
  auto style = std::make_unique<AcDbDimStyleTableRecord>();
  style->setName(StyleName());
  FillDimStyle(*style, textStyle, _wtof(look.textHeight), look.precision,
               DocGetCurMeterUnitDraw() ? 1 : 0.001);
  const auto id = VekExport::AddDimStyle(style.get());
  // Once added, the record belongs to the drawing and must not be deleted here; if adding fails,
  // the pointer still frees it.
  if (!id.isNull()) style.release();
  return id;
}

void ApplyToDimStyle(const RoadCornerLook& look) {
  const ObjectGuard<AcDbDimStyleTableRecord> style(VekExport::GetDimStyleId(StyleName()), AcDb::kForWrite);
  if (!style) return;
  // When the text style cannot be had, the old one stays, but height and decimals are still
  // written.
  if (const auto textStyle = InitTextStyle(look.textStyle); !textStyle.isNull())
    style->setDimtxsty(textStyle);
  style->setDimtxt(_wtof(look.textHeight));
  style->setDimdec(look.precision);
}

bool LoadFromDimStyle(RoadCornerLook& look) {
  const ObjectGuard<AcDbDimStyleTableRecord> style(VekExport::GetDimStyleId(StyleName()), AcDb::kForRead);
  if (!style) return false;
  look.textStyle = VekExport::GetSymbolName(style->dimtxsty());
  look.textHeight.Format(L"%.1f", style->dimtxt());
  look.precision = style->dimdec();
  return true;
}

CString RoadCornerText(double metres, const RoadCornerLook& look, const CString& suffix) {
  // Decimals outside 0 to 3 give an empty text, without even the suffix. With one decimal and the
  // equals sign, 12 metres give R=12.0.
  if (look.precision < 0 || look.precision > 3) return {};
  return (look.isEquation ? L"R=" : L"R") + RoundedText(metres, look.precision) + suffix;
}

static std::unique_ptr<AcDbEntity> MakeDimension(const RoadCornerLook& look, const CString& text,
                                                 AcDbObjectId style, const TADSGePoint3d& point,
                                                 const ZYGeArc& arc) {
  auto label = std::make_unique<TDbRadiusDim>();
  label->SetLayoutRotation(UcsAngleToWcs(0));
  label->SetStyleId(style);
  label->SetDimCenter(arc.GetCenterPt());
  label->SetDimEndPoint(point);
  // The longer text with R= gets a longer line.
  label->SetDimLen(look.isEquation ? 20 : 17, kPaper);
  label->SetText(text);
  return label;
}

// How far inside the point the kerb lies where a text ends that reaches `half` to either side of the point.
// At its ends the arc runs on straight.
static double KerbBeside(const TADSGePoint3d& point, const ZYGeArc& arc, double half) {
  const double radius = arc.GetRadius(), at = DirectionAngle(arc.GetCenterPt(), point);
  // The longer of the two sides counts: the further the arc turns away from the point, the deeper
  // the kerb cuts in beside the text.
  const double toEnd =
      std::max(NormalizeAngle(at - arc.GetStartAngle()), NormalizeAngle(arc.GetEndAngle() - at));
  // How far the arc itself gets sideways, at most one radius, after a quarter turn.
  const double reach = radius * std::sin(std::min(toEnd, M_PI / 2));
  // Still beside the arc: with a radius of 10000 and half = 6000 the kerb lies 10000 - 8000 = 2000
  // inside the point.
  if (half < reach) return radius - std::sqrt(radius * radius - half * half);
  if (std::cos(toEnd) < 1e-6) return radius;  // it is nowhere wide enough: at the centre it is widest
  // Depth at the arc's end plus the slope of the straight piece. With radius 10, an end at 45
  // degrees and half = 10, reach is 7.07 and the result 2.93 + 2.93 = 5.86.
  return radius * (1 - std::cos(toEnd)) + (half - reach) * std::tan(toEnd);
}

// Inside the arc, its corner or its middle beside the point.
static std::unique_ptr<AcDbEntity> MakeText(const RoadCornerLook& look, const CString& text,
                                            const TADSGePoint3d& point, const ZYGeArc& arc) {
  using Alignment = ZYGiExplodeDrawBase;
  auto label = std::make_unique<TDbText>();
  const double height = _wtof(look.textHeight), scale = DocGetPScale();
  label->SetText(text);
  label->SetHeight(height, kPaper);
  const auto style = VekExport::GetTextStyleId(look.textStyle);
  label->SetStyleId(style.isNull() ? VekGeLib::g_pCurrentDb->textstyle() : style);
  const auto& centre = arc.GetCenterPt();
  const double inwards = DirectionAngle(point, centre);
  if (look.textDirection == 0) {
    const auto out = WcsToUcs(point) - WcsToUcs(centre);
    // The anchored corner is the one that faces the kerb, 2 paper millimetres inside it, so the
    // text spreads towards the centre. A point up and to the left of the centre, as the UCS sees
    // it, gets kTL.
    label->SetLocation(PointAt(point, inwards, 2 * scale));
    label->SetRotation(UcsAngleToWcs(0));
    label->SetAlignment(out.x <= 0 ? (out.y >= 0 ? Alignment::kTL : Alignment::kBL)
                                   : (out.y >= 0 ? Alignment::kTR : Alignment::kBR));
  } else {
    // Measured only after text, height and style are set, since the extents depend on them.
    const auto size = label->GetExtents(kDrawn);
    const double clear = KerbBeside(point, arc, size.x / 2) + size.y / 2 + kGap * scale;
    // The first distance is the least one: a height of 3.5 at scale 100 gives 400. A wide text on
    // a tight arc needs more, which is what clear provides.
    label->SetLocation(PointAt(point, inwards, std::max(height * scale * 2000 / 500 / 3.5, clear)));
    label->SetRotation(NormalizeAngle(ReadableAngle(inwards + M_PI / 2, UcsAngleToWcs(0))));
    label->SetAlignment(Alignment::kMC);
  }
  return label;
}

AcDbObjectId AddRoadCornerLabel(RoadCornerLook& look, const TADSGePoint3d& point, const ZYGeArc& arc) {
  // A text needs the dimension style too, because its suffix is read from there. This also has to
  // run before MakeText, as it may replace look.textStyle.
  const auto style = EnsureDimStyle(look);
  const double metres = PlanFrame(point).Millimetres(arc.GetRadius()) / 1000;
  const CString text = RoadCornerText(metres, look, GetDimStyleText(style));
  auto label =
      look.isDimension ? MakeDimension(look, text, style, point, arc) : MakeText(look, text, point, arc);
  return AddToSpaceOnDefaultLayer(std::move(label));
}
