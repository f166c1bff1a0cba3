// Toolbars and word library around the text fields.
#include "annotate/text/entry/panel_text_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/special_character_dialog.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "annotate/wordlib/library.h"

IMPLEMENT_DYNAMIC(CPanelTextDlg, CTextInsertDlg)

namespace {

enum Control : int { kPickHeight = 1027, kReopenFloatBars = 1441 };

}  // namespace

struct FloatBar {
  UINT id;
  int place;
};
static constexpr FloatBar kFloatBars[] = {{1266, 1435}, {1270, 1436}};

BEGIN_MESSAGE_MAP(CPanelTextDlg, CTextInsertDlg)
ON_MESSAGE(WM_FLOATBAR_COMMAND, &CPanelTextDlg::OnFloatBarCommand)
ON_MESSAGE(WM_FLOATBAR_CLOSED, &CPanelTextDlg::OnFloatBarClosed)
ON_BN_CLICKED(kReopenFloatBars, &CPanelTextDlg::OnReopenFloatBars)
ON_BN_CLICKED(WordPanel::kFold, &CPanelTextDlg::OnFold)
ON_BN_CLICKED(WordPanel::kImport, &CPanelTextDlg::OnImport)
ON_BN_CLICKED(WordPanel::kExport, &CPanelTextDlg::OnExport)
ON_WM_DESTROY()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

CPanelTextDlg::CPanelTextDlg(UINT templateId, CWnd* parent, Memory& memory, int oneClosed, int bothClosed)
    : CTextInsertDlg(templateId, parent),
      memory_(memory),
      gap_(this, oneClosed, bothClosed),
      panel_(memory.words, [this](const CString& word) { TakeWord(word); }) {}

void CPanelTextDlg::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, WordPanel::kImport, import_);
  DDX_Control(exchange, WordPanel::kExport, export_);
  DDX_Control(exchange, WordPanel::kFold, fold_);
}

void CPanelTextDlg::OnCancel() {
  panel_.TakeName();
  CTextInsertDlg::OnCancel();
}

void CPanelTextDlg::OpenPanels() {
  TintButtons({&pickHeight_});
  for (size_t i = 0; i < bars_.size(); i++)
    if (memory_.opensBar[i]) bars_[i] = OpenFloatToolBar(this, kFloatBars[i].id, kFloatBars[i].place);
  panel_.Open(*this);
  ShowWords(panel_.IsShown());
  FitToFloatBars();
}

// The button that folds the panel goes with it.
void CPanelTextDlg::ShowWords(bool isShown) {
  panel_.Show(isShown);
  fold_.ShowWindow(isShown ? SW_SHOW : SW_HIDE);
}

void CPanelTextDlg::OnFold() {
  ShowWords(false);
  m_pActiveCtrl->SetFocus();
}

void CPanelTextDlg::TakeWord(const CString& word) {
  AppendText(m_nWordOneLine ? OnOneLine(word) : word);
}

std::optional<CString> CPanelTextDlg::AskForText() {
  return PickDrawingOrReferenceText();
}
CString CPanelTextDlg::ChooseSpecialCharacter() {
  return ChooseCharacter<CCharDlgNew>(this);
}

LRESULT CPanelTextDlg::OnFloatBarCommand(WPARAM id, LPARAM) {
  const Insertion insertion = InsertionOfFloatBar(*reinterpret_cast<const UINT*>(id));
  if (insertion.kind == Insertion::Word)
    ShowWords(true);
  else
    Insert(insertion, IsModeless());
  return 0;
}

LRESULT CPanelTextDlg::OnFloatBarClosed(WPARAM, LPARAM) {
  FitToFloatBars();
  return 0;
}

void CPanelTextDlg::OnReopenFloatBars() {
  for (size_t i = 0; i < bars_.size(); i++)
    if (!bars_[i] || bars_[i]->IsClosed())
      bars_[i] = OpenFloatToolBar(this, kFloatBars[i].id, kFloatBars[i].place);
  FitToFloatBars();
}

void CPanelTextDlg::OnDestroy() {
  CTextInsertDlg::OnDestroy();
  for (size_t i = 0; i < bars_.size(); i++)
    if (bars_[i]) memory_.opensBar[i] = !bars_[i]->IsClosed();
}

LRESULT CPanelTextDlg::OnNcHitTest(CPoint screen) {
  return HeightOnlyNcHitTest(CTextInsertDlg::OnNcHitTest(screen));
}
