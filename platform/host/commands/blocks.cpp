// Commands that define and place blocks.
#include <algorithm>
#include <numbers>

#include "platform/host/commands/host_commands.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/refused_changes.h"
#include "platform/host/dxf/references.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/selection.h"
#include "platform/windows/files/paths.h"

// Asks the user for what a block command needs and carries it out on the current drawing.
// DefineBlock moves chosen entities into a new block, ClipReference gives a placed one a boundary,
// and InsertBlock and AttachDrawing both end in PlaceReference, which puts a reference into the
// current space and asks for its attributes. AttachDrawing uses the drawing's own reference to the
// file if there is one and otherwise has AddReference make it. New objects stay in a unique_ptr
// until their new owner accepts them, so an early return deletes what was refused.
void DefineBlock() {
  CString name;
  AcGePoint3d base;
  EntityIds chosen;
  if (!AskName(L"\n块名:", name)) return;
  if (!CurrentDrawing().FindBlock(name).isNull()) {
    Complain(L"块 %s 已存在。", name);
    return;
  }
  if (!AskPoint(L"\n基点:", base)) return;
  if (AskEntities({}, chosen) != RTNORM) return;

  AcDbBlockTable* table = nullptr;
  if (CurrentDrawing().getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return;
  auto block = std::make_unique<AcDbBlockTableRecord>();
  if (block->setName(name) != Acad::eOk || table->add(block.get()) != Acad::eOk) {
    table->close();
    Complain(L"块名 %s 无效。", name);
    return;
  }
  table->close();
  // The table owns the record now, but it stays open for writing, which the appends below need.
  auto* const added = block.release();
  const auto* const space = AcDbBlockTableRecord::cast(LiveObject(CurrentDrawing().CurrentSpaceId()));
  // Puts the ids into a fixed order and then into the drawing order of the space, so the order of
  // picking does not decide what covers what.
  std::sort(chosen.begin(), chosen.end());
  space->SortForDrawing(chosen);
  // The block has the axes of the user's system, as the references to it will have.
  const auto toBlock = UcsToWorld().inverse();
  // The base point stays in the user's system, as it was typed, because the copies are brought
  // into that system too.
  added->setOrigin(base);
  int left = 0;
  for (const auto id : chosen) {
    // Refused on locked layers. Views show the plan on sheets only.
    ObjectGuard<AcDbEntity> source(id, AcDb::kForWrite);
    std::unique_ptr<AcDbEntity> copy(
        source && !AcDbViewport::cast(source.Get()) ? AcDbEntity::cast(source->clone()) : nullptr);
    // What cannot be copied refuses to be moved.
    if (!copy || copy->transformBy(toBlock) != Acad::eOk ||
        added->appendAcDbEntity(copy.get()) != Acad::eOk) {
      // The copy is deleted with its unique_ptr and the source stays in the drawing; only a source
      // whose copy went in is erased.
      left++;
      continue;
    }
    copy.release()->close();
    source->erase();
  }
  added->close();
  TakeRefusedChanges();
  if (left > 0) acutPrintf(L"\n%d 个对象不能放入块。", left);
}

// Gives the reference an attribute for each definition in its block, with the texts that the user types.
static void AddAttributes(AcDbBlockReference& reference) {
  const auto* block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
  for (const auto id : block->EntityIds()) {
    const auto* definition = AcDbAttributeDefinition::cast(LiveObject(id));
    // A constant attribute has the same text in every reference, so it is shown from the
    // definition and needs no copy here.
    if (!definition || definition->isConstant()) continue;
    CString value = definition->textString();
    const CString prompt = *definition->prompt() ? definition->prompt() : definition->tag();
    // When the user breaks off, the remaining definitions get no attribute, while those already
    // appended stay.
    if (!AskText(L"\n" + prompt + L"<" + value + L">:", value, true)) return;
    auto attribute = std::make_unique<AcDbAttribute>();
    attribute->setAttributeFromBlock(definition, reference.blockTransform());
    attribute->setTextString(value);
    if (reference.appendAttribute(attribute.get()) == Acad::eOk) attribute.release()->close();
  }
}

static void PlaceReference(AcDbObjectId block, double scale = 1) {
  AcGePoint3d point;
  double rotation = 0;
  if (!AskPoint(L"\n插入点:", point)) return;
  // The 2 forbids zero, and only for the next prompt. Enter is not RTCAN, so it keeps the scale
  // that the prompt offers.
  acedInitGet(2, nullptr);
  if (acedGetReal(Formatted(L"\n比例<%g>:", scale), &scale) == RTCAN) return;
  if (acedGetAngle(&point.x, L"\n旋转角度<0>:", &rotation) == RTCAN) return;
  auto reference = std::make_unique<AcDbBlockReference>(ToWorld(point), block);
  reference->setScaleFactors({scale, scale, scale});
  // The angle is asked in the user's system: 30 degrees typed where that is turned by 45 make 75
  // in the world.
  reference->setRotation(rotation + UcsAngle());

  ObjectGuard<AcDbBlockTableRecord> space(CurrentDrawing().CurrentSpaceId(), AcDb::kForWrite);
  if (!space || space->appendAcDbEntity(reference.get()) != Acad::eOk) return;
  auto* const added = reference.release();
  // Attributes are added once the reference is in the drawing and still open, so it stays placed
  // even if the questions are broken off.
  AddAttributes(*added);
  added->close();
}

void InsertBlock() {
  CString name;
  if (!AskName(L"\n块名:", name)) return;
  const auto block = CurrentDrawing().FindBlock(name);
  if (block.isNull() || block.IsFromReference()) return Complain(L"没有块 %s。", name);
  PlaceReference(block);
}

void ClipReference() {
  EntityPick pick;
  std::vector<AcGePoint3d> corners(1);
  if (AskEntity(L"\n选择要裁剪的块:", nullptr, pick) != RTNORM) return;
  if (!AcDbBlockReference::cast(LiveObject(pick.entity))) return Complain(L"只能裁剪块。");
  if (!AskPoint(L"\n边界的第一点:", corners[0])) return;
  int code;
  // Each prompt starts from the last corner. Any code but RTNORM ends the loop; a cancel then
  // drops the command, and Enter closes the boundary.
  for (AcGePoint3d next;
       (code = acedGetPoint(&corners.back().x, L"\n下一点, 两点为矩形的对角<结束>:", &next.x)) == RTNORM;)
    corners.push_back(next);
  if (code == RTCAN) return;
  // Two points are a diagonal: (0,0) and (4,3) become (0,0), (4,0), (4,3), (0,3). This comes
  // before the change to world coordinates, so the sides follow the user's axes.
  if (corners.size() == 2)
    corners = {corners[0], {corners[1].x, corners[0].y}, corners[1], {corners[0].x, corners[1].y}};
  AcGePoint2dArray boundary;
  for (auto& corner : corners) {
    corner = ToWorld(corner);
    boundary.push_back({corner.x, corner.y});
  }
  // A boundary without area, such as a single point, is refused before the reference is opened for
  // writing.
  if (SignedArea(OutlineOf(corners)) == 0) return Complain(L"边界没有围成区域。");
  const ObjectGuard<AcDbBlockReference> reference(pick.entity, AcDb::kForWrite);
  if (!reference) return;
  reference->Clip(boundary);
}

static bool ShowsFile(const AcDbBlockTableRecord& block, const CString& file) {
  const CString shown = ShownFile(block);
  return !shown.IsEmpty() && IsSameFile(shown, file);
}

// The drawing's own reference to a file; null: it has none.
static AcDbObjectId ReferenceTo(const CString& file) {
  AcDbBlockTable* blocks = nullptr;
  AcDbObjectId found;
  if (CurrentDrawing().getSymbolTable(blocks, AcDb::kForRead) != Acad::eOk) return found;
  // The search runs to the end, so the last of several matching blocks is taken; those that came
  // with another reference do not count.
  for (const auto id : blocks->RecordIds())
    if (const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
        block && !id.IsFromReference() && ShowsFile(*block, file))
      found = id;
  blocks->close();
  return found;
}

// A name for a new reference, like that of its file. One that came with another reference gives way when it
// shows the same.
static CString NameForReference(const CString& file) {
  CString name = file.Mid(file.ReverseFind(L'\\') + 1);
  // "C:\plans\ground.dxf" gives "ground". A dot at the very start is no extension, since cutting
  // there would leave an empty name.
  if (const int dot = name.ReverseFind(L'.'); dot > 0) name = name.Left(dot);
  const auto known = CurrentDrawing().FindBlock(name);
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(known));
  // Must come before the search for a free name, or the new reference would get a number although
  // its name can be had.
  if (block && known.IsFromReference() && ShowsFile(*block, file)) ReleaseName(known);
  CString free = name;
  for (int number = 2; !CurrentDrawing().FindBlock(free).isNull(); number++)
    free.Format(L"%s_%d", name, number);
  return free;
}

// Null: it shows nothing, and the user knows why.
static AcDbObjectId AddReference(const CString& file, bool isOverlay) {
  const CString path = acDocManager->curDocument()->Path(), name = NameForReference(file);
  // Loading before the new record exists counts the faults that are there already. The second load
  // lists them again, so that many are dropped from its front: with 2 before and 3 after, only the
  // third is printed. The min covers a list that has become shorter.
  const size_t others = LoadReferences(CurrentDrawing(), path).size();  // still missing
  AcDbBlockTable* table = nullptr;
  if (CurrentDrawing().getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return {};
  auto block = std::make_unique<AcDbBlockTableRecord>();
  block->setPathName(PathFrom(path, file));
  block->SetOverlay(isOverlay);
  const bool isAdded = block->setName(name) == Acad::eOk && table->add(block.get()) == Acad::eOk;
  table->close();
  if (!isAdded) return Complain(L"块名 %s 无效。", name), AcDbObjectId();
  auto* const added = block.release();
  added->close();
  auto faults = LoadReferences(CurrentDrawing(), path);
  faults.erase(faults.begin(), faults.begin() + std::min(others, faults.size()));
  for (const auto& fault : faults) acutPrintf(L"\n%s", fault.GetString());
  // An empty block without a new fault is kept, since the file may have nothing in it. Only one
  // that is empty and has a fault is erased again.
  if (!added->EntityIds().empty() || faults.empty()) return added->objectId();
  const ObjectGuard<AcDbBlockTableRecord> empty(added->objectId(), AcDb::kForWrite);
  empty->erase();
  return Complain(L"%s 没有附着。", name), AcDbObjectId();
}

void AttachDrawing() {
  CString file;
  if (!AskText(L"\n参照的图形文件:", file, true) || file.IsEmpty()) return;
  file = FullPath(acDocManager->WholePath(file));
  if (IsSameFile(file, acDocManager->curDocument()->Path())) return Complain(L"图形不能参照自己。");
  wchar_t kind[16] = L"";
  acedInitGet(0, L"Attach Overlay");
  if (acedGetKword(L"\n参照类型 [附着(A)/覆盖(O)]<附着>:", kind, std::size(kind)) == RTCAN) return;
  // A reference found here keeps the type it has; the user's answer counts only for a new one.
  auto reference = ReferenceTo(file);
  if (reference.isNull()) reference = AddReference(file, *kind == L'O');
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference));
  if (!block) return;
  // The factor from the units is only the default that PlaceReference offers, and outside model
  // space that default is 1.
  const bool isInPlan = CurrentDrawing().CurrentSpaceId() == CurrentDrawing().ModelSpaceId();
  PlaceReference(reference, isInPlan ? ScaleFromUnits(*block) : 1);
}
