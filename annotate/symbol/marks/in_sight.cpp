// TInsight: from where interior views are drawn, placed one after the other with the dialog beside them.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/marks/commands.h"
#include "annotate/symbol/marks/in_sight_dialog.h"
#include "platform/kernel/services/guards.h"
#include "platform/package/symbol_jig.h"

namespace {

// Drags the symbol, or those of all views, to its place, then turns it there.
class TInSightJig : public TSymbEdJig {
 public:
  // Two drags in a row, for the place and then the direction; with a fixed angle the first one is
  // enough.
  int DoIt(int* keyword = nullptr) override {
    // Object snap is off for both drags and comes back on return.
    const ScopedVariable osmode(L"OSMODE", 0);
    isTurning_ = false;
    SetPrompt(L"\n请点取标注位置<退出>:");
    const int answer = TSymbEdJig::DoIt(keyword);
    if (answer != RTNORM) return answer;
    // Kept apart because m_ptCurrent follows the direction during the second drag.
    position_ = m_ptCurrent;
    if (g_inSight.fixedAngle) return answer;
    isTurning_ = true;
    SetPrompt(L"\n请点取方向<退出>:");
    return TSymbEdJig::DoIt(keyword);
  }

  DragStatus GetPoint(TADSGePoint3d& point) override {
    if (!isTurning_) return TSymbEdJig::GetPoint(point);
    double angle = 0;
    const auto status = acquireAngle(angle, position_);
    if (status != kNormal) return status;
    angle_ = angle;
    // The base class works with points, so the angle is handed on as a point 1000 away, in WCS.
    point = PointAt(position_, UcsAngleToWcs(angle), 1000);
    return status;
  }

  bool update() override {
    if (!isTurning_) position_ = m_ptCurrent;
    // Both the group and the single symbol are refreshed from g_inSight, so a change in the dialog
    // shows at the next update whichever of them entity() returns.
    group_.Set(g_inSight, position_, Rotation());
    WriteSymbol(symbol_);
    return true;
  }

  bool TakesBase() const override { return false; }
  AcDbEntity* entity() const override {
    return g_inSight.withDrawing ? static_cast<AcDbEntity*>(&group_) : &symbol_;
  }

  // With what the dialog says now.
  void Add() const {
    if (g_inSight.withDrawing) {
      for (auto& symbol : InSightsAround(g_inSight, position_, Rotation()))
        AddToSpaceOnDefaultLayer(std::move(symbol));
    } else {
      auto symbol = std::make_unique<TDbInSight>();
      WriteSymbol(*symbol);
      AddToSpaceOnDefaultLayer(std::move(symbol));
    }
  }

 private:
  // A fixed angle comes from the dialog, otherwise from the last drag.
  double Rotation() const { return g_inSight.fixedAngle ? g_inSight.Rotation() : angle_; }
  void WriteSymbol(TDbInSight& symbol) const {
    WriteInSight(g_inSight, symbol);
    symbol.SetLayoutRotation(UcsAngleToWcs(0));
    // A single view looks where the user points.
    symbol.SetRotation(Rotation() - (g_inSight.fixedAngle ? 0 : symbol.TurnOfOnlyView()));
    symbol.m_ptPosition = position_;
  }

  bool isTurning_ = false;
  TADSGePoint3d position_;
  double angle_ = 0;  // radians, UCS; the next symbol begins with it
  mutable TDbInSight symbol_;
  mutable TDbTempIndexInSight group_;
};

}  // namespace

// A drag that ends without a point either was interrupted by the dialog, and starts again with the
// new settings, or was left by the user, which ends the command. The jig lives outside the loop to
// keep its last angle.
void TInsight() {
  CInsightSignDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 1196)) return;
  TInSightJig jig;
  while (dialog.Take() != PromptDialog::Event::Closed) {
    if (jig.DoIt() == RTNORM)
      jig.Add();
    else if (!dialog.HasEvent())
      break;
  }
  dialog.DestroyWindow();
}

int EditInSight(AcDbObjectId id) {
  const ScopedOverride forNewSymbols(g_inSight);
  const ObjectGuard<TDbInSight> symbol(id, AcDb::kForRead);
  if (!symbol) return RTERROR;
  CInsightSignDlg dialog(MainFrame());
  dialog.LoadFromEntity(symbol.Get());
  const ModuleResources resources;
  // The symbol is open for reading while the dialog is up and is upgraded only after OK, so Cancel
  // changes nothing. Both ways return RTNORM.
  if (dialog.DoModal() == IDOK && symbol->upgradeOpen() == Acad::eOk) {
    dialog.SaveToEntity(symbol.Get());
    symbol->downgradeOpen();
  }
  return RTNORM;
}
