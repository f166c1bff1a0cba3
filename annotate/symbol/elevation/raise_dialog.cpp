// Fields of dialog 1186.
#include "annotate/symbol/elevation/raise_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// Holds the difference as text in metres without a sign, and the direction beside it, in settings
// that outlast the dialog. Typing and picking both end up in that text. Difference() is static and
// reads only the settings, so the command needs nothing from the dialog itself.
enum Control : int { kRaise = 1337, kLower = 1338, kPick = 1339, kDifference = 1340 };

}  // namespace

// As long as the module is loaded.
static struct {
  // The place of the pressed button counted from kRaise: 0 raises, 1 lowers.
  int lowers = 0;
  CString difference = L"3.000";
} settings;

BEGIN_MESSAGE_MAP(CChangeValElevDlg, PromptDialog)
ON_BN_CLICKED(kRaise, &CChangeValElevDlg::OnDirection)
ON_BN_CLICKED(kLower, &CChangeValElevDlg::OnDirection)
ON_EN_CHANGE(kDifference, &CChangeValElevDlg::OnDifference)
ON_EN_KILLFOCUS(kDifference, &CChangeValElevDlg::OnDifferenceLeft)
ON_BN_CLICKED(kPick, &CChangeValElevDlg::OnPickDifference)
END_MESSAGE_MAP()

CChangeValElevDlg::CChangeValElevDlg(CWnd* parent)
    : PromptDialog(1186, parent),
      difference_(*this, kDifference, settings.difference, NumberKind::kPlainUnsigned) {}

double CChangeValElevDlg::Difference() {
  const double difference = _wtof(settings.difference);
  return settings.lowers ? -difference : difference;
}

void CChangeValElevDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPick, pick_);
  DDX_Radio(exchange, kRaise, settings.lowers);
  ExchangeNumberText(exchange, kDifference, settings.difference, NumberKind::kPlainUnsigned);
}

BOOL CChangeValElevDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  TintButtons({&pick_});
  return TRUE;
}

void CChangeValElevDlg::OnDifference() {
  CString typed;
  GetDlgItemText(kDifference, typed);
  // A blank brings back the last accepted text, and the field's own check is not asked.
  if (typed.Find(L' ') >= 0)
    PutBack(*this, kDifference, settings.difference);
  else
    difference_.Typed();
}

void CChangeValElevDlg::OnDifferenceLeft() {
  difference_.Left();
}

void CChangeValElevDlg::OnPickDifference() {
  constexpr double kMetre = 1000;
  // The distance is asked for in drawing units. In a drawing in millimetres "3.000" offers 3000,
  // and a picked 4500 is kept as "4.500". If the prompt is cancelled, the old text stays.
  double distance = _wtof(settings.difference) * FromMillimetres(kMetre);
  BeginEditorCommand();
  if (GetDistWithDefault(L"\n高度变化值", distance, kAboveZero) == RTNORM) {
    settings.difference = RoundedText(distance / FromMillimetres(kMetre), 3);
    UpdateData(FALSE);
  }
  // Has to follow BeginEditorCommand whether or not a distance was given.
  CompleteEditorCommand(TRUE);
  VekExport::PostCommand(L"AU ");  // the selection that waits goes on
}
