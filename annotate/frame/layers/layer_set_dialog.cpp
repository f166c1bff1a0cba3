// Dialog 6300: a set of layers for its owner.
#include "annotate/frame/layers/layer_set_dialog.h"

#include "annotate/frame/layers/layer_lines.h"
#include "annotate/frame/layers/layer_pick.h"
#include "annotate/frame/settings_file.h"
#include "platform/host/drawing/ads.h"

// Shows a set of layers from a file and lets the user type or pick more. The constructor reads the
// file into m_layers, and while the dialog is open the text of the edit is the working copy. Picks
// go from that text through a local set back into the text. Only OK carries it over to m_layers
// and the file, so after a cancel the owner still gets the old set. The match mode is not written
// to the file.
IMPLEMENT_DYNAMIC(CDlgLayerFilter, CModelessDialog)

namespace {

// The two pick buttons need neighbouring ids, because the message map handles them as one range.
enum Control : int { kWholeNames = 6298, kLayers = 6301, kPick = 6304, kBlockPick = 6305 };

}  // namespace

BEGIN_MESSAGE_MAP(CDlgLayerFilter, CModelessDialog)
ON_CONTROL_RANGE(BN_CLICKED, kPick, kBlockPick, &CDlgLayerFilter::OnPick)
END_MESSAGE_MAP()

CDlgLayerFilter::CDlgLayerFilter(const wchar_t* fileName, CWnd* parent)
    : CModelessDialog(6300, parent), file_(FindSysFile(fileName)) {
  CStringArray layers;
  file_.ReadLayers(layers);
  m_layers.insert(layers.begin(), layers.end());
}

void CDlgLayerFilter::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLayers, m_edit);
  DDX_Control(exchange, kPick, pick_);
  DDX_Control(exchange, kBlockPick, blockPick_);
  DDX_Radio(exchange, kWholeNames, m_nMatchMode);
}

BOOL CDlgLayerFilter::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  ShowFromEnd(m_edit, LayerLines(m_layers));
  TintButtons({&pick_, &blockPick_});
  m_edit.SetFocus();
  return FALSE;
}

CStringArray CDlgLayerFilter::EditedLayers() const {
  CStringArray lines;
  SplitTextLines(L"\r\n", m_edit.GetWindowTextW(), lines);
  return lines;
}

void CDlgLayerFilter::OnPick(UINT button) {
  BeginEditorCommand();
  const CStringArray lines = EditedLayers();
  std::set<CString> layers(lines.begin(), lines.end());
  // After RTCAN the local set may already hold some picks; it is dropped and the edit keeps its
  // text.
  if (PickLayerSet(layers, button == kBlockPick) != RTCAN) ShowFromEnd(m_edit, LayerLines(layers));
  CompleteEditorCommand(TRUE);
}

void CDlgLayerFilter::OnOK() {
  // Brings the pressed radio button into m_nMatchMode for the owner.
  if (!UpdateData(TRUE)) return;
  const CStringArray lines = EditedLayers();
  m_layers = {lines.begin(), lines.end()};
  // The file gets the lines in the order of the edit, while m_layers is sorted and free of
  // duplicates.
  file_.WriteLayers(lines);
  EndDialog(IDOK);
}
