// What labels say of holes in walls.
#pragma once

#include "platform/kernel/entities/building/opening.h"

// The fields of the dialog. Those of combo boxes as they read.
struct HoleLabelSettings {
  int ChkSuperPrefix = 1, ChkSuperSuffix = 0;  // texts round the size, above the line
  CString StrSuperPrefix = L"留洞", StrSuperSuffix;
  int ChkSubScriptText = 1;  // a text below it:
  int ManualInput = 0;       // 0 the elevation, 1 as typed
  CString StrManualInput;
  int EleBase = 1, IsHPuls = 0, IsAutoLabUnit = 1;  // what stands round the elevation
  CString StrHPuls = L"h+", StrAutoLableUnit = L"M", StrElePrecision = L"0.000";
  int IsSignFixSize = 0;  // batches: only holes of a size
  CString StrSignOper = L"≥", StrSignFixSize = L"300";
  CString StrArrorStyle = L"无";

  bool ShowsElevation() const { return ChkSubScriptText && !ManualInput; }
};

enum HoleType { kRectangularHole, kRoundHole, kSpecialHole };
int GetHoleType(const TDbOpening& hole, int missing = kSpecialHole);
double GetHoleSize(const TDbOpening& hole);  // millimetres: the longer side, or the diameter
// The size is more than the one named, or with the sign "≥" also the same.
bool IsHoleOfSize(const TDbOpening& hole, const CString& sign, const CString& size);

bool IsSameHoleParams(const TDbOpening& a, const TDbOpening& b, bool withElevations);
// lower stays as it is when the settings want none.
void BuildHoleLabelText(const HoleLabelSettings& settings, const TDbOpening& hole, CString& upper,
                        CString& lower);
