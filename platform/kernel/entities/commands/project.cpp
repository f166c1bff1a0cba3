// PROJECT: opens the file of a building's floors, and enters floors into it.
#include "platform/kernel/services/project.h"

#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"

static void AddFloor() {
  const CString name = AskText(L"楼层名", L""), drawing = AskText(L"图形文件", L"");
  auto floor = std::make_unique<TProjectFloor>(name, drawing, AskText(L"自然层", name));
  if (const auto first = AskNextPoint(L"图框第一角点", {}))
    if (const auto second = AskNextPoint(L"图框第二角点", *first)) {
      // Upright as the user sees it.
      const AcGePoint3d a = ToUcs(*first), b = ToUcs(*second);
      floor->SetRange(*first, *second, ToWorld({b.x, a.y}), ToWorld({a.x, b.y}));
    }
  if (!g_project.AddFloor(std::move(floor))) acutPrintf(L"\n没有打开的工程, 或者工程文件不能写入!");
}

void EditProject() {
  const CString action = AskText(L"工程: 打开(OPEN)/楼层(FLOOR)/关闭(CLOSE)", L"OPEN").MakeUpper();
  if (action == L"FLOOR") return AddFloor();
  if (action == L"CLOSE") return g_project.Close();
  const CString path = acDocManager->WholePath(AskText(L"工程文件", L""));
  if (!g_project.Open(path)) acutPrintf(L"\n工程文件 %s 不能打开!", path.GetString());
}
