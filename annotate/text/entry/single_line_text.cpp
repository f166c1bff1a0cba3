// TText: single-line texts, placed one after the other with their dialog beside the drag.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/text_jig.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

// Drags one text with the look that the dialog has now. Result code of the drag.
static int PlaceText(CSingleRowText& dialog) {
  DrawingView()->SetFocus();
  auto text = std::make_unique<TDbText>();
  dialog.SaveToEntity(text.get());
  if (g_bTextDefaultLayer) text->setLayer(text->GetDefaultLayer());
  dialog.m_nCmdWaiting = 1;
  TSimgleRowTextJig jig(text.release(), &dialog);
  jig.SetKeyword(L"`");
  jig.SetPrompt(L"\n请点取插入位置<退出>:");
  return jig.DoIt();
}

static void PlaceTexts(CSingleRowText& dialog) {
  for (;;) {
    const int answer = PlaceText(dialog);
    if (answer == RTKWORD) {
      dialog.RunPendingPick();
    } else if (answer == RTNORM) {
      dialog.SaveHistory();
      if (!g_singleLine.continuous) return;
      dialog.m_nCmdWaiting = 0;
    } else {
      return;
    }
  }
}

void TText() {
  if (InitTextStyle(kTextPlain).isNull()) return;
  const ScopedIntOverride keepFocus(g_bAutoFocus, 0);
  InitLayer(LAY_TEXT, 1);
  CSingleRowText dialog(CSingleRowText::kPlacing, MainFrame());
  if (!OpenBesidePrompts(dialog, dialog.GetTemplateId())) return;
  PlaceTexts(dialog);
  dialog.DestroyWindow();
}
