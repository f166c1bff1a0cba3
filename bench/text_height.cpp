// One height for the texts of a large drawing.
#include <benchmark/benchmark.h>

#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"

// Every tenth entity is a text, half of them own ones.
static void EqualHeights(benchmark::State& state) {
  acDocManager->New();
  std::vector<const AcDbText*> hostTexts;
  std::vector<TDbText*> ownTexts;
  for (int i = 0; i < state.range(0); i++) {
    const AcGePoint3d place(i % 400 * 1000.0, i / 400 * 1000.0, 0);
    // Of 10000 entities 9000 are lines; i = 10, 30, 50 and so on give 500 host texts, and i = 0,
    // 20, 40 and so on give 500 own ones.
    if (i % 10) {
      VekExport::AddToModelSpace(new AcDbLine(place, place + AcGeVector3d(800, 300, 0)));
    } else if (i % 20) {
      auto* const text = new AcDbText(place, L"1200", AcDbObjectId(), 350, 0);
      VekExport::AddToModelSpace(text);
      // The drawing has the text now; the pointer is kept only for the check after the loop, so
      // the document must stay open until then.
      hostTexts.push_back(text);
    } else {
      auto* const text = new TDbText;
      text->SetText(L"1200");
      text->SetLocation(place);
      VekExport::AddToModelSpace(text);
      ownTexts.push_back(text);
    }
  }
  int height = 3;
  for (auto _ : state) {
    // Goes 5, 7, 5, 7, so each pass has heights to change; the 3 above is only a start and is not
    // asked for.
    height = height == 5 ? 7 : 5;
    CString steps;
    steps.Format(L"run TEqualTextHeight ALL . %d", height);
    if (const auto result = RunScript(steps); !result.ok)
      state.SkipWithError(ToUtf8(result.message.Std()).c_str());
  }
  // Host texts measure in drawing units and own ones on paper, so a height of 5 must read 500 here
  // and 5 below.
  for (const auto* text : hostTexts)
    if (text->height() != height * 100) return state.SkipWithError("a text has another height");
  for (auto* text : ownTexts)
    if (text->GetHeight(kPaper) != height) return state.SkipWithError("an own text has another height");
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(EqualHeights)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
