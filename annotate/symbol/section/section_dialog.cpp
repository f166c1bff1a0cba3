// Dialog 1079: the fields of a section symbol, and the shapes of its cut.
#include "annotate/symbol/section/section_dialog.h"

#include <array>

#include "annotate/frame/option_bar.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"

// Offers the fields and cut shapes for section symbols that are being placed. Common and
// international marks each have a tool bar and a remembered shape, and settings_.international
// picks between them. A click on a shape stores it, refreshes the bars and restarts the input;
// WriteTo then carries the current fields into the symbol.
IMPLEMENT_DYNAMIC(CSectionDlg, CModelessDialog)

// The first button of each tool bar; those of the other shapes follow.
static constexpr int kShapeButtons[] = {32985, 32823};
static constexpr wchar_t kIniSection[] = L"Section", kIniMarks[] = L"SectionStyle";
static int g_shapes[] = {kStraightSection,
                         kStraightSection};  // SectionShape, of common and international marks

BEGIN_MESSAGE_MAP(CSectionDlg, SectionFields<PlacingSectionIds>)
ON_COMMAND_RANGE(32985, 32988, &CSectionDlg::OnShape)
ON_COMMAND_RANGE(32823, 32826, &CSectionDlg::OnShape)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CSectionDlg::OnTipText)
END_MESSAGE_MAP()

CSectionDlg::~CSectionDlg() {
  // A dialog that was never set up has not read the stored choice, and must not overwrite it.
  if (wasOpen_) SettingsSection(kIniSection).Write(kIniMarks, settings_.international);
}

int CSectionDlg::GetShape() const {
  return g_shapes[settings_.international];
}

BOOL CSectionDlg::OnInitDialog() {
  // Read before the base class sets up the controls, which show this choice.
  settings_.international = SettingsSection(kIniSection).Number(kIniMarks) == 1;
  MakeOptionBar(shapes_[0], this, 1089, std::array{32985, 32986, 32987, 32988});
  MakeOptionBar(shapes_[1], this, 1429, std::array{32823, 32824, 32825, 32826});
  SectionFields::OnInitDialog();
  SelectTextStyle(Combo(kStyle), settings_.style, kTextSection);
  SelectTextStyle(Combo(PlacingSectionIds::kDrawingStyle), settings_.drawingStyle, kTextDrawingNumber);
  wasOpen_ = true;
  return TRUE;
}

void CSectionDlg::ShowMarks() {
  SectionFields::ShowMarks();
  for (int i = 0; i < 2; i++) {
    shapes_[i].ShowWindow(i == settings_.international ? SW_SHOW : SW_HIDE);
    // Shapes count from 1 and buttons follow on without gaps, so shape 3 of the first bar is 32985
    // + 3 - 1 = 32987.
    shapes_[i].CheckButton(kShapeButtons[i] + g_shapes[i] - 1);
  }
  const bool hasCorners = GetShape() == kSteppedSection || GetShape() == kFreeSection;
  EnableItems({PlacingSectionIds::kCornerText}, hasCorners);
}

void CSectionDlg::OnShape(UINT button) {
  // Takes in what was typed, and the current marks, before they choose the slot to store the shape
  // in.
  UpdateData(TRUE);
  g_shapes[settings_.international] = static_cast<int>(button) - kShapeButtons[settings_.international] + 1;
  ShowMarks();
  Restart();
}

BOOL CSectionDlg::OnTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveTipText(question, result);
}

void CSectionDlg::WriteTo(TDbSymbSection& section) {
  UpdateData(TRUE);
  SaveFields(section);
  // Without a drawing number the symbol still gets usable values for its text, style and height.
  if (settings_.hasDrawing) return;
  section.SetDrawingIndex(L"A01");
  section.SetIndexStyleId(InitTextStyle(kTextDrawingNumber));
  section.SetIndexHeight(3.5);
}
