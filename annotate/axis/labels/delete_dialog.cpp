// Dialog 6273.
#include "annotate/axis/labels/delete_dialog.h"

#include "annotate/frame/settings_file.h"

IMPLEMENT_DYNAMIC(CDlgDelAxisLabel, CModelessDialog)

enum Control : int { kSortLabel = 6274, kMergeDim = 6281 };
static constexpr wchar_t kMergeDimKey[] = L"MergeDim", kSortLabelKey[] = L"SortLabel";

BEGIN_MESSAGE_MAP(CDlgDelAxisLabel, CModelessDialog)
ON_BN_CLICKED(kMergeDim, &CDlgDelAxisLabel::OnOptionChanged)
ON_BN_CLICKED(kSortLabel, &CDlgDelAxisLabel::OnOptionChanged)
END_MESSAGE_MAP()

CDlgDelAxisLabel::~CDlgDelAxisLabel() {
  const SettingsSection stored(section_);
  stored.Write(kMergeDimKey, mergeDim_);
  stored.Write(kSortLabelKey, sortLabel_);
}

void CDlgDelAxisLabel::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Check(exchange, kMergeDim, mergeDim_);
  DDX_Check(exchange, kSortLabel, sortLabel_);
}

BOOL CDlgDelAxisLabel::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  const SettingsSection stored(section_);
  mergeDim_ = stored.Number(kMergeDimKey, 1);
  sortLabel_ = stored.Number(kSortLabelKey, 1);
  UpdateData(FALSE);
  return TRUE;
}
