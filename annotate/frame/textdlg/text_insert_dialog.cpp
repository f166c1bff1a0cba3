// Inserting into the working text of a dialog.
#include "annotate/frame/textdlg/text_insert_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/special_character_dialog.h"
#include "annotate/wordlib/insert_text_dialog.h"
#include "platform/kernel/services/prompts.h"

IMPLEMENT_DYNAMIC(CTextInsertDlg, CModelessDialog)

void CTextInsertDlg::Insert(const Insertion& insertion, bool leavePickToCommand) {
  UpdateData(TRUE);
  if (!FindActiveField()) return;
  const auto selection = GetFieldSelection(m_pActiveCtrl);
  if (!selection) return;
  m_pActiveCtrl->GetWindowText(m_strText);
  switch (insertion.kind) {
    case Insertion::None:
      ShowText(0);
      break;
    case Insertion::Wrap:
      if (selection->start == selection->end)
        AfxMessageBox(L"请先在文字框中选择字符!");
      else
        ShowText(WrapSelection(m_strText, *selection, insertion.code));
      break;
    case Insertion::Replace:
      InsertText(*selection, insertion.code);
      break;
    case Insertion::SpecialCharacter:
      if (const CString character = ChooseSpecialCharacter(); !character.IsEmpty())
        InsertText(*selection, character);
      break;
    case Insertion::Word:
      if (const CString word = ChooseWord(); !word.IsEmpty()) InsertText(*selection, word);
      break;
    case Insertion::TextOfDrawing:
      if (leavePickToCommand) return LeavePickToCommand(1);
      PickTextFromScreen();
      DrawingView()->SetFocus();
      break;
  }
}

int CTextInsertDlg::PickTextFromScreen() {
  const XPushAutoHide hidden(this);
  m_nPendingPick = -1;
  const auto selection = GetFieldSelection(m_pActiveCtrl);
  if (!selection) return 0;
  BeginEditorCommand();
  const auto text = AskForText();
  CompleteEditorCommand(TRUE);
  if (!text) return 0;
  if (text->IsEmpty())
    ShowText(0);
  else
    InsertText(*selection, *text);
  return 1;
}

int CTextInsertDlg::PickPaperLength(const wchar_t* prompt, CString& length, bool asksAgain) {
  m_nPendingPick = -1;
  return ::PickPaperLength(*this, prompt, length, asksAgain);
}

void CTextInsertDlg::InsertText(const TextSelection& selection, const CString& text) {
  ShowText(ReplaceSelection(m_strText, selection, text));
}

void CTextInsertDlg::AppendText(const CString& text) {
  m_pActiveCtrl->SetWindowText(m_pActiveCtrl->GetWindowTextW() + text);
  m_pActiveCtrl->SetFocus();
  SetFieldCaret(m_pActiveCtrl, m_pActiveCtrl->GetWindowTextLength());
}

void CTextInsertDlg::ShowText(int caret) {
  CommitActiveText();
  OfferInList(m_pActiveCtrl, m_strText);
  UpdateData(FALSE);
  SetFieldCaret(m_pActiveCtrl, caret);
}

void CTextInsertDlg::LeavePickToCommand(int pick) {
  m_nPendingPick = pick;
  VekExport::PostCommand(kRefreshInput);
}

CString CTextInsertDlg::ChooseSpecialCharacter() {
  return ChooseCharacter<CCharDlg>(this);
}

CString CTextInsertDlg::ChooseWord() {
  const XPushAutoHide hidden(this);
  const ModuleResources resources;
  CInsTextDlg library(this);
  library.m_nSingleLine = m_nWordOneLine;
  library.SetWord(m_strText);
  const CString offered = m_strText.IsEmpty() ? m_strText : library.GetWord();
  const CString word = library.DoModal() == IDOK ? library.GetWord() : CString();
  return word == offered ? CString() : word;  // whoever only looked round has chosen none
}
