// TDimIsometry: parallel dimensions at one spacing, on both sides of a reference.
#include <algorithm>
#include <cmath>

#include "annotate/dimension/edit/commands.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/picks.h"

static double g_dDimIsometrySpacing = 8;  // paper millimetres
static constexpr double kOneLine = 0.5;   // paper millimetres: nearer ones are seen as one line

// How far a dimension lies from the reference line: to its left above 0.
struct DimSpacingEntry {
  AcDbObjectId dimension;
  double distance;
};

static std::vector<DimSpacingEntry> ParallelTo(const TDbDimension2& reference, const TPickEntSet& selected) {
  const auto line = reference.GetDimCurve();
  std::vector<DimSpacingEntry> entries;
  for (const TEntitySet entity : selected) {
    const ObjectGuard<TDbDimension2> dimension(entity.Id(), AcDb::kForRead);
    const bool isParallel = dimension && !dimension->IsAngular() &&
                            RunAlike(Towards(dimension->GetRotation()), Towards(reference.GetRotation()));
    if (isParallel && entity.Id() != reference.objectId())
      entries.push_back({entity.Id(), -line.GetDist2Me(dimension->GetDimCurve().StartPoint())});
  }
  return entries;
}

// side: 1 left, -1 right. The nearest goes to one spacing, the next to two; those on one line stay on one.
static void ApplyEqualDimSpacing(std::vector<DimSpacingEntry> entries, int side, const AcGeVector3d& left,
                                 double spacing, double tolerance) {
  std::erase_if(entries, [&](const DimSpacingEntry& entry) {
    return side > 0 ? entry.distance < -tolerance : entry.distance >= -tolerance;
  });
  std::stable_sort(entries.begin(), entries.end(), [](const DimSpacingEntry& a, const DimSpacingEntry& b) {
    return std::fabs(a.distance) < std::fabs(b.distance);
  });
  double place = 0, line = 0;  // where a line goes, and where it was
  for (const auto& [id, distance] : entries) {
    if (std::fabs(distance - line) > tolerance) place += side * spacing, line = distance;
    const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite);
    if (dimension) dimension->transformBy(AcGeMatrix3d::translation(left * (place - distance)));
  }
}

void TDimIsometry() {
  DocGetPickFirst().Free();
  const TRBList filter(RTDXF0, L"VEK_DIMENSION2");
  TEntitySet picked;
  if (SelectEntity(L"\n请选择参考标注<退出>:", picked, filter) != RTNORM) return;
  const ObjectGuard<TDbDimension2> reference(picked.Id(), AcDb::kForRead);
  if (!reference || reference->IsAngular()) return;
  TPickEntSet selected;
  if (SelectEntities(L"\n请选择其它标注:", selected, filter) != RTNORM) return;
  const auto entries = ParallelTo(*reference, Editable(selected));
  if (entries.empty()) return;
  double spacing = g_dDimIsometrySpacing * reference->GetPScale();
  CString offered, prompt;
  offered.Format(L"%f", spacing);
  offered.TrimRight(L"0").TrimRight(L".");
  prompt.Format(L"\n请输入尺寸线间距<%s>:", offered);
  if (acedGetReal(prompt, &spacing) == RTCAN) return;
  g_dDimIsometrySpacing = spacing / reference->GetPScale();
  const double across = reference->GetDimCurve().Direction() + M_PI / 2;
  const AcGeVector3d left = Towards(across);
  const double tolerance = kOneLine * reference->GetPScale();
  ApplyEqualDimSpacing(entries, 1, left, spacing, tolerance);
  ApplyEqualDimSpacing(entries, -1, left, spacing, tolerance);
}
