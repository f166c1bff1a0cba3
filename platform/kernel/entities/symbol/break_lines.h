// Where a drawing is broken off: VEK_RUPTURE, a line with zigzags, and VEK_SYMBCUT, an outline whose edges
// may have them.
#pragma once

#include "platform/kernel/entities/symbol/two_point_symbol.h"
#include "platform/kernel/geometry/polygon.h"

class ZYGiClipBoundary {
 public:
  enum ClipType : int { kInside, kOutside };  // what is cut away
};

class TDbSymbRupture : public TwoPointSymbol {
 public:
  VEK_CLASS(TDbSymbRupture)
  unsigned char GetRuptureNum() const { return zigzags_; }
  void SetRuptureNum(unsigned char number) { Store(zigzags_, number); }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  unsigned char zigzags_ = 1;
};

class TDbSymbCut : public TDbEntity {
 public:
  VEK_CLASS(TDbSymbCut)
  VEK_EDIT_METHOD
  TDbSymbCut() : outline_(1) {}

  const ZYGePoly2D& GetOutline() const { return outline_; }
  void GetOutline(ZYGePoly2D& outline) const { outline = outline_; }
  void SetOutline(const ZYGePoly2D& outline);  // closed; no edge is printed then
  // Of edge i, from vertex i to the next: 0 not printed, n: printed with n zigzags.
  int GetEdgeType(long edge) const;
  void SetEdgeType(long edge, int type);
  // The point becomes vertex i; the first part of the edge that it splits keeps its type, the second gets 0.
  void InsertNode(long index, const TADSGePoint3d& point);
  ZYGiClipBoundary::ClipType GetClipType() const { return clip_; }
  void SetClipType(ZYGiClipBoundary::ClipType type) { Store(clip_, type); }
  bool IsHideLine() const { return hidden_; }  // edges that are not printed do not show
  void SetHideLine(bool hide) { Store(hidden_, hide); }

  int IsValid() const override { return outline_.Length() > 2; }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  const wchar_t* GetDefaultLayer() const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // vertices
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const override;
  void subSetDefaults(AcDbDatabase& database) override;

 private:
  ZYGePoly2D outline_;
  std::vector<int> types_;
  AcDbObjectId auxiliaryLayer_;  // of the edges that are not printed; null while it is in no drawing
  ZYGiClipBoundary::ClipType clip_ = ZYGiClipBoundary::kInside;
  bool hidden_ = false;
};
