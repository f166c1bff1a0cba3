// What is counted: openings and their numbers, walls and columns; picked by the user and found within blocks.
#pragma once

#include <vector>

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

enum class HoleFilter { kNone, kOnly, kAll };  // which holes stay among the openings

struct CountedObject {
  AcDbObjectId id;
  double unit = 1;  // its own lengths for a millimetre of the building
  // Where it lies: links hold among those with the same number. 0: in the drawing itself.
  int place = 0;
  AcGeMatrix3d toWorld{};
};

// Types of openings. what: 0 openings, 1 number texts, 2 both.
CString CountedTypes(int what, bool holesOnly);

// One selection. Blocks that hold nothing to count leave it again. Result codes of SelectWithKeywords.
int SelectOpenings(const wchar_t* prompt, TPickEntSet& picked, const CString& types, bool withBlocks,
                   HoleFilter holes, const wchar_t* letters, wchar_t& letter);

// The objects themselves; of references, what they show whole. frames: closed, WCS; only what stands in all
// of them. The command line says how many are left out because their layers are hidden or clips cut them.
std::vector<CountedObject> FindCounted(const std::vector<AcDbObjectId>& picked, const CString& types,
                                       const std::vector<ZYGePoly2D>& frames = {});
