// Dialog 1079: the fields of a section symbol, and the shapes of its cut.
#include "annotate/symbol/index/section_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"
#include "platform/host/editor/editor.h"
#include "platform/package/utility.h"
#include "platform/windows/files/ini_file.h"

// Runs the modeless dialog of section symbols, in which settings_.international (0 or 1) picks one
// of two families of marks. That number indexes the tool bars, their first buttons and the
// remembered shapes, so it must stay 0 or 1. OnInitDialog() reads it from the settings file and
// the destructor writes it back. A click on a shape stores the choice and sends Esc to the editor
// with restart set, while WriteTo() copies the fields into a section.
IMPLEMENT_DYNAMIC(CSectionDlg, CModelessDialog)

// The first button of each tool bar; those of the other shapes follow.
static constexpr int kShapeButtons[] = {32985, 32823}, kShapes = 4;
static constexpr wchar_t kIniSection[] = L"Section", kIniMarks[] = L"SectionStyle";
// Being static, the shapes outlast the dialog, but they are not written to the settings file as
// the family of marks is.
static int g_shapes[] = {kStraightSection,
                         kStraightSection};  // SectionShape, of common and international marks

BEGIN_MESSAGE_MAP(CSectionDlg, SectionFields<PlacingSectionIds>)
ON_COMMAND_RANGE(32985, 32988, &CSectionDlg::OnShape)
ON_COMMAND_RANGE(32823, 32826, &CSectionDlg::OnShape)
ON_WM_CLOSE()
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CSectionDlg::OnTipText)
END_MESSAGE_MAP()

CSectionDlg::~CSectionDlg() {
  // Set at the end of OnInitDialog(), so a dialog that never came up leaves the stored choice
  // alone.
  if (!wasOpen_) return;
  CString marks;
  marks.Format(L"%d", settings_.international);
  WritePrivateProfileStringW(kIniSection, kIniMarks, marks, GetDlgDefaultDataIniPath());
}

int CSectionDlg::GetShape() const {
  return g_shapes[settings_.international];
}

BOOL CSectionDlg::OnInitDialog() {
  // The comparison turns every stored number but 1 into 0, which keeps the value fit as an array
  // index.
  settings_.international = GetPrivateProfileIntW(kIniSection, kIniMarks, 0, GetDlgDefaultDataIniPath()) == 1;
  // ShowMarks() shows and checks both bars, so they must exist before it is called.
  MakeToolBar(shapes_[0], 1089, kShapeButtons[0]);
  MakeToolBar(shapes_[1], 1429, kShapeButtons[1]);
  SectionFields::OnInitDialog();
  SelectTextStyle(Combo(kStyle), settings_.style, kTextSection);
  SelectTextStyle(Combo(PlacingSectionIds::kDrawingStyle), settings_.drawingStyle, kTextDrawingNumber);
  wasOpen_ = true;
  return TRUE;
}

void CSectionDlg::MakeToolBar(CToolBarCtrl& bar, UINT picture, int firstButton) {
  const ModuleResources resources;
  const auto id =
      static_cast<UINT>(LumUtility::SetZoomBtnImg(LumUtility::GetXInchZoom(), static_cast<int>(picture)));
  bar.Create(WS_CHILD | TBSTYLE_TOOLTIPS | TBSTYLE_FLAT | CCS_ADJUSTABLE | CCS_BOTTOM, RECT(), this, id);
  // The image size must be set before the bitmap is added. At a zoom of 2 in both directions each
  // image is 32 by 30 pixels.
  bar.SetBitmapSize(
      {static_cast<int>(16 * LumUtility::GetXInchZoom()), static_cast<int>(15 * LumUtility::GetYInchZoom())});
  bar.AddBitmap(kShapes, id);
  TBBUTTON buttons[kShapes];
  // The numbers run on from firstButton, and the message map covers just these four for each bar.
  // The check group keeps one button pressed at a time.
  for (int i = 0; i < kShapes; i++)
    buttons[i] = {.iBitmap = i,
                  .idCommand = firstButton + i,
                  .fsState = TBSTATE_ENABLED,
                  .fsStyle = TBSTYLE_CHECKGROUP};
  bar.AddButtons(kShapes, buttons);
  bar.AutoSize();
}

void CSectionDlg::ShowMarks() {
  SectionFields::ShowMarks();
  for (int i = 0; i < 2; i++) {
    shapes_[i].ShowWindow(i == settings_.international ? SW_SHOW : SW_HIDE);
    // Shapes count from 1, hence the - 1. The hidden bar is kept up to date as well.
    shapes_[i].CheckButton(kShapeButtons[i] + g_shapes[i] - 1);
  }
  const bool hasCorners = GetShape() == kSteppedSection || GetShape() == kFreeSection;
  GetDlgItem(PlacingSectionIds::kCornerText)->EnableWindow(hasCorners);
}

void CSectionDlg::OnShape(UINT button) {
  UpdateData(TRUE);
  // With international marks, button 32825 gives 32825 - 32823 + 1 = 3.
  g_shapes[settings_.international] = static_cast<int>(button) - kShapeButtons[settings_.international] + 1;
  // Tells this Esc from the one that OnClose() sends, which leaves the flag as it is.
  restart = true;
  ShowMarks();
  acedPostCommand(L"\x1b");
}

void CSectionDlg::OnClose() {
  SectionFields::OnClose();
  acedPostCommand(L"\x1b");
}

BOOL CSectionDlg::OnTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveTipText(question, result);
}

void CSectionDlg::WriteTo(TDbSymbSection& section) {
  UpdateData(TRUE);
  SaveFields(section);
  // Without a drawing the section gets fixed values in place of those that SaveFields() may have
  // written, so this part must come after it.
  if (settings_.hasDrawing) return;
  section.SetDrawingIndex(L"A01");
  section.SetIndexStyleId(InitTextStyle(kTextDrawingNumber));
  section.SetIndexHeight(3.5);
}
