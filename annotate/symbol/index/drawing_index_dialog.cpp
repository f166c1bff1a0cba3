// Dialog 6239.
#include "annotate/symbol/index/drawing_index_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/title_scale.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registry.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/painting/device_context.h"

namespace {

// The numbers must match the control ids in the resource of dialog 6239, since data exchange and
// the message map find the controls by them alone.
enum Control : int {
  kIndexNumber = 1187,
  kScaleStyleLabel = 1198,
  kScaleStyle = 1199,
  kDetailPicture = 1405,
  kNamePicture = 1406,
  kMiddle = 1407,
  kBottom = 1408,
  kStart = 1409,
  kCentre = 1410,
  kEnd = 1411,
  kDrawingNumberEdit = 6241,
  kLabelStyle = 6242,
  kWithScale = 6243,
  kScale = 6244,
  kPickScaleHeight = 6245,
  kScaleHeight = 6246,
  kNameStyleLabel = 52001,
  kNameStyle = 52002,
  kName = 52003,
  kWithName = 52004,
  kPickNameHeight = 52005,
  kNameHeight = 52006,
};

}  // namespace

// Both tables are indexed by layout_, 0 for the detail and 1 for the drawing name, so their order
// must match nameLooks and scaleLooks.
static constexpr int kNameKinds[] = {kTextIndexName, kTextIndexName1},
                     kScaleKinds[] = {kTextDrawingNumber, kTextIndexScale1};
static constexpr wchar_t kLayoutValue[] = L"StyleIndex";

// A look starts from the height and style set for that kind of text. The ShownNumber here is a
// temporary, so the ones the dialog keeps for an edited symbol are not touched.
DrawingIndexSettings::Look::Look(int kind)
    : height(ShownNumber().Show(GetTextHeightByTs(kind), 1)), style(GetTextStyleName(kind)) {}
DrawingIndexSettings::DrawingIndexSettings()
    : labelStyle(GetTextStyleName(kTextSymbol)),
      scaleLooks{Look(kScaleKinds[0]), Look(kScaleKinds[1])},
      nameLooks{Look(kNameKinds[0]), Look(kNameKinds[1])},
      outsideAlign(g_nOutCircleTextAlignmen),
      onLineAlign(g_nNumberDrawingIndexTextAlignmen) {}
// The dialog's fields are bound straight to this object, so whatever is typed changes it at the
// next exchange. EditSymbDrawingIndex therefore holds a ScopedOverride on it while a symbol is
// edited.
DrawingIndexSettings g_drawingIndex;

BEGIN_MESSAGE_MAP(CDrawingIndexDlg, DialogBesideDrag<CModelessDialog>)
ON_BN_CLICKED(kWithScale, &CDrawingIndexDlg::OnWithScale)
ON_BN_CLICKED(kWithName, &CDrawingIndexDlg::OnWithName)
ON_BN_CLICKED(kPickNameHeight, &CDrawingIndexDlg::OnPickNameHeight)
ON_BN_CLICKED(kPickScaleHeight, &CDrawingIndexDlg::OnPickScaleHeight)
ON_CBN_SELCHANGE(kNameStyle, &CDrawingIndexDlg::OnChanged)
ON_CBN_SELCHANGE(kScaleStyle, &CDrawingIndexDlg::OnChanged)
ON_CBN_SELCHANGE(kNameHeight, &CDrawingIndexDlg::OnChanged)
ON_CBN_SELCHANGE(kScaleHeight, &CDrawingIndexDlg::OnChanged)
ON_STN_CLICKED(kDetailPicture, &CDrawingIndexDlg::OnDetail)
ON_STN_CLICKED(kNamePicture, &CDrawingIndexDlg::OnDrawingName)
ON_WM_PAINT()
ON_WM_DESTROY()
END_MESSAGE_MAP()

static TRegProperty UserLayout() {
  // Reading in OnInitDialog and writing in OnDestroy both go through this one place, so they
  // cannot drift apart.
  return {CString(GetRegLocation()) + L"\\Dialogs", L"CDrawingIndexDlg"};
}

// NameLook() and ScaleLook() index arrays of two by layout_, so layout_ must be 0 or 1 before the
// first exchange; at -1 they would reach outside the arrays.
void CDrawingIndexDlg::DoDataExchange(CDataExchange* exchange) {
  DrawingIndexSettings& shown = g_drawingIndex;
  DialogBesideDrag::DoDataExchange(exchange);
  DDX_Control(exchange, kPickNameHeight, pickNameHeight_);
  DDX_Control(exchange, kPickScaleHeight, pickScaleHeight_);
  DDX_CBString(exchange, kIndexNumber, shown.indexNumber);
  DDX_Text(exchange, kDrawingNumberEdit, shown.drawingNumber);
  ExchangeChosenName(exchange, kLabelStyle, shown.labelStyle);
  // The scale goes to a member, not to the shared settings, because those hold its remembered
  // form, which is empty for the scale of the print.
  DDX_CBString(exchange, kScale, scale_);
  DDX_CBString(exchange, kName, shown.name);
  DDX_Check(exchange, kWithScale, shown.withScale);
  DDX_Check(exchange, kWithName, shown.withName);
  // A radio group is exchanged as the position of the chosen button, counted from 0, so the order
  // of the buttons in the resource is the meaning of the stored alignment.
  DDX_Radio(exchange, kMiddle, shown.outsideAlign);
  DDX_Radio(exchange, kStart, shown.onLineAlign);
  ExchangeNumberText(exchange, kNameHeight, NameLook().height, NumberKind::kPositive);
  ExchangeNumberText(exchange, kScaleHeight, ScaleLook().height, NumberKind::kPositive);
  ExchangeChosenName(exchange, kNameStyle, NameLook().style);
  ExchangeChosenName(exchange, kScaleStyle, ScaleLook().style);
}

// The order matters: the layout is settled first, then the lists are filled, and only then does
// the base class exchange data, so the settings find their entries in the lists. FALSE is returned
// because the focus is set here.
BOOL CDrawingIndexDlg::OnInitDialog() {
  // Still -1 means that LoadFromEntity has not chosen a layout. A stored 1 gives layout 1 and any
  // other number gives 0, so a strange value in the registry cannot become an index.
  if (int layout = 0; layout_ < 0) {
    UserLayout().GetValue(kLayoutValue, layout);
    layout_ = layout == 1;
  }
  // An edited symbol has brought its own scale through LoadFromEntity, which must not be replaced
  // by the remembered one.
  if (IsModeless()) scale_ = ShownScale(g_drawingIndex.scale);
  Combo(kIndexNumber).AddStrings({L"1", L"2", L"3", L"4", L"5", L"6", L"7", L"8", L"9", L"10"});
  Combo(kScale).AddStrings({L"1:5", L"1:10", L"1:20", L"1:50", L"1:100"});
  for (const int heights : {kNameHeight, kScaleHeight}) FillTextHeights(GetDlgItem(heights));
  for (const int styles : {kLabelStyle, kNameStyle, kScaleStyle}) {
    FillTextStyles(Combo(styles));
    SetComboDropWidth(this, Combo(styles));
  }
  DialogBesideDrag::OnInitDialog();
  SelectTextStyle(Combo(kLabelStyle), g_drawingIndex.labelStyle, kTextSymbol);
  ShowHistory();
  // This is a reference, so a name filled in below lands in the shared settings; the field shows
  // it when ShowLayout calls UpdateData(FALSE).
  CString& name = g_drawingIndex.name;
  if (!Combo(kName).GetCount())
    name = name.IsEmpty() ? CString(L"图名输入") : name;
  else if (name.IsEmpty() && IsModeless())
    Combo(kName).GetLBText(0, name);
  // Beside a command there is nothing to confirm, so both buttons are hidden and the window loses
  // 1.3 button heights: with a button of 25 pixels that is 32.5, cut to 32.
  if (IsModeless()) {
    CRect window, button;
    GetWindowRect(window);
    GetDlgItem(IDOK)->GetWindowRect(button);
    window.bottom -= static_cast<int>(1.3 * button.Height());
    MoveWindow(window);
    ShowItems({IDOK, IDCANCEL}, false);
  }
  AddTip(kDetailPicture, L"详图编号");
  AddTip(kNamePicture, L"图名编号");
  TintButtons({&pickNameHeight_, &pickScaleHeight_});
  ShowLayout();
  EnableTexts();
  GetDlgItem(kName)->SetFocus();
  return FALSE;
}

// The scale is passed on only by the dialog beside a command, while the layout is stored after
// editing too.
void CDrawingIndexDlg::OnDestroy() {
  if (IsModeless()) g_drawingIndex.scale = RememberedScale(scale_);
  UserLayout().SetValue(kLayoutValue, layout_);
  DialogBesideDrag::OnDestroy();
}

void CDrawingIndexDlg::OnPaint() {
  CPaintDC dc(this);
  PaintChoice(*this, kDetailPicture, L"kivra(INDEXDIM1)", layout_ == 0);
  PaintChoice(*this, kNamePicture, L"kivra(INDEXDIM2)", layout_ == 1);
}

// The fields are read before layout_ changes, because the exchange writes to the looks of the
// current layout. A height of 5 typed in layout 0 thus goes to nameLooks[0], and only then does
// ShowLayout display nameLooks[1]. Invalidate makes OnPaint mark the other picture.
void CDrawingIndexDlg::ChooseLayout(int layout) {
  UpdateData(TRUE);
  layout_ = layout;
  ShowLayout();
  Invalidate();
}

// Each layout has looks of its own, and alignments.
void CDrawingIndexDlg::ShowLayout() {
  SelectTextStyle(Combo(kNameStyle), NameLook().style, kNameKinds[layout_]);
  SelectTextStyle(Combo(kScaleStyle), ScaleLook().style, kScaleKinds[layout_]);
  ShowItems({kMiddle, kBottom}, layout_ == 0);
  ShowItems({kStart, kCentre, kEnd}, layout_ == 1);
  // Comes last, so that the heights, styles and alignments shown are those of the layout now
  // chosen.
  UpdateData(FALSE);
}

// Goes by the settings and not by the check boxes, so a handler must call UpdateData(TRUE) first,
// as OnWithScale and OnWithName do.
void CDrawingIndexDlg::EnableTexts() {
  EnableItems({kScale, kScaleHeight, kPickScaleHeight, kScaleStyleLabel, kScaleStyle},
              g_drawingIndex.withScale);
  EnableItems({kName, kNameHeight, kPickNameHeight, kNameStyleLabel, kNameStyle}, g_drawingIndex.withName);
}

// ResetContent also clears the edit field of the combo box, so the name is put back at the end.
void CDrawingIndexDlg::ShowHistory() {
  Combo(kName).ResetContent();
  Combo(kName).AddStrings(history_.Load());
  Combo(kName).SetWindowText(g_drawingIndex.name);
}

// The list is loaded again so that the name just used is on offer for the next symbol.
void CDrawingIndexDlg::SaveHistory() {
  UpdateData(TRUE);
  history_.Save(g_drawingIndex.name);
  if (GetSafeHwnd()) ShowHistory();
}

void CDrawingIndexDlg::OnOK() {
  SaveHistory();
  DialogBesideDrag::OnOK();
}

// While a command is waiting for input, a second prompt cannot be started from the button. The
// wish is noted, the posted kRefreshInput stirs the command, and RunPendingPick does the work
// later; otherwise the pick runs at once.
void CDrawingIndexDlg::PickHeight(Pick pick) {
  if (IsCommandListening()) {
    pendingPick_ = pick;
    VekExport::PostCommand(kRefreshInput);
    return;
  }
  PickHeightNow(pick);
  DrawingView()->SetFocus();
}

void CDrawingIndexDlg::PickHeightNow(Pick pick) {
  const ScopedIntOverride notWaiting(m_nCmdWaiting, 0);
  PickPaperLength(*this, L"\n字高", pick == kNameHeightPick ? NameLook().height : ScaleLook().height);
}

void CDrawingIndexDlg::RunPendingPick() {
  if (pendingPick_ == kNoPick) return;
  // The wish is cleared before the pick begins, so it is carried out once even if this method is
  // entered again meanwhile.
  PickHeightNow(std::exchange(pendingPick_, kNoPick));
  DrawingView()->SetFocus();
}

// Takes the settings as last exchanged and does not read the controls, so call UpdateData(TRUE)
// beforehand if something may have been typed since.
void CDrawingIndexDlg::SaveToEntity(TDbSymbDrawingIndex* index) {
  const DrawingIndexSettings& shown = g_drawingIndex;
  index->SetTextStyleId(InitTextStyle(shown.labelStyle));
  // In the detail layout a dash stands for no drawing number and is stored as an empty label;
  // LoadFromEntity turns it back into a dash. In the other layout a dash is stored as typed.
  index->SetDrawingLabel(layout_ == 0 && shown.drawingNumber == L"-" ? CString() : shown.drawingNumber);
  index->SetIndexLabel(shown.indexNumber);
  index->SetDrawScale(shown.withScale);
  index->SetScaleText(scale_);
  index->SetDrawingNameText(shown.name);
  index->SetDrawDrawingName(shown.withName);
  index->SetDrawingIndexStyle(static_cast<unsigned char>(layout_));
  // Only the alignment that this layout uses is written; the symbol keeps its other one.
  if (layout_ == 0)
    index->SetOutCircleTextAlignment(static_cast<unsigned char>(shown.outsideAlign));
  else
    index->SetNumberDrawingTextAlignment(static_cast<unsigned char>(shown.onLineAlign));
  index->SetDrawingNameTextHeight(nameHeight_.Read(NameLook().height));
  index->SetDrawingNameStyleId(InitTextStyle(NameLook().style));
  index->SetScaleTextHeight(scaleHeight_.Read(ScaleLook().height));
  index->SetScaleStyleId(InitTextStyle(ScaleLook().style));
  // LoadFromEntity replaces the width of the symbol's own layout only. A detail loaded with 0.7
  // keeps 0.7, but gets 0 if it is switched to the layout of drawing names.
  index->SetLineWidth(lineWidths_[layout_]);
}

void CDrawingIndexDlg::LoadFromEntity(TDbSymbDrawingIndex* index) {
  DrawingIndexSettings& shown = g_drawingIndex;
  // Set first, because the dash and the line width below depend on it. It also keeps OnInitDialog
  // from taking the layout out of the registry.
  layout_ = index->GetDrawingIndexStyle() == 1;
  shown.drawingNumber = index->GetDrawingLabel();
  if (layout_ == 0 && shown.drawingNumber.IsEmpty()) shown.drawingNumber = L"-";
  shown.indexNumber = index->GetIndexLabel();
  scale_ = index->GetScaleText();
  shown.withScale = index->IsDrawScale() != 0;
  shown.labelStyle = VekExport::GetSymbolName(index->GetTextStyleId());
  shown.name = index->GetDrawingNameText();
  shown.withName = index->IsDrawDrawingName() != 0;
  shown.outsideAlign = index->GetOutCircleTextAlignment();
  shown.onLineAlign = index->GetNumberDrawingTextAlignment();
  lineWidths_[layout_] = index->GetLineWidth();
  // Both layouts get the look of the symbol, so switching between them while editing keeps its
  // heights and styles.
  for (auto& look : shown.nameLooks) {
    look.height = nameHeight_.Show(index->GetDrawingNameTextHeight(), 1);
    look.style = VekExport::GetSymbolName(index->GetDrawingNameStyleId());
  }
  for (auto& look : shown.scaleLooks) {
    look.height = scaleHeight_.Show(index->GetScaleTextHeight(), 1);
    look.style = VekExport::GetSymbolName(index->GetScaleStyleId());
  }
}
