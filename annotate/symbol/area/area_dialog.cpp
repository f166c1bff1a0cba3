// Fields of dialog 6289.
#include "annotate/symbol/area/area_dialog.h"

#include <algorithm>
#include <array>

#include "annotate/frame/layers/layer_set_dialog.h"
#include "annotate/frame/option_bar.h"
#include "annotate/frame/split_text.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "platform/kernel/services/prompts.h"

// Keeps the settings for area notes while the command's prompts run beside it. Handlers copy
// changes of the controls into settings_, which the command reads as it goes; Load() fills it from
// the stored values and Save() writes it back when the window is destroyed. Switching the mode
// raises restart so that the command asks anew, while closing clears it and sends Escape to end
// the prompt. The label's selection is remembered when it loses the focus, so text from the
// buttons can still go in there.
IMPLEMENT_DYNAMIC(CDlgDimArea, CTextInsertDlg)

namespace {

// The two modes have to stay neighbours, because the message map handles them as a range.
enum Control : int {
  kByEntity = 6290,
  kByPoint = 6291,
  kPrecision = 6292,
  kLabel = 6293,
  kWords = 6294,
  kPickText = 6295,
  kFilterLayers = 6302,
  kLayerFilter = 6303,
};

}  // namespace

// Choosing layers and building the pattern both use this filter file, so they see the same set.
static constexpr wchar_t kSection[] = L"DimAreaLeader", kFilterFile[] = L"DimAreaLaySetting.ini";
static constexpr int kMostLabels = 10;

BEGIN_MESSAGE_MAP(CDlgDimArea, CTextInsertDlg)
ON_CBN_EDITCHANGE(kLabel, &CDlgDimArea::OnLabelTyped)
ON_CBN_SELCHANGE(kLabel, &CDlgDimArea::OnLabelChosen)
ON_CBN_KILLFOCUS(kLabel, &CDlgDimArea::OnLabelLeft)
ON_BN_CLICKED(kWords, &CDlgDimArea::OnWords)
ON_BN_CLICKED(kPickText, &CDlgDimArea::OnPickText)
ON_COMMAND_RANGE(kByEntity, kByPoint, &CDlgDimArea::OnMode)
ON_CBN_SELCHANGE(kPrecision, &CDlgDimArea::OnSettings)
ON_BN_CLICKED(kFilterLayers, &CDlgDimArea::OnSettings)
ON_BN_CLICKED(kLayerFilter, &CDlgDimArea::OnLayerFilter)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CDlgDimArea::OnTipText)
ON_WM_ACTIVATE()
ON_WM_CLOSE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

CDlgDimArea::CDlgDimArea(CWnd* parent) : CTextInsertDlg(6289, parent) {}

CComboBox& CDlgDimArea::Labels() const {
  return Combo(kLabel);
}

// The leading :: calls the free function; without it this method would call itself.
BOOL CDlgDimArea::GiveTipText(NMHDR* question, LRESULT* result) {
  return ::GiveTipText(question, result);
}

void CDlgDimArea::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kPrecision, settings_.decimals);
  DDX_Check(exchange, kFilterLayers, settings_.filterLayers);
  // The label is only written here. OnLabelTyped() and OnLabelChosen() bring it back, so reading
  // the other fields does not touch it.
  if (!exchange->m_bSaveAndValidate) SetDlgItemText(kLabel, settings_.label);
}

BOOL CDlgDimArea::OnInitDialog() {
  CString decimals = L"0";
  for (int count = 0; count <= 8; count++) {
    Combo(kPrecision).AddString(decimals);
    // The texts run "0", "0.0", "0.00" and so on, so an entry's index equals its number of
    // decimals.
    decimals += count ? L"0" : L".0";
  }
  // The list and the settings have to be ready before the base call, whose data exchange shows
  // them in the controls.
  Load();
  CTextInsertDlg::OnInitDialog();
  MakeOptionBar(modes_, this, 6306, std::array{int(kByEntity), int(kByPoint)});
  modes_.ShowWindow(SW_SHOW);
  AddTip(kWords, L"词库");
  AddTip(kPickText, L"屏幕取词");
  m_pActiveCtrl = &Labels();
  EnableControls();
  return TRUE;
}

// Marks at both ends keep blanks.
static CString WithoutMarks(CString text) {
  // One mark goes from each end, so backquotes of the label's own survive. A value stored without
  // marks passes unchanged.
  if (text.Left(1) == L"`") text = text.Mid(1);
  if (text.Right(1) == L"`") text = text.Left(text.GetLength() - 1);
  return text;
}

// One routine reads and writes, with way giving the direction, so both use the same keys. Writing
// leaves the values as they were, since the marks are taken off again.
void CDlgDimArea::Exchange(SettingsWay way, CString& labels) {
  const SettingsExchange stored(kSection, way);
  const auto text = [&](const wchar_t* key, CString& value) {
    CString marked = L"`" + value + L"`";
    stored.Value(key, marked);
    value = WithoutMarks(marked);
  };
  text(L"ComboList", labels);
  text(L"ComboEdt", settings_.label);
  stored.Switch(L"DrawMode", settings_.byPoint);
  stored.Value(L"Precision", settings_.decimals);
  stored.Switch(L"FilterLay", settings_.filterLayers);
  stored.Switch(L"MatchLayKey", settings_.matchKeyword);
}

void CDlgDimArea::Load() {
  CString stored;
  Exchange(SettingsWay::kRead, stored);
  // A stored value may lie outside the list of 0 to 8 decimals; 12 becomes 8.
  settings_.decimals = std::clamp(settings_.decimals, 0, 8);
  std::vector<CString> labels;
  // Save() ends each label with the separator, so the last piece is empty and is skipped below.
  // Position -1 appends without sorting and keeps the stored order.
  SplitString(stored, L"\x1", labels);
  for (const CString& label : labels)
    if (!label.IsEmpty() && Labels().GetCount() < kMostLabels) Labels().InsertString(-1, label);
}

void CDlgDimArea::Save() {
  CString labels;
  for (int i = 0; i < Labels().GetCount(); i++) {
    CString label;
    Labels().GetLBText(i, label);
    labels += label + L"\x1";
  }
  Exchange(SettingsWay::kWrite, labels);
}

// Layers matter only when picking by point, and their button also needs the filter switched on.
void CDlgDimArea::EnableControls() {
  EnableItems({kFilterLayers}, settings_.byPoint);
  EnableItems({kLayerFilter}, settings_.byPoint && settings_.filterLayers);
  modes_.CheckButton(settings_.byPoint ? kByPoint : kByEntity);
}

// The buttons take the focus from the label; what was selected there is replaced all the same.
bool CDlgDimArea::FindActiveField() {
  m_strText = settings_.label;
  // Taking the focus may change the selection, so the one saved by OnLabelLeft() is put back. If
  // the label still has the focus, its present selection stands.
  if (!HasFocus(&Labels())) {
    Labels().SetFocus();
    Labels().SetEditSel(selection_.start, selection_.end);
  }
  return true;
}

void CDlgDimArea::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  CTextInsertDlg::OnActivate(state, other, minimised);
  if (state != WA_CLICKACTIVE) return;
  const int end = settings_.label.GetLength();
  SetFieldCaret(&Labels(), end);
  // Kept in step with the caret, so text inserted next goes to the end of the label.
  selection_ = {end, end};
}

std::optional<CString> CDlgDimArea::AskForText() {
  for (;;) {
    const auto text = PickDrawingText(L"VEK_*,TEXT,MTEXT");
    // No value means the pick was ended and is passed on; an empty text asks again.
    if (!text || !text->IsEmpty()) return text;
    acutPrintf(L"\n选择无效, 重新选择!");
  }
}

void CDlgDimArea::OnLabelTyped() {
  GetDlgItemText(kLabel, settings_.label);
}

void CDlgDimArea::OnLabelChosen() {
  // At this notification the edit field still shows the old text, so the choice is read from the
  // list.
  Labels().GetLBText(Labels().GetCurSel(), settings_.label);
}

void CDlgDimArea::OnLabelLeft() {
  const DWORD selection = Labels().GetEditSel();
  // Start and end come packed in the low and high word. They are saved before the test for an
  // empty label, so inserting works there too.
  selection_ = {LOWORD(selection), HIWORD(selection)};
  if (settings_.label.IsEmpty()) return;
  // A new label may make an eleventh entry; those from index 10 on are dropped.
  OfferInList(&Labels(), settings_.label);
  while (Labels().GetCount() > kMostLabels) Labels().DeleteString(kMostLabels);
}

void CDlgDimArea::OnMode(UINT button) {
  const int byPoint = button == UINT(kByPoint);
  // Clicking the mode already in use leaves the running prompt alone.
  if (byPoint == settings_.byPoint) return;
  settings_.byPoint = byPoint;
  EnableControls();
  restart.Set();
}

void CDlgDimArea::OnSettings() {
  UpdateData(TRUE);
  EnableControls();
}

void CDlgDimArea::OnLayerFilter() {
  const ModuleResources resources;
  CDlgLayerFilter filter(kFilterFile, this);
  filter.m_nMatchMode = settings_.matchKeyword;
  // The match mode changes only on OK; cancelling keeps the old one.
  if (filter.DoModal() == IDOK) settings_.matchKeyword = filter.m_nMatchMode;
}

CString CDlgDimArea::LayerFilter() const {
  std::set<CString> layers;
  // The filter dialog is created only to get its layer list and is not shown. With the filter off
  // or no layers listed, "*" admits every layer.
  if (settings_.filterLayers) CDlgLayerFilter(kFilterFile, nullptr).GetLayerList(layers);
  return layers.empty() ? CString(L"*") : LayerPattern(layers, settings_.matchKeyword != 0);
}

void CDlgDimArea::OnClose() {
  // Cleared before Escape ends the prompt; otherwise the command's loop would ask again.
  restart.Clear();
  VekExport::PostCommand(L"\x1B");
  CTextInsertDlg::OnClose();
}

void CDlgDimArea::OnDestroy() {
  // The labels are read from the combo box, so saving comes before the base class finishes the
  // window.
  Save();
  CTextInsertDlg::OnDestroy();
}
