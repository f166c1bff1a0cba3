// The symbols of interior views.
#include "annotate/symbol/marks/in_sight_group.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"

// Turns the settings of the dialog into symbols. WriteInSight gives one symbol its texts and look,
// InSightsAround builds and places one for each filled number, and TDbTempIndexInSight shows those
// as one object during a drag. That object holds only a copy of settings, place and rotation, and
// builds the symbols anew whenever it is drawn.
InSightSettings g_inSight;

static constexpr double kPi = std::numbers::pi;
static constexpr wchar_t kClass[] = L"TDbTempIndexInSight";
// Null until rxInit registers the class; isA then answers with the base class.
static AcRxClass* theClass = nullptr;

// Text that is no number counts as 0. Whole turns drop out and the sign stays: 450 gives a quarter
// turn, -90 a negative one.
double InSightSettings::Rotation() const {
  return std::fmod(_wtof(angle), 360) * kPi / 180;
}

void WriteInSight(const InSightSettings& settings, TDbInSight& symbol) {
  // With a drawing number a symbol carries just the top number; the other three are cleared, as
  // the symbol may have held them before.
  const bool all = !settings.withDrawing;
  symbol.SetNumberText(settings.top);
  symbol.SetNumberBottomText(all ? settings.bottom : CString());
  symbol.SetNumberLeftText(all ? settings.left : CString());
  symbol.SetNumberRightText(all ? settings.right : CString());
  // m_nMapNo is written directly, so write access is checked here.
  symbol.assertWriteEnabled();
  symbol.m_nMapNo = settings.withDrawing != 0;
  if (settings.withDrawing) symbol.SetMapNoText(settings.drawing);
  symbol.SetTextStyleId(InitTextStyle(settings.textStyle));
  symbol.SetTextLayerId(InitLayer(symbol.GetDefaultLayer(), 1));
  symbol.SetTextColor(g_nSymbTextColor);
  symbol.SetMaskFlag(settings.mask);
}

std::vector<std::unique_ptr<TDbInSight>> InSightsAround(const InSightSettings& settings,
                                                        const TADSGePoint3d& position, double rotation) {
  struct View {
    CString number;
    double side;  // from the rotation
  };
  std::vector<View> views;
  for (const View& view : {View{settings.top, kPi / 2}, View{settings.bottom, -kPi / 2},
                           View{settings.left, kPi}, View{settings.right, 0}})
    if (!view.number.IsEmpty()) views.push_back(view);
  // True for no number as well: then one symbol without a number stands at the place itself.
  const bool isAlone = views.size() < 2;
  if (views.empty()) views.push_back({});
  // Two that look away from each other touch; others leave room for their neighbours.
  const bool isPair = views.size() == 2 && std::abs(std::cos(views[0].side - views[1].side) + 1) < 1e-6;

  std::vector<std::unique_ptr<TDbInSight>> symbols;
  for (const View& view : views) {
    auto symbol = std::make_unique<TDbInSight>();
    InSightSettings one = settings;
    // Each symbol carries its number at the top, whichever side it looks to.
    one.top = view.number;
    WriteInSight(one, *symbol);
    const double radius = symbol->GetPScale() * symbol->GetRadius();
    const double looks = isAlone ? rotation : rotation + view.side;
    // A pair stands one radius from the place on either side, so the centres are two radii apart.
    // Neighbours at a right angle need the factor sqrt2 for the same: with radius 5 each is 7.07
    // from the place and 10 from the next.
    const double away = isAlone ? 0 : isPair ? radius : radius * std::numbers::sqrt2;
    symbol->SetLayoutRotation(UcsAngleToWcs(0));
    symbol->SetRotation(looks);
    symbol->m_ptPosition = PointAt(position, UcsAngleToWcs(looks), away);
    symbols.push_back(std::move(symbol));
  }
  return symbols;
}

bool TDbTempIndexInSight::rxInit() {
  // Calling it again is harmless.
  if (theClass) return true;
  if (FindClass(kClass)) return false;
  theClass = newAcRxClass(
      kClass, L"TDbEntity", 31, 8, 0, []() -> AcRxObject* { return new TDbTempIndexInSight; },
      L"VEK_INDEXINSIGHT", L"VEK_KERNAL|没有安装岱衡插件，无法显示这些对象");
  return theClass != nullptr;
}

void TDbTempIndexInSight::Unregister() {
  // The pointer is cleared as the class goes, so rxInit can register it again.
  if (theClass) deleteAcRxClass(std::exchange(theClass, nullptr));
}

AcRxClass* TDbTempIndexInSight::isA() const {
  return theClass ? theClass : TDbEntity::isA();
}

void TDbTempIndexInSight::Set(const InSightSettings& settings, const TADSGePoint3d& position,
                              double rotation) {
  assertWriteEnabled();
  // A copy: later changes in the dialog show only after another Set.
  settings_ = settings;
  position_ = position;
  rotation_ = rotation;
}

Acad::ErrorStatus TDbTempIndexInSight::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (const auto& symbol : InSightsAround(settings_, position_, rotation_)) symbol->ExplodeOrDraw(target);
  return Acad::eOk;
}

const wchar_t* TDbTempIndexInSight::GetDefaultLayer() const {
  return LAY_INSIGHT_DIM;
}

Acad::ErrorStatus TDbTempIndexInSight::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  position_ = m * AcGePoint3d(position_);
  return Acad::eOk;
}
