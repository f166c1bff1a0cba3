// Outlines of revision clouds: closed paths whose edges the note draws as arcs. All run counter-clockwise, so
// that the arcs bulge outwards. Points WCS, lengths in drawing units.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

// How long the arcs of a cloud are. Texts of settings give them in paper millimetres; one that is no number
// above 0 counts as the usual length.
struct ArcLengths {
  ArcLengths(const CString& longestText, const CString& shortestText, double printScale = DocGetPScale());
  double longest, shortest;
};

// Nodes along the closed path: its corners, and between them some at random distances.
ZYGePoly2D BuildCloudOutline(const ZYGePoly2D& path, const ArcLengths& arcs);
ZYGePoly2D CircleCloud(const TADSGePoint3d& centre, double radius, const ArcLengths& arcs);
// Two opposite corners, UCS; the sides run along its axes.
ZYGePoly2D RectangleCloud(const TADSGePoint3d& corner, const TADSGePoint3d& opposite, const ArcLengths& arcs);

// A path that the pointer traces. Near its last node it does not grow; farther away than the longest arc it
// gets nodes between.
void TraceCloud(ZYGePoly2D& path, const TADSGePoint3d& pointer, const ArcLengths& arcs);
ZYGePoly2D ClosedCloud(ZYGePoly2D path, const ArcLengths& arcs);  // goes back to where the path began

// A cloud that somebody can see: not all of its nodes lie in one place.
bool HasSize(const ZYGePoly2D& outline);
