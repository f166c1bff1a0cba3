// What one move of the pointer costs: placing the second point of a dimension on a layout, over a viewport
// that shows a plan of many walls; dragging the dimension of that whole plan. And what it costs to place the
// texts of dimensions.
#include <benchmark/benchmark.h>

#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/entity_sets.h"

static void AddWalls(int count) {
  for (int i = 0; i < count; i++) {
    const double x = i % 50 * 4000.0 + i / 50 * 53, y = i / 50 * 4000.0;
    auto* const wall = new TDbWall;
    wall->EditWallData().SetBaseLine(
        ZYGeLine({x, y}, i % 2 ? TADSGePoint3d(x + 4000, y) : TADSGePoint3d(x, y + 4000)));
    wall->AddToMSpace(1);
  }
}

static void MovePointer(benchmark::State& state, const CString& preparation, const CString& start,
                        int moves) {
  acDocManager->New();
  AddWalls(static_cast<int>(state.range(0)));
  RunScript(preparation);
  CString steps = start;
  for (int i = 0; i < moves; i++) steps.AppendFormat(L"move %d.3,%d.7\n", 500 + i, 500 + i * 37 % 500);
  for (auto _ : state)
    if (const auto result = RunScript(steps + L"esc"); !result.ok)
      state.SkipWithError(ToUtf8(result.message.Std()).c_str());
  state.counters["a move"] =
      benchmark::Counter(moves, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
  acDocManager->Close(acDocManager->curDocument());
}
static void SecondPoint(benchmark::State& state) {
  MovePointer(state, L"run LAYOUT N A\nrun LAYOUT V 0,0 2000,1600 100", L"run TDimMP\npt 500,500\n", 1000);
}
static void WholePlan(benchmark::State& state) {
  MovePointer(state, L"", L"run TQuickDim\nwindow -5000,-5000 250000,250000\nenter\ntext A\n", 100);
}
// Across a few walls of a large plan: the cost follows what lies at the line.
static void AcrossWalls(benchmark::State& state) {
  MovePointer(state, L"", L"run TDimTwoPoint\npt -500,1500\npt 30000,1500\n", 10);
}
// Many dimensions lined up by one drag, then the pass that keeps their texts apart.
static void LineUp(benchmark::State& state) {
  CString dimensions;
  for (int i = 0; i < state.range(0); i++)
    dimensions.AppendFormat(L"run TDimMP %d,%d %d,%d %d,%d .\n", i % 20 * 4000, i / 20 * 4000,
                            i % 20 * 4000 + 3600, i / 20 * 4000, i % 20 * 4000 + 900,
                            i / 20 * 4000 + 900 + i % 7 * 50);
  MovePointer(state, dimensions, L"run TArrangeDimPos\ntext ALL\nenter\n", 100);
}

static AcDbObjectId AddChain(const TADSGePoint3d& start, const std::vector<double>& intervals) {
  auto* const chain = new TDbDimension2;
  chain->SetLocation(start);
  for (const double interval : intervals) chain->AppendSegment(interval);
  return chain->AddToMSpace(1);
}
// The numbers of one dimension find their places in a plan of 10,000 others, and half of those of a long one
// have no room in their intervals.
static void AdjustTexts(benchmark::State& state, const std::vector<double>& intervals) {
  acDocManager->New();
  for (int i = 0; i < 10000; i++) AddChain({i % 100 * 6000.0, i / 100 * 3000.0}, {300, 1500, 3600});
  const AcDbObjectId chain = AddChain({120000, 151500}, intervals);
  for (auto _ : state) ObjectGuard<TDbDimension2>(chain, AcDb::kForWrite)->AdjustDim(1);
  acDocManager->Close(acDocManager->curDocument());
}
static void AdjustOne(benchmark::State& state) {
  AdjustTexts(state, {300, 1500, 3600});
}
static void AdjustCrowded(benchmark::State& state) {
  std::vector<double> intervals;
  for (int i = 0; i < 100; i++) intervals.push_back(i % 2 ? 400 : 1500);
  AdjustTexts(state, intervals);
}
BENCHMARK(AdjustOne)->Unit(benchmark::kMicrosecond);
BENCHMARK(AdjustCrowded)->Unit(benchmark::kMillisecond);
BENCHMARK(SecondPoint)->Arg(2000)->Arg(20000)->Unit(benchmark::kMillisecond);
BENCHMARK(LineUp)->Arg(200)->Arg(500)->Unit(benchmark::kMillisecond);
BENCHMARK(WholePlan)->Arg(2000)->Unit(benchmark::kMillisecond);
BENCHMARK(AcrossWalls)->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);
