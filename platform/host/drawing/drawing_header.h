// Header values of a drawing, as an object of it: undo and notices work as for any other.
#pragma once

#include "platform/host/drawing/object_extras.h"

// A user's coordinate system (UCS) as the world sees it.
struct UserSystem {
  AcGePoint3d origin;
  AcGeVector3d x{1, 0, 0}, y{0, 1, 0};
};

class DrawingHeader : public AcDbObject {
 public:
  VEK_CLASS(DrawingHeader)
  AcDbObjectId currentLayer, currentTextStyle, currentDimStyle;
  AcDbObjectId currentLinetype;  // null: ByLayer
  UserSystem modelUcs, sheetUcs;
  bool tilemode = true;
  double linetypeScale = 1;
  bool linetypesOnPaper = false;
  int units = 0;
  // Other variables of the file it came from: name ("$INSUNITS") and groups. They are written back.
  struct Variable {
    std::string name;
    std::vector<FileGroup> groups;
  };
  std::vector<Variable> others;
  std::vector<FileGroup> GroupsOf(const char* other) const;  // none: the file does not name it
  void FileFields(AcDbDwgFiler& filer) override;
};
