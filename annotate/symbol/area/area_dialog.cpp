// Fields of dialog 6289.
#include "annotate/symbol/area/area_dialog.h"

#include <algorithm>
#include <array>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/layers/layer_set_dialog.h"
#include "annotate/frame/option_bar.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/split_text.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "platform/kernel/services/prompts.h"

IMPLEMENT_DYNAMIC(CDlgDimArea, CTextInsertDlg)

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

BOOL CDlgDimArea::GiveTipText(NMHDR* question, LRESULT* result) {
  return ::GiveTipText(question, result);
}

void CDlgDimArea::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kPrecision, settings_.decimals);
  DDX_Check(exchange, kFilterLayers, settings_.filterLayers);
  if (!exchange->m_bSaveAndValidate) SetDlgItemText(kLabel, settings_.label);
}

BOOL CDlgDimArea::OnInitDialog() {
  CString decimals = L"0";
  for (int count = 0; count <= 8; count++) {
    static_cast<CComboBox*>(GetDlgItem(kPrecision))->AddString(decimals);
    decimals += count ? L"0" : L".0";
  }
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
  if (text.Left(1) == L"`") text = text.Mid(1);
  if (text.Right(1) == L"`") text = text.Left(text.GetLength() - 1);
  return text;
}

void CDlgDimArea::Load() {
  const SettingsSection stored(kSection);
  const auto number = [&](const wchar_t* key, int preset, int most) {
    return std::clamp(stored.Number(key, preset), 0, most);
  };
  settings_.label = WithoutMarks(stored.Text(L"ComboEdt", settings_.label));
  settings_.byPoint = number(L"DrawMode", 0, 1);
  settings_.decimals = number(L"Precision", 2, 8);
  settings_.filterLayers = number(L"FilterLay", 0, 1);
  settings_.matchKeyword = number(L"MatchLayKey", 0, 1);
  std::vector<CString> labels;
  SplitString(WithoutMarks(stored.Text(L"ComboList")), L"\x1", labels);
  for (const CString& label : labels)
    if (!label.IsEmpty() && Labels().GetCount() < kMostLabels) Labels().InsertString(-1, label);
}

void CDlgDimArea::Save() const {
  CString labels;
  for (int i = 0; i < Labels().GetCount(); i++) {
    CString label;
    Labels().GetLBText(i, label);
    labels += label + L"\x1";
  }
  const SettingsSection stored(kSection);
  stored.Write(L"ComboList", L"`" + labels + L"`");
  stored.Write(L"ComboEdt", L"`" + settings_.label + L"`");
  for (const auto& [key, value] : {std::pair{L"DrawMode", settings_.byPoint},
                                   {L"Precision", settings_.decimals},
                                   {L"FilterLay", settings_.filterLayers},
                                   {L"MatchLayKey", settings_.matchKeyword}})
    stored.Write(key, value);
}

void CDlgDimArea::EnableControls() {
  GetDlgItem(kFilterLayers)->EnableWindow(settings_.byPoint);
  GetDlgItem(kLayerFilter)->EnableWindow(settings_.byPoint && settings_.filterLayers);
  modes_.CheckButton(settings_.byPoint ? kByPoint : kByEntity);
}

// The buttons take the focus from the label; what was selected there is replaced all the same.
bool CDlgDimArea::FindActiveField() {
  m_strText = settings_.label;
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
  selection_ = {end, end};
}

std::optional<CString> CDlgDimArea::AskForText() {
  for (;;) {
    const auto text = PickDrawingText(L"VEK_*,TEXT,MTEXT");
    if (!text || !text->IsEmpty()) return text;
    acutPrintf(L"\n选择无效, 重新选择!");
  }
}

void CDlgDimArea::OnLabelTyped() {
  GetDlgItemText(kLabel, settings_.label);
}

void CDlgDimArea::OnLabelChosen() {
  Labels().GetLBText(Labels().GetCurSel(), settings_.label);
}

void CDlgDimArea::OnLabelLeft() {
  const DWORD selection = Labels().GetEditSel();
  selection_ = {LOWORD(selection), HIWORD(selection)};
  if (settings_.label.IsEmpty()) return;
  OfferInList(&Labels(), settings_.label);
  while (Labels().GetCount() > kMostLabels) Labels().DeleteString(kMostLabels);
}

void CDlgDimArea::OnMode(UINT button) {
  const int byPoint = button == UINT(kByPoint);
  if (byPoint == settings_.byPoint) return;
  settings_.byPoint = byPoint;
  EnableControls();
  restart_ = IsCommandWaiting();
  VekExport::PostCommand(L"\x1B");
}

void CDlgDimArea::OnSettings() {
  UpdateData(TRUE);
  EnableControls();
}

void CDlgDimArea::OnLayerFilter() {
  const ModuleResources resources;
  CDlgLayerFilter filter(kFilterFile, this);
  filter.m_nMatchMode = settings_.matchKeyword;
  if (filter.DoModal() == IDOK) settings_.matchKeyword = filter.m_nMatchMode;
}

CString CDlgDimArea::LayerFilter() const {
  std::set<CString> layers;
  if (settings_.filterLayers) CDlgLayerFilter(kFilterFile, nullptr).GetLayerList(layers);
  return layers.empty() ? CString(L"*") : LayerPattern(layers, settings_.matchKeyword != 0);
}

void CDlgDimArea::OnClose() {
  restart_ = false;
  VekExport::PostCommand(L"\x1B");
  CTextInsertDlg::OnClose();
}

void CDlgDimArea::OnDestroy() {
  Save();
  CTextInsertDlg::OnDestroy();
}
