// Keeps the controls of a dialog close to the floating toolbars at its top: what a closed toolbar leaves free
// goes.
#pragma once

#include "annotate/frame/textdlg/floating_toolbar.h"

class FloatBarGap {
 public:
  // The dialog holds the place holders 1435 and 1436 and the button 1441, which opens the toolbars again and
  // is shown while one is missing. oneClosed, bothClosed: by how many pixels the other controls then stand
  // higher.
  FloatBarGap(CWnd* dialog, int oneClosed, int bothClosed)
      : dialog_(dialog), oneClosed_(oneClosed), bothClosed_(bothClosed) {}
  // After the dialog was laid out, and whenever a toolbar was closed or opened. null: never opened.
  void Fit(CFloatToolBar* first, CFloatToolBar* second);

 private:
  CWnd* dialog_;
  int oneClosed_, bothClosed_, closed_ = 0;
};
