// Dialogs 1016 and 1002: the look of cells, and one cell's text with its look.
#pragma once

#include <optional>

#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/table/look_fields.h"
#include "platform/kernel/entities/table/sheet.h"

// Of a merged cell, both dialogs load and save what shows.
class CCellPropDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CCellPropDlg)
 public:
  explicit CCellPropDlg(CWnd* parent) : LumCAcUiDialog(1016, parent) {}
  void LoadFromCell(const TDbSheet& table, int row, int column);
  void ShareWithCell(const TDbSheet& table, int row, int column);  // for several, after the first
  void SaveToCell(TDbSheet& table, int row, int column) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnInheritWrap() { look_.InheritWrapClicked(*this); }
  DECLARE_MESSAGE_MAP()

 private:
  TextLookFields look_;
};

class CCellDialog : public CCharToolbarDlg {
  DECLARE_DYNAMIC(CCellDialog)
 public:
  explicit CCellDialog(CWnd* parent);
  void LoadFromCell(const TDbSheet& table, int row, int column);
  void SaveToCell(TDbSheet& table, int row, int column) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnInheritWrap() { look_.InheritWrapClicked(*this); }
  void OnSize(UINT type, int width, int height);
  void OnGetMinMaxInfo(MINMAXINFO* limits);
  void OnDestroy();
  DECLARE_MESSAGE_MAP()

 private:
  TextLookFields look_;
  std::optional<CSize> client_;  // as the controls were laid out last
};
