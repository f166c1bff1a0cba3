// Dialog 1085: which points of the selected objects get a coordinate mark. It stays open beside the
// selection.
#pragma once

#include "annotate/frame/dialogs.h"

// As long as the module is loaded.
struct BatchPoints {
  int vertexes = 1, ends = 0, heights = 0, crossings = 0, points = 0, centres = 0, siteVertexes = 0;
  int onlyLayers = 0;
  CString layers;  // joined by "&"
  bool HasFilter() const { return onlyLayers && !layers.IsEmpty(); }
};
extern BatchPoints g_batchPoints;

class CBatchDimDlg : public PromptDialog {
 public:
  explicit CBatchDimDlg(CWnd* parent) : PromptDialog(1085, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnPoints(UINT) { UpdateData(TRUE); }
  void OnSelectAll() { SetAll(1); }
  void OnClearAll() { SetAll(0); }
  void OnOnlyLayers();
  void OnLayerFilter();
  DECLARE_MESSAGE_MAP()

 private:
  void SetAll(int on);
};
