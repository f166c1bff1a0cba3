// TAxisGrid: the dialog around its two pages.
#include "annotate/axis/grid/commands.h"
#include "annotate/axis/grid/sheet.h"
#include "annotate/frame/dialogs.h"

// Carries the two grid pages on tabs and passes typing, totals, restoring and drawing to the page
// in front. The tab in front is remembered when the window goes and chosen again at the next
// opening.
IMPLEMENT_DYNAMIC(CAxisGridSheet, CAcUiTabMainDialog)

namespace {

enum Control { kRestore = 1116, kTabs = 1119, kFirstLabel = 1121, kSecondLabel = 1122 };

}  // namespace

enum Tab { kRectangular, kArc };

static int lastTab = kRectangular;  // in front when the dialog was closed

BEGIN_MESSAGE_MAP(CAxisGridSheet, CAcUiTabMainDialog)
ON_NOTIFY(TCN_SELCHANGE, kTabs, &CAxisGridSheet::OnTab)
ON_BN_CLICKED(kRestore, &CAxisGridSheet::OnRestore)
ON_WM_DESTROY()
END_MESSAGE_MAP()

void CAxisGridSheet::DoDataExchange(CDataExchange* exchange) {
  CAcUiTabMainDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kTabs, tabs_);
  DDX_Control(exchange, kFirstLabel, firstLabel_);
  DDX_Control(exchange, kSecondLabel, secondLabel_);
}

BOOL CAxisGridSheet::OnInitDialog() {
  CAcUiTabMainDialog::OnInitDialog();
  SetAcadTabPointer(&tabs_);
  AddTab(kRectangular, L"直线轴网", CRectAxisPage::kTemplate, &rectangular_);
  AddTab(kArc, L"圆弧轴网", CArcAxisPage::kTemplate, &arc_);
  tabs_.SetCurSel(lastTab);
  ShowTotals();
  Page().TypeOn();
  // TypeOn has placed the focus; TRUE would let Windows move it to the first control.
  return FALSE;
}

void CAxisGridSheet::ShowTotals() {
  firstLabel_.SetWindowText(tabs_.GetCurSel() == kArc ? L"总夹角：" : L"总开间：");
  Page().UpdateTotals();
}

void CAxisGridSheet::OnTab(NMHDR*, LRESULT*) {
  tabs_.SetFocus();  // the page that is left reads its fields, and may have something to say
  Page().TypeOn();
  ShowTotals();
}
void CAxisGridSheet::OnRestore() {
  Page().Restore();
}

void CAxisGridSheet::OnDestroy() {
  // Read before the base class takes the window down, while the tab control can still answer.
  lastTab = tabs_.GetCurSel();
  CAcUiTabMainDialog::OnDestroy();
}

void CAxisGridSheet::OnOK() {
  BeginEditorCommand();
  // Enter at the place gives RTNONE and brings the dialog back; Esc gives RTCAN and ends it
  // without a grid. Other results close it as OK does.
  const int result = Page().DrawToDrawing();
  if (result == RTCAN)
    CancelEditorCommand();
  else if (result == RTNONE)
    CompleteEditorCommand();
  else
    CAcUiTabMainDialog::OnOK();
}

void TAxisGridCmd() {
  const ModuleResources resources;
  CAxisGridSheet(MainFrame()).DoModal();
}
