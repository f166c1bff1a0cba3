// Stairs of several flights. Flights count from 1 in the comments, as their step counts do; all are described
// for start side 0. Some are mirrored for the other one, the others climbed the other way in the same places.
#pragma once

#include "platform/kernel/entities/building/stair.h"

// Two flights side by side with a landing over both: up on the left, back on the right. Mirrored.
class TDbRectStair : public TDbStair {
 public:
  VEK_CLASS(TDbRectStair)
  StairPlan Plan() const override;
};

// Two flights side by side, each from floor to floor: 1 on the left up, 2 on the right down. Mirrored.
class TDbCrossStair : public TDbStair {
 public:
  VEK_CLASS(TDbCrossStair)
  StairPlan Plan() const override;
};

// Flights in line with landings between them.
class TDbMultiStair : public TDbStair {
 public:
  VEK_CLASS(TDbMultiStair)
  StairPlan Plan() const override;

 protected:
  bool StartsElsewhereWhenMirrored() const override { return false; }
};

// Up in the middle (2), on from the landing on the left (1) and on the right (3). Step counts: 1 and 3; 2.
class TDbParallelStair : public TDbStair {
 public:
  VEK_CLASS(TDbParallelStair)
  StairPlan Plan() const override;

 protected:
  bool StartsElsewhereWhenMirrored() const override { return false; }
};

// Up to a landing (2), on from there to the left (1) and to the right (3). Step counts: those climbed first;
// the others.
class TDbCornerStair : public TDbStair {
 public:
  VEK_CLASS(TDbCornerStair)
  StairPlan Plan() const override;

 protected:
  bool StartsElsewhereWhenMirrored() const override { return false; }
};

// Up in the middle (2), to the left (4) and right (5), and back at the outer sides (1, 3). Step counts: 1 and
// 3; 2; 4 and 5.
class TDbDoubleMulStair : public TDbStair {
 public:
  VEK_CLASS(TDbDoubleMulStair)
  StairPlan Plan() const override;

 protected:
  bool StartsElsewhereWhenMirrored() const override { return false; }
};

// Two stairs past each other with one landing: on the left 1 and above it 4, on the right down 3 and 2. Step
// counts: those climbed first; the others.
class TDbScissorsStair : public TDbStair {
 public:
  VEK_CLASS(TDbScissorsStair)
  StairPlan Plan() const override;
};

// Three flights clockwise round a triangle; landing i follows flight i. Mirrored.
class TDbTriangleStair : public TDbStair {
 public:
  VEK_CLASS(TDbTriangleStair)
  int IsValid() const override;  // its flights close
  StairPlan Plan() const override;
};

// Two to four flights clockwise round a rectangle, the first one up on the left. Mirrored.
class TDbRectCornerStair : public TDbStair {
 public:
  VEK_CLASS(TDbRectCornerStair)
  int GetStairNum() const { return static_cast<int>(sizes_.steps.size()); }
  int IsValid() const override;
  StairPlan Plan() const override;
};
