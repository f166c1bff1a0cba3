// The rule by which the numbers of a dimension find their places: each goes to the nearest one where it can
// be read. Values in, places out. Lengths are drawing units, unless they say paper millimetres.
#pragma once

#include <vector>

#include "platform/kernel/geometry/point.h"

// A box at any angle. A line is one without height.
struct NumberBox {
  TADSGePoint3d centre;
  AcGeVector3d along;  // unit vector
  double halfWidth = 0, halfHeight = 0;
  bool Meets(const NumberBox& other) const;  // touching is not meeting
};

struct DrawnBox {
  // The dimension lines of others come twice: as lines, and to tell whose number a text near them seems to
  // be.
  enum Kind { Line, Text, DimensionLine } kind;
  NumberBox box;
};

// Counts from the middle of an interval on the dimension line: along it, and across to its left.
struct NumberPlace {
  double along = 0, across = 0;
  bool IsInMiddle() const;  // of its interval, on whichever side of the line
};

// The dimension line as seen from there.
struct NumberLine {
  TADSGePoint3d middle;
  AcGeVector3d run = AcGeVector3d::kXAxis;  // unit vector
  double radius = 0;                        // of an arc, which runs counter-clockwise; 0: straight
  AcGeVector3d RunAt(double along) const;
  TADSGePoint3d At(const NumberPlace& place) const;
  NumberPlace PlaceOf(const TADSGePoint3d& point) const;
};

struct ChainNumber {
  NumberLine line;
  double at, interval;   // middle of its interval, from the start of the chain; length of the interval
  double width, height;  // no width: there is no number
  double widthInMiddle;  // of its interval: there it may be written narrower
  bool isLeft;           // its usual side of the line
  bool stays;            // where it was put by hand
  NumberPlace place;     // where it stands
};

struct ChainOfNumbers {
  std::vector<ChainNumber> numbers;
  double length;
  bool growsLeft;          // the next row is to be expected to the left of the line
  bool isRing = false;     // it ends where it starts
  bool movesInRow = true;  // numbers may move along the row where they usually stand
  double scale;            // drawing units of a paper millimetre
  // Paper millimetres: between numbers and the line, extension lines past it, from one dimension line to the
  // next.
  double gap, extensionBeyond, rowDistance;

  // The part of the drawing that matters to a number reaches so far from its usual place.
  double ReachOf(const ChainNumber& number) const;
  // drawn: what is in the way, without the numbers themselves.
  void Place(const std::vector<DrawnBox>& drawn);
  // What has been drawn since they were placed: a number beside the chain stands over the line of another
  // dimension now, or one is met by something.
  bool StandsOverAnother(const std::vector<DrawnBox>& drawn) const;
  bool IsMetBy(const std::vector<DrawnBox>& drawn) const;
  // A number with room in its interval stands aside, and its usual place is free, or taken.
  bool StandsAside(const std::vector<DrawnBox>& drawn, bool isFree) const;
};
