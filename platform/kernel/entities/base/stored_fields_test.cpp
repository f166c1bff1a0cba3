// Every field of these entities goes through clone, undo, save and open.
#include <gmock/gmock.h>

#include <filesystem>

#include "platform/host/drawing/database.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/dormer.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair_kinds.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/commands/named_fields.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/options.h"

namespace {

// Finds entity fields that get lost on the way. MakeAll builds entities with their optional parts
// filled in, Disturb shifts their numbers away from the defaults, and FieldsOf turns the result
// into lines of name and value. The test compares these lines after a clone, after an undone
// rotation and after saving and reading the file. Only what NamedFields lists is compared, so a
// new field has to appear there to be covered.
std::vector<std::string> FieldsOf(AcDbObject& object) {
  std::vector<std::string> lines;
  for (const auto& item : NamedFields(object).Items())
    lines.push_back(ToUtf8((item.name + L"=" + NamedFields::ToText(item)).Std()));
  return lines;
}

// Gives every plain number of an object a value of its own, so that a field that is left out shows.
void Disturb(AcDbObject& object) {
  NamedFields fields(object);
  double next = 1.25;
  // The loop runs over a copy, because Set is called on the same fields meanwhile.
  for (const auto& item : std::vector(fields.Items())) {
    if (!std::holds_alternative<double>(item.value) || item.name == L"linetypeScale") continue;
    // The step grows with each number: the first gains 1.375/64, about 0.0215, the next 1.5/64,
    // about 0.0234. So two fields that started equal differ afterwards, and a mix-up between them
    // shows. 17 digits are enough to bring back a double exactly from its text.
    const CString text = Formatted(L"%.17g", std::get<double>(item.value) + (next += 0.125) / 64);
    fields.Set(item.name, text);
  }
  fields.PutBack(object);
}

// A closed path with one bulge, so that both the closed flag and the bulge differ from zero and
// would be missed if they were not filed.
ZYGePoly2D Corner() {
  ZYGePoly2D path(1);
  path.AppendNode({0, 0}), path.AppendNode({900, 0}, 0.5), path.AppendNode({900, 700});
  return path;
}

std::vector<std::unique_ptr<AcDbEntity>> MakeAll() {
  std::vector<std::unique_ptr<AcDbEntity>> all;
  auto dimension = std::make_unique<TDbDimension2>();
  for (const double length : {1000, 2000, 700}) dimension->AppendSegment(length);
  dimension->SetTextContent(1, L"二 = 2");
  dimension->SetTextPos(2, {50, 60});
  AcGePoint3dArray grips;
  dimension->getGripPoints(grips);
  AcArray<int> grip;
  grip.append(4);
  dimension->moveGripPointsAt(grip, {0, -300, 0});
  all.push_back(std::move(dimension));
  auto radius = std::make_unique<TDbRadiusDim>();
  radius->SetDimEndPoint({800, 0});
  radius->SetText(L"R");
  radius->SetTextPos({5, 6});
  all.push_back(std::move(radius));
  auto labels = std::make_unique<TDbAxisLabelSet>();
  labels->AddAxis({{0, 0}, {0, 5000}, 0, 1}, 0, L"A-1", kKeepOthers);
  labels->AddAxis({{300, 0}, {300, 5000}, 0, 1}, TDbAxisLabelSet::kNoLabelAtStart, nullptr, kKeepOthers);
  labels->m_wOrient = 0x10;
  // The array still has its single entry, which now names grip 1 instead of 4.
  grip[0] = 1;
  labels->moveGripPointsAt(grip, {1, 0, 0});
  all.push_back(std::move(labels));
  auto wall = std::make_unique<TDbWall>();
  wall->EditWallData().SetBaseLine({{0, 9000}, {4000, 9000}, 0.8, 0});
  all.push_back(std::move(wall));
  auto other = std::make_unique<TDbCurtainWall>();
  other->EditWallData().SetBaseLine({{0, 9000}, {0, 12000}, 0, 0});
  all.push_back(std::move(other));
  auto opening = std::make_unique<TDbOpening>();
  // This lies halfway along the curtain wall, which runs from 9000 to 12000 in y. The column below
  // stands at 0,9000, where both walls begin.
  opening->EditOpeningData().insertion = {0, 10500};
  // The bay window is optional; without emplace it would be absent and its fields would go
  // untested.
  opening->EditOpeningData().bayWindow.emplace().m_nKind = 4;
  opening->SetSpecialtyValue(L"holeType", 1);
  all.push_back(std::move(opening));
  auto column = std::make_unique<TDbColumn>();
  column->EditColumnData().location = {0, 9000};
  column->EditColumnData().freeOutline = Corner();
  all.push_back(std::move(column));
  auto slab = std::make_unique<TDbSlab>();
  slab->SetOutline(Corner());
  all.push_back(std::move(slab));
  auto rail = std::make_unique<TDbHandRail>();
  rail->SetPath(Corner(), 40);
  all.push_back(std::move(rail));
  all.push_back(std::make_unique<TDbRectStair>());
  all.push_back(std::make_unique<TDbLineStair>());
  all.push_back(std::make_unique<TDbDormer>());
  return all;
}

TEST(StoredFields, SurviveCloneUndoSaveAndOpen) {
  // The process number keeps test runs that go on at the same time from sharing a file.
  const auto path = std::filesystem::temp_directory_path() / ("fields" + std::to_string(getpid()) + ".dxf");
  std::vector<std::pair<uint64_t, std::vector<std::string>>> saved;
  {
    AcDbDatabase drawing;
    acdbHostApplicationServices()->setWorkingDatabase(&drawing);
    // The current drawing is held in two places, and both have to name this one before entities
    // are added.
    VekGeLib::g_pCurrentDb = &drawing;
    std::vector<AcDbObjectId> ids;
    for (auto& entity : MakeAll()) {
      Disturb(*entity);
      const std::unique_ptr<AcRxObject> copy(entity->clone());
      EXPECT_EQ(FieldsOf(*AcDbObject::cast(copy.get())), FieldsOf(*entity)) << ToUtf8(entity->isA()->name());
      // A database owns the entities added to it, so the unique_ptr has to let go of this one
      // first.
      ids.push_back(TEntityBase::Cast(entity.release())->AddToMSpace(1));
    }
    const auto now = [&] {
      std::vector<std::vector<std::string>> fields;
      for (const AcDbObjectId id : ids) fields.push_back(FieldsOf(*ObjectGuard<>(id, AcDb::kForRead)));
      return fields;
    };
    const auto before = now();
    drawing.undoBegin();
    for (const AcDbObjectId id : ids) {
      ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
      entity->transformBy(AcGeMatrix3d::rotation(0.3, AcGeVector3d::kZAxis, {1, 2, 0}));
    }
    drawing.undoEnd();
    // If the rotation changed no field, the comparison after undoBack would prove nothing.
    EXPECT_NE(now(), before);
    drawing.undoBack();
    EXPECT_EQ(now(), before);
    // Handles are kept rather than ids, because an id belongs to this database, which ends with
    // the scope, while the handle goes into the file.
    for (size_t i = 0; i < ids.size(); i++) saved.emplace_back(ids[i].Handle(), before[i]);
    ASSERT_EQ(drawing.saveAs(FromUtf8(path).c_str()), Acad::eOk);
  }
  // readDwgFile needs a database made without the default drawing, hence the false.
  AcDbDatabase read(false);
  acdbHostApplicationServices()->setWorkingDatabase(&read);
  ASSERT_EQ(read.readDwgFile(FromUtf8(path).c_str()), Acad::eOk) << ToUtf8(read.LastMessage().Std());
  for (const auto& [handle, fields] : saved) {
    // The old handle is joined with the number of the new database, so the object is found only if
    // the file kept its handle.
    ObjectGuard<> object({read.Number(), handle}, AcDb::kForRead);
    ASSERT_TRUE(object);
    EXPECT_EQ(FieldsOf(*object), fields) << ToUtf8(object->isA()->name());
  }
  // The databases are locals, so neither pointer may go on naming one after the test.
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
  VekGeLib::g_pCurrentDb = nullptr;
  std::filesystem::remove(path);
}

}  // namespace
