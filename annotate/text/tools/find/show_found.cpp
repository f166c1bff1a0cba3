// The dialog steps aside by small moves, first down, then up.
#include "annotate/text/tools/find/show_found.h"

#include <algorithm>

#include "annotate/frame/sheets.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/services/draw_streams.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window.h"

// Shows a hit in three steps that build on each other: the view is set, the glyphs are outlined in
// it, and the dialog is moved off the place where they now appear. MoveAside works in screen
// pixels and tests just the two corners of the hit.
static void MoveAside(CWnd& dialog, const TADSGePoint3d& low, const TADSGePoint3d& high) {
  const CWnd* const view = DrawingView();
  if (!view) return;
  POINT corners[2];
  for (int i = 0; i < 2; i++) {
    const auto pixel = CurrentView().ToPixel(i ? high : low);
    corners[i] = {static_cast<LONG>(std::lround(pixel.x)), static_cast<LONG>(std::lround(pixel.y))};
    view->ClientToScreen(&corners[i]);
  }
  CRect window;
  dialog.GetWindowRect(window);
  const auto covers = [&](const CRect& place) {
    return place.PtInRect(corners[0]) || place.PtInRect(corners[1]);
  };
  constexpr int step = 5;
  CRect place = window;
  while (covers(place) && place.bottom + step <= GetSystemMetrics(SM_CYSCREEN)) place.OffsetRect(0, step);
  if (covers(place)) {
    // The way up starts from the old place again, not from where the way down ended.
    place = window;
    while (covers(place) && place.top > step) place.OffsetRect(0, -step);
  }
  if (!covers(place) && place != window) dialog.MoveWindow(place);
}

void OutlineGlyphs(const TTextRange& glyphs) {
  // Each outline is a copy, so the hit keeps its own coordinates.
  for (ZYGePoly2D outline : glyphs) {
    outline.TransUCS(0, 1);
    ZYGiScreenDrawStream(1, 1) << outline;
  }
}

void ShowFoundText(const FoundText& found, bool zoom, CWnd& dialog) {
  GoToLayoutOf(found.entity);
  TADSGePoint3d low, high;
  if (!found.outline.GetExtend(low, high)) return;
  const double width = high.x - low.x, height = high.y - low.y, shorter = std::min(width, height);
  if (zoom && std::max(width, height) > 0) {
    const double ratio = shorter > 0 ? std::min(std::max(width, height) / shorter, 10.0) : 10;
    // A hit of 100 by 10 has ratio 10 and gets 100 and 10 on each side, a view of 300 by 30.
    const AcGeVector3d around(10 * width / ratio, 10 * height / ratio, 0);
    VekExport::ArxZoom(AcGePoint3d(low) - around, AcGePoint3d(high) + around);
  } else {
    VekExport::BringIntoView(low, high);
  }
  // Outlined after the view has changed, as a redraw wipes the outline.
  OutlineGlyphs(found.outline);
  MoveAside(dialog, low, high);
}
