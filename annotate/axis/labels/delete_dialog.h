// Beside the commands that delete axes or their numbers: whether the intervals beside them become one, and
// whether the other numbers are counted afresh. Closing it ends the command.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"

class CDlgDelAxisLabel : public PromptDialog {
  DECLARE_DYNAMIC(CDlgDelAxisLabel)
 public:
  // section: where its options are kept. They are saved when it goes.
  CDlgDelAxisLabel(CWnd* parent, const wchar_t* section) : PromptDialog(6273, parent), section_(section) {}
  ~CDlgDelAxisLabel() override;
  bool GetMergeDim() const { return mergeDim_ != 0; }
  bool GetSortLabel() const { return sortLabel_ != 0; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOptionChanged() { UpdateData(TRUE); }
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);
  CString section_;
  int mergeDim_ = 1, sortLabel_ = 1;
};
