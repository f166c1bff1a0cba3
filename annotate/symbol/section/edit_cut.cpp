// User edits of cut outlines, in dialog 1058.
#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/section/break_line.h"
#include "annotate/symbol/section/commands.h"
#include "annotate/symbol/section/cut_edges.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"

namespace {

// Lets the user change a cut outline that is already in the drawing. EditSymbCut holds the entity
// open for read while the dialog runs, and each change raises it to write just for its own
// duration, through Change. Edge changes are written as soon as an edge is picked, in the loop of
// PickEdges that the three buttons share, whereas the side to cut and the hiding of edges wait for
// OK.
enum Control : int {
  kCutOutside = 1074,
  kCutInside = 1087,
  kBreakPoints = 1088,
  kBreakEdges = 1089,
  kPlainEdges = 1090,
  kHideEdges = 1115,
};

class CEditSymbCutDlg : public CModelessDialog {
 public:
  // The outline is open for read.
  CEditSymbCutDlg(TDbSymbCut* cut, CWnd* parent)
      : CModelessDialog(1058, parent), cut_(*cut), hidden_(cut->IsHideLine()) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    CModelessDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kBreakPoints, breakPoints_);
    DDX_Control(exchange, kBreakEdges, breakEdges_);
    DDX_Control(exchange, kPlainEdges, plainEdges_);
    DDX_Check(exchange, kHideEdges, hidden_);
    // The radio index counts from the first button of the group, so 0 means inside and 1 outside,
    // and it can serve as a flag.
    DDX_Radio(exchange, kCutInside, cutsOutside_);
  }
  BOOL OnInitDialog() override {
    // Has to be set before the base class fills the controls from the members.
    cutsOutside_ = cut_.GetClipType() == ZYGiClipBoundary::kOutside;
    CModelessDialog::OnInitDialog();
    TintButtons({&breakPoints_, &breakEdges_, &plainEdges_});
    return TRUE;
  }
  void OnOK() override {
    // The base class comes first because it reads the controls into the members that are written
    // below.
    CModelessDialog::OnOK();
    Change([&] {
      cut_.SetClipType(cutsOutside_ ? ZYGiClipBoundary::kOutside : ZYGiClipBoundary::kInside);
      cut_.SetHideLine(hidden_ != 0);
    });
  }

  void OnBreakEdges() {
    // Declared outside the callback, so the number carries over from one edge to the next.
    int breaks = 1;
    PickEdges(true, L"\n选取切割线的一条边:", [&](int edge, const TADSGePoint3d&) {
      if (AskForBreaks(breaks, 1) == RTCAN) return false;
      Change([&] { cut_.SetEdgeType(edge, breaks); });
      return true;
    });
  }
  void OnPlainEdges() {
    PickEdges(false, L"\n选取切割线的一条边:", [&](int edge, const TADSGePoint3d&) {
      // A type above 0 is a number of breaks; an edge that is plain already is not written again.
      if (cut_.GetEdgeType(edge) > 0) Change([&] { cut_.SetEdgeType(edge, 0); });
      return true;
    });
  }
  void OnBreakPoints() {
    PickEdges(true, L"\n请选取切割线边上一点:", [&](int edge, const TADSGePoint3d& point) {
      Change([&] { BreakAt(cut_, edge, point); });
      return true;
    });
  }
  DECLARE_MESSAGE_MAP()

 private:
  template <class Work>
  void Change(const Work& work) {
    // If the entity cannot be opened for write, the change is skipped and the entity stays as it
    // was.
    if (cut_.upgradeOpen() != Acad::eOk) return;
    work();
    cut_.downgradeOpen();
  }

  // Until the user gives no further point, or take(edge, point) ends it. showsAll: hidden edges show
  // meanwhile.
  template <class Take>
  void PickEdges(bool showsAll, const wchar_t* prompt, const Take& take) {
    // Asked of the entity, not of hidden_, which may hold a tick that OK has not applied yet.
    const bool wasHidden = cut_.IsHideLine();
    BeginEditorCommand();
    if (showsAll && wasHidden) Change([&] { cut_.SetHideLine(false); });
    for (TADSGePoint3d point; acedGetPoint(nullptr, prompt, point) == RTNORM;) {
      // Picked points come in user coordinates, while the outline is compared in world
      // coordinates.
      point = UcsToWcs(point);
      const int edge = EdgeAtPick(cut_, point);
      if (edge < 0)
        acutPrintf(L"\n请正确点取!");
      else if (!take(edge, point))
        break;
    }
    // Reached however the loop ends, so edges shown for picking are hidden again.
    if (showsAll && wasHidden) Change([&] { cut_.SetHideLine(true); });
    CompleteEditorCommand(TRUE);
  }

  // Belongs to the guard in EditSymbCut, which must outlive the dialog.
  TDbSymbCut& cut_;
  int hidden_, cutsOutside_ = 0;
  CButtonEx breakPoints_, breakEdges_, plainEdges_;
};

BEGIN_MESSAGE_MAP(CEditSymbCutDlg, CModelessDialog)
ON_BN_CLICKED(kBreakEdges, &CEditSymbCutDlg::OnBreakEdges)
ON_BN_CLICKED(kPlainEdges, &CEditSymbCutDlg::OnPlainEdges)
ON_BN_CLICKED(kBreakPoints, &CEditSymbCutDlg::OnBreakPoints)
END_MESSAGE_MAP()

}  // namespace

int EditSymbCut(AcDbObjectId id) {
  const ScopedVariable onCurves(L"OSMODE", 512);
  const ScopedIntOverride withExtents(VekGeLib::g_bGetExtents, 1);
  const ObjectGuard<TDbSymbCut> cut(id, AcDb::kForRead);
  if (!cut) return RTERROR;
  const ModuleResources resources;
  CEditSymbCutDlg(cut.Get(), MainFrame()).DoModal();
  return RTNORM;
}
