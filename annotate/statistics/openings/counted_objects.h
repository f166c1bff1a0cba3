// What is counted: openings and their numbers, picked by the user and found within blocks.
#pragma once

#include <vector>

#include "platform/kernel/services/entity_sets.h"

enum class HoleFilter { kNone, kOnly, kAll };  // which holes stay among the openings

// Types for selections. what: 0 openings, 1 number texts, 2 both.
CString CountedTypes(int what, bool holesOnly);

// One selection. Blocks that hold nothing to count leave it again. Result codes of SelectWithKeywords.
int SelectOpenings(const wchar_t* prompt, TPickEntSet& picked, const CString& types, bool withBlocks,
                   HoleFilter holes, const wchar_t* letters, wchar_t& letter);

// The objects themselves; of blocks, what lies visibly within them and their clips.
std::vector<AcDbObjectId> FindCounted(const std::vector<AcDbObjectId>& picked, const CString& types);
