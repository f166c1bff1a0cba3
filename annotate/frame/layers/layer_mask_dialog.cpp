// Dialog 53334: the layer mask.
#include "annotate/frame/layers/layer_mask_dialog.h"

#include "annotate/frame/layers/layer_lines.h"
#include "annotate/frame/layers/layer_pick.h"
#include "annotate/frame/settings_file.h"
#include "platform/kernel/services/layers.h"

// Lets the user edit a list of layer names and a matching style, both kept in ini sections that
// three globals name. The constructor loads both, so the object can be asked for them without
// being shown. The edit box is filled from m_layers when the dialog opens, and the list is taken
// back from it before a pick and on OK. The layers are written only on OK. The globals are read
// again at each access, so they must keep their values from construction until the dialog has
// ended.
IMPLEMENT_DYNAMIC(CCommonLayerMaskDlg, CModelessDialog)

CString g_strMaskIniSection, g_strMaskFirstUseKey, g_strMaskLayersSection;

namespace {

enum Control : int {
  kLayers = 53335,
  kWholeNames = 53336,
  kKeywords = 53337,
  kPick = 53338,
  kBlockPick = 53339,
  kOk = 53340,
  kCancel = 53341,
};

}  // namespace

static constexpr const wchar_t *styleKey = L"MaskStyle", *layersKey = L"layers", *lineEnd = L"\r\n";

static SettingsSection StoredLayers() {
  return SettingsSection(g_strMaskLayersSection, DataFilePath(L"SelectedEntityLayers.ini"));
}

BEGIN_MESSAGE_MAP(CCommonLayerMaskDlg, CModelessDialog)
ON_BN_CLICKED(kWholeNames, &CCommonLayerMaskDlg::OnMaskStyle)
ON_BN_CLICKED(kKeywords, &CCommonLayerMaskDlg::OnMaskStyle)
ON_EN_KILLFOCUS(kLayers, &CCommonLayerMaskDlg::OnLayersLeft)
ON_CONTROL_RANGE(BN_CLICKED, kPick, kBlockPick, &CCommonLayerMaskDlg::OnPick)
ON_BN_CLICKED(kOk, &CCommonLayerMaskDlg::OnOK)
ON_BN_CLICKED(kCancel, &CCommonLayerMaskDlg::OnCancel)
END_MESSAGE_MAP()

CCommonLayerMaskDlg::CCommonLayerMaskDlg()
    : CModelessDialog(53334), m_nMaskStyle(SettingsSection(g_strMaskIniSection).Number(styleKey)) {
  ReadLayers();
  const bool firstUse = SettingsSection(g_strMaskIniSection).Number(g_strMaskFirstUseKey, 1) != 0;
  // The axis layers are offered only when all three hold: nothing is stored, the dialog was not
  // yet confirmed, and the section is the one named here. OnOK writes 0 to the first-use key, so a
  // list that was confirmed empty stays empty.
  if (!m_layers.IsEmpty() || !firstUse || g_strMaskLayersSection.CompareNoCase(L"ParallelDimLayerMask") != 0)
    return;
  TDPtrList<CString> axisLayers;
  GetSpecialAxisLayersName(axisLayers);
  for (const CString& layer : axisLayers) m_layers.Add(layer);
}

void CCommonLayerMaskDlg::ReadLayers() {
  SplitLayerString(StoredLayers().Text(layersKey), m_layers);
}

void CCommonLayerMaskDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLayers, m_edit);
  // The variable gets the index of the pressed button within its group, counted from kWholeNames:
  // 53336 gives 0, 53337 gives 1.
  DDX_Radio(exchange, kWholeNames, m_nMaskStyle);
}

void CCommonLayerMaskDlg::TakeLines() {
  SplitTextLines(lineEnd, m_edit.GetWindowTextW(), m_layers);
}
void CCommonLayerMaskDlg::ShowLines() {
  ShowFromEnd(m_edit, JoinLayers(m_layers, lineEnd));
}

BOOL CCommonLayerMaskDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  ShowLines();
  m_edit.SetFocus();
  // FALSE tells the framework that the focus was set here; TRUE would move it to the first
  // control.
  return FALSE;
}

// Saved at once, so it holds even when the dialog is cancelled.
void CCommonLayerMaskDlg::OnMaskStyle() {
  UpdateData(TRUE);
  SettingsSection(g_strMaskIniSection).Write(styleKey, m_nMaskStyle);
}

void CCommonLayerMaskDlg::OnLayersLeft() {
  // A local list, so leaving the edit only tidies its text and m_layers stays as it was.
  CStringArray lines;
  SplitTextLines(lineEnd, m_edit.GetWindowTextW(), lines);
  m_edit.SetWindowText(JoinLayers(lines, lineEnd));
}

void CCommonLayerMaskDlg::OnPick(UINT button) {
  // Takes in what was typed since the last pick, so that the picked layers join it and ShowLines
  // does not overwrite it.
  TakeLines();
  BeginEditorCommand();
  const bool found = button == kPick ? PickLayers(m_layers) : PickBlockLayers(m_layers, BlockPick::Mask);
  CompleteEditorCommand(TRUE);
  if (found) ShowLines();
}

void CCommonLayerMaskDlg::OnOK() {
  SettingsSection(g_strMaskIniSection).Write(g_strMaskFirstUseKey, 0);
  const CString layers = LayerStringOfLines(m_edit.GetWindowTextW());
  // Filled from the same string that is stored, so GetLayers agrees with what a dialog made later
  // will read.
  SplitLayerString(layers, m_layers);
  StoredLayers().Write(layersKey, layers);
  EndDialog(IDOK);
}

void CCommonLayerMaskDlg::OnCancel() {
  // Picks have already changed m_layers through TakeLines, so the stored list is read again for
  // callers that ask after a cancel.
  ReadLayers();
  EndDialog(IDCANCEL);
}
