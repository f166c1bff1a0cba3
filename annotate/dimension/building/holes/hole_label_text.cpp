// Writes sizes and elevations of holes.
#include "annotate/dimension/building/holes/hole_label_text.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

static constexpr double kTolerance = 1e-6;

int GetHoleType(const TDbOpening& hole, int missing) {
  int type = missing;
  if (const TDbXDataMap* const more = hole.GetSpecialtyData()) more->GetAt(L"holeType", type);
  return type;
}

static double ToMillimetres(const TDbOpening& hole, double length) {
  return length / FromMillimetres(1, hole.database());
}

double GetHoleSize(const TDbOpening& hole) {
  const TOpeningData& data = hole.GetOpeningData();
  return ToMillimetres(hole,
                       GetHoleType(hole) == kRoundHole ? data.width : std::max(data.width, data.height));
}

bool IsSameHoleParams(const TDbOpening& a, const TDbOpening& b, bool withElevations) {
  const TOpeningData &one = a.GetOpeningData(), &other = b.GetOpeningData();
  const auto isEqual = [](double x, double y) { return std::abs(x - y) <= kTolerance; };
  constexpr unsigned kShape = TOpeningData::kSpecialShape | TOpeningData::kHasDepth;
  const int type = GetHoleType(a);
  if (one.kind != TOpeningData::kHole || other.kind != TOpeningData::kHole || type != GetHoleType(b) ||
      (one.m_wFlags & kShape) != (other.m_wFlags & kShape))
    return false;
  if (withElevations && (!isEqual(one.elevation, other.elevation) ||
                         (type != kSpecialHole && one.elevationBase != other.elevationBase)))
    return false;
  return a.GetSubKind() == b.GetSubKind() && isEqual(one.width, other.width) &&
         isEqual(one.height, other.height) &&
         (!(one.m_wFlags & TOpeningData::kHasDepth) || isEqual(one.depth, other.depth)) &&
         a.IsDeviceHole() == b.IsDeviceHole() &&
         (!a.IsDeviceHole() || a.GetStyle2dName() == b.GetStyle2dName()) &&
         one.hasDeviceThick == other.hasDeviceThick &&
         (!one.hasDeviceThick || isEqual(a.GetDeviceThick(), b.GetDeviceThick()));
}

static CString SizeText(const TDbOpening& hole) {
  const TOpeningData& data = hole.GetOpeningData();
  const auto length = [&](const wchar_t* sign, double value) {
    return sign + RoundedText(ToMillimetres(hole, value), 0);
  };
  CString text = GetHoleType(hole) == kRoundHole ? length(L"Φ", data.width)
                                                 : length(L"", data.width) + length(L"*", data.height);
  if (data.m_wFlags & TOpeningData::kHasDepth) text += length(L"*", data.depth);
  return text;
}

static CString ElevationText(const HoleLabelSettings& settings, const TDbOpening& hole) {
  // Special shapes are always named by their bottom.
  const bool isSpecial = GetHoleType(hole) == kSpecialHole;
  const TOpeningData& data = hole.GetOpeningData();
  const int base = isSpecial ? 0 : data.elevationBase;
  const double elevation = isSpecial ? ToMillimetres(hole, data.elevation) : hole.GetHoleElevation();
  CString text = settings.EleBase ? TOpeningData::kElevationBases[base == 0 ? 0 : base == 1 ? 1 : 2] : L"";
  if (settings.IsHPuls) text += settings.StrHPuls;
  if (settings.StrAutoLableUnit == L"M")
    text += RoundedText(elevation / 1000, settings.StrElePrecision == L"0.00" ? 2 : 3);
  else
    text += FormatDistByLuprec(elevation);
  if (settings.IsAutoLabUnit) text += settings.StrAutoLableUnit;
  return text;
}

void BuildHoleLabelText(const HoleLabelSettings& settings, const TDbOpening& hole, CString& upper,
                        CString& lower) {
  upper = (settings.ChkSuperPrefix ? settings.StrSuperPrefix : CString()) + SizeText(hole) +
          (settings.ChkSuperSuffix ? settings.StrSuperSuffix : CString());
  if (settings.ChkSubScriptText)
    lower = settings.ManualInput ? settings.StrManualInput : ElevationText(settings, hole);
}

bool IsHoleOfSize(const TDbOpening& hole, const CString& sign, const CString& size) {
  const double beyond = GetHoleSize(hole) - _wtoi(size);
  return sign == L">" ? beyond > kTolerance : beyond >= -kTolerance;
}
