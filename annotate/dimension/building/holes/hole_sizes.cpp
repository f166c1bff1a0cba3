// TCaveSize: where holes stand in their walls, and how wide they are.
#include <algorithm>
#include <cmath>

#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/building/holes/commands.h"
#include "annotate/dimension/building/holes/hole_reference.h"
#include "annotate/dimension/building/holes/hole_size_dialog.h"
#include "annotate/dimension/building/holes/selected_holes.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/styles.h"

namespace {

constexpr double kQuarter = 1.5707963267948966;

struct Hole {
  const TDbOpening* opening;
  TADSGePoint3d start, end;           // jambs, on the middle of the wall
  HoleReference reference;            // the nearest of those that count
  double otherDistance = 0;           // of its like on the other face
  std::vector<TADSGePoint3d> points;  // that are measured
  double Width() const { return opening->GetOpeningData().width; }
};

// Of equally near ones the first counts, whatever the last digits say.
bool IsNearer(const HoleReference& a, const HoleReference& b) {
  return a.distance < b.distance - VekGeLib::DistanceTolerance;
}

class WallDimensions {
 public:
  WallDimensions(const PlanParts& parts, const TDbWall& wall, const CDrawHoleDimDlg& settings, bool& withAxes)
      : parts_(parts), entity_(wall), settings_(settings), withAxes_(withAxes) {}

  void Add(const TDbOpening& opening) {
    Hole& hole = holes_.emplace_back();
    hole.opening = &opening;
    opening.GetOpeningData().GetSidePoints(hole.start, hole.end);
    hole.start.z = hole.end.z = 0;
    ChooseReference(hole);
    if (settings_.IsHoleDimByEdge(opening))
      hole.points = {hole.start, hole.end};
    else
      hole.points = {(hole.start + hole.end) / 2};
  }

  // One chain, and a row of its own for each hole that lies over a narrower one, on the other side. In a
  // round wall every hole has another direction: each is measured by itself. Gives the dimensions.
  std::vector<AcDbObjectId> Draw() const {
    std::vector<AcDbObjectId> added;
    const Hole& nearest = *std::min_element(holes_.begin(), holes_.end(), [](const Hole& a, const Hole& b) {
      return IsNearer(a.reference, b.reference);
    });
    std::vector<TADSGePoint3d> chain;
    const Hole* first = nullptr;
    int row = 0;
    for (const Hole& hole : holes_) {
      const Hole& leading = wall_.IsLine() ? nearest : hole;
      const auto isOver = [&](const Hole& other) {
        return Overlap(hole, other) && other.Width() <= hole.Width() + mm_;
      };
      if (std::any_of(&holes_[0], &hole, [&](const Hole& other) { return IsSamePlace(hole, other); }))
        continue;
      if (std::any_of(&holes_[0], &hole, isOver)) {
        added.push_back(AddDimension(hole, hole.points, leading.reference.point, -SideOf(leading), row++));
      } else if (!wall_.IsLine()) {
        added.push_back(AddDimension(hole, hole.points, hole.reference.point, SideOf(hole), 0));
      } else {
        chain.insert(chain.end(), hole.points.begin(), hole.points.end());
        if (!first) first = &hole;
      }
    }
    if (first) added.push_back(AddDimension(*first, chain, nearest.reference.point, SideOf(nearest), 0));
    return added;
  }

 private:
  // Axes count when there are any; else walls and columns; else the ends of the wall.
  void ChooseReference(Hole& hole) {
    const auto has = [](const std::vector<HoleReference>& found, HoleReference::Kind kind) {
      return std::any_of(found.begin(), found.end(), [=](const auto& each) { return each.kind == kind; });
    };
    const auto find = [&] {
      return FindHoleDimReferences(parts_, hole.opening->GetOpeningData(), entity_, withAxes_);
    };
    std::vector<HoleReference> found = find();
    if (withAxes_ && !has(found, HoleReference::kAxis)) {
      withAxes_ = false;  // for all holes that follow
      found = find();
    }
    const auto wanted = withAxes_                                  ? HoleReference::kAxis
                        : has(found, HoleReference::kBuildingPart) ? HoleReference::kBuildingPart
                                                                   : HoleReference::kWallEnd;
    std::erase_if(found, [=](const HoleReference& each) { return each.kind != wanted; });
    hole.reference = *std::min_element(found.begin(), found.end(), IsNearer);
    hole.otherDistance = -1;
    for (const HoleReference& other : found)
      if (other.end == hole.reference.end && other.face != hole.reference.face)
        hole.otherDistance = other.distance;
  }

  // +1 left of the wall, -1 right: on the face where the reference is nearer. Where both are the same: on the
  // one without the hole's number.
  double SideOf(const Hole& hole) const {
    constexpr double kTolerance = 1e-6;
    const bool isSame = std::abs(hole.otherDistance - hole.reference.distance) <= kTolerance;
    return isSame || hole.reference.face == 0 ? 1 : -1;
  }

  double Along(const TADSGePoint3d& point) const { return wall_.PathDistance(point, 1); }

  bool Overlap(const Hole& a, const Hole& b) const {
    return Along(a.start) < Along(b.end) - mm_ && Along(b.start) < Along(a.end) - mm_;
  }
  bool IsSamePlace(const Hole& a, const Hole& b) const {
    return a.start.Distance2d(b.start) < mm_ && a.end.Distance2d(b.end) < mm_;
  }

  // Another dimension runs along it so near that one would read the numbers of both as one row.
  static bool IsBesideAnother(const TDbDimension2& dimension) {
    constexpr double kApart = 4;  // ps
    const auto line = dimension.GetDimCurve();
    const TADSGePoint3d start = line.StartPoint();
    const AcGeVector3d way = line.EndPoint() - start, along = way.normal();
    const double length = way.length(), apart = kApart * DocGetPScale();
    AcDbExtents area;
    area.addPoint(start);
    area.addPoint(line.EndPoint());
    AcDbDatabase& drawing = *acdbHostApplicationServices()->workingDatabase();
    const AcGeVector3d margin(apart, apart, 0);
    const auto isNear = [&](AcDbObjectId id) {
      const auto* const other = TDbDimension2::cast(LiveObject(id));
      if (!other || other->IsAngular() || !IsShown(*other)) return false;
      const auto curve = other->GetDimCurve();
      const AcGeVector3d from = curve.StartPoint() - start, to = curve.EndPoint() - start;
      const double first = along.dotProduct(from), last = along.dotProduct(to);
      const double across = along.perpVector().dotProduct(from);
      return std::fabs(along.perpVector().dotProduct(to) - across) < apart / 10 &&
             std::fabs(across) < apart && std::min(first, last) < length - apart / 10 &&
             std::max(first, last) > apart / 10;
    };
    const auto near = SpatialIndex::Of(drawing).Candidates(drawing.CurrentSpaceId(), area.minPoint() - margin,
                                                           area.maxPoint() + margin);
    return std::any_of(near.begin(), near.end(), isNear);
  }

  // row: from 0, each farther out. Where a dimension runs already it goes to the other side of the wall, else
  // beyond that.
  AcDbObjectId AddDimension(const Hole& hole, const std::vector<TADSGePoint3d>& points,
                            const TADSGePoint3d& from, double side, int row) const {
    auto dimension = Measure(hole, points, from, side, row);
    if (IsBesideAnother(*dimension)) dimension = Measure(hole, points, from, -side, row);
    while (g_dMultDimDist > 0 && IsBesideAnother(*dimension))
      dimension = Measure(hole, points, from, side, ++row);
    return dimension->GetSegmentNum() > 0 ? AddDim(std::move(dimension)) : AcDbObjectId();
  }

  std::unique_ptr<TDbDimension2> Measure(const Hole& hole, const std::vector<TADSGePoint3d>& points,
                                         const TADSGePoint3d& from, double side, int row) const {
    auto dimension = std::make_unique<TDbDimension2>();
    dimension->SetLayoutRotation(UcsAngleToWcs(0));
    dimension->SetStyleId(InitDimStyle(kDimLinear));
    dimension->SetLocation(points[0]);
    dimension->SetRotation(hole.opening->GetOpeningData().rotation);
    const double out = DirectionAngle(hole.start, hole.end) + side * kQuarter, trial = 600 * mm_;
    for (const TADSGePoint3d& point : points) dimension->AddSegment(point);
    dimension->AddSegment(from);
    // Texts between the line and the wall need more room.
    dimension->SetDimLinePos(PointAt(hole.start, out, trial));
    const bool isInside = dimension->GetTextPos(0).Distance(hole.start, hole.end) < trial;
    constexpr double kOutside = 6, kInside = 8;
    // From the face; on the right side of the wall, where the numbers of the holes stand, from beyond these.
    constexpr double kForNumbers = 1;
    const double distance = (isInside ? kInside : kOutside) + row * g_dMultDimDist;
    const double face = wall_.GetWidth() / 2 + (side < 0 ? kForNumbers * DocGetPScale() : 0);
    dimension->SetFixLinePos(PointAt(hole.start, out, face));
    dimension->SetDimLinePos(PointAt(hole.start, out, face + distance * DocGetPScale()));
    for (int i = dimension->GetSegmentNum() - 1; i >= 0; i--)
      if (dimension->GetSegment(i) < mm_ / 2) dimension->RemoveSegment(i);
    return dimension;
  }

  const PlanParts& parts_;
  const TDbWall& entity_;
  const TWallData& wall_ = entity_.GetWallData();
  const CDrawHoleDimDlg& settings_;
  bool& withAxes_;
  const double mm_ = FromMillimetres(1);
  std::vector<Hole> holes_;
};

}  // namespace

void TCaveSize() {
  const ScopedIntOverride dynamic(g_bDynDim, 1);
  CDrawHoleDimDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 6307)) return;
  SelectedHoles selected;
  const int answer = SelectHoles(L"\n请选择需标注尺寸的洞口<退出>:", selected);
  dialog.DestroyWindow();
  if (answer != RTNORM) return;

  std::vector<std::pair<const TDbWall*, std::vector<const TDbOpening*>>> walls;
  bool hasFreeHoles = false, withAxes = dialog.StartsAtAxes();
  for (const auto* const hole : selected.holes) {
    const auto* const wall = selected.parts.WallOf(*hole);
    hasFreeHoles |= !wall;
    if (!wall) continue;
    const auto known =
        std::find_if(walls.begin(), walls.end(), [&](const auto& each) { return each.first == wall; });
    if (known == walls.end())
      walls.push_back({wall, {hole}});
    else
      known->second.push_back(hole);
  }
  std::vector<AcDbObjectId> added;
  for (const auto& [wall, holes] : walls) {
    WallDimensions dimensions(selected.parts, *wall, dialog, withAxes);
    for (const TDbOpening* const hole : holes) dimensions.Add(*hole);
    const auto drawn = dimensions.Draw();
    added.insert(added.end(), drawn.begin(), drawn.end());
  }
  AdjustTexts(added);
  if (hasFreeHoles) acutPrintf(L"有洞口不在墙上，无法标注！");
}
