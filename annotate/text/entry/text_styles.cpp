// TStyleEx: the manager of text styles.
#include "annotate/frame/config_mode.h"
#include "annotate/frame/dialogs.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/text_style_dialog.h"

// Runs the style manager as a modal dialog, holding the configuration mode and the module's
// resources until it closes.
void TStyleEx() {
  const DwgConfigModeScope mode(1);
  CTextStyleDlg dialog(MainFrame());
  const ModuleResources resources;
  dialog.DoModal();
}
