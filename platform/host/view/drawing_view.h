// What the drawing view shows at this moment: which part of the plan, and what lies over it for the eye only.
// Editor and entities write it, the window paints it; without a window it is the same, so commands cannot
// tell.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <unordered_set>

#include "platform/host/drawing/picture.h"

enum class SnapMark { None, End, Middle, Centre, Intersection, Perpendicular, Nearest };

class PlanView {
 public:
  // The part of the plan in sight. Points WCS; pixels count from the upper left corner.
  AcGePoint2d Centre() const { return centre_; }
  double Height() const { return height_; }               // drawing units from the lower to the upper edge
  POINT Size() const { return size_; }                    // pixels; 1200 x 800 without a window
  double PixelSize() const { return height_ / size_.y; }  // drawing units
  void Look(const AcGePoint2d& centre, double height);
  void LookAt(const AcDbExtents& extents);     // with a small margin; an empty box changes nothing
  bool IsChosen() const { return isChosen_; }  // somebody has looked somewhere
  void SetSize(int width, int height, double dotsPerPixel = 1);  // the window tells
  double DotsPerPixel() const { return dotsPerPixel_; }          // more than 1 on a scaled desktop
  AcGePoint3d ToWorld(double x, double y) const;
  AcGePoint2d ToPixel(const AcGePoint3d& point) const;

  // Entities shown as chosen, and those blanked until the next redraw.
  void Highlight(AcDbObjectId entity, bool on);
  void Blank(AcDbObjectId entity, bool on);
  bool IsHighlighted(AcDbObjectId entity) const { return highlighted_.count(entity) > 0; }
  bool IsBlanked(AcDbObjectId entity) const { return blanked_.count(entity) > 0; }
  const std::unordered_set<AcDbObjectId>& Highlighted() const { return highlighted_; }
  uint64_t HighlightVersion() const { return highlightVersion_; }  // grows with each change of them

  // Lines drawn over the plan until the next redraw. colour: index, -1 inverting: the same line twice is
  // gone.
  struct ScreenLine {
    AcGePoint3d from, to;
    int colour = 7;
    bool highlighted = false;
  };
  void AddLine(const ScreenLine& line);
  const std::vector<ScreenLine>& Lines() const { return lines_; }

  // What a prompt or drag shows while it waits. Replaced as a whole; an empty one takes it away.
  struct Guide {
    Picture preview;
    // Entities of the drawing on their way: shown as they are, but moved. The same list as long as a drag
    // lasts.
    std::shared_ptr<const std::vector<AcDbObjectId>> dragged;
    AcGeMatrix3d move;
    std::optional<std::pair<AcGePoint3d, AcGePoint3d>> rubberLine;
    std::vector<AcGePoint3d> rubberOutline;  // a selection window; closed
    bool crossing = false;                   // the outline takes what it touches
    SnapMark snap = SnapMark::None;
    AcGePoint3d snapPoint;
    CString tip;  // beside the pointer
  };
  void Show(Guide guide);
  const Guide& Shown() const { return guide_; }

  // What a command has drawn of an outline that it still asks for. Replaced as a whole, too.
  void ShowOutline(Picture outline);
  const Picture& Outline() const { return outline_; }

  // Paints afresh: lines and blanks go, highlighting stays.
  void Redraw();
  // Called after each change: whole when the plan itself must be painted again. Empty without a window.
  std::function<void(bool whole)> onChange;
  void Changed(bool whole) {
    if (onChange) onChange(whole);
  }
  // Paints at once what is stale; takes no input.
  std::function<void()> onFlush;
  void Flush() {
    if (onFlush) onFlush();
  }

 private:
  AcGePoint2d centre_{210, 148.5};
  double height_ = 297;
  POINT size_{1200, 800};
  double dotsPerPixel_ = 1;
  bool isChosen_ = false;
  std::unordered_set<AcDbObjectId> highlighted_, blanked_;
  uint64_t highlightVersion_ = 0;
  std::vector<ScreenLine> lines_;
  Guide guide_;
  Picture outline_;
};

// The view of the current drawing. The editor sets it when another drawing becomes current; null: one of its
// own.
PlanView& CurrentView();
void SetCurrentView(PlanView* view);

// An outline that a command asks for point by point: in sight as long as this lives.
class OutlineInSight {
 public:
  OutlineInSight() = default;
  OutlineInSight(const OutlineInSight&) = delete;
  ~OutlineInSight() { Show({}); }
  void Show(Picture outline) const { CurrentView().ShowOutline(std::move(outline)); }
};
