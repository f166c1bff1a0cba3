// The visible part of the drawing.
#include <algorithm>

#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/services/prompts.h"

namespace VekExport {

void ArxZoomTo(const TADSGePoint3d& centre, double width, double height) {
  PlanView& view = CurrentView();
  const POINT size = view.Size();
  // The view is set by height alone, so the width is turned into the height it needs at the
  // window's proportions. A width of 200 in a window of 800 by 400 pixels needs 100, which beats a
  // height of 50. A window without width leaves the height as asked.
  const double needed = std::max(height, size.x > 0 ? width * size.y / size.x : height);
  // For an extent of zero, such as a single point, the scale stays and only the centre moves.
  view.Look({centre.x, centre.y}, needed > 0 ? needed : view.Height());
}

void ArxZoom(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  ArxZoomTo((low + high) / 2, std::fabs(high.x - low.x), std::fabs(high.y - low.y));
}

void AssureOnScreen(const TADSGePoint3d& p1, const TADSGePoint3d& p2) {
  TADSGePoint3d low, high;
  GetScreenCorner(low, high);
  const double left = std::min(p1.x, p2.x), right = std::max(p1.x, p2.x);
  const double below = std::min(p1.y, p2.y), above = std::max(p1.y, p2.y);
  // Edges count as visible, so an area that just fills the view moves nothing.
  if (left >= low.x && right <= high.x && below >= low.y && above <= high.y) return;
  if (right - left > high.x - low.x || above - below > high.y - low.y) {
    // Too large for the present scale: centred, with a tenth added to both sizes as a margin.
    ArxZoomTo((p1 + p2) / 2, (right - left) * 1.1, (above - below) * 1.1);
    return;
  }
  // It fits: the view moves as little as it can.
  const auto shift = [](double from, double to, double viewFrom, double viewTo) {
    // For a view from 0 to 100 and a range from 90 to 120 the shift is 20, which ends the view at
    // 120. The range is no longer than the view here, so it can stick out on one side only.
    return from < viewFrom ? from - viewFrom : to > viewTo ? to - viewTo : 0;
  };
  const AcGePoint2d centre = CurrentView().Centre();
  CurrentView().Look(
      {centre.x + shift(left, right, low.x, high.x), centre.y + shift(below, above, low.y, high.y)},
      CurrentView().Height());
}

void BringIntoView(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  AssureOnScreen(low, high);
}

void GetScreenSize(double& width, double& height) {
  const POINT size = CurrentView().Size();
  width = PixelToWcs(size.x), height = PixelToWcs(size.y);
}

void GetScreenCorner(TADSGePoint3d& low, TADSGePoint3d& high) {
  const POINT size = CurrentView().Size();
  // Pixel rows count downwards, so the lower left corner is at row size.y and the upper right one
  // at row 0.
  low = CurrentView().ToWorld(0, size.y), high = CurrentView().ToWorld(size.x, 0);
}

double PixelToWcs(double pixels) {
  return pixels * CurrentView().PixelSize();
}
double GetPickBoxWcs() {
  // The variable is in pixels, so the result in drawing units shrinks as the user zooms in.
  return PixelToWcs(GetShortVariable(L"PICKBOX"));
}
void GetWcsCursor(TADSGePoint3d& point) {
  point = TheEditor().Pointer();
}

}  // namespace VekExport
