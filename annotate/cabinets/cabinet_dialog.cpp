// Fields of dialog 57215.
#include "annotate/cabinets/cabinet_dialog.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/option_bar.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/registry.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/window/window_place.h"

// Keeps the settings of the cabinet command in a dialog that stays open beside the prompts. The
// constructor reads the stored values and replaces unusable ones, OnInitDialog fills the controls,
// and the handlers carry clicks into m_settings and LayoutMode, which the command reads directly.
// Lengths are held in millimetres and turned into drawing units at the fields. The fields are read
// back before something depends on them: when the dialog loses activation, before a depth is
// picked, and before the window goes.
IMPLEMENT_DYNAMIC(CArrangeCabinetsDlg, CModelessDialog)

namespace {

// The ids are used in arithmetic: a style's Mode is its id less kFirstStyle, so 57218 gives 2. The
// third layout button, 57231, is not next to the other two, so it has its own map entry and its
// own case in OnLayout.
enum Control : int {
  kMaxWidth = 57211,
  kIsGroup,
  kFixed,
  kAsWide,
  kFirstStyle = 57216,
  kLastStyle = 57221,
  kPickDepthButton,
  kDepth,
  kFixedWidth,
  kFixedLabel,
  kMaxLabel,
  kFirstLayout = 57227,
  kSecondLayout,
  kLayerLabel,
  kLayers,
  kLastLayout
};

}  // namespace

BEGIN_MESSAGE_MAP(CArrangeCabinetsDlg, PromptDialog)
ON_COMMAND_RANGE(kFirstStyle, kLastStyle, &CArrangeCabinetsDlg::OnStyle)
ON_COMMAND_RANGE(kFirstLayout, kSecondLayout, &CArrangeCabinetsDlg::OnLayout)
ON_COMMAND_RANGE(kLastLayout, kLastLayout, &CArrangeCabinetsDlg::OnLayout)
ON_COMMAND_RANGE(kFixedLabel, kMaxLabel, &CArrangeCabinetsDlg::OnWidthLabel)
ON_BN_CLICKED(kPickDepthButton, &CArrangeCabinetsDlg::OnPickDepth)
ON_BN_CLICKED(kIsGroup, &CArrangeCabinetsDlg::OnChoice)
ON_BN_CLICKED(kFixed, &CArrangeCabinetsDlg::OnChoice)
ON_BN_CLICKED(kAsWide, &CArrangeCabinetsDlg::OnChoice)
ON_CBN_SELCHANGE(kDepth, &CArrangeCabinetsDlg::OnDepthChosen)
ON_CBN_SELCHANGE(kLayers, &CArrangeCabinetsDlg::OnChoice)
ON_WM_PAINT()
ON_WM_CTLCOLOR()
ON_WM_ACTIVATE()
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CArrangeCabinetsDlg::OnTipText)
END_MESSAGE_MAP()

static std::vector<CString> FurnitureLayers() {
  TDPtrList<CString> names;
  GetSpecialFurnitureLayersName(names);
  std::vector<CString> layers;
  for (const CString& name : names) layers.push_back(name);
  return layers;
}

// One list serves both ways, so a value is written under the name it is read by. The constructor
// reads, DestroyWindow writes.
void CArrangeCabinetsDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(
      TRegProperty(CString(GetRegLocation()) + L"\\DialogPosition", L"CArrangeCabinetsDlg"), way);
  stored.Value(L"Mode", m_settings.Mode);
  stored.Value(L"CabDepth", m_settings.CabDepth);
  stored.Value(L"IsGroupCab", m_settings.IsGroupCab);
  stored.Value(L"GroupMode", m_settings.GroupMode);
  stored.Value(L"RegularWidth", m_settings.RegularWidth);
  stored.Value(L"MaxWidth", m_settings.MaxWidth);
  stored.Value(L"LayoutMode", LayoutMode);
  stored.Value(L"CabinetsLayer", m_settings.CabinetsLayer);
}

CArrangeCabinetsDlg::CArrangeCabinetsDlg(CWnd* parent) : PromptDialog(57215, parent) {
  m_settings.CabinetsLayer = FurnitureLayers()[0];
  Exchange(SettingsWay::kRead);
  // A length of 0 or less can leave DivideCabinets with nothing to draw, so it falls back to the
  // default of 600.
  for (const auto length :
       {&CabinetSettings::CabDepth, &CabinetSettings::RegularWidth, &CabinetSettings::MaxWidth})
    if (m_settings.*length <= 0) m_settings.*length = CabinetSettings().*length;
  if (LayoutMode < kTwoPoints || LayoutMode > kPath) LayoutMode = kTwoPoints;
  // The styles run from 0 to 5; a stored 6 becomes 0.
  if (m_settings.Mode < 0 || m_settings.Mode > kLastStyle - kFirstStyle) m_settings.Mode = 0;
}

// Shown in the unit of the drawing.
void CArrangeCabinetsDlg::ExchangeLength(CDataExchange* exchange, int id, double& length) {
  // Drawing units in one millimetre: at 0.001 a depth of 600 is shown as 0.6, and a typed 0.6 is
  // divided back to 600.
  const double unit = FromMillimetres(1);
  CString text = Formatted(L"%g", length * unit);
  // Text that TypedNumber does not pass leaves length as it was, so the last good value stays in
  // force.
  if (!exchange->m_bSaveAndValidate)
    SetDlgItemText(id, text);
  else if (TypedNumber(*this, id, text, NumberKind::kPositive).Left())
    length = _wtof(text) / unit;
}

void CArrangeCabinetsDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Check(exchange, kIsGroup, m_settings.IsGroupCab);
  // The radio index is GroupMode itself: 0 for kFixed, 1 for kAsWide.
  DDX_Radio(exchange, kFixed, m_settings.GroupMode);
  ExchangeLength(exchange, kDepth, m_settings.CabDepth);
  ExchangeLength(exchange, kFixedWidth, m_settings.RegularWidth);
  ExchangeLength(exchange, kMaxWidth, m_settings.MaxWidth);
}

BOOL CArrangeCabinetsDlg::OnInitDialog() {
  for (int depth = 300; depth <= 600; depth += 50) {
    const CString text = Formatted(L"%g", FromMillimetres(depth));
    Combo(kDepth).AddString(text);
  }
  PromptDialog::OnInitDialog();
  // In the order of Layout, since the loop below uses a layout as the index of its button.
  static constexpr int buttons[] = {kFirstLayout, kSecondLayout, kLastLayout};
  MakeOptionBar(layouts_, this, 3033, buttons);
  layouts_.ShowWindow(SW_SHOW);
  for (int i = kTwoPoints; i <= kPath; i++) layouts_.CheckButton(buttons[i], i == LayoutMode);
  FillLayers();
  for (const int id : {kFixed, kFixedLabel}) AddTip(id, L"单个柜子采用固定宽度");
  for (const int id : {kAsWide, kMaxLabel})
    AddTip(id, L"根据在图上点取位置自动确定柜子宽度，单个柜子的宽度不超过设置值");
  EnableFields();
  return TRUE;
}

// One layer is no choice.
void CArrangeCabinetsDlg::FillLayers() {
  const std::vector<CString> names = FurnitureLayers();
  auto& layers = Combo(kLayers);
  // The option bar moves up to the place of the hidden label and the window loses the same height:
  // with the bar at 200 and the label at 170, both give up 30. The layer setting stays as it is.
  if (names.size() < 2) {
    ShowItems({kLayerLabel, kLayers}, false);
    const int rise = PlaceInParent(layouts_).top - PlaceInParent(*GetDlgItem(kLayerLabel)).top;
    CRect window, bar = PlaceInParent(layouts_);
    GetWindowRect(window);
    window.bottom -= rise;
    MoveWindow(window);
    bar.OffsetRect(0, -rise);
    layouts_.MoveWindow(bar);
    return;
  }
  layers.AddStrings(names);
  // FindStringExact gives -1 for a layer that is not listed. The first one is then selected, and
  // the next line takes the name shown into the settings.
  layers.SetCurSel(std::max(layers.FindStringExact(-1, m_settings.CabinetsLayer), 0));
  m_settings.CabinetsLayer = layers.GetWindowTextW();
}

// A width field is open only under the rule that uses it. Two corners need no depth, as the
// shorter side of the rectangle gives it.
void CArrangeCabinetsDlg::EnableFields() {
  const bool isGroup = m_settings.IsGroupCab != 0;
  EnableItems({kFixed, kAsWide, kFixedLabel, kMaxLabel}, isGroup);
  EnableItems({kFixedWidth}, isGroup && m_settings.GroupMode == 0);
  EnableItems({kMaxWidth}, isGroup && m_settings.GroupMode == 1);
  EnableItems({kPickDepthButton, kDepth}, LayoutMode != kTwoCorners);
}

void CArrangeCabinetsDlg::OnChoice() {
  UpdateData(TRUE);
  // The list is not filled when FillLayers hides it, and an empty text must not wipe out the
  // layer.
  if (const CString layer = GetDlgItem(kLayers)->GetWindowTextW(); !layer.IsEmpty())
    m_settings.CabinetsLayer = layer;
  EnableFields();
}

void CArrangeCabinetsDlg::OnWidthLabel(UINT label) {
  // Typed widths are fetched first, or UpdateData(FALSE) would put the old ones back over them.
  UpdateData(TRUE);
  m_settings.GroupMode = label == kMaxLabel;
  UpdateData(FALSE);
  EnableFields();
}

void CArrangeCabinetsDlg::OnDepthChosen() {
  auto& depths = Combo(kDepth);
  CString text;
  // CBN_SELCHANGE comes before the edit field shows the choice, so the text is set by hand for
  // UpdateData to read.
  depths.GetLBText(depths.GetCurSel(), text);
  depths.SetWindowText(text);
  UpdateData(TRUE);
}

void CArrangeCabinetsDlg::OnStyle(UINT preview) {
  m_settings.Mode = static_cast<int>(preview) - kFirstStyle;
  Invalidate();
}

void CArrangeCabinetsDlg::OnPaint() {
  // Needed although dc is not used below: it validates the window, and without that WM_PAINT would
  // keep coming.
  CPaintDC dc(this);
  for (int i = 0; i <= kLastStyle - kFirstStyle; i++) {
    const CString slide = Formatted(L"kivra(快速布柜%d)", i + 1);
    PaintChoice(*this, kFirstStyle + i, slide, i == m_settings.Mode);
  }
}

// The labels of the widths are chosen by a click as their buttons are, and look like it.
HBRUSH CArrangeCabinetsDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = PromptDialog::OnCtlColor(dc, control, kind);
  const int id = control->GetDlgCtrlID();
  if (m_settings.IsGroupCab && (id == kFixedLabel || id == kMaxLabel)) dc->SetTextColor(RGB(83, 165, 221));
  return brush;
}

// The command goes by what the fields say when the user turns to the drawing.
void CArrangeCabinetsDlg::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  PromptDialog::OnActivate(state, other, minimised);
  if (state == WA_INACTIVE) UpdateData(TRUE);
}

void CArrangeCabinetsDlg::OnLayout(UINT button) {
  // 57228 gives 1, kTwoCorners. LayoutMode is set before Restart, so that the next prompt goes by
  // the new layout.
  LayoutMode = button == kLastLayout ? kPath : static_cast<int>(button) - kFirstLayout;
  EnableFields();
  Restart();
}

void CArrangeCabinetsDlg::OnPickDepth() {
  // Typed values are saved first, because AskDepth, which CabinetPlacing::Run calls on Refresh,
  // ends by writing the fields anew.
  UpdateData(TRUE);
  Cancel(Event::Refresh);
}

void CArrangeCabinetsDlg::AskDepth() {
  BeginEditorCommand();
  double depth = FromMillimetres(m_settings.CabDepth);
  // Rounded to whole millimetres and at least 1: a picked 612.8 becomes 613. Another answer than
  // RTNORM keeps the old depth.
  if (GetDistWithDefault(L"\n柜深", depth, kAboveZero) == RTNORM)
    m_settings.CabDepth = std::max(std::round(depth / FromMillimetres(1)), 1.0);
  CompleteEditorCommand();
  UpdateData(FALSE);
}

BOOL CArrangeCabinetsDlg::DestroyWindow() {
  // The fields can be read only while the window exists, so reading and storing come before the
  // base class destroys it.
  UpdateData(TRUE);
  Exchange(SettingsWay::kWrite);
  return PromptDialog::DestroyWindow();
}
