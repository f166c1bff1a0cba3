// Dialog 1397: the layer filter of single commands.
#include "annotate/frame/layers/pick_filter_dialog.h"

#include "annotate/frame/layers/layer_lines.h"
#include "annotate/frame/layers/layer_pick.h"
#include "platform/kernel/services/registration.h"

// Edits the list of layers stored in the file that g_strSiftExFileName names when the object is
// made. ReadFile fills m_layers from that file or from the default list, and records in
// g_bSiftExFileRead which of the two it was. Picks work on the lines of the edit, OK stores them
// and Cancel reads the file again. The flag and the defaults are globals shared by all objects, so
// they tell of the dialog that used them last.
IMPLEMENT_DYNAMIC(CLayerSiftDlgEx, CModelessDialog)

CString g_strSiftExFileName;
CStringArray g_arrSiftExDefaultLayers;
int g_bSiftExFileRead = 0;

namespace {

// The ids of the pick buttons lie apart with other controls between them, so each has a range of
// one in the message map; the range form passes the id on to OnPick.
enum Control : int { kPick = 1276, kLayers = 1277, kOk = 1279, kCancel = 1293, kBlockPick = 1335 };

}  // namespace

BEGIN_MESSAGE_MAP(CLayerSiftDlgEx, CModelessDialog)
ON_CONTROL_RANGE(BN_CLICKED, kPick, kPick, &CLayerSiftDlgEx::OnPick)
ON_CONTROL_RANGE(BN_CLICKED, kBlockPick, kBlockPick, &CLayerSiftDlgEx::OnPick)
ON_BN_CLICKED(kOk, &CLayerSiftDlgEx::OnOK)
ON_BN_CLICKED(kCancel, &CLayerSiftDlgEx::OnCancel)
END_MESSAGE_MAP()

CLayerSiftDlgEx::CLayerSiftDlgEx() : CModelessDialog(1397), file_(DataFilePath(g_strSiftExFileName)) {
  ReadFile();
}

// An empty file means no layers, a missing one the defaults.
void CLayerSiftDlgEx::ReadFile() {
  m_layers.RemoveAll();
  g_bSiftExFileRead = file_.ReadLayers(m_layers);
  if (g_bSiftExFileRead)
    g_arrSiftExDefaultLayers = m_layers;
  else
    m_layers = g_arrSiftExDefaultLayers;
}

const CStringArray& CLayerSiftDlgEx::GetLayers() {
  // Catches defaults that the caller set only after construction. An empty list that came from a
  // file is returned as it is.
  if (m_layers.IsEmpty() && !g_bSiftExFileRead) m_layers = g_arrSiftExDefaultLayers;
  return m_layers;
}

void CLayerSiftDlgEx::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLayers, m_edit);
  DDX_Control(exchange, kPick, pick_);
  DDX_Control(exchange, kBlockPick, blockPick_);
}

BOOL CLayerSiftDlgEx::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  ShowFromEnd(m_edit, LayerLines(m_layers));
  TintButtons({&pick_, &blockPick_});
  // Picking inside blocks is offered only while this command runs.
  if (GetCurCommand().CompareNoCase(L"TParallelDim") != 0) blockPick_.ShowWindow(SW_HIDE);
  m_edit.SetFocus();
  return FALSE;
}

void CLayerSiftDlgEx::TakeLines() {
  SplitTextLines(L"\r\n", m_edit.GetWindowTextW(), m_layers);
}

void CLayerSiftDlgEx::OnPick(UINT button) {
  // Lines typed but not yet stored must be in m_layers first, or showing the result would lose
  // them.
  TakeLines();
  BeginEditorCommand();
  const bool found = button == kPick ? PickLayers(m_layers) : PickBlockLayers(m_layers, BlockPick::Filter);
  CompleteEditorCommand(TRUE);
  if (found) ShowFromEnd(m_edit, LayerLines(m_layers));
}

void CLayerSiftDlgEx::OnOK() {
  TakeLines();
  // From now on there is a file, so a list that the user emptied stays empty.
  if (file_.WriteLayers(m_layers)) g_bSiftExFileRead = 1;
  EndDialog(IDOK);
}

void CLayerSiftDlgEx::OnCancel() {
  // Undoes what TakeLines and the picks did to m_layers; it also sets the flag and the defaults
  // anew.
  ReadFile();
  EndDialog(IDCANCEL);
}
