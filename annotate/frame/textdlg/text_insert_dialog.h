// What the module's text dialogs share: one working text, and buttons that insert into it codes, special
// characters, words of the library and texts picked in the drawing.
#pragma once

#include "annotate/frame/textdlg/insertions.h"
#include "annotate/frame/textdlg/text_field.h"
#include "platform/package/modeless_dialog.h"

// What dialogs post to the command that runs beside them.
inline constexpr const wchar_t* kRefreshInput = L"` ";  // read the dialog again
inline constexpr const wchar_t* kEndInput = L" ";       // as Enter

class CTextInsertDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CTextInsertDlg)
 public:
  using CModelessDialog::CModelessDialog;

  CString m_strText;              // that of the field which gets the insertions
  CWnd* m_pActiveCtrl = nullptr;  // that field: an edit or a combo box
  int m_nPendingPick = -1;        // a pick left to the running command: 0 text height, 1 text; -1 none
  int m_nWordOneLine = 1;         // words of the library come without line breaks

  // Puts a text that the user picks in the drawing in place of the selection. 0: cancelled.
  int PickTextFromScreen();

 protected:
  // false: no field takes characters.
  virtual bool FindActiveField() { return m_pActiveCtrl != nullptr; }
  // Takes m_strText into the value of the field that has the focus, and refreshes the controls.
  virtual void CommitActiveText() {}
  virtual std::optional<CString> AskForText() = 0;  // picks of text_pick.h
  virtual CString ChooseSpecialCharacter();         // empty: none

  // Asks in the drawing for a length on paper, offering the present one. Result code of the input.
  int PickPaperLength(const wchar_t* prompt, CString& length, bool asksAgain = false);

  // Does what a button stands for. leavePickToCommand: a pick in the drawing is made by the running command.
  void Insert(const Insertion& insertion, bool leavePickToCommand);
  // Puts a text in place of the selection and shows it, the caret after it.
  void InsertText(const TextSelection& selection, const CString& text);
  // Puts a text behind that of the field, where the user types on.
  virtual void AppendText(const CString& text);
  void ShowText(int caret);  // m_strText in its field
  // Posts the refresh input; the command then finds the pick in m_nPendingPick.
  void LeavePickToCommand(int pick);

 private:
  CString ChooseWord();
};
