// Which part of the drawing is shown, and what lies over it for the moment. The editor writes it and the
// window paints it; without a window both exist all the same, so that picks and drags behave alike. Points
// WCS.
#pragma once

#include <functional>
#include <optional>
#include <unordered_set>

#include "platform/host/entity.h"

struct ViewState {
  AcGePoint3d centre;
  double height = 1000;  // drawing units from the lower to the upper edge
  int pixelWidth = 1280, pixelHeight = 800;

  double UnitsPerPixel() const { return height / pixelHeight; }
  AcGePoint3d ToWorld(double x, double y) const;  // pixels of the client area, y downwards
  AcGePoint3d ToPixel(const AcGePoint3d& world) const;
  AcGePoint3d LowerLeft() const;
  AcGePoint3d UpperRight() const;
  void Show(const AcGePoint3d& a, const AcGePoint3d& b);           // at least that window, centred
  void BringIntoView(const AcGePoint3d& a, const AcGePoint3d& b);  // only as far as needed
};
// Of the current layout of the current drawing. Each layout has its own.
ViewState& CurrentView();
void SetViewPixels(int width, int height);  // the window's drawing area has a new size
void ShowWholeDrawing();

struct OverlayLine {
  AcGePoint3d from, to;
  int colour = 7;            // -1: inverts what lies below
  bool highlighted = false;  // dashed
};
struct SnapMark {
  AcGePoint3d point;
  int mode = 0;  // the bit of OSMODE that found it
};
struct Overlay {
  std::vector<OverlayLine> vectors;  // drawn by commands, until the next redraw
  std::vector<OverlayLine> rubber;   // rubber band or rectangle of the call that waits
  Picture preview;                   // of the running drag
  std::unordered_set<AcDbObjectId> highlighted, hidden;
  std::optional<SnapMark> snap;
  CString tooltip;  // beside the pointer
};
Overlay& CurrentOverlay();

// The window's part: `changed` runs after every change of view, overlay or drawing and only marks the window
// as stale; `flush` paints it at once. Neither takes input.
void SetViewCallbacks(std::function<void()> changed, std::function<void()> flush);
void ViewChanged();
void FlushView();

// The transcript: everything printed, oldest first. `printed` gets each new piece.
const std::wstring& Transcript();
void SetTranscriptCallback(std::function<void(const std::wstring&)> printed);
