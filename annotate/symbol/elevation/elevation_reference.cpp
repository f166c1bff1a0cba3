// Heights measured from a mark of the drawing.
#include "annotate/symbol/elevation/elevation_reference.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/entities.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"

// Tells the height of a place by counting from a known mark, and finds the marks worth counting
// from. Levels are y values in the user's system, on a sheet as its view shows the building;
// FrameOf gives that frame to HeightAt, MovedTo and FloorMarks alike. FloorMarks first gathers the
// floor marks, then sorts them into figures, then corrects nudged ones, and NearestTo relies on
// all three. Further down, the offset between floor and site heights is read from marks that name
// both.
TRBList HeightMarks() {
  return TRBList(RTDXF0, L"VEK_ELEVATION");
}

static PlanFrame FrameOf(const TADSGePoint3d& place) {
  return PlanFrame(FindViewportOfHeight(place));
}

static double LevelOf(const TADSGePoint3d& place) {
  return (FrameOf(place).toUcs * AcGePoint3d(place)).y;
}

// FromMillimetres turns this into one metre in drawing units, so heights stay in metres whatever
// the drawing is drawn in.
static constexpr double kMetre = 1000;

ElevationReference::ElevationReference(const TDbSymbElevation& mark)
    : isMark(true), location(mark.GetLocation()), value(mark.GetElev1()), level(LevelOf(location)) {}

double ElevationReference::HeightAt(const TADSGePoint3d& place) const {
  return value + (LevelOf(place) - level) / FromMillimetres(kMetre);
}

// HeightAt tells how much is missing, and the place moves by just that along the user's y axis.
// The way is a vector, so the inverse frame turns and scales it but adds no origin.
TADSGePoint3d ElevationReference::MovedTo(double height, const TADSGePoint3d& place) const {
  const AcGeMatrix3d toUcs = FrameOf(place).toUcs;
  const AcGeVector3d up(0, (height - HeightAt(place)) * FromMillimetres(kMetre));
  return place + TADSGePoint3d(toUcs.inverse() * up);
}

bool ReadReference(AcDbObjectId id, ElevationReference& reference) {
  const ObjectGuard<TDbSymbElevation> mark(id, AcDb::kForRead);
  if (mark) reference = ElevationReference(*mark);
  return static_cast<bool>(mark);
}

static bool IsFloorMark(const AcDbEntity& entity) {
  const auto* const mark = TDbSymbElevation::cast(&entity);
  return mark && mark->IsArchElev() && mark->GetText(0).FindOneOf(L"0123456789") >= 0;  // not 屋面
}

static constexpr double kSame = 5e-4;  // metres

// The height that this mark gives to level 0. Marks that agree share it: 3.000 at 3000 mm gives 0,
// 6.000 at 6040 mm gives -0.04.
static double ZeroOf(const FloorMarks::Mark& mark) {
  return mark.value - mark.own.y / FromMillimetres(kMetre);
}

// Where the mark was measured. It was nudged off that place if it is alone with its ±0.000 in its figure and
// column, while a mark there that reads 0.000 shares one close by with a further mark.
static double MeasuredLevel(const FloorMarks::Mark& mark, const std::vector<FloorMarks::Mark>& all) {
  constexpr double kNudged = 0.12;           // metres
  const double column = 20 * ModelPScale();  // about as wide as a mark
  // A typed height is meant as it stands, so its level is never corrected.
  if (!mark.isMeasured) return mark.own.y;
  std::vector<const FloorMarks::Mark*> closeBy;
  for (const auto& other : all) {
    const bool isInFigure = other.figure >= 0 && other.figure == mark.figure;
    const bool isInColumn =
        other.isOnBareSheet == mark.isOnBareSheet && std::fabs(other.own.x - mark.own.x) < column;
    if (&other == &mark || !(isInFigure || isInColumn)) continue;
    const double away = std::fabs(ZeroOf(other) - ZeroOf(mark));
    // One other mark with the same zero is enough to confirm this one where it stands.
    if (away < kSame) return mark.own.y;
    if (away < kNudged) closeBy.push_back(&other);
  }
  for (const auto* const zero : closeBy) {
    // The count includes the zero mark itself, so more than 1 means that a further mark backs it.
    // With 0.000 at 0 and 3.000 at 3000, a measured 6.000 at 6040 gets level 6000.
    const auto agrees = [&](const auto* other) { return std::fabs(ZeroOf(*other) - ZeroOf(*zero)) < kSame; };
    if (std::fabs(zero->value) < kSame && std::count_if(closeBy.begin(), closeBy.end(), agrees) > 1)
      return (mark.value - ZeroOf(*zero)) * FromMillimetres(kMetre);
  }
  return mark.own.y;
}

FloorMarks::FloorMarks() {
  std::vector<AcGePoint3d> inPlan;
  for (const StandingSymbol& each : StandingSymbols(IsFloorMark)) {
    const auto& mark = *TDbSymbElevation::cast(each.symbol);
    const AcGePoint3d location = each.toWorld * AcGePoint3d(mark.GetLocation());
    const double value = mark.GetElev1();
    const bool isMeasured = SplitFloors(mark.GetText())[0].value == MeasuredText(value);
    const PlanFrame frame = each.isOnSheet ? FrameOf(location) : PlanFrame::OfPlan();
    marks_.push_back(
        {frame.toWorld * location, frame.isBareSheet, frame.toUcs * location, value, isMeasured});
    if (!marks_.back().isOnBareSheet) inPlan.push_back(marks_.back().place);
  }
  // Without marks all_of is true and never calls this, so marks_[0] is not touched.
  const auto isAlike = [&](const Mark& mark) { return std::fabs(ZeroOf(mark) - ZeroOf(marks_[0])) < kSame; };
  if (std::all_of(marks_.begin(), marks_.end(), isAlike)) return;
  figures_.emplace(inPlan);
  // Figures must be set for all marks before the next loop, which compares them between marks.
  // That loop writes levels in place, so later marks are judged by the corrected levels of earlier
  // ones.
  for (Mark& mark : marks_) mark.figure = FigureAt(mark.place, mark.isOnBareSheet);
  for (Mark& mark : marks_) mark.own.y = MeasuredLevel(mark, marks_);
}

int FloorMarks::FigureAt(const TADSGePoint3d& place, bool isOnBareSheet) const {
  return figures_ && !isOnBareSheet ? figures_->At(place) : -1;
}

ElevationReference FloorMarks::NearestTo(const TADSGePoint3d& place) const {
  const PlanFrame frame = FrameOf(place);
  const TADSGePoint3d inPlan = frame.toWorld * AcGePoint3d(place);
  const int figure = FigureAt(inPlan, frame.isBareSheet);
  // False sorts before true, so a mark of the same figure beats a nearer one of another. Without
  // figures all are -1 and distance alone decides.
  const auto order = [&](const Mark& mark) {
    return std::pair(mark.figure != figure, inPlan.Distance2d(mark.place));
  };
  const Mark* nearest = nullptr;
  for (const Mark& mark : marks_)
    if (mark.isOnBareSheet == frame.isBareSheet && (!nearest || order(mark) < order(*nearest)))
      nearest = &mark;
  ElevationReference reference;
  if (!nearest) return reference;
  reference.isMark = true;
  // Back from the plan to where the frame of the asked place shows it. The level below may be a
  // corrected one and then differs from this location.
  reference.location = frame.toWorld.inverse() * AcGePoint3d(nearest->place);
  reference.value = nearest->value;
  reference.level = nearest->own.y;
  return reference;
}

// On sites the absolute height stands first, on floors it is a note at ±0.000.
std::optional<double> AbsoluteZeroOf(const TDbSymbElevation& mark) {
  const CString value = BareHeight(mark.GetText(0));
  const CString note = BareHeight(mark.GetLowText().IsEmpty() ? mark.GetText(1) : mark.GetLowText());
  if (!IsDecimalNumber(value) || !IsDecimalNumber(note)) return std::nullopt;
  const double height = _wtof(note);
  if (mark.IsArchElev()) {  // other notes are numbers of floors, or heights of the raw floor, close to 0
    const bool isAbsolute = _wtof(value) == 0 && note.Find(L'.') >= 0 && std::fabs(height) >= 1;
    return isAbsolute ? std::optional(height) : std::nullopt;
  }
  // 52.00 with the note -0.30 puts ±0.000 at 52.30. With 52.10 and 51.60 the difference is 0.50,
  // smaller than the note, so the note is taken for the ground and no zero is told.
  const double zero = mark.GetElev1() - height;
  const bool isGround = std::fabs(height) > std::fabs(zero);  // the present one, nearly as far above the sea
  return isGround ? std::nullopt : std::optional(zero);
}

std::optional<double> AbsoluteZero() {
  const auto marks = StandingSymbols([](const AcDbEntity& entity) {
    const auto* const mark = TDbSymbElevation::cast(&entity);
    return mark && AbsoluteZeroOf(*mark);
  });
  // Those of other drawings stand behind the own ones.
  const auto latest = std::find_if(marks.rbegin(), marks.rend(), [&](const StandingSymbol& each) {
    // The first mark sets the group: the drawing itself if it has such a mark, else one reference.
    // The search runs from the end, so the last of that group wins.
    return each.reference == marks[0].reference;
  });
  return latest == marks.rend() ? std::nullopt : AbsoluteZeroOf(*TDbSymbElevation::cast(latest->symbol));
}

int PickReference(const wchar_t* prompt, ElevationReference& reference, TEntitySet& picked) {
  AcGeMatrix3d toWorld;
  const int answer = PickSymbol(prompt, L"VEK_ELEVATION", picked, toWorld);
  const ObjectGuard<TDbSymbElevation> mark(picked.Id(), AcDb::kForRead);
  if (answer != RTNORM || !mark) return answer;
  // The copy is moved to where the reference shows the mark, so location and level are read there
  // while the picked mark stays as it is.
  const auto placed = CopyOf(*mark);
  placed->transformBy(toWorld);
  reference = ElevationReference(*placed);
  return RTNORM;
}
