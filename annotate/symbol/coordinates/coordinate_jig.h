// Drags the leader of a coordinate mark; its location stays.
#pragma once

#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/package/symbol_jig.h"

class TCoordEdJig : public TSymbEdJig {
 public:
  explicit TCoordEdJig(TDbSymbCoord* mark) : mark_(mark) {}  // stays the caller's
  int Drag();                                                // as DoIt, without object snaps
  bool update() override;
  AcDbEntity* entity() const override { return mark_; }

 private:
  TDbSymbCoord* const mark_;
};
