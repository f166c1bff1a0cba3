// Chooses one of several layers for new axes.
#pragma once

#include "annotate/frame/controls/wide_list_box.h"
#include "platform/kernel/services/pointer_list.h"
#include "platform/package/modeless_dialog.h"

// Shows a list of layers and keeps the user's choice in chosenLayer, which holds the suggestion
// before the dialog opens and the result after OK.
class CWall2AxisDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CWall2AxisDlg)
 public:
  CWall2AxisDlg(const TDPtrList<CString>& layers, const CString& chosen)
      : CModelessDialog(52031, nullptr), chosenLayer(chosen), layers_(layers) {}
  CString chosenLayer;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;

 private:
  // Not a copy: the list must outlive the dialog.
  const TDPtrList<CString>& layers_;
  CIHListBox list_;
};
