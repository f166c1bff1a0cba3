// Dialog 1017.
#include "annotate/axis/dims/grid_dimension_dialog.h"

#include "annotate/frame/dialogs.h"
#include "platform/windows/painting/device_context.h"

IMPLEMENT_DYNAMIC(CDimAxisLabelDlg, LumCAcUiDialog)

namespace {

enum Control : int {
  kFirst = 1032,
  kFromPrevious = 1033,
  kLabelSides = 1034,
  kDimSides = 1037,
  kLastSide = 1039,
  kPreview = 1040
};

}  // namespace

BEGIN_MESSAGE_MAP(CDimAxisLabelDlg, LumCAcUiDialog)
ON_COMMAND_RANGE(kFromPrevious, kLastSide, &CDimAxisLabelDlg::OnOptionChanged)
ON_WM_PAINT()
END_MESSAGE_MAP()

void CDimAxisLabelDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Text(exchange, kFirst, m_strFirst);
  DDX_Check(exchange, kFromPrevious, m_bFromPrevious);
  // DDX_Radio stores the position of the button in its group, so the order of the buttons has to
  // match Sides.
  DDX_Radio(exchange, kLabelSides, m_nLabelSide);
  DDX_Radio(exchange, kDimSides, m_nDimSide);
  // Saving ends here. The enabled state and the preview follow when values are written to the
  // controls, which is why OnOptionChanged saves first and then loads.
  if (exchange->m_bSaveAndValidate) return;
  EnableItems({kFirst}, !m_bFromPrevious);
  PaintPreview();
}

void CDimAxisLabelDlg::OnOptionChanged(UINT) {
  UpdateData(TRUE);
  UpdateData(FALSE);
}

void CDimAxisLabelDlg::PaintPreview() {
  CWnd* const preview = GetDlgItem(kPreview);
  if (!preview) return;
  const bool known = m_nDimSide >= 0 && m_nDimSide <= 2 && m_nLabelSide >= 0 && m_nLabelSide <= 2;
  // Nine slides cover the combinations: both choices at kBothSides give 3 * 2 + 2 + 1 = 9. A group
  // without a checked button holds -1 and leads to slide 0.
  const CString slide = Formatted(L"Kivra(AxisLab%d)", known ? 3 * m_nDimSide + m_nLabelSide + 1 : 0);
  PaintSlide(*preview, slide, DrawingGround());
}

void CDimAxisLabelDlg::OnPaint() {
  // Needed although dc is not used: it validates the update region, without which WM_PAINT would
  // keep coming.
  CPaintDC dc(this);
  PaintPreview();
}
