// TWriteIns: the notes of a sheet, composed in their dialog and placed as one text.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/paragraph.h"
#include "annotate/wordlib/commands.h"
#include "annotate/wordlib/notes/notes_dialog.h"
#include "platform/kernel/services/styles.h"

void TWriteIns() {
  if (InitTextStyle(kTextPlain).isNull()) return;
  CWriteInsDlg dialog(MainFrame());
  {
    const ModuleResources resources;
    if (dialog.DoModal() != IDOK || dialog.GetNote().IsEmpty()) return;
  }
  PlaceParagraph([&](TDbMText* text) { dialog.SaveToEntity(text); });
}
