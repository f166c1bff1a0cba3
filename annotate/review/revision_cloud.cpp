// TRevCloud: clouds round what was changed, and a note beside them, with the dialog of both open.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/review/cloud_dialog.h"
#include "annotate/review/cloud_jig.h"
#include "annotate/review/cloud_settings.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Runs the command as nested loops: Run makes one note after another, DrawNote gathers the clouds
// of one note, and FinishNote writes its text and has it placed. The dialog stays open beside the
// prompts; an option chosen there cancels the waiting prompt and sets dialog_.restart, which tells
// such a cancel from one by the user. Finished clouds are held in note_, counted by clouds_ and
// shown through standing_ until the note itself is added. The settings in g_cloud are read again
// for each cloud.
static double g_lastRadius = 0;  // du; offered for the next circle

namespace {

enum class Next { kNote, kEnd };

class RevisionCloud {
 public:
  RevisionCloud() : dialog_(MainFrame()) {}
  ~RevisionCloud() { dialog_.DestroyWindow(); }
  RevisionCloud(const RevisionCloud&) = delete;

  void Run() {
    for (const int kind : {kTextReview, kTextReview1}) InitTextStyle(kind);
    if (!OpenBesidePrompts(dialog_, 1083)) return;
    while (DrawNote() == Next::kNote) continue;
  }

 private:
  enum Drawn {
    kCloud,
    kAgain,    // nothing that could be seen was drawn
    kNoStart,  // the user did not begin a cloud
    kGivenUp,  // he left it half drawn
  };

  // An option that the user chooses cancels what waits; the cloud is then begun anew.
  Next DrawNote() {
    note_ = std::make_unique<TDbSymbModi>();
    // A new object for each note, so that taking away what stands for this note does not touch
    // those finished before.
    standing_ = StandingNote();
    clouds_ = 0;
    for (;;) {
      // Must be cleared before each prompt; a mark left from an earlier option would make a later
      // Esc look like a restart.
      dialog_.restart.Clear();
      dialog_.SaveNoteHistory();
      SetReviewNoteLayer(*note_, CloudNoteSettings().SpecialtyLayer());
      const int shape = g_cloud.shape;
      const Drawn drawn = shape == kObjectCloud ? ConvertObjects() : DrawCloud(shape);
      // Objects are all converted in one selection, so their note is finished after one pass even
      // if it may have several clouds.
      const bool goesOn = g_cloud.oneForSeveral && shape != kObjectCloud;
      if (drawn == kCloud && !goesOn) return FinishNote();
      if (drawn == kCloud || drawn == kAgain) continue;
      // Declining to begin a further cloud completes the note; with no cloud yet it ends the
      // command, unless an option was chosen.
      if (drawn == kNoStart && clouds_ > 0) return FinishNote();
      // Esc in the middle of a drag ends here without AddNote: the clouds finished before stay as
      // standing_ has shown them, without text.
      if (!dialog_.restart.IsSet()) return Next::kEnd;
    }
  }

  Drawn DrawCloud(int shape) {
    const ScopedVariable ortho(L"ORTHOMODE", 0);
    static constexpr const wchar_t* prompts[] = {L"\n请指定圆形云线的圆心<退出>:",
                                                 L"\n请指定第一个角点<退出>:", L"\n指定起点 <退出>:"};
    TADSGePoint3d start;
    if (acedGetPoint(nullptr, prompts[shape], start) != RTNORM) return kNoStart;
    if (shape == kPathCloud) acutPrintf(L"\n沿云线路径引导十字光标...");
    const ArcLengths arcs = Prepare();
    const int mode = shape == kCircleCloud      ? kDragCircle
                     : shape == kRectangleCloud ? kDragRectangle
                                                : kDragPath;
    // The corner of a rectangle is passed as picked, in the user coordinate system; a centre or a
    // path start is passed in world coordinates.
    const TADSGePoint3d from = shape == kRectangleCloud ? start : UcsToWcs(start);
    TCloudLineJig jig(note_.get(), from, arcs, mode);
    jig.SetFrameIndex(clouds_);
    jig.SetPrompt(shape == kCircleCloud      ? RadiusPrompt()
                  : shape == kRectangleCloud ? CString(L"\n请指定另一个角点<退出>:")
                                             : CString());
    jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
    const int answer = jig.DoIt();
    // Read before TakeBack, while the note still carries the dragged outline; TakeCloud enters it
    // again as a finished one.
    ZYGePoly2D outline = Outline();
    // Enter takes the radius offered in the prompt: after a circle of 2000, a centre and Enter
    // give another of 2000. Without an earlier radius Enter gives the cloud up.
    if (answer == RTNONE && shape == kCircleCloud && g_lastRadius > 0)
      outline = CircleCloud(from, g_lastRadius, arcs);
    else if (answer != RTNORM)
      return jig.TakeBack(), kGivenUp;
    jig.TakeBack();
    // Two equal points give such an outline. It is refused before the radius is stored, so a
    // circle without size does not replace the last good radius.
    if (!HasSize(outline)) return kAgain;
    if (answer == RTNORM && shape == kCircleCloud) g_lastRadius = jig.GetRadius();
    if (shape == kPathCloud) acutPrintf(L"\n修订云线完成");
    TakeCloud(outline);
    return kCloud;
  }

  static CString RadiusPrompt() {
    if (g_lastRadius <= 0) return L"\n请指定圆形云线的半径<退出>:";
    return Formatted(
        DocGetCurMeterUnitDraw() ? L"\n请指定圆形云线的半径<%.3f>:" : L"\n请指定圆形云线的半径<%.0f>:",
        g_lastRadius);
  }

  // The outline that was dragged last.
  ZYGePoly2D Outline() const {
    ZYGePoly2D outline;
    // The first cloud is the main outline of the note and further ones are its frames, so the
    // frame index is one behind: with two finished, the third is frames[1].
    if (clouds_ == 0) {
      note_->GetModiPoly(outline);
      return outline;
    }
    TDPtrList<ZYGePoly2D> frames;
    note_->GetPolys(frames);
    // An empty outline is returned if the frame is not there.
    return clouds_ <= frames.Length() ? frames[clouds_ - 1] : outline;
  }

  // Once the user has begun: until then he may change the settings.
  ArcLengths Prepare() {
    const CloudNoteSettings settings;
    // No text is shown while the clouds are drawn; WriteNote fills it in later.
    note_->SetIsShowEdition(0);
    note_->SetEndWidth(settings.EndWidth());
    note_->SetArcAngle(0.5);
    note_->SetLayoutRotation(UcsAngleToWcs(0));
    note_->SetTextColor(g_nSymbTextColor);
    return settings.Arcs();
  }

  void TakeCloud(const ZYGePoly2D& outline) {
    if (clouds_++ == 0)
      note_->SetModiPoly(outline);
    else
      note_->AddPoly(outline);
    standing_.Show(*note_);
  }

  // Closed polylines and circles become clouds and go.
  Drawn ConvertObjects() {
    static constexpr wchar_t prompt[] = L"\n请选择要转换为云线的闭合对象<退出>:";
    const TRBList filter(0, L"POLYLINE,LWPOLYLINE,CIRCLE");
    TPickEntSet chosen;
    TEntitySet one;
    const int answer =
        g_cloud.oneForSeveral ? SelectEntities(prompt, chosen, filter) : one.FilterSelect(prompt, filter);
    if (one) chosen.Add(one);
    // A pick that hit nothing asks again; other failures count as not having begun.
    if (answer != RTNORM) return answer == RTERROR && PickMissed() ? kAgain : kNoStart;
    const ArcLengths arcs = Prepare();
    for (TEntitySet object : chosen) {
      ZYGePoly2D path(object);
      // Five nodes 0,0 3000,0 3000,3000 0,3000 0,0 become four and closed. Three nodes, two arcs
      // there and back, are the least that passes.
      if (const int last = path.Length() - 1; last > 1 && path[last] == path[0]) {
        path.RemoveNode(last);  // it ends where it began
        path.SetClosed(1);
      }
      if (!path.IsClosed()) {
        acutPrintf(L"无法将此对象转换为修订云线，请重新选择闭合对象！");
        continue;
      }
      const ZYGePoly2D outline = BuildCloudOutline(path, arcs);
      if (!HasSize(outline)) continue;
      // Erased after its cloud is known to have a size; an object that is refused stays in the
      // drawing.
      object.Erase();
      if (clouds_ == 0) note_->SetModiPoly(outline);
      note_->AddPoly(outline);
      clouds_++;
    }
    if (clouds_ == 0) return kAgain;
    standing_.Show(*note_);
    return kCloud;
  }

  Next FinishNote() {
    WriteNote();
    if (!g_cloud.showNote) {
      AddWithoutText();
      // When one note takes several clouds, Enter at the start prompt ends the command, but an
      // option chosen there goes on with a new note.
      return !g_cloud.oneForSeveral || dialog_.restart.IsSet() ? Next::kNote : Next::kEnd;
    }
    TCloudLineJig jig(note_.get(), {}, CloudNoteSettings().Arcs(), kDragText);
    jig.SetPrompt(L"\n请指定文字标注的位置<取消>:");
    for (;;) {
      dialog_.restart.Clear();
      if (jig.DoIt() == RTNORM) {
        WriteNote();  // what was typed meanwhile
        standing_.TakeAway();
        AddNote(*note_);
        return Next::kNote;
      }
      if (!dialog_.restart.IsSet()) break;
      // The chosen option goes into the note before the next drag, so the text that is moved shows
      // it.
      WriteNote();
    }
    AddWithoutText();
    return Next::kEnd;
  }

  void AddWithoutText() {
    note_->SetIsShowEdition(0);
    // The text position is set although the text is hidden, so that it has a sensible place when
    // it is shown later.
    note_->SetEditLocal(note_->GetDefaultTextLocation());
    // What stands for the note goes before the note itself is added; otherwise it would be in the
    // drawing twice.
    standing_.TakeAway();
    AddNote(*note_);
  }

  void WriteNote() {
    const CloudNoteSettings settings;
    dialog_.TakeFields();
    dialog_.WriteTo(*note_);
    note_->SetTimeTitle(settings.timeTitle);
    note_->SetTimeText(settings.DateStamp());
    note_->SetShowCTime(settings.showDate);
    note_->SetNameTitle(settings.nameTitle);
    note_->SetNameText(settings.Annotator());
    note_->SetShowCName(settings.showAnnotator);
    note_->SetEditionTitle(settings.editionTitle);
    note_->SetSubTitle(settings.specialtyTitle);
    note_->SetSubjectText(settings.Specialty());
    note_->SetShowCSub(settings.showSpecialty);
    note_->SetCommentOneLine(settings.oneLine);
    // BuildCloudNoteText is given the note, so the fields above have to be set first; the width it
    // returns is in paper units.
    note_->SetPageWidth(BuildCloudNoteText(*note_), kPaper);
    SetReviewNoteLayer(*note_, settings.SpecialtyLayer());
  }

  // Object snaps are off for the whole run. As the first member it is restored last, also when Run
  // returns early.
  const ScopedVariable snaps_{L"OSMODE", 0};
  CCloudLineDlg dialog_;
  std::unique_ptr<TDbSymbModi> note_;
  StandingNote standing_;
  int clouds_ = 0;  // finished ones of the note
};

}  // namespace

void TRevCloud() {
  RevisionCloud().Run();
}
