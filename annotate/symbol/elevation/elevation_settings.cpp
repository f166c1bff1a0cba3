// The look of height marks.
#include "annotate/symbol/elevation/elevation_settings.h"

#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Carries the look of height marks between the remembered settings and the marks themselves.
// TakeLook reads a mark into settings, GiveLook writes settings to a mark, and ResetTextLine then
// sizes the line and puts the texts at their default places. The mark has one flag for texts above
// and below, which stands for centred, arrangement or position depending on symbol and site, so
// both directions must make the same distinctions.
ElevationSettings g_elevation;

static constexpr wchar_t kAbove[] = L"上部", kBeside[] = L"右侧", kUpperRight[] = L"右上";

ElevationSettings::ElevationSettings()
    : textHeight(GetTextHeightByTs(kTextNote)), textStyle(GetTextStyleName(kTextNote)) {}

double GetEleTriangleSize() {
  const TDbConfig* const drawing = FindDwgGlobal();
  return drawing ? drawing->GetEleTriangleSize() : g_dEleTriangleSize;
}

static double DotSize() {
  const TDbConfig* const drawing = FindDwgGlobal();
  return drawing ? drawing->GetEleDoteSize() : g_dEleDoteSize / 2;
}

void TakeLook(ElevationSettings& settings, const TDbSymbElevation& mark) {
  using enum ElevationSymbol;
  // Must come first: ThreeDecimals() picks the precision of floors or of sites by it.
  settings.sitePlan = !mark.IsArchElev();
  // The first match wins, so the style bit of the filled triangle goes before the other flags.
  settings.symbol = mark.m_nStyle & TDbSymbElevation::kFilledTriangle ? kFilledTriangle
                    : mark.IsDote()                                   ? kDot
                    : mark.IsHollowTriangle()                         ? kHollowTriangle
                    : mark.IsCross()                                  ? kCross
                                                                      : kPlain;
  settings.baseLine = mark.HasBaseLine();
  settings.leader = mark.HasLeader();
  settings.ThreeDecimals() = !mark.IsPrec2();
  settings.atLineEnd = mark.IsAtLineSide();
  settings.floorBrackets = mark.IsStandard();
  settings.noteBrackets = mark.IsParentheses();
  const int above = mark.IsUpDownTextElev();
  // Just the field that fits the symbol is written. The others keep what they had, so looking at a
  // plain mark does not lose the position chosen for a cross.
  if (settings.symbol == kFilledTriangle && !settings.sitePlan) settings.centred = above;
  if (settings.symbol == kPlain) {
    if (settings.sitePlan) settings.arrangement = !above;
  } else if (settings.symbol == kHollowTriangle) {
    settings.position = kAbove;
  } else {
    // A dot knows above and beside, not the upper right.
    const bool upperRight = settings.symbol != kDot && mark.IsNewSitePlanElev();
    settings.position = upperRight ? kUpperRight : above ? kAbove : kBeside;
  }
}

void GiveLook(const ElevationSettings& settings, TDbSymbElevation& mark) {
  using enum ElevationSymbol;
  mark.SetPrec2(!settings.precision[settings.sitePlan]);
  mark.SetDote(settings.symbol == kDot);
  mark.SetHollowTriangle(settings.symbol == kHollowTriangle);
  mark.SetCross(settings.symbol == kCross);
  mark.SetBaseLine(settings.baseLine);
  mark.SetLeader(settings.leader);
  // Cleared first, since the bit is set below for one symbol and would otherwise outlive a change
  // to another.
  mark.m_nStyle &= ~TDbSymbElevation::kFilledTriangle;
  if (settings.symbol == kFilledTriangle) mark.m_nStyle |= TDbSymbElevation::kFilledTriangle;
  const AcDbObjectId style = VekExport::GetTextStyleId(settings.textStyle);
  if (style.isNull()) return;
  mark.SetTextStyleId(style);
  mark.SetTextHeight(settings.textHeight);
  mark.SetStandard(settings.floorBrackets);
  mark.SetParentheses(settings.noteBrackets);
  mark.SetAtLineSide(settings.atLineEnd);
  mark.SetArchElev(!settings.sitePlan);
  // Upper right needs its own flag, as the one below tells just above from not above. Both are
  // written each time, so nothing remains of an earlier position.
  mark.SetNewSitePlanElev(settings.HasPosition() && settings.position == kUpperRight);
  if (settings.HasPosition())
    mark.SetUpDownTextElev(settings.position == kAbove);
  else if (settings.symbol == kFilledTriangle)
    mark.SetUpDownTextElev(settings.centred);
  else
    mark.SetUpDownTextElev(settings.arrangement == 0);
}

void ResetTextLine(TDbSymbElevation& mark) {
  // Filled and hollow triangles share one size, though one is a style bit and the other a flag.
  // Plain marks and crosses take the default length of the mark.
  const bool isTriangle = (mark.m_nStyle & TDbSymbElevation::kFilledTriangle) || mark.IsHollowTriangle();
  mark.SetTextBaseLen(isTriangle      ? GetEleTriangleSize()
                      : mark.IsDote() ? DotSize()
                                      : mark.GetDefaultTextBaseLen(kPaper),
                      kPaper);
  mark.SetTextPoint(mark.GetDefaultTextLocation());
  mark.SetLowTextPt(mark.GetDefaultTextLocation2());
}
