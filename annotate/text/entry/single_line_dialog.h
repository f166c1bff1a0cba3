// The dialogs of single-line texts: one of each family beside its command, and the first also for editing.
#pragma once

#include <utility>

#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/dialog_beside_drag.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/text/entry/panel_text_dialog.h"
#include "annotate/text/entry/style_combo.h"
#include "platform/kernel/entities/text/text.h"

// What the next dialog begins with; kept while the program runs.
struct SingleLineSettings {
  SingleLineSettings();
  CString style;
  CString height;           // paper millimetres
  CString rotation = L"0";  // degrees, in the current UCS
  int alignIndex = 6;       // in the list of the dialog
  int mask = 0;
  int continuous = 1;  // one text after the other
};
extern struct SingleLineTextSettings : SingleLineSettings {
  CString layer;  // where the package serves several trades
} g_singleLine;
extern struct SingleLineTextSettingsNew : SingleLineSettings {
  CString text;
  CPanelTextDlg::Memory panels;
  bool hasStyleOfProduct2 = false;
} g_singleLineNew;

// Where the families differ in the lists of their fields.
struct SingleLineLists {
  const wchar_t* history;                 // file
  const wchar_t *beforeCode, *afterCode;  // in the names of the alignments
  bool withReferences;                    // text styles of external references too
};

// What all of them share. Base: derived from CTextInsertDlg.
template <class Base>
class SingleLineDialog : public DialogBesideDrag<Base> {
 public:
  // A style that the drawing lacks: the text stays as it is.
  virtual void SaveToEntity(TDbText* text);
  // The layer chosen for new texts; "" where there is no choice.
  virtual CString SpecialLayer() const { return {}; }
  bool IsContinuous() const { return settings_.continuous != 0; }

  void SaveHistory();
  void PickHeight();
  void PickRotation();
  void RunPendingPick();  // the one that a button left to the command, if any
  void PutCaretAtEnd();

 protected:
  template <class... Arguments>
  SingleLineDialog(SingleLineSettings& settings, const SingleLineLists& lists, Arguments&&... arguments)
      : DialogBesideDrag<Base>(std::forward<Arguments>(arguments)...),
        settings_(settings),
        lists_(lists),
        history_(lists.history) {}

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnChoice() { this->UpdateData(TRUE); }
  void OnPickHeight();
  void OnPickRotation();
  DECLARE_MESSAGE_MAP()

  using Base::Combo;
  SingleLineSettings& settings_;
  ShownNumber height_, rotation_;

 private:
  enum Pick { kHeightPick, kTextPick, kRotationPick };
  void ShowHistory();

  const SingleLineLists lists_;
  TextHistory history_;
};

class CSingleRowText : public SingleLineDialog<CCharToolbarDlg> {
  DECLARE_DYNAMIC(CSingleRowText)
 public:
  enum Mode { kPlacing, kEditing };
  CSingleRowText(int mode, CWnd* parent);
  void SaveToEntity(TDbText* text) override;
  virtual void LoadFromEntity(TDbText* text);
  CString SpecialLayer() const override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnLayer();
  DECLARE_MESSAGE_MAP()

 private:
  void Widen(CWnd* window, int right, int down = 0);
  void FitToToolBar();
  void ChooseFirstText();
  void ShowLayers();
  CString& Layer() { return mode_ == kEditing ? entityLayer_ : g_singleLine.layer; }

  const int mode_;
  CCustomComboBox layers_;
  CString entityLayer_;
  int specialLayers_ = 1;
};

class CSingleRowTextNew : public SingleLineDialog<CPanelTextDlg> {
  DECLARE_DYNAMIC(CSingleRowTextNew)
 public:
  explicit CSingleRowTextNew(CWnd* parent);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void TakeWord(const CString& word) override;
  void OnDestroy();
  void OnHeightLeft();
  void OnRotationLeft();
  DECLARE_MESSAGE_MAP()
};
