// What the drags of the point-by-point and the arc dimension have in common: a dimension in memory follows
// the pointer. Each question of a command is a small jig of its own. Points WCS.
#pragma once

#include "annotate/dimension/create/pointer_monitor.h"
#include "platform/host/prompts/jig.h"
#include "platform/kernel/entities/dimension/dimension.h"

class TDimensionEdJig : public AcEdJig {
 public:
  // The dimension stays the caller's; it changes only when the pointer leaves the given point.
  TDimensionEdJig(TDbDimension2& dimension, const TADSGePoint3d& pointer, const wchar_t* prompt,
                  const wchar_t* keywords = L"");
  int Drag();  // result code; a drag that throws is a cancel
  int GetRtStatus() const;
  const TADSGePoint3d& GetPoint() const { return point_; }  // where the pointer was last

  DragStatus sampler() override;
  AcDbEntity* entity() const override { return &dimension_; }

 protected:
  virtual DragStatus Acquire(AcGePoint3d& point) { return acquirePoint(point); }
  TDbDimension2& dimension_;
  TADSGePoint3d point_;

 private:
  DragStatus status_ = kNormal;
  AcEdInputPointMonitorEx monitor_;
};

// Lays the dimension line through the pointer.
class DimensionLineJig : public TDimensionEdJig {
 public:
  using TDimensionEdJig::TDimensionEdJig;
  bool update() override;
};
