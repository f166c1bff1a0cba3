// The toolbar of special characters that text dialogs have at their top.
#include "annotate/frame/textdlg/character_toolbar.h"

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/options.h"
#include "platform/package/utility.h"

void CreateCharacterToolBar(CToolBar& bar, CWnd* dialog, UINT id, UINT idOfProduct2) {
  const ModuleResources resources;
  const double zoom = LumUtility::GetXInchZoom();
  bar.Create(dialog);
  bar.LoadToolBar(LumUtility::SetZoomBtnImg(static_cast<int>(g_nProductId == 2 ? idOfProduct2 : id)));
  SIZE size{static_cast<int>(16 * zoom), static_cast<int>(15 * LumUtility::GetYInchZoom())};
  if (zoom > 1.0) size.cy = static_cast<int>(size.cy + LumUtility::GetYInchZoom());
  bar.SetSizes(size, size);
  bar.SetBarStyle(CBRS_ALIGN_TOP | CBRS_TOOLTIPS | CBRS_FLYBY);
  RepositionBars(dialog);
}

int GetToolBarLength(const CToolBarCtrl& bar) {
  int length = 0;
  CRect item;
  for (int i = 0; bar.GetItemRect(i, item); i++) length += item.Width();
  return length;
}

BOOL GiveCharacterTip(NMHDR* question, LRESULT* result) {
  UINT text = 0;
  if (g_nProductId == 2) switch (question->idFrom) {
      case 32781:
        text = 33000;
        break;
      case 32777:
        text = 33001;
        break;
      case 32778:
        text = 33002;
        break;
      case 32779:
        text = 33003;
        break;
    }
  return GiveTipText(question, result, text);
}
