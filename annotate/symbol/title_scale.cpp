// The scale that titles name.
#include "annotate/symbol/title_scale.h"

#include <cmath>

#include "annotate/frame/sheets.h"
#include "platform/kernel/services/scale.h"

static constexpr double kUnderView = 30;  // mm on the sheet: how far below its view a title may stand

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
  ViewportHit view = FindViewportAtPoint(place);
  if (!view.number) view = FindViewportAtPoint(place + TADSGePoint3d(0, kUnderView));
  return view.number ? Formatted(L"1:%.0f", view.toModel.scale() / FromMillimetres(1)) : shown;
}
