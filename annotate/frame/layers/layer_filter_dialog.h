// The layer filter of the batch commands: a list of layers in a dialog of any size.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/package/modeless_dialog.h"

// The list confirmed or read last, joined by "&"; as long as the module is loaded.
extern CString g_strSiftLayers;
// 1: a dialog was closed to pick layers in the drawing and waits to be opened again; then the text that stood
// in it.
extern int g_bSiftPicking;
extern CString g_strSiftPickText;

// Run with DoModal while the module's resources are current. After IDOK with g_bSiftPicking the caller lets
// the user pick objects, gives their layers to a new dialog and runs that one.
class CLayerSiftDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CLayerSiftDlg)
 public:
  explicit CLayerSiftDlg(CWnd* parent);
  CString GetLayerString() const { return JoinLayers(m_layers); }
  void LoadLayerFile();
  // None: those of the file, unless the dialog comes back from a pick in which the user took none.
  void AddLayers(const CStringArray& layers);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnPick();
  void OnSize(UINT type, int width, int height);
  void OnGetMinMaxInfo(MINMAXINFO* info);
  DECLARE_MESSAGE_MAP()

 private:
  void PlaceControls(CSize room);

  bool comesFromPick_ = false;
  CStringArray m_layers;
  CLayerFiltrationFileOperator file_;
  CEdit m_edit;
  CButtonEx m_btnPick;
  CPoint corner_{-1, 0};  // of the edit in the template; -1: not known yet
  CSize button_;
};
