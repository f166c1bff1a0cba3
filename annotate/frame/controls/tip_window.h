// A tip over the drawing or another window: a table of labels and values.
#pragma once

#include "platform/kernel/services/pointer_list.h"
#include "platform/windows/painting/drawing_tools.h"
#include "platform/windows/window/window.h"

struct CBlockStruct {
  CString name;  // not shown
  CString label, value;
};

// Made with new, shown once, and given up with DestroyWindow and delete.
class CTipWnd : public CWnd {
  DECLARE_DYNAMIC(CTipWnd)
 public:
  // Takes the items over. The point is in the parent's client area, which the tip does not leave. FALSE: no
  // window.
  virtual BOOL ShowTip(TDPtrList<CBlockStruct>& items, int x, int y, CWnd* parent);

 protected:
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  void Measure();

  TDPtrList<CBlockStruct> items_;
  CFont font_;
  int labelWidth_ = 0, valueWidth_ = 0, rowHeight_ = 0;
};
