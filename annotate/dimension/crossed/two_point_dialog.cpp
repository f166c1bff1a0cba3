// Dialog 1163: options of the two-point dimension.
#include "annotate/dimension/crossed/two_point_dialog.h"

// Carries the options between the boxes, the public members and the user's settings. They are read
// from the settings when the dialog opens and written back when SaveSettingsAndClose ends it; in
// between, clicks change the members and call Restart.
IMPLEMENT_DYNAMIC(CTwoPtDimDlg, CModelessDialog)

namespace {

enum Control : int {
  kWalls = 1116,
  kColumns = 1117,
  kWindows = 1118,
  kTotal = 1119,
  kAtMiddle = 1328,
  kAtFaces = 1329,
  kLines = 1330
};

}  // namespace

BEGIN_MESSAGE_MAP(CTwoPtDimDlg, PromptDialog)
ON_BN_CLICKED(kLines, &CTwoPtDimDlg::OnClickAxis)
ON_BN_CLICKED(kWalls, &CTwoPtDimDlg::OnClickWall)
ON_BN_CLICKED(kColumns, &CTwoPtDimDlg::OnClickColumn)
ON_BN_CLICKED(kWindows, &CTwoPtDimDlg::OnClickWindow)
ON_BN_CLICKED(kAtMiddle, &CTwoPtDimDlg::Restart)
ON_BN_CLICKED(kTotal, &CTwoPtDimDlg::Restart)
ON_BN_CLICKED(kAtFaces, &CTwoPtDimDlg::Restart)
END_MESSAGE_MAP()

CTwoPtDimDlg::CTwoPtDimDlg(CWnd* parent) : PromptDialog(1163, parent) {}

void CTwoPtDimDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kAtMiddle, m_nWallTag);
  DDX_Check(exchange, kTotal, m_bAllSize);
  DDX_Check(exchange, kLines, m_bAxis);
  DDX_Check(exchange, kWalls, m_bWall);
  DDX_Check(exchange, kColumns, m_bColumn);
  DDX_Check(exchange, kWindows, m_bWindow);
}

void CTwoPtDimDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(UserSettings(), way);
  stored.Value(L"TwoPtDimWallTag", m_nWallTag);
  stored.Value(L"TwoPtDimAxis", m_bAxis);
  // The names are keys of stored values, so a changed spelling, even here, would lose what the
  // user had chosen.
  stored.Value(L"TwoPtDimColoumn", m_bColumn);
  stored.Value(L"TwoPtDimAllSize", m_bAllSize);
  stored.Value(L"TwoPtDimWall", m_bWall);
  stored.Value(L"TwoPtDimWindow", m_bWindow);
}

BOOL CTwoPtDimDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  UpdateData(TRUE);
  Exchange(SettingsWay::kRead);
  // Written back at once, so the settings hold a value for each option from the first opening on.
  Exchange(SettingsWay::kWrite);
  EnableWallModes();
  UpdateData(FALSE);
  return TRUE;
}

void CTwoPtDimDlg::EnableWallModes() {
  EnableItems({kAtMiddle, kAtFaces}, m_bWall);
}

// At least one kind of objects is always ticked.
void CTwoPtDimDlg::KeepOneObject(int& clicked) {
  UpdateData(TRUE);
  // clicked refers to the member of the clicked box, so this must follow UpdateData(TRUE), which
  // would overwrite it. If walls alone were ticked and are cleared, m_bWall returns to 1 and the
  // box is ticked again below.
  if (!m_bAxis && !m_bWall && !m_bColumn && !m_bWindow) clicked = 1;
  EnableWallModes();
  UpdateData(FALSE);
  Restart();
}

int CTwoPtDimDlg::SaveSettingsAndClose() {
  // The boxes are read while the window still exists; the members outlive it.
  UpdateData(TRUE);
  Exchange(SettingsWay::kWrite);
  UpdateData(FALSE);
  DestroyWindow();
  return 1;
}
