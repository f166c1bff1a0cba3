// Slabs and hand rails.
#include "platform/kernel/entities/building/slab.h"

#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"

// Draws, files, transforms and edits slabs and hand rails, each of which keeps a single polyline
// as its shape. The sides of a rail are worked out from path and width whenever they are needed,
// and both its drawing and its closed trace build on them. As nothing derived is stored, a change
// to the path or the width needs no further update.
VEK_CLASS_BODY(TDbSlab, TDbEntity, L"VEK_SLAB")
VEK_CLASS_BODY(TDbHandRail, TDbEntity, L"VEK_HANDRAIL")

Acad::ErrorStatus TDbSlab::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawPath(target, outline_);
  return Acad::eOk;
}

void TDbSlab::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
}

Acad::ErrorStatus TDbSlab::subTransformBy(const AcGeMatrix3d& m) {
  // Has to come before the first change, since it makes sure the object is open for writing and
  // lets undo record the old state.
  assertWriteEnabled();
  outline_.TransformBy(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSlab::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(outline_, points);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSlab::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  MoveVertices(outline_, indices, offset);
  return Acad::eOk;
}

void TDbHandRail::SetPath(const ZYGePoly2D& path, double width) {
  Store(path_, path);
  width_ = width;
}

int TDbHandRail::GetSidePoly2d(ZYGePoly2D& first, ZYGePoly2D& second) const {
  // A closed path is the outer edge of the rail, an open one its middle line. With a width of 60
  // the closed rail gets its second side 60 inside the path, the open one gets sides 30 to the
  // right and 30 to the left.
  if (path_.IsClosed()) {
    first = path_;
    // Inwards is to the left of a counter-clockwise outline.
    second = path_.Offset(path_.PathArea() < 0 ? -width_ : width_);
  } else {
    first = path_.Offset(-width_ / 2);
    second = path_.Offset(width_ / 2);
  }
  return 1;
}

int TDbHandRail::GetPolyTrace(ZYGePoly2D& trace) const {
  ZYGePoly2D other;
  GetSidePoly2d(trace, other);
  // For a closed rail the first side already is the whole outline.
  if (path_.IsClosed()) return 1;
  // The trace runs out along one side and back along the other. Without the reversal the outline
  // would cross itself between the ends.
  other.Reverse();
  for (int i = 0; i < other.Length(); i++) trace.AppendNode(other[i], other.GetBulge(i));
  trace.SetClosed(1);
  return 1;
}

Acad::ErrorStatus TDbHandRail::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // A path without length has no end points to index below.
  if (!path_) return Acad::eOk;
  ZYGePoly2D first, second;
  GetSidePoly2d(first, second);
  DrawPath(target, first);
  DrawPath(target, second);
  // Only an open rail has ends that need a line across.
  if (!path_.IsClosed()) {
    target.Line(first[0], second[0]);
    target.Line(first[first.Length() - 1], second[second.Length() - 1]);
  }
  return Acad::eOk;
}

void TDbHandRail::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  // Fields follow those of the base class, and reading and writing share this one order.
  FilePath(filer, "path", path_);
  filer.Field("width", 40, width_);
}

Acad::ErrorStatus TDbHandRail::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  path_.TransformBy(m);
  // The width is a length in the drawing like the path: scaled by 2, a rail 60 wide becomes 120
  // wide.
  width_ *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbHandRail::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(path_, points);
  return Acad::eOk;
}

Acad::ErrorStatus TDbHandRail::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // The move is tried on a copy, so a drag that leaves the path without length is refused and the
  // rail stays as it was.
  ZYGePoly2D moved = path_;
  MoveVertices(moved, indices, offset);
  if (!moved) return Acad::eInvalidInput;
  Store(path_, moved);
  return Acad::eOk;
}
