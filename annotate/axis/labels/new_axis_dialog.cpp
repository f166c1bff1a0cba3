// Dialogs 1156 and 1155.
#include "annotate/axis/labels/new_axis_dialog.h"

#include "annotate/frame/dialogs.h"
#include "platform/windows/painting/device_context.h"

// Shows the choices for a new axis in two modeless dialogs that share their code and differ in a
// Look of control numbers and slides. The side mode is exchanged directly with the static
// settings, while the two check boxes go through members that reach the settings only in
// SaveAndClose.
IMPLEMENT_DYNAMIC(CAddAxisNumDlg, CModelessDialog)
IMPLEMENT_DYNAMIC(CAddAxixDlg, CModelessDialog)

namespace {

enum Control : int { kFirstOption = 1310, kRenumber = 1313, kLastOption = 1316 };

}  // namespace

const NewAxisDialog::Look CAddAxisNumDlg::look = {
    1156, 1314, 1317, 52019, {L"Kivra(FILLAXLENO1)", L"Kivra(FILLAXLENO2)", L"Kivra(FILLAXLENO3)"}};
const NewAxisDialog::Look CAddAxixDlg::look = {
    1155, 1310, 1312, 52035, {L"Kivra(ADDAXIS1)", L"Kivra(ADDAXIS2)", L""}};
NewAxisDialog::Settings CAddAxisNumDlg::settings;
NewAxisDialog::Settings CAddAxixDlg::settings;

BEGIN_MESSAGE_MAP(NewAxisDialog, CModelessDialog)
ON_COMMAND_RANGE(kFirstOption, kLastOption, &NewAxisDialog::OnOptionChanged)
ON_WM_PAINT()
END_MESSAGE_MAP()

void NewAxisDialog::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, look_.sides, settings_.sideMode);
  DDX_Check(exchange, look_.sub, m_bSub);
  DDX_Check(exchange, kRenumber, m_bRenumber);
}

BOOL NewAxisDialog::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  m_bSub = settings_.sub;
  m_bRenumber = settings_.renumber;
  // Must come before PaintPreview, which reads the controls back and would otherwise overwrite the
  // members just loaded.
  UpdateData(FALSE);
  PaintPreview();
  return TRUE;
}

void NewAxisDialog::SaveAndClose() {
  // The controls have to be read before DestroyWindow takes them away.
  UpdateData(TRUE);
  settings_.sub = m_bSub;
  settings_.renumber = m_bRenumber;
  DestroyWindow();
}

void NewAxisDialog::PaintPreview() {
  // Brings the side mode up to date, since it picks the slide below.
  UpdateData(TRUE);
  CWnd* const preview = GetDlgItem(look_.preview);
  if (!preview) {
    Tell(*this, L"得到控件无效");
    return;
  }
  PaintSlide(*preview, look_.slides[settings_.sideMode], DrawingGround());
}

void NewAxisDialog::OnPaint() {
  CPaintDC dc(this);
  PaintPreview();
}
