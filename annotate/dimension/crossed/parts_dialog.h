// The dialog beside the dimension of building parts: which kinds count, and where. Its options last as long
// as the module is loaded.
#pragma once

#include "annotate/dimension/crossed/measured_parts.h"
#include "annotate/frame/dialogs.h"

class CDimTwoPointDlg : public PromptDialog {
  DECLARE_DYNAMIC(CDimTwoPointDlg)
 public:
  explicit CDimTwoPointDlg(CWnd* parent) : PromptDialog(6285, parent) {}
  static const PartOptions& Options();

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnKind(UINT box);
  void OnOptionChanged();
  DECLARE_MESSAGE_MAP()

 private:
  void EnablePositions();
};
