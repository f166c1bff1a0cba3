// The look of tips that explain a field.
#include "annotate/frame/controls/blue_tips.h"

#include "platform/windows/painting/device_context.h"

void CreateBlueTips(CToolTipCtrl& tips, CWnd& dialog) {
  constexpr int kDelay = 200;
  tips.Create(&dialog);
  tips.SetDelayTime(kDelay);
  tips.SetTipTextColor(RGB(0, 0, 255));
  tips.SetTipBkColor(RGB(255, 255, 255));
  tips.Activate(TRUE);
}
