// Dialog 1196.
#include "annotate/symbol/marks/in_sight_dialog.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/text_field.h"

namespace {

// Edits the settings of interior views in g_inSight and shows them in a preview. The dialog has
// two lives, told apart by IsModeless(): beside the placing command, whose jig reads the same
// g_inSight, and modal for one existing symbol. For editing, LoadFromEntity must come before
// DoModal: it fills g_inSight and remembers the exact angle, the kind of symbol and its own turn,
// which SaveToEntity needs afterwards. Each change of a field goes to g_inSight first and then to
// the preview.
enum Control : int {
  kRight = 1413,
  kBottom = 1414,
  kStyle = 1415,
  kFixedAngle = 1416,
  kAngle = 1417,
  kTop = 1418,
  kPreview = 1419,
  kDrawing = 1420,
  kAngleLabel = 1423,
  kMask = 1424,
  kWithDrawing = 1425,
  kLeft = 1426,
  kOk = 1427,
  kCancel = 1428,
};

}  // namespace

// The fields for the numbers of the four views, which share one list of suggestions.
static constexpr int kNumbers[] = {kTop, kLeft, kRight, kBottom};

BEGIN_MESSAGE_MAP(CInsightSignDlg, PromptDialog)
ON_BN_CLICKED(kOk, &CInsightSignDlg::OnOK)
ON_BN_CLICKED(kCancel, &CInsightSignDlg::OnCancel)
ON_BN_CLICKED(kWithDrawing, &CInsightSignDlg::OnWithDrawing)
ON_BN_CLICKED(kFixedAngle, &CInsightSignDlg::OnFixedAngle)
ON_BN_CLICKED(kMask, &CInsightSignDlg::OnChanged)
ON_CBN_DROPDOWN(kTop, &CInsightSignDlg::OnListOpened)
ON_CBN_DROPDOWN(kLeft, &CInsightSignDlg::OnListOpened)
ON_CBN_DROPDOWN(kRight, &CInsightSignDlg::OnListOpened)
ON_CBN_DROPDOWN(kBottom, &CInsightSignDlg::OnListOpened)
ON_CBN_SELCHANGE(kStyle, &CInsightSignDlg::OnChanged)
ON_CBN_SELCHANGE(kTop, &CInsightSignDlg::OnChanged)
ON_CBN_SELCHANGE(kLeft, &CInsightSignDlg::OnChanged)
ON_CBN_SELCHANGE(kRight, &CInsightSignDlg::OnChanged)
ON_CBN_SELCHANGE(kBottom, &CInsightSignDlg::OnChanged)
ON_CBN_EDITCHANGE(kTop, &CInsightSignDlg::OnChanged)
ON_CBN_EDITCHANGE(kLeft, &CInsightSignDlg::OnChanged)
ON_CBN_EDITCHANGE(kRight, &CInsightSignDlg::OnChanged)
ON_CBN_EDITCHANGE(kBottom, &CInsightSignDlg::OnChanged)
ON_EN_CHANGE(kDrawing, &CInsightSignDlg::OnChanged)
ON_CBN_SELCHANGE(kAngle, &CInsightSignDlg::OnAngleChosen)
ON_CBN_EDITCHANGE(kAngle, &CInsightSignDlg::OnAngleTyped)
ON_CBN_KILLFOCUS(kAngle, &CInsightSignDlg::OnAngleLeft)
END_MESSAGE_MAP()

void CInsightSignDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_CBString(exchange, kTop, g_inSight.top);
  DDX_CBString(exchange, kLeft, g_inSight.left);
  DDX_CBString(exchange, kRight, g_inSight.right);
  DDX_CBString(exchange, kBottom, g_inSight.bottom);
  ExchangeChosenName(exchange, kStyle, g_inSight.textStyle);
  DDX_Text(exchange, kDrawing, g_inSight.drawing);
  DDX_Check(exchange, kMask, g_inSight.mask);
  DDX_Check(exchange, kWithDrawing, g_inSight.withDrawing);
  DDX_Check(exchange, kFixedAngle, g_inSight.fixedAngle);
  // The angle is only shown here; what the user types comes in through typedAngle_.
  if (!exchange->m_bSaveAndValidate) DDX_CBString(exchange, kAngle, g_inSight.angle);
}

BOOL CInsightSignDlg::OnInitDialog() {
  for (const int numbers : kNumbers) Combo(numbers).AddStrings({L"A", L"B", L"C", L"D", L"E", L"F"});
  Combo(kAngle).AddStrings({L"0", L"45", L"90", L"135", L"180", L"225", L"270", L"315"});
  FillTextStyles(Combo(kStyle));
  PromptDialog::OnInitDialog();
  SelectTextStyle(Combo(kStyle), g_inSight.textStyle, kTextSymbol);
  SetComboDropWidth(this, Combo(kStyle));
  preview_.SubclassDlgItem(kPreview, this);
  if (IsModeless()) {
    CRect window, button;
    GetWindowRect(window);
    GetDlgItem(kOk)->GetWindowRect(button);
    // Without OK and Cancel the window gets shorter by 1.3 button heights, cut to whole pixels: a
    // button of 25 takes off 32.
    window.bottom -= static_cast<int>(1.3 * button.Height());
    MoveWindow(window);
    ShowItems({kOk, kCancel, kAngleLabel}, false);
  } else {
    // An edited symbol has an angle of its own, so there is no choice to turn it by hand.
    ShowItems({kFixedAngle}, false);
  }
  EnableFields();
  ShowPreview();
  return TRUE;
}

// An edited symbol with the number of its drawing has one number of its own.
void CInsightSignDlg::EnableFields() {
  EnableItems({kDrawing}, g_inSight.withDrawing);
  // When placing without a fixed angle the direction comes from the drag, so the field is off.
  EnableItems({kAngle}, !IsModeless() || g_inSight.fixedAngle);
  EnableItems({kLeft, kRight, kBottom}, IsModeless() || !g_inSight.withDrawing);
}

// Placing with drawing numbers shows the whole group, everything else a single symbol. Without a
// fixed angle the direction is not known yet and 0 stands in for it.
void CInsightSignDlg::ShowPreview() {
  FreeEntities shown;
  const bool hasAngle = !IsModeless() || g_inSight.fixedAngle;
  const double rotation = hasAngle ? g_inSight.Rotation() : 0;
  if (g_inSight.withDrawing && IsModeless()) {
    for (auto& symbol : InSightsAround(g_inSight, {}, rotation)) shown.push_back(std::move(symbol));
  } else {
    auto symbol = std::make_unique<TDbInSight>();
    if (IsModeless()) {
      WriteInSight(g_inSight, *symbol);
      symbol->SetRotation(rotation);
    } else {
      // Goes the way of OK, so the preview includes the correction of the turn when the kind
      // changes.
      SaveToEntity(symbol.get());
    }
    shown.push_back(std::move(symbol));
  }
  preview_.Show(std::move(shown), 1.2);
}

void CInsightSignDlg::OnChanged() {
  UpdateData(TRUE);
  ShowPreview();
}

// A number that was typed is offered from now on.
void CInsightSignDlg::OnListOpened() {
  for (const int id : kNumbers) {
    const CString typed = Combo(id).GetWindowTextW();
    // Only the field that has the focus adds to its list, and an empty text is not offered.
    if (!HasFocus(&Combo(id)) || typed.IsEmpty()) continue;
    OfferInList(&Combo(id), typed);
    // Selects the whole text, so that typing replaces it.
    Combo(id).SetEditSel(0, -1);
  }
}

void CInsightSignDlg::OnWithDrawing() {
  UpdateData(TRUE);
  EnableFields();
  ShowPreview();
  // The running drag has to begin anew: this switch decides whether the jig drags the group or a
  // single symbol, and the fixed angle, which also comes through here, whether it asks for a
  // direction.
  if (IsModeless()) Restart();
}

void CInsightSignDlg::OnFixedAngle() {
  OnWithDrawing();
}

void CInsightSignDlg::OnAngleChosen() {
  OnAngleTyped();
}

void CInsightSignDlg::OnAngleTyped() {
  if (typedAngle_.Typed()) ShowPreview();
}

void CInsightSignDlg::OnAngleLeft() {
  typedAngle_.Left();
}

void CInsightSignDlg::SaveToEntity(TDbInSight* symbol) {
  // Comes first because TurnOfOnlyView below has to answer for the new kind and numbers.
  WriteInSight(g_inSight, *symbol);
  // With the number of its drawing or without, a single view looks to the same side.
  const bool changesKind = hadDrawing_ != (g_inSight.withDrawing != 0);
  // A view looks along its rotation plus its own turn, and that sum is kept. With a rotation of 30
  // degrees and a turn of 90 it looks to 120; if the new turn is 0, the rotation becomes 120. Read
  // returns the exact angle while the text is untouched.
  symbol->SetRotation(angle_.Read(g_inSight.angle) * std::numbers::pi / 180 +
                      (changesKind ? turnOfOnlyView_ - symbol->TurnOfOnlyView() : 0));
}

void CInsightSignDlg::LoadFromEntity(TDbInSight* symbol) {
  g_inSight.top = symbol->GetNumberText();
  g_inSight.bottom = symbol->GetNumberBottomText();
  g_inSight.left = symbol->GetNumberLeftText();
  g_inSight.right = symbol->GetNumberRightText();
  g_inSight.mask = symbol->IsMask() != 0;
  g_inSight.withDrawing = symbol->m_nMapNo != 0;
  // The kind at loading, compared in SaveToEntity with what the user chose.
  hadDrawing_ = symbol->m_nMapNo != 0;
  turnOfOnlyView_ = symbol->TurnOfOnlyView();
  g_inSight.drawing = symbol->GetMapNoText();
  g_inSight.textStyle = VekExport::GetSymbolName(symbol->GetTextStyleId());
  // fmod keeps the sign: -450 becomes -90.
  const double angle = std::fmod(symbol->GetRotation() * 180 / std::numbers::pi, 360);
  CString shown = Formatted(L"%.2f", angle);
  // First the zeros, then the point: 45.00 becomes 45, and 100.00 becomes 100 because the point
  // stops the first trim.
  shown.TrimRight(L"0");
  shown.TrimRight(L".");
  // Keeps the unrounded angle beside its text, so that OK without a change does not turn the
  // symbol.
  g_inSight.angle = angle_.Show(angle, shown);
}
