// User edits of texts: their dialog, loaded from the text and written back after OK.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/multi_line_dialog.h"
#include "annotate/text/entry/single_line_dialog.h"

template <class Text, class Dialog>
static int EditInDialog(AcDbObjectId id, int edited) {
  const ObjectGuard<Text> text(id, AcDb::kForRead);
  // A multi-line text is a kind of single-line text.
  if (!text || text->isA() != Text::desc()) return RTERROR;
  Dialog dialog(Dialog::kEditing, MainFrame());
  dialog.LoadFromEntity(text.Get());
  const ModuleResources resources;
  if (dialog.DoModal() != IDOK) return RTNONE;
  if (text->upgradeOpen() != Acad::eOk) return RTERROR;
  dialog.SaveToEntity(text.Get());
  // Nobody could see or pick what is left of it.
  if (CString(text->GetText()).Trim().IsEmpty()) text->erase();
  text->downgradeOpen();
  return edited;
}

// What was chosen for new texts stays.
int EditText(AcDbObjectId text) {
  const ScopedOverride forNewTexts(g_singleLine);
  return EditInDialog<TDbText, CSingleRowText>(text, RTNONE);
}
int EditMText(AcDbObjectId text) {
  const ScopedOverride forNewTexts(g_multiLine);
  return EditInDialog<TDbMText, CMutiRowTextDlg>(text, RTNORM);
}
