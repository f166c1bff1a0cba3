// Selections in a large drawing, the pointer over it, and the program's start and end.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QProcess>

#include "bench/mixed_drawing.h"
#include "platform/host/selection.h"
#include "platform/host/snaps.h"

// 10,000 crossing windows, each about as large as a pick.
static void SmallWindows(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  // Done before the loop, so that the first pass does not pay for it.
  EntitiesInWindow({0, 0}, {1, 1}, true, nullptr);  // builds the index
  size_t found = 0;
  for (auto _ : state) {
    // Seeded anew in each pass, so all passes ask for the same 10,000 windows and the count per
    // pass does not depend on how many there are.
    std::mt19937 random(2);
    for (int i = 0; i < 10000; i++) {
      const AcGePoint3d corner(random() % 80000, random() % 55000);
      // The upper right corner comes first and the lower left one second.
      found += EntitiesInWindow(corner + AcGeVector3d(100, 100), corner, true, nullptr).size();
    }
  }
  // The sum runs over all passes; divided by their number it is the hits of one.
  state.counters["found"] = static_cast<double>(found) / static_cast<double>(state.iterations());
}
BENCHMARK(SmallWindows)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

// The first selection pays for the index.
static void FirstWindow(benchmark::State& state) {
  for (auto _ : state) {
    // A new drawing is needed each time, as an index once built would serve the next pass too.
    state.PauseTiming();
    auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
    state.ResumeTiming();
    benchmark::DoNotOptimize(EntitiesInWindow({0, 0}, {1, 1}, true, nullptr));
    state.PauseTiming();
    // Freed while the clock stands; left to the end of the scope, taking down 100,000 entities
    // would be measured.
    drawing.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(FirstWindow)->Arg(100000)->Unit(benchmark::kMillisecond);

static void SnapUnderThePointer(benchmark::State& state) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  // Unlike in SmallWindows the generator runs on through the passes, so each asks at a new point.
  std::mt19937 random(3);
  for (auto _ : state)
    benchmark::DoNotOptimize(FindSnap(AcGePoint3d(random() % 80000, random() % 55000), nullptr));
}
BENCHMARK(SnapUnderThePointer)->Arg(10000)->Arg(100000)->Unit(benchmark::kMicrosecond);

static void StartAndEnd(benchmark::State& state) {
  // Expects the program in the same folder as this benchmark.
  const QString program = QCoreApplication::applicationDirPath() + "/vek";
  // An empty script does no work, so starting and ending is all that remains.
  for (auto _ : state)
    if (QProcess::execute(program, {"--headless", "--script", "/dev/null"}) != 0)
      state.SkipWithError("vek failed");
}
BENCHMARK(StartAndEnd)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
