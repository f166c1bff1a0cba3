// The dialog for user edits of index symbols: also the outline round a detail, and section lines added and
// taken away in the drawing.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/symbol/index/index_dialog.h"
#include "platform/host/dialogs/cad_combos.h"

class CEditIndexDimDlg : public CIndexDimDlg {
 public:
  explicit CEditIndexDimDlg(CWnd* parent) : CIndexDimDlg(kEditing, 1060, parent) {}
  void LoadFromEntity(TDbSymbIndexPointer* index) override;  // which stays the edited one, open for read
  void SaveToEntity(TDbSymbIndexPointer* index) override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnLineWidth();
  void OnCornerRadius();
  void OnAddSectionLines();
  void OnDeleteSectionLines();
  DECLARE_MESSAGE_MAP()

 private:
  void ShowFrame();
  void ShowSectionLineButtons();
  void ShowLineType();
  void TakeUnsigned(int control, CString& number, const wchar_t* format);
  void UpdateExtensionLine(TDbSymbIndexPointer& index) const;

  TDbSymbIndexPointer* index_ = nullptr;
  CAcUiLineTypeComboBox lineTypes_;
  CString lineType_, lineWidth_, cornerRadius_;  // of the outline; paper and building millimetres
  ShownNumber exactLineWidth_, exactCornerRadius_;
  CButtonEx pickHeight_;
};
