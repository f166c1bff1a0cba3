// Dialog 52031.
#include "annotate/axis/lines/axis_layer_dialog.h"

// Fills the list with the layers, marks the current choice and hands back the marked one on OK.
IMPLEMENT_DYNAMIC(CWall2AxisDlg, CModelessDialog)

void CWall2AxisDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, 52032, list_);
}

BOOL CWall2AxisDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  for (const CString& layer : layers_) list_.AddString(layer);
  // The search ignores case; a layer that is not found gives -1, and the first one is marked.
  list_.SetCurSel(std::max(list_.FindStringExact(-1, chosenLayer), 0));
  return TRUE;
}

void CWall2AxisDlg::OnOK() {
  if (list_.GetCurSel() >= 0) list_.GetText(list_.GetCurSel(), chosenLayer);
  CModelessDialog::OnOK();
}
