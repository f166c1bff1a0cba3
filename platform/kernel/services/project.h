// The open project: the floors of a building, each with its drawing. It is kept in a text file, a floor a
// line:
//   name|drawing|floors|x1,y1,x2,y2
// where the floors are those that the drawing stands for ("1", "2-5", "6,8") and the last part, the frame
// that holds it in the drawing, may be missing. Of a slanted frame the other two corners follow: x3,y3,x4,y4.
#pragma once

#include <memory>

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/pointer_list.h"

class TProjectItem {
 public:
  explicit TProjectItem(const CString& name) : name_(name) {}
  virtual ~TProjectItem() = default;
  const CString& GetName() const { return name_; }

 private:
  CString name_;
};

class TProjectFloor : public TProjectItem {
 public:
  TProjectFloor(const CString& name, const CString& drawing, const CString& layers)
      : TProjectItem(name), drawing_(drawing), layers_(layers) {}
  const CString& GetDrawing() const { return drawing_; }  // as it stands in the file
  void SetDrawing(const CString& drawing) { drawing_ = drawing; }
  const CString& GetLayerNo() const { return layers_; }
  bool IsFloorInFrame() const { return frame_.Length() > 0; }
  // WCS of its drawing.
  const ZYGePoly2D& GetFrame() const { return frame_; }                                    // closed
  void GetRange(TADSGePoint3d& p1, TADSGePoint3d& p2) const { frame_.GetExtend(p1, p2); }  // round the frame
  // The corners at one diagonal and, of a slanted frame, at the other.
  void SetRange(const TADSGePoint3d& p1, const TADSGePoint3d& p2);
  void SetRange(const TADSGePoint3d& p1, const TADSGePoint3d& p2, const TADSGePoint3d& p3,
                const TADSGePoint3d& p4);

 private:
  CString drawing_, layers_;
  ZYGePoly2D frame_;
};

using TProjectGroup = TPDList<TProjectFloor>;

class TProject {
 public:
  bool IsEmpty() const { return floors_.IsEmpty(); }  // no project is open, or it has no floors yet
  // 楼层: the floors in their order; null for others and when empty.
  TProjectGroup* GetGroup(const wchar_t* name);
  // Full path of that floor's drawing; empty: no such floor.
  CString GetDwgFullName(const wchar_t* floor) const;

  // False: the file cannot be read or made; the open project stays.
  bool Open(const wchar_t* path);
  void Close();
  bool IsOpen() const { return !path_.IsEmpty(); }
  // Takes the place of one with the same name, else comes before those with higher storeys. It is stored at
  // once, beside what others have added to the file meanwhile. Its drawing is named from the project's file
  // where both may be copied together.
  bool AddFloor(std::unique_ptr<TProjectFloor> floor);

 private:
  CString path_;
  TProjectGroup floors_;
};
extern TProject g_project;
