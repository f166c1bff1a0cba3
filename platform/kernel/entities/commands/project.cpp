// PROJECT: opens the file of a building's floors, and enters floors into it.
#include "platform/kernel/services/project.h"

#include <algorithm>

#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/paths.h"

// Opens or closes the project file, or adds a floor to it, as the typed action says. A new floor
// gets a name, a drawing file, its storeys and perhaps a frame within the drawing. Once the
// project has taken it, its storeys are compared with those of the other floors, and shared ones
// are reported but not refused. Two floors show the same plan if they lie in the same file and
// their frames overlap, or if one of them has no frame.
static bool ShowSamePlan(const TProjectFloor& a, const TProjectFloor& b) {
  if (!IsSameFile(g_project.GetDwgFullName(a.GetName()), g_project.GetDwgFullName(b.GetName()))) return false;
  if (!a.IsFloorInFrame() || !b.IsFloorInFrame()) return true;
  TADSGePoint3d low, high, otherLow, otherHigh;
  a.GetRange(low, high);
  b.GetRange(otherLow, otherHigh);
  return low.x < otherHigh.x && otherLow.x < high.x && low.y < otherHigh.y && otherLow.y < high.y;
}

// Windows are ordered from the tables: nothing may count twice unnoticed. Wings are plans of their own that
// stand for the same storeys.
static void ReportRepeatedStoreys(const CString& name) {
  const auto& floors = *g_project.GetGroup(L"楼层");
  const auto isAdded = [&](const TProjectFloor& floor) { return floor.GetName() == name; };
  const auto added = std::find_if(floors.begin(), floors.end(), isAdded);
  std::vector<int> own, others;
  // Without a readable list of storeys there is nothing to compare.
  if (added == floors.end() || !StrToIntList((*added).GetLayerNo(), own)) return;
  for (const TProjectFloor& floor : floors) {
    if (isAdded(floor) || !StrToIntList(floor.GetLayerNo(), others)) continue;
    // The same storeys on another plan are a wing and may stand twice.
    if (others == own && !ShowSamePlan(*added, floor)) continue;
    // Leaves the storeys both floors have: 3-6 added beside 5-8 leaves 5 and 6, reported as 5-6.
    std::erase_if(others, [&](int storey) { return std::find(own.begin(), own.end(), storey) == own.end(); });
    if (others.empty()) continue;
    CString shared = Formatted(L"%d", others.front());
    if (others.size() > 1) shared.AppendFormat(L"-%d", others.back());
    acutPrintf(L"\n自然层 %s 已在楼层 %s 中, 会重复统计!", shared, floor.GetName());
  }
}

static void AddFloor() {
  const CString name = AskName(L"楼层名"), drawing = AskName(L"图形文件");
  const CString storeys = AskText(L"自然层", name);
  auto floor = std::make_unique<TProjectFloor>(name, drawing, storeys);
  AcGePoint3d a, b;
  if (AskWindow(L"图框第一角点", L"图框第二角点", a, b))  // upright as the user sees it
    floor->SetRange(ToWorld(a), ToWorld(b), ToWorld({b.x, a.y}), ToWorld({a.x, b.y}));
  if (g_project.AddFloor(std::move(floor)))
    ReportRepeatedStoreys(name);
  else
    acutPrintf(L"\n没有打开的工程, 或者工程文件不能写入!");
}

void EditProject() {
  const CString action = AskText(L"工程: 打开(OPEN)/楼层(FLOOR)/关闭(CLOSE)", L"OPEN").MakeUpper();
  if (action == L"FLOOR") return AddFloor();
  if (action == L"CLOSE") return g_project.Close();
  const CString path = acDocManager->WholePath(AskName(L"工程文件"));
  if (!g_project.Open(path)) acutPrintf(L"\n工程文件 %s 不能打开!", path.GetString());
}
