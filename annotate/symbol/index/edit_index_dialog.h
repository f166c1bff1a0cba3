// The dialog for user edits of index symbols: also the outline round a detail, and section lines added and
// taken away in the drawing.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/symbol/index/index_dialog.h"

class CEditIndexDimDlg : public CIndexDimDlg {
 public:
  explicit CEditIndexDimDlg(CWnd* parent) : CIndexDimDlg(kEditing, 1060, parent) {}
  void LoadFromEntity(TDbSymbIndexPointer* index) override;  // which stays the edited one, open for read
  void SaveToEntity(TDbSymbIndexPointer* index) override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnLineWidth() { outline_.TakeLineWidth(); }
  void OnCornerRadius() { outline_.TakeCornerRadius(); }
  void OnAddSectionLines();
  void OnDeleteSectionLines();
  DECLARE_MESSAGE_MAP()

 private:
  void ShowFrame();
  void ShowSectionLineButtons();

  TDbSymbIndexPointer* index_ = nullptr;
  IndexFrame frame_;
  IndexFrameFields outline_{this, frame_};
  CButtonEx pickHeight_;
};
