// Dialogs 52025 and 52020.
#include "annotate/axis/labels/number_mode_dialog.h"

#include "annotate/frame/selection.h"
#include "platform/windows/painting/device_context.h"

// Runs two modeless dialogs that let the user pick a mode and then frame axis numbers in the
// drawing. A Look gives the controls, slides and prompts, and static settings keep the mode and
// option between dialog objects. AskWindow loops over the selection, and OnOption makes it start
// again when the mode changes.
IMPLEMENT_DYNAMIC(CChangeAxisNoDlg, CModelessDialog)
IMPLEMENT_DYNAMIC(CAxisNumHideShow, CModelessDialog)

namespace {

// One range spans the mode and option buttons of both dialogs, so OnOption has to tell them apart
// by look_.option.
enum Control : int { kFirstOption = 52021, kLastOption = 52030 };

}  // namespace

const NumberModeDialog::Look CChangeAxisNoDlg::look = {
    52025,
    52026,
    52030,
    52033,
    {L"Kivra(PRIMARYCONVERS1)", L"Kivra(PRIMARYCONVERS2)", L"Kivra(PRIMARYCONVERS3)"},
    {L"\n请选择需主号变附的轴号<退出>:", L"\n请选择需附号变主的轴号<退出>:",
     L"\n请选择需要主附转换的轴号<退出>:"},
    true};
const NumberModeDialog::Look CAxisNumHideShow::look = {
    52020,
    52022,
    52021,
    52034,
    {L"Kivra(AXLELOOM1)", L"Kivra(AXLELOOM2)", L"Kivra(AXLELOOM3)"},
    {L"\n请选择需要隐藏的轴号<退出>:", L"\n请选择需要显示的轴号<退出>:",
     L"\n请选择需要隐藏/显示的轴号<退出>:"},
    false};
// Starts in mode 2, thus with the third slide and prompt, and with the option ticked.
NumberModeDialog::Settings CChangeAxisNoDlg::settings = {kToOtherKind, 1};
NumberModeDialog::Settings CAxisNumHideShow::settings = {kToggle, 0};

BEGIN_MESSAGE_MAP(NumberModeDialog, CModelessDialog)
ON_COMMAND_RANGE(kFirstOption, kLastOption, &NumberModeDialog::OnOption)
ON_WM_PAINT()
END_MESSAGE_MAP()

void NumberModeDialog::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, look_.modes, settings_.mode);
  DDX_Check(exchange, look_.option, settings_.option);
}

int NumberModeDialog::GetMode() {
  UpdateData(TRUE);
  return settings_.mode;
}

bool NumberModeDialog::IsOptionOn() {
  UpdateData(TRUE);
  return settings_.option != 0;
}

void NumberModeDialog::OnOption(UINT control) {
  UpdateData(TRUE);
  // The option changes neither slide nor prompt, so its new value is stored and the running
  // question goes on.
  if (static_cast<int>(control) == look_.option) return;
  PaintPreview();
  Restart();
}

void NumberModeDialog::PaintPreview() {
  if (CWnd* const preview = GetDlgItem(look_.preview); preview)
    PaintSlide(*preview, look_.slides[settings_.mode], DrawingGround());
}

void NumberModeDialog::OnPaint() {
  CPaintDC dc(this);
  PaintPreview();
}

bool NumberModeDialog::AskWindow(ZYGePoly2D& polygon) {
  while (Take() != Event::Closed) {
    // Read anew on each pass, so that the prompt fits the mode just pressed.
    const wchar_t* const prompt = look_.prompts[GetMode()];
    PickedWindow window;
    SelectByWindow(prompt, TRBList(RTDXF0, L"VEK_AXIS_LABEL"), window, look_.needsBothCorners ? prompt : L"");
    polygon = window.polygon;
    if (!polygon.IsEmpty()) return true;
    // A waiting event leads to another pass. Without one, a missing first corner ends the command;
    // a missing second corner ends it only if both are needed, otherwise the first is asked for
    // again.
    if (!HasEvent() && (!window.isBegun || look_.needsBothCorners)) return false;
  }
  return false;
}
