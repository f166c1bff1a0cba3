// A dialog's window: frame with caption and close box drawn by the layer, so that sizes are the same
// everywhere.
#pragma once

#include "platform/windows/toolkit/native_window.h"

inline constexpr int kFrameSide = 3, kFrameTop = 33;

class DialogWindow : public NativeWindow {
 public:
  DialogWindow(const Making& making, CSize client);
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override;
  bool TakesFocus() const override { return true; }
  // Never below the least size of a dialog that the user can size.
  CRect Adjusted(CRect wanted) const override;
  // Mouse messages over the frame, and all of them while the user moves or sizes the dialog. False: not for
  // the frame.
  bool FrameInput(UINT message, CPoint screen);

  bool dragged = false;  // moved by the user

 private:
  int HitFrame(CPoint screen) const;
  void Drag(CPoint screen);
  MINMAXINFO Limits() const;

  int hit_ = HTNOWHERE;  // what the user holds
  CPoint from_;
  CRect start_;
};

// The user closes a dialog: WM_CLOSE, and the editor learns what its handler posted. The dialog may be gone
// afterwards.
void CloseByBox(NativeWindow* dialog);

// While a modal dialog runs, all other windows are disabled. One that the active dialog's own handler opens
// leaves that dialog without telling it, and gives the focus back the same way.
class ModalScope {
 public:
  ~ModalScope();
  void Begin(NativeWindow* dialog);

 private:
  std::vector<CWnd*> disabled_;
  CWnd *active_ = nullptr, *focus_ = nullptr, *leaving_ = nullptr;
  bool silent_ = false;
};
