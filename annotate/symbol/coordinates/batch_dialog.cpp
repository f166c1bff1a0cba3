// Fields of dialog 1085.
#include "annotate/symbol/coordinates/batch_dialog.h"

#include "annotate/frame/layers/layer_filter_dialog.h"
#include "annotate/frame/layers/layer_pick.h"

// Ties the check boxes of a dialog to one global set of options, so the choices outlast the dialog
// object. A table pairs boxes with int members, and both the data exchange and SetAll walk it. The
// layer filter can be used only while onlyLayers is set.
BatchPoints g_batchPoints;

namespace {

enum Control : int { kSelectAll = 1245, kClearAll = 1246, kLayerFilter = 1247, kOnlyLayers = 1249 };

}  // namespace

// A new row also needs its ID in a range of the message map, or its clicks reach no handler.
static constexpr struct {
  int control;
  int BatchPoints::*option;
} kOptions[] = {{1244, &BatchPoints::vertexes},    {1240, &BatchPoints::ends},
                {1258, &BatchPoints::heights},     {1242, &BatchPoints::crossings},
                {1099, &BatchPoints::points},      {1243, &BatchPoints::centres},
                {1248, &BatchPoints::siteVertexes}};

BEGIN_MESSAGE_MAP(CBatchDimDlg, PromptDialog)
ON_CONTROL_RANGE(BN_CLICKED, 1240, 1244, &CBatchDimDlg::OnPoints)
ON_CONTROL_RANGE(BN_CLICKED, 1258, 1258, &CBatchDimDlg::OnPoints)
ON_CONTROL_RANGE(BN_CLICKED, 1099, 1099, &CBatchDimDlg::OnPoints)
ON_CONTROL_RANGE(BN_CLICKED, 1248, 1248, &CBatchDimDlg::OnPoints)
ON_BN_CLICKED(kSelectAll, &CBatchDimDlg::OnSelectAll)
ON_BN_CLICKED(kClearAll, &CBatchDimDlg::OnClearAll)
ON_BN_CLICKED(kOnlyLayers, &CBatchDimDlg::OnOnlyLayers)
ON_BN_CLICKED(kLayerFilter, &CBatchDimDlg::OnLayerFilter)
END_MESSAGE_MAP()

void CBatchDimDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  for (const auto& [control, option] : kOptions) DDX_Check(exchange, control, g_batchPoints.*option);
  DDX_Check(exchange, kOnlyLayers, g_batchPoints.onlyLayers);
}

BOOL CBatchDimDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  EnableItems({kLayerFilter}, g_batchPoints.onlyLayers);
  return TRUE;
}

// Without the update the boxes would keep their old checks, and the next UpdateData(TRUE) would
// read those back. onlyLayers stays as it is.
void CBatchDimDlg::SetAll(int on) {
  for (const auto& [control, option] : kOptions) g_batchPoints.*option = on;
  UpdateData(FALSE);
}

void CBatchDimDlg::OnOnlyLayers() {
  UpdateData(TRUE);
  EnableItems({kLayerFilter}, g_batchPoints.onlyLayers);
  // Saved layers fill only an empty choice, so clearing and ticking the box again keeps earlier
  // picks.
  if (!g_batchPoints.onlyLayers || !g_batchPoints.layers.IsEmpty()) return;
  CLayerSiftDlg saved(this);
  saved.LoadLayerFile();
  g_batchPoints.layers = saved.GetLayerString();
}

// Layers can be picked in the drawing; the selection that waits goes on afterwards.
void CBatchDimDlg::OnLayerFilter() {
  CStringArray picked;
  // Each turn opens a new filter with the layers picked so far; cancelling leaves the stored
  // layers untouched.
  for (;;) {
    const ModuleResources resources;
    CLayerSiftDlg filter(this);
    filter.AddLayers(picked);
    if (filter.DoModal() != IDOK) return;
    if (!g_bSiftPicking) {
      g_batchPoints.layers = filter.GetLayerString();
      return;
    }
    // The editor has control between these paired calls; the dialog must be back before the filter
    // opens over it again.
    BeginEditorCommand();
    PickLayers(picked);
    CompleteEditorCommand(TRUE);
  }
}
