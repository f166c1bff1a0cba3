// Dialog 1156.
#include "annotate/axis/labels/add_label_dialog.h"

#include "annotate/frame/dialogs.h"
#include "platform/windows/painting/device_context.h"

// Lets the user choose sides, sub number and renumbering, and shows a slide for the sides. The
// side mode is exchanged straight with a static, so GetSideMode needs no dialog; the two check
// boxes go through members, which OnInitDialog fills from statics and SaveAndClose writes back.
IMPLEMENT_DYNAMIC(CAddAxisNumDlg, CModelessDialog)

static int g_nAddLabelSideMode = CAddAxisNumDlg::kBothSides;
static int g_bAddLabelSub = 0, g_bAddLabelRenumber = 1;

enum Control : int { kRenumber = 1313, kSides = 1314, kSidesLast = 1316, kSub = 1317, kPreview = 52019 };

BEGIN_MESSAGE_MAP(CAddAxisNumDlg, CModelessDialog)
ON_BN_CLICKED(kSides, &CAddAxisNumDlg::PaintPreview)
ON_BN_CLICKED(kSides + 1, &CAddAxisNumDlg::PaintPreview)
ON_BN_CLICKED(kSidesLast, &CAddAxisNumDlg::PaintPreview)
ON_WM_PAINT()
END_MESSAGE_MAP()

CAddAxisNumDlg::CAddAxisNumDlg() : CModelessDialog(1156, nullptr) {}
int CAddAxisNumDlg::GetSideMode() {
  return g_nAddLabelSideMode;
}

void CAddAxisNumDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  // The index of the button is the SideMode, so the three must stay in that order.
  DDX_Radio(exchange, kSides, g_nAddLabelSideMode);
  DDX_Check(exchange, kSub, m_bSub);
  DDX_Check(exchange, kRenumber, m_bRenumber);
}

BOOL CAddAxisNumDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  m_bSub = g_bAddLabelSub;
  m_bRenumber = g_bAddLabelRenumber;
  UpdateData(FALSE);
  PaintPreview();
  return TRUE;
}

void CAddAxisNumDlg::SaveAndClose() {
  UpdateData(TRUE);
  g_bAddLabelSub = m_bSub;
  g_bAddLabelRenumber = m_bRenumber;
  UpdateData(FALSE);
  // Comes last, because UpdateData needs the controls.
  DestroyWindow();
}

void CAddAxisNumDlg::PaintPreview() {
  UpdateData(TRUE);
  CWnd* const preview = GetDlgItem(kPreview);
  if (!preview) {
    MessageBoxW(L"得到控件无效", L"岱衡软件");
    return;
  }
  CString slide;
  // Slides count from 1: kPickedSide, which is 1, shows slide 2.
  slide.Format(L"Kivra(FILLAXLENO%d)", g_nAddLabelSideMode == 0 ? 1 : g_nAddLabelSideMode == 1 ? 2 : 3);
  PaintSlide(*preview, slide, DrawingGround());
}

void CAddAxisNumDlg::OnPaint() {
  // Unused for drawing, but it validates the window; without it WM_PAINT would keep coming.
  CPaintDC dc(this);
  PaintPreview();
}
