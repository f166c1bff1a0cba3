// Reads the drawings of a building.
#include "annotate/statistics/project_floors.h"

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/project.h"
#include "platform/kernel/services/registration.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/window/window.h"

// Comes before ForProjectFloors, which uses the group of floors without asking whether it exists.
// Without a group the project bar is opened by a posted command, which runs only once the present
// one has ended, and 0 tells the caller to stop.
int CountProjectFloors() {
  const TProjectGroup* const floors = g_project.GetGroup(L"楼层");
  if (floors) return floors->Length();
  AfxMessageBox(L"请打开或新建一个工程项目,并在工程数据库中建立楼层表!");
  acedPostCommand(GetFullCmdName(L"TProjectBar") + L"\n");
  return 0;
}

// Who refers to a drawing does not see what is overlaid there, such as the floor below.
static bool IsOverlay(AcDbObjectId id) {
  // What is no block reference gives null here and counts as no overlay.
  const auto reference = ReferenceOf(AcDbEntity::cast(LiveObject(id)));
  const auto* const block =
      reference ? AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord())) : nullptr;
  return block && block->isFromOverlayReference();
}

// Looks at model space alone, so what lies on layouts is not counted. False means that the drawing
// could not be searched; finding nothing is a success with an empty list.
static bool CollectIds(AcDbDatabase* drawing, const CString& types, std::vector<AcDbObjectId>& ids) {
  AcDbObjectIdArray all;
  if (VekExport::GetEntInRangeByDxf(all, drawing, L"*Model_Space", types) != 0) return false;
  ids.assign(all.begin(), all.end());
  std::erase_if(ids, IsOverlay);
  return true;
}

// Speaks up only when the open drawing is no floor and yet holds something that would count; an
// empty new drawing gives no message. Files are compared rather than names as they are written.
static void ReportOtherDrawing(const CString& types) {
  const CString path = acDocManager->curDocument()->Path();
  for (const TProjectFloor& floor : *g_project.GetGroup(L"楼层"))
    if (IsSameFile(g_project.GetDwgFullName(floor.GetName()), path)) return;
  std::vector<AcDbObjectId> ids;
  if (CollectIds(acdbHostApplicationServices()->workingDatabase(), types, ids) && !ids.empty())
    acutPrintf(L"\n当前图形不是此工程的楼层, 未统计!");
}

bool ForProjectFloors(const wchar_t* table, const CString& types, bool withBlocks,
                      const std::function<void(const ProjectFloor& floor)>& use) {
  // References are collected so that their contents can be searched, while FindCounted still gets
  // the plain types.
  const CString all = withBlocks ? WithReferences(types) : types;
  ReportOtherDrawing(all);
  ProjectFloor counted;
  for (const TProjectFloor& floor : *g_project.GetGroup(L"楼层")) {
    std::vector<int> numbers;
    counted.label = floor.GetLayerNo();
    // The label also gives the factor: 1-3 stands for three floors, so factor is 3.
    if (!StrToIntList(counted.label, numbers)) {
      acutPrintf(L"\n楼层的描述有错! %s: %s", floor.GetName(), counted.label);
      return false;
    }
    counted.factor = static_cast<int>(numbers.size());
    counted.drawing = g_project.GetDwgFullName(floor.GetName());
    acutPrintf(L"\n统计标准层%s的%s...", floor.GetName().GetString(), table);
    AcDbDatabase* drawing = acdbHostApplicationServices()->workingDatabase();
    std::unique_ptr<AcDbDatabase> read;
    // The open drawing is taken from memory, with changes that were not saved. Others are read
    // into a database that dies at the end of this turn, so a callback must not keep the objects
    // it was given.
    if (!IsSameFile(counted.drawing, acDocManager->curDocument()->Path())) {
      // Made without default contents, as readDwgFile requires, and without a document.
      read = std::make_unique<AcDbDatabase>(false, true);
      drawing = read.get();
      if (drawing->readDwgFile(counted.drawing) != Acad::eOk) {
        acutPrintf(L"\n不能访问%s, 中断统计!", ShownPath(counted.drawing));
        return false;
      }
    }
    // A missing reference is told, but the floor is still counted without it.
    for (const CString& fault : drawing->ReferenceFaults()) acutPrintf(L"\n%s", fault);
    std::vector<AcDbObjectId> ids;
    if (!CollectIds(drawing, all, ids)) {
      acutPrintf(L"\n图中有错, 中断统计!");
      return false;
    }
    std::vector<ZYGePoly2D> frames;
    if (floor.IsFloorInFrame()) frames.push_back(floor.GetFrame());
    counted.objects = FindCounted(ids, types, frames);
    // A floor without objects is still handed on, so that it keeps its index and its column in the
    // table.
    if (counted.objects.empty())
      acutPrintf(frames.empty() ? L"\n此楼层没有可统计的对象!" : L"\n此楼层的图框内没有可统计的对象!");
    use(counted);
    counted.index++;
  }
  return true;
}
