// Dialog 1086: the layer filter of the batch commands.
#include "annotate/frame/layers/layer_filter_dialog.h"

#include <utility>

#include "annotate/frame/layers/layer_lines.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/window/window_place.h"

// Edits a list of layer names in a resizable dialog and ends with IDOK in two ways. OnOK stores
// the list in g_strSiftLayers and in the file, while OnPick only leaves the edited text in
// g_strSiftPickText and raises g_bSiftPicking. The constructor of the next dialog takes both over
// and resets them, and AddLayers then adds the picked names.
IMPLEMENT_DYNAMIC(CLayerSiftDlg, CModelessDialog)

CString g_strSiftLayers, g_strSiftPickText;
int g_bSiftPicking = 0;

namespace {

enum Control : int { kPick = 1247, kLayers = 1250 };

}  // namespace

BEGIN_MESSAGE_MAP(CLayerSiftDlg, CModelessDialog)
ON_BN_CLICKED(kPick, &CLayerSiftDlg::OnPick)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

CLayerSiftDlg::CLayerSiftDlg(CWnd* parent)
    : CModelessDialog(1086, parent), file_(DataFilePath(L"LayerFiltration.txt")) {
  const CString waiting = std::exchange(g_strSiftPickText, CString());
  // The flag decides, not the text: the user may have emptied the box before picking.
  comesFromPick_ = std::exchange(g_bSiftPicking, 0) != 0;
  SplitLayerString(comesFromPick_ ? waiting : g_strSiftLayers, m_layers);
}

void CLayerSiftDlg::LoadLayerFile() {
  // Names are merged into those already held; an empty result leaves the global list alone.
  if (file_.ReadLayers(m_layers) && !m_layers.IsEmpty()) g_strSiftLayers = GetLayerString();
}

void CLayerSiftDlg::AddLayers(const CStringArray& layers) {
  if (layers.IsEmpty() && !comesFromPick_) LoadLayerFile();
  for (const CString& name : layers) AddLayer(m_layers, name);
}

void CLayerSiftDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLayers, m_edit);
  DDX_Control(exchange, kPick, m_btnPick);
}

BOOL CLayerSiftDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  ShowFromEnd(m_edit, LayerLines(m_layers));
  TintButtons({&m_btnPick});
  SetIcon(LoadIcon(AfxFindResourceHandle(1093, RT_ICON), 1093));

  // Measured before anything moves, since PlaceControls derives the whole layout from these two
  // values.
  corner_ = PlaceInParent(m_edit).TopLeft();
  button_ = PlaceInParent(m_btnPick).Size();
  CRect room;
  GetClientRect(room);
  PlaceControls(room.Size());
  m_edit.SetFocus();
  // FALSE keeps the focus just set; TRUE would let Windows choose the control.
  return FALSE;
}

void CLayerSiftDlg::OnSize(UINT type, int width, int height) {
  CModelessDialog::OnSize(type, width, height);
  // Sizes can arrive before OnInitDialog has measured the template; corner_.x is still -1 then.
  if (corner_.x >= 0) PlaceControls({width, height});
}

// The edit takes the room that the column of buttons at its right leaves.
void CLayerSiftDlg::PlaceControls(CSize room) {
  const int margin = corner_.x, bottom = room.cy - corner_.y, column = room.cx - margin - button_.cx;
  m_edit.MoveWindow(CRect(margin, corner_.y, column - margin, bottom));
  m_btnPick.MoveWindow(CRect({column, corner_.y}, button_));
  // Built from the bottom up, with half a button between: bottom 292 and height 21 put Cancel at
  // 271 and OK at 240.
  const int cancel = bottom - button_.cy, ok = cancel - button_.cy / 2 - button_.cy;
  GetDlgItem(IDCANCEL)->MoveWindow(CRect({column, cancel}, button_));
  GetDlgItem(IDOK)->MoveWindow(CRect({column, ok}, button_));
}

void CLayerSiftDlg::OnGetMinMaxInfo(MINMAXINFO* info) {
  info->ptMinTrackSize = {270, 174};
}

void CLayerSiftDlg::OnPick() {
  g_bSiftPicking = 1;
  g_strSiftPickText = LayerStringOfLines(m_edit.GetWindowTextW());
  EndDialog(IDOK);
}

void CLayerSiftDlg::OnOK() {
  g_strSiftLayers = LayerStringOfLines(m_edit.GetWindowTextW());
  // Splitting drops blank lines, so the file and GetLayerString get names only.
  SplitLayerString(g_strSiftLayers, m_layers);
  file_.WriteLayers(m_layers);
  EndDialog(IDOK);
}
