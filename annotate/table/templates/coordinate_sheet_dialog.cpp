// Shows the chosen template and lets the user pick another one.
#include "annotate/table/templates/coordinate_sheet_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/painting/images.h"

IMPLEMENT_DYNAMIC(CSelectCoordSheetDlg, LumCAcUiDialog)

enum Control : int { kPreview = 1296, kChoose = 5075 };

static TRegProperty Stored() {
  return TRegProperty(CString(GetRegLocation()) + L"\\Settings", L"Sheet");
}

BEGIN_MESSAGE_MAP(CSelectCoordSheetDlg, LumCAcUiDialog)
ON_BN_CLICKED(kChoose, &CSelectCoordSheetDlg::OnChoose)
ON_STN_CLICKED(kPreview, &CSelectCoordSheetDlg::OnChoose)
ON_WM_PAINT()
ON_WM_SETCURSOR()
END_MESSAGE_MAP()

int CSelectCoordSheetDlg::LoadSheetSetting() {
  if (!Stored().GetValue(L"CoordTable", m_name) || m_name.IsEmpty()) m_name = L"Sheet(00000026)";
  return 1;
}

int CSelectCoordSheetDlg::SaveSheetSetting() const {
  Stored().SetValue(L"CoordTable", m_name);
  return 1;
}

BOOL CSelectCoordSheetDlg::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  if (m_name.IsEmpty()) LoadSheetSetting();
  return TRUE;
}

void CSelectCoordSheetDlg::OnChoose() {
  PickSheetStyle(*this, m_name);
  Invalidate();
}

void CSelectCoordSheetDlg::OnPaint() {
  LumCAcUiDialog::Default();
  PaintSlide(*GetDlgItem(kPreview), VekGeLib::g_sDwbPath + m_name, DrawingGround());
}

BOOL CSelectCoordSheetDlg::OnSetCursor(CWnd* window, UINT hit, UINT message) {
  if (window != GetDlgItem(kPreview)) return LumCAcUiDialog::OnSetCursor(window, hit, message);
  SetCursor(LoadCursor(nullptr, IDC_HAND));
  return TRUE;
}
