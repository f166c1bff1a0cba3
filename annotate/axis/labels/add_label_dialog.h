// The dialog beside TAddLabel: on which sides the new number shows, whether it is a sub number, whether the
// others are renumbered. Its settings outlive it.
#pragma once

#include "platform/package/modeless_dialog.h"

class CAddAxisNumDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CAddAxisNumDlg)
 public:
  enum SideMode { kBothSides = 0, kPickedSide = 1, kOppositeSide = 2 };
  CAddAxisNumDlg();
  static int GetSideMode();
  void SaveAndClose();

  int m_bSub = 0;  // a sub number
  int m_bRenumber = 1;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void PaintPreview();
  void OnPaint();
  DECLARE_MESSAGE_MAP()
};
