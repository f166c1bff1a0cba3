// TDimArea: notes with the size of areas, one after the other.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/symbol/area/area_dialog.h"
#include "annotate/symbol/area/commands.h"
#include "annotate/symbol/area/measured_area.h"
#include "annotate/symbol/leader/fixed_angle.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// The note runs from the area to the pointer. Label and decimals follow the dialog.
class CJigAreaLeader : public TSymbEdJig {
 public:
  // Keeps references, so the note, the area and the settings have to outlive the drag.
  CJigAreaLeader(TDbSymbMultiLeader& note, const MeasuredArea& area, const AreaSettings& settings)
      : note_(note), area_(area), settings_(settings) {
    // Gives the first update a defined point before the pointer has moved.
    m_ptCurrent = area.leaderStart;
  }

  int DoIt(int* keyword = nullptr) override {
    // Object snaps would pull the note's end to nearby geometry; the setting returns when the drag
    // ends.
    const ScopedVariable osmode(L"OSMODE", 0);
    return TSymbEdJig::DoIt(keyword);
  }

  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d acquired = point;
    const auto status = acquirePoint(acquired, area_.leaderStart);
    point = acquired;
    return status;
  }

  bool update() override {
    const CString size = RoundedText(area_.squareMetres, settings_.decimals);
    note_.SetText1(settings_.label + L" " + size + L"m^U2^U");
    note_.SetLeaderPoint(m_ptCurrent);
    // Left and right are judged in the user's coordinate system, which may be turned against the
    // world.
    const bool toTheRight = RunsToTheRight(WcsToUcs(area_.leaderStart), WcsToUcs(m_ptCurrent));
    // The line under the text is one text height longer than its default, and its sign gives the
    // side: a default of 20 with height 3.5 makes 23.5 to the right or -23.5 to the left.
    const double length = note_.GetDefaultTextBaseLen(kPaper) + note_.GetTextHeight();
    note_.SetTextBaseLen(toTheRight ? length : -length, kPaper);
    return true;
  }

  AcDbEntity* entity() const override { return &note_; }

 private:
  TDbSymbMultiLeader& note_;
  const MeasuredArea& area_;
  const AreaSettings& settings_;
};

class AreaLabelling {
 public:
  void Run() {
    if (!OpenBesidePrompts(dialog_, 6289)) return;
    for (;;) {
      // Cleared before each prompt, so a flag found set afterwards was raised during this round.
      dialog_.restart.Clear();
      // The mode is read anew each round, so a switch in the dialog takes effect at the next
      // prompt.
      const auto area = dialog_.Settings().byPoint ? AskForPoint() : AskForEntity();
      const bool goesOn = area && PlaceNote(*area);
      // An ended prompt or drag normally ends the command. If the dialog raised restart meanwhile,
      // the loop asks again instead.
      if (!goesOn && !dialog_.restart.IsSet()) break;
    }
    dialog_.DestroyWindow();
  }

 private:
  static std::optional<MeasuredArea> AskForEntity() {
    // A pick inside blocks has to let the block references through as well; MatchBase(closed)
    // below then tests what was picked.
    const TRBList closed(RTDXF0, L"LWPOLYLINE,POLYLINE,HATCH,CIRCLE"),
        closedOrBlocks(RTDXF0, WithReferences(L"LWPOLYLINE,POLYLINE,HATCH,CIRCLE"));
    for (;;) {
      TEntitySet picked;
      AcGeMatrix3d toWorld;
      TADSGePoint3d point;
      const wchar_t* const prompt = L"\n请选择需标注面积的填充、多段线<退出>:";
      // A plain pick leaves toWorld as the identity it was constructed with.
      const int answer = g_nRefState
                             ? SelectNestedEntity(prompt, picked, toWorld, point, true, closedOrBlocks)
                             : SelectEntity(prompt, picked, point, closed);
      // RTERROR stands for a missed pick as well as for Enter. Enter ends the prompt, while a miss
      // falls through to the message and another try.
      if (answer == RTERROR && PickEndedByEnter()) return std::nullopt;
      if (answer != RTNORM && answer != RTERROR) return std::nullopt;
      if (answer == RTNORM && picked.MatchBase(closed))
        if (auto area = MeasureEntity(picked, toWorld, UcsToWcs(point))) return area;
      acutPrintf(L"\n选择无效，请重新选择！");
    }
  }

  // Asks until a point lies in a region that can be measured. The layer filter is read after each
  // pick, so changes in the dialog count at once.
  std::optional<MeasuredArea> AskForPoint() const {
    for (;;) {
      TADSGePoint3d point;
      const ScopedVariable osmode(L"OSMODE", 0);
      if (acedGetPoint(nullptr, L"\n请拾取标注区域内部点<退出>:", point) != RTNORM) return std::nullopt;
      if (auto area = MeasureRegion(UcsToWcs(point), dialog_.LayerFilter())) return area;
      acutPrintf(L"\n无法确定闭合的边界，请重新拾取！");
    }
  }

  // false: the drag was given up.
  bool PlaceNote(const MeasuredArea& area) const {
    // Owned here during the drag, so giving up deletes the note.
    auto note = std::make_unique<TDbSymbMultiLeader>();
    note->SetLayoutRotation(UcsAngleToWcs(0));
    note->SetTextStyleId(InitTextStyle(kTextNote));
    note->SetTextLayerId(InitLayer(note->GetDefaultLayer(), 1));
    note->SetArrow(TDbSymbMultiLeader::kNone);
    // The option's values are one lower than those SetTextAlign takes.
    note->SetTextAlign(g_nMultiLeaderTextAlign + 1);
    TADSGePointList start;
    start.Append(area.leaderStart);
    note->SetLeaderVertexes(start, 1);
    // Both ends start at the same point; the drag moves only this one.
    note->SetLeaderPoint(area.leaderStart);
    CJigAreaLeader jig(*note, area, dialog_.Settings());
    jig.SetPrompt(L"\n请点取标注位置<退出>:");
    jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
    if (jig.DoIt() != RTNORM) return false;
    // Ownership passes on only after the drag has succeeded, when the jig no longer needs the
    // note.
    AddToSpaceOnDefaultLayer(std::move(note));
    return true;
  }

  CDlgDimArea dialog_{MainFrame()};
};

}  // namespace

// Drops objects selected beforehand, so the command starts with its own prompts.
void TDimArea() {
  DocGetPickFirst().Free();
  AreaLabelling().Run();
}
