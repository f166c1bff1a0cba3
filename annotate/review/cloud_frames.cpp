// TCloudLineAdd and TCloudLineDel: more clouds for a review note, and fewer.
#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "annotate/review/cloud_jig.h"
#include "annotate/review/cloud_settings.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

// Adds outlines to a review note and takes them away. Adding picks one note, then repeats: ask for
// a start, let TCloudLineJig drag the shape on a scratch note, and open the picked note for write
// when a usable outline has come back. Deleting tests the outlines of the visible notes against a
// spanned window. A note keeps its main outline apart from its list of further frames, so both
// have to be looked at. The shape chosen here steers the prompts and the drag, and outlasts the
// command.
static int g_frameShape = kDragRectangle;  // CloudDrag, of the next frame

static bool PickNote(TEntitySet& note) {
  const TRBList filter = ReviewNoteFilter();
  for (;;) {
    const int answer = SelectEntity(L"\n请选取需增加云线框的批注<退出>:", note, filter);
    if (answer == RTNORM) return true;
    // RTERROR alone does not say that the pick hit nothing, so PickMissed decides between asking
    // again and giving up.
    if (answer != RTERROR || !PickMissed()) return false;
  }
}

// Keyword Q changes the shape. RTNORM, or why not.
static int AskForStart(TADSGePoint3d& start) {
  static constexpr const wchar_t* prompts[] = {L"\n请指定矩形云线的第一个角点或[切换云线框形状(Q)]<退出>:",
                                               L"\n请指定圆形云线的圆心或[切换云线框形状(Q)]<退出>:",
                                               L"\n指定任意形状云线起点或[切换云线框形状(Q)]<退出>:"};
  for (;;) {
    // acedInitGet holds for one input call, so the keyword must be announced again in each round.
    acedInitGet(0, L"Q");
    const int answer = acedGetPoint(nullptr, prompts[g_frameShape], start);
    if (answer != RTKWORD) return answer;
    // Goes 0, 1, 2 and back to 0, in the order of CloudDrag; kDragText lies beyond the prompts and
    // is not reached.
    g_frameShape = (g_frameShape + 1) % std::size(prompts);
  }
}

// Drags a frame; the caller's note lends its look. RTNORM, or why there is none.
static int DragFrame(const TDbSymbModi& note, const TADSGePoint3d& start, ZYGePoly2D& frame) {
  static constexpr const wchar_t* prompts[] = {L"\n请指定另一个角点<退出>:", L"\n请指定圆形云线的半径<退出>:",
                                               L"\n沿云线路径引导十字光标..."};
  // The jig changes this scratch note, so the picked one can stay open for read and is untouched
  // after a cancel.
  TDbSymbModi shown;
  shown.SetPScale(note.GetPScale());
  shown.SetEndWidth(note.GetEndWidth());
  shown.SetIsShowEdition(0);
  // The picked point is in UCS. A rectangle keeps it so, since its sides follow the user's axes;
  // circle and path are built in WCS.
  TCloudLineJig jig(&shown, g_frameShape == kDragRectangle ? start : UcsToWcs(start),
                    CloudNoteSettings().Arcs(note.GetPScale()), g_frameShape);
  jig.SetPrompt(prompts[g_frameShape]);
  const int answer = jig.DoIt();
  shown.GetModiPoly(frame);
  return answer;
}

void TCloudLineAdd() {
  TEntitySet picked;
  if (!PickNote(picked)) return;
  TADSGePoint3d start;
  while (AskForStart(start) == RTNORM) {
    const ObjectGuard<TDbSymbModi> note(picked.Id(), AcDb::kForRead);
    ZYGePoly2D frame;
    if (!note) return;
    if (DragFrame(*note, start, frame) != RTNORM) return;
    // An outline without size, or a note that cannot be written, leads back to the next start
    // point and does not end the command.
    if (!HasSize(frame) || note->upgradeOpen() != Acad::eOk) continue;
    if (note->GetArcAngle() <= 0) frame.Reverse();  // that of a mirrored note
    note->AddPoly(frame);
  }
}

namespace {

// A window that the user spanned; frames count as he sees them.
class FrameWindow {
 public:
  FrameWindow(const TADSGePoint3d& corner, const TADSGePoint3d& opposite)
      : window_(ZYGeRectAngle(corner, opposite).AsPoly2D()) {}
  bool Catches(ZYGePoly2D frame) const {
    for (TADSGePoint3d& node : frame) node = WcsToUcs(node);
    // Two corners of the extents decide. A frame from (0,0) to (10,10) is caught by a window from
    // (8,8) to (12,12), but not by one from (4,4) to (6,6).
    TADSGePoint3d low, high;
    return frame.GetExtend(low, high) == RTNORM &&
           (GetPtPolyRelation(low, window_) != kOff || GetPtPolyRelation(high, window_) != kOff);
  }

 private:
  ZYGePoly2D window_;
};

}  // namespace

// Takes the caught frames out of a note; one without any goes itself. false: it has a text, which must not
// lose all its clouds.
static bool RemoveFrames(TDbSymbModi& note, const FrameWindow& window) {
  ZYGePoly2D main;
  note.GetModiPoly(main);
  if (main.Length() == 0) return true;
  TDPtrList<ZYGePoly2D> frames;
  note.GetPolys(frames);
  std::vector<int> caught;
  for (int i = 0; i < frames.Length(); i++)
    if (window.Catches(frames[i])) caught.push_back(i);
  const bool mainCaught = window.Catches(main);
  if (mainCaught && static_cast<int>(caught.size()) == frames.Length()) {
    if (!note.GetEditionText().IsEmpty() || (note.GetIsShowEdition() && note.HasFields())) return false;
    if (note.upgradeOpen() == Acad::eOk) note.erase();
    return true;
  }
  if (!mainCaught && caught.empty()) return true;
  if (note.upgradeOpen() != Acad::eOk) return true;
  // From the highest index down, as a removal shifts those behind it: with 1 and 3 caught,
  // removing 1 first would leave frame 3 at index 2.
  for (auto index = caught.rbegin(); index != caught.rend(); ++index) note.RemovePoly(*index);
  if (!mainCaught) return true;
  // The main outline went but some frame is left, as the case of all caught has returned above.
  // The first one left becomes the main outline and leaves the list, or it would be there twice.
  note.GetPolys(frames);
  note.SetModiPoly(frames[0]);
  note.RemovePoly(0);
  return true;
}

void TCloudLineDel() {
  TADSGePoint3d corner, opposite;
  while (acedGetPoint(nullptr, L"\n请选取要删除的云线框<退出>:", corner) == RTNORM &&
         VekExport2::GetCornerPoint(corner, opposite) == RTNORM) {
    const FrameWindow window(corner, opposite);
    TPickEntSet notes;
    // The window is not part of this selection; RemoveFrames tests the frames of each note found.
    notes.Get(L"A", {}, {}, ReviewNoteFilter());
    bool refused = false;
    for (const TEntitySet found : notes) {
      const ObjectGuard<TDbSymbModi> note(found.Id(), AcDb::kForRead);
      const bool isSeen = note && note->visibility() == AcDb::kVisible;
      if (isSeen && !RemoveFrames(*note, window)) refused = true;
    }
    if (refused) acutPrintf(L"\n云线框不能全部删除，请重新选择！");
  }
}
