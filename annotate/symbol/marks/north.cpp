// TNorthThumb and TSymmetry: a north arrow, and a mark of symmetry.
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/symbol/coordinates/model_north.h"
#include "annotate/symbol/marks/commands.h"
#include "annotate/symbol/place_jig.h"
#include "platform/host/editor/documents.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/entities/symbol/two_point_symbol.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

namespace {

// While it lives the user cannot go over to another drawing.
class StayInDrawing {
 public:
  StayInDrawing() { acDocManager->disableDocumentActivation(); }
  ~StayInDrawing() { acDocManager->enableDocumentActivation(); }
  StayInDrawing(const StayInDrawing&) = delete;
};

// Turns a north arrow about its centre. The angle counts as it is given: read from the point, coordinates far
// from the origin would miss it by millimetres. Nobody can click the known direction exactly: near it, that
// is what a free click means.
class TNorthThumbEdJig : public TSymbEdJig {
 public:
  explicit TNorthThumbEdJig(TDbSymbNorthThumb* north) : north_(north), known_(north->GetRotation()) {
    m_ptCurrent = north->GetNorthPoint();
  }
  DragStatus GetPoint(TADSGePoint3d& point) override {
    double angle = 0;
    const auto status = acquireAngle(angle, north_->GetCenter());
    if (status != kNormal) return status;
    direction_ = UcsAngleToWcs(angle);
    constexpr double kNear = 5 * std::numbers::pi / 180;
    if (IsByEye() && std::abs(std::remainder(direction_ - known_, 2 * std::numbers::pi)) < kNear)
      direction_ = known_;
    point = PointAt(north_->GetCenter(), direction_, north_->GetRadius(kDrawn));
    return status;
  }
  bool update() override {
    north_->SetRotation(direction_);
    return true;
  }
  bool TakesBase() const override { return false; }
  AcDbEntity* entity() const override { return north_; }

 private:
  TDbSymbNorthThumb* north_;
  const double known_;
  double direction_ = 0;
};

class TSymmetryEdJig : public TSymbEdJig {
 public:
  explicit TSymmetryEdJig(TDbSymbSymmetry* mark) : mark_(mark) { m_ptCurrent = mark->GetEndPoint(); }
  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d acquired = point;
    const auto status = acquirePoint(acquired, mark_->GetStartPoint());
    point = acquired;
    return status;
  }
  bool update() override {
    mark_->SetEndPoint(m_ptCurrent);
    return true;
  }
  bool TakesBase() const override { return false; }
  AcDbEntity* entity() const override { return mark_; }

 private:
  TDbSymbSymmetry* mark_;
};

}  // namespace

void TNorthThumb() {
  const StayInDrawing stay;
  TDbSymbNorthThumb north;
  north.SetLayoutRotation(UcsAngleToWcs(0));
  north.SetTextColor(g_nSymbTextColor);
  north.SetRotation(ModelNorth());
  PlaceJig<TDbSymbNorthThumb> place(&north, &TDbSymbNorthThumb::SetCenter);
  place.SetPrompt(L"\n指北针位置<退出>:");
  if (place.DoIt() != RTNORM) return;
  const double known = NorthAt(north.GetCenter());
  north.SetRotation(known);
  TNorthThumbEdJig turn(&north);
  const double degrees = NormalizeAngle(WcsAngleToUcs(known)) * 180 / std::numbers::pi;
  turn.SetPrompt(Formatted(L"\n指北针方向<%.1f>:", degrees));
  const int answer = turn.DoIt();
  if (answer == RTNONE) north.SetRotation(known);
  if (answer == RTNORM || answer == RTNONE) AddToSpaceOnDefaultLayer(CopyOf(north));
}

void TSymmetry() {
  TADSGePoint3d start;
  if (VekExport::GetPickPoint(nullptr, L"\n起点", start) != RTNORM) return;
  auto mark = std::make_unique<TDbSymbSymmetry>();
  mark->SetStartPoint(UcsToWcs(start));
  mark->SetEndPoint(UcsToWcs(start));
  TSymmetryEdJig jig(mark.get());
  jig.SetPrompt(L"\n终点<退出>:");
  if (jig.DoIt() == RTNORM) AddToSpaceOnDefaultLayer(std::move(mark));
}
