// TDrawAnnot: frames round what a note speaks of, then its text, one note after the other.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/review/cloud_jig.h"
#include "annotate/review/commands.h"
#include "annotate/review/drawn_note_dialog.h"
#include "annotate/review/drawn_note_settings.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/windows/base/crt.h"

namespace {

// Draws review notes one after the other until the user stops. Each DrawnNote collects everything
// in note_: AddFrame drags frames into it until the user has no more, then the dialog supplies the
// text, PlaceText lets the user put it down, and only then is the note added to the drawing. A
// note whose text is cancelled is still added with its frames, but it ends the command.
class DrawnNote {
 public:
  // One note; false: the user wants no more.
  bool Draw() {
    while (AddFrame()) continue;
    // Nothing has been added to the drawing yet, so the note is simply dropped.
    if (frames_ == 0) return false;
    note_.SetArcAngle(0.5);
    note_.SetLayoutRotation(UcsAngleToWcs(0));
    note_.SetCommentKind(1);
    CDrawAnnotateDlg dialog(MainFrame());
    const ModuleResources resources;
    const bool written = dialog.DoModal() == IDOK;
    // Runs after Cancel too. The dialog's window is gone by now, which does no harm, as
    // SaveToEntity reads only members.
    dialog.SaveToEntity(&note_);
    const bool placed = written && PlaceText(dialog);
    // The text stays hidden when it was not written or not placed; the frames remain.
    if (!placed) note_.SetIsShowEdition(0);
    standing_.TakeAway();
    AddNote(note_);
    return placed;
  }

 private:
  // false: the user has no further frame.
  bool AddFrame() {
    TADSGePoint3d start;
    if (!AskForStart(start)) return false;
    const bool circles = g_drawnNote.circles;
    note_.SetIsShowEdition(0);
    note_.SetEndWidth(_wtof(g_drawnNote.lineWidth));
    note_.setLayer(InitLayer(LAY_S_ANNO_DIM, 1));
    // The centre of a circle goes in as WCS, the corner of a rectangle as UCS, just as CircleCloud
    // and RectangleCloud expect them.
    TCloudLineJig jig(&note_, circles ? UcsToWcs(start) : start, g_drawnNote.Arcs(),
                      circles ? kDragCircle : kDragRectangle);
    jig.SetFrameIndex(frames_);
    jig.SetPrompt(circles ? L"\n请指定批注的半径<退出>:" : L"\n点取批注的另一个角点<退出>:");
    if (jig.DoIt() != RTNORM) return false;  // the frame stays as it was dragged last
    // A frame dragged to a single point is taken back and not counted, so the next one reuses its
    // index. The user is asked again either way.
    if (!HasSize(LastFrame()))
      jig.TakeBack();
    else
      frames_++, standing_.Show(note_);
    return true;
  }

  bool AskForStart(TADSGePoint3d& start) {
    bool mayChoose = frames_ == 0;  // the settings are offered before the first frame
    for (;;) {
      const wchar_t* const prompts[] = {L"\n点取批注的一个角点<退出>:", L"\n请指定批注的圆心<退出>:",
                                        L"\n点取批注的一个角点[设置(Q)]<退出>:",
                                        L"\n请指定批注的圆心[设置(Q)]<退出>:"};
      // Keywords hold for one input call only, so they are set again in each round.
      acedInitGet(0, L"Q");
      // The first two prompts are without the offer of settings, the last two with it; circles
      // take the odd ones. A first frame as a circle gives 2 * 1 + 1 = 3.
      const int answer = acedGetPoint(nullptr, prompts[2 * mayChoose + (g_drawnNote.circles != 0)], start);
      if (answer != RTKWORD) return answer == RTNORM;
      const ModuleResources resources;
      if (CAnnotsettingDlg().DoModal() == IDOK) mayChoose = false;
    }
  }

  ZYGePoly2D LastFrame() const {
    ZYGePoly2D outline;
    note_.GetModiPoly(outline);
    TDPtrList<ZYGePoly2D> frames;
    note_.GetPolys(frames);
    // Without a list of frames the single outline is the last one.
    return frames.IsEmpty() ? outline : frames[frames.Length() - 1];
  }

  bool PlaceText(const CDrawAnnotateDlg& dialog) {
    dialog.WriteTitles(note_);
    note_.SetShowCName(g_drawnNote.showAnnotator);
    note_.SetNameText(g_drawnNote.annotator);
    note_.SetShowCTime(g_drawnNote.showTime);
    note_.SetTextColor(0);
    TCloudLineJig jig(&note_, {}, g_drawnNote.Arcs(), kDragText);
    jig.SetPrompt(L"\n放置批注位置<退出>::");
    return jig.DoIt() == RTNORM;
  }

  TDbSymbModi note_;
  StandingNote standing_;
  int frames_ = 0;
};

}  // namespace

void TDrawAnnot() {
  // Ortho mode would hold the drag to one axis, and the opposite corner of a rectangle could not
  // be reached.
  const ScopedVariable ortho(L"ORTHOMODE", 0);
  ReadAnnotatorSettings();
  while (DrawnNote().Draw()) continue;
}
