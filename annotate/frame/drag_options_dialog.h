// A dialog beside a drag that shows its options: a change cancels the drag and leaves a mark, by which the
// command knows that it has to begin it again.
#pragma once

#include <utility>

#include "platform/kernel/services/prompts.h"
#include "platform/package/modeless_dialog.h"

class DragOptionsDialog : public CModelessDialog {
 public:
  using CModelessDialog::CModelessDialog;
  bool m_bPostEscOnChange = false;   // while the drag waits
  bool m_bRestartRequested = false;  // the mark
  bool TakeRestart() { return std::exchange(m_bRestartRequested, false); }

 protected:
  void RestartDrag() {
    if (!m_bPostEscOnChange) return;
    VekExport::PostCommand(L"\x1b", false);
    m_bRestartRequested = true;
  }
};
