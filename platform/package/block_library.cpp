// The browser of library files.
#include "platform/package/block_library.h"

#include "platform/host/editor/editor.h"
#include "platform/host/editor/modules.h"
#include "platform/kernel/services/slides.h"
#include "platform/windows/controls/controls.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/text_file.h"
#include "platform/windows/window/resources.h"

namespace {

// Lets the user choose an item of a library from a list with a picture beside it, and returns it
// to the calling Lisp code as a name with the number in brackets. Loading the module defines two
// functions, which share Choose and differ only in the form of that name. The dialog reads the
// library when it is constructed, so Choose can turn away an empty one before showing anything.
// The index chosen ties list, picture and result together.
constexpr int kList = 10, kPicture = 11;

struct LibraryItem {
  CString number, caption;
};

// A library's list has a line for each item: 00000026|caption.
std::vector<LibraryItem> ReadLibrary(const CString& path) {
  std::vector<LibraryItem> items;
  // Lines without a bar, or with nothing before it, are skipped. A file without a usable line thus
  // gives an empty list, which Choose reports as unreadable.
  for (const CString& line : ReadTextLines(path))
    if (const int bar = line.Find(L'|'); bar > 0) items.push_back({line.Left(bar), line.Mid(bar + 1)});
  return items;
}

CString TitleOf(const CString& path) {
  // Without a backslash ReverseFind gives -1, and the whole path is the file. Only the last ending
  // goes: "C:\lib\doors.v2.tk" gives "doors.v2".
  const CString file = path.Mid(path.ReverseFind(L'\\') + 1);
  const int dot = file.ReverseFind(L'.');
  return dot < 0 ? file : file.Left(dot);
}

class Picture : public CStatic {
 public:
  // Only marks the control as outdated; the slide is drawn when the next WM_PAINT arrives.
  void Show(const CString& slide) {
    slide_ = slide;
    Invalidate();
  }

 protected:
  void OnPaint() {
    // Needed even if nothing were drawn: it marks the area as valid, or Windows would keep sending
    // WM_PAINT.
    CPaintDC dc(this);
    CRect area;
    GetClientRect(area);
    TImageDrawDC painter;
    painter.InitDC(&dc, area, RGB(255, 255, 255));
    painter.PaintSlide(slide_);
  }
  DECLARE_MESSAGE_MAP()

 private:
  CString slide_;
};
BEGIN_MESSAGE_MAP(Picture, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

class LibraryDialog : public CDialog {
 public:
  LibraryDialog(const CString& library, const CString& current)
      : title_(TitleOf(library)), items_(ReadLibrary(library)) {
    // The brackets make sure that the whole number matches, not a part of a longer one. Without a
    // match chosen stays -1 and the list opens with no selection.
    for (size_t i = 0; i < items_.size(); i++)
      if (current.Find(L"(" + items_[i].number + L")") >= 0) chosen = static_cast<int>(i);
  }

  intptr_t Run() {
    constexpr DWORD shown = WS_CHILD | WS_VISIBLE;
    DialogTemplate layout;
    layout.id = kLibraryDialog;
    layout.caption = L"图库 - " + title_;
    layout.style = WS_POPUP | WS_CAPTION | WS_SYSMENU;
    layout.size = {0, 0, 320, 190};
    layout.controls = {
        {"ListBox",
         L"",
         kList,
         0,
         shown | WS_BORDER | WS_VSCROLL | WS_TABSTOP | LBS_NOTIFY,
         {8, 8, 100, 154}},
        {"Static", L"", kPicture, 0, shown, {116, 8, 196, 154}},
        {"Button", L"确定", IDOK, 0, shown | WS_TABSTOP | BS_DEFPUSHBUTTON, {200, 169, 50, 14}},
        {"Button", L"取消", IDCANCEL, 0, shown | WS_TABSTOP, {258, 169, 50, 14}}};
    return RunFrom(layout);
  }
  bool IsEmpty() const { return items_.empty(); }
  // "00000026", or empty: nothing is chosen.
  CString Number() const { return chosen < 0 ? CString() : items_[chosen].number; }

  int chosen = -1;

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    DDX_Control(exchange, kPicture, picture_);
    DDX_LBIndex(exchange, kList, chosen);
  }
  BOOL OnInitDialog() override {
    auto* const list = dynamic_cast<CListBox*>(GetDlgItem(kList));
    // The lines go in before the base class runs, because its data exchange selects the line
    // chosen, which must exist by then. It also binds picture_, so ShowChosen has to wait until
    // after it.
    for (const auto& item : items_) list->AddString(item.caption);
    CDialog::OnInitDialog();
    ShowChosen();
    return TRUE;
  }
  void OnSelect() {
    // Brings the list's selection into chosen, which ShowChosen reads through Number.
    UpdateData(TRUE);
    ShowChosen();
  }
  DECLARE_MESSAGE_MAP()

 private:
  // A slide is named by library and number, as in "doors(00000026)".
  void ShowChosen() { picture_.Show(title_ + L"(" + Number() + L")"); }

  CString title_;
  std::vector<LibraryItem> items_;
  Picture picture_;
};
BEGIN_MESSAGE_MAP(LibraryDialog, CDialog)
ON_LBN_SELCHANGE(kList, &LibraryDialog::OnSelect)
ON_LBN_DBLCLK(kList, &LibraryDialog::OnOK)
END_MESSAGE_MAP()

// Arguments: the function's name, the library's list, T or nil, the item chosen so far.
int Choose(const resbuf* arguments, bool withPath, resbuf** result) {
  const resbuf* const library = arguments->rbnext;
  if (!library || library->restype != RTSTR) return RTERROR;
  // The list begins with the function's name, so this steps over the library and the argument
  // behind it. It may be missing or no string; then nothing is selected beforehand.
  const resbuf* const current = library->rbnext ? library->rbnext->rbnext : nullptr;
  const CString path = library->resval.rstring;
  LibraryDialog dialog(path, current && current->restype == RTSTR ? current->resval.rstring : L"");
  if (dialog.IsEmpty()) {
    acutPrintf(L"\n图库文件无法读取: %s", ShownPath(path));
    return RTERROR;
  }
  if (dialog.Run() != IDOK) return RTCAN;
  // Confirming without a selection is no cancel: the caller gets nil and a normal return.
  if (dialog.chosen < 0) {
    *result = acutBuildList(RTNIL, RTNONE);
    return RTNORM;
  }
  // For item 00000026 of "C:\lib\doors.tk" the result is "C:\lib\doors.tk(00000026)" with the path
  // and "Doors(00000026)" without it.
  CString name = TitleOf(path);
  if (withPath)
    name = path.Left(path.ReverseFind(L'\\') + 1) + name + L".tk";
  else
    name = name.Left(1).MakeUpper() + name.Mid(1);
  *result = acutBuildList(RTSTR, (name + L"(" + dialog.Number() + L")").GetString(), RTNONE);
  return RTNORM;
}

int Start(int message, void*) {
  if (message == static_cast<int>(ModuleMessage::Load)) {
    DefineOwnFunction(
        L"IGKW", [](const resbuf* arguments, resbuf** result) { return Choose(arguments, false, result); });
    DefineOwnFunction(
        L"Itkwman", [](const resbuf* arguments, resbuf** result) { return Choose(arguments, true, result); });
  }
  return 0;
}
// Initialising this constant registers the module before anything calls it; the comma discards the
// call's own result and leaves true.
[[maybe_unused]] const bool isKnown = (DefineOwnModule(L"vek_blklib.arx", Start), true);

}  // namespace
