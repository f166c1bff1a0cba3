// TRoadGrade: arrows that say how a road falls, between two height marks or by hand.
#include <memory>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "annotate/symbol/road/commands.h"
#include "annotate/symbol/road/grade_dialog.h"
#include "annotate/symbol/road/road_line.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"
#include "platform/windows/base/crt.h"

namespace {

constexpr double kDegree = std::numbers::pi / 180;

// Lays the arrow so that it points that way, its middle at a point.
void Lay(TDbSymbArrow& arrow, const TADSGePoint3d& middle, double direction, double length) {
  ZYGePoly2D line;
  line.AppendNode(PointAt(middle, direction, -length / 2));
  line.AppendNode(PointAt(middle, direction, length / 2));
  arrow.SetPoly2D(line);
}

class TRoadGradeArrowJig : public TSymbEdJig {
 public:
  // Along a path, against its sense.
  TRoadGradeArrowJig(TDbSymbArrow& arrow, double length, const ZYGePoly2D& uphill)
      : arrow_(arrow), length_(length), uphill_(&uphill) {}
  // About its middle.
  TRoadGradeArrowJig(TDbSymbArrow& arrow, double length, const TADSGePoint3d& middle)
      : arrow_(arrow), length_(length) {
    m_ptCurrent = middle;
  }

  DragStatus sampler() override {
    if (uphill_) return TSymbEdJig::sampler();
    double angle = direction;
    const auto status = acquireAngle(angle, m_ptCurrent);
    if (status == kNormal) direction = angle;
    return status;
  }
  bool update() override {
    if (uphill_)
      Lay(arrow_, m_ptCurrent, NearestOn(*uphill_, m_ptCurrent).direction + std::numbers::pi, length_);
    else
      Lay(arrow_, m_ptCurrent, UcsAngleToWcs(direction), length_);
    return true;
  }
  AcDbEntity* entity() const override { return &arrow_; }

  double direction = 0;  // UCS, radians

 private:
  TDbSymbArrow& arrow_;
  const double length_;
  const ZYGePoly2D* uphill_ = nullptr;
};

class GradeMarking {
 public:
  void Run() {
    if (InitTextStyle(kTextNote).isNull()) return;
    while (MarkGrade()) continue;
  }

 private:
  // Each answers whether the user is asked again.
  bool MarkGrade() {
    HighlightedSet marks;
    wchar_t keyword = 0;
    const int answer = SelectEntities(L"\n请选取两个道路标高自动标注或[手工绘制(D)/设置(S)]<退出>：", marks,
                                      HeightMarks(), L"D S", keyword);
    if (answer == RTKWORD) return keyword == L'S' ? ChangeSettings() : MarkByHand();
    if (answer != RTNORM) return false;
    if (CompletePair(marks, L"\n请选取第二个道路标高!") != PairOfMarks::kComplete) return true;
    ElevationReference one, two;
    return ReadReference(marks[0], one) && ReadReference(marks[1], two) && MarkBetween(one, two);
  }

  bool MarkBetween(ElevationReference low, ElevationReference high) {
    if (low.value > high.value) std::swap(low, high);
    HighlightedSet curves;
    ZYGePoly2D line;
    const PickedLine picked = PickRoadLine(
        {L"\n请选择道路中心线<按直线标注>!", L"", L"\n所选道路中心线不连续,请检查！", ChainEnds::kFirst},
        curves, line);
    if (picked == PickedLine::kBroken) return false;
    if (picked == PickedLine::kNone) {
      line.AppendNode(low.location);
      line.AppendNode(high.location);
    }
    const PlaceOnPath lowEnd = NearestOn(line, low.location), highEnd = NearestOn(line, high.location);
    const auto isBeside = [](const PlaceOnPath& place, const ElevationReference& mark) {
      return place.point.Distance2d(mark.location) > VekGeLib::DistanceTolerance;
    };
    if (picked == PickedLine::kPath && (isBeside(lowEnd, low) || isBeside(highEnd, high)))
      return acutPrintf(L"\n有标高点不在所选道路中心线上，请检查!！"), false;
    const double length = std::fabs(highEnd.along - lowEnd.along);
    if (length <= VekGeLib::DistanceTolerance)
      return acutPrintf(L"\n两个标高在道路的同一位置，无法计算！"), false;
    const double metres = PlanFrame(low.location).Millimetres(length) / 1000;
    auto arrow = NewArrow((high.value - low.value) / metres * 100, metres);
    if (picked == PickedLine::kNone) {
      Lay(*arrow, (low.location + high.location) / 2, DirectionAngle(high.location, low.location),
          ArrowLength());
      Add(std::move(arrow));
      return true;
    }
    if (highEnd.along < lowEnd.along) line.Reverse();
    TRoadGradeArrowJig jig(*arrow, ArrowLength(), line);
    jig.SetPrompt(L"\n 请点取标注位置<退出>");
    jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
    if (jig.DoIt() == RTNORM) Add(std::move(arrow));
    return true;
  }

  bool ChangeSettings() {
    const ModuleResources resources;
    CRoadGradeDlg dialog(settings_, MainFrame());
    if (dialog.DoModal() != IDOK) return true;
    settings_ = dialog.Settings();
    settings_.Save();
    return true;
  }

  // Offers the last value. false: given up.
  static bool AskForNumber(const wchar_t* prompt, int decimals, double& number) {
    for (;;) {
      wchar_t typed[512] = L"";
      const CString offered = Formatted(L"%s<%.*f>:", prompt, decimals, number);
      if (acedGetString(0, offered, typed) != RTNORM) return false;
      if (!*typed) return true;
      const CString digits = PlainSigns(typed).SpanIncluding(L".0123456789");
      if (digits.FindOneOf(L"0123456789") >= 0) return number = _wtof(digits), true;
      acutPrintf(L"\n输入无效，请重新输入数值!");
    }
  }

  bool MarkByHand() const {
    static double lastDirection = 0, lastSlope = 0, lastLength = 10;  // degrees, percent, metres
    TADSGePoint3d middle;
    if (acedGetPoint(nullptr, L"\n请点取标注道路坡度的位置<自动标注>", middle) != RTNORM) return true;
    auto arrow = NewArrow(1, 0);
    arrow->SetText(L"");
    arrow->SetText2(L"");
    TRoadGradeArrowJig jig(*arrow, ArrowLength(), UcsToWcs(middle));
    const CString prompt = Formatted(L"\n请确定标注方向<%.f>:", lastDirection);
    jig.SetPrompt(prompt);
    jig.setUserInputControls(AcEdJig::kNullResponseAccepted);
    const int answer = jig.DoIt();
    if (answer == RTCAN) return true;
    if (answer == RTNONE)
      jig.direction = lastDirection * kDegree;
    else
      lastDirection = jig.direction / kDegree;
    jig.update();
    if (!AskForNumber(L"\n请输入道路坡度", settings_.slopeDecimals, lastSlope) ||
        !AskForNumber(L"\n请输入道路坡长(M)", settings_.lengthDecimals, lastLength))
      return true;
    auto named = NewArrow(lastSlope, lastLength);
    named->SetPoly2D(arrow->GetPoly2D());
    Add(std::move(named));
    return true;
  }

  double ArrowLength() const {  // du
    return _wtof(settings_.textHeight) / 3.5 * (settings_.equation ? 18 : 15) * DocGetPScale();
  }

  std::unique_ptr<TDbSymbArrow> NewArrow(double slope, double metres) const {
    auto arrow = std::make_unique<TDbSymbArrow>();
    const bool isLevel = std::fabs(slope) < 1e-6;
    arrow->m_nArrowStyle = isLevel               ? TDbSymbArrow::kNone
                           : settings_.halfArrow ? TDbSymbArrow::kHalfArrow
                                                 : TDbSymbArrow::kArrow;
    arrow->SetArrowSize(_wtof(settings_.arrowSize), kPaper);
    arrow->SetTextHeight(_wtof(settings_.textHeight));
    arrow->SetTextStyleId(InitTextStyle(settings_.textStyle));
    arrow->SetTextAlign(TDbSymbArrow::kMiddleOfLine);
    arrow->SetShowText2(1);
    arrow->SetText(settings_.SlopeText(slope));
    arrow->SetText2(settings_.LengthText(metres));
    arrow->SetLayoutRotation(UcsAngleToWcs(0));
    if (const TDbConfig* const drawing = FindDwgGlobal())
      arrow->SetText2BaseRatio(drawing->GetText2BaseRatio());
    return arrow;
  }

  static void Add(std::unique_ptr<TDbSymbArrow> arrow) { AddToSpaceOnDefaultLayer(std::move(arrow)); }

  GradeSettings settings_ = GradeSettings::Load();
};

}  // namespace

void TRoadGrade() {
  GradeMarking().Run();
}
