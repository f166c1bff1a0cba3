// Windows, fences and filters in a drawing of many entities. The cost follows what lies there, not the
// drawing.
#include <benchmark/benchmark.h>

#include <QApplication>

#include "bench/mixed_drawing.h"
#include "platform/host/finding/selection.h"
#include "platform/host/finding/snaps.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"

// Times questions about what lies where in a mixed drawing: selection by window, by fence or of
// everything, many small windows, and the snap at a point. The questions do not name a drawing, so
// each benchmark relies on MakeMixedDrawing having made its own the working database. That is set
// back to null at the end, before the drawing is destroyed.
static void Select(benchmark::State& state, const wchar_t* mode, TADSGePoint3d b = {41000, 21000}) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  const TRBList lines(RTDXF0, L"LINE");
  const TADSGePoint3d a(40000, 20000);
  // The first letter of the mode picks the overload: a fence takes its points as a list, here from
  // a to b, while the other modes take the two points themselves.
  const bool isFence = mode[0] == L'F';
  const auto select = [&] {
    TPickEntSet found;
    isFence ? found.Get(mode, TPointList(a, b), nullptr, lines) : found.Get(mode, a, b, lines);
    return found.Length();
  };
  // Asked once before the loop, so that the building is not timed.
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

// 10,000 crossing windows, each about as large as a pick.
static void SmallWindows(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  EntitiesInWindow({0, 0}, {1, 1}, true, nullptr);  // builds the index
  size_t found = 0;
  for (auto _ : state) {
    // Seeded anew in each pass, so every pass asks for the same windows and the total divided by
    // the passes is the count of one pass.
    std::mt19937 random(2);
    for (int i = 0; i < 10000; i++) {
      const AcGePoint3d corner(random() % 80000, random() % 55000);
      found += EntitiesInWindow(corner + AcGeVector3d(100, 100), corner, true, nullptr).size();
    }
  }
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
  state.counters["found"] = static_cast<double>(found) / static_cast<double>(state.iterations());
}
BENCHMARK(SmallWindows)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

static void SnapUnderThePointer(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  // Seeded once, outside the loop, so the pointer goes on to new places and the time is an average
  // over the drawing.
  std::mt19937 random(3);
  for (auto _ : state)
    benchmark::DoNotOptimize(FindSnap(AcGePoint3d(random() % 80000, random() % 55000), nullptr));
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}
BENCHMARK(SnapUnderThePointer)->Arg(10000)->Arg(100000)->Unit(benchmark::kMicrosecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
