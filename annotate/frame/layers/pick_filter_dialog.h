// The layer filter of single commands, each with a file of its own; layers can be picked in the drawing.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/package/modeless_dialog.h"

// The caller sets both before it makes the dialog.
extern CString g_strSiftExFileName;
extern CStringArray g_arrSiftExDefaultLayers;  // as long as there is no file; then those of the file
extern int g_bSiftExFileRead;                  // 1: the dialog made last found its file

// Made, it has read its file; so one that is never shown tells the saved list. Run with DoModal while the
// module's resources are current.
class CLayerSiftDlgEx : public CModelessDialog {
  DECLARE_DYNAMIC(CLayerSiftDlgEx)
 public:
  CLayerSiftDlgEx();
  const CStringArray& GetLayers();
  void AddLayersToList(CStringList& list) const { ::AddLayersToList(m_layers, list); }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  void OnPick(UINT button);
  DECLARE_MESSAGE_MAP()

 private:
  void ReadFile();
  void TakeLines();  // from the edit

  CStringArray m_layers;
  CLayerFiltrationFileOperator file_;
  CEdit m_edit;
  CButtonEx pick_, blockPick_;
};
