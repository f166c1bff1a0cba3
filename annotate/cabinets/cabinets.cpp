// TArrangeCabinets: rows of cabinets between two points, in a rectangle, or along a path.
#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>

#include "annotate/cabinets/cabinet_dialog.h"
#include "annotate/cabinets/commands.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/package/symbol_jig.h"

namespace {

// Runs the command as a loop between a dialog, a jig and the drawing. CabinetPlacing takes the
// dialog's next event, asks for a point or a path according to LayoutMode, and starts a drag. The
// jig turns the pointer's place into runs, previews them and keeps them for Finish to draw. It
// reads the dialog while dragging, so a new depth shows at the next update. The loop ends when the
// dialog closes or the user gives up the first prompt.
constexpr double kQuarter = std::numbers::pi / 2;

// Shows where the runs would stand. Its three drags differ in what they make of the pointer's place.
class TLayoutCabinetsEdJig : public TSymbEdJig {
 public:
  explicit TLayoutCabinetsEdJig(CArrangeCabinetsDlg& dialog) : dialog_(dialog) {}
  const std::vector<CabinetRun>& Runs() const { return runs_; }

  // start_ must be set before Drag, which places the runs at once. Only this drag offers F, so
  // only here can the side be flipped.
  int DragEnd(const TADSGePoint3d& start) {
    start_ = start;
    return Drag([this] { runs_ = {BetweenPoints()}; }, L"\n请点取柜子终点或[翻转到另一侧(F)]<取消>:", L"F");
  }
  int DragCorner(const TADSGePoint3d& corner) {
    start_ = corner;
    return Drag([this] { runs_ = {InRectangle()}; }, L"\n请点取另一个角点<取消>:", L"");
  }
  int DragSide(const ZYGePoly2D& path) {
    path_ = path;
    return Drag([this] { runs_ = RunsAlongPath(path_, IsLeftOfPath(), dialog_.m_settings); },
                L"\n请选择要布置柜子的一侧<退出>:", L"");
  }

  DragStatus GetPoint(TADSGePoint3d& point) override {
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
    // With two points start_ is handed over as the base point, so ORTHOMODE can hold the run
    // straight from it.
    if (dialog_.LayoutMode != CArrangeCabinetsDlg::kTwoPoints) return TSymbEdJig::GetPoint(point);
    AcGePoint3d acquired = point;
    const auto status = acquirePoint(acquired, start_);
    point = acquired;
    return status;
  }
  bool update() override {
    place_();
    preview_.assertWriteEnabled();
    preview_.outlines.clear();
    for (const CabinetRun& run : runs_) {
      CabinetRun whole = run;
      // OutlineOf stops at length, while the cabinets drawn later also reach into the corner by
      // the extension.
      whole.length += run.extension;
      preview_.outlines.push_back(OutlineOf(whole));
    }
    return true;
  }
  AcDbEntity* entity() const override { return &preview_; }

 private:
  struct Preview : AcDbEntity {
    std::vector<ZYGePoly2D> outlines;
    bool subWorldDraw(AcGiWorldDraw* draw) const override {
      for (const ZYGePoly2D& outline : outlines) {
        AcDbPolyline polyline;
        for (const TADSGePoint3d& corner : outline)
          polyline.addVertexAt(polyline.numVerts(), {corner.x, corner.y});
        polyline.setClosed(true);
        draw->geometry().draw(&polyline);
      }
      return true;
    }
    Acad::ErrorStatus subTransformBy(const AcGeMatrix3d&) override { return Acad::eNotApplicable; }
  };

  int Drag(std::function<void()> place, const wchar_t* prompt, const wchar_t* keywords) {
    place_ = std::move(place);
    // Replaces the outlines left by the drag before, ahead of the first move of the pointer.
    update();
    SetPrompt(prompt);
    SetKeyword(keywords);
    int answer = RTKWORD;
    // A keyword turns the side over and the drag goes on; another answer ends it.
    while (answer == RTKWORD) {
      answer = DoIt();
      if (answer == RTKWORD) flipped_ = !flipped_;
    }
    place_();  // the dialog may have changed since the pointer came to rest
    return answer;
  }

  CabinetRun BetweenPoints() const {
    CabinetRun run;
    run.start = start_;
    run.direction = DirectionAngle(start_, m_ptCurrent);
    // Dragged to the right, direction 0, the cabinets stand above the line, or below it once
    // flipped.
    run.side = run.direction + (flipped_ ? -kQuarter : kQuarter);
    run.length = start_.Distance2d(m_ptCurrent);
    run.depth = FromMillimetres(dialog_.m_settings.CabDepth);
    return run;
  }

  // Along its longer side.
  CabinetRun InRectangle() const {
    // Measured in the UCS, so that the sides follow the user's axes; the angles go back to WCS for
    // the run. From 0,3000 to 600,5000 the span is 600 by 2000: the run goes up, 2000 long and 600
    // deep.
    const TADSGePoint3d span = WcsToUcs(m_ptCurrent - start_, 1);
    const double x = UcsAngleToWcs(span.x >= 0 ? 0 : 2 * kQuarter),
                 y = UcsAngleToWcs(span.y >= 0 ? kQuarter : -kQuarter);
    // A square counts as wide, and the small allowance keeps rounding from turning it.
    const bool isHigh = std::abs(span.y) > std::abs(span.x) + 1e-6;
    CabinetRun run;
    run.start = start_;
    run.direction = isHigh ? y : x;
    run.side = isHigh ? x : y;
    run.length = std::max(std::abs(span.x), std::abs(span.y));
    run.depth = std::min(std::abs(span.x), std::abs(span.y));
    return run;
  }

  // Of its nearest place. At a corner the piece counts whose line lies farther from the pointer.
  bool IsLeftOfPath() const {
    double nearest = 0, farthestLine = 0;
    bool isLeft = true, isFirst = true;
    for (int i = 0; i < path_.TotalSegments(); i++) {
      ZYGeCurveSegment piece;
      if (path_.Nth(i, piece) != RTNORM) continue;
      const double distance = m_ptCurrent.Distance2d(piece.closestPointTo(m_ptCurrent)),
                   fromLine = std::abs(piece.GetDist2Me(m_ptCurrent));
      const double tolerance = FromMillimetres(1e-3);
      // Distances within the tolerance count as equal, as for two pieces that share the nearest
      // corner, and then the farther line decides. A clearly nearer piece wins outright.
      if (!isFirst &&
          (distance > nearest + tolerance || (distance > nearest - tolerance && fromLine <= farthestLine)))
        continue;
      nearest = distance;
      farthestLine = fromLine;
      isLeft = piece.OnWhichSide(m_ptCurrent) == 0;
      isFirst = false;
    }
    return isLeft;
  }

  CArrangeCabinetsDlg& dialog_;
  std::function<void()> place_;
  TADSGePoint3d start_;
  ZYGePoly2D path_;
  bool flipped_ = false;  // for all further runs, too
  std::vector<CabinetRun> runs_;
  mutable Preview preview_;
};

// Corners between two straight pieces that run on in one direction go.
void Straighten(ZYGePoly2D& path) {
  path.Compress();
  // Without this a straight wall with a node in it would be divided as two runs. An open path
  // keeps its end nodes, so it is tested from 1 to the last but one. After a removal i stays,
  // because the next node has moved to it.
  for (int i = path.IsClosed() ? 0 : 1; i < path.Length() - !path.IsClosed() && path.Length() > 2;) {
    ZYGeCurveSegment before, after;
    const int count = path.TotalSegments();
    // The remainder folds the difference around 0, so directions just below a full turn and just
    // above 0 count as one.
    const bool isStraight =
        path.Nth((i + count - 1) % count, before) == RTNORM && path.Nth(i, after) == RTNORM &&
        before.IsLine() && after.IsLine() &&
        std::abs(std::remainder(before.Direction() - after.Direction(), 4 * kQuarter)) < 1e-6;
    if (isStraight)
      path.RemoveNode(i);
    else
      i++;
  }
}

class CabinetPlacing {
 public:
  void Run() {
    if (!OpenBesidePrompts(dialog_, 57215)) return;
    using enum PromptDialog::Event;
    for (auto event = dialog_.Take(); event != Closed; event = dialog_.Take()) {
      // After the depth is asked for, the same turn goes on to a placement.
      if (event == Refresh) dialog_.AskDepth();
      const int answer = dialog_.LayoutMode == CArrangeCabinetsDlg::kPath ? PlaceAlongPath() : PlaceOne();
      // With an event waiting, the prompt was ended from the dialog, and the next turn takes that
      // event. With none, the user has given up.
      if (answer != RTNORM && !dialog_.HasEvent()) break;
    }
    // This also stores the settings.
    dialog_.DestroyWindow();
  }

 private:
  // RTNORM: and on to the next one. A drag that is given up leads back to its first point.
  int Finish(int answer) {
    // A drag that was given up draws nothing, yet RTNORM is returned so that Run asks for the next
    // first point.
    if (answer == RTNORM)
      for (const CabinetRun& run : jig_.Runs()) DrawCabinetRun(run, dialog_.m_settings);
    return RTNORM;
  }

  int PlaceOne() {
    const bool byCorners = dialog_.LayoutMode == CArrangeCabinetsDlg::kTwoCorners;
    TADSGePoint3d point;
    const int answer =
        acedGetPoint(nullptr, byCorners ? L"\n请点取柜子角点<退出>:" : L"\n请点取柜子起点<退出>:", point);
    if (answer != RTNORM) return answer;
    // acedGetPoint answers in the UCS, while the jig works in WCS.
    return Finish(byCorners ? jig_.DragCorner(UcsToWcs(point)) : jig_.DragEnd(UcsToWcs(point)));
  }

  int PlaceAlongPath() {
    TEntitySet picked;
    TADSGePoint3d point;
    const int answer = SelectEntity(L"\n请选择作为路径的直线或多段线<退出>:", picked, point,
                                    TRBList(RTDXF0, L"LINE,POLYLINE,LWPOLYLINE"));
    if (answer != RTNORM) return answer;
    ZYGePoly2D path(picked);
    path.SetElevation(0);
    Straighten(path);
    // Arcs get no runs. A path of nothing but arcs, or of no pieces at all (0 == 0), leads back to
    // the selection; a mixed one goes on with its straight pieces.
    int arcs = 0;
    for (int i = 0; i < path.TotalSegments(); i++) {
      ZYGeCurveSegment piece;
      arcs += path.Nth(i, piece) == RTNORM && !piece.IsLine();
    }
    if (arcs > 0 || path.TotalSegments() == 0) acutPrintf(L"\n弧段无法生成柜子");
    if (arcs == path.TotalSegments()) return RTNORM;
    return Finish(jig_.DragSide(path));
  }

  // Declared before the jig, which holds a reference to it: members are built in this order and
  // destroyed in reverse.
  CArrangeCabinetsDlg dialog_{MainFrame()};
  TLayoutCabinetsEdJig jig_{dialog_};
};

}  // namespace

void TArrangeCabinets() {
  CabinetPlacing().Run();
}
