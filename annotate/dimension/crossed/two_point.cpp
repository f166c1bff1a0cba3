// TDimTP and TDoubleLineDim: a chain dimension of everything that a line between two points crosses, to which
// further objects are added by clicks.
#include <algorithm>
#include <numbers>

#include "annotate/dimension/crossed/commands.h"
#include "annotate/dimension/crossed/placed_chain.h"
#include "annotate/dimension/crossed/two_point_dialog.h"
#include "annotate/dimension/crossed/wall_ends.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"

using std::numbers::pi;

static TEntitySet g_HandCursorEntity;  // highlighted under the hand cursor

namespace {

constexpr const wchar_t* kLitUp = L"VEK_OPENING,VEK_COLUMN";
// What a click adds or removes besides; the chain's own extension lines may run over it.
constexpr const wchar_t* kUnlit = L"LINE,VEK_WALL,VEK_CURTAIN_WALL";

constexpr const wchar_t* kMeasured = L"VEK_WALL,VEK_CURTAIN_WALL,LINE";
constexpr double kNearLine = 3;      // paper millimetres
constexpr double kBehindEnd = 1e-3;  // of the way from the last wall to the next one: that itself is measured

// Openings and columns light up under the pointer while this lives.
class HandCursor {
 public:
  HandCursor() {
    SetHandCursorSelectEntity(g_HandCursorEntity);
    SetHandCursorSelectType(kLitUp);
    acedRegisterFilterWinMsg(MouseMoveMonitorByHandCursor);
    StartChangeCursor();
  }
  ~HandCursor() {
    g_HandCursorEntity.Unhighlight();
    EndChangeCursor();
    acedRemoveFilterWinMsg(MouseMoveMonitorByHandCursor);
  }
  HandCursor(const HandCursor&) = delete;
};

// The object at a clicked point (UCS), with the way from its block to the world. What lights up there is
// meant, although axes run over it.
TEntitySet ObjectAt(TADSGePoint3d point, AcGeMatrix3d& toWorld) {
  TPickEntSet lit;
  if (lit.Get(nullptr, point, nullptr, TRBList(RTDXF0, kLitUp)) == RTNORM) return TEntitySet(lit[0]);
  TEntitySet object;
  SelectNestedEntity(L"", object, toWorld, point, false, TRBList(RTDXF0, WithReferences(kUnlit)));
  return object;
}

// The points by which a clicked object is added or removed, as its block has them; chain: its direction
// there.
std::vector<TADSGePoint3d> PointsOf(const TEntitySet& picked, const AcGeVector3d& chain) {
  const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
  TADSGePoint3d first, second;
  if (const auto* const opening = TDbOpening::cast(entity.Get())) {
    opening->GetOpeningData().GetSidePoints(first, second);
  } else if (const auto* const column = TDbColumn::cast(entity.Get())) {
    ZYGePoly2D outline;
    column->GetColumnData().GetOutline(outline);
    std::tie(first, second) = OutermostPoints(outline, std::atan2(chain.y, chain.x));
  } else if (const auto* const line = AcDbLine::cast(entity.Get())) {
    return {line->endPoint()};
  } else if (const auto* const wall = TDbWall::cast(entity.Get())) {
    ZYGeCurveSegment left, right;
    wall->GetWallData().GetSideCurve(left, right);
    first = left.StartPoint(), second = right.StartPoint();
  } else {
    return {};
  }
  return {first, second};
}

class TwoPointRun {
 public:
  void Run() {
    OpenBesidePrompts(dialog_, dialog_.GetTemplateId());
    InitLayer(LAY_DIM, 1);
    if (AskLine()) {
      parts_ = PartsAlong(p1_, p2_);
      while (Pass()) {
      }
    }
    dialog_.SaveSettingsAndClose();
  }

 private:
  bool AskLine() {
    TADSGePoint3d start, end;
    if (acedGetPoint(nullptr, L"\n请选择起点<退出>: ", start) != RTNORM) return false;
    if (acedGetPoint(start, L"\n请选择终点<退出>: ", end) != RTNORM) return false;
    p1_ = measured_ = UcsToWcs(start);
    p2_ = UcsToWcs(end);
    return true;
  }

  ObjectList CrossedBetween(const TADSGePoint3d& start, const TADSGePoint3d& end) const {
    return Crossed(parts_, start, end, TRBList(RTDXF0, kMeasured));
  }

  TwoPointOptions Options() {
    dialog_.UpdateData(TRUE);
    return {.wallCentres = dialog_.m_nWallTag == 0,
            .total = dialog_.m_bAllSize != 0,
            .lines = dialog_.m_bAxis != 0,
            .walls = dialog_.m_bWall != 0,
            .columns = dialog_.m_bColumn != 0,
            .openings = dialog_.m_bWindow != 0};
  }

  // Measures what lies between the two points and lets the user place it. True: there is another pass, with
  // new options or from the chain's end.
  bool Pass() {
    const auto options = Options();
    TwoPointChain points;
    double rotation = 0;
    if (!Measure(options, points, rotation)) return false;

    TDbDimension2 chain, total;
    const double extent = std::fabs(AcGeVector3d(last_ - first_).dotProduct(Towards(rotation)));
    if (extent < VekGeLib::DistanceTolerance) return TooFew();
    Prepare(chain, rotation);
    chain.AppendSegment(extent);
    if (!chain.IsValid()) return false;
    const bool onlyOpenings = !options.lines && !options.walls && !options.columns;
    const auto isEmpty = [](const Bay& bay) {
      return std::all_of(bay.begin(), bay.end(), [](const WallRow& row) { return row.points.IsEmpty(); });
    };
    if (onlyOpenings && std::all_of(points.bays.begin(), points.bays.end(), isEmpty)) return false;
    if (!options.lines && !options.walls) points.crossings.Free();

    dialog_.Begin();
    if (!Drag(options, points, rotation, chain, total)) return dialog_.Take() == PromptDialog::Event::Restart;
    if (!chain.IsValid()) return false;  // only openings are wanted, and there are none at this end
    Add(options, chain, total);
    const bool goesOn = AskFurtherObjects();
    chain_.EraseEmptied();
    return goesOn;
  }

  bool TooFew() const {
    acutPrintf(L"\n选中的对象数目太少, 不能进行两点标注!");
    return false;
  }

  // Finds the points of the pass and the direction of its dimension; first_ and last_ span them.
  bool Measure(const TwoPointOptions& options, TwoPointChain& points, double& rotation) {
    auto crossed = CrossedBetween(p1_, p2_);
    // What runs along the measuring line is not crossed.
    std::erase_if(crossed, [&](const AcDbEntity* object) { return IsParallelTo(*object, p2_ - p1_); });
    const auto* const nearest = FindNearestCurve(crossed, p1_);
    if (!nearest) return TooFew();
    if (AreAllLines(crossed)) {
      const auto walls = FindWallsAlongLines(parts_, crossed, p1_);
      crossed.insert(crossed.end(), walls.begin(), walls.end());
    }
    std::erase_if(crossed, [&](const AcDbEntity* object) { return !AreCurvesParallel(*object, *nearest); });

    FindCrossings(CollectCurvesForCrossing(parts_, crossed, options), points.crossings);
    if (points.crossings.IsEmpty()) return TooFew();
    first_ = *points.crossings.First();
    last_ = *points.crossings.Last();

    const double along = DirectionOf(*nearest, crossed);
    const TADSGePoint3d across = Towards(along);
    rotation = CrossProduct(last_ - first_, across).z < 0 ? along + pi / 2 : along - pi / 2;
    points.measured = p1_;
    const ZYGeLine span(first_, last_);
    points.rows = CollectWallRows(crossed, parts_, span, rotation, options);
    points.bays = CollectBays(crossed, parts_, span, rotation, options);
    return true;
  }

  // The nearest object tells it, rather a straight one. A round one has it only where it is crossed.
  double DirectionOf(const AcDbEntity& nearest, ObjectList crossed) const {
    std::erase_if(crossed, [](const AcDbEntity* object) { return !CurveOf(*object).IsLine(); });
    ZYGeCurveSegment curve = CurveOf(nearest);
    if (!curve.IsLine() && !crossed.empty()) curve = CurveOf(*FindNearestCurve(crossed, p1_));
    TADSGePoint3d at = p1_;
    Meet(curve, ZYGeLine(p1_, p2_), p1_, at);
    return curve.Direction(at);
  }

  // Crossings of the curves with the measuring line, in order from its start. A continued chain begins with
  // that.
  void FindCrossings(const std::vector<ZYGeCurveSegment>& curves, TADSGePointList& crossings) {
    const auto flat = [](TADSGePoint3d point) { return point.z = 0, point; };
    if (continues_) crossings.Append(flat(p1_));
    const ZYGeLine line(flat(p1_), flat(p2_));
    for (auto curve : curves) {
      curve.SetElevation(0);
      TADSGePoint3d found[2];
      const int count = curve.Intersection(line, found[0], found[1]);
      for (int i = 0; i < count; i++) crossings.Append(found[i]);
    }
    SortByDistance(crossings, p1_);
  }

  void Prepare(TDbDimension2& dimension, double rotation) const {
    dimension.SetDist2DimLine(0.0, kPaper);
    dimension.SetStyleId(DimStyleAt(first_, InitDimStyle(kDimLinear)));
    dimension.SetLocation(first_);
    dimension.SetRotation(rotation);
  }

  bool Drag(const TwoPointOptions& options, const TwoPointChain& points, double rotation,
            TDbDimension2& chain, TDbDimension2& total) const {
    if (!options.total) {
      T2PtDimensionJig jig(&chain, points);
      return jig.DragPosition() == AcEdJig::kNormal;
    }
    Prepare(total, rotation);
    T2PtDimensionJig2 jig(&chain, points, &total, g_dMultDimDist);
    return jig.DragPosition() == AcEdJig::kNormal;
  }

  void Add(const TwoPointOptions& options, const TDbDimension2& chain, const TDbDimension2& total) {
    chain_.Add(chain, options.total ? &total : nullptr);
    extensionStart_ = chain.GetLocation();
    continues_ = false;
  }

  CString FurtherPrompt() {
    const auto options = Options();
    CString names;
    const std::pair<bool, const wchar_t*> kinds[] = {{options.lines, L"直线"},
                                                     {options.walls, L"墙"},
                                                     {options.columns, L"柱子"},
                                                     {options.openings, L"门窗"}};
    for (const auto& [wanted, name] : kinds)
      if (wanted) names += (names.IsEmpty() ? L"" : L"、") + CString(name);
    return L"\n请点取其它需增加或删除尺寸的" + names + L":";
  }

  // Clicked objects are added to the chain or removed from it. True: the chain goes on to a point beyond its
  // end.
  bool AskFurtherObjects() {
    const HandCursor cursor;
    for (;;) {
      TADSGePoint3d picked;
      const TADSGePoint3d base = WcsToUcs(EndBeside(measured_));
      if (acedGetPoint(base, FurtherPrompt(), picked) != RTNORM) return false;
      AcGeMatrix3d toWorld;
      const TEntitySet object = ObjectAt(picked, toWorld);
      auto points = PointsOf(object, toWorld.inverse() * AcGeVector3d(chain_.end - chain_.start));
      for (auto& point : points) point = toWorld * AcGePoint3d(point);
      g_HandCursorEntity.Unhighlight();
      if (!points.empty())
        chain_.Toggle(points, Options().total);
      else if (GoesOn(UcsToWcs(picked)))
        return continues_ = true;
    }
  }

  // The chain's end, seen from a point beside it.
  TADSGePoint3d EndBeside(const TADSGePoint3d& point) const {
    const ChainLevels levels(DirectionAngle(chain_.start, chain_.end));
    return chain_.end + levels.PointAt(levels.Of(point) - levels.Of(chain_.end));
  }

  // A point beyond the chain's end continues it where it lies: on the dimension line, where the extension
  // lines begin or on the first measuring line. Where nothing is to be measured that one counts.
  bool GoesOn(const TADSGePoint3d& picked) {
    const auto beyond = EndBeside(picked);
    if (AcGeVector3d(picked - beyond).dotProduct(chain_.end - chain_.start) <= 0) return false;
    const TADSGePoint3d levels[] = {EndBeside(measured_), chain_.end, EndBeside(extensionStart_)};
    const auto* const nearest = std::min_element(
        std::begin(levels), std::end(levels),
        [&](const auto& a, const auto& b) { return a.Distance2d(beyond) < b.Distance2d(beyond); });
    if (nearest->Distance2d(beyond) > kNearLine * DocGetPScale()) return false;
    for (const auto& end : {*nearest, levels[0]}) {
      const TADSGePoint3d way = picked - beyond;
      p1_ = end;
      p2_ = end + way;
      if (!CrossedBetween(end + way * kBehindEnd, p2_).empty()) return true;
    }
    return false;
  }

  CTwoPtDimDlg dialog_;
  TADSGePoint3d p1_, p2_;         // ends of the measuring line
  TADSGePoint3d first_, last_;    // of the pass's points
  TADSGePoint3d measured_;        // on the first measuring line
  TADSGePoint3d extensionStart_;  // of the chain
  PlanParts parts_;
  bool continues_ = false;
  PlacedChain chain_;
};

}  // namespace

void TDimTP() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  const ScopedVariable ortho(L"ORTHOMODE", 0);
  TwoPointRun().Run();
}

void TDoubleLineDim() {
  TwoPointRun().Run();
}
