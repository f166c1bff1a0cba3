// The package's dialog bases: modeless dialogs beside a command, tips, folding groups, and hiding for a pick.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "platform/host/cad_dialog.h"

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
  BOOL PreTranslateMessage(MSG* message) override;

 protected:
  BOOL OnInitDialog() override;
  void OnClose() { LumCAcUiDialog::OnClose(); }
  void OnDestroy();
  void OnTimer(uintptr_t id);  // every 200 ms while the dialog is shown; here nothing
  DECLARE_MESSAGE_MAP()

 private:
  std::unique_ptr<CToolTipCtrl> tips_;
};

// A group box whose caption folds the controls inside it.
class WGroupDlg;
class WGroupCtrl : public CButton {
  DECLARE_DYNAMIC(WGroupCtrl)
 public:
  bool IsFolded() const { return folded_; }
  void Fold(bool fold);  // moves what lies below and resizes the dialog

 protected:
  void OnLButtonDown(UINT flags, CPoint point);
  DECLARE_MESSAGE_MAP()

 private:
  bool folded_ = false;
  int height_ = 0;
  std::vector<CWnd*> hidden_;
};

// Told by message 0x403 (wParam: id of the group, lParam: 1 folded) when the user folds a group.
class WGroupDlg : public CModelessDialog {
  DECLARE_DYNAMIC(WGroupDlg)
 public:
  using CModelessDialog::CModelessDialog;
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
