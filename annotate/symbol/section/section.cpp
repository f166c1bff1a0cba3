// TSection and TSection1: section symbols, placed one after the other with the dialog beside them.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/symbol/section/commands.h"
#include "annotate/symbol/section/section_dialog.h"
#include "platform/host/drawing/ads.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

namespace {

class SectionPlacing {
 public:
  explicit SectionPlacing(bool withViewLines) : withViewLines_(withViewLines) {}

  void Run() {
    if (!OpenBesidePrompts(dialog_, 1079)) return;
    while (dialog_.Take() != PromptDialog::Event::Closed && PlaceSection()) continue;
    SaveAndDestroyWindow(&dialog_);
  }

 private:
  // The user wants no further symbol. A chosen shape cancels the input too, to begin again.
  bool IsEnd(int answer) const { return answer == RTNONE || (answer == RTCAN && !dialog_.HasEvent()); }

  bool PlaceSection() {
    TADSGePoint3d first;
    int answer = acedGetPoint(nullptr, L"\n点取第一个剖切点<退出>: ", first);
    if (answer != RTNORM) return !IsEnd(answer);

    TDbSymbSection section;
    const int shape = dialog_.GetShape();
    Prepare(section, UcsToWcs(first), shape);
    TSectionEdJig jig(&section);
    jig.SetShapeKind(shape);
    jig.SetSectionDlg(&dialog_);
    jig.SetPrompt(L"\n点取第二个剖切点<退出>:");
    jig.m_nStage = TSectionEdJig::kSecondPoint;
    answer = jig.DoIt();
    if (answer != RTNORM) return !IsEnd(answer);

    const ScopedVariable orthoMode(L"ORTHOMODE", 0);  // else the pointer lies on the cut
    const bool hasCorners = withViewLines_ && (shape == kSteppedSection || shape == kFreeSection);
    if (hasCorners && !AddPoints(section, jig, shape)) return true;
    jig.SetPrompt(L"\n点取剖视方向<当前>:");
    jig.m_nStage = TSectionEdJig::kViewSide;
    answer = jig.DoIt();
    if ((answer == RTNORM || answer == RTNONE) && section.IsValid()) Add(section);
    return true;
  }

  void Prepare(TDbSymbSection& section, const TADSGePoint3d& first, int shape) {
    dialog_.WriteTo(section);
    section.SetLayoutRotation(UcsAngleToWcs(0));
    section.SetTextColor(g_nSymbTextColor);
    section.SetTextLayerId(InitLayer(section.GetDefaultLayer(), 1));
    section.SetViewLine(withViewLines_ && shape != kCrossSection);
    ZYGePoly2D path;
    path.AppendNode(first);
    path.AppendNode(first);
    section.SetPoly2D(path);
  }

  // false: the symbol is given up.
  static bool AddPoints(TDbSymbSection& section, TSectionEdJig& jig, int shape) {
    jig.SetPrompt(L"\n点取下一个剖切点<结束>:");
    jig.m_nStage = TSectionEdJig::kFurtherPoints;
    int answer;
    while ((answer = jig.DoIt()) == RTNORM) continue;
    if (answer != RTNONE) return false;
    auto path = section.GetPoly2D();
    if (shape == kSteppedSection && !jig.GetTurnFlag())  // a run without an end goes, and the jog before it
      for (int i = 0; i < 2; i++) path.RemoveNode(path.Length() - 1);
    path.Compress();  // points may have been clicked twice
    section.SetPoly2D(path);
    return true;
  }

  void Add(TDbSymbSection& section) {
    dialog_.WriteTo(section);  // Enter takes what was typed since the pointer last moved
    for (int end = 0; end < 2; end++) section.SetTextLocation(end, section.GetDefaultTextLocation(end));
    AddToSpaceOnDefaultLayer(CopyOf(section));
  }

  const bool withViewLines_;
  CSectionDlg dialog_{MainFrame()};
};

}  // namespace

void TSection() {
  SectionPlacing(true).Run();
}
void TSection1() {
  SectionPlacing(false).Run();
}
