// TRoadElev: height marks along a road, from those that the survey has.
#include <memory>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/symbol/elevation/elevation_settings.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "annotate/symbol/road/commands.h"
#include "annotate/symbol/road/road_elevation_dialog.h"
#include "annotate/symbol/road/road_heights.h"
#include "annotate/symbol/road/road_line.h"
#include "platform/host/editor/input.h"
#include "platform/kernel/services/picks.h"
#include "platform/package/symbol_jig.h"
#include "platform/windows/window/messages.h"

namespace {

const wchar_t* const kPlacePrompt = L"\n请点取标注位置或[修改标高(M)]<退出>: ";

// Of another place the mark tells the height only.
void PutAt(TDbSymbElevation& mark, const TADSGePoint3d& place, double height) {
  mark.SetLocation(place);
  mark.SetText(HeightText(height, !mark.IsPrec2()));
  mark.SetLowText(L"");
  ResetTextLine(mark);
}

// The mark runs along the road beside the pointer; past its ends it stays where it was.
class TRoadElevJig : public TSymbEdJig {
 public:
  TRoadElevJig(const RoadHeights& heights, TDbSymbElevation& mark) : heights_(heights), mark_(mark) {
    m_ptCurrent = mark.GetLocation();
  }
  bool update() override {
    const PlaceOnPath nearest = NearestOn(heights_.Line(), m_ptCurrent);
    TADSGePoint3d place = nearest.point;
    if (nearest.isBeyond) {
      if (!heights_.GoesOnBeyondEnds()) return true;
      m_ptCurrent.Project(ZYGeLine(heights_.Line()[0], heights_.Line()[1]), place);
    }
    PutAt(mark_, place, heights_.HeightAt(place));
    return true;
  }
  AcDbEntity* entity() const override { return &mark_; }

 private:
  const RoadHeights& heights_;
  TDbSymbElevation& mark_;
};

// The letter M counts at once, without Enter.
bool isLetterTyped = false;
BOOL TakeLetter(MSG* message) {
  if (message->message == WM_KEYDOWN && message->wParam == L'M') {
    isLetterTyped = true;
    message->wParam = VK_SPACE;
  }
  return FALSE;
}

int AskForPoint(TADSGePoint3d& point) {  // UCS
  isLetterTyped = false;
  acedRegisterFilterWinMsg(TakeLetter);
  const int answer = acedGetPoint(nullptr, kPlacePrompt, point);
  acedRemoveFilterWinMsg(TakeLetter);
  return isLetterTyped && answer != RTNORM ? RTKWORD : answer;
}

class RoadElevationPlacing {
 public:
  void Run() {
    if (!OpenBesidePrompts(dialog_, 1138)) return;
    while (dialog_.Take() != PromptDialog::Event::Closed && (PlaceMarks() || dialog_.HasEvent())) continue;
    dialog_.DestroyWindow();
  }

 private:
  // true: the user is asked from the start again.
  bool PlaceMarks() {
    HighlightedSet marks, curves;
    const PairOfMarks asked = AskForMarks(marks);
    if (asked != PairOfMarks::kComplete) return asked == PairOfMarks::kAgain;
    marks.Highlight();
    ElevationReference one, two;
    if (!ReadReference(marks[0], one)) return false;
    std::optional<ElevationReference> other;
    if (marks.Length() > 1 && ReadReference(marks[1], two)) other = two;
    pattern_.reset(static_cast<TDbSymbElevation*>(
        ObjectGuard<TDbSymbElevation>(marks[0].Id(), AcDb::kForRead)->clone()));
    last_.reset();

    ZYGePoly2D line;
    const PickedLine picked =
        PickRoadLine({L"\n请选择道路基准线<两标高点间按直线计算>: ", L"\n请选择道路基准线<结束选择>:",
                      L"\n所选道路基准线不连续,请检查！", ChainEnds::kBoth},
                     curves, line);
    if (picked == PickedLine::kBroken || dialog_.HasEvent()) return false;
    const double slope = dialog_.GetSlope();
    const RoadHeights heights =
        picked == PickedLine::kPath ? RoadHeights(one, other, slope, line) : RoadHeights(one, other, slope);
    if (!heights.IsOnLine()) return acutPrintf(L"\n该标高位置超出标注范围！"), false;
    if (!heights.IsDefined()) return acutPrintf(L"\n两个标高在道路的同一位置，无法计算！"), false;
    while (PlaceMark(heights)) continue;
    return false;
  }

  PairOfMarks AskForMarks(TPickEntSet& marks) const {
    if (dialog_.GetMode()) {
      TEntitySet mark;
      if (SelectEntity(L"\n请选择一个道路基准标高<退出>：", mark, HeightMarks()) != RTNORM)
        return PairOfMarks::kGivenUp;
      marks.Add(mark);
      return PairOfMarks::kComplete;
    }
    if (SelectEntities(L"\n请选择两个道路基准标高<退出>：", marks, HeightMarks()) != RTNORM)
      return PairOfMarks::kGivenUp;
    return CompletePair(marks, L"\n请选择第二个标高<退出>：");
  }

  // true: another one may follow.
  bool PlaceMark(const RoadHeights& heights) {
    int answer;
    if (heights.HasLine()) {
      TRoadElevJig jig(heights, *pattern_);
      jig.SetPrompt(kPlacePrompt);
      jig.SetKeyword(L"M");
      jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
      answer = jig.DoIt();
    } else {
      TADSGePoint3d place;
      answer = AskForPoint(place);
      place = UcsToWcs(place);
      if (answer == RTNORM) PutAt(*pattern_, place, heights.HeightAt(place));
    }
    if (answer == RTKWORD) ChangeMarks(heights);
    if (answer != RTNORM) return false;
    // Past the ends of the road the mark has stayed on the last one.
    if (last_ && *last_ == pattern_->GetLocation()) return true;
    last_ = pattern_->GetLocation();
    return !AddToSpaceOnDefaultLayer(CopyOf(*pattern_)).isNull();
  }

  // Marks that stand already get the height of their place; those past the ends of the line keep theirs.
  static void ChangeMarks(const RoadHeights& heights) {
    TPickEntSet marks;
    if (SelectEntities(L"\n请选择待修改的标高标注<退出>：", marks, HeightMarks()) != RTNORM) return;
    for (const TEntitySet entity : marks) {
      const ObjectGuard<TDbSymbElevation> mark(entity.Id(), AcDb::kForWrite);
      if (!mark || (heights.HasLine() && NearestOn(heights.Line(), mark->GetLocation()).isBeyond)) continue;
      mark->SetSubText(0, HeightText(heights.HeightAt(mark->GetLocation()), !mark->IsPrec2()));
    }
  }

  CRoadElevDlg dialog_{MainFrame()};
  std::unique_ptr<TDbSymbElevation> pattern_;  // each one placed is a copy of it
  std::optional<TADSGePoint3d> last_;          // where the last one was placed
};

}  // namespace

void TRoadElev() {
  RoadElevationPlacing().Run();
}
