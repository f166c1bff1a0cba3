// Folding the panel, and the tip that shows a whole word.
#include "annotate/wordlib/panel.h"

// Ties the browser of the library to a text dialog and folds it away by changing the dialog's
// height. The browser reports through OnBrowser, which renews the tip or hands the word to the
// dialog. Open must come before Show, since it sets the dialog and the height to fold by. The
// memory is held by reference and must outlive the panel.
WordPanel::WordPanel(Memory& memory, std::function<void(const CString&)> take)
    : memory_(memory),
      take_(std::move(take)),
      browser_(WordBrowser::Place::kPanel, memory.browser, [this](auto event) { OnBrowser(event); }) {}

void MakeWordTip(CToolTipCtrl& tip, CWnd& dialog, CWnd& list) {
  constexpr int kDelay = 600, kWidth = 400;
  tip.Create(&dialog);
  tip.AddTool(&list, L"");
  tip.SetTipTextColor(RGB(0, 0, 255));
  tip.SetDelayTime(kDelay);
  tip.SetMaxTipWidth(kWidth);
  tip.Activate(TRUE);
}

void WordPanel::Open(CWnd& dialog) {
  dialog_ = &dialog;
  CRect frame;
  dialog.GetDlgItem(kFrame)->GetWindowRect(frame);
  height_ = frame.Height() + 15;
  browser_.Attach(dialog, kFolders, kWords, kSortedWords);
  MakeWordTip(wordTip_, dialog, *dialog.GetDlgItem(kWords));
  // The dialog starts at full height. Show returns early if nothing changes, so the state is first
  // set to shown; otherwise the dialog would stay high around a folded panel.
  if (!memory_.isShown) {
    memory_.isShown = true;
    Show(false);
  }
  browser_.Open();
  ShowControls();
}

void WordPanel::Show(bool isShown) {
  if (isShown == memory_.isShown) return;
  memory_.isShown = isShown;
  CRect window;
  dialog_->GetWindowRect(window);
  // The width is passed unchanged, and SWP_NOMOVE makes the zero position count for nothing.
  dialog_->SetWindowPos(nullptr, 0, 0, window.Width(), window.Height() + (isShown ? height_ : -height_),
                        SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
  ShowControls();
}

// Hidden ones get no keys.
void WordPanel::ShowControls() {
  for (const int id : {kWords, kFolders, kFrame, kExport, kImport})
    dialog_->GetDlgItem(id)->ShowWindow(memory_.isShown ? SW_SHOW : SW_HIDE);
}

void WordPanel::OnBrowser(WordBrowser::Event event) {
  const auto& word = memory_.browser.word;
  if (event == WordBrowser::Event::kWordChosen) wordTip_.UpdateTipText(word, dialog_->GetDlgItem(kWords));
  if (event == WordBrowser::Event::kDoubleClicked) take_(word);
}
