// Commands for drawing files and modules.
#include "platform/host/commands/host_commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/modules.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"

// Makes, opens, closes and saves drawings, and loads or unloads modules. Paths typed by the user
// are completed first, then handed to the document manager or the document, whose errors are
// printed as complaints. Questions about lost or overwritten work come before the step that would
// do the harm, and scripts are spared those about overwriting.
void NewDrawing() {
  acDocManager->New();
}

// By its name alone: a new drawing has no file yet, others may lie in another folder than the present one.
static AcApDocument* OpenDrawingNamed(CString name) {
  CompleteDrawingName(name);
  // If the typed name leads to a file, only an open drawing without a folder may match. One of the
  // same name from another folder must not be shown in its place.
  const bool isFile = !FindPath(acDocManager->WholePath(name)).IsEmpty();
  for (const auto& open : acDocManager->Documents())
    if (open->Path().Mid(open->Folder().GetLength()).CompareNoCase(name) == 0 &&
        (!isFile || open->Folder().IsEmpty()))
      return open.get();
  return nullptr;
}

void OpenDrawing() {
  CString path, message;
  if (!AskText(L"\n图形文件:", path, true)) return;
  // Enter alone opens the dialog; an empty path after that means that it was cancelled.
  if (path.IsEmpty()) path = acDocManager->AskForFile();
  if (path.IsEmpty()) return;
  // Comes before opening by path, since a drawing that was never saved can't be found on disk.
  if (auto* const open = OpenDrawingNamed(path)) return void(acDocManager->setCurDocument(open));
  if (!acDocManager->Open(acDocManager->WholePath(path), message)) Complain(L"%s", message);
}

// The answer starts as N, so Enter and Escape both decline.
static bool Confirm(const wchar_t* question) {
  wchar_t answer[8] = L"N";
  acedInitGet(0, L"Y N");
  acedGetKword(question, answer, std::size(answer));
  return *answer == L'Y';
}

void CloseDrawing() {
  auto* const document = acDocManager->curDocument();
  if (document->IsChanged() && !Confirm(L"\n图形已修改，放弃修改吗 [是(Y)/否(N)]<N>:")) return;
  acDocManager->Close(document);
}

static void SaveTo(AcApDocument& document, const CString& path) {
  bool overNewer = false;
  if (!TheEditor().IsHeadless()) {  // scripts mean what they say
    const bool own = IsSameFile(path, document.Path());
    // Becomes true only if the file is newer, and is handed to Save only once the user has agreed.
    // For scripts it stays false.
    overNewer = own && document.IsFileNewer();
    if (overNewer && !Confirm(L"\n图形打开后已被他人保存，覆盖吗 [是(Y)/否(N)]<N>:")) return;
    // Saving to the drawing's own file is the usual case and needs no question about an existing
    // file.
    if (!own && PathFileExistsW(path) && !Confirm(L"\n文件已存在，覆盖吗 [是(Y)/否(N)]<N>:")) return;
  }
  const CString error = document.Save(path, overNewer);
  if (!error.IsEmpty()) Complain(L"%s", error);
}

void SaveDrawingAs() {
  auto* const document = acDocManager->curDocument();
  // The present path is the default: AskText keeps it on Enter, although the prompt shows it in
  // another form.
  CString path = document->Path();
  if (!AskText(L"\n图形文件<" + ShownPath(path) + L">:", path, true)) return;
  path = FullPath(acDocManager->WholePath(path));
  CompleteDrawingName(path);
  SaveTo(*document, path);
}

void SaveDrawing() {
  auto* const document = acDocManager->curDocument();
  if (document->Folder().IsEmpty()) return SaveDrawingAs();  // it has no file yet
  SaveTo(*document, document->Path());
}

void SaveDrawingByKey() {
  auto* const document = acDocManager->curDocument();
  // The dialog is only for a drawing without a file, and not for scripts, which could not answer
  // it.
  if (!document->Folder().IsEmpty() || TheEditor().IsHeadless()) return SaveDrawing();
  const CString path = document->AskForFile();
  if (path.IsEmpty()) return;
  if (const CString error = document->Save(path); !error.IsEmpty()) Complain(L"%s", error);
}

void EditModules() {
  wchar_t choice[16];
  CString name = L"Vek_annotate.arx";
  acedInitGet(0, L"Load Unload");
  if (acedGetKword(L"\n[加载(L)/卸载(U)]<退出>:", choice, std::size(choice)) != RTNORM) return;
  if (!AskText(L"\n模块<Vek_annotate.arx>:", name, true)) return;
  // The choice is one of the two keywords, so its first letter is enough: L loads, anything else
  // unloads.
  if (!(*choice == L'L' ? acrxLoadModule(name) : acrxUnloadModule(name))) Complain(L"%s", ModuleError());
}
