// Dialogs beside the drawing: stepping aside for prompts, values of the user, tab pages.
#include "platform/host/cad_dialog.h"

#include "platform/windows/drawing_link.h"
#include "platform/windows/editor_break.h"
#include "platform/windows/registry.h"

IMPLEMENT_DYNAMIC(CAdUiBaseDialog, CDialog)
IMPLEMENT_DYNAMIC(CAdUiDialog, CAdUiBaseDialog)
IMPLEMENT_DYNAMIC(CAcUiDialog, CAdUiDialog)
IMPLEMENT_DYNAMIC(CAcUiTabChildDialog, CAcUiDialog)
IMPLEMENT_DYNAMIC(CAcUiTab, CTabCtrl)
IMPLEMENT_DYNAMIC(CAcUiTabMainDialog, CAcUiDialog)

void CAdUiBaseDialog::OnOK() {
  DrawingLink* link = GetDrawingLink();
  if (IsModal() || !link || !link->IsWaiting()) {
    CDialog::OnOK();
    return;
  }
  // A text typed and closed by Enter shows in the drawing at once; the dialog stays beside it.
  if (UpdateData(TRUE)) ActivateDrawing(true);
}

void CAdUiBaseDialog::BeginEditorCommand() {
  if (!pause_) pause_ = std::make_unique<EditorBreak>(this);
}
void CAdUiBaseDialog::CompleteEditorCommand(BOOL restore) {
  if (const auto pause = std::move(pause_)) pause->End(restore && !HasEnded());
}
void CAdUiBaseDialog::CancelEditorCommand() {
  CompleteEditorCommand(FALSE);
  EndDialog(IDCANCEL);
}
CAdUiBaseDialog::~CAdUiBaseDialog() = default;

static CString DialogKey(const CString& name) { return CString(GetRegLocation()) + L"\\Dialogs\\" + name; }
