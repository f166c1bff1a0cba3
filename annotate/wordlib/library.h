// The word library of the user, a file of the package: folders in folders, and in them words, each a phrase
// with a short name. The root is the library itself. Dialogs that are open at the same time share it.
#pragma once

#include "platform/package/xml_document.h"

inline constexpr wchar_t kRecentWords[] =
    L"最近使用的词";                                 // the folder of the words taken last, newest first
inline constexpr wchar_t kAllWords[] = L"全部词汇";  // what the root is called until it has a name

// Tells the user why there is none.
std::shared_ptr<XmlDocument> OpenWordLibrary(class CWnd& dialog);
// The same without a dialog. Null: the problem; missing: what it is when there is no file.
std::shared_ptr<XmlDocument> FindWordLibrary(CString& problem, const wchar_t* missing);

bool IsLibrary(XmlNode root);  // else a file of another kind
bool IsFolder(XmlNode node);
bool IsWord(XmlNode node);
CString NameOf(XmlNode node);
void SetName(XmlNode node, const wchar_t* name);
// What is written with the word: its text, or its name when it has none. Lines end in CR LF.
CString TextOf(XmlNode word);
CString OnOneLine(CString text);  // a blank parts what stood on several

// The child of that kind and name, or none. Names are compared exactly.
XmlNode FindChild(XmlNode folder, const wchar_t* kind, const CString& name);
bool HasChildNamed(XmlNode folder, const CString& name);
// The last folder of that name below another one, level by level; none when there is none.
XmlNode FindFolder(XmlNode root, const CString& name);
// The pattern with the smallest number from 1 that no child of the folder has as its name.
CString FreeName(XmlNode folder, const wchar_t* pattern);
// The words of the folder, then those of its folders, level by level.
std::vector<XmlNode> WordsBelow(XmlNode folder);

// Makes a change to a folder or word, or below it, and writes it at once; what others changed meanwhile
// stays. The user is told when the file cannot be written.
void ChangeLibrary(XmlNode node, const std::function<void()>& change);
XmlNode AddToLibrary(XmlNode folder, const std::function<XmlNode()>& add);  // gives what was added
XmlNode AddFolder(XmlNode parent, const wchar_t* name);
// Last in the folder, or behind another word of it.
XmlNode AddWord(XmlNode folder, const wchar_t* name, const CString& text, XmlNode behind = {});
// Copies a word to the top of the recent ones; one of its name that is there says the same from now on. In a
// library that may only be read it lasts as long as the dialogs.
void NoteRecentWord(XmlNode root, XmlNode word);
// A name for a word: its first line, up to so many characters.
CString ShortName(const CString& word, int length);
