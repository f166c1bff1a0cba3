// Fields of dialogs 1056 and 204.
#include "annotate/statistics/openings/settings_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/controls/controls.h"

namespace {

// Members without a number count on from kRowSpin: kRows is 1517, kSplit 1519, kSection 1520,
// kRule 1525. A new one put between them would shift those behind it away from the controls of the
// dialog templates, so it needs a number of its own or a place that disturbs none.
enum Control : int {
  kPreview = 1024,
  kBlocks = 1192,
  kTextRule = 1193,
  kCounted = 1333,
  kPrecision = 1334,
  kRowSpin = 1516,
  kRows,
  kRowLabel,
  kSplit,
  kSection,
  kPrecisionLabel,
  kWithUnit,
  kUnit,
  kWithDatum,
  kRule,
  kTemplate = 5075
};

}  // namespace

IMPLEMENT_DYNAMIC(CSheetSettingsDlg, LumCAcUiDialog)
IMPLEMENT_DYNAMIC(CSelectSheetDlg, CSheetSettingsDlg)
IMPLEMENT_DYNAMIC(CSelectSheetHoleDlg, CSheetSettingsDlg)

namespace {

// Dialog 1078: which texts count as numbers of openings.
class CTextRuleDlg : public LumCAcUiDialog {
 public:
  explicit CTextRuleDlg(const CString& counted) : LumCAcUiDialog(1078), counted_(counted) {}

 protected:
  // The example follows what is counted: holes are numbered like DK1515, doors and windows like
  // C1515. The base class runs first, so that the control exists when its text is set.
  BOOL OnInitDialog() override {
    LumCAcUiDialog::OnInitDialog();
    const CString example = counted_ == L"洞口" ? L"DK1515" : L"C1515";
    GetDlgItem(kRule)->SetWindowText(
        L"文字可作为" + counted_ +
        L"编号被识别需要满足下面三点要求：\n\n1.该文字为岱衡或CAD的单行文字对象；\n\n2.该文字所在的图层在" +
        counted_ +
        L"编号的默认图层上(如WINDOW_TEXT)；\n\n3.该文字需采用【编号设置】命令所设置的编号，"
        L"且是按洞口尺寸编排，如" +
        example + L"。");
    return TRUE;
  }

 private:
  const CString counted_;
};

}  // namespace

// The preview acts like the template button. Check boxes other than kSplit need no handler, as
// DoDataExchange reads them on confirmation.
BEGIN_MESSAGE_MAP(CSheetSettingsDlg, LumCAcUiDialog)
ON_BN_CLICKED(kTemplate, &CSheetSettingsDlg::OnChooseTemplate)
ON_STN_CLICKED(kPreview, &CSheetSettingsDlg::OnChooseTemplate)
ON_BN_CLICKED(kTextRule, &CSheetSettingsDlg::OnTextRule)
ON_CBN_SELCHANGE(kCounted, &CSheetSettingsDlg::OnCounted)
ON_BN_CLICKED(kSplit, &CSheetSettingsDlg::OnSplit)
ON_NOTIFY(UDN_DELTAPOS, kRowSpin, &CSheetSettingsDlg::OnRowStep)
ON_EN_KILLFOCUS(kRows, &CSheetSettingsDlg::OnRowsLeft)
END_MESSAGE_MAP()

CSheetSettingsDlg::CSheetSettingsDlg(UINT templateId, const wchar_t* section, const wchar_t* standard)
    : LumCAcUiDialog(templateId), section_(section) {
  // Named with its class because an override of a derived class cannot be reached while the base
  // is being constructed; CSelectSheetHoleDlg therefore reads its look in its own constructor.
  CSheetSettingsDlg::Exchange(SettingsWay::kRead);
  if (m_settings.BlockName.IsEmpty()) m_settings.BlockName = standard;
  // A stored count below 1 gives way to the default of 40, as a table cannot be cut into pieces
  // without rows.
  if (m_settings.iNumber < 1) m_settings.iNumber = SheetSettings().iNumber;
  template_ = m_settings.BlockName;
}

// Reading and writing share one list, so a key cannot be read under one name and written under
// another. A new setting needs its line here.
void CSheetSettingsDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(section_, way);
  stored.Value(L"BlockName", m_settings.BlockName);
  stored.Value(L"StatObjectPos", m_settings.StatObjectPos);
  stored.Value(L"Single", m_settings.Single);
  stored.Value(L"bSplit", m_settings.bSplit);
  stored.Value(L"iNumber", m_settings.iNumber);
  stored.Value(L"bSection", m_settings.bSection);
  stored.Value(L"Block", m_settings.Block);
}

void CSheetSettingsDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Check(exchange, kBlocks, m_settings.Block);
  DDX_Check(exchange, kSplit, m_settings.bSplit);
  DDX_Text(exchange, kRows, m_settings.iNumber);
  // The class serves several dialog templates, and the exchange fails on a control that a template
  // lacks.
  if (GetDlgItem(kSection)) DDX_Check(exchange, kSection, m_settings.bSection);
}

BOOL CSheetSettingsDlg::OnInitDialog() {
  // The same object can be shown again, and a press on Cancel would otherwise still be remembered
  // from the last time.
  cancelling_ = false;
  auto& counted = Combo(kCounted);
  const CString name = CountedName();
  // The order of the items is the meaning of StatObjectPos: 0 openings, 1 texts, 2 both. It must
  // not change without the stored values.
  for (const CString& item : {L"仅统计" + name, L"仅统计作为" + name + L"编号的文字",
                              L"统计" + name + L"和作为" + name + L"编号的文字"})
    counted.AddString(item);
  counted.SetCurSel(m_settings.StatObjectPos);
  preview_.SubclassDlgItem(kPreview, this);
  // The base class moves the settings into the controls, so EnableRows, which reads the check box,
  // has to come after it.
  LumCAcUiDialog::OnInitDialog();
  EnableRows();
  return TRUE;
}

void CSheetSettingsDlg::EnableRows() {
  const bool splits = Button(kSplit).GetCheck() != 0;
  EnableItems({kRowLabel, kRows, kRowSpin}, splits);
}

// A press on Cancel takes the focus from the rows, which must not complain then.
BOOL CSheetSettingsDlg::PreTranslateMessage(MSG* message) {
  // The press is seen here before the edit loses the focus, hence before OnRowsLeft. A press
  // elsewhere clears the flag again.
  if (message->message == WM_LBUTTONDOWN) cancelling_ = message->hwnd == GetDlgItem(IDCANCEL);
  return LumCAcUiDialog::PreTranslateMessage(message);
}

// The rows are checked here too, since Enter confirms without taking the focus from the edit. Only
// after both checks does the template count as confirmed. Exchange is virtual, so the dialog of
// holes stores its look along with the rest.
void CSheetSettingsDlg::OnOK() {
  if (!CheckRows() || !UpdateData(TRUE)) return;
  template_ = m_settings.BlockName;
  Exchange(SettingsWay::kWrite);
  LumCAcUiDialog::OnOK();
}

void CSheetSettingsDlg::OnChooseTemplate() {
  // The choice changes the settings and the preview at once, but GetTemplate keeps the old name
  // until OnOK.
  PickSheetStyle(*this, m_settings.BlockName);
  preview_.Invalidate();
}

void CSheetSettingsDlg::OnTextRule() {
  const ModuleResources resources;
  CTextRuleDlg(CountedName()).DoModal();
}

// The choice goes straight into the settings, as DoDataExchange does not carry this list.
void CSheetSettingsDlg::OnCounted() {
  m_settings.StatObjectPos = Combo(kCounted).GetCurSel();
}

void CSheetSettingsDlg::OnSplit() {
  EnableRows();
}

void CSheetSettingsDlg::OnRowStep(NMHDR* header, LRESULT* result) {
  // The proposed change of the upper arrow is -1.
  const int rows = _wtoi(GetDlgItem(kRows)->GetWindowTextW()) - reinterpret_cast<NMUPDOWN*>(header)->iDelta;
  const CString text = Formatted(L"%d", rows);
  if (rows > 0) GetDlgItem(kRows)->SetWindowText(text);
  *result = 1;
}

void CSheetSettingsDlg::OnRowsLeft() {
  if (!cancelling_) CheckRows();
}

// On a bad entry the edit gets back m_settings.iNumber, which still has the value of the last
// exchange, and the caret goes behind its last digit.
bool CSheetSettingsDlg::CheckRows() {
  auto& rows = static_cast<CEdit&>(*GetDlgItem(kRows));
  if (ReadNumber(rows.GetWindowTextW(), NumberKind::kCount)) return true;
  Tell(*this, L"请输入大于0的整数！", MB_ICONEXCLAMATION);
  const CString text = Formatted(L"%d", m_settings.iNumber);
  rows.SetWindowText(text);
  rows.SetFocus();
  rows.SetSel(text.GetLength(), text.GetLength());
  return false;
}

// Other commands of the package begin with the template that made the latest table.
void CSelectSheetDlg::TemplateServes() {
  // Nothing is written while the template is the one the command began with; case does not matter.
  // Single decides whether the single or the total table is remembered.
  if (GetTemplate().CompareNoCase(stored_) == 0) return;
  TRegProperty(CString(GetRegLocation()) + L"\\Settings", L"Sheet")
      .SetValue(m_settings.Single ? L"OpeningTable" : L"OpeningTotalTable", GetTemplate());
}

BEGIN_MESSAGE_MAP(CSelectSheetHoleDlg, CSheetSettingsDlg)
ON_CBN_SELCHANGE(kUnit, &CSelectSheetHoleDlg::OnUnit)
END_MESSAGE_MAP()

CSelectSheetHoleDlg::CSelectSheetHoleDlg() : CSheetSettingsDlg(204, L"HoleSheet", L"Sheet(00000051)") {
  ExchangeLook(SettingsWay::kRead);
}

void CSelectSheetHoleDlg::Exchange(SettingsWay way) {
  CSheetSettingsDlg::Exchange(way);
  ExchangeLook(way);
}

void CSelectSheetHoleDlg::ExchangeLook(SettingsWay way) {
  const SettingsExchange stored(SettingsSection(section_, FindSysFile(L"HoleLabel.ini")), way);
  stored.Value(L"bElevationUnit", m_look.bElevationUnit);
  stored.Value(L"iElevationUnit", m_look.iElevationUnit);
  stored.Value(L"iPrecision", m_look.iPrecision);
  stored.Value(L"bElevationDatum", m_look.bElevationDatum);
}

void CSelectSheetHoleDlg::DoDataExchange(CDataExchange* exchange) {
  CSheetSettingsDlg::DoDataExchange(exchange);
  DDX_Check(exchange, kWithUnit, m_look.bElevationUnit);
  DDX_Check(exchange, kWithDatum, m_look.bElevationDatum);
  DDX_CBIndex(exchange, kUnit, m_look.iElevationUnit);
  DDX_CBIndex(exchange, kPrecision, m_look.iPrecision);
}

BOOL CSelectSheetHoleDlg::OnInitDialog() {
  // The lists are filled before the base class runs the exchange, which selects by index and needs
  // the items. Their order is the meaning of iElevationUnit and iPrecision.
  for (const auto& [id, items] :
       {std::pair{kUnit, std::pair{L"M", L"mm"}}, {kPrecision, {L"0.00", L"0.000"}}})
    Combo(id).AddStrings({items.first, items.second});
  CSheetSettingsDlg::OnInitDialog();
  OnUnit();
  return TRUE;
}

// Millimetres are written as whole numbers, so decimals can be chosen for metres only.
// OnInitDialog calls this too, for the unit that was stored.
void CSelectSheetHoleDlg::OnUnit() {
  const bool inMetres = Combo(kUnit).GetCurSel() == 0;
  EnableItems({kPrecision, kPrecisionLabel}, inMetres);
}
