// The open project and its file.
#include "platform/kernel/services/project.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cwchar>

#include "platform/host/dxf/references.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/text_file.h"

TProject g_project;

void TProjectFloor::SetRange(const TADSGePoint3d& p1, const TADSGePoint3d& p2) {
  SetRange(p1, p2, {p2.x, p1.y}, {p1.x, p2.y});
}

void TProjectFloor::SetRange(const TADSGePoint3d& p1, const TADSGePoint3d& p2, const TADSGePoint3d& p3,
                             const TADSGePoint3d& p4) {
  frame_ = ZYGePoly2D(1);
  for (const TADSGePoint3d& corner : {p1, p3, p2, p4}) frame_.AppendNode(corner);
}

TProjectGroup* TProject::GetGroup(const wchar_t* name) {
  return CString(name) == L"楼层" && !IsEmpty() ? &floors_ : nullptr;
}

CString TProject::GetDwgFullName(const wchar_t* name) const {
  const auto* const floor =
      floors_.Find([](const TProjectFloor* f, const CString& n) { return f->GetName() != n; }, CString(name));
  return floor ? NamedPlace(floor->GetDrawing(), path_) : CString();
}

// A line of the file; null for one that holds no floor.
static std::unique_ptr<TProjectFloor> ReadFloor(const CString& line) {
  CString parts[4];
  CString rest = line;
  for (auto& part : parts) {
    const int bar = rest.Find(L'|');
    part = bar < 0 ? rest : rest.Left(bar);
    part.Trim();
    rest = bar < 0 ? L"" : rest.Mid(bar + 1);
  }
  if (parts[0].IsEmpty() || parts[1].IsEmpty()) return nullptr;
  auto floor = std::make_unique<TProjectFloor>(parts[0], parts[1], parts[2]);
  TADSGePoint3d p1, p2, p3, p4;
  const int numbers = std::swscanf(parts[3], L"%lf,%lf,%lf,%lf,%lf,%lf,%lf,%lf", &p1.x, &p1.y, &p2.x, &p2.y,
                                   &p3.x, &p3.y, &p4.x, &p4.y);
  if (numbers == 8)
    floor->SetRange(p1, p2, p3, p4);
  else if (numbers >= 4)
    floor->SetRange(p1, p2);
  return floor;
}

static TProjectGroup ReadFloors(const std::vector<CString>& lines) {
  TProjectGroup floors;
  for (const CString& line : lines)
    if (auto floor = ReadFloor(line)) floors.Append(floor.release());
  return floors;
}

static CString LineOf(const TProjectFloor& floor) {
  CString line = floor.GetName() + L"|" + floor.GetDrawing() + L"|" + floor.GetLayerNo();
  if (!floor.IsFloorInFrame()) return line;
  const ZYGePoly2D& frame = floor.GetFrame();
  const auto add = [&](wchar_t separator, const TADSGePoint3d& a, const TADSGePoint3d& b) {
    line.AppendFormat(L"%c%.17g,%.17g,%.17g,%.17g", separator, a.x, a.y, b.x, b.y);
  };
  add(L'|', frame[0], frame[2]);
  const auto isLevel = [&](int corner) { return std::abs(frame[corner].y - frame[0].y) < 1e-6; };
  if (!isLevel(1) && !isLevel(3)) add(L',', frame[1], frame[3]);
  return line;
}

// Floors stand in the order of their lowest storeys; those that name none stay last.
static void PutIn(TProjectGroup& floors, std::unique_ptr<TProjectFloor> floor) {
  const auto lowest = [](const TProjectFloor& each) {
    std::vector<int> storeys;
    return StrToIntList(each.GetLayerNo(), storeys) ? *std::min_element(storeys.begin(), storeys.end())
                                                    : INT_MAX;
  };
  int place = 0;
  while (place < floors.Length() && floors[place].GetName() != floor->GetName()) place++;
  if (place < floors.Length() && lowest(floors[place]) == lowest(*floor))
    return (void)floors.Replace(place, floor.release());
  if (place < floors.Length()) floors.Remove(place);
  place = 0;
  while (place < floors.Length() && lowest(floors[place]) <= lowest(*floor)) place++;
  floors.InsertAt(place, floor.release());
}

bool TProject::Open(const wchar_t* path) {
  CString file = FindPath(path);
  if (file.IsEmpty() && !WriteTextLines(file = FullPath(path), {})) return false;
  floors_ = ReadFloors(ReadTextLines(file));
  path_ = file;
  return true;
}

void TProject::Close() {
  floors_.Free();
  path_.Empty();
}

bool TProject::AddFloor(std::unique_ptr<TProjectFloor> floor) {
  if (const CString& drawing = floor->GetDrawing(); !drawing.IsEmpty())
    floor->SetDrawing(PathFrom(path_, NamedPlace(drawing, path_)));
  return IsOpen() && ChangeTextLines(path_, [&](std::vector<CString>& lines) {
           floors_ = ReadFloors(lines);  // others may have added some
           PutIn(floors_, std::move(floor));
           lines.clear();
           for (const TProjectFloor& each : floors_) lines.push_back(LineOf(each));
         });
}
