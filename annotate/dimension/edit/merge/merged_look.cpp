// Style and direction of merged dimensions.
#include "annotate/dimension/edit/merge/merged_look.h"

#include <cmath>

#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

static AcDbObjectId GetDerivedDimStyle(AcDbObjectId id, double printScale) {
  const CString name = CString(VekExport::GetSymbolName(id)).MakeUpper(), target = name + L"$VEK";
  if (const AcDbObjectId known = VekExport::GetDimStyleId(target); !known.isNull()) return known;
  const ObjectGuard<AcDbDimStyleTableRecord> source(id, AcDb::kForRead);
  if (!source) return {};
  // These are made for 1:100 whatever their scale.
  bool isForHundred = false;
  for (const wchar_t* begin : {L"DIMN", L"DIMA", L"DIMB"})
    isForHundred = isForHundred || name.Find(begin) == 0;
  const double factor = isForHundred ? 0.01 : source->Scale() / printScale;
  auto* const style = AcDbDimStyleTableRecord::cast(source->clone());
  style->setName(target);
  style->setDimscale(1);
  style->setDimgap(style->dimgap() * factor);
  style->setDimtxt(style->dimtxt() * factor);
  style->setDimexe(style->dimexe() * factor);
  style->setDimexo(style->dimexo() * factor);
  style->setDimasz(style->dimasz() * factor);
  style->setDimdli(style->dimdli() * factor);
  style->setDimdle(style->dimdle() * factor);
  const AcDbObjectId made = VekExport::AddDimStyle(style);
  if (made.isNull()) delete style;
  return made;
}

static MergedLook LookOf(AcDbObjectId id) {
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
  if (const auto* const chain = TDbDimension2::cast(entity.Get()))
    return {chain->GetStyleId(), chain->GetPScale()};
  const auto* const host = AcDbDimension::cast(entity.Get());
  const auto chain = host ? AsChain(*host) : nullptr;
  const double printScale = chain ? chain->GetPScale() : DocGetPScale();
  return {host ? GetDerivedDimStyle(host->dimensionStyle(), printScale) : AcDbObjectId(), printScale};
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
    if (found.Length() == 1) return LookOf(found[0]);
    (found.Length() ? high : low) = middle;
  }
  const TPickEntSet all = framed(high, kind);  // several begin in one place
  return LookOf(all.Length() ? all[0].Id() : AcDbObjectId());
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
