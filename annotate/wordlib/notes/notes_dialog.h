// The dialog of TWriteIns: a design note is composed of a title and numbered lines, which are typed, taken
// from the word library or picked in the drawing. Its settings and lines outlive it.
#pragma once

#include <array>

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "annotate/wordlib/notes/note_lines.h"
#include "annotate/wordlib/panel.h"

class TDbMText;

class CWriteInsDlg : public CTextInsertDlg {
  DECLARE_DYNAMIC(CWriteInsDlg)
 public:
  explicit CWriteInsDlg(CWnd* parent);
  const CString& GetNote() const { return note_; }  // after IDOK
  virtual void SaveToEntity(TDbMText* text);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  std::optional<CString> AskForText() override;
  CString ChooseSpecialCharacter() override;
  void AppendText(const CString& text) override;

  void OnCodeButton(UINT control);
  void OnTextChanged() { EnableLineButtons(); }
  void OnLineSelected() { EnableLineButtons(); }
  void OnLineDoubleClicked();
  void OnInsertLine() { TakeText(false); }
  void OnAppendLine() { TakeText(true); }
  void OnReplaceLine();
  void OnDeleteLine();
  void OnMoveUp() { MoveSelected(true); }
  void OnMoveDown() { MoveSelected(false); }
  void OnNumbering();
  void OnFieldLeft(UINT field);
  void OnPickHeight();
  void OnPickPageWidth();
  void OnFold();
  void OnAddWord();
  void OnImport() { panel_.Import(); }
  void OnExport() { panel_.Export(); }
  DECLARE_MESSAGE_MAP()

 private:
  CListBox& Lines() const;
  void EnlargeLines();
  void ShowCodeButtons();
  bool TakeField(int field);  // false: it holds no such number; the user is told, and the old one shows again
  LineSelection Selected() const;
  void ShowLines(const LineSelection& selected);
  void TakeText(bool behind);
  void TextTaken(const LineSelection& lines);  // it stands in these; the next one can be typed
  void MoveSelected(bool up);
  void EnableLineButtons();

  WordPanel panel_;
  CButtonEx pickHeight_, pickPageWidth_, fold_;
  CFont linesFont_;
  CToolTipCtrl lineTip_;
  std::array<CBitmap, 34> pictures_;  // of the code buttons
  CString note_;
  CString read_;  // the text as double clicks on lines left it: it wasn't typed. Until the field is emptied
};
