// The layer filter that another dialog owns: a set of layers in a file, and how names are matched with it.
#pragma once

#include <set>

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/package/modeless_dialog.h"

// Run with DoModal while the module's resources are current.
class CDlgLayerFilter : public CModelessDialog {
  DECLARE_DYNAMIC(CDlgLayerFilter)
 public:
  CDlgLayerFilter(const wchar_t* fileName, CWnd* parent);  // of the SYS folder, read at once
  void GetLayerList(std::set<CString>& layers) const { layers = m_layers; }
  int m_nMatchMode = 0;  // 0: whole names, 1: a keyword in them; the owner sets and keeps it

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnPick(UINT button);
  DECLARE_MESSAGE_MAP()

 private:
  CStringArray EditedLayers() const;

  std::set<CString> m_layers;
  CLayerFiltrationFileOperator file_;
  CEdit m_edit;
  CButtonEx pick_, blockPick_;
};
