// Drags the clouds of a review note, and its text.
#pragma once

#include "annotate/review/cloud_outline.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/package/symbol_jig.h"

enum CloudDrag { kDragRectangle = 0, kDragCircle = 1, kDragPath = 2, kDragText = 3 };

// The note stays the caller's, and shows what is dragged.
class TCloudLineJig : public TSymbEdJig {
 public:
  // start: the first corner in UCS; a centre or the beginning of a path in WCS; for the text nothing.
  TCloudLineJig(TDbSymbModi* note, const TADSGePoint3d& start, const ArcLengths& arcs, int mode);
  // Which outline is dragged: 0 the main one, n the n-th frame that was added.
  void SetFrameIndex(int index) { frame_ = index; }
  double GetRadius() const { return radius_; }  // of the latest circle
  // Takes the outline that was dragged out of the note again.
  void TakeBack();

  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool update() override;
  AcDbEntity* entity() const override { return note_; }

 private:
  void Store(const ZYGePoly2D& outline);

  TDbSymbModi* note_;
  TADSGePoint3d start_;
  ArcLengths arcs_;
  int mode_, frame_ = 0;
  double radius_ = 0;
  ZYGePoly2D path_;
};
using TCloudLineJigNew = TCloudLineJig;
