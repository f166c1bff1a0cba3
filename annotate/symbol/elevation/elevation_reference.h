// A place whose height is known.
#pragma once

#include <optional>
#include <vector>

#include "annotate/symbol/elevation/figures.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/services/entity_sets.h"

TRBList HeightMarks();  // the filter of selections that take nothing else

struct ElevationReference {
  ElevationReference() = default;  // the origin of the user's system, at 0
  explicit ElevationReference(const TDbSymbElevation& mark);

  bool isMark = false;
  TADSGePoint3d location;  // WCS
  double value = 0;        // metres
  double level = 0;        // of the location, as the y axis of the user's system has it
  // Along that axis, on a sheet as its views show the building. Places WCS, heights in metres.
  double HeightAt(const TADSGePoint3d& place) const;
  TADSGePoint3d MovedTo(double height, const TADSGePoint3d& place) const;
};

bool ReadReference(AcDbObjectId mark, ElevationReference& reference);  // false: it is none, nothing changes

// The heights of floors that count here, also those of references; none of sites. A measured one that was
// nudged off its place counts as if it still stood there, where others show it.
class FloorMarks {
 public:
  FloorMarks();
  // What a new mark there counts from: the nearest of the same figure. Without marks: the origin.
  ElevationReference NearestTo(const TADSGePoint3d& place) const;

  struct Mark {
    TADSGePoint3d place;  // in the plan also where a sheet shows it
    bool isOnBareSheet;   // beside all views
    AcGePoint3d own;      // in the user's system there, as for ElevationReference::level
    double value;
    bool isMeasured;
    int figure = -1;
  };

 private:
  int FigureAt(const TADSGePoint3d& place, bool isOnBareSheet) const;

  std::vector<Mark> marks_;
  std::optional<Figures> figures_;  // none: all marks tell the same ±0.000
};
// The absolute height of ±0.000, as a mark has it that names both, or as the latest such mark of the drawing.
std::optional<double> AbsoluteZeroOf(const TDbSymbElevation& mark);
std::optional<double> AbsoluteZero();
// The user picks a height mark, also within a reference. RTNORM: it is the new one. Else it stays; results as
// in picks.h.
int PickReference(const wchar_t* prompt, ElevationReference& reference, TEntitySet& mark);
