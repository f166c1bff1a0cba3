// Asks for the first axis number and for the sides that get numbers and dimensions.
#pragma once

#include "platform/package/modeless_dialog.h"

class CDimAxisLabelDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CDimAxisLabelDlg)
 public:
  enum Sides { kPickedSide = 0, kOtherSide = 1, kBothSides = 2 };
  explicit CDimAxisLabelDlg(CWnd* parent) : LumCAcUiDialog(1017, parent) {}

  int m_nDimSide = kBothSides;
  int m_nLabelSide = kBothSides;
  CString m_strFirst;
  int m_bFromPrevious = 0;  // the numbers go on from a grid that the user picks

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  void OnOptionChanged(UINT control);
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  void PaintPreview();
};
