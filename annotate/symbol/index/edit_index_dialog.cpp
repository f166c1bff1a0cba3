// Dialog 1060, and the edit callback that shows it.
#include "annotate/symbol/index/edit_index_dialog.h"

#include <algorithm>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/section/section_lines.h"
#include "platform/kernel/services/options.h"
#include "platform/package/utility.h"

namespace {

enum Control : int {
  kUpperText = 1032,
  kPickHeight = 1027,
  kPointing = 1078,
  kSection = 1079,
  kIndexStyle = 1187,
  kAddLines = 1190,
  kDeleteLines = 1401,
  // These three come from IndexFrameFields, so the message map and the code that fills and reads
  // the fields name the same controls.
  kLineType = IndexFrameFields::kLineType,
  kLineWidth = IndexFrameFields::kLineWidth,
  kCornerRadius = IndexFrameFields::kCornerRadius,
  kFrame = 52015,
  kLineTypeLabel = 52016,
  kLineWidthLabel = 52017,
  kCornerRadiusLabel = 52018,
  kTextGroup = 52078,
};

}  // namespace

// Line width and corner radius are taken both when an entry is picked and when the field is left,
// which covers typed numbers.
BEGIN_MESSAGE_MAP(CEditIndexDimDlg, CIndexDimDlg)
ON_CBN_SELCHANGE(kLineWidth, &CEditIndexDimDlg::OnLineWidth)
ON_CBN_KILLFOCUS(kLineWidth, &CEditIndexDimDlg::OnLineWidth)
ON_CBN_SELCHANGE(kCornerRadius, &CEditIndexDimDlg::OnCornerRadius)
ON_CBN_KILLFOCUS(kCornerRadius, &CEditIndexDimDlg::OnCornerRadius)
ON_BN_CLICKED(kAddLines, &CEditIndexDimDlg::OnAddSectionLines)
ON_BN_CLICKED(kDeleteLines, &CEditIndexDimDlg::OnDeleteSectionLines)
END_MESSAGE_MAP()

void CEditIndexDimDlg::DoDataExchange(CDataExchange* exchange) {
  CIndexDimDlg::DoDataExchange(exchange);
  outline_.Exchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
}

// Calls CBaseTextDlg directly and passes over IndexDialog::OnInitDialog, which would show and hide
// controls that matter only while placing. What is still needed from there, such as filling the
// lists, is repeated here. index_ must already be set by LoadFromEntity.
BOOL CEditIndexDimDlg::OnInitDialog() {
  FillLists();
  FillTextStyles(Combo(kIndexStyle));
  CBaseTextDlg::OnInitDialog();
  texts.Offer();
  GetDlgItem(kUpperText)->SetFocus();
  ShowItems({kPointing, kSection}, false);
  if (index_->IsIndexPointer())
    ShowFrame();
  else
    ShowSectionLineButtons();
  if (g_nProductId == 2) WidenToShow(this, kTextGroup);
  SetComboDropWidth(this, Combo(kIndexStyle));
  TintButtons({&pickHeight_});
  return FALSE;
}

// The settings of the outline, as far as it has them.
void CEditIndexDimDlg::ShowFrame() {
  SetWindowText(L"编辑指向索引");
  ShowItems({kAddLines, kDeleteLines}, false);
  outline_.Fill();
  outline_.EnableForStyle();
}

// In place of the outline; the dialog is shorter then.
void CEditIndexDimDlg::ShowSectionLineButtons() {
  SetWindowText(L"编辑剖切索引");
  ShowItems(
      {kFrame, kLineTypeLabel, kLineType, kLineWidthLabel, kLineWidth, kCornerRadiusLabel, kCornerRadius},
      false);
  // The sizes are for a zoom of 1. At 1.5 the window becomes 315 pixels high, and the buttons move
  // to 390 and 525 across and 222 down; both take the size of the OK button.
  const double zoom = LumUtility::GetXInchZoom();
  CRect window, button;
  GetWindowRect(window);
  window.bottom = window.top + static_cast<int>(210 * zoom);
  MoveWindow(window);
  GetDlgItem(IDOK)->GetWindowRect(button);
  const int top = static_cast<int>(148 * zoom);
  GetDlgItem(IDOK)->MoveWindow(CRect(CPoint(static_cast<int>(260 * zoom), top), button.Size()));
  GetDlgItem(IDCANCEL)->MoveWindow(CRect(CPoint(static_cast<int>(350 * zoom), top), button.Size()));
  // Inside a block no section lines can be added, while the button that deletes them stays as it
  // is.
  if (IsEditedInBlock()) EnableItems({kAddLines}, false);
}

// The two editor calls hide the modal dialog and bring it back, so the drawing can take input in
// between.
void CEditIndexDimDlg::OnAddSectionLines() {
  BeginEditorCommand();
  AddSectionLines(*index_);
  CompleteEditorCommand(TRUE);
}
void CEditIndexDimDlg::OnDeleteSectionLines() {
  BeginEditorCommand();
  DeleteSectionLines(*index_);
  CompleteEditorCommand(TRUE);
}

void CEditIndexDimDlg::OnOK() {
  GetDlgItem(IDOK)->SetFocus();  // a number just typed is taken, though Enter closes the dialog
  CIndexDimDlg::OnOK();
  // The next symbols of that kind begin with these texts.
  IndexSettings& next = index_->IsIndexPointer() ? g_pointIndex : g_sectionIndex;
  // settings_ is g_index, which EditSymbIndexPointer overrides for the time of the edit, so the
  // texts are copied to the settings of the placing commands. This follows the base OnOK, which
  // has exchanged the fields by then.
  next.upperText = settings_.upperText;
  next.lowerText = settings_.lowerText;
}

// The pointer is kept for OnInitDialog, OnOK and the section line buttons, so the symbol must
// outlive the dialog's work. Each kind has its own pair of history files.
void CEditIndexDimDlg::LoadFromEntity(TDbSymbIndexPointer* index) {
  index_ = index;
  if (index->IsIndexPointer())
    texts.UseHistories({L"pointindex.his", L"pointindex1.his"});
  else
    texts.UseHistories({L"sectindex.his", L"sectindex1.his"});
  CIndexDimDlg::LoadFromEntity(index);
  outline_.LoadFrom(*index);
}

void CEditIndexDimDlg::SaveToEntity(TDbSymbIndexPointer* index) {
  CIndexDimDlg::SaveToEntity(index);
  outline_.SaveTo(*index);
  index->SetDimPos(settings_.behindCircle);
  // An extension of the line is kept only for texts behind the circle, so it is reset for the
  // others.
  if (!settings_.behindCircle) index->SetExtendLineLen(0);
  // Has to come last, as it fits the line to the texts and the position written above.
  index->FitLineToTexts();
}

int EditSymbIndexPointer(AcDbObjectId id) {
  const ScopedOverride forNewIndexes(g_index);
  return EditSymbolInDialog<TDbSymbIndexPointer, CEditIndexDimDlg>(id, L"ZYIndexPtr\n", RTNORM);
}
