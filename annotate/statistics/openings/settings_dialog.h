// Dialogs 1056 and 204: what tables of openings count, on which template, and how they are cut.
#pragma once

#include "annotate/table/templates/sheet_preview.h"
#include "platform/package/modeless_dialog.h"

struct SheetSettings {
  CString BlockName;      // the template; empty: that of the command
  int StatObjectPos = 0;  // 0 openings, 1 texts that are their numbers, 2 both
  int Block = 1;          // also within blocks
  int Single = 0;
  int bSplit = 0;
  int iNumber = 40;  // rows of a piece
  int bSection = 0;  // doors and windows: corner windows by their legs
};

class CSheetSettingsDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CSheetSettingsDlg)
 public:
  // standard: the template of a user who has chosen none. The settings are read at once.
  CSheetSettingsDlg(UINT templateId, const wchar_t* section, const wchar_t* standard);
  const CString& GetTemplate() const { return template_; }  // as it was when the user last confirmed
  virtual void TemplateServes() {}                          // the chosen template has made a table
  SheetSettings m_settings;

 protected:
  virtual const wchar_t* CountedName() const = 0;  // of what the dialog counts: 门窗
  virtual void SaveSettings() const;
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnOK() override;
  void OnChooseTemplate();
  void OnTextRule();
  void OnCounted();
  void OnSplit();
  void OnRowStep(NMHDR* header, LRESULT* result);
  void OnRowsLeft();
  DECLARE_MESSAGE_MAP()

  const CString section_;

 private:
  void EnableRows();
  bool CheckRows();  // false: the user was told, and the number is the last good one again
  CString template_;
  CSheetPreview preview_{m_settings.BlockName};
  bool cancelling_ = false;
};

class CSelectSheetDlg : public CSheetSettingsDlg {
  DECLARE_DYNAMIC(CSelectSheetDlg)
 public:
  CSelectSheetDlg(const wchar_t* section, const wchar_t* standard)
      : CSheetSettingsDlg(1056, section, standard), stored_(GetTemplate()) {}
  void TemplateServes() override;

 protected:
  const wchar_t* CountedName() const override { return L"门窗"; }

 private:
  const CString stored_;  // the template when the command began
};

// How the table of holes writes elevations.
struct HoleElevationLook {
  int bElevationUnit = 1;   // with the unit behind them
  int bElevationDatum = 1;  // with what they name before them
  int iElevationUnit = 0;   // 0 metres, 1 millimetres
  int iPrecision = 1;       // metres: 0 two decimals, 1 three
};

class CSelectSheetHoleDlg : public CSheetSettingsDlg {
  DECLARE_DYNAMIC(CSelectSheetHoleDlg)
 public:
  CSelectSheetHoleDlg();
  HoleElevationLook m_look;

 protected:
  const wchar_t* CountedName() const override { return L"洞口"; }
  void SaveSettings() const override;
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnUnit();
  DECLARE_MESSAGE_MAP()
};
