// Coordinate marks of many points at once, and the crossings of many segments.
#include <benchmark/benchmark.h>

#include "annotate/symbol/coordinates/batch_points.h"
#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/adding.h"

// Measures the marking of points by a scripted dialog, and the bare search for crossings without
// any drawing. Each pass of the first gets a new document, since marks left by an earlier pass
// would add to the count; building, counting and closing stay outside the measured time.
static void MarkManyPoints(benchmark::State& state) {
  const CString steps = L"run TCoord\ntext Q\ndlg 1085 click 1246 click 1099\ntext ALL\nenter\nesc";
  for (auto _ : state) {
    state.PauseTiming();
    acDocManager->New();
    // The division is one of integers and makes rows of 200: point 201 lies at (5000, 5000).
    for (int i = 0; i < state.range(0); i++)
      VekExport::AddToModelSpace(new AcDbPoint({i % 200 * 5000.0, i / 200 * 5000.0, 0}));
    state.ResumeTiming();
    if (const auto result = RunScript(steps); !result.ok)
      state.SkipWithError(ToUtf8(result.message.Std()).c_str());
    state.PauseTiming();
    const auto marks = VekExport::GetEntFromBlockByDxf(L"VEK_COORD", L"*Model_Space");
    if (marks.length() != state.range(0)) state.SkipWithError("marks are missing");
    acDocManager->Close(acDocManager->curDocument());
    state.ResumeTiming();
  }
}
BENCHMARK(MarkManyPoints)->Arg(10000)->Arg(40000)->Unit(benchmark::kMillisecond);

static void FindCrossings(benchmark::State& state) {
  std::vector<ZYGeCurveSegment> segments;
  for (int i = 0; i < state.range(0); i++) {
    const TADSGePoint3d start(i % 100 * 1000.0, i / 100 * 1000.0);
    // Starts are 1000 apart and the segments reach further, so a flat one from column 1 crosses
    // the steep one from column 2.
    segments.emplace_back(start, start + TADSGePoint3d(i % 2 ? 2500 : 700, i % 2 ? 300 : 2500), 0);
  }
  for (auto _ : state) benchmark::DoNotOptimize(CrossingsOf(segments));
}
BENCHMARK(FindCrossings)->Arg(20000)->Unit(benchmark::kMillisecond);
