// The areas that curves enclose together, wherever they cross and overrun each other. In plan.
#pragma once

#include <memory>
#include <vector>

#include "platform/host/entities/polyline.h"

using Outline = std::vector<PlanCurve>;  // closed, each curve begins where the one before ends

// The outline of the area round the point, counter-clockwise, then those of the islands in it, clockwise.
// Empty: the point lies in the open.
std::vector<Outline> TraceRegion(const std::vector<PlanCurve>& curves, const AcGePoint3d& point);

// Round each part of the curves that hangs together, clockwise, without lines that stick out of it.
std::vector<Outline> OutlinesOf(const std::vector<PlanCurve>& curves);

// The outlines of what lies within both a and b, odd-even: counter-clockwise, those of islands clockwise.
std::vector<Outline> CommonRegion(const Outline& a, const Outline& b);

std::unique_ptr<AcDbPolyline> AsPolyline(const Outline& outline);  // closed
