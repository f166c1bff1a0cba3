// Fields of dialog 6307.
#include "annotate/dimension/building/holes/hole_size_dialog.h"

#include "annotate/frame/settings_file.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/controls/controls.h"

IMPLEMENT_DYNAMIC(CDrawHoleDimDlg, CModelessDialog)

enum Control : int {
  kRoundBy = 6308,
  kAtAxes,
  kAtWalls,
  kRectangularBy,
  kSign,
  kSize,
  kEdges,
  kByShape,
  kBySize,
  kBySizeLabel
};

static constexpr wchar_t kSection[] = L"CDrawHoleDimDlg", kEdge[] = L"洞边", kCentre[] = L"洞中心";

BEGIN_MESSAGE_MAP(CDrawHoleDimDlg, PromptDialog)
ON_BN_CLICKED(kByShape, &CDrawHoleDimDlg::OnChoice)
ON_BN_CLICKED(kBySize, &CDrawHoleDimDlg::OnChoice)
ON_CBN_KILLFOCUS(kSize, &CDrawHoleDimDlg::OnSizeLeft)
END_MESSAGE_MAP()

template <class Number, class Text>
void CDrawHoleDimDlg::ForSettings(const Number& number, const Text& text) {
  number(L"AxiPos", AxiPos);
  number(L"HoleType", HoleType);
  text(L"RectHole", RectHole);
  text(L"CirHole", CirHole);
  text(L"SizeSign", SizeSign);
  text(L"SizeValue", SizeValue);
}

CDrawHoleDimDlg::CDrawHoleDimDlg(CWnd* parent) : PromptDialog(6307, parent) {
  const SettingsSection stored(kSection);
  const auto read = [&](const wchar_t* key, auto& value) { stored.Read(key, value); };
  ForSettings(read, read);
}

CDrawHoleDimDlg::~CDrawHoleDimDlg() {
  const SettingsSection stored(kSection);
  const auto write = [&](const wchar_t* key, const auto& value) { stored.Write(key, value); };
  ForSettings(write, write);
}

bool CDrawHoleDimDlg::IsHoleDimByEdge(const TDbOpening& hole) const {
  const int type = GetHoleType(hole, kRectangularHole);
  if (type != kRectangularHole && type != kRoundHole) return true;
  if (HoleType == 0) return type == kRectangularHole ? RectHole != kCentre : CirHole == kEdge;
  const double beyond = GetHoleSize(hole) - _wtoi(SizeValue);
  constexpr double kTolerance = 1e-6;
  return SizeSign == L">" ? beyond > kTolerance : beyond >= -kTolerance;
}

void CDrawHoleDimDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kAtAxes, AxiPos);
  DDX_Radio(exchange, kByShape, HoleType);
  DDX_CBString(exchange, kRectangularBy, RectHole);
  DDX_CBString(exchange, kRoundBy, CirHole);
  DDX_CBString(exchange, kSign, SizeSign);
  DDX_CBString(exchange, kSize, SizeValue);
}

BOOL CDrawHoleDimDlg::OnInitDialog() {
  const auto fill = [&](int id, std::initializer_list<const wchar_t*> items) {
    for (const wchar_t* const item : items) static_cast<CComboBox&>(*GetDlgItem(id)).AddString(item);
  };
  fill(kRectangularBy, {kEdge, kCentre});
  fill(kRoundBy, {kEdge, kCentre});
  fill(kSign, {L">", L"≥"});
  fill(kSize, {L"100", L"150", L"200", L"250", L"300", L"350"});
  PromptDialog::OnInitDialog();
  OnChoice();
  AddTip(
      kBySizeLabel,
      L"当方洞宽度和高度任一边或圆洞直径大于或大于等于此处设置值时，按洞边标注洞口，否则按洞中心标注洞口。");
  return TRUE;
}

void CDrawHoleDimDlg::OnChoice() {
  UpdateData(TRUE);
  for (const int id : {kSign, kSize, kEdges}) GetDlgItem(id)->EnableWindow(HoleType == 1);
  for (const int id : {kRectangularBy, kRoundBy}) GetDlgItem(id)->EnableWindow(HoleType == 0);
}

void CDrawHoleDimDlg::OnSizeLeft() {
  const CString before = SizeValue;
  UpdateData(TRUE);
  if (LumUtility::IsDigital(SizeValue) && _wtoi(SizeValue) > 0) return;
  SizeValue = before;
  MessageBox(L"请输入＞0的整数！", L"岱衡软件", MB_ICONEXCLAMATION);
  UpdateData(FALSE);
}

BOOL CDrawHoleDimDlg::DestroyWindow() {
  UpdateData(TRUE);
  return PromptDialog::DestroyWindow();
}
