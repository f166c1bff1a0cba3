// How fast windows, fences and picks find their entities in a large drawing.
#include <benchmark/benchmark.h>

#include <QApplication>

#include "bench/mixed_drawing.h"
#include "platform/host/selection.h"

namespace {

AcDbDatabase& Drawing() {
  static const auto drawing = MakeMixedDrawing(100000);
  return *drawing;
}

// A crossing window of that width; the drawing is 80,000 wide.
void CrossingWindow(benchmark::State& state) {
  Drawing();
  const double width = static_cast<double>(state.range(0));
  size_t found = 0;
  for (auto _ : state)
    found = EntitiesInWindow({40000 + width / 2, 27500 + width / 2}, {40000 - width / 2, 27500 - width / 2},
                             true, nullptr)
                .size();
  state.counters["found"] = static_cast<double>(found);
}
BENCHMARK(CrossingWindow)->Arg(1000)->Arg(10000)->Arg(100000)->Unit(benchmark::kMicrosecond);

void Fence(benchmark::State& state, const AcGePoint3d& to) {
  Drawing();
  size_t found = 0;
  for (auto _ : state) found = EntitiesAlongFence({{0, 0}, to}, nullptr).size();
  state.counters["found"] = static_cast<double>(found);
}
BENCHMARK_CAPTURE(Fence, Upright, AcGePoint3d(0, 55000))->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Fence, Slanted, AcGePoint3d(80000, 55000))->Unit(benchmark::kMicrosecond);

void Pick(benchmark::State& state) {
  Drawing();
  for (auto _ : state) benchmark::DoNotOptimize(PickAt({40000, 27500}, nullptr, false, 50).entity);
}
BENCHMARK(Pick)->Unit(benchmark::kMicrosecond);

// One entity moves between two windows: only its own place is renewed.
void WindowAfterAChange(benchmark::State& state) {
  AcDbObjectId changed = AllEntities(Drawing(), nullptr)[0];
  for (auto _ : state) {
    {
      ObjectGuard<AcDbEntity> entity(changed, AcDb::kForWrite);
      entity->transformBy(AcGeMatrix3d::translation({1, 0, 0}));
    }
    benchmark::DoNotOptimize(EntitiesInWindow({41000, 28000}, {40000, 27000}, true, nullptr));
  }
}
BENCHMARK(WindowAfterAChange)->Unit(benchmark::kMicrosecond);

}  // namespace

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
