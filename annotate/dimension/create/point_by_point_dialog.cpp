// Dialog 52047: direction, style and overall dimension of the point-by-point dimension.
#include "annotate/dimension/create/point_by_point_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"

IMPLEMENT_DYNAMIC(CDimStyleComboBox, CComboBox)
IMPLEMENT_DYNAMIC(CDimContinueDlg, CModelessDialog)

enum Control : int {
  kScale = 52045,
  kStyles = 52046,
  kFreeButton = 52048,  // kHorizontal and kVertical follow
  kVerticalButton = 52050,
  kTotal = 57202,
};
static constexpr const wchar_t *kDefaultStyle = L"默认样式", *kViewportStyle = L"默认样式（视口比例）";

// What the user chose last, as long as the module is loaded.
static struct {
  int direction = CDimContinueDlg::kFree;
  CString style = kDefaultStyle;
  int styleIndex = 0;
  int total = 0;
  CString scale = L"1.0", defaultScale = L"1.0", namedScale = L"1.0";
  bool firstUse = true;
  int metres = 0, dimensionsInMetres = 0;  // flags of the drawing as last seen
} settings;

static CString LengthFactorText(AcDbObjectId style) {
  const ObjectGuard<AcDbDimStyleTableRecord> record(style, AcDb::kForRead);
  CString text = L"1";
  if (record) text.Format(L"%g", record->dimlfac());
  return text;
}

// Whether the drawing's unit flags differ from those remembered, which become the present ones when asked.
static bool UnitsChanged(bool remember) {
  const auto* const drawing = FindDwgGlobal();
  const int metres = drawing ? drawing->GetFlag(TDbConfig::kMetres) : 0;
  const int dimensions = drawing ? drawing->GetFlag(TDbConfig::kDimensionsInMetres) : 0;
  const bool changed = metres != settings.metres || dimensions != settings.dimensionsInMetres;
  if (remember) settings.metres = metres, settings.dimensionsInMetres = dimensions;
  return changed;
}

bool IsUnsignedNumberText(const wchar_t* text) {
  const CString typed = text;
  return typed.IsEmpty() || (typed != L"0" && ReadNumber(typed, NumberKind::kUnsigned));
}

BEGIN_MESSAGE_MAP(CDimContinueDlg, CModelessDialog)
ON_COMMAND_RANGE(kFreeButton, kVerticalButton, &CDimContinueDlg::OnDirection)
ON_CBN_SELCHANGE(kStyles, &CDimContinueDlg::OnStyle)
ON_EN_KILLFOCUS(kScale, &CDimContinueDlg::OnScaleLeft)
ON_BN_CLICKED(kTotal, &CDimContinueDlg::OnTotal)
ON_WM_CLOSE()
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CDimContinueDlg::OnTipText)
END_MESSAGE_MAP()

CDimContinueDlg::CDimContinueDlg(CWnd* parent) : CModelessDialog(52047, parent) {}

int CDimContinueDlg::GetDirectionMode() {
  return settings.direction;
}
bool CDimContinueDlg::IsTotalWanted() {
  return settings.total != 0;
}
bool CDimContinueDlg::HasDefaultStyle() {
  return settings.style == kDefaultStyle || settings.style == kViewportStyle;
}
double CDimContinueDlg::GetScaleFactor() const {
  return _wtof(settings.scale);
}

AcDbObjectId CDimContinueDlg::GetSelectedStyleId() const {
  AcDbObjectId style;
  if (!HasDefaultStyle()) style = VekExport::GetDimStyleId(settings.style);
  return style.isNull() ? InitDimStyle(kDimLinear) : style;
}

void CDimContinueDlg::ApplyStyle(TDbDimension2& dimension) {
  dimension.SetStyleId(GetSelectedStyleId());
}

BOOL CDimContinueDlg::DestroyWindow() {
  UpdateData(TRUE);
  return CModelessDialog::DestroyWindow();
}

void CDimContinueDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kStyles, styles_);
  if (exchange->m_bSaveAndValidate)
    DDX_CBString(exchange, kStyles, settings.style);
  else
    styles_.SetWindowText(settings.style);
  DDX_Text(exchange, kScale, settings.scale);
  DDX_Check(exchange, kTotal, settings.total);
}

BOOL CDimContinueDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  RECT place;
  GetWindowRect(&place);
  place.bottom += static_cast<LONG>(3 * LumUtility::GetXInchZoom());
  MoveWindow(place, TRUE);
  MakeToolBar();
  FillStyles();
  InitScaleTexts();
  CheckDirectionButton();
  EnableScale();
  UpdateData(FALSE);
  return TRUE;
}

void CDimContinueDlg::MakeToolBar() {
  const ModuleResources resources;
  const int width = static_cast<int>(16 * LumUtility::GetXInchZoom());
  const int height = static_cast<int>(15 * LumUtility::GetYInchZoom());
  directions_.Create(WS_CHILD | WS_VISIBLE | TBSTYLE_TOOLTIPS | TBSTYLE_FLAT | CCS_ADJUSTABLE | CCS_BOTTOM,
                     RECT(), this, AFX_IDW_TOOLBAR);
  directions_.SetBitmapSize({width, height});
  directions_.AddBitmap(3, static_cast<UINT>(LumUtility::SetZoomBtnImg(135)));
  TBBUTTON buttons[3];
  for (int i = 0; i < 3; i++)
    buttons[i] = {.iBitmap = i,
                  .idCommand = kFreeButton + i,
                  .fsState = TBSTATE_ENABLED,
                  .fsStyle = TBSTYLE_CHECKGROUP};
  directions_.AddButtons(3, buttons);
  directions_.AutoSize();
}

void CDimContinueDlg::FillStyles() {
  const CString first = GetSysVarInt(L"TILEMODE", 0) ? kDefaultStyle : kViewportStyle;
  styles_.ResetContent();
  styles_.AddString(first);
  bool known = false;
  for (const CString& name : TSymbolStringList(L"DIMSTYLE")) {
    if (name.Find(L'|') >= 0) continue;  // belongs to an external reference
    styles_.AddString(name);
    known = known || name == settings.style;
  }
  if (!known || settings.style.IsEmpty()) settings.style = first;
  settings.styleIndex = styles_.FindStringExact(-1, settings.style);
  if (settings.styleIndex < 0) {
    settings.style = first;
    settings.styleIndex = styles_.FindStringExact(-1, first);
  }
  styles_.SetCurSel(settings.styleIndex);
}

void CDimContinueDlg::InitScaleTexts() {
  if (settings.firstUse) {
    UnitsChanged(true);
    settings.scale = settings.defaultScale = LengthFactorText(InitDimStyle(kDimLinear));
    settings.firstUse = false;
    return;
  }
  if (UnitsChanged(true)) settings.defaultScale = LengthFactorText(InitDimStyle(kDimLinear));
  if (settings.styleIndex != 0)
    settings.namedScale = LengthFactorText(VekExport::GetDimStyleId(settings.style));
  settings.scale = settings.styleIndex == 0 ? settings.defaultScale : settings.namedScale;
}

void CDimContinueDlg::CheckDirectionButton() {
  for (int i = 0; i < 3; i++) directions_.CheckButton(kFreeButton + i, settings.direction == i);
}

// Only the default style has a scale of its own.
void CDimContinueDlg::EnableScale() {
  EnableItems({kScale}, settings.style == kDefaultStyle);
}

void CDimContinueDlg::OnDirection(UINT button) {
  UpdateData(TRUE);
  settings.direction = static_cast<int>(button) - kFreeButton;
  CheckDirectionButton();
  UpdateData(FALSE);
  restart.Set();
}

void CDimContinueDlg::OnStyle() {
  const int before = settings.styleIndex;
  UpdateData(TRUE);
  settings.styleIndex = styles_.GetCurSel();
  if (UnitsChanged(false)) settings.defaultScale = LengthFactorText(InitDimStyle(kDimLinear));
  if (settings.styleIndex == 0) {
    settings.scale = settings.defaultScale;
  } else if (settings.styleIndex != before) {
    settings.scale = settings.namedScale = LengthFactorText(VekExport::GetDimStyleId(settings.style));
  }
  UpdateData(FALSE);
  EnableScale();
  restart.Set();
}

// "0.5" as it is, "1/100" as its quotient; false for anything that is no number above 0.
static bool ReadScale(const CString& text, CString& scale) {
  const int slash = text.Find(L'/');
  const CString first = slash < 0 ? text : text.Left(slash), second = slash < 0 ? L"1" : text.Mid(slash + 1);
  if (!IsUnsignedNumberText(first) || !IsUnsignedNumberText(second)) return false;
  const double value = _wtof(first) / _wtof(second);
  if (!std::isfinite(value) || value <= 0) return false;
  scale.Format(L"%g", value);
  return true;
}

void CDimContinueDlg::OnScaleLeft() {
  const CString before = settings.scale;
  UpdateData(TRUE);
  if (!ReadScale(settings.scale, settings.scale)) {
    Tell(*this, L"请输入＞0的数值！");
    settings.scale = before;
  }
  const bool isDefault = settings.styleIndex == 0 && settings.style == kDefaultStyle;
  (isDefault ? settings.defaultScale : settings.namedScale) = settings.scale;
  UpdateData(FALSE);
}

void CDimContinueDlg::OnTotal() {
  UpdateData(TRUE);
}

void CDimContinueDlg::OnClose() {
  if (!IsModeless()) return CModelessDialog::OnClose();
  isClosed = true;
  acedPostCommand(L" ");  // as Enter
}

BOOL CDimContinueDlg::OnTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveTipText(question, result);
}
