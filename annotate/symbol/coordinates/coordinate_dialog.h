// Dialog 1033, the settings of coordinate marks; and 6096, those of them by which marks are checked.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "platform/package/modeless_dialog.h"

class CCoordDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CCoordDlg)
 public:
  // Run with DoModal while the module's resources are current.
  CCoordDlg(UINT templateId, CWnd* parent);
  void SetNorth(double direction);  // WCS, radians
  double GetNorth() const;
  void SetNumber(const CString& next) { number_ = next; }  // of the next mark
  const CString& GetNumber() const { return number_; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void Refresh();
  void OnPickHeight();
  void OnPickNorthArrow();
  void OnNorthAngle();
  void OnSetCoordSystem();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableControls();

  CoordinateSettings settings_ = g_coordinates;  // what the user has chosen counts from OK on
  int metres_, precision_, ab_, arrowStyle_;
  CString north_, height_;  // degrees; paper millimetres
  CString number_;
  ShownNumber exactNorth_, exactHeight_;
  CButtonEx pickHeight_, setSystem_, pickArrow_, northAngle_;
};
