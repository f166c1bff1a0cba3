// Single-line texts follow the pointer.
#include "annotate/text/entry/text_jig.h"

// Keeps the dragged text at the pointer and, when the drag ends, turns its status into a return
// code.
bool TSimgleRowTextJig::update() {
  text_->SetLocation(m_ptCurrent);
  return true;
}

int TSimgleRowTextJig::DoIt(int* keyword) {
  const DragStatus status = drag();
  if (status != kNormal) text_.reset();
  if (status > kNormal && keyword) *keyword = status;
  if (status > kNormal) return RTKWORD;
  if (status == kNull) return RTNONE;
  if (status == kCancel) return RTCAN;
  if (status != kNormal) return RTERROR;
  if (CString(text_->GetText()).Trim().IsEmpty()) return text_.reset(), RTNORM;
  if (append().isNull()) return RTERROR;
  // The drawing owns the text now; the jig's destructor must not delete it.
  text_.release();
  return RTNORM;
}
