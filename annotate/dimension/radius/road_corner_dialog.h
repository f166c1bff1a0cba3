// Settings of the labels of road corner radii. Made, the dialog has read them; it stores them when it is
// destroyed.
#pragma once

#include "annotate/dimension/radius/road_corner_label.h"
#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/controls/rounded_button.h"
#include "annotate/frame/layers/layer_list.h"
#include "platform/package/modeless_dialog.h"
#include "platform/windows/controls/toolbars.h"

// Run with DoModal while the module's resources are current.
class CRoadCornerRadiusDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CRoadCornerRadiusDlg)
 public:
  CRoadCornerRadiusDlg();
  ~CRoadCornerRadiusDlg() override;
  RoadCornerLook& Look() { return look_; }
  // The layers whose arcs count when many are selected at once; none: all.
  static const CStringArray& LayerFilter();

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnOK() override;
  void OnCancel() override;
  void OnKind(UINT button);
  void OnEquation();
  void OnDirection();
  void OnPrecision();
  void OnStyle();
  void OnHeightChosen();
  void OnHeightTyped();
  void OnHeightLeft();
  void OnPickHeight();
  void OnLayerFilter();
  DECLARE_MESSAGE_MAP()

 private:
  void LoadState();
  void SaveState() const;
  void ShowLook();
  void ShowPreview();

  RoadCornerLook look_, before_;  // now, and when the dialog opened
  CString shownHeight_;           // before anything was typed over it
  CToolTipCtrl tip_;
  CustomBtnStyle layerFilter_;
  CButtonEx pickHeight_;
  CStatic preview_;
  CBitmap picture_;
};
