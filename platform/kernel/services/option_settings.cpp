// The step `set NAME value` of scripts: options of the package by their names, and what the drawing itself
// keeps:
//   PRINTSCALE 50             of 1:50; what was chosen before goes along
//   METRES 1                  the drawing is made in metres
//   DIMENSIONSINMETRES 1
//   CAPITALNUMBERS 1
#include <algorithm>
#include <variant>

#include "platform/host/editor/script.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/opening_labels.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

struct Option {
  const wchar_t* name;
  std::variant<int*, double*, short*> value;
};
#define OPTION(name) \
  { L## #name, &name }
static const Option kOptions[] = {
    {L"_distSnap", &VekGeLib::_distSnap},
    {L"_angSnap", &VekGeLib::_angSnap},
    {L"HostRelease", &VekGeLib::HostRelease},
    OPTION(g_nProductId),
    OPTION(g_bSpecialtyVer),
    OPTION(g_bTextDefaultLayer),
    OPTION(g_nRunMode),
    OPTION(g_nRefState),
    OPTION(g_bAutoFocus),
    OPTION(g_bTextStyleEx),
    OPTION(g_bTextAdjust),
    OPTION(g_nDimAdjust),
    OPTION(g_bDynDim),
    OPTION(g_dMultDimDist),
    OPTION(g_dBaseDist),
    OPTION(g_bDimWallInsulate),
    OPTION(g_dShowAxisLabelDiaRatio),
    OPTION(g_nShowAxisLabelColor),
    OPTION(g_bIgnoreAttach),
    OPTION(g_nSymbTextColor),
    OPTION(g_nGridSheetTextColor),
    OPTION(g_nArrowLen),
    OPTION(g_nMultiLeaderArrowLen),
    OPTION(g_nMultiLeaderTextAlign),
    OPTION(g_nIndexPointerTextAlign),
    OPTION(g_nOutCircleTextAlignmen),
    OPTION(g_nNumberDrawingIndexTextAlignmen),
    OPTION(g_nText2BaseRatio),
    OPTION(g_dIndexPointerBaseLen),
    OPTION(g_dSectionBaseLen),
    OPTION(g_dInSightDia),
    OPTION(g_dEleTriangleSize),
    OPTION(g_dEleDoteSize),
    OPTION(g_dRuptureLenLimit),
    OPTION(g_dLessRuptureLimit),
    OPTION(g_dMoreRuptureLimit),
    OPTION(g_bABCoord),
    OPTION(g_nCoordPrec),
    OPTION(g_nCoordArrowStyle),
    {L"CalWidthRule", &TOpeningLabelData::calWidthRule},
};
#undef OPTION

// Of the drawing; flag 0: its scale.
static constexpr struct {
  const wchar_t* name;
  int flag;
} kDrawingSettings[] = {{L"PRINTSCALE", 0},
                        {L"METRES", TDbConfig::kMetres},
                        {L"DIMENSIONSINMETRES", TDbConfig::kDimensionsInMetres},
                        {L"CAPITALNUMBERS", TDbConfig::kCapitalNumbers}};

static CString NameOfScale(const TEntityBase& entity) {
  return Formatted(L"1:%.0f", entity.GetPScale() / FromMillimetres(1));
}

// Entities that were drawn at another scale get that of the drawing; titles that named it name the new one.
static void TakeAlong(const EntityIds& chosen) {
  for (const AcDbObjectId id : chosen) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    auto* const own = TEntityBase::Cast(entity);
    if (!own) continue;
    const CString before = NameOfScale(*own);
    own->SetPScale(DocGetPScale());
    for (int i = 0; i < own->GetSubTextNum(); i++)
      if (own->IsMeasured(i) && own->GetStoredText(i) == before) own->SetSubText(i, NameOfScale(*own));
  }
  AdjustTexts(chosen);
}

static CString SetDrawing(int flag, double number) {
  if (!flag && !(number > 0)) return L"a scale is above 0";
  TDbConfig* const config = GetDwgGlobal(nullptr, AcDb::kForWrite);
  if (!config) return L"no drawing takes it";
  flag ? config->SetFlag(flag, number != 0) : config->SetScale(number);
  config->close();
  if (!flag) TakeAlong(FirstSelection());
  return {};
}

template <class Table>
static auto Find(const Table& table, const CString& name) {
  return std::find_if(std::begin(table), std::end(table),
                      [&](const auto& known) { return name.CompareNoCase(known.name) == 0; });
}

static bool Set(const CString& name, const CString& value, CString& error) {
  const auto option = Find(kOptions, name);
  const auto setting = Find(kDrawingSettings, name);
  const bool isOption = option != std::end(kOptions);
  if (!isOption && setting == std::end(kDrawingSettings)) return false;
  double number = 0;
  if (!ParseNumber(value, number)) {
    error = name + L" takes a number, not \"" + value + L"\"";
  } else if (isOption) {
    std::visit(
        [number](auto* target) { *target = static_cast<std::remove_pointer_t<decltype(target)>>(number); },
        option->value);
  } else {
    error = SetDrawing(setting->flag, number);
  }
  return true;
}

[[maybe_unused]] static const bool isKnown = (AddSettingHandler(Set), true);
