// How user edits of review notes go: by the dialog of their kind, or by a prompt for the number in a
// triangle.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/review/check_cloud_dialog.h"
#include "annotate/review/cloud_dialog.h"
#include "annotate/review/commands.h"
#include "annotate/review/drawn_note_dialog.h"
#include "annotate/review/note_fields.h"
#include "annotate/symbol/edit_callback.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/options.h"

template <class Dialog>
static void EditInDialog(TDbSymbModi& note, Dialog& dialog) {
  const ModuleResources resources;
  if (dialog.DoModal() != IDOK || note.upgradeOpen() != Acad::eOk) return;
  const double pageWidth = note.GetPageWidth(kPaper);
  const bool isFitted = pageWidth == BuildCloudNoteText(note);
  dialog.SaveToEntity(&note);
  // A page that was as wide as its text stays so, unless the user gave it another width.
  if (isFitted && note.GetPageWidth(kPaper) == pageWidth) note.SetPageWidth(BuildCloudNoteText(note), kPaper);
  note.downgradeOpen();
}

// What was written into a note whose text is hidden shows.
static void EditText(TDbSymbModi& note) {
  CDrawAnnotateDlg dialog(MainFrame());
  dialog.SetEntity(&note);
  const CString before = note.GetEditionText();
  EditInDialog(note, dialog);
  const CString& text = note.GetEditionText();
  if (text.IsEmpty() || text == before || note.upgradeOpen() != Acad::eOk) return;
  note.SetIsShowEdition(1);
  note.downgradeOpen();
}

static void EditNumber(TDbSymbModi& note) {
  const CString present = note.GetEditionText().IsEmpty() ? CString(L"1") : note.GetEditionText();
  acutPrintf(L"\n输入修改版次<%s>: ", present);
  wchar_t typed[512] = L"";
  if (acedGetString(0, L"", typed) != RTNORM || note.upgradeOpen() != Acad::eOk) return;
  if (*typed || note.GetEditionText().IsEmpty()) note.SetIsShowEdition(1);
  note.SetEditionText(*typed ? typed : present.GetString());
  note.downgradeOpen();
}

int EditSymbModi(AcDbObjectId id) {
  const ScopedOverride forNewNotes(g_cloud);
  const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
  const bool byDialog = g_nProductId == 17;
  if (!note) return byDialog ? RTNORM : RTERROR;
  if (byDialog && note->GetModiKind() == 1) {
    CEditCheckModiDlg dialog(MainFrame());
    dialog.LoadFromEntity(note);
    EditInDialog(*note, dialog);
  } else if (byDialog) {
    CCloudLineDlg dialog(MainFrame());
    dialog.LoadFromEntity(note);
    EditInDialog(*note, dialog);
  } else if (note->GetCommentKind() == 1) {
    EditText(*note);
  } else if (PostSymbolEditCommand(id, L"ZARidOrire\n") > 0) {
    return 1;
  } else {
    EditNumber(*note);
  }
  return RTNORM;
}
