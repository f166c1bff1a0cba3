// The picture of a table template in a dialog. A click on it lets the user choose another one, as the button
// beside it does: the dialog hears of it by STN_CLICKED.
#pragma once

#include "platform/windows/controls/controls.h"

class CSheetPreview : public CStatic {
 public:
  explicit CSheetPreview(const CString& name) : name_(name) {}  // as it is when it is painted

 protected:
  void OnPaint();
  BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
  DECLARE_MESSAGE_MAP()

 private:
  const CString& name_;
};
