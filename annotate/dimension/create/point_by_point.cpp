// TDimMP: a chain dimension drawn point by point, with its overall dimension when wanted. A dialog beside it
// changes direction, style and overall dimension; a new direction or style starts the present dimension
// afresh.
#include <numbers>
#include <utility>

#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/point_by_point_dialog.h"
#include "annotate/dimension/create/point_by_point_jig.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

using std::numbers::pi;

namespace {

constexpr int kSnapsAtStart = 0x21, kSnapsLater = 0xA1;  // end, intersection; and perpendicular

// One dimension: from its start point to Enter or Esc.
class Pass {
 public:
  explicit Pass(CDimContinueDlg& dialog) : dialog_(dialog) {}

  // Repeats start point and drawing for as long as Draw asks for a new start. A scaled style made
  // for an abandoned round is erased before the next; after the last round it goes only if no
  // dimension was kept, since a kept one may use it.
  void Run() {
    const ScopedVariable snaps(L"OSMODE", MergeOsmode(kSnapsAtStart));
    // Without this, the mark that started this pass would make the loop in TDimMP start yet
    // another.
    dialog_.restart.Clear();
    while (AskStart() && Draw()) DropScaledStyle();
    addedGuard_.reset();
    if (added_.isNull()) DropScaledStyle();
  }

 private:
  bool AskStart() {
    TADSGePoint3d picked;
    if (VekExport::GetPickPoint(nullptr, L"\n起点", picked) != RTNORM) return false;
    start_ = UcsToWcs(picked);
    // The ScopedVariable in Run puts back the user's OSMODE at the end, whichever of the two snap
    // sets is in force by then.
    SetSysVarInt(L"OSMODE", MergeOsmode(kSnapsLater));
    return true;
  }

  // True: the second point was refused after all points had been taken back; ask for a new start.
  bool Draw() {
    // The drags work on dimension_, which stays in memory; the drawing gets a copy, and that takes
    // the further points. When U has emptied the chain, the copy is erased and the second point
    // asked again, but the dimension line is not dragged a second time.
    BuildDimension();
    if (!DragSecondPoint() || !DragDimensionLine()) return false;
    for (;;) {
      if (!dimension_.IsValid() || !Add()) return false;
      const auto end = AskFurtherPoints();
      if (end == Further::Done) return false;
      EraseAdded();
      if (end == Further::Dropped) return false;
      // After a change in the dialog the answer is false, so that TDimMP starts a new pass instead
      // of this one asking for another start.
      if (!DragSecondPointAgain()) return !dialog_.restart.IsSet();
    }
  }

  // Resets dimension_ for a new start, since Run may come here more than once with the same
  // object: old segments go, and one of twice the tolerance takes their place, which TurnTo later
  // stretches as segment 0.
  void BuildDimension() {
    dialog_.ApplyStyle(dimension_);
    while (dimension_.GetSegmentNum() > 0) dimension_.RemoveSegment(0);
    dimension_.SetDist2DimLine(6.0, kPaper);
    dimension_.SetLocation(start_);
    dimension_.AppendSegment(2 * VekGeLib::DistanceTolerance);
    dimension_.SetLayoutRotation(UcsAngleToWcs(0));
  }

  // On a layout a dimension measures what the viewport shows over which it begins, or the paper. False: no
  // style can be made.
  bool FollowViewports(std::optional<ViewportStyles>& styles) {
    if (!dialog_.HasDefaultStyle()) return true;
    bool isNew = false;
    const auto plain = dialog_.GetSelectedStyleId(), scaled = DimStyleAt(start_, plain, &isNew);
    if (scaled.isNull()) return false;
    // A style that was there before is not noted, so DropScaledStyle cannot erase it.
    if (isNew) createdStyle_ = scaled;
    dimension_.SetStyleId(scaled);
    if (const auto hit = FindViewportAtPoint(start_); hit.number) styles = {hit.number, scaled, plain};
    return true;
  }

  void DropScaledStyle() {
    const ObjectGuard<AcDbDimStyleTableRecord> style(createdStyle_, AcDb::kForWrite);
    if (style) style->erase();
    createdStyle_.setNull();
  }

  bool DragSecondPoint() {
    std::optional<ViewportStyles> styles;
    if (VekExport::IsPaperSpace() && !FollowViewports(styles)) return false;
    SecondPointJig jig(dimension_, styles);
    if (jig.Drag() != RTNORM || !TakeSecondPoint(jig.GetPoint())) return false;
    // The dimension can leave the drag with another style, and the one made for it is then unused.
    if (dimension_.GetStyleId() != createdStyle_) DropScaledStyle();
    return true;
  }

  // False: it gives no dimension.
  bool TakeSecondPoint(const TADSGePoint3d& point) {
    // The raw point first settles the direction, then is replaced by its foot on the line from the
    // start. Horizontal in an unturned UCS, from 0,0 to 3000,400: the angle is 0, the length 3000,
    // and second_ becomes 3000,0. The list of points begins afresh with it.
    second_ = point;
    const double angle = Direction();
    TurnTo(angle);
    second_ = PointAt(start_, angle, LengthAlong(angle));
    points_ = {second_};
    if (!dimension_.IsValid()) acutPrintf(L"请正确点取!");
    return dimension_.IsValid();
  }

  // Towards the second point, along the UCS axis that the dialog names.
  double Direction() const {
    const auto start = WcsToUcs(start_), second = WcsToUcs(second_);
    const double tolerance = VekGeLib::DistanceTolerance;
    if (CDimContinueDlg::GetDirectionMode() == CDimContinueDlg::kFree) return acutAngle(start_, second_);
    if (CDimContinueDlg::GetDirectionMode() == CDimContinueDlg::kHorizontal)
      return UcsAngleToWcs(start.x - second.x < tolerance ? 0 : pi);
    return UcsAngleToWcs(start.y - second.y < tolerance ? pi / 2 : -pi / 2);
  }

  double LengthAlong(double angle) const { return AcGeVector3d(second_ - start_).dotProduct(Towards(angle)); }

  // Rotation and length change together, since the same second point projects differently in
  // another direction: 3000,0 from the origin gives 3000 at 0 degrees and about 2121 at 45.
  void TurnTo(double angle) {
    dimension_.SetRotation(angle);
    dimension_.SetSegment(0, LengthAlong(angle));
  }

  bool DragDimensionLine() {
    const bool isFree = CDimContinueDlg::GetDirectionMode() == CDimContinueDlg::kFree;
    ChainLineJig jig(
        dimension_, second_,
        isFree ? L"\n请点取尺寸线位置或 [更正尺寸线方向(D)]<退出>: " : L"\n请点取尺寸线位置<退出>: ",
        isFree ? L"D" : L"");
    for (;;) {
      const int result = jig.Drag();
      if (result == RTCAN) return false;
      if (result != RTKWORD) return true;
      if (!AskDirection()) return false;
    }
  }

  // Turns the dimension to a picked line or wall, after which the same jig drags on. Without a
  // selection it answers false, and that ends the pass.
  bool AskDirection() {
    TEntitySet picked;
    if (picked.FilterSelect(L"\n选择墙或线确定尺寸方向<退出>:",
                            TRBList(RTDXF0, L"LINE,VEK_WALL,VEK_CURTAIN_WALL")) != RTNORM)
      return false;
    const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
    double angle = 0;
    if (picked.Is(L"LINE"))
      angle = ZYGeLine(picked, 1).Direction();
    else if (const auto* const wall = TDbWall::cast(entity.Get()))
      angle = wall->GetWallData().Direction();
    TurnTo(angle);
    return true;
  }

  // Puts a copy into the drawing and keeps it open for reading.
  bool Add() {
    added_ = AddDimCopy(dimension_);
    if (added_.isNull()) return false;
    addedGuard_ = std::make_unique<ObjectGuard<TDbDimension2>>(added_, AcDb::kForRead);
    return *addedGuard_ != nullptr;
  }

  // The read guard goes first, because an object still open for reading cannot be opened for
  // writing. Clearing added_ tells Run that no dimension was kept.
  void EraseAdded() {
    addedGuard_.reset();
    const ObjectGuard<TDbDimension2> dimension(added_, AcDb::kForWrite);
    if (dimension) dimension->erase();
    added_.setNull();
  }

  const TDbDimension2& Added() const { return **addedGuard_; }

  // Lifts the held object from read to write for one change, adjusts its texts and lowers it
  // again, so the guard keeps its read access. The result is that of the change; 0 also stands for
  // a refused upgrade, and AddPoint then reports the point as unsuitable.
  template <class Change>
  int EditAdded(Change change) {
    TDbDimension2& dimension = **addedGuard_;
    if (dimension.upgradeOpen() != Acad::eOk) return 0;
    const int result = change(dimension);
    AdjustTexts(dimension);
    dimension.downgradeOpen();
    return result;
  }

  // The measured point at the chain's growing end: further points rubber-band from it.
  TADSGePoint3d FurtherBase() const {
    AcGePoint3d start, end;
    Added().getStartPoint(start);
    Added().getEndPoint(end);
    // Taken before the swap, so the offset keeps its side for a reversed chain. At angle 0 and
    // distance 600, an end at 3000,600 leads 600 down to 3000,0.
    const double angle = acutAngle(TADSGePoint3d(start), TADSGePoint3d(end));
    if (Added().IsReverse()) std::swap(start, end);
    return PointAt(end, angle - pi / 2, Added().GetDist2DimLine(kDrawn));
  }

  enum class Further { Done, Dropped, AllUndone };  // kept; erased; the second point is asked again

  Further AskFurtherPoints() {
    std::optional<TADSGePoint3d> reference;  // for the next question
    for (;;) {
      if (dialog_.isClosed) return AddTotal(), Further::Done;
      // The reference serves one question; the next one starts from the chain's end again.
      const auto base = std::exchange(reference, {}).value_or(FurtherBase());
      TADSGePoint3d point;
      wchar_t keyword = 0;
      const int result = CDimContinueDlg::IsTotalWanted() ? DragFurtherPoint(base, point, keyword)
                                                          : AskFurtherPoint(base, point, keyword);
      if (result == RTCAN) return Further::Dropped;
      if (result == RTNORM) {
        AddPoint(point);
      } else if (result == RTKWORD && keyword == L'R') {
        if (acedGetPoint(nullptr, L"\n参考点:", point) == RTNORM) reference = UcsToWcs(point);
        if (dialog_.restart.IsSet()) return Further::Dropped;
      } else if (result == RTKWORD) {
        if (TakeBackPoint()) return Further::AllUndone;
      } else {
        AddTotal();
        return Further::Done;
      }
    }
  }

  static constexpr const wchar_t* kFurtherPrompt = L"\n请输入其他标注点或 [撤消上一标注点(U)]<退出>: ";

  int AskFurtherPoint(const TADSGePoint3d& base, TADSGePoint3d& point, wchar_t& keyword) {
    acedInitGet(0, L"U R");
    const int result = AskDimPoint(Added(), base, kFurtherPrompt, point);
    if (result == RTKWORD) keyword = TypedLetter();
    return result;
  }

  // The overall dimension of the chain as it stands.
  std::unique_ptr<TDbDimension2> Total() const {
    // dimension_ still has its single first interval and gives style and distance; place and
    // length come from the added chain. With intervals of 3000 and 2000, segment 0 becomes 5000.
    auto total = TotalOf(dimension_);
    total->SetLocation(Added().GetLocation());
    total->SetSegment(0, Added().GetTotalSegValue());
    return total;
  }

  int DragFurtherPoint(const TADSGePoint3d& base, TADSGePoint3d& point, wchar_t& keyword) {
    const auto total = Total();
    TotalDimensionJig jig(*total, base, kFurtherPrompt, L"U");
    const int result = jig.Drag();
    point = jig.GetPoint();
    keyword = L'U';
    return result;
  }

  // A refused point is not listed, so U takes back the last point that was really added.
  void AddPoint(const TADSGePoint3d& point) {
    if (EditAdded([&](TDbDimension2& dimension) { return dimension.AddSegment(point); }))
      points_.push_back(point);
    else
      acutPrintf(L"\n点取位置不合适!");
  }

  // Takes the newest point out of the dimension. True: none is left.
  bool TakeBackPoint() {
    if (points_.empty()) return true;
    TADSGePoint3d point = points_.back();
    points_.pop_back();
    // The second point is not cut out of the dimension, because the caller then erases the whole
    // of it.
    if (points_.empty()) return true;
    EditAdded([&](TDbDimension2& dimension) {
      dimension.HitTestOnPoint(point);
      return dimension.FindAndRemoveSegment(point);
    });
    return false;
  }

  void AddTotal() {
    if (CDimContinueDlg::IsTotalWanted()) AddDimCopy(*Total());
  }

  bool DragSecondPointAgain() {
    SecondPointAgainJig jig(dimension_);
    return jig.Drag() == RTNORM && TakeSecondPoint(jig.GetPoint());
  }

  CDimContinueDlg& dialog_;
  TDbDimension2 dimension_;
  TADSGePoint3d start_, second_;
  std::vector<TADSGePoint3d> points_;  // second point and further ones, WCS
  AcDbObjectId createdStyle_;          // made for this dimension, erased when unused
  AcDbObjectId added_;
  std::unique_ptr<ObjectGuard<TDbDimension2>> addedGuard_;
};

}  // namespace

void TDimMP() {
  if (GetSysVarInt(L"TILEMODE", -1) < 0) return;  // no drawing
  InitDimStyle(kDimLinear);
  const ScopedIntOverride dynamic(g_bDynDim, 0);

  CDimContinueDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, dialog.GetTemplateId())) return;

  // Put back after each pass, so a restart begins with the user's own setting.
  const int orthoMode = GetSysVarInt(L"ORTHOMODE", 0);
  do {
    Pass(dialog).Run();
    SetSysVarInt(L"ORTHOMODE", orthoMode);
  } while (dialog.restart.IsSet());
  // Closing the modeless box merely sets a mark, so the window may still exist here and save its
  // choices.
  if (dialog.GetSafeHwnd()) SaveAndDestroyWindow(&dialog);
}
