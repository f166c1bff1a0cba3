// Directions and origins of coordinates.
#include "annotate/symbol/coordinates/coordinate_system.h"

#include <numbers>
#include <vector>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/last_point.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/coordinates/north_of_marks.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/viewport.h"
#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"

// Asks for the direction of north and for a reference point whose coordinates the user types.
// North comes from two picked marks, a typed angle or a second point. The typed coordinates either
// shift the UCS or move the whole model, whose views then move along. A cancelled prompt ends the
// work before the drawing changes.
static std::optional<double> NorthOfPickedMarks() {
  TPickEntSet marks;
  if (SelectEntities(L"\n请选择两个岱衡坐标标注确定北向角度<返回>: ", marks, TRBList(RTDXF0, L"VEK_COORD")) !=
          RTNORM ||
      marks.Length() != 2)
    return std::nullopt;
  const ObjectGuard<TDbSymbCoord> first(marks[0].Id(), AcDb::kForRead), second(marks[1].Id(), AcDb::kForRead);
  if (!first || !second) return std::nullopt;
  const double metre = FromMillimetres(1000);
  return NorthOfMarks({{first->GetLocation() / metre, first->GetValue()},
                       {second->GetLocation() / metre, second->GetValue()}},
                      {kUp});
}

std::optional<double> AskForNorth(const CString& present) {
  TADSGePoint3d first;
  // The keyword holds for the next input call alone, so nothing that prompts may come between this
  // line and acedGetPoint.
  acedInitGet(0, L"S");
  const int answer =
      acedGetPoint(nullptr, L"\n指定第一点或 [选择已有坐标标注确定北向(S)]<" + present + L">:", first);
  if (answer == RTKWORD) return NorthOfPickedMarks();
  double angle = 0;
  if (answer != RTNORM || acedGetAngle(first, L"\n输入北向的WCS角度<返回>:", &angle) != RTNORM)
    return std::nullopt;
  // A typed angle counts in the world, as the prompt says; only a second point gives one of the UCS.
  const bool isTyped = LastPoint() == first;
  // With the UCS turned by 30 degrees, a typed 90 stays 90, while a second point along the x axis
  // of the UCS gives 0, returned as 30.
  return isTyped ? angle : UcsAngleToWcs(angle);
}

static CString Shown(double coordinate) {
  return WithoutLastZeros(RoundedText(coordinate, 6));
}

// Offers the present coordinates of a point.
static bool AskForCoordinates(TADSGePoint3d& value) {
  // Enter accepts the value as it came in, a valid pair replaces it, and a cancelled prompt
  // returns false. Other input brings the message and the prompt again.
  for (;;) {
    wchar_t typed[512] = L"";
    if (acedGetString(0, L"\n输入坐标值<" + Shown(value.x) + L"," + Shown(value.y) + L">:", typed) != RTNORM)
      return false;
    const CString text = PlainSigns(typed);
    if (text.IsEmpty()) return true;
    // Without a comma Find gives -1, so x becomes empty and y the whole text; "5000;1" is refused
    // that way.
    const int comma = text.Find(L',');
    const CString x = text.Left(std::max(comma, 0)), y = text.Mid(comma + 1);
    if (IsDecimalNumber(x) && IsDecimalNumber(y)) {
      value.x = _wtof(x);
      value.y = _wtof(y);
      return true;
    }
    acutPrintf(L"\n请按格式x,y正确输入坐标!");
  }
}

void SetUserOrigin() {
  TADSGePoint3d reference;
  if (acedGetPoint(nullptr, L"\n点取参考点:", reference) != RTNORM) return;
  TADSGePoint3d value = reference;
  if (!AskForCoordinates(value)) return;
  // To call the point 5000,7000 by 1,2 the origin has to go to 4999,6998. Both points count in the
  // present UCS, as the command expects.
  const TADSGePoint3d origin = reference - value;
  acedCommand(RTSTR, L"UCS", RTSTR, L"M", RT3DPOINT, static_cast<const double*>(origin), RTNONE);
}

namespace {

// Locked layers can be changed while this lives.
class UnlockedLayers {
 public:
  // Ids are gathered first, and the layers are opened for writing once the table is closed. If the
  // table can't be opened the list stays empty, and both calls of Lock do nothing.
  UnlockedLayers() {
    AcDbLayerTable* table = nullptr;
    if (GivenOrCurrent(nullptr)->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return;
    for (AcDbSymbolTableIterator each(*table); !each.done(); each.step()) {
      AcDbObjectId id;
      each.getRecordId(id);
      if (const ObjectGuard<AcDbLayerTableRecord> layer(id, AcDb::kForRead); layer && layer->isLocked())
        locked_.push_back(id);
    }
    table->close();
    Lock(false);
  }
  // Locks just the layers that the constructor found locked.
  ~UnlockedLayers() { Lock(true); }
  // A copy would lock the layers at its own end, while the first object may still need them open.
  UnlockedLayers(const UnlockedLayers&) = delete;

 private:
  void Lock(bool lock) {
    for (const AcDbObjectId id : locked_)
      if (const ObjectGuard<AcDbLayerTableRecord> layer(id, AcDb::kForWrite); layer) layer->setIsLocked(lock);
  }
  std::vector<AcDbObjectId> locked_;
};

}  // namespace

// The view of the model and the viewports of layouts show what they showed before.
static void MoveViews(const AcGeVector3d& way) {
  if (!VekExport::IsPaperSpace()) {
    TADSGePoint3d low, high;
    VekExport::GetScreenCorner(low, high);
    // The middle moves with the model and the size stays, so the scale on the screen does too.
    VekExport::ArxZoomTo((low + high) / 2 + TADSGePoint3d(way), high.x - low.x, high.y - low.y);
  }
  TPickEntSet viewports;
  viewports.Get(L"X", nullptr, nullptr, TRBList(RTDXF0, L"VIEWPORT"));
  for (const TEntitySet entity : viewports)
    if (const ObjectGuard<AcDbViewport> viewport(entity.Id(), AcDb::kForWrite); viewport) {
      if (viewport->number() == 1) continue;  // shows the paper itself
      // The centre counts in the turned axes of the view: with a twist of 90 degrees a way of
      // 1000,0 moves it by 0,1000.
      const AcGeVector3d turned = AcGeMatrix3d::rotation(viewport->twistAngle(), AcGeVector3d::kZAxis) * way;
      viewport->setViewCenter({viewport->viewCenter().x + turned.x, viewport->viewCenter().y + turned.y});
    }
}

void MoveModelInWorld(double north) {
  TPickEntSet model;
  // Group 67 with 0 picks what stands in model space; an empty model ends the command before any
  // prompt.
  if (model.Get(L"X", nullptr, nullptr, TRBList().Append(67, 0)) != RTNORM) return;
  TADSGePoint3d reference;
  if (acedGetPoint(nullptr, L"\n点取参考点:", reference) != RTNORM) return;
  reference = UcsToWcs(reference);
  reference = PlanFrame(reference).toWorld * AcGePoint3d(reference);
  acutPrintf(L"\n当前北向角度:%s度", FormatAngleByAuprec(north * 180 / std::numbers::pi).GetString());
  const AcGeMatrix3d northUp = AcGeMatrix3d::rotation(kUp - north, AcGeVector3d::kZAxis);
  TADSGePoint3d value = northUp * AcGePoint3d(reference);
  if (!AskForCoordinates(value)) return;
  // The typed value is turned back into the world before the difference is taken. With north up, a
  // reference of 1000,0 that gets 5000,7000 moves the model by 4000,7000.
  const AcGeVector3d way = TADSGePoint3d(northUp.inverse() * AcGePoint3d(value)) - reference;
  // Has to live until the model is moved, or objects on locked layers would stay behind.
  const UnlockedLayers unlocked;
  model.Transform(AcGeMatrix3d::translation(way));
  MoveViews(way);
}
