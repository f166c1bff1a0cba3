// A dialog beside a drag that shows its options: a change cancels the drag and leaves a mark, by which the
// command knows that it has to begin it again.
#pragma once

#include <utility>

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/prompts.h"

class DragOptionsDialog : public PromptDialog {
 public:
  using PromptDialog::PromptDialog;
  bool m_bPostEscOnChange = false;   // while the drag waits
  bool m_bRestartRequested = false;  // the mark
  bool TakeRestart() { return std::exchange(m_bRestartRequested, false); }

 protected:
  void RestartDrag() {
    if (!m_bPostEscOnChange) return;
    VekExport::PostCommand(L"\x1b");
    m_bRestartRequested = true;
  }
};
