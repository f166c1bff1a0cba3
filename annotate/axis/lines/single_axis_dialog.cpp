// Dialog 1162.
#include "annotate/axis/lines/single_axis_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/text_combos.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"

// Keeps the choices for single axes in members that are loaded from the user's settings when the
// dialog opens and written back by SaveAndClose. Type and overshoot are fetched from the controls
// when asked for, while the layer is followed by its own handler, as the data exchange leaves it
// out. A change of type also restarts the prompt beside the dialog.
IMPLEMENT_DYNAMIC(CDrawSingleAxis, CModelessDialog)

namespace {

// Consecutive numbers, 1328 to 1333, which must match the dialog's controls.
enum Control : int { kStraight = 1328, kArc, kHasOverDist, kOverDist, kLayerLabel, kLayer };

}  // namespace

BEGIN_MESSAGE_MAP(CDrawSingleAxis, CModelessDialog)
ON_BN_CLICKED(kStraight, &CDrawSingleAxis::OnTypeChanged)
ON_BN_CLICKED(kArc, &CDrawSingleAxis::OnTypeChanged)
ON_BN_CLICKED(kHasOverDist, &CDrawSingleAxis::OnOverDistToggled)
ON_EN_KILLFOCUS(kOverDist, &CDrawSingleAxis::OnOverDistLeft)
ON_CBN_SELCHANGE(kLayer, &CDrawSingleAxis::OnLayerChanged)
END_MESSAGE_MAP()

void CDrawSingleAxis::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kStraight, type_);
  DDX_Check(exchange, kHasOverDist, hasOverDist_);
  // Text that is no unsigned number is passed over, and the last good value stays.
  if (const CString typed = GetDlgItem(kOverDist)->GetWindowTextW(); !exchange->m_bSaveAndValidate)
    SetDlgItemText(kOverDist, overDist_);
  else if (ReadNumber(typed, NumberKind::kUnsigned))
    overDist_ = typed;
}

void CDrawSingleAxis::Exchange(SettingsWay way) {
  const SettingsExchange stored(UserSettings(), way);
  stored.Value(L"SingleAxisType", type_);
  stored.Value(L"IsOverDist", hasOverDist_);
  stored.Value(L"OverDist", overDist_);
  stored.Value(L"SingleAxisLayer", layer_);
}

BOOL CDrawSingleAxis::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  // The stored values come first: the steps below enable, fill and show the controls from them.
  Exchange(SettingsWay::kRead);
  EnableItems({kOverDist}, hasOverDist_);
  OfferLayers();
  UpdateData(FALSE);
  return TRUE;
}

// The choice of a layer, where the package serves several trades; else the dialog ends above it.
void CDrawSingleAxis::OfferLayers() {
  TDPtrList<CString> names(1);
  offersLayers_ = IsSpecialtyVer() && GetSpecialAxisLayersName(names) > 1;
  auto& layers = Combo(kLayer);
  if (offersLayers_) return FillLayers(layers, names, layer_);
  CRect window, row;
  GetWindowRect(window);
  layers.GetWindowRect(row);
  ShowItems({kLayerLabel, kLayer}, false);
  // Both rectangles are in screen coordinates, so the top of the hidden row can serve directly as
  // the new bottom edge.
  window.bottom = row.top;
  MoveWindow(window);
}

void CDrawSingleAxis::SaveAndClose() {
  // The controls must be read while the window still exists.
  UpdateData(TRUE);
  Exchange(SettingsWay::kWrite);
  DestroyWindow();
}

bool CDrawSingleAxis::IsArc() {
  UpdateData(TRUE);
  return type_ == 1;
}

double CDrawSingleAxis::GetOverDist() {
  UpdateData(TRUE);
  // Switching the overshoot off gives 0 but leaves the typed length in overDist_ for the next
  // time.
  return hasOverDist_ ? FromMillimetres(_wtof(overDist_)) : 0;
}

CString CDrawSingleAxis::GetAxisLayer() const {
  // Without a choice the stored layer is ignored, though SaveAndClose still writes it back.
  return offersLayers_ ? layer_ : CString(LAY_AXIS);
}

void CDrawSingleAxis::OnTypeChanged() {
  UpdateData(TRUE);
  Restart();
}

void CDrawSingleAxis::OnOverDistToggled() {
  UpdateData(TRUE);
  EnableItems({kOverDist}, hasOverDist_);
}

void CDrawSingleAxis::OnOverDistLeft() {
  TypedNumber(*this, kOverDist, overDist_, NumberKind::kUnsigned).Left();
}

void CDrawSingleAxis::OnLayerChanged() {
  const auto& layers = Combo(kLayer);
  // Without a selection GetCurSel is negative, and the former layer stays.
  if (layers.GetCurSel() >= 0) layers.GetLBText(layers.GetCurSel(), layer_);
}
