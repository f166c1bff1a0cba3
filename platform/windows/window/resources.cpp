// Folders of resources and the stack that says which of them is current.
#include "platform/windows/window/resources.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "platform/windows/toolkit/resource_script.h"
#include "platform/windows/window/drawing_link.h"

namespace fs = std::filesystem;

// Scripts of a folder are parsed into one cached Content, and ids are then looked up in it by
// kind. Read does the parsing at the first question and keeps the result in content_, so later
// questions cost a map lookup and pointers handed out stay valid while the folder object lives.
// The opened folders and the stack of current ones are shared state behind All(). Searches ask the
// current folder first, then the opened ones in order of opening. The Find and Load functions
// build on that search, and problems end in ReportResource.
const ResourceFolder::Content& ResourceFolder::Read() const {
  if (content_) return *content_;
  content_ = std::make_shared<Content>();
  std::error_code error;
  std::vector<fs::path> scripts;
  for (fs::recursive_directory_iterator at(path, error), end; !error && at != end; at.increment(error))
    if (at->path().extension() == ".rc") scripts.push_back(at->path());
  if (error) content_->errors.push_back(path + ": " + error.message());
  // Directory iteration has no defined order; sorting makes the scripts reach the parser in the
  // same order on every run.
  std::sort(scripts.begin(), scripts.end());
  for (const fs::path& script : scripts) {
    std::ifstream file(script, std::ios::binary);
    std::stringstream text;
    text << file.rdbuf();
    // The file stream is tested, not the text stream: an empty script sets only the latter's fail
    // bit, so it is not reported as unreadable.
    if (!file) content_->errors.push_back(script.filename().string() + ": cannot be read");
    ReadResourceScript(text.str(), script.filename().string(), script.parent_path().string(), *content_);
  }
  for (const std::string& damage : content_->errors) ReportResource(L"资源文件有误：" + FromUtf8(damage));
  return *content_;
}

template <class Map>
static auto* Find(const Map& map, const typename Map::key_type& id) {
  const auto found = map.find(id);
  return found == map.end() ? nullptr : &found->second;
}
const DialogTemplate* ResourceFolder::Dialog(int id) const {
  return Find(Read().dialogs, id);
}
const ToolBarTemplate* ResourceFolder::ToolBar(int id) const {
  return Find(Read().toolBars, id);
}
const CString* ResourceFolder::Text(int id) const {
  return Find(Read().texts, id);
}
std::string ResourceFolder::Picture(const std::string& kind, int id) const {
  // The key type is not deduced from this argument, which is why the braces can turn into the
  // map's pair of kind and id.
  const auto* found = Find(Read().pictures, {kind, id});
  return found ? *found : std::string();
}
const std::vector<std::string>& ResourceFolder::Errors() const {
  return Read().errors;
}

namespace {

struct Folders {
  std::vector<std::unique_ptr<ResourceFolder>> opened;
  std::vector<HINSTANCE> stack;
};
Folders& All() {
  static Folders folders;
  return folders;
}

bool Holds(HINSTANCE folder, UINT id, const std::string& kind) {
  const int number = static_cast<int>(id);
  if (kind == "DIALOG") return folder->Dialog(number);
  if (kind == "TOOLBAR") return folder->ToolBar(number);
  if (kind == "STRING") return folder->Text(number);
  // A kind other than the three above is taken as a picture kind, so a new table needs its own
  // line before this one.
  return !folder->Picture(kind, number).empty();
}

}  // namespace

HINSTANCE OpenResourceFolder(const std::string& path) {
  // Different spellings must meet in one object: "res" and "res/../res" give the same whole path,
  // and the second call finds the folder opened by the first.
  const std::string whole = fs::weakly_canonical(path).string();
  for (const auto& folder : All().opened)
    if (folder->path == whole) return folder.get();
  // The vector holds pointers, so handles given out earlier stay valid when it grows.
  All().opened.push_back(std::make_unique<ResourceFolder>(whole));
  return All().opened.back().get();
}

void PushResources(HINSTANCE resources) {
  All().stack.push_back(resources);
}
void PopResources() {
  if (!All().stack.empty()) All().stack.pop_back();
}
HINSTANCE AfxGetResourceHandle() {
  const auto& all = All();
  // A null on top selects the first opened folder, not the entry below it on the stack.
  if (!all.stack.empty() && all.stack.back()) return all.stack.back();
  return all.opened.empty() ? nullptr : all.opened.front().get();
}

HINSTANCE AfxFindResourceHandle(UINT id, const wchar_t* kind) {
  const HINSTANCE current = AfxGetResourceHandle();
  const std::string name = ToUtf8(kind);
  if (current && Holds(current, id, name)) return current;
  for (const auto& folder : All().opened)
    if (Holds(folder.get(), id, name)) return folder.get();
  // The current folder comes back even though nothing holds the id, so a non-null handle does not
  // prove that the resource exists; callers still check the lookup.
  return current;
}

const DialogTemplate* FindDialogTemplate(UINT id) {
  const HINSTANCE resources = AfxFindResourceHandle(id, RT_DIALOG);
  return resources ? resources->Dialog(static_cast<int>(id)) : nullptr;
}
const DialogTemplate* NeedDialogTemplate(UINT id) {
  const DialogTemplate* found = FindDialogTemplate(id);
  if (!found) ReportResource(FormatText(L"找不到对话框资源 %d。", {static_cast<int>(id)}));
  return found;
}

void ReportResource(const std::wstring& text) {
  if (DrawingLink* link = GetDrawingLink())
    link->Print((L"\n" + text).c_str());
  else
    std::fprintf(stderr, "%s\n", ToUtf8(text).c_str());
}

CString LoadResourceText(UINT id, HINSTANCE resources) {
  // Resources given by the caller are the only ones asked; the wider search runs just for null.
  if (!resources) resources = AfxFindResourceHandle(id, RT_STRING);
  const CString* text = resources ? resources->Text(static_cast<int>(id)) : nullptr;
  return text ? *text : CString();
}

std::string FindPicture(const char* kind, UINT id) {
  const HINSTANCE resources = AfxFindResourceHandle(id, FromUtf8(kind).c_str());
  std::string file = resources ? resources->Picture(kind, static_cast<int>(id)) : std::string();
  std::error_code error;
  if (file.empty())
    ReportResource(FormatText(L"找不到图片资源 %S %d。", {kind, static_cast<int>(id)}));
  else if (!fs::exists(file, error)) {
    ReportResource(L"找不到图片文件 " + FromUtf8(file) + L"。");
    // A script entry whose file is absent ends like an unknown id: the caller gets an empty name
    // and has one case to check.
    file.clear();
  }
  return file;
}

BOOL AfxInitExtensionModule(AFX_EXTENSION_MODULE& state, HINSTANCE module) {
  state.bInitialized = module != nullptr;
  state.hModule = state.hResource = module;
  return state.bInitialized;
}
void AfxTermExtensionModule(AFX_EXTENSION_MODULE& state, BOOL) {
  state = {};
}
// Every folder that was opened takes part in the search, so joining the chain needs no more than that.
CDynLinkLibrary::CDynLinkLibrary(AFX_EXTENSION_MODULE&, BOOL) {}
