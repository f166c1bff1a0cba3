// Importing and exporting words.
#include "annotate/wordlib/exchange.h"

#include <map>
#include <optional>
#include <set>
#include <sstream>

#include "annotate/dbf/record_cursor.h"
#include "annotate/wordlib/library.h"
#include "platform/kernel/services/files.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/text_file.h"

namespace {

// Carries words between the library and other files, both ways. An import reads its source first
// and gives back false before anything changes if that fails; after that it alters the library
// within one ChangeLibrary call. Library files are matched node by node through PlaceFor, tables
// folder by folder, texts line by line. The exports refuse the library's own path, then write
// either a new document or the lines that CollectText gathers.
CString FileName(const CString& path) {
  return path.Mid(path.ReverseFind(L'\\') + 1);
}

// Nothing but a folder in it: it only shows where that one belongs.
bool IsWayToFolder(XmlNode folder) {
  const auto children = folder.Children();
  return IsFolder(folder) && children.size() == 1 && IsFolder(children[0]);
}

// Where a node of another library belongs, and the one of its name there.
struct TakenPlace {
  XmlNode folder, node, same;
};
// Goes down as long as the node is a mere way and the target has its match. With A > B > words in
// the file and A > B in the target, the result is the target's A as folder, the file's B as node
// and the target's B as same. Without an A in the target, the file's A is taken whole and same is
// empty.
TakenPlace PlaceFor(XmlNode target, XmlNode node) {
  const auto same = FindChild(target, node.Name(), NameOf(node));
  return same && IsWayToFolder(node) ? PlaceFor(same, node.Children()[0]) : TakenPlace{target, node, same};
}

std::string Lower(std::string name) {
  for (char& letter : name)
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  return name;
}

struct TableWord {
  CString name, text;
};
using TableFolders = std::map<std::wstring, std::vector<TableWord>>;

// Empty when a column is missing or a CException comes up, so a half-read table never reaches the
// library.
std::optional<TableFolders> ReadTable(const wchar_t* path) {
  const wchar_t* const fields[] = {L"type", L"name", L"content0", L"content1", L"content2", L"content3"};
  try {
    CDBFRecordset table;
    if (!table.Open(path, CFile::modeRead)) return {};
    std::set<std::string> present;
    for (int i = 0; i < table.GetFieldCount(); i++) present.insert(Lower(table.GetFieldInfo(i).name));
    for (const wchar_t* const field : fields)
      if (!present.contains(ToUtf8(field))) return {};
    TableFolders folders;
    for (table.MoveFirst(); !table.IsEOF(); table.MoveNext()) {
      if (table.IsDeleted()) continue;
      CString values[std::size(fields)];
      for (size_t i = 0; i < std::size(fields); i++) table.GetFieldText(fields[i], values[i]);
      folders[values[0].Std()].push_back({values[1], values[2] + values[3] + values[4] + values[5]});
    }
    return folders;
  } catch (const CException&) {
    return {};
  }
}

// Without a mark they are as today's editors write them, or in code page 936.
std::wstring Decoded(const std::string& bytes) {
  const std::wstring text = FromUtf8(bytes);
  const bool hasChinese =
      std::any_of(text.begin(), text.end(), [](wchar_t c) { return c >= 0x4E00 && c < 0xA000; });
  // Taken as UTF-8 only if turning it back gives the same bytes, so that nothing was lost in
  // reading. hasChinese also guarantees that there is a text[0].
  return hasChinese && text[0] != 0xFEFF && ToUtf8(text) == bytes ? text : TextOfFile(bytes).Std();
}

// A file that others read would not be the library any more.
bool IsOwnLibrary(const wchar_t* path) {
  wchar_t library[512];
  return VekExport::FindFile(L"dict.xml", library) && HostPath(library) == HostPath(path);
}

void CollectText(XmlNode node, std::vector<CString>& lines) {
  if (IsWord(node)) {
    CString text = TextOf(node);
    text.Trim();
    text.Remove(L'\r');
    // The text "a\r\nb" gives the lines "a" and "b". Blank lines inside stay, and an empty text
    // still gives one empty line.
    for (int start = 0; start >= 0;) {
      const int end = text.Find(L'\n', start);
      lines.push_back(end < 0 ? text.Mid(start) : text.Mid(start, end - start));
      start = end < 0 ? -1 : end + 1;
    }
    return;
  }
  // Only children are tested for this name, so the recent words are written when their folder
  // itself is the one exported.
  for (const auto child : node.Children())
    if (NameOf(child) != kRecentWords) CollectText(child, lines);
}

}  // namespace

ExchangeKind KindOfFile(const wchar_t* path) {
  const CString name = FileName(path);
  const int dot = name.Find(L'.');
  const CString ending = dot < 0 ? CString() : name.Mid(dot + 1);
  if (ending.CompareNoCase(L"txt") == 0) return ExchangeKind::kText;
  return ending.CompareNoCase(L"xml") == 0 ? ExchangeKind::kLibrary : ExchangeKind::kTable;
}

bool ImportLibrary(XmlNode target, const wchar_t* path, const AskReplace& replaces) {
  // A document of its own, also when it is the library itself: its elements are copied, not moved.
  const auto file = XmlDocument::Read(path);
  if (!file || !IsLibrary(file->Root())) return false;
  const auto children = file->Root().Children();
  std::vector<std::pair<XmlNode, bool>> answers;  // for those that are there: whether they give way
  for (const auto child : children) {
    const auto same = PlaceFor(target, child).same;
    answers.emplace_back(same, same && replaces(NameOf(same)));
  }
  ChangeLibrary(target, [&] {
    for (size_t i = 0; i < children.size(); i++) {
      // Looked up again, since earlier rounds may have altered the target. If the file has two
      // words X and the target none, the second finds the X just appended, which is not the empty
      // node of its answer, and is appended as well.
      auto [folder, node, same] = PlaceFor(target, children[i]);
      if (!same || !(same == answers[i].first)) {  // another one came meanwhile: both stay
        folder.Append(node);
      } else if (answers[i].second) {
        // The old node marks the position, so it goes only after the new one stands before it.
        same.InsertBefore(node);
        same.Remove();
      }
    }
  });
  return true;
}

bool ImportTable(XmlNode root, const wchar_t* path) {
  auto folders = ReadTable(path);
  if (!folders) return false;
  ChangeLibrary(root, [&] {
    for (const auto folder : root.Children()) {
      // What is extracted leaves the map, so the second loop makes only the folders not met here.
      const auto words = folders->extract(NameOf(folder).Std());
      if (!words || !IsFolder(folder)) continue;
      // Asked before the first word goes in: a folder that was empty takes equal names repeatedly,
      // another one only names it lacks.
      const bool isEmpty = folder.Children().empty();
      for (const auto& word : words.mapped())
        if (isEmpty || !HasChildNamed(folder, word.name)) AddWord(folder, word.name, word.text);
    }
    for (const auto& [name, words] : *folders) {
      const auto folder = AddFolder(root, CString(name));
      for (const auto& word : words) AddWord(folder, word.name, word.text);
    }
  });
  return true;
}

bool ImportText(XmlNode target, const wchar_t* path, const std::function<void(const CString&)>& refuse) {
  std::string bytes;
  if (!ReadWholeFile(HostPath(path), bytes)) return false;
  constexpr int kNameLength = 25;
  const auto key = [](CString name) { return name.MakeLower().Std(); };
  std::vector<CString> refused;
  ChangeLibrary(target, [&] {
    std::set<std::wstring> names;
    for (const auto word : WordsBelow(target)) names.insert(key(NameOf(word)));
    std::wistringstream lines(Decoded(bytes));
    for (std::wstring line; std::getline(lines, line);) {
      std::erase_if(line, [](wchar_t sign) { return sign == L'\r' || sign == 0x1A; });
      // The first 25 characters are the name, the whole line is the text. Of two lines that differ
      // only after the 25th character, or only in case, the second is refused.
      const CString name = CString(line).Left(kNameLength);
      if (name.IsEmpty()) continue;
      if (names.insert(key(name)).second)
        AddWord(target, name, CString(line));
      else
        refused.push_back(name);
    }
  });
  // Told after the change is over, so that refuse never runs inside it.
  for (const CString& name : refused) refuse(name);
  return true;
}

bool ExportLibrary(XmlNode folder, const wchar_t* path) {
  if (IsOwnLibrary(path)) return false;
  std::vector<XmlNode> above;
  for (auto node = folder.Parent(); node; node = node.Parent()) above.insert(above.begin(), node);
  const auto root = above.empty() ? folder : above[0];
  XmlDocument file(root.Name());
  auto target = file.Root();
  if (!root.Attribute(L"name").IsEmpty()) SetName(target, NameOf(root));
  // Starts at 1, as the root is already the file's own root. For B in A the file holds root > A >
  // B, the chain that PlaceFor follows on import.
  for (size_t i = 1; i < above.size(); i++) target = AddFolder(target, NameOf(above[i]));
  if (above.empty())
    for (const auto child : folder.Children()) target.Append(child);
  else
    target.Append(folder);
  return file.SaveAs(path);
}

bool ExportText(XmlNode folder, const wchar_t* path) {
  if (IsOwnLibrary(path)) return false;
  std::vector<CString> lines;
  CollectText(folder, lines);
  return WriteTextLines(path, lines);
}
