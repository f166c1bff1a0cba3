// Dimensions that the user framed with a window, those of the package and of the host alike. Points WCS.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/entity_sets.h"

struct FramedDim {
  std::unique_ptr<TDbDimension2> chain;  // a copy in no drawing
  bool isHost = false;                   // it was one interval of the host's
  bool isInner = false;                  // an angle whose extension lines begin inside its arc
};
using FramedDims = std::vector<FramedDim>;

// All of one kind: straight, angles or lengths of arcs. None: they are not, or one cannot be merged.
std::optional<FramedDims> ReadFramed(const TPickEntSet& entities);

// Intervals that the window cuts or holds.
std::vector<int> IntervalsIn(const TDbDimension2& chain, const ZYGePoly2D& window);

// An overall dimension at a print scale, one line spacing outside those framed; still without a style. null:
// no extension line lies in the window.
std::unique_ptr<TDbDimension2> OverallLinear(const FramedDims& dims, const ZYGePoly2D& window,
                                             double printScale);
std::unique_ptr<TDbDimension2> OverallArc(const FramedDims& dims, const ZYGePoly2D& window,
                                          double printScale);
bool HaveOneFactor(const FramedDims& dims);  // they show a length by the same number
bool AreParallel(const FramedDims& dims);
bool HaveCommonCenter(const FramedDims& dims);
