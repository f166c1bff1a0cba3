// Keeps the controls of a dialog close to the floating toolbars at its top: what a closed toolbar leaves free
// goes.
#pragma once

#include "annotate/frame/textdlg/floating_toolbar.h"

// Controls of a dialog that takes part.
struct FloatBarControls {
  int place1 = 1435, place2 = 1436;  // place holders
  int reopen = 1441;                 // opens the toolbars again; shown while one is missing
  int stretched = 0;                 // reaches from the top to the bottom of the dialog, beside the toolbars
};

class FloatBarGap {
 public:
  // oneClosed, bothClosed: by how many pixels the controls then stand higher.
  FloatBarGap(CWnd* dialog, int oneClosed, int bothClosed, const FloatBarControls& controls = {})
      : dialog_(dialog), oneClosed_(oneClosed), bothClosed_(bothClosed), controls_(controls) {}
  // After the dialog was laid out, and whenever a toolbar was closed or opened. null: never opened.
  void Fit(CFloatToolBar* first, CFloatToolBar* second);

 private:
  CWnd* dialog_;
  int oneClosed_, bothClosed_, closed_ = 0;
  FloatBarControls controls_;
};
