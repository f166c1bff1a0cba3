// Fields of dialog 1396.
#include "annotate/symbol/road/grade_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "platform/kernel/services/styles.h"

IMPLEMENT_DYNAMIC(CRoadGradeDlg, CModelessDialog)

namespace {

enum Control : int {
  kLengthDecimals = 1187,
  kShowsSlope = 1259,
  kShowsLength = 1260,
  kSlopeDecimals = 1262,
  kPercent = 1263,
  kEquation = 1264,
  kArrowStyle = 1265,
  kArrowSize = 1266,
  kTextStyle = 1267,
  kTextHeight = 1268,
  kPickHeight = 1270,
  kSlopeDecimalsLabel = 1271,
  kLengthDecimalsLabel = 1272,
};

}  // namespace

BEGIN_MESSAGE_MAP(CRoadGradeDlg, CModelessDialog)
ON_COMMAND_RANGE(kShowsSlope, kShowsLength, &CRoadGradeDlg::OnContent)
ON_BN_CLICKED(kPickHeight, &CRoadGradeDlg::OnPickHeight)
END_MESSAGE_MAP()

void CRoadGradeDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Check(exchange, kShowsSlope, settings_.showsSlope);
  DDX_Check(exchange, kShowsLength, settings_.showsLength);
  DDX_CBIndex(exchange, kSlopeDecimals, settings_.slopeDecimals);
  DDX_CBIndex(exchange, kLengthDecimals, settings_.lengthDecimals);
  DDX_Check(exchange, kPercent, settings_.percent);
  DDX_Check(exchange, kEquation, settings_.equation);
  DDX_CBIndex(exchange, kArrowStyle, settings_.halfArrow);
  ExchangeNumberText(exchange, kArrowSize, settings_.arrowSize, NumberKind::kPositive);
  ExchangeNumberText(exchange, kTextHeight, settings_.textHeight, NumberKind::kPositive);
  if (exchange->m_bSaveAndValidate) ExchangeChosenName(exchange, kTextStyle, settings_.textStyle);
}

BOOL CRoadGradeDlg::OnInitDialog() {
  Combo(kArrowStyle).AddStrings({L"箭头", L"半箭头"});
  for (const int id : {kSlopeDecimals, kLengthDecimals}) FillPrecisionCombo(this, id);
  for (const int id : {kArrowSize, kTextHeight}) FillTextHeightCombo(this, id);
  auto& styles = Combo(kTextStyle);
  FillTextStyles(styles);
  SelectTextStyle(styles, settings_.textStyle, kTextNote);
  SetComboDropWidth(this, styles);
  CModelessDialog::OnInitDialog();
  TintButtons({&pickHeight_});
  EnableControls();
  return TRUE;
}

void CRoadGradeDlg::EnableControls() {
  EnableItems({kSlopeDecimalsLabel, kSlopeDecimals, kPercent}, settings_.showsSlope);
  EnableItems({kLengthDecimalsLabel, kLengthDecimals}, settings_.showsLength);
}

// One of the two always stays.
void CRoadGradeDlg::OnContent(UINT box) {
  UpdateData(TRUE);
  if (!settings_.showsSlope && !settings_.showsLength)
    (box == UINT(kShowsSlope) ? settings_.showsSlope : settings_.showsLength) = 1;
  UpdateData(FALSE);
  EnableControls();
}

void CRoadGradeDlg::OnPickHeight() {
  PickPaperLength(*this, L"\n字高", settings_.textHeight);
}
