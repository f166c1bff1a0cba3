// Commands that change what is there.
#include <algorithm>
#include <iterator>

#include "platform/host/commands/host_commands.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/refused_changes.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/drawn_pieces.h"
#include "platform/host/entities/texts.h"
#include "platform/host/finding/selection.h"

// Erases, copies, moves, turns, explodes and justifies chosen entities, and steps back and forth
// through such changes. Each command on entities first gets its selection here, and a refused
// selection or prompt ends it before anything is changed. Entities that can't be opened for
// writing are left as they are; erasing and exploding tell how many.
static bool Choose(EntityIds& chosen) {
  return AskEntities({}, chosen) == RTNORM;
}

// Works through the ids one by one, so a refused entity doesn't keep the others from being erased.
static void Erase(const EntityIds& entities, bool withParts) {
  int locked = 0;
  for (const auto id : entities) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    if (!entity) {
      // Opening also fails for an object that is already gone. Only those still there count as
      // refused.
      locked += LiveObject(id) != nullptr;
      continue;
    }
    // Must come before the entity itself is erased, as it is the entity that names its parts.
    // EXPLODE passes false and leaves them alone.
    if (withParts)
      for (const auto part : entity->ErasedWith()) CurrentDrawing().EraseOwned(part, true);
    entity->erase();
  }
  TakeRefusedChanges();
  if (locked > 0) acutPrintf(L"\n%d 个对象不能删除。", locked);
}

void EraseEntities() {
  EntityIds chosen;
  if (Choose(chosen)) Erase(chosen, true);
}

void CopyEntities() {
  EntityIds chosen;
  AcGePoint3d base;
  if (!Choose(chosen) || !AskPoint(L"\n基点:", base)) return;
  DragCopies(chosen, base, L"\n第二点:");
}

void MoveEntities() {
  EntityIds chosen;
  AcGePoint3d base;
  if (!Choose(chosen) || !AskPoint(L"\n基点:", base)) return;
  DragEntities(chosen, base, L"\n第二点:");
}

void RotateEntities() {
  EntityIds chosen;
  AcGePoint3d base;
  double angle;
  if (!Choose(chosen) || !AskPoint(L"\n基点:", base)) return;
  // The angle comes in radians, as setToRotation expects it.
  if (acedGetAngle(&base.x, L"\n旋转角度:", &angle) != RTNORM) return;
  AcGeMatrix3d turn;
  // The axis runs through the base in world coordinates; without the conversion a moved UCS would
  // turn the entities about another place.
  turn.setToRotation(angle, AcGeVector3d::kZAxis, ToWorld(base));
  TransformEntities(chosen, turn);
}

// Its pieces would refer to blocks that only the other drawing has.
static bool ShowsOtherDrawing(const AcDbEntity& entity) {
  // What is no reference gives null here and then false, so it may be taken apart.
  const auto* const reference = AcDbBlockReference::cast(&entity);
  const auto* const block =
      reference ? AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord())) : nullptr;
  return block && block->isFromExternalReference();
}

// Pieces take the place of what consists of them. All are made first: walls change when others leave.
void ExplodeEntities() {
  EntityIds chosen;
  if (!Choose(chosen)) return;
  std::vector<std::unique_ptr<AcDbEntity>> pieces;
  // The test also does the work: it is applied once to each id and adds the pieces as it goes.
  // Afterwards the exploded ids stand before firstSimple and the others behind it, both in their
  // former order. With five chosen and two simple, the first three are erased below.
  const auto firstSimple = std::stable_partition(chosen.begin(), chosen.end(), [&](AcDbObjectId id) {
    // Writing is refused on locked layers, where the whole would stay beside its pieces.
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    // The order matters: TakeApart may add pieces only once it is certain that the whole can be
    // erased and belongs to this drawing.
    return entity && !ShowsOtherDrawing(*entity) && TakeApart(*entity, pieces);
  });
  if (const auto simple = chosen.end() - firstSimple; simple > 0)
    acutPrintf(L"\n%d 个对象不能分解。", static_cast<int>(simple));
  for (auto& piece : pieces) Add(std::move(piece));
  Erase({chosen.begin(), firstSimple}, false);
}

// Glyphs stay where they are.
void JustifyText() {
  // The place in this list is the number handed to the text, so TL is 6. Reordering the names
  // would change what the keywords do.
  static const wchar_t* const names[] = {L"L",  L"C",  L"R",  L"A",  L"M",  L"F",  L"TL", L"TC",
                                         L"TR", L"ML", L"MC", L"MR", L"BL", L"BC", L"BR"};
  EntityIds chosen;
  if (!Choose(chosen)) return;
  acedInitGet(0, L"L C R A M F TL TC TR ML MC MR BL BC BR");
  wchar_t keyword[8];
  if (acedGetKword(L"\n对正方式 [L/C/R/A/M/F/TL/TC/TR/ML/MC/MR/BL/BC/BR]:", keyword, std::size(keyword)) !=
      RTNORM)
    return;
  const auto* const name = std::find_if(std::begin(names), std::end(names),
                                        [&](const wchar_t* name) { return CString(name) == keyword; });
  // Entities other than texts, and texts that can't be written, are skipped without a message.
  for (const auto id : chosen)
    if (ObjectGuard<AcDbText> text(id, AcDb::kForWrite); text)
      text->SetJustificationInPlace(static_cast<int>(name - std::begin(names)));
}

void Undo() {
  // Read before undoing, since afterwards the latest step is an earlier one. Redo reads it after
  // its work for the same reason.
  const CString command = CurrentDrawing().LatestStep();
  if (!CurrentDrawing().undoBack()) return Complain(L"没有可放弃的操作。");
  if (!command.IsEmpty()) acutPrintf(L"\n已放弃: %s", command.GetString());
}

void Redo() {
  if (!CurrentDrawing().redo()) return Complain(L"没有可重做的操作。");
  const CString command = CurrentDrawing().LatestStep();
  if (!command.IsEmpty()) acutPrintf(L"\n已重做: %s", command.GetString());
}
