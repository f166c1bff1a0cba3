// Dialog 6097.
#include "annotate/wordlib/insert_text_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/wordlib/library.h"
#include "platform/package/utility.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/window/window_place.h"

// Lets the user pick a word from the library or type one, and hands it to the caller of
// GetWordFromLib. The static memory is the centre: the browser works on it, each change in the
// edit control is copied into it, and GetWord reads it, even after the window has gone. Since all
// these dialogs share it, the next one begins with the last word unless SetWord brings another.
IMPLEMENT_DYNAMIC(CInsTextDlg, CModelessDialog)

namespace {

enum Control : int {
  kWord = 1077,
  kModify = 1085,
  kAdd,
  kAddHidden,
  kWords = 1090,
  kSortedWords,
  kFolders = 1101,
  kFirstLetter = 32957,
  kQ = 32973,  // one number before it is not used
  kLastLetter = 32980
};

}  // namespace

WordBrowser::Memory CInsTextDlg::memory;

BEGIN_MESSAGE_MAP(CInsTextDlg, CModelessDialog)
ON_EN_CHANGE(kWord, &CInsTextDlg::OnWordEditChange)
ON_BN_CLICKED(kModify, &CInsTextDlg::OnModify)
ON_BN_CLICKED(kAdd, &CInsTextDlg::OnAdd)
ON_BN_CLICKED(kAddHidden, &CInsTextDlg::OnAdd)
ON_COMMAND_RANGE(kFirstLetter, kLastLetter, &CInsTextDlg::OnPinyinInitial)
ON_WM_SIZE()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

CInsTextDlg::CInsTextDlg(UINT templateId, CWnd* parent)
    : CModelessDialog(templateId, parent),
      browser_(WordBrowser::Place::kDialog, memory, [this](auto event) { OnBrowser(event); }) {}

BOOL CInsTextDlg::OnInitDialog() {
  CModelessDialog::OnInitDialog();
  browser_.Attach(*this, kFolders, kWords, kSortedWords);
  MakeLetterBar();
  browser_.Open();
  ShowWord();
  return TRUE;
}

void CInsTextDlg::OnCancel() {
  browser_.TakeName();
  CModelessDialog::OnCancel();
}

void CInsTextDlg::MakeLetterBar() {
  const ModuleResources resources;
  letters_.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_SIZE_FIXED);
  letters_.LoadToolBar(static_cast<UINT>(LumUtility::SetZoomBtnImg(1062)));
  const SIZE size{static_cast<int>(10 * LumUtility::GetXInchZoom()),
                  static_cast<int>(11 * LumUtility::GetYInchZoom())};
  letters_.SetSizes(size, size);
  letters_.SetBarStyle(CBRS_TOP | CBRS_TOOLTIPS | CBRS_FLYBY);
  RepositionBars(this);
}

void CInsTextDlg::SetWord(const CString& word) {
  // An empty word leaves the last one as it is.
  if (!word.IsEmpty()) memory.word = word;
}

CString CInsTextDlg::GetWord() const {
  return m_nSingleLine ? OnOneLine(memory.word) : memory.word;
}

void CInsTextDlg::ShowWord() {
  if (!memory.word.IsEmpty()) SetDlgItemText(kWord, memory.word);
}

void CInsTextDlg::OnBrowser(WordBrowser::Event event) {
  if (event == WordBrowser::Event::kFolderChosen)
    EnableEntryButtons(!browser_.ShowsRecentWords());
  else
    ShowWord();
  // A double click is a choice too: its word is shown above before the dialog ends.
  if (event == WordBrowser::Event::kDoubleClicked) OnDoubleClick();
}

void CInsTextDlg::OnDoubleClick() {
  OnOK();
}

void CInsTextDlg::EnableEntryButtons(bool isEnabled) {
  EnableItems({kModify, kAdd}, isEnabled);
}

// With a word chosen they are then sorted: what was typed may be looked for beside it.
void CInsTextDlg::OnWordEditChange() {
  // Kept up to date with every change, so that GetWord needs no control when the dialog ends.
  GetDlgItemText(kWord, memory.word);
  if (browser_.IsWordChosen()) browser_.ShowSorted(true);
}

void CInsTextDlg::OnModify() {
  GetDlgItemText(kWord, memory.word);
  browser_.ChangeWord(memory.word);
}

void CInsTextDlg::OnAdd() {
  GetDlgItemText(kWord, memory.word);
  browser_.AddWord(memory.word);
}

void CInsTextDlg::OnPinyinInitial(UINT command) {
  // From Q on one more is taken off for the unused number: P is 32971 and gives 14, Q is 32973 and
  // gives 15, Z is 32980 and gives 22. The string has no I, U or V, as no pinyin syllable begins
  // with them.
  const int letter = static_cast<int>(command) - (command < kQ ? kFirstLetter : kFirstLetter + 1);
  browser_.ChooseByInitial(L"ABCDEFGHJKLMNOPQRSTWXYZ"[letter]);
}

void CInsTextDlg::OnSize(UINT type, int width, int height) {
  CModelessDialog::OnSize(type, width, height);
  CWnd* const word = GetDlgItem(kWord);
  // WM_SIZE can arrive before the controls exist. Afterwards only the height of the edit control
  // follows the window, ending 10 pixels above its lower edge.
  if (!word || !IsShowNormal()) return;
  CRect place = PlaceInParent(*word);
  place.bottom = height - 10;
  word->MoveWindow(place);
}

LRESULT CInsTextDlg::OnNcHitTest(CPoint screen) {
  return HeightOnlyNcHitTest(CModelessDialog::OnNcHitTest(screen));
}

bool GetWordFromLib(CWnd* parent, CString& text, bool isSingleLine) {
  const ModuleResources resources;
  CInsTextDlg dialog(parent);
  dialog.m_nSingleLine = isSingleLine;
  dialog.SetWord(text);
  // The caller's text changes only after OK with a word that is not empty; what was typed before a
  // cancel is still kept for the next dialog.
  if (dialog.DoModal() != IDOK || dialog.GetWord().IsEmpty()) return false;
  text = dialog.GetWord();
  return true;
}
