// The browser finds notes on the plan, and takes over those that the user frames there.
#include <algorithm>

#include "annotate/frame/selection.h"
#include "annotate/frame/sheets.h"
#include "annotate/review/note_browser.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/services/prompts.h"

// Of its clouds. False: there is none.
static bool GetNoteExtents(const TDbSymbModi& note, TADSGePoint3d& low, TADSGePoint3d& high) {
  ZYGePoly2D outline;
  note.GetModiPoly(outline);
  // The outline is required: without its extents the further frames are not looked at.
  if (outline.GetExtend(low, high) != RTNORM) return false;
  TDPtrList<ZYGePoly2D> frames;
  note.GetPolys(frames);
  for (const auto& frame : frames) {
    TADSGePoint3d a, b;
    if (frame.GetExtend(a, b) != RTNORM) continue;
    // Widens the box to hold both. An outline from 0 to 3000 and a frame from 5000 to 8000 give 0
    // to 8000.
    low = TADSGePoint3d(std::min(low.x, a.x), std::min(low.y, a.y), 0);
    high = TADSGePoint3d(std::max(high.x, b.x), std::max(high.y, b.y), 0);
  }
  return true;
}

// A red frame that goes with the next redraw. WCS.
static void DrawHighlight(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  ZYGePoly2D frame = MakeRectPolygon(low, high);
  // From world to user coordinates, which acedGrDraw expects.
  frame.TransUCS(0, 1);
  for (int i = 0; i + 1 < frame.Length(); i++) acedGrDraw(frame[i], frame[i + 1], 1, 1);
}

// Leaves the view alone if the row is out of range, or if its note is gone, in another drawing,
// invisible or without extents.
void CAnnotationSearchDlg::LocateRow(int row) {
  if (row < 0 || row >= static_cast<int>(Current().rows.size())) return;
  const AcDbObjectId id = Current().rows[row];
  const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
  TADSGePoint3d low, high;
  if (!note || !IsInCurrentDrawing(id) || note->visibility() == AcDb::kInvisible ||
      !GetNoteExtents(*note, low, high))
    return;
  GoToLayoutOf(id);
  const TADSGePoint3d centre = (low + high) / 2, half = (high - low) / 2;
  // Four times the size of the note: one 3000 wide has a half of 1500 and gets a view 12000 wide.
  // Without automatic zoom the present view size is kept and only the centre moves.
  double width = 8 * half.x, height = 8 * half.y;
  if (!m_autoZoom) VekExport::GetScreenSize(width, height);
  VekExport::ArxZoomTo(centre, width, height);
  // Wipes the frame of the note located before, so it must come ahead of the new one.
  acedRedraw(nullptr, 1);
  DrawHighlight(centre - half * 1.3, centre + half * 1.3);
}

// Of three rows, the first allows only next, the last only previous, and the middle one both.
void CAnnotationSearchDlg::UpdateArrows(int row) {
  const bool isLast = row == Current().list.GetItemCount() - 1;
  m_btnNext.EnableWindow(!isLast);
  m_btnPrev.EnableWindow(isLast || row != 0);
}

BOOL CAnnotationSearchDlg::OnListItemChanged(UINT id, NMHDR* news, LRESULT* result) {
  *result = 0;
  const auto& change = *reinterpret_cast<NMLISTVIEW*>(news);
  // The notice also comes for focus changes and lost selections; only a row that becomes selected
  // in the current form moves the view.
  if (FormOf(id) != m_form || !(change.uNewState & LVIS_SELECTED) || (change.uOldState & LVIS_SELECTED))
    return TRUE;
  UpdateArrows(change.iItem);
  LocateRow(change.iItem);
  return TRUE;
}

void CAnnotationSearchDlg::OnPrevious() {
  // With nothing selected, -1 is raised to 1 and the first row is chosen; OnNext chooses the last
  // row in that case.
  SelectRow(Current().list, std::max(GetSelectedItem(Current().list), 1) - 1);
}

void CAnnotationSearchDlg::OnNext() {
  const int last = Current().list.GetItemCount() - 1, selected = GetSelectedItem(Current().list);
  SelectRow(Current().list, selected < 0 ? last : std::min(selected + 1, last));
}

void CAnnotationSearchDlg::OnPickRange() {
  const XPushAutoHide aside(this);
  TPickEntSet picked;
  for (;;) {
    PickedWindow window;
    const int answer = SelectByWindow(L"\n请选择需提取云线批注信息的范围：", ReviewNoteFilter(), window);
    window.entities.Highlight();
    picked += window.entities;
    if (window.isBegun) continue;
    if (answer == RTNONE) break;
    // Only Enter and Esc end the loop. Esc returns before any snapshot is touched, so the former
    // listing stays.
    if (answer != RTCAN) continue;
    picked.Unhighlight();
    return;
  }
  picked.Unhighlight();
  for (Form& form : m_forms) form.sortKey = kLoadOrder;
  LoadNotes(picked, kShown);
  // Equal snapshots leave MarkStaleRows nothing to mark.
  m_freshNotes = m_shownNotes;
  m_rangeMode = true;
  BuildAnnotationDateTree();
  for (int form = 0; form < kForms; form++) {
    FillList(form);
    MarkStaleRows(form);
  }
  // The condition looks at the current form again on each turn, so the search stops at the first
  // form with rows. If all are empty, m_form stays as it was.
  for (int form = 0; form < kForms && Current().rows.empty(); form++)
    if (!m_forms[form].rows.empty()) m_form = form;
  UpdateData(FALSE);
  OnFormChanged();
}
