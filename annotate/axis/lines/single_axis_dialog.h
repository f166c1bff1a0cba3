// The dialog beside TSingleAxis: the kind of axis, how far it reaches beyond the picked points, its layer.
// Its values are kept for the user.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "platform/kernel/services/layers.h"

class CDrawSingleAxis : public PromptDialog {
  DECLARE_DYNAMIC(CDrawSingleAxis)
 public:
  explicit CDrawSingleAxis(CWnd* parent) : PromptDialog(1162, parent) {}
  void SaveAndClose();

  bool IsArc();          // what the controls say now
  double GetOverDist();  // drawing units; 0 when switched off
  CString GetAxisLayer() const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnTypeChanged();
  void OnOverDistToggled();
  void OnOverDistLeft();
  void OnLayerChanged();
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);
  void OfferLayers();

  int type_ = 0;  // 0 straight, 1 arc
  int hasOverDist_ = 1;
  CString overDist_ = L"1000", layer_ = LAY_AXIS;
  bool offersLayers_ = false;
};
