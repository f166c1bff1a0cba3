// Fields of dialog 6307.
#include "annotate/dimension/building/holes/hole_size_dialog.h"

#include "platform/package/utility.h"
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

static constexpr wchar_t kEdge[] = L"洞边", kCentre[] = L"洞中心";

BEGIN_MESSAGE_MAP(CDrawHoleDimDlg, HoleDialog)
ON_BN_CLICKED(kByShape, &CDrawHoleDimDlg::OnChoice)
ON_BN_CLICKED(kBySize, &CDrawHoleDimDlg::OnChoice)
ON_CBN_KILLFOCUS(kSize, &CDrawHoleDimDlg::OnSizeLeft)
END_MESSAGE_MAP()

bool CDrawHoleDimDlg::IsHoleDimByEdge(const TDbOpening& hole) const {
  const int type = GetHoleType(hole, kRectangularHole);
  if (type != kRectangularHole && type != kRoundHole) return true;
  if (HoleType == 0) return type == kRectangularHole ? RectHole != kCentre : CirHole == kEdge;
  return IsHoleOfSize(hole, SizeSign, SizeValue);
}

void CDrawHoleDimDlg::DoDataExchange(CDataExchange* exchange) {
  HoleDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kAtAxes, AxiPos);
  DDX_Radio(exchange, kByShape, HoleType);
  DDX_CBString(exchange, kRectangularBy, RectHole);
  DDX_CBString(exchange, kRoundBy, CirHole);
  DDX_CBString(exchange, kSign, SizeSign);
  DDX_CBString(exchange, kSize, SizeValue);
}

BOOL CDrawHoleDimDlg::OnInitDialog() {
  Fill(kRectangularBy, {kEdge, kCentre});
  Fill(kRoundBy, {kEdge, kCentre});
  FillSizes(kSign, kSize);
  HoleDialog::OnInitDialog();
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
  TakeSize(SizeValue, LumUtility::IsDigital, L"请输入＞0的整数！");
}

BOOL CDrawHoleDimDlg::DestroyWindow() {
  UpdateData(TRUE);
  return HoleDialog::DestroyWindow();
}
