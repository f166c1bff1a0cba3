// Dialog 52047: direction, style and overall dimension of the point-by-point dimension.
#include "annotate/dimension/create/point_by_point_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

// Shows the choices for a point-by-point dimension and keeps them in one settings record, which
// outlives the window. The handlers first copy the controls into that record with UpdateData; a
// new direction or style also sets the restart mark, while the overall dimension is merely stored.
// The running command reads the choices through the getters and tests the restart and closed marks
// between its prompts. The list of styles is filled before the controls are loaded, since filling
// it may replace a remembered style that the drawing lacks.
IMPLEMENT_DYNAMIC(CDimStyleComboBox, CComboBox)
IMPLEMENT_DYNAMIC(CDimContinueDlg, CModelessDialog)

namespace {

enum Control : int {
  kStyles = 52046,
  kFreeButton = 52048,  // kHorizontal and kVertical follow
  kVerticalButton = 52050,
  kTotal = 57202,
};

}  // namespace

static constexpr const wchar_t *kDefaultStyle = L"默认样式", *kViewportStyle = L"默认样式（视口比例）";

// What the user chose last, as long as the module is loaded.
static struct {
  int direction = CDimContinueDlg::kFree;
  CString style = kDefaultStyle;
  int total = 0;
} settings;

bool IsUnsignedNumberText(const wchar_t* text) {
  const CString typed = text;
  return typed != L"0" && MayBecomeNumber(typed, NumberKind::kUnsigned);
}

BEGIN_MESSAGE_MAP(CDimContinueDlg, CModelessDialog)
ON_COMMAND_RANGE(kFreeButton, kVerticalButton, &CDimContinueDlg::OnDirection)
ON_CBN_SELCHANGE(kStyles, &CDimContinueDlg::OnStyle)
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
  const ObjectGuard<AcDbDimStyleTableRecord> style(GetSelectedStyleId(), AcDb::kForRead);
  return style ? style->dimlfac() : 1;
}

AcDbObjectId CDimContinueDlg::GetSelectedStyleId() const {
  AcDbObjectId style;
  // For a default style the id stays null, and a named style whose lookup gives null ends in the
  // same fallback.
  if (!HasDefaultStyle()) style = VekExport::GetDimStyleId(settings.style);
  return style.isNull() ? InitDimStyle(kDimLinear) : style;
}

void CDimContinueDlg::ApplyStyle(TDbDimension2& dimension) {
  dimension.SetStyleId(GetSelectedStyleId());
}

BOOL CDimContinueDlg::DestroyWindow() {
  // The controls can be read only while the window exists.
  UpdateData(TRUE);
  return CModelessDialog::DestroyWindow();
}

void CDimContinueDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kStyles, styles_);
  // DDX_CBString serves the reading direction alone: when loading, it would select the first entry
  // that begins with the text, so a style A could turn into AB.
  if (exchange->m_bSaveAndValidate)
    DDX_CBString(exchange, kStyles, settings.style);
  else
    styles_.SetWindowText(settings.style);
  DDX_Check(exchange, kTotal, settings.total);
}

BOOL CDimContinueDlg::OnInitDialog() {
  // The base class comes first, as its data exchange attaches styles_ to the control that
  // FillStyles needs.
  CModelessDialog::OnInitDialog();
  RECT place;
  GetWindowRect(&place);
  place.bottom += static_cast<LONG>(3 * LumUtility::GetXInchZoom());
  MoveWindow(place, TRUE);
  MakeToolBar();
  FillStyles();
  CheckDirectionButton();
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
  // Only names from the drawing set known, so a remembered default is replaced here too: one
  // chosen in model space becomes the viewport one on a layout, and the reverse.
  if (!known) settings.style = first;
  styles_.SetCurSel(styles_.FindStringExact(-1, settings.style));
}

void CDimContinueDlg::CheckDirectionButton() {
  for (int i = 0; i < 3; i++) directions_.CheckButton(kFreeButton + i, settings.direction == i);
}

void CDimContinueDlg::OnDirection(UINT button) {
  // Reads style and check box first; otherwise the UpdateData(FALSE) below would write older
  // values over what the user has entered.
  UpdateData(TRUE);
  // Button 52049 less 52048 gives 1, kHorizontal.
  settings.direction = static_cast<int>(button) - kFreeButton;
  CheckDirectionButton();
  UpdateData(FALSE);
  restart.Set();
}

void CDimContinueDlg::OnStyle() {
  UpdateData(TRUE);
  restart.Set();
}

// Sets no restart mark: the command asks IsTotalWanted before each further point and again at the
// end, so the present chain goes on.
void CDimContinueDlg::OnTotal() {
  UpdateData(TRUE);
}

void CDimContinueDlg::OnClose() {
  if (!IsModeless()) return CModelessDialog::OnClose();
  // Set before the blank is posted, so the command finds the mark when its prompt returns. The
  // window itself stays until TDimMP destroys it.
  isClosed = true;
  acedPostCommand(L" ");  // as Enter
}

BOOL CDimContinueDlg::OnTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveTipText(question, result);
}
