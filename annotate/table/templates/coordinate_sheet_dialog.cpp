// Shows the chosen template and lets the user pick another one.
#include "annotate/table/templates/coordinate_sheet_dialog.h"

#include "annotate/table/templates/sheet_templates.h"
#include "platform/kernel/services/registry.h"

// Keeps one template name, m_name, shared by the settings, the picker and the preview. A choice
// changes only this member; it reaches the settings when SaveSheetSetting is called.
IMPLEMENT_DYNAMIC(CSelectCoordSheetDlg, LumCAcUiDialog)

namespace {

enum Control : int { kPreview = 1296, kChoose = 5075 };

}  // namespace

static TRegProperty Stored() {
  return TRegProperty(CString(GetRegLocation()) + L"\\Settings", L"Sheet");
}

BEGIN_MESSAGE_MAP(CSelectCoordSheetDlg, LumCAcUiDialog)
ON_BN_CLICKED(kChoose, &CSelectCoordSheetDlg::OnChoose)
ON_STN_CLICKED(kPreview, &CSelectCoordSheetDlg::OnChoose)
END_MESSAGE_MAP()

int CSelectCoordSheetDlg::LoadSheetSetting() {
  // An absent or empty setting falls back to this name, so m_name is never empty afterwards.
  if (!Stored().GetValue(L"CoordTable", m_name) || m_name.IsEmpty()) m_name = L"Sheet(00000026)";
  return 1;
}

int CSelectCoordSheetDlg::SaveSheetSetting() const {
  Stored().SetValue(L"CoordTable", m_name);
  return 1;
}

BOOL CSelectCoordSheetDlg::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  // A name set before the dialog opens wins over the stored one.
  if (m_name.IsEmpty()) LoadSheetSetting();
  preview_.SubclassDlgItem(kPreview, this);
  return TRUE;
}

void CSelectCoordSheetDlg::OnChoose() {
  PickSheetStyle(*this, m_name);
  // The preview holds a reference to m_name, so a repaint is enough to show the new choice.
  preview_.Invalidate();
}
