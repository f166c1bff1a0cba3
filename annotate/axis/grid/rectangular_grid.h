// A grid of two families of parallel axes, as its bays describe it, and the lines that it is drawn with.
#pragma once

#include "annotate/axis/grid/bays.h"
#include "annotate/axis/grid/pieces.h"

struct RectangularGrid {
  enum Side { kUp, kDown, kLeft, kRight };
  // Bays along the four edges. An axis that only one of two opposite edges has stops short of the other edge.
  BayList sides[4];
  double angle = 0;    // radians by which the horizontal axes are turned; the vertical ones stay upright
  TADSGePoint3d base;  // where the first axes of both families cross

  // Takes a line's direction for that of the horizontal axes; false when it is upright or no angle at all.
  bool SetAngle(double radians);
  double Width() const;
  double Depth() const;
};

enum class GridFamily { Horizontal, Vertical };

bool HasAxes(const RectangularGrid& grid, GridFamily family);
// Between the outermost axes that the family crosses. Without such axes it is only a proposal.
double AxisLength(const RectangularGrid& grid, GridFamily family);
// The axes run on at both ends, by g_dBaseDist; those of one edge only stop `gap` before their other end.
GridPieces DrawFamily(const RectangularGrid& grid, GridFamily family, double length, double gap);
