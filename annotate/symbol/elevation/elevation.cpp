// TElev, TMElev and TZElev: height marks that take their value from where they stand.
#include <memory>
#include <utility>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/elevation/commands.h"
#include "annotate/symbol/elevation/elevation_dialog.h"
#include "annotate/symbol/elevation/elevation_jig.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/styles.h"

// In no drawing yet; its frame is that of the UCS.
static std::unique_ptr<TDbSymbElevation> NewMark() {
  auto mark = std::make_unique<TDbSymbElevation>();
  mark->SetTextStyleId(InitTextStyle(kTextNote));
  mark->SetLayoutRotation(UcsAngleToWcs(0));
  mark->SetTextLayerId(InitLayer(mark->GetDefaultLayer(), 1));
  return mark;
}

// The mark; null: none was picked, and nothing changes.
static AcDbObjectId AskForReference(ElevationReference& reference) {
  TEntitySet mark;
  // A keyword or Enter is no mark either, hence the null id for everything but a pick.
  const int answer = PickReference(L"\n点取参考标高<退出>: ", reference, mark);
  return answer == RTNORM ? mark.Id() : AcDbObjectId();
}

// The reference is the nearest mark unless the user picks one. Place WCS.
static bool AskForPlace(ElevationReference& reference, TADSGePoint3d& place) {
  for (;;) {
    acedInitGet(0, L"R");
    const TADSGePoint3d base = WcsToUcs(reference.location);
    // The rubber band starts from a picked mark. Without one there is nothing to measure from yet,
    // and the point is asked for freely.
    const int answer = acedGetPoint(reference.isMark ? static_cast<const double*>(base) : nullptr,
                                    L"\n请点取标高点或 [参考标高(R)]<退出>:", place);
    if (answer == RTNORM) {
      place = UcsToWcs(place);
      // Only now is the place known from which the nearest mark can be told. A reference that the
      // user picked is kept.
      if (!reference.isMark) reference = FloorMarks().NearestTo(place);
    }
    // The keyword asks again after the reference was picked; a point ends with true, and Enter or
    // Esc with false.
    if (answer != RTKWORD) return answer == RTNORM;
    AskForReference(reference);
  }
}

// The direction, and on the way the ends of base line and leader. false: the user gave up.
static bool AskForShape(TDbSymbElevation& mark) {
  // The jig works on the mark itself, so what was dragged is in it without being copied back.
  TElevEdJig jig(&mark);
  for (;;) {
    // Read before the switch, since the code below needs to know what it was.
    const bool baseLine = mark.HasBaseLine(), leader = mark.HasLeader();
    acutPrintf(L"\n标高设置：基线%s; 引线%s", baseLine ? L"开" : L"关", leader ? L"开" : L"关");
    jig.m_nMode = TElevEdJig::kDirection;
    jig.SetPrompt(L"\n请点取标高方向或 [基线(B)/引线(L)]<当前>:");
    jig.SetKeyword(L"B L");
    int keyword = 0;
    const int answer = jig.DoIt(&keyword);
    if (answer != RTKWORD) return answer == RTNORM || answer == RTNONE;
    // Keywords are numbered as they stand in SetKeyword: 0 is the base line, 1 the leader.
    if (keyword == 0)
      mark.SetBaseLine(!baseLine);
    else
      mark.SetLeader(!leader);
    // Switched off, there is no end to ask for. Switched on, the end is dragged first, and then
    // the direction is asked for again with the line showing.
    if (keyword == 0 ? baseLine : leader) continue;
    jig.m_nMode = keyword == 0 ? TElevEdJig::kBaseLineEnd : TElevEdJig::kLeaderEnd;
    jig.SetPrompt(keyword == 0 ? L"\n点取基线位置<退出>:" : L"\n点取引线位置<退出>:");
    jig.SetKeyword(L"");
    if (jig.DoIt() != RTNORM) return false;
  }
}

void TElev() {
  ElevationReference reference;
  TADSGePoint3d place;
  if (!AskForPlace(reference, place)) return;
  auto mark = NewMark();
  GiveLook(g_elevation, *mark);
  mark->SetLocation(place);
  // Measured before the dialog opens, so that it starts with the height of the place.
  mark->SetText(MeasuredText(reference.HeightAt(place)));
  const ModuleResources resources;
  if (CElevDlg(mark.get()).DoModal() != IDOK || !AskForShape(*mark)) return;
  // Kept for the next mark only when the whole command went through; giving up on the way leaves
  // the settings of both lines as they were.
  g_elevation.baseLine = mark->HasBaseLine();
  g_elevation.leader = mark->HasLeader();
  AddToSpaceOnDefaultLayer(std::move(mark));
}

namespace {

// Marks one after the other, the dialog beside them.
class ElevationPlacing {
 public:
  ElevationPlacing() : dialog_(MainFrame()) {}
  // The dialog stands beside the prompts and is not closed by an answer of its own, so its window
  // is taken down here, however the placing ended.
  ~ElevationPlacing() { dialog_.DestroyWindow(); }

  void Run(bool sitePlan) {
    // Without a text style no mark could be written, so the dialog does not even open.
    if (InitTextStyle(kTextNote).isNull()) return;
    if (sitePlan) dialog_.SetSitePlanOnly(1);
    if (!OpenBesidePrompts(dialog_, 1043)) return;
    while (PlaceFirst() && PlaceFurther()) continue;
  }

 private:
  // Keywords beside the one of the dialog are answers too.
  int Drag(TElevEdJig::Mode mode, const wchar_t* prompt, const wchar_t* keywords = L"`") {
    jig_.m_nMode = mode;
    jig_.SetPrompt(prompt);
    jig_.SetKeyword(keywords);
    for (;;) {
      int keyword = 0;
      const int answer = jig_.DoIt(&keyword);
      // Closing the dialog ends the command, whatever the jig has answered.
      if (!dialog_.IsOpen()) return RTCAN;
      if (answer != RTKWORD || keyword > 0) return answer;
      // Keyword 0 comes from the dialog: the text height is picked in the drawing, the mark takes
      // it on, and the same prompt goes on. Other keywords are left to the caller.
      dialog_.PickTextHeight();
      dialog_.ApplyStyleToElevation();
    }
  }

  bool PlaceFirst() {
    dialog_.SetElevation(mark_.get());
    // A new first mark forgets the reference of the series before; until one is picked, the jig
    // has the marks of the drawing to choose from.
    jig_.m_reference = {};
    jig_.m_references.emplace();
    for (;;) {
      const int answer = Drag(TElevEdJig::kLocation, L"\n请点取标高点或 [参考标高(R)]<退出>:", L"` R");
      if (answer == RTNORM) break;
      if (answer != RTKWORD) return false;
      const ObjectGuard<TDbSymbElevation> reference(AskForReference(jig_.m_reference), AcDb::kForRead);
      if (!reference) continue;
      dialog_.CountFrom(*reference);
      // A picked reference replaces the choice among the marks. Dragging then starts from its
      // place.
      jig_.m_references.reset();
      mark_->SetLocation(jig_.m_reference.location);
    }
    jig_.m_references.reset();
    // The order matters: the lines are drawn to the side that was just chosen, and the mark is
    // added last. Giving up in one step leaves out those after it and ends the command.
    return AskForDirection() && AskForLines() && Add();
  }

  bool AskForDirection() {
    dialog_.SetStage(CElevDlg::Stage::kDirection);
    // The dialog may have the keyboard, and the prompts need it back.
    DrawingView()->SetFocus();
    return Drag(TElevEdJig::kDirection, L"\n请点取标高方向<退出>:") == RTNORM;
  }

  bool AskForLines() {
    dialog_.SetStage(CElevDlg::Stage::kLines);
    if (g_elevation.baseLine && Drag(TElevEdJig::kBaseLineEnd, L"\n点取基线位置<退出>:") != RTNORM)
      return false;
    if (g_elevation.leader && Drag(TElevEdJig::kLeaderEnd, L"\n点取引线位置<退出>:") != RTNORM) return false;
    dialog_.SetStage(CElevDlg::Stage::kPlace);
    // The marks that follow have lines of the same length.
    g_elevation.baseLength = mark_->GetBaseLen(kPaper);
    // Kept in paper size, so that the length on the sheet is what the next marks share.
    g_elevation.leaderLength = mark_->GetLeaderLen(kPaper);
    return true;
  }

  bool Add() {
    dialog_.ApplyTextToElevation();
    dialog_.ApplyStyleToElevation();
    dialog_.SaveMultiFloorText();
    // A copy goes into the drawing while the mark stays behind for the next one; a null id means
    // that nothing was added, which ends the series.
    return !AddToSpaceOnDefaultLayer(CopyOf(*mark_)).isNull();
  }

  // Each mark goes on from the last one. true: the user wants a new first one.
  bool PlaceFurther() {
    for (;;) {
      // The mark still has the place and text of the last one, so the next counts from there: from
      // 3.000, a point 3000 mm higher gives 6.000.
      jig_.m_reference = ElevationReference(*mark_);
      const int answer = Drag(TElevEdJig::kLocation, L"\n下一点或 [第一点(F)]<退出>:", L"` F");
      if (answer == RTKWORD) return true;
      if (answer != RTNORM || !Add()) return false;
    }
  }

  CElevDlg dialog_;
  std::unique_ptr<TDbSymbElevation> mark_ = NewMark();  // each one placed is a copy of it
  // Declared last, as it holds pointers to the mark and the dialog, which have to be there before
  // it and go after it.
  TElevEdJig jig_{mark_.get(), &dialog_};
};

}  // namespace

void TMElev() {
  ElevationPlacing().Run(false);
}
void TZElev() {
  const ScopedIntOverride tab(g_elevation.sitePlan, 1);  // heights of floors go on as they were
  ElevationPlacing().Run(true);
}

int EditSymbElevation(AcDbObjectId id) {
  // The dialog writes into the settings for new marks; editing one mark must not change them, so
  // they are put back on return.
  const ScopedOverride forNewMarks(g_elevation);
  const ObjectGuard<TDbSymbElevation> mark(id, AcDb::kForRead);
  if (!mark) return RTNORM;
  const bool isPlain = !(mark->m_nStyle & TDbSymbElevation::kFilledTriangle) && !mark->IsDote() &&
                       !mark->IsHollowTriangle() && !mark->HasBaseLine() && !mark->HasLeader();
  // Marks with several floors and nothing else to set go to a command of their own, if it is
  // loaded and could be posted. Otherwise the dialog below takes them.
  if (mark->GetText().Find(L'$') > 0 && isPlain && CommandStack()->Find(L"ZYMulitElev") &&
      PostSymbolEditCommand(id, L"ZYMulitElev\n") > 0)
    return 1;
  const ModuleResources resources;
  // The dialog opens on the tab that fits the mark: for the site when it is no height of a
  // building.
  const ScopedIntOverride tab(g_elevation.sitePlan, !mark->IsArchElev());
  CElevDlg(mark.Get()).DoModal();
  return RTNORM;
}
