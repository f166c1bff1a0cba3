// Dialog 6289: what stands before the size of an area, and how the area is found. It stays open beside the
// prompts of its command.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "platform/windows/controls/toolbars.h"

// Kept in the settings file of the dialogs.
struct AreaSettings {
  CString label = L"麦冬";
  int decimals = 2;
  int byPoint = 0;       // a point inside rather than a closed entity
  int filterLayers = 0;  // of the curves round the point
  int matchKeyword = 0;  // their layers hold a name of the filter, rather than equal it
};

class CDlgDimArea : public CTextInsertDlg {
  DECLARE_DYNAMIC(CDlgDimArea)
 public:
  explicit CDlgDimArea(CWnd* parent);
  const AreaSettings& Settings() const { return settings_; }
  CString LayerFilter() const;  // a pattern for the curves round a point
  RestartMark restart;          // the user chose the other way to find areas

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  bool FindActiveField() override;
  void CommitActiveText() override { settings_.label = m_strText; }
  std::optional<CString> AskForText() override;
  void OnLabelTyped();
  void OnLabelChosen();
  void OnLabelLeft();
  void OnWords() { Insert({Insertion::Word}, false); }
  void OnPickText() { Insert({Insertion::TextOfDrawing}, false); }
  void OnMode(UINT button);
  void OnSettings();
  void OnLayerFilter();
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnClose();
  void OnDestroy();
  BOOL OnTipText(UINT, NMHDR* question, LRESULT* result) { return GiveTipText(question, result); }
  DECLARE_MESSAGE_MAP()

 private:
  static BOOL GiveTipText(NMHDR* question, LRESULT* result);
  void Exchange(SettingsWay way, CString& labels);
  void Load();
  void Save();
  void EnableControls();
  CComboBox& Labels() const;

  AreaSettings settings_;
  TextSelection selection_;  // in the label, as the user left it
  CToolBarCtrl modes_;
};
