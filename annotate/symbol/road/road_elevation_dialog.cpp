// Fields of dialog 1138.
#include "annotate/symbol/road/road_elevation_dialog.h"

#include <utility>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/settings_file.h"
#include "platform/kernel/services/registry.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

namespace {

enum Control : int { kTwoMarks = 1297, kOneMark = 1298, kSlope = 1299, kSlopeLabel = 1300 };

}  // namespace

// Read from the registry once.
static struct {
  bool isRead = false;
  int mode = 0;
  CString slope = L"0";
} settings;

static void Exchange(SettingsWay way) {
  const SettingsExchange stored(
      TRegProperty(CString(GetRegLocation()) + L"\\Settings\\AllControlWndData", L"RoadElev"), way);
  stored.Switch(L"RoadElevMode", settings.mode);
  stored.Value(L"RoadElevSlope", settings.slope);
}

BEGIN_MESSAGE_MAP(CRoadElevDlg, PromptDialog)
ON_BN_CLICKED(kTwoMarks, &CRoadElevDlg::OnMode)
ON_BN_CLICKED(kOneMark, &CRoadElevDlg::OnMode)
ON_EN_KILLFOCUS(kSlope, &CRoadElevDlg::OnSlopeLeft)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

CRoadElevDlg::CRoadElevDlg(CWnd* parent) : PromptDialog(1138, parent) {
  if (std::exchange(settings.isRead, true)) return;
  Exchange(SettingsWay::kRead);
  if (!IsDecimalNumber(settings.slope)) settings.slope = L"0";
}

CRoadElevDlg::~CRoadElevDlg() {
  Exchange(SettingsWay::kWrite);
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
  EnableItems({kSlope}, settings.mode);
  AddTip(kSlopeLabel, L"正值为上坡，负值为下坡");
  return TRUE;
}

void CRoadElevDlg::OnMode() {
  const int before = settings.mode;
  UpdateData(TRUE);
  EnableItems({kSlope}, settings.mode);
  if (settings.mode != before) Restart();
}

void CRoadElevDlg::OnSlopeLeft() {
  TypedNumber(*this, kSlope, settings.slope, NumberKind::kSigned).Left();
}

HBRUSH CRoadElevDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = PromptDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kSlopeLabel) dc->SetTextColor(RGB(0, 0, 255));
  return brush;
}
