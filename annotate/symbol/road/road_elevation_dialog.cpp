// Fields of dialog 1138.
#include "annotate/symbol/road/road_elevation_dialog.h"

#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/registry.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

enum Control : int { kTwoMarks = 1297, kOneMark = 1298, kSlope = 1299, kSlopeLabel = 1300 };

// Read from the registry once.
static struct {
  bool isRead = false;
  int mode = 0;
  CString slope = L"0";
} settings;

static TRegProperty Stored() {
  return TRegProperty(CString(GetRegLocation()) + L"\\Settings\\AllControlWndData", L"RoadElev");
}

BEGIN_MESSAGE_MAP(CRoadElevDlg, PromptDialog)
ON_BN_CLICKED(kTwoMarks, &CRoadElevDlg::OnMode)
ON_BN_CLICKED(kOneMark, &CRoadElevDlg::OnMode)
ON_EN_KILLFOCUS(kSlope, &CRoadElevDlg::OnSlopeLeft)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

CRoadElevDlg::CRoadElevDlg(CWnd* parent) : PromptDialog(1138, parent) {
  if (std::exchange(settings.isRead, true)) return;
  Stored().GetValue(L"RoadElevMode", settings.mode);
  Stored().GetValue(L"RoadElevSlope", settings.slope);
  settings.mode = settings.mode == 1;
  if (!LumUtility::IsDigital(settings.slope)) settings.slope = L"0";
}

CRoadElevDlg::~CRoadElevDlg() {
  Stored().SetValue(L"RoadElevMode", settings.mode);
  Stored().SetValue(L"RoadElevSlope", settings.slope);
}

int CRoadElevDlg::GetMode() const {
  return settings.mode;
}
double CRoadElevDlg::GetSlope() const {
  return _wtof(settings.slope);
}

void CRoadElevDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kTwoMarks, settings.mode);
  if (!exchange->m_bSaveAndValidate) SetDlgItemText(kSlope, settings.slope);
}

BOOL CRoadElevDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  GetDlgItem(kSlope)->EnableWindow(settings.mode);
  AddTip(kSlopeLabel, L"正值为上坡，负值为下坡");
  return TRUE;
}

void CRoadElevDlg::OnMode() {
  const int before = settings.mode;
  UpdateData(TRUE);
  GetDlgItem(kSlope)->EnableWindow(settings.mode);
  if (settings.mode == before || !IsCommandWaiting()) return;
  restart_ = true;
  VekExport::PostCommand(L"\x1B");
}

void CRoadElevDlg::OnSlopeLeft() {
  CString typed;
  GetDlgItemText(kSlope, typed);
  if (LumUtility::IsDigital(typed) && typed[0] != L'+') {
    settings.slope = typed;
    return;
  }
  SetDlgItemText(kSlope, settings.slope);
  Tell(*this, L"请输入数字！");
}

HBRUSH CRoadElevDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = PromptDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kSlopeLabel) dc->SetTextColor(RGB(0, 0, 255));
  return brush;
}
