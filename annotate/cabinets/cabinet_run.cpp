// Divides and draws rows of cabinets.
#include "annotate/cabinets/cabinet_run.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Turns runs of cabinets into grouped entities in the drawing. RunsAlongPath makes runs from the
// straight legs of a path and settles which neighbour fills a corner. DrawCabinetRun has
// DivideCabinets set the edges along a run, then draws outlines, partitions and diagonals from
// them through Rectangle. Distances along a run count from its start, those across it from its
// line towards the front. An empty division means that nothing is drawn.
static constexpr double kPi = std::numbers::pi, kMargin = 30;  // millimetres round the bodies
static constexpr double kAngleTolerance = 1e-6;
static constexpr int kMostCabinets = 10000;  // more stand along no wall, but along a damaged line

static double Tolerance() {
  return FromMillimetres(1e-3);
}

// Gives one edge more than there are cabinets. For a length of 2000 the room between the margins
// is 1940: at a fixed 600 three cabinets fit, with edges 30, 630, 1230 and 1830; at a maximum of
// 600 four are needed, each 485 wide. Without a group one cabinet fills the room.
std::vector<double> DivideCabinets(const CabinetRun& run, const CabinetSettings& settings) {
  const double margin = FromMillimetres(kMargin), room = run.length - 2 * margin, tolerance = Tolerance();
  const bool isFixed = settings.IsGroupCab && settings.GroupMode == 0;
  const double wanted = FromMillimetres(isFixed ? settings.RegularWidth : settings.MaxWidth);
  // A fixed width may exceed the room, since one cabinet stands even then: 700 long at 800 wide
  // gives 30 and 830.
  if (run.depth - 2 * margin <= tolerance || run.length <= tolerance || wanted <= tolerance ||
      (!isFixed && room <= tolerance))
    return {};
  // The tolerance keeps a room of exactly three widths at three cabinets when rounding puts the
  // quotient just off 3.
  double count = 1;
  if (isFixed)
    count = std::max(std::floor((room + tolerance) / wanted), 1.0);
  else if (settings.IsGroupCab)
    count = std::ceil((room - tolerance) / wanted);
  // Tested as a double, before the loop counts in int and fills the vector.
  if (count > kMostCabinets) return {};
  const double width = isFixed ? wanted : room / count;
  std::vector<double> edges;
  for (int i = 0; i <= count; i++) edges.push_back(margin + i * width);
  if (isFixed && run.takesRest) edges.back() = margin + room;
  edges.back() += run.extension;
  // Taking the rest can shrink the last cabinet to nothing: in a length of 60 both its edges are
  // 30.
  if (edges.back() - edges[edges.size() - 2] <= tolerance) return {};
  return edges;
}

std::vector<CabinetRun> RunsAlongPath(const ZYGePoly2D& path, bool left, const CabinetSettings& settings) {
  const int count = path.TotalSegments();
  const double depth = FromMillimetres(settings.CabDepth);
  // A closed path wraps, so -1 is its last piece; an open one has no neighbour beyond its ends.
  const auto segment = [&](int index) -> std::optional<ZYGeCurveSegment> {
    if (path.IsClosed()) index = (index + count) % count;
    ZYGeCurveSegment found;
    if (count < 2 || index < 0 || index >= count || path.Nth(index, found) != RTNORM) return std::nullopt;
    return found;
  };
  // Between two pieces on the side of the cabinets: a quarter turn at an inside corner.
  const auto angle = [&](const ZYGeCurveSegment& first, const ZYGeCurveSegment& second) {
    const double turn = second.IDirection(0) - first.IDirection(1) - kPi;
    return NormalizeAngle(kPi + (left ? -turn : turn));
  };
  const auto is = [](double a, double b) { return std::abs(a - b) <= kAngleTolerance; };

  std::vector<CabinetRun> runs;
  for (int i = 0; i < count; i++) {
    ZYGeCurveSegment leg;
    if (path.Nth(i, leg) != RTNORM || !leg.IsLine()) continue;
    CabinetRun run;
    run.direction = leg.Direction();
    run.side = run.direction + (left ? kPi / 2 : -kPi / 2);
    run.depth = depth;
    double from = 0, to = leg.GetLength();
    const auto before = segment(i - 1), after = segment(i + 1);
    // At an inside corner the leg before has the corner, so with a depth of 600 a leg going up
    // from 4000,0 starts at 4000,600.
    if (before && before->IsLine() && angle(*before, leg) < kPi - kAngleTolerance) from = depth;
    const double corner = after ? angle(leg, *after) : kPi;
    const bool isOutside = after && is(corner, 3 * kPi / 2),
               isInside = after && corner <= kPi / 2 + kAngleTolerance;
    // Round an outside quarter turn this leg covers the corner and the next starts at the corner
    // itself: 4000 becomes 4600.
    if (isOutside) to += depth;
    // In a group the last cabinet takes the corner whole: a leg of 4000 is divided as 3400, and
    // the extension adds 600 to the last edge. At a sharper corner that happens only with fixed
    // widths.
    if (settings.IsGroupCab && isInside) {
      to -= depth;
      if (settings.GroupMode == 0 || is(corner, kPi / 2)) run.extension = depth;
    }
    run.takesRest = !after || isOutside || isInside;
    run.start = PointAt(leg.StartPoint(), run.direction, from);
    run.length = to - from;
    if (run.length > Tolerance()) runs.push_back(run);
  }
  return runs;
}

// A rectangle in the run: from a distance along it to another, so far off its edges.
static ZYGePoly2D Rectangle(const CabinetRun& run, double from, double to, double margin) {
  // DrawCabinetRun relies on this order of corners: 0 and 1 lie near the run's line, 2 and 3 at
  // the front, so 0 to 3 is a partition and 0 to 2 a diagonal.
  ZYGePoly2D rectangle(1);
  for (const auto& [along, across] :
       {std::pair{from, margin}, {to, margin}, {to, run.depth - margin}, {from, run.depth - margin}})
    rectangle.AppendNode(PointAt(PointAt(run.start, run.direction, along), run.side, across));
  return rectangle;
}

ZYGePoly2D OutlineOf(const CabinetRun& run) {
  return Rectangle(run, 0, run.length, 0);
}

static std::unique_ptr<AcDbPolyline> Drawn(const ZYGePoly2D& outline) {
  auto polyline = std::make_unique<AcDbPolyline>();
  for (const TADSGePoint3d& corner : outline)
    polyline->addVertexAt(polyline->numVerts(), {corner.x, corner.y});
  polyline->setClosed(true);
  return polyline;
}

void DrawCabinetRun(const CabinetRun& run, const CabinetSettings& settings) {
  const std::vector<double> edges = DivideCabinets(run, settings);
  if (edges.empty()) return;
  const double margin = FromMillimetres(kMargin), last = edges.back();
  std::vector<std::unique_ptr<AcDbEntity>> entities;
  // Ends a margin past the last cabinet, not at run.length: three fixed 600s in 2000 give an
  // outline of 1860.
  entities.push_back(Drawn(Rectangle(run, 0, last + margin, 0)));
  entities.push_back(Drawn(Rectangle(run, edges[0], last, margin)));
  const auto addLine = [&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    entities.push_back(std::make_unique<AcDbLine>(a, b));
  };
  for (size_t i = 1; i + 1 < edges.size(); i++) {
    const ZYGePoly2D cabinet = Rectangle(run, edges[i], last, margin);
    addLine(cabinet[0], cabinet[3]);
  }
  for (size_t i = 0; i + 1 < edges.size(); i++) {
    const ZYGePoly2D cabinet = Rectangle(run, edges[i], edges[i + 1], margin);
    if (settings.Mode / 2 < 2) addLine(cabinet[0], cabinet[2]);
    if (settings.Mode / 2 < 1) addLine(cabinet[3], cabinet[1]);
  }

  AcDbDatabase* const drawing = acdbHostApplicationServices()->workingDatabase();
  const AcDbObjectId lineType = VekExport::InitLineType(settings.Mode % 2 ? L"DASH" : L"CONTINUOUS"),
                     layer = InitLayer(settings.CabinetsLayer, 1);
  auto group = std::make_unique<AcDbGroup>();
  for (auto& entity : entities) {
    entity->setLayer(layer);
    entity->setLinetype(lineType);
    entity->setLinetypeScale(PatternScale(DocGetPScale()));
    // Once added, the entity belongs to the drawing and is let go; one that was not added stays
    // with its unique_ptr and is deleted.
    const AcDbObjectId id = VekExport::AddToCurrentSpace(entity.get());
    if (id.isNull()) continue;
    (void)entity.release();
    group->append(id);
  }
  AcDbDictionary* groups = nullptr;
  // Without the dictionary the entities stay in the drawing, ungrouped.
  if (drawing->getGroupDictionary(groups, AcDb::kForWrite) != Acad::eOk) return;
  AcDbObjectId id;
  if (groups->setAt(L"*U", group.get(), id) == Acad::eOk) group.release()->close();
  groups->close();
}
