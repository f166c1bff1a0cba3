// Fields of dialog 6307.
#include "annotate/dimension/building/holes/hole_size_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "platform/windows/controls/controls.h"

// Carries the user's choices between the controls and the fields, and decides from the fields
// whether a hole is measured by its edges or its centre. TCaveSize asks for that only after it has
// destroyed the window, so the fields must hold the last state by then.
IMPLEMENT_DYNAMIC(CDrawHoleDimDlg, CModelessDialog)

namespace {

// Numbers run on from 6308, so kByShape is 6315; an entry put in between shifts those after it.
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

}  // namespace

static constexpr wchar_t kEdge[] = L"洞边", kCentre[] = L"洞中心";

BEGIN_MESSAGE_MAP(CDrawHoleDimDlg, HoleDialog)
ON_BN_CLICKED(kByShape, &CDrawHoleDimDlg::OnChoice)
ON_BN_CLICKED(kBySize, &CDrawHoleDimDlg::OnChoice)
ON_CBN_KILLFOCUS(kSize, &CDrawHoleDimDlg::OnSizeLeft)
END_MESSAGE_MAP()

CDrawHoleDimDlg::CDrawHoleDimDlg(CWnd* parent) : HoleDialog(6307, parent) {
  Exchange(SettingsWay::kRead);
}
CDrawHoleDimDlg::~CDrawHoleDimDlg() {
  Exchange(SettingsWay::kWrite);
}

void CDrawHoleDimDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"CDrawHoleDimDlg", way);
  stored.Value(L"AxiPos", AxiPos);
  stored.Value(L"HoleType", HoleType);
  stored.Value(L"RectHole", RectHole);
  stored.Value(L"CirHole", CirHole);
  stored.Value(L"SizeSign", SizeSign);
  stored.Value(L"SizeValue", SizeValue);
}

bool CDrawHoleDimDlg::IsHoleDimByEdge(const TDbOpening& hole) const {
  const int type = GetHoleType(hole, kRectangularHole);
  // Other shapes have no choice of their own and go by their edges.
  if (type != kRectangularHole && type != kRoundHole) return true;
  // Any other text counts as edges for a rectangle, but as centre for a round hole.
  if (HoleType == 0) return type == kRectangularHole ? RectHole != kCentre : CirHole == kEdge;
  return IsHoleOfSize(hole, SizeSign, SizeValue);
}

void CDrawHoleDimDlg::DoDataExchange(CDataExchange* exchange) {
  HoleDialog::DoDataExchange(exchange);
  // Gives the index within the group: 0 for kAtAxes, 1 for kAtWalls.
  DDX_Radio(exchange, kAtAxes, AxiPos);
  DDX_Radio(exchange, kByShape, HoleType);
  DDX_CBString(exchange, kRectangularBy, RectHole);
  DDX_CBString(exchange, kRoundBy, CirHole);
  DDX_CBString(exchange, kSign, SizeSign);
  ExchangeNumberText(exchange, kSize, SizeValue, NumberKind::kPositive);
}

BOOL CDrawHoleDimDlg::OnInitDialog() {
  // The lists must be filled before the base class selects the stored texts in them.
  Combo(kRectangularBy).AddStrings({kEdge, kCentre});
  Combo(kRoundBy).AddStrings({kEdge, kCentre});
  FillSizes(kSign, kSize);
  HoleDialog::OnInitDialog();
  OnChoice();
  AddTip(
      kBySizeLabel,
      L"当方洞宽度和高度任一边或圆洞直径大于或大于等于此处设置值时，按洞边标注洞口，否则按洞中心标注洞口。");
  return TRUE;
}

void CDrawHoleDimDlg::OnChoice() {
  // HoleType still holds the former choice until this reads the buttons.
  UpdateData(TRUE);
  EnableItems({kSign, kSize, kEdges}, HoleType == 1);
  EnableItems({kRectangularBy, kRoundBy}, HoleType == 0);
}

void CDrawHoleDimDlg::OnSizeLeft() {
  TypedNumber(*this, kSize, SizeValue, NumberKind::kPositive, L"请输入＞0的整数！").Left();
}

BOOL CDrawHoleDimDlg::DestroyWindow() {
  // The controls can be read only while the window exists.
  UpdateData(TRUE);
  return HoleDialog::DestroyWindow();
}
