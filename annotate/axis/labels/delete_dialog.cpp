// Dialog 6273.
#include "annotate/axis/labels/delete_dialog.h"

#include "annotate/frame/settings_file.h"
#include "platform/windows/files/ini_file.h"

IMPLEMENT_DYNAMIC(CDlgDelAxisLabel, CModelessDialog)

enum Control : int { kSortLabel = 6274, kMergeDim = 6281 };
static constexpr wchar_t kMergeDimKey[] = L"MergeDim", kSortLabelKey[] = L"SortLabel";

BEGIN_MESSAGE_MAP(CDlgDelAxisLabel, CModelessDialog)
ON_BN_CLICKED(kMergeDim, &CDlgDelAxisLabel::OnOptionChanged)
ON_BN_CLICKED(kSortLabel, &CDlgDelAxisLabel::OnOptionChanged)
END_MESSAGE_MAP()

CDlgDelAxisLabel::~CDlgDelAxisLabel() {
  const auto file = GetDlgDefaultDataIniPath();
  WritePrivateProfileStringW(section_, kMergeDimKey, mergeDim_ ? L"1" : L"0", file);
  WritePrivateProfileStringW(section_, kSortLabelKey, sortLabel_ ? L"1" : L"0", file);
}

void CDlgDelAxisLabel::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Check(exchange, kMergeDim, mergeDim_);
  DDX_Check(exchange, kSortLabel, sortLabel_);
}

BOOL CDlgDelAxisLabel::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  const auto file = GetDlgDefaultDataIniPath();
  mergeDim_ = GetPrivateProfileIntW(section_, kMergeDimKey, 1, file);
  sortLabel_ = GetPrivateProfileIntW(section_, kSortLabelKey, 1, file);
  UpdateData(FALSE);
  return TRUE;
}
