// Parts of a grid: label sets whose numbers go on from each other. All changes of numbers go through here.
#pragma once

#include <functional>

#include "annotate/axis/labels/label_helpers.h"

AcDbObjectId FindSetBefore(const TDbAxisLabelSet& set);  // null: its numbers begin by themselves

// Changes a set that is open for writing and moves its circles apart. renumber: the same for the parts of the
// grid behind it. True: circles had to make room for each other.
bool ChangeLabels(TDbAxisLabelSet& set, Renumbering renumber, const std::function<void()>& change);

// Sub numbers in front of the first main one: "1/1", "2/1" before "2" become "2/02", "1/02".
void CountDownToFirst(TDbAxisLabelSet& set);

// The axis of a set that the line is or goes on from, as across a corridor, rather one whose number shows;
// -1: none. One that the set shares counts while the other set has its number.
int FindInLine(const TDbAxisLabelSet& set, const ZYGeCurveSegment& line);

// Where a new axis belongs that was measured from these: when a set ends before it and another part of the
// grid goes on there, into that one; into the one that has its number already. lineIn: the new axis as the
// set has it, like one of its own.
using LineIn = std::function<ZYGeCurveSegment(const TDbAxisLabelSet& set, const ZYGeCurveSegment& like)>;
std::vector<LabelledAxis> FindPlacesFor(std::vector<LabelledAxis> measuredFrom, const LineIn& lineIn);
