// The dialog of interior views: beside the command that places them, and for editing one.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/preview.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/symbol/marks/in_sight_group.h"

class CInsightSignDlg : public CModelessDialog {
 public:
  explicit CInsightSignDlg(CWnd* parent) : CModelessDialog(1196, parent) {}
  void LoadFromEntity(TDbInSight* symbol);
  void SaveToEntity(TDbInSight* symbol);

  // A choice for which the placing begins anew: the drag that waited is cancelled. The command clears it.
  RestartMark restart;  // the user chose another kind of symbol

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnClose();
  void OnChanged();
  void OnListOpened();
  void OnWithDrawing();
  void OnFixedAngle();
  void OnAngleChosen();
  void OnAngleTyped();
  void OnAngleLeft();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableFields();
  void ShowPreview();
  void RefuseAngle();

  EntityPreview preview_;
  ShownNumber angle_;  // of the edited symbol, as the next two
  bool hadDrawing_ = false;
  double turnOfOnlyView_ = 0;
};
