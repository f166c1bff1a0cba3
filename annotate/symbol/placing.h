// What commands share that place symbols one after the other, their dialog open beside them.
#pragma once

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "platform/host/drawing/ads.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

// Dialog: on CStyledTextDlg, with SaveToEntity for the symbol.
template <class Dialog, class Symbol>
class SymbolPlacing {
 public:
  SymbolPlacing(const SymbolPlacing&) = delete;

 protected:
  SymbolPlacing() : dialog_(MainFrame()) {}
  ~SymbolPlacing() { dialog_.DestroyWindow(); }

  // Opens the dialog and gives the symbol its layer and its frame, those of the UCS. false: no use to go on.
  bool Begin(int templateId) {
    if (InitTextStyle(kTextNote).isNull()) return false;
    if (!OpenBesidePrompts(dialog_, templateId)) return false;
    symbol_.SetLayoutRotation(UcsAngleToWcs(0));
    symbol_.SetTextLayerId(InitLayer(symbol_.GetDefaultLayer(), 1));
    symbol_.SetTextBaseLen(symbol_.GetDefaultTextBaseLen(1), 1);
    dialog_.m_nCmdWaiting = 1;
    return true;
  }

  // The user may close the dialog: the symbol is then ended as by Enter, and the command with it.
  bool IsOpen() const { return dialog_.GetSafeHwnd() != nullptr; }

  // What the user did in the dialog while a prompt waited.
  void TakeDialog() {
    dialog_.RunPendingPick();
    WriteDialog(symbol_);
  }
  virtual void WriteDialog(Symbol& symbol) { dialog_.SaveToEntity(&symbol); }

  bool AskForFirstPoint(TADSGePoint3d& point) {  // UCS
    for (;;) {
      VekExport::InitGetBegin(0, L"` ");
      const int answer = acedGetPoint(nullptr, L"\n请给出标注第一点<退出>: ", point);
      VekExport::InitLocalMsg(0);
      if (answer != RTKWORD) return answer == RTNORM;
      TakeDialog();
    }
  }

  // Drags until the user answers; keywords other than that of the dialog are answers too.
  int Drag(TSymbEdJig& jig, const wchar_t* prompt) {
    jig.SetPrompt(prompt);
    jig.SetKeyword(L"`");
    int answer;
    while ((answer = jig.DoIt()) == RTKWORD) TakeDialog();
    return answer;
  }

  AcDbObjectId AddCopy() { return AddToSpaceOnDefaultLayer(1, static_cast<AcDbEntity*>(symbol_.clone())); }

  Dialog dialog_;
  Symbol symbol_;  // each one placed is a copy of it
};
