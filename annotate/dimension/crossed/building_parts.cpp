// TDimTwoPoint: a chain dimension of the building parts that a line between two points crosses; clicks add
// further ones. Columns alone get their sizes.
#include <algorithm>

#include "annotate/dimension/crossed/commands.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/dimension/crossed/parts_dialog.h"
#include "annotate/dimension/crossed/placed_chain.h"
#include "annotate/dimension/crossed/two_point_jig.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/point_editing.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// Carries one command from two picked points to finished dimensions. FindParts keeps the crossed
// parts that fit together and sets the axis and the chain's direction, and these decide the rest.
// With an axis, Drag places a chain and AskFurtherParts then adds or removes parts; without one,
// AddSizes gives each compact part its own dimensions. The options are read from the dialog at
// each use, so that a change during the drag shows in the next Measure. The picked points are kept
// in UCS and converted where geometry is needed.
constexpr wchar_t kParts[] =
    L"LWPOLYLINE,POLYLINE,LINE,VEK_WALL,VEK_COLUMN,VEK_STRUBEAM,VEK_STRUSELFBASE,"
    L"VEK_STRUBARBASE,VEK_STRUSLABHOLE,VEK_STRU_FLOORSLAB";
// About 5.7 degrees: a part at a smaller angle to the line runs along it.
constexpr double kAlongLine = 0.1;                     // sine
constexpr double kTotalBeyond = 10, kSizesBeside = 6;  // paper millimetres

void PrintTooFew() {
  acutPrintf(L"\n选中的对象数目太少, 不能进行两点标注!");
}

class PartsRun {
 public:
  void Run() {
    OpenBesidePrompts(dialog_, dialog_.GetTemplateId());
    if (AskLine() && FindParts()) {
      if (!axis_)
        AddSizes();
      else if (Drag())
        AskFurtherParts();
    }
    // After a placed chain Drag has already closed the dialog; this closes it on the other ways
    // out.
    if (dialog_.GetSafeHwnd()) dialog_.DestroyWindow();
  }

 private:
  bool AskLine() {
    return acedGetPoint(nullptr, L"\n请选择起点<退出>:", start_) == RTNORM &&
           acedGetPoint(start_, L"\n请选择终点<退出>:", end_) == RTNORM;
  }

  // The first part that has a direction is the axis; of the others of its kind only parallel ones stay. What
  // runs along the line is not crossed.
  bool FindParts() {
    // Brings what the controls show into the dialog's data before the parts are judged by it.
    dialog_.UpdateData(TRUE);
    const TADSGePoint3d start = UcsToWcs(start_), end = UcsToWcs(end_);
    const AcGeVector3d way = end - start;
    for (const auto* const part : Crossed(PlanParts(), start, end, TRBList(RTDXF0, kParts))) {
      const PartKind kind = KindOf(*part);
      if (kind == kNoPart) continue;
      // Compact parts stay whatever their angle and never set the axis. If nothing else is
      // crossed, axis_ remains empty and Run dimensions their sizes instead.
      if (!IsCompact(kind, *part)) {
        const auto axis = AxisOf(*part);
        if (!axis || RunAlike(axis->Direction3d(), way, kAlongLine) || (axis_ && !RunAlike(*axis, *axis_)))
          continue;
        if (!axis_) axis_ = axis;
      }
      parts_.push_back(part->objectId());
    }
    if (axis_) {
      // The chain runs square to the axis, in the one of two directions that leads from the first
      // point towards the second. For an axis at 0 degrees and a line drawn downwards, 90 degrees
      // points the wrong way and becomes 270.
      direction_ = axis_->Direction() + M_PI / 2;
      if (way.dotProduct(Towards(direction_)) < 0) direction_ += M_PI;
      direction_ = NormalizeAngle(direction_);
    }
    // A single part must give at least two points, since one leaves nothing to measure. With
    // several parts the guard is given a null id, stays empty, and the test is passed over.
    const ObjectGuard<AcDbEntity> lone(parts_.size() == 1 ? parts_[0] : AcDbObjectId(), AcDb::kForRead);
    if (!parts_.empty() && (!lone || PointsAlong(*lone, Options(), 0).size() > 1)) return true;
    PrintTooFew();
    return false;
  }

  static const PartOptions& Options() { return CDimTwoPointDlg::Options(); }

  // What is measured now, and the axis of the first part that has one.
  TwoPointChain Measure() const {
    TwoPointChain chain;
    std::optional<ZYGeLine> axis;
    bool isLine = true;
    for (const auto id : parts_) {
      const ObjectGuard<AcDbEntity> part(id, AcDb::kForRead);
      const PartKind kind = part ? KindOf(*part) : kNoPart;
      // A kind that is switched off gives no points and cannot lend its axis either.
      if (!Options().counts[kind]) continue;
      for (const auto& point : PointsAlong(*part, Options(), direction_)) chain.crossings.Append(point);
      if (axis || IsCompact(kind, *part)) continue;
      axis = AxisOf(*part);
      isLine = kind == kLinePart || kind == kPolylinePart;
    }
    // The parts with an axis may all be switched off by now. The axis from FindParts then stands
    // in; Run calls Drag only if there is one, so it can be read here.
    if (!axis) axis = axis_;
    for (const auto& end : {axis->StartPoint(), axis->EndPoint()}) {
      WallRow& row = chain.rows.emplace_back(ChainLevels(direction_).Of(end));
      row.holdsEnds = true;
      // True where the axis came from a line or polyline, or from no part that counts now.
      row.isOfAxes = isLine;
    }
    chain.measured = UcsToWcs(start_);
    return chain;
  }

  void Prepare(TDbDimension2& dimension, const TwoPointChain& points) const {
    dimension.SetStyleId(InitDimStyle(kDimLinear));
    dimension.SetRotation(direction_);
    dimension.SetDist2DimLine(0.0, kPaper);
    if (!points.crossings.IsEmpty()) dimension.SetLocation(*points.crossings.First());
  }

  // Begins again at every change in the dialog. True: there is a chain.
  bool Drag() {
    dialog_.Begin();
    for (;;) {
      const auto points = Measure();
      // New for each turn, so nothing of an earlier drag remains in them. They are declared before
      // the jig, which gets their addresses, and so outlive it.
      TDbDimension2 chain, total;
      Prepare(chain, points);
      Prepare(total, points);
      std::unique_ptr<T2PtDimensionJig> jig;
      if (Options().total)
        jig = std::make_unique<T2PtDimensionJig2>(&chain, points, &total, kTotalBeyond);
      else
        jig = std::make_unique<T2PtDimensionJig>(&chain, points);
      const int status = jig->DragPosition();
      // A cancelled drag can mean that the user gave up or that the dialog wants a new start; only
      // the event taken from the dialog tells which.
      if (status == AcEdJig::kCancel && dialog_.Take() == PromptDialog::Event::Restart) continue;
      // Leaves with nothing placed, which also keeps Run from asking for further parts.
      if (status != AcEdJig::kNormal || !chain.IsValid()) return false;
      placed_.Add(chain, Options().total ? &total : nullptr);
      dialog_.DestroyWindow();
      return true;
    }
  }

  void AskFurtherParts() {
    TPickEntSet lit;
    TEntitySet picked;
    TADSGePoint3d at;
    // Goes on until a selection returns something other than RTNORM. Parts that do not suit are
    // passed over and the prompt comes again.
    while (SelectEntity(L"\n请点取其他需增加或删除尺寸的标注对象:", picked, at, TRBList(RTDXF0, kParts)) ==
           RTNORM) {
      const ObjectGuard<AcDbEntity> part(picked, AcDb::kForRead);
      const PartKind kind = part ? KindOf(*part) : kNoPart;
      if (kind == kNoPart) continue;
      // A compact part borrows the chain's axis and so passes the next test; others must run
      // parallel to it.
      const auto axis = IsCompact(kind, *part) ? axis_ : AxisOf(*part);
      if (!axis || !RunAlike(*axis, *axis_)) continue;
      // When the change is refused, the part is not highlighted either.
      if (!placed_.Toggle(PointsAlong(*part, Options(), direction_), Options().total, 1)) {
        PrintTooFew();
        continue;
      }
      picked.Highlight();
      lit.Add(picked);
    }
    lit.Unhighlight();
  }

  // Width and depth along its edges; beside columns to the left and above, else to the right and below.
  void AddSizes(AcDbObjectId id) {
    const ObjectGuard<AcDbEntity> part(id, AcDb::kForRead);
    ZYGePoly2D outline;
    if (!part || !GetOutlineOf(*part, outline)) return;
    ZYGeCurveSegment edge;
    const bool hasEdge = outline.Nth(0, edge) == RTNORM && edge.IsLine();
    // The remainder lies between -45 and 45 degrees, so the frame stays as close to the UCS as the
    // edge allows and left and above keep their sense. At level 0, an edge at 100 degrees gives a
    // turn of 10, one at 80 a turn of -10. A first edge that is curved gives no turn.
    const double level = UcsAngleToWcs(0),
                 turn = hasEdge ? std::remainder(edge.Direction() - level, M_PI / 2) : 0;
    const auto frame = AcGeMatrix3d::rotation(level + turn, AcGeVector3d::kZAxis);
    // Turned back into the frame, the outline has its width and depth as plain extents. AddSize
    // turns the points forward again.
    outline.TransformBy(frame.inverse());
    TADSGePoint3d low, high;
    outline.GetExtend(low, high);
    // Paper millimetres times the scale: at a scale of 100 the line stands 600 from the part.
    const double away = kSizesBeside * DocGetPScale();
    const TADSGePoint3d upperLeft(low.x, high.y), lowerRight(high.x, low.y);
    if (KindOf(*part) == kColumnPart) {
      AddSize(frame, low, upperLeft, low - TADSGePoint3d(away, 0));
      AddSize(frame, upperLeft, high, high + TADSGePoint3d(0, away));
    } else {
      AddSize(frame, lowerRight, high, high + TADSGePoint3d(away, 0));
      AddSize(frame, low, lowerRight, low - TADSGePoint3d(0, away));
    }
  }

  // From one point to another, its line through a third.
  void AddSize(const AcGeMatrix3d& frame, const AcGePoint3d& from, const AcGePoint3d& to,
               const AcGePoint3d& line) {
    const TADSGePoint3d start = frame * from, end = frame * to;
    TDbDimension2 dimension;
    dimension.SetStyleId(InitDimStyle(kDimLinear));
    dimension.SetLocation(start);
    // The rotation follows the measured points, so the segment's length below is their full
    // distance.
    dimension.SetRotation(DirectionAngle(start, end));
    dimension.AppendSegment(start.Distance2d(end));
    dimension.SetDimLinePos(frame * line);
    if (dimension.IsValid()) sizes_.push_back(AddDimCopy(dimension));
  }

  void AddSizes() {
    for (const auto id : parts_) AddSizes(id);
    // Comes after the loop, so that the sizes of all parts are handed over together.
    AdjustTexts(sizes_);
  }

  CDimTwoPointDlg dialog_{MainFrame()};
  TADSGePoint3d start_, end_;  // of the line across, UCS
  std::vector<AcDbObjectId> parts_;
  std::optional<ZYGeLine> axis_;  // none: compact parts alone
  double direction_ = 0;          // of the chain
  PlacedChain placed_;
  std::vector<AcDbObjectId> sizes_;  // dimensions of compact parts alone
};

}  // namespace

void TDimTwoPoint() {
  PartsRun().Run();
}
