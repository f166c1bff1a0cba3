// Dialog 33016.
#include "annotate/text/tools/frame_dialog.h"

#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/registry.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"

// Holds the settings for framing texts in fields that the controls, the registry and the command
// share. The constructor loads them and converts the sizes to the drawing's unit, OnInitDialog
// shows them, and the handlers copy each choice or typed number into its field as it is made. The
// getters can therefore be asked while the dialog is still open. Cancelling only hides the window,
// so the fields outlive it until the command saves them.
IMPLEMENT_DYNAMIC(CTextAddFrameDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CTextAddFrameDlg, CModelessDialog)
ON_WM_CTLCOLOR()
ON_BN_CLICKED(kRectangle, &CTextAddFrameDlg::OnType)
ON_BN_CLICKED(kRounded, &CTextAddFrameDlg::OnType)
ON_BN_CLICKED(kCircle, &CTextAddFrameDlg::OnType)
ON_CBN_SELCHANGE(kLineTypes, &CTextAddFrameDlg::OnLineType)
ON_CBN_SELCHANGE(kLineWidth, &CTextAddFrameDlg::OnLineWidthChosen)
ON_CBN_SELCHANGE(kRadius, &CTextAddFrameDlg::OnRadiusChosen)
ON_CBN_KILLFOCUS(kLineWidth, &CTextAddFrameDlg::OnLineWidthLeft)
ON_CBN_KILLFOCUS(kRadius, &CTextAddFrameDlg::OnRadiusLeft)
ON_CONTROL(EN_KILLFOCUS, kDistance, &CTextAddFrameDlg::OnDistanceLeft)
END_MESSAGE_MAP()

CTextAddFrameDlg::CTextAddFrameDlg(CWnd* parent) : CModelessDialog(33016, parent) {
  const int metres = DocGetCurMeterUnitDraw() != 0;
  radius_ = metres ? L"0.05" : L"50";
  // Still -1 after reading when no unit was stored; the sizes are then not read either, and the
  // defaults stand.
  int storedMetres = -1;
  Exchange(SettingsWay::kRead, storedMetres);
  // A radius of 50 stored without metres becomes 50 * 0.001 = 0.05 in a drawing in metres, and the
  // other way round with 1000. The distance is a ratio and needs no conversion.
  if (storedMetres >= 0 && storedMetres != metres)
    for (CString* const size : {&lineWidth_, &radius_})
      size->Format(L"%g", _wtof(*size) * (metres ? 0.001 : 1000));
  // Written back at once, so that the stored unit and the stored sizes agree from here on.
  SaveSettings();
}

void CTextAddFrameDlg::SaveSettings() {
  int metres = DocGetCurMeterUnitDraw() != 0;
  Exchange(SettingsWay::kWrite, metres);
}

void CTextAddFrameDlg::Exchange(SettingsWay way, int& metres) {
  const SettingsExchange stored(
      TRegProperty(CString(GetRegLocation()) + L"\\DialogConfig", L"TextAddFrameDlg"), way);
  // The unit goes first, because reading the sizes depends on it. The names are the keys of values
  // already stored: with another spelling those would no longer be found.
  stored.Value(L"dwgunit", metres);
  stored.Value(L"linetype", lineType_);
  if (metres >= 0) {  // else nothing tells the unit of the sizes
    stored.Value(L"textdistratio", distance_);
    stored.Value(L"linewdith", lineWidth_);
    stored.Value(L"chamcir", radius_);
  }
  stored.Value(L"radiocheck", type_);
}

void CTextAddFrameDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLineTypes, lineTypes_);
  // Gives the place of the ticked button in its group, counted from kRectangle, so the buttons
  // must stand in the order of FrameType.
  DDX_Radio(exchange, kRectangle, type_);
}

BOOL CTextAddFrameDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  AddTip(kDistanceLabel, L"本数值越大,生成的边框线距文字越远");
  if (DocGetCurMeterUnitDraw()) {
    FillSizes(kLineWidth, {L"0", L"0.01", L"0.02", L"0.03", L"0.04", L"0.05"}, lineWidth_);
    FillSizes(kRadius, {L"0", L"0.025", L"0.050", L"0.075", L"0.100", L"0.125", L"0.150"}, radius_);
  } else {
    FillSizes(kLineWidth, {L"0", L"10", L"20", L"30", L"40", L"50"}, lineWidth_);
    FillSizes(kRadius, {L"0", L"25", L"50", L"75", L"100", L"125", L"150"}, radius_);
  }
  // The search ignores case, so this puts both names back in capitals at their old places,
  // whatever case the list had. If a name is absent, place is -1: nothing is deleted and the name
  // is added at the end.
  for (const wchar_t* const name : {L"BYLAYER", L"BYBLOCK"}) {
    const int place = lineTypes_.FindStringExact(-1, name);
    lineTypes_.DeleteString(place);
    lineTypes_.InsertString(place, name);
  }
  if (const int chosen = lineTypes_.FindStringExact(-1, lineType_); chosen >= 0) {
    lineTypes_.SetCurSel(chosen);
  } else {
    lineType_ = L"BYLAYER";
    // Falls back to the first entry if even BYLAYER is not listed.
    lineTypes_.SetCurSel(std::max(lineTypes_.FindStringExact(-1, lineType_), 0));
  }
  SetComboDropWidth(this, lineTypes_);
  SetDlgItemText(kDistance, distance_);
  Combo(kRadius).EnableWindow(type_ == kRoundedFrame);
  return TRUE;
}

void CTextAddFrameDlg::FillSizes(int id, std::initializer_list<const wchar_t*> sizes, CString& size) {
  CComboBox& combo = Combo(id);
  for (const wchar_t* const entry : sizes) {
    const int index = combo.AddString(entry);
    // Compared as numbers: a stored 0.05 selects the entry 0.050, and the field takes over that
    // spelling.
    if (std::abs(_wtof(entry) - _wtof(size)) > 1e-6) continue;
    combo.SetCurSel(index);
    size = entry;
  }
  // Also shows a size that is in none of the entries, for which nothing was selected.
  combo.SetWindowText(size);
}

HBRUSH CTextAddFrameDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = CModelessDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kDistanceLabel) dc->SetTextColor(RGB(30, 144, 255));
  return brush;
}

void CTextAddFrameDlg::OnType() {
  // Brings type_ up to date first; otherwise the radius would be switched by the previous kind.
  UpdateData(TRUE);
  Combo(kRadius).EnableWindow(type_ == kRoundedFrame);
}

void CTextAddFrameDlg::OnLineType() {
  if (lineTypes_.GetCurSel() >= 0) lineTypes_.GetLBText(lineTypes_.GetCurSel(), lineType_);
}

void CTextAddFrameDlg::TakeChosen(int id, CString& size) {
  // Read from the list by index, because the edit field still shows the old text while the
  // selection change is reported.
  if (const int chosen = Combo(id).GetCurSel(); chosen >= 0) Combo(id).GetLBText(chosen, size);
}

void CTextAddFrameDlg::TakeTyped(int id, CString& size) {
  const CString before = size;
  // The distance stops here, since it is a plain edit field and Combo must not be used on it.
  if (!TypedNumber(*this, id, size, NumberKind::kUnsigned).Left() || size == before || id == kDistance)
    return;
  // A 5 becomes 5.0, and a radius of 10 becomes 10.0, while a line width of 10 stays as typed, as
  // does 0.5, which has its point already.
  const bool isShort = _wtof(size) < 10 || (id == kRadius && (size == L"10" || size == L"15"));
  if (isShort && size.Find(L'.') < 0) size += L".0";
  SetDlgItemText(id, size);
  if (const int listed = Combo(id).FindStringExact(-1, size); listed >= 0) Combo(id).SetCurSel(listed);
}

// Escape closes an open list first.
BOOL CTextAddFrameDlg::PreTranslateMessage(MSG* message) {
  const bool isEscape = message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE;
  if (!isEscape || lineTypes_.GetDroppedState() || Combo(kLineWidth).GetDroppedState() ||
      Combo(kRadius).GetDroppedState())
    return CModelessDialog::PreTranslateMessage(message);
  // Called directly, so that Escape works from whichever control has the focus.
  OnCancel();
  return TRUE;
}

// A blank ends the prompt that waits; texts that were picked there still get their frames.
void CTextAddFrameDlg::OnCancel() {
  // Set before the prompt is ended, so that the loop of the command sees it as soon as the
  // selection returns.
  isLeft_ = true;
  if (IsCommandWaiting()) VekExport::PostCommand(L" ");
  ShowWindow(SW_HIDE);
}
