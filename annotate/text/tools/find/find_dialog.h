// Finding and replacing in all texts of the drawing, in a dialog that stays open beside it.
#pragma once

#include "annotate/frame/text_history.h"
#include "annotate/text/tools/find/replacement.h"
#include "annotate/text/tools/find/text_search.h"
#include "annotate/text/tools/find/text_type_file.h"
#include "platform/package/folding_group.h"

class CFindAndReplaceDlg : public WGroupDlg {
  DECLARE_DYNAMIC(CFindAndReplaceDlg)
 public:
  static constexpr UINT kTemplate = 5028;
  explicit CFindAndReplaceDlg(CWnd* parent) : WGroupDlg(kTemplate, parent) {}
  void Show();  // with the settings folded away or open, as the user left them

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnCancel() override;
  void OnClose() { OnCancel(); }
  DECLARE_MESSAGE_MAP()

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
  void OnPickText(UINT button);
  void OnPickRange();
  void ShowMode();
  void EnableControls();
  void EnableReplacing();

  // The search.
  void OnFind();
  void OnReplace();
  void OnReplaceAll();
  void ResetSearch();
  void ApplyOptions() const;
  CString KindFilter();
  TPickEntSet CollectEntities();
  bool GetFindText(CString& text, const wchar_t* complaint);
  bool CanReplace();  // else the user was told why, if he can mend it
  bool FindNext();    // false: there is no text to look for
  void EndSearch();

  CComboBox& Combo(int id) { return static_cast<CComboBox&>(*GetDlgItem(id)); }
  void Remember(CComboBox& combo);

  ReplacementTexts texts_;
  CString find_, lastFind_;
  int range_ = kDrawing;
  CListCtrl kinds_;
  WGroupCtrl settings_;
  CTextTypeFileReader kindFile_;
  bool isReady_ = false;  // the controls are filled: their changes are the user's

  TextSearch search_;
  TPickEntSet picked_;  // for the range of that name
  std::optional<FoundText> current_;
  int found_ = 0, replaced_ = 0, attributes_ = 0;
};
