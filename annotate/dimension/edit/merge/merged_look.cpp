// Style and direction of merged dimensions.
#include "annotate/dimension/edit/merge/merged_look.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// The style of the dimension. What it sets itself counts where all those framed show alike: the number of a
// thin wall may be smaller, that of one width have words around it.
static AcDbObjectId GetDerivedDimStyle(const AcDbDimension& source, const TPickEntSet& framed,
                                       double printScale) {
  const auto* const record = AcDbDimStyleTableRecord::cast(LiveObject(source.dimensionStyle()));
  if (!record) return {};
  const auto& own = source.Settings();
  const auto chosen = [&](auto shown) -> const AcDbDimStyleTableRecord& {
    const bool isShared = std::all_of(framed.begin(), framed.end(), [&](AcDbObjectId id) {
      const auto* const other = AcDbDimension::cast(LiveObject(id));
      return !other || shown(other->Settings()) == shown(own);
    });
    return isShared ? own : *record;
  };
  CString name = CString(record->Name()).MakeUpper();
  // These are made for 1:100 whatever their scale.
  bool isForHundred = false;
  for (const wchar_t* begin : {L"DIMN", L"DIMA", L"DIMB"})
    isForHundred = isForHundred || name.Find(begin) == 0;
  // Where the numbers tell the scale, it is one but for the last digits.
  const double scale = chosen([](const auto& style) { return float(style.Scale()); }).Scale();
  const double factor = isForHundred ? 0.01 : scale / printScale;
  std::unique_ptr<AcDbDimStyleTableRecord> style(AcDbDimStyleTableRecord::cast(chosen(SizesIn).clone()));
  style->setDimlfac(own.dimlfac());  // they tell a length by the same number
  style->setDimscale(1);
  style->setDimgap(style->dimgap() * factor);
  style->setDimtxt(style->dimtxt() * factor);
  style->setDimexe(style->dimexe() * factor);
  style->setDimexo(style->dimexo() * factor);
  style->setDimasz(style->dimasz() * factor);
  style->setDimdli(style->dimdli() * factor);
  style->setDimdle(style->dimdle() * factor);
  name += L"$VEK";
  const auto known =
      VekExport::FindDimStyle(name, [&](const auto& other) { return SizesIn(other) == SizesIn(*style); });
  if (!known.isNull()) return known;
  style->setName(name);
  const auto made = VekExport::AddDimStyle(style.get());
  if (!made.isNull()) style.release();
  return made;
}

static MergedLook LookOf(AcDbObjectId id, const TPickEntSet& framed) {
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
  if (const auto* const chain = TDbDimension2::cast(entity.Get()))
    return {chain->GetStyle(), chain->GetPScale()};
  const auto* const host = AcDbDimension::cast(entity.Get());
  const auto chain = host ? AsChain(*host) : nullptr;
  if (!chain) return {{}, DocGetPScale()};
  DimensionStyle style = chain->GetStyle();
  style.id = GetDerivedDimStyle(*host, framed, chain->GetPScale());
  return {style, chain->GetPScale()};
}

MergedLook GetMergedLook(const TADSGePoint3d& first, const TADSGePoint3d& opposite) {
  const auto framed = [&](const TADSGePoint3d& corner, const wchar_t* kind) {
    TPickEntSet found;
    found.Get(L"CP", MakeRectPolygon(first, corner).Polygon(30), nullptr, TRBList(RTDXF0, kind));
    return found;
  };
  const wchar_t* const kind = framed(opposite, L"VEK_DIMENSION2").Length() ? L"VEK_DIMENSION2" : L"DIMENSION";
  // A window from the first corner, halved until it holds one dimension.
  TADSGePoint3d low = first, high = opposite;
  for (int i = 0; i < 60; i++) {
    const TADSGePoint3d middle = (low + high) / 2;
    const TPickEntSet found = framed(middle, kind);
    if (found.Length() == 1) return LookOf(found[0], framed(opposite, kind));
    (found.Length() ? high : low) = middle;
  }
  const TPickEntSet all = framed(high, kind);  // several begin in one place
  return LookOf(all.Length() ? all[0].Id() : AcDbObjectId(), framed(opposite, kind));
}

double GetMergedLayoutRotation(const PickedWindow& window) {
  const TADSGePoint3d corner = UcsToWcs(window.first);
  double nearest = HUGE_VAL, rotation = 0;
  for (const TEntitySet entity : window.entities) {
    const ObjectGuard<TDbDimension2> chain(entity.Id(), AcDb::kForRead);
    if (!chain) continue;
    const double distance = corner.Distance2d(chain->GetDimCurve().closestPointTo(corner));
    if (distance < nearest) nearest = distance, rotation = chain->GetLayoutRotation();
  }
  return rotation;
}
