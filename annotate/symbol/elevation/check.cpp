// TCheckElev and TCheckCoord: marks that no longer fit their place are shown one by one and corrected.
#include <array>
#include <cmath>
#include <optional>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/coordinates/coordinate_dialog.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/coordinates/model_north.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/draw_streams.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// Brings a mark into view in a frame, which goes when the drawing is drawn afresh.
void Show(const TEntitySet& mark) {
  // A mark without an extent gets no frame, but its prompt still comes.
  TADSGePoint3d low, high;
  if (mark.GetExtend(low, high) != RTNORM) return;
  VekExport::BringIntoView(low, high);
  // The frame keeps a tenth of the mark's width clear on each side: 60 for a mark 600 wide.
  ZYGePoly2D frame = ZYGeRectAngle(low, high).AsPoly2D().Offset((high.x - low.x) / 10);
  frame.TransUCS(0, 1);
  ZYGiScreenDrawStream(1, 1) << frame;
}

// Run sorts out the wrong marks once, then Correct goes round them, one prompt at a time, until
// the user stops or none is left. Derived classes tell what is right and how a text or a place is
// put right. The list and the position are not reset, so an object is good for one Run.
class MarkCheck {
 public:
  virtual ~MarkCheck() = default;
  // kind: what the marks are called.
  void Run(const TPickEntSet& marks, const wchar_t* kind) {
    for (const TEntitySet mark : marks)
      if (!IsRight(mark)) wrong_.Add(mark);
    if (wrong_.Length() == 0) return (void)acutPrintf(L"\n选中的%s%d个，全部正确!", kind, marks.Length());
    acutPrintf(L"\n选中的%s%d个，其中%d个有错!", kind, marks.Length(), wrong_.Length());
    while (wrong_.Length() > 0 && Correct()) continue;
  }

 protected:
  virtual bool IsRight(const TEntitySet& mark) const = 0;
  virtual CString Prompt(const TEntitySet& mark) const = 0;  // with what would be right
  virtual void CorrectText(const TEntitySet& mark) const = 0;
  virtual void CorrectPlace(const TEntitySet& mark) const = 0;
  // With true, the answer D moves all wrong marks and ends the command; with false it moves the
  // one shown and the round goes on.
  virtual bool CorrectsAllPlaces() const = 0;  // at once
  // The corrected mark leaves the list, so the position already stands at the one after it; true
  // goes one further. From a, b, c with a corrected, c is shown next and b comes when the round
  // starts again.
  virtual bool PassesNext() const = 0;         // after a text was corrected

  int Position() const { return position_ + 1; }
  int Count() const { return wrong_.Length(); }

 private:
  // false: the user is done.
  bool Correct() {
    // Enter at the last mark leads back to the first, so marks that were passed over come again.
    if (position_ >= wrong_.Length()) position_ = 0;
    const TEntitySet mark = wrong_[position_];
    Show(mark);
    wchar_t answer[8] = L"";
    acedInitGet(0, L"A C D X");
    const int result = acedGetKword(Prompt(mark), answer);
    // Done before the answer is looked at, so that the frame of Show is gone whichever way this
    // ends.
    acedRedraw(nullptr, 1);
    if (result == RTNONE) return ++position_, true;
    if (result != RTNORM || answer[0] == L'X') return false;
    if (answer[0] == L'A' || (answer[0] == L'D' && CorrectsAllPlaces())) {
      for (const TEntitySet each : Editable(wrong_))
        answer[0] == L'A' ? CorrectText(each) : CorrectPlace(each);
      return false;
    }
    // A mark on a locked layer is not changed, yet it leaves the list like a corrected one;
    // otherwise the round would offer it again and again.
    if (!IsLockedForEdits(mark)) answer[0] == L'C' ? CorrectText(mark) : CorrectPlace(mark);
    wrong_.Remove(position_);
    if (answer[0] == L'C' && PassesNext()) position_++;
    return true;
  }

  TPickEntSet wrong_;
  // Counts from zero and may stand past the end between two prompts; Correct brings it back before
  // it is used.
  int position_ = 0;
};

class ElevationCheck : public MarkCheck {
 public:
  explicit ElevationCheck(const ElevationReference& reference) : reference_(reference) {}

 protected:
  double RightHeight(const TDbSymbElevation& mark) const { return reference_.HeightAt(mark.GetLocation()); }

  // The lowest floor counts. One without a number tells no height.
  bool IsRight(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForRead);
    constexpr double kTolerance = 0.001;
    // A mark that cannot be opened passes as right, which keeps it out of the round. With 4.000
    // due, 4.0004 is near enough, while 3.000 where 4.300 is due is wrong.
    return !mark || !IsDecimalNumber(BareHeight(mark->GetText(0))) ||
           std::fabs(RightHeight(*mark) - mark->GetElev1()) < kTolerance;
  }

  CString Prompt(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForRead);
    return Formatted(
        L"\n第%d/%d个错误的标注，正确标注(%s)或 [全部纠正(A)/纠正标高(C)/纠正位置(D)/退出(X)]<下一个>:",
        Position(), Count(), RoundedText(mark ? RightHeight(*mark) : 0, 3));
  }

  void CorrectText(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite);
    // All floors move by what the lowest one lacks, so their distances stay: 3.000, 6.000 and
    // 9.600 with 4.300 due become 4.300, 7.300 and 10.900.
    if (mark) RaiseFloors(*mark, RightHeight(*mark) - mark->GetElev1(), 3);
  }

  void CorrectPlace(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite);
    // The text stays as it is, and the mark goes to where its lowest floor would be right.
    if (mark) mark->SetLocation(reference_.MovedTo(mark->GetElev1(), mark->GetLocation()));
  }

  bool CorrectsAllPlaces() const override { return true; }
  bool PassesNext() const override { return true; }

 private:
  const ElevationReference reference_;
};

class CoordinateCheck : public MarkCheck {
 public:
  // Marks of a site without an outline cannot be checked: they leave the set.
  CoordinateCheck(double north, TPickEntSet& marks) {
    // The frames are found once for the whole check. A source for which none is found keeps an
    // empty entry.
    for (const int source : {kWorldCoordinates, kUserCoordinates, kSiteCoordinates})
      frames_[source] = CoordinateFrame::Find(source, north);
    TPickEntSet ofNoSite;
    for (const TEntitySet entity : marks) {
      // This has to come before Run, because FrameOf takes the frame without asking whether there
      // is one. The caller's set is changed, so its length has to be read again afterwards.
      const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForRead);
      if (mark && !frames_[CheckedAs(*mark)]) ofNoSite.Add(entity);
    }
    if (ofNoSite.Length() == 0) return;
    acutPrintf(kNoSite);
    marks -= ofNoSite;
  }

 protected:
  // Marks tell it by their colour, those that lost it by the system in which they are right; the dialog says
  // it of the others.
  int CheckedAs(const TDbSymbCoord& mark) const {
    if (const auto source = SourceOf(mark)) return *source;
    // The order decides when a mark is right in more than one system: the world comes first, the
    // user's system last. A mark that is right in none is measured by the source chosen in the
    // dialog.
    for (const int source : {kWorldCoordinates, kSiteCoordinates, kUserCoordinates})
      if (frames_[source] && frames_[source]->IsRight(mark)) return source;
    return g_coordinates.source;
  }
  // Only for marks that the constructor left in the set.
  const CoordinateFrame& FrameOf(const TDbSymbCoord& mark) const { return *frames_[CheckedAs(mark)]; }
  static CString Text(double coordinate) { return RoundedText(coordinate, g_nCoordPrec); }

  bool IsRight(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForRead);
    return !mark || FrameOf(*mark).IsRight(*mark);
  }

  CString Prompt(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForRead);
    const TADSGePoint3d right = mark ? FrameOf(*mark).ValueOf(mark->GetLocation()) : TADSGePoint3d();
    const bool ab = mark && mark->IsAB();
    // As in surveying, X (or A) runs north and Y (or B) east, so the y of the point stands behind
    // the first letter and its x behind the second.
    return Formatted(
        L"\n第%d/%d个错误的坐标，正确标注(%s=%s,%s=%s)或 "
        L"[全部纠正(A)/纠正坐标(C)/纠正位置(D)/退出(X)]<下一个>:",
        Position(), Count(), ab ? L"A" : L"X", Text(right.y), ab ? L"B" : L"Y", Text(right.x));
  }

  void CorrectText(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForWrite);
    if (mark) mark->SetValue(FrameOf(*mark).ValueOf(mark->GetLocation()));
  }

  void CorrectPlace(const TEntitySet& entity) const override {
    const ObjectGuard<TDbSymbCoord> mark(entity.Id(), AcDb::kForWrite);
    if (!mark) return;
    // Where the written value belongs, less where the mark stands. Without z the mark keeps its
    // level and moves in the plan only.
    AcGeVector3d way = FrameOf(*mark).PlaceOf(mark->GetValue(), mark->GetLocation()) - mark->GetLocation();
    way.z = 0;
    mark->transformBy(AcGeMatrix3d::translation(way));
  }

  bool CorrectsAllPlaces() const override { return false; }
  bool PassesNext() const override { return false; }

 private:
  std::array<std::optional<CoordinateFrame>, std::size(kSourceColours)> frames_;  // of each source
};

// Yellow while it is the measure.
class ReferenceColour {
 public:
  // The colour is given back by the destructor, so it returns on every way out of the command,
  // also when the user gives up.
  explicit ReferenceColour(AcDbObjectId mark) {
    const ObjectGuard<AcDbEntity> entity(mark, AcDb::kForWrite);
    if (!entity) return;
    constexpr int kYellow = 2;
    colour_ = entity->colorIndex();
    entity->setColorIndex(kYellow);
    // Set only once the entity was open and its colour kept. Left null, it gives the destructor
    // nothing to recolour.
    mark_ = mark;
  }
  ~ReferenceColour() {
    if (const ObjectGuard<AcDbEntity> entity(mark_, AcDb::kForWrite); entity) entity->setColorIndex(colour_);
  }
  ReferenceColour(const ReferenceColour&) = delete;

 private:
  AcDbObjectId mark_;  // null: there is none
  int colour_ = 0;
};

}  // namespace

void TCheckElev() {
  TEntitySet picked;
  ElevationReference reference;
  TPickEntSet selected = DocGetPickFirst();
  selected.BaseFilter(HeightMarks());
  // A mark selected beforehand is taken as the measure, not as one to be checked. Of several the
  // first counts, and the others are let go.
  if (selected.Length() > 0) {
    DocGetPickFirst().Free();
    picked = selected[0];
    ReadReference(picked, reference);
  } else {
    acedInitGet(0, L"T");
    const int answer = PickReference(L"\n选择参考标高或 [参考当前用户坐标系(T)]<退出>", reference, picked);
    // The keyword T leaves picked empty and the reference that of the UCS; the colouring and the
    // subtraction below then have nothing to do.
    if (answer != RTNORM && answer != RTKWORD) return;
  }
  // Stands here so that the measure is yellow while the others are selected and until the check is
  // over.
  const ReferenceColour yellow(picked.Id());
  TPickEntSet marks;
  if (SelectEntities(L"\n选择待检查的标高标注:", marks, HeightMarks()) != RTNORM) return;
  // ALL takes the measure too; it must not be checked against itself nor counted.
  marks -= picked;
  ElevationCheck(reference).Run(marks, L"标高");
}

void TCheckCoord() {
  CCoordDlg settings(6096, MainFrame());
  // The dialog starts with the north that the drawing tells, and what it holds after OK is what
  // counts.
  settings.SetNorth(ModelNorth());
  {
    const ModuleResources resources;
    if (settings.DoModal() != IDOK) return;
  }
  TPickEntSet marks;
  if (SelectEntities(L"\n选择待检查的坐标:", marks, TRBList(RTDXF0, L"VEK_COORD")) != RTNORM) return;
  CoordinateCheck check(settings.GetNorth(), marks);
  // When no mark has a system to be checked in, the message of the constructor is enough; Run
  // would call zero marks right.
  if (marks.Length() > 0) check.Run(marks, L"坐标");
}
