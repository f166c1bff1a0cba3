// A mask of layer names and how names are matched with it, kept in ini files where the caller says.
#pragma once

#include "annotate/frame/layers/layer_list.h"
#include "platform/package/modeless_dialog.h"

// The caller sets all three before it makes the dialog.
extern CString g_strMaskIniSection;     // of DlgDefaultData.ini: MaskStyle, and
extern CString g_strMaskFirstUseKey;    // this key, which is 1 until the dialog was confirmed once
extern CString g_strMaskLayersSection;  // of SelectedEntityLayers.ini: the layers

// Made, it has read the mask; so one that is never shown tells the saved one. Run with DoModal while the
// module's resources are current.
class CCommonLayerMaskDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CCommonLayerMaskDlg)
 public:
  CCommonLayerMaskDlg();
  const CStringArray& GetLayers() const { return m_layers; }
  void AddLayersToList(CStringList& list) const { ::AddLayersToList(m_layers, list); }
  int m_nMaskStyle;  // 0: whole names, 1: a keyword in them

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  void OnMaskStyle();
  void OnLayersLeft();
  void OnPick(UINT button);
  DECLARE_MESSAGE_MAP()

 private:
  void ReadLayers();
  void TakeLines();  // from the edit
  void ShowLines();

  CStringArray m_layers;
  CEdit m_edit;
};
