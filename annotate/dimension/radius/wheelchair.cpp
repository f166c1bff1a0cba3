// TWheelchairDaim: the circle in which a wheelchair turns, with its diameter or with a wheelchair in it.
#include <cmath>

#include "annotate/dimension/radius/commands.h"
#include "annotate/dimension/radius/radius_line.h"
#include "annotate/dimension/radius/wheelchair_dialog.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/library_blocks.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/paths.h"

namespace {

// Draws turning circles in a loop until the user ends it. Each round makes a circle outside the
// drawing, lets a jig place it by its centre or from an end of its diameter, adds it, and then has
// the same jig turn a dimension or a wheelchair block about its centre. The global settings choose
// the way of placing and the content; keywords at the prompt change them and start a new round.
// The circle goes into the drawing before its content is turned, so a cancelled turn has to erase
// it again.
constexpr wchar_t kBlock[] = L"$轮椅$00000001", kKeywords[] = L"Q S";
constexpr double kBlockDiameter = 1500;  // mm for which the wheelchair is drawn
// 15 degrees, the default that the prompt for the direction shows.
constexpr double kUsualAngle = M_PI / 12;

// In which a wheelchair turns, as it is drawn there.
double RadiusAt(const TADSGePoint3d& place) {
  // The diameter is a text in millimetres, and the place decides how large that is drawn: 1500
  // gives the radius 0.75 in a plan in metres, and 15 on a bare sheet at 1:50.
  return PlanFrame(place).Drawn(_wtof(g_wheelchair.diameter)) / 2;
}

// Places the circle; then what stands in it turns about its centre.
class TWheelchairDaimEdJig : public TSymbEdJig {
 public:
  explicit TWheelchairDaimEdJig(AcDbCircle& circle) : circle_(circle) {
    // Accepting a null response lets Enter end the drag; Turn relies on it for its default
    // direction.
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  }
  int PlaceByCentre(int& keyword) {
    SetPrompt(L"\n请点取标注位置或[切换为两点定位(Q)/设置(S)]<退出>：");
    SetKeyword(kKeywords);
    // The index follows the order in kKeywords: 0 for Q, 1 for S.
    return DoIt(&keyword);
  }
  // The circle touches the first end and lies towards the pointer.
  int PlaceFrom(const TADSGePoint3d& firstEnd) {
    // Set before the drag begins, because GetPoint, update and entity all branch on the stage.
    stage_ = kFromEnd;
    firstEnd_ = firstEnd;
    SetPrompt(L"\n请点取圆的方向<退出>：");
    return DoIt();
  }
  // Enter: the usual direction.
  int Turn(AcDbEntity& content) {
    stage_ = kTurning;
    // From here on entity() hands out the content, so it has to be known before DoIt.
    content_ = &content;
    SetPrompt(L"\n请点取标注方向<15>:");
    // Q and S may still be set from the placing with this same jig and mean nothing here.
    SetKeyword(L"");
    const ScopedVariable noSnaps(L"OSMODE", 0);  // on the circle the pointer would find its centre
    const int result = DoIt();
    if (result != RTNONE) return result;
    // Acts as if the user had pointed at 15 degrees of the UCS, then lets update() turn the
    // content as in a drag. In a UCS turned by 30 degrees that is 45 in the world.
    m_ptCurrent = PointAt(circle_.center(), UcsAngleToWcs(kUsualAngle), circle_.radius());
    update();
    return RTNORM;
  }

  // Points for the centre come from the base class. The other stages give the host a base to
  // measure from: the first end, or the centre of the placed circle.
  DragStatus GetPoint(TADSGePoint3d& point) override {
    if (stage_ == kByCentre) return TSymbEdJig::GetPoint(point);
    AcGePoint3d acquired = point;
    if (stage_ == kFromEnd) {
      const auto status = acquirePoint(acquired, firstEnd_);
      return point = acquired, status;
    }
    double angle = 0;
    const auto status = acquireAngle(angle, circle_.center());
    // The angle becomes a point on the circle, so update() can work from m_ptCurrent in every
    // stage. Without a new angle the point stays as it was.
    if (status == kNormal) point = PointAt(circle_.center(), UcsAngleToWcs(angle), circle_.radius());
    return status;
  }

  bool update() override {
    if (stage_ == kByCentre) {
      // Taken anew for each position, since the pointer may pass from the bare sheet into a
      // viewport: at 1:50 the radius for 1500 is 15, over one at 1:25 it is 30.
      circle_.setRadius(RadiusAt(m_ptCurrent));
      return circle_.setCenter(m_ptCurrent) == Acad::eOk;
    }
    if (stage_ == kFromEnd) {
      // The pointer gives the direction alone; the distance is the radius. With the end at 10,0,
      // the pointer at 11,0 and the radius 0.9, the centre is 10.9,0.
      const double direction = DirectionAngle(firstEnd_, m_ptCurrent);
      return circle_.setCenter(PointAt(firstEnd_, direction, circle_.radius())) == Acad::eOk;
    }
    // The circle stays as it is. The dimension moves its end along it, and the block turns about
    // its insertion point, which is the centre.
    const double direction = DirectionAngle(circle_.center(), m_ptCurrent);
    if (auto* const dimension = TDbRadiusDim::cast(content_))
      dimension->SetDimEndPoint(PointAt(circle_.center(), direction, circle_.radius()));
    else if (auto* const wheelchair = AcDbBlockReference::cast(content_))
      wheelchair->setRotation(direction);
    return true;
  }
  // While the content turns, the circle already belongs to the drawing and is no longer dragged.
  AcDbEntity* entity() const override { return stage_ == kTurning ? content_ : &circle_; }

 private:
  enum { kByCentre, kFromEnd, kTurning } stage_ = kByCentre;
  // Not owned. Complete hands the circle to the drawing while the jig still reads its centre and
  // radius.
  AcDbCircle& circle_;
  // Null until Turn; its caller owns it.
  AcDbEntity* content_ = nullptr;
  TADSGePoint3d firstEnd_;
};

// The radius fits the given place. When placing by centre, update() sets it again as the pointer
// moves; from an end of the diameter it stays.
std::unique_ptr<AcDbCircle> MakeCircle(const TADSGePoint3d& place) {
  auto circle = std::make_unique<AcDbCircle>();
  circle->setRadius(RadiusAt(place));
  circle->setLayer(InitLayer(LAY_DIM, 1), true);
  circle->setLinetype(VekExport::InitLineType(L"DASH"));
  circle->setLinetypeScale(PatternScale(DocGetPScale()));
  return circle;
}

std::unique_ptr<AcDbEntity> MakeDimension(const AcDbCircle& circle) {
  auto dimension = std::make_unique<TDbRadiusDim>();
  dimension->SetLayoutRotation(UcsAngleToWcs(0));
  dimension->SetStyleId(DimStyleAt(circle.center(), InitDimStyle(kDimRadius)));
  dimension->SetDiameter(1);
  dimension->SetDimCenter(circle.center());
  // A first direction, along the world's x axis; Turn replaces it.
  dimension->SetDimEndPoint(PointAt(circle.center(), 0, circle.radius()));
  dimension->SetDimLen(2 * circle.radius(), kDrawn);  // so that its text stands in the middle
  // A length measured on a bare sheet would be that of the paper, 30 for 1500 at 1:50, so the real
  // diameter is written out after the diameter sign.
  if (PlanFrame(circle.center()).isBareSheet) dimension->SetText(L"%%c" + g_wheelchair.diameter);
  // After style, length and text, since it depends on the width of the number.
  ChooseLength(*dimension, dimension->WidthOverText());
  return dimension;
}

// Null: the library has no wheelchair.
std::unique_ptr<AcDbEntity> MakeWheelchair(const AcDbCircle& circle) {
  // The library is read once for a drawing; later wheelchairs find the block there.
  if (TSymbolTableRecord(L"BLOCK", kBlock).IsEmpty())
    VekExport::LoadLibraryBlock(VekGeLib::g_sDwbPath + L"轮椅.DWB", L"00000001", kBlock);
  // Asked after the loading, so a null id also covers a library that did not deliver the block.
  const auto block = VekExport::GetBlockIdFromString(kBlock);
  if (block.isNull()) return nullptr;
  auto wheelchair = std::make_unique<AcDbBlockReference>(circle.center(), block);
  // The block is 1500 wide: a circle 1.8 across in metres gives 0.0012.
  const double scale = 2 * circle.radius() / kBlockDiameter;
  wheelchair->setScaleFactors({scale, scale, scale});
  return wheelchair;
}

bool AddToDrawing(std::unique_ptr<AcDbEntity> entity, AcDbObjectId& id) {
  id = VekExport::AddToCurrentSpace(entity.get());
  // The drawing owns the entity once it has an id. Without one the pointer keeps it and deletes it
  // on return.
  return !id.isNull() && entity.release();
}

// Puts the placed circle into the drawing, and into it what the settings say. False: the user ends the
// command; then the circle goes, too.
bool Complete(TWheelchairDaimEdJig& jig, std::unique_ptr<AcDbCircle> circle) {
  // Made while the circle is still owned here, since both makers read its centre and radius.
  auto content = g_wheelchair.isDimension ? MakeDimension(*circle) : MakeWheelchair(*circle);
  AcDbObjectId circleId, contentId;
  // If no content can be made, nothing has been added yet and the command ends.
  if (!content || !AddToDrawing(std::move(circle), circleId)) return false;
  if (jig.Turn(*content) != RTNORM) {
    // The content is not in the drawing yet and goes with its pointer; the circle is, and has to
    // be erased.
    TEntitySet(circleId).Erase();
    return false;
  }
  content->setLayer(InitLayer(LAY_DIM, 1), true);
  return AddToDrawing(std::move(content), contentId);
}

void RunSettings() {
  // The dialog's template lies in the module, whose resources must be current while it is open.
  const ModuleResources resources;
  // The dialog writes straight into g_wheelchair. Unless OK keeps them, the old settings return:
  // 2000 typed and cancelled is 1500 again.
  ScopedOverride settings(g_wheelchair);
  if (CWheelChariDimSetDlg(MainFrame()).DoModal() == IDOK) settings.Keep();
}

// Both: false when the user ends the command.
bool RunByCentre() {
  // No place is known yet; the drag sets both centre and radius.
  auto circle = MakeCircle({});
  TWheelchairDaimEdJig jig(*circle);
  int keyword = 0;
  const int result = jig.PlaceByCentre(keyword);
  // After a placed circle the loop goes on if Complete succeeds; Enter or Esc at this prompt ends
  // it.
  if (result != RTKWORD) return result == RTNORM && Complete(jig, std::move(circle));
  // Q: the next round of the loop places by two points.
  if (keyword == 0)
    g_wheelchair.byTwoPoints = 1;
  else
    RunSettings();
  return true;
}

bool RunByTwoPoints() {
  // Holds for the next input alone, so it is repeated in each round. Without flags Enter gives
  // RTNONE, which ends the command below.
  acedInitGet(0, kKeywords);
  TADSGePoint3d firstEnd;
  const int result =
      acedGetPoint(nullptr, L"\n请点取圆直径的第一个端点或[切换为圆心定位(Q)/设置(S)]<退出>：", firstEnd);
  if (result == RTKWORD) {
    if (TypedLetter() == L'Q')
      g_wheelchair.byTwoPoints = 0;
    else
      RunSettings();
    return true;
  }
  if (result != RTNORM) return false;
  // acedGetPoint answers in the UCS, whereas the circle and the jig work in world coordinates.
  auto circle = MakeCircle(UcsToWcs(firstEnd));
  TWheelchairDaimEdJig jig(*circle);
  return jig.PlaceFrom(UcsToWcs(firstEnd)) == RTNORM && Complete(jig, std::move(circle));
}

}  // namespace

void TWheelchairDaim() {
  g_wheelchair.Exchange(SettingsWay::kRead);
  // The mode is read again before each round, so a Q takes effect at once.
  while (g_wheelchair.byTwoPoints ? RunByTwoPoints() : RunByCentre()) {
  }
  // Keeps a mode changed by Q, which no dialog has stored.
  g_wheelchair.Exchange(SettingsWay::kWrite);
}
