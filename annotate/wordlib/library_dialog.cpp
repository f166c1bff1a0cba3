// Dialog 1049.
#include "annotate/wordlib/library_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window_place.h"

IMPLEMENT_DYNAMIC(CArchTextLibDlg, CInsTextDlg)

namespace {

enum Control : int {
  kHeight = 1019,
  kStyle,
  kWord = 1077,
  kModify = 1085,
  kExport,
  kAdd,
  kImport = 1089,
  kWords,
  kSortedWords,
  kFolders = 1101,
  kFrame = 1501,
  kReplaceText = 5077,
  kAlignment = 6012,
  kPickText = 6238,
  kBar = 6280
};

}  // namespace

// The column at the right.
static constexpr int kColumn[] = {kFrame,  1080,    kAlignment,   1081,      1082,    kHeight, kStyle,
                                  kImport, kExport, kReplaceText, kPickText, kModify, kAdd};

static CString textHeight, textStyle;

BEGIN_MESSAGE_MAP(CArchTextLibDlg, CInsTextDlg)
ON_BN_CLICKED(kImport, &CArchTextLibDlg::OnImport)
ON_BN_CLICKED(kExport, &CArchTextLibDlg::OnExport)
ON_BN_CLICKED(kReplaceText, &CArchTextLibDlg::OnReplaceText)
ON_BN_CLICKED(kPickText, &CArchTextLibDlg::OnPickText)
ON_WM_DESTROY()
ON_WM_TIMER()
ON_WM_SIZE()
ON_WM_SIZING()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

CArchTextLibDlg::CArchTextLibDlg(CWnd* parent) : CInsTextDlg(1049, parent) {
  if (textHeight.IsEmpty()) textHeight.Format(L"%g", GetTextHeightByTs(kTextPlain));
  if (textStyle.IsEmpty()) textStyle = GetTextStyleName(kTextPlain);
}

void CArchTextLibDlg::DoDataExchange(CDataExchange* exchange) {
  CInsTextDlg::DoDataExchange(exchange);
  DDX_CBIndex(exchange, kAlignment, alignIndex_);
  ExchangeNumberText(exchange, kHeight, textHeight, NumberKind::kPositive);
  ExchangeChosenName(exchange, kStyle, textStyle);
}

BOOL CArchTextLibDlg::OnInitDialog() {
  SetDialogName(L"CArchTextLibDlg");
  auto& alignments = Combo(kAlignment);
  alignments.AddStrings({L"左上(TL)", L"中上(TC)", L"右上(TR)", L"左中(ML)", L"正中(MC)", L"右中(MR)",
                         L"左下(BL)", L"中下(BC)", L"右下(BR)"});
  FillTextHeights(GetDlgItem(kHeight));
  auto& styles = Combo(kStyle);
  FillTextStyles(styles);
  SelectTextStyle(styles, textStyle, kTextPlain);
  SetComboDropWidth(this, styles);
  CInsTextDlg::OnInitDialog();

  splitter_.BindWithControl(this, kBar);
  splitter_.SetMinWidth(50, 50);
  splitter_.AttachAsLeftPane(kFolders);
  for (const int id : {kSortedWords, kWords}) splitter_.AttachAsRightPane(static_cast<UINT>(id));
  splitter_.RecalcLayout();
  UpdateData(FALSE);
  CString width, height;
  const CSize smallest = SmallestSize();
  if (GetDialogData(L"Width", width) && GetDialogData(L"Height", height))
    SetWindowPos(nullptr, 0, 0,
                 std::max<int>(std::min(_wtoi(width), GetSystemMetrics(SM_CXSCREEN)), smallest.cx),
                 std::max<int>(std::min(_wtoi(height), GetSystemMetrics(SM_CYSCREEN)), smallest.cy),
                 SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
  return TRUE;
}

void CArchTextLibDlg::OnDestroy() {
  CRect window;
  GetWindowRect(window);
  SetDialogData(L"Width", CString(std::to_wstring(window.Width())));
  SetDialogData(L"Height", CString(std::to_wstring(window.Height())));
  CInsTextDlg::OnDestroy();
}

void CArchTextLibDlg::EnableEntryButtons(bool isEnabled) {
  EnableItems({kModify, kAdd, kImport}, isEnabled);
}

CArchTextLibDlg::Look CArchTextLibDlg::GetLook() {
  UpdateData(TRUE);
  return {GetWord(), _wtof(textHeight), VekExport::GetTextStyleId(textStyle), alignIndex_ + 1};
}

void CArchTextLibDlg::TakeLook(const CString& word, double height, AcDbObjectId style) {
  SetWord(word);
  ShowWord();
  if (height > 0) textHeight.Format(L"%.1f", height);
  if (const CString name = VekExport::GetSymbolName(style); !name.IsEmpty()) textStyle = name;
  SelectTextStyle(Combo(kStyle), textStyle, kTextPlain);
  UpdateData(FALSE);
}

// The prompt that waits ends, and the command reads the mode.
void CArchTextLibDlg::ChangeMode(Mode next) {
  mode = next;
  DrawingView()->SetFocus();
  VekExport::PostCommand(kRefreshInput);
}

void CArchTextLibDlg::OnCancel() {
  CInsTextDlg::OnCancel();
  acedPostCommand(L"\x1b\x1b");
}

void CArchTextLibDlg::OnImport() {
  browser_.Import(L"xml文档(*.xml)|*.xml|dbf文档(*.dbf)|*.dbf|文本文挡(*.txt)|*.txt||");
}
void CArchTextLibDlg::OnExport() {
  browser_.Export(L"xml文档(*.xml)|*.xml|文本文挡(*.txt)|*.txt||");
}

// Keys go where the pointer is.
void CArchTextLibDlg::OnTimer(uintptr_t id) {
  CPoint pointer;
  CRect window;
  GetCursorPos(&pointer);
  GetWindowRect(window);
  if (const bool isInside = window.PtInRect(pointer); isInside != isPointerInside_) {
    isPointerInside_ = isInside;
    if (!isInside)
      DrawingView()->SetFocus();
    else if (!IsChild(GetFocus()))  // a label that is being written keeps the keys
      SetFocus();
  }
  CInsTextDlg::OnTimer(id);
}

void CArchTextLibDlg::OnSize(UINT type, int width, int height) {
  CModelessDialog::OnSize(type, width, height);
  const CWnd* const frame = GetDlgItem(kFrame);
  if (!frame) return;
  const int wider = width - PlaceInParent(*frame).right - 8;
  for (const int id : kColumn) MoveDlgItemBy(id, wider, 0);
  for (const int id : {kWord, kWords, kSortedWords}) {
    CWnd* const control = GetDlgItem(id);
    CRect place = PlaceInParent(*control);
    place.right += wider;
    if (id == kWord) place.bottom = height - 10;
    control->MoveWindow(place);
  }
  Invalidate();
}

// The lists and the word keep room for their scroll bars.
CSize CArchTextLibDlg::SmallestSize() const {
  CRect window, words, word;
  GetWindowRect(window);
  GetDlgItem(kSortedWords)->GetWindowRect(words);
  GetDlgItem(kWord)->GetWindowRect(word);
  return {window.Width() - words.Width() + 2 * GetSystemMetrics(SM_CXVSCROLL),
          window.Height() - word.Height() + 3 * GetSystemMetrics(SM_CXHSCROLL)};
}

void CArchTextLibDlg::OnSizing(UINT edge, RECT* rect) {
  CModelessDialog::OnSizing(edge, rect);
  const CSize smallest = SmallestSize();
  rect->right = std::max<int>(rect->right, rect->left + smallest.cx);
  rect->bottom = std::max<int>(rect->bottom, rect->top + smallest.cy);
}
