// Adding points to a dimension that stands in the drawing: by a user edit, to a picked dimension, inside one
// interval.
#include <optional>

#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/dimension/edit/interval_mark.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"
#include "platform/windows/window/window.h"

namespace {

// The prompt loop. The dimension is open for reading and written only for each change, so that every point
// counts at once. Points WCS.
class PointLoop {
 public:
  // interval: points are taken inside this segment only.
  PointLoop(TDbDimension2& dimension, const TADSGePoint3d& start,
            std::optional<ZYGeCurveSegment> interval = {})
      : dimension_(dimension), interval_(interval), start_(start), base_(start) {}

  void Run() {
    for (;;) {
      const auto line = DimensionLine();
      TADSGePoint3d picked;
      acedInitGet(0, interval_ ? L"U" : L"U R");
      const int result = AskDimPoint(dimension_, base_, Prompt(), picked);
      if (result == RTNORM) {
        Take(picked, line);
      } else if (result == RTKWORD) {
        if (TypedLetter() == L'R')
          AskReference();
        else
          TakeBack(line);
      } else {
        return;
      }
    }
  }

 private:
  // Straight through the ends of the dimension line.
  ZYGeCurveSegment DimensionLine() const {
    const auto points = dimension_.GetPolySegOnDimLine();
    return points.IsEmpty() ? ZYGeCurveSegment() : ZYGeCurveSegment(*points.First(), *points.Last(), 0, 1);
  }

  const wchar_t* Prompt() const {
    if (interval_)
      return added_.empty() ? L"\n点取待增补的标注点的位置<退出>:"
                            : L"\n点取待增补的标注点的位置或[撤消(U)]<退出>:";
    return added_.empty() ? L"\n点取待增补的标注点的位置或 [参考点(R)]<退出>:"
                          : L"\n点取待增补的标注点的位置或 [参考点(R)/撤消上一标注点(U)]<退出>:";
  }

  void Take(TADSGePoint3d point, const ZYGeCurveSegment& line) {
    if (interval_) {
      interval_->ProjectToMe(point, point);
      if (!IsBetweenEnds(point, *interval_)) {
        acutPrintf(L"\n请点取区域内部!");
        return;
      }
    }
    base_ = point;
    if (!AddPointToDim(added_, dimension_, point)) acutPrintf(L"\n点取位置不合适!");
    line.ProjectToMe(base_, base_);
  }

  void AskReference() {
    TADSGePoint3d reference;
    if (acedGetPoint(nullptr, L"\n参考点:", reference) == RTNORM) base_ = UcsToWcs(reference);
  }

  void TakeBack(const ZYGeCurveSegment& line) {
    if (added_.empty()) return;
    UndoLastDimPoint(added_, dimension_);
    base_ = added_.empty() ? start_ : added_.back().point;
    if (interval_) line.ProjectToMe(base_, base_);
  }

  TDbDimension2& dimension_;
  std::optional<ZYGeCurveSegment> interval_;
  TADSGePoint3d start_, base_;  // of the rubber band: at first, and now
  PointStack added_;
};

// Where the user clicked, as the screen tells it.
TADSGePoint3d PointUnderCursor() {
  POINT pixel;
  if (!GetCursorPos(&pixel)) return {};
  DrawingView()->ScreenToClient(&pixel);
  TADSGePoint3d point;
  acedCoordFromPixelToWorld(GetSysVarInt(L"CVPORT", 0), pixel, point);
  return point;
}

const TADSGePoint3d& NearestVertex(const ZYGePoly2D& points, const TADSGePoint3d& point) {
  const TADSGePoint3d* nearest = points.First();
  for (const auto& vertex : points)
    if (vertex.Distance2d(point) < nearest->Distance2d(point)) nearest = &vertex;
  return *nearest;
}

}  // namespace

int EditDimension2(AcDbObjectId id) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForRead);
  if (!dimension) return RTNORM;
  const auto cursor = PointUnderCursor();
  const auto points = dimension->GetPolySegOnDimLine();
  if (points.IsEmpty()) return RTERROR;
  const bool fromEnd = cursor.Distance2d(*points.First()) > cursor.Distance2d(*points.Last());
  PointLoop(*dimension, fromEnd ? *points.Last() : *points.First()).Run();
  return RTNORM;
}

void TBreakDim() {
  const wchar_t* const prompt = L"\n请选择尺寸标注<退出>: ";
  const TRBList filter(RTDXF0, L"DIMENSION,VEK_DIMENSION2");
  const bool chosenBefore = DocGetPickFirst().Length() == 1;
  TEntitySet picked, converted;
  TADSGePoint3d point;
  const int result =
      chosenBefore ? SelectEntity(prompt, picked, filter) : SelectEntity(prompt, picked, point, filter);
  if (result != RTNORM || IsLocked(picked) || !TakeDimension(picked, converted)) return;
  const ObjectGuard<TDbDimension2> dimension(converted, AcDb::kForRead);
  if (!dimension) return;
  const auto points = dimension->GetPolySegOnDimLine();
  if (points.IsEmpty()) return;
  if (chosenBefore) return PointLoop(*dimension, *points.First()).Run();
  point = UcsToWcs(point);
  // Without a text under the pick the nearest point of the line serves.
  const int interval = dimension->HitTestOnText(point);
  const auto* const start = points.At(interval);
  PointLoop(*dimension, start ? *start : NearestVertex(points, point)).Run();
}

void TDimDivide() {
  std::optional<AcAxDocLock> lock;
  if (acDocManager->isApplicationContext()) lock.emplace();
  TEntitySet picked;
  TADSGePoint3d point;
  if (SelectEntity(L"\n选择待拆分的尺寸区间<退出>: ", picked, point, TRBList(RTDXF0, L"VEK_DIMENSION2")) !=
          RTNORM ||
      IsLocked(picked))
    return;
  const ObjectGuard<TDbDimension2> dimension(picked, AcDb::kForRead);
  if (!dimension) return;
  if (dimension->IsBind()) {
    acutPrintf(L"\n此尺寸标注绑定在其他对象上, 因此不能编辑!");
    return;
  }
  point = UcsToWcs(point);
  const int index = IntervalAt(*dimension, point);
  // On an arc the interval is one too: across its chord the user's point would give another angle.
  if (index < 0) return;
  const auto interval = dimension->IntervalCurve(index);
  const auto mark = IntervalMark(*dimension, interval);
  PointLoop(*dimension, interval.StartPoint(), interval).Run();
}
