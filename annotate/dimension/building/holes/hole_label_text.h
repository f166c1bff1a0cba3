// What labels say of holes in walls.
#pragma once

#include <optional>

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
  // Which texts the user typed or chose since the last new label: they are meant for refreshed labels, too.
  bool prefixIsNew = false, suffixIsNew = false, lowerIsNew = false;

  CString Prefix() const { return ChkSuperPrefix ? StrSuperPrefix : CString(); }
  CString Suffix() const { return ChkSuperSuffix ? StrSuperSuffix : CString(); }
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
// Brings the texts of a label up to date. Its own words stay where the settings have no new ones.
void UpdateHoleLabelText(const HoleLabelSettings& settings, const TDbOpening& hole, CString& upper,
                         CString& lower);

// By its own words, whatever the dialog says now, a text with a size is a label of a hole: it has 洞 or 孔,
// or an elevation below it.
bool NamesHole(const CString& upper, const CString& lower);
// The hole's: a number behind words as labels have them (洞底标高, 底标高, h+), or a number alone. Those of
// pipes and beams (管底标高) or above a storey (洞底标高1F+2.100) are none.
bool HasElevation(const CString& lower);
// The texts with the hole's size or elevation in place of theirs, written in the same way. Of several sizes
// the one right behind 洞 or 孔 is the hole's, else the last before it, else the first. Texts without one
// stay as they are.
CString WithSize(const CString& upper, const TDbOpening& hole, const std::optional<CString>& prefix = {},
                 const std::optional<CString>& suffix = {});
CString WithElevation(const CString& lower, const TDbOpening& hole);
