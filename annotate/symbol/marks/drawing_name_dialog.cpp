// Fields of drawing names in dialogs 1024 and 6099.
#include "annotate/symbol/marks/drawing_name_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/title_scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// Moves the fields of a drawing title between the controls, the remembered look and a
// TDbDrawingName. Styles and heights live in the shared g_drawingName; text, scale, layout and
// flags are members, and placing keeps all of these but the text in the settings. DoDataExchange
// is the hub: the handlers call UpdateData to bring the members up to date, and while editing each
// exchange after opening also redraws the preview. For editing, LoadFromEntity has to run before
// the dialog opens, since OnInitDialog shows what the members and g_drawingName then hold.
enum Control : int {
  kPreview = 1024,
  kPickScaleHeight = 1028,
  kTraditional = 1047,
  kScale = 1049,
  kScaleHeight = 1056,
  kStandard = 1057,
  kScaleStyle = 1058,
  kNoScale = 1059,
  kContinuous = 1091,
  kNameStyle = 1093,
  kNameHeight = 1094,
  kName = 1095,
  kPickNameHeight = 1096,
};

}  // namespace

// Heights are kept as the text a field shows; the ShownNumber here is a temporary, so no exact
// value outlives it.
DrawingNameLook::DrawingNameLook()
    : nameStyle(GetTextStyleName(kTextDrawingName)),
      scaleStyle(GetTextStyleName(kTextDrawingScale)),
      nameHeight(ShownNumber().Show(GetTextHeightByTs(kTextDrawingName), 1)),
      scaleHeight(ShownNumber().Show(GetTextHeightByTs(kTextDrawingScale), 1)) {}
// LoadFromEntity overwrites it with the look of an edited title, which is why EditDrawingName
// holds a ScopedOverride on it.
DrawingNameLook g_drawingName;

BEGIN_MESSAGE_MAP(CDrawingNameDlg, DialogBesideDrag<CCharToolbarDlg>)
ON_BN_CLICKED(kTraditional, &CDrawingNameDlg::OnChanged)
ON_BN_CLICKED(kStandard, &CDrawingNameDlg::OnChanged)
ON_BN_CLICKED(kNoScale, &CDrawingNameDlg::OnNoScale)
ON_BN_CLICKED(kPickNameHeight, &CDrawingNameDlg::OnPickNameHeight)
ON_BN_CLICKED(kPickScaleHeight, &CDrawingNameDlg::OnPickScaleHeight)
ON_CBN_SELCHANGE(kNameStyle, &CDrawingNameDlg::OnChanged)
ON_CBN_SELCHANGE(kScaleStyle, &CDrawingNameDlg::OnChanged)
ON_CBN_SELCHANGE(kName, &CDrawingNameDlg::OnChanged)
ON_CBN_SELCHANGE(kScale, &CDrawingNameDlg::OnChanged)
ON_CBN_SELCHANGE(kNameHeight, &CDrawingNameDlg::OnChanged)
ON_CBN_SELCHANGE(kScaleHeight, &CDrawingNameDlg::OnChanged)
END_MESSAGE_MAP()

CDrawingNameDlg::CDrawingNameDlg(Mode mode, CWnd* parent)
    : DialogBesideDrag(mode == kEditing ? 6099 : 1024, parent), mode_(mode) {
  // When editing, the values come from the entity through LoadFromEntity instead.
  if (mode_ == kPlacing) Exchange(SettingsWay::kRead);
}

// An old title says nothing about the next one.
CDrawingNameDlg::~CDrawingNameDlg() {
  // wasOpen_ is set in OnInitDialog, so a dialog that was never shown leaves the settings alone.
  if (wasOpen_ && mode_ == kPlacing) Exchange(SettingsWay::kWrite);
}

void CDrawingNameDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"DrawNameDlg", way);
  stored.Switch(L"DrawNameStyle", layout_);
  stored.Switch(L"DrawNameNoScale", noScale_);
  stored.Switch(L"DrawNameContinue", continuous_);
  // The settings hold the form that RememberedScale gives, scale_ the one the user sees; both
  // conversions run whichever way the exchange goes.
  CString scale = RememberedScale(scale_);
  stored.Value(L"DrawNameScaleTxt", scale);
  scale_ = ShownScale(scale);
}

void CDrawingNameDlg::DoDataExchange(CDataExchange* exchange) {
  DialogBesideDrag::DoDataExchange(exchange);
  DDX_Control(exchange, kPickNameHeight, pickNameHeight_);
  DDX_Control(exchange, kPickScaleHeight, pickScaleHeight_);
  DDX_CBString(exchange, kName, m_strText);
  DDX_CBString(exchange, kScale, scale_);
  ExchangeChosenName(exchange, kNameStyle, g_drawingName.nameStyle);
  ExchangeChosenName(exchange, kScaleStyle, g_drawingName.scaleStyle);
  ExchangeNumberText(exchange, kNameHeight, g_drawingName.nameHeight, NumberKind::kPositive);
  ExchangeNumberText(exchange, kScaleHeight, g_drawingName.scaleHeight, NumberKind::kPositive);
  DDX_Check(exchange, kNoScale, noScale_);
  // The radio buttons count from kTraditional: 0 is traditional, 1 standard.
  DDX_Radio(exchange, kTraditional, layout_);
  if (mode_ == kPlacing) DDX_Check(exchange, kContinuous, continuous_);
  // Last, so that the preview sees the new values. The exchange within the base OnInitDialog comes
  // before preview_ has its window, hence the wait for wasOpen_.
  if (wasOpen_ && mode_ == kEditing) ShowPreview();
}

BOOL CDrawingNameDlg::OnInitDialog() {
  Combo(kScale).AddStrings({L"1:1000", L"1:500", L"1:300", L"1:250", L"1:200", L"1:150", L"1:100", L"1:50",
                            L"1:30", L"1:25", L"1:20", L"1:10", L"1:5"});
  // Lists are filled before the base OnInitDialog, whose data exchange needs the entries to select
  // from.
  for (const int heights : {kNameHeight, kScaleHeight}) FillTextHeights(GetDlgItem(heights));
  for (const int styles : {kNameStyle, kScaleStyle}) FillTextStyles(Combo(styles));
  DialogBesideDrag::OnInitDialog();
  if (mode_ == kEditing) preview_.SubclassDlgItem(kPreview, this);
  SelectTextStyle(Combo(kNameStyle), g_drawingName.nameStyle, kTextDrawingName);
  SelectTextStyle(Combo(kScaleStyle), g_drawingName.scaleStyle, kTextDrawingScale);
  for (const int styles : {kNameStyle, kScaleStyle}) SetComboDropWidth(this, Combo(styles));
  ShowHistory();
  if (mode_ == kPlacing) {
    // A new title starts with the first entry of the history, or with a placeholder text when
    // there is none.
    if (Combo(kName).GetCount())
      Combo(kName).GetLBText(0, m_strText);
    else
      m_strText = L"岱衡图名标注输入";
  }
  // Before UpdateData, so that this exchange already draws the first preview of an edited title.
  wasOpen_ = true;
  m_pActiveCtrl = GetDlgItem(kName);
  UpdateData(FALSE);
  OnNoScale();
  TintButtons({&pickNameHeight_, &pickScaleHeight_});
  m_pActiveCtrl->SetFocus();
  // FALSE tells Windows that the focus was set here.
  return FALSE;
}

void CDrawingNameDlg::OnNoScale() {
  UpdateData(TRUE);
  EnableItems({kScale, kPickScaleHeight, kScaleStyle, kScaleHeight}, !noScale_);
}

// Uses SaveToEntity, so the preview shows what OK would write. It runs inside DoDataExchange: a
// call of UpdateData from here would recurse.
void CDrawingNameDlg::ShowPreview() {
  auto name = std::make_unique<TDbDrawingName>();
  SaveToEntity(name.get());
  name->SetPScale(1);
  FreeEntities shown;
  shown.push_back(std::move(name));
  preview_.Show(std::move(shown), 1.2);
}

void CDrawingNameDlg::ShowHistory() {
  Combo(kName).ResetContent();
  Combo(kName).AddStrings(history_.Load());
  // ResetContent also empties the edit field, so the current text is put back.
  Combo(kName).SetWindowText(m_strText);
}

void CDrawingNameDlg::SaveHistory() {
  UpdateData(TRUE);
  history_.Save(m_strText);
  if (GetSafeHwnd()) ShowHistory();
}

void CDrawingNameDlg::OnOK() {
  // When the exchange fails the dialog stays open and nothing enters the history.
  if (!UpdateData(TRUE)) return;
  SaveHistory();
  DialogBesideDrag::OnOK();
}

void CDrawingNameDlg::PickHeight(Pick pick) {
  // While the command waits at its own prompt, a second prompt cannot start inside it; the command
  // then runs the pick through RunPendingPick.
  if (IsCommandListening()) return LeavePickToCommand(pick);
  PickHeightNow(pick);
  DrawingView()->SetFocus();
}

void CDrawingNameDlg::PickHeightNow(Pick pick) {
  // Keeps the pick's prompt from listening to the dialog; the old value returns at the end of the
  // scope.
  const ScopedIntOverride notWaiting(m_nCmdWaiting, 0);
  PickPaperLength(L"\n字高", pick == kNameHeightPick ? g_drawingName.nameHeight : g_drawingName.scaleHeight);
}

void CDrawingNameDlg::RunPendingPick() {
  // Negative means that no pick is pending.
  if (m_nPendingPick < 0) return;
  if (m_nPendingPick == kTextPick)
    PickTextFromScreen();
  else
    PickHeightNow(static_cast<Pick>(m_nPendingPick));
  DrawingView()->SetFocus();
}

void CDrawingNameDlg::SaveToEntity(TDbDrawingName* name) {
  const AcDbObjectId nameStyle = VekExport::GetTextStyleId(g_drawingName.nameStyle);
  if (nameStyle.isNull()) return;
  name->SetNameText(m_strText);
  name->SetNameStyleId(nameStyle);
  // Read gives back the exact height while the text is unchanged: 2.25 is shown as 2.3, and OK
  // still writes 2.25.
  name->SetNameHeight(nameHeight_.Read(g_drawingName.nameHeight));
  const AcDbObjectId scaleStyle = VekExport::GetTextStyleId(g_drawingName.scaleStyle);
  // The name is already written by now; scale, its visibility and the layout stay as they were.
  if (scaleStyle.isNull()) return;
  name->SetScaleText(scale_);
  name->SetScaleStyleId(scaleStyle);
  name->SetScaleHeight(scaleHeight_.Read(g_drawingName.scaleHeight));
  name->SetShowScale(!noScale_);
  name->SetLayoutStyle(static_cast<short>(layout_));
}

void CDrawingNameDlg::LoadFromEntity(TDbDrawingName* name) {
  m_strText = name->GetNameText();
  scale_ = name->GetScaleText();
  g_drawingName.nameStyle = VekExport::GetSymbolName(name->GetNameStyleId());
  g_drawingName.scaleStyle = VekExport::GetSymbolName(name->GetScaleStyleId());
  g_drawingName.nameHeight = nameHeight_.Show(name->GetNameHeight(), 1);
  g_drawingName.scaleHeight = scaleHeight_.Show(name->GetScaleHeight(), 1);
  noScale_ = !name->IsShowScale();
  // Any layout but 0 becomes 1, to fit the two radio buttons.
  layout_ = name->GetLayoutStyle() != 0;
}
