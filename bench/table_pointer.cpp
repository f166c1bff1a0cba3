// The pointer over a long table in a large drawing: the cells below it are marked as it moves.
#include <benchmark/benchmark.h>

#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/adding.h"

static void Work(benchmark::State& state, const CString& steps) {
  if (const auto result = RunScript(steps); !result.ok)
    state.SkipWithError(ToUtf8(result.message.Std()).c_str());
}

// One pass: 100 moves of the pointer, and the command around them.
static void MarkRowsBelowThePointer(benchmark::State& state) {
  acDocManager->New();
  for (int i = 0; i < 100000; i++) {
    const AcGePoint3d place(i % 400 * 1000.0, i / 400 * 1000.0 + 10000, 0);
    VekExport::AddToModelSpace(new AcDbLine(place, place + AcGeVector3d(800, 300, 0)));
  }
  CString steps;
  steps.Format(L"run TNewSheet\ndlg 1007 type 1029 %d click 1\npt 0,0", static_cast<int>(state.range(0)));
  Work(state, steps);
  steps = L"run TSheetDelRow\n";
  for (int i = 0; i < 100; i++) steps.AppendFormat(L"move %d,%d\n", 500 + i, -500 - 700 * i);
  steps += L"esc";
  for (auto _ : state) Work(state, steps);
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(MarkRowsBelowThePointer)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond);
