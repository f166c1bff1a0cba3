// Dialog 57203.
#include "annotate/dimension/radius/wheelchair_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/painting/device_context.h"

// Shows the global wheelchair settings and changes them in place. A click on a picture chooses the
// content at once, while the diameter is checked when its field is left and again on OK. The same
// Exchange reads and writes the registry, so names and fields cannot drift apart; undoing on
// Cancel is left to the caller.
IMPLEMENT_DYNAMIC(CWheelChariDimSetDlg, CModelessDialog)

WheelchairSettings g_wheelchair;

namespace {

enum Control : int { kWheelchair = 57204, kDimension = 57205, kDiameter = 57207 };

}  // namespace

void WheelchairSettings::Exchange(SettingsWay way) {
  const SettingsExchange stored(
      TRegProperty(CString(GetRegLocation()) + L"\\DialogPosition", L"WheelChariDimDialog"), way);
  stored.Value(L"DIAM", diameter);
  stored.Value(L"Mode", isDimension);
  stored.Switch(L"WheelchairMode", byTwoPoints);
}

BEGIN_MESSAGE_MAP(CWheelChariDimSetDlg, CModelessDialog)
ON_WM_PAINT()
ON_BN_CLICKED(kWheelchair, &CWheelChariDimSetDlg::OnWheelchair)
ON_BN_CLICKED(kDimension, &CWheelChariDimSetDlg::OnDimension)
ON_EN_KILLFOCUS(kDiameter, &CWheelChariDimSetDlg::OnDiameterLeft)
END_MESSAGE_MAP()

void CWheelChariDimSetDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  if (!exchange->m_bSaveAndValidate)
    SetDlgItemText(kDiameter, g_wheelchair.diameter);
  else if (!TypedNumber(*this, kDiameter, g_wheelchair.diameter, NumberKind::kPositive).Left())
    exchange->Fail();
}

void CWheelChariDimSetDlg::OnOK() {
  // With a bad diameter the dialog stays open and nothing is stored.
  if (!UpdateData(TRUE)) return;
  g_wheelchair.Exchange(SettingsWay::kWrite);
  CModelessDialog::OnOK();
}

void CWheelChariDimSetDlg::Choose(int isDimension) {
  g_wheelchair.isDimension = isDimension;
  PaintChoices();
}

void CWheelChariDimSetDlg::OnPaint() {
  // Unused by name but needed: it validates the window, or WM_PAINT would come again without end.
  CPaintDC dc(this);
  PaintChoices();
}

void CWheelChariDimSetDlg::PaintChoices() {
  PaintChoice(*this, kWheelchair, L"kivra(轮椅直径1)", !g_wheelchair.isDimension);
  PaintChoice(*this, kDimension, L"kivra(轮椅直径2)", g_wheelchair.isDimension != 0);
}
