// Lines and directions in plan. Points are read as x, y.
#pragma once

// A direction in [0, 2pi); rounding just below a full turn gives 0.
double NormalAngle(double angle);
// Direction of a vector; 0 for a zero vector.
double VectorAngle(double x, double y);
// Crossing of two endless lines, each through two points. false, the point untouched: parallel, or a line
// without length. Exact also when one of them is much longer than the other.
bool CrossEndlessLines(const double* a1, const double* a2, const double* b1, const double* b2,
                       double crossing[2]);
// How far a point of the line lies outside the ends of the segment; 0 within them.
double DistanceBeyondEnds(const double* start, const double* end, const double* point);
double DistanceToSegment(const double* start, const double* end, const double* point);
