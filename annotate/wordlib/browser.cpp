// What the user does in the browser, and how the library follows.
#include "annotate/wordlib/browser.h"

#include <limits>

#include "annotate/frame/dialogs.h"
#include "annotate/wordlib/exchange.h"
#include "annotate/wordlib/library.h"
#include "annotate/wordlib/pinyin_initials.h"
#include "platform/windows/dialogs/file_dialog.h"

// Joins a folder tree and two word lists, one of them sorted, to a word library that others may
// change as well. Attach must come first, as it binds the controls and sets dialog_; Open then
// loads the library and shows a folder. What the user does in the controls comes back through
// ShowFolder and OnList, which keep the remembered folder and word and tell the owner. Words added
// or deleted go into the library first and into the list on show afterwards.
static constexpr wchar_t kNewWord[] = L"新建词条(%d)";

static CArchTextLibListBox::Ways WaysOf(WordBrowser::Place place, bool canDrag) {
  constexpr int kLongestName = 25;
  if (place == WordBrowser::Place::kDialog) return {canDrag, false, kLongestName};
  return {false, true, std::numeric_limits<int>::max()};
}

WordBrowser::WordBrowser(Place place, Memory& memory, std::function<void(Event)> tell)
    : memory_(memory),
      tell_(std::move(tell)),
      folders_([this] { ShowFolder(); }, [this] { AddWordToFolder(); }),
      words_(WaysOf(place, true), [this](auto event) { OnList(event); }),
      sortedWords_(WaysOf(place, false), [this](auto event) { OnList(event); }) {}

void WordBrowser::Attach(CWnd& dialog, int folders, int words, int sortedWords) {
  dialog_ = &dialog;
  folders_.SubclassDlgItem(folders, &dialog);
  words_.SubclassDlgItem(words, &dialog);
  sortedWords_.SubclassDlgItem(sortedWords, &dialog);
}

void WordBrowser::TakeName() {
  // Taking the focus away ends an edit in progress, so that the typed name is taken over.
  if (folders_.GetEditControl() || List().IsEditing()) dialog_->SetFocus();
}

void WordBrowser::Open() {
  library_ = OpenWordLibrary(*dialog_);
  if (!library_) return;
  // All words at once are many: dialogs begin with a folder.
  const auto root = library_->Root();
  folders_.Show(root, FindFolder(root, memory_.folder));
}

bool WordBrowser::ShowsRecentWords() const {
  const auto folder = folders_.SelectedFolder();
  return folder && folder.Parent() && NameOf(folder) == kRecentWords;
}

void WordBrowser::ShowFolder() {
  library_->Root().Change([] {});  // others may have added words by now
  memory_.folder = NameOf(folders_.SelectedFolder());
  isSorted_ = false;
  ShowWords();
  // The word that was shown is chosen again where it is itself a word of the folder.
  for (int i = 0; i < words_.GetCount(); i++)
    if (TextOf(words_.GetWord(i)) == memory_.word) {
      words_.SetCurSel(i);
      break;
    }
  tell_(Event::kFolderChosen);
}

void WordBrowser::ShowWords() {
  const auto folder = folders_.SelectedFolder();
  if (!folder) return;
  words_.ShowWindow(isSorted_ ? SW_HIDE : SW_SHOW);
  sortedWords_.ShowWindow(isSorted_ ? SW_SHOW : SW_HIDE);
  List().Show(WordsBelow(folder));
  List().SetEditable(folder.Parent() ? 1 : 0);
}

void WordBrowser::ShowSorted(bool isSorted) {
  if (isSorted == isSorted_) return;
  // The chosen word is read before isSorted_ changes, because List() gives the other list
  // afterwards. Row numbers differ between the two, so the word itself is looked up again.
  const auto chosen = List().SelectedWord();
  isSorted_ = isSorted;
  ShowWords();
  List().SetCurSel(chosen ? List().Find(chosen) : -1);
}

void WordBrowser::ChooseByInitial(wchar_t letter) {
  ShowSorted(true);
  // Takes the first word whose first initial equals letter, case included; without a match the
  // selection stays.
  for (int i = 0; i < sortedWords_.GetCount(); i++) {
    const CString initials = PinyinInitials(NameOf(sortedWords_.GetWord(i)));
    if (initials.IsEmpty() || initials[0] != letter) continue;
    sortedWords_.SelectItem(i);
    return;
  }
}

void WordBrowser::OnList(CArchTextLibListBox::Event event) {
  switch (event) {
    case CArchTextLibListBox::Event::kSelected:
      if (const auto word = List().SelectedWord()) {
        memory_.word = TextOf(word);
        tell_(Event::kWordChosen);
      }
      return;
    case CArchTextLibListBox::Event::kDoubleClicked:
      NoteRecent();
      return tell_(Event::kDoubleClicked);
    case CArchTextLibListBox::Event::kNewWanted:
      return AddNewWord();
    case CArchTextLibListBox::Event::kDeletionWanted:
      return DeleteWord();
  }
}

void WordBrowser::NoteRecent() {
  if (library_) NoteRecentWord(library_->Root(), List().SelectedWord());
}

void WordBrowser::ShowAdded(XmlNode word) {
  auto& list = List();
  const int chosen = list.GetCurSel();
  // The new row goes below the chosen one, row 2 giving 3; with nothing chosen -1 is passed on.
  // Its name is opened for editing at once.
  list.SelectItem(list.Add(word, chosen < 0 ? -1 : chosen + 1));
  list.EditSelectedItem();
}

void WordBrowser::AddNewWord() {
  // The list can show words from folders below the selected one, so the parent of the chosen word
  // decides where the new one goes.
  const auto beside = List().SelectedWord(), folder = beside ? beside.Parent() : folders_.SelectedFolder();
  const auto add = [&] { return ::AddWord(folder, FreeName(folder, kNewWord), L"", beside); };
  if (folder) ShowAdded(AddToLibrary(folder, add));
}

void WordBrowser::AddWordToFolder() {
  const auto folder = folders_.SelectedFolder();
  const auto word = AddToLibrary(folder, [&] { return ::AddWord(folder, FreeName(folder, kNewWord), L""); });
  ShowFolder();
  // ShowFolder has returned to the unsorted list and filled it anew, so the word is sought in
  // words_ and not by an earlier row.
  words_.SelectItem(words_.Find(word));
}

bool WordBrowser::AddWord(const CString& word) {
  constexpr int kLongest = 20;
  const auto beside = List().SelectedWord(), folder = beside ? beside.Parent() : folders_.SelectedFolder();
  CString name = ShortName(word, kLongest);
  if (!folder || word.IsEmpty()) return false;
  if (name.IsEmpty()) name = FreeName(folder, kNewWord);
  // A word like the chosen one gets a number.
  const bool isAlike =
      beside && (name.CompareNoCase(NameOf(beside)) == 0 || word.CompareNoCase(TextOf(beside)) == 0);
  if (isAlike) {
    // FreeName takes a pattern with %d, so a percent sign in the name is doubled: 50% becomes
    // 50%%(%d).
    CString pattern = name;
    pattern.Replace(L"%", L"%%");
    name = FreeName(folder, pattern + L"(%d)");
  }
  ShowAdded(AddToLibrary(folder, [&] { return ::AddWord(folder, name, word, beside); }));
  return true;
}

void WordBrowser::ChangeWord(const CString& word) {
  if (word.IsEmpty()) return;
  // A chosen word keeps its name and gets a new text; with nothing chosen a new word is added to
  // the folder under a shortened name.
  if (auto chosen = List().SelectedWord()) {
    ChangeLibrary(chosen, [&] { chosen.SetText(word); });
    return;
  }
  const auto folder = folders_.SelectedFolder();
  if (!folder) return;
  constexpr int kLongest = 20;
  auto& list = List();
  list.SetCurSel(
      list.Add(AddToLibrary(folder, [&] { return ::AddWord(folder, ShortName(word, kLongest), word); })));
}

void WordBrowser::DeleteWord() {
  auto& list = List();
  const int row = list.GetCurSel();
  auto word = list.SelectedWord();
  if (!word) return;
  ChangeLibrary(word, [&] { word.Remove(); });
  list.Remove(row);
  // The row above is chosen next: after deleting row 3 it is row 2, after row 0 the new row 0. An
  // emptied list gets no selection.
  if (list.GetCount()) list.SelectItem(std::max(row - 1, 0));
}

void WordBrowser::Import(const wchar_t* filter) {
  CFileDialog dialog(TRUE, L"xml", L"*.xml", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, filter, dialog_);
  if (dialog.DoModal() != IDOK) return;
  const CString path = dialog.GetPathName();
  const auto tell = [&](const CString& message) { Tell(*dialog_, message); };
  const auto target = folders_.SelectedFolder();
  if (!target) return;
  switch (KindOfFile(path)) {
    case ExchangeKind::kText:
      if (!ImportText(target, path, [&](const CString& name) { tell(L"<" + name + L">项已经存在!"); }))
        tell(L"打开" + path + L"失败!");
      break;
    case ExchangeKind::kLibrary: {
      const auto replaces = [&](const CString& name) {
        const CString question = L"发现相同目录\"" + name + L"\"，是否用新目录内容替换？";
        return Ask(*dialog_, question);
      };
      if (!ImportLibrary(target, path, replaces)) tell(L"请选择词库文件！");
      break;
    }
    case ExchangeKind::kTable: {
      const CString name = dialog.GetFileName();
      // What stands before the first dot must be dict, in upper or lower case. A name without a
      // dot gives -1 from Find, hence an empty string, and is refused. Tables go to the root, not
      // into the selected folder.
      if (name.Left(std::max(name.Find(L'.'), 0)).CompareNoCase(L"dict") != 0)
        tell(L"此文件不是词库文件!");
      else if (!ImportTable(library_->Root(), path))
        tell(L"打开dict.dbf文件出错!");
    }
  }
  // The tree is filled anew whatever came of the import, with the same folder selected.
  folders_.Show(library_->Root(), target);
}

void WordBrowser::Export(const wchar_t* filter) {
  CFileDialog dialog(FALSE, L"xml", L"词库", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, filter, dialog_);
  if (dialog.DoModal() != IDOK) return;
  const CString path = dialog.GetPathName();
  const auto folder = folders_.SelectedFolder();
  if (!folder) return;
  // Whatever is not of the text kind is written as a library, a path of the table kind too.
  const bool isWritten =
      KindOfFile(path) == ExchangeKind::kText ? ExportText(folder, path) : ExportLibrary(folder, path);
  if (!isWritten) Tell(*dialog_, L"打开" + dialog.GetFileName() + L"失败!");
}
