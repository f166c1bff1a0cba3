// Small services for the module's dialogs.
#include "annotate/frame/dialogs.h"

#include <cwchar>
#include <utility>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/module_resources.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/view/current_colors.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/slides.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/window/window_place.h"

bool OpenBesidePrompts(CModelessDialog& dialog, UINT templateId) {
  const ModuleResources resources;
  if (!dialog.Create(templateId, MainFrame())) return false;
  dialog.ShowWindow(SW_SHOW);
  DrawingView()->SetFocus();
  return true;
}

void PromptDialog::Cancel(Event event) {
  if (event_ == Event::Closed || (HasEvent() && event != Event::Closed)) return;
  event_ = event;
  acedPostCommand(L"\x1b");
}

void PromptDialog::OnCancel() {
  if (!IsModeless()) return CModelessDialog::OnCancel();
  Cancel(Event::Closed);
}

static constexpr wchar_t kProgram[] = L"岱衡软件";

void Tell(CWnd& owner, const wchar_t* text, UINT icon) {
  owner.MessageBox(text, kProgram, icon);
}

bool Ask(CWnd& owner, const wchar_t* question) {
  return owner.MessageBox(question, kProgram, MB_OKCANCEL) == IDOK;
}

int SaveAndDestroyWindow(CWnd* dialog) {
  dialog->UpdateData(TRUE);
  return dialog->DestroyWindow();
}

LRESULT HeightOnlyNcHitTest(LRESULT hit) {
  switch (hit) {
    case HTLEFT:
    case HTRIGHT:
      return HTCLIENT;
    case HTTOPLEFT:
    case HTTOPRIGHT:
      return HTTOP;
    case HTBOTTOMLEFT:
    case HTBOTTOMRIGHT:
      return HTBOTTOM;
    default:
      return hit;
  }
}

void OffsetDlgItemY(CWnd* dialog, int controlId, double shift) {
  CWnd* const control = dialog->GetDlgItem(controlId);
  if (!control) return;
  const CRect place = PlaceInParent(*control);
  control->SetWindowPos(nullptr, place.left, place.top + static_cast<int>(shift), 0, 0,
                        SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

int PickPaperLength(LumCAcUiDialog& dialog, const wchar_t* prompt, CString& length, bool asksAgain) {
  const XPushAutoHide hidden(dialog);
  dialog.UpdateData(TRUE);
  double distance = _wtof(length) * DocGetPScale();
  dialog.BeginEditorCommand();
  int answer;
  do answer = GetDistWithDefault(prompt, distance, kAboveZero);
  while (asksAgain && answer == RTCAN);
  dialog.CompleteEditorCommand(TRUE);
  // A shorter one would read 0.0.
  if (const double picked = distance / DocGetPScale(); answer == RTNORM && picked >= 0.05)
    length.Format(L"%.1f", picked);
  dialog.UpdateData(FALSE);
  return answer;
}

void WidenToShow(CWnd* dialog, int controlId) {
  CRect control, window;
  dialog->GetDlgItem(controlId)->GetWindowRect(control);
  dialog->GetWindowRect(window);
  if (control.right <= window.right) return;
  window.right = control.right + static_cast<int>(10 * LumUtility::GetXInchZoom());
  dialog->MoveWindow(window);
}

void PaintSlide(CWnd& control, const wchar_t* slide, COLORREF ground) {
  CRect area;
  control.GetClientRect(area);
  CDC* const dc = control.GetDC();
  TImageDrawDC painter;
  painter.InitDC(dc, area, ground);
  painter.PaintSlide(slide);
  control.ReleaseDC(dc);
}

void PaintChoice(CWnd& dialog, int controlId, const wchar_t* slide, bool isChosen) {
  constexpr COLORREF kWhite = 0xFFFFFF, kBlack = 0, kRed = 255;
  CWnd* const picture = dialog.GetDlgItem(controlId);
  if (!picture) return;
  PaintSlide(*picture, slide, isChosen ? kWhite : kBlack);
  CRect area = PlaceInParent(*picture);
  area.InflateRect(1, 1);
  const CBrush frame(isChosen ? kRed : kWhite);
  CClientDC(&dialog).FrameRect(area, &frame);
}

COLORREF DrawingGround() {
  AcColorSettings colors;
  acedGetCurrentColors(&colors);
  return colors.dwGfxModelBkColor;
}

BOOL GiveTipText(NMHDR* header, LRESULT* result, UINT textId) {
  auto* const question = reinterpret_cast<TOOLTIPTEXTW*>(header);
  if (question->uFlags & TTF_IDISHWND) return FALSE;
  const ModuleResources resources;
  const CString text = LoadResourceText(textId ? textId : static_cast<UINT>(header->idFrom));
  std::wcsncpy(question->szText, text, std::size(question->szText) - 1);
  *result = 0;
  return TRUE;
}

void PopResourceHandle() {
  acDocManager->popResourceHandle();
}

ModuleResources::ModuleResources() {
  acDocManager->pushResourceHandle(g_ArxModule.GetModuleResourceInstance());
}

void RestartMark::Set() {
  if (!std::exchange(isSet_, true)) acedPostCommand(L"\x1b");
}
