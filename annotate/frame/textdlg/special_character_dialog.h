// The special-character pickers: one character out of six categories, shown as a grid of cells.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/special_characters.h"
#include "platform/package/modeless_dialog.h"

// What both pickers do, over their base class.
template <class Base>
class CharacterPicker : public Base {
 public:
  CString m_strChar;  // after IDOK the chosen character; empty: none

 protected:
  CharacterPicker(UINT templateId, CWnd* parent, const CharacterCategories& categories, int& lastCategory)
      : Base(templateId, parent), categories_(categories), lastCategory_(lastCategory) {}
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  void OnPaint();
  void OnLButtonUp(UINT flags, CPoint point);
  void OnLButtonDblClk(UINT flags, CPoint point);
  void OnSelChangeCategory();

 private:
  bool HitTestChar(CPoint point);  // a point of the dialog; selects the cell there and takes its character
  void DrawGrid();

  const CharacterCategories& categories_;
  int& lastCategory_;
  CComboBox m_cbCategory;
  int m_nCategory = 0;
  int m_nSelX = -1, m_nSelY = -1;  // corner of the selected cell in the grid; -1: none
  int m_nCellWidth = 1, m_nCellHeight = 1;
};

// Run with DoModal while the module's resources are current.
class CCharDlg : public CharacterPicker<CDialog> {
  DECLARE_DYNAMIC(CCharDlg)
 public:
  explicit CCharDlg(CWnd* parent = nullptr);
  DECLARE_MESSAGE_MAP()
};

class CCharDlgNew : public CharacterPicker<CModelessDialog> {
  DECLARE_DYNAMIC(CCharDlgNew)
 public:
  explicit CCharDlgNew(CWnd* parent = nullptr);
  DECLARE_MESSAGE_MAP()
};

// Hides a dialog while the user chooses for it. Empty: nothing chosen.
template <class Picker>
CString ChooseCharacter(CWnd* dialog) {
  const XPushAutoHide hidden(dialog);
  const ModuleResources resources;
  Picker picker(dialog);
  return picker.DoModal() == IDOK ? picker.m_strChar : CString();
}

// For other modules of the package: lets the user choose. false: nothing chosen, result as it was.
extern "C" bool GetSpecialChar(CWnd* parent, CString& result);
