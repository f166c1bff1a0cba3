// Numbers the axes of a grid, or of a part of it, and gives them their rows of dimensions.
#pragma once

#include <functional>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_label_set.h"

// What is labelled. Points WCS.
struct GridAxes {
  ZYGeCurveSegment start;      // the axis with the first number
  ZYGeCurveSegment sortCurve;  // crosses all axes; around rays an arc or a circle
  TADSGePoint3d picked;        // where the user picked the first axis
  bool angular = false;        // the axes are rays
};

// How, as the user chose it. Sides are the ends of the axes, as the label set counts them.
struct GridLabelOptions {
  CString first;          // number
  AcDbObjectId previous;  // the set whose numbers go on here, or null
  bool hasNumbers[2] = {true, true};
  bool hasDimensions[2] = {true, true};
};

class GridLabelling {
 public:
  // Fills in the options, which hold the usual first number and all sides. False: the user gave up. Not
  // called for circles, whose numbers stand where they are dragged to.
  using Ask = std::function<bool(const TDbAxisLabelSet& set, GridLabelOptions& options)>;

  // pieces: the axes as they are drawn. changesFirstItem: of compound numbers, A1 B1 instead of A1 A2.
  GridLabelling(GridAxes axes, const TPickEntSet& pieces, bool changesFirstItem = false);
  // False: nothing was made, and the user knows why. Results go to the current space.
  bool Run(const Ask& ask);

 private:
  bool Order(XAxisDimSet& ordered);
  bool Label(const XAxisDimSet& ordered, const Ask& ask);
  bool AddDimensions(const TDbAxisLabelSet& set, int side);
  void Add(std::unique_ptr<TDbAxisLabelSet> set) const;
  std::pair<double, double> Radii() const;

  GridAxes axes_;
  std::vector<ZYGeCurveSegment> curves_;  // one for each axis
  GridLabelOptions options_;
  std::vector<AcDbObjectId> rows_;  // added dimensions
  bool changesFirstItem_;
};

// "A" for axes that the user sees running roughly along the x axis, else "1". Of the two directions of a grid
// that is turned by 45 degrees one gets letters; a fan of rays that begins there is numbered.
const wchar_t* FirstNumberFor(double directionInWorld, bool isRay);
