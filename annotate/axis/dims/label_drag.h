// Drags the axis numbers of a grid whose first axis is a circle to their place. Also used between two axes.
#pragma once

#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/package/symbol_jig.h"

class TAxisLabelEdJig : public TSymbEdJig {
 public:
  explicit TAxisLabelEdJig(TDbAxisLabelSet* set) : set_(set) {}  // the set stays the caller's
  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool update() override;
  AcDbEntity* entity() const override { return set_; }

 private:
  TDbAxisLabelSet* set_;
};
