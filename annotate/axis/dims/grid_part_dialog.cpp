// Dialog 6100.
#include "annotate/axis/dims/grid_part_dialog.h"

IMPLEMENT_DYNAMIC(CAxisDim, CModelessDialog)

namespace {

// The unnumbered entries count on from 1085: kFirst is 1086, kGoesOn 1088 and kOneSide 1089.
enum Control : int {
  kBothSides = 1074,
  kFirstLabel = 1085,
  kFirst,
  kRuleLabel,
  kGoesOn,
  kOneSide,
  kDimensionsOpposite = 1091,
  kRule = 1147
};

}  // namespace

CAxisDim::Settings CAxisDim::settings;

BEGIN_MESSAGE_MAP(CAxisDim, CModelessDialog)
ON_BN_CLICKED(kGoesOn, &CAxisDim::OnOptionChanged)
ON_BN_CLICKED(kOneSide, &CAxisDim::OnOptionChanged)
ON_BN_CLICKED(kBothSides, &CAxisDim::OnOptionChanged)
ON_BN_CLICKED(kDimensionsOpposite, &CAxisDim::OnOptionChanged)
ON_EN_CHANGE(kFirst, &CAxisDim::OnOptionChanged)
ON_CBN_SELCHANGE(kRule, &CAxisDim::OnOptionChanged)
END_MESSAGE_MAP()

void CAxisDim::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Text(exchange, kFirst, first_);
  DDX_Check(exchange, kGoesOn, goesOn_);
  // The group starts at kOneSide, which stands for 0. DDX_Radio goes by the order of the controls
  // in the dialog, not by their ids, so kBothSides can be 1 with a lower id.
  DDX_Radio(exchange, kOneSide, settings.bothSides);
  DDX_Check(exchange, kDimensionsOpposite, settings.dimensionsOpposite);
  DDX_CBIndex(exchange, kRule, settings.changesFirstItem);
}

BOOL CAxisDim::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  // The order is the meaning: index 0 changes the last item, index 1 the first, as
  // changesFirstItem stores it.
  Combo(kRule).AddStrings({L"变后项", L"变前项"});
  AddTip(kFirstLabel, L"轴号支持单个字母、数字以及字母、数字及连字符的组合形式，如A,1,AA,A1,A-1。");
  AddTip(kRuleLabel, L"当轴号采用组合形式时支持变后项，如A1,A2,A3。也支持变前项，如A1,B1,C1。");
  // Has to follow AddStrings, since an empty list has no entry to select.
  UpdateData(FALSE);
  EnableFields();
  return TRUE;
}

void CAxisDim::EnableFields() {
  EnableItems({kFirst}, !goesOn_);
  EnableItems({kDimensionsOpposite}, !settings.bothSides);
}

void CAxisDim::OnOptionChanged() {
  // Each change is read at once, so the getters are current while the command prompts and
  // SetFirstNumber overwrites no unread choice.
  UpdateData(TRUE);
  EnableFields();
}

void CAxisDim::SetFirstNumber(const wchar_t* number) {
  first_ = number;
  UpdateData(FALSE);
}
