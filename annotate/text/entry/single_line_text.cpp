// TText and TTextNew: single-line texts, placed one after the other with their dialog beside the drag.
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/single_line_dialog.h"
#include "annotate/text/entry/text_jig.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

// Drags one text with the look that the dialog has now. Result code of the drag.
template <class Dialog>
static int PlaceText(Dialog& dialog) {
  DrawingView()->SetFocus();
  dialog.PutCaretAtEnd();
  auto text = std::make_unique<TDbText>();
  dialog.SaveToEntity(text.get());
  if (g_bTextDefaultLayer) text->setLayer(text->GetDefaultLayer());
  if (const CString layer = dialog.SpecialLayer(); !layer.IsEmpty()) text->setLayer(InitLayer(layer, 1));
  dialog.m_nCmdWaiting = 1;
  TSimgleRowTextJig jig(text.release());
  jig.SetKeyword(L"`");
  jig.SetPrompt(L"\n请点取插入位置<退出>:");
  return jig.DoIt();
}

template <class Dialog>
static void PlaceTexts(Dialog& dialog) {
  for (;;) {
    const int answer = PlaceText(dialog);
    if (answer == RTKWORD) {
      dialog.RunPendingPick();
    } else if (answer == RTNORM) {
      dialog.SaveHistory();
      if (!dialog.IsContinuous()) return;
      dialog.m_nCmdWaiting = 0;
    } else {
      return;
    }
  }
}

template <class Dialog, class... Arguments>
static void WriteTexts(Arguments... arguments) {
  if (InitTextStyle(kTextPlain).isNull()) return;
  const ScopedIntOverride keepFocus(g_bAutoFocus, 0);
  InitLayer(LAY_TEXT, 1);
  Dialog dialog(arguments..., MainFrame());
  if (!OpenBesidePrompts(dialog, dialog.GetTemplateId())) return;
  PlaceTexts(dialog);
  SaveAndDestroyWindow(&dialog);
}

void TText() {
  WriteTexts<CSingleRowText>(CSingleRowText::kPlacing);
}
void TTextNew() {
  WriteTexts<CSingleRowTextNew>();
}
