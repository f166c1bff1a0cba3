// Finding and replacing in all texts of the drawing, in a dialog that stays open beside it.
// find_list_dialog.h makes a modal one of it that lists the hits.
#pragma once

#include <map>

#include "annotate/frame/text_history.h"
#include "annotate/text/tools/find/replacement.h"
#include "annotate/text/tools/find/text_search.h"
#include "annotate/text/tools/find/text_type_file.h"
#include "platform/package/folding_group.h"

class CFindAndReplaceDlg : public WGroupDlg {
  DECLARE_DYNAMIC(CFindAndReplaceDlg)
 public:
  static constexpr UINT kTemplate = 5028;
  explicit CFindAndReplaceDlg(CWnd* parent) : WGroupDlg(kTemplate, parent) {
    SetDialogName(L"CFindAndReplaceDlg");  // with the list or without, it opens in the same place
  }
  void Show();  // with the settings folded away or open, as the user left them

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnCancel() override;
  void OnClose() { OnCancel(); }

  // How the search goes from hit to hit.
  virtual void OnRestarted(bool) {}  // true: while the user changes what he looks for
  virtual std::optional<FoundText> NextHit() { return search_.Next(); }
  virtual bool ReplaceHit(const CString& by);
  virtual void GoToHit();  // search_ goes on behind the hit that is shown, or from the beginning
  virtual void AfterFind();

  void StartSearch();  // with what the drawing holds now
  void ApplyOptions() const;
  void EnableReplacing();
  void ShowSummary(int found, int replaced);
  void ShowResults(bool show);  // the part of the dialog that lists them
  DECLARE_MESSAGE_MAP()

  CString find_;
  TextSearch search_;
  std::optional<FoundText> current_;
  int found_ = 0, replaced_ = 0;

 private:
  enum Range { kDrawing, kLayout, kPicked };

  // What the user changes.
  void OnModeButton(UINT);
  void OnUsesFind();
  void OnEnabling();
  void OnWholeWords();
  void OnWildcards();
  void OnFieldLeft(UINT field);
  void OnTicked(NMHDR* header, LRESULT* result);
  void OnTickAll(UINT button);
  void OnHelp();
  bool IsFreeToPick() const;
  void OnPickText(UINT button);
  void OnPickRange();
  void ShowMode();
  void EnableControls();

  // The search.
  void OnFind();
  void OnReplace();
  void OnReplaceAll();
  void ResetSearch() { Restart(false); }
  void OnFindTyped() { Restart(true); }
  void Restart(bool whileChanging);
  CString KindFilter();
  TPickEntSet CollectEntities();
  bool GetFindText(CString& text, const wchar_t* complaint);
  bool IsSearchFor(const CString& text) const;  // in the current drawing
  void ContinueSearch(const CString& text);     // or start it
  bool CanReplace();                            // else the user was told why, if he can mend it
  bool FindNext();                              // false: there is no text to look for
  void EndSearch();

  ReplacementTexts texts_;
  int range_ = kDrawing;
  CListCtrl kinds_;
  WGroupCtrl settings_;
  CTextTypeFileReader kindFile_;
  std::map<int, TextHistory> histories_;           // by the boxes that show them
  int resultsHeight_ = 0, resultsPlaces_[3] = {};  // the controls in it, from its top
  bool isReady_ = false;                           // the controls are filled: their changes are the user's

  const class AcApDocument* searched_ = nullptr;  // none until the search starts
  CString lastFind_;
  TPickEntSet picked_;  // for the range of that name
  int attributes_ = 0;
};
