// The word library at the foot of a text dialog, folded away until the user wants it. All such dialogs have
// its controls under the same numbers, and forward the clicks on its buttons.
#pragma once

#include "annotate/wordlib/browser.h"
#include "platform/windows/controls/toolbars.h"

class WordPanel {
 public:
  enum Control : int {
    kWords = 1090,
    kSortedWords = 1092,
    kFolders = 1101,
    kFrame = 1442,
    kExport,
    kFold,
    kImport
  };
  // What outlives the dialogs of a kind.
  struct Memory {
    WordBrowser::Memory browser;
    bool isShown = false;
  };
  // take: gets a word that was double-clicked.
  WordPanel(Memory& memory, std::function<void(const CString& word)> take);

  void Open(CWnd& dialog);  // the dialog is as high as with the panel
  bool IsShown() const { return memory_.isShown; }
  void Show(bool isShown);  // the dialog grows and shrinks with it
  bool AddWord(const CString& word) { return browser_.AddWord(word); }
  void TakeName() { browser_.TakeName(); }
  void Import() { browser_.Import(L"xml文档(*.xml)|*.xml||"); }
  void Export() { browser_.Export(L"xml文档(*.xml)|*.xml||"); }

 private:
  void OnBrowser(WordBrowser::Event event);
  void ShowControls();

  Memory& memory_;
  const std::function<void(const CString&)> take_;
  WordBrowser browser_;
  CWnd* dialog_ = nullptr;
  int height_ = 0;  // by which the dialog is higher with the panel
  CToolTipCtrl wordTip_;
};

// A blue tip with a text over a list of a dialog, which changes with its selection.
void MakeWordTip(CToolTipCtrl& tip, CWnd& dialog, CWnd& list);
