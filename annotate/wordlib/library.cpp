// Folders and words as elements of an XML file.
#include "annotate/wordlib/library.h"

#include <deque>

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/files.h"
#include "platform/windows/window/window.h"

static constexpr wchar_t kLibrary[] = L"岱衡词库", kFolder[] = L"目录", kWord[] = L"词条", kName[] = L"name";

std::shared_ptr<XmlDocument> FindWordLibrary(CString& problem, const wchar_t* missing) {
  wchar_t path[512];
  if (!VekExport::FindFile(L"dict.xml", path)) {
    problem = missing;
    return nullptr;
  }
  auto library = XmlDocument::Share(path);
  if (!library) problem = L"打开XML文档失败！请安装MSXML6.0组件";
  return library;
}

std::shared_ptr<XmlDocument> OpenWordLibrary(CWnd& dialog) {
  CString problem;
  auto library = FindWordLibrary(problem, L"文件不存在");
  if (!library) Tell(dialog, problem);
  return library;
}

bool IsLibrary(XmlNode root) {
  return root.Name() == kLibrary;
}
bool IsFolder(XmlNode node) {
  return node.Name() == kFolder;
}
bool IsWord(XmlNode node) {
  return node.Name() == kWord;
}

CString NameOf(XmlNode node) {
  const CString name = node.Attribute(kName);
  return name.IsEmpty() && !node.Parent() ? CString(kAllWords) : name;
}
void SetName(XmlNode node, const wchar_t* name) {
  node.SetAttribute(kName, name);
}

CString TextOf(XmlNode word) {
  CString text = word.Text();
  if (text.IsEmpty()) return NameOf(word);
  if (text.Find(L'\r') < 0) text.Replace(L"\n", L"\r\n");
  return text;
}

CString OnOneLine(CString text) {
  text.Trim();
  text.Replace(L"\r", L"");
  text.Replace(L"\n", L" ");
  return text;
}

XmlNode FindChild(XmlNode folder, const wchar_t* kind, const CString& name) {
  for (const auto child : folder.Children())
    if (child.Name() == kind && NameOf(child) == name) return child;
  return {};
}

bool HasChildNamed(XmlNode folder, const CString& name) {
  const auto children = folder.Children();
  return std::any_of(children.begin(), children.end(), [&](XmlNode child) { return NameOf(child) == name; });
}

XmlNode FindFolder(XmlNode root, const CString& name) {
  XmlNode found;
  for (std::deque<XmlNode> level = {root}; !level.empty(); level.pop_front())
    for (const auto child : level.front().Children())
      if (IsFolder(child)) {
        level.push_back(child);
        if (NameOf(child) == name) found = child;
      }
  return found;
}

CString FreeName(XmlNode folder, const wchar_t* pattern) {
  CString name;
  int number = 0;
  do name.Format(pattern, ++number);
  while (HasChildNamed(folder, name));
  return name;
}

std::vector<XmlNode> WordsBelow(XmlNode folder) {
  std::vector<XmlNode> words;
  for (std::deque<XmlNode> level = {folder}; !level.empty(); level.pop_front())
    for (const auto child : level.front().Children())
      if (IsWord(child))
        words.push_back(child);
      else if (IsFolder(child))
        level.push_back(child);
  return words;
}

void ChangeLibrary(XmlNode node, const std::function<void()>& change) {
  if (!node.Change(change)) AfxMessageBox(L"词库文件无法保存，本次修改没有写入!");
}

XmlNode AddToLibrary(XmlNode folder, const std::function<XmlNode()>& add) {
  XmlNode added;
  ChangeLibrary(folder, [&] { added = add(); });
  return added;
}

XmlNode AddFolder(XmlNode parent, const wchar_t* name) {
  const auto folder = parent.Append(kFolder);
  SetName(folder, name);
  return folder;
}

XmlNode AddWord(XmlNode folder, const wchar_t* name, const CString& text, XmlNode behind) {
  auto word = folder.Append(kWord);
  SetName(word, name);
  word.SetText(text);
  return behind && behind.Parent() == folder ? behind.InsertAfter(word) : word;
}

void NoteRecentWord(XmlNode root, XmlNode word) {
  auto recent = FindChild(root, kFolder, kRecentWords);
  if (!recent || !word) return;
  recent.Change([&] {
    const auto words = recent.Children();
    if (auto known = FindChild(recent, kWord, NameOf(word))) {
      if (known.Text() != word.Text()) known.SetText(word.Text());
    } else if (words.empty()) {
      recent.Append(word.Copy());
    } else {
      XmlNode(words.front()).InsertBefore(word.Copy());
    }
  });
}

CString ShortName(const CString& word, int length) {
  CString name = word;
  name.Trim();
  if (const int end = name.FindOneOf(L"\r\n"); end >= 0) name = name.Left(end);
  return name.Left(length).Trim();
}
