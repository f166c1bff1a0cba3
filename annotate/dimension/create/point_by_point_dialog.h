// The dialog beside the point-by-point dimension: direction, style, overall dimension. Its settings outlive
// it.
#pragma once

#include "annotate/frame/dialogs.h"
#include "platform/windows/controls/toolbars.h"

#include "platform/host/drawing/object.h"

class TDbDimension2;

class CDimStyleComboBox : public CComboBox {
  DECLARE_DYNAMIC(CDimStyleComboBox)
};

class CDimContinueDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CDimContinueDlg)
 public:
  enum Direction { kFree = 0, kHorizontal = 1, kVertical = 2 };  // in the UCS
  explicit CDimContinueDlg(CWnd* parent);

  static int GetDirectionMode();
  static bool IsTotalWanted();    // an overall dimension beside the chain
  double GetScaleFactor() const;  // of the chosen style's lengths
  AcDbObjectId GetSelectedStyleId() const;
  void ApplyStyle(TDbDimension2& dimension);
  static bool HasDefaultStyle();  // none that the drawing names

  RestartMark restart;    // the user chose another direction or style
  bool isClosed = false;  // by its close box: the command ends and keeps the chain

  BOOL DestroyWindow() override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnDirection(UINT button);
  void OnStyle();
  void OnTotal();
  void OnClose();
  BOOL OnTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

 private:
  void MakeToolBar();
  void FillStyles();
  void CheckDirectionButton();

  CDimStyleComboBox styles_;
  CToolBarCtrl directions_;
};

// Digits and at most one full stop; "0" alone is none, an empty text is one.
bool IsUnsignedNumberText(const wchar_t* text);
