// Drags an arc in the forms of an arc command. Holding Ctrl takes the other part of its circle, but for three
// points. Points WCS.
#pragma once

#include "annotate/axis/lines/arc_shapes.h"
#include "platform/host/entities/arcs.h"
#include "platform/package/symbol_jig.h"

class TSingleAxisJig : public TSymbEdJig {
 public:
  enum Mode {
    kThreePoints,  // start and second point are known, the end is dragged
    kCentre,       // start and centre are known: the end's direction,
    kAngle,        // the included angle,
    kChord,        // or the chord is dragged or typed
    kStartAndEnd,  // the centre is dragged
  };

  Mode mode = kThreePoints;
  TADSGePoint3d start, second, end, centre;

  // Repeats the drag until there is an arc.
  int DoIt(int* keyword = nullptr) override;
  DragStatus sampler() override;
  bool update() override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  AcDbEntity* entity() const override { return shape_ ? const_cast<AcDbArc*>(&picture_) : nullptr; }
  const std::optional<ArcShape>& GetShape() const { return shape_; }  // as the last update left it

 private:
  std::optional<ArcShape> Shape() const;

  std::optional<ArcShape> shape_;
  AcDbArc picture_;
  CString typed_;  // an angle in degrees or a length, in the last look of a drag
};
