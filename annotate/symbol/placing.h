// What commands share that place symbols one after the other, their dialog open beside them.
#pragma once

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "platform/host/drawing/ads.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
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

  // Asks until the user answers. keywords: that of the dialog, then those that are answers; their letter
  // comes back. Points UCS; base: where the rubber band begins, or null.
  int AskForPoint(const wchar_t* prompt, TADSGePoint3d& point, const double* base = nullptr,
                  const wchar_t* keywords = L"` ", wchar_t* letter = nullptr) {
    for (;;) {
      acedInitGet(0, keywords);
      const int answer = acedGetPoint(base, prompt, point);
      if (answer != RTKWORD) return answer;
      const wchar_t typed = TypedLetter();
      if (letter && typed != L'`') return *letter = typed, answer;
      TakeDialog();
    }
  }
  bool AskForFirstPoint(TADSGePoint3d& point) {
    return AskForPoint(L"\n请给出标注第一点<退出>: ", point) == RTNORM;
  }

  // Drags until the user answers. keywords: that of the dialog, then those that are answers, counted from 1.
  int Drag(TSymbEdJig& jig, const wchar_t* prompt, const wchar_t* keywords = L"`", int* keyword = nullptr) {
    jig.SetPrompt(prompt);
    jig.SetKeyword(keywords);
    for (;;) {
      int chosen = 0;
      const int answer = jig.DoIt(&chosen);
      if (keyword) *keyword = chosen;
      if (answer != RTKWORD || chosen > 0) return answer;
      TakeDialog();
    }
  }

  AcDbObjectId AddCopy() { return AddToSpaceOnDefaultLayer(CopyOf(symbol_)); }

  Dialog dialog_;
  Symbol symbol_;  // each one placed is a copy of it
};
