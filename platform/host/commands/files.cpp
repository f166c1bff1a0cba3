// Commands for drawing files and modules.
#include <filesystem>

#include "platform/host/commands/host_commands.h"
#include "platform/host/documents.h"
#include "platform/host/modules.h"
#include "platform/host/system_variables.h"
#include "platform/windows/paths.h"

// A name without a folder means a file beside the drawing; beside a new one, where the program was started.
static CString WholePath(const CString& typed) {
  if (typed.Find(L':') == 1 || typed.FindOneOf(L"\\/") == 0) return typed;
  const CString folder = GetTextVariable(L"DWGPREFIX");
  return (folder.IsEmpty() ? SystemPath(std::filesystem::current_path().string()) + L"\\" : folder) + typed;
}

void NewDrawing() {
  acDocManager->New();
}

void OpenDrawing() {
  CString path, message;
  if (!AskText(L"\n图形文件:", path, true) || path.IsEmpty()) return;
  for (const auto& open : acDocManager->Documents())  // a new drawing has no file yet, only a name
    if (open->Path().CompareNoCase(path) == 0) return void(acDocManager->setCurDocument(open.get()));
  if (!acDocManager->Open(WholePath(path), message)) Complain(L"%s", message);
}

void CloseDrawing() {
  auto* const document = acDocManager->curDocument();
  if (document->IsChanged()) {
    wchar_t answer[8] = L"N";
    acedInitGet(0, L"Y N");
    acedGetKword(L"\n图形已修改，放弃修改吗 [是(Y)/否(N)]<N>:", answer, std::size(answer));
    if (*answer != L'Y') return;
  }
  acDocManager->Close(document);
}

void SaveDrawingAs() {
  auto* const document = acDocManager->curDocument();
  CString path = document->Path();
  if (!AskText(L"\n图形文件<" + path + L">:", path, true)) return;
  const CString error = document->Save(WholePath(path));
  if (!error.IsEmpty()) Complain(L"%s", error);
}

void EditModules() {
  wchar_t choice[16];
  CString name = L"Vek_annotate.arx";
  acedInitGet(0, L"Load Unload");
  if (acedGetKword(L"\n[加载(L)/卸载(U)]<退出>:", choice, std::size(choice)) != RTNORM) return;
  if (!AskText(L"\n模块<Vek_annotate.arx>:", name, true)) return;
  if (!(*choice == L'L' ? acrxLoadModule(name) : acrxUnloadModule(name))) Complain(L"%s", ModuleError());
}
