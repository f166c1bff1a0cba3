// Drags of entities that exist: what moves under the pointer are pictures, the drawing changes at the end.
#include <algorithm>
#include <unordered_set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/refused_changes.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

namespace {
// Lets the user drag existing entities under the pointer and changes the drawing only once a point
// is accepted. Two questions, built on PointQuestion, supply the picture: one moves it by the way
// from a base point, the other by a matrix from a callback. DragEntities then transforms the
// entities themselves and DragCopies appends moved clones, while acedDragGen changes nothing and
// only returns the point. Entities that could not be moved are counted and reported in one
// message.
class EntityDrag : public PointQuestion {
 public:
  // New entities pass no base point to the question, but from_ keeps it all the same, because Move
  // measures from it.
  EntityDrag(const EntityIds& entities, const AcGePoint3d& from, bool areNew, const wchar_t* prompt,
             const PromptOptions& options)
      : PointQuestion(prompt, options, areNew ? nullptr : &from),
        entities_(std::make_shared<EntityIds>(entities)),
        from_(from) {}
  AcGeMatrix3d Move(const AcGePoint3d& to) const {
    // Both points are in the user's system, so each is converted before subtracting. With the
    // user's x axis along world y, a drag from 0,0 to 10,0 moves by 0,10.
    return AcGeMatrix3d::translation(ToWorld(to) - ToWorld(from_));
  }

 protected:
  void Preview(FoundPoint& found) override {
    found.guide.dragged = entities_;
    found.guide.move = Move(found.ucs);
  }

 private:
  // Shared with the guide: each preview hands over a pointer instead of copying the list, and the
  // list lives as long as a guide holds it.
  std::shared_ptr<const EntityIds> entities_;
  AcGePoint3d from_;
};

class GeneralDrag : public PointQuestion {
 public:
  GeneralDrag(const EntityIds& entities, const wchar_t* prompt, DragTransform transform)
      : PointQuestion(prompt, TakePromptOptions(), nullptr),
        entities_(std::make_shared<EntityIds>(entities)),
        transform_(transform) {}

 protected:
  // Enter and free text end this drag with one code; the caller reads the text.
  bool TakeEnter() override {
    // Emptied so that a caller who gets RTSTR after Enter reads no text left from an earlier
    // input.
    SetLastInput(L"");
    return Done(options_.anyText ? RTSTR : RTNONE);
  }
  bool TakeText(const CString& text) override {
    if (!options_.anyText) return PointQuestion::TakeText(text);
    SetLastInput(text);
    return Done(RTSTR);
  }
  void Preview(FoundPoint& found) override {
    ads_matrix matrix = {};
    // Starts as identity, so the callback needs to set only the entries it changes.
    for (int i = 0; i < 4; i++) matrix[i][i] = 1;
    AcGePoint3d at = found.ucs;
    // The callback gets a copy of the point and cannot shift the found one. With another answer
    // than RTNORM the guide gets no entities from here.
    if (transform_(&at.x, matrix) != RTNORM) return;
    for (int row = 0; row < 4; row++) std::copy_n(matrix[row], 4, found.guide.move.entry[row]);
    found.guide.dragged = entities_;
  }

 private:
  std::shared_ptr<const EntityIds> entities_;
  DragTransform transform_;
};
}  // namespace

static int Drag(const EntityIds& entities, const AcGePoint3d& from, bool areNew, const wchar_t* prompt,
                const wchar_t* keywords, AcGeMatrix3d& move) {
  PromptOptions options = TakePromptOptions();
  // Keywords given by the caller replace those of the options taken; without them the options stay
  // as they are.
  if (keywords && *keywords) options.keywords = KeywordList(keywords);
  EntityDrag drag(entities, from, areNew, prompt, options);
  const int code = TheEditor().Ask(drag);
  // Only an accepted point sets move, so callers must look at the code before they use it.
  if (code == RTNORM) move = drag.Move(drag.point);
  return code;
}

static void TellLeft(int count) {
  TakeRefusedChanges();
  if (count > 0) acutPrintf(L"\n%d 个对象不能移动。", count);
}

void TransformEntities(const EntityIds& entities, const AcGeMatrix3d& m) {
  std::unordered_set<AcDbObjectId> left;
  EntityIds parts;  // go with the others, whatever layer they are on
  for (const auto id : entities) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);  // refused on locked layers
    if (entity)
      for (const auto part : entity->ErasedWith()) parts.push_back(part);
    // An entity counts as left if its transformation fails, or if it could not be opened though it
    // still exists; erased ones are passed over.
    if (entity ? entity->transformBy(m) != Acad::eOk : LiveObject(id) != nullptr) left.insert(id);
  }
  // Done after the loop, since a part may stand before its owner in the selection. If an owner and
  // its two parts on a locked layer are selected, left holds the two parts until here and then
  // nothing.
  for (const auto part : parts) left.erase(part);
  TellLeft(static_cast<int>(left.size()));
}

int DragEntities(const EntityIds& entities, const AcGePoint3d& from, const wchar_t* prompt,
                 const wchar_t* keywords, bool areNew) {
  AcGeMatrix3d move;
  const int code = Drag(entities, from, areNew, prompt, keywords, move);
  if (code == RTNORM) TransformEntities(entities, move);
  return code;
}

int DragCopies(const EntityIds& entities, const AcGePoint3d& base, const wchar_t* prompt) {
  AcGeMatrix3d move;
  const int code = Drag(entities, base, false, prompt, nullptr, move);
  if (code != RTNORM) return code;
  int left = 0;
  for (const auto id : entities) {
    const auto* source = AcDbEntity::cast(LiveObject(id));
    if (!source) continue;
    std::unique_ptr<AcDbEntity> copy(AcDbEntity::cast(source->clone()));
    // The copy goes into the block of its source, which need not be the current space.
    ObjectGuard<AcDbBlockTableRecord> space(source->ownerId(), AcDb::kForWrite);
    if (!copy || !space || copy->transformBy(move) != Acad::eOk) {
      left++;
      continue;
    }
    // Once appended, the copy belongs to the drawing: the pointer is released and the entity
    // closed. Until then the unique_ptr frees it on every way out.
    if (space->appendAcDbEntity(copy.get()) == Acad::eOk) copy.release()->close();
  }
  TellLeft(left);
  return code;
}

int acedDragGen(const ads_name set, const wchar_t* prompt, int, DragTransform transform, ads_point out) {
  const auto* entities = SetOf(set);
  if (!entities || !transform) return RTERROR;
  // The callback's matrix serves the picture alone; the caller has to transform the entities with
  // the returned point. On any other code out stays untouched.
  GeneralDrag drag(*entities, prompt, transform);
  const int code = TheEditor().Ask(drag);
  if (code == RTNORM) std::copy_n(&drag.point.x, 3, out);
  return code;
}
