// Drags new tables to their place.
#include "annotate/table/templates/place_sheets.h"

#include "platform/host/drawing/database.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// Adds filled tables to the drawing, has the user drag them as one set, and keeps or deletes that
// set by the answer.
int PlaceSheets(std::vector<std::unique_ptr<TDbSheet>> tables, const wchar_t* prompt,
                const wchar_t* keywords) {
  TPickEntSet placed;
  placed.IncludeBegin();
  // The pointer lets go of a table that was added; one that was not is destroyed with the vector.
  for (auto& table : tables)
    if (!table->AddToCSpace(1).IsNull()) (void)table.release();
  placed.IncludeEnd();
  const int answer = VekExport::DragMovePickSet(placed, {}, prompt, keywords);
  if (answer != RTNORM) {
    placed.Delete();
    return answer;
  }
  if (g_bTextDefaultLayer || placed.Length() == 0) return answer;
  if (const ObjectGuard<TDbSheet> first(placed[0].Id(), AcDb::kForWrite); first)
    first->setLayer(acdbHostApplicationServices()->workingDatabase()->clayer());
  return answer;
}
