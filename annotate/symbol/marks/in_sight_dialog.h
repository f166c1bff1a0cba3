// The dialog of interior views: beside the command that places them, and for editing one.
#pragma once

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/preview.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/symbol/marks/in_sight_group.h"

class CInsightSignDlg : public PromptDialog {
 public:
  explicit CInsightSignDlg(CWnd* parent) : PromptDialog(1196, parent) {}
  void LoadFromEntity(TDbInSight* symbol);
  void SaveToEntity(TDbInSight* symbol);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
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

  EntityPreview preview_;
  TypedNumber typedAngle_{*this, 1417, g_inSight.angle, NumberKind::kSigned, L"请输入数值！"};
  ShownNumber angle_;  // of the edited symbol, as the next two
  bool hadDrawing_ = false;
  double turnOfOnlyView_ = 0;
};
