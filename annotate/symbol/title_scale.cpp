// The scale that titles name.
#include "annotate/symbol/title_scale.h"

#include <cmath>

#include "annotate/frame/sheets.h"
#include "platform/kernel/services/scale.h"

// That of the drawing; one that was never set is taken as 1:1000.
static CString PrintScale() {
  const TDbConfig* const settings = FindDwgGlobal();
  const double scale = settings ? settings->GetScale() : 100;
  return Formatted(L"1:%.0f", std::fabs(scale - 1) < 1e-6 ? 1000 : scale);
}

CString ShownScale(const CString& remembered) {
  return remembered.IsEmpty() ? PrintScale() : remembered;
}

CString RememberedScale(const CString& shown) {
  return shown == PrintScale() ? CString() : shown;
}

CString ScaleThere(const CString& shown, const TADSGePoint3d& place) {
  if (!RememberedScale(shown).IsEmpty()) return shown;
  const ViewportHit view = FindViewportOfTitle(place);
  return view.number ? Formatted(L"1:%.0f", PlanFrame(view).Millimetres(1)) : shown;
}
