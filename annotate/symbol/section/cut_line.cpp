// TSymbCut: a drawing is broken off at one line or between two, or a closed polyline becomes a cut outline.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/symbol/section/break_line.h"
#include "annotate/symbol/section/commands.h"
#include "annotate/symbol/section/parts_behind.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/viewport.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/package/symbol_jig.h"

namespace {

// Breaks a drawing off along dragged lines or turns a closed polyline into a cut outline. TSymbCut
// asks for the start or the mode; DrawCut then runs one jig through two stages, first for the end
// of the line and then for the reach beside it. The jig reshapes a cut that is not yet in the
// drawing. Once accepted, the cut is added and ClipByCutOutline trims what its outline meets. The
// choice between one and two lines is kept for the next command.
bool g_isDouble = false;  // two parallel break lines

// Drags the end of the break line, then how far the outline reaches beside it.
class SymbCutJig : public TSymbEdJig {
 public:
  enum Stage { kEnd, kReach };
  SymbCutJig(TDbSymbCut* cut, const TADSGePoint3d& start) : start(start), end(start), cut_(cut) {
    // Until the cursor moves, the line has no length and update refuses to build an outline.
    m_ptCurrent = start;
  }
  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d acquired = point;
    const auto status = stage == kEnd ? acquirePoint(acquired, start) : acquirePoint(acquired);
    point = acquired;
    return status;
  }
  bool update() override {
    if (stage == kEnd) end = m_ptCurrent;
    if (!HasLength()) return false;
    // While the end is dragged there is no reach yet, so a fixed one, 10 times the drawing scale,
    // shows the outline. Afterwards it follows the distance of the cursor from the line.
    const double reach = stage == kEnd ? -10 * cut_->GetPScale() : Distance();
    const ZYGeLine edge(start, end), opposite = edge.Offset(reach);
    ZYGePoly2D outline(1);
    // The order of corners matters: edge 0 is the dragged line and edge 2 the one opposite, which
    // gets breaks when two lines are drawn.
    for (const TADSGePoint3d& corner : {start, end, opposite.EndPoint(), opposite.StartPoint()})
      outline.AppendNode(corner);
    cut_->SetOutline(outline);
    cut_->SetEdgeType(0, breaks);
    if (g_isDouble) cut_->SetEdgeType(2, breaks);
    return true;
  }
  AcDbEntity* entity() const override { return cut_; }

  bool HasLength() const { return start.Distance2d(end) > VekGeLib::DistanceTolerance; }
  bool HasArea() const { return std::abs(Distance()) > VekGeLib::DistanceTolerance; }

  Stage stage = kEnd;
  int breaks = 1;
  const TADSGePoint3d start;
  TADSGePoint3d end;

 private:
  double Distance() const { return ZYGeCurveSegment(start, end, 0).GetDist2Me(m_ptCurrent); }
  TDbSymbCut* cut_;
};

// Cuts what the outline meets, but for a frame round it and the cut line itself. Of a plan that is broken off
// at one line nothing is left behind it.
void ClipByCutOutline(const ZYGePoly2D& outline, bool inside, AcDbObjectId cutLine) {
  TADSGePoint3d low, high;
  TADSGePointList corners;
  // The selection by crossing polygon expects its points in the UCS, while the outline is in WCS.
  for (const TADSGePoint3d& corner : outline) corners.Append(WcsToUcs(corner));
  TPickEntSet reached, cut;
  if (outline.GetExtend(low, high) != RTNORM || reached.Get(L"CP", corners, nullptr) != RTNORM) return;
  for (const AcDbObjectId id : reached) {
    // Stays empty for anything that is not such a polyline, which then cannot count as a frame.
    const ObjectGuard<PlanePolyline> frame(id, AcDb::kForRead);
    AcDbExtents extents;
    // A frame has to reach past the outline on all four sides. For an outline from 0 to 100, one
    // from -10 to 110 is spared, but one that shares a side is cut.
    const bool isAround = frame && frame->getGeomExtents(extents) == Acad::eOk &&
                          extents.minPoint().x < low.x && extents.minPoint().y < low.y &&
                          extents.maxPoint().x > high.x && extents.maxPoint().y > high.y;
    // The cut is already in the drawing at this point and would otherwise be clipped by its own
    // outline.
    if (!isAround && id != cutLine && !AcDbViewport::cast(LiveObject(id))) cut.Add(id);
  }
  if (!inside) AddPartsBehind(outline, cut);
  VekExport2::ClipEntitiesByPoly(outline, cut, inside);
}

// false: the user gave up.
bool DragEnd(SymbCutJig& jig) {
  for (;;) {
    const CString prompt = Formatted(L"\n点取%s折断线终点或 [改折断数目(N),当前=%d]<退出>:",
                                     g_isDouble ? L"第一" : L"", jig.breaks);
    jig.SetPrompt(prompt);
    jig.SetKeyword(L"N");
    const int answer = jig.DoIt();
    // A click on the start point gives no line, so the question comes again.
    if (answer == RTNORM && jig.HasLength()) return true;
    // An edge may have no break here, hence 0. The new number shows at the next update of the jig.
    if (answer == RTKWORD && AskForBreaks(jig.breaks, 0) == RTCAN) return false;
    if (answer != RTNORM && answer != RTKWORD) return false;
  }
}

// RTNORM: the drawing is cut. RTNONE: the user only wants the line.
int DragReach(SymbCutJig& jig, TDbSymbCut& cut) {
  // Between two lines the inside is removed; with one line the outline marks what is kept, until
  // the user switches.
  cut.SetClipType(g_isDouble ? ZYGiClipBoundary::kInside : ZYGiClipBoundary::kOutside);
  jig.stage = SymbCutJig::kReach;
  for (;;) {
    const bool outside = cut.GetClipType() == ZYGiClipBoundary::kOutside;
    jig.SetPrompt(g_isDouble ? L"\n点取第二折断线位置<退出>:"
                  : outside ? L"\n当前切除外部，请选择保留范围或 [改为切除内部(Q)]<不切割>:"
                            : L"\n当前切除内部，请选择切除范围或 [改为切除外部(Q)]<不切割>:");
    jig.SetKeyword(g_isDouble ? L"" : L"Q");
    const int answer = jig.DoIt();
    // The choice is stored in the cut itself, so the next round reads it for its prompt and
    // DrawCut reads it for the clipping.
    if (answer == RTKWORD)
      cut.SetClipType(outside ? ZYGiClipBoundary::kInside : ZYGiClipBoundary::kOutside);
    else if (answer != RTNORM || jig.HasArea())
      return answer;
  }
}

void DrawCut(const TADSGePoint3d& start) {
  // The jig only borrows the cut, which is freed here if the user gives up and belongs to the
  // drawing once it is added.
  auto cut = std::make_unique<TDbSymbCut>();
  SymbCutJig jig(cut.get(), start);
  if (!DragEnd(jig)) return;
  const int answer = DragReach(jig, *cut);
  if (answer == RTNONE) {
    TADSGePoint3d from = start, to = jig.end;
    // A single line is lengthened at both ends like one from TRupture; in the mode with two lines
    // it stays as picked.
    if (!g_isDouble) ExtendBreakLine(from, to);
    AddBreakLine(from, to, jig.breaks);
  }
  if (answer != RTNORM) return;
  // Outline and side are copied now, because the cut is handed over before the clipping.
  const ZYGePoly2D outline = cut->GetOutline();
  const bool inside = cut->GetClipType() == ZYGiClipBoundary::kInside;
  const AcDbObjectId id = AddToSpaceOnDefaultLayer(std::move(cut));
  if (id.isNull()) return;
  ClipByCutOutline(outline, inside, id);
}

void CutAlongPolyline() {
  TRBList filter(RTDXF0, L"LWPOLYLINE,POLYLINE");
  // Group 70 holds the polyline flags, where 1 means closed.
  filter.Append(70, 1);
  TEntitySet polyline;
  if (polyline.FilterSelect(L"\n选择闭合多段线:", filter) != RTNORM) return;
  auto cut = std::make_unique<TDbSymbCut>();
  cut->SetOutline(ZYGePoly2D(polyline));
  const AcDbObjectId id = AddToSpaceOnDefaultLayer(std::move(cut));
  if (id.isNull()) return;
  // Erased only after the cut has been added, so a failure leaves the user's polyline in place.
  polyline.Erase();
  EditSymbCut(id);
}

}  // namespace

void TSymbCut() {
  for (;;) {
    TADSGePoint3d start;
    acedInitGet(0, L"S Q");
    const int answer = acedGetPoint(
        nullptr,
        g_isDouble ? L"\n点取第一折断线起点或 [选多段线(S)\\绘单折断线(Q)，当前：绘双折断线]<退出>: "
                   : L"\n点取折断线起点或 [选多段线(S)\\绘双折断线(Q)，当前：绘单折断线]<退出>:",
        start);
    // The jig and the cut work in WCS, while the point was picked in the UCS.
    if (answer == RTNORM) return DrawCut(UcsToWcs(start));
    if (answer != RTKWORD) return;
    if (TypedLetter() == L'S') return CutAlongPolyline();
    // The other keyword switches between one and two lines, and the start is asked again with the
    // matching prompt.
    g_isDouble = !g_isDouble;
  }
}
