// Finding and replacing by dialog in a drawing of many texts, and in blocks that show many times.
#include <benchmark/benchmark.h>

#include "bench/module_main.h"
#include "platform/host/drawing/block.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/windows/dialogs/dialog_driver.h"

// Drives the find dialog by scripts over many texts, and measures the wildcard search by itself. A
// step that fails marks the benchmark as failed instead of letting it measure nothing. The dialog
// stays open from one Run to the next, so opening and closing it can be kept out of the loops. The
// callers of LookForMissing make the document, and it closes it.
static void Run(benchmark::State& state, const CString& steps) {
  if (const auto result = RunScript(steps); !result.ok)
    state.SkipWithError(ToUtf8(result.message.Std()).c_str());
}

// Half of them own ones.
static void AddTexts(AcDbObjectId block, int count) {
  const ObjectGuard<AcDbBlockTableRecord> space(block, AcDb::kForWrite);
  for (int i = 0; i < count; i++) {
    const AcGePoint3d place(i % 400 * 1000.0, i / 400 * 1000.0, 0);
    AcDbEntity* entity = nullptr;
    // Odd places get the program's own text and even ones the plain one, with the same words, so
    // both kinds are searched alike.
    if (i % 2) {
      auto* const text = new TDbText;
      text->SetText(L"C1515 楼梯");
      text->SetLocation(place);
      entity = text;
    } else {
      entity = new AcDbText(place, L"C1515 楼梯", AcDbObjectId(), 350, 0);
    }
    space->appendAcDbEntity(entity);
    entity->close();
  }
}

static void LookForMissing(benchmark::State& state) {
  // M15 does not occur in the texts, so no search can stop early at a hit.
  Run(state, L"run TRepFind\ndlg 5028 type 1000 \"M15\"");
  // The click starts one search, and the box that reports its end must be answered before the
  // next.
  for (auto _ : state) Run(state, L"dlg 5028 click 5076\nbox 1");
  Run(state, L"dlg 5028 close");
  acDocManager->Close(acDocManager->curDocument());
}

static void FindNextWithoutHit(benchmark::State& state) {
  AddTexts(acDocManager->New()->database()->ModelSpaceId(), static_cast<int>(state.range(0)));
  LookForMissing(state);
}
BENCHMARK(FindNextWithoutHit)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

static void ReplaceAll(benchmark::State& state) {
  AddTexts(acDocManager->New()->database()->ModelSpaceId(), static_cast<int>(state.range(0)));
  Run(state, L"run TRepFind");
  // The direction turns with each pass: C1515 becomes M1515, then C1515 again. Without that, the
  // second pass would find nothing to replace.
  bool back = false;
  for (auto _ : state) {
    Run(state, back ? L"dlg 5028 type 1000 \"M15\"\ndlg 5028 type 1001 \"C15\""
                    : L"dlg 5028 type 1000 \"C15\"\ndlg 5028 type 1001 \"M15\"");
    Run(state, L"dlg 5028 click 5078\nbox 1");
    back = !back;
  }
  CString summary;
  summary.Format(L"共替换%d个", static_cast<int>(state.range(0)));
  // Each text holds the sought letters once, so the number in the last box must equal the number
  // of texts. It speaks for the last pass only.
  if (ShownBoxes().back().text.Find(summary) < 0) state.SkipWithError("some texts stayed as they were");
  Run(state, L"dlg 5028 close");
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(ReplaceAll)->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

// A block of 1,000 texts within another, both shown that often.
static void FindInReferences(benchmark::State& state) {
  auto* const drawing = acDocManager->New()->database();
  AddTexts(drawing->ModelSpaceId(), 1000);
  // The first round puts the texts into INNER, the second puts the references to INNER into OUTER.
  // With 1000 references in each round the 1000 texts show 1000 x 1000 x 1000 times, though they
  // are stored once.
  for (const wchar_t* const name : {L"INNER", L"OUTER"}) {
    Run(state, L"run BLOCK " + CString(name) + L" 0,0 ALL .");
    // Lives within one round, so the space is closed again before the next BLOCK command works on
    // it.
    const ObjectGuard<AcDbBlockTableRecord> space(drawing->ModelSpaceId(), AcDb::kForWrite);
    for (int i = 0; i < state.range(0); i++) {
      auto* const reference = new AcDbBlockReference({i * 1000.0, 0, 0}, drawing->FindBlock(name));
      space->appendAcDbEntity(reference);
      reference->close();
    }
  }
  LookForMissing(state);
}
BENCHMARK(FindInReferences)->Arg(1)->Arg(1000)->Unit(benchmark::kMillisecond);

// Design notes of many signs that nearly match.
static void Wildcards(benchmark::State& state) {
  CString text;
  // Every tenth sign is a C, so 2000 signs give 200 places where a match can begin. There is
  // neither a digit nor a # to end one, so each attempt fails.
  for (int i = 0; i < state.range(0); i++) text += i % 10 ? L'门' : L'C';
  XFindParser parser;
  parser.SetFindOption(XFindParser::kWildcards);
  int first, length;
  for (auto _ : state)
    if (parser.Find(text, L"C*#", 0, first, length)) state.SkipWithError("a hit");
}
BENCHMARK(Wildcards)->Arg(2000)->Arg(20000)->Unit(benchmark::kMicrosecond);
