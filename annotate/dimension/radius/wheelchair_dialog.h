// Settings of the turning circles of wheelchairs. They outlive the dialog.
#pragma once

#include "annotate/frame/settings_file.h"
#include "platform/package/modeless_dialog.h"

struct WheelchairSettings {
  int byTwoPoints = 0;  // the circle is placed by an end of its diameter and a direction, else by its centre
  int isDimension = 1;  // a diameter dimension across it, else a wheelchair
  CString diameter = L"1500";  // millimetres
  void Exchange(SettingsWay way);
};
extern WheelchairSettings g_wheelchair;

// Run with DoModal while the module's resources are current.
class CWheelChariDimSetDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CWheelChariDimSetDlg)
 public:
  explicit CWheelChariDimSetDlg(CWnd* parent) : CModelessDialog(57203, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  void OnOK() override;
  void OnPaint();
  void OnWheelchair() { Choose(0); }
  void OnDimension() { Choose(1); }
  void OnDiameterLeft() { UpdateData(TRUE); }
  DECLARE_MESSAGE_MAP()

 private:
  void Choose(int isDimension);
  void PaintChoices();
};
