// Rows of cabinets in plan: how they are divided, where they run along a path, and what is drawn. Lengths:
// drawing units; points WCS.
#pragma once

#include <vector>

#include "platform/kernel/geometry/polygon.h"

struct CabinetSettings {
  int Mode = 0;           // odd: dashed; 0, 1 two diagonals, 2, 3 one, 4, 5 none
  double CabDepth = 600;  // millimetres, as the widths
  int IsGroupCab = 0;     // several cabinets stand in a run
  int GroupMode = 1;      // they are 0 of one width, 1 as wide as they may be
  double RegularWidth = 600, MaxWidth = 600;
  CString CabinetsLayer = L"FURNITURE";
};

struct CabinetRun {
  TADSGePoint3d start;
  double direction = 0, side = 0;  // of the run, and from its line to the front
  double length = 0, depth = 0;
  // Along a path the last cabinet takes what is left, and reaches so far into the corner behind.
  bool takesRest = false;
  double extension = 0;
};

// Where the cabinets of a run begin and end, from its start; none: they have no room, or would be thousands.
std::vector<double> DivideCabinets(const CabinetRun& run, const CabinetSettings& settings);
// The runs along the straight pieces of a path. left: on that side of it. Corners are filled by one of their
// two runs.
std::vector<CabinetRun> RunsAlongPath(const ZYGePoly2D& path, bool left, const CabinetSettings& settings);

// As a group in the current space. Nothing when there is no room.
void DrawCabinetRun(const CabinetRun& run, const CabinetSettings& settings);
// What a drag shows of it.
ZYGePoly2D OutlineOf(const CabinetRun& run);
