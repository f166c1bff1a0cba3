// The drawing as its users rely on it: ids, opening, names, undo, copying.
#include "platform/host/drawing/database.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"

using std::numbers::pi;

namespace {

// The block takes the entity over but leaves it open for writing, hence the close() here. Without
// it the tests' later opens of the same id would be refused. The guard closes the block at the
// return. A null block means model space.
AcDbObjectId Add(AcDbDatabase& drawing, AcDbEntity* entity, AcDbObjectId block = {}) {
  ObjectGuard<AcDbBlockTableRecord> space(block.isNull() ? drawing.ModelSpaceId() : block, AcDb::kForWrite);
  AcDbObjectId id;
  EXPECT_EQ(space->appendAcDbEntity(id, entity), Acad::eOk);
  entity->close();
  return id;
}

// The caller names the table class, and the record class follows from the argument. Record and
// table are closed separately, since add() leaves the record open and getSymbolTable() asks for
// its own close(). Checks use EXPECT because ASSERT needs a function that returns void.
template <class Table, class Record>
AcDbObjectId AddRecord(AcDbDatabase& drawing, Record* record, const wchar_t* name) {
  Table* table = nullptr;
  drawing.getSymbolTable(table, AcDb::kForWrite);
  AcDbObjectId id;
  EXPECT_EQ(record->setName(name), Acad::eOk);
  EXPECT_EQ(table->add(id, record), Acad::eOk);
  record->close();
  table->close();
  return id;
}

// The unnamed guard lives until the return value is made, so the name is copied while the record
// is still open. The id must lead to a live record, because the guard is used without a test for
// null.
CString NameOf(AcDbObjectId record) {
  return ObjectGuard<AcDbSymbolTableRecord>(record, AcDb::kForRead)->Name();
}

using Guard = ObjectGuard<AcDbLine>;

TEST(Opening, WritersAndReaders) {
  AcDbDatabase drawing;
  const auto id = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
  {
    Guard reader(id, AcDb::kForRead);
    // One reader is enough to keep a writer out; the refused guard holds null.
    EXPECT_EQ(Guard(id, AcDb::kForWrite).Get(), nullptr);
    EXPECT_EQ(reader->upgradeOpen(), Acad::eOk);
    // Once the reader has become the writer, a further opening for reading still succeeds and
    // gives the same object. Closing that second one must end its own opening alone, so the first
    // can still write.
    Guard second(id, AcDb::kForRead);
    EXPECT_EQ(second.Get(), reader.Get());
    second.Close();
    EXPECT_TRUE(reader->isWriteEnabled());
  }
  {
    Guard reader(id, AcDb::kForRead), other(id, AcDb::kForRead);
    // Two readers block the upgrade, for the other would see the object change under it. It works
    // as soon as one of them has closed.
    EXPECT_NE(reader->upgradeOpen(), Acad::eOk);
    other.Close();
    EXPECT_EQ(reader->upgradeOpen(), Acad::eOk);
    EXPECT_EQ(reader->downgradeOpen(), Acad::eOk);
    // After the downgrade the pointer still works for reading, but a setter throws instead of
    // returning a status.
    EXPECT_THROW(reader->setEndPoint({5, 5}), std::logic_error);
  }
  EXPECT_NE(Guard(id, AcDb::kForWrite).Get(), nullptr) << "everything was closed";
}

TEST(Opening, LockedLayersAreReadOnly) {
  AcDbDatabase drawing;
  const auto layer = AddRecord<AcDbLayerTable>(drawing, new AcDbLayerTableRecord, L"W");
  const auto id = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
  // The line must move to the layer before that is locked. Both guards here are temporaries that
  // close at the end of their statement, so the next open meets finished changes.
  EXPECT_EQ(Guard(id, AcDb::kForWrite)->setLayer(layer), Acad::eOk);
  ObjectGuard<AcDbLayerTableRecord>(layer, AcDb::kForWrite)->setIsLocked(true);
  EXPECT_EQ(Guard(id, AcDb::kForWrite).Get(), nullptr);
  Guard reader(id, AcDb::kForRead);
  ASSERT_NE(reader.Get(), nullptr);
  EXPECT_EQ(reader->upgradeOpen(), Acad::eOnLockedLayer);

  // A command may still move and erase what it adds there, until it ends.
  drawing.undoBegin();
  // The line gets its layer while it is still free, so nothing has to be opened on the locked
  // layer. Add then takes it over inside the undo group, which makes it the running command's own.
  auto line = std::make_unique<AcDbLine>(AcGePoint3d(0, 0), AcGePoint3d(1, 0));
  line->setLayer(layer);
  const auto added = Add(drawing, line.release());
  EXPECT_NE(Guard(added, AcDb::kForWrite).Get(), nullptr);
  drawing.undoEnd();
  // The exception ended with the outermost group: the same open that worked one statement earlier
  // is now refused.
  EXPECT_EQ(Guard(added, AcDb::kForWrite).Get(), nullptr);
}

TEST(Opening, ErasedAndGone) {
  AcDbObjectId id;
  {
    // The inner block ends the drawing while the id lives on outside it, so that the checks below
    // can use an id whose drawing is gone.
    AcDbDatabase drawing;
    id = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
    {
      Guard writer(id, AcDb::kForWrite);
      EXPECT_EQ(writer->erase(), Acad::eOk);
      EXPECT_EQ(writer->close(), Acad::eOk);
    }
    EXPECT_EQ(Guard(id, AcDb::kForRead).Get(), nullptr);
    // The third argument lets erased objects open too. An erased object stays in the drawing, so
    // its id remains valid until the drawing itself goes.
    EXPECT_NE(Guard(id, AcDb::kForRead, true).Get(), nullptr);
    EXPECT_TRUE(id.isValid());
  }
  EXPECT_FALSE(id.isValid());
  EXPECT_EQ(Guard(id, AcDb::kForRead).Get(), nullptr);
}

TEST(Copying, EveryFieldBetweenFreeAndResidentObjects) {
  AcDbDatabase drawing;
  const auto id = Add(drawing, new AcDbText({0, 0}, L"old", {}, 3));
  // The source lives on the stack and belongs to no drawing, so it has neither id nor owner. The
  // fields go from it into a text that has both.
  AcDbText source({7, 8}, L"new", {}, 5, 1.5);
  source.setColorIndex(3);
  source.setOblique(0.25);
  resbuf* const chain = acutBuildList(1001, L"_VEK", 1040, 0.7, 1070, 2, RTNONE);
  source.setXData(chain);
  // The chain is released before the source is written to the filer, so this relies on setXData
  // having made its own copy.
  acutRelRb(chain);
  {
    ObjectGuard<AcDbText> target(id, AcDb::kForWrite);
    AcDbDeepCloneFiler filer;
    EXPECT_EQ(source.dwgOutFields(&filer), Acad::eOk);
    // After writing, the filer stands behind the last field. Reading must begin at the first, so
    // it has to go back.
    filer.seek(0, AcDb::kSeekFromStart);
    EXPECT_EQ(target->dwgInFields(&filer), Acad::eOk);
  }
  ObjectGuard<AcDbText> target(id, AcDb::kForRead);
  EXPECT_STREQ(target->textString(), L"new");
  EXPECT_EQ(target->oblique(), 0.25);
  EXPECT_EQ(target->colorIndex(), 3);
  // Taking over all fields of a free text must not cost the target its place: its owner is still
  // model space.
  EXPECT_EQ(target->ownerId(), drawing.ModelSpaceId());
  resbuf* const copied = target->xData(L"_vek");
  ASSERT_NE(copied, nullptr);
  // The first link of the chain holds the application name, the next the real 0.7 and the one
  // after it the integer 2. The name was stored as _VEK and is found as _vek. The caller releases
  // the chain it was given.
  EXPECT_EQ(copied->rbnext->resval.rreal, 0.7);
  EXPECT_EQ(copied->rbnext->rbnext->resval.rint, 2);
  acutRelRb(copied);
  // A filer that was given fields of another class is refused.
  AcDbDeepCloneFiler wrong;
  AcDbLine line;
  source.dwgOutFields(&wrong);
  wrong.seek(0, AcDb::kSeekFromStart);
  EXPECT_NE(line.dwgInFields(&wrong), Acad::eOk);
}

TEST(Tables, Names) {
  AcDbDatabase drawing;
  EXPECT_EQ(NameOf(drawing.FindTextStyle(L"standard")), L"STANDARD");
  const auto a = AddRecord<AcDbTextStyleTable>(drawing, new AcDbTextStyleTableRecord, L"A");
  AddRecord<AcDbTextStyleTable>(drawing, new AcDbTextStyleTableRecord, L"B");
  {
    ObjectGuard<AcDbTextStyleTableRecord> record(a, AcDb::kForWrite);
    // A record may be given the name it already has; its own entry does not count as a duplicate.
    EXPECT_EQ(record->setName(L"A"), Acad::eOk);
    // The first name collides with B, since case makes no difference. The others are refused for
    // what they contain, or for being empty.
    for (const auto* const refused : {L"b", L"a|b", L"", L"a`"})
      EXPECT_NE(record->setName(refused), Acad::eOk);
    EXPECT_EQ(record->setName(L"C"), Acad::eOk);
  }
  EXPECT_TRUE(drawing.FindTextStyle(L"A").isNull());
  EXPECT_EQ(drawing.FindTextStyle(L"c"), a);
  ObjectGuard<AcDbTextStyleTableRecord>(a, AcDb::kForWrite)->erase();
  // The erased record gives its name back, but not its id: the new C is a different object.
  EXPECT_NE(AddRecord<AcDbTextStyleTable>(drawing, new AcDbTextStyleTableRecord, L"C"), a)
      << "the name is free again";

  // The name *U asks the table to make up a name, so two records can be added with it and end up
  // with different ones.
  const auto first = AddRecord<AcDbBlockTable>(drawing, new AcDbBlockTableRecord, L"*U");
  const auto second = AddRecord<AcDbBlockTable>(drawing, new AcDbBlockTableRecord, L"*U");
  EXPECT_NE(NameOf(first), NameOf(second));

  AcDbDatabase empty(false);
  AcDbBlockTable* table = nullptr;
  EXPECT_NE(empty.getSymbolTable(table, AcDb::kForRead), Acad::eOk);
}

TEST(Appending, FillsInWhatIsMissingAndTellsListeners) {
  AcDbDatabase drawing;
  struct : DatabaseListener {
    std::vector<AcDbObjectId> appended, changed;
    void EntityAppended(AcDbObjectId entity) override { appended.push_back(entity); }
    void ObjectChanged(AcDbObjectId object, ObjectChange) override { changed.push_back(object); }
  } listener;
  // This happens before the listener is added, so the new layer does not show up in its lists.
  drawing.setClayer(AddRecord<AcDbLayerTable>(drawing, new AcDbLayerTableRecord, L"DIM"));
  drawing.AddListener(&listener);
  const auto block = AddRecord<AcDbBlockTable>(drawing, new AcDbBlockTableRecord, L"B");
  Add(drawing, new AcDbLine, block);
  const auto id = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
  EXPECT_EQ(Guard(id, AcDb::kForRead)->layer(), L"DIM");
  EXPECT_EQ(listener.appended, std::vector{id}) << "definitions are not told";
  // Filling in the layer and closing the new line count as one change, not two.
  EXPECT_EQ(std::count(listener.changed.begin(), listener.changed.end(), id), 1);
  // The listener is declared after the drawing and so is destroyed first. Left in the list, it
  // would be a dangling pointer when the drawing closes.
  drawing.RemoveListener(&listener);
}

TEST(Undo, TakesBackOneOuterGroup) {
  AcDbDatabase drawing;
  const auto text = Add(drawing, new AcDbText({0, 0}, L"t", {}, 3));
  const auto old = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
  const auto layer = drawing.clayer();
  // This empty group, like the additions before it, which stand outside any group, must leave no
  // step. Otherwise the second undoBack at the end would find one.
  drawing.undoBegin();
  drawing.undoEnd();
  drawing.undoBegin();
  const auto line = Add(drawing, new AcDbLine({0, 0}, {9, 0}));
  ObjectGuard<AcDbText>(text, AcDb::kForWrite)->setPosition({50, 0});
  // The inner group makes no step of its own; its new layer and the switch to it go back together
  // with the outer one.
  drawing.undoBegin();
  drawing.setClayer(AddRecord<AcDbLayerTable>(drawing, new AcDbLayerTableRecord, L"NEW"));
  drawing.undoEnd();
  Guard(line, AcDb::kForWrite)->erase();
  Guard(old, AcDb::kForWrite)->erase();
  drawing.undoEnd();
  EXPECT_FALSE(line.isValid()) << "came and went in one step";

  EXPECT_TRUE(drawing.undoBack());
  EXPECT_EQ(ObjectGuard<AcDbText>(text, AcDb::kForRead)->position(), AcGePoint3d(0, 0));
  EXPECT_NE(Guard(old, AcDb::kForRead).Get(), nullptr);
  EXPECT_EQ(Guard(line, AcDb::kForRead).Get(), nullptr);
  EXPECT_EQ(drawing.clayer(), layer);
  EXPECT_TRUE(drawing.FindLayer(L"NEW").isNull());
  EXPECT_FALSE(drawing.undoBack()) << "a step without changes is none";
}

TEST(Undo, PassesOverStepsThatLeaveAllAsItWas) {
  AcDbDatabase drawing;
  drawing.undoBegin();
  const auto line = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
  drawing.undoEnd();

  drawing.undoBegin();  // raised and lowered again
  ObjectGuard<AcDbLine>(line, AcDb::kForWrite)->setEndPoint({5, 0});
  // The end goes from 1 to 5 and back to 1. The step is judged by the states before and after it,
  // which are equal, so it leaves nothing to take back.
  ObjectGuard<AcDbLine>(line, AcDb::kForWrite)->setEndPoint({1, 0});
  drawing.undoEnd();
  drawing.undoBegin();  // made ready for later
  const auto layer = AddRecord<AcDbLayerTable>(drawing, new AcDbLayerTableRecord, L"READY");
  drawing.KeepAtUndo(layer);
  // A further change to the kept layer in the same step does not turn it into something that undo
  // would stop at.
  ObjectGuard<AcDbLayerTableRecord>(layer, AcDb::kForWrite)->setColorIndex(7);
  drawing.undoEnd();

  EXPECT_TRUE(drawing.undoBack());
  EXPECT_EQ(LiveObject(line), nullptr) << "one step back reaches the line";
  EXPECT_EQ(drawing.FindLayer(L"READY"), layer);
}

TEST(Undo, WhatWasTakenBackComesAgainUntilSomethingChanges) {
  AcDbDatabase drawing;
  AcDbObjectId line, layer;
  // Gives the x of the line's end, or -1 while the line is erased or not there, so one number
  // tells the states apart.
  const auto ends = [&] {
    const auto* const found = AcDbLine::cast(LiveObject(line));
    return found ? found->endPoint().x : -1;
  };
  const auto step = [&](const auto& change) {
    drawing.undoBegin();
    change();
    drawing.undoEnd();
  };
  step([&] {
    line = Add(drawing, new AcDbLine({0, 0}, {1, 0}));
    layer = AddRecord<AcDbLayerTable>(drawing, new AcDbLayerTableRecord, L"NEW");
    drawing.setClayer(layer);
  });
  step([&] { ObjectGuard<AcDbLine>(line, AcDb::kForWrite)->setEndPoint({5, 0}); });
  step([&] { Guard(line, AcDb::kForWrite)->erase(); });

  for (int round = 0; round < 2; round++) {
    // Taking back the erasing shows 5, taking back the move shows 1, and taking back the first
    // step removes the line: -1. Redo below goes through 1 and 5 and ends at -1, where the line is
    // erased again. The second round shows that redone steps can be taken back once more.
    for (const int x : {5, 1, -1}) {
      EXPECT_TRUE(drawing.undoBack());
      EXPECT_EQ(ends(), x);
    }
    EXPECT_NE(drawing.clayer(), layer);
    step([] {});  // looking is no change
    for (const int x : {1, 5, -1}) {
      EXPECT_TRUE(drawing.redo());
      EXPECT_EQ(ends(), x);
    }
    EXPECT_FALSE(drawing.redo());
    EXPECT_EQ(drawing.clayer(), layer);
    EXPECT_EQ(drawing.FindLayer(L"NEW"), layer);
  }

  for (int i = 0; i < 3; i++) drawing.undoBack();
  // A real change drops the steps that were waiting for redo. What they alone had made is then
  // gone for good, so even the id of the line becomes invalid.
  step([&] { Add(drawing, new AcDbLine({0, 0}, {9, 0})); });
  EXPECT_FALSE(drawing.redo());
  EXPECT_FALSE(line.isValid());
}

struct PlacedLine : AcDbLine {
  explicit PlacedLine(DrawnPlace place) : AcDbLine({0, 0}, {1, 0}), place(place) {}
  DrawnPlace GetDrawnPlace() const override { return place; }
  DrawnPlace place;
};

TEST(DrawingOrder, EntitiesMayStandBelowOrAboveWhatCameFirst) {
  using enum DrawnPlace;
  AcDbDatabase drawing;
  std::vector<AcDbObjectId> ids;
  for (const auto place : {OnTop, InTurn, Below, Above, InTurn, Below, Above, InTurn})
    ids.push_back(Add(drawing, new PlacedLine(place)));
  const auto* const space = AcDbBlockTableRecord::cast(LiveObject(drawing.ModelSpaceId()));
  std::vector<AcDbObjectId> expected;
  // The numbers are places in the order of adding. The second Below, 5, goes under 3 and 4, which
  // came before it, but not under 1. The OnTop line, 0, came first and is drawn last. The others
  // keep their turn.
  for (const int place : {1, 2, 5, 3, 4, 6, 7, 0}) expected.push_back(ids[place]);
  EXPECT_EQ(space->InDrawingOrder(), expected);
}

// Two lines that keep their ends together, each through its own hook.
class JoinedLine : public AcDbLine {
 public:
  VEK_CLASS(JoinedLine)
  using AcDbLine::AcDbLine;
  AcDbObjectId other;
  int calls = 0;
  // While the lines are being added, other is still null; the guard then holds nothing and the
  // hook leaves it at counting.
  void Changed(ObjectChange) override {
    calls++;
    if (ObjectGuard<AcDbLine> line(other, AcDb::kForWrite); line) line->setStartPoint(endPoint());
  }
};
VEK_CLASS_BODY(JoinedLine, AcDbLine, nullptr)

TEST(Hooks, ChangeOthersOnceAndInTheSameUndoStep) {
  AcDbDatabase drawing;
  auto* const a = new JoinedLine({0, 0}, {1, 0});
  auto* const b = new JoinedLine({1, 0}, {2, 0});
  const auto idA = Add(drawing, a), idB = Add(drawing, b);
  // Each line needs the other's id, which exists only after both were added. The counters start
  // afresh because adding has its own changes.
  a->other = idB, b->other = idA;
  a->calls = b->calls = 0;
  drawing.undoBegin();
  // When this guard closes, the hook of a moves the start of b to (1, 5). That write must not call
  // the hook of b, which would write to a in turn and could go on without end.
  Guard(idA, AcDb::kForWrite)->setEndPoint({1, 5});
  drawing.undoEnd();
  EXPECT_EQ(b->startPoint(), AcGePoint3d(1, 5));
  EXPECT_EQ(a->calls, 1);
  EXPECT_EQ(b->calls, 0);
  // What the hook wrote belongs to the step that set it off, so one step back also restores b. The
  // pointer stays good, as undo puts the old state into the same object.
  drawing.undoBack();
  EXPECT_EQ(b->startPoint(), AcGePoint3d(1, 0));
}

}  // namespace
