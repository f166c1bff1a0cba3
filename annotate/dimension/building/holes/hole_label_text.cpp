// Writes sizes and elevations of holes.
#include "annotate/dimension/building/holes/hole_label_text.h"

#include <algorithm>
#include <cmath>
#include <regex>

#include "annotate/frame/coordinates.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

// Turns the data of a hole into the two texts of its label, and finds size and elevation again in
// texts already written. New labels go through SizeText and ElevationText. Refreshed ones go
// through FindSize and FindElevation, which mark the old value so that it can be exchanged and the
// words round it kept. Both ways share SizeText and ElevationBehind, so they name the same values.
// The patterns must follow each change in how SizeText writes a size, or labels already drawn are
// no longer recognised.
static constexpr double kTolerance = 1e-6;

int GetHoleType(const TDbOpening& hole, int missing) {
  int type = missing;
  if (const TDbXDataMap* const more = hole.GetSpecialtyData()) more->GetAt(L"holeType", type);
  return type;
}

// Takes the scale from the hole's own database, which need not be that of the current drawing.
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
  // Labels name special holes by their bottom whatever base is stored, so a differing base does
  // not part them.
  if (withElevations && (!isEqual(one.elevation, other.elevation) ||
                         (type != kSpecialHole && one.elevationBase != other.elevationBase)))
    return false;
  // Depth, 2D style and device thickness count only where they are in use. Both holes agree on
  // that by the time each is compared, so asking one of them is enough.
  return a.GetSubKind() == b.GetSubKind() && isEqual(one.width, other.width) &&
         isEqual(one.height, other.height) &&
         (!(one.m_wFlags & TOpeningData::kHasDepth) || isEqual(one.depth, other.depth)) &&
         a.IsDeviceHole() == b.IsDeviceHole() &&
         (!a.IsDeviceHole() || a.GetStyle2dName() == b.GetStyle2dName()) &&
         one.hasDeviceThick == other.hasDeviceThick &&
         (!one.hasDeviceThick || isEqual(a.GetDeviceThick(), b.GetDeviceThick()));
}

// A hole 300 wide and 200 high gives 300*200, with a depth of 120 it gives 300*200*120. A round
// one of 150 gives Φ150, its height being left out.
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

// What its elevation names. Special shapes are always named by their bottom.
static int ElevationBase(const TDbOpening& hole) {
  const int base = GetHoleType(hole) == kSpecialHole ? 0 : hole.GetOpeningData().elevationBase;
  // Other values count as 2, which keeps the index into the names of the bases between 0 and 2.
  return base == 0 || base == 1 ? base : 2;
}

// Millimetres. Of what the words before it name, else of what labels of the hole do. 吊顶内标高 names none.
static double ElevationBehind(const CString& words, const TDbOpening& hole) {
  // A copy, so that another base can be set without changing the hole.
  TOpeningData data = hole.GetOpeningData();
  data.elevationBase = ElevationBase(hole);
  static const std::wregex base(L"([底中顶])心?(?:标高|[hH][+])");
  // The position in 底中顶 is the number of the base: 洞顶标高 gives 2. In 吊顶内标高 the 顶 is followed by 内,
  // so nothing matches and the base set above stays.
  if (std::wsmatch named; std::regex_search(words.Std(), named, base))
    data.elevationBase = static_cast<int>(std::wstring_view(L"底中顶").find(named.str(1)));
  return ToMillimetres(hole, data.NamedElevation());
}

static CString ElevationText(const HoleLabelSettings& settings, const TDbOpening& hole) {
  CString text = settings.EleBase ? TOpeningData::kElevationBases[ElevationBase(hole)] : L"";
  const double elevation = ElevationBehind(text, hole);
  if (settings.IsHPuls) text += settings.StrHPuls;
  // The unit decides the scale even when it is not written: with M, 2100 mm become 2.1, rounded to
  // two or three decimals.
  if (settings.StrAutoLableUnit == L"M")
    text += RoundedText(elevation / 1000, settings.StrElePrecision == L"0.00" ? 2 : 3);
  else
    text += FormatDistByLuprec(elevation);
  if (settings.IsAutoLabUnit) text += settings.StrAutoLableUnit;
  return text;
}

static CString LowerText(const HoleLabelSettings& settings, const TDbOpening& hole) {
  return settings.ManualInput ? settings.StrManualInput : ElevationText(settings, hole);
}

void BuildHoleLabelText(const HoleLabelSettings& settings, const TDbOpening& hole, CString& upper,
                        CString& lower) {
  upper = settings.Prefix() + SizeText(hole) + settings.Suffix();
  // ReadsAsLabel needs lower untouched here: it passes in the note's own text, which then equals
  // itself.
  if (settings.ChkSubScriptText) lower = LowerText(settings, hole);
}

static const std::wstring kNumber = L"[0-9]+(?:[.][0-9]+)?";

// As SizeText writes it, with its depth or without: the first group.
static bool FindSize(const CString& upper, bool hasDepth, std::wsmatch& found) {
  // A lone number is no size: it takes a Φ before it or a second number behind a star.
  const std::wstring further = L"[*]" + kNumber, size = L"((?:Φ" + kNumber + L"|" + kNumber + further + L")" +
                                                        (hasDepth ? L"(?:" + further + L")?" : L"") + L")";
  // Behind the hole, unless ducts, beams or bars are named first; else the last one before it.
  const std::wstring behind = L"[洞孔][^，,；;管架槽筋梁]*?" + size, before = size + L"[*0-9]*[^*Φ]*[洞孔]";
  // In 500*300风管 400*200留洞 nothing follows 洞. The second way cannot pass the star of 400*200 when
  // it starts at 500*300, so it finds 400*200.
  const auto find = [&](const std::wstring& way) {
    return std::regex_search(upper.Std(), found, std::wregex(way));
  };
  return find(behind) || find(before) || find(size);
}

// The number is the first group, its unit the second. 管底标高 is no elevation of the hole, 1F none at all.
static bool FindElevation(const CString& lower, std::wsmatch& found) {
  // A plus stands outside the first group and survives an exchange, while ±, its drawing code %%p
  // and a minus are inside and go with the old number.
  static const std::wstring number = L"[+]?((?:±|%%[pP]|-)?" + kNumber + L") ?(mm|[mM])?";
  // The digits in the last condition stop the search from settling for part of a storey number: in
  // 12F it could otherwise take the 1.
  static const std::wregex alone(number),
      named(L"(?:(?:^|[^一-龥]|[洞孔]口?)[底中顶]心?标高|[hH][+])[ :：hH+]*" + number +
            L"(?![0-9.]*[Ff层楼])");
  return std::regex_search(lower.Std(), found, named) || std::regex_match(lower.Std(), found, alone);
}

bool HasElevation(const CString& lower) {
  std::wsmatch found;
  return FindElevation(lower, found);
}

bool NamesHole(const CString& upper, const CString& lower) {
  static const std::wregex height(L"标高[^一-龥]*[0-9]");  // 套管Φ150 has one of the pipe
  std::wsmatch found;
  // No hole is at hand to tell of a depth, and only the presence of a size matters.
  return FindSize(upper, false, found) &&
         (upper.FindOneOf(L"洞孔") >= 0 || HasElevation(lower) || std::regex_search(lower.Std(), height));
}

CString WithSize(const CString& upper, const TDbOpening& hole, const std::optional<CString>& prefix,
                 const std::optional<CString>& suffix) {
  std::wsmatch found;
  if (!FindSize(upper, hole.GetOpeningData().m_wFlags & TOpeningData::kHasDepth, found)) return upper;
  // The first group is the size alone, whereas the whole match may begin at 洞 or run on to it.
  const int begin = static_cast<int>(found.position(1)), end = begin + static_cast<int>(found.length(1));
  // No value keeps the label's own words, an empty one removes them.
  return prefix.value_or(upper.Left(begin)) + SizeText(hole) + suffix.value_or(upper.Mid(end));
}

CString WithElevation(const CString& lower, const TDbOpening& hole) {
  std::wsmatch found;
  if (!FindElevation(lower, found)) return lower;
  const CString old = found.str(1), unit = found.str(2);
  const int begin = static_cast<int>(found.position(1));
  const double value = std::wcstod(old, nullptr);  // 0 behind ±
  // Only the words before the number choose the base, so a label that says 顶标高 goes on naming the
  // top.
  const double elevation = ElevationBehind(lower.Left(begin), hole);
  const int point = old.Find(L'.'), decimals = point < 0 ? 0 : old.GetLength() - point - 1;
  // Without a unit: holes lie lower than 100 m, and only millimetres are written with four decimals.
  const bool isInMetres = unit.IsEmpty() ? std::abs(value) < 100 && decimals < 4 : unit != L"mm";
  // Metres keep two decimals if there were two, else they get three. Millimetres keep as many as
  // they had.
  const CString text =
      isInMetres ? RoundedText(elevation / 1000, decimals == 2 ? 2 : 3) : RoundedText(elevation, decimals);
  // Compares what would be written, not the exact elevation: 2.10 stays for a hole at 2104 mm, as
  // that rounds to 2.10 again.
  if (std::wcstod(text, nullptr) == value) return lower;  // ±0.000 and 2.7 are right as they stand
  return lower.Left(begin) + text + lower.Mid(begin + old.GetLength());
}

void UpdateHoleLabelText(const HoleLabelSettings& settings, const TDbOpening& hole, CString& upper,
                         CString& lower) {
  std::optional<CString> prefix, suffix;
  // With the prefix switched off this is an empty text, not a missing one, so the old prefix is
  // taken away.
  if (settings.prefixIsNew) prefix = settings.Prefix();
  if (settings.suffixIsNew) suffix = settings.Suffix();
  upper = WithSize(upper, hole, prefix, suffix);
  // If the lower text is switched off, the label keeps its own and only the number in it is
  // renewed.
  const bool isNew = settings.lowerIsNew && settings.ChkSubScriptText;
  lower = isNew ? LowerText(settings, hole) : WithElevation(lower, hole);
}

bool IsHoleOfSize(const TDbOpening& hole, const CString& sign, const CString& size) {
  // Text that does not start with a number reads as 0. At 300, a hole of 300 leaves 0 beyond,
  // which passes with ≥ but not with >.
  const double beyond = GetHoleSize(hole) - _wtoi(size);
  return sign == L">" ? beyond > kTolerance : beyond >= -kTolerance;
}
