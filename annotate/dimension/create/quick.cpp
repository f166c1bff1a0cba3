// TQuickDim: dimensions a whole selection along one side of it: its size, the distances of its points, or
// both.
#include <algorithm>
#include <vector>

#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/measured_box.h"
#include "annotate/dimension/create/preview_sets.h"
#include "annotate/dimension/crossed/measured_parts.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/notes.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

// TQuickDim measures the selection once, as a box and a list of points in the UCS, and then lets a
// jig lay dimensions along the side where the pointer is. The jig turns box and points into sorted
// lengths, again whenever the mode or the direction changes, and otherwise only moves the finished
// dimensions. A keyword changes the mode and restarts the drag; a point commits copies to the
// drawing. These numbers also index the prompt's names and match the order of the jig's keywords,
// so all three must change together.
enum QuickDimMode { kOverall = 0, kChain = 1, kBoth = 2 };
static int g_nQuickDimMode = kBoth;  // as the user chose last

namespace {

// What is dimensioned, in the UCS.
struct QuickMeasure {
  AcDbExtents box;
  AcGePoint3dArray points;  // none outside the box
};

// The feet of the jambs on the wall's base line: there the wall's own points lie, too.
void AddJambs(const TOpeningData& opening, const TDbWall& wall, AcGePoint3dArray& points) {
  TADSGePoint3d jambs[2];
  opening.GetSidePointsOnBase(jambs[0], jambs[1]);
  for (auto& jamb : jambs) {
    wall.GetWallData().ProjectToMe(jamb, jamb);
    points.push_back(jamb);
  }
}

// A wall brings the jambs of all its openings, picked or not, and an opening picked as well brings
// them again. Such repeats do no harm, since LengthsBetween merges equal places.
void AddPointsOf(const AcDbEntity& entity, AcGePoint3dArray& points) {
  if (const auto* const opening = TDbOpening::cast(&entity)) {
    const ObjectGuard<TDbWall> wall(opening->GetOpeningData().wallId, AcDb::kForRead);
    if (wall) AddJambs(opening->GetOpeningData(), *wall, points);
    return;
  }
  AcGePoint3dArray own;
  entity.getStretchPoints(own);
  points.insert(points.end(), own.begin(), own.end());
  if (const auto* const wall = TDbWall::cast(&entity)) {
    TDPtrList<TOpeningData> openings;
    wall->GetOpenings(openings);
    for (const auto& opening : openings) AddJambs(opening, *wall, points);
  }
}

QuickMeasure Measure(const TPickEntSet& picked) {
  QuickMeasure measure;
  AcGeMatrix3d toWorld;
  acedGetCurrentUCS(toWorld);
  const auto toUcs = toWorld.inverse();
  AcGePoint3dArray edges;  // of columns and the like
  for (const auto id : picked) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (!entity) continue;
    const std::unique_ptr<AcDbEntity> copy(AcDbEntity::cast(entity->clone()));
    AcDbExtents own;
    // The copy is turned into the UCS before it is measured, so the box lies along the UCS axes.
    // The box of the untouched entity would be too large in a turned system.
    if (copy->transformBy(toUcs) == Acad::eOk) AddToBox(*copy, own);
    if (own.IsEmpty()) continue;
    measure.box.addExt(own);
    if (!IsCompact(KindOf(*copy), *copy)) continue;
    // Two opposite corners are enough, because later only x or only y of each point is used. They
    // go back to world coordinates, as all points are turned to the UCS together below.
    for (const auto& corner : {own.minPoint(), own.maxPoint()}) edges.push_back(toWorld * corner);
  }
  TPickEntSet giving = picked;
  giving.BaseFilter(
      TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,VEK_OPENING,LINE,POLYLINE,LWPOLYLINE,ARC,CIRCLE"));
  for (const auto id : giving) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (entity) AddPointsOf(*entity, measure.points);
  }
  // One compact entity gives two corners, which say no more than the box, so it takes at least two
  // of them. Columns 400 wide at 0 and 6000 then give 400, 5600, 400.
  if (measure.points.empty() && edges.size() > 2) measure.points = edges;
  const double slack = VekGeLib::DistanceTolerance;
  const auto &low = measure.box.minPoint(), &high = measure.box.maxPoint();
  std::erase_if(measure.points, [&](AcGePoint3d& point) {
    point = toUcs * point;
    return point.x < low.x - slack || point.x > high.x + slack || point.y < low.y - slack ||
           point.y > high.y + slack;
  });
  return measure;
}

// Lines that miss their corner by no more meet there.
double Hair() {
  constexpr double ofTurnedPlans = 1e-6;  // their coordinates are that inexact
  // At a scale of 100 this is about 2 units, at 50 about 1.
  return (0.02 + ofTurnedPlans) * DocGetPScale();
}

// The lengths between neighbouring places, from the least to the greatest, which they always reach. Of places
// a hair apart the middle one counts: the others miss it.
std::vector<double> LengthsBetween(std::vector<double> places) {
  const double hair = Hair();
  std::sort(places.begin(), places.end());
  std::vector<double> joints, lengths;
  for (size_t i = 0, next; i < places.size(); i = next) {
    // The hair is measured from the first place of a group, not from the one before, so a row of
    // close places cannot grow into one wide group.
    for (next = i + 1; next < places.size() && places[next] - places[i] <= hair;) next++;
    // Of 239, 240 and 240 this takes 240.
    joints.push_back(places[(i + next - 1) / 2]);
  }
  // There must be at least one place; the callers always pass the two ends of the box. If both
  // fall into one group, a single joint is left and the result is empty.
  joints.front() = places.front();
  if (joints.size() > 1) joints.back() = places.back();
  for (size_t i = 1; i < joints.size(); i++) lengths.push_back(joints[i] - joints[i - 1]);
  return lengths;
}

// chain_ is the row that is always drawn, and total_ joins it in kBoth only. In kOverall the chain
// itself holds the overall length.
class TQuickDimensionJig : public TSymbEdJig {
 public:
  explicit TQuickDimensionJig(const QuickMeasure& measure) : measure_(measure) {
    preview_.first = &chain_;
    preview_.second = &total_;
    SetKeyword(L"T C A");
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
    const auto &low = measure.box.minPoint(), &high = measure.box.maxPoint();
    const auto style = DimStyleAt(UcsToWcs(low + (high - low) / 2), InitDimStyle(kDimLinear));
    for (auto* const dimension : {&chain_, &total_}) {
      dimension->SetStyleId(style);
      dimension->SetLayoutRotation(UcsAngleToWcs(0));
    }
  }

  void SetMode(int mode) {
    static constexpr const wchar_t* kNames[] = {L"整体", L"连续", L"连续加整体"};
    setDispPrompt(L"\n请指定尺寸线位置(当前标注方式:%s)或 [整体(T)/连续(C)/连续加整体(A)]<退出>:",
                  kNames[mode]);
    preview_.mode = measure_.points.empty() ? kOverall : mode;  // a second row would say the same
    // The chain's points depend on the mode, so they must be laid anew even if the direction stays
    // the same.
    isLaid_ = false;
    update();
  }

  bool update() override {
    const auto &low = measure_.box.minPoint(), &high = measure_.box.maxPoint();
    const auto cursor = WcsToUcs(m_ptCurrent);
    const double tolerance = VekGeLib::DistanceTolerance;
    // Strictly beside the box the dimension runs upwards, else along.
    const bool isBeside = cursor.y > low.y && cursor.y < high.y && (cursor.x < low.x || cursor.x > high.x);
    // A box without height never runs upwards, and one without width does so wherever the pointer
    // is, or its only length would be lost.
    const bool isUpright = high.y - low.y > Hair() && (isBeside || high.x - low.x <= Hair());
    if (!isLaid_ || isUpright != isUpright_) LayPoints(isUpright);

    TADSGePoint3d location = low;
    // The origin moves to the side of the box nearer to the pointer, so the distance of the line
    // counts from there.
    if (isUpright && cursor.x >= (low.x + high.x) / 2) location.x = high.x;
    if (!isUpright && cursor.y >= (low.y + high.y) / 2) location.y = high.y;
    for (auto* const dimension : {&chain_, &total_}) dimension->SetLocation(UcsToWcs(location));
    if (preview_.mode != kBoth) return MoveDimLineTo(chain_, m_ptCurrent), true;
    // The overall dimension runs through the pointer, the chain one spacing inside it.
    MoveDimLineTo(total_, m_ptCurrent);
    const double distance = total_.GetDist2DimLine(kDrawn), spacing = total_.GetPScale() * g_dMultDimDist;
    // The sign of the distance tells the side, and the chain comes closer to the box on either:
    // with a spacing of 800, 2000 becomes 1200 and -2000 becomes -1200.
    chain_.SetDist2DimLine(distance < -tolerance ? distance + spacing : distance - spacing, kDrawn);
    return true;
  }
  AcDbEntity* entity() const override { return &preview_; }

  void Commit() const {
    const bool hasTotal = preview_.mode == kBoth && total_.IsValid();
    const auto total = hasTotal ? AddDimCopy(total_) : AcDbObjectId();
    const auto chain = chain_.IsValid() ? AddDimCopy(chain_) : AcDbObjectId();
    // AddDimCopy adjusted each one by itself; this second pass runs when both are in the drawing.
    // An id that cannot be opened is passed over.
    AdjustTexts({chain, total});  // the chain has less room for its texts
  }

 private:
  void LayPoints(bool isUpright) {
    isUpright_ = isUpright;
    isLaid_ = true;
    const auto &low = measure_.box.minPoint(), &high = measure_.box.maxPoint();
    std::vector<double> ends = isUpright ? std::vector{low.y, high.y} : std::vector{low.x, high.x};
    Lay(total_, LengthsBetween(ends));
    // The ends of the box stay in the list, so the chain spans the same stretch as the overall
    // dimension.
    if (preview_.mode != kOverall)
      for (const auto& point : measure_.points) ends.push_back(isUpright ? point.y : point.x);
    Lay(chain_, LengthsBetween(ends));
  }

  void Lay(TDbDimension2& dimension, const std::vector<double>& lengths) const {
    while (dimension.GetSegmentNum() > 0) dimension.RemoveSegment(dimension.GetSegmentNum() - 1);
    dimension.SetRotation(UcsAngleToWcs(isUpright_ ? M_PI / 2 : 0));
    for (const double length : lengths) dimension.AppendSegment(length);
    dimension.JoinShortIntervals();
  }

  // Only a reference is held, so the measure must outlive the jig.
  const QuickMeasure& measure_;
  TDbDimension2 chain_, total_;
  mutable TMulDimEntity preview_;
  bool isLaid_ = false, isUpright_ = false;
};

}  // namespace

void TQuickDim() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  TRBList filter(-4, L"<NOT");
  filter.Append(RTDXF0, kNotes).Append(-4, L"NOT>");
  TPickEntSet picked;
  if (SelectEntities(L"\n选择要标注的几何图形:", picked, filter) != RTNORM) return;
  const auto measure = Measure(picked);
  if (measure.box.IsEmpty()) return;
  InitLayer(LAY_DIM, 1);
  TQuickDimensionJig jig(measure);
  for (;;) {
    jig.SetMode(g_nQuickDimMode);
    int keyword = 0;
    const int result = jig.DoIt(&keyword);
    if (result == RTNORM) return jig.Commit();
    if (result != RTKWORD) return;
    // The mode is kept beyond this run: the next TQuickDim starts with it.
    g_nQuickDimMode = keyword;
  }
}
