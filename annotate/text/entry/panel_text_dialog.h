// Base of the newer text-entry dialogs: two floating toolbars at their top, the word library at their foot.
#pragma once

#include <array>

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/float_bar_gap.h"
#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "annotate/wordlib/panel.h"

// A template holds the controls of FloatBarControls and WordPanel, and the button 1027 of the text height.
class CPanelTextDlg : public CTextInsertDlg {
  DECLARE_DYNAMIC(CPanelTextDlg)
 public:
  // What the next dialog of a kind begins with.
  struct Memory {
    std::array<bool, 2> opensBar{true, true};
    WordPanel::Memory words;
  };
  // oneClosed, bothClosed: as FloatBarGap takes them.
  CPanelTextDlg(UINT templateId, CWnd* parent, Memory& memory, int oneClosed, int bothClosed);

 protected:
  void OpenPanels();                           // the last thing that OnInitDialog does
  virtual void TakeWord(const CString& word);  // double-clicked in the library: goes to the end of the text

  void DoDataExchange(CDataExchange* exchange) override;
  void OnCancel() override;
  std::optional<CString> AskForText() override;  // also of those inside block references
  CString ChooseSpecialCharacter() override;
  void OnDestroy();
  LRESULT OnNcHitTest(CPoint screen);
  LRESULT OnFloatBarCommand(WPARAM id, LPARAM);  // id: pointer to a UINT
  LRESULT OnFloatBarClosed(WPARAM, LPARAM);
  void OnReopenFloatBars();
  void OnFold();
  void OnImport() { panel_.Import(); }
  void OnExport() { panel_.Export(); }
  DECLARE_MESSAGE_MAP()

 private:
  void FitToFloatBars() { gap_.Fit(bars_[0].get(), bars_[1].get()); }
  void ShowWords(bool isShown);

  Memory& memory_;
  std::array<std::unique_ptr<CFloatToolBar>, 2> bars_;  // null: not opened
  FloatBarGap gap_;
  WordPanel panel_;
  CButtonEx pickHeight_, import_, export_, fold_;
};
