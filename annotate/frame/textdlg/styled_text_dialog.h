// The dialogs of symbols that carry a text: text style, text height, and their work beside a waiting command.
//
// A command creates its dialog modeless, sets m_nCmdWaiting while its prompts know the keyword "`", and on
// that keyword calls RunPendingPick and writes the dialog into its symbol again. Edit callbacks run the
// dialog by DoModal; nothing is posted then.
#pragma once

#include "annotate/frame/textdlg/dialog_beside_drag.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/frame/textdlg/text_history_fields.h"
#include "platform/kernel/entities/symbol/symbol.h"

// Start values of the next dialog, kept while the program runs.
struct TextDefaults {
  double& height;  // paper millimetres
  CString& style;
};

class CStyledTextDlg : public DialogBesideDrag<CTextInsertDlg> {
  DECLARE_DYNAMIC(CStyledTextDlg)
 public:
  CString m_strTextHeight;  // paper millimetres, as control 1052 shows them
  double TextHeight() const { return height_.Read(m_strTextHeight); }
  TextHistoryFields texts{*this};  // those that the derived dialog uses, if any

  void PickTextHeight();
  void RunPendingPick();  // the one that a button left to the command, if any

  // The SaveToEntity and LoadFromEntity of derived dialogs call these first. A style that the drawing lacks
  // is not saved, nor is the height then.
  virtual void SaveTextParams(TDbSymbWithText* entity);
  virtual void LoadTextParams(TDbSymbWithText* entity);

 protected:
  CStyledTextDlg(UINT templateId, CWnd* parent, TextDefaults defaults);

  // The text field that has the focus, its value taken into m_strText; else the main text field, its caret
  // put at the end. null: no field may receive characters.
  virtual CWnd* GetActiveTextCtrl() { return texts.FindActive(m_strText); }
  void CommitActiveText() override { texts.SetActive(m_strText); }

  void DoDataExchange(CDataExchange* exchange) override;
  void OnOK() override;
  bool FindActiveField() override;

  BOOL OnInitDialog() override;
  // The rest of OnInitDialog, after the style combo was filled and the toolbars were made: selects the
  // default style, hides what is not used, fills the controls. rightEdge: of the window for product 2, screen
  // pixels; 0: as it is.
  void FinishLayout(double rightEdge);

  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnSelChangeTextStyle();
  void OnBnClickedTextHeight();
  DECLARE_MESSAGE_MAP()

  CString& TextStyle() const { return defaults_.style; }  // the one chosen
  CComboBox m_cbTextStyle;

 private:
  void HideUnusedControls();
  void SetRightEdge(double right);

  TextDefaults defaults_;
  ShownNumber height_;
};
