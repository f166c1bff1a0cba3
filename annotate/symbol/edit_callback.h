// How user edits of symbols go: by the module's own dialog, or by the edit command of another product.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/base_text_dialog.h"
#include "platform/host/drawing/ads.h"

// Posts the command for products that edit symbols themselves, and returns RTNORM; RTERROR: the caller edits
// the symbol.
int PostSymbolEditCommand(AcDbObjectId symbol, CString command);

bool IsEditedInBlock();  // the symbol of the dialog that opens: TTextEditInBlock runs

template <class Symbol, class Dialog>
void WriteDialogToSymbol(Dialog& dialog, Symbol& symbol) {
  dialog.SaveToEntity(&symbol);
}

// The edit of a symbol in a dialog that is loaded from it, run modally and written back after OK.
// otherResult: what any other end of the dialog returns.
template <class Symbol, class Dialog>
int EditSymbolInDialog(AcDbObjectId id, const wchar_t* command, int otherResult,
                       void (*write)(Dialog&, Symbol&) = WriteDialogToSymbol<Symbol, Dialog>) {
  const ObjectGuard<Symbol> symbol(id, AcDb::kForRead);
  if (!symbol) return RTERROR;
  if (PostSymbolEditCommand(id, command) > 0) return 1;
  const NextTextLook look;
  Dialog dialog(MainFrame());
  dialog.LoadFromEntity(symbol.Get());
  const ModuleResources resources;
  if (dialog.DoModal() != IDOK) return otherResult;
  if (symbol->upgradeOpen() == Acad::eOk) {
    write(dialog, *symbol);
    symbol->downgradeOpen();
  }
  return RTNORM;
}
