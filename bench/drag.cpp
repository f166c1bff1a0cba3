// What each move of the pointer costs while a whole drawing is dragged.
#include <benchmark/benchmark.h>

#include <QApplication>

#include "bench/mixed_drawing.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"

// Drags all entities of a mixed drawing through one hundred pointer positions by a script and
// reports the moves per second. The steps are put together beforehand, so the measured time is
// that of RunScript, including the selection at its start.
static void MovesOfTheWholeDrawing(benchmark::State& state) {
  acDocManager->New();
  FillWithMixture(*acDocManager->curDocument()->database(), static_cast<int>(state.range(0)));
  constexpr int moves = 100;
  CString steps = L"run MOVE ALL . 0,0";
  for (int i = 0; i < moves; i++) {
    CString step;
    step.Format(L"\nmove %d,%d", 1000 + i, i);
    steps += step;
  }
  // Esc gives up the move, so the next pass starts from the same places.
  steps += L"\nesc";
  for (auto _ : state)
    if (const auto result = RunScript(steps); !result.ok)
      state.SkipWithError(ToUtf8(result.message.Std()).c_str());
  state.SetItemsProcessed(state.iterations() * moves);
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(MovesOfTheWholeDrawing)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) {
  // Must be set before the QApplication, which chooses its platform when it is made.
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
