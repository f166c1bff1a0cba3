// What few objects carry beside their fields: XData, and groups of drawing files that no field of theirs
// takes.
#pragma once

#include "platform/host/drawing/filer.h"

// One item of XData; its group says which of the values counts.
struct XDataItem {
  int group = 0;
  CString text;           // 1000 to 1005
  AcGePoint3d point;      // 1010 to 1013; 1040 to 1042 in x
  long long integer = 0;  // 1070, 1071
};

// A group of a drawing file as it stands there, in UTF-8.
struct FileGroup {
  int group = 0;
  std::string value;
};

// Not a group of files: the value names a subclass whose fields the object knows.
inline constexpr int kKnownSubclass = 0;

struct ObjectExtras {
  std::vector<std::vector<XDataItem>> xdata;  // one list for each application, beginning with its 1001
  // What no field took: first the lists above all subclasses, then below the name of each known one its
  // other groups, with the unknown subclasses that follow it.
  std::vector<FileGroup> rest;
  uint32_t restDrawing = 0;  // its handles mean objects of that drawing
};

void FileXData(AcDbDwgFiler& filer, std::vector<std::vector<XDataItem>>& xdata);
void FileGroups(AcDbDwgFiler& filer, std::vector<FileGroup>& groups);
bool IsHandleGroup(int group);
