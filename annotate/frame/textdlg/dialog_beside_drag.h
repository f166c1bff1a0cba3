// A dialog beside the drag of a command: what is changed in it reaches the drag at once, and closing it ends
// the command.
#pragma once

#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "platform/kernel/services/prompts.h"

// Base: derived from CModelessDialog. On the keyword "`" the command runs the pick that a button left to it
// and writes the dialog into its symbol again.
template <class Base>
class DialogBesideDrag : public Base {
 public:
  int m_nCmdWaiting = 0;  // set by the command

 protected:
  using Base::Base;
  bool IsCommandListening() const { return this->IsModeless() && m_nCmdWaiting; }
  void OnActivate(UINT state, CWnd* other, BOOL minimised) {
    Base::OnActivate(state, other, minimised);
    if (state != WA_INACTIVE || !this->IsModeless()) return;
    this->UpdateData(TRUE);
    if (IsCommandListening()) VekExport::PostCommand(kRefreshInput);
  }
  void OnClose() {
    if (this->IsModeless()) {
      m_nCmdWaiting = 0;
      VekExport::PostCommand(kEndInput);
    }
    Base::OnClose();
  }
  DECLARE_MESSAGE_MAP()
};

BEGIN_TEMPLATE_MESSAGE_MAP(DialogBesideDrag, Base, Base)
ON_WM_ACTIVATE()
ON_WM_CLOSE()
END_MESSAGE_MAP()
