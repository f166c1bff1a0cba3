// A row of small pictures in a dialog.
#include "annotate/frame/option_bar.h"

#include <vector>

#include "annotate/frame/dialogs.h"
#include "platform/package/utility.h"

// Builds a toolbar from a list of command ids, with the module's resources current so that the
// bitmap is found. A 0 becomes a separator and uses up no image: 5, 6, 0, 7 get the images 0, 1,
// none, 2. The zoomed picture's id also serves as the control's id.
void MakeOptionBar(CToolBarCtrl& bar, CWnd* dialog, UINT picture, std::span<const int> buttons) {
  const ModuleResources resources;
  const auto id = static_cast<UINT>(LumUtility::SetZoomBtnImg(static_cast<int>(picture)));
  std::vector<TBBUTTON> items;
  int images = 0;
  for (const int button : buttons)
    if (button)
      items.push_back({.iBitmap = images++, .idCommand = button, .fsStyle = TBSTYLE_CHECKGROUP});
    else
      items.push_back({.fsStyle = TBSTYLE_SEP});
  bar.Create(WS_CHILD | TBSTYLE_TOOLTIPS | TBSTYLE_FLAT | CCS_ADJUSTABLE | CCS_BOTTOM, RECT(), dialog, id);
  bar.SetBitmapSize(
      {static_cast<int>(16 * LumUtility::GetXInchZoom()), static_cast<int>(15 * LumUtility::GetYInchZoom())});
  bar.AddBitmap(images, id);
  bar.AddButtons(static_cast<int>(items.size()), items.data());
  bar.AutoSize();
}
