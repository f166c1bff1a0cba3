// Texts of slope arrows, and where their settings are kept.
#include "annotate/symbol/road/grade_settings.h"

#include <algorithm>
#include <utility>

#include "annotate/frame/settings_file.h"
#include "annotate/frame/split_text.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/record_store.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

static constexpr wchar_t kRecord[] = L"RoadGrade_CString", kPath[] = L"AllControlWndData\\SymbolWndData";

static constexpr int GradeSettings::*kNumbers[] = {
    &GradeSettings::slopeDecimals, &GradeSettings::lengthDecimals, &GradeSettings::halfArrow,
    &GradeSettings::showsLength,   &GradeSettings::equation,       &GradeSettings::percent,
    &GradeSettings::showsSlope};

GradeSettings GradeSettings::Load() {
  GradeSettings settings;
  const auto preset = ReadTextStyleDefault(L"其他符号");
  settings.textStyle = preset && !preset->style.IsEmpty() ? preset->style : CString(L"_VEK_DIM");
  settings.textHeight.Format(L"%.1f", preset && preset->height > 0 ? preset->height : 3);
  settings.arrowSize.Format(L"%.1f", g_nArrowLen);
  CString record;
  std::vector<CString> fields;
  constexpr size_t kTexts = 3;
  if (DataLoadAndSave::readRecordDataCString(kRecord, record, kPath)) SplitString(record, L"^@^", fields);
  static bool isFirst = true;
  const bool keepsLook = !std::exchange(isFirst, false);
  if (fields.size() < kTexts + std::size(kNumbers)) return settings;
  if (keepsLook) {
    // Chosen in another drawing, it may be missing in this one.
    if (!VekExport::GetTextStyleId(fields[0]).isNull()) settings.textStyle = fields[0];
    settings.textHeight = fields[1];
    settings.arrowSize = fields[2];
  }
  for (size_t i = 0; i < std::size(kNumbers); i++) settings.*kNumbers[i] = _wtoi(fields[kTexts + i]);
  settings.slopeDecimals = std::clamp(settings.slopeDecimals, 0, 3);
  settings.lengthDecimals = std::clamp(settings.lengthDecimals, 0, 3);
  if (!settings.showsSlope && !settings.showsLength) settings.showsSlope = settings.showsLength = 1;
  return settings;
}

void GradeSettings::Save() const {
  std::vector<CString> fields{textStyle, textHeight, arrowSize};
  for (const auto number : kNumbers) fields.emplace_back().Format(L"%d", this->*number);
  DataLoadAndSave::writeRecordDataCString(kRecord, JoinStrings(fields), kPath);
}

CString ShortNumber(double number, int decimals) {
  if (decimals > 0) return RoundedText(number, decimals);
  const CString shown = RoundedText(number, 2);  // a slope of 2 % may have come out as 1.9999999999
  return shown.Left(shown.Find(L'.'));
}

CString GradeSettings::SlopeText(double slope) const {
  if (!showsSlope) return L"";
  return (equation ? L"i=" : L"") + ShortNumber(slope, slopeDecimals) + (percent ? L"%" : L"");
}

CString GradeSettings::LengthText(double length) const {
  return showsLength ? (equation ? L"L=" : L"") + ShortNumber(length, lengthDecimals) : CString();
}
