// Dialogs 52007 and 1276.
#include "annotate/symbol/index/point_index_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/symbol/restart.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/painting/device_context.h"

// Lets the user choose the outline of a pointing symbol while the symbol is being placed. Handlers
// first bring the control's value into settings_.frame and then call RestartSymbol, so that the
// symbol is begun again and SaveToEntity gives it the new outline. The frame is read from the
// registry before the lists are filled and written back when the window goes. Both dialogs share
// this code through the template, one instance for each base class.
static constexpr int kFirstPicture = 52011;  // of four, one for each style
using Fields = IndexFrameFields;

BEGIN_TEMPLATE_MESSAGE_MAP(PointIndexDialog, Base, IndexDialog<Base>)
ON_COMMAND_RANGE(kFirstPicture, kFirstPicture + 3, &ThisClass::OnStyle)
ON_CBN_SELCHANGE(Fields::kLineType, &ThisClass::OnLineType)
ON_CBN_SELCHANGE(Fields::kLineWidth, &ThisClass::OnLineWidthChosen)
ON_CBN_SELCHANGE(Fields::kCornerRadius, &ThisClass::OnCornerRadiusChosen)
ON_CBN_KILLFOCUS(Fields::kLineWidth, &ThisClass::OnLineWidthLeft)
ON_CBN_KILLFOCUS(Fields::kCornerRadius, &ThisClass::OnCornerRadiusLeft)
ON_WM_PAINT()
ON_WM_DESTROY()
END_MESSAGE_MAP()

template <class Base>
const wchar_t* PointIndexDialog<Base>::FirstPrompt() const {
  // For a rectangle the start point is its first corner, otherwise the place pointed at.
  return RangeStyle() >= TDbSymbIndexPointer::kRectangleRange ? L"\n请点取索引范围的第一个角点<退出>: "
                                                              : L"\n请给出索引节点的位置<退出>: ";
}

template <class Base>
void PointIndexDialog<Base>::KeepFixedAngle() {
  // Both sets get the angle, so the other dialog opens with it as well.
  for (IndexSettings* const settings : {&g_pointIndex, &g_pointIndexNew}) {
    settings->angle = this->FixedAngle();
    settings->fixedAngle = this->HasFixedAngle();
  }
}

template <class Base>
void PointIndexDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  IndexDialog<Base>::DoDataExchange(exchange);
  fields_.Exchange(exchange);
}

static TRegProperty UserFrame(const wchar_t* user) {
  return {CString(GetRegLocation()) + L"\\Dialogs", user};
}

template <class Base>
BOOL PointIndexDialog<Base>::OnInitDialog() {
  IndexFrame& frame = this->settings_.frame;
  const auto user = UserFrame(user_);
  user.GetValue(L"LineStyle", frame.lineType);
  user.GetValue(L"LineWidth", frame.lineWidth);
  user.GetValue(L"Radius", frame.cornerRadius);
  // style has no value unless the read succeeds, and a number outside the four styles leaves the
  // remembered one in place.
  if (int style; user.GetValue(L"PointIndexStyle", style) && style >= TDbSymbIndexPointer::kNoRange &&
                 style <= TDbSymbIndexPointer::kRoundedRange)
    frame.style = style;
  IndexDialog<Base>::OnInitDialog();
  fields_.Fill();
  fields_.EnableForStyle();
  // FALSE keeps Windows from giving the focus to the first control.
  return FALSE;
}

template <class Base>
void PointIndexDialog<Base>::OnDestroy() {
  const IndexFrame& frame = this->settings_.frame;
  auto user = UserFrame(user_);
  user.SetValue(L"LineStyle", frame.lineType);
  user.SetValue(L"LineWidth", frame.lineWidth);
  user.SetValue(L"Radius", frame.cornerRadius);
  user.SetValue(L"PointIndexStyle", frame.style);
  IndexDialog<Base>::OnDestroy();
}

template <class Base>
void PointIndexDialog<Base>::OnPaint() {
  CPaintDC dc(this);
  for (int i = 0; i < 4; i++) {
    const CString slide = Formatted(L"kivra(POINTTNDEX%d)", i + 1);
    // Pictures count from 0 and styles from 1: the third picture, 52013, shows style 3, the
    // rectangle.
    PaintChoice(*this, kFirstPicture + i, slide, i + 1 == RangeStyle());
  }
}

template <class Base>
void PointIndexDialog<Base>::OnStyle(UINT picture) {
  // Takes in what the other controls show before the symbol is begun again.
  this->UpdateData(TRUE);
  this->settings_.frame.style = static_cast<int>(picture) - kFirstPicture + 1;
  fields_.EnableForStyle();
  // OnPaint marks the chosen picture, so it has to run again.
  this->Invalidate();
  RestartSymbol(*this, this->restart);
}

template <class Base>
void PointIndexDialog<Base>::OnLineType() {
  this->UpdateData(TRUE);
  RestartSymbol(*this, this->restart);
}
template <class Base>
void PointIndexDialog<Base>::OnLineWidthChosen() {
  fields_.TakeLineWidth();
  RestartSymbol(*this, this->restart);
}
template <class Base>
void PointIndexDialog<Base>::OnCornerRadiusChosen() {
  fields_.TakeCornerRadius();
  RestartSymbol(*this, this->restart);
}

template <class Base>
void PointIndexDialog<Base>::SaveToEntity(TDbSymbIndexPointer* index) {
  IndexDialog<Base>::SaveToEntity(index);
  index->SetPointIndexStyle(RangeStyle());
  fields_.SaveTo(*index);
}

// The bodies above are visible in this source alone, so both instances must be made here.
template class PointIndexDialog<CBaseTextDlg>;
template class PointIndexDialog<CBaseTextDlgNew>;
