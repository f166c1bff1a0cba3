// TCoord: coordinate marks, dragged one by one or set at all chosen points of objects.
#include <algorithm>
#include <map>
#include <numbers>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/coordinates/batch_points.h"
#include "annotate/symbol/coordinates/commands.h"
#include "annotate/symbol/coordinates/coordinate_dialog.h"
#include "annotate/symbol/coordinates/coordinate_jig.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/coordinates/label_number.h"
#include "annotate/symbol/coordinates/model_north.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

// The look that all marks of the moment share.
std::unique_ptr<TDbSymbCoord> NewMark() {
  if (VekExport::GetTextStyleId(g_coordinates.textStyle).isNull())
    g_coordinates.textStyle = GetTextStyleName(kTextNote);
  auto mark = std::make_unique<TDbSymbCoord>();
  mark->SetTextStyleId(InitTextStyle(g_coordinates.textStyle));
  mark->SetTextHeight(g_coordinates.textHeight);
  mark->SetShowMode(g_coordinates.showMode);
  mark->SetLayoutRotation(UcsAngleToWcs(0));
  mark->SetTextLayerId(InitLayer(mark->GetDefaultLayer(), 1));
  mark->setColorIndex(kSourceColours[g_coordinates.source]);
  return mark;
}

bool IsMark(const AcDbEntity& entity) {
  return TDbSymbCoord::cast(&entity) != nullptr;
}

// What marks count in; made without values what the settings say at that moment. The letters belong to it: A
// and B mean another grid than X and Y.
struct CoordinateSystem {
  int source = g_coordinates.source, hasAB = g_bABCoord;
  void Use() const { g_coordinates.source = source, g_bABCoord = hasAB; }
};

// That of the drawing's own latest mark. Users give marks other colours, so where it is wrong it tells none.
std::optional<CoordinateSystem> SystemOfLatestMark(double north) {
  std::vector<StandingSymbol> marks = StandingSymbols(IsMark);
  std::erase_if(marks, [](const StandingSymbol& each) { return !each.reference.isNull(); });
  const auto latest = std::max_element(marks.begin(), marks.end(), [](const auto& one, const auto& other) {
    return one.symbol->objectId() < other.symbol->objectId();
  });
  if (latest == marks.end()) return {};
  const auto& mark = *TDbSymbCoord::cast(latest->symbol);
  const auto source = SourceOf(mark);
  const auto frame = source ? CoordinateFrame::Find(*source, north) : std::nullopt;
  if (!frame || !frame->IsRight(mark)) return {};
  return CoordinateSystem{*source, mark.IsAB()};
}

// Of each drawing, as its marks had it when the first one was added, until the user chooses another there.
std::optional<CoordinateSystem>& SystemOfDrawing(double north) {
  static std::map<uint32_t, std::optional<CoordinateSystem>> systems;
  const auto [here, isFirst] =
      systems.try_emplace(acdbHostApplicationServices()->workingDatabase()->Number());
  if (isFirst) here->second = SystemOfLatestMark(north);
  return here->second;
}

// Goes on after all marks of the drawing, and those that its references show.
CString FirstNumber() {
  TPickEntSet marks;
  marks.Get(L"X", nullptr, nullptr, TRBList(RTDXF0, L"VEK_COORD"));
  std::vector<CString> taken;
  for (const AcDbObjectId id : marks.AsIdArray())
    if (const auto* const mark = TDbSymbCoord::cast(LiveObject(id))) taken.push_back(mark->GetTextNumber());
  for (const StandingSymbol& each : StandingSymbols(IsMark))
    taken.push_back(TDbSymbCoord::cast(each.symbol)->GetTextNumber());
  return NextLabelNumber(g_coordinates.startNumber, taken);
}

class CoordinatePlacing {
 public:
  void Run() {
    if (InitTextStyle(kTextNote).isNull()) return;
    if (own_) own_->Use();
    TellFrame();
    for (bool go = AskForFirst(); go; go = AskForNext()) PlaceMark();
    if (own_) ofOthers_.Use();
  }

 private:
  void TellFrame() {
    acutPrintf(L"\n当前绘图单位:%s,标注单位:M;", DocGetCurMeterUnitDraw() ? L"M" : L"mm");
    constexpr const wchar_t* kSources[] = {L"以世界坐标取值;北向角度", L"以用户坐标取值", L"以场地坐标取值"};
    acutPrintf(L"%s", kSources[g_coordinates.source]);
    if (g_coordinates.source == kWorldCoordinates)
      acutPrintf(L"%g度", north_ * 180 / std::numbers::pi);
    else
      FindFrame();  // says when it is not there
  }

  void ChangeSettings() {
    const ModuleResources resources;
    CCoordDlg dialog(1033, MainFrame());
    dialog.SetNorth(north_);
    dialog.SetNumber(number_);
    if (dialog.DoModal() != IDOK) return;
    own_ = ofOthers_ = CoordinateSystem();
    north_ = dialog.GetNorth();
    if (g_coordinates.source == kWorldCoordinates) ChooseNorth(north_);
    // One that the user types counts as it is, also when a mark has it.
    if (dialog.GetNumber() != number_) g_coordinates.startNumber = number_ = dialog.GetNumber();
    TellFrame();
  }

  bool AskForFirst() {
    for (;;) {
      acedInitGet(0, L"S Q");
      const int answer = acedGetPoint(nullptr, L"\n请点取标注点或 [设置(S)\\批量标注(Q)]<退出>:", point_);
      if (answer == RTNORM && !FindFrame()) continue;  // the user can choose another system
      if (answer != RTKWORD) return answer == RTNORM;
      if (TypedLetter() == L'S')
        ChangeSettings();
      else if (!PlaceBatches())
        return false;
    }
  }

  bool FindFrame() {
    frame_ = CoordinateFrame::Find(g_coordinates.source, north_);
    if (!frame_) acutPrintf(kNoSite);
    return frame_.has_value();
  }

  bool AskForNext() {
    const TADSGePoint3d last = point_;
    return acedGetPoint(last, L"\n请点取标注点<退出>:", point_) == RTNORM;
  }

  // Without a leader there is no mark, but the next point may follow.
  void PlaceMark() {
    auto mark = NewMark();
    mark->SetLocation(UcsToWcs(point_));
    mark->SetTurnPoint(mark->GetLocation());
    mark->SetValue(frame_->ValueOf(mark->GetLocation()));
    GiveNumber(*mark);
    TCoordEdJig jig(mark.get());
    jig.SetPrompt(L"\n点取坐标标注方向<退出>:");
    if (jig.Drag() == RTNORM) Add(std::move(mark));
  }

  // true: the user wants single points again.
  bool PlaceBatches() {
    CBatchDimDlg dialog(MainFrame());
    if (!OpenBesidePrompts(dialog, 1085)) return false;
    for (;;) {
      TPickEntSet objects;
      wchar_t keyword = 0;
      const int answer = SelectLoopWithCount(
          L"\n请选择需标注坐标的对象或 [设置(S)\\单点标注(Q)]<退出>:", L"\n请选择需标注坐标的对象: ",
          TRBList(RTDXF0, L"LINE,ARC,CIRCLE,LWPOLYLINE,POLYLINE,POINT,VEK_ELEVATION,VEK_AREAREDLINE"),
          objects, L"SQ", &keyword, 0);
      objects.Unhighlight();
      if (answer == RTKWORD && keyword == L'S') {
        ChangeSettings();
        continue;
      }
      if (answer != RTNORM) return answer == RTKWORD;
      PlaceBatch(objects);
    }
  }

  // A mark that shows no number has none.
  void GiveNumber(TDbSymbCoord& mark) const {
    if (mark.GetShowMode() != TDbSymbCoord::kCoordinates) mark.SetTextNumber(number_);
  }

  // Adds the mark and counts the numbers on when they show.
  bool Add(std::unique_ptr<TDbSymbCoord> mark) {
    const bool isNumbered = mark->GetShowMode() != TDbSymbCoord::kCoordinates;
    if (AddToSpaceOnDefaultLayer(std::move(mark)).isNull()) return false;
    if (isNumbered) number_ = IncrementLabelNumber(number_);
    return true;
  }

  void PlaceBatch(TPickEntSet& objects) {
    if (!FindFrame()) return;
    if (g_batchPoints.HasFilter()) {
      CStringArray layers;
      SplitLayerString(g_batchPoints.layers, layers);
      objects.BaseFilter(TRBList(8, LayerPattern(layers)));
    }
    const auto pattern = NewMark();
    constexpr double kLeaderLength = 12;  // ps
    const TADSGePoint3d leader =
        PointAt({}, UcsAngleToWcs(std::numbers::pi / 4), kLeaderLength * DocGetPScale());
    for (const TADSGePoint3d& point : PointsOf(objects, g_batchPoints)) {
      std::unique_ptr<TDbSymbCoord> mark(static_cast<TDbSymbCoord*>(pattern->clone()));
      mark->SetLocation(point);
      mark->SetTurnPoint(point + leader);
      mark->SetValue(frame_->ValueOf(point));
      GiveNumber(*mark);
      if (!Add(std::move(mark))) return;
    }
  }

  double north_ = ModelNorth();  // WCS, radians
  std::optional<CoordinateSystem>& own_ = SystemOfDrawing(north_);
  CoordinateSystem ofOthers_;  // that have no marks: the latest that the user chose
  std::optional<CoordinateFrame> frame_;
  CString number_ = FirstNumber();  // of the next mark
  TADSGePoint3d point_;             // UCS, the latest
};

}  // namespace

void TCoord() {
  CoordinatePlacing().Run();
}
