// The word library inside a dialog: its folders, the words of the chosen one, and all that the user does to
// them.
#pragma once

#include <functional>
#include <memory>

#include "annotate/wordlib/folder_tree.h"
#include "annotate/wordlib/word_list.h"

class WordBrowser {
 public:
  // What outlives the dialogs of a kind.
  struct Memory {
    CString word;    // shown last
    CString folder;  // chosen last
  };
  enum class Event { kFolderChosen, kWordChosen, kDoubleClicked };
  enum class Place { kDialog, kPanel };  // in a panel the word under the pointer is the chosen one
  WordBrowser(Place place, Memory& memory, std::function<void(Event)> tell);
  WordBrowser(const WordBrowser&) = delete;

  // Takes the controls over. The second list has the same words, sorted; one of them shows.
  void Attach(CWnd& dialog, int folders, int words, int sortedWords);
  void TakeName();  // that is being written: before the dialog goes
  void Open();      // without a library the user is told, and all stays empty

  bool ShowsRecentWords() const;
  bool IsWordChosen() { return !!List().SelectedWord(); }
  void ShowSorted(bool isSorted);        // the chosen word stays chosen
  void ChooseByInitial(wchar_t letter);  // the first word in the sorted list that begins so

  bool AddWord(const CString& word);     // to the folder, behind the chosen one; false: there is none
  void ChangeWord(const CString& word);  // the chosen one; none is chosen: a new one
  void NoteRecent();                     // the chosen one

  // filter: of the file dialog.
  void Import(const wchar_t* filter);
  void Export(const wchar_t* filter);

 private:
  CArchTextLibListBox& List() { return isSorted_ ? sortedWords_ : words_; }
  void OnList(CArchTextLibListBox::Event event);
  void ShowFolder();
  void ShowWords();
  void AddNewWord();
  void AddWordToFolder();  // last, whatever is chosen
  void DeleteWord();
  void ShowAdded(XmlNode word);  // on a row behind the chosen one, and asks for its name

  Memory& memory_;
  const std::function<void(Event)> tell_;
  CWnd* dialog_ = nullptr;
  std::shared_ptr<XmlDocument> library_;
  CArchTextLibTreeCtrl folders_;
  CArchTextLibListBox words_, sortedWords_;
  bool isSorted_ = false;
};
