// Reads the drawings of a building.
#include "annotate/statistics/project_floors.h"

#include "platform/host/drawing/database.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/project.h"
#include "platform/kernel/services/registration.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/window/window.h"

int CountProjectFloors() {
  const TProjectGroup* const floors = g_project.GetGroup(L"楼层");
  if (floors) return floors->Length();
  AfxMessageBox(L"请打开或新建一个工程项目,并在工程数据库中建立楼层表!");
  acedPostCommand(GetFullCmdName(L"TProjectBar") + L"\n");
  return 0;
}

static bool CollectObjects(const TProjectFloor& floor, AcDbDatabase* drawing, const CString& types,
                           bool withBlocks, std::vector<CountedObject>& objects) {
  AcDbObjectIdArray ids;
  if (VekExport::GetEntInRangeByDxf(ids, drawing, L"*Model_Space", withBlocks ? WithBlocks(types) : types) !=
      0)
    return false;
  std::vector<ZYGePoly2D> frames;
  if (floor.IsFloorInFrame()) frames.push_back(floor.GetFrame());
  objects = FindCounted({ids.begin(), ids.end()}, types, frames);
  return true;
}

bool ForProjectFloors(const wchar_t* table, const CString& types, bool withBlocks,
                      const std::function<void(const ProjectFloor& floor)>& use) {
  ProjectFloor counted;
  for (const TProjectFloor& floor : *g_project.GetGroup(L"楼层")) {
    std::vector<int> numbers;
    counted.label = floor.GetLayerNo();
    if (!StrToIntList(counted.label, numbers)) {
      acutPrintf(L"\n楼层的描述有错! %s: %s", floor.GetName(), counted.label);
      return false;
    }
    counted.factor = static_cast<int>(numbers.size());
    counted.drawing = g_project.GetDwgFullName(floor.GetName());
    acutPrintf(L"\n统计标准层%s的%s...", floor.GetName().GetString(), table);
    AcDbDatabase* drawing = acdbHostApplicationServices()->workingDatabase();
    std::unique_ptr<AcDbDatabase> read;
    if (!IsSameFile(counted.drawing, acDocManager->curDocument()->Path())) {
      read = std::make_unique<AcDbDatabase>(false, true);
      drawing = read.get();
      if (drawing->readDwgFile(counted.drawing) != Acad::eOk) {
        acutPrintf(L"\n不能访问%s, 中断统计!", ShownPath(counted.drawing));
        return false;
      }
    }
    for (const CString& fault : drawing->ReferenceFaults()) acutPrintf(L"\n%s", fault);
    if (!CollectObjects(floor, drawing, types, withBlocks, counted.objects)) {
      acutPrintf(L"\n图中有错, 中断统计!");
      return false;
    }
    use(counted);
    counted.index++;
  }
  return true;
}
