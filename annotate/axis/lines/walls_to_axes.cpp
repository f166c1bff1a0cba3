// TWall2Axis: axes along the walls of a plan.
#include "annotate/axis/lines/axis_layer_dialog.h"
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/axis/lines/wall_axes.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"

namespace {

// Draws axes for the walls that the user selects. The walls are turned into the user's directions
// as copies, AxesOfWalls works out plain lines and arcs there, and the finished axes are turned
// back and added on the chosen layer. Both turns must use the same UCS, or the axes would miss
// their walls.
constexpr double kNear = 100;  // mm: walls that share an axis

// Selects walls and tells the layer of their axes. Where the package serves several trades, the user may
// choose it.
bool AskWalls(TPickEntSet& walls, CString& layer) {
  const TRBList filter(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL");
  TDPtrList<CString> layers(1);
  layer = LAY_AXIS;
  // The call also fills the list of layers that the dialog offers below. With fewer than two there
  // is nothing to choose.
  if (!IsSpecialtyVer() || GetSpecialAxisLayersName(layers) < 2)
    return SelectEntities(L"\n请选取要从中生成轴网的墙体:", walls, filter) == RTNORM;
  // Outlives the command, so the next run begins with the layer chosen last.
  static CString lastLayer;
  if (!lastLayer.IsEmpty()) layer = lastLayer;
  for (const CString& name : layers) InitLayer(name, 1);
  // The keyword opens the dialog and then asks again, with the prompt rebuilt to name the new
  // layer. A cancelled dialog changes nothing.
  for (;;) {
    const CString prompt =
        Formatted(L"\n请选取要从中生成轴网的墙体或 [设置轴网图层(S), 当前: %s]<退出>:", layer);
    wchar_t letter = 0;
    const int result = SelectEntities(prompt, walls, filter, L"S", letter);
    if (result != RTKWORD) return result == RTNORM;
    const ModuleResources resources;
    CWall2AxisDlg dialog(layers, layer);
    if (dialog.DoModal() == IDOK && !dialog.chosenLayer.IsEmpty()) layer = lastLayer = dialog.chosenLayer;
  }
}

// Into the user's directions, so that his level walls run along the x axis.
AcGeMatrix3d ToUserDirections(bool back) {
  // With the user's x axis at 30 degrees, walls turn by -30 and axes by +30. Both turns are about
  // the UCS origin, so they cancel out.
  return AcGeMatrix3d::rotation(back ? UcsAngleToWcs(0) : -UcsAngleToWcs(0), AcGeVector3d::kZAxis,
                                UcsToWcs({}));
}

WallAxes AxesAlong(const TPickEntSet& walls) {
  const auto turn = ToUserDirections(false);
  std::vector<ZYGeCurveSegment> baseLines;
  AcDbExtents extents;
  for (const auto id : walls) {
    const ObjectGuard<TDbWall> wall(id, AcDb::kForRead);
    if (!wall || !wall->IsValid()) continue;
    // The copy is turned because the wall itself is open only for reading and must stay where it
    // is.
    const std::unique_ptr<TDbWall> turned(TDbWall::cast(wall->clone()));
    turned->transformBy(turn);
    AcDbExtents own;
    // Measured after the turn, so the rectangle lies along the user's axes and not the world's.
    if (turned->getGeomExtents(own) == Acad::eOk) extents.addExt(own);
    baseLines.push_back(turned->GetWallData());
    // Walls at different heights are compared in one plane.
    baseLines.back().SetElevation(0);
    baseLines.back().SetLineFlag(1);
  }
  // Without walls the extents were never set and must not be used.
  if (baseLines.empty()) return {};
  const AcGeVector3d margin(g_dBaseDist, g_dBaseDist, 0);
  return AxesOfWalls(baseLines, extents.minPoint() - margin, extents.maxPoint() + margin,
                     FromMillimetres(kNear));
}

void Add(std::unique_ptr<AcDbEntity> axis, const AcGeMatrix3d& toWorld, const CString& layer) {
  // Turned first, since AddAxis takes over the entity.
  axis->transformBy(toWorld);
  AddAxis(std::move(axis), layer);
}

}  // namespace

void TWall2Axis() {
  TPickEntSet walls;
  CString layer;
  if (!AskWalls(walls, layer)) return;
  const auto axes = AxesAlong(walls);
  for (const auto& report : axes.reports) acutPrintf(L"%s", report);
  const auto toWorld = ToUserDirections(true);
  for (const auto& line : axes.lines)
    Add(std::make_unique<AcDbLine>(line.StartPoint(), line.EndPoint()), toWorld, layer);
  // A full turn from Longer is exactly 2 * pi, so it becomes a circle here; an arc would start and
  // end at the same angle.
  for (const auto& arc : axes.arcs)
    if (arc.range.sweep >= 2 * M_PI)
      Add(std::make_unique<AcDbCircle>(arc.centre, AcGeVector3d::kZAxis, arc.radius), toWorld, layer);
    else
      Add(std::make_unique<AcDbArc>(arc.centre, arc.radius, arc.range.from, arc.range.from + arc.range.sweep),
          toWorld, layer);
}
