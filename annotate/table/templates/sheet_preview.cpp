// Paints the slide of a template.
#include "annotate/table/templates/sheet_preview.h"

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/slides.h"
#include "platform/windows/painting/images.h"

// Paints the slide whose name the owner holds, with a hand as the cursor over it.
BEGIN_MESSAGE_MAP(CSheetPreview, CStatic)
ON_WM_PAINT()
ON_WM_SETCURSOR()
END_MESSAGE_MAP()

void CSheetPreview::OnPaint() {
  CPaintDC dc(this);
  CRect area;
  GetClientRect(area);
  TImageDrawDC painter;
  painter.InitDC(&dc, area, DrawingGround());
  // The name is appended as it is, so the path must already end in a separator.
  painter.PaintSlide(VekGeLib::g_sDwbPath + name_);
}

BOOL CSheetPreview::OnSetCursor(CWnd*, UINT, UINT) {
  SetCursor(LoadCursor(nullptr, IDC_HAND));
  // TRUE stops further handling, which would set the default cursor again.
  return TRUE;
}
