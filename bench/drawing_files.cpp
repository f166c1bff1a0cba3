// Opening and saving drawings, and what one changed entity costs in a small and in a large one.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QDir>

#include "bench/mixed_drawing.h"
#include "platform/host/entities/block_reference.h"
#include "platform/windows/files/paths.h"

// Measures saving and opening whole drawings, opening one with references, and undoing a small
// change. The file benchmarks share this one path in the temporary folder, and each writes the
// file itself before it reads, so they can run singly and in any order. The file stays between
// them and main removes it at the end; two runs at the same time would disturb each other.
static CString DrawingPath() {
  return SystemPath((QDir::tempPath() + "/vek-bench-drawing.dwg").toStdString());
}

static void Save(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  for (auto _ : state)
    if (drawing->saveAs(DrawingPath()) != Acad::eOk) state.SkipWithError("not saved");
  // Counts entities, so the rates for small and large drawings can be compared directly.
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(Save)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

static void Open(benchmark::State& state) {
  MakeMixedDrawing(static_cast<int>(state.range(0)))->saveAs(DrawingPath());
  for (auto _ : state) {
    // False leaves out the default contents, as a database that is to be filled by readDwgFile
    // needs it.
    AcDbDatabase drawing(false);
    if (drawing.readDwgFile(DrawingPath()) != Acad::eOk) state.SkipWithError("not read");
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(Open)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

// A drawing that refers to ten others.
static void OpenWithReferences(benchmark::State& state) {
  const CString referred = DrawingPath() + L".part.dwg";
  MakeMixedDrawing(static_cast<int>(state.range(0)))->saveAs(referred);
  AcDbDatabase host;
  AcDbBlockTable* blocks = nullptr;
  host.getSymbolTable(blocks, AcDb::kForWrite);
  ObjectGuard<AcDbBlockTableRecord> space(host.ModelSpaceId(), AcDb::kForWrite);
  // Ten blocks, PART0 to PART9, all name the same file. Each must be in the table before a
  // reference is made, because only then does it have an object id.
  for (int i = 0; i < 10; i++) {
    auto* const block = new AcDbBlockTableRecord;
    block->setName(L"PART" + CString(std::to_wstring(i)));
    block->setPathName(referred);
    blocks->add(block);
    block->close();
    auto* const reference = new AcDbBlockReference({i * 1e5, 0}, block->objectId());
    space->appendAcDbEntity(reference);
    reference->close();
  }
  blocks->close();
  host.saveAs(DrawingPath());
  for (auto _ : state) {
    AcDbDatabase drawing(false);
    // The host can be read even if a referred file fails, so the faults are asked for separately.
    if (drawing.readDwgFile(DrawingPath()) != Acad::eOk || !drawing.ReferenceFaults().empty())
      state.SkipWithError("not read");
  }
  // Each pass counts the entities of the referred drawing ten times, once for each block.
  state.SetItemsProcessed(state.iterations() * 10 * state.range(0));
  QFile::remove(QString::fromStdString(HostPath(referred)));
}
BENCHMARK(OpenWithReferences)->Arg(10000)->Unit(benchmark::kMillisecond);

// One command that moves an entity and adds one, then U.
static void ChangeAndUndo(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  // Takes an entity from the middle of the list, fetched once so that the lookup is not measured.
  const auto moved = ObjectGuard<AcDbBlockTableRecord>(drawing->ModelSpaceId(), AcDb::kForRead)
                         ->EntityIds()[state.range(0) / 2];
  for (auto _ : state) {
    // Begin and end bind the move and the new line into one step, so a single undoBack removes
    // both and each pass finds the drawing as it was.
    drawing->undoBegin();
    // The guard is a temporary and closes the entity at the end of this statement, before the undo
    // step ends.
    ObjectGuard<AcDbEntity>(moved, AcDb::kForWrite)->transformBy(AcGeMatrix3d::translation({1, 0, 0}));
    auto* const line = new AcDbLine({0, 0}, {1, 1});
    ObjectGuard<AcDbBlockTableRecord>(drawing->ModelSpaceId(), AcDb::kForWrite)->appendAcDbEntity(line);
    line->close();
    drawing->undoEnd();
    drawing->undoBack();
  }
}
BENCHMARK(ChangeAndUndo)->Arg(10000)->Arg(100000)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
  QFile::remove(QString::fromStdString(HostPath(DrawingPath())));
}
