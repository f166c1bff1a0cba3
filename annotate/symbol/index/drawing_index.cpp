// TIndexDim: numbered details and drawing names, placed one after the other with the dialog beside them.
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/index/drawing_index_dialog.h"
#include "annotate/symbol/place_jig.h"
#include "annotate/symbol/placing.h"
#include "annotate/symbol/title_scale.h"
#include "platform/kernel/services/options.h"

namespace {

// Name and scale stand where they usually do.
void ResetPlaces(TDbSymbDrawingIndex& index) {
  index.SetScaleTextPt(index.GetDefaultScaleTextLocation());
  index.SetDrawingNameTextPt(index.GetDefaultDrawingNameTextLocation());
}

class DrawingIndexPlacing : SymbolPlacing<CDrawingIndexDlg, TDbSymbDrawingIndex> {
 public:
  void Run() {
    for (const int kind :
         {kTextSymbol, kTextDrawingNumber, kTextIndexName, kTextIndexName1, kTextIndexScale1})
      InitTextStyle(kind);
    if (!Begin(6239)) return;
    symbol_.SetTextColor(g_nSymbTextColor);
    symbol_.SetOutCircleTextAlignment(static_cast<unsigned char>(g_nOutCircleTextAlignmen));
    PlaceJig<TDbSymbDrawingIndex> jig(&symbol_, &TDbSymbDrawingIndex::SetCenter);
    while (IsOpen()) {
      WriteDialog(symbol_);
      if (Drag(jig, L"\n请点取标注位置<退出>: ") != RTNORM) return;
      symbol_.SetScaleText(ScaleThere(symbol_.GetScaleText(), symbol_.GetCenter()));
      AddCopy();
      dialog_.SaveHistory();
    }
  }

 private:
  void WriteDialog(TDbSymbDrawingIndex& index) override {
    dialog_.SaveToEntity(&index);
    ResetPlaces(index);
  }
};

// Texts that were moved by hand stay there in the layout of drawing names only.
void WriteEdited(CDrawingIndexDlg& dialog, TDbSymbDrawingIndex& index) {
  dialog.SaveToEntity(&index);
  if (index.GetDrawingIndexStyle() == 0) ResetPlaces(index);
}

}  // namespace

void TIndexDim() {
  DrawingIndexPlacing().Run();
}
int EditSymbDrawingIndex(AcDbObjectId id) {
  const ScopedOverride forNewIndexes(g_drawingIndex);
  return EditSymbolInDialog<TDbSymbDrawingIndex, CDrawingIndexDlg>(id, L"ZYIndexDim\n", RTNORM, WriteEdited);
}
