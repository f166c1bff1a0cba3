// TMText, TMTextNew: a multi-line text, written in its dialog and placed by its upper left corner.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/paragraph.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/multi_line_dialog.h"
#include "platform/kernel/services/styles.h"

template <class Dialog>
static void WriteParagraphs() {
  if (InitTextStyle(kTextPlain).isNull()) return;
  Dialog dialog(Dialog::kWriting, MainFrame());
  {
    const ModuleResources resources;
    if (dialog.DoModal() != IDOK || dialog.m_strText.IsEmpty()) return;
  }
  PlaceParagraph([&](TDbMText* text) { dialog.SaveToEntity(text); });
}

void TMText() {
  WriteParagraphs<CMutiRowTextDlg>();
}
void TMTextNew() {
  WriteParagraphs<CMutiRowTextNewDlg>();
}
