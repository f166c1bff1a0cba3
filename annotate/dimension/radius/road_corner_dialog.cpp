// Dialog 1100.
#include "annotate/dimension/radius/road_corner_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/layers/pick_filter_dialog.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/split_text.h"
#include "annotate/frame/text_combos.h"
#include "platform/package/record_store.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"

IMPLEMENT_DYNAMIC(CRoadCornerRadiusDlg, CModelessDialog)

namespace {

enum Control : int {
  kStyle = 1187,
  kAsDimension = 1281,
  kPickHeight = 1282,
  kHeight = 1283,
  kDirection = 1284,
  kPrecision = 1285,
  kAsText = 1287,
  kEquation = 1288,
  kLayerFilter = 1289,
  kTextOptions = 1290,
  kPreview = 1292,
};

}  // namespace

static constexpr wchar_t kRecord[] = L"RoadCornerRadius_CString",
                         kRecordPath[] = L"AllControlWndData\\SymbolWndData";

// Shared by all dialogs of this class and read again whenever one is constructed; Cancel does not
// bring back an earlier choice.
static CStringArray g_layerFilter;
static bool g_isFirst = true;  // the first dialog since the module was loaded takes the package's text style

// Names the file of the layer filter, and the road layers for as long as there is none.
static void PrepareLayerFilter() {
  g_arrSiftExDefaultLayers.RemoveAll();
  GetLayerNamesByKeys(g_arrSiftExDefaultLayers, {L"道路"});
  g_strSiftExFileName = L"LayerFilters_RoadCorner.txt";
}

BEGIN_MESSAGE_MAP(CRoadCornerRadiusDlg, CModelessDialog)
ON_CONTROL_RANGE(BN_CLICKED, kAsDimension, kAsDimension, &CRoadCornerRadiusDlg::OnKind)
ON_CONTROL_RANGE(BN_CLICKED, kAsText, kAsText, &CRoadCornerRadiusDlg::OnKind)
ON_BN_CLICKED(kEquation, &CRoadCornerRadiusDlg::OnEquation)
ON_CBN_SELCHANGE(kDirection, &CRoadCornerRadiusDlg::OnDirection)
ON_CBN_SELCHANGE(kPrecision, &CRoadCornerRadiusDlg::OnPrecision)
ON_CBN_SELCHANGE(kStyle, &CRoadCornerRadiusDlg::OnStyle)
ON_CBN_SELCHANGE(kHeight, &CRoadCornerRadiusDlg::OnHeightChosen)
ON_CBN_EDITCHANGE(kHeight, &CRoadCornerRadiusDlg::OnHeightTyped)
ON_CBN_KILLFOCUS(kHeight, &CRoadCornerRadiusDlg::OnHeightLeft)
ON_BN_CLICKED(kPickHeight, &CRoadCornerRadiusDlg::OnPickHeight)
ON_BN_CLICKED(kLayerFilter, &CRoadCornerRadiusDlg::OnLayerFilter)
END_MESSAGE_MAP()

CRoadCornerRadiusDlg::CRoadCornerRadiusDlg() : CModelessDialog(1100, nullptr) {
  // Has to come before the filter dialog is made, which works from these globals.
  PrepareLayerFilter();
  g_layerFilter = CLayerSiftDlgEx().GetLayers();
  // Later sources win: the stored record, then text style, height and decimals of the drawing's
  // dimension style, then the package's defaults, on first use or when style and height are both
  // still empty.
  LoadState();
  LoadFromDimStyle(look_);
  if (g_isFirst || (look_.textStyle.IsEmpty() && look_.textHeight.IsEmpty()))
    LoadTextStyleDefaults(look_, g_isFirst);
  g_isFirst = false;
  // Comes last, so that a missing dimension style is made from the settled look. One that exists
  // stays as it is.
  EnsureDimStyle(look_);
}

CRoadCornerRadiusDlg::~CRoadCornerRadiusDlg() {
  SaveState();
}

const CStringArray& CRoadCornerRadiusDlg::LayerFilter() {
  return g_layerFilter;
}

// Nine fields; the last two are places in the lists of heights and styles, which the names give anew.
void CRoadCornerRadiusDlg::LoadState() {
  CString record;
  std::vector<CString> fields;
  // With no record, or one of fewer than nine fields, the look keeps its defaults.
  if (!DataLoadAndSave::readRecordDataCString(kRecord, record, kRecordPath) ||
      SplitString(record, L"^@^", fields) < 9)
    return;
  look_.textStyle = fields[0].Trim();
  // A height that is zero, negative or no number falls back to 3.5.
  look_.textHeight = _wtof(fields[1]) > 0 ? fields[1] : CString(L"3.5");
  look_.precision = _wtoi(fields[2]);
  look_.textDirection = _wtoi(fields[3]);
  look_.isDimension = _wtoi(fields[4]) != 0;
  look_.isEquation = _wtoi(fields[5]) != 0;
}

void CRoadCornerRadiusDlg::SaveState() const {
  const auto number = [](int value) { return Formatted(L"%d", value); };
  // The order has to match LoadState. The seventh field is the opposite of the fifth and is not
  // read back, but it counts towards the nine.
  const std::vector<CString> fields = {look_.textStyle,
                                       look_.textHeight,
                                       number(look_.precision),
                                       number(look_.textDirection),
                                       number(look_.isDimension),
                                       number(look_.isEquation),
                                       number(!look_.isDimension),
                                       number(0),
                                       number(0)};
  DataLoadAndSave::writeRecordDataCString(kRecord, JoinStrings(fields), kRecordPath);
}

void CRoadCornerRadiusDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kLayerFilter, layerFilter_);
  DDX_Control(exchange, kPreview, preview_);
  // Data goes only from the look to the field here; the handlers read the controls themselves.
  // shownHeight_ is what OnHeightTyped returns to after a wrong key.
  if (!exchange->m_bSaveAndValidate) Combo(kHeight).SetWindowText(shownHeight_ = look_.textHeight);
}

BOOL CRoadCornerRadiusDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  // The lists have to be filled before ShowLook selects in them.
  Combo(kDirection).AddStrings({L"沿Y轴", L"沿切线"});
  FillTextHeightCombo(this, kHeight);
  FillPrecisionCombo(this, kPrecision);
  FillTextStyles(Combo(kStyle));
  SetComboDropWidth(this, Combo(kStyle));
  tip_.Create(this);
  tip_.SetDelayTime(200);
  // A COLORREF has blue in its high byte: blue text on pale yellow.
  tip_.SetTipTextColor(0xFF0000);
  tip_.SetTipBkColor(0x7DFFFF);
  tip_.AddTool(GetDlgItem(kLayerFilter), L"仅在批量标注时起作用，按图层过滤标注对象");
  tip_.Activate(TRUE);
  TintButtons({&pickHeight_});
  // One dialog object may be shown several times during a command, so the look is taken from the
  // dimension style anew each time. before_ is copied after that, as the state to which Cancel
  // returns.
  LoadFromDimStyle(look_);
  before_ = look_;
  ShowLook();
  return TRUE;
}

BOOL CRoadCornerRadiusDlg::PreTranslateMessage(MSG* message) {
  // The tip control sees the mouse only through messages relayed to it.
  if (message->message == WM_MOUSEMOVE) tip_.RelayEvent(message);
  return CModelessDialog::PreTranslateMessage(message);
}

void CRoadCornerRadiusDlg::ShowLook() {
  auto& styles = Combo(kStyle);
  // A text style that is not in the list shows as _VEK_DIM, or as the first entry when that is
  // missing too; look_ keeps its own name.
  int style = styles.FindStringExact(-1, look_.textStyle);
  if (style < 0) style = std::max(styles.FindStringExact(-1, L"_VEK_DIM"), 0);
  styles.SetCurSel(style);
  Combo(kPrecision).SetCurSel(look_.precision);
  Combo(kDirection).SetCurSel(look_.textDirection);
  Button(kAsDimension).SetCheck(look_.isDimension);
  Button(kAsText).SetCheck(!look_.isDimension);
  Button(kEquation).SetCheck(look_.isEquation);
  EnableItems({kTextOptions, kDirection}, !look_.isDimension);
  UpdateData(FALSE);
  ShowPreview();
}

// Four pictures, by the decimals, for each look of the label.
void CRoadCornerRadiusDlg::ShowPreview() {
  // Also covers the -1 that a combo box gives when nothing is selected.
  if (look_.precision < 0 || look_.precision > 3) return;
  static constexpr int kDimensions[] = {1108, 1112}, kTexts[][2] = {{1116, 1124}, {1120, 1128}};
  // A text along the arc with the equals sign and two decimals takes kTexts[1][1] + 2 = 1130. A
  // dimension without the sign or decimals comes to 1108, whose picture is 1104.
  int id = (look_.isDimension ? kDimensions : kTexts[look_.textDirection == 1])[look_.isEquation] +
           look_.precision;
  if (id == 1108) id = 1104;
  const ModuleResources resources;
  picture_.LoadBitmap(static_cast<UINT>(LumUtility::SetZoomBtnImg(id)));
  preview_.SetBitmap(&picture_);
}

void CRoadCornerRadiusDlg::OnKind(UINT) {
  look_.isDimension = Button(kAsDimension).GetCheck() != 0;
  // The whole look is shown again, because the kind also decides whether the direction and the
  // text options are enabled.
  ShowLook();
}

void CRoadCornerRadiusDlg::OnEquation() {
  // The dimension style holds neither the equals sign nor the direction, so these two handlers
  // leave it alone.
  look_.isEquation = Button(kEquation).GetCheck() != 0;
  ShowPreview();
}

void CRoadCornerRadiusDlg::OnDirection() {
  look_.textDirection = Combo(kDirection).GetCurSel();
  ShowPreview();
}

void CRoadCornerRadiusDlg::OnPrecision() {
  // The place in the list is the number of decimals. It goes into the dimension style at once,
  // without waiting for OK.
  look_.precision = Combo(kPrecision).GetCurSel();
  ApplyToDimStyle(look_);
  ShowPreview();
}

void CRoadCornerRadiusDlg::OnStyle() {
  Combo(kStyle).GetLBText(Combo(kStyle).GetCurSel(), look_.textStyle);
  ApplyToDimStyle(look_);
}

void CRoadCornerRadiusDlg::OnHeightChosen() {
  // When the selection changes, the edit field may still hold the old text, so the height comes
  // from the list.
  Combo(kHeight).GetLBText(Combo(kHeight).GetCurSel(), look_.textHeight);
  OnHeightLeft();
}

// What is typed counts as soon as it is a height; the field keeps it as typed until it is left.
void CRoadCornerRadiusDlg::OnHeightTyped() {
  CString typed;
  Combo(kHeight).GetWindowText(typed);
  // A character that cannot belong to a number brings back the last height shown and selects it,
  // so that typing replaces it.
  if (!MayBecomeNumber(typed, NumberKind::kUnsigned)) {
    look_.textHeight = shownHeight_;
    UpdateData(FALSE);
    Tell(*this, L"请输入数字！");
    Combo(kHeight).SetEditSel(0, -1);
  } else if (_wtof(typed) >= 0.05) {
    look_.textHeight.Format(L"%.1f", _wtof(typed));
  }
}

void CRoadCornerRadiusDlg::OnHeightLeft() {
  // Puts the height with its one decimal in place of what was typed, so 4 becomes 4.0. Only now
  // does the dimension style get it.
  UpdateData(FALSE);
  ApplyToDimStyle(look_);
}

void CRoadCornerRadiusDlg::OnPickHeight() {
  PickPaperLength(*this, L"\n字高", look_.textHeight);
}

void CRoadCornerRadiusDlg::OnLayerFilter() {
  // The globals may have been set for another filter since the constructor ran.
  PrepareLayerFilter();
  const ModuleResources resources;
  CLayerSiftDlgEx dialog;
  if (dialog.DoModal() == IDOK) g_layerFilter = dialog.GetLayers();
}

void CRoadCornerRadiusDlg::OnOK() {
  SaveState();
  CModelessDialog::OnOK();
}

void CRoadCornerRadiusDlg::OnCancel() {
  // The handlers have already changed the dimension style, so it has to be written back along with
  // the look. The destructor then stores the restored look.
  look_ = before_;
  ApplyToDimStyle(look_);
  CModelessDialog::OnOK();
}
