// TSingleAxis: axes one after another, straight or round. A dialog beside it chooses which.
#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/axis/lines/commands.h"
#include "annotate/axis/lines/single_axis_dialog.h"
#include "annotate/axis/lines/single_axis_jig.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/picks.h"

namespace {

// A point, or one of the keywords as its capital letter. WCS; base null: none.
int AskPoint(const wchar_t* prompt, const TADSGePoint3d* base, TADSGePoint3d& point,
             const wchar_t* keywords = L"", wchar_t* letter = nullptr) {
  // The prompt works in UCS, so the base is converted before it and the answer after it. Without a
  // base there is no rubber band.
  const TADSGePoint3d from = base ? WcsToUcs(*base) : TADSGePoint3d();
  acedInitGet(0, keywords);
  const int result = acedGetPoint(base ? static_cast<const double*>(from) : nullptr, prompt, point);
  // A caller that offers keywords must pass letter too.
  if (result == RTKWORD) *letter = TypedLetter();
  point = UcsToWcs(point);
  return result;
}

// The end of an arc whose start and centre are known: its direction, or by keyword its angle or chord.
int DragAround(TSingleAxisJig& jig) {
  jig.mode = TSingleAxisJig::kCentre;
  jig.SetKeyword(L"A L");
  jig.SetPrompt(L"\n指定圆弧的端点(按住 Ctrl 键以切换方向)或 [角度(A)/弦长(L)]:");
  int keyword = 0;
  const int result = jig.DoIt(&keyword);
  if (result != RTKWORD) return result;
  jig.SetKeyword(L"");
  // The keyword is its place in "A L": 0 is the angle, 1 the chord.
  jig.mode = keyword == 1 ? TSingleAxisJig::kChord : TSingleAxisJig::kAngle;
  jig.SetPrompt(keyword == 1 ? L"\n指定弦长(按住 Ctrl 键以切换方向):"
                             : L"\n指定夹角(按住 Ctrl 键以切换方向):");
  return jig.DoIt();
}

// Start and second point, start and centre in either order, or start and end are asked first; the
// jig then drags what is still open. RTNORM comes back from the jig alone, never from a plain
// prompt, so the caller may rely on a finished shape.
int DragArc(TSingleAxisJig& jig) {
  wchar_t letter = 0;
  int result = AskPoint(L"\n指定圆弧的起点或[圆心(C)]:", nullptr, jig.start, L"C", &letter);
  if (result == RTKWORD) {
    if (AskPoint(L"\n指定圆弧的圆心:", nullptr, jig.centre) != RTNORM ||
        AskPoint(L"\n指定圆弧的起点:", &jig.centre, jig.start) != RTNORM)
      return RTERROR;
    return DragAround(jig);
  }
  if (result != RTNORM) return result;
  result = AskPoint(L"\n指定圆弧的第二个点或 [圆心(C)/端点(E)]:", &jig.start, jig.second, L"C E", &letter);
  if (result == RTNORM) {
    jig.SetPrompt(L"\n指定圆弧的端点:");
    return jig.DoIt();
  }
  if (result != RTKWORD) return result;
  if (letter == L'C')
    return AskPoint(L"\n指定圆弧的圆心:", &jig.start, jig.centre) == RTNORM ? DragAround(jig) : RTERROR;
  if (AskPoint(L"\n指定圆弧的端点:", &jig.start, jig.end) != RTNORM) return RTERROR;
  // Set before the drag: the jig's default mode would look for a second point, which was not given
  // here.
  jig.mode = TSingleAxisJig::kStartAndEnd;
  jig.SetPrompt(L"\n指定圆弧的中心点(按住 Ctrl 键以切换方向):");
  return jig.DoIt();
}

bool DrawArc(CDrawSingleAxis& dialog) {
  TSingleAxisJig jig;
  if (DragArc(jig) != RTNORM) return false;
  // DoIt gives RTNORM only once there is a shape, so the optional holds one here.
  const auto arc = Lengthened(*jig.GetShape(), dialog.GetOverDist());
  AddAxis(std::make_unique<AcDbArc>(arc.centre, arc.radius, arc.start, arc.start + arc.sweep),
          dialog.GetAxisLayer());
  return true;
}

bool DrawLine(CDrawSingleAxis& dialog) {
  TADSGePoint3d start, end;
  if (AskPoint(L"\n指定轴线起点:", nullptr, start) != RTNORM ||
      AskPoint(L"\n指定轴线终点:", &start, end) != RTNORM)
    return false;
  // With 1000 beyond, points at x = 0 and x = 3000 give a line from -1000 to 4000.
  const AcGeVector3d over = AcGeVector3d(end - start).normal() * dialog.GetOverDist();
  AddAxis(std::make_unique<AcDbLine>(start - over, end + over), dialog.GetAxisLayer());
  return true;
}

}  // namespace

void TSingleAxis() {
  CDrawSingleAxis dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 1162)) return;
  // A round that draws nothing ends the command unless the dialog has an event. Then the next
  // round asks IsArc again, so a changed type takes effect at once. Closed is tested before
  // anything is drawn.
  while (dialog.Take() != PromptDialog::Event::Closed &&
         ((dialog.IsArc() ? DrawArc(dialog) : DrawLine(dialog)) || dialog.HasEvent()))
    continue;
  dialog.SaveAndClose();
}
