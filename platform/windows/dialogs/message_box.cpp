// Message boxes: a dialog made by code, answered by hand or by the script.
#include <QApplication>
#include <QFontMetrics>

#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/resources.h"

namespace {

std::vector<ShownBox>& Boxes() {
  static std::vector<ShownBox> boxes;
  return boxes;
}

struct Button {
  int id;
  const wchar_t* text;
};
std::vector<Button> Buttons(UINT type) {
  const Button ok{IDOK, L"确定"}, cancel{IDCANCEL, L"取消"}, yes{IDYES, L"是(&Y)"}, no{IDNO, L"否(&N)"};
  switch (type & 0xF) {
    case MB_OKCANCEL:
      return {ok, cancel};
    case MB_YESNOCANCEL:
      return {yes, no, cancel};
    case MB_YESNO:
      return {yes, no};
    default:
      return {ok};
  }
}

// Units of the template for pixels, never fewer pixels.
int UnitsAcross(int pixels) {
  return (pixels * 4 + 5) / 6;
}
int UnitsDown(int pixels) {
  return (pixels * 8 + 11) / 12;
}

DialogTemplate Layout(const CString& text, const CString& caption, UINT type) {
  const QFontMetrics metrics(DefaultFont());
  const QRect room =
      metrics.boundingRect(QRect(0, 0, 560, 4000), Qt::TextWordWrap | Qt::TextExpandTabs, ToQt(text));
  const auto buttons = Buttons(type);
  const int icon = type & 0xF0 ? 30 : 0, width = UnitsAcross(room.width() + 8),
            height = UnitsDown(room.height() + 4);
  DialogTemplate box;
  box.caption = caption;
  box.style = WS_POPUP | WS_CAPTION | WS_SYSMENU;
  const int count = static_cast<int>(buttons.size());
  box.size = {0, 0,
              std::max({width + icon + 22, count * 56 + 14,
                        UnitsAcross(metrics.horizontalAdvance(ToQt(caption)) + 70)}),
              std::max(height, icon ? 22 : 0) + 46};
  if (icon)
    box.controls.push_back(
        {"Static", CString(), -1, -static_cast<int>(type & 0xF0), SS_ICON | WS_VISIBLE, {10, 10, 22, 22}});
  box.controls.push_back(
      {"Static", text, 0xFFFF, 0, SS_LEFT | WS_VISIBLE | WS_GROUP, {icon + 11, 12, width, height}});
  int left = box.size.right - count * 56 - 1;
  const int first = (type & MB_DEFBUTTON2) && count > 1 ? 1 : 0;
  for (int i = 0; i < count; i++, left += 56)
    box.controls.push_back({"Button",
                            CString(buttons[i].text),
                            buttons[i].id,
                            0,
                            (i == first ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON) | WS_VISIBLE | WS_TABSTOP,
                            {left, box.size.bottom - 21, 50, 14}});
  return box;
}

class BoxDialog : public CDialog {
 public:
  BoxDialog(CWnd* owner, const CString& text, int fallback)
      : CDialog(0, owner), text_(text), fallback_(fallback) {}

 protected:
  BOOL OnInitDialog() override {
    Native()->box = true;
    SetDefID(static_cast<UINT>(fallback_));
    if (CWnd* button = GetDlgItem(fallback_)) button->SetFocus();
    int answer = 0;
    // A script answers with the step after the one that opened the box.
    if (DrawingLink* link = GetDrawingLink()) {
      if (link->TakeBoxAnswer(text_, answer))
        EndDialog(GetDlgItem(answer) ? answer : fallback_);
      else if (link->IsHeadless())
        EndDialog(fallback_);
    }
    return FALSE;
  }
  BOOL OnCommand(WPARAM wParam, LPARAM) override {
    if (GetDlgItem(LOWORD(wParam)))
      EndDialog(LOWORD(wParam));
    else if (LOWORD(wParam) == IDCANCEL)
      OnCancel();
    return TRUE;
  }
  void OnCancel() override {  // the close box and Esc: only where there is something to cancel
    if (GetDlgItem(IDCANCEL))
      EndDialog(IDCANCEL);
    else if (!GetDlgItem(IDNO))
      EndDialog(IDOK);
  }

  const CString text_;
  const int fallback_;

 public:
  int Fallback() const { return fallback_; }
};

}  // namespace

const std::vector<ShownBox>& ShownBoxes() {
  return Boxes();
}
void ForgetShownBoxes() {
  Boxes().clear();
}

int MessageBox(HWND owner, const wchar_t* text, const wchar_t* caption, UINT type) {
  const CString title(caption ? caption : L"错误");
  const size_t place = Boxes().size();
  Boxes().push_back({title, CString(text), type, 0});
  const auto buttons = Buttons(type);
  BoxDialog box(owner, CString(text), buttons[(type & MB_DEFBUTTON2) && buttons.size() > 1 ? 1 : 0].id);
  int answer = static_cast<int>(box.RunFrom(Layout(CString(text), title, type)));
  // Nobody answered: a run that was aborted, or one without a user.
  if (std::none_of(buttons.begin(), buttons.end(), [&](const Button& button) { return button.id == answer; }))
    answer = box.Fallback();
  if (place < Boxes().size()) Boxes()[place].answer = answer;
  return answer;
}

int AfxMessageBox(const wchar_t* text, UINT type, UINT) {
  // The program's name stands in the caption, as the module's own boxes have it.
  return MessageBox(CWnd::GetActiveWindow(), text, L"岱衡软件",
                    type & 0xF0 ? type : type | MB_ICONEXCLAMATION);
}
