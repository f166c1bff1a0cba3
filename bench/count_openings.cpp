// A table of the doors and windows of a large plan.
#include <benchmark/benchmark.h>

#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/adding.h"

// Every eleventh entity is an opening, with one of twenty numbers.
static void CountOpenings(benchmark::State& state) {
  // The plan is built once, before the measuring, and all passes share it.
  acDocManager->New();
  for (int i = 0; i < 110000; i++) {
    const AcGePoint3d place(i % 400 * 1000.0, i / 400 * 1000.0, 0);
    // Multiples of 11 fall through to the opening, which gives 10,000 openings among 100,000
    // lines.
    if (i % 11) {
      VekExport::AddToModelSpace(new AcDbLine(place, place + AcGeVector3d(800, 300, 0)));
      continue;
    }
    auto* const opening = new TDbOpening;
    TOpeningData& data = opening->EditOpeningData();
    data.kind = TOpeningData::kWindow;
    data.insertion = place;
    CString number;
    // i is 0, 11, 22, 33 and so on here, giving C0, C11, C2, C13: all twenty numbers occur, 500
    // times each.
    number.Format(L"C%d", i % 20);
    opening->SetSubText(0, number);
    VekExport::AddToModelSpace(opening);
  }
  // The script erases the last entity, the table, so that the next pass meets the same plan; this
  // is measured too.
  for (auto _ : state)
    if (const auto result = RunScript(L"run TStatOp ALL .\npt 0,-2000\nrun ERASE L ."); !result.ok)
      state.SkipWithError(ToUtf8(result.message.Std()).c_str());
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(CountOpenings)->Unit(benchmark::kMillisecond);
