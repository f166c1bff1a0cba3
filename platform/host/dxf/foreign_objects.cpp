// Objects of other programs.
#include "platform/host/dxf/foreign_objects.h"

#include <algorithm>
#include <map>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/foreign_pictures.h"
#include "platform/host/finding/hit_tests.h"

// Draws, moves, copies and counts entities through the raw groups kept from their file. The name
// and the groups go to DrawForeign for a picture and to TransformForeign for a change of place.
// The hatch and the polyline hold their shape twice, in the groups and in their base class, so
// each transform changes the groups first and the base only if that succeeded.
VEK_CLASS_BODY(ForeignEntity, AcDbEntity, nullptr)
VEK_ABSTRACT_CLASS_BODY(ForeignAnnotation, AcDbEntity)
VEK_CLASS_BODY(ForeignCurve, AcDbCurve, nullptr)
VEK_CLASS_BODY(ForeignHatch, AcDbHatch, nullptr)
VEK_CLASS_BODY(ForeignPolyline, AcDb2dPolyline, nullptr)
VEK_CLASS_BODY(ForeignObject, AcDbObject, nullptr)

void ForeignData::FileData(AcDbDwgFiler& filer) {
  filer.Field("name", 0, name_);
  FileGroups(filer, groups_);
}

// A name that DrawForeign does not know yields no paths; the picture stays empty and UndrawnKinds
// can count the entity.
void ForeignData::DrawGroups(AcGiWorldDraw& draw) const {
  for (DrawnPath& path : DrawForeign(ToUtf8(name_.Std()), groups_)) draw.geometry().Draw(std::move(path));
}

Acad::ErrorStatus ForeignData::TransformGroups(const AcGeMatrix3d& m) {
  return TransformForeign(ToUtf8(name_.Std()), groups_, m);
}

// std::get throws for any shape that is not a path, so this relies on DrawGroups drawing nothing
// but paths.
std::vector<PlanCurve> ForeignCurve::Curves() const {
  std::vector<PlanCurve> curves;
  for (const DrawnShape& drawn : GetPicture().shapes)
    for (const PlanCurve& curve : CurvesOf(std::get<DrawnPath>(drawn.shape))) curves.push_back(curve);
  return curves;
}

// The first path decides; a curve without a picture counts as open.
bool ForeignCurve::isClosed() const {
  const auto& shapes = GetPicture().shapes;
  return !shapes.empty() && std::get<DrawnPath>(shapes[0].shape).closed;
}

bool ForeignHatch::subWorldDraw(AcGiWorldDraw* draw) const {
  constexpr int kRunsOver = 450, kPlaceOfColour = 463, kColour = 421;
  // The predicate remembers that it has passed a 463, so a 421 that stands earlier does not match:
  // of 421, 463, 421 it finds the last.
  const auto isColour = [isPlaced = false](const FileGroup& group) mutable {
    isPlaced |= group.group == kPlaceOfColour;
    return isPlaced && group.group == kColour;
  };
  const auto first = std::find_if(Groups().begin(), Groups().end(), isColour);
  long long colour = 0;
  if (IntegerOf(Groups(), kRunsOver) != 0 && first != Groups().end() && ReadInteger(first->value, colour))
    draw->subEntityTraits().setColor(0x1000000 + static_cast<int>(colour & 0xFFFFFF));
  return AcDbHatch::subWorldDraw(draw);
}

// A copy stops following the objects that its outline was taken from.
AcRxObject* ForeignHatch::clone() const {
  auto* const copy = static_cast<ForeignHatch*>(AcDbHatch::clone());
  auto& groups = copy->groups_;
  enum { Follows = 71, Sources = 97, Source = 330 };
  const auto follows =
      std::find_if(groups.begin(), groups.end(), [](const auto& group) { return group.group == Follows; });
  if (follows != groups.end()) follows->value = "0";
  // Counts must become zero before the handles go, since a count is recognised by the 330 right
  // behind it: 97 2, 330 A, 330 B ends as 97 0. Other uses of 97 stay as they are.
  for (size_t i = 1; i < groups.size(); i++)
    if (groups[i].group == Source && groups[i - 1].group == Sources) groups[i - 1].value = "0";
  std::erase_if(groups, [](const auto& group) { return group.group == Source; });
  return copy;
}

Acad::ErrorStatus ForeignHatch::subTransformBy(const AcGeMatrix3d& m) {
  const Acad::ErrorStatus status = TransformGroups(m);
  return status == Acad::eOk ? AcDbHatch::subTransformBy(m) : status;
}

Acad::ErrorStatus ForeignPolyline::subTransformBy(const AcGeMatrix3d& m) {
  const Acad::ErrorStatus status = TransformForeign("2DPOLYLINE", groups_, m);
  return status == Acad::eOk ? AcDb2dPolyline::subTransformBy(m) : status;
}

// A line without a start point adds no grip, and that is no error.
Acad::ErrorStatus ForeignPolyline::subGetGripPoints(AcGePoint3dArray& points) const {
  AcGePoint3d start;
  if (getPointAt(0, start) == Acad::eOk) points.push_back(start);
  return Acad::eOk;
}
Acad::ErrorStatus ForeignPolyline::subMoveGripPointsAt(const AcArray<int>& indices,
                                                       const AcGeVector3d& offset) {
  return indices.isEmpty() ? Acad::eOk : subTransformBy(AcGeMatrix3d::translation(offset));
}

CString UndrawnKinds(AcDbDatabase& drawing) {
  std::map<std::wstring, int> kinds;
  AcDbBlockTable* blocks = nullptr;
  drawing.getSymbolTable(blocks, AcDb::kForRead);
  if (!blocks) return {};
  // This walks block definitions, not insertions: an entity in a block counts once however often
  // the block is inserted.
  for (const AcDbObjectId block : blocks->RecordIds())
    for (const AcDbObjectId id : static_cast<const AcDbBlockTableRecord*>(LiveObject(block))->EntityIds())
      if (const auto* const entity = AcDbEntity::cast(LiveObject(id));
          entity && ForeignData::Of(*entity) && entity->GetPicture().shapes.empty())
        kinds[entity->DxfName()]++;
  blocks->close();
  CString text;
  for (const auto& [kind, count] : kinds)
    text += (text.IsEmpty() ? L"" : L", ") + CString(kind) + L" " + std::to_wstring(count).c_str();
  return text;
}
