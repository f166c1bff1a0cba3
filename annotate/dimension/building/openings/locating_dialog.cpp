// Dialog 1157.
#include "annotate/dimension/building/openings/locating_dialog.h"

// Keeps the chosen mode in one static integer shared by all instances, so GetLocateMode needs no
// dialog and the next dialog opens with the last choice.
IMPLEMENT_DYNAMIC(CInsideDoorTagDlg, CModelessDialog)

static int g_nInDoorTagMode = kByAxis;

namespace {

enum Control : int { kAxis = 1311, kAxisAndPier = 1312, kPier = 1313 };

}  // namespace

BEGIN_MESSAGE_MAP(CInsideDoorTagDlg, PromptDialog)
ON_BN_CLICKED(kAxis, &CInsideDoorTagDlg::OnModeClicked)
ON_BN_CLICKED(kPier, &CInsideDoorTagDlg::OnModeClicked)
ON_BN_CLICKED(kAxisAndPier, &CInsideDoorTagDlg::OnModeClicked)
END_MESSAGE_MAP()

LocateMode CInsideDoorTagDlg::GetLocateMode() {
  return static_cast<LocateMode>(g_nInDoorTagMode);
}

void CInsideDoorTagDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  // DDX_Radio stores a button's position in its group, not its ID, so the template's order must
  // match the values of LocateMode.
  DDX_Radio(exchange, kAxis, g_nInDoorTagMode);
}

void CInsideDoorTagDlg::OnModeClicked() {
  const int before = g_nInDoorTagMode;
  UpdateData(TRUE);
  if (g_nInDoorTagMode != before) Restart();
}
