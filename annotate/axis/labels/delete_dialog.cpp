// Dialog 6273.
#include "annotate/axis/labels/delete_dialog.h"

// Stored options reach the check boxes through two members when the dialog opens; a click on
// either box copies both back, and destruction saves them.
IMPLEMENT_DYNAMIC(CDlgDelAxisLabel, CModelessDialog)

namespace {

enum Control : int { kSortLabel = 6274, kMergeDim = 6281 };

}  // namespace

BEGIN_MESSAGE_MAP(CDlgDelAxisLabel, CModelessDialog)
ON_BN_CLICKED(kMergeDim, &CDlgDelAxisLabel::OnOptionChanged)
ON_BN_CLICKED(kSortLabel, &CDlgDelAxisLabel::OnOptionChanged)
END_MESSAGE_MAP()

CDlgDelAxisLabel::~CDlgDelAxisLabel() {
  // Needs no window: the members already hold the state after the last click.
  Exchange(SettingsWay::kWrite);
}

void CDlgDelAxisLabel::Exchange(SettingsWay way) {
  const SettingsExchange stored(section_, way);
  stored.Value(L"MergeDim", mergeDim_);
  stored.Value(L"SortLabel", sortLabel_);
}

void CDlgDelAxisLabel::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Check(exchange, kMergeDim, mergeDim_);
  DDX_Check(exchange, kSortLabel, sortLabel_);
}

BOOL CDlgDelAxisLabel::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  // Comes before UpdateData, which fills the boxes from the members; otherwise they would show the
  // initial 1.
  Exchange(SettingsWay::kRead);
  UpdateData(FALSE);
  return TRUE;
}
