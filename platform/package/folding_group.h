// Groups of controls that the user folds away by a click on their caption.
#pragma once

#include <vector>

#include "platform/package/modeless_dialog.h"

// Sent to the dialog when a group was folded or opened. wParam: its id, lParam: by how many pixels it grew.
inline constexpr UINT WM_GROUPSIZED = 0x403;

// A group box whose caption folds the controls inside it.
class WGroupCtrl : public CButton {
  DECLARE_DYNAMIC(WGroupCtrl)
 public:
  bool IsFolded() const { return folded_; }
  void Fold(bool fold);
  bool Holds(const CWnd* control) const;  // since it was folded last
  void PreSubclassWindow() override;

 protected:
  void OnLButtonDown(UINT flags, CPoint point);
  DECLARE_MESSAGE_MAP()

 private:
  bool folded_ = false;
  int height_ = 0;
  std::vector<CWnd*> hidden_;
};

// A dialog that closes up below folded groups.
class WGroupDlg : public CModelessDialog {
  DECLARE_DYNAMIC(WGroupDlg)
 public:
  using CModelessDialog::CModelessDialog;

 protected:
  LRESULT OnGroupSized(WPARAM id, LPARAM shift);
  DECLARE_MESSAGE_MAP()
};
