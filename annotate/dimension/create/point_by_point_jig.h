// The drags of the point-by-point dimension. Each shows the overall dimension too, while the dialog wants
// one.
#pragma once

#include <memory>
#include <optional>

#include "annotate/dimension/create/dimension_jig.h"
#include "annotate/dimension/create/preview_sets.h"

// A dimension and its overall dimension as one picture.
class ChainPreview {
 public:
  AcDbEntity* Of(TDbDimension2& dimension);

 private:
  std::unique_ptr<TDbDimension2> total_;
  TMulDimEntity1 both_;
};

// On a layout a dimension takes the scaled style over the viewport in which it begins, and the plain one
// elsewhere.
struct ViewportStyles {
  int viewport;
  AcDbObjectId scaled, plain;
};

// Direction and length of the first interval, from the dimension's location.
class SecondPointJig : public TDimensionEdJig {
 public:
  SecondPointJig(TDbDimension2& dimension, const std::optional<ViewportStyles>& styles);
  bool update() override;
  AcDbEntity* entity() const override { return preview_.Of(dimension_); }

 protected:
  using TDimensionEdJig::TDimensionEdJig;
  DragStatus Acquire(AcGePoint3d& point) override;

 private:
  std::optional<ViewportStyles> styles_;
  mutable ChainPreview preview_;
};

// The same when all points were taken back: the dimension line keeps its place, on whichever side of the
// start the new point lies.
class SecondPointAgainJig : public SecondPointJig {
 public:
  explicit SecondPointAgainJig(TDbDimension2& dimension);
  bool update() override;

 private:
  double rotation_, distance_;
};

// The place of the dimension line, with a rubber band square to the measured one.
class ChainLineJig : public DimensionLineJig {
 public:
  using DimensionLineJig::DimensionLineJig;
  AcDbEntity* entity() const override { return preview_.Of(dimension_); }

 protected:
  DragStatus Acquire(AcGePoint3d& point) override;

 private:
  mutable ChainPreview preview_;
};

// The overall dimension grows to the chain's next point, which is asked with a rubber band from base.
class TotalDimensionJig : public TDimensionEdJig {
 public:
  TotalDimensionJig(TDbDimension2& total, const TADSGePoint3d& base, const wchar_t* prompt,
                    const wchar_t* keywords);
  bool update() override;
  AcDbEntity* entity() const override;

 protected:
  DragStatus Acquire(AcGePoint3d& point) override {
    return acquirePoint(point, base_, Towards(dimension_.GetRotation()));
  }

 private:
  TADSGePoint3d base_, start_;
  double length_;
};
