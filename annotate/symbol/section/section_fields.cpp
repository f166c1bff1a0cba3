// Number, drawing number and marks of a section symbol in dialogs 1079 and 1081.
#include "annotate/symbol/section/section_fields.h"

#include "annotate/frame/controls/blue_tips.h"
#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "platform/windows/painting/device_context.h"

// Carries the values of a section symbol between the dialog's controls, a settings object that
// outlives the dialog, and the symbol itself. Controls are filled from the settings at the start,
// each exchange reads them back into settings_, and SaveFields writes settings_ to the symbol. The
// dialog holds only a reference to its settings, so what the user entered is there when the next
// dialog opens. Placing and editing use separate objects, so neither changes what the other
// offers.
SectionSettings g_section, g_editedSection;

// Not among Ids, like kStyle: both dialogs must give this label the same number.
static constexpr int kDrawingStyleLabel = 1036;
static constexpr COLORREF kWhite = 0xFFFFFF, kBlue = 0xFF0000;

BEGIN_TEMPLATE_MESSAGE_MAP(SectionFields, Ids, PromptDialog)
ON_BN_CLICKED(Ids::kHasDrawing, &ThisClass::OnHasDrawing)
ON_BN_CLICKED(Ids::kPickHeight, &ThisClass::OnPickHeight)
ON_BN_CLICKED(Ids::kPickDrawingHeight, &ThisClass::OnPickDrawingHeight)
ON_CBN_KILLFOCUS(Ids::kHeight, &ThisClass::OnHeightLeft)
ON_CBN_KILLFOCUS(Ids::kDrawingHeight, &ThisClass::OnHeightLeft)
ON_STN_CLICKED(Ids::kCommon, &ThisClass::OnCommon)
ON_STN_CLICKED(Ids::kInternational, &ThisClass::OnInternational)
ON_BN_CLICKED(Ids::kCornerText, &ThisClass::OnCornerText)
ON_WM_PAINT()
END_MESSAGE_MAP()

template <class Ids>
void SectionFields<Ids>::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Control(exchange, Ids::kPickHeight, pickHeight_);
  DDX_Control(exchange, Ids::kPickDrawingHeight, pickDrawingHeight_);
  DDX_CBString(exchange, Ids::kNumber, settings_.number);
  ExchangeChosenName(exchange, kStyle, settings_.style);
  ExchangeNumberText(exchange, Ids::kHeight, settings_.height, NumberKind::kPositive);
  DDX_Check(exchange, Ids::kHasDrawing, settings_.hasDrawing);
  DDX_Text(exchange, Ids::kDrawing, settings_.drawing);
  DDX_CBIndex(exchange, Ids::kDrawingEnds, settings_.drawingEnds);
  DDX_CBIndex(exchange, Ids::kDrawingAlong, settings_.drawingAlong);
  ExchangeNumberText(exchange, Ids::kDrawingHeight, settings_.drawingHeight, NumberKind::kPositive);
  ExchangeChosenName(exchange, Ids::kDrawingStyle, settings_.drawingStyle);
  DDX_Check(exchange, Ids::kCornerText, settings_.cornerText);
}

template <class Ids>
BOOL SectionFields<Ids>::OnInitDialog() {
  Combo(Ids::kNumber).AddStrings({L"1", L"2", L"3", L"4", L"5", L"6", L"7", L"8", L"9", L"10"});
  // The settings keep these choices by position, so the order must match drawingEnds (0 both, 1
  // start, 2 far end), which SaveFields tests.
  Combo(Ids::kDrawingEnds).AddStrings({L"两端", L"始端", L"末端"});
  Combo(Ids::kDrawingAlong).AddStrings({L"沿剖切位置线", L"沿剖视方向线"});
  for (const int heights : {Ids::kHeight, Ids::kDrawingHeight}) FillTextHeights(GetDlgItem(heights));
  for (const int styles : {kStyle, Ids::kDrawingStyle}) {
    FillTextStyles(Combo(styles));
    SetComboDropWidth(this, Combo(styles));
  }
  // Comes after the lists are filled: it moves the settings into the controls, and a combo without
  // its entries could not select one.
  PromptDialog::OnInitDialog();
  EnableDrawingFields();
  AddTip(Ids::kEndsLabel, L"设置剖面图号是标注在剖切符号的两端还是其中一端");
  AddTip(Ids::kAlongLabel, L"设置剖面图号的文字方向是沿剖切方向还是剖视方向");
  CreateBlueTips(tips_, *this);
  tips_.AddTool(GetDlgItem(Ids::kCommon), L"常用样式");
  tips_.AddTool(GetDlgItem(Ids::kInternational), L"国际样式");
  TintButtons({&pickHeight_, &pickDrawingHeight_});
  ShowMarks();
  return TRUE;
}

template <class Ids>
void SectionFields<Ids>::OnHasDrawing() {
  // Reads the box first, since settings_.hasDrawing still holds the state from before the click.
  UpdateData(TRUE);
  EnableDrawingFields();
}

template <class Ids>
void SectionFields<Ids>::EnableDrawingFields() {
  EnableItems({Ids::kDrawingStyle, Ids::kDrawing, Ids::kDrawingEnds, Ids::kDrawingAlong, Ids::kDrawingHeight,
               Ids::kPickDrawingHeight},
              settings_.hasDrawing);
}

template <class Ids>
void SectionFields<Ids>::OnPickHeight() {
  // The distance is divided by the print scale: 500 drawn at 1:50 gives a height of 10.0.
  PickPaperLength(*this, L"\n字高", settings_.height);
}
template <class Ids>
void SectionFields<Ids>::OnPickDrawingHeight() {
  PickPaperLength(*this, L"\n字高", settings_.drawingHeight);
}

template <class Ids>
void SectionFields<Ids>::ChooseMarks(int international) {
  if (settings_.international == international) return;
  settings_.international = international;
  ShowMarks();
  // The frame around the chosen picture is painted, not a control, so it needs a new WM_PAINT.
  Invalidate();
}

template <class Ids>
void SectionFields<Ids>::ShowMarks() {
  ShowItems({Ids::kEndsLabel, Ids::kAlongLabel, Ids::kDrawingEnds, Ids::kDrawingAlong, Ids::kPickHeight,
             Ids::kHeight, Ids::kPickDrawingHeight, Ids::kDrawingHeight, kDrawingStyleLabel,
             Ids::kDrawingStyle, Ids::kCornerText},
            !settings_.international);
}

template <class Ids>
void SectionFields<Ids>::OnPaint() {
  // Needed even though nothing here draws with it: its constructor and destructor validate the
  // window, without which WM_PAINT would come again endlessly.
  CPaintDC dc(this);
  PaintChoice(*this, Ids::kCommon, L"kivra(SECTION1)", !settings_.international);
  PaintChoice(*this, Ids::kInternational, L"kivra(SECTION2)", settings_.international);
}

template <class Ids>
void SectionFields<Ids>::SaveFields(TDbSymbSection& section) const {
  section.SetText(settings_.number);
  // The name is empty when the symbol's style is not in the list; the symbol then keeps its own
  // style.
  if (!settings_.style.IsEmpty()) section.SetTextStyleId(InitTextStyle(settings_.style));
  // Read gives back the exact height behind a rounded text, so a symbol of 2.25 stays 2.25 when
  // its text was not changed.
  section.SetTextHeight(height_.Read(settings_.height));
  section.SetSymbSectionStyle(static_cast<unsigned char>(settings_.international));
  section.SetCornerAddText(settings_.cornerText);
  // With a drawing number, choice 0 sets both flags, 1 only the start and 2 only the far end.
  // Without one both are cleared, whatever the choice.
  section.SetIsHasIndexS(settings_.hasDrawing && settings_.drawingEnds != 2);
  section.SetIsHasIndexE(settings_.hasDrawing && settings_.drawingEnds != 1);
  // The symbol keeps its former drawing number, style and height; the cleared flags alone take
  // them out of use.
  if (!settings_.hasDrawing) return;
  section.SetDrawingIndex(settings_.drawing);
  if (!settings_.drawingStyle.IsEmpty()) section.SetIndexStyleId(InitTextStyle(settings_.drawingStyle));
  section.SetIndexHeight(drawingHeight_.Read(settings_.drawingHeight));
  section.SetDimDirection(settings_.drawingAlong != 0);
}

// The member bodies stand in this source file, so each set of numbers needs its instantiation here
// or its dialog does not link.
template class SectionFields<PlacingSectionIds>;
template class SectionFields<EditingSectionIds>;
