// Opening and saving drawings, and what one changed entity costs in a small and in a large one.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QDir>

#include "bench/mixed_drawing.h"
#include "platform/windows/files/paths.h"

static CString DrawingPath() {
  return SystemPath((QDir::tempPath() + "/vek-bench-drawing.dwg").toStdString());
}

static void Save(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  for (auto _ : state)
    if (drawing->saveAs(DrawingPath()) != Acad::eOk) state.SkipWithError("not saved");
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(Save)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

static void Open(benchmark::State& state) {
  MakeMixedDrawing(static_cast<int>(state.range(0)))->saveAs(DrawingPath());
  for (auto _ : state) {
    AcDbDatabase drawing(false);
    if (drawing.readDwgFile(DrawingPath()) != Acad::eOk) state.SkipWithError("not read");
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(Open)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

// One command that moves an entity and adds one, then U.
static void ChangeAndUndo(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  const auto moved = ObjectGuard<AcDbBlockTableRecord>(drawing->ModelSpaceId(), AcDb::kForRead)
                         ->EntityIds()[state.range(0) / 2];
  for (auto _ : state) {
    drawing->undoBegin();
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
