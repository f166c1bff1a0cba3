// The visible part of the drawing.
#include "platform/host/input.h"
#include "platform/host/system_variables.h"
#include "platform/host/view_state.h"
#include "platform/kernel/services/prompts.h"

namespace VekExport {

void ArxZoom(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  CurrentView().Show(low, high);
  ViewChanged();
}

void ArxZoomTo(const TADSGePoint3d& centre, double width, double height) {
  const TADSGePoint3d half(width / 2, height / 2);
  ArxZoom(centre - half, centre + half);
}

void AssureOnScreen(const TADSGePoint3d& p1, const TADSGePoint3d& p2) {
  CurrentView().BringIntoView(p1, p2);
  ViewChanged();
}

void BringIntoView(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  AssureOnScreen(low, high);
}

void GetScreenCorner(TADSGePoint3d& low, TADSGePoint3d& high) {
  low = CurrentView().LowerLeft(), high = CurrentView().UpperRight();
}

void GetScreenSize(double& width, double& height) {
  TADSGePoint3d low, high;
  GetScreenCorner(low, high);
  width = high.x - low.x, height = high.y - low.y;
}

double PixelToWcs(double pixels) {
  return pixels * CurrentView().UnitsPerPixel();
}
double GetPickBoxWcs() {
  return PixelToWcs(GetShortVariable(L"PICKBOX"));
}
void GetWcsCursor(TADSGePoint3d& point) {
  point = TheEditor().Pointer();
}

}  // namespace VekExport
