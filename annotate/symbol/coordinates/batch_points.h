// The points of objects that a batch of coordinate marks names. Points WCS.
#pragma once

#include <vector>

#include "annotate/symbol/coordinates/batch_dialog.h"
#include "platform/kernel/geometry/curve_segment.h"
#include "platform/kernel/services/entity_sets.h"

// Each place once, kind after kind in the order of the dialog.
std::vector<TADSGePoint3d> PointsOf(const TPickEntSet& objects, const BatchPoints& wanted);
// Where segments meet; those that follow each other in a path meet at its vertex.
std::vector<TADSGePoint3d> CrossingsOf(const std::vector<ZYGeCurveSegment>& segments);
