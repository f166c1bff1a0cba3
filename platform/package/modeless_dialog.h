// The package's dialog bases: modeless dialogs beside a command, with tips, and hiding for a pick.
#pragma once

#include <memory>

#include "platform/host/dialogs/cad_dialog.h"

class LumCAcUiDialog : public CAcUiDialog {
  DECLARE_DYNAMIC(LumCAcUiDialog)
 public:
  using CAcUiDialog::CAcUiDialog;
};

class CModelessDialog : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CModelessDialog)
 public:
  using LumCAcUiDialog::LumCAcUiDialog;

  bool IsModeless() const { return !IsModal(); }
  bool IsCommandWaiting() const;  // modeless, and a prompt, selection or drag waits beside it
  bool IsShowNormal() const { return IsWindowVisible() != FALSE; }
  void AddTip(int controlId, const wchar_t* text);  // replaces an earlier text; "" removes it
  void MoveDlgItemBy(int controlId, int dx, int dy);

 protected:
  LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
  BOOL OnInitDialog() override;
  void OnClose() { LumCAcUiDialog::OnClose(); }
  void OnDestroy();
  void OnTimer(uintptr_t id);  // every 200 ms while the dialog is shown; here nothing
  DECLARE_MESSAGE_MAP()

 private:
  std::unique_ptr<CToolTipCtrl> tips_;
};

// Hides a dialog for the scope, for a pick in the drawing; nested ones count. Shows it again on every way
// out, unless it ended, was destroyed or was hidden before.
class XPushAutoHide {
 public:
  explicit XPushAutoHide(CWnd* dialog);
  explicit XPushAutoHide(CWnd& dialog) : XPushAutoHide(&dialog) {}
  ~XPushAutoHide();
  XPushAutoHide(const XPushAutoHide&) = delete;

 private:
  CWnd* dialog_;
  bool hid_ = false;
};
