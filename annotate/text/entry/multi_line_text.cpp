// TMText: a multi-line text, written in its dialog and placed by its upper left corner.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/multi_line_dialog.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

void TMText() {
  if (InitTextStyle(kTextPlain).isNull()) return;
  CMutiRowTextDlg dialog(CMutiRowTextDlg::kWriting, MainFrame());
  {
    const ModuleResources resources;
    if (dialog.DoModal() != IDOK || dialog.m_strText.IsEmpty()) return;
  }
  TADSGePoint3d corner;
  if (VekExport::GetPickPoint(nullptr, L"\n左上角", corner) != RTNORM) return;
  auto text = std::make_unique<TDbMText>();
  dialog.SaveToEntity(text.get());
  text->SetLocation(UcsToWcs(corner));
  text->SetRotation(text->GetRotation() + UcsAngleToWcs(0));
  if (!AddToSpaceOnDefaultLayer(1, text.get()).isNull()) text.release();
}
