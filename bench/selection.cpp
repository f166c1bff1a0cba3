// Windows, fences and filters in a drawing of many entities. The cost follows what lies there, not the
// drawing.
#include <benchmark/benchmark.h>

#include <QApplication>

#include "bench/mixed_drawing.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"

static void Select(benchmark::State& state, const wchar_t* mode, TADSGePoint3d b = {41000, 21000}) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  const TRBList lines(RTDXF0, L"LINE");
  const TADSGePoint3d a(40000, 20000);
  const bool isFence = mode[0] == L'F';
  const auto select = [&] {
    TPickEntSet found;
    isFence ? found.Get(mode, TPointList(a, b), nullptr, lines) : found.Get(mode, a, b, lines);
    return found.Length();
  };
  state.counters["found"] = select();  // the first question builds the index
  for (auto _ : state) benchmark::DoNotOptimize(select());
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}
BENCHMARK_CAPTURE(Select, CrossingWindow, L"C")
    ->Arg(1000)
    ->Arg(10000)
    ->Arg(100000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Select, Fence, L"F")->Arg(1000)->Arg(10000)->Arg(100000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Select, FenceAcrossTheDrawing, L"F", TADSGePoint3d(0, 55000))
    ->Arg(100000)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Select, WholeDrawing, L"X")->Arg(1000)->Arg(100000)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
